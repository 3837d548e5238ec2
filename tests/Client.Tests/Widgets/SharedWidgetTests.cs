/*
 * Exercises the widgets that several screens share, each in a panel opened over the login scene.
 * Play waits for the PLAY button before it runs a test's body, and Show opens the widget under
 * test and lets half a second pass. From there the tests act as a player would, with clicks,
 * typing and waiting, and compare the texts on the screen, the widget's state and the counters
 * raised by its callbacks.
 */
using System.Globalization;
using Dorvane.Art;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Input;
using Dorvane.Engine.Widgets;
using DV;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Widgets;

/// <summary>
/// xUnit runs the tests of one collection one after another, so no two of them drive the screen at
/// once.
/// </summary>
[Collection(ScreenCollection.Name)]
public sealed class SharedWidgetTests(ScreenFixture screen)
{
    [Fact]
    public void Holding_a_button_does_not_click_it() => Play(player =>
    {
        // Both counts add up over the whole test. A click gives (1, 0) and the second after it
        // adds no hold, a hold of one second gives (1, 1), and the next click gives (2, 1), so a
        // hold doesn't swallow the click that follows it.
        var (clicks, holds) = (0, 0);
        Show(player, player.Game.Ui.Held(player.Game.Ui.Button("TILE", () => clicks++, width: 300), () => holds++));
        player.Click("TILE");
        player.Wait(1);
        Assert.Equal((1, 0), (clicks, holds));
        player.Hold("TILE", 1);
        Assert.Equal((1, 1), (clicks, holds));
        player.Click("TILE");
        Assert.Equal((2, 1), (clicks, holds));

        // Moving away before releasing the button cancels the click.
        var mouse = (ScriptedInput)player.Game.Input.Source;
        player.PointAt("TILE");
        // Pressing and releasing are separate steps here, so that the pointer can go from TILE to
        // PLAY in between. The second spent over PLAY is as long as the hold above, yet neither
        // count may change.
        mouse.Press();
        player.PointAt("TILE");
        player.PointAt("PLAY");
        player.Wait(1);
        mouse.Release();
        player.PointAt("PLAY");
        Assert.Equal((2, 1), (clicks, holds));
    });

    [Fact]
    public void Balances_follow_the_wallet_although_nobody_tells_them() => Play(player =>
    {
        // The bar gets this wallet once, and afterwards only qel changes. Neither a new wallet nor
        // an event announces 700 or 450, so the bar has to read the balance again by itself.
        var wallet = player.Game.Session.wallet = new() { qel = 500 };
        Show(player, new UserStatusBar(player.Game));
        foreach (var owned in (int[])[700, 450])
        {
            wallet.qel = owned;
            player.Look();
            Assert.Contains($"{owned}", player.Texts);
        }
    });

    [Fact]
    public void Each_volume_has_its_own_slider_and_switch() => Play(player =>
    {
        // Three different values make a mix-up visible: a slider tied to the wrong volume would
        // fail the comparison before or after the step of .5, which turns .2 into .7.
        var sound = player.Game.Sound;
        (sound.GlobalVolume, sound.BGMVolume, sound.SFXVolume) = (.2f, .3f, .4f);
        Show(player, new VerticalStackPanel { Spacing = 20 }.With([.. VolumeRows.Create(player.Game.Ui, sound, 900)]));
        var sliders = player.Widgets().OfType<HorizontalSlider>().ToList();
        Assert.Equal([.2f, .3f, .4f], sliders.Select(static slider => slider.Value));
        foreach (var slider in sliders) slider.Value += .5f;
        Assert.Equal((.7f, .8f, .9f), (sound.GlobalVolume, sound.BGMVolume, sound.SFXVolume));
        // A click on a label toggles one mute: Music gives (true, false), then Sounds and Music
        // again give (false, true).
        player.Click("Music");
        Assert.Equal((true, false), (sound.IsBGMMuted, sound.IsSFXMuted));
        player.Click("Sounds");
        player.Click("Music");
        Assert.Equal((false, true), (sound.IsBGMMuted, sound.IsSFXMuted));
    });

    [Fact]
    public void A_countdown_uses_the_time_of_the_server_and_ends_once() => Play(player =>
    {
        var game = player.Game;
        // The server's answer corrects a clock that has run ahead.
        player.Wait(3600);
        player.WaitFor(game.ServerClock.Ask());
        // Without the correction the clock would be about 60 minutes ahead, far outside these 5.
        Assert.True(Math.Abs((game.ServerClock.Now - DateTime.UtcNow).TotalMinutes) < 5);

        var ends = 0;
        // 3700 seconds are 1:01:40, so the text starts with 1:01: for the first 40 seconds,
        // however long opening the panel takes.
        Show(player, new Countdown(game, game.ServerClock.Now.AddSeconds(3700), () => ends++) { Id = "time" });
        player.PointAt("time");
        Assert.True(player.Sees("1:01:") && ends == 0);
        // 50 seconds more than the countdown lasts. Pointing at it twice afterwards gives it
        // another chance to report its end, but the count must stay at 1.
        player.Wait(3750);
        player.PointAt("time");
        player.PointAt("time");
        Assert.True(player.Sees("0:00") && ends == 1);
    });

