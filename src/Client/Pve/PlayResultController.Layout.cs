using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

public sealed partial class PlayResultController
{
    const int TeamMiddle = 570, FighterStep = 236, FighterHeight = 480, Floor = 1020, FootRoom = 6, SignHigh = 300, SignEnd = 1070, StarsEnd = 366, PraiseTop = 376, JoinTop = 440, PanelLeft = 1150, PanelWidth = 734, Inside = PanelWidth - 64;

    /// <summary>When new fighters join the team after the tutorial, in seconds. By then its stars are shown.</summary>
    float JoinTime => IsLessonSkipped ? .5f : 1.4f;

    /// <summary>How long they walk, and how long each of them has the player's attention before anything else is shown, in seconds.</summary>
    const float WalkTime = .9f;

    /// <summary>The height of the plate that says who somebody new is.</summary>
    const int IntroductionHigh = 92;

    /// <inheritdoc cref="WalkTime"/>
    float IntroductionTime => IsLessonSkipped ? .8f : 1.1f;

    /// <summary>How long it takes to come forward, in seconds, and how much larger somebody is there.</summary>
    const float ComeTime = .2f, Nearer = .24f;

    /// <summary>Whoever has skipped the lesson doesn't know the first two fighters either.</summary>
    int Unknown => IsLessonSkipped ? _team.Count : 0;

    /// <summary>When the rewards begin to appear, in seconds: after the stars and the new fighters. A new player has to read about these first.</summary>
    float RewardTime => _others.Count > 0 ? JoinTime + WalkTime + (_others.Count + Unknown) * IntroductionTime - .5f : IsLessonSkipped ? 0 : FirstStar + Result.resultRate * StarStep;

    /// <summary>When the first star lands, and how long after it the next one, in seconds.</summary>
    const float FirstStar = .4f, StarStep = .5f;

    /// <summary>When the clever turns begin to appear, in seconds.</summary>
    const float CleverTime = .8f;

    /// <summary>The clever turns take the place of the line about missing stars, or are below it.</summary>
    const int CleverTopBelowLine = 442;

    /// <summary>How long the score counts up, in seconds.</summary>
    const float CountTime = 2;

    const int LevelWide = 760;

    /// <summary>The height of the frame while it only has the score, and with the rewards, the room for these, and how long it grows in between, in seconds.</summary>
    const int FrameLow = 152, FrameHigh = 716, RewardsHigh = 488;
    const float GrowTime = .25f;

    /// <summary>The centre and the size of each star.</summary>
    static readonly (int X, int Y, int Size)[] Stars = [(TeamMiddle - 195, 290, 160), (TeamMiddle, 264, 204), (TeamMiddle + 195, 290, 160)];

    /// <inheritdoc cref="Stars"/>
    static readonly (int X, int Y, int Size)[] PairOfStars = [(TeamMiddle - 110, 276, 196), (TeamMiddle + 110, 276, 196)];

    readonly Panel _sign = new(), _stars = new();

    /// <summary>The sign may be replaced by one about a new level.</summary>
    bool _hasLightSign;

    /// <summary>Below the stars: what the missing ones are for, or what else to try.</summary>
    readonly Panel _praise = new() { Width = TeamMiddle * 2, Top = PraiseTop };

    /// <summary>What the player has thought of.</summary>
    readonly Panel _clever = new() { Width = TeamMiddle * 2 };

    /// <summary>The player's rank on the stage.</summary>
    readonly Panel _rank = new Panel().FromRight().FromBottom();
    Panel _frame = null!;
    RewardGrid _rewards = null!;
    EarnedLevel _level = null!;
    UserStatusBar _balances = null!;
    List<FighterView> _winners = [];
    double _start;

    /// <summary>Where the words above the heads end.</summary>
    int _wordsEnd = StarsEnd;

    /// <summary>The rewards that are still to be shown.</summary>
    Reward? _toShow;

