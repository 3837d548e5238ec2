using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

public sealed partial class PlayResultController
{
    const int TeamMiddle = 570, FighterStep = 236, FighterHeight = 480, Floor = 1020, GainWide = 430, SignHigh = 300, SignEnd = 1070, PanelLeft = 1150, PanelWidth = 734, Gap = 16;

    /// <summary>When new fighters join the team after the tutorial, in seconds. By then its stars are shown.</summary>
    float JoinTime => IsLessonSkipped ? .5f : 1.4f;

    /// <summary>How long they walk, and how long each of them has the player's attention before anything else is shown, in seconds.</summary>
    const float WalkTime = .9f, IntroductionTime = 1.1f;

    /// <summary>When the clever turns are named, in seconds, and how much room their sign takes.</summary>
    const float CleverTime = .8f;
    const int CleverHigh = 50;

    /// <summary>How long the score counts up, in seconds.</summary>
    const float CountTime = 2;

    const int LadderWidth = 440, LevelWide = 760;

    /// <summary>How long the gain from a new item is shown, in seconds.</summary>
    const float GainTime = 3;

    /// <summary>The centre and the size of each star.</summary>
    static readonly (int X, int Y, int Size)[] Stars = [(TeamMiddle - 195, 290, 160), (TeamMiddle, 264, 204), (TeamMiddle + 195, 290, 160)];

    /// <inheritdoc cref="Stars"/>
    static readonly (int X, int Y, int Size)[] PairOfStars = [(TeamMiddle - 110, 276, 196), (TeamMiddle + 110, 276, 196)];

    /// <summary>Suggests what would make the team stronger for the next battle.</summary>
    readonly Panel _growth = new() { Width = TeamMiddle * 2, Top = 434 };
    readonly Panel _sign = new();
    readonly Panel _heading = new() { Width = PanelWidth - 64 }, _first = new() { Width = PanelWidth - 64 };
    readonly Panel _numbers = new() { Width = PanelWidth - 64, Height = 128 };
    readonly HorizontalStackPanel _buttons = new HorizontalStackPanel { Spacing = Gap }.At(PanelLeft, 908);
    RewardGrid _rewards = null!;
    EarnedLevel _level = null!;
    UserStatusBar _balances = null!;
    List<FighterView> _winners = [];

    void Build()
    {
        BuildWinners();
        BuildHeadline();
        if (!IsLessonSkipped) BuildStars();
        BuildSigns();
        BuildPanel();
        // After the tutorial, the buttons depend on what a level costs, and must not change while the player clicks.
        if (!IsLesson) BuildButtons();
        Root.With(_growth, _sign);
        Root.Widgets.Add(_buttons);
        Root.Widgets.Add(_balances = new UserStatusBar(Game));
    }

    /// <summary>The fighters who have won, celebrating.</summary>
    void BuildWinners()
    {
        _winners = _team.Select((fighter, slot) => Stand(fighter, slot, LeftOf(slot, _team.Count))).ToList();
        foreach (var (slot, view) in _winners.Index()) Clock.After(this, .3f + slot * .35f, () => view.Play(FigurePose.Taunt));
        if (_others.Count == 0) return;
        var team = _team.Count + _others.Count;
        var newcomers = _others.Select((fighter, place) => Stand(fighter, _team.Count + place, -FighterHeight - place * FighterStep)).ToList();
        Clock.After(this, JoinTime, () =>
        {
            foreach (var (slot, view) in _winners.Concat(newcomers).Index()) Walk(view, LeftOf(slot, team));
            foreach (var (place, fighter) in _others.Index())
                Clock.After(newcomers[place], WalkTime + place * IntroductionTime, () => Introduce(fighter, newcomers[place], LeftOf(_team.Count + place, team) + FighterHeight / 2));
            var names = string.Join(" and ", _others.AsEnumerable().Reverse().Select(static fighter => TextMarkup.Plain(fighter.name)));
            var sign = new Panel { Background = Game.Ui.Frames.Strip, Padding = new Thickness(26, 8, 26, 14) }.At(0, 0).Centered().With(Game.Ui.Text($"<color=gold>{names}</color> join your team!", TextStyles.Subtitle));
            Root.Widgets.Add(new Panel { Width = TeamMiddle * 2, Top = 440 }.With(sign));
            Game.Sound.PlaySFX("UI_ITEMACQUIRED");
            sign.TransformOrigin = new(.5f, .5f);
            Clock.Animate(sign, .25f, t => sign.Scale = new Vector2(1.5f - .5f * t), Ease.Overshoot);
        });
    }

