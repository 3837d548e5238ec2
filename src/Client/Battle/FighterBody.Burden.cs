using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;
using FieldPoint = System.Numerics.Vector2;

namespace Dorvane.Client.Battle;

// Something huge that a fighter holds over its head while it takes aim for a heavy blow. It bursts where it comes down: on its victim, or on the fighter's own foot.
public sealed partial class FighterBody
{
    /// <summary>How long the burden falls from the hands, and flies back from a shield, and how high it rises then.</summary>
    const float DropTime = .34f, ReboundTime = .62f, ReboundHeight = 260;

    /// <summary>How many pieces fly about, how long they are seen, how far and how high they fly in a second, and how fast they fall.</summary>
    const int Pieces = 11;
    const float DebrisTime = 2.2f, DebrisSpeed = 300, DebrisRise = 760, Gravity = 2300;

    /// <summary>Seconds from one flare of the spirit to the next.</summary>
    const float FlarePause = .8f;

    /// <summary>How large the fire around the spirit bar is, and how many seconds its two flames are apart.</summary>
    const float FireSize = .62f, FireTurn = .31f;

    static readonly FigurePose[] LiftingPoses = [FigurePose.Idle, FigurePose.Ready, FigurePose.Tired, FigurePose.Damaged, FigurePose.Taunt, FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard];

    /// <summary>The figure with the burden, once it can need one.</summary>
    FigureFilm? _lifting;
    Texture2D? _burden;
    Texture2D[] _pieces = [];

    /// <summary>The blow has landed, though the rules haven't ended the turn yet.</summary>
    bool _hasLetGo;

    /// <summary>The way of the burden through the air to the fighter's own foot, and where it has burst.</summary>
    (FieldPoint From, float Height, float Rise, float Time)? _flight;
    (FieldPoint Place, Texture2D[] Pieces)? _debris;
    float _flown, _burst, _flare;

    /// <summary>The fighter holds something huge over its head, with all its spirit in the next blow.</summary>
    public bool IsLifting { get; private set; }

    /// <summary>Where the face is from the feet. Whoever draws back with a burden leans far away from them.</summary>
    Vector2 FaceFromFeet => IsLifting ? _lifting!.FaceIn(_animation.Pose, _animation.Progress) : _animation.Film.Face;

    /// <summary>How far the burden is behind the feet, also while the fighter draws back with it.</summary>
    float BehindBurden => Math.Max(_lifting!.Find(FigurePose.Idle, 0)?.FootX ?? 0, _lifting.Find(FigurePose.Ready, 0)?.FootX ?? 0);

    /// <summary>Where the burden comes down if it isn't thrown, wherever the fighter has gone meanwhile.</summary>
    FieldPoint Toes => Ground + new FieldPoint(LooksRight ? .3f : -.3f, 0);

    /// <summary>What it lifts to take aim: "whole crate". Empty if it has no hands for that.</summary>
    public string Burden => _look.Burden;

    /// <summary>Draws the fighter with its burden before it takes aim.</summary>
    public void PrepareToLift()
    {
        if (_lifting is not null || !_look.CanLift) return;
        _lifting = _world.Game.Films.Get(_look.Lifting());
        _ = _lifting.Prepare(LiftingPoses);
        _burden = Paint(_look.LiftedAlone());
        _pieces = [.. _look.Debris.Select(Paint)];

        Texture2D Paint(FigureLook look) => _world.Game.Pictures.Get(look.Name, () => FigurePainter.Render(look, FigurePose.Idle, 0, FigureFilm.Height).Bitmap);
    }

    /// <summary>Lifts the burden when the fighter takes aim, and drops it when the aim is spoiled.</summary>
    void ShowAim()
    {
        if (!Fighter.IsTakingAim) _hasLetGo = false;
        var lifts = Fighter is { IsTakingAim: true, HP: > 0 } && !_hasLetGo && !_isFalling;
        if (lifts == IsLifting || lifts && !_look.CanLift) return;
        if (lifts) Raise();
        else Drop();
    }

    void Raise()
    {
        PrepareToLift();
        (IsLifting, _squash, _flare) = (true, .24f, 0);
        _world.Films.Play("shockwave", this, 1.5f);
        _world.Camera.Shake(14);
        _world.Game.Sound.PlaySFX("GAME_COMBINATIONSTART", touch: BattleSound.Aside);
    }

    /// <summary>Loses the burden, which comes down on the fighter's own foot.</summary>
    void Drop() => LetGo(Ground, Height, 0, DropTime);

    void LetGo(FieldPoint from, float height, float rise, float time)
    {
        (IsLifting, _burnOut, _flight, _flown) = (false, BurnOutTime, (from, height, rise, time), 0);
        _world.After(time, () =>
        {
            Shatter(Toes, this);
            if (_isFalling || HasLeft || Fighter.HP < 1) return;
            if (!IsActing) _animation.Play(FigurePose.Damaged);
            Hop(HopHeight * 1.5f);
            Speak("Ow! My foot!");
        });
    }

