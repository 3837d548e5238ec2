using System.Numerics;
using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Chooses the seeds of the first fights, so that new players are lucky. It plays each fight in advance like a player who only presses Space; other choices lead to ordinary luck.
/// In the tutorial, the first attack is critical, none misses, no fighter of the player falls, and five or six attacks win.
/// In the first two streets, the player begins, the first dozen attacks hit, what is new there happens, and stuns take at most one turn at the start of the boss's wave.
/// </summary>
public sealed class GoodDay : IBattleView
{
    /// <summary>The number of attacks that win the tutorial's fight, from and to, those before which no enemy falls there, and the lucky attacks in each of the first streets.</summary>
    const int FewestBlows = 5, LessonBlows = 6, BlowsBeforeFall = 2, StreetBlows = 12;

    /// <summary>What should happen for the first time: a team combination, a fighter who has to change places to attack again, or an announced attack that costs a star unless the player prevents it.</summary>
    [Flags]
    public enum News { None, Combination = 1, Place = 2, Danger = 4 }

    readonly bool _isLesson;
    News _wanted;
    int _blows, _waits, _lost;
    bool _isGood = true, _hasTold;
    Character? _struck;

    GoodDay(bool isLesson, News wanted) => (_isLesson, _wanted) = (isLesson, wanted);

    /// <summary>
    /// How good the seed is: the number of lucky attacks, less if something new is missing, if enemies act first, or if stuns take several turns.
    /// A fight without danger is the worst, because pressing Space would be enough.
    /// </summary>
    int Worth
    {
        get
        {
            var missing = BitOperations.PopCount((uint)_wanted) * StreetBlows / 3 + (_wanted.HasFlag(News.Danger) ? StreetBlows : 0);
            var waits = (_waits + Math.Max(0, _lost - 1)) * StreetBlows / 4;
            return Math.Min(_blows, StreetBlows) - missing - waits;
        }
    }

    /// <summary>The first good seed from a given one on, or else the best of them. In the tutorial, about one seed in thirty is good.</summary>
    public static ulong Find(ulong first, int tries, Func<ulong, BattleSetup> setUp, News wanted = News.None)
    {
        var (best, most) = (first, int.MinValue);
        for (var next = 0; next < tries; next++)
        {
            var seed = first + (ulong)next;
            var day = Try(setUp(seed), wanted & ~News.Danger);
            if (wanted.HasFlag(News.Danger) && !BringsDanger(() => setUp(seed))) day._wanted |= News.Danger;
            if (day is { _isGood: true, _wanted: News.None, _waits: 0, _lost: < 2 }) return seed;
            if (day.Worth > most) (best, most) = (seed, day.Worth);
        }
        return best;
    }

    static GoodDay Try(BattleSetup setup, News wanted)
    {
        var day = new GoodDay(setup.Stage is { hasTutorial: true }, wanted);
        var battle = new PlayCore(setup with { View = day });
        while (day._isGood && !battle.gameEnd && !HasSeenAll()) battle.Run(longest: 1);
        day._isGood &= !day._isLesson || battle.Result.isPassed && day._blows >= FewestBlows && battle.player1.fighterDeadList.Count == 0;
        return day;

        bool HasSeenAll() => !day._isLesson && day._blows >= StreetBlows && day._wanted == News.None && battle is { wave: > 1, round: > 1 };
    }

    /// <summary>Whether pressing Space wins only one or two stars, while answering the announced attacks wins all three.</summary>
    static bool BringsDanger(Func<BattleSetup> setUp)
    {
        return CountStars(answers: false) is 1 or 2 && CountStars(answers: true) == 3;

        int CountStars(bool answers)
        {
            var battle = new PlayCore(setUp() with { View = new SpaceBar(answers) });
            battle.Run();
            return battle.Result.resultRate;
        }
    }

    /// <summary>The first skill that Space would use, at the first target. The first blow of the tutorial is for the leader, who is alone then.</summary>
    void IBattleView.Ask(Player player, Character fighter)
    {
        if (!_isLesson && FirstChoice.FindSwap(player, fighter) is { } mate)
        {
            _wanted &= ~News.Place;
            player.SwapFighterToPosition(fighter, mate.positionInTeam);
            return;
        }
        var combination = _wanted.HasFlag(News.Combination) ? Combination.FindOwn(fighter) ?? Combination.FindMark(fighter)?.Mark : null;
        // Many players don't follow the first tip.
        if (combination is not null && !_hasTold) (combination, _hasTold) = (null, true);
        foreach (var skill in FirstChoice.Order(player, fighter).Prepend(combination).OfType<SkillCore.Skill>())
        {
            var targets = _isLesson && _blows == 0 ? [.. Aim.Of(fighter, skill).Singles.OrderBy(static enemy => enemy.positionInTeam).Take(1)] : FirstChoice.FindTargets(player, fighter, skill, _struck);
            if (targets.Count == 0 || player.UseSkill(fighter, skill, targets).Length > 0) continue;
            _blows++;
            if (skill.skillProcess.isTeamCombo) _wanted &= ~News.Combination;
            if (skill.DealsDamage) _struck = targets[0];
            _isGood &= IsLucky(skill, targets);
            return;
        }
        _isGood &= !_isLesson;
        player.Pass(fighter);
    }

    /// <summary>Whether the last attack has gone as it should.</summary>
    bool IsLucky(SkillCore.Skill skill, List<Character> targets)
    {
        var hasHit = !skill.DealsDamage || targets.TrueForAll(static target => target.LastHit is { Damage: > 0 });
        if (!_isLesson) return hasHit || _blows > StreetBlows;
        return hasHit && _blows <= LessonBlows && (_blows > 1 || targets[0].LastHit is { IsCritical: true })
            && (_blows > BlowsBeforeFall || targets.TrueForAll(static target => target.HP > 0));
    }

    /// <summary>Counts the turns that stuns take from the player's fighters in the first round against the boss.</summary>
    void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order)
    {
        if (order is [{ side: 1, Core: { wave: > 1, round: 1 } } next, ..] && next.IsHasBuff(Buff.BuffType.Stunned)) _lost++;
    }

    /// <summary>In the tutorial, no enemy acts before the second blow, because the others only come in then.</summary>
    void IBattleView.ActionStarted(Character fighter, ActionShow show)
    {
        _isGood &= !_isLesson || _blows != 1 || fighter.side == 1;
        if (!_isLesson && _blows == 0 && fighter.side == 2) _waits++;
    }
}
