/*
 * Lays out the screen before a battle and redraws the parts that change. Build runs once and
 * creates the fixed widgets; which ones depends on whether this is a room and whether the player
 * fights or watches. Everything about the two opponents is inside _sides, so ShowSides can empty
 * and refill that panel when a seat changes and leave the rest alone. ShowStatus is the lighter
 * update: it only rewrites the texts and the button when somebody's readiness changes.
 */
using Dorvane.Client.Battle.Live;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Arena;

public sealed partial class BattleArenaController
{
    /// <summary>
    /// Floor is the bottom edge of the fighters' area, so its top is at 772 - 640 = 132. The name
    /// plates start 64 below the floor.
    /// </summary>
    const int SideWidth = 880, SideHeight = 640, Floor = 772, PlateTop = 836, StatusLeft = 210;

    static readonly Color Ready = new(37, 224, 67), Unready = new(255, 179, 66);

    readonly Panel _sides = new();
    /// <summary>
    /// Index 0 is the attacker on the left, 1 the defender on the right. ShowSide replaces the
    /// texts at each rebuild.
    /// </summary>
    readonly TextView[] _status = new TextView[2];
    /// <summary>
    /// The code and the observers exist only in a room, the explanation only for those who watch
    /// one. Check IsRoom and IsPlayer before using them.
    /// </summary>
    TextView _code = null!, _observers = null!, _explanation = null!;
    /// <summary>
    /// Null for someone who watches a room.
    /// </summary>
    Button? _start;

    void Build()
    {
        var ui = Game.Ui;
        Root.With(_sides, VersusLight.Sign(ui).At(-6, 150).Centered(),
            ui.Heading(GoBack, ui.Text("Arena", TextStyles.Small), ui.Text(IsRoom ? "Battle Room" : "Challenge", TextStyles.Title)));
        if (IsRoom) BuildRoomBar();
        if (IsPlayer || !IsRoom)
            Root.Widgets.Add(_start = ui.Button(IsRoom ? "READY" : "FIGHT!", IsRoom ? OnClickChangeStatus : ClickFight,
                ButtonRole.Primary, 380, 124).Centered().FromBottom(34));
        else Root.Widgets.Add(ui.Panel(ui.Frames.Strip, 18).Centered().FromBottom(34).With(_explanation = ui.Text("", TextStyles.Body, TextAlign.Center)));
        Game.Screen.NextStep = _start;
        // Has to come last, since ShowStatus writes into the button or the explanation created
        // above.
        ShowSides();
    }

    /// <summary>Shows the code of the room, which is hidden at first, and the number of observers.</summary>
    void BuildRoomBar()
    {
        var ui = Game.Ui;
        _code = ui.Text("", TextStyles.Headline with { Size = 52, LowerColor = null }).Middle();
        _observers = ui.Text("", TextStyles.Small).Centered();
        Root.Widgets.Add(ui.Panel(ui.Frames.Window, 18).At(0, 22).Centered().With(new VerticalStackPanel { Spacing = 2 }.With(
            new HorizontalStackPanel { Spacing = 16 }.With(
                ui.Text("ROOM", TextStyles.Subtitle).Middle(), new Panel { Width = 210 }.Middle().With(_code.Centered()),
                ui.IconButton("ui/search", "Show the code", UpdateRoomCode, width: 64),
                ui.Button("COPY", () => Game.Popups.CopyText(RoomCode), Relay.playerNo == -1 ? ButtonRole.Primary : ButtonRole.Quiet, 150, 60).Middle()),
            _observers)));
        ShowCode();
        // The saved number fills in until a Join or Leave message brings a newer one.
        ShowObservers(Game.Settings.GetInt(SavedKeys.ObserversTotal));
    }

    /// <summary>
    /// One asterisk for each character, so a code of six characters shows as six asterisks.
    /// </summary>
    void ShowCode() => _code.Text = isRevealRoomCode ? RoomCode : new('*', RoomCode.Length);

    void ShowObservers(int count) => _observers.Text = $"{count} watching";

    void ShowSides()
    {
        // This also removes the status texts. ShowSide creates new, empty ones, which is why
        // ShowStatus has to follow.
        _sides.Widgets.Clear();
        ShowSide(0, Session.attackerData?.userData);
        ShowSide(1, Session.defenderData?.userData);
        ShowStatus();
    }

    void ShowSide(int index, MatchData? player)
    {
        var ui = Game.Ui;
        var isRight = index == 1;
        _status[index] = ui.Text("", TextStyles.Headline with { Size = 46, LowerColor = null }).At(StatusLeft, 0).FromBottom(14);
        _sides.Widgets.Add(isRight ? _status[index].FromRight(StatusLeft) : _status[index]);
        // An empty seat gets a shadow figure and a plate with zeros, so the layout is the same
        // before and after somebody joins.
        if (player is null)
        {
            var stranger = new FighterView(Game, MatchPanel.Strangers[index], SideHeight) { IsShadow = true, IsMirrored = isRight };
            _sides.Widgets.Add(new Panel().Sized(SideWidth, SideHeight).At(isRight ? Canvas.Width - SideWidth : 0, Floor - SideHeight).With(stranger.Centered()));
            ShowPlate(new("Waiting...", 0, 0, [], [], []), isRight, "LV.0   0 points   0 power");
            return;
        }
        var side = ArenaSide.Of(player);
        _sides.Widgets.Add(new SideView(Game, side, SideWidth, SideHeight, isRight, isOpen: true).At(isRight ? Canvas.Width - SideWidth - 20 : 20, Floor - SideHeight));
        ShowPlate(side, isRight, $"   LV. {player.user_level}   {player.pvp_score:N0} points   {Power.Tell(Game, player.fighters)} power");
    }

    void ShowPlate(ArenaSide side, bool isRight, string more)
    {
        var plate = new PlayerPlate(Game, side, isRight, more);
        _sides.Widgets.Add(isRight ? plate.At(0, PlateTop).FromRight(40) : plate.At(40, PlateTop));
    }

    /// <summary>Tells observers what happens next. The player who has opened the room is one of them.</summary>
    string Explain()
    {
        if (Session is { attackerData: not null, defenderData: not null }) return "You are watching.\nThe battle starts when both are ready.";
        return Relay.playerNo == -1
            ? "This is your room: two players fight, and you watch.\nSend them the code. They can enter it in the arena under JOIN ROOM."
            : "You are watching.\nThe battle starts once two players have joined and are ready.";
    }

    void ShowStatus()
    {
        // Outside a room nobody declares readiness, so the status texts stay empty and the button
        // keeps its FIGHT! label.
        if (!IsRoom) return;
        if (!IsPlayer) _explanation.Text = Explain();
        // Relies on the seats having the same order as _status. An empty seat counts as not ready.
        foreach (var (index, client) in Seats.Of(Game).Index())
        {
            var isReady = client?.userData?.isReady == true;
            _status[index].Text = isReady ? "Ready!!" : "Unready";
            _status[index].Style = _status[index].Style with { Color = isReady ? Ready : Unready };
        }
        if (_start is null) return;
        // The player's own seat is attackerData. The button names what a click will do, so it
        // offers CANCEL while the player is ready.
        var isOwnReady = Session.attackerData?.userData?.isReady == true;
        ((TextView)_start.Content).Text = isOwnReady ? "CANCEL" : "READY";
        Game.Ui.Paint(_start, isOwnReady ? ButtonRole.Quiet : ButtonRole.Primary);
    }
}
