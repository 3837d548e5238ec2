using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>
/// A battle, from its choice to its result. The screen that offers it creates it, and all later ones read it as <see cref="GameHost.Battle"/>:
/// <code>
/// new Encounter("STG001_1") { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI), Team = own, Opponents = others, Token = token, ResultScene = "PVPResult" }
///     .Fight(game);
/// </code>
/// </summary>
/// <param name="Stage">The name of the stage's class. With <see cref="Opponents"/>, the stage is only the background.</param>
public sealed record Encounter(string Stage)
{
    public BattleKind Kind { get; init; } = BattleKind.Story;

    /// <summary>The stage as the player reads it.</summary>
    public string Name { get; init; } = "";

    /// <summary>The same as on the map, where a quick fight has no name of its own.</summary>
    public string NameOnMap => StagePlace.Find(Stage)?.Name ?? Name;

    /// <summary>The district or the event, as the player reads it.</summary>
    public string Area { get; init; } = "";

    public District District { get; init; } = District.All[0];

    /// <summary>The number of the stage in the story; 0 outside of it.</summary>
    public int Index { get; init; }

    /// <summary>1 is normal, 2 hard.</summary>
    public int Difficulty { get; init; } = StagePlace.Normal;

    /// <summary>Null for the team that the player has set up for such a stage.</summary>
    public IReadOnlyList<Fighter>? Team { get; init; }

    /// <summary>Null for the enemies of the stage.</summary>
    public IReadOnlyList<Fighter>? Opponents { get; init; }

    /// <summary>Fighters from the workshop, each with its side, in place of a team or of enemies.</summary>
    public IReadOnlyList<Character.CharacterData> Recruits { get; init; } = [];

    /// <summary>Fighters without a person to lead them pass all their turns.</summary>
    public bool IsTraining { get; init; }

    /// <summary>The player skips the fight and only takes the rewards.</summary>
    public bool IsSkipped { get; init; }

    /// <summary>A friendly match, a stage whose name was entered as a room's code, or two automatic teams. In the arena it costs nothing and pays nothing.</summary>
    public bool IsPractice { get; init; }

    /// <summary>The first wave, from 1.</summary>
    public int StartAtWave { get; init; } = 1;

    /// <summary>In the arena, the players of the left and the right side. Null for the player and some bots.</summary>
    public (MatchData Left, MatchData Right)? Leaders { get; init; }

    /// <summary>The match on the relay, in a live battle. <see cref="LiveMatch.Meet"/> fills in everything else, too.</summary>
    public LiveMatch? Live { get; init; }

    /// <summary>The server's ID for this battle, once it has accepted it. Battles without one are never reported.</summary>
    public string Token { get; init; } = "";

    /// <summary>What the battle begins with, as set by the server, which repeats it from the same. Null where the battle isn't repeated.</summary>
    public BattleTerms? Terms { get; init; }

    /// <summary>Whether an arena fight changes the player's points. Without energy it is only practice: the server sets no terms for it.</summary>
    public bool IsRanked => Live is not null || Terms is not null;

    /// <summary>How often the player has started this battle again.</summary>
    public int Repeats { get; init; }

    /// <summary>Shows <see cref="GameHost.LastBattle"/>. Without it, and after a lost stage, the player returns to where the way to the battle began.</summary>
    public string ResultScene { get; init; } = "PlayResult";

    public static Encounter Of(Stage stage)
    {
        var district = District.Find(stage.zoneId) ?? District.All[0];
        return new(stage.stageId) { Name = stage.stageName, Area = district.AreaName, District = district, Index = stage.stageIndex, Difficulty = stage.difficulty };
    }

    /// <summary>The stage with its costs and rewards; null when the game has no such stage.</summary>
    public BaseStage? GetStage(GameHost game)
    {
        var stage = game.Backend.Stages.GetBaseStage(Stage);
        if (IsTraining) stage?.isTraining = true;
        return stage;
    }

    public List<Fighter> GetTeam(GameHost game, BaseStage stage) => [.. Team ?? (game.Backend.Teams.GetTeamFor(stage)?.fighters ?? []).OfType<Fighter>()];

