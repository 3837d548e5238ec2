using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>How a battle went, and what the server pays for it. No screen owns it, so whoever leaves the result early loses nothing.</summary>
/// <param name="stage">As it was fought: chance may have drawn its waves.</param>
/// <param name="quests">What quests want to know.</param>
/// <param name="seconds">How long it took on its own clock, which double speed turns faster; null when nobody fought.</param>
public sealed class BattleReport(Encounter battle, BaseStage stage, StageResult result, QuestManager quests, float? seconds)
{
    public Encounter Battle => battle;
    public BaseStage Stage => stage;
    public StageResult Result => result;
    public float? Seconds => seconds;

    /// <summary>What the results call <see cref="Seconds"/>, and why they can be others than the player's own.</summary>
    public const string ClockName = "BATTLE CLOCK", ClockHint = "It goes as fast as the battle: twice as fast at double speed.";

    /// <summary>Ends when the server has answered and the wallet is up to date.</summary>
    public Task Answered { get; private set; } = Task.CompletedTask;

    public Reward? Rewards { get; private set; }

    /// <summary>The player's points in the arena before this battle.</summary>
    public int ScoreBefore { get; private set; }

    /// <summary>How far the player was before this battle.</summary>
    public PlayerLevel LevelBefore { get; private set; }

    /// <summary>Why the server would not book the battle.</summary>
    public string? Refusal { get; private set; }

    /// <summary>Nothing is refused: no answer has come, and the server is told again.</summary>
    public bool IsUnheard { get; private set; }

    /// <summary>Takes the player to the result, while the server hears of it.</summary>
    public void Show(GameHost game)
    {
        Send(game);
        Open(game);
    }

    /// <summary>Only shows what the server agrees to. Otherwise the player stays and hears why.</summary>
    /// <param name="celebrate">What happens on the way to the result.</param>
    public async void ShowBooked(GameHost game, Action celebrate)
    {
        Send(game);
        await game.Popups.Wait(async () =>
        {
            await Answered;
            return this;
        });
        if (Refusal is not null)
        {
            game.Popups.ShowWarnError(Refusal);
            return;
        }
        celebrate();
        Open(game);
    }

    /// <summary>Tells the server, if it knows of the battle.</summary>
    void Send(GameHost game)
    {
        game.LastBattle = this;
        LevelBefore = PlayerLevel.Of(game.Session.userStatus);
        ScoreBefore = game.Session.userStatus?.pvp.pvp_score ?? 0;
        game.Session.questManager = quests;
        SaveTime(game.Settings);
        // Who has only watched has nothing to report.
        if (battle.Token.Length > 0 && battle.Live is not { IsWatched: true })
            Answered = UseCase.Init().withAction(() => game.Backend.User.GameEnd(result))
                .withErrorAction(error => (Refusal, IsUnheard) = (error.errorMessage, BaseUseCase.IsUnheard(error.errorCode)))
                .withSuccessAction(end => Rewards = end.rewards).excute();
    }

    /// <summary>A lost stage has no result to show: it leads back to where the way to it began.</summary>
    public bool IsLost => battle.Kind.IsStage && !result.isPassed;

    /// <summary>The only enemy that a lost battle has left standing, if it was a single one.</summary>
    public Character? LastEnemy { get; init; }

    /// <summary>Whoever of the player's team has struck the blow that decided it.</summary>
    public Fighter? LastStriker { get; init; }

    public string HowFar
    {
        get
        {
            var (waves, wave) = (stage.eventBlockList.Count, Math.Min(result.wave + 1, stage.eventBlockList.Count));
            // How little was missing says more than how far it was.
            if (wave == waves && LastEnemy is { } enemy && 2 * enemy.HP < enemy.maxHP) return $"So close! {enemy.fighterName} had {enemy.HP} HP left";
            return waves > 1 ? $"You got as far as wave {wave} of {waves}" : "Not this time";
        }
    }

    /// <summary>For the first time: it opens the next one, or is the last victory of the story.</summary>
    bool WinsDistrict(GameHost game) =>
        result.isPassed && battle is { Token.Length: > 0, IsSkipped: false, Difficulty: StagePlace.Normal }
        && StagePlace.Find(battle.Stage) is { IsEvent: false } place && game.Session.userStageIndex < place.Index
        && StagePlace.All.Last(other => !other.IsEvent && other.Difficulty == place.Difficulty && other.Zone == place.Zone) == place;

    void Open(GameHost game)
    {
        if (battle.ResultScene.Length == 0 || IsLost) game.SceneChanger.PreviousScene();
        else game.SceneChanger.LoadSceneReplacement(WinsDistrict(game) ? "Finale" : battle.ResultScene);
    }

    /// <summary>Leaves the result. Whatever comes next needs the new balances, and a new battle would close the books on this one: so the answer is waited for.</summary>
    public async void GoOn(GameHost game, Action go)
    {
        if (!Answered.IsCompleted)
        {
            game.Screen.BeginWait();
            await Answered;
            game.Screen.EndWait();
        }
        if (!game.Scenes.IsChanging) go();
    }

    void SaveTime(ISavedSettings settings)
    {
        if (seconds is not { } time) return;
        var span = TimeSpan.FromSeconds(time);
        settings.SetInt(SavedKeys.TimeRecordHour, (int)span.TotalHours);
        settings.SetInt(SavedKeys.TimeRecordMinute, span.Minutes);
        settings.SetInt(SavedKeys.TimeRecordSecond, span.Seconds);
    }
}
