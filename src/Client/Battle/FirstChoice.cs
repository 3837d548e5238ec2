using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle;

/// <summary>What Space does when a turn begins. The game also plays it in advance, to choose a <see cref="Tutorial.GoodDay"/>.</summary>
public static class FirstChoice
{
    /// <summary>
    /// The fighter's skills in the order in which Space tries them: its own attacks, first the one that it used last, then the trained ones, its other skills, and then cards and the rest.
    /// An attack that can only use up a team-mate's mark comes after the other skills, and one that would save somebody after the other attacks.
    /// </summary>
    public static IEnumerable<SkillCore.Skill> Order(Player player, Character fighter)
    {
        var saving = FindSaving(fighter);
        return player.GetOfferedSkills(fighter).OrderBy(skill => !fighter.skillList.Contains(skill)).ThenBy(skill => UsesUpMark(player, fighter, skill)).ThenBy(static skill => skill.maxDamage <= 0)
            .ThenBy(skill => saving.Contains(skill.ID)).ThenBy(skill => skill != fighter.previousUsedSkill).ThenByDescending(static skill => skill.level);
    }

    /// <summary>The skills that save somebody for whom an enemy has taken aim. To find them is left to the player.</summary>
    static List<string> FindSaving(Character fighter) =>
        !fighter.Core.IsLesson && fighter.Enemies.Exists(static enemy => enemy.HeavyBlow > 0) && Danger.Find(fighter) is { Striker.HeavyBlow: > 0 } danger
            ? danger.FindAnswers(fighter).ConvertAll(static answer => answer.Skill) : [];

    static bool UsesUpMark(Player player, Character fighter, SkillCore.Skill skill) =>
        !fighter.Core.IsLesson && skill is { maxDamage: > 0, skillProcess.isTeamCombo: false } && Combination.FindCaller(fighter) is not null
        && FindTargets(player, fighter, skill, null).Exists(enemy => Combination.IsKept(fighter, enemy)) && Combination.FindOpened(fighter, skill) is null;

    /// <summary>
    /// With whom a fighter changes places who can't strike where it stands, not even with a team combination. Only if more of the team can strike then.
    /// Who can help others here doesn't go where it could strike no more than now.
    /// </summary>
    public static Character? FindSwap(Player player, Character fighter) =>
        Advice.FindFree(fighter, fighter.positionInTeam) is null && Combination.FindOwn(fighter) is null && Advice.FindWayOut(player, fighter) is { } mate
        && (Advice.FindFree(fighter, mate.positionInTeam) is not null || !fighter.skillList.Exists(skill => player.GetRefusal(fighter, skill).Length == 0)) ? mate : null;

    /// <summary>
    /// The card or the ultimate that Space uses: when a full spirit is lost otherwise, or no free blow works here that could take its place, or when nothing free works here and no change of places leads to a blow.
    /// Null if none would help.
    /// In the streets of the first district, spirit that can be kept is left to the player: there, Space alone would win too many stars with it.
    /// </summary>
    public static (SkillCore.Skill Skill, List<Character> Targets)? FindSpending(Player player, Character fighter)
    {
        if (fighter.Core.Soloist is not null) return null;
        return LosesSpirit(fighter) || IsStuckWithSpirit(fighter) || !Habits.IsBeginner(fighter.Core, streets: StagePlace.StagesBeforeHard) && !CanActFreely() && !CanMoveToBlow() ? Advice.FindUse(player, fighter) : null;

        bool CanActFreely() => fighter.skillList.Exists(skill => skill.IsFree && player.GetRefusal(fighter, skill).Length == 0 && FindTargets(player, fighter, skill, null).Count > 0);

        bool CanMoveToBlow() => FindSwap(player, fighter) is { } mate && Advice.FindFree(fighter, mate.positionInTeam) is not null;
    }

    /// <inheritdoc cref="FindSpending"/>
    public static Choice? Spend(Character fighter) => FindSpending(fighter.player, fighter) is var (skill, targets) ? Choice.Use(fighter, skill, targets) : null;

    /// <summary>A full spirit is lost after this turn, or with the last enemy of the wave, and is still worth something.</summary>
    public static bool LosesSpirit(Character fighter) => (fighter.Core.IsBurningOut(fighter) || fighter.Core.BurnsOutWithWave(fighter) && CountEnemies(fighter) < 2) && !IsDecided(fighter);

    /// <summary>A full spirit doesn't last, so a card comes before a change of places.</summary>
    static bool IsStuckWithSpirit(Character fighter) => fighter.Core.TurnsUntilBurnOut(fighter) is not null && Advice.FindFree(fighter, fighter.positionInTeam) is null;

    /// <summary>A free blow beats the last enemy of all, so nobody needs spirit any more.</summary>
    public static bool IsDecided(Character fighter) => fighter.Core.IsLastWave && CountEnemies(fighter) < 2
        && Advice.FindFree(fighter, fighter.positionInTeam, endsFirst: true) is { IsLast: true, Targets: var last } && last.TrueForAll(static enemy => enemy.lastStand || !enemy.hasLastStand);

    static int CountEnemies(Character fighter) => fighter.Enemies.Count(static enemy => enemy is { IsStanding: true, isDummy: false });

    /// <summary>What Space chooses while nothing is taught. Null if the fighter can only pass.</summary>
    /// <inheritdoc cref="FindTargets"/>
    public static Choice? Find(Player player, Character fighter, Character? struck) =>
        Spend(fighter) is { } dear ? dear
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
        if (RowOrder.ChangesPlaces(skill)) return RowOrder.FindSwap(fighter, able.Where(mate => Advice.FindTrap(fighter, mate) is null)) is { } mate ? [mate] : [];
        if (skill.useOnSide != SkillCore.SideName.Enemy) return [able[0]];
        return [Advice.FindEnemy(player, fighter, skill, able, struck is not null && able.Contains(struck) ? struck : able[0])];
    }
}
