/*
 * Lets the first fighter of the current team walk through a town and strike. Prepare loads the
 * films of the poses used here, Start places the figure and the help text, and Update turns the
 * keys into a position, a direction and a pose. The camera and the figure share that position.
 * Without a fighter, the town still opens and scrolls, but nobody is shown.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>A town in which the first fighter of the player's team can walk and strike.</summary>
public sealed class MainTownController(GameHost game) : PlaceScene(game, Color.White, isShaded: false)
{
    const int FigureHigh = 470;

    /// <summary>In units of the battlefield per second.</summary>
    const float Speed = 5;

    /// <summary>Panels that the town doesn't have yet. Their keys only show a notice.</summary>
    static readonly (Keys Key, string Text)[] Panels = [(Keys.I, "Inventory Open!!"), (Keys.E, "Equipment Open!!"), (Keys.K, "Skill Open!!")];

    /// <summary>If several keys are pressed, the last of these counts.</summary>
    static readonly (Keys Key, FigurePose Pose)[] Blows = [(Keys.Z, FigurePose.AtkHard), (Keys.X, FigurePose.AtkLight), (Keys.C, FigurePose.AtkMid)];

    /// <summary>
    /// Stays null if the team has no first fighter.
    /// </summary>
    FighterView? _figure;
    float _x;

    /// <summary>
    /// Null if there is no current team or it is empty. It is looked up again at each use.
    /// </summary>
    Fighter? First => Game.Backend.Teams.getCurrentTeam()?.fighters.FirstOrDefault();

    protected override string Place => "Stage/STG001 The Streets/BG TheStreet 1";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        base.Prepare(progress),
        First is { } fighter ? Game.Films.Prepare([FighterLooks.Of(fighter)],
            [FigurePose.Idle, FigurePose.Walk, .. Blows.Select(static blow => blow.Pose)]) : Task.CompletedTask);

    public override void Start()
    {
        var ui = Game.Ui;
        // Must come before the help text below, which depends on whether there is a figure.
        if (First is { } fighter) Root.Widgets.Add(_figure = new FighterView(Game, fighter, FigureHigh).At(0, (int)BattleCamera.Floor - FigureHigh));
        Root.With(
            ui.HeadingSign(GoBack, ui.Text("Town", TextStyles.Title)),
            ui.Panel(ui.Frames.Strip, 18).Centered().FromBottom(28).With(ui.Text(
                _figure is null ? "Nobody stands first in your team."
                    : "Left and right: walk      Z, X, C: strike      I, E, K: inventory, equipment, skills", TextStyles.Body)));
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        var input = Game.Input;
        // Gives 1 for right, -1 for left, and 0 if both or neither are held.
        var way = Convert.ToInt32(input.IsKeyDown(Keys.Right) || input.IsKeyDown(Keys.D)) - Convert.ToInt32(input.IsKeyDown(Keys.Left) || input.IsKeyDown(Keys.A));
        // Scaled by the frame time: half a second to the right adds 1 * 5 * 0.5 = 2.5 units. The
        // position changes during a blow as well.
        Backdrop.Camera.TargetX = _x += way * Speed * seconds;
        foreach (var (key, text) in Panels)
            if (input.WasKeyPressed(key)) Game.Popups.ShowNotice(text);
        // The keys for panels come before this, so they work without a fighter too.
        if (_figure is null) return;
        // Unchanged while standing, so the figure keeps facing the way it last walked.
        if (way != 0) _figure.IsMirrored = way < 0;
        // Attacks are not interrupted.
        if (_figure.Pose is FigurePose.Idle or FigurePose.Walk) _figure.Play(way == 0 ? FigurePose.Idle : FigurePose.Walk);
        foreach (var (key, pose) in Blows)
            if (input.WasKeyPressed(key)) _figure.Play(pose);
        // Half of 470 is 235, which centers the figure on its position if it is as wide as it is
        // high.
        _figure.Left = (int)Backdrop.Camera.ToScreen(new(_x, 0)).X - FigureHigh / 2;
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();
}
