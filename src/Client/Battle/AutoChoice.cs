using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// What a team does on AUTO where the scripts of its fighters fall short: they spend no spirit, stay where they can't strike, and strike the helpers before the enemy who keeps calling them. Packed items are left to the player.
/// Forecasts ask here, too, so AUTO gets as far as the player is told.
/// </summary>
static class AutoChoice
{
    /// <summary>An enemy can act at the end of a round and again at the beginning of the next.</summary>
    const int BlowsInARow = 2;

    /// <summary>Null if the script is right.</summary>
    /// <param name="planned">The script's choice, if it is known already.</param>
    /// <param name="prey">The enemy that the player has chosen.</param>
    public static Choice? Find(Character fighter, Choice? planned = null, Character? prey = null)
    {
        prey ??= fighter.Enemies.Find(static enemy => enemy.IsStanding && Advice.CallsOnAndOn(enemy));
        if (FirstChoice.Spend(fighter) is { } great) return great;
        planned ??= fighter.player.Foresee(fighter);
        return (prey is null ? null : Strike(fighter, prey, planned)) ?? LeaveUselessPlace(fighter, planned);
    }

    /// <summary>Changes places where the script would pass or only help the fighter itself, although the team could strike more often after that.</summary>
    static Choice? LeaveUselessPlace(Character fighter, Choice planned) =>
        planned.Type != SkillDecision.DecisionType.MOVE && fighter.FindSkill(planned.Skill) is null or { DealsDamage: false, useOnSide: SkillCore.SideName.Self }
        && FirstChoice.FindSwap(fighter.player, fighter) is { } mate ? Choice.Move(fighter, mate.positionInTeam) : null;

    /// <summary>
    /// What a fighter does against an enemy in place of its script's choice: strikes there with a free blow, or changes places if it can do so only from the next one.
    /// Null if the script's choice is as good, or heals, or if the enemy stays out of reach.
    /// </summary>
    static Choice? Strike(Character fighter, Character prey, Choice planned)
    {
        var plan = fighter.FindSkill(planned.Skill);
        if (planned.Targets.Contains(prey.ID) || plan?.Lists(Buff.BuffType.Heal) == true) return null;
        foreach (var blow in fighter.skillList.OrderByDescending(skill => skill == plan))
        {
            var aim = Aim.Of(fighter, blow);
            List<Character> targets = aim.Singles.Contains(prey) ? [prey] : aim.Group.Contains(prey) ? aim.Group : [];
            if (blow is { DealsDamage: true, IsFree: true } && targets.Count > 0 && fighter.player.GetRefusal(fighter, blow, targets).Length == 0)
                return Choice.Use(fighter, blow, targets);
        }
        return fighter.player.GetSwapPartners(fighter).Find(mate => Advice.Reaches(fighter, mate.positionInTeam, prey.positionInTeam)
            && (Advice.Reaches(mate, fighter.positionInTeam, prey.positionInTeam) || !Advice.Reaches(mate, mate.positionInTeam, prey.positionInTeam))) is { } neighbour
            ? Choice.Move(fighter, neighbour.positionInTeam) : null;
    }

    // The end of a wave whose enemies have lost heart

    /// <summary>No fighter of this side would lose its last HP in the next two rounds, even if all enemies struck it as hard as they can, and none of them will take aim. So the team hardly ever has to stop.</summary>
    public static bool CanFinish(Player player) => player.fighterList.TrueForAll(fighter => !fighter.IsStanding || fighter.isDummy
        || fighter.Enemies.FindAll(static enemy => enemy.IsStanding) is var enemies && !enemies.Exists(static enemy => enemy.CanStillTakeAim)
            && GetHealth(fighter) > BlowsInARow * enemies.Sum(enemy => Advice.FindHardest(enemy, fighter)));

    /// <summary>One of the team who could lose its last HP before the next turn of its side, and the enemy who strikes it hardest. Null if nobody could.</summary>
    /// <param name="fighter">The fighter whose turn it is.</param>
    public static (Character Victim, Character Striker)? FindThreat(Character fighter)
    {
        var strikers = Rescue.FindOrder(fighter).Where(Advice.WillAct).TakeWhile(next => next.side != fighter.side).ToList();
        foreach (var mate in fighter.player.fighterList)
            if (mate is { IsStanding: true, isDummy: false } && strikers.Sum(enemy => Advice.FindHardest(enemy, mate)) is > 0 and var loss && loss >= GetHealth(mate))
                return (mate, strikers.MaxBy(enemy => Advice.FindHardest(enemy, mate))!);
        return null;
    }

    static int GetHealth(Character fighter) => fighter.lastStand ? 0 : fighter.HP;

    /// <summary>
    /// The shortest way to the end: the free blow that beats most enemies or else hurts them most, or the way to a place with such a blow. Null if there is none.
    /// A full spirit that would burn out when this round ends is spent on a blow.
    /// </summary>
    public static Choice? Finish(Character fighter) =>
        fighter.Core.IsBurningOut(fighter) && SpiritUse.FindPaid(fighter) is { } great ? Choice.Use(fighter, great.Skill, great.Targets)
        : Advice.FindFree(fighter, fighter.positionInTeam, endsFirst: true) is { } blow ? Choice.Use(fighter, blow.Skill, blow.Targets)
        : FirstChoice.FindSwap(fighter.player, fighter) is { } mate ? Choice.Move(fighter, mate.positionInTeam) : null;
}
