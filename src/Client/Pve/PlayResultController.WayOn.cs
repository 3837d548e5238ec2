using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

// What comes next: one large button, always in the same place, and quiet ones for everything else
public sealed partial class PlayResultController
{
    const int Gap = 14, SideHigh = 78, PictureSize = 92, FaceEdge = 5;

    const string RetryId = "RETRY";

    /// <summary>Seconds until keys press the large button.</summary>
    const float KeyTime = .7f;

    readonly VerticalStackPanel _buttons = new VerticalStackPanel { Spacing = Gap }.At(PanelLeft, 834);

    /// <summary>The button that the player is led to. It looks the same from the start until it is clicked.</summary>
    Button _wayOn = null!;

    /// <summary>The large button leads to the next stage of the story. Then it has the same colour as in the lobby.</summary>
    bool _leadsOn;

    void BuildButtons()
    {
        _buttons.Widgets.Clear();
        // The keyboard must not press a button that has been removed.
        Clock.Stop(_buttons);
        Game.Screen.NextStep = null;
        var others = ChooseWays();
        _buttons.Widgets.Add(_wayOn.Sized(PanelWidth, Way.High));
        Game.Ui.Paint(_wayOn, ButtonRole.Primary);
        if (_leadsOn) Game.Ui.Paint(_wayOn, Palette.Gold);
        // Whoever is still clicking on what was there before must not start anything.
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
        // The page before the next fight will need its result.
        Game.Outlook.Look();
        // Nor must a key that was meant for the battle.
        Clock.After(_buttons, KeyTime, () =>
        {
            if (_buttons.Visible) Game.Screen.NextStep = _wayOn;
        });
    }

    /// <summary>Makes the large button: for what is to be done first, or else for the way on. Returns those for everything else.</summary>
    List<Button> ChooseWays()
    {
        if (LeadsToEnding)
        {
            _wayOn = new Way("CELEBRATE", "UP ON THE ROOF", "CELEBRATE", GoBack).Large(Game.Ui);
            return [];
        }
        var (task, onward, next) = (FindTask(), FindWayOn(), Next);
        var isNew = !IsLesson && onward.Id == StoryMap.NextTitle;
        var aside = isNew && task?.Aside is not null ? task : null;
        if (aside is not null) task = null;
        var hasTask = task is not null;
        _leadsOn = isNew && !hasTask;
        _wayOn = _leadsOn ? onward.Golden(Game.Ui) : (task ?? onward).Large(Game.Ui);
        if (IsLesson) return hasTask ? [onward.Small(Game.Ui)] : [];
        List<Button> others = [RetryButton()];
        // Without enough energy, the player can still look at the next stage.
        if (IsTired && next is not null) others.Add(WayTo(next).Small(Game.Ui));
        else if (IsTired || hasTask || onward.Id != "BACK") others.Add(Game.Ui.Button("BACK", GoBack));
        // Nobody has to do the rest first.
        if (hasTask && onward.Id != "BACK") others.Add(onward.Small(Game.Ui));
        else if (MoreStars is { } stars) others.Add(WayTo(stars).Small(Game.Ui));
        else if (aside is { Aside: var (title, name) })
        {
            var button = (aside with { Title = title, Name = name }).Small(Game.Ui);
            button.Tooltip = aside.Title;
            others.Add(button);
        }
        return others;
    }

    /// <summary>The way to the next fight. With just enough energy for one more battle, the player can retry, but isn't led to the next stage.</summary>
    Way FindWayOn()
    {
        if (IsLesson) return new("LOBBY", "LOBBY", "", GoBack);
        if (IsTired) return new("LOBBY", "LOBBY", "", () => Leave(BackToLobby));
        return Next is { } next ? WayTo(next) : new("BACK", "BACK", "", GoBack);
    }

    /// <summary>What this victory makes possible, and what makes the team stronger for the next fight. Null if there is nothing that can be done now.</summary>
    Way? FindTask()
    {
        if (IsLesson) return HasWonGear ? WayToGear() : Trainees.Find(Game) is { } fighter ? WayToTrain(fighter) : null;
        if (_report.Refusal is not null) return null;
        if (_friend is not null) return WayToMeet(_friend);
        // Nothing distracts from the end of the story, except a fighter who has joined the player for it.
        if (IsEndOfStory) return WelcomeStep.Find(Game) is { } legend ? WayTo(legend) : null;
        if (EventPrize.Of(Game, _report.Stage.stageId) is { is_completed: true } won)
        {
            var prize = won.fighter_rarity is null ? GiftStep.FindPrize(Game) : WelcomeStep.Find(Game);
            if (prize is not null) return WayTo(prize);
        }
        if (HasWonGear) return WayToGear();
        // What takes longer waits in the lobby.
        return GrowthStep.After(Game, _report) is { } step and not (RecruitStep or GearStep) ? WayTo(step) : null;
    }

