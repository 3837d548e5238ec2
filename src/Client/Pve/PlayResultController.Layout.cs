using Dorvane.Art.Figures;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

public sealed partial class PlayResultController
{
    const int SignHigh = 300, SignEnd = 1070, LevelWide = 760;
    const int PanelLeft = 1150, PanelWidth = 734, Inside = PanelWidth - 64;

    /// <summary>The rows above the fighters' heads: the end of the stars, the reason for missing ones, the clever turns, and new members.</summary>
    const int StarsEnd = 366, PraiseTop = 376, CleverTopBelowPraise = 442, JoinTop = 440;

    /// <summary>When the clever turns begin to appear, and how long the score counts up, in seconds.</summary>
    const float CleverTime = .8f, CountTime = 2;

    /// <summary>The height of the frame with only the score and with the rewards, the height of these, and the seconds in which the frame grows.</summary>
    const int FrameLow = 152, FrameHigh = 716, RewardsHigh = 488;
    const float GrowTime = .25f;

    readonly Panel _sign = new(), _stars = new();

    /// <summary>Whether the sign may be replaced by one about a new level of the player.</summary>
    bool _isSignReplaceable;

    /// <summary>The reason for missing stars, and the player's clever turns.</summary>
    readonly Panel _praise = new() { Width = Winners.Middle * 2, Top = PraiseTop }, _clever = new() { Width = Winners.Middle * 2 };

    /// <summary>The announcement of new fighters.</summary>
    readonly Panel _news = new();

    /// <summary>The player's rank on the stage.</summary>
    readonly Panel _rank = new Panel().FromRight().FromBottom();

    Winners _winners = null!;
    Panel _frame = null!;
    RewardGrid _rewards = null!;
    EarnedLevel _level = null!;
    UserStatusBar _balances = null!;
    double _start;

    /// <summary>The rewards that are still to be shown.</summary>
    Reward? _toShow;

    /// <summary>When the rewards begin to appear, in seconds: after the stars and the new fighters.</summary>
    float RewardTime => _others.Count > 0 ? JoinedTime : IsLessonSkipped ? 0 : VictoryStars.TimeOf(Result.resultRate);

    void Build()
    {
        _start = Clock.Now;
        _winners = new(Game, Clock, _team, IsLessonSkipped ? FigurePose.Idle : FigurePose.Cheer) { WordsEnd = StarsEnd };
        Root.With(_winners, Headline(), _stars, _praise, _clever);
        var isPair = _report.Stage.hasTutorial && Result.resultRate == 2;
        if (!IsLessonSkipped) _stars.Widgets.Add(new VictoryStars(Game.Ui, Clock, Result, hasThree: !isPair, CelebrateStar));
        Praise();
        _winners.Fit();
        if (_others.Count > 0) ShowNewMembers();
        BuildPanel();
        Root.With(_sign, _news, _buttons, _balances = new UserStatusBar(Game));
    }

    Panel Headline()
    {
        if (IsLessonSkipped)
            return new Panel { Width = Winners.Middle * 2, Top = 250 }.With(Game.Ui.Text("YOUR TEAM", TextStyles.Headline with { Size = 110 }).Centered());
        var headline = Game.Ui.Text("VICTORY", TextStyles.Headline with { Size = 170, Outline = 10, LowerColor = Palette.Orange });
        headline.TransformOrigin = new(.5f, .5f);
        Clock.Animate(headline, .3f, t => headline.Scale = new Vector2(2.2f - 1.2f * t), Ease.In, () => Backdrop.Camera.Shake(16));
        return new Panel { Width = Winners.Middle * 2 }.With(headline.Centered());
    }

    void CelebrateStar(Vector2 star)
    {
        Game.Sound.PlaySFX("GAME_COMBOHIT");
        Backdrop.Camera.Shake(14);
        _celebration.Throw("critical", star, 1.5f);
    }

    /// <summary>Praises the player's clever turns, and explains why stars are missing.</summary>
    void Praise()
    {
        var hasAll = Result.resultRate == StageResult.AllStars;
        _clever.Top = hasAll ? PraiseTop : CleverTopBelowPraise;
        if (!hasAll) _winners.WordsEnd = CleverTopBelowPraise;
        if (_report.CleverTurns.Count > 0)
        {
            _winners.WordsEnd = _clever.Top + CleverBoard.High;
            Clock.After(this, CleverTime, () =>
            {
                Game.Sound.PlaySFX("GAME_CHEER");
                _clever.Widgets.Add(new CleverBoard(Game, Clock, _report, _winners.Cheer).Centered());
            });
        }
        if (hasAll || IsLessonSkipped) return;
        if (_report.Stage.hasTutorial) _praise.Widgets.Add(StarRow.LessonSign(Game.Ui, Result.resultRate).Centered());
        else if (_report.Downfall.Length > 0) _praise.Widgets.Add(StarRow.Sign(Game.Ui, $"{_report.Downfall}.").Centered());
    }

