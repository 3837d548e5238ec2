using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Tells what the blows, heals and places of a fighter are worth, as far as the rules can tell.</summary>
public static class Advice
{
    /// <summary>A change of places takes a turn. The blow from there has to be harder by this factor to make up for it.</summary>
    public const float WorthATurn = 1.5f;

    /// <summary>The worth of a blow against a fighter in last stand, who has no HP to lose and falls to any blow.</summary>
    const float LastBlow = 25;

    /// <summary>Healing less than this isn't worth a card.</summary>
    public const int LeastHeal = 15;

    /// <summary>If no fighter is badly hurt, the one with the smallest share of HP is healed, unless it would get back less than this share of what another one would.</summary>
    const float WorthHealing = .6f;

    /// <summary>A change of places isn't advised if a coming blow would then take this much more of a fighter's remaining HP, as a share.</summary>
    const float FarWorse = .25f;

    /// <summary>An effect that an enemy resists more often than this isn't recommended, in per cent.</summary>
    public const int FairChance = 50;

    public readonly record struct Blow(SkillCore.Skill Skill, List<Character> Targets, float Worth)
    {
        /// <summary>How many targets have no HP left if it hits.</summary>
        public int Ends { get; init; }

        public bool IsLast => Ends > 0;
    }

    /// <summary>The damage of a blow to these targets. Its worth is at most the HP they have, and takes into account misses and enemies who provoke.</summary>
    public static Blow Weigh(SkillCore.Skill skill, Character fighter, List<Character> targets)
    {
        var (worth, ends) = (0f, 0);
        foreach (var target in targets)
        {
            var loss = skill.DealsDamage ? skill.skillProcess.Foresee(fighter, target) : default;
            var reach = PlayCore.ForeseeReach(skill, targets, target);
            worth += (loss.High < 1 ? 0 : target.lastStand ? LastBlow : Math.Min(target.HP, (loss.Low + loss.High) / 2f)) * reach / 100;
            if (reach == 100 && loss.High > 0 && (target.lastStand || loss.Low >= target.HP)) ends++;
        }
        return new(skill, targets, worth * Math.Min(100, skill.skillProcess.ForeseeAccuracy(fighter)) / 100) { Ends = ends };
    }

    /// <summary>The most worthwhile free blow from this place, with its best targets.</summary>
    /// <param name="endsFirst">Taking an enemy's last HP is worth more than any damage.</param>
    public static Blow? FindFree(Character fighter, int place, bool endsFirst = false)
    {
        Blow? best = null;
        foreach (var blow in FreeBlows(fighter, place))
            if (blow.Worth > 0 && (best is not { } other || Rank(blow).CompareTo(Rank(other)) > 0)) best = blow;
        return best;

        (int, float) Rank(Blow blow) => (endsFirst ? blow.Ends : 0, blow.Worth);
    }

    public static IEnumerable<Blow> FreeBlows(Character fighter, int place)
    {
        foreach (var skill in fighter.GetFreeSkills(place))
            if (skill.DealsDamage)
                foreach (var blow in BlowsWith(fighter, skill)) yield return blow;
    }

    /// <summary>What a skill would take from each of its targets.</summary>
    public static IEnumerable<Blow> BlowsWith(Character fighter, SkillCore.Skill skill)
    {
        var aim = Aim.Of(fighter, skill);
        foreach (var targets in aim.Singles.Select(static target => (List<Character>)[target]).Append(aim.Group))
            if (skill.skillProcess.IsUseable(fighter, targets).Length == 0) yield return Weigh(skill, fighter, targets);
    }

    /// <summary>Besides its damage, a blow only moves its targets or keeps them where they are.</summary>
    public static bool OnlyPlaces(SkillCore.Skill skill) =>
        skill.ListedIcons.All(static icon => icon.Type is Buff.BuffType.KnockBack or Buff.BuffType.Swap or Buff.BuffType.Locked);

