using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>What is drawn over the possible targets: arrows, what the skill would do there, and where a change of places helps.</summary>
public sealed class TargetMarks(GameHost game, BattleWorld world, Targeting targets)
{
    /// <summary>The distance between two links of a chain, and from the last one to the arrow.</summary>
    const int LinkStep = 34, LinkRoom = 46;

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

    readonly Dictionary<Character, Forecast> _forecasts = [];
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
        return new(Aside: points < 1 ? null : new(points < heal ? $"TO {FighterBody.FullHealth}" : $"+{points}", BattleText.ComingHeal));
    }

    static Forecast ForeseeHarm(Character fighter, SkillCore.Skill skill, Character target)
    {
        if (skill.maxDamage <= 0) return new(IsInVain: Advice.IsInVain(skill, target));
        var loss = skill.skillProcess.Foresee(fighter, target);
        // Nobody is promised to fall whom the blow may not reach.
        return fighter.Core.ForeseeAim(fighter, skill, target) < 100 ? new(((0, loss.High), default)) : new((loss, skill.skillProcess.ForeseeJoined(fighter, target)));
    }

    /// <summary>Draws rings at the feet and arrows above the heads of possible targets. A chain connects those hit together.</summary>
    public void Draw(SpriteBatch sprites)
    {
        if (!targets.IsOpen) return;
        var (color, arrow) = targets.IsForTeam ? (AllyColor, AllyArrow) : (EnemyColor, EnemyArrow);
        _letters ??= new(sprites);
        Begin(sprites);
        DrawChain(sprites, AimsAtGroup ? color : color * .6f, AimsAtGroup ? Sway : 0);
        foreach (var target in targets.All)
        {
            if (world.Find(target) is not { } body) continue;
            var isAimed = IsMeant(target);
            if (targets.IsGuided && !isAimed || target == targets.BetterPlace && targets.ShowsBetterPlace) continue;
            var bob = new Vector2(0, isAimed ? Sway : 0);
            world.Rings.Add((body, color * (isAimed ? 1 : .55f), isAimed ? 1.08f + .05f * MathF.Sin(Time * 8) : .95f));
            var forecast = _forecasts.GetValueOrDefault(target);
            if (isAimed && forecast is { Loss: { All.High: > 0 } loss }) (body.Bars.Foreseen, body.Bars.ForeseenBefore) = loss;
            // Words above a fighter stay readable. Its ring is mark enough.
            if (body.HasWords) continue;
            var place = Over(body);
            // The lesson points with an arrow of its own.
            if (!targets.IsGuided) PointAt(sprites, arrow, body, isAimed ? Color.White : Unaimed, isAimed ? Large : Small, bob.Y);
            if (FindWords(target) is { } words && !body.IsSpeaking) words.Draw(_letters, PlaceWords(words, place) + bob);
            if (forecast?.Aside is { } aside) aside.Draw(_letters, PlaceAside(aside, place) + bob);
        }
        if (BetterPlace is { } mate)
        {
            world.Rings.Add((mate, Palette.Gold, 1.08f + .05f * MathF.Sin(Time * 8)));
            if (!mate.HasWords) PointAt(sprites, AdvisedArrow, mate, Color.White, Large, Sway);
            if (mate is { HasWords: false, IsSpeaking: false }) SwapHere.Draw(_letters, PlaceWords(SwapHere, Over(mate)) + new Vector2(0, Sway));
        }
        if (Guard is { HasWords: false, IsSpeaking: false } guard) MayTakeIt.Draw(_letters, PlaceWords(MayTakeIt, Over(guard)));
        sprites.End();
    }

    /// <summary>Marks the enemy against whom the player has sent the automatic team, and those who could be chosen instead.</summary>
    /// <param name="advised">Who should be chosen, as long as nobody is.</param>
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
        if (!targets.IsOpen) return;
        foreach (var target in targets.All)
        {
            var isMeant = IsMeant(target);
            if (targets.IsGuided && !isMeant || world.Find(target) is not { HasWords: false } body) continue;
            var arrow = Over(body);
            Take(arrow - new Vector2(ArrowHalf, isMeant ? LargeArrow : SmallArrow), new(2 * ArrowHalf, isMeant ? LargeArrow : SmallArrow));
            if (_forecasts.GetValueOrDefault(target)?.Aside is { } aside) Take(PlaceAside(aside, arrow), aside.Size.ToVector2());
            if (FindWords(target) is { } words) Take(PlaceWords(words, arrow), words.Size.ToVector2());
        }
        if (Guard is { HasWords: false } guard) Take(PlaceWords(MayTakeIt, Over(guard)), MayTakeIt.Size.ToVector2());
        if (BetterPlace is not { HasWords: false } mate) return;
        Take(Over(mate) - new Vector2(ArrowHalf, LargeArrow), new(2 * ArrowHalf, LargeArrow));
        Take(PlaceWords(SwapHere, Over(mate)), SwapHere.Size.ToVector2());

        void Take(Vector2 corner, Vector2 size) => room.Take(new(corner.ToPoint(), size.ToPoint()));
    }

    static void Begin(SpriteBatch sprites) => sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);

    float Time => (float)game.Clock.Now;

    float Sway => Bob * MathF.Sin(Time * 7);

    bool AimsAtGroup => targets.Together is not null;

    bool IsMeant(Character target) => target == targets.Aimed || targets.Together?.Contains(target) == true;

    /// <summary>Who may be hit instead of the aimed enemy.</summary>
    FighterBody? Guard => targets is { IsForTeam: false, IsGuided: false, Together: null, Aimed: { } aimed } && PlayCore.FindGuard(aimed) is { } guard ? world.Find(guard) : null;

    FighterBody? BetterPlace => targets.ShowsBetterPlace ? world.Find(targets.BetterPlace!) : null;

    /// <summary>What stands above an arrow: that a click swaps places, or that the skill would change nothing there, which is said once if nobody else can be chosen.</summary>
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

    /// <summary>Beside the arrow, because the signs of coming blows are above it.</summary>
    static Vector2 PlaceAside(TextLayout words, Vector2 arrow) => new(Math.Max(0, arrow.X - WordsAside - words.Size.X), arrow.Y - WordsUp);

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

    void DrawChain(SpriteBatch sprites, Color color, float bob)
    {
        var (picture, group) = (Link, targets.Group);
        for (var i = 1; i < group.Count; i++)
        {
            if (world.Find(group[i - 1]) is not { IsSpeaking: false } one || world.Find(group[i]) is not { IsSpeaking: false } other) continue;
            // Between the arrows, at half their height.
            var (from, way) = (Over(one) + new Vector2(0, bob - 30), Over(other) - Over(one));
            var (length, turn) = (way.Length(), MathF.Atan2(way.Y, way.X));
            var last = (int)((length - 2 * LinkRoom) / LinkStep);
            for (var link = 0; link <= last; link++)
                sprites.Draw(picture, from + way * (.5f + (link - last / 2f) * LinkStep / length), null, color, turn, new Vector2(24, 14), 1, SpriteEffects.None, 0);
        }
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

    Texture2D Link => game.Pictures.Get("mark link", 48, 28, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Palette.Ink), Style = SKPaintStyle.Stroke, StrokeWidth = 11 };
        canvas.DrawRoundRect(7, 7, 34, 14, 7, 7, paint);
        (paint.Color, paint.StrokeWidth) = (SKColors.White, 6);
        canvas.DrawRoundRect(7, 7, 34, 14, 7, 7, paint);
    });
}
