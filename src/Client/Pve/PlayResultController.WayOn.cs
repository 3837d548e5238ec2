using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

// What comes next: one large button, always in the same place, and small ones for everything else.
public sealed partial class PlayResultController
{
    const int Gap = 14, SideHigh = 78, PictureSize = 92, FaceEdge = 5;

    const string RetryId = "RETRY";

    /// <summary>Seconds until keys press the large button, once all rewards are there. Before that, they were meant for what was there before.</summary>
    const float KeyTime = .7f;

    readonly VerticalStackPanel _buttons = new VerticalStackPanel { Spacing = Gap }.At(PanelLeft, 834);

    /// <summary>The large button.</summary>
    Button _wayOn = null!;

    void BuildButtons()
    {
        _buttons.Widgets.Clear();
        (_wayOn, var others) = ChooseWays();
        _buttons.Widgets.Add(_wayOn);
        // Ignores clicks that were meant for what was there before.
        Game.Screen.Surprise();
        var row = new HorizontalStackPanel { Spacing = Gap };
        // AGAIN always keeps its place, so that a click meant for the next stage never pays for this one. The last of the others has what is left.
        const int third = (PanelWidth - 2 * Gap) / 3;
        foreach (var (index, button) in others.Index())
        {
            Game.Ui.Paint(button, ButtonRole.Quiet);
            row.Widgets.Add(button.Sized(index < others.Count - 1 || button.Id == RetryId ? third : PanelWidth - index * (third + Gap), SideHigh));
        }
        _buttons.Widgets.Add(row);
        // Begins to judge the next fight, because the page before it will show the result.
        Game.Outlook.Look();
        Game.Screen.NextStep = _wayOn;
        AwaitRewards();
    }

    /// <summary>The rewards come before the next step.</summary>
    void AwaitRewards() => Game.Screen.Reveal(Clock, () => _report.Rewards is null || _level.HasGrown, KeyTime);

    /// <summary>Makes the large button, for a task or else for the next fight, and the small ones.</summary>
    (Button WayOn, List<Button> Others) ChooseWays()
    {
        if (IsEndingNext) return (LargeButton(new("CELEBRATE", "UP ON THE ROOF", "CELEBRATE", GoBack)), []);
        var (task, onward, next) = (FindTask(), FindWayOn(), Next);
        // If a new stage comes next, a task that can wait only gets a small button.
        var isStageNext = !IsLesson && onward.Id == StoryMap.NextTitle;
        var aside = isStageNext && task?.Aside is not null ? task : null;
        if (aside is not null) task = null;
        var hasTask = task is not null;
        var wayOn = LargeButton(task ?? onward, isStage: isStageNext && !hasTask);
        if (IsLesson) return (wayOn, hasTask ? [onward.Small(Game.Ui)] : []);
        List<Button> others = [RetryButton()];
        // Without enough energy, the player can still look at the next stage.
        if (IsTired && next is not null) others.Add(WayTo(next).Small(Game.Ui));
        else if (IsTired || hasTask || onward.Id != "BACK") others.Add(Game.Ui.Button("BACK", GoBack));
        // The player can go on without doing the task.
        if (hasTask && onward.Id != "BACK") others.Add(onward.Small(Game.Ui));
        else if (MoreStars is { } stars) others.Add(WayTo(stars).Small(Game.Ui));
        else if (aside is { Aside: var (title, name) })
        {
            var button = (aside with { Title = title, Name = name }).Small(Game.Ui);
            button.Tooltip = aside.Title;
            others.Add(button);
        }
        return (wayOn, others);
    }

    /// <param name="isStage">Whether it leads to the next stage of the story. It is golden then, as in the lobby.</param>
    Button LargeButton(Way way, bool isStage = false)
    {
        var button = isStage ? way.Golden(Game.Ui) : way.Large(Game.Ui);
        Game.Ui.Paint(button, ButtonRole.Primary);
        if (isStage) Game.Ui.Paint(button, Palette.Gold);
        return button.Sized(PanelWidth, Way.High);
    }

