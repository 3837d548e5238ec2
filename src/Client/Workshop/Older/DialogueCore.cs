/*
 * Offers the stages that have a dialogue, plus the last chosen one, and plays the dialogue of the
 * clicked stage over its backdrop. Begin decides the way: a known dialogue goes to StartDialog,
 * another existing stage becomes an Encounter and loads the battle, and an unknown id only shows
 * an error. StartDialog replaces the list with a CutSceneControllerLegacy, which runs on this
 * scene's Clock, gets its input check from Update and reports back through its two events.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Workshop.Older;

/// <summary>The former dialogues before a stage. Stages without one start their battle directly.</summary>
public sealed class DialogueCore(GameHost game) : PlaceScene(game, Color.White)
{
    const string FirstStage = "STG001_1";

    CutSceneControllerLegacy? _dialogue;

    protected override string Place => PlaceOf(FirstStage);

    /// <summary>
    /// The stage is not chosen yet, so the figures of all dialogues are prepared.
    /// </summary>
    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), Game.Films.Prepare(CutSceneControllerLegacy.Looks));

    public override void Start()
    {
        var ui = Game.Ui;
        var stages = new VerticalStackPanel { Spacing = 20 }.With(ui.Text("Which stage shall begin?", TextStyles.Subtitle).Centered());
        // The last chosen stage is offered as well, even if it has no dialogue.
        foreach (var id in DialogLegacy.All.Select(static dialog => dialog.ID).Append(Game.Settings.GetString(SavedKeys.Stage, FirstStage)).Distinct())
        {
            var door = ui.Button($"{StageLibrary.Create(id)?.stageName}  <size=24>{TextMarkup.Plain(id)}", () => Begin(id), ButtonRole.Normal, 560);
            door.Id = id;
            stages.Widgets.Add(door);
        }
        Root.With(ui.HeadingSign(GoBack, ui.Text("Older dialogues", TextStyles.Title)), ui.Panel(padding: 40).Centered().Middle().With(stages));
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        _dialogue?.Update();
    }

    public override void End()
    {
        // Leaving in the middle of a line ends the routine's chance to stop its looping typing
        // sound.
        Game.Sound.StopSFX();
        base.End();
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    void Begin(string stageID)
    {
        if (DialogLegacy.All.FirstOrDefault(dialog => dialog.ID == stageID) is { } dialog) StartDialog(dialog);
        else if (StageLibrary.Create(stageID) is { } stage)
        {
            new Encounter(stageID) { Name = stage.stageName, District = District.Find(stage.zoneId) ?? District.All[0], ResultScene = "" }.Choose(Game);
            Game.SceneChanger.LoadScene("Play");
        }
        else Game.Popups.ShowWarnError("The game has no such stage.");
    }

    void StartDialog(DialogLegacy dialog)
    {
        // Not awaited, so the typing starts at once, even while the backdrop is still being
        // prepared.
        _ = CreateBackground(dialog.ID);
        _dialogue = new(Game, dialog, Clock);
        _dialogue.BackgroundChanged += stage => _ = CreateBackground(stage);
        _dialogue.Finished += () =>
        {
            // The player may already be leaving.
            if (!Game.Scenes.IsChanging) GoBack();
        };
        Root.Widgets.Clear();
        Root.Widgets.Add(_dialogue);
        _dialogue.ShowDialog();
    }

    /// <summary>
    /// Throws for an id without a stage, so each ID and Background in the dialogues must exist in
    /// StageLibrary.
    /// </summary>
    static string PlaceOf(string stage) => StageLibrary.Create(stage)!.bgPath;

    Task CreateBackground(string stage) => Backdrop.Prepare(PlaceOf(stage));
}
