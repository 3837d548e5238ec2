/*
 * Shows shared widgets, item windows and popups in a signed-in game and takes pictures of them,
 * without assertions. The one test runs through them in order: Show opens a panel around given
 * widgets, Take pictures a window that is already open, and Close clears the screen for the next.
 * Teams, fighters and the artifact come from the game's session and content, while the other texts
 * and amounts are set here.
 */
using Dorvane.Art;
using Dorvane.Art.Figures;
using Dorvane.Client.Tests.Engine;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using Myra;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Widgets;

/// <summary>Pictures of widgets that several screens share, such as items, prices, countdowns and players.</summary>
[Collection(ScreenCollection.Name)]
public sealed class SharedWidgetGallery(ScreenFixture screen)
{
    static readonly Action Nothing = static () => { };

    [Fact]
    public void Shared_widgets() => screen.Play(player =>
    {
        player.SignIn();
        var (game, ui) = (player.Game, player.Game.Ui);

        // The countdowns below are set from ServerClock.Now, so the clock has to be asked before
        // they are made.
        player.WaitFor(game.ServerClock.Ask());
        var drawing = game.Films.DrawFace(FigureLooks.ForFighter(5, 5), 128);
        player.WaitFor(drawing);
        // Result is read only after the wait. Reading it earlier would block the thread until the
        // drawing is done.
        var face = Convert.ToBase64String(drawing.Result.Png());

        var (level, full) = (new LevelBar(game, 380), new LevelBar(game, 380));
        level.Show(7, 320, 900);
        // Zero for both numbers is the edge case, a bar with no share to work out.
        full.Show(60, 0, 0);
        var hint = ui.Button("REST HERE", Nothing, ButtonRole.Quiet, 260);
        hint.Tooltip = "A stone that gives its wearer strength at the start of each round, as long as it fits the socket.";
        var slider = new AmountSlider(game, 120, _ => { }) { Most = 125 };
        // The rows mix plain and special cases. Frame 0 gets an empty picture and the others the
        // drawn face; division 16 gets null where the others get three times their number, such as
        // 21 for 7.
        Show("shared 1 widgets", new VerticalStackPanel { Spacing = 30 }.With(
            WidgetGallery.Row([.. Enumerable.Range(0, 5).Select(frame => new PlayerPicture(game, frame == 0 ? "" : face, frame, 150)),
                PlayerPicture.Own(game, 84), level, full]),
            WidgetGallery.Row([.. new[] { 1, 4, 7, 10, 13, 16, 17 }.Select(division => new RankBadge(game, division, division == 16 ? null : division * 3, 120))]),
            WidgetGallery.Row(new CostRow(game, Cost.Grit(game, 50), Cost.Qel(game, 250_000), Cost.Item(game, 148, 2), new("item/2", "Goldbar", 12, 10)), hint),
            WidgetGallery.Row(slider, new Countdown(game, game.ServerClock.Now.AddDays(2.3)), new Countdown(game, game.ServerClock.Now.AddHours(5.2)),
                new Countdown(game, game.ServerClock.Now.AddSeconds(95), style: TextStyles.Title))));
        // Shows tooltips without a delay.
        var delay = MyraEnvironment.TooltipDelayInMs;
        MyraEnvironment.TooltipDelayInMs = 0;
        player.PointAt("REST HERE");
        player.PointAt("REST HERE");
        player.Picture("shared 2 hint");
        Close();
        var corner = ui.Button("CORNER", Nothing).FromRight().FromBottom();
        corner.Tooltip = "What stands in a corner has its hint on the screen too.";
        // The button goes straight into the scene's root and not onto the screen's stack, so Close
        // doesn't take it away. It has to be removed by hand below.
        game.Scenes.Current!.Root.Widgets.Add(corner);
        player.Wait(.1f);
        player.PointAt("CORNER");
        player.PointAt("CORNER");
        player.Picture("shared 2 hint in a corner");
        // The delay is a static setting of Myra that outlives this test, so the old value is put
        // back for those that run after it.
        MyraEnvironment.TooltipDelayInMs = delay;
        game.Scenes.Current.Root.Widgets.Remove(corner);

        // The second team has two empty places between its fighters, to show how the stands treat
        // null. It needs at least two fighters in the session.
        foreach (var (name, team) in new[]
        {
            ("shared 3 team", game.Session.teams![0].fighters), ("shared 4 team with gaps", [game.Session.fighters![0], null, null, game.Session.fighters[1]]),
        })
            Show(name, new VerticalStackPanel { Spacing = 10 }.With(new TeamStands(game, team, 480, 268, Nothing), new TeamStands(game, team, 300, 208).Centered()));

        // One window carries much at once: a slider, a price and four buttons, of which UPGRADE is
        // barred and SELL asks a question first. None of them is pressed here, so their actions
        // can be empty.
        new ItemWindow(game, new Item
        {
            item_id = 2,
            item_name = "Goldbar",
            item_type = "Misc",
            description = "Every shop in the city takes it, and none asks where it comes from.",
            rarity = 4,
            amount = 12,
        })
            .With(new AmountSlider(game, 12, _ => { })).With(new CostRow(game, Cost.Grit(game, 900)))
            .Ask("USE", () => Task.CompletedTask, role: ButtonRole.Primary).Go("UPGRADE", Nothing, isPossible: false).Go("UNEQUIP", Nothing)
            .Ask("SELL", () => Task.CompletedTask, role: ButtonRole.Danger, question: "Price: 40").Open();
        Take("shared 5 item");
        // Takes the first artifact from the content, which therefore must not be empty.
        new ItemWindow(game, new Item { item_id = game.Content.Artifacts[0].id, item_type = "Artifact", rarity = 3 })
            .Ask("EQUIP", () => Task.CompletedTask, role: ButtonRole.Primary).Open();
        Take("shared 5 artifact");
        new ItemWindow(game, "item/148", "Skip pass", "Skips a stage that holds no secrets any more.").With(ui.Price("currency/1", 150, true))
            .Ask("BUY", () => Task.CompletedTask, role: ButtonRole.Primary).Open();
        Take("shared 6 goods");

        game.Popups.OpenConfirmPopup("Run out of Energy",
            "You have run out of Energy. You can still play but rewards will be unclaimed.\nAre you sure to continue matching??", "silence", Nothing);
        Take("popup question for a day");
        game.Popups.OpenInputPopup("Custom Match", "Enter Attacker E-mail", "Enter Defender E-mail", (_, _) => { });
        Take("popup two fields");
        game.Popups.CopyText("a code");
        Take("popup copied");

        void Show(string name, Widget page)
        {
            game.Screen.Open(ui.Panel(ui.Frames.Window, 40).With(page), closesOutside: false);
            player.Picture(name, after: 1);
            // Only the team pages are closed at once. "shared 1 widgets" stays open, because the
            // hint is pictured on its button next, and the test closes it afterwards.
            if (name.Contains("team")) Close();
        }

        void Take(string name)
        {
            player.Picture(name, after: .7f);
            Close();
        }

        void Close()
        {
            // CloseTop takes away one layer at a time and returns false when none is left, so
            // windows that lie on top of each other all go.
            while (game.Screen.CloseTop()) { }
        }
    });
}