    /// <summary>The way to the next fight. With just enough energy for one more battle, the player can retry, but isn't led to the next stage.</summary>
    Way FindWayOn()
    {
        if (IsLesson) return new("LOBBY", "LOBBY", "", GoBack);
        if (IsTired) return new("LOBBY", "LOBBY", "", () => Leave(BackToLobby));
        return Next is { } next ? WayTo(next) : new("BACK", "BACK", "", GoBack);
    }

    /// <summary>The best task before the next fight: what this victory has made possible, or what makes the team stronger. Null if there is none.</summary>
    Way? FindTask()
    {
        if (IsLesson) return HasWonGear ? WayToGear() : Trainees.Find(Game) is { } fighter ? WayToTrain(fighter) : null;
        if (_report.Refusal is not null) return null;
        if (_friend is not null) return _friend.WayToMeet(Game, Leave);
        // Nothing distracts from the end of the story, except a fighter who has joined the player for it.
        if (IsEndOfStory) return WelcomeStep.Find(Game) is { } legend ? WayTo(legend) : null;
        if (EventPrize.Of(Game, _report.Stage.stageId) is { is_completed: true } won)
        {
            var prize = won.fighter_rarity is null ? GiftStep.FindPrize(Game) : WelcomeStep.Find(Game);
            if (prize is not null) return WayTo(prize);
        }
        if (HasWonGear) return WayToGear();
        return GrowthStep.After(Game, _report) is { FollowsVictory: true } step ? WayTo(step) : null;
    }

    /// <summary>Called when the player has done a task, to show the next one in its place.</summary>
    void GoOn()
    {
        RefreshRewards();
        BuildButtons();
    }

    Button RetryButton()
    {
        var (ui, missing) = (Game.Ui, Cost - Energy);
        Widget words = missing > 0
            ? ui.Text($"AGAIN\n<color=bad>{missing} energy missing", TextStyles.SmallButton with { Size = 24 }, TextAlign.Center)
            : new HorizontalStackPanel { Spacing = 12 }.With(
                ui.Text("AGAIN", TextStyles.Button).Middle(), ui.IconImage("energy", 40).Middle(), ui.Text($"{Cost}", TextStyles.Button).Middle());
        var retry = ui.Button(words, () => Leave(Retry));
        retry.Id = RetryId;
        if (missing > 0) (words.Opacity, retry.Padding) = (.7f, new Thickness(12, 0, 12, 8));
        return retry;
    }

    /// <summary>The box that this battle has brought, until the player has opened it.</summary>
    Item? FindBox()
    {
        var hasWon = _report.Rewards?.items.Exists(static item => item.item_id == Item.LootBox) == true;
        return hasWon ? Game.Session.items?.Find(static item => item is { item_id: Item.LootBox, amount: > 0 }) : null;
    }

    /// <summary>Updates the balances, and marks opened boxes.</summary>
    void RefreshRewards()
    {
        _balances.Refresh();
        foreach (var reward in _rewards.Shown) reward.Refresh();
    }

    /// <summary>The reward that shows the box, and after it was opened what it held.</summary>
    ItemReward? BoxPoster
    {
        get
        {
            var boxes = (_report.Rewards?.items ?? []).Where(static item => item.IsBox).Select(static item => item.item_id);
            return _rewards.Shown.FirstOrDefault(reward => reward.IsPoster && boxes.Contains(reward.ItemId));
        }
    }

    UnveilingOffer? OfferToWear(IReadOnlyList<Item> things)
    {
        BoxPoster?.TellContent(things);
        return WearOffer.Make(Game, things);
    }