    static int LeftOf(int slot, int team) => TeamMiddle + (int)(((team - 1) / 2f - slot) * FighterStep) - FighterHeight / 2;

    FighterView Stand(Fighter fighter, int slot, int left)
    {
        var view = new FighterView(Game, fighter, FighterHeight) { Reflected = .3f, Rest = IsLessonSkipped ? FigurePose.Idle : FigurePose.Cheer }.At(left, Floor - FighterHeight + slot % 2 * 16);
        Root.Widgets.Add(view);
        return view;
    }

    /// <summary>A new fighter comes forward for a moment. A plate at its feet says who it is, and what it is good at.</summary>
    void Introduce(Fighter fighter, FighterView view, int middle)
    {
        const int High = 92, Room = 10;
        const float Nearer = .24f, Comes = .2f;
        view.AnimateJoy();
        view.TransformOrigin = new(.5f, 1);
        Clock.Animate(view, Comes, t => view.Scale = new Vector2(1 + Nearer * t), Ease.Out,
            () => Clock.After(view, IntroductionTime - Comes, () => Clock.Animate(view, Comes, t => view.Scale = new Vector2(1 + Nearer * (1 - t)), Ease.Out)));
        _celebration.Throw("critical", new(middle, Floor - FighterHeight / 2), 1.8f);
        Game.Sound.PlaySFX("GAME_CHEER");
        var words = Game.Ui.Text($"<color=gold><size=34>{TextMarkup.Plain(fighter.name)}</size></color>\n{FighterWords.StrengthOf(fighter)}",
            TextStyles.Small with { Size = 21, Color = Palette.Paper }, TextAlign.Center, FighterStep - 2 * Room).Centered().Middle();
        var plate = new Panel { TransformOrigin = new(.5f, .5f), Background = Game.Ui.Frames.Card }.At(middle - FighterStep / 2 + Room / 2, SignEnd - High).Sized(FighterStep - Room, High).With(words);
        Root.Widgets.Add(plate);
        Clock.Animate(plate, .25f, t => plate.Scale = new Vector2(1.5f - .5f * t), Ease.Overshoot);
    }

    void Walk(FighterView view, int left)
    {
        var from = view.Left;
        view.Play(FigurePose.Walk);
        Clock.Animate(view, WalkTime, t => view.Left = from + (int)((left - from) * t), Ease.Out, () => view.Play(FigurePose.Taunt));
    }

    void BuildHeadline()
    {
        if (IsLessonSkipped)
        {
            Root.Widgets.Add(new Panel { Width = TeamMiddle * 2, Top = 250 }.With(Game.Ui.Text("YOUR TEAM", TextStyles.Headline with { Size = 110 }).Centered()));
            return;
        }
        var headline = Game.Ui.Text("VICTORY", TextStyles.Headline with { Size = 170, Outline = 10, LowerColor = Palette.Orange });
        headline.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(new Panel { Width = TeamMiddle * 2 }.With(headline.Centered()));
        Clock.Animate(headline, .3f, t => headline.Scale = new Vector2(2.2f - 1.2f * t), Ease.In, () => Backdrop.Camera.Shake(16));
    }