    /// <summary>
    /// Team-mates who have lost more than half of their HP come first, and of several the one with the smallest share who can be struck now.
    /// Otherwise it is the smallest share, unless the skill gives a team-mate far more back.
    /// </summary>
    public static Character? FindPatient(Character fighter, SkillCore.Skill skill, List<Character> mates)
    {
        var most = mates.Select(Heal).DefaultIfEmpty().Max();
        return mates.MaxBy(mate => (IsInNeed(mate), !mate.IsHasBuff(Buff.BuffType.Immune), IsInNeed(mate) || Heal(mate) >= most * WorthHealing, -mate.HP / (float)mate.maxHP));

        int Heal(Character mate) => skill.skillProcess.ForeseeHeal(fighter, mate);

        bool IsInNeed(Character mate) => 2 * mate.HP < mate.maxHP && Heal(mate) >= Math.Min(LeastHeal, most);
    }

    /// <summary>A free blow takes the last HP of this enemy if it hits, so spirit would be wasted on that.</summary>
    public static bool IsEnoughFree(Character fighter, Character enemy) => FreeBlows(fighter, fighter.positionInTeam)
        .Any(blow => blow.IsLast && blow.Targets.Contains(enemy) && Ends(fighter, blow.Skill, enemy));

    /// <summary>A skill can push an enemy out of the reach of the team's free blows.</summary>
    public static bool CanPushOutOfReach(Character fighter, SkillCore.Skill skill, Character enemy)
    {
        var push = skill.ListedIcons.Where(static icon => icon is { Type: Buff.BuffType.KnockBack, Target: Buff.BuffTargetType.Enemy }).Sum(static icon => icon.Turns);
        if (push == 0 || StandsFast(enemy)) return false;
        var place = enemy.positionInTeam + enemy.player.fighterList.SkipWhile(one => one != enemy).Skip(1).Take(push).Sum(static one => one.size);
        return place != enemy.positionInTeam && IsInReach(enemy.positionInTeam) && !IsInReach(place);

        bool IsInReach(int there) => fighter.player.fighterList.Exists(mate => Reaches(mate, mate.positionInTeam, there));
    }

    /// <summary>The victims that a blow can move to a place from which they can't strike.</summary>
    public static List<Character> FindDisplaced(SkillCore.Skill blow, List<Character> victims) => blow.useOnSide != SkillCore.SideName.Enemy ? []
        : victims.FindAll(victim => Displaces(blow, victim, victim.positionInTeam) && FindFree(victim, victim.positionInTeam) is not null);

    /// <summary>A blow can push or pull a victim from this place to one from which it can't strike.</summary>
    public static bool Displaces(SkillCore.Skill blow, Character victim, int place)
    {
        var places = blow.ListedIcons.Where(static icon => icon.Target == Buff.BuffTargetType.Enemy)
            .Sum(static icon => icon.Type switch { Buff.BuffType.KnockBack => icon.Turns, Buff.BuffType.MoveForward or Buff.BuffType.PullForward => -icon.Turns, _ => 0 });
        if (places == 0 && blow.Pushes) places = 1;
        var then = Math.Clamp(place + places, 0, victim.player.fighterList.Max(static one => one.positionInTeam));
        return then != place && !StandsFast(victim) && FindFree(victim, then) is null;
    }

    static bool StandsFast(Character fighter) =>
        fighter.IsHasBuff(Buff.BuffType.Locked) || fighter.IsHasBuff(Buff.BuffType.HoldFast) || fighter.HasPassiveBuff(PassiveBuff.PassiveBuffType.ResMove);

    /// <summary>A fighter has a free blow from one place that reaches another one of the other team.</summary>
    public static bool Reaches(Character fighter, int from, int place) => fighter.GetFreeSkills(from).Exists(blow => blow.DealsDamage && blow.IsSkillTargetable(place) > 0);