    /// <summary>Shows an announcement above the fighters.</summary>
    void Announce(string text, int top)
    {
        var sign = new NewsSign(Game, Clock, text, Winners.Middle * 2, top);
        _news.Widgets.Add(sign);
        _winners.WordsEnd = sign.End;
    }

    void BuildPanel()
    {
        var ui = Game.Ui;
        _rewards = new(Game, Clock, Inside, RewardsHigh) { Visible = false, IsBrief = Novelty.Routine.IsOpen(Game) };
        _level = new EarnedLevel(Game, Clock, Inside, _report.LevelBefore) { OnLevel = CelebrateLevel, Visible = false }.FromBottom();
        _frame = ui.Panel(ui.Frames.Window, 32).At(PanelLeft, 104).Sized(PanelWidth, FrameLow)
            .With(new VerticalStackPanel { Spacing = 8 }.With(Heading(), _rewards), _level);
        Root.Widgets.Add(_frame);
    }

    /// <summary>Enlarges the frame for the rewards, which would be empty before.</summary>
    void OpenFrame()
    {
        _rewards.Visible = true;
        Clock.Animate(_frame, GrowTime, t => _frame.Height = (int)MathHelper.Lerp(FrameLow, FrameHigh, t), Ease.Out, () => _level.Visible = true);
    }

    /// <summary>The name of the stage, the time and the score.</summary>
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

    /// <summary>Shows the place of the score in the ranking. The tooltip tells how to pass the next player.</summary>
    void ShowRank() => _ = UseCase.Init(Left).withAction(() => Game.Backend.Stages.GetLeaderBoard(_report.Battle.Stage, pictures: false)).withSuccessAction(board =>
    {
        var standing = new Standing(Game, board.scores, Result);
        var rank = Game.Ui.Text(standing.Place, TextStyles.Small with { Color = Palette.Paper });
        rank.Tooltip = standing.Goal;
        _rank.Widgets.Add(rank);
    }).excute();

    /// <summary>The whole team cheers for the player's new level, if that brings a gift. Otherwise the bar tells which level does.</summary>
    bool CelebrateLevel(int level)
    {
        var hasGift = EventPrize.HasGift(Game, level);
        _level.Ahead = hasGift ? "" : EventPrize.TellGiftOfLevel(Game, level);
        if (!hasGift) return false;
        _winners.Cheer();
        _celebration.Throw("critical", new(Winners.Middle, Winners.Floor - SignHigh), 2);
        // A message about a beaten boss takes precedence.
        if (_sign.Widgets.Count > 0 && !_isSignReplaceable) return true;
        // A fighter who has just joined stands where the sign would be.
        if (_friend is not null)
        {
            Announce($"<color=gold>LEVEL {level}</color>  {EventPrize.TellGiftOfLevel(Game, level).Split('\n')[0]}", _winners.WordsEnd + 4);
            _winners.StepTo(FriendEntrance.TeamFloor);
        }
        else ShowSign(LevelWide, GainSign.OfLevel(Game, Clock, LevelWide, level));
        return true;
    }

    /// <summary>Shows a message at the feet of the winners.</summary>
    void ShowSign(int wide, GainSign sign)
    {
        _sign.Widgets.Clear();
        _sign.At(Winners.Middle - wide / 2, SignEnd - SignHigh).Sized(wide, SignHigh).With(sign);
        _winners.StepTo(SignEnd - sign.Measure(Canvas.Bounds.Size).Y);
    }

    /// <summary>Shows the server's answer: the rewards appear one by one, while the balances already include them.</summary>
    void ShowAnswer()
    {
        // The buttons are only built now, because they depend on the answer, and mustn't change while the player clicks.
        if (_friend is null || _report.Rewards is null) BuildButtons();
        else AwaitRewards();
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
        // The order is: the stars, a new fighter, the rewards, and the player's level. Only a new fighter delays the buttons.
        _toShow = rewards;
        if (_friend is not null) Clock.Start(_rewards, ShowFriend(_friend, () =>
        {
            ShowRewards();
            BuildButtons();
        }));
        else Clock.After(_rewards, Math.Max(0, RewardTime - (float)(Clock.Now - _start)), ShowRewards);
    }

    /// <summary>Shows the rewards, if they aren't visible yet. Called early if the player clicks on the next step before that.</summary>
    void ShowRewards()
    {
        if (_toShow is not { } rewards) return;
        _toShow = null;
        OpenFrame();
        var won = ItemReward.OfStage(Game, rewards, GoOn, OfferToWear);
        Clock.After(_level, _rewards.Show(won), () => _level.GrowTo(PlayerLevel.Of(Game.Session.userStatus)));
    }
}
