/*
 * Lays out the arena screen: the team with the doors to other screens, and a panel at the right
 * with the player's standing and the match button. Build puts the parts together, and they read
 * Status while they are made, so it must be filled before. BuildStanding also sets the fields that
 * later calls need: ShowHours writes into _openTimes, and OfferMatch points to _quickMatch. Build
 * therefore has to run before either of them.
 */
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Arena;

public sealed partial class ArenaController_Revamp
{
    /// <summary>
    /// Inside is what the padding of 40 on both sides leaves of the panel's width: 640 - 80 = 560.
    /// The rows and buttons are sized by it, so another padding in BuildStanding needs a change
    /// here too.
    /// </summary>
    const int FighterHeight = 590, FighterStep = 276, PanelWidth = 640, Inside = PanelWidth - 80;

    /// <summary>The camera's position at which the arena's name hangs above the team.</summary>
    const float UnderTheSign = 4.6f;

    /// <summary>The seconds until Enter starts a search, because it may still be meant for the screen before.</summary>
    const float FirstLook = 1.5f;

    TextView _openTimes = null!;
    Button _quickMatch = null!;
    /// <summary>
    /// Starts outside the range of 0 to 119 that ShowHours computes, so that its first call writes
    /// the text.
    /// </summary>
    int _shownMinute = -1;

    /// <summary>
    /// The top of the team is computed from its lower edge, 866 - 590 = 276, so another
    /// FighterHeight moves the heads and leaves the feet at 866.
    /// </summary>
    void Build()
    {
        var ui = Game.Ui;
        Backdrop.Camera.Look(UnderTheSign, zoom: 1, speed: 5, BattleCamera.Floor);
        Backdrop.Camera.Update(10);
        Root.With(
            ui.HeadingSign(GoBack, BuildSeason(), ui.Text("Arena", TextStyles.Title)),
            new TeamStands(Game, Team, FighterHeight, FighterStep, ClickAttackerSetupTeam).At(60, 866 - FighterHeight),
            BuildDoors(),
            BuildStanding(),
            new UserStatusBar(Game));
    }

    HorizontalStackPanel BuildSeason() => new HorizontalStackPanel { Spacing = 18, Tooltip = "No time limit: you keep your rank and all that you win" }.With(
        Game.Ui.Text("Arena Season 0", TextStyles.Small), Game.Ui.Text("-D -Hr Left", TextStyles.Small));

    /// <summary>The buttons below the team, which lead to other screens.</summary>
    HorizontalStackPanel BuildDoors() => new HorizontalStackPanel { Spacing = 28 }.At(74, 0).FromBottom(26).With(
        Door("EDIT TEAM", "ui/team", ClickAttackerSetupTeam), Door("BATTLE LOG", "ui/quest", () => OnChangeSceneToArenaLog(1)),
        Door("RANKING", "ui/trophy", () => OnChangeSceneToArenaLog(0)), Door("ARENA SHOP", "ui/shop", ClickMarket));

    Button Door(string name, string icon, Action open)
    {
        var ui = Game.Ui;
        var door = ui.Button(new HorizontalStackPanel { Spacing = 12 }
            .With(ui.IconImage(icon, 40).Middle(), ui.Text(name, TextStyles.SmallButton).Middle()), open, ButtonRole.Quiet).Sized(248, 76);
        door.Id = name;
        return door;
    }

    Panel BuildStanding()
    {
        var (ui, pvp) = (Game.Ui, Status.pvp);
        var rows = new VerticalStackPanel { Spacing = 16, Width = Inside }.With(
            new RankBadge(Game, pvp.pvp_division, pvp.pvp_score, 160)
            {
                Tooltip = pvp.pvp_division < MasterRankData.rankLevel.Count
                    ? "Each victory earns a star. With three stars, the next victory moves you up a division." : "This is the highest division.",
            }.Centered(),
            new HorizontalStackPanel { Spacing = 8 }.With(
                Fact("PLACE", $"{pvp.pvp_rank}", "Your rank among all arena players"),
                Fact("POINTS", $"{pvp.pvp_score:N0}", "3 for a victory. Points decide your rank and division"),
                Fact("TOKENS", $"{pvp.pvp_token:N0}", "Earned with victories, spent in the arena shop")),
            ui.Text(ArenaOutlook.Tell(Game), TextStyles.Small).Centered(),
            new ShieldBar(ui, Inside) { Standing = pvp },
            _quickMatch = QuickMatchButton(),
            new Panel { Width = Inside }.With(_openTimes = ui.Text("", TextStyles.Small), BuildPaidFights().FromRight()));
        if (Settings.IS_CUSTOM_PVP_ON) rows.Widgets.Add(BuildRooms());
        if (WebPage.Find(Settings.ELIXIR_TOURNAMENT_URL) is { } page)
            rows.Widgets.Add(ui.Button("TOURNAMENT", () => Game.Popups.OpenPage(page), ButtonRole.Quiet, Inside, 68));
        // The action looks at _match when the time is up and not when the delay is set, so a match
        // that has come up in the meantime keeps the button from being offered.
        Clock.After(_quickMatch, FirstLook, () =>
        {
            if (_match is null) OfferMatch();
        });
        return ui.Panel(ui.Frames.Window, 40).At(0, 112).FromRight(28).With(rows);
    }