    void BuildStars()
    {
        // The team of the tutorial can't win the third star.
        var stars = _report.Stage.hasTutorial && Result.resultRate == PairOfStars.Length ? PairOfStars : Stars;
        foreach (var (star, (x, y, size)) in stars.Index())
        {
            AddStar(false, x, y, size);
            if (star >= Result.resultRate) continue;
            var won = AddStar(true, x, y, size);
            won.Visible = false;
            Clock.After(this, .4f + star * .5f, () =>
            {
                won.Visible = true;
                Clock.Animate(won, .22f, t => won.Scale = new Vector2(3 - 2 * t), Ease.In, () =>
                {
                    Game.Sound.PlaySFX("GAME_COMBOHIT");
                    Backdrop.Camera.Shake(14);
                    _celebration.Throw("critical", new(x, y), 1.5f);
                });
            });
        }
    }

    /// <summary>Below the stars, names what the player has thought of, and explains what the missing stars are for.</summary>
    void BuildSigns()
    {
        const int Top = 376;
        var isClever = _report.CleverTurns.Count > 0;
        if (isClever) ShowCleverTurns(Top, $"<color=gold>CLEVER!</color>  {string.Join(", ", _report.CleverTurns)}");
        // Players who win the first streets by pressing Space only learn here that there is more to it.
        else if (_report.Battle is { Index: > 0 and < 4, IsSkipped: false } && Result.resultRate == Stars.Length) ShowCleverTurns(Top, _report.IsAutomatic ? "AUTO never calls a <color=gold>team combination</color>. Lead the team yourself, and win sooner!"
            : "Call a <color=gold>team combination</color> next time: several strike in one turn.");
        if (Result.resultRate == Stars.Length || IsLessonSkipped) return;
        var sign = _report.Stage.hasTutorial ? StarRow.LessonSign(Game.Ui, Result.resultRate)
            : _report.Battle.IsSkipped ? StarRow.RuleSign(Game.Ui) : StarRow.MissedSign(Game.Ui, Result);
        Root.Widgets.Add(new Panel { Width = TeamMiddle * 2, Top = Top + (isClever ? CleverHigh : 0) }.With(sign.Centered()));
        if (isClever) _growth.Top += CleverHigh - 8;
    }

    /// <summary>A sign that appears with a cheer if there is something to praise.</summary>
    void ShowCleverTurns(int top, string text)
    {
        var sign = new Panel { Background = Game.Ui.Frames.Strip, Padding = new Thickness(26, 0), Height = CleverHigh, Visible = false, TransformOrigin = new(.5f, .5f) }.At(0, 0).Centered()
            .With(Game.Ui.Text(text, TextStyles.Body).Middle());
        Root.Widgets.Add(new Panel { Width = TeamMiddle * 2, Top = top }.With(sign));
        Clock.After(this, CleverTime, () =>
        {
            sign.Visible = true;
            if (_report.CleverTurns.Count == 0) return;
            Game.Sound.PlaySFX("GAME_CHEER");
            Clock.Animate(sign, .25f, t => sign.Scale = new Vector2(1.5f - .5f * t), Ease.Overshoot);
            foreach (var winner in _winners) winner.AnimateJoy();
        });
    }

    /// <summary>Shows what was only for the first victory, because the next one here brings less.</summary>
    void ShowFirst(Reward rewards)
    {
        var first = FirstVictory.In(Game, _report.Battle.Stage, rewards);
        if (first.Count == 0) return;
        var ui = Game.Ui;
        var row = new HorizontalStackPanel { Spacing = 6 }.FromRight().Middle().With(ui.Text("First victory:", TextStyles.Small with { Color = Palette.Gold }).Middle());
        foreach (var thing in first)
        {
            row.Widgets.Add(ui.IconImage($"item/{thing.item_id}", 32).Middle());
            if (thing.amount > 1) row.Widgets.Add(ui.Text($"{thing.amount:N0}", TextStyles.Small with { Color = Palette.Paper }).Middle());
        }
        row.Tooltip = "Only the first victory on a stage brings this. It is among the rewards below";
        _first.Widgets.Add(row);
    }

