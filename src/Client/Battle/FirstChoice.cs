using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle;

/// <summary>What Space does when a turn begins. The game also plays it in advance, to choose a <see cref="Tutorial.GoodDay"/>.</summary>
public static class FirstChoice
{
    /// <summary>
    /// The fighter's skills in the order in which Space tries them: its own attacks, first the one that does most for victory, then its other skills, and then cards and the rest.
    /// An attack comes later if it would spoil something, or save a fighter.
    /// </summary>
    public static IEnumerable<SkillCore.Skill> Order(Player player, Character fighter)
    {
        var saving = FindSaving(fighter);
        return player.GetOfferedSkills(fighter)
            .OrderBy(skill => !fighter.skillList.Contains(skill))
            .ThenBy(skill => UsesUpMark(player, fighter, skill))
            .ThenBy(static skill => !skill.DealsDamage)
            .ThenBy(skill => IsInVain(player, fighter, skill))
            .ThenBy(skill => saving.Contains(skill.ID))
            .ThenBy(skill => PushesAway(player, fighter, skill))
            .ThenByDescending(skill => fighter.Core.IsLesson || !skill.DealsDamage ? 0 : Advice.Advance(fighter, skill, FindTargets(player, fighter, skill, null)))
            .ThenBy(static skill => skill.IsArea)
            .ThenBy(skill => skill != fighter.previousUsedSkill)
            .ThenByDescending(static skill => skill.level);
    }

    /// <summary>The skills that save the victim of an aimed blow. Finding them is left to the player.</summary>
    static List<string> FindSaving(Character fighter) =>
        !fighter.Core.IsLesson && fighter.Enemies.Exists(static enemy => enemy.HeavyBlow > 0) && Danger.Find(fighter) is { Striker.HeavyBlow: > 0 } danger
            ? danger.FindAnswers(fighter).ConvertAll(static answer => answer.Skill) : [];

    /// <summary>The skill would probably change nothing for any enemy within its reach.</summary>
    static bool IsInVain(Player player, Character fighter, SkillCore.Skill skill) =>
        skill is { DealsDamage: false, useOnSide: SkillCore.SideName.Enemy } && FindTargets(player, fighter, skill, null).TrueForAll(enemy => Advice.ForeseeEffect(skill, enemy) < Advice.FairChance);

    static bool UsesUpMark(Player player, Character fighter, SkillCore.Skill skill) =>
        !fighter.Core.IsLesson && skill is { DealsDamage: true, skillProcess.isTeamCombo: false } && Combination.FindCaller(fighter) is not null
        && FindTargets(player, fighter, skill, null).Exists(enemy => Combination.IsKept(fighter, enemy)) && Combination.FindOpened(fighter, skill) is null;

    /// <summary>The attack would push its target to where no free blow of the team reaches.</summary>
    static bool PushesAway(Player player, Character fighter, SkillCore.Skill skill) => !fighter.Core.IsLesson && skill.DealsDamage
        && FindTargets(player, fighter, skill, null).Exists(enemy => !Advice.Ends(fighter, skill, enemy) && Advice.CanPushOutOfReach(fighter, skill, enemy));

    /// <summary>The team-mate with whom a fighter changes places if it can't strike from its own, not even with a team combination. Null if the team couldn't strike more often then.</summary>
    public static Character? FindSwap(Player player, Character fighter) =>
        Advice.FindFree(fighter, fighter.positionInTeam) is null && Combination.FindOwn(fighter) is null ? Advice.FindWayOut(player, fighter) : null;

