using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

// What comes next: one large button, and quiet ones for everything else
public sealed partial class PlayResultController
{
    const int Gap = 14, WayOnHigh = 124, SideHigh = 72, RoadLeft = 310;

    /// <summary>The longest line of a suggestion. With more than two lines, it would cover the clever turns.</summary>
    const int StepWide = 800;

    /// <summary>Suggests what would make the team stronger for the next battle.</summary>
    readonly Panel _growth = new() { Width = TeamMiddle * 2, Top = 438 };

    readonly VerticalStackPanel _buttons = new VerticalStackPanel { Spacing = Gap }.At(PanelLeft, 834);

    /// <summary>The button that the player is led to. It can be clicked from the start, and lights up when everything else has been shown.</summary>
    Button _wayOn = null!;

    /// <summary>The large button, which leads away from here. What can be put on comes before.</summary>
    Button _onward = null!;
    bool _isShown;

    /// <summary>The part of the large button that tells where the road leads.</summary>
    Panel _road = new();

    void BuildButtons()
    {
        _buttons.Widgets.Clear();
        // The keyboard must not press a button that has been removed.
        Clock.Stop(_buttons);
        Game.Screen.NextStep = null;
        var others = ChooseWays();
        _onward = _wayOn;
        _buttons.Widgets.Add(_wayOn.Sized(PanelWidth, WayOnHigh));
        Game.Ui.Paint(_wayOn, _isShown ? ButtonRole.Primary : ButtonRole.Quiet);
        var row = new HorizontalStackPanel { Spacing = Gap };
        foreach (var button in others)
        {
            Game.Ui.Paint(button, ButtonRole.Quiet);
            row.Widgets.Add(button.Sized((PanelWidth - Gap * (others.Count - 1)) / others.Count, SideHigh));
        }
        _buttons.Widgets.Add(row);
        // A key that was still meant for the battle must not skip this screen.
        if (!HasToWait || _isShown) Clock.After(_buttons, 1, () => Game.Screen.NextStep = _wayOn);
    }

    /// <summary>Makes the large button. Returns those for everything else.</summary>
    List<Button> ChooseWays()
    {
        var (ui, following) = (Game.Ui, Following);
        List<Button> others = [];
        if (IsLesson)
        {
            if (FindBox() is { } box) _wayOn = BoxButton(box);
            else if (GrowthStep.FindTrainee(Game) is { } fighter) _wayOn = TrainButton(fighter);
            else _wayOn = ui.Button("LOBBY", GoBack, height: WayOnHigh);
            if (_wayOn.Id != "LOBBY") others.Add(ui.Button("LOBBY", GoBack));
        }
        else if (_friend is { } friend)
        {
            others.Add(ui.Button("BACK", GoBack));
            others.Add(RetryButton());
            if ((OtherStage ?? following) is { } next) others.Add(StageButton(next, next.stageName));
            else if (NextChallenge is { } challenge) others.Add(SmallButton(challenge.Title, challenge.Name, () => Take(challenge)));
            _wayOn = MeetButton(friend);
        }
        else if (LeadsToEnding) _wayOn = TwoLines("CELEBRATE", "UP ON THE ROOF", "CELEBRATE", GoBack);
        else
        {
            // Without enough energy, the player can still look at the following stage.
            if (IsTired && following is not null) others.Add(StageButton(following, $"EP {following.stageIndex}"));
            else if (IsTired || following is not null || NextChallenge is not null) others.Add(ui.Button("BACK", GoBack));
            others.Add(RetryButton());
            if (OtherStage is { } other) others.Add(StageButton(other, other.stageName));
            // With just enough energy for one more battle, the player can retry, but isn't led to the next stage.
            _wayOn = IsTired ? ui.Button("LOBBY", () => Leave(BackToLobby), height: WayOnHigh)
                : NextStars is { } stars ? ChallengeButton(stars)
                : following is not null ? RoadButton(following)
                : NextChallenge is { } next ? ChallengeButton(next) : ui.Button("BACK", GoBack, height: WayOnHigh);
        }
        return others;
    }

    /// <summary>Lights up the way on, now that there is nothing else to look at.</summary>
    void ShowWayOn()
    {
        _isShown = true;
        Game.Ui.Paint(_wayOn, ButtonRole.Primary);
        _wayOn.TransformOrigin = new(.5f, .5f);
        if (HasToWait) Game.Screen.NextStep = _wayOn;
        Clock.Animate(_buttons, .3f, t => _wayOn.Scale = new(1.06f - .06f * t), Ease.Overshoot);
    }

    /// <summary>The player's next stage, if an earlier one was fought again and another one follows it.</summary>
    Stage? OtherStage => _report.Battle.Index > 0 && (IsTired || Following is not null) && IsWonBefore
        && StoryMap.NextStage(Game, _report.Battle.Difficulty == StagePlace.Hard) is { } next && next != Following ? next : null;

    /// <summary>The first two streets have been won for the first time. Their rewards make the team stronger before the next fight, also for players who only press Space.</summary>
    bool IsFirstStreet => _report.Battle is { Index: 1 or 2, Difficulty: StagePlace.Normal } battle && Game.Session.userStageIndex <= battle.Index && _report.Refusal is null;