    /// <summary>The opponents in the tutorial's practice battle. By default, these are the other members of the player's team.</summary>
    public IReadOnlyList<Fighter>? Partners { get; init; }

    /// <summary>The lesson is fought by two. The others have come along.</summary>
    public List<Fighter> GetOthers(GameHost game, BaseStage stage) => !stage.hasTutorial ? [] : Partners is not null ? [.. Partners]
        : [.. (game.Backend.Teams.getCurrentTeam()?.fighters ?? []).OfType<Fighter>().ExceptBy(GetTeam(game, stage).Select(static fighter => fighter.fighter_id), static fighter => fighter.fighter_id)];

    /// <summary>False for an empty team. The player is told so before anything begins or is paid.</summary>
    public bool HasTeam(GameHost game) => GetStage(game) is not { } stage || CanGo(game, GetTeam(game, stage));

    /// <inheritdoc cref="HasTeam"/>
    public static bool CanGo(GameHost game, IEnumerable<Fighter?> team)
    {
        if (team.OfType<Fighter>().Any()) return true;
        game.Popups.ShowWarnError("Put a fighter on your team first.");
        return false;
    }

    /// <summary>False if the player has less energy than a battle costs, and is told so.</summary>
    public static bool HasEnergy(GameHost game, int cost)
    {
        if ((game.Session.userStatus?.current_energy ?? 0) >= cost) return true;
        game.Popups.ShowWarnError("Not enough Energy!!");
        return false;
    }

    /// <summary>Makes this the current battle for the next screens. Requests know no screens and read it from the session; the settings keep which battle was chosen last.</summary>
    public void Choose(GameHost game)
    {
        game.Battle = this;
        var (session, settings) = (game.Session, game.Settings);
        (session.gameMode, session.pvpType) = ((int)Kind.Mode, Kind.Pvp);
        (session.selectedStage, session.selectedStageIndex, session.selectedDifficulty) = (Stage, Index, Difficulty);
        session.sessionToken = Token;
        session.pvpRoomID = Live?.GameId ?? (IsPractice ? Stage : "");
        var leaders = Live is null ? Leaders : (Live.Own, Live.Opponent);
        session.attackerData = leaders is null ? null : new() { userData = leaders.Value.Left };
        session.defenderData = leaders is null ? null : new() { userData = leaders.Value.Right };
        settings.SetInt(SavedKeys.Mode, (int)Kind.Mode);
        settings.SetInt(SavedKeys.StageDifficulty, Difficulty);
        settings.SetString(SavedKeys.Stage, Stage);
        settings.SetString(SavedKeys.StageName, Name);
        settings.SetString(SavedKeys.AreaName, Area);
        settings.SetString(SavedKeys.Background, District.Id);
    }

    /// <summary>Asks the server to accept the battle while the player waits. Only then the fight begins, or what <paramref name="then"/> does.</summary>
    public void Open(GameHost game, Action? then = null, Action? onRefused = null)
    {
        if (!HasTeam(game)) return;
        Choose(game);
        game.Popups.Ask(() => Register(game), () =>
        {
            if (then is null) game.SceneChanger.LoadSceneReplacement("Play");
            else then();
        }, onRefused);
    }

    public async Task Register(GameHost game)
    {
        // A new battle ends the server's record of the last one.
        if (game.LastBattle is { } last) await last.Answered;
        await game.Backend.User.GameStart(IsSkipped);
        var terms = game.Session.battleTerms;
        game.Battle = this with
        {
            Token = game.Session.sessionToken,
            // Between two teams, the stage is only the background, which the server doesn't set.
            Stage = terms is { opponents: null } ? terms.stage : Stage,
            Opponents = terms?.opponents is { } opponents ? BattleTerms.Enter(opponents, game.Content, Opponents ?? []) : Opponents,
            Terms = terms,
            Repeats = 0,
        };
    }

    /// <summary>Begins the fight without asking the server. A battle that is to be reported must be registered before. The result leads back to the current scene.</summary>
    public void Fight(GameHost game)
    {
        Choose(game);
        game.SceneChanger.LoadScene("Play");
    }
}
