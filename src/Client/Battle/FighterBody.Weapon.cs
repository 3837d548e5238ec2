using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

// A disarmed fighter: its weapon flies away, or a chain binds its teeth or fists. A fallen double loses its mask the same way.
public sealed partial class FighterBody
{
    /// <summary>How long a weapon flies, how long it lies there then, how far and how high it goes, and how often it turns over.</summary>
    const float WeaponFlight = 1.1f, WeaponRest = 1.6f, WeaponWay = 250, WeaponHeight = 380, WeaponTurns = 3.25f;

    /// <summary>How much larger it looks at the top of its way.</summary>
    const float Nearness = 1.1f;

    const int ChainSize = 96;

    /// <summary>How large it is at least, and between the fists of a giant.</summary>
    const float LeastChain = .8f, MostChain = 1.6f;

    /// <summary>Seconds until a fighter whose bottle has broken holds another one.</summary>
    const float NextBottle = 1.8f;

    /// <summary>Seconds until a puff hides the whole figure.</summary>
    const float PuffTime = .2f;

    /// <summary>How high above a fallen double is what it was.</summary>
    const float DoubleHeight = 130;

    bool _isBroken, _hasOwnFace;
    Texture2D? _weapon, _mask;
    float _weaponTime;

    /// <summary>The fighter's look in the light of the place.</summary>
    FigureLook _look;

    /// <summary>Loads the pictures before the fighter is disarmed.</summary>
    /// <param name="poses">How it is seen with empty hands.</param>
    void PrepareToDisarm(params ReadOnlySpan<FigurePose> poses)
    {
        if (!_look.IsArmed) return;
        _ = _world.Game.Films.Get(_look.Disarmed()).Prepare(poses);
        _weaponTime = float.PositiveInfinity;
        var weapon = _look.Weapon();
        _weapon = _world.Game.Pictures.Get(weapon.Name, () => FigurePainter.Render(weapon, FigurePose.Idle, 0, FigureFilm.Height).Bitmap);
    }

    /// <summary>The fighter was only a double. Its mask goes when it hits the floor.</summary>
    public bool LosesMask { private get; set; }

    /// <summary>Draws the face behind the mask, and the mask itself, before anybody falls.</summary>
    void PrepareToUnmask()
    {
        _ = _world.Game.Films.Get(_look.Unmasked()).Prepare(FigurePose.Beaten);
        var mask = _look.Mask();
        _mask = _world.Game.Pictures.Get(mask.Name, () => FigurePainter.Render(mask, FigurePose.Idle, 0, FigureFilm.Height).Bitmap);
    }

    /// <summary>Disappears in a puff for a moment. When it is gone, everybody sees who has worn the mask.</summary>
    void LoseMask()
    {
        _world.Films.Play("smoke", this, 2.1f, Height * .2f);
        _world.Game.Sound.PlaySFXFromPath("Sound/Stalker/09_SD_SKILL_Smoke n_Mirrors_v01");
        _world.After(PuffTime, () =>
        {
            _hasOwnFace = true;
            ShowHands();
            (_weapon, _weaponTime) = (_mask, 0);
            _texts.Add(new("ONLY A DOUBLE!", BattleText.LostTurn, Over(DoubleHeight), 0, WordTime, Rise) { Stays = true });
        });
    }

    /// <summary>Throws the weapon away. That takes no HP, so nothing bursts that would hide the weapon.</summary>
    public void LoseGrip()
    {
        if (!_isFalling && Part is not (FighterPart.Strikes or FighterPart.Casts)) _animation.Play(FigurePose.Damaged);
        Shine(Color.White);
        (_push, _squash, _weaponTime) = (130, .16f, 0);
        _world.Films.Play("hit", this, .7f);
        _world.Camera.Shake(12);
        _world.Game.Sound.PlaySFX("GAME_HIT_HEAVY", touch: BattleSound.Aside);
    }

    /// <summary>Draws the blow that <see cref="StrikeInVain"/> shows.</summary>
    public void PrepareToStrikeInVain() => PrepareToDisarm(Blows[Slot % Blows.Length]);

