using Dorvane.Art.Icons;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Widgets;

/// <summary>
/// The positions from which a skill can be used, and those it can reach.
/// Both rows face each other: the front of the own team is on the right, that of the enemies on the left.
/// </summary>
public sealed class PlaceStrip : Widget
{
    /// <summary>What the colours mean.</summary>
    public const string Legend = "Yellow: where the fighter must stand. Pink: who gets hit. Green: who gets help.";

    const int Places = 4, SmallestRound = 18, Gap = 3, Edge = 3, Arrow = 14;

    /// <summary>Around a face, and more of it below, the colour of the position is seen.</summary>
    const int FaceEdge = 3;

    /// <summary>Between positions that are hit together, so that they can still be counted.</summary>
    static readonly Color Joint = new(208, 208, 208);

    readonly int _cell, _high, _gap, _middle;
    readonly IBrush _empty, _own, _target, _ally, _here;
    readonly Texture2D _arrow;
    readonly (Character? Fighter, Texture2D? Face)[] _team = new (Character?, Texture2D?)[Places], _others = new (Character?, Texture2D?)[Places];
    SkillCore.Skill? _skill;
    int? _place;

    /// <param name="cell">The width of a position.</param>
    /// <param name="high">The height of a position, if it isn't square.</param>
    public PlaceStrip(Ui ui, int cell = 34, int? high = null)
    {
        (_cell, _high, _gap, _middle) = (cell, high ?? cell, Math.Max(Gap, cell / 10), Math.Max(Arrow, cell / 2));
        // Small positions are plain rectangles, because round corners need more room.
        IBrush Full(Color color) => cell < SmallestRound ? new SolidBrush(color) : ui.Frames.Bar(color);
        _empty = cell < SmallestRound ? new SolidBrush(Palette.Ink) : ui.Frames.Groove;
        (_own, _target, _ally, _here) = (Full(Palette.Gold), Full(Palette.Pink), Full(Palette.Green), Full(Palette.Paper));
        _arrow = ui.Pictures.Get($"arrow of places {_middle}", () => IconLibrary.Draw("ui/play", _middle * 2)!);
        (Width, Height) = (2 * RowWidth + _middle, _high + 2 * Edge);
    }

    /// <summary>One for the rows of skills.</summary>
    public static PlaceStrip Small(Ui ui) => new(ui, cell: 16, high: 24);

    /// <summary>Finds the face of a fighter, or null while it is being drawn. With it, the strip shows who stands in each position.</summary>
    public Func<Character, Texture2D?>? FindFace { get; init; }

    int RowWidth => Places * _cell + (Places - 1) * _gap;

    /// <param name="place">The fighter's current position, which gets an outline.</param>
    public void Show(SkillCore.Skill? skill, int? place = null) => (_skill, _place, Visible) = (skill, place is { } at ? Math.Min(at, Places - 1) : null, skill is not null);

    /// <summary>Shows a skill of a fighter in a battle, with the faces of all fighters in their places.</summary>
    public void Show(SkillCore.Skill? skill, Character fighter)
    {
        Show(skill, fighter.positionInTeam);
        Array.Clear(_team);
        Array.Clear(_others);
        // The fallen have no position.
        if (skill is null || skill.skillProcess.IsForFallen) return;
        Place(fighter.player.fighterList, _team);
        Place(skill.useOnSide == SkillCore.SideName.Enemy ? fighter.Enemies : fighter.player.fighterList, _others);

        static void Place(List<Character> fighters, (Character?, Texture2D?)[] row)
        {
            foreach (var one in fighters) row[Math.Clamp(one.positionInTeam, 0, Places - 1)] = (one, null);
        }
    }

    public override void InternalRender(RenderContext context)
    {
        base.InternalRender(context);
        if (_skill is not { } skill) return;
        var (isEnemy, left, top) = (skill.useOnSide == SkillCore.SideName.Enemy, ActualBounds.X, ActualBounds.Y + Edge);
        for (var slot = 0; slot < Places; slot++)
        {
            var own = new Rectangle(left + (Places - 1 - slot) * (_cell + _gap), top, _cell, _high);
            if (slot == _place) _here.Draw(context, new(own.X - Edge, own.Y - Edge, _cell + Edge * 2, _high + Edge * 2), Color.White);
            var works = skill.IsPositionCanUseSkill(slot);
            (works ? _own : _empty).Draw(context, own, Color.White);
            DrawFace(context, ref _team[slot], own, works || slot == _place, isMirrored: false);
        }
        // A skill for its user alone has no target until the user has a place.
        if (skill.useOnSide == SkillCore.SideName.Self && _place is null) return;
        context.DrawSmooth(_arrow, new Rectangle(left + RowWidth, top + (_high - _middle) / 2, _middle, _middle), Color.White);
        left += RowWidth + _middle;
        var color = isEnemy ? _target : _ally;
        // Positions that are hit together are joined.
        for (var slot = 1; slot < Places; slot++)
            if (Reach(skill, slot - 1) == 2 && Reach(skill, slot) == 2)
                color.Draw(context, Rectangle.Union(PlaceOf(slot - 1), PlaceOf(slot)), Joint);
        for (var slot = 0; slot < Places; slot++)
        {
            var reach = Reach(skill, slot);
            (reach > 0 ? color : _empty).Draw(context, PlaceOf(slot), Color.White);
            DrawFace(context, ref _others[slot], PlaceOf(slot), reach > 0, isMirrored: isEnemy);
        }

        Rectangle PlaceOf(int slot) => new(left + (isEnemy ? slot : Places - 1 - slot) * (_cell + _gap), top, _cell, _high);
    }

    /// <summary>0 out of reach, 1 can be chosen, 2 is hit together with others.</summary>
    int Reach(SkillCore.Skill skill, int slot) => skill.useOnSide switch
    {
        SkillCore.SideName.Self => slot == _place ? 1 : 0,
        SkillCore.SideName.AllyNotSelf when slot == _place => 0,
        _ => skill.IsSkillTargetable(slot),
    };

    void DrawFace(RenderContext context, ref (Character? Fighter, Texture2D? Face) one, Rectangle place, bool isLit, bool isMirrored)
    {
        if (one.Fighter is null || (one.Face ??= FindFace?.Invoke(one.Fighter)) is not { } face) return;
        var size = _cell - 2 * FaceEdge;
        place = new(place.X + FaceEdge, place.Y + FaceEdge, size, size);
        context.DrawSmooth(face, place, face.Area(isMirrored), isLit ? Color.White : Palette.Faint * .6f);
    }
}