    /// <summary>Offers to put on an item that was just won, or else suggests what would help most.</summary>
    void ShowGrowth()
    {
        // Nothing distracts from the end of the story, except a fighter who joins the player for it.
        if (IsEndOfStory)
        {
            if (GrowthStep.FindFriend(Game) is { } friend) _growth.Widgets.Add(WayTo(friend));
            return;
        }
        if (EventPrize.Of(Game, _report.Stage.stageId) is { is_completed: true } won
            && (won.fighter_rarity is null ? GrowthStep.FindPrize(Game) : GrowthStep.FindFriend(Game)) is { } prize)
        {
            _growth.Widgets.Add(WayTo(prize));
            return;
        }
        // Their equipment may have changed since the battle.
        var team = _team.Select(fighter => Game.Session.getFighterById(fighter.fighter_id)).OfType<Fighter>();
        if (Outfit.BestUse(Game, team, [.. (_report.Rewards?.items ?? []).Select(static item => item.item_id)]) is var (fighter, slot, item))
        {
            var wear = GrowthStep.Wear(Game, fighter, slot, item, "PUT IT ON");
            var button = wear.MakeButton(Game, () => PutOn(fighter, slot, item, wear.Gain)).Centered();
            Game.Ui.Paint(button, ButtonRole.Normal);
            _growth.Widgets.Add(button);
        }
        else if (GrowthStep.After(Game, _report) is { } step)
            _growth.Widgets.Add(WayTo(step));
    }

    Button WayTo(GrowthStep step)
    {
        var button = step.MakeButton(Game, () => Leave(() => step.Take(Game, scene => Game.SceneChanger.LoadSceneReplacement(scene)))).Centered();
        if (step.Kind is GrowthKind.Friend or GrowthKind.Gift) Game.Ui.Paint(button, ButtonRole.Primary);
        return button;
    }

    void PutOn(Fighter fighter, int slot, Item item, string gain) => Game.Popups.Ask(
        () => Game.Backend.User.SaveEquipment(new Equipment(slot, fighter.fighter_id, item.rid ?? 0)), () =>
        {
            Game.Sound.PlaySFX("UI_EQUIP");
            var proud = _winners[_team.FindIndex(one => one.fighter_id == fighter.fighter_id)];
            proud.AnimateJoy();
            _growth.Widgets.Clear();
            ShowSign(proud.Left + FighterHeight / 2, GainWide, item.item_name, [gain]);
            // After that, the next suggestion takes its place.
            Clock.After(_growth, GainTime, ShowGrowth);
        });

    WearOffer? OfferToWear(IReadOnlyList<Item> things) => WearOffer.Make(Game, things);

    Image AddStar(bool isWon, int x, int y, int size)
    {
        var star = Game.Ui.Image(StarRow.Star(Game.Ui, isWon), size).At(x - size / 2, y - size / 2);
        star.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(star);
        return star;
    }

    void BuildPanel()
    {
        var ui = Game.Ui;
        var rows = new VerticalStackPanel { Spacing = 12 }.With(_heading.With(ui.Text("Stage " + _report.Battle.Name, TextStyles.Subtitle).Middle()));
        if (!IsLessonSkipped) rows.With(Numbers());
        rows.With(_first.With(ui.Text("REWARDS", TextStyles.Small).Middle()), _rewards = new(Game, Clock, PanelWidth - 64));
        _level = new EarnedLevel(Game, Clock, PanelWidth - 64, _report.LevelBefore) { OnLevel = CelebrateLevel }.FromBottom();
        Root.Widgets.Add(ui.Panel(ui.Frames.Window, 32).At(PanelLeft, 112).Sized(PanelWidth, 770).With(rows, _level));
    }

