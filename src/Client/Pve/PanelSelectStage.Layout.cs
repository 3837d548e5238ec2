using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Pve;

public sealed partial class PanelSelectStage
{
    const int FaceSize = 100, GiftSize = 56;
    const int StopSize = 116, CallSize = 160, StopWidth = 230, WayLength = 1480, LongestStep = 250;
    const int WaitingHeight = 330, MostWaiting = 3, PinWidth = 270, ButtonHigh = 96, WayWidth = 400;

    const string EventStage = "STGHell_1";

    static readonly TextStyle PinText = TextStyles.SmallButton with { Size = 24 };

    readonly Panel _content = new();
    TextView _title = null!, _subtitle = null!;
    Button _mode = null!, _cityButton = null!, _previous = null!, _next = null!;
    Widget? _calling, _lastFight;
    DefeatLine? _defeat;

    void Build()
    {
        var ui = Game.Ui;
        Root.With(
            _content,
            ui.HeadingSign(GoBack, _subtitle = ui.Text(Heading.Small, TextStyles.Small), _title = ui.Text(Heading.Large, TextStyles.Title)),
            new UserStatusBar(Game),
            _previous = ui.IconButton("ui/left", "Previous district", ClickPrevArea).At(28, 400),
            _next = ui.IconButton("ui/right", "Next district", ClickNextArea).At(0, 400).FromRight(28),
            new HorizontalStackPanel { Spacing = 16 }.At(34, 0).FromBottom(30).With(
                _mode = ui.Button(ui.Text("", TextStyles.Button, TextAlign.Center), OnClickSelectMode).Sized(240, ButtonHigh),
                _cityButton = ui.Button("CITY MAP", CloseArea, ButtonRole.Quiet, 240, ButtonHigh),
                _lastFight = _last is null ? new Panel() : LastFight(_last)));
        // A defeat in the city's event is shown on the map of the whole city, where only the upper right corner has no landmark and no button. All others are shown in their district.
        var isInCity = Game.LastBattle is { Battle.Index: 0 };
        _defeat = DefeatLine.Of(Game, isColumn: isInCity);
        if (_defeat is not null) Root.Widgets.Add(isInCity ? _defeat.At(0, 104).FromRight(28) : _defeat.At(0, 104).Centered());
        _mode.Id = "Mode";
        (_previous.Tooltip, _next.Tooltip) = (_previous.Id, _next.Id);
        // Nothing can be chosen until the clouds have parted.
        foreach (var widget in (Widget?[])[_mode, _cityButton, _lastFight, _previous, _next, _defeat]) widget?.Visible = false;
    }

    /// <summary>A button with the last chosen stage, for a quick way back there.</summary>
    Button LastFight(Stage stage)
    {
        const int size = 80;
        var ui = Game.Ui;
        var boss = WaitingAt(new(stage, true)).LastOrDefault();
        var content = new HorizontalStackPanel { Spacing = 16 }.Middle().With(
            boss is null ? new Panel() : new FaceView(Game, boss, size).Middle(),
            ui.Text($"<color=quiet><size=24>PLAY AGAIN</size></color>\n{stage.stageName}", TextStyles.SmallButton with { Outline = 0 }).Middle());
        var button = ui.Tile(content, () => Choose(stage));
        (button.Id, button.Tooltip, button.Height, button.Padding) = ("Last chosen", "Go there again", ButtonHigh, new Thickness(10, 6, 26, 6));
        return button;
    }

    (string Small, string Large) Heading
    {
        get
        {
            const string yours = "<color=gold>The city is yours";
            var isWon = Game.Session.userStageIndex >= StagePlace.EndOfStory.Index;
            if (_isNear) return (isWon ? yours : $"District {_area + 1} of {District.All.Count}", District.All[_area].AreaName);
            var missing = StoryMap.TellMissingStars(Game);
            return (missing.Length > 0 ? $"<color=gold>{missing}" : "Adventure", isWon ? yours : "Where to?");
        }
    }