    /// <summary>The team-mate who can beat the last enemy of the wave in this round with a free blow. Then nobody needs another place.</summary>
    public static Character? FindFinisher(Character fighter) =>
        fighter.Enemies.FindAll(static enemy => enemy is { IsStanding: true, isDummy: false }) is [var last]
            ? fighter.Core.fighterAttackQueueList.Find(mate => mate != fighter && mate.side == fighter.side && WillAct(mate) && IsEnoughFree(mate, last)) : null;

    /// <summary>
    /// The team-mate with whom a fighter who can't strike should change places, so that the team can strike more often in the next rounds.
    /// If they can only strike from the same place, they take turns there. Null if the changes that this takes would cost as much.
    /// </summary>
    public static Character? FindWayOut(Player player, Character fighter)
    {
        if (FindFinisher(fighter) is not null) return null;
        var mates = player.GetSwapPartners(fighter).FindAll(mate => !IsTrap(fighter, mate));
        return new RowPlan(fighter).Find(mates) ?? mates.Find(mate => RowOrder.CanRelieve(mate, fighter));
    }

    /// <summary>After a change of places, a coming blow would push the fighter to where it can't strike, or take far more HP than now.</summary>
    public static bool IsTrap(Character fighter, Character mate)
    {
        var order = fighter.Core.fighterAttackQueueList;
        return fighter.Enemies.FindAll(static enemy => enemy.IsStanding).Exists(enemy =>
        {
            if (PlayCore.ForeseeSwapped(fighter, mate, () => ComingTurn.FindAttack(fighter, enemy)) is not { Skill: { } blow } then) return false;
            // An enemy who has acted already acts again before the fighter can strike. Only its push matters: it would undo the change, round after round.
            if (then.Targets.Contains(fighter) && Displaces(blow, fighter, mate.positionInTeam)) return true;
            return order.Contains(enemy) && FindHarm(then) > FindHarm(ComingTurn.FindAttack(fighter, enemy)) + FarWorse;
        });

        // The largest share of a fighter's HP that the blow takes.
        static float FindHarm(ComingTurn? turn) => turn is null ? 0 : turn.Losses.Max(static loss => loss.Loss.High / (float)Math.Max(1, loss.Target.HP));
    }

    /// <summary>A stunned fighter loses its next turn.</summary>
    public static bool WillAct(Character fighter) => fighter.IsStanding && !fighter.IsHasBuff(Buff.BuffType.Stunned);

    /// <summary>The chance that a skill's effects change something for an enemy, in per cent: that of the likeliest one.</summary>
    /// <param name="meant">Only these effects count, if there are any.</param>
    public static int ForeseeEffect(SkillCore.Skill skill, Character enemy, IReadOnlyList<Buff.BuffType>? meant = null) =>
        skill.ComingIcons.Where(icon => icon.Target == Buff.BuffTargetType.Enemy && meant?.Contains(icon.Type) != false)
            .Select(icon => enemy.ForeseeBuff(icon.Type)).DefaultIfEmpty(meant is null ? 100 : 0).Max();

    /// <summary>A skill would change nothing for an enemy: it resists the effects, has nothing to lose, or no team-mate can use the mark.</summary>
    public static bool IsInVain(SkillCore.Skill skill, Character enemy) => ForeseeEffect(skill, enemy) < 1;

    /// <summary>The best target of a skill.</summary>
    /// <param name="meant">The target of an attack if no other one is better.</param>
    public static Character FindEnemy(Character fighter, SkillCore.Skill skill, List<Character> enemies, Character meant)
    {
        if (skill.skillProcess.isTeamCombo) return Combination.FindTarget(fighter, skill, enemies);
        if (!skill.DealsDamage) return FindHindered(fighter, skill, enemies);
        var free = enemies.FindAll(enemy => !Combination.IsKept(fighter, enemy));
        if (free.Count == 0) free = enemies;
        if (free.FindAll(enemy => !CanPushOutOfReach(fighter, skill, enemy)) is { Count: > 0 } within) free = within;
        // The lesson names the target itself. And a fight doesn't end while an enemy keeps calling others.
        if (free.Contains(meant) && (fighter.Core.IsLesson || CallsOnAndOn(meant))) return meant;
        // In the first two streets, the player has to stop the enemy who threatens to cost a star, so Space strikes another one.
        if (FirstStreets.Include(fighter.Core) && Danger.Find(fighter) is { } danger && free.FindAll(enemy => enemy != danger.Striker) is { Count: > 0 } others) free = others;
        return free.MaxBy(enemy => (BeatsLeader(fighter, skill, [enemy]), Advance(fighter, skill, [enemy]), enemy == meant))!;
    }