    [Fact]
    public void A_week_ends_when_monday_begins() => Play(player =>
    {
        var game = player.Game;
        // Seven steps of 24 hours cover each weekday, whichever day the test runs on. The range
        // includes both 0 and 7, because a week that has just begun ends a full seven days later.
        for (var day = 0; day < 7; day++, game.Clock.Advance(24 * 60 * 60))
        {
            var (now, end) = (game.ServerClock.Now, game.ServerClock.NextMonday);
            Assert.Equal((DayOfWeek.Monday, TimeSpan.Zero), (end.DayOfWeek, end.TimeOfDay));
            Assert.InRange((end - now).TotalDays, 0, 7);
        }
    });

    [Fact]
    public void The_amount_slider_stays_within_its_limits() => Play(player =>
    {
        var told = new List<int>();
        // The slider starts at its lower limit of 5, so More, More and Less report 6, 7 and 6.
        var slider = new AmountSlider(player.Game, 40, told.Add, least: 5);
        Show(player, slider);
        player.Click("More");
        player.Click("More");
        player.Click("Less");
        Assert.Equal([6, 7, 6], told);
        player.Click("Amount");
        player.Erase();
        player.Type("25");
        Assert.Equal(25, slider.Amount);
        // The 0 is appended to the 25 and makes 250, which is cut to the limit of 40. Lowering
        // Most afterwards pulls the amount down to 12 without any input.
        player.Type("0");
        Assert.Equal(40, slider.Amount);
        slider.Most = 12;
        Assert.Equal(12, slider.Amount);
    });

    [Fact]
    public void The_window_of_an_item_stays_open_until_the_server_accepts() => Play(player =>
    {
        var (isAllowed, isDone) = (false, false);
        // The request yields first, so its outcome arrives after the click has been handled. A
        // refusal shows the message of the exception and leaves the window open for another try;
        // only success calls the second callback and closes it.
        new ItemWindow(player.Game, "item/2", "Goldbar", "It shines.").Ask("SELL", async () =>
        {
            await Task.Yield();
            if (!isAllowed) throw new RequestFailedException(409, "Somebody put it on");
        }, () => isDone = true, question: "Price: 40").Open();
        Sell();
        player.WaitFor(() => player.Sees("Somebody put it on"));
        Assert.True(player.Sees("It shines.") && !isDone);
        isAllowed = true;
        Sell();
        player.WaitFor(() => isDone);
        Assert.False(player.Sees("It shines."));

        // The question puts a confirmation between the button and the request, hence two clicks.
        void Sell()
        {
            player.Click("SELL");
            player.Click("Confirm");
        }
    });

    [Fact]
    public void A_question_with_a_key_is_asked_once_a_day_whatever_the_answer() => Play(player =>
    {
        const string key = "question";
        var (popups, yes) = (player.Game.Popups, 0);
        Ask();
        player.Picture("question once a day", after: 1);
        player.Click("NO");
        Assert.Equal(0, yes);
        // The first question was answered with NO, and that alone starts the day's pause: this
        // call doesn't ask again but runs the action at once, which raises yes to 1.
        Ask();
        Assert.Equal(1, yes);
        // The stored time is 23.9 hours old (not due), 24.1 hours old (due) or 50 hours in the
        // future, which counts as due, so a clock that was once wrong can't silence the question.
        // The margin of 0.1 hours is far larger than the fractions of a second that the format
        // drops.
        foreach (var (hours, isDue) in new[] { (23.9, false), (24.1, true), (-50, true) })
        {
            player.Game.Settings.SetString(key, DateTime.Now.AddHours(-hours).ToString("s", CultureInfo.InvariantCulture));
            Assert.Equal(isDue, popups.CheckShowAgainTime(key));
        }

        void Ask() => popups.OpenConfirmPopup("Run out of Energy", "", key, () => yes++);
    });

    [Fact]
    public void Players_with_an_invalid_picture_get_the_default_face() => Play(player =>
    {
        var game = player.Game;
        using var poster = Bitmaps.Create(4000, 4000);
        // Each entry fails at another step: nothing sent, text that isn't Base64, Base64 that
        // holds no image, a very long string, and a real PNG of 4000 by 4000 pixels.
        string?[] pictures = [null, "", "no picture", Convert.ToBase64String("text"u8), new('A', 1 << 20), Convert.ToBase64String(poster.Png())];
        List<PlayerPicture> players = [.. pictures.Select(picture => new PlayerPicture(game, picture, 99, 100))];
        Show(player, new HorizontalStackPanel().With([.. players]));
        player.Look();
        // Waits until new pictures have faded in.
        player.Wait(1);
        player.Look();
        // Players without a valid picture get the same face as those who have sent none.
        Assert.Single(players.Select(one => player.PixelsOf(one)[50 * 100 + 50]).Distinct());
    });

    void Play(Action<GamePlayer> play) => screen.Play(player =>
    {
        player.WaitFor(() => player.Sees("PLAY"));
        play(player);
    }, scene: "Login");

    /// <summary>
    /// The panel must not close when a test uses the pointer outside it, as the one that releases
    /// over PLAY does.
    /// </summary>
    static void Show(GamePlayer player, Widget widget)
    {
        player.Game.Screen.Open(player.Game.Ui.Panel().With(widget), closesOutside: false);
        player.Wait(.5f);
    }
}