    void Clear()
    {
        (_subtitle.Text, _title.Text, _mode.Visible) = (Heading.Small, Heading.Large, true);
        _cityButton.Visible = _previous.Visible = _next.Visible = _isNear;
        // The next stage is highlighted anyway.
        _lastFight!.Visible = _isNear && _last != NextChallenge?.Stage;
        _defeat?.Visible = _isNear == _defeat.Lost.Battle.Index > 0;
        // Deep colours, because the next stage comes first.
        Game.Ui.Paint(_mode, Color.Lerp(_isHard ? Palette.Red : Palette.Gold, Palette.Ink, .4f));
        ((TextView)_mode.Content).Text = "<size=24>DIFFICULTY</size>\n" + NameOf(Difficulty);
        _mode.Tooltip = _isHard ? "Back to Normal"
            : Novelty.HardStages.IsOpen(Game) ? "Switch to Hard: stronger enemies, better rewards"
            : $"Hard unlocks after {StagePlace.Find($"STG001_{StagePlace.StagesBeforeHard}")!.Name}";
        _content.Widgets.Clear();
        _calling = null;
        Game.Screen.NextStep = null;
        // The widgets appear when the map has stopped moving.
        Clock.Stop(_content);
        Clock.Animate(_content, .7f, t => _content.Opacity = Math.Max(0, t * 2 - 1), Ease.Linear);
    }

    string NobodyHere => _isHard ? "No Hard fights here yet." : "No fights here yet.";

    static string NameOf(int difficulty) => difficulty == StagePlace.Hard ? "Hard" : "Normal";

    // The whole city

    void ShowCity()
    {
        Clear();
        foreach (var (index, district) in District.All.Index())
        {
            var place = StoryMap.PlaceOf(index);
            var pin = PinOf(index, $"({index + 1}){district.AreaName}");
            pin.Id = district.Id;
            _content.Widgets.Add(pin.At((int)place.X - PinWidth / 2, (int)place.Y + 46));
        }
        // Not in the corner that is used in a district, because it would cover a pin there.
        if (NextChallenge is { } challenge) AddWayTo(challenge).At(28, 132);
        if (Novelty.HardStages.IsOpen(Game)) AddEvent();
        if (_isBackFromEvent && _defeat is not null) Game.Screen.NextStep = _defeat.Next;
    }

    /// <summary>Only the district of the next stage is highlighted. If the difficulty changes there, the pin says so.</summary>
    Button PinOf(int area, string name)
    {
        if (NextStage is { } next && next.zoneId == area + 1)
        {
            Widget progress = next.difficulty == Difficulty ? Progress(area) : Game.Ui.Text($"ON {NameOf(next.difficulty).ToUpperInvariant()}", PinText);
            return Pin(name, progress, () => GoTo(next), ButtonRole.Primary);
        }
        return IsReached(area) ? Pin(name, Progress(area), () => ClickPin(area), ButtonRole.Quiet) : LockedPin(name, area);
    }

    /// <summary>The button for the city's event, which is also in the dungeon.</summary>
    void AddEvent()
    {
        var ui = Game.Ui;
        var name = StagePlace.Find(EventStage)!.Name;
        var button = ui.Button(ui.Text($"<size=24>EVENT</size>\n{name}", TextStyles.Button, TextAlign.Center), () =>
        {
            new Encounter(EventStage) { Name = name, Area = name }.Choose(Game);
            Game.SceneChanger.LoadScene("StageDetails");
        }, ButtonRole.Quiet).Sized(320, ButtonHigh).At(34 + 240 + 16, 0).FromBottom(30);
        button.Id = "EVENT";
        _content.Widgets.Add(button);
    }

    /// <summary>Adds the difficulty to the title, if it differs from the chosen one.</summary>
    string TitleOf(Challenge next) => next.Stage is not { } stage || stage.difficulty == Difficulty ? next.Title : $"{next.Title}, {NameOf(stage.difficulty).ToUpperInvariant()}";

    Button Pin(string name, Widget progress, Action open, ButtonRole role) => Game.Ui.Button(new VerticalStackPanel().Centered().Middle().With(
        Game.Ui.Text(name, TextStyles.SmallButton with { Size = 28 }).Centered(), progress.Centered()), open, role).Sized(PinWidth, 84);

