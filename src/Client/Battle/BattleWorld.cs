using Dorvane.Art.Effects;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>The battlefield as a picture: street, fighters, light and numbers, seen by one camera.</summary>
public sealed class BattleWorld : IDisposable
{
    const float WalkSpeed = 3.9f, GroundTime = 2.6f;

    readonly Clock _clock;
    readonly SpriteTextPainter _letters;
    readonly SpriteBatch _sprites;
    readonly List<FighterBody> _bodies = [];
    readonly List<(Texture2D Texture, Vector2 Place, Vector2 Origin, Vector2 Size, SpriteEffects Effects, Color Color)> _glows = [];
    readonly Texture2D _ring;
    float _dark, _targetDark, _groundTime;
    (EffectSheet Film, Texture2D Texture)? _ground;
    FighterBody? _star;

    public BattleWorld(GameHost game, Clock clock)
    {
        (Game, _clock) = (game, clock);
        _sprites = new(game.Device);
        _letters = new(_sprites);
        Particles = new(game.Pictures);
        Films = new(game.Pictures);
        _ring = game.Pictures.Get("mark ring", 220, 70, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 9, Color = SKColors.White };
            canvas.DrawOval(110, 35, 98, 27, paint);
            paint.StrokeWidth = 3;
            canvas.DrawOval(110, 35, 80, 19, paint);
        });
    }

    public GameHost Game { get; }
    public BattleCamera Camera { get; } = new();
    public Surroundings Surroundings { get; } = new();
    public Particles Particles { get; }
    public EffectFilms Films { get; }
    public IReadOnlyList<FighterBody> Bodies => _bodies;

    /// <summary>Rings on the floor around fighters, for one frame.</summary>
    public List<(FighterBody Body, Color Color, float Size)> Rings { get; } = [];

    /// <summary>How far the picture is between two steps of the battle.</summary>
    public float Between { get; set; }

    public void After(float seconds, Action action)
    {
        if (seconds <= 0) action();
        else _clock.After(this, seconds, action);
    }

    public FighterBody Add(Character fighter)
    {
        var body = new FighterBody(this, fighter);
        _bodies.Add(body);
        return body;
    }

    public FighterBody? Find(Character fighter) => _bodies.Find(body => body.Fighter == fighter);

    public void Leave(Character fighter)
    {
        if (Find(fighter) is not { } body) return;
        Films.Play("smoke", body);
        ((IFighterLook)body).Remove();
    }

    /// <summary>The team walks on, or stands.</summary>
    public void Walk(bool on) => Surroundings.TargetSpeed = on ? WalkSpeed : 0;

    // Moments

    /// <summary>The camera goes along with an attack.</summary>
    public void Focus(FighterBody body, SkillCore.Skill skill, ActionKind kind)
    {
        var side = body.Fighter.side == 1 ? -1 : 1;
        switch (kind)
        {
            case ActionKind.Ultimate:
                Camera.Look(body.Fighter.Position.X * .6f, 1.38f, 5);
                // First whoever does it, then those it is done to.
                After(1.6f, () =>
                {
                    if (_star == body) Camera.Look(skill.useOnSide == SkillCore.SideName.Enemy ? -side * 3.4f : side * 3.4f, 1.2f, 7);
                });
                (_star, _targetDark, _groundTime) = (body, .72f, GroundTime);
                var ground = skill.bgVfxType == BgVfxType.None ? "UltimateOrange" : skill.bgVfxType.ToString();
                _ground = (Effects.Find(ground)!, Films.Sheet(ground));
                break;
            case ActionKind.Combination:
                Camera.Look(0, 1.2f);
                _targetDark = .4f;
                break;
            case ActionKind.Cast:
                Camera.Look(side * .8f, 1.08f);
                break;
            default:
                Camera.Look(-side * .5f, 1.17f);
                break;
        }
    }

    public void Rest()
    {
        Camera.Rest();
        (_star, _targetDark) = (null, 0);
    }

    /// <param name="blow">The skill that did it.</param>
    public void Struck(FighterBody body, IFighterLook.Hit hit, SkillCore.Skill? blow)
    {
        if (blow is not null && SkillEffects.Of(blow) is var (effect, color)) Films.Play(effect, body, color: color);
        if (hit.Critical) Films.Play("heavy", body, 1.6f);
        Camera.Shake(hit.Critical ? 17 : hit.Damage > 12 ? 11 : 6);
        if (hit.Deadly && body.Fighter.HP <= 0) Game.Sound.PlaySFX("GAME_KO");
        else if (hit.Critical) Game.Sound.PlaySFX("GAME_CRITICAL");
    }

    // Each frame

    public void Update(float seconds)
    {
        Camera.Update(seconds);
        Surroundings.Update(seconds);
        Particles.Update(seconds);
        Films.Update(seconds);
        foreach (var body in _bodies) body.Update(seconds);
        _bodies.RemoveAll(static body => body.IsGone);
        // Who acts stands before those who wait.
        _bodies.Sort(static (one, other) => (one.IsActing, one.Fighter.Position.Y).CompareTo((other.IsActing, other.Fighter.Position.Y)));
        _dark += (_targetDark - _dark) * Ease.Share(6, seconds);
        _groundTime = Math.Max(0, _groundTime - seconds);
    }

    public void Draw()
    {
        Surroundings.Draw(_sprites, Camera, before: false, Color.Lerp(Color.White, Palette.Ink, _dark * .8f));
        if (_groundTime > 0 && _ground is { } ground) DrawGround(ground.Film, ground.Texture);

        _glows.Clear();
        _sprites.Begin(samplerState: SamplerState.LinearClamp);
        foreach (var (body, color, size) in Rings)
            _sprites.Draw(_ring, body.Feet, null, color, 0, new Vector2(110, 35), size * Camera.Zoom, SpriteEffects.None, 0);
        foreach (var body in _bodies)
            if (body != _star) body.Draw(_sprites, _star is null ? Color.White : Color.Lerp(Color.White, Palette.Night, _dark * .75f));
        _star?.Draw(_sprites, Color.White);
        Films.Draw(_sprites, Camera.Zoom);
        _sprites.End();

        _sprites.Begin(blendState: BlendState.Additive, samplerState: SamplerState.LinearClamp);
        foreach (var (texture, place, origin, size, effects, color) in _glows) _sprites.Draw(texture, place, null, color, 0, origin, size, effects, 0);
        Particles.Draw(_sprites);
        _sprites.End();

        Surroundings.Draw(_sprites, Camera, before: true, Color.Lerp(Color.White, Palette.Ink, _dark));
    }

    /// <summary>Bars and words, over everything that stands on the field.</summary>
    public void DrawSigns(bool bars)
    {
        _sprites.Begin(samplerState: SamplerState.LinearClamp);
        if (bars)
            foreach (var body in _bodies) body.DrawBars(_sprites);
        foreach (var body in _bodies) body.DrawTexts(_letters, _sprites);
        _sprites.End();
    }

    public void Fill(Rectangle place, Color color) => _sprites.Draw(Game.Pictures.White, place, color);

    public void Glow(Texture2D texture, Vector2 place, Vector2 origin, Vector2 size, SpriteEffects effects, Color color) =>
        _glows.Add((texture, place, origin, size, effects, color));

    public void Dispose() => _sprites.Dispose();

    /// <summary>An ultimate takes its fighters out of the street: lines race past behind them.</summary>
    void DrawGround(EffectSheet film, Texture2D texture)
    {
        var frame = film[(int)(_groundTime / film.Seconds * film.Frames) % film.Frames];
        _sprites.Begin(samplerState: SamplerState.LinearClamp);
        _sprites.Draw(texture, Canvas.Bounds, new Rectangle(frame.Left + 1, frame.Top + 1, frame.Width - 2, frame.Height - 2), Color.White * Math.Min(1, Math.Min(_groundTime, GroundTime - _groundTime) * 4));
        _sprites.End();
    }
}
