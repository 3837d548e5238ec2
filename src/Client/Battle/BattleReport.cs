using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>The result of a battle and its rewards. It belongs to no screen, so a player who leaves the result early loses nothing.</summary>
/// <param name="stage">The stage as it was fought, because its waves can be random.</param>
/// <param name="quests">What the battle has counted for quests.</param>
/// <param name="seconds">The battle's own clock, which runs faster at double speed; null when the fight was skipped.</param>
public sealed class BattleReport(Encounter battle, BaseStage stage, StageResult result, QuestManager quests, float? seconds)
{
    public Encounter Battle => battle;
    public BaseStage Stage => stage;
    public StageResult Result => result;
    public float? Seconds => seconds;

    /// <summary>The same on the player's own clock.</summary>
    public float? OwnSeconds { get; init; }

    public string TellTime()
    {
        var time = (int)(OwnSeconds ?? seconds ?? 0);
        return $"Battle time {time / 60:00}:{time % 60:00}";
    }

    /// <summary>Why the battle has ended if it isn't because a whole team was beaten; empty otherwise.</summary>
    public string Reason { get; init; } = "";

    /// <inheritdoc cref="Live.LiveBattle.IsCutOff"/>
    public bool IsCutOff { get; init; }

    /// <summary>Completes when the server has answered and the wallet is up to date.</summary>
    public Task Answered { get; private set; } = Task.CompletedTask;

    public Reward? Rewards { get; private set; }

    /// <summary>The player's points in the arena before this battle.</summary>
    public int ScoreBefore { get; private set; }

    /// <summary>How many more stars the player has on this stage than before, and how many that were. A stage counts its best victory.</summary>
    public int NewStars => Math.Max(0, result.resultRate - StarsBefore);

    /// <inheritdoc cref="NewStars"/>
    public int StarsBefore { get; private set; }

    public PlayerLevel LevelBefore { get; private set; }

    /// <summary>The quests whose fighters have been waiting since before this battle.</summary>
    public IReadOnlyList<int> OlderFriends { get; private set; } = [];

    /// <summary>Why the server hasn't accepted the report.</summary>
    public string? Refusal { get; private set; }

    /// <summary>The report isn't refused: no answer has come, and it is sent again.</summary>
    public bool IsUnheard { get; private set; }

    /// <summary>Sends the report and opens the result without waiting for the answer.</summary>
    public void Show(GameHost game)
    {
        Send(game);
        Open(game);
    }

    /// <summary>Opens the result only if the server accepts the report. Otherwise the player stays and reads the reason.</summary>
    /// <param name="celebrate">Runs just before the result opens.</param>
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

    /// <summary>Sends the report, if the server knows the battle.</summary>
    void Send(GameHost game)
    {
        game.LastBattle = this;
        LevelBefore = PlayerLevel.Of(game.Session.userStatus);
        ScoreBefore = game.Session.userStatus?.pvp.pvp_score ?? 0;
        StarsBefore = game.Backend.Stages.GetStageResultRate(battle.Stage);
        OlderFriends = [.. (game.Session.userQuests ?? []).Where(static quest => quest.IsFighterWaiting).Select(static quest => quest.quest_id)];
        game.Session.questManager = quests;
        SaveTime(game.Settings);
        if (battle.Kind.IsStage && result.resultRate == StageResult.AllStars - 1)
            game.Settings.SetString(SavedKeys.MissedStar(game.Session, battle.Stage), result.hasFighterLastStand ? "somebody dropped to 0 HP in the last wave" : "not all four stood at the end");
        if (IsLost)
        {
            RememberWaves(game);
            Setback.Remember(game, battle.Stage);
        }
        // Spectators have nothing to report.
        if (battle.Token.Length == 0 || battle.Live is { IsWatched: true }) return;
        if (seconds is not null) Chronicle.Add(game, this);
        Answered = UseCase.Init().withAction(() => game.Backend.User.GameEnd(result))
            .withErrorAction(error => (Refusal, IsUnheard) = (error.errorMessage, BaseUseCase.IsUnheard(error.errorCode)))
            .withSuccessAction(end => Rewards = end.rewards).excute();
    }

    /// <summary>A lost stage has no result screen: the player returns to where the way to it began.</summary>
    public bool IsLost => battle is { Kind.IsStage: true } && !result.isPassed;

