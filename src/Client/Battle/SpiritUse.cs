using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle;

/// <summary>Finds out what spirit is worth spending on.</summary>
public static class SpiritUse
{
    /// <summary>A full spirit that is lost otherwise goes into the ultimate if that takes at least this share of what a free blow would. Automatic play spends it so on any blow.</summary>
    const float NearlyAsGood = .75f;

    /// <summary>The player isn't advised to spend spirit on a debuff that works less often, in per cent.</summary>
    const int GoodChance = 75;

    /// <summary>The most worthwhile blow that costs spirit and can be used now.</summary>
    public static Advice.Blow? FindPaid(Character fighter) => FindOffered(fighter, fighter.Spends);

    /// <summary>The most worthwhile blow with a card that costs nothing and can be used now.</summary>
    public static Advice.Blow? FindFreeCard(Character fighter) => FindOffered(fighter, skill => !fighter.Spends(skill) && fighter.cardSkillList.Contains(skill));

    static Advice.Blow? FindOffered(Character fighter, Predicate<SkillCore.Skill> isMeant)
    {
        Advice.Blow? best = null;
        foreach (var skill in fighter.player.GetOfferedSkills(fighter))
        {
            if (!skill.DealsDamage || !isMeant(skill) || fighter.player.GetRefusal(fighter, skill).Length > 0) continue;
            foreach (var blow in Advice.BlowsWith(fighter, skill))
                if (blow.Worth > (best?.Worth ?? 0)) best = blow;
        }
        return best;
    }

    /// <summary>
    /// The best use of spirit that would be lost otherwise: a blow that beats the leader, or takes more than any free one, healing for a fighter who needs it, or other help.
    /// Null if a free blow is better. One that beats an enemy is, unless the ultimate can use the spirit.
    /// </summary>
    /// <param name="isAuto">On AUTO, the player doesn't want to see a full spirit burn out, so a blow nearly as good as a free one will do. One that beats the leader comes before the ultimate there, because the spirit can mostly be kept.</param>
    public static (SkillCore.Skill Skill, List<Character> Targets)? Find(Player player, Character fighter, bool isAuto = false)
    {
        var beatsLeader = Advice.FreeBlows(fighter, fighter.positionInTeam).Any(blow => Advice.BeatsLeader(fighter, blow.Skill, blow.Targets));
        var free = Advice.FindFree(fighter, fighter.positionInTeam, endsFirst: true);
        // In the first district, Space would win all stars too often with every heal. The player can still choose it.
        var isBeginner = FirstStreets.Include(fighter.Core, StagePlace.StagesBeforeHard);
        var uses = from skill in player.GetOfferedSkills(fighter)
                   where !beatsLeader || !isAuto && skill == fighter.ultimateSkill
                   where fighter.Spends(skill) && skill.skillProcess is { BringsFighter: false, IsForFallen: false } && player.GetRefusal(fighter, skill).Length == 0
                   let targets = FirstChoice.FindTargets(player, fighter, skill, null)
                   where targets.Count > 0
                   let worth = Rate(skill, targets)
                   where worth.Rank > 0
                   orderby worth.Rank descending, skill == fighter.ultimateSkill descending, worth descending
                   select ((SkillCore.Skill, List<Character>)?)(skill, targets);
        return uses.FirstOrDefault();

        // Of two that are as good, a knock-out comes before more damage.
        (int Rank, int Ends, float Worth) Rate(SkillCore.Skill skill, List<Character> targets)
        {
            var isUltimate = skill == fighter.ultimateSkill;
            var (worth, ends) = skill.DealsDamage && Advice.Weigh(skill, fighter, targets) is var blow ? (blow.Worth, blow.Ends) : default;
            if (Advice.BeatsLeader(fighter, skill, targets)) return (4, ends, worth);
            if (worth > (free?.Worth ?? 0) || free is { IsLast: false } other && FindMost(skill, targets) > FindMost(other.Skill, other.Targets)) return (3, ends, worth);
            if (skill.Lists(Buff.BuffType.Heal))
            {
                var healed = targets.Sum(mate => Math.Min(mate.maxHP - mate.HP, skill.skillProcess.ForeseeHeal(fighter, mate)));
                var isNeeded = isUltimate && !isAuto || targets.Exists(static mate => 2 * mate.HP < mate.maxHP) || healed > Advice.WorthATurn * (free?.Worth ?? 0);
                return healed < Advice.LeastHeal || !isNeeded ? default : (isBeginner ? 1 : 3, 0, healed);
            }
            // A weaker blow that does nothing but push or lock, or an effect that is resisted, is no help.
            var helps = skill.DealsDamage ? !Advice.OnlyPlaces(skill)
                : targets.Exists(target => target.side == fighter.side || Advice.ForeseeEffect(skill, target) >= (isAuto ? Advice.FairChance : GoodChance));
            if (helps && (isAuto || isUltimate || free is not { IsLast: true })) return (isUltimate ? 3 : 2, ends, worth);
            return (isAuto || isUltimate) && free is { } rival && worth >= NearlyAsGood * rival.Worth && ends >= rival.Ends ? (isUltimate ? 3 : 1, ends, worth) : default;
        }

        // What one enemy loses: to hurt several a little is worth less than the sum.
        float FindMost(SkillCore.Skill skill, List<Character> targets) => skill.DealsDamage ? targets.Max(target => Advice.Weigh(skill, fighter, [target]).Worth) : 0;
    }
}