    /// <summary>Steps up to strike, and only then notices its empty or bound hands.</summary>
    public void StrikeInVain()
    {
        Greet();
        _world.After(SparTime, () =>
        {
            Refuse();
            Speak(_look.IsArmed ? "Huh? Where's my weapon?!" : "Huh? My hands are tied!");
            _world.Game.Sound.PlaySFX("GAME_MISS");
        });
    }

    /// <summary>Shows empty hands for as long as the fighter is disarmed, and what is left of a broken weapon.</summary>
    void ShowHands() => _animation.OtherFilm = _hasOwnFace ? _world.Game.Films.Get(_look.Unmasked()) : IsLifting || _hasLetGo && FigureMotion.IsBlow(_animation.Pose) ? _lifting : (_isDisarmed || _hasYielded) && _look.IsArmed ? _world.Game.Films.Get(_look.Disarmed())
        : _isBroken ? _world.Game.Films.Get(_look.Broken()) : null;

    /// <summary>Draws the broken weapon while the fighter still swings the whole one.</summary>
    void PrepareToBreak(FigurePose blow)
    {
        if (_look.IsFragile) _ = _world.Game.Films.Get(_look.Broken()).Prepare(blow, FigurePose.Idle);
    }

    /// <summary>The weapon has broken on its victim.</summary>
    void Break()
    {
        if (!_look.IsFragile || _isBroken || _hasLetGo) return;
        _isBroken = true;
        ShowHands();
        _world.After(NextBottle, () =>
        {
            _isBroken = false;
            ShowHands();
        });
    }

    /// <summary>Draws the weapon on its way through the air, and on the floor behind its owner.</summary>
    void DrawWeapon(SpriteBatch sprites, Color light)
    {
        if (_weapon is null || _weaponTime > WeaponFlight + WeaponRest) return;
        var (zoom, away) = (_world.Camera.Zoom, LooksRight ? -1 : 1);
        var way = Math.Min(1, _weaponTime / WeaponFlight);
        // From the hand up and down to the floor.
        var height = MathHelper.Lerp(Height * .5f, 14, way) + 4 * WeaponHeight * way * (1 - way);
        var place = Feet + new Vector2(away * WeaponWay * way, -height) * zoom;
        var fade = Math.Clamp((WeaponFlight + WeaponRest - _weaponTime) * 3, 0, 1);
        // It comes toward the viewer on its way.
        sprites.Draw(_weapon, place, null, light * fade, away * WeaponTurns * MathHelper.TwoPi * way, new Vector2(_weapon.Width, _weapon.Height) / 2,
            Scale * zoom * (1 + Nearness * MathF.Sin(way * MathF.PI)), SpriteEffects.None, 0);
    }

    /// <summary>Draws a chain around the teeth or between the wrists of a disarmed fighter who has no weapon.</summary>
    void DrawChain(SpriteBatch sprites)
    {
        if (!_isDisarmed || _look.IsArmed || _isFalling || _opacity < 1) return;
        var chain = _world.Game.Pictures.Get("battle chain", () => Art.Icons.IconLibrary.Draw("ui/chain", ChainSize)!);
        var (zoom, turn, size) = (_world.Camera.Zoom, .1f * MathF.Sin(_age * 5), LeastChain);
        var place = _look.HasJaws ? Head + new Vector2(LooksRight ? 26 : -26, 14) * zoom : Hands;
        if (_animation.Film.WristsIn(_animation.Pose) is var (near, far))
        {
            var (forward, scale) = (new Vector2(LooksRight ? 1 : -1, 1), Scale * zoom);
            var way = (far - near) * forward;
            place = Feet + (near + far) / 2 * forward * scale;
            // The picture leads from the upper left to the lower right.
            turn += MathF.Atan2(way.Y, way.X) - MathHelper.PiOver4;
            size = Math.Clamp(way.Length() * Scale / ChainSize, LeastChain, MostChain);
        }
        sprites.Draw(chain, place, null, Color.White, turn, new Vector2(ChainSize / 2f), size * zoom, SpriteEffects.None, 0);
    }
}
