using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

// What is drawn over the targets.
public sealed partial class Targeting
{
    /// <summary>The distance between two links of a chain, and from the last one to the arrow.</summary>
    const int LinkStep = 34, LinkRoom = 46;

    /// <summary>Below the buttons. Arrows of giants can't be higher, so they end before the hair.</summary>
    const int HighestArrow = 178;

    /// <summary>The heights of the arrows, aimed or not.</summary>
    const int LargeArrow = 76, SmallArrow = 52;

    /// <summary>How far the marks of the aimed target go up and down.</summary>
    const int Bob = 10;

    /// <summary>From the point of an arrow to the head, and below long words, where arrows can also be as small as this share of the picture.</summary>
    const int AboveHead = 26, NearHead = 12;
    const float LeastArrow = .56f;

    /// <summary>The icons of the buffs that a skill brings, beside the arrow of the target or above the chain.</summary>
    const int SignSize = 46, SignsLeft = 44, SignsUp = 74, SignsOverChain = 108;

    /// <summary>From the point of an arrow to the words above it, and to the HP or the chance on the left of it.</summary>
    const int WordsUp = 66, ShareAside = 46;

    /// <summary>Half the width of an arrow, and the height of the words above the icons.</summary>
    const int ArrowHalf = 40, ChanceHeight = 26;

    /// <summary>From the arrow to words beside it.</summary>
    const int SwapAside = 44;

    static readonly TextLayout SwapHere = new("SWAP PLACES", BattleText.Trait), NoEffect = new("NO EFFECT", BattleText.OfTrait(Rules.Records.Trait.TraitTextType.RED));

    /// <summary>The last one is for possible targets that aren't aimed at.</summary>
    static readonly Color AllyColor = new(110, 235, 140), EnemyColor = new(255, 96, 84), Unaimed = new(206, 196, 214);

    /// <summary>Draws rings at the feet and arrows above the heads of possible targets. A chain connects those hit together, and a sign bars those in stealth.</summary>
    public void Draw(SpriteBatch sprites)
    {
        if (_player is null) return;
        var color = _marksAllies ? AllyColor : EnemyColor;
        var arrow = _marksAllies ? AllyArrow : EnemyArrow;
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        var together = AimsAtGroup;
        var bob = Bob * MathF.Sin(_markTime * 7);
        LightPlaces();
        DrawChain(sprites, together ? color : color * .6f, together ? bob : 0);
        foreach (var target in _targets)
        {
            if (world.Find(target) is not { } body) continue;
            var isAimed = IsMeantNow(target, together);
            if (IsGuided && !isAimed || target == BetterPlace && ShowsBetterPlace) continue;
            world.Rings.Add((body, color * (isAimed ? 1 : .55f), isAimed ? 1.08f + .05f * MathF.Sin(_markTime * 8) : .95f));
            // Words above a fighter stay readable. Its ring is mark enough. The lesson points with an arrow of its own.
            if (!IsGuided && body is { HasWords: false, IsSpeaking: false })
                PointAt(sprites, arrow, body, isAimed ? Color.White : Unaimed, isAimed ? .82f : .56f, isAimed ? bob : 0);
            if (IsMoving && !IsPreview && isAimed && body is { HasWords: false, IsSpeaking: false }) SwapHere.Draw(_letters ??= new(sprites), PlaceWords(SwapHere, Over(body)) + new Vector2(0, bob));
            if (LacksEffect(target, isAimed) && !IsGuided && body is { HasWords: false, IsSpeaking: false }) NoEffect.Draw(_letters ??= new(sprites), PlaceWords(NoEffect, Over(body)) + new Vector2(0, isAimed ? bob : 0));
            if (isAimed && _losses.TryGetValue(target, out var loss)) (body.Foreseen, body.ForeseenBefore) = loss;
            if (body.HasWords || body.IsSpeaking) continue;
            if (_shares.TryGetValue(target, out var share)) share.Draw(_letters ??= new(sprites), PlaceShare(share, Over(body)) + new Vector2(0, isAimed ? bob : 0));
            if (!isAimed || IsGuided) continue;
            if (!_immune.Contains(target)) DrawBrought(sprites, target, PlaceBrought(target, Over(body), together) + new Vector2(0, bob));
        }
        if (ShowsBetterPlace && world.Find(BetterPlace!) is { } way) DrawBetterPlace(sprites, way, bob);
        foreach (var target in _hidden)
            if (world.Find(target) is { } body) sprites.Draw(Bar, Over(body), null, Palette.Red, 0, new Vector2(36, 66), 1, SpriteEffects.None, 0);
        sprites.End();
    }