    /// <summary>Keys only lead on when everything has been shown.</summary>
    bool HasToWait => IsFirstStreet || _friend is not null;

    bool IsWonBefore => Game.Session.stages?.Find(stage => stage.stageId == _report.Battle.Stage) is { } stage && StoryMap.IsWon(Game.Session, stage);

    Button RetryButton()
    {
        var ui = Game.Ui;
        var retry = ui.Button(new HorizontalStackPanel { Spacing = 12 }
            .With(ui.Text("AGAIN", TextStyles.Button).Middle(), ui.IconImage("energy", 40).Middle(), ui.Text($"{Cost}", TextStyles.Button with { Color = Energy >= Cost ? Palette.Paper : Palette.Bad }).Middle()), () => Leave(Retry));
        retry.Id = "RETRY";
        return retry;
    }

    /// <summary>The box that this battle has brought, until the player has opened it.</summary>
    Item? FindBox() => _report.Rewards?.items.Exists(static item => item.item_id == Item.LootBox) == true
        ? Game.Session.items?.Find(static item => item is { item_id: Item.LootBox, amount: > 0 }) : null;

    /// <summary>After the tutorial: first to what the fighters can wear in the next battle.</summary>
    Button BoxButton(Item box) => TwoLines("OPEN THE BOX", "YOUR FIRST REWARD", "OPEN THE BOX", () => BoxOpening.Open(Game, box, EndBox, OfferToWear));

    void EndBox()
    {
        RefreshRewards();
        BuildButtons();
    }

    /// <summary>Shows what the player has got since, and which boxes are open.</summary>
    void RefreshRewards()
    {
        _balances.Refresh();
        foreach (var reward in _rewards.Shown) reward.Refresh();
    }

    UnveilingOffer? OfferToWear(IReadOnlyList<Item> things) => WearOffer.Make(Game, things);

    /// <summary>After the tutorial: to the gym, where the player can spend the GRIT that the battle has brought. Says why on this fighter.</summary>
    Button TrainButton(Fighter fighter) => TwoLines("TRAIN", $"{FighterWords.StrengthOf(Game, fighter).ToUpperInvariant()}: YOUR TEAM GAINS MOST", $"TRAIN {TextMarkup.Plain(fighter.name).ToUpperInvariant()}", () => Leave(() =>
    {
        SelectedFighter.Save(Game, fighter);
        Game.SceneChanger.LoadSceneReplacement("Gym");
    }));

    /// <summary>The button for the next challenge, after the last stage of a road.</summary>
    Button ChallengeButton(Challenge next) => TwoLines(next.Title, next.Title, next.Name, () => Take(next));

    void Take(Challenge next) => Leave(() =>
    {
        next.Choose(Game);
        Game.SceneChanger.LoadSceneReplacement(next.Scene);
    });

    /// <summary>The title of a stage's button. If the player has won the stage before, it isn't the next one.</summary>
    string TitleOf(Stage stage) => StoryMap.IsWon(Game.Session, stage) ? "CONTINUE TO" : StoryMap.NextTitle;

    /// <summary>The button for the following stage, with room for what waits at the end of the road.</summary>
    Button RoadButton(Stage stage)
    {
        var button = TwoLines(TitleOf(stage), TitleOf(stage), stage.stageName, () => Leave(() => OpenStage(stage)));
        if (StoryMap.IsWon(Game.Session, stage)) return button;
        var words = button.Content.At(0, 0).Middle();
        words.Width = RoadLeft;
        button.Content = new Panel { HorizontalAlignment = HorizontalAlignment.Stretch, VerticalAlignment = VerticalAlignment.Stretch }
            .With(words, _road = new Panel().At(RoadLeft, 0).Middle());
        return button;
    }

    /// <summary>A small button for any other stage.</summary>
    Button StageButton(Stage stage, string name) => SmallButton(TitleOf(stage), name, () => Leave(() => OpenStage(stage)));

    Button SmallButton(string title, string name, Action onClick)
    {
        var button = Game.Ui.Button(Game.Ui.Text($"<size=20>{title}</size>\n{name}", TextStyles.SmallButton with { Size = 23 }, TextAlign.Center), onClick);
        (button.Id, button.Padding) = (title, new Thickness(12, 0, 12, 8));
        return button;
    }

    Button TwoLines(string id, string title, string name, Action onClick)
    {
        var button = Game.Ui.Button(Game.Ui.Text($"<size=26>{title}</size>\n{name}", TextStyles.Button with { Size = 40 }, TextAlign.Center), onClick);
        button.Id = id;
        return button;
    }

    /// <summary>Tells what else this victory has opened, and how far the next great aim is.</summary>
    void ShowNews()
    {
        // Nothing distracts from the new fighter.
        if (_friend is not null) return;
        if (IsEndOfStory) ShowSign(TeamMiddle, 640, $"{Cast.MasterOf(_report.Stage).monsterName} is beaten!", ["<color=gold>The city is yours"]);
        if (_report.Battle.Index > 0 && Following is { } following && StoryMap.NextStage(Game, _report.Battle.Difficulty == StagePlace.Hard) == following) ShowRoad();
        if (_sign.Widgets.Count == 0) ShowNewStars();
    }