    /// <summary>The leader of the enemies who have won, or else the one with the most HP left; null after a victory.</summary>
    public (Character Fighter, FigureLook Look)? Foe { get; init; }

    /// <summary>The player has ended the battle.</summary>
    public bool HasGivenUp { get; init; }

    /// <inheritdoc cref="BattleWorld.Deeds"/>
    public IReadOnlyList<Deed> Deeds { get; init; } = [];

    /// <summary>The one that has taken the most HP. Null if none has taken any.</summary>
    public Deed? Hardest => Deeds.MaxBy(static deed => deed.Damage) is { Damage: > 0 } hardest ? hardest : null;

    /// <summary>Which enemy has taken the most HP from the player's team, or what would have helped. Empty if the team has lost none.</summary>
    public string Cause { get; init; } = "";

    /// <summary>The fighter of the player's team who struck the deciding blow.</summary>
    public Fighter? LastStriker { get; init; }

    /// <summary>The clever choices of the player.</summary>
    public IReadOnlyList<CleverTurn> CleverTurns { get; init; } = [];

    /// <summary>"Bottle took Rook's last HP". Empty if no blow has cost a star.</summary>
    public string Downfall { get; init; } = "";

    /// <summary>The last wave was reached, and its leader or strongest fighter has lost more than half of its HP.</summary>
    public bool IsClose => result.wave + 1 >= stage.eventBlockList.Count && Foe is var (enemy, _) && 2 * enemy.HP < enemy.maxHP;

    public string HowFar
    {
        get
        {
            var (waves, wave) = (stage.eventBlockList.Count, Math.Min(result.wave + 1, stage.eventBlockList.Count));
            // That says more than the wave.
            if (IsClose) return $"So close! {Foe!.Value.Fighter.fighterName} had {Foe.Value.Fighter.HP} HP left";
            return waves > 1 ? $"You made it to wave {wave} of {waves}" : "Not this time";
        }
    }

    void RememberWaves(GameHost game)
    {
        var key = SavedKeys.MostWaves(game.Session, battle.Stage);
        game.Settings.SetInt(key, Math.Max(game.Settings.GetInt(key, -1), result.wave));
    }

    /// <summary>How far the player has come in a stage that is still to be won: "Best: wave 10 of 11". Empty before the first defeat.</summary>
    public static string TellBest(GameHost game, BaseStage stage, string id)
    {
        var most = game.Backend.Stages.GetStageResultRate(id) > 0 ? -1 : game.Settings.GetInt(SavedKeys.MostWaves(game.Session, id), -1);
        return most < 0 ? "" : $"Best: wave {Math.Min(most + 1, stage.eventBlockList.Count)} of {stage.eventBlockList.Count}";
    }

    /// <summary>Why the last star is missing: "Two stars: not all four stood at the end". Empty unless exactly one is missing, and the reason is known.</summary>
    public static string TellMissedStar(GameHost game, string id) =>
        game.Backend.Stages.GetStageResultRate(id) == StageResult.AllStars - 1 && game.Settings.GetString(SavedKeys.MissedStar(game.Session, id)) is { Length: > 0 } why ? $"Two stars: {why}" : "";

    /// <summary>This is the first victory over the last stage of a district. It opens the next district or ends the story.</summary>
    bool WinsDistrict(GameHost game) =>
        result.isPassed && battle is { Kind.IsStage: true, Token.Length: > 0, IsSkipped: false, Difficulty: StagePlace.Normal }
        && StagePlace.Find(battle.Stage) is { IsEvent: false } place && game.Session.userStageIndex < place.Index
        && StagePlace.All.Last(other => !other.IsEvent && other.Difficulty == place.Difficulty && other.Zone == place.Zone) == place;

    /// <summary>This is the first victory over the last stage of the story. Its end is shown when the player leaves the result.</summary>
    public bool EndsStory { get; private set; }

    void Open(GameHost game)
    {
        var winsDistrict = WinsDistrict(game);
        EndsStory = winsDistrict && battle.Stage == StagePlace.EndOfStory.Stage;
        if (battle.ResultScene.Length == 0 || IsLost) game.SceneChanger.PreviousScene();
        else game.SceneChanger.LoadSceneReplacement(winsDistrict ? "Finale" : battle.ResultScene);
    }

    /// <summary>Leaves the result once the server has answered. The next screen needs the new balances, and a new battle would end the record of this one.</summary>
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
