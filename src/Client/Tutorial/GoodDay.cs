using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// The luck of the first fight: with the plainest choices the first blow is critical, none misses, nobody falls, and four are enough.
/// Who chooses otherwise has ordinary luck.
/// </summary>
public sealed class GoodDay : IBattleView
{
    /// <summary>Blows until the fight is won.</summary>
    const int Blows = 4;

    /// <summary>One seed in twelve or so is good.</summary>
    const int MostTries = 1000;

    int _blows;
    bool _isGood = true;

    GoodDay() { }

    /// <summary>The first good seed from a given one on.</summary>
    public static ulong Find(ulong first, Func<ulong, BattleSetup> setUp)
    {
        for (var seed = first; seed - first < MostTries; seed++)
            if (IsGood(setUp(seed))) return seed;
        return first;
    }

    static bool IsGood(BattleSetup setup)
    {
        var day = new GoodDay();
        var battle = new PlayCore(setup with { View = day });
        while (day._isGood && !battle.gameEnd) battle.Run(longest: 1);
        return day._isGood && battle.Result.isPassed && battle.player1.fighterDeadList.Count == 0;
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
            _isGood &= _blows <= Blows && targets.TrueForAll(target => target.LastHit is { Damage: > 0 } hit && (_blows > 1 || hit.IsCritical));
            return;
        }
        _isGood = false;
    }
}