    /// <summary>Brings the burden down on somebody. It bursts there, or comes back from a shield.</summary>
    void Crush(FighterBody victim, bool isShielded)
    {
        if (!IsLifting) return;
        _hasLetGo = true;
        if (isShielded)
        {
            LetGo(victim.Ground, victim.Height * .8f, ReboundHeight, ReboundTime);
            _world.Game.Sound.PlaySFX("GAME_HIT_METAL", touch: BattleSound.Aside);
            return;
        }
        (IsLifting, _burnOut) = (false, BurnOutTime);
        victim.Shatter(victim.Ground, this);
        _world.Particles.Throw("critical", victim.Middle, 1.3f);
    }

    /// <summary>The burden bursts, and its pieces fly about.</summary>
    /// <param name="owner">Who has lifted it.</param>
    void Shatter(FieldPoint place, FighterBody owner)
    {
        (_flight, _debris, _burst) = (null, (place, owner._pieces), 0);
        if (owner._look.LiftsBomb)
        {
            _world.Explode(this);
            return;
        }
        _world.Films.Play("dust", this, 1.8f);
        _world.Camera.Shake(30);
        _world.Game.Sound.PlaySFXFromPath("Sound/Boss_SFX/bottle-smash");
        _world.Game.Sound.PlaySFX("GAME_HIT_WOOD", touch: BattleSound.Aside);
    }

    void MoveBurden(float seconds, float time)
    {
        (_flown, _burst) = (_flown + time, _burst + time);
        if (!IsLifting || (_flare -= seconds) > 0) return;
        _flare = FlarePause;
        _world.Particles.Throw("rage", SpiritPlace.Center.ToVector2(), .5f);
    }

    /// <summary>Draws the burden on its way through the air, and its pieces until they fade on the floor.</summary>
    void DrawBurden(SpriteBatch sprites, Color light)
    {
        if (IsLifting) DrawFire(sprites);
        var zoom = _world.Camera.Zoom;
        if (_flight is var (from, height, rise, time) && _burden is not null && _flown < time)
        {
            var way = _flown / time;
            var place = _world.Camera.ToScreen(FieldPoint.Lerp(from, Toes, way)) - new Vector2(0, MathHelper.Lerp(height, 30, way * way) + 4 * rise * way * (1 - way)) * zoom;
            sprites.Draw(_burden, place, null, light, (LooksRight ? 1 : -1) * (rise > 0 ? -MathHelper.TwoPi : .5f) * way, new Vector2(_burden.Width, _burden.Height) / 2, Scale * zoom, SpriteEffects.None, 0);
        }
        if (_debris is not var (heap, pieces) || _burst > DebrisTime) return;
        var fade = Math.Clamp((DebrisTime - _burst) * 3, 0, 1);
        for (var i = 0; i < Pieces; i++)
        {
            // Each piece has a way of its own, which needs no memory: it flies up in an arc and stays where it lands.
            var piece = pieces[i % pieces.Length];
            var (aside, up) = ((i - (Pieces - 1) / 2f) / Pieces * 2 * DebrisSpeed, DebrisRise * (.55f + .45f * MathF.Abs(MathF.Sin(i * 2.4f))));
            var flight = Math.Min(_burst, 2 * up / Gravity);
            var place = _world.Camera.ToScreen(heap) + new Vector2(aside * flight * 1.5f, i % 3 * 9 - 12 - up * flight + Gravity / 2 * flight * flight) * zoom;
            sprites.Draw(piece, place, null, light * fade, i * 1.3f + flight * (i % 2 == 0 ? 9 : -11), new Vector2(piece.Width, piece.Height) / 2, Scale * zoom * 1.25f, SpriteEffects.None, 0);
        }
    }

    /// <summary>Sets the spirit bar on fire, behind the bars themselves.</summary>
    void DrawFire(SpriteBatch sprites)
    {
        var bar = SpiritPlace;
        // Two fires take turns, because each begins and ends small.
        for (var fire = 0; fire < 2; fire++) _world.Films.Draw(sprites, "fire", new(bar.Center.X, bar.Bottom), _age + fire * FireTurn, FireSize * _world.Camera.Zoom, Color.White * _opacity);
        _world.Shine(_world.Glow, bar.Center.ToVector2(), 0, new(Surroundings.GlowSize / 2), new Vector2(bar.Width * 2.1f, bar.Height * 8) / Surroundings.GlowSize, SpriteEffects.None, Palette.Orange * (.8f + .2f * MathF.Sin(_age * 17)));
    }

    /// <summary>The colour of a part of the spirit that is in the blow: it flickers like a flame.</summary>
    Color Blaze(int pip) => Color.Lerp(Palette.Orange, new(255, 244, 190), .5f + .5f * MathF.Sin(_age * 14 + pip * 1.9f) * MathF.Sin(_age * 9 + pip));
}
