using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

public sealed partial class PlayResultController
{
    const int TeamMiddle = 570, FighterStep = 236, FighterHeight = 540, Floor = 1036, PanelLeft = 1150, PanelWidth = 734, Gap = 16;

    /// <summary>By then the stars of the lesson shine.</summary>
    const float JoinTime = 1.4f;

    /// <summary>Middle and size of each star.</summary>
    static readonly (int X, int Y, int Size)[] Stars = [(TeamMiddle - 200, 312, 170), (TeamMiddle, 284, 220), (TeamMiddle + 200, 312, 170)];

    /// <summary>The third is for a team of four, and the lesson is fought by two.</summary>
    static readonly (int X, int Y, int Size)[] LessonStars = [(TeamMiddle - 118, 298, 200), (TeamMiddle + 118, 298, 200)];

    readonly HorizontalStackPanel _buttons = new HorizontalStackPanel { Spacing = Gap }.At(PanelLeft, 908);
    TextView _score = null!;
    RewardGrid _rewards = null!;
    EarnedLevel _level = null!;
    UserStatusBar _balances = null!;

    void Build()
    {
        BuildWinners();
        BuildHeadline();
        BuildStars();
        BuildStarRule();
        BuildPanel();
        BuildButtons();
        Root.Widgets.Add(_buttons);
        Root.Widgets.Add(_balances = new UserStatusBar(Game));
    }

    /// <summary>Whoever has won stands there and enjoys it.</summary>
    void BuildWinners()
    {
        var winners = _team.Select((fighter, slot) => Stand(fighter, slot, LeftOf(slot, _team.Count))).ToList();
        foreach (var (slot, view) in winners.Index()) Clock.After(this, .3f + slot * .35f, () => view.Play(FigurePose.Taunt));
        if (_others.Count == 0) return;
        var team = _team.Count + _others.Count;
        var newcomers = _others.Select((fighter, place) => Stand(fighter, _team.Count + place, -FighterHeight - place * FighterStep)).ToList();
        Clock.After(this, JoinTime, () =>
        {
            foreach (var (slot, view) in winners.Concat(newcomers).Index()) Walk(view, LeftOf(slot, team));
            var names = string.Join(" and ", _others.AsEnumerable().Reverse().Select(static fighter => TextMarkup.Plain(fighter.name)));
            var sign = new Panel { Background = Game.Ui.Frames.Strip, Padding = new Thickness(26, 8, 26, 14) }.At(0, 0).Centered().With(Game.Ui.Text($"<color=gold>{names}</color> join your team!", TextStyles.Subtitle));
            Root.Widgets.Add(new Panel { Width = TeamMiddle * 2, Top = 430 }.With(sign));
            Game.Sound.PlaySFX("UI_ITEMACQUIRED");
            sign.TransformOrigin = new(.5f, .5f);
            Clock.Animate(sign, .25f, t => sign.Scale = new Vector2(1.5f - .5f * t), Ease.Overshoot);
        });
    }

    static int LeftOf(int slot, int team) => TeamMiddle + (int)(((team - 1) / 2f - slot) * FighterStep) - FighterHeight / 2;

    FighterView Stand(Fighter fighter, int slot, int left)
    {
        var view = new FighterView(Game, fighter, FighterHeight) { Reflected = .3f }.At(left, Floor - FighterHeight + slot % 2 * 16);
        Root.Widgets.Add(view);
        return view;
    }

    void Walk(FighterView view, int left)
    {
        var from = view.Left;
        view.Play(FigurePose.Walk);
        Clock.Animate(view, .9f, t => view.Left = from + (int)((left - from) * t), Ease.Out, () => view.Play(FigurePose.Taunt));
    }

    void BuildHeadline()
    {
        var headline = Game.Ui.Text("VICTORY", TextStyles.Headline with { Size = 170, Outline = 10, LowerColor = Palette.Orange });
        headline.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(new Panel { Width = TeamMiddle * 2 }.With(headline.Centered()));
        Clock.Animate(headline, .3f, t => headline.Scale = new Vector2(2.2f - 1.2f * t), Ease.In, () => Backdrop.Camera.Shake(16));
    }

