using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>From which places a skill works, and which it reaches. Each row is as its team stands: the front of the own is on the right, that of the enemies on the left.</summary>
public sealed class PlaceStrip : Panel
{
    const int Cell = 22, Space = 5, Middle = 26, Edge = 3;

    readonly IBrush _empty, _own, _target, _ally, _here;
    readonly Widget _arrow;
    SkillCore.Skill? _skill;
    int? _place;

    public PlaceStrip(Ui ui)
    {
        (_empty, _own, _target, _ally, _here) = (ui.Frames.Groove, ui.Frames.Bar(Palette.Gold), ui.Frames.Bar(Palette.Pink), ui.Frames.Bar(Palette.Green), ui.Frames.Bar(Palette.Paper));
        Widgets.Add(_arrow = ui.IconImage("ui/play", Middle).At(4 * (Cell + Space) - Edge, -2));
        (Width, Height) = (8 * (Cell + Space) + Middle, Cell + 8);
    }

    /// <param name="place">Where the fighter stands now; it gets an edge.</param>
    public void Show(SkillCore.Skill? skill, int? place = null)
    {
        (_skill, _place, Visible) = (skill, place is { } at ? Math.Min(at, 3) : null, skill is not null);
        // Whoever helps itself aims at nobody.
        _arrow.Visible = skill is { useOnSide: not SkillCore.SideName.Self };
    }

    public override void InternalRender(RenderContext context)
    {
        base.InternalRender(context);
        if (_skill is not { } skill) return;
        var isEnemy = skill.useOnSide == SkillCore.SideName.Enemy;
        for (var slot = 0; slot < 4; slot++)
        {
            var own = new Rectangle(ActualBounds.X + (3 - slot) * (Cell + Space), ActualBounds.Y, Cell, Cell);
            if (slot == _place) _here.Draw(context, new(own.X - Edge, own.Y - Edge, Cell + Edge * 2, Cell + Edge * 2), Color.White);
            (skill.IsPositionCanUseSkill(slot) ? _own : _empty).Draw(context, own, Color.White);
            if (!_arrow.Visible) continue;
            var other = own with { X = ActualBounds.X + 4 * (Cell + Space) + Middle + (isEnemy ? slot : 3 - slot) * (Cell + Space) };
            var reach = skill.IsSkillTargetable(slot);
            (reach > 0 ? isEnemy ? _target : _ally : _empty).Draw(context, other, Color.White);
            // Those hit together hang together.
            if (reach == 2 && slot < 3 && skill.IsSkillTargetable(slot + 1) == 2)
                (isEnemy ? _target : _ally).Draw(context, new(isEnemy ? other.Right - 2 : other.X - Space - 2, other.Center.Y - 3, Space + 4, 6), Color.White);
        }
    }
}
