using Dorvane.Client.Fighters;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>
/// Draws all attention to a blow that the player can prevent: the enemy stays drawn back, the edges of the screen turn red with each heartbeat, and the rescued fighter says thanks.
/// </summary>
sealed class Peril(GameHost game, BattleWorld world)
{
    /// <summary>How fast the enemy draws back, in seconds. It never strikes, because it waits for the player.</summary>
    const float DrawingBack = 1;

    /// <summary>From one heartbeat to the next, and how fast the red comes and goes.</summary>
    const float BeatPause = .95f, FadeSpeed = 9;

    /// <summary>How long a prevented blow is seen from near, and when the rescued fighter speaks.</summary>
    const float Near = .9f, Thanks = .9f;

    const int EdgeWide = 480, EdgeHigh = 270;

    Edge? _edge;
    FighterBody? _striker, _victim;

    SkillCore.Skill _skill = null!;
    float _beat, _light;

    /// <summary>It would take all HP. The edges of the screen only turn red for such a blow.</summary>
    bool _isDeadly;

    /// <summary>Lies over the field.</summary>
    public ShowLayer Root { get; } = new();

    /// <summary>The enemy is still drawn back.</summary>
    public bool IsThere => _striker is { IsWindingUp: true };

    public void Begin(FighterBody striker, SkillCore.Skill skill, FighterBody victim)
    {
        (_striker, _skill, _victim, _beat) = (striker, skill, victim, 0);
        _isDeadly = skill.skillProcess.Foresee(striker.Fighter, victim.Fighter).High >= victim.Fighter.HP;
        world.Planned.Begin(striker, skill, [victim]);
        if (_edge is not null) return;
        _edge = new(game.Pictures.Get("red edge", EdgeWide, EdgeHigh, DrawEdge)) { Width = Canvas.Width, Height = Canvas.Height };
        Root.Widgets.Add(_edge);
    }

    /// <summary>The player has prevented the blow.</summary>
    public void End(Character fighter)
    {
        var (striker, victim) = (_striker, _victim);
        Forget();
        if (striker is null || victim is null) return;
        world.After(world.UntilLanding, () => world.Knockouts.Savour(striker, Near));
        world.After(world.UntilLastBlow + Thanks, () =>
        {
            if (victim.Fighter == fighter) victim.Tell("SAVED!");
            else if (victim.Fighter.IsStanding) victim.Fighter.Look.Speak("That one had my name on it. Thanks!");
        });
    }

    /// <summary>The player can't prevent the blow any more.</summary>
    public void Forget() => (_striker, _victim) = (null, null);

    /// <summary>After a heavy blow, its victim or a team-mate says what would have stopped it.</summary>
    public void Regret(Character striker)
    {
        if (striker is not { HeavyBlow: > 0, Core.IsLesson: false }) return;
        var debuff = striker.AimsFirmly ? "" : $", or any debuff on {FighterWords.NameOf(striker)}";
        var standing = world.Bodies.Where(body => world.IsOwn(body.Fighter) && body.Fighter is { HP: > 0, lastStand: false }).ToList();
        world.After(world.UntilLastBlow + Thanks, () =>
        {
            if (standing.Find(static body => body.Fighter.HP < 1 || body.Fighter.lastStand) is not { } victim) return;
            var speaker = victim.Fighter.IsStanding ? victim : standing.Find(static body => body.Fighter.IsStanding);
            speaker?.Fighter.Look.Speak($"A shield or a heal for {(speaker == victim ? "me" : victim.Name)} would have been enough{debuff}!");
        });
    }

    public void Update(float seconds)
    {
        if (_edge is null) return;
        if (IsThere)
        {
            _striker!.Striker.WindUp(_skill, DrawingBack);
            if (_isDeadly && (_beat -= seconds) <= 0)
            {
                (_beat, _light) = (BeatPause, 1);
                game.Sound.PlaySFX("GAME_HEART");
            }
        }
        _light += ((IsThere && _isDeadly ? .5f : 0) - _light) * Ease.Share(IsThere ? FadeSpeed / 3 : FadeSpeed, seconds);
        (_edge.Visible, _edge.Opacity) = (_light > .01f, _light);
    }

    static void DrawEdge(SKCanvas canvas)
    {
        var red = Frames.Skia(Palette.Red);
        canvas.Scale(EdgeWide, EdgeHigh);
        using var shader = SKShader.CreateRadialGradient(new(.5f, .5f), .72f, [red.WithAlpha(0), red.WithAlpha(0), red.WithAlpha(190)], [0, .62f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader };
        canvas.DrawRect(0, 0, 1, 1, paint);
    }

    /// <summary>Lies over the whole field, which can still be clicked.</summary>
    sealed class Edge(Texture2D picture) : Widget
    {
        public override bool InputFallsThrough(Point localPos) => true;

        public override void InternalRender(RenderContext context) => context.DrawSmooth(picture, ActualBounds, Color.White);
    }
}
