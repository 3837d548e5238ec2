using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>From which places a skill works, and which it reaches: the own team on the left, back to front, the other on the right.</summary>
public sealed class PlaceStrip : Widget
{
    const int Cell = 22, Space = 5, Middle = 22;

    readonly IBrush _empty, _own, _target, _ally;
    SkillCore.Skill? _skill;

    public PlaceStrip(Ui ui)
    {
        (_empty, _own, _target, _ally) = (ui.Frames.Groove, ui.Frames.Bar(Palette.Gold), ui.Frames.Bar(Palette.Pink), ui.Frames.Bar(Palette.Green));
        (Width, Height) = (8 * (Cell + Space) + Middle, Cell + 8);
    }

    public void Show(SkillCore.Skill? skill) => (_skill, Visible) = (skill, skill is not null);

    public override void InternalRender(RenderContext context)
    {
        if (_skill is not { } skill) return;
        var isEnemy = skill.useOnSide == SkillCore.SideName.Enemy;
        for (var slot = 0; slot < 4; slot++)
        {
            var own = new Rectangle(ActualBounds.X + (3 - slot) * (Cell + Space), ActualBounds.Y, Cell, Cell);
            (skill.IsPositionCanUseSkill(slot) ? _own : _empty).Draw(context, own, Color.White);
            // Whoever helps itself aims at nobody.
            if (skill.useOnSide == SkillCore.SideName.Self) continue;
            var other = own with { X = ActualBounds.X + 4 * (Cell + Space) + Middle + slot * (Cell + Space) };
            var reach = skill.IsSkillTargetable(slot);
            (reach > 0 ? isEnemy ? _target : _ally : _empty).Draw(context, other, Color.White);
            // Those hit together hang together.
            if (reach == 2 && slot < 3 && skill.IsSkillTargetable(slot + 1) == 2)
                (isEnemy ? _target : _ally).Draw(context, new(other.Right - 2, other.Center.Y - 3, Space + 4, 6), Color.White);
        }
    }
}
