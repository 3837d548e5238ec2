using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// The luck of the first fights. In the tutorial, the first blow is critical and beats the enemy who comes in first. With the plainest choices none misses, nobody falls,
/// and two more are enough. In the first two streets, the first dozen hit. After any other choice, luck is ordinary.
/// </summary>
public sealed class GoodDay : IBattleView
{
    /// <summary>So many blows win the fight of the tutorial, and so many are lucky in each of the first streets.</summary>
    const int LessonBlows = 3, StreetBlows = 12;

    readonly bool _isLesson;
    int _blows;
    bool _isGood = true;

    GoodDay(bool isLesson) => _isLesson = isLesson;

    /// <summary>The first good seed from a given one on, or else that with the most good blows. In the tutorial, one seed in thirty or so is good.</summary>
    public static ulong Find(ulong first, int tries, Func<ulong, BattleSetup> setUp)
    {
        var (best, most) = (first, -1);
        for (var next = 0; next < tries; next++)
        {
            var seed = first + (ulong)next;
            var day = Try(setUp(seed));
            if (day._isGood) return seed;
            if (day._blows > most) (best, most) = (seed, day._blows);
        }
        return best;
    }

    static GoodDay Try(BattleSetup setup)
    {
        var day = new GoodDay(setup.Stage is { hasTutorial: true });
        var battle = new PlayCore(setup with { View = day });
        while (day._isGood && !battle.gameEnd && (day._isLesson || day._blows < StreetBlows)) battle.Run(longest: 1);
        day._isGood &= !day._isLesson || battle.Result.isPassed && battle.player1.fighterDeadList.Count == 0;
        return day;
    }

    /// <summary>The first skill that can be used, at the first target. The first blow of the tutorial is for the last enemy of the line, who is alone then.</summary>
    void IBattleView.Ask(Player player, Character fighter)
    {
        foreach (var skill in player.GetOfferedSkills(fighter))
        {
            var aim = Aim.Of(fighter, skill);
            List<Character> targets = aim.Group.Count > 0 ? aim.Group : [.. _isLesson && _blows == 0 ? aim.Singles.TakeLast(1) : aim.Singles.Take(1)];
            if (targets.Count == 0 || player.UseSkill(fighter, skill, targets).Length > 0) continue;
            _blows++;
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
