using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>The battlefield as a picture: street, fighters, light and numbers, seen by one camera.</summary>
public sealed class BattleWorld : IDisposable
{
    const float WalkSpeed = 3.9f;

    readonly Clock _clock;
    readonly SpriteTextPainter _letters;
    readonly SpriteBatch _sprites;
    readonly List<FighterBody> _bodies = [];
    readonly List<(Texture2D Texture, Vector2 Place, Vector2 Origin, Vector2 Size, SpriteEffects Effects, Color Color)> _glows = [];
    readonly Texture2D _lines, _ring;
    float _dark, _targetDark, _lineTime;
    Color _lineColor;
    FighterBody? _star;

    public BattleWorld(GameHost game, Clock clock)
    {
        (Game, _clock) = (game, clock);
        _sprites = new(game.Device);
        _letters = new(_sprites);
        Particles = new(game.Pictures);
        _ring = game.Pictures.Get("mark ring", 220, 70, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 9, Color = SKColors.White };
            canvas.DrawOval(110, 35, 98, 27, paint);
            paint.StrokeWidth = 3;
            canvas.DrawOval(110, 35, 80, 19, paint);
        });
        _lines = game.Pictures.Get("speed lines", 1024, 576, SpeedLines);
    }

    public GameHost Game { get; }
    public BattleCamera Camera { get; } = new();
    public Surroundings Surroundings { get; } = new();
    public Particles Particles { get; }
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
        Particles.Throw("smoke", body.Feet - new Vector2(0, 90));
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
                (_star, _targetDark, _lineTime) = (body, .72f, 2.4f);
                _lineColor = body.Fighter.side == 1 ? new(255, 170, 60) : new(255, 70, 90);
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

    public void Struck(FighterBody body, IFighterLook.Hit hit)
    {
        var place = body.Feet - new Vector2(0, 150 * Camera.Zoom);
        Particles.Throw(hit.Critical ? "critical" : "hit", place);
        Particles.Throw("dust", body.Feet);
        Camera.Shake(hit.Critical ? 17 : hit.Damage > 12 ? 11 : 6);
        if (hit.Deadly && body.Fighter.HP <= 0) Game.Sound.PlaySFX("GAME_KO");
        else if (hit.Critical) Game.Sound.PlaySFX("GAME_CRITICAL");
    }

    public void Spark(string name, FighterBody body) => Particles.Throw(name, body.Feet - new Vector2(0, 130 * Camera.Zoom));

    public void PlayEffect(SkillCore.Skill skill, FighterBody body, bool received)
    {
        if (!received && skill.skillAttackType == SkillCore.SkillAttackType.Attack) Particles.Throw("dust", body.Feet);
    }

    // Each frame

    public void Update(float seconds)
    {
        Camera.Update(seconds);
        Surroundings.Update(seconds);
        Particles.Update(seconds);
        foreach (var body in _bodies) body.Update(seconds);
        _bodies.RemoveAll(static body => body.IsGone);
        // Who acts stands before those who wait.
        _bodies.Sort(static (one, other) => (one.IsActing, one.Fighter.Position.Y).CompareTo((other.IsActing, other.Fighter.Position.Y)));
        _dark += (_targetDark - _dark) * Math.Min(1, seconds * 6);
        _lineTime = Math.Max(0, _lineTime - seconds);
    }

    public void Draw()
    {
        Surroundings.Draw(_sprites, Camera, before: false, Color.Lerp(Color.White, Palette.Ink, _dark * .8f));
        if (_lineTime > 0 && _dark > .2f)
        {
            _sprites.Begin(blendState: BlendState.Additive);
            var shift = (int)(_lineTime * 900) % 80;
            _sprites.Draw(_lines, new Rectangle(-shift - 40, -60, Canvas.Width + 160, Canvas.Height + 120), _lineColor * Math.Min(1, _lineTime));
            _sprites.End();
        }

        _glows.Clear();
        _sprites.Begin(samplerState: SamplerState.LinearClamp);
        foreach (var (body, color, size) in Rings)
            _sprites.Draw(_ring, body.Feet, null, color, 0, new Vector2(110, 35), size * Camera.Zoom, SpriteEffects.None, 0);
        foreach (var body in _bodies)
            if (body != _star) body.Draw(_sprites, _star is null ? Color.White : Color.Lerp(Color.White, Palette.Night, _dark * .75f));
        _star?.Draw(_sprites, Color.White);
        Particles.Draw(_sprites, light: false);
        _sprites.End();

        _sprites.Begin(blendState: BlendState.Additive, samplerState: SamplerState.LinearClamp);
        foreach (var (texture, place, origin, size, effects, color) in _glows) _sprites.Draw(texture, place, null, color, 0, origin, size, effects, 0);
        Particles.Draw(_sprites, light: true);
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

    public void Dispose()
    {
        Surroundings.Dispose();
        _sprites.Dispose();
    }

    static void SpeedLines(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true };
        var dice = new Random(5);
        for (var i = 0; i < 90; i++)
        {
            var (y, length, width) = (dice.Next(576), dice.Next(160, 700), dice.Next(2, 9));
            var x = dice.Next(-200, 900);
            paint.Shader = SKShader.CreateLinearGradient(new(x, 0), new(x + length, 0), [SKColors.White.WithAlpha(0), SKColors.White.WithAlpha((byte)dice.Next(60, 190)), SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
            canvas.DrawRect(x, y, length, width, paint);
        }
    }
}
