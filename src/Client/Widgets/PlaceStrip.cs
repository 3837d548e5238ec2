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
    const int SmallestRound = 18;

    readonly int _cell, _high, _space, _middle, _edge;
    readonly IBrush _empty, _own, _target, _ally, _here;
    readonly Texture2D _arrow;
    SkillCore.Skill? _skill;
    int? _place;

    /// <param name="cell">The width of a position.</param>
    /// <param name="high">The height of a position, if it isn't square.</param>
    public PlaceStrip(Ui ui, int cell = 22, int? high = null)
    {
        (_cell, _high, _space, _middle, _edge) = (cell, high ?? cell, (cell - 2) / 4, cell + 4, Math.Max(2, cell / 7));
        // Small positions are plain rectangles, because round corners need more room.
        IBrush Full(Color color) => cell < SmallestRound ? new SolidBrush(color) : ui.Frames.Bar(color);
        _empty = cell < SmallestRound ? new SolidBrush(Palette.Ink) : ui.Frames.Groove;
        (_own, _target, _ally, _here) = (Full(Palette.Gold), Full(Palette.Pink), Full(Palette.Green), Full(Palette.Paper));
        _arrow = ui.Pictures.Get($"arrow of places {_middle}", () => IconLibrary.Draw("ui/play", _middle * 2)!);
        (Width, Height) = (8 * (_cell + _space) + _middle, _high + 8);
    }

    /// <summary>One for the buttons and rows of skills.</summary>
    public static PlaceStrip Small(Ui ui) => new(ui, cell: 12, high: 21);

    /// <param name="place">The fighter's current position, which gets an outline.</param>
    public void Show(SkillCore.Skill? skill, int? place = null) => (_skill, _place, Visible) = (skill, place is { } at ? Math.Min(at, 3) : null, skill is not null);

    public override void InternalRender(RenderContext context)
    {
        base.InternalRender(context);
        if (_skill is not { } skill) return;
        var isEnemy = skill.useOnSide == SkillCore.SideName.Enemy;
        // Skills for the fighter itself have no targets to show.
        var isAimed = skill.useOnSide != SkillCore.SideName.Self;
        if (isAimed) context.DrawSmooth(_arrow, new Rectangle(ActualBounds.X + 4 * (_cell + _space) - _edge, ActualBounds.Y + (_high - _middle) / 2, _middle, _middle), Color.White);
        for (var slot = 0; slot < 4; slot++)
        {
            var own = new Rectangle(ActualBounds.X + (3 - slot) * (_cell + _space), ActualBounds.Y, _cell, _high);
            if (slot == _place) _here.Draw(context, new(own.X - _edge, own.Y - _edge, _cell + _edge * 2, _high + _edge * 2), Color.White);
            (skill.IsPositionCanUseSkill(slot) ? _own : _empty).Draw(context, own, Color.White);
            if (!isAimed) continue;
            var other = own with { X = ActualBounds.X + 4 * (_cell + _space) + _middle + (isEnemy ? slot : 3 - slot) * (_cell + _space) };
            var reach = skill.IsSkillTargetable(slot);
            (reach > 0 ? isEnemy ? _target : _ally : _empty).Draw(context, other, Color.White);
            // Connects positions that are hit together.
            if (reach == 2 && slot < 3 && skill.IsSkillTargetable(slot + 1) == 2)
                (isEnemy ? _target : _ally).Draw(context, new(isEnemy ? other.Right - 2 : other.X - _space - 2, other.Center.Y - 3, _space + 4, 6), Color.White);
        }
    }
}
