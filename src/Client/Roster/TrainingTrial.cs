using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Measures what each skill training is worth: the team with the trained skill fights the team of today, unseen.</summary>
sealed class TrainingTrial
{
    /// <summary>Each seed is fought from both sides.</summary>
    const int Fights = 100;

    /// <summary>Equal teams win half of the fights.</summary>
    const float Alike = .5f;

    /// <summary>Smaller differences can be chance, so the wins are rounded to it.</summary>
    const int Certain = 5;

    readonly Dictionary<string, Task<float>> _wins = [];

    /// <param name="game">The running game.</param>
    /// <param name="fighter">The fighter to train.</param>
    /// <param name="choices">The skills that can be trained.</param>
    /// <param name="level">The level that brings the skill point. Levels before it are taken first.</param>
    /// <param name="left">Stops the fights when the player leaves the screen.</param>
    public TrainingTrial(GameHost game, Fighter fighter, IEnumerable<SkillTraining> choices, int level, CancellationToken left)
    {
        Level = level;
        List<Fighter> today = [.. ReadyFighter.TeamMates(game, fighter).Select(member => game.Session.getFighterById(member?.fighter_id)).OfType<Fighter>().Select(static member => member.Copy())];
        // A fighter outside the team changes nothing.
        if (today.Count == 0) return;
        var before = Task.CompletedTask;
        foreach (var choice in choices.Where(static choice => choice.Helps))
        {
            var trained = CatchUp.Raise(game, fighter, level);
            trained.UpgradeSkill(choice.Slot + 1);
            var then = today.ConvertAll(member => member.fighter_id == fighter.fighter_id ? trained : member);
            // One after the other, to leave processors for the game.
            before = _wins[choice.Skill.ID] = before.ContinueWith(_ => Sparring.Try(game, then, today, Fights), left, TaskContinuationOptions.None, TaskScheduler.Default);
        }
    }

    /// <summary>The fighter's level when the skill point is spent.</summary>
    public int Level { get; }

    /// <summary>How many more of a hundred fights the team would win; 0 when the difference is too small. Null while that isn't known.</summary>
    public int? WinsWith(SkillTraining choice) =>
        _wins.GetValueOrDefault(choice.Skill.ID) is { IsCompletedSuccessfully: true, Result: var wins } ? Math.Max(0, (int)MathF.Round((wins - Alike) * 100 / Certain) * Certain) : null;

    /// <summary>The skill whose training wins most, the first of equal ones. Null while that isn't known.</summary>
    public SkillTraining? FindBest(IEnumerable<SkillTraining> choices) => IsOver ? choices.MaxBy(choice => WinsWith(choice) ?? 0) : null;

    public bool IsOver => _wins.Values.All(static fights => fights.IsCompleted);
}