    /// <summary>The score and the time. If the stage has a ranking, they leave room for it.</summary>
    Panel Numbers()
    {
        var ui = Game.Ui;
        var score = ui.Text("0", TextStyles.Headline with { Size = IsRanked ? 72 : 84, LowerColor = null });
        Clock.Animate(score, CountTime, t => score.Text = $"{Result.score * t:N0}", static t => 1 - MathF.Pow(1 - t, 4),
            () => score.Style = score.Style with { Color = Palette.Gold });
        score.Tooltip = "Waves, damage, who still stands and few turns count. Your best score of each stage stands in RANKING.";
        // A skipped battle has no time, which also explains the score of 0.
        var spent = _report.Seconds is { } seconds ? $"{(int)seconds / 60:00}:{(int)seconds % 60:00}" : "SKIPPED";
        var time = IsRanked ? ui.Text("Clock " + spent, TextStyles.Small).FromBottom() : ui.Text(spent, TextStyles.Headline with { Size = 56, LowerColor = null }).FromRight();
        time.Tooltip = BattleReport.ClockHint;
        return _numbers.With(Number("SCORE", score), IsRanked ? time : Number(BattleReport.ClockName, time).FromRight());
    }

    /// <summary>Shows where the score stands among those of others, and what it takes to pass the next one.</summary>
    void ShowLadder() => _ = UseCase.Init(Left).withAction(() => Game.Backend.Stages.GetLeaderBoard(_report.Battle.Stage)).withSuccessAction(board =>
    {
        var ladder = new ScoreLadder(Game, board.scores, Result, LadderWidth).FromRight();
        _numbers.Widgets.Add(ladder);
        ladder.Climb(Clock, CountTime, () => _numbers.Widgets.Add(Game.Ui.Text(ladder.Goal, TextStyles.Small).FromRight().FromBottom()));
    }).excute();

    VerticalStackPanel Number(string name, TextView number) => new VerticalStackPanel().With(Game.Ui.Text(name, TextStyles.Small), number);

    void BuildButtons()
    {
        const int Small = 170;
        _buttons.Widgets.Clear();
        // The keyboard must not press a button that has been removed.
        Clock.Stop(_buttons);
        Game.Screen.NextStep = null;
        if (IsLesson)
        {
            if (FindBox() is { } box)
            {
                _buttons.Widgets.Add(Game.Ui.Button("LOBBY", GoBack, ButtonRole.Quiet, Small, 124));
                Add(BoxButton(box));
            }
            else if (GrowthStep.FindTrainee(Game) is { } fighter)
            {
                _buttons.Widgets.Add(Game.Ui.Button("LOBBY", GoBack, ButtonRole.Quiet, Small, 124));
                Add(TrainButton(fighter));
            }
            else Add(Game.Ui.Button("LOBBY", GoBack, ButtonRole.Primary));
            return;
        }
        var following = Following;
        // Without enough energy, the player can still look at the following stage.
        if (IsTired && following is not null) _buttons.Widgets.Add(StageButton(following, $"EP {following.stageIndex}", ButtonRole.Quiet).Sized(Small, 124));
        else if (IsTired || following is not null) _buttons.Widgets.Add(Game.Ui.Button("BACK", GoBack, ButtonRole.Quiet, Small, 124));
        _buttons.Widgets.Add(RetryButton().Sized(Small, 124));
        // With just enough energy for one more battle, the player can retry, but isn't led to the next stage.
        if (IsTired) Add(Game.Ui.Button("LOBBY", () => Leave(BackToLobby), ButtonRole.Primary));
        else if (following is not null) Add(StageButton(following, following.stageName, ButtonRole.Primary));
        else if (NextChallenge is { } next)
        {
            _buttons.Widgets.Insert(0, Game.Ui.Button("BACK", GoBack, ButtonRole.Quiet, Small, 124));
            Add(ChallengeButton(next));
        }
        else Add(Game.Ui.Button("BACK", GoBack, ButtonRole.Primary));

        // The most likely next step gets the widest button.
        void Add(Button step)
        {
            _buttons.Widgets.Add(step.Sized(PanelWidth - _buttons.Widgets.Count * (Small + Gap), 124));
            // A key that was still meant for the battle must not skip this screen.
            Clock.After(_buttons, 1, () => Game.Screen.NextStep = step);
        }
    }

