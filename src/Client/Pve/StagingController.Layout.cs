using Dorvane.Client.Battle;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

public sealed partial class StagingController
{
    const int Floor = 800, TeamHeight = 470, TeamStep = 208, EnemiesLeft = 996, EnemiesTop = 88, RefillWide = 274, EditWide = 300, EditHigh = 84;

    readonly HorizontalStackPanel _buttons = new HorizontalStackPanel { Spacing = 18 }.FromRight().Middle();

    /// <summary>The buttons that change the team.</summary>
    readonly VerticalStackPanel _teamButtons = new() { Spacing = 8, Width = EditWide };
    readonly Panel _offer = new();
    Button _edit = null!;

    /// <summary>Opens the boxes that the player has won, which comes before the fight. Null if there are none.</summary>
    Button? _boxes;
    TextView _score = null!;

    /// <summary>The line below the stars: how far the team gets here by itself, or how to win all stars.</summary>
    TextView _about = null!;
    UserStatusBar _balances = null!;

    int Cost => _stage!.stageEnegyCost;

    void Build(BaseStage stage)
    {
        BuildTitle(stage);
        Root.Widgets.Add(new TeamStands(Game, _team, TeamHeight, TeamStep, ClickEditTeam).At(56, Floor - TeamHeight));
        Root.Widgets.Add(new EnemyLineUp(Game, stage, IsSecret).At(EnemiesLeft, EnemiesTop));
        Root.Widgets.Add(Game.Ui.Text("VS", TextStyles.Headline with { Size = 170, Outline = 9, LowerColor = Palette.Red }).At(-10, 300).Centered());
        BuildFoot(stage);
        Root.Widgets.Add(_balances = new UserStatusBar(Game));
    }

    void BuildTitle(BaseStage stage)
    {
        var ui = Game.Ui;
        var waves = stage.eventBlockList.Count;
        _about = ui.Text("", TextStyles.Small with { Color = Palette.Paper });
        var about = ui.Panel(ui.Frames.Strip, 14).With(_about);
        about.Visible = false;
        // Experienced players find the rule in the tooltip of the stars.
        if (_stars < StageResult.AllStars && !Novelty.Routine.IsOpen(Game)) Tell(StarRow.Rule);
        var place = Phrases.Count(waves, "wave");
        if (_battle.Area.Length > 0) place = $"{_battle.Area}, {place}";
        // Before the first victory this is how far the team got, and later what has cost the last star.
        if (BattleReport.TellBest(Game, stage, _battle.Stage) + BattleReport.TellMissedStar(Game, _battle.Stage) is { Length: > 0 } best) place += $".  <color=gold>{best}</color>";
        var title = new HorizontalStackPanel { Spacing = 26 }.With(
            ui.Text("Stage " + _battle.Name, TextStyles.Title), new StarRow(ui, 44, _stars) { Tooltip = StarRow.Rule }.Middle());
        if (_stars < StageResult.AllStars && _battle.Index > 0)
        {
            var missing = ui.Text(StoryMap.TellMissingStars(Game), TextStyles.Small with { Color = Palette.Gold, Outline = 2 }).Middle();
            missing.Tooltip = StarRow.Rule;
            title.Widgets.Add(missing);
        }
        Root.Widgets.Add(ui.Heading(GoBack, ui.Text(place, TextStyles.Small), title, about));
    }

    /// <summary>Adds a line below the stars.</summary>
    void Tell(string line) => (_about.Text, _about.Parent.Visible) = (_about.Text.Length > 0 ? $"{_about.Text}\n{line}" : line, true);

    void BuildFoot(BaseStage stage)
    {
        var ui = Game.Ui;
        const int RewardsLeft = EditWide + 52, Apart = 44;
        var rewards = new RewardsAhead(Game, stage, _battle.Stage).At(RewardsLeft, 0).Middle();
        // The ranking's answer comes a moment later.
        _score = ui.Text("-", TextStyles.Number with { Size = 44 });
        // Before the first victory there is no best score.
        var best = new VerticalStackPanel { Spacing = 8, Visible = !rewards.HasFirst }.At(RewardsLeft + rewards.Measure(Canvas.Bounds.Size).X + Apart, 5)
            .With(ui.Text("YOUR BEST", TextStyles.Small), _score);

        ShowButtons();
        _edit = ui.Button("EDIT TEAM", ClickEditTeam, ButtonRole.Quiet, EditWide, EditHigh);
        // The team for the tournament can't be changed.
        Widget team = stage.isTournament ? ui.Text("The club sends\nits own team.", TextStyles.Body) : _teamButtons.With(_edit);
        Root.Widgets.Add(ui.Panel(padding: 24).Sized(1864, 196).Centered().FromBottom(14).With(
            team.Middle(),
            rewards,
            best,
            _buttons));
    }

    /// <summary>Tells how likely the team wins by itself. This replaces the rule for the stars.</summary>
    void ShowChance(Rehearsal now)
    {
        _about.Text = "";
        Tell($"AUTO {now.Tell()} without your help{TellGrowth(now)}.");
        _about.Style = TextStyles.Body;
        _about.Parent.Tooltip = "Both teams have fought here unseen. You play better than AUTO: it seldom uses cards and ultimates.";
    }

    /// <summary>Keeps a place for a suggestion, which comes later. If it moved the other button, the player could click on the wrong one.</summary>
    void AwaitBetter()
    {
        if (_stage!.isTournament) return;
        _edit.Height = 52;
        _offer.Sized(EditWide, 88);
        _teamButtons.Widgets.Insert(0, _offer);
    }

