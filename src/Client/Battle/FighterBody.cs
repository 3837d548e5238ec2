using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>A fighter as the player sees it: its figure, its bars, and what happens to it.</summary>
public sealed partial class FighterBody : IFighterLook
{
    const float HopTime = .2f, FadeTime = .5f, ReaperTime = 5, HopHeight = 46;

    /// <summary>From the middle of a face to where the head ends.</summary>
    const int HalfFace = 45;

    /// <summary>How far below the top of a dizzy fighter its stars or swirl are placed.</summary>
    const float StarsHeight = 200;

    static readonly Color Panic = new(110, 120, 255);

    readonly BattleWorld _world;
    readonly FigureAnimation _animation;
    readonly string? _aura;
    readonly string _material;
    float _joy, _flash, _push, _recoil, _squash, _pressed, _tilt, _flip, _opacity = 1, _reaperUntil, _age, _rage, _hop = HopTime, _hopTime = HopTime, _hopHeight, _fall, _lies, _dizzy;
    bool _leaves, _isRaging, _isFalling, _isDesperate, _isDisarmed, _isHiding, _isHit, _isWhirling, _flipsBack, _hasWon, _hasCalled;
    FigureFrame? _seen;
    Vector2 _seenAt;

    /// <summary>From the feet to the floor below the middle of the body: far when the fighter lies.</summary>
    Vector2 _middle;
    float _seenScale;

    public FighterBody(BattleWorld world, Character fighter)
    {
        (_world, Fighter) = (world, fighter);
        Name = FighterWords.NameOf(fighter);
        _look = world.Cast.Of(fighter).In(world.Cast.Place.Light);
        _animation = new(world.Game.Films.Get(_look));
        _element = world.Game.Ui.ElementGlyphs(fighter.characterElement.ToUpperInvariant()) ?? world.Game.Ui.ElementGlyphs("EMPTY");
        _reserve = world.Game.Ui.BuffGlyphs($"{BuffKind.Of(Buff.BuffType.LastStand).Glyph}");
        _aura = fighter.fighter is { } rare ? FighterLooks.AuraOf(rare) : null;
        var kind = $"{fighter.monsterID} {fighter.fighterName}";
        HitPlace = VFXCore.GetHitVFXPosition(fighter.characterType, kind);
        _material = VFXCore.GetHitVFXSound(fighter.characterType, kind) is var own and ("GAME_HIT_METAL" or "GAME_HIT_WOOD") ? own : "";
        if (fighter.CanTakeAim) PrepareToLift();
        if (_look.IsDisguised && world.Cast.IsMasked(fighter)) PrepareToUnmask();
        _animation.Skip(fighter.positionInTeam * .31f + fighter.side * .17f);
    }

    public Character Fighter { get; }
    public string Name { get; }

    /// <inheritdoc cref="BattleWorld.NameOf"/>
    public string FullName => _world.NameOf(Fighter);

    /// <summary>The fighter has been struck down.</summary>
    public bool IsDown => _isFalling;

    /// <summary>The fighter has left the field, and fades.</summary>
    public bool HasLeft => _leaves;

    /// <summary>The fighter has left and faded completely.</summary>
    public bool IsGone => _leaves && _opacity <= 0;

    public bool IsActing => Part != FighterPart.None;

    /// <summary>The fighter is a boss that is being introduced.</summary>
    public bool IsIntroduced => _world.Boss == this;

    /// <summary>The fighter acts, moves, has fallen or has words above it. Nothing should cover that.</summary>
    public bool IsWorthSeeing => IsStirring || HasWords;

    /// <summary>The fighter acts, moves or has fallen.</summary>
    public bool IsStirring => IsActing || _isFalling || _fall > 0 || _way < 1;

    /// <summary>A blow has thrown the fighter off its feet, and it doesn't lie yet.</summary>
    public bool IsFlying => _isFalling && _fall < FallEnd;

    /// <summary>The player's own fighters stand on the left and look to the right, their enemies the other way.</summary>
    public bool LooksRight => _world.IsOwn(Fighter);

    /// <summary>Where hits land, from the middle of the body.</summary>
    public Vector2 HitPlace { get; }

    /// <summary>Metal and wood sound the same whatever hits them, a body as the blow does.</summary>
    public string HitSound => _material.Length > 0 ? _material : Touch.Sound;

    /// <summary>The hit has beaten the fighter.</summary>
    public bool IsBeaten(IFighterLook.Hit hit) => hit is { Deadly: true, Last: true } && Fighter.HP <= 0;

    /// <summary>Roughly the figure's area on the canvas.</summary>
    public Rectangle Place { get; private set; }

    /// <summary>Above the head, for marks.</summary>
    public Vector2 Top { get; private set; }