    /// <summary>The box that this battle has brought, until the player has opened it.</summary>
    Item? FindBox() => _report.Rewards?.items.Exists(static item => item.item_id == Item.LootBox) == true
        ? Game.Session.items?.Find(static item => item is { item_id: Item.LootBox, amount: > 0 }) : null;

    /// <summary>After the tutorial: first to what the fighters can wear in the next battle.</summary>
    Button BoxButton(Item box)
    {
        var button = Game.Ui.Button(Game.Ui.Text("<size=24>YOUR FIRST REWARD</size>\nOPEN THE BOX", TextStyles.Button with { Size = 36 }, TextAlign.Center),
            () => BoxOpening.Open(Game, box, EndBox, OfferToWear), ButtonRole.Primary);
        button.Id = "OPEN THE BOX";
        return button;
    }

    void EndBox()
    {
        _balances.Refresh();
        foreach (var reward in _rewards.Widgets.OfType<ItemReward>()) reward.Refresh();
        BuildButtons();
    }

    /// <summary>After the tutorial: to the gym, where the player can spend the GRIT that the battle has brought.</summary>
    Button TrainButton(Fighter fighter)
    {
        var words = Game.Ui.Text($"<size=24>SPEND YOUR GRIT</size>\nTRAIN {TextMarkup.Plain(fighter.name).ToUpperInvariant()}", TextStyles.Button with { Size = 36 }, TextAlign.Center);
        var button = Game.Ui.Button(words, () => Leave(() =>
        {
            SelectedFighter.Save(Game, fighter);
            Game.SceneChanger.LoadSceneReplacement("Gym");
        }), ButtonRole.Primary);
        button.Id = "TRAIN";
        return button;
    }

    /// <summary>The button for the following stage. If the player has won that before, it isn't titled as the next stage.</summary>
    Button StageButton(Stage stage, string name, ButtonRole role)
    {
        var title = StoryMap.IsWon(Game.Session, stage) ? "GO ON TO" : StoryMap.NextTitle;
        var style = TextStyles.Button with { Size = role == ButtonRole.Primary ? 36 : 30 };
        var button = Game.Ui.Button(Game.Ui.Text($"<size=24>{title}</size>\n{name}", style, TextAlign.Center), () => Leave(() => OpenStage(stage)), role);
        button.Id = title;
        return button;
    }

    /// <summary>The button for the next challenge, after the last stage of a road.</summary>
    Button ChallengeButton(Challenge next)
    {
        var words = Game.Ui.Text($"<size=24>{next.Title}</size>\n{next.Name}", TextStyles.Button with { Size = 36 }, TextAlign.Center);
        var button = Game.Ui.Button(words, () => Leave(() =>
        {
            next.Choose(Game);
            Game.SceneChanger.LoadSceneReplacement("StageDetails");
        }), ButtonRole.Primary);
        button.Id = next.Title;
        return button;
    }

    /// <summary>Shows the progress toward the next goal, or a small button for the player's next stage if it isn't the following one.</summary>
    void ShowNextStage()
    {
        var ui = Game.Ui;
        if (IsEndOfStory) ShowSign(TeamMiddle, 640, $"{Cast.MasterOf(_report.Stage).monsterName} is beaten!", ["<color=gold>The city is yours"]);
        if (_report.Battle.Index == 0 || StoryMap.NextStage(Game, _report.Battle.Difficulty == StagePlace.Hard) is not { } next) return;
        if (next == Following)
        {
            ShowGoal();
            return;
        }
        // The large button leads there already.
        if (!IsTired && Following is null) return;
        var words = ui.Text($"<color=gold><size=20>{StoryMap.NextTitle}</size></color>  {next.stageName}", TextStyles.SmallButton with { Size = 24 });
        var way = ui.Button(words, () => Leave(() => OpenStage(next)), ButtonRole.Quiet).FromRight().Middle();
        (way.Id, way.Height, way.Padding) = (StoryMap.NextTitle, 52, new Thickness(18, 0, 18, 6));
        _heading.Widgets.Add(way);
    }