    /// <summary>Shows a text in the place of the suggestion.</summary>
    void Remark(string text)
    {
        _offer.Widgets.Clear();
        _offer.Widgets.Add(Game.Ui.Text(text, TextStyles.Small, TextAlign.Center, EditWide).Middle());
    }

    /// <summary>Suggests a step that makes the team stronger.</summary>
    Button Offer(GrowthStep step, ButtonRole role = ButtonRole.Normal)
    {
        const int high = 88;
        var ui = Game.Ui;
        var words = ui.Text($"{step.Name}\n{step.About}", TextStyles.SmallButton with { Size = 27 }, TextAlign.Center, EditWide - 16);
        if (words.Measure(Canvas.Bounds.Size).Y > high) words.Text = step.Name;
        var button = ui.Button(words, () => step.Take(Game, scene => Game.SceneChanger.LoadScene(scene), Reopen), role).Sized(EditWide, high);
        (button.Id, button.Padding, button.Tooltip) = ("TAKE", new Thickness(8, 0, 8, 8), step.About);
        _offer.Widgets.Clear();
        _offer.Widgets.Add(button);
        return button;
    }

    /// <summary>Shows the button for the battle. If there isn't enough energy for it, a button for more energy comes first, and so do boxes.</summary>
    void ShowButtons()
    {
        var ui = Game.Ui;
        _buttons.Widgets.Clear();
        var refill = Energy < Cost ? RefillButton() : null;
        var others = new VerticalStackPanel { Spacing = 6 }.Middle();
        if (refill is not null) others.Widgets.Add(refill);
        if (!_stage!.isDungeon) others.Widgets.Add(SkipButton(isSlim: refill is not null));
        _buttons.Widgets.Add(others);
        var missing = Cost - Energy;
        var fight = missing > 0 ? (Widget)ui.Text($"FIGHT!\n<size=30><color=bad>{missing} energy missing", TextStyles.BigButton with { Size = 58 }, TextAlign.Center)
            : new HorizontalStackPanel { Spacing = 26 }.With(ui.Text("FIGHT!", TextStyles.BigButton with { Size = 70 }), ui.Price("energy", Cost, isAffordable: true));
        var start = ui.Button(fight, OnGameStartClick, refill is not null ? ButtonRole.Quiet : _boxes is not null ? ButtonRole.Normal : ButtonRole.Primary).Sized(480, 148).Middle();
        (start.Id, start.Tooltip) = ("FIGHT!", "Every fight costs energy. You regain 1 point a minute, also while you fight.");
        _buttons.Widgets.Add(start);
        (Game.Screen.NextStep, Game.Screen.IsStepDear) = (_boxes ?? refill ?? start, _boxes is null && refill is not null && Charge is not null);
    }

    /// <param name="isSlim">Whether it shares its place with another button.</param>
    Button SkipButton(bool isSlim)
    {
        var price = HasSkippingFrame ? $"{Cost} energy" : HasPass ? $"{Cost} energy, a pass" : "needs a skip pass";
        var isFar = _stars < StageResult.AllStars;
        var words = isFar ? $"<size=28>SKIP</size>{(isSlim ? "  " : "\n")}<size=24>after 3 stars"
            : isSlim ? $"<size=28>SKIP</size>  <size=24>{price}"
            : $"<size=32>SKIP</size>\n<size=24>{price}\n<color=gold>+{Stage.QelOfSkip} QEL, +{Stage.GritOfSkip} GRIT";
        var skip = Game.Ui.Button(Game.Ui.Text(words, TextStyles.Button, TextAlign.Center), OnSkip)
            .Sized(isSlim ? RefillWide : 190, isSlim ? 54 : isFar ? 84 : 118);
        if (!CanSkip)
        {
            // The button stays enabled, because a click tells the reason.
            Game.Ui.Paint(skip, Color.Lerp(Palette.Dusk, Palette.Ink, .5f));
            skip.Content.Opacity = .7f;
        }
        skip.Id = "SKIP";
        skip.Tooltip = $"Once you have three stars here, you get {Stage.QelOfSkip} QEL, {Stage.GritOfSkip} GRIT without a fight. "
            + "It counts for quests. It costs the energy of a fight and a skip pass, which some picture frames replace";
        return skip;
    }

    /// <summary>The smallest thing in the bag that brings energy.</summary>
    Item? Charge => Game.Session.items?.Where(static item => item is { IsEnergy: true, amount: > 0 }).MinBy(static item => item.item_id);

    /// <summary>Uses energy from the bag, or else leads to the market. Null if neither is possible.</summary>
    Button? RefillButton()
    {
        var charge = Charge;
        if (charge is null && !MarketWay.IsOpen(Game)) return null;
        var ui = Game.Ui;
        var words = ui.Text($"MORE ENERGY\n<size=24>{charge?.item_name ?? "in the market"}", TextStyles.Button).Middle();
        var refill = ui.Button(new HorizontalStackPanel { Spacing = 12 }.With(ui.IconImage(charge is null ? "ui/shop" : $"item/{charge.item_id}", 60).Middle(), words), () =>
        {
            if (charge is null) Game.SceneChanger.LoadScene("Market");
            else Refill(charge);
        }, ButtonRole.Primary).Sized(RefillWide, 88);
        (refill.Id, refill.Padding) = ("MORE ENERGY", new Thickness(6, 4, 22, 12));
        refill.Tooltip = $"Or wait {Phrases.Count(Cost - Energy, "minute")}: you regain 1 energy a minute";
        return refill;
    }

    /// <summary>The player's best score here and its place in the ranking, which the next fight can improve.</summary>
    void ShowScore(UserScore? best) => _score.Text = best is null ? "0" : $"{best.score:N0}<size=26><color=quiet>  rank {best.rank}";
}