    /// <summary>The next step takes the place of the one that the player has taken.</summary>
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

    /// <summary>Shows what the player has got since, and which boxes are open.</summary>
    void RefreshRewards()
    {
        _balances.Refresh();
        foreach (var reward in _rewards.Shown) reward.Refresh();
    }

    /// <summary>The box among the rewards. What it has held is on its poster once it is open.</summary>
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

    /// <summary>What winners can put on doesn't lead away, and whatever is left to choose after that is no matter of a victory.</summary>
    Way? WayTo(GrowthStep step)
    {
        if (step is GearStep or BoxStep) return _isDressed ? null : WayToGear();
        // On a bright button, coloured words couldn't be read.
        var why = TextMarkup.Strip(step.About);
        if (step.Who is not { } who) return new(step.Name, why, step.Name, Go, () => Game.Ui.IconImage(step.Icon, PictureSize));
        return new(step.Name, why, step.Name, Go,
            () => Framed(new FaceView(Game, FighterLooks.Of(who), PictureSize - 2 * FaceEdge)),
            step is TrainStep ? ("TRAIN", TextMarkup.Plain(who.name).ToUpperInvariant()) : null);

        void Go() => Leave(() => step.Take(Game, scene => Game.SceneChanger.LoadSceneReplacement(scene), GoOn));
    }

    Panel Framed(Widget face) => new Panel { Background = Game.Ui.Frames.Card, Padding = new(FaceEdge) }.With(face);

    Way WayTo(Challenge next) => new(next.Title, next.Title, next.Name, () => Leave(() =>
    {
        next.Choose(Game);
        Game.SceneChanger.LoadScene("StageDetails", over: next.Place);
    }));

    /// <summary>Tells what else this victory has opened, and how far the next great aim is.</summary>
    void ShowNews()
    {
        // Nothing distracts from the new fighter.
        if (_friend is not null) return;
        if (IsEndOfStory) ShowBeatenBoss("<color=gold>The city is yours");
        else if (Following is { } following && IsNewRoad(following)) ShowEndOfRoad(following);
        else ShowNewStars();
    }

    /// <summary>This victory has opened the stage, and it is the first one on the way to another goal.</summary>
    bool IsNewRoad(Stage following) => StoryMap.NextStage(Game, _report.Battle.Difficulty == StagePlace.Hard) == following && Goal.Beyond(Game, StagePlace.Find(following.stageId)!).Done == 0;

    /// <summary>Says what new stars are good for, once the first district is won. Before that there is enough to read.</summary>
    void ShowNewStars()
    {
        if (_report.NewStars == 0 || _report.Battle.Index == 0 || Game.Session.userStageIndex <= StagePlace.StagesBeforeHard) return;
        ShowSign(LevelWide, new GainSign(Game, Clock, LevelWide, Phrases.Count(_report.NewStars, "NEW STAR", "NEW STARS"), [TellPrizeOfStars()]) { Stays = true });
        _hasLightSign = true;
    }

    /// <summary>The prize that the player has just won with them, or how far the next one is.</summary>
    string TellPrizeOfStars()
    {
        var won = Game.Session.userQuests?.Find(static quest => quest is { mission_type: Mission.Stars, is_completed: true, is_rewards_claimed: false });
        if (won is not null) return $"<color=gold>{won.total_sub_task} stars: {EventPrize.Tell(won)}</color> in QUESTS";
        return StoryMap.TellMissingStars(Game) is { Length: > 0 } missing ? missing : "<color=gold>Every star in the city is yours";
    }

    /// <summary>The boss of a district is beaten, which opens more than the next stage.</summary>
    void ShowEndOfRoad(Stage following)
    {
        var next = District.Find(StagePlace.Find(following.stageId)!.Zone)!.AreaName;
        var opensHard = _report.Battle.Index == StagePlace.StagesBeforeHard;
        ShowBeatenBoss($"The way to <color=gold>{next}</color> is open", opensHard ? "The first street is open on <color=gold>HARD</color>" : "");
    }

    void ShowBeatenBoss(params string[] lines)
    {
        const int wide = 640;
        ShowSign(wide, new GainSign(Game, Clock, wide, $"{Cast.MasterOf(_report.Stage).monsterName} is beaten!", lines));
    }
}
