using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle.Directing;

/// <summary>Shows an action before it begins: the fighter draws back, and rings close around the targets.</summary>
public sealed class PlannedAction(BattleWorld world)
{
    readonly List<FighterBody> _targets = [];
    Color _color;
    double _began;
    bool _isWeak;

    /// <summary>Empty if the action would take hardly anything.</summary>
    public IReadOnlyList<FighterBody> Targets => _isWeak ? [] : _targets;

    public void Begin(FighterBody body, SkillCore.Skill skill, IEnumerable<FighterBody> targets)
    {
        End();
        body.Texts.EndNumbers();
        _targets.AddRange(targets);
        var isHostile = skill.useOnSide == SkillCore.SideName.Enemy;
        (_began, _color) = (world.Now, isHostile ? Palette.Red : Palette.Green);
        _isWeak = isHostile && skill.skillAttackType == SkillCore.SkillAttackType.Attack && !world.Cast.IsLeader(body.Fighter) && _targets.TrueForAll(target => target.Victim.Foresee(body, skill) < ShownAction.WeakWeight);
        // Ultimates, super moves and combinations draw back after their announcement.
        if (skill != body.Fighter.ultimateSkill && skill.skillProcess is { isSuperMove: false, isTeamCombo: false }) body.Striker.WindUp(skill, PlayCore.AiThinks);
    }

    /// <summary>The action begins, or another fighter decides.</summary>
    public void End(FighterBody? striker = null)
    {
        _targets.Clear();
        foreach (var body in world.Bodies) body.Striker.EndWindUp(strikes: body == striker);
    }

    public void Mark()
    {
        var share = Ease.Out(Math.Min(1, (float)(world.Now - _began) / PlayCore.AiThinks));
        foreach (var body in _targets) world.Rings.Add((body, _color * share, MathHelper.Lerp(2, 1.05f, share)));
    }
}
