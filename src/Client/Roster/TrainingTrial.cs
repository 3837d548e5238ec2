using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>What each training of a fighter is worth: with it the team fights itself as it is now, unseen. No number of a skill tells as much.</summary>
sealed class TrainingTrial
{
    /// <summary>Each is fought from both sides.</summary>
    const int Fights = 100;

    /// <summary>Alike teams win half of them. With little more than that chance has as much to say as the training.</summary>
    const float Alike = .5f, WorthTelling = .05f;

    readonly Dictionary<string, Task<float>> _wins = [];

    /// <param name="game">The running game.</param>
    /// <param name="fighter">Who is trained.</param>
    /// <param name="choices">The skills that a point can go to.</param>
    /// <param name="level">The one that brings the point. The fighter gets there first.</param>
    /// <param name="left">The screen is gone, and with it the question.</param>
    public TrainingTrial(GameHost game, Fighter fighter, IEnumerable<SkillTraining> choices, int level, CancellationToken left)
    {
        Level = level;
        List<Fighter> today = [.. ReadyFighter.TeamMates(game, fighter).Select(member => game.Session.getFighterById(member?.fighter_id)).OfType<Fighter>().Select(static member => member.Copy())];
        // Who stays at home changes nothing for the team.
        if (today.Count == 0) return;
        var before = Task.CompletedTask;
        foreach (var choice in choices.Where(static choice => choice.Helps))
        {
            var trained = fighter.Copy();
            while (trained.level < level) trained.UpdateUpgradeCoreSlot(trained.level + 1, CoreTreePanel.Propose(game, trained));
            trained.UpgradeSkill(choice.Slot + 1);
            var then = today.ConvertAll(member => member.fighter_id == fighter.fighter_id ? trained : member);
            // One after the other: the game needs the other processors.
            before = _wins[choice.Skill.ID] = before.ContinueWith(_ => Sparring.Try(game, then, today, Fights), left, TaskContinuationOptions.None, TaskScheduler.Default);
        }
    }

    /// <summary>The fighter has it when the point is spent.</summary>
    public int Level { get; }

    /// <summary>So many more of a hundred fights the team would win. Null as long as that isn't known, or isn't worth a word.</summary>
    public int? WinsWith(SkillTraining choice) =>
        _wins.GetValueOrDefault(choice.Skill.ID) is { IsCompletedSuccessfully: true, Result: >= Alike + WorthTelling and var wins } ? (int)MathF.Round((wins - Alike) * 100) : null;

    public bool IsOver => _wins.Values.All(static fights => fights.IsCompleted);
}