    void OfferMatch() => Game.Screen.NextStep = _quickMatch;

    /// <summary>The number of fights that still bring rewards today.</summary>
    TextView BuildPaidFights()
    {
        var left = Game.Ui.Text($"Fights with rewards left today:  <color=white>{Status.pvp.pvp_energy}", TextStyles.Small);
        left.Tooltip = UserStatusBar.PaidFights;
        return left;
    }

    Button QuickMatchButton()
    {
        var ui = Game.Ui;
        var face = new HorizontalStackPanel { Spacing = 26 }
            .With(ui.Text("QUICK MATCH", TextStyles.BigButton), ui.Price("energy", UserStatus.EnergyOfBattle, Status.current_energy >= UserStatus.EnergyOfBattle));
        var button = ui.Button(face, ClickQuickMatch, ButtonRole.Primary).Sized(Inside, 132);
        (button.Id, button.Tooltip) = ("QUICK MATCH", "Beat another player's team to win points, tokens and money. If nobody is online, you'll face bots of your rank");
        return button;
    }

    HorizontalStackPanel BuildRooms()
    {
        var isHost = Status.is_tournament_admin;
        // A host gets two buttons side by side: (560 - 14) / 2 = 273 each, which fill the row
        // together with the gap of 14. Others get one button of the full width.
        var width = isHost ? (Inside - 14) / 2 : Inside;
        var join = Game.Ui.Button("JOIN ROOM", _rooms.ClickJoinRoom, ButtonRole.Quiet, width);
        join.Tooltip = "Fight a friend: enter the code of an open room.";
        var rooms = new HorizontalStackPanel { Spacing = 14 }.With(join);
        if (!isHost) return rooms;
        var host = Game.Ui.Button("OPEN A ROOM", _rooms.ClickCreateRoom, ButtonRole.Quiet, width);
        host.Tooltip = "Two players fight in it while you watch.";
        rooms.Widgets.Add(host);
        return rooms;
    }

    /// <summary>
    /// Three of these share a row. The 16 stands for its two gaps of 8, and (560 - 16) / 3 gives
    /// 181 in whole numbers, so the row is 559 wide and fits.
    /// </summary>
    VerticalStackPanel Fact(string name, string value, string about) => new VerticalStackPanel { Width = (Inside - 16) / 3, Tooltip = about }.With(
        Game.Ui.Text(name, TextStyles.Small).Centered(), Game.Ui.Text(value, TextStyles.Number with { Size = 38 }).Centered());

    /// <summary>Shows whether the arena is open by the server's clock, with its hours in the player's time zone.</summary>
    void ShowHours()
    {
        var now = Game.ServerClock.Now;
        var connected = Relay.isWSConnected();
        // One number holds both the minute and the connection: 0 to 59 when connected, 60 to 119
        // when not. If the connection is lost at five past, 5 becomes 65, so the next call changes
        // the text without waiting for a new minute. While the number stays the same, the text
        // isn't built again.
        var shown = connected ? now.Minute : 60 + now.Minute;
        if (shown == _shownMinute) return;
        _shownMinute = shown;
        _openTimes.Text = !connected ? "Connecting to the arena…"
            : _hours.CompareArenaTime(now) ? $"<color=good>Open</color>  {InLocalTime(Settings.PVP_START_TIME, Settings.PVP_END_TIME)}"
            : $"<color=bad>Closed until {InLocalTime(Settings.PVP_START_TIME)}";
    }
}
