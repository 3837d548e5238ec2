/*
 * Plays through the behaviour of windows, tooltips, messages, input widgets and scene changes in a
 * running game. Most tests hand a script to the shared fixture, which starts it in the Login
 * scene; the script then moves the pointer, presses keys and lets time pass through the player,
 * and checks what the game shows. Some replace the screen with a few widgets of their own to have
 * known positions. The tests of settings and of the order of scenes build their own objects
 * instead.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenes;
using Dorvane.Engine;
using Dorvane.Engine.Input;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Engine;

/// <summary>
/// Tests of one xUnit collection share the fixture and don't run at the same time, so they can take
/// turns with one game and with Myra's static settings.
/// </summary>
[Collection(ScreenCollection.Name)]
public sealed class ScreenTests(ScreenFixture screen)
{
    [Fact]
    public void Escape_and_a_click_beside_it_close_the_window_on_top() => screen.Play(player =>
    {
        player.WaitFor(() => player.Sees("PLAY"));
        var (game, closed) = (player.Game, new List<string>());
        // Each window opens on top of the one before, so they must close in the order third,
        // second, first. The first refuses clicks beside it, but Escape closes it all the same.
        foreach (var name in (string[])["first", "second", "third"])
            game.Screen.Open(game.Ui.Window(name, 400), closesOutside: name != "first", onClosed: () => closed.Add(name));
        player.Press(Keys.Escape);
        Assert.Equal(["third"], closed);
        player.Click(new Point(20, 20));
        player.Click(new Point(20, 20));
        // The first window stays open, because it needs an answer.
        Assert.Equal(["third", "second"], closed);
        player.Press(Keys.Escape);
        Assert.Equal(["third", "second", "first"], closed);
        Assert.False(game.Screen.HasPopup);
    }, scene: "Login");

    /// <summary>Players who click quickly through the pages of a large window may not notice that it is over.</summary>
    [Fact]
    public void A_quick_click_after_a_window_that_hid_everything_presses_nothing_behind_it() => screen.Play(player =>
    {
        var (game, bought) = (player.Game, 0);
        game.Screen.Show(new Panel().With(game.Ui.Button("BUY", () => bought++).At(900, 600)));
        game.Screen.Open(new Panel().Sized(Canvas.Width, Canvas.Height).With(game.Ui.Button("GO ON", () => game.Screen.CloseTop()).At(900, 500)), closesOutside: false);
        player.Wait(.5f);
        // The place of BUY is noted while the large window still covers it, so that the next
        // clicks can go to that point straight after the window has closed.
        var buy = player.MiddleOf("BUY");
        player.Click("GO ON");
        // The window is already gone after 0.4 seconds, but a click behind it must not count yet.
        // After another 0.4 seconds the same click has to buy, so the pause must end in between.
        player.Wait(.4f);
        player.Click(buy);
        Assert.Equal((false, 0), (game.Screen.HasPopup, bought));
        player.Wait(.4f);
        player.Click(buy);
        Assert.Equal(1, bought);
    }, scene: "Login");

    [Fact]
    public void Escape_does_nothing_during_a_request() => screen.Play(player =>
    {
        var screen = player.Game.Screen;
        // Waits until the scene itself is no longer waiting, so that the wait begun below is the
        // one that holds Escape back.
        player.WaitFor(() => player.Sees("PLAY") && !screen.IsWaiting);
        screen.Open(player.Game.Ui.Window("question", 400));
        screen.BeginWait();
        player.Press(Keys.Escape);
        Assert.True(screen.HasPopup);
        // The window wasn't closed later by the first Escape either: it takes a new key press
        // after the wait has ended.
        screen.EndWait();
        player.Press(Keys.Escape);
        Assert.False(screen.HasPopup);
    }, scene: "Login");

    [Fact]
    public void Enter_confirms_a_window_unless_it_is_dangerous() => screen.Play(player =>
    {
        var (popups, done) = (player.Game.Popups, new List<string>());
        // "Delete" lies below "Go on". The first Enter confirms the upper window, the second
        // reaches the dangerous one and must leave it open.
        popups.OpenConfirmPopup("Delete", "", () => done.Add("delete"), role: ButtonRole.Danger);
        popups.OpenConfirmPopup("Go on", "", () => done.Add("go on"));
        player.Press(Keys.Enter);
        player.Press(Keys.Enter);
        Assert.Equal(["go on"], done);
        Assert.True(player.Sees("Delete"));
    }, scene: "Login");

    [Fact]
    public void A_window_that_opens_under_the_pointer_shows_no_tooltip() => screen.Play(player =>
    {
        // The delay is a static setting of Myra that outlives this test, so its value is
        // remembered here and put back below. With a delay of zero the tests needn't wait for
        // tooltips.
        var (game, delay) = (player.Game, MyraEnvironment.TooltipDelayInMs);
        var picture = new Panel { Id = "picture", Tooltip = "A picture." }.Sized(600, 400);
        // Puts the pointer where the picture is going to open. The tooltip must not appear until
        // the pointer itself has moved over the picture.
        player.Click(new Point(900, 500));
        MyraEnvironment.TooltipDelayInMs = 0;
        game.Screen.Open(picture);
        // Turning the wheel by zero scrolls nothing, so the pointer stays at rest before the
        // tooltip is checked.
        player.Turn(0);
        Assert.False(HasHint());
        player.PointAt("picture");
        player.Turn(0);
        Assert.True(HasHint());
        MyraEnvironment.TooltipDelayInMs = delay;

        // No tooltip and a tooltip without children both count as no hint.
        bool HasHint() => game.Screen.Root.Desktop.Tooltip is { } hint && hint.GetChildren(false).Any();
    }, scene: "Login");

    [Fact]
    public void A_tooltip_at_the_bottom_of_the_screen_does_not_cover_its_widget() => screen.Play(player =>
    {
        var (game, delay) = (player.Game, MyraEnvironment.TooltipDelayInMs);
        // With 10 left below the panel there is no room for a tooltip under it, so it has to go
        // above.
        var foot = new Panel { Id = "foot", Tooltip = "A button." }.Sized(200, 80).At(400, 0).FromBottom(10);
        game.Screen.Show(new Panel().With(foot));
        MyraEnvironment.TooltipDelayInMs = 0;
        player.PointAt("foot");
        player.Turn(0);
        MyraEnvironment.TooltipDelayInMs = delay;
        // Positions grow downwards, so the tooltip is clear of the panel if its lower edge is at
        // or above the panel's upper edge.
        Assert.True(game.Screen.Root.Desktop.Tooltip.GetChildren(false).Single().Place().Bottom <= foot.Place().Top);
    }, scene: "Login");

    [Fact]
    public void A_tooltip_updates_its_text_and_closes_when_the_pointer_leaves() => screen.Play(player =>
    {
        var (game, delay) = (player.Game, MyraEnvironment.TooltipDelayInMs);
        Panel left = new Panel { Id = "left", Tooltip = "It is off." }.Sized(200, 80).At(100, 100), right = new Panel { Id = "right" }.Sized(200, 80).At(900, 100);
        game.Screen.Show(new Panel().With(left, right));
        MyraEnvironment.TooltipDelayInMs = 0;
        player.PointAt("left");
        player.Turn(0);
        Assert.Equal("It is off.", Hint(game));
        // The text changes while the pointer rests on the panel, so the open tooltip has to
        // follow. Hint reads the text as shown, without the colour tag.
        left.Tooltip = "It is <color=good>on</color>.";
        player.Turn(0);
        Assert.Equal("It is on.", Hint(game));
        player.PointAt("right");
        player.Turn(0);
        Assert.Null(Hint(game));
        player.PointAt("left");
        player.Turn(0);
        Assert.Equal("It is on.", Hint(game));
        // Hiding the panel under a resting pointer must close the tooltip just as leaving it does.
        left.Visible = false;
        player.Turn(0);
        MyraEnvironment.TooltipDelayInMs = delay;
        Assert.Null(Hint(game));
    }, scene: "Login");

    [Fact]
    public void The_name_of_an_effect_in_a_text_explains_it() => screen.Play(player =>
    {
        var (game, delay) = (player.Game, MyraEnvironment.TooltipDelayInMs);
        var text = game.Ui.Text("They get " + SkillWords.ShowBuffs("[Blinded]"), TextStyles.Body).At(100, 100);
        game.Screen.Show(new Panel().With(text));
        MyraEnvironment.TooltipDelayInMs = 0;
        player.Wait(.1f);
        // The name stands at the end.
        var name = new Point(100 + text.Measure(Canvas.Bounds.Size).X - 20, 120);
        // The point lies 20 before the measured end of the text, within the last letters of the
        // name. The pointer arrives there with a short move of 9.
        player.PointAt(name - new Point(9, 0));
        player.PointAt(name);
        player.Turn(0);
        Assert.StartsWith("Blinded", Hint(game), StringComparison.Ordinal);
        // This point is over "They get" in the same widget. The explanation belongs to the name
        // and not to the whole text.
        player.PointAt(new Point(110, 120));
        player.Turn(0);
        MyraEnvironment.TooltipDelayInMs = delay;
        Assert.Null(Hint(game));
    }, scene: "Login");

    /// <summary>The text of the open tooltip.</summary>
    static string? Hint(GameHost game)
    {
        return Find(game.Screen.Root.Desktop.Tooltip);

        // Searches depth first and returns the first text it meets. The result is null if there is
        // no tooltip or no text in it, which the tests take as closed.
        static string? Find(Widget? widget) => widget is null ? null : widget is TextView view ? view.Text : widget.GetChildren(false).Select(Find).FirstOrDefault(static text => text is not null);
    }

    [Fact]
    public void A_message_stays_until_it_can_have_been_read_and_goes_with_its_scene() => screen.Play(player =>
    {
        var game = player.Game;
        // The short message is still there after 2.5 seconds and gone after 3.5, when the long one
        // below is still shown: the time grows with the text.
        game.Screen.Toast("Short");
        player.Wait(2.5f);
        Assert.True(player.Sees("Short"));
        player.Wait(1);
        Assert.False(player.Sees("Short"));

        const string Long = "Somebody needs more than three seconds for a message of so many words";
        game.Screen.Toast(Long);
        player.Wait(3.5f);
        Assert.True(player.Sees(Long));
        player.Picture("message");
        player.Click(new Point(20, 20));
        player.Wait(1);
        Assert.False(player.Sees(Long));

        // A message that says why the player has left is still there on the next screen.
        foreach (var isReason in (bool[])[false, true])
        {
            // Both rounds change the screen while it is covered, and differ only in when the
            // message comes. One from before the cover belongs to the old screen and goes with it;
            // one that comes under the cover is the reason for the change and stays.
            if (!isReason) game.Screen.Toast(Long);
            player.Wait(.1f);
            game.Screen.IsCovered = true;
            player.Wait(.1f);
            if (isReason) game.Screen.Toast(Long);
            game.Screen.Show(new Panel());
            game.Screen.IsCovered = false;
            Assert.Equal(isReason, player.Sees(Long));
        }
    }, scene: "Login");

    [Fact]
    public void The_wheel_moves_a_long_list() => screen.Play(player =>
    {
        var ui = player.Game.Ui;
        // Forty rows don't fit into a height of 300, so there is something to scroll.
        var rows = new VerticalStackPanel().With([.. Enumerable.Range(1, 40).Select(row => ui.Text($"row {row}", TextStyles.Body))]);
        var list = ui.Scroll(rows, 400, 300);
        player.Game.Screen.Open(list);
        player.PointAt("row 3");
        ((ScriptedInput)player.Game.Input.Source).Turn(-120);
        // Pointing at the row again lets the game take in the turned wheel before the offset is
        // checked.
        player.PointAt("row 3");
        Assert.True(list.Offset > 0);
    }, scene: "Login");

    [Fact]
    public void A_long_drop_down_at_the_foot_of_the_screen_offers_its_last_option() => screen.Play(player =>
    {
        var chosen = -1;
        // Options are counted from zero: 9 selects "row 10" at first, and "row 20" is reported as
        // 19.
        var list = player.Game.Ui.DropDown([.. Enumerable.Range(1, 20).Select(row => $"row {row}")], 9, index => chosen = index);
        player.Game.Screen.Show(new Panel().With(list.At(100, 0).FromBottom()));
        player.Click("row 10");
        player.PointAt("row 10");
        // Turns far beyond the length of the list, so that it stops at its end with the last
        // option in reach.
        player.Turn(-2000);
        player.Click("row 20");
        Assert.Equal(19, chosen);
        // The closed list shows just the chosen option. If "row 19" could still be seen, the list
        // would have stayed open.
        Assert.True(player.Sees("row 20") && !player.Sees("row 19"));
    }, scene: "Login");

    [Fact]
    public void Releasing_a_slider_over_a_switch_does_not_toggle_it() => screen.Play(player =>
    {
        var (ui, mouse) = (player.Game.Ui, (ScriptedInput)player.Game.Input.Source);
        var music = ui.Toggle("Music", true, _ => { });
        var volume = ui.Slider(.5f, _ => { });
        volume.Id = "Volume";
        player.Game.Screen.Open(new HorizontalStackPanel { Spacing = 20 }.With(music, volume));
        // The button goes down on the slider and up over the switch, with a pointer move after
        // each change so that the game notices it. The switch stands to the left, so the drag ends
        // at the slider's lowest value, 0.
        player.PointAt("Volume");
        mouse.Press();
        player.PointAt("Volume");
        player.PointAt("Music");
        mouse.Release();
        player.PointAt("Music");
        Assert.Equal((0, true), (volume.Value, music.IsOn));
        // A complete click on the switch still works, so the drag has left nothing pressed.
        player.Click("Music");
        Assert.False(music.IsOn);
    }, scene: "Login");

    [Fact]
    public void Two_quick_clicks_are_a_double_click() => screen.Play(player =>
    {
        var count = 0;
        var button = player.Game.Ui.Button("TWICE", () => { });
        button.TouchDoubleClick += (_, _) => count++;
        player.Game.Screen.Open(button);
        // The first click alone must not count as a double click.
        player.Click("TWICE");
        Assert.Equal(0, count);
        player.Click("TWICE");
        Assert.Equal(1, count);
    }, scene: "Login");

    [Fact]
    public void A_text_field_accepts_only_what_its_filter_allows() => screen.Play(player =>
    {
        var field = player.Game.Ui.Field("", 400, accepts: char.IsDigit, longest: 4);
        player.Game.Screen.Open(field);
        field.SetKeyboardFocus();
        // The letters, the space and the emoji, which consists of two chars, are rejected. Of the
        // digits 1 to 7 the first four fit.
        player.Type("a1🙂b2 34567");
        Assert.Equal("1234", field.Text);

        // Undoing, and pasting more than fits, don't bypass the filter.
        var keyboard = (ScriptedInput)player.Game.Input.Source;
        keyboard.Press(Keys.LeftControl);
        // With Control held down, these keys undo, select everything, copy, go to the end and
        // paste.
        foreach (var key in (Keys[])[Keys.Z, Keys.A, Keys.C, Keys.End, Keys.V]) player.Press(key);
        keyboard.Release(Keys.LeftControl);
        // Removing the last digit makes room for exactly one more, so the 5 shows that the field
        // was at its limit of four and still accepts input.
        player.Press(Keys.Back);
        player.Type("5");
        Assert.Equal("1235", field.Text);
    }, scene: "Login");

    [Fact]
    public void The_later_of_two_scene_changes_wins() => screen.Play(player =>
    {
        var scenes = new HashSet<string>();
        // Waits until the scene is fully visible, so that the first change starts from a finished
        // one.
        player.WaitFor(() => player.Game.Scenes.Darkness == 0);
        player.Game.Scenes.Load("Landing", fades: true);
        player.Wait(.1f);
        player.Game.Scenes.Load("Login", fades: true);
        player.WaitFor(() =>
        {
            // The condition is evaluated again and again while the change runs, so it also
            // collects scenes that are open just briefly. "Landing" must not be among them.
            scenes.Add(player.Game.Scenes.CurrentName);
            return !player.Game.Scenes.IsChanging;
        });
        Assert.Equal(["Login"], scenes);
    }, scene: "Login");

    [Fact]
    public void A_scene_ends_before_the_next_one_starts() => screen.Play(player =>
    {
        var story = new List<string>();
        var scenes = new[] { "old", "new" }.ToDictionary(name => name, name => (Func<GameHost, Scene>)(game => new Witness(game, name, story)));
        // A second game on the same device knows only the two witnesses, so no real scene adds to
        // the story.
        using var game = new GameHost(player.Game.Device, new ScriptedInput(), null, player.Game.Options, scenes);
        game.Scenes.Load("old");
        game.Update(.1f);
        Assert.Equal(["old prepares", "old starts"], story);
        story.Clear();

        game.Scenes.Load("new", fades: true);
        // Ten steps make one second, in which the fade out and in must both be over.
        for (var i = 0; i < 10; i++) game.Update(.1f);
        // The new scene prepares while the old one is still open, but starts after the old one has
        // ended.
        Assert.Equal(["new prepares", "old ends", "new starts"], story);
        Assert.Equal(0, game.Scenes.Darkness);
    }, scene: "Login");

    [Fact]
    public void The_way_back_leads_where_the_player_came_from() => screen.Play(player =>
    {
        // Holds the history itself, from the oldest scene to the current one, so that each step
        // below sees what the previous step left. It is empty at first, and going back then leaves
        // it empty.
        var (changer, way) = (player.Game.SceneChanger, player.Game.Session.sceneHistory);
        Go(changer.PreviousScene);
        Go(() => changer.LoadSceneReplacement("Play"), "Play");
        // Nothing lies before "Play", so the way back leads to the lobby.
        Go(changer.PreviousScene, "Lobby");
        Go(() => changer.LoadScene("SelectStage"), "Lobby", "SelectStage");
        // Replacing a scene with itself must not enter it twice.
        Go(() => changer.LoadSceneReplacement("SelectStage"), "Lobby", "SelectStage");
        Go(() => changer.LoadSceneReplacement("Dungeon"), "Lobby", "Dungeon");
        Go(() => changer.LoadScene("TeamSetup"), "Lobby", "Dungeon", "TeamSetup");
        Go(changer.PreviousScene, "Lobby", "Dungeon");
        Go(() => changer.LoadScene("Gym"), "Lobby", "Dungeon", "Gym");
        Go(() => changer.LoadScene("SelectStage"), "Lobby", "Dungeon", "Gym", "SelectStage");
        // Opening the gym again moves it to the end of the way back, but keeps the team screen.
        Go(() => changer.LoadScene("TeamSetup"), "Lobby", "Dungeon", "Gym", "SelectStage", "TeamSetup");
        Go(() => changer.LoadScene("Gym"), "Lobby", "Dungeon", "SelectStage", "TeamSetup", "Gym");
        // The map is already on the way, so opening it goes back to it and drops the team screen
        // and the gym behind it.
        Go(() => changer.LoadScene("SelectStage"), "Lobby", "Dungeon", "SelectStage");
        // A fight that begins elsewhere ends on the map.
        Go(() => changer.LoadScene("TeamSetup"), "Lobby", "Dungeon", "SelectStage", "TeamSetup");
        Go(() => changer.LoadScene("StageDetails", over: "SelectStage"), "Lobby", "SelectStage", "StageDetails");
        // The entrance of a new fighter isn't shown again.
        Go(() => changer.LoadSceneReplacement("Gacha"), "Lobby", "SelectStage", "Gacha");
        // "Gacha" disappears from the way as soon as the next scene opens, so going back can't
        // reach it.
        Go(() => changer.LoadScene("Gym"), "Lobby", "SelectStage", "Gym");
        Go(changer.BackToLobby, "Lobby");

        void Go(Action move, params string[] expected)
        {
            move();
            Assert.Equal(expected, way);
        }
    }, scene: "Login");

    [Fact]
    public void The_way_back_leads_to_the_same_page_and_a_screen_opened_anew_to_its_first() => screen.Play(player =>
    {
        var changer = player.Game.SceneChanger;
        changer.LoadScene("Market");
        // The page belongs to the visit of the market in the history. Going back restores 3, while
        // a new visit from the lobby starts at 0.
        changer.Page = 3;
        changer.LoadScene("Recruit");
        Assert.Equal(0, changer.Page);
        changer.PreviousScene();
        Assert.Equal(3, changer.Page);
        changer.BackToLobby();
        changer.LoadScene("Market");
        Assert.Equal(0, changer.Page);
    }, scene: "Login");

    [Fact]
    public void Settings_are_saved_and_a_damaged_file_is_set_aside()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
        new SavedSettings(folder).SetFloat("volume", .25f);
        // A second object has nothing in memory, so the value must come from the file.
        Assert.Equal(.25f, new SavedSettings(folder).GetFloat("volume"));

        File.WriteAllText(Path.Combine(folder, "settings.json"), "{ torn");
        // Unreadable settings give the default passed in, here 1, and the damaged text is kept
        // under another name.
        Assert.Equal(1, new SavedSettings(folder).GetFloat("volume", 1));
        Assert.Equal("{ torn", File.ReadAllText(Path.Combine(folder, "settings.damaged.json")));

        // If the settings can't be written, they still apply until the game ends.
        Directory.CreateDirectory(Path.Combine(folder, "settings.json.new"));
        // A folder now occupies the name settings.json.new, which makes saving fail. The value
        // must still be there in memory.
        var settings = new SavedSettings(folder);
        settings.SetFloat("volume", .5f);
        Assert.Equal(.5f, settings.GetFloat("volume"));
        // This path leads through a file, so the folder can't be created. It is enough that
        // setting a value doesn't throw.
        new SavedSettings(Path.Combine(folder, "settings.damaged.json", "no folder")).SetFloat("volume", 1);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Writes down the calls it gets in the order they come. Its preparation is complete at once,
    /// so no loading time affects that order.
    /// </summary>
    sealed class Witness(GameHost game, string name, List<string> story) : Scene(game)
    {
        public override Task Prepare(IProgress<float> progress)
        {
            story.Add($"{name} prepares");
            return Task.CompletedTask;
        }

        public override void Start() => story.Add($"{name} starts");
        public override void End() => story.Add($"{name} ends");
    }
}