    /// <summary>Where the fighter stands or lies, even after it has left in smoke.</summary>
    public Vector2 Feet => _world.Camera.ToScreen(Ground) + new Vector2((_recoil + Slip * SlipWay * _world.Camera.Zoom) * (LooksRight ? -1 : 1) + (Tremble + Tug) * _world.Camera.Zoom, 0);

    /// <summary>A victim trembles while its blow stands still. A fighter who can't be chosen shakes for a moment.</summary>
    float Tremble => _world.Tempo.IsStill && _isHit ? MathF.Sin(_age * 110) * 5 : _age < _refusesUntil ? MathF.Sin(_age * 45) * 9 : IsGathering ? MathF.Sin(_age * 70) * 3 : IsLifting ? MathF.Sin(_age * 60) * 2 : 0;

    /// <summary>How far the body leans on the canvas, clockwise and in radians.</summary>
    public float Leaning => LooksRight ? -_tilt : _tilt;

    /// <summary>From the floor to the top of the figure, without the camera's zoom.</summary>
    public float Height => ((IsLifting ? _animation.Film.Find(FigurePose.Idle, 0) : _animation.Frame)?.FootY ?? FigureFilm.Height) * Scale;
    public Vector2 Middle => Feet - new Vector2(0, Height / 2 * _world.Camera.Zoom);

    /// <summary>The middle of its face.</summary>
    public Vector2 Head => Feet + FaceFromFeet * new Vector2(LooksRight ? 1 : -1, 1) * (Scale * _world.Camera.Zoom);

    /// <summary>The head with what it wears, which no sign should cover. Empty once the fighter is gone.</summary>
    public Rectangle Face => IsDown || HasLeft ? default : new((int)Head.X - HalfFace, FaceTop, 2 * HalfFace, Math.Max(0, (int)Head.Y + HalfFace - FaceTop));

    int FaceTop => IsLifting ? (int)Head.Y - HalfFace : Place.Top;

    /// <summary>The fighter's blow has landed, and the arm is still out.</summary>
    public bool HasStruck => FigureMotion.IsBlow(_animation.Pose) && !_animation.IsStriking && _animation.Progress is >= FigureMotion.Hit and < FigureMotion.Return;

    /// <param name="seconds">Time of the frame, for light and words.</param>
    /// <param name="time">Time of the battle, for the body. It nearly stops when a blow lands.</param>
    public void Update(float seconds, float time)
    {
        _age += seconds;
        _joy -= time;
        _weaponTime += time;
        _animation.Rest = Mood;
        _animation.Update(time);
        _flash = Math.Max(0, _flash - seconds / _glowTime);
        // Victims are pushed back once the blow no longer stands still.
        _push *= MathF.Exp(-5.5f * time);
        _recoil += (_push - _recoil) * Ease.Share(34, time);
        if ((_pressed -= time) <= 0) _squash *= MathF.Exp(-10 * time);
        _tilt *= MathF.Exp(-6 * time);
        _flip = Math.Max(0, _flip - time / _hopTime);
        _flipsBack &= _flip > 0;
        _rage += ((_isRaging || IsLifting ? 1 : 0) - _rage) * Ease.Share(4, seconds);
        if (_isFalling) FlyOff(time);
        else if ((_lies -= time) <= 0) _fall = Math.Max(0, Math.Min(1, _fall) - time / RiseTime);
        if (_leaves) _opacity -= seconds / FadeTime;
        _hop += time;
        Burst(seconds);
        Recover(time);
        Whirl(time);
        _hover += ((_hovers ? 1 : 0) - _hover) * Ease.Share(_hovers ? RiseSpeed : DropSpeed, time);
        Bounce();
        _busy -= time;
        if (_dizziness is not null && !_hasWon && !IsActing && (_dizzy -= seconds) < 0 && Fighter.HP > 0) _dizzy = Reel(_dizziness);
        MoveSparks(seconds);
        MoveBurden(seconds, time);
        UpdateBars(seconds);
        UpdateTexts(seconds);
    }

    float Reel(string film) => _world.Films.Play(film, this, .85f, Height - StarsHeight, _animation.Film.Face.X * Scale);