    /// <summary>The button for a step. Boxes are opened here, without leaving the screen, and only once.</summary>
    Way? WayTo(GrowthStep step)
    {
        if (step is BoxStep) return _isDressed ? null : WayToGear();
        // On a bright button, colours couldn't be read.
        var why = TextMarkup.Strip(step.About);
        if (step.Who is not { } who) return new(step.Name, why, step.Name, Go, () => Game.Ui.IconImage(step.Icon, PictureSize));
        return new(step.Name, why, step.Name, Go,
            () => Framed(new FaceView(Game, FighterLooks.Of(who), PictureSize - 2 * FaceEdge)),
            step.Aside);

        void Go() => Leave(() => step.Take(Game, scene => Game.SceneChanger.LoadSceneReplacement(scene), GoOn));
    }

    Panel Framed(Widget face) => new Panel { Background = Game.Ui.Frames.Card, Padding = new(FaceEdge) }.With(face);

    Way WayTo(Challenge next) => new(next.Title, next.Title, next.Name, () => Leave(() =>
    {
        next.Choose(Game);
        Game.SceneChanger.LoadScene("StageDetails", over: next.Place);
    }));

    /// <summary>Shows what else this victory has brought: the end of the story or of a district, or new stars.</summary>
    void ShowNews()
    {
        // Nothing distracts from the new fighter.
        if (_friend is not null) return;
        if (IsEndOfStory) ShowBeatenBoss("<color=gold>The city is yours");
        else if (FollowingStage is { } following && IsNewRoad(following)) ShowEndOfRoad(following);
        else ShowNewStars();
    }

    /// <summary>Whether this victory has opened a stage that is the first of a district.</summary>
    bool IsNewRoad(Stage following) => StoryMap.NextStage(Game, _report.Battle.Difficulty == StagePlace.Hard) == following && Goal.Beyond(Game, StagePlace.Find(following.stageId)!).Done == 0;

    /// <summary>Shows what new stars are good for. Not in the first district, where there is enough else to read.</summary>
    void ShowNewStars()
    {
        if (_report.NewStars == 0 || _report.Battle.Index == 0 || Game.Session.userStageIndex <= StagePlace.StagesBeforeHard) return;
        ShowSign(LevelWide, new GainSign(Game, Clock, LevelWide, Phrases.Count(_report.NewStars, "NEW STAR", "NEW STARS"), [TellPrizeOfStars()]) { Stays = true });
        _isSignReplaceable = true;
    }

    /// <summary>The prize that the player has just won with stars, or the number missing for the next one.</summary>
    string TellPrizeOfStars()
    {
        var won = Game.Session.userQuests?.Find(static quest => quest is { mission_type: Mission.Stars, is_completed: true, is_rewards_claimed: false });
        if (won is not null) return $"<color=gold>{won.total_sub_task} stars: {EventPrize.Tell(won)}</color> in QUESTS";
        return StoryMap.TellMissingStars(Game) is { Length: > 0 } missing ? missing : "<color=gold>Every star in the city is yours";
    }

    /// <summary>Shows that the boss of a district is beaten, and what that has opened.</summary>
    void ShowEndOfRoad(Stage following)
    {
        var district = District.Find(StagePlace.Find(following.stageId)!.Zone)!;
        var prize = EventPrize.TellBest(Game, [.. StagePlace.All.Where(place => place.Zone == district.Zone && place.Difficulty == following.difficulty)]);
        var opensHard = _report.Battle.Index == StagePlace.StagesBeforeHard;
        ShowBeatenBoss($"The way to <color=gold>{district.AreaName}</color> is open", prize.Length == 0 ? "" : $"Win <color=gold>{prize}</color> there", opensHard ? "The first street is open on <color=gold>HARD</color>" : "");
    }

    void ShowBeatenBoss(params string[] lines)
    {
        const int wide = 640;
        ShowSign(wide, new GainSign(Game, Clock, wide, $"{Cast.MasterOf(_report.Stage).monsterName} is beaten!", lines));
    }
}