    /// <summary>Says so above whom the skill would change nothing for. Without anybody else to choose, once is enough.</summary>
    bool LacksEffect(Character target, bool isAimed) => _immune.Contains(target) && (isAimed || _immune.Count < _targets.Count);

    /// <summary>Draws rings under the fighters in the places from which the skill under the mouse works, and if it doesn't work from here, also in those that it reaches.</summary>
    void LightPlaces()
    {
        if (_looked is not { } skill || IsGuided) return;
        var isEnemy = skill.useOnSide == SkillCore.SideName.Enemy;
        foreach (var body in world.Bodies)
        {
            var (one, place) = (body.Fighter, body.Fighter.positionInTeam);
            if (one == _fighter || _targets.Contains(one)) continue;
            if (one.side == _fighter!.side && skill.IsPositionCanUseSkill(place)) world.Rings.Add((body, Palette.Gold * .6f, .95f));
            else if (IsOutOfReach && one.side != _fighter.side == isEnemy && skill.IsSkillTargetable(place) > 0) world.Rings.Add((body, (isEnemy ? EnemyColor : AllyColor) * .4f, .95f));
        }
    }

    void DrawBetterPlace(SpriteBatch sprites, FighterBody mate, float bob)
    {
        world.Rings.Add((mate, Palette.Gold, 1.08f + .05f * MathF.Sin(_markTime * 8)));
        if (mate is not { HasWords: false, IsSpeaking: false }) return;
        PointAt(sprites, AdvisedArrow, mate, Color.White, .82f, bob);
        SwapHere.Draw(_letters ??= new(sprites), PlaceWords(SwapHere, Over(mate)) + new Vector2(0, bob));
    }

    bool AimsAtGroup => _aimed is not null && _group.Contains(_aimed);

    bool IsMeantNow(Character target, bool together) => target == _aimed || together && _group.Contains(target);

    /// <summary>Above the arrow, or beside it where other words leave no room.</summary>
    Vector2 PlaceWords(TextLayout words, Vector2 arrow)
    {
        var place = arrow - new Vector2(words.Size.X / 2, WordsUp + words.Size.Y);
        return place.Y < Math.Max(world.Headroom.Ceiling, HighestArrow - LargeArrow) ? arrow - new Vector2(words.Size.X + SwapAside, WordsUp) : place;
    }

    /// <summary>Beside the arrow, because the signs of coming blows are above it.</summary>
    static Vector2 PlaceShare(TextLayout share, Vector2 arrow) => new(Math.Max(0, arrow.X - ShareAside - share.Size.X), arrow.Y - WordsUp);

    /// <summary>The icons of the effects are on the right of the arrow, and on its left at the edge of the screen. Over giants, they and the words above them stay below the buttons and the words there.</summary>
    Vector2 PlaceBrought(Character target, Vector2 arrow, bool together)
    {
        var (wide, highest) = (MeasureBrought(target), Math.Max(BattleStatus.Bottom, world.Headroom.Ceiling) + Bob + ChanceHeight);
        return new(arrow.X + (arrow.X + SignsLeft + wide > Canvas.Width ? -SignsLeft - wide : SignsLeft), Math.Max(highest, arrow.Y - (together ? SignsOverChain : SignsUp)));
    }

    int MeasureBrought(Character target) => Math.Max(_brought.Count * SignSize, _resistances.GetValueOrDefault(target)?.Size.X ?? 0);

    /// <summary>Keeps signs off everything that is drawn above the heads: arrows, effects, HP that come back, and words.</summary>
    internal void TakeRoom(SignRoom room)
    {
        if (_player is null) return;
        var together = AimsAtGroup;
        foreach (var target in _targets)
        {
            var isMeant = IsMeantNow(target, together);
            if (IsGuided && !isMeant || world.Find(target) is not { HasWords: false, IsSpeaking: false } body) continue;
            var arrow = Over(body);
            Take(arrow - new Vector2(ArrowHalf, isMeant ? LargeArrow : SmallArrow), new(2 * ArrowHalf, isMeant ? LargeArrow : SmallArrow));
            if (_shares.TryGetValue(target, out var share)) Take(PlaceShare(share, arrow), share.Size.ToVector2());
            if (LacksEffect(target, isMeant)) Take(PlaceWords(NoEffect, arrow), NoEffect.Size.ToVector2());
            if (isMeant && IsMoving && !IsPreview || target == BetterPlace && ShowsBetterPlace) Take(PlaceWords(SwapHere, arrow), SwapHere.Size.ToVector2());
            if (isMeant && !IsGuided && _brought.Count > 0) Take(PlaceBrought(target, arrow, together) - new Vector2(0, ChanceHeight), new(MeasureBrought(target), SignSize + ChanceHeight));
        }
        if (ShowsBetterPlace && !_targets.Contains(BetterPlace!) && world.Find(BetterPlace!) is { HasWords: false, IsSpeaking: false } mate)
        {
            Take(Over(mate) - new Vector2(ArrowHalf, LargeArrow), new(2 * ArrowHalf, LargeArrow));
            Take(PlaceWords(SwapHere, Over(mate)), SwapHere.Size.ToVector2());
        }

        void Take(Vector2 corner, Vector2 size) => room.Take(new(corner.ToPoint(), size.ToPoint()));
    }