    void Build()
    {
        _start = Clock.Now;
        BuildWinners();
        BuildHeadline();
        if (!IsLessonSkipped) BuildStars();
        BuildSigns();
        foreach (var view in _winners) (view.TransformOrigin, view.Scale) = (new(.5f, 1), new(FindScale(view, Floor)));
        BuildPanel();
        Root.With(_sign, _buttons, _balances = new UserStatusBar(Game));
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
            Announce($"<color=gold>{string.Join(" and ", _others.AsEnumerable().Reverse().Select(static fighter => TextMarkup.Plain(fighter.name)))}</color> join your team!", JoinTop);
            foreach (var (slot, view) in _winners.Concat(newcomers).Index()) Walk(view, LeftOf(slot, team), SignEnd - IntroductionHigh);
            foreach (var (place, fighter) in _team.Take(Unknown).Index())
                Clock.After(_winners[place], WalkTime + place * IntroductionTime, () => Introduce(fighter, _winners[place], LeftOf(place, team) + FighterHeight / 2));
            foreach (var (place, fighter) in _others.Index())
                Clock.After(newcomers[place], WalkTime + (Unknown + place) * IntroductionTime, () => Introduce(fighter, newcomers[place], LeftOf(_team.Count + place, team) + FighterHeight / 2));
        });
    }

    /// <summary>Says above the fighters who is new among them.</summary>
    void Announce(string text, int top)
    {
        var sign = new Panel { Background = Game.Ui.Frames.Strip, Padding = new Thickness(26, 8, 26, 14), TransformOrigin = new(.5f, .5f) }.At(0, 0).Centered().With(Game.Ui.Text(text, TextStyles.Subtitle with { Glyphs = Game.Ui.IconGlyphs }));
        Root.Widgets.Add(new Panel { Width = TeamMiddle * 2, Top = top }.With(sign));
        _wordsEnd = top + sign.Measure(Canvas.Bounds.Size).Y;
        Game.Sound.PlaySFX("UI_ITEMACQUIRED");
        Clock.Animate(sign, .25f, t => sign.Scale = new Vector2(1.5f - .5f * t), Ease.Overshoot);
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
        const int Room = 10;
        view.AnimateJoy();
        ComeForward(view);
        var words = Game.Ui.Text($"<color=gold><size=34>{TextMarkup.Plain(fighter.name)}</size></color>\n{FighterWords.StrengthOf(Game, fighter)}",
            TextStyles.Small with { Size = 24, Color = Palette.Paper }, TextAlign.Center, FighterStep - 2 * Room).Centered().Middle();
        var plate = new Panel { TransformOrigin = new(.5f, .5f), Background = Game.Ui.Frames.Card }.At(middle - FighterStep / 2 + Room / 2, SignEnd - IntroductionHigh).Sized(FighterStep - Room, IntroductionHigh).With(words);
        Root.Widgets.Add(plate);
        Clock.Animate(plate, .25f, t => plate.Scale = new Vector2(1.5f - .5f * t), Ease.Overshoot);
    }

    /// <summary>Somebody has the player's attention for a moment.</summary>
    void ComeForward(FighterView view)
    {
        var scale = view.Scale;
        Clock.Animate(view, ComeTime, t => view.Scale = scale * (1 + Nearer * t), Ease.Out);
        Clock.After(view, IntroductionTime, () => Clock.Animate(view, ComeTime, t => view.Scale = scale * (1 + Nearer * (1 - t)), Ease.Out));
        _celebration.Throw("critical", new(view.Left + FighterHeight / 2, Floor - FighterHeight / 2), 1.8f);
        Game.Sound.PlaySFX("GAME_CHEER");
    }

    /// <summary>Somebody goes to another place, and as far back as it takes to be seen whole there.</summary>
    /// <param name="floor">Where the feet are then.</param>
    /// <param name="share">How large somebody is who leaves the attention to another one.</param>
    void Walk(FighterView view, int left, int floor, float share = 1)
    {
        var (from, high, near, top, scale) = (view.Left, view.Top, view.Scale.X, floor - FootRoom - view.Height!.Value, share * FindScale(view, floor));
        view.TransformOrigin = new(.5f, 1);
        view.Play(FigurePose.Walk);
        Clock.Animate(view, WalkTime, t => (view.Left, view.Top, view.Scale) = ((int)MathHelper.Lerp(from, left, t), (int)MathHelper.Lerp(high, top, t), new(MathHelper.Lerp(near, scale, t))), Ease.Out, () => view.Play(FigurePose.Taunt));
    }

    /// <summary>How large somebody can be whose raised hands, and what they hold, stay below the words above. The whole team is equally near.</summary>
    float FindScale(FighterView view, int floor)
    {
        var reach = _winners.Contains(view) ? _winners.Max(static one => FighterView.ReachOf(one.Look, FigurePose.Cheer)) : FighterView.ReachOf(view.Look, FigurePose.Cheer);
        return Math.Min(1, (floor - _wordsEnd) / (reach * view.Height!.Value));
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
        Root.Widgets.Add(_stars);
        // The team of the tutorial can't win the third star.
        var stars = _report.Stage.hasTutorial && Result.resultRate == PairOfStars.Length ? PairOfStars : Stars;
        foreach (var (star, (x, y, size)) in stars.Index())
        {
            AddStar(false, x, y, size);
            if (star >= Result.resultRate) continue;
            var won = AddStar(true, x, y, size);
            won.Visible = false;
            Clock.After(this, FirstStar + star * StarStep, () =>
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

    /// <summary>Names what the player has thought of, and explains what the missing stars are for.</summary>
    void BuildSigns()
    {
        Root.With(_praise, _clever);
        var hasAll = Result.resultRate == Stars.Length;
        _clever.Top = hasAll ? PraiseTop : CleverTopBelowLine;
        if (!hasAll) _wordsEnd = CleverTopBelowLine;
        if (_report.CleverTurns.Count > 0)
        {
            _wordsEnd = _clever.Top + CleverBoard.High;
            Clock.After(this, CleverTime, () =>
            {
                Game.Sound.PlaySFX("GAME_CHEER");
                _clever.Widgets.Add(new CleverBoard(Game, Clock, _report, () =>
                {
                    foreach (var winner in _winners) winner.AnimateJoy();
                }).Centered());
            });
        }
        // Players who win the first streets by pressing Space only learn here that there is more to it.
        else if (!IsSkipped && _report.Battle.Index is > 0 and < 4 && hasAll && !KnowsCombinations && ReadyFighter.CanCombine(Game, _team)) ShowAdvice(_report.IsAutomatic ? "AUTO never calls <color=gold>team combinations</color>. Take over and win faster!"
            : "Next time, try a <color=gold>team combination</color>: several fighters strike in one turn.");
        if (hasAll || IsLessonSkipped) return;
        _praise.Widgets.Add((_report.Stage.hasTutorial ? StarRow.LessonSign(Game.Ui, Result.resultRate)
            : IsSkipped ? StarRow.RuleSign(Game.Ui) : StarRow.MissedSign(Game.Ui, Result, _report.Downfall)).Centered());
    }

    /// <summary>The player has tried a team combination here, or called one before. Automatic play never does either.</summary>
    bool KnowsCombinations => !_report.IsAutomatic && (_report.HasTriedCombination || Game.Settings.GetInt(SavedKeys.CombinationMade(Game.Session)) > 0);

    void ShowAdvice(string text)
    {
        var sign = new Panel { Background = Game.Ui.Frames.Strip, Padding = new Thickness(26, 0), Height = 50, Visible = false }.At(0, 0).Centered().With(Game.Ui.Text(text, TextStyles.Body).Middle());
        _praise.Widgets.Add(sign);
        Clock.After(this, CleverTime, () => sign.Visible = true);
    }

    Image AddStar(bool isWon, int x, int y, int size)
    {
        var star = Game.Ui.Image(StarRow.Star(Game.Ui, isWon), size).At(x - size / 2, y - size / 2);
        star.TransformOrigin = new(.5f, .5f);
        _stars.Widgets.Add(star);
        return star;
    }

    void BuildPanel()
    {
        var ui = Game.Ui;
        var rows = new VerticalStackPanel { Spacing = 8 }.With(Heading(), _rewards = new(Game, Clock, Inside, RewardsHigh));
        _level = new EarnedLevel(Game, Clock, Inside, _report.LevelBefore) { OnLevel = CelebrateLevel }.FromBottom();
        Root.Widgets.Add(_frame = ui.Panel(ui.Frames.Window, 32).At(PanelLeft, 104).Sized(PanelWidth, FrameLow).With(rows, _level));
        _rewards.Visible = _level.Visible = false;
    }

    /// <summary>Makes room for the rewards as they come. Until then, a large frame would be empty.</summary>
    void OpenFrame()
    {
        _rewards.Visible = true;
        Clock.Animate(_frame, GrowTime, t => _frame.Height = (int)MathHelper.Lerp(FrameLow, FrameHigh, t), Ease.Out, () => _level.Visible = true);
    }

    /// <summary>What was won and in how much time, and the score.</summary>
    Panel Heading()
    {
        var ui = Game.Ui;
        var heading = new Panel().Sized(Inside, 88).With(ui.Text("Stage " + _report.Battle.Name, TextStyles.Subtitle));
        if (IsLessonSkipped) return heading;
        var score = ui.Text("0", TextStyles.Headline with { Size = 58, LowerColor = null }).Middle();
        Clock.Animate(score, CountTime, t => score.Text = $"{Result.score * t:N0}", static t => 1 - MathF.Pow(1 - t, 4),
            () => score.Style = score.Style with { Color = Palette.Gold });
        var counted = new HorizontalStackPanel { Spacing = 14, Tooltip = "Waves, damage, fighters standing and quick wins all count. See your best scores in RANKING." }
            .At(0, -14).FromRight().With(ui.Text("SCORE", TextStyles.Small).Middle(), score);
        // A skipped battle has no time, which also explains the score of 0.
        var time = ui.Text(IsSkipped ? "SKIPPED" : _report.TellTime(), TextStyles.Small).FromBottom();
        return heading.With(counted, time, _rank);
    }

    /// <summary>Shows the place of the score among those of others. Pointing at it tells what it takes to pass the next one.</summary>
    void ShowRank() => _ = UseCase.Init(Left).withAction(() => Game.Backend.Stages.GetLeaderBoard(_report.Battle.Stage, pictures: false)).withSuccessAction(board =>
    {
        var standing = new Standing(Game, board.scores, Result);
        var rank = Game.Ui.Text(standing.Place, TextStyles.Small with { Color = Palette.Paper });
        rank.Tooltip = standing.Goal;
        _rank.Widgets.Add(rank);
    }).excute();

    /// <summary>The whole team cheers for the player's new level, if that brings a gift.</summary>
    bool CelebrateLevel(int level)
    {
        if (!EventPrize.HasGift(Game, level)) return false;
        foreach (var winner in _winners) winner.AnimateJoy();
        _celebration.Throw("critical", new(TeamMiddle, Floor - SignHigh), 2);
        // A message about a beaten boss takes precedence. The lobby then announces the level.
        if (_sign.Widgets.Count > 0 && !_hasLightSign) return true;
        Game.Settings.SetInt(SavedKeys.SeenLevel(Game.Session), level);
        // Whoever has just joined stands where the sign would be.
        if (_friend is not null) Announce($"<color=gold>LEVEL {level}</color>  {EventPrize.TellGiftOfLevel(Game, level).Split('\n')[0]}", JoinTop);
        else ShowSign(TeamMiddle, LevelWide, GainSign.OfLevel(Game, Clock, LevelWide, level));
        return true;
    }

    /// <summary>Shows a message at the feet of the winners.</summary>
    void ShowSign(int middle, int wide, string title, IEnumerable<string> lines) => ShowSign(middle, wide, new GainSign(Game, Clock, wide, title, lines));

    void ShowSign(int middle, int wide, GainSign sign)
    {
        _sign.Widgets.Clear();
        _sign.At(middle - wide / 2, SignEnd - SignHigh).Sized(wide, SignHigh).With(sign);
        foreach (var view in _winners) Walk(view, view.Left, SignEnd - sign.Measure(Canvas.Bounds.Size).Y);
    }

    /// <summary>Shows the server's answer: the rewards appear one by one, while the balances already include them.</summary>
    void ShowAnswer()
    {
        // Only now is it known what this victory has opened, and who has joined. The buttons must not change while the player clicks.
        BuildButtons();
        if (_report.Refusal is { } refusal)
        {
            OpenFrame();
            _rewards.Refuse(refusal, _report.IsUnheard);
            return;
        }
        _balances.Refresh();
        ShowNews();
        if (IsRanked) ShowRank();
        if (_report.Rewards is not { } rewards)
        {
            OpenFrame();
            return;
        }
        // One thing after the other: the stars, who joins, the rewards, and the player's level. The way on doesn't wait for them.
        _toShow = rewards;
        if (_friend is not null) Clock.Start(_rewards, LetIn(_friend, ShowRewards));
        else Clock.After(_rewards, Math.Max(0, RewardTime - (float)(Clock.Now - _start)), ShowRewards);
    }

    /// <summary>Shows the rewards, if they haven't come yet. Whoever is quick to use them doesn't wait for them.</summary>
    void ShowRewards()
    {
        if (_toShow is not { } rewards) return;
        _toShow = null;
        OpenFrame();
        var won = ItemReward.OfStage(Game, rewards, GoOn, OfferToWear);
        Clock.After(_level, _rewards.Show(won), () => _level.GrowTo(PlayerLevel.Of(Game.Session.userStatus)));
    }
}
