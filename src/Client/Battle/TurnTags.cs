using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// Shows below the faces of the turn order which later blows can take a fighter's last HP before the player's next turn. The next blow is shown over the heads instead.
/// Pointing at a face tells everything else that comes.
/// </summary>
public sealed class TurnTags(GameHost game, BattleWorld world, TurnStrip order)
{
    const int PictureSize = 46, ArrowSize = 26, FaceEdge = 5, FaceStep = 30, Side = 9, High = 88, Gap = 4;

    /// <summary>Where the tags begin, below the faces of the turn order, and where they end.</summary>
    const int Top = 108;
    public const int Bottom = Top + High;

    /// <summary>How far to the right tags can be. The arena has its clock there.</summary>
    const int RightEdge = 1180, RightEdgeInArena = 820;

    internal static readonly TextStyle Outcome = new(FontFace.Title, 27, Palette.Paper) { Outline = 2 };
    static readonly string Stun = Sign(Buff.BuffType.Stunned), Push = Sign(Buff.BuffType.KnockBack), Guard = Sign(Buff.BuffType.Guarded);

    readonly List<(ComingTurn Turn, int Nth, Panel Tag)> _tags = [];

    public ShowLayer Root { get; } = new();

    /// <summary>The place of all tags, or nothing.</summary>
    public Rectangle Place { get; private set; }

    /// <summary>Shows a tag for each turn in which a fighter could lose the last HP.</summary>
    /// <param name="opening">What could come first in the next round.</param>
    /// <param name="seen">The turn that <see cref="ComingBlow"/> shows over the heads. It needs no tag.</param>
    internal void Show(IReadOnlyList<ComingTurn> turns, IReadOnlyList<ComingTurn> opening, ComingTurn? seen)
    {
        Clear();
        order.ShowNext([.. opening.Select(static turn => turn.Striker)]);
        List<ComingTurn> all = [.. turns, .. opening];
        foreach (var (place, turn) in all.Index())
        {
            if (!turn.IsDeadly || turn == seen) continue;
            // The skull is only for victims who could lose the last HP.
            var tag = Create(turn.For(turn.Endangered));
            _tags.Add((turn, all.Take(place).Count(other => other.Striker == turn.Striker), tag));
            Root.Widgets.Add(tag);
        }
        Arrange();
    }

    public void Clear()
    {
        order.ShowNext([]);
        Place = default;
        _tags.Clear();
        // Clearing even an empty layer causes a new layout of the whole screen.
        if (Root.Widgets.Count > 0) Root.Widgets.Clear();
    }

    /// <summary>Puts each tag below its face, or right beside the one before.</summary>
    public void Arrange()
    {
        var (left, right) = (Gap, world.Surroundings.IsArena ? RightEdgeInArena : RightEdge);
        foreach (var (turn, nth, tag) in _tags.ToList())
        {
            if (order.MiddleOf(turn.Striker, nth) is not { } middle)
            {
                tag.RemoveFromParent();
                _tags.RemoveAll(one => one.Tag == tag);
                continue;
            }
            var width = tag.Width!.Value;
            tag.At(Math.Max(left, Math.Min(middle - width / 2, right - width)), Top);
            left = tag.Left + width + Gap;
        }
        Place = _tags.Count == 0 ? default : Rectangle.Union(PlaceOf(_tags[0].Tag), PlaceOf(_tags[^1].Tag));
    }

    static Rectangle PlaceOf(Panel tag) => new(tag.Left, Top, tag.Width!.Value, High);

    /// <summary>The enemy whose tag is at a place of the canvas.</summary>
    public Character? FighterAt(Point place)
    {
        if (!Place.Contains(place)) return null;
        foreach (var (turn, _, tag) in _tags)
            if (tag.Visible && PlaceOf(tag).Contains(place)) return turn.Striker;
        return null;
    }

    /// <summary>Keeps the tags off what has to be read first.</summary>
    public void Update(Predicate<Rectangle> isCovering)
    {
        foreach (var (_, _, tag) in _tags) tag.Visible = !isCovering(PlaceOf(tag));
    }

    Panel Create(ComingTurn turn)
    {
        List<Widget> pictures = [Face(turn.Striker, Palette.Red), game.Ui.IconImage("ui/go", ArrowSize).At(PictureSize, (PictureSize - ArrowSize) / 2)];
        var width = PictureSize + ArrowSize;
        var targets = turn.Targets;
        if (targets.Count > 2)
        {
            var all = game.Ui.Text(targets.Count < targets[0].player.fighterList.Count(static one => one.IsStanding) ? $"x{targets.Count}" : "ALL", Outcome);
            pictures.Add(all.At(width, 7));
            width += WidthOf(all);
        }
        else
        {
            foreach (var target in targets)
            {
                pictures.Add(Face(target, Palette.Green).At(width, 0));
                width += FaceStep;
            }
            width += PictureSize - FaceStep;
        }
        var outcome = game.Ui.Text(SayOutcome(turn), Outcome with { Glyphs = game.Ui.IconGlyphs });
        var wide = Math.Max(width, WidthOf(outcome)) + 2 * Side;
        return new Panel { Background = game.Ui.Frames.Button(Palette.Red).Normal }.Sized(wide, High)
            .With(new Panel().Sized(width, PictureSize).At((wide - width) / 2, 8).With([.. pictures]), outcome.At((wide - WidthOf(outcome)) / 2, PictureSize + 5));
    }

    Panel Face(Character fighter, Color colour) => new Panel { Background = game.Ui.Frames.Knob(colour).Normal }.Sized(PictureSize, PictureSize)
        .With(new FaceView(game, world.Cast.Of(fighter), PictureSize - 2 * FaceEdge, mirrored: colour == Palette.Red).At(FaceEdge, FaceEdge - 1));

    static int WidthOf(TextView text) => new TextLayout(text.Text, text.Style).Size.X;

    static string Sign(Buff.BuffType type) => $" <sprite=buff/{BuffKind.Of(type).Glyph}>";

    /// <summary>"7-12" with signs for a stun, a push, the last HP, and a guard who may take it. A skill that takes no HP is told by what it brings: "BLINDED".</summary>
    internal static string SayOutcome(ComingTurn turn)
    {
        if (turn.Chance <= 0) return "<color=good>MISS";
        var (low, high) = (turn.Losses.Min(static loss => loss.Loss.Low), turn.Losses.Max(static loss => loss.Loss.High));
        var loss = high <= 0 ? "" : turn.Losses.Exists(static loss => loss.Target.FallsTo(loss.Loss.High)) ? "K.O."
            : turn.Losses.Exists(static loss => loss.Loss.Low >= loss.Target.HP) ? "ALL HP" : SkillWords.Range((low, high));
        var outcome = (turn.IsDeadly ? "<sprite=ui/skull> " : "") + loss + (turn.Stunned.Count > 0 ? Stun : "") + (turn.Displaced.Count > 0 ? Push : "")
            + (turn.Guarded > 0 ? $"<color=good>{Guard}{turn.Guarded}%</color>" : "");
        if (outcome.Length > 0 || turn.Skill is not { } skill) return outcome;
        var effects = skill.ComingIcons.Where(static icon => icon.Target == Buff.BuffTargetType.Enemy).Select(static icon => FighterWords.NameOf(icon.Type));
        return (effects.FirstOrDefault() ?? skill.name).ToUpperInvariant();
    }
}
