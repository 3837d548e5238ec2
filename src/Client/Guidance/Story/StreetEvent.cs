using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Guidance;

/// <summary>A battle apart from the story. Some are unlocked by the player's progress, others by the operators.</summary>
/// <param name="Closed">What the player reads while it is closed.</param>
sealed record StreetEvent(string Stage, string Boss, string Text, string Closed, Func<GameHost, bool> IsOpen)
{
    /// <summary>The size of the boss's portrait.</summary>
    public const int PictureWide = 408, PictureHigh = 404;

    public static readonly IReadOnlyList<StreetEvent> All =
    [
        new("STGDgn_HDM", "ENE001S", "Eight waves of street life. And something howls behind the last one.", "", _ => true),
        new("STGHell_1", "ENE002_DEM", "Eleven waves of the red gang. Nobody knows who'll turn up.", "Complete Stage 1-9 to unlock.",
            Novelty.HardStages.IsOpen) { Gate = StagePlace.Find($"STG001_{StagePlace.StagesBeforeHard}")!.Name },
        new("STG_TNM", "ENE003_Madam", "A series of battles to find the last man standing. The club sends its own team, at level 1.", "This event is not open yet!",
            static game => game.Session.consul?.IS_MINI_TOURNAMENT_ENABLE == true),
        new("STG_FSOR", "ENE002_DEM_Ph_3", "Twelve waves for those with the password. David Machina waits at the end.", "This event is not open yet!",
            static game => game.Session.consul?.IS_PARTNER_TOURNAMENT_ENABLE == true) { Door = "TOVREK" },
    ];

    public string Name { get; } = StagePlace.Find(Stage)!.Name;
    public FigureLook Look { get; } = FigureLooks.ForMonster(Boss).AsLeader();

    /// <summary>The name under which the server checks the access code; empty for an event without one.</summary>
    public string Door { get; init; } = "";

    /// <summary>Under which name the map shows the stage that opens it; empty if none does.</summary>
    public string Gate { get; init; } = "";

    public Encounter Battle => new(Stage) { Name = Name, Area = Name };

    /// <summary>The event of a stage; null for any other stage.</summary>
    public static StreetEvent? Find(string stage) => All.FirstOrDefault(one => one.Stage == stage);

    public static IEnumerable<StreetEvent> Open(GameHost game) => All.Where(one => one.IsOpen(game));

    /// <summary>The open events that the player hasn't won yet. The one in which the player's own team can't fight comes last.</summary>
    public static IEnumerable<StreetEvent> Unbeaten(GameHost game) =>
        Open(game).Where(one => game.Backend.Stages.GetStageResultRate(one.Stage) == 0).OrderBy(one => one.Battle.GetStage(game)?.isTournament);

    /// <summary>Opens the preparation for the event. If it asks for a password, the player has to know it first.</summary>
    public void Visit(GameHost game) => EventDoor.Pass(game, Stage, () =>
    {
        Battle.Choose(game);
        game.SceneChanger.LoadScene("StageDetails", over: "Dungeon");
    });

    public Task PreparePortrait(GameHost game) => game.Pictures.Prepare(Picture, Draw);

    public Texture2D Portrait(GameHost game) => game.Pictures.Get(Picture, Draw);

    string Picture => $"event {Stage}";

    SkiaSharp.SKBitmap Draw() => FigurePortrait.Bust(Look, PictureWide, PictureHigh);
}