    /// <summary>The stages and stars that the player has won in a district. Where all stages are won, a flag says so.</summary>
    HorizontalStackPanel Progress(int area)
    {
        const int size = 26;
        var ui = Game.Ui;
        var (won, stages, stars) = StoryMap.ProgressOf(Game, area, Difficulty);
        var row = new HorizontalStackPanel { Spacing = 16, Tooltip = $"District {area + 1}: {won}/{stages} stages won, {stars}/{stages * StageResult.AllStars} stars" };
        if (won < stages || stars == 0) row.Widgets.Add(ui.Text($"{won}/{stages}", PinText).Middle());
        if (stars > 0) row.Widgets.Add(new HorizontalStackPanel { Spacing = 6 }.With(
            ui.Image(StarRow.Star(ui, isWon: true), size).Middle(), ui.Text($"{stars}/{stages * StageResult.AllStars}", PinText).Middle()));
        return row;
    }

    Button LockedPin(string name, int area)
    {
        var plate = new HorizontalStackPanel { Spacing = 10, Background = Game.Ui.Frames.Strip, Padding = new Thickness(20, 8, 20, 8) }.Centered();
        var pin = Game.Ui.Spot(plate, () => ClickPin(area));
        pin.Width = PinWidth;
        if (StoryMap.ProgressOf(Game, area, Difficulty).Stages > 0) plate.Widgets.Add(Game.Ui.IconImage("ui/lock", 28));
        else pin.Tooltip = NobodyHere;
        plate.Widgets.Add(Game.Ui.Text(name, TextStyles.SmallButton with { Color = Palette.Muted }));
        return pin;
    }

    // The way through a district

    static int StepOf(int count) => Math.Min(LongestStep, WayLength / Math.Max(1, count - 1));

    static Point PlaceOf(int stop, int count)
    {
        var x = Canvas.Width / 2f + (stop - (count - 1) / 2f) * StepOf(count);
        return new((int)x, (int)(670 + 54 * MathF.Sin(stop * 1.9f + .4f)));
    }

    void ShowArea()
    {
        _stops = StopsOf(_area);
        Clear();
        var (next, challenge) = (NextStage, NextChallenge);
        // If the next stage isn't in this district, no stage is highlighted, and a button leads to it.
        var leadsOn = challenge is not null && !_stops.Exists(stop => stop.Stage == next);
        var call = leadsOn ? null : Call(_stops);
        foreach (var (index, stop) in _stops.Index())
            if (stop.Stage == next) AddWaiting(stop, PlaceOf(index, _stops.Count));
        FigureLook? face = null;
        foreach (var (index, stop) in _stops.Index())
        {
            face = FaceAt(stop, face);
            AddStop(stop, PlaceOf(index, _stops.Count), stop == call, stop.Stage == next, stop.IsOpen ? null : face);
        }
        if (_stops.Count == 0) ShowNobody();
        if (leadsOn) AddWayTo(challenge!).FromRight(34).FromBottom(30);
        // Both buttons are in one row: above it are the names and stars of the stages.
        var unmet = MeetStep.Find(Game);
        if (unmet is not null) AddMeeting(unmet).FromRight(leadsOn ? 34 + WayWidth + 20 : 34).FromBottom(30);
        // With both buttons, there is no room for a hint.
        if (!leadsOn || unmet is null) AddHint(next, call, leadsOn || unmet is not null ? WayWidth + 20 : 0);
        if (_defeat is { } defeat && _stops.Exists(stop => stop.Stage.stageId == defeat.Lost.Battle.Stage)) Game.Screen.NextStep = defeat.Next;
    }

    /// <summary>Says what the player has to do first to move on.</summary>
    /// <param name="aside">How much room a button takes in the corner.</param>
    void AddHint(Stage? next, StoryMap.Stop? call, int aside)
    {
        if (_stops.Count > 0 && !IsReached(_area)) AddHint("Win the earlier districts first.", aside);
        else if (next is null && StoryMap.NextOf(Stages, Difficulty, Won) is { } hidden)
            AddHint(call is null || hidden.stageIndex >= Released.FIRST_CLOSED_STAGE ? "The road ahead isn't open yet."
                : $"Win {call.Value.Stage.stageName} again to move on.", aside);
    }

