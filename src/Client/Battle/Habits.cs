using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>What players do on their own after some fights.</summary>
public enum Habit
{
    /// <summary>Take the last HP of an enemy.</summary>
    Finish,

    /// <summary>Prevent a coming blow.</summary>
    Stop,

    /// <summary>Use skills that cost spirit.</summary>
    Spend,

    /// <summary>Call a team combination.</summary>
    Combine,

    /// <summary>Change places.</summary>
    Move,
}

/// <summary>
/// Decides what the game recommends: only in the first two streets, and only what the player hasn't done a few times yet. Later, finding the best choice is the game.
/// </summary>
public sealed class Habits(GameHost game)
{
    const int Streets = 2, Enough = 3;

    /// <summary>Whether this is one of the first streets.</summary>
    public static bool IsBeginner(PlayCore battle, int streets = Streets) =>
        battle.Kind.IsStage && StagePlace.Find(battle.currentStage?.stageId ?? "") is { Zone: 1, Difficulty: StagePlace.Normal } place && place.Number <= streets;

    /// <summary>The player still needs advice about this. The lesson explains most things itself.</summary>
    public bool Lacks(Habit habit, PlayCore battle) =>
        battle.IsLesson ? habit is Habit.Finish or Habit.Stop : IsBeginner(battle) && Count(habit) < Enough;

    /// <summary>Remembers what the player has just done without leaving it to Space.</summary>
    /// <param name="hasStopped">It has prevented a coming blow.</param>
    public void Learn(Character fighter, Choice choice, bool hasStopped)
    {
        var skill = fighter.FindSkill(choice.Skill);
        if (choice.Type == SkillDecision.DecisionType.MOVE) Add(Habit.Move);
        if (hasStopped) Add(Habit.Stop);
        if (skill is { skillProcess.isTeamCombo: true }) Add(Habit.Combine);
        else if (skill is { IsFree: false }) Add(Habit.Spend);
        if (skill is { maxDamage: > 0 } && choice.Targets.Select(fighter.Core.GetCharacterByID).Any(static target => target is { HP: < 1 })) Add(Habit.Finish);
    }

    int Count(Habit habit) => game.Settings.GetInt(SavedKeys.Practised(game.Session, habit.ToString()));

    void Add(Habit habit)
    {
        if (Count(habit) is < Enough and var count) game.Settings.SetInt(SavedKeys.Practised(game.Session, habit.ToString()), count + 1);
    }
}
