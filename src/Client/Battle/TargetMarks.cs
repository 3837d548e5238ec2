using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>What is drawn over the possible targets: arrows, what the skill would do there, and where a change of places helps.</summary>
public sealed class TargetMarks(GameHost game, BattleWorld world, Targeting targets)
{
    /// <summary>Below the buttons. Arrows of giants can't be higher, so they end before the hair.</summary>
    const int HighestArrow = 178;

    /// <summary>The heights of the arrows, aimed or not, half their width, and how far the marks of the aimed target go up and down.</summary>
    const int LargeArrow = 76, SmallArrow = 52, ArrowHalf = 40, Bob = 10;
    const float Large = .82f, Small = .56f;

    /// <summary>From the point of an arrow to the head, and below long words.</summary>
    const int AboveHead = 26, NearHead = 12;

    /// <summary>From the point of an arrow to the words above it and beside it.</summary>
    const int WordsUp = 66, WordsAside = 46;

    static readonly TextLayout SwapHere = new("SWAP PLACES", BattleText.Trait), MayTakeIt = new("MAY TAKE IT", BattleText.Trait), NoEffect = new("NO EFFECT", BattleText.OfTrait(Rules.Records.Trait.TraitTextType.RED));

    /// <summary>The last one is for possible targets that aren't aimed at.</summary>
    static readonly Color AllyColor = new(110, 235, 140), EnemyColor = new(255, 96, 84), Unaimed = new(206, 196, 214);

    /// <summary>What a skill would do to a target.</summary>
    /// <param name="Loss">The HP that an attack takes, and the part of them that it takes before its last blow.</param>
    /// <param name="Aside">What stands beside the arrow: how many HP the skill gives back.</param>
    /// <param name="IsInVain">It would change nothing.</param>
    sealed record Forecast(((int Low, int High) All, (int Low, int High) Before) Loss = default, TextLayout? Aside = null, bool IsInVain = false);

    /// <summary>What is drawn over a fighter.</summary>
    /// <param name="Ring">The colour of the ring at its feet, if it has one.</param>
    /// <param name="Words">Above the arrow.</param>
    /// <param name="Aside">Beside it.</param>
    readonly record struct Mark(FighterBody Body, Color? Ring, Texture2D? Arrow, bool IsAimed, TextLayout? Words, TextLayout? Aside = null);

    readonly Dictionary<Character, Forecast> _forecasts = [];
    readonly List<Mark> _marks = [];
    SpriteTextPainter? _letters;

    public void Clear() => _forecasts.Clear();

    /// <summary>Finds what a skill would do to each of its targets.</summary>
    public void Foresee(SkillCore.Skill skill)
    {
        var fighter = targets.Fighter;
        foreach (var target in targets.All) _forecasts[target] = targets.IsForTeam ? ForeseeHelp(fighter, skill, target) : ForeseeHarm(fighter, skill, target);
    }

    static Forecast ForeseeHelp(Character fighter, SkillCore.Skill skill, Character target)
    {
        var (points, heal) = (skill.skillProcess.ForeseeHeal(fighter, target), skill.skillProcess.GetHeal(fighter, target));
        return new(Aside: points < 1 ? null : new(points < heal ? "FULL" : $"+{points}", BattleText.ComingHeal));
    }

    static Forecast ForeseeHarm(Character fighter, SkillCore.Skill skill, Character target)
    {
        if (!skill.DealsDamage) return new(IsInVain: Advice.IsInVain(skill, target));
        var loss = skill.skillProcess.Foresee(fighter, target);
        // A blow that another fighter may take promises no knock-out.
        return fighter.Core.ForeseeAim(fighter, skill, target) < 100 ? new(((0, loss.High), default)) : new((loss, skill.skillProcess.ForeseeJoined(fighter, target)));
    }