    /// <summary>Says that the district has no stages, and leads to one that has.</summary>
    void ShowNobody()
    {
        _content.Widgets.Add(Sign(NobodyHere).At(0, 650).Centered());
        if (District.All.Index().FirstOrDefault(one => IsReached(one.Index) && StoryMap.ProgressOf(Game, one.Index, Difficulty).Stages > 0) is not (var area, { } busy)) return;
        var words = Game.Ui.Text($"<size=24>{NameOf(Difficulty).ToUpperInvariant()} STAGES</size>\n{busy.AreaName}", TextStyles.Button, TextAlign.Center);
        var way = Game.Ui.Button(words, () => OpenArea(area)).Sized(WayWidth, ButtonHigh).At(0, 750).Centered();
        _content.Widgets.Add(way);
        Game.Screen.NextStep = way;
    }

    /// <summary>Adds a button to a new fighter. It is the next step, because that fighter may help in the next stage.</summary>
    Button AddMeeting(GrowthStep unmet)
    {
        var meet = unmet.MakeButton(Game, () => unmet.Take(Game, scene => Game.SceneChanger.LoadScene(scene), static () => { }), WayWidth - 180, ButtonRole.Primary);
        meet.Width = WayWidth;
        _content.Widgets.Add(meet);
        Game.Screen.NextStep = meet;
        return meet;
    }

    /// <summary>The button for the next battle, if it isn't among the visible stages.</summary>
    Button AddWayTo(Challenge next)
    {
        var ui = Game.Ui;
        var words = ui.Text($"<size=26>{TitleOf(next)}</size>\n{next.Name}", TextStyles.Button with { Size = 36 }).Middle();
        var onward = ui.Button(new Panel().With(words, ui.IconImage("ui/go", 56).FromRight().Middle()), () => Take(next), ButtonRole.Primary)
            .Sized(WayWidth, 116);
        (onward.Id, onward.Content.HorizontalAlignment, onward.Padding) = (StoryMap.NextTitle, HorizontalAlignment.Stretch, new Thickness(28, 0, 22, 8));
        _content.Widgets.Add(onward);
        Game.Screen.NextStep = onward;
        return onward;
    }

    /// <summary>A stage with its number, its name, and the stars won or the price of a battle. Closed stages show the face of their boss, as something to look forward to.</summary>
    void AddStop(StoryMap.Stop stop, Point place, bool isCalling, bool isNext, FigureLook? leader)
    {
        var ui = Game.Ui;
        var size = isCalling ? CallSize : StopSize;
        var stage = stop.Stage;
        Widget sign = stop.IsOpen ? ui.Text($"<size={size * .24f:0}>EP </size>{stage.stageIndex}", TextStyles.BigButton with { Size = size * .46f })
            : leader is null ? ui.IconImage("ui/lock", 50)
            : new FaceView(Game, leader, FaceSize, mirrored: true, isRound: true) { Opacity = .7f };
        if (stop.IsOpen) sign.Tooltip = $"Episode {stage.stageIndex} of the story";
        var color = !stop.IsOpen ? Palette.Faint : isCalling ? Palette.Orange : Palette.Violet;
        var disc = new Panel { Background = ui.Frames.Disc(color), TransformOrigin = new(.5f, .5f) }.Sized(size, size).Centered()
            .With(sign.At(0, -4).Centered().Middle());
        if (leader is not null) disc.Widgets.Add(ui.IconImage("ui/lock", 36).At(0, 0).FromBottom());
        if (EventPrize.Of(Game, stage.stageId) is { is_completed: false } friend) AddGift("ui/recruit", EventPrize.Tell(friend));
        else if (FirstVictory.Ahead(Game, stage.stageId).Find(FirstVictory.IsGift) is { } gift) AddGift($"item/{gift.item_id}", gift.item_name);

        var words = new VerticalStackPanel { Background = ui.Frames.Strip, Padding = new Thickness(16, 8, 16, 8), Spacing = 4 }.Centered();
        if (isNext) words.Widgets.Add(ui.Text(StoryMap.NextTitle, TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }).Centered());
        words.Widgets.Add(ui.Text(stage.stageName, TextStyles.SmallButton with { Color = stop.IsOpen ? Palette.Paper : Palette.Muted }).Centered());
        var stars = Game.Backend.Stages.GetStageResultRate(stage.stageId);
        if (stars > 0) words.Widgets.Add(new StarRow(ui, 40, stars).Centered());
        else if (StoryMap.IsWon(Game.Session, stage)) words.Widgets.Add(ui.IconImage("ui/check", 36).Centered());
        else if (isCalling) words.Widgets.Add(ui.Price("energy", stage.stageEnegyCost, Game.Session.userStatus?.current_energy >= stage.stageEnegyCost).Centered());

