/*
 * Gathers small development tools on one screen: loading the player, changing the team, deleting
 * settings, a dissolving figure and a blinking lamp. Start builds three panels and starts the
 * blinking, and Update passes the keys on to the figure and the log. The buttons call the backend
 * or the settings and report through Log. The figure's DissolveController owns a texture, so what
 * Start creates there has to be released in End.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Workshop.Scaffolding;

/// <summary>Small tests and tools for development.</summary>
public sealed class ScaffoldingScene(GameHost game) : ToolScene(game, "Scaffolding", place: Gym)
{
    /// <summary>
    /// ThirdPlace and NinthFighter are indexes that count from 0, so 2 is the third and 8 the
    /// ninth.
    /// </summary>
    const int SideWide = 560, LogWide = 680, Edge = 30, FigureSize = 400, ThirdPlace = 2, NinthFighter = 8;
    const float BlinkTime = 1.5f;

    static readonly string[] Scenes = ["Lobby", "SelectStage", "TeamSetup", "Arena_V2", "Market", "Play"];

    readonly Panel _third = new Panel().Sized(SideWide - 2 * Edge, FigureSize);
    /// <summary>
    /// Set in Start, as is _log. Update and End use it without a check, so they rely on Start
    /// having run.
    /// </summary>
    DissolveController _dissolve = null!;
    TextView _log = null!;
    string _scene = Scenes[0];

    public override void Start()
    {
        base.Start();
        var ui = Game.Ui;
        const int inner = SideWide - 2 * Edge;
        _dissolve = new(Game, FigureLooks.ForFighter((int)Fighter.Class.Acrobat, 7), FigureSize);
        _log = ui.Text("Nothing has happened yet.", TextStyles.Small, wraps: LogWide - 2 * Edge - Scroller.BarRoom);
        var lamp = ui.IconImage("ui/star", 60).Middle();
        // The panels begin at 28, 620 and 1212. The last is 680 wide and ends at 1892, which
        // leaves the same margin of 28 on the right of the 1920 wide canvas.
        Root.With(
            ui.Panel(padding: Edge).At(28, Top).Sized(SideWide, High).With(new VerticalStackPanel { Spacing = 20 }.With(
                ui.Text("The player", TextStyles.Subtitle),
                ui.Text("The third fighter of the team stands here once the player has been loaded.", TextStyles.Small, wraps: inner),
                _third,
                ui.Button("LOAD PLAYER", LoadPlayer, ButtonRole.Normal, inner),
                ui.Button("PUT NINTH FIGHTER FIRST", PutNinthFirst, ButtonRole.Normal, inner)),
                ui.Button("DELETE ALL SAVED SETTINGS", DeleteSettings, ButtonRole.Danger, inner).FromBottom()),
            ui.Panel(padding: Edge).At(28 + SideWide + 32, Top).Sized(SideWide, High).With(new VerticalStackPanel { Spacing = 20 }.With(
                ui.Text("Dissolving", TextStyles.Subtitle),
                ui.Text("Press A to let the figure go, and S to bring it back.", TextStyles.Small, wraps: inner),
                _dissolve.Centered(),
                new HorizontalStackPanel { Spacing = 20 }.With(
                    new VerticalStackPanel { Spacing = 10, Width = inner - 80 }.With(
                        ui.Text("Blinking", TextStyles.Subtitle), ui.Text("Gone for a single frame, again and again.", TextStyles.Small)),
                    lamp),
                ui.Text("Press Space to log a scene's name, and Escape to end the game.", TextStyles.Small, wraps: inner),
                ui.DropDown(Scenes, 0, index => _scene = Scenes[index], inner))),
            ui.Panel(padding: Edge).At(28 + 2 * (SideWide + 32), Top).Sized(LogWide, High).With(
                ui.Text("Log", TextStyles.Subtitle), ui.Scroll(_log, LogWide - 2 * Edge, High - 2 * Edge - 60).At(0, 60)));
        Clock.Start(lamp, Blink(lamp));
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        // Called in each frame even without a key, because the figure goes on dissolving or
        // returning after a single press.
        _dissolve.Update(seconds, goes: Game.Input.WasKeyPressed(Keys.A), comes: Game.Input.WasKeyPressed(Keys.S));
        if (Game.Input.WasKeyPressed(Keys.Space)) Log(_scene);
    }

    /// <summary>Escape quits the game on this screen, while the button leads back.</summary>
    public override void GoBack()
    {
        // The button in the heading also calls this method, so the key is what tells the two
        // apart.
        if (Game.Input.WasKeyPressed(Keys.Escape)) Game.Quit();
        else base.GoBack();
    }

    public override void End()
    {
        base.End();
        // The controller's texture lives in graphics memory and isn't freed with the widgets.
        _dissolve.Dispose();
    }

    /// <summary>
    /// Steps through an endless cycle: hidden, a wait of 0, visible, a wait of BlinkTime. It has no
    /// end of its own and runs only as long as the clock advances it.
    /// </summary>
    static IEnumerator<float> Blink(Widget lamp)
    {
        while (true)
        {
            lamp.Visible = false;
            yield return 0;
            lamp.Visible = true;
            yield return BlinkTime;
        }
    }

    void LoadPlayer() => Game.Popups.Ask(async () =>
    {
        // Remembers the length of the history so that only entries added by initialize are cut
        // off. With 3 before and 4 after, RemoveRange(3, 1) leaves the first 3.
        var way = Game.Session.sceneHistory.Count;
        await Game.Backend.User.initialize();
        // Signing in notes a visit to the lobby, which isn't opened here.
        Game.Session.sceneHistory.RemoveRange(way, Game.Session.sceneHistory.Count - way);
        // Each request is awaited before the next, so the team is fetched only after the user's
        // status and fighters.
        await Game.Backend.User.GetUserStatus(fetchFighter: true);
        await Game.Backend.Teams.fetchTeam();
    }, () =>
    {
        // Without a current team this is an empty list, so the log reports 0 fighters and no third
        // one.
        var team = Game.Backend.Teams.getCurrentTeam()?.fighters ?? [];
        // OfType skips null entries, so empty places in the team aren't counted.
        Log($"Total Fighter:  {team.OfType<Fighter>().Count()}");
        // Removes the figure of an earlier load, which would otherwise stay beside the new one.
        _third.Widgets.Clear();
        if (team.ElementAtOrDefault(ThirdPlace) is { } fighter) _third.Widgets.Add(new FighterView(Game, fighter, FigureSize).Centered());
        else Log("The team has no third fighter.");
    });

    void PutNinthFirst()
    {
        // Covers a roster that hasn't been loaded as well as one with fewer than nine fighters.
        if (Game.Session.fighters?.ElementAtOrDefault(NinthFighter) is not { } ninth)
        {
            Log("The roster has no ninth fighter.");
            return;
        }
        Game.Backend.Teams.updateTeamMember(0, ninth.fighter_id);
        // Reads the team again after the change, so the log shows what the team now holds in its
        // first place.
        Log("Fighter 0 :  " + GameJson.Write(Game.Backend.Teams.getCurrentTeam()?.fighters[0]));
    }

    void DeleteSettings() => Game.Popups.OpenConfirmPopup("Saved settings",
        "Do you want to delete all that the game remembers on this computer? Volume, speed and test fighters go. Your account and its progress stay.", () =>
        {
            // Runs only once the question is confirmed. The sandbox keeps its fighters in the same
            // settings, so its list and its places go too.
            Game.Settings.DeleteAll();
            Log("All saved settings are deleted.");
        }, yes: "DELETE", role: ButtonRole.Danger);

    /// <summary>Adds a line on top.</summary>
    void Log(string line) => _log.Text = $"{TextMarkup.Plain(line)}\n\n{_log.Text}";
}