    public void Draw(SpriteBatch sprites, Color light)
    {
        var camera = _world.Camera;
        var away = LooksRight ? -1 : 1;
        var body = Feet - new Vector2(MathF.Sin(_age * WhirlSpeed / 2) * StormWay * Carried, Lift) * camera.Zoom;
        if (_animation.Frame is not { } frame || _opacity <= 0) return;

        var scale = camera.Zoom * Scale * (1 + Ground.Y * Nearer);
        DrawBehind(sprites, light);
        var size = new Vector2(scale * (1 + _squash), scale * (1 - _squash));
        var side = Side;
        size.X *= MathHelper.Lerp(SideWidth, 1, Math.Abs(side));
        var mirrored = !LooksRight ^ side < 0;
        // Beaten fighters turn over backward. Others lean on their feet, or turn over in the air.
        var fall = _animation.Film.Fall;
        var around = _fall > 0 ? new Vector2(fall.Around.X * -away, fall.Around.Y) : new(0, _flip > 0 ? -frame.FootY / 2 : 0);
        var turn = away * (_fall > 0 ? MathHelper.ToRadians(fall.Degrees) * Ease.Out(Math.Min(1, _fall)) : _tilt + MathHelper.TwoPi * (_flipsBack ? 1 - _flip : _flip));
        var origin = new Vector2(mirrored ? frame.Texture.Width - frame.FootX : frame.FootX, frame.FootY) + around;
        var pivot = body + around * size;
        // The shadow stays below the middle of the body, which is longer than wide when it lies.
        var middle = Vector2.Transform(new Vector2(0, -frame.FootY / 2) - around, Matrix.CreateRotationZ(turn)).X + around.X;
        _middle = new(middle * scale, 0);
        sprites.Draw(_world.Game.Films.Shadow, Feet + _middle, null, Color.White * (.8f * _opacity), 0, new Vector2(100, 22),
            new Vector2(1 + .4f * Math.Min(1, _fall), 1) * (scale * 1.35f), SpriteEffects.None, 0);
        var effects = mirrored ? SpriteEffects.FlipHorizontally : SpriteEffects.None;
        if (Fighter.isPanic) light = Color.Lerp(light, Panic, .4f + .2f * MathF.Sin(_age * 9));
        if (_isHiding) light *= .5f;
        sprites.Draw(frame.Texture, pivot, null, light * _opacity, turn, origin, size, effects, 0);
        if (_world.Films.LightOn(Feet, camera.Zoom) is { PackedValue: > 0 } thrown)
            sprites.Draw(frame.Texture, pivot, null, thrown * _opacity, turn, origin, size, effects, 0);
        DrawWeapon(sprites, light);
        DrawBurden(sprites, light);
        DrawChain(sprites);
        (_seen, _seenAt, _seenScale) = (frame, body, scale);
        _shown = new(frame, size, light * _opacity);
        Top = new(Feet.X, Feet.Y - frame.FootY * scale);
        Place = new((int)(Feet.X - 78 * camera.Zoom), (int)Math.Min(Top.Y, Feet.Y - 200), (int)(156 * camera.Zoom), (int)(Feet.Y - Math.Min(Top.Y, Feet.Y - 200)) + 20);
        if (_flash <= 0 && _rage <= .02f && !_isDesperate) return;
        var glow = _flash > 0 ? _glow * (_flash * .9f)
            : _isDesperate ? new Color(255, 30, 50) * (.42f + .3f * MathF.Sin(_age * 6))
            : new Color(255, 120, 30) * (_rage * (.28f + .14f * MathF.Sin(_age * 7)));
        _world.Shine(frame.Texture, pivot, turn, origin, size, effects, glow * _opacity);
    }

    /// <summary>Draws what is seen behind the figure: the reaper of a last stand, and an aura.</summary>
    void DrawBehind(SpriteBatch sprites, Color light)
    {
        var zoom = _world.Camera.Zoom;
        if (_isDesperate && _reaperUntil - _age is > 0 and var left)
            _world.Films.Draw(sprites, "reaper", Feet, _age,
                1.16f * zoom, light * Math.Min(.9f, Math.Min(left, ReaperTime - left) * 2));
        if (_aura is not null) _world.Films.Draw(sprites, _aura, Feet, _age, 1.35f * zoom, Color.Lerp(light, Color.White, .4f) * (_opacity * (1 - Math.Min(1, _fall))));
    }

    /// <summary>Whether the figure is at most <paramref name="near"/> pixels from this place of the canvas.</summary>
    public bool Covers(Point place, int near)
    {
        if (_seen is not { } frame || _isFalling) return false;
        var x = (place.X - _seenAt.X) / _seenScale;
        return frame.Picture.Shows(frame.FootX + (LooksRight ? x : -x), frame.FootY + (place.Y - _seenAt.Y) / _seenScale, (int)(near / _seenScale));
    }

    /// <summary>How wide a body is from the side. If it were thinner, whoever turns round would look like a sheet of paper.</summary>
    const float SideWidth = .68f;

    /// <summary>How fast a fighter turns in a whirl.</summary>
    const float WhirlSpeed = 24;

    /// <summary>Figures are drawn larger than they stand on the field, so that the camera can come near.</summary>
    public const float FigureScale = 300 / FigureFilm.Height;
}