        var spot = ui.Spot(new VerticalStackPanel { Width = StopWidth, Spacing = 4 }.With(disc, words), () => Choose(stage)).At(place.X - StopWidth / 2, place.Y - size / 2);
        (spot.Id, spot.Enabled) = (stage.stageName, stop.IsOpen);
        _content.Widgets.Add(spot);
        if (isCalling) (_calling, Game.Screen.NextStep) = (disc, spot);

        void AddGift(string icon, string name) => disc.Widgets.Add(new Panel
        {
            Background = ui.Frames.Disc(stop.IsOpen ? Palette.Gold : Palette.Faint),
            Tooltip = $"First victory reward: {name}",
        }.Sized(GiftSize, GiftSize).At(0, -8).FromRight(-12).With(ui.IconImage(icon, GiftSize - 16).Centered().Middle()));
    }

    void AddHint(string text, int aside) => _content.Widgets.Add(Sign(text).FromRight(34 + aside).FromBottom(30));

    Panel Sign(string text) => Game.Ui.Panel(Game.Ui.Frames.Strip, 18).With(Game.Ui.Text(text, TextStyles.Body));

    /// <summary>The enemies at the next stage. A click on them selects the stage.</summary>
    void AddWaiting(StoryMap.Stop stop, Point place)
    {
        const int Step = 140;
        // If the stages are close together, there is only room for the boss.
        var looks = WaitingAt(stop).TakeLast(StepOf(_stops.Count) < LongestStep ? 1 : MostWaiting).ToList();
        var group = new Panel { Width = looks.Count * Step, Height = WaitingHeight };
        // A bright disc below their feet, so that they don't float above the city.
        group.Widgets.Add(new Panel { Background = Game.Ui.Frames.Disc(Palette.Violet) }.Sized(looks.Count * Step, 54).FromBottom(-16));
        foreach (var (index, look) in looks.Index())
            group.Widgets.Add(new FighterView(Game, look, WaitingHeight) { IsMirrored = true, Left = index * Step, Width = Step });
        _content.Widgets.Add(Game.Ui.Spot(group, () => Choose(stop.Stage)).At(place.X - looks.Count * Step / 2, place.Y - CallSize / 2 - WaitingHeight + 14));
    }

    void DrawWay(SpriteBatch sprites)
    {
        var dot = Game.Pictures.Get("way dot", 24, 24, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Palette.Ink) };
            canvas.DrawCircle(12, 12, 12, paint);
            paint.Color = SKColors.White;
            canvas.DrawCircle(12, 12, 8, paint);
        });
        for (var index = 1; index < _stops.Count; index++)
        {
            var (from, to) = (PlaceOf(index - 1, _stops.Count).ToVector2(), PlaceOf(index, _stops.Count).ToVector2());
            var color = (_stops[index].IsOpen ? Palette.Gold : Palette.Faint) * _content.Opacity;
            for (var way = 0f; way <= 1; way += .125f) sprites.Draw(dot, Vector2.Lerp(from, to, way) - new Vector2(12), color);
        }
    }
}
