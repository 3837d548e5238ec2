/*
 * Builds the ranking screen and shows the zones, the pickers for a stage and its best scores.
 * Build has to run first, because it creates the list, the signs and the player's own row that the
 * other methods fill. ShowZones makes the buttons that MarkZone later highlights for the chosen
 * stage. ShowWaiting empties the board while scores are on their way, and ShowBoard then fills it
 * and passes the player's own entry to ShowOwn.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Myra.Graphics2D;

namespace Dorvane.Client.Ranking;

public sealed partial class LeaderboardCore
{
    const int ListWidth = 440, BoardLeft = ListWidth + 56, BoardTop = 238, BoardHigh = 660;

    /// <summary>
    /// An index in here plus StagePlace.Normal is the difficulty of a stage, so the order matters.
    /// </summary>
    static readonly string[] Difficulties = ["Normal", "Hard"];

    readonly VerticalStackPanel _zones = new() { Spacing = 7 };
    readonly HorizontalStackPanel _pickers = new HorizontalStackPanel { Spacing = 16 }.At(BoardLeft, 138);
    readonly Panel _own = new Panel().At(BoardLeft, BoardTop + BoardHigh + 40);
    /// <summary>
    /// The scores on the board, best first. The rows find their rank by their position in here, so
    /// it has to be filled before _list.Show is called.
    /// </summary>
    readonly List<UserScore> _entries = [];
    CellGrid<UserScore, MemberListData> _list = null!;
    EmptySign _empty = null!;
    Spinner _waiting = null!;
    MemberListData _ownRow = null!;
    Button _fight = null!;

    void Build(int mode)
    {
        var ui = Game.Ui;
        _list = new CellGrid<UserScore, MemberListData>(Game, MemberListData.Wide + Scroller.BarRoom, BoardHigh, () => new(Game),
            (row, entry) => row.SetData(entry, _entries.IndexOf(entry) + 1, IsOwn(entry))).At(BoardLeft, BoardTop);
        _empty = new EmptySign(ui, "ui/trophy", BoardLeft, MemberListData.Wide, BoardTop + 130);
        _waiting = new Spinner(ui).At(BoardLeft + MemberListData.Wide / 2 - 60, BoardTop + 260);
        _ownRow = new MemberListData(Game);
        // It stays the next step of the screen from here on, and ShowOwn only switches its
        // visibility.
        _fight = Game.Screen.NextStep = ui.Button("FIGHT", Fight, ButtonRole.Primary, 190, 56).FromRight(84).Middle();
        Root.With(
            ui.Heading(GoBack, ui.Text("Ranking", TextStyles.Title)), new UserStatusBar(Game),
            new Tabs(Game, [new("EVENTS"), new("STORY")], chosen => SelectMode(chosen), mode).At(28, 130),
            ui.Scroll(_zones, ListWidth, 1080 - BoardTop - 28).At(28, BoardTop),
            _pickers, _list, _empty, _waiting, _own.With(_ownRow, _fight));
        // Its text depends on the server's answer.
        _own.Visible = false;
    }

    bool IsOwn(UserScore entry) => entry.user.ToString() == Game.Session.getUserId();

    void ShowZones(IEnumerable<Stage> zones)
    {
        _zones.Widgets.Clear();
        // One stage stands for each zone. A story stage called "Harbour 01" loses its last three
        // characters, and its button reads "Harbour".
        foreach (var zone in zones)
        {
            // Stages of the story are named after their district, followed by a space and a number with two digits.
            var name = IsStory(zone) ? zone.stageName[..^3] : zone.stageName;
            var row = new HorizontalStackPanel { Spacing = 18 }.Middle();
            // There are only a few events, each shown with a face.
            if (StreetEvent.Find(zone.stageId)?.Look is { } look) row.Widgets.Add(Game.Ui.Panel(Game.Ui.Frames.Inset, 0).Sized(148, 148).With(new FaceView(Game, look, 132).Centered().Middle()));
            // The arguments are evaluated from left to right, so the two counts differ. The first
            // is taken before the text is added, when more than 0 means that there is a face; the
            // second comes after it, when a face and a text make 2.
            var button = Game.Ui.Tile(row.With(Game.Ui.Text(name, TextStyles.Subtitle, wraps: row.Widgets.Count > 0 ? 190 : null).Middle()),
                () => SelectZone(zone), ListWidth - Scroller.BarRoom, row.Widgets.Count > 1 ? 196 : 74);
            (button.Id, button.Tag, button.Padding) = (name, zone.stageId, new Thickness(24, 8));
            _zones.Widgets.Add(button);
        }
    }

    void MarkZone(Stage stage)
    {
        // The button of a story zone is found by the id of the zone's first normal stage, even if
        // a later or a hard stage is chosen. ShowZones therefore has to get exactly that stage for
        // each zone, or no button would be marked.
        var zone = IsStory(stage) ? StagesOf(stage.zoneId, StagePlace.Normal)[0] : stage;
        foreach (var button in _zones.Widgets.OfType<Button>()) Game.Ui.Choose(button, (string)button.Tag == zone.stageId);
    }

    /// <summary>Only the story has a difficulty and stages to choose from. Events show their name there.</summary>
    void ShowPickers(Stage stage)
    {
        _pickers.Widgets.Clear();
        if (!IsStory(stage))
        {
            _pickers.Widgets.Add(Game.Ui.Text(stage.stageName, TextStyles.Title));
            return;
        }
        var stages = StagesOf(stage.zoneId, stage.difficulty);
        // A zone without hard stages offers only "Normal".
        var difficulties = StagesOf(stage.zoneId, StagePlace.Hard).Count > 0 ? Difficulties : Difficulties[..1];
        _pickers.With(
            Game.Ui.DropDown(difficulties, stage.difficulty - StagePlace.Normal, index => SelectStage(stage.zoneId, index + StagePlace.Normal), 260),
            Game.Ui.DropDown([.. stages.Select(one => one.stageName)], stages.IndexOf(stage), index => Open(stages[index]), 460));
    }

    void ShowWaiting()
    {
        _entries.Clear();
        // The old scores must not stand below the name of another stage. The empty sign stays
        // hidden, because nobody knows yet whether there are scores.
        _list.Show(_entries);
        (_empty.Visible, _waiting.Visible) = (false, true);
    }

    /// <param name="entries">The best scores.</param>
    /// <param name="hasWon">Whether the player has a score here, even if it isn't among the best.</param>
    void ShowBoard(List<UserScore> entries, bool hasWon)
    {
        // The parameter must not be _entries itself, which would be empty before AddRange reads
        // it.
        _entries.Clear();
        _entries.AddRange(entries);
        _list.Offset = 0;
        _list.Show(_entries);
        (_empty.Visible, _waiting.Visible) = (entries.Count == 0, false);
        _empty.Reason = "Nobody has a score here yet. Be the first!";
        // At index 4 the player has rank 5. If no entry is the player's, the index is -1, which
        // makes the entry null and the rank 0.
        var own = entries.FindIndex(IsOwn);
        ShowOwn(entries.ElementAtOrDefault(own), own + 1, hasWon);
    }

    /// <summary>The player's own row doesn't scroll with the others. Without a place among the best, it has no rank.</summary>
    void ShowOwn(UserScore? entry, int rank, bool hasWon)
    {
        var missing = hasWon ? $"Not in the top {MostRows} yet. Score higher to get in" : "Win this stage to get on the board";
        // Without an entry, a substitute with just the player's name fills the row, and the text
        // says how to get on the board.
        _ownRow.SetData(entry ?? new() { player_name = Game.Session.userInfo?.playerName ?? "" }, rank, isOwn: true, entry is null ? missing : "");
        _fight.Visible = entry is null && CanFight;
        _own.Visible = true;
    }
}