    /// <summary>Finds the marks of this frame. Fighters that are hit together are marked together.</summary>
    List<Mark> FindMarks()
    {
        _marks.Clear();
        if (!targets.IsOpen) return _marks;
        var (color, arrow) = targets.IsForTeam ? (AllyColor, AllyArrow) : (EnemyColor, EnemyArrow);
        foreach (var target in targets.All)
        {
            var isAimed = IsMeant(target);
            if (world.Find(target) is not { } body || targets.IsGuided && !isAimed || target == targets.BetterPlace && targets.ShowsBetterPlace) continue;
            // The lesson points with an arrow of its own.
            _marks.Add(new(body, color, targets.IsGuided ? null : arrow, isAimed, FindWords(target), _forecasts.GetValueOrDefault(target)?.Aside));
        }
        if (targets.ShowsBetterPlace && world.Find(targets.BetterPlace!) is { } mate) _marks.Add(new(mate, Palette.Gold, AdvisedArrow, IsAimed: true, SwapHere));
        if (Guard is { } guard) _marks.Add(new(guard, null, null, IsAimed: false, MayTakeIt));
        return _marks;
    }

    public void Draw(SpriteBatch sprites)
    {
        _letters ??= new(sprites);
        Begin(sprites);
        foreach (var (body, ring, arrow, isAimed, words, aside) in FindMarks())
        {
            if (ring is { } color) world.Rings.Add((body, color * (isAimed ? 1 : .55f), isAimed ? 1.08f + .05f * MathF.Sin(Time * 8) : .95f));
            if (isAimed && _forecasts.GetValueOrDefault(body.Fighter) is { Loss: { All.High: > 0 } loss }) (body.Bars.Foreseen, body.Bars.ForeseenBefore) = loss;
            // Words above a fighter stay readable. Its ring is mark enough.
            if (body.HasWords) continue;
            var (place, sway) = (Over(body), isAimed ? Sway : 0);
            if (arrow is not null) PointAt(sprites, arrow, body, isAimed ? Color.White : Unaimed, isAimed ? Large : Small, sway);
            if (!body.IsSpeaking) words?.Draw(_letters, PlaceWords(words, place) + new Vector2(0, sway));
            aside?.Draw(_letters, PlaceAside(aside, place) + new Vector2(0, sway));
        }
        sprites.End();
    }

    /// <summary>Marks the enemy that the automatic team strikes on the player's order, and others that the player could choose.</summary>
    /// <param name="advised">The enemy who should be chosen, as long as none is.</param>
    public void DrawPrey(SpriteBatch sprites, Character? prey, Character? pointed, Character? advised)
    {
        Begin(sprites);
        Mark(prey, EnemyArrow, Color.White, Large);
        if (pointed != prey) Mark(pointed, EnemyArrow, Unaimed, Small);
        if (prey is null && pointed != advised) Mark(advised, AdvisedArrow, Color.White, Large);
        sprites.End();

        void Mark(Character? fighter, Texture2D arrow, Color color, float size)
        {
            if (fighter is not { IsStanding: true } || world.Find(fighter) is not { HasWords: false, IsDown: false } body) return;
            world.Rings.Add((body, EnemyColor, 1));
            PointAt(sprites, arrow, body, color, size, Sway);
        }
    }

    /// <summary>Keeps signs off everything that is drawn above the heads.</summary>
    internal void TakeRoom(SignRoom room)
    {
        foreach (var (body, _, arrow, isAimed, words, aside) in FindMarks())
        {
            if (body.HasWords) continue;
            var (place, height) = (Over(body), isAimed ? LargeArrow : SmallArrow);
            if (arrow is not null) Take(place - new Vector2(ArrowHalf, height), new(2 * ArrowHalf, height));
            if (words is not null) Take(PlaceWords(words, place), words.Size);
            if (aside is not null) Take(PlaceAside(aside, place), aside.Size);
        }

        void Take(Vector2 corner, Point size) => room.Take(new(corner.ToPoint(), size));
    }