    /// <summary>
    /// The card or the ultimate that Space uses: a team combination as soon as it is possible, and others when a full spirit is lost otherwise, or when no free blow works here.
    /// In the streets of the first district, spirit that can be kept is left to the player: there, Space alone would win too many stars with it.
    /// </summary>
    /// <param name="isAuto">Automatic play changes places before it pays for a blow, but uses a full spirit at once where it is worth something.</param>
    public static (SkillCore.Skill Skill, List<Character> Targets)? FindSpending(Player player, Character fighter, bool isAuto = false)
    {
        if (!isAuto && !fighter.Core.IsLesson && Combination.FindOwn(fighter) is { } combination) return (combination, FindTargets(player, fighter, combination, null));
        if (LosesSpirit(fighter)) return SpiritUse.Find(player, fighter, isAuto);
        var keepsSpirit = FirstStreets.Include(fighter.Core, streets: StagePlace.StagesBeforeHard);
        if (isAuto && !keepsSpirit && fighter.SP == fighter.maxSP && !IsDecided(fighter) && SpiritUse.Find(player, fighter, isAuto) is { } great) return great;
        if (Advice.FindFree(fighter, fighter.positionInTeam) is not null) return null;
        var mate = FindSwap(player, fighter);
        if (SpiritUse.FindFreeCard(fighter) is { } free)
            return mate is not null && Advice.FindFree(fighter, mate.positionInTeam)?.Worth > Advice.WorthATurn * free.Worth ? null : (free.Skill, free.Targets);
        if (keepsSpirit || isAuto && mate is not null) return null;
        // Only a blow is worth more than a better place.
        return SpiritUse.Find(player, fighter) is { } use && (use.Skill.DealsDamage || mate is null) ? use : null;
    }

    /// <summary>What automatic play spends spirit on.</summary>
    /// <inheritdoc cref="FindSpending"/>
    public static Choice? Spend(Character fighter) => FindSpending(fighter.player, fighter, isAuto: true) is var (skill, targets) ? Choice.Use(fighter, skill, targets) : null;

    /// <summary>A full spirit burns out when this round ends, or with the last enemy of the wave, and is still worth something.</summary>
    public static bool LosesSpirit(Character fighter) =>
        (fighter.Core.IsBurningOut(fighter) || fighter.Core.BurnsOutWithWave(fighter) && CountEnemies(fighter) < 2) && !IsDecided(fighter);

    /// <summary>A free blow beats the last enemy of the fight, so spirit is of no more use.</summary>
    public static bool IsDecided(Character fighter) => fighter.Core.IsLastWave && CountEnemies(fighter) < 2
        && Advice.FindFree(fighter, fighter.positionInTeam, endsFirst: true) is { IsLast: true, Targets: var last }
        && last.TrueForAll(static enemy => enemy.lastStand || !enemy.hasLastStand);

    static int CountEnemies(Character fighter) => fighter.Enemies.Count(static enemy => enemy is { IsStanding: true, isDummy: false });

    /// <summary>What Space chooses while nothing is taught. Null if the fighter can only pass.</summary>
    /// <inheritdoc cref="FindTargets"/>
    public static Choice? Find(Player player, Character fighter, Character? struck) =>
        FindSpending(player, fighter) is var (dear, meant) ? Choice.Use(fighter, dear, meant)
        : FindSwap(player, fighter) is { } mate ? Choice.Move(fighter, mate.positionInTeam)
        : Order(player, fighter).Where(fighter.skillList.Contains).Select(skill => (Skill: skill, Targets: FindTargets(player, fighter, skill, struck)))
            .FirstOrDefault(one => player.GetRefusal(fighter, one.Skill, one.Targets).Length == 0) is { Skill: { } skill } use ? Choice.Use(fighter, skill, use.Targets) : null;

    /// <summary>The targets of a skill, or none if it can't be used.</summary>
    /// <param name="struck">The enemy that was attacked before.</param>
    public static List<Character> FindTargets(Player player, Character fighter, SkillCore.Skill skill, Character? struck)
    {
        var aim = Aim.Of(fighter, skill);
        if (aim.Group.Count > 0) return aim.Group;
        var able = aim.Singles.FindAll(target => skill.skillProcess.IsUseable(fighter, [target]).Length == 0);
        if (able.Count == 0) return [];
        if (RowOrder.ChangesPlaces(skill)) return RowOrder.FindSwap(fighter, able.Where(mate => !Advice.IsTrap(fighter, mate))) is { } mate ? [mate] : [];
        if (skill.useOnSide != SkillCore.SideName.Enemy) return [Advice.FindPatient(fighter, skill, able)!];
        return [Advice.FindEnemy(fighter, skill, able, able.Find(Advice.CallsOnAndOn) ?? (struck is not null && able.Contains(struck) ? struck : able[0]))];
    }
}
