using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// The luck of the first fights. In the tutorial, with the plainest choices, the first blow is critical, none misses, nobody falls, and four are enough.
/// In the first street, the first four hit. Who chooses otherwise has ordinary luck.
/// </summary>
public sealed class GoodDay : IBattleView
{
    /// <summary>So many blows are lucky. In the tutorial they win the fight.</summary>
    const int Blows = 4;

    readonly bool _isLesson;
    int _blows;
    bool _isGood = true;

    GoodDay(bool isLesson) => _isLesson = isLesson;

    /// <summary>The first good seed from a given one on, or that one if none is. In the tutorial, one seed in twelve or so is good.</summary>
    public static ulong Find(ulong first, int tries, Func<ulong, BattleSetup> setUp)
    {
        for (var next = 0; next < tries; next++)
            if (IsGood(setUp(first + (ulong)next))) return first + (ulong)next;
        return first;
    }

    static bool IsGood(BattleSetup setup)
    {
        var day = new GoodDay(setup.Stage is { hasTutorial: true });
        var battle = new PlayCore(setup with { View = day });
        while (day._isGood && !battle.gameEnd && (day._isLesson || day._blows < Blows)) battle.Run(longest: 1);
        return day._isGood && (!day._isLesson || battle.Result.isPassed && battle.player1.fighterDeadList.Count == 0);
    }

    /// <summary>The first skill that can be used, at the first target.</summary>
    void IBattleView.Ask(Player player, Character fighter)
    {
        foreach (var skill in player.GetOfferedSkills(fighter))
        {
            var aim = Aim.Of(fighter, skill);
            List<Character> targets = aim.Group.Count > 0 ? aim.Group : [.. aim.Singles.Take(1)];
            if (targets.Count == 0 || player.UseSkill(fighter, skill, targets).Length > 0) continue;
            _blows++;
            _isGood &= _blows <= Blows && targets.TrueForAll(target => target.LastHit is { Damage: > 0 } hit && (!_isLesson || _blows > 1 || hit.IsCritical));
            return;
        }
        _isGood = false;
    }
}