    /// <summary>Says what new stars are good for, once the first district is won. Before that there is enough to read.</summary>
    void ShowNewStars()
    {
        if (_report.NewStars == 0 || _report.Battle.Index == 0 || Game.Session.userStageIndex <= StagePlace.StagesBeforeHard) return;
        var missing = StoryMap.TellMissingStars(Game);
        ShowSign(TeamMiddle, LevelWide, _report.NewStars == 1 ? "1 NEW STAR" : $"{_report.NewStars} NEW STARS",
            [missing.Length > 0 ? $"<color=gold>{missing}</color> in the city" : "<color=gold>Every star in the city is yours", Result.resultRate == Stars.Length ? "You can <color=gold>SKIP</color> this stage now" : "With all three, you can <color=gold>SKIP</color> this stage"]);
        _hasLightSign = true;
    }

    /// <summary>Who is new on the way to the same goal as in the lobby, and how far that is.</summary>
    void ShowRoad()
    {
        const int wide = 250, face = 92;
        var (ui, goal) = (Game.Ui, Goal.Of(Game));
        _road.Widgets.Clear();
        _road.Tooltip = $"{goal.Name} {goal.Text}";
        _road.With(
            new VerticalStackPanel { Spacing = 10, Width = wide }.Middle().With(
                ui.Text(goal.Before?.Text ?? _road.Tooltip, TextStyles.SmallButton with { Size = 24 }, wraps: wide), new StepBar(ui, goal.Done, goal.Before?.Steps ?? goal.Steps, wide)),
            (goal.Before?.Picture(Game, face) ?? goal.Picture(Game, face)).At(wide + 14, 0).Middle());
        if (goal.Done == 0) ShowEndOfRoad();
    }

    /// <summary>The boss of a district is beaten, which opens more than the next stage.</summary>
    void ShowEndOfRoad()
    {
        var next = District.Find(StagePlace.Find(Following!.stageId)!.Zone)!.AreaName;
        ShowSign(TeamMiddle, 640, $"{Cast.MasterOf(_report.Stage).monsterName} is beaten!",
            [$"The way to <color=gold>{next}</color> is open", _report.Battle.Index == StagePlace.StagesBeforeHard ? "The first street is open on <color=gold>HARD</color>" : ""]);
    }

    /// <summary>Offers to put on an item that was just won, or else suggests what would help most.</summary>
    void ShowGrowth()
    {
        if (_friend is not null) return;
        // Nothing distracts from the end of the story. Only afterwards, a fighter who has joined the player for it is the next step.
        if (IsEndOfStory)
        {
            if (!LeadsToEnding && GrowthStep.FindFriend(Game) is { } friend) LeadTo(friend);
            return;
        }
        if (EventPrize.Of(Game, _report.Stage.stageId) is { is_completed: true } won
            && (won.fighter_rarity is null ? GrowthStep.FindPrize(Game) : GrowthStep.FindFriend(Game)) is { } prize)
        {
            LeadTo(prize);
            return;
        }
        if (HasWonGear) LeadTo(GearButton());
        else if (GrowthStep.After(Game, _report) is { } step)
        {
            // Keys don't lead away from the streets to the market.
            if (IsFirstStreet && step is { IsReady: true, Kind: not GrowthKind.Recruit }) LeadTo(step);
            else Suggest(WayTo(step));
        }
    }

    /// <summary>What winners can put on doesn't lead away.</summary>
    Button WayTo(GrowthStep step) => step.Kind is GrowthKind.Outfit or GrowthKind.Supply or GrowthKind.Box && !_isDressed ? GearButton()
        : step.MakeButton(Game, () => Leave(() => step.Take(Game, scene => Game.SceneChanger.LoadSceneReplacement(scene), GrowOn)), widest: StepWide).Centered();

    /// <summary>Shows a step above the fighters, as high as it gets, because they raise their weapons. By now the praise has been read; what stars are missing for stays.</summary>
    void Suggest(Button step)
    {
        if (Result.resultRate == Stars.Length) (_praise.Visible, _growth.Top) = (false, PraiseTop);
        _growth.Widgets.Add(step);
    }

    void LeadTo(GrowthStep prize) => LeadTo(WayTo(prize));

    /// <summary>What the victory has brought comes before everything else, so its button takes the place of the large one as the way on.</summary>
    void LeadTo(Button prize)
    {
        // Its coloured words would be hard to read on a bright button.
        prize.Content.Background = Game.Ui.Frames.Inset;
        prize.Content.Padding = new Thickness(16, 4);
        prize.Padding = new Thickness(10, 2, 10, 10);
        Suggest(_wayOn = prize);
        Game.Screen.NextStep = _wayOn;
    }

    /// <summary>The next suggestion takes the place of the one that the player has followed.</summary>
    void GrowOn()
    {
        RefreshRewards();
        _growth.Widgets.Clear();
        _wayOn = _onward;
        ShowGrowth();
        ShowWayOn();
        Game.Screen.NextStep = _wayOn;
    }
}