    void BuildStars()
    {
        foreach (var (star, (x, y, size)) in (_report.Stage.hasTutorial ? LessonStars : Stars).Index())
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

    /// <summary>After the stars, what the missing ones were for.</summary>
    void BuildStarRule()
    {
        if (IsLesson || Result.resultRate == Stars.Length) return;
        Root.Widgets.Add(new Panel { Width = TeamMiddle * 2, Top = 404 }.With(StarRow.RuleSign(Game.Ui).Centered()));
    }

    /// <summary>What the GRIT of this battle is good for, and where.</summary>
    void ShowWayToGym(Fighter fighter)
    {
        var ui = Game.Ui;
        var words = new HorizontalStackPanel { Spacing = 14 }.With(ui.IconImage("milestone/tiger", 44).Middle(),
            ui.Text($"<color=gold>{TextMarkup.Plain(fighter.name)}</color> can reach level {fighter.level + 1} in the GYM", TextStyles.SmallButton).Middle(), ui.IconImage("ui/go", 36).Middle());
        var button = ui.Button(words, () => Leave(() => OpenGym(fighter)), ButtonRole.Quiet);
        (button.Id, button.Height, button.Padding) = ("GYM", 72, new Thickness(24, 2, 24, 8));
        Root.Widgets.Add(new Panel { Width = TeamMiddle * 2, Top = 470 }.With(button.Centered()));
    }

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
        var numbers = new Panel().Sized(PanelWidth - 64, 128).With(Number("SCORE", _score = ui.Text("0", TextStyles.Headline with { Size = 84, LowerColor = null })));
        if (_report.Seconds is { } seconds)
            numbers.Widgets.Add(Number(_report.NameTime(Game),
                ui.Text($"{(int)seconds / 60:00}:{(int)seconds % 60:00}", TextStyles.Headline with { Size = 56, LowerColor = null }).FromRight()).FromRight());
        var rows = new VerticalStackPanel { Spacing = 12 }.With(
            ui.Text("Stage " + _report.Battle.Name, TextStyles.Subtitle), numbers, ui.Text("REWARDS", TextStyles.Small), _rewards = new(Game, Clock, PanelWidth - 64));
        _level = new EarnedLevel(Game, Clock, PanelWidth - 64, _report.LevelBefore).FromBottom();
        Root.Widgets.Add(ui.Panel(ui.Frames.Window, 32).At(PanelLeft, 112).Sized(PanelWidth, 770).With(rows, _level));

        Clock.Animate(_score, 2, t => _score.Text = $"{Result.score * t:N0}", static t => 1 - MathF.Pow(1 - t, 4),
            () => _score.Style = _score.Style with { Color = Palette.Gold });
    }

    VerticalStackPanel Number(string name, TextView number) => new VerticalStackPanel().With(Game.Ui.Text(name, TextStyles.Small), number);

    void BuildButtons()
    {
        const int Small = 170;
        _buttons.Widgets.Clear();
        if (IsLesson)
        {
            Add("LOBBY", GoBack);
            return;
        }
        var onward = Onward;
        // Without enough energy the player can still look at the next stage.
        if (IsTired && NextStage is { } next) _buttons.Widgets.Add(NextButton(next).Sized(Small, 124));
        else if (onward is not null) _buttons.Widgets.Add(Game.Ui.Button("BACK", GoBack, ButtonRole.Quiet, Small, 124));
        _buttons.Widgets.Add(RetryButton().Sized(Small, 124));
        if (onward is var (name, go)) Add(name, () => Leave(go));
        else Add("BACK", GoBack);

        // The most likely next step gets the widest button.
        void Add(string text, Action onClick)
        {
            var step = Game.Ui.Button(text, onClick, ButtonRole.Primary, PanelWidth - _buttons.Widgets.Count * (Small + Gap), 124);
            _buttons.Widgets.Add(step);
            // A key that the player still presses for the battle must not skip this screen.
            Clock.After(step, 1, () => Game.Screen.NextStep = step);
        }
    }

    Button NextButton(Stage next)
    {
        var button = Game.Ui.Button(Game.Ui.Text("NEXT\nSTAGE", TextStyles.Button, TextAlign.Center), () => Leave(() => OpenStage(next)), ButtonRole.Quiet);
        button.Id = "NEXT STAGE";
        return button;
    }

    Button RetryButton()
    {
        var ui = Game.Ui;
        var retry = ui.Button(new VerticalStackPanel()
            .With(ui.Text("RETRY", TextStyles.Button).Centered(), ui.Price("energy", Cost, Energy >= Cost)), () => Leave(Retry));
        retry.Id = "RETRY";
        return retry;
    }

    /// <summary>The server has answered: the rewards come one by one, and the balances show them already.</summary>
    void ShowAnswer()
    {
        if (_report.Refusal is { } refusal)
        {
            _rewards.Refuse(refusal);
            // What this victory would have opened stays closed.
            BuildButtons();
            return;
        }
        _balances.Refresh();
        if (_report.Rewards is not { } rewards) return;
        // A new player doesn't know the rewards yet, so each has a line that explains it.
        if (IsLesson) _rewards.Show(ItemReward.Explained(Game, rewards), columns: 1);
        else
        {
            _rewards.Show(ItemReward.Of(Game, rewards));
            if (GymController.FindTrainable(Game.Session, _team) is { } fighter) ShowWayToGym(fighter);
        }
        Clock.After(_level, 1, () => _level.GrowTo(PlayerLevel.Of(Game.Session.userStatus)));
    }
}