    /// <summary>The progress toward the same goal as in the lobby.</summary>
    void ShowGoal()
    {
        var goal = Goal.Of(Game);
        var way = new HorizontalStackPanel { Spacing = 10, TransformOrigin = new(.5f, .5f) }.FromRight().Middle()
            .With(new StepBar(Game.Ui, goal.Done, goal.Steps, 250).Middle(), goal.Picture(Game, 52));
        way.Tooltip = $"{goal.Name} {goal.Text}. {goal.Before}";
        _heading.Widgets.Add(way);
        Clock.Animate(way, .3f, t => way.Scale = new(1.5f - .5f * t), Ease.Overshoot);
        if (goal.Done == 0) ShowEndOfRoad();
    }

    /// <summary>The boss of a district is beaten, which opens more than the next stage.</summary>
    void ShowEndOfRoad()
    {
        var next = District.Find(StagePlace.Find(Following!.stageId)!.Zone)!.AreaName;
        ShowSign(TeamMiddle, 640, $"{Cast.MasterOf(_report.Stage).monsterName} is beaten!",
            [$"The way to <color=gold>{next}</color> is free", _report.Battle.Index == StagePlace.StagesBeforeHard ? "and so is the first street on <color=gold>HARD</color>" : ""]);
    }

    /// <summary>The whole team cheers for the player's new level.</summary>
    void CelebrateLevel(int level)
    {
        foreach (var winner in _winners) winner.AnimateJoy();
        _celebration.Throw("critical", new(TeamMiddle, Floor - SignHigh), 2);
        // A message about a beaten boss takes precedence.
        if (_sign.Widgets.Count > 0) return;
        Game.Settings.SetInt(SavedKeys.SeenLevel(Game.Session), level);
        ShowSign(TeamMiddle, LevelWide, new GainSign(Game, Clock, LevelWide, $"LEVEL {level}", [PlayerLevel.TellGift(Game, level)], picture: PlayerPicture.Own(Game, 96)));
    }

    /// <summary>Shows a message at the feet of the winners, below their faces and hands.</summary>
    void ShowSign(int middle, int wide, string title, IEnumerable<string> lines) => ShowSign(middle, wide, new GainSign(Game, Clock, wide, title, lines));

    void ShowSign(int middle, int wide, GainSign sign)
    {
        _sign.Widgets.Clear();
        _sign.At(middle - wide / 2, SignEnd - SignHigh).Sized(wide, SignHigh).With(sign);
    }

    Button RetryButton()
    {
        var ui = Game.Ui;
        var retry = ui.Button(new VerticalStackPanel()
            .With(ui.Text("AGAIN", TextStyles.Button).Centered(), ui.Price("energy", Cost, Energy >= Cost)), () => Leave(Retry));
        retry.Id = "RETRY";
        return retry;
    }

    /// <summary>Shows the server's answer: the rewards appear one by one, while the balances already include them.</summary>
    void ShowAnswer()
    {
        if (_report.Refusal is { } refusal)
        {
            _rewards.Refuse(refusal, _report.IsUnheard);
            // The victory doesn't count, so it opens no new stages.
            BuildButtons();
            return;
        }
        _balances.Refresh();
        // Only now is it known what this victory has opened.
        if (IsLesson || NextChallenge is not null) BuildButtons();
        ShowNextStage();
        if (IsRanked) ShowLadder();
        if (_report.Rewards is not { } rewards) return;
        // New players don't know the rewards yet, so each one is explained.
        if (IsLesson) Clock.After(_rewards, _others.Count == 0 ? 0 : JoinTime + WalkTime + _others.Count * IntroductionTime - .5f, () => _rewards.Show(ItemReward.Explained(Game, rewards, EndBox, OfferToWear), columns: 1));
        else
        {
            _rewards.Show(ItemReward.Of(Game, rewards, _balances.Refresh, OfferToWear));
            ShowFirst(rewards);
            ShowGrowth();
        }
        Clock.After(_level, 1, () => _level.GrowTo(PlayerLevel.Of(Game.Session.userStatus)));
    }
}
