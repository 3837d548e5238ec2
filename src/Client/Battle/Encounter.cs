using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>
/// One battle, from its choice to its result. Whatever lets the player fight fills it in, and all screens on the way read it as <see cref="GameHost.Battle"/>:
/// <code>
/// new Encounter("STG001_1") { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI), Team = own, Opponents = others, Token = token, ResultScene = "PVPResult" }
///     .Fight(game);
/// </code>
/// </summary>
/// <param name="Stage">The name of the stage's class. Against <see cref="Opponents"/> it is only the ground to stand on.</param>
public sealed record Encounter(string Stage)
{
    public BattleKind Kind { get; init; } = BattleKind.Story;

    /// <summary>The stage as the player reads it.</summary>
    public string Name { get; init; } = "";

    /// <summary>The district or the event, as the player reads it.</summary>
    public string Area { get; init; } = "";

    public District District { get; init; } = District.All[0];

    /// <summary>Its number in the story; 0 when nothing follows it.</summary>
    public int Index { get; init; }

    /// <summary>1 is normal, 2 hard.</summary>
    public int Difficulty { get; init; } = StagePlace.Normal;

    /// <summary>Null is the team that the player has set up for such a stage.</summary>
    public IReadOnlyList<Fighter>? Team { get; init; }

    /// <summary>Null are the enemies of the stage.</summary>
    public IReadOnlyList<Fighter>? Opponents { get; init; }

    /// <summary>Fighters who were made by hand, each with its side, in place of a team or of enemies.</summary>
    public IReadOnlyList<Character.CharacterData> Recruits { get; init; } = [];

    /// <summary>Whoever isn't led by a person lets all its turns go by.</summary>
    public bool IsTraining { get; init; }

    /// <summary>The player has asked for the rewards without the fight.</summary>
    public bool IsSkipped { get; init; }

    /// <summary>A stage whose name was typed in place of a room's code, or two teams that nobody leads. In the arena it costs nothing and pays nothing.</summary>
    public bool IsPractice { get; init; }

    /// <summary>The wave that comes first, from 1.</summary>
    public int StartAtWave { get; init; } = 1;

    /// <summary>In the arena, who leads the two sides: the left one and the right one. Null are the player and some bots.</summary>
    public (MatchData Left, MatchData Right)? Leaders { get; init; }

    /// <summary>Only in a live battle: who meets whom on the relay. <see cref="LiveMatch.Meet"/> fills in everything else, too.</summary>
    public LiveMatch? Live { get; init; }

    /// <summary>What the server calls this battle, once it has agreed. It never hears of one without a token.</summary>
    public string Token { get; init; } = "";

    /// <summary>What the server says that the battle begins with: by this it is fought, and repeated there. Null where nobody repeats it.</summary>
    public BattleTerms? Terms { get; init; }

    /// <summary>How often it has been begun again.</summary>
    public int Repeats { get; init; }

    /// <summary>Finds the battle as <see cref="GameHost.LastBattle"/>. Without one, and from a lost stage, the player goes back to where it came from.</summary>
    public string ResultScene { get; init; } = "PlayResult";

    /// <summary>A stage of the story.</summary>
    public static Encounter Of(Stage stage)
    {
        var district = District.Find(stage.zoneId) ?? District.All[0];
        return new(stage.stageId) { Name = stage.stageName, Area = district.AreaName, District = district, Index = stage.stageIndex, Difficulty = stage.difficulty };
    }

    /// <summary>With its costs and rewards; null when the game has no such stage.</summary>
    public BaseStage? GetStage(GameHost game)
    {
        var stage = game.Backend.Stages.GetBaseStage(Stage);
        if (IsTraining) stage?.isTraining = true;
        return stage;
    }

    public List<Fighter> GetTeam(GameHost game, BaseStage stage) => [.. Team ?? (game.Backend.Teams.GetTeamFor(stage)?.fighters ?? []).OfType<Fighter>()];

    /// <summary>The lesson is fought by two. Whoever else is in the player's team has come along.</summary>
    public List<Fighter> GetOthers(GameHost game, BaseStage stage) => !stage.hasTutorial ? []
        : [.. (game.Backend.Teams.getCurrentTeam()?.fighters ?? []).OfType<Fighter>().ExceptBy(GetTeam(game, stage).Select(static fighter => fighter.fighter_id), static fighter => fighter.fighter_id)];

    /// <summary>False for an empty team. The player reads so, before anything begins or is paid.</summary>
    public bool HasTeam(GameHost game) => GetStage(game) is not { } stage || CanGo(game, GetTeam(game, stage));

    /// <inheritdoc cref="HasTeam"/>
    public static bool CanGo(GameHost game, IEnumerable<Fighter?> team)
    {
        if (team.OfType<Fighter>().Any()) return true;
        game.Popups.ShowWarnError("Put a fighter into your team first.");
        return false;
    }

    /// <summary>Makes this the battle that the next screens are about. Only here it is written down for requests and for the next start of the game.</summary>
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
        settings.SetString(SavedKeys.AreaId, District.Id);
        settings.SetString(SavedKeys.Background, District.Id);
    }

    /// <summary>Asks the server for the battle while the player waits. Only its yes leads on: to the fight, or to what <paramref name="then"/> does.</summary>
    public void Open(GameHost game, Action? then = null, Action? onRefused = null)
    {
        if (!HasTeam(game)) return;
        Choose(game);
        game.Popups.Ask(() => Register(game), () =>
        {
            if (then is null) Enter(game);
            else then();
        }, onRefused);
    }

    /// <summary>The server opens its books on this battle, which has been chosen.</summary>
    public async Task Register(GameHost game)
    {
        // A new battle would close the books on the last one.
        if (game.LastBattle is { } last) await last.Answered;
        await game.Backend.User.GameStart(IsSkipped);
        var terms = game.Session.battleTerms;
        game.Battle = this with
        {
            Token = game.Session.sessionToken,
            // Where two teams meet is for the player to see.
            Stage = terms is { opponents: null } ? terms.stage : Stage,
            Opponents = terms?.opponents is { } opponents ? BattleTerms.Enter(opponents, game.Content, Opponents ?? []) : Opponents,
            Terms = terms,
            Repeats = 0,
        };
    }

    /// <summary>Straight into the battle. Whoever wants it reported has asked the server already.</summary>
    public void Fight(GameHost game)
    {
        Choose(game);
        Enter(game);
    }

    static void Enter(GameHost game) => game.SceneChanger.LoadSceneReplacement("Play");
}