    static Character FindHindered(Character fighter, SkillCore.Skill skill, List<Character> enemies)
    {
        // Enemies who resist come last.
        if (enemies.FindAll(enemy => ForeseeEffect(skill, enemy) >= FairChance) is { Count: > 0 } open) enemies = open;
        // Debuffs are worth most on the enemy who will stand longest.
        return Combination.FindOpened(fighter, skill) is var (mate, combination) ? Combination.FindTarget(mate, combination, enemies) : enemies.MaxBy(static enemy => enemy.HP)!;
    }

    /// <summary>How much a blow helps to win. It counts more against an enemy who falls to fewer such blows, so the team beats one after the other.</summary>
    public static float Advance(Character fighter, SkillCore.Skill skill, List<Character> enemies)
    {
        return Math.Min(100, skill.skillProcess.ForeseeAccuracy(fighter)) * enemies.Sum(Advance);

        float Advance(Character enemy)
        {
            var (low, high) = skill.skillProcess.Foresee(fighter, enemy);
            var blows = 2f * enemy.HP / Math.Max(1, low + high) + (enemy.hasLastStand && !enemy.lastStand ? 1 : 0);
            return fighter.Core.ForeseeAim(fighter, skill, enemy) / Math.Max(1, blows);
        }
    }

    /// <summary>The most that an enemy's blow can take from a fighter.</summary>
    public static int FindHardest(Character enemy, Character victim) => enemy.skillList
        .Where(skill => skill is { DealsDamage: true, useOnSide: SkillCore.SideName.Enemy } && skill.magnitue4 <= enemy.SP)
        .Select(skill => skill.skillProcess.Foresee(enemy, victim).High).DefaultIfEmpty().Max();

    /// <summary>As long as this enemy stands, others keep coming.</summary>
    public static bool CallsOnAndOn(Character enemy) => enemy.skillList.Exists(static skill => skill.skillProcess.CallsOnAndOn);

    /// <summary>This enemy has far more HP than the helpers he calls, and calls only once. Teams that strike him first lose most fights against him.</summary>
    public static bool ComesLast(Character enemy) => enemy.skillList.Exists(static skill => skill.skillProcess.CallsOnce);

    /// <summary>A blow will probably knock out the leader of the enemies. Nothing else is worth more.</summary>
    public static bool BeatsLeader(Character fighter, SkillCore.Skill skill, List<Character> targets) =>
        skill.DealsDamage && Cast.FindLeader(fighter.Core) is { } leader && targets.Contains(leader)
        && skill.skillProcess.Foresee(fighter, leader) is var (low, high) && leader.FallsTo((low + high) / 2) && PlayCore.ForeseeReach(fighter, skill, leader) == 100;

    /// <summary>A blow takes the last HP of an enemy if it hits, and no other enemy can draw it or take it.</summary>
    public static bool Ends(Character fighter, SkillCore.Skill skill, Character enemy) =>
        skill.DealsDamage && skill.skillProcess.Foresee(fighter, enemy) is var (low, high) && (low >= enemy.HP || enemy.lastStand && high > 0)
        && PlayCore.ForeseeReach(fighter, skill, enemy) == 100;

    /// <summary>The chance that a blow reaches and hits an enemy, in per cent.</summary>
    public static int ForeseeHit(Character fighter, SkillCore.Skill skill, Character enemy) =>
        skill.skillProcess.ForeseeHit(fighter, enemy) * PlayCore.ForeseeReach(fighter, skill, enemy) / 100;
}
