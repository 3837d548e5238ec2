using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Pve;

/// <summary>A battle on its way to the server's books. No screen owns it, so whoever leaves the result early loses nothing.</summary>
public sealed class BattleReport
{
    readonly TaskCompletionSource _answered = new();

    public BattleReport(GameHost game, BattleOutcome outcome)
    {
        Outcome = outcome;
        game.Session.questManager = outcome.Quests;
        _ = UseCase.Init().withAction(() => game.Backend.User.GameEnd(outcome.Result))
            .withErrorAction(error =>
            {
                Refusal = error.errorMessage;
                _answered.TrySetResult();
            })
            .withSuccessAction(end =>
            {
                Rewards = end.rewards;
                _answered.TrySetResult();
            }).excute();
    }

    public BattleOutcome Outcome { get; }

    /// <summary>Ends when the server has answered and the wallet is up to date.</summary>
    public Task Answered => _answered.Task;

    public Reward? Rewards { get; private set; }

    /// <summary>Why the server would not book the battle.</summary>
    public string? Refusal { get; private set; }
}