    /// <summary>Marks the enemy against whom the player has sent the automatic team, and those who could be chosen instead.</summary>
    /// <param name="advised">Who should be chosen, as long as nobody is.</param>
    public void DrawPrey(SpriteBatch sprites, Character? prey, Character? pointed, Character? advised)
    {
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        Mark(prey, EnemyArrow, Color.White, .82f);
        if (pointed != prey) Mark(pointed, EnemyArrow, Unaimed, .56f);
        if (prey is null && pointed != advised) Mark(advised, AdvisedArrow, Color.White, .82f);
        sprites.End();

        void Mark(Character? fighter, Texture2D arrow, Color color, float size)
        {
            if (fighter is not { IsStanding: true } || world.Find(fighter) is not { HasWords: false, IsSpeaking: false, IsDown: false } body) return;
            world.Rings.Add((body, EnemyColor, 1));
            PointAt(sprites, arrow, body, color, size, Bob * MathF.Sin(_markTime * 7));
        }
    }

    /// <summary>Draws the icons of the buffs that the target gets, for how many turns, and how likely the target resists.</summary>
    void DrawBrought(SpriteBatch sprites, Character target, Vector2 place)
    {
        if (_resistances.GetValueOrDefault(target) is { } words) words.Draw(_letters ??= new(sprites), place - new Vector2(0, words.Size.Y));
        foreach (var (sign, count) in _brought)
        {
            sprites.Draw(sign, new Rectangle((int)place.X, (int)place.Y, SignSize, SignSize), Color.White);
            count?.Draw(_letters ??= new(sprites), place + new Vector2(SignSize + 2 - count.Size.X, SignSize + 8 - count.Size.Y));
            place.X += SignSize;
        }
    }

    /// <summary>The place where the arrow of a target ends. Long words press it down, but not onto the head. It can lie before something huge that is held over that.</summary>
    Vector2 Over(FighterBody body)
    {
        var lowest = world.Headroom.FindCeiling(body.Head.X) + (body.Fighter == _aimed ? LargeArrow : SmallArrow);
        return new(body.Head.X, Math.Max(HighestArrow, Math.Clamp(lowest, body.Place.Top - AboveHead, Math.Max(body.Place.Top, body.Face.Top) - NearHead)));
    }

    /// <summary>Draws an arrow above a head, smaller where words leave less room.</summary>
    void PointAt(SpriteBatch sprites, Texture2D arrow, FighterBody body, Color color, float size, float bob)
    {
        var (end, foot) = (Over(body), new Vector2(55, 82));
        var fitting = Math.Clamp((end.Y - world.Headroom.FindCeiling(end.X)) / (foot.Y + NearHead), Math.Min(LeastArrow, size), size);
        sprites.Draw(arrow, end + new Vector2(0, bob * fitting / size), null, color, 0, foot, fitting, SpriteEffects.None, 0);
        world.Arrows.Add(new((int)end.X - ArrowHalf, (int)end.Y - LargeArrow, 2 * ArrowHalf, LargeArrow));
    }

    void DrawChain(SpriteBatch sprites, Color color, float bob)
    {
        var picture = Link;
        for (var i = 1; i < _group.Count; i++)
        {
            if (world.Find(_group[i - 1]) is not { } one || world.Find(_group[i]) is not { } other) continue;
            // Speech bubbles stay readable.
            if (one.IsSpeaking || other.IsSpeaking) continue;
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

    Texture2D Bar => game.Pictures.Get("mark bar", 72, 72, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Palette.Ink), Style = SKPaintStyle.Stroke, StrokeWidth = 17 };
        Draw();
        (paint.Color, paint.StrokeWidth) = (SKColors.White, 9);
        Draw();

        void Draw()
        {
            canvas.DrawCircle(36, 36, 25, paint);
            canvas.DrawLine(18, 18, 54, 54, paint);
        }
    });
}