    static void Begin(SpriteBatch sprites) => sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);

    float Time => (float)game.Clock.Now;

    float Sway => Bob * MathF.Sin(Time * 7);

    bool IsMeant(Character target) => target == targets.Aimed || targets.Together?.Contains(target) == true;

    /// <summary>The fighter who may be hit instead of the aimed enemy.</summary>
    FighterBody? Guard => targets is { IsForTeam: false, IsGuided: false, Together: null, Aimed: { } aimed } && PlayCore.FindGuard(aimed) is { } guard ? world.Find(guard) : null;

    /// <summary>The words above an arrow: that a click swaps places, or that the skill would change nothing there. If that is so everywhere, only the aimed target says it.</summary>
    TextLayout? FindWords(Character target) => targets is { IsMoving: true, IsPreview: false } ? IsMeant(target) ? SwapHere : null
        : !targets.IsGuided && IsInVain(target) && (IsMeant(target) || !targets.All.TrueForAll(IsInVain)) ? NoEffect : null;

    /// <summary>The skill would change nothing there.</summary>
    internal bool IsInVain(Character target) => _forecasts.GetValueOrDefault(target) is { IsInVain: true };

    /// <summary>Above the arrow, or beside it where other words leave no room.</summary>
    Vector2 PlaceWords(TextLayout words, Vector2 arrow)
    {
        var place = arrow - new Vector2(words.Size.X / 2, WordsUp + words.Size.Y);
        return place.Y < Math.Max(world.Headroom.Ceiling, HighestArrow - LargeArrow) ? arrow - new Vector2(words.Size.X + WordsAside, WordsUp) : place;
    }

    /// <summary>Beside the arrow, because the signs of coming blows are above it. At the edge of the screen, it is on the other side.</summary>
    static Vector2 PlaceAside(TextLayout words, Vector2 arrow) =>
        new(arrow.X - WordsAside - words.Size.X is >= 0 and var left ? left : arrow.X + WordsAside, arrow.Y - WordsUp);

    /// <summary>The place where the arrow of a target ends. Long words press it down, but not onto the head. It can lie before something huge that is held over that.</summary>
    Vector2 Over(FighterBody body)
    {
        var lowest = world.Headroom.FindCeiling(body.Head.X) + (body.Fighter == targets.Aimed ? LargeArrow : SmallArrow);
        return new(body.Head.X, Math.Max(HighestArrow, Math.Clamp(lowest, body.Place.Top - AboveHead, Math.Max(body.Place.Top, body.Face.Top) - NearHead)));
    }

    /// <summary>Draws an arrow above a head, smaller where words leave less room.</summary>
    void PointAt(SpriteBatch sprites, Texture2D arrow, FighterBody body, Color color, float size, float bob)
    {
        var (end, foot) = (Over(body), new Vector2(55, 82));
        var fitting = Math.Clamp((end.Y - world.Headroom.FindCeiling(end.X)) / (foot.Y + NearHead), Math.Min(Small, size), size);
        sprites.Draw(arrow, end + new Vector2(0, bob * fitting / size), null, color, 0, foot, fitting, SpriteEffects.None, 0);
        world.Headroom.Arrows.Add(new((int)end.X - ArrowHalf, (int)end.Y - LargeArrow, 2 * ArrowHalf, LargeArrow));
    }

    Texture2D EnemyArrow => game.Pictures.Get("mark enemy", 110, 100, static canvas => DrawArrow(canvas, EnemyColor));
    Texture2D AdvisedArrow => game.Pictures.Get("mark advised", 110, 100, static canvas => DrawArrow(canvas, Palette.Gold));
    Texture2D AllyArrow => game.Pictures.Get("mark ally", 110, 100, static canvas => DrawArrow(canvas, AllyColor));

    /// <summary>The pale edge makes the arrow visible before any background.</summary>
    static void DrawArrow(SKCanvas canvas, Color color)
    {
        canvas.Translate(10, 10);
        using var shape = SKPath.ParseSvgPathData("M10 8 L80 8 L45 72 Z");
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeJoin = SKStrokeJoin.Round };
        foreach (var (layer, width) in ((Color, int)[])[(Palette.Paper, 20), (Palette.Ink, 11), (color, 0)])
        {
            (paint.Color, paint.StrokeWidth) = (Frames.Skia(layer), width);
            if (width == 0) paint.Style = SKPaintStyle.Fill;
            canvas.DrawPath(shape, paint);
        }
    }
}
