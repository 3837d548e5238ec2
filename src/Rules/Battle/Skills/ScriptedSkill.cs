using System.Collections.Concurrent;
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.PassiveBuff;

namespace Dorvane.Rules.Battle;

/// <summary>A skill written as a list of steps, in the order in which they happen.</summary>
public abstract class ScriptedSkill : SkillProcess
{
    // The lists hold no state, so all instances of a skill share them.
    static readonly ConcurrentDictionary<(Type Skill, int Level), Step[]> Lists = new();

    protected abstract Step[] Level1 { get; }
    protected virtual Step[] Level2 => Level1;

    public sealed override void Process(Character SetFighter, List<Character> SetTargetList) => Run(1, SetFighter, SetTargetList);
    public sealed override void ProcessLv2(Character SetFighter, List<Character> SetTargetList) => Run(2, SetFighter, SetTargetList);

    void Run(int level, Character user, List<Character> targets) => new SkillUse(this, user, targets).Run(StepsOf(level));

    Step[] StepsOf(int level) => Lists.GetOrAdd((GetType(), level), static (key, skill) => key.Level == 2 ? skill.Level2 : skill.Level1, this);

    public override int GetHeal(Character user, Character target)
    {
        var (use, points, isCured) = (new SkillUse(this, user, [target]), 0, false);
        foreach (var step in StepsOf(skill.level))
            if (step.Target is Receivers who && (who.AreTargets || user == target))
            {
                points += Sum(who.Steps);
                // A heal that comes a little later finds no wound any more.
                isCured |= Array.Exists(who.Steps, static one => one.Target is Gaining { Type: BuffType.Cure }) && Array.Exists(who.Steps, static one => one.Target is Healing { After: > 0 });
            }
        return target.GetHeal(points, user, isCured);

        int Sum(FighterStep[] steps) => steps.Sum(one => one.Target switch
        {
            Healing healing => healing.Of(use, target),
            Condition condition when condition.Holds(use, target) => Sum(condition.Steps),
            _ => 0,
        });
    }

    public sealed override bool WithholdsHeal(Character user, Character target)
    {
        var use = new SkillUse(this, user, [target]);
        foreach (var step in StepsOf(skill.level))
            if (step.Target is Receivers who && Array.Exists(who.Steps, one => one.Target is Condition condition
                && Array.Exists(condition.Steps, static inner => inner.Target is Healing) && !condition.Holds(use, target))) return true;
        return false;
    }

    protected static readonly Count
        M1 = new(record => record.magnitue1), M2 = new(record => record.magnitue2), M3 = new(record => record.magnitue3), M4 = new(record => record.magnitue4);

    /// <summary>A number for the first level of an ultimate, and one for all later levels.</summary>
    protected static Count Grown(int first, Count later) => new(record => record.level == 1 ? first : later.Of(record));

    // Openings

    /// <summary>Attacks or casts, depending on the skill's type. The next steps happen even after a miss.</summary>
    protected static void Opening(SkillUse use)
    {
        if (use.Record.skillAttackType == SkillCore.SkillAttackType.Attack) Strike(use);
        else use.Process.CastBuff(use.Caster, use.Targets);
    }

    /// <summary>Like <see cref="Opening"/>, but a miss ends the skill.</summary>
    protected static void OpeningOrStop(SkillUse use)
    {
        Opening(use);
        use.Ended = use.Missed;
    }

    /// <summary>Attacks, also if the skill's type is another one. A miss ends the skill.</summary>
    protected static void StrikeOrStop(SkillUse use)
    {
        Strike(use);
        use.Ended = use.Missed;
    }

    protected static void Strike(SkillUse use) => use.Result = use.Process.DealDamage(use.Caster, use.Targets);

    /// <summary>Like <see cref="Opening"/>, but stronger against targets that team-mates have prepared.</summary>
    protected static Step ComboOpening(BuffType combo) => use =>
    {
        if (use.Record.skillAttackType == SkillCore.SkillAttackType.Attack) use.Result = use.Process.DealDamage(use.Caster, use.Targets, combo);
        else use.Process.CastBuff(use.Caster, use.Targets);
    };

    protected static Step ComboOrStop(BuffType combo) => use =>
    {
        ComboOpening(combo)(use);
        use.Ended = use.Missed;
    };

    // Targets

    protected static Step EachTarget(params FighterStep[] steps) => new Receivers(steps, AreTargets: true).Run;

    protected static Step FirstTarget(params FighterStep[] steps) => use =>
    {
        if (use.Targets.Count == 0) return;
        foreach (var step in steps) step(use, use.Targets[0]);
    };

