using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// The luck of the first fights. In the tutorial, the first blow is critical and beats the enemy who comes in first. With the plainest choices none misses, nobody falls,
/// and two more are enough. In the first two streets, the first dozen hit, if possible with a team combination. After any other choice, luck is ordinary.
/// </summary>
public sealed class GoodDay : IBattleView
{
    /// <summary>So many blows win the fight of the tutorial, and so many are lucky in each of the first streets.</summary>
    const int LessonBlows = 3, StreetBlows = 12;

    readonly bool _isLesson;
    /// <summary>The player is to see a team combination.</summary>
    readonly bool _wantsCombination;
    int _blows;
    bool _isGood = true, _hasCombined;
    Character? _struck;

    GoodDay(bool isLesson, bool wantsCombination) => (_isLesson, _wantsCombination) = (isLesson, wantsCombination);

    /// <summary>A combination makes up for half of the blows.</summary>
    int Worth => _blows + (_hasCombined ? StreetBlows / 2 : 0);

    /// <summary>The first good seed from a given one on, or else that with the most good blows. In the tutorial, one seed in thirty or so is good.</summary>
    public static ulong Find(ulong first, int tries, Func<ulong, BattleSetup> setUp, bool wantsCombination = false)
    {
        var (best, most) = (first, -1);
        for (var next = 0; next < tries; next++)
        {
            var seed = first + (ulong)next;
            var day = Try(setUp(seed), wantsCombination);
            if (day._isGood && day._hasCombined == wantsCombination) return seed;
            if (day.Worth > most) (best, most) = (seed, day.Worth);
        }
        return best;
    }

    static GoodDay Try(BattleSetup setup, bool wantsCombination)
    {
        var day = new GoodDay(setup.Stage is { hasTutorial: true }, wantsCombination);
        var battle = new PlayCore(setup with { View = day });
        while (day._isGood && !battle.gameEnd && (day._isLesson || day._blows < StreetBlows)) battle.Run(longest: 1);
        day._isGood &= !day._isLesson || battle.Result.isPassed && battle.player1.fighterDeadList.Count == 0;
        return day;
    }

    /// <summary>The first skill that can be used, at the first target. The first blow of the tutorial is for the last enemy of the line, who is alone then.</summary>
    void IBattleView.Ask(Player player, Character fighter)
    {
        var combination = _wantsCombination && !_hasCombined ? FirstChoice.FindCombination(player, fighter) : null;
        foreach (var skill in player.GetOfferedSkills(fighter).Prepend(combination).OfType<SkillCore.Skill>())
        {
            var targets = _isLesson && _blows == 0 ? [.. Aim.Of(fighter, skill).Singles.TakeLast(1)] : FirstChoice.FindTargets(player, fighter, skill, _struck);
            if (targets.Count == 0 || player.UseSkill(fighter, skill, targets).Length > 0) continue;
            _blows++;
            _hasCombined |= skill.skillProcess.isTeamCombo;
            if (skill.maxDamage > 0) _struck = targets[0];
            _isGood &= skill.maxDamage <= 0 || targets.TrueForAll(static target => target.LastHit is { Damage: > 0 });
            if (_isLesson) _isGood &= _blows <= LessonBlows && (_blows > 1 || targets.TrueForAll(static target => target is { HP: <= 0, LastHit.IsCritical: true }));
            return;
        }
        _isGood &= !_isLesson;
        player.Pass(fighter);
    }

    /// <summary>In the tutorial, no enemy acts before the second blow, because its last pages are read then.</summary>
    void IBattleView.ActionStarted(Character fighter, ActionShow show) => _isGood &= !_isLesson || _blows != 1 || fighter.side == 1;
}
