using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What a fighter would do well to choose, as far as the rules can tell. Nobody is told to pay, or to move, for less than he has.</summary>
public static class Advice
{
    /// <summary>A change of places takes a turn: the blow from there has to be so much harder to make up for it.</summary>
    const float WorthATurn = 1.5f;

    /// <summary>Whoever is in last stand has no HP to lose, and any blow is the last.</summary>
    const float LastBlow = 25;

    /// <summary>A blow, and whom it would hit.</summary>
    public readonly record struct Blow(SkillCore.Skill Skill, List<Character> Targets, int Low, int High, float Worth)
    {
        /// <summary>"18-24 DMG", or what several lose together.</summary>
        public string Damage => $"{Low}-{High} DMG{(Targets.Count > 1 ? " in all" : "")}";
    }

    /// <summary>What a blow takes from these. Nobody loses more than he has, and not every blow hits.</summary>
    public static Blow Weigh(SkillCore.Skill skill, Character fighter, List<Character> targets)
    {
        var (low, high, worth) = (0, 0, 0f);
        foreach (var target in targets)
        {
            var loss = skill.maxDamage > 0 ? skill.skillProcess.Foresee(fighter, target) : default;
            (low, high, worth) = (low + loss.Low, high + loss.High, worth + (loss.High < 1 ? 0 : target.lastStand ? LastBlow : Math.Min(target.HP, (loss.Low + loss.High) / 2f)));
        }
        return new(skill, targets, low, high, worth * Math.Min(100, skill.skillProcess.ForeseeAccuracy(fighter)) / 100);
    }

    /// <summary>The hardest blow that costs nothing, from this place and against whomever it serves best.</summary>
    public static Blow? FindFree(Character fighter, int place)
    {
        Blow? best = null;
        foreach (var skill in fighter.skillList)
        {
            if (skill.magnitue4 > 0 || skill.maxDamage <= 0 || skill.IsUsedUp(fighter.skillUseCount) || !skill.IsPositionCanUseSkill(place)) continue;
            var aim = Aim.Of(fighter, skill);
            foreach (var targets in aim.Singles.Select(static target => (List<Character>)[target]).Append(aim.Group))
                if (skill.skillProcess.IsUseable(fighter, targets).Length == 0 && Weigh(skill, fighter, targets) is var blow && blow.Worth > (best?.Worth ?? 0)) best = blow;
        }
        return best;
    }

    /// <summary>With whom the fighter should change places, and for which blow. Null where that is no gain for him, or a loss for the other.</summary>
    public static (Character Mate, Blow Blow)? FindBetterPlace(Player player, Character fighter)
    {
        var now = FindFree(fighter, fighter.positionInTeam)?.Worth ?? 0;
        (Character, Blow)? found = null;
        foreach (var mate in player.GetSwapPartners(fighter))
        {
            if (FindFree(fighter, mate.positionInTeam) is not { } blow || blow.Worth <= WorthATurn * now || blow.Worth <= (found?.Item2.Worth ?? 0)) continue;
            if (Reach(mate, fighter.positionInTeam) >= Reach(mate, mate.positionInTeam)) found = (mate, blow);
        }
        return found;

        static float Reach(Character mate, int place) => FindFree(mate, place)?.Worth ?? 0;
    }
}