    /// <summary>Keeps one random target.</summary>
    protected static void OneTarget(SkillUse use)
    {
        if (use.Targets.Count < 2) return;
        var chosen = use.Dice.Pick(use.Targets);
        use.Targets.Clear();
        use.Targets.Add(chosen);
    }

    protected static Step OnCaster(params FighterStep[] steps) => new Receivers(steps, AreTargets: false).Run;

    /// <summary>Applies steps to each target, or to the user. A class of its own, so that healing can be foreseen.</summary>
    sealed record Receivers(FighterStep[] Steps, bool AreTargets)
    {
        public void Run(SkillUse use)
        {
            foreach (var fighter in AreTargets ? use.Targets : [use.Caster])
                foreach (var step in Steps) step(use, fighter);
        }
    }

    /// <summary>Inside <see cref="EachTarget"/>: applies the step to the user once for every target.</summary>
    protected static FighterStep ToCaster(FighterStep step) => (use, _) => step(use, use.Caster);

    protected static Step UnlessMissed(params Step[] steps) => use =>
    {
        if (!use.Missed) use.Run(steps);
    };

    // Buffs

    protected static FighterStep Gain(BuffType type, Count count) => new Gaining(type, (use, fighter) => fighter.AddBuff(type, count.Of(use.Record), use.Caster.ID)).Run;

    protected static FighterStep Gain(BuffType type, BuffEvent update, BuffEvent expire, Count count) =>
        new Gaining(type, (use, fighter) => fighter.AddBuff(type, update, expire, count.Of(use.Record), use.Caster.ID)).Run;

    /// <summary>A step that gives a buff, and can say beforehand which.</summary>
    sealed record Gaining(BuffType Type, FighterStep Give)
    {
        public void Run(SkillUse use, Character fighter) => Give(use, fighter);
    }

    protected static FighterStep Lose(BuffType type) => (_, fighter) => fighter.RemoveBuff(type);
    protected static readonly FighterStep Purged = (_, fighter) => fighter.ClearAllBuff();

    /// <summary>Replaces a buff by its stronger form, if the fighter holds it.</summary>
    protected static FighterStep Upgrade(BuffType type, Count count) => (use, fighter) => fighter.UpgradeBuff(type, count.Of(use.Record), use.Caster.ID);

    /// <summary>A resistance for some turns, in per cent.</summary>
    protected static FighterStep Resist(PassiveBuffType type, Count turns, int percent) => (use, fighter) => fighter.AddPassiveBuff(type, turns.Of(use.Record), percent);

    /// <summary>For some turns, every such event gives a buff to the fighter or to its attacker.</summary>
    protected static FighterStep Promise(PassiveBuffType moment, Count turns, BuffType gains, BuffTargetType who = BuffTargetType.Self) =>
        (use, fighter) => fighter.AddPassiveBuff(moment, turns.Of(use.Record), 0, gains, who);

    /// <summary>For some turns, every such event heals the fighter by a percentage of a value.</summary>
    protected static FighterStep PromiseHealing(PassiveBuffType moment, Count turns, int percent, BaseValueType of) =>
        (use, fighter) => fighter.AddPassiveBuff(moment, turns.Of(use.Record), percent, BuffType.Heal, BuffTargetType.Self, of);

    // Health and spirit

    protected static FighterStep HealPercent(Count percent) => HealPoints((use, fighter) => (int)(fighter.maxHP * percent.Of(use.Record) * .01f));
    protected static FighterStep HealPoints(Count points, float after = 0) => HealPoints((use, _) => points.Of(use.Record), after);

    protected static FighterStep HealPoints(Func<SkillUse, Character, int> points, float after = 0) => new Healing(points, after).Run;

    /// <summary>A step that heals, and can say beforehand how much.</summary>
    sealed record Healing(Func<SkillUse, Character, int> Of, float After)
    {
        public void Run(SkillUse use, Character fighter)
        {
            if (After > 0) fighter.HealWithDelay(Of(use, fighter), 0, true, After);
            else fighter.Heal(Of(use, fighter), 0, true);
        }
    }

    /// <summary>Defeats the fighter at once, without a last stand.</summary>
    protected static readonly FighterStep Finished = (_, fighter) =>
    {
        fighter.lastStand = true;
        fighter.DamagedWithOutAttack(999);
    };

    protected static FighterStep GainSpirit(Count points) => (use, fighter) => fighter.IncreaseFS(points.Of(use.Record));
    protected static FighterStep LoseSpirit(Count percent) => (use, fighter) => fighter.LoseSpirit(use.Caster, percent.Of(use.Record));
    protected static readonly FighterStep LoseAllSpirit = (_, fighter) => fighter.DecreaseFS(fighter.SP);
    protected static readonly Func<SkillUse, Character, bool> Costs = (use, _) => use.Record.magnitue4 != 0;

    /// <summary>The end of most skills: the user gains spirit, then spends it.</summary>
    protected static void SpiritTail(SkillUse use)
    {
        SpiritGain(use);
        SpiritCost(use);
    }

    protected static void SpiritGain(SkillUse use)
    {
        if (use.Record.magnitue3 != 0) use.Caster.IncreaseFS(use.Record.magnitue3);
    }

    protected static void SpiritCost(SkillUse use)
    {
        if (use.Record.magnitue4 != 0) use.Caster.DecreaseFS(use.Record.magnitue4);
    }

    protected static void EmptySpirit(SkillUse use) => use.Caster.DecreaseFS(100);

    // Places in the team

    protected static FighterStep Push(Count places) => UnlessFirm(BuffType.MoveBack, StepBack(places));
    protected static FighterStep Pull(Count places) => UnlessFirm(BuffType.PullForward, StepForward(places));
    protected static FighterStep StepBack(Count places) => (use, fighter) => fighter.MoveBackward(places.Of(use.Record));
    protected static FighterStep StepForward(Count places) => (use, fighter) => fighter.MoveForward(places.Of(use.Record));
    protected static readonly FighterStep ToFrontLine = StepForward(3);
    protected static readonly FighterStep ToBackLine = StepBack(3);

    static FighterStep UnlessFirm(BuffType sign, FighterStep move) => (use, fighter) =>
    {
        if (!fighter.IsMoveRes(sign)) move(use, fighter);
    };

    protected static readonly FighterStep ChangePlaces = (use, fighter) => use.Caster.Swap(fighter);

    /// <summary>Turns a team around: the front half moves to the back.</summary>
    protected static void Flip(SkillUse use)
    {
        var count = use.Targets.Count;
        for (var i = 0; i < count / 2; i++)
        {
            var fighter = use.Targets[i];
            if (fighter.IsMoveRes()) continue;
            fighter.MoveToPosition(count - 1 - i - fighter.positionInTeam);
            fighter.CheckBloodRite();
        }
    }

    /// <summary>Summons an enemy of this kind to each place.</summary>
    protected static Step Summon(string monsterId, params int[] places) => use =>
    {
        foreach (var place in places) use.Core.SummonNewEnemy(use.Caster, place, monsterId);
    };

    // Chance and level

    /// <summary>Draws a number from 0 to <paramref name="highest"/>, and runs the steps if it fits. They always run on gullible enemies.</summary>
    protected static FighterStep Roll(int highest, Func<int, bool> fits, params FighterStep[] steps) => (use, fighter) =>
    {
        if (!fits(use.Dice.Next(0, highest + 1)) && !FallsForIt(use, fighter)) return;
        foreach (var step in steps) step(use, fighter);
    };

    /// <summary>One draw for all targets.</summary>
    protected static Step Roll(int highest, Func<int, bool> fits, params Step[] steps) => use =>
    {
        if (fits(use.Dice.Next(0, highest + 1)) || use.Targets.Exists(target => FallsForIt(use, target))) use.Run(steps);
    };

    /// <summary>The fighter is a gullible enemy, on whom the skill always works.</summary>
    protected static bool FallsForIt(SkillUse use, Character fighter) => fighter.IsGullible && use.Caster.side != fighter.side;

    protected static FighterStep When(Func<SkillUse, Character, bool> holds, params FighterStep[] steps) => new Condition(holds, steps).Run;

    /// <summary>Steps for fighters in a certain state. A class of its own, like <see cref="Receivers"/>.</summary>
    sealed record Condition(Func<SkillUse, Character, bool> Holds, FighterStep[] Steps)
    {
        public void Run(SkillUse use, Character fighter)
        {
            if (!Holds(use, fighter)) return;
            foreach (var step in Steps) step(use, fighter);
        }
    }

    protected static FighterStep FromUltimateLevel(int level, params FighterStep[] steps) => When((use, _) => use.Record.level >= level, steps);
}

/// <summary>An attack or a cast, followed by the spirit that it brings and costs. A miss ends it before that.</summary>
public abstract class PlainSkill : ScriptedSkill
{
    protected sealed override Step[] Level1 => [OpeningOrStop, SpiritTail];
}
