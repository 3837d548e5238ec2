using Dorvane.Client.Guidance;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Arena;

public sealed partial class PVPResultController
{
    const int RewardsHigh = 226;
    const int HonourTop = 196, SideWidth = 1120, SideHeight = 760, Floor = 1000, PanelLeft = 1190, PanelWidth = 694, Inside = PanelWidth - 72;
    const int LobbyWide = 220, OnwardWide = PanelWidth - LobbyWide - 16, ButtonHigh = 116;

    PrefabRankResult _rank = null!;
    RewardGrid _rewards = null!;
    EarnedLevel _level = null!;
    ShieldBar _shield = null!;
    TextView _points = null!, _headline = null!;
    SideView _side = null!;

    /// <summary>How the battle has ended, at the feet of the team.</summary>
    readonly Panel _cause = new Panel { Width = SideWidth }.FromBottom(22);

    /// <summary>The buttons below the rewards. The last one is the next step.</summary>
    readonly HorizontalStackPanel _buttons = new() { Spacing = 16 };

    /// <summary>What the victory has brought besides the rewards.</summary>
    readonly VerticalStackPanel _standing = new() { Spacing = 10, Width = Inside };

    void Build()
    {
        var ui = Game.Ui;
        _side = new SideView(Game, _shown, SideWidth, SideHeight, isOver: true, rest: Rest).At(20, Floor - SideHeight);
        if (IsWatched || IsFlawless) Root.Widgets.Add(BuildLight());
        Root.Widgets.Add(_side);
        Clock.After(_side, .5f, () => _side.Play(Game, Mood));
        BuildHeadline();

        var rows = new VerticalStackPanel { Spacing = 16, Width = Inside }.With(_rank = new PrefabRankResult(Game, 184).Centered(), BuildNumbers());
        _rank.SetRankData(IsWatched ? _shown.Division : Pvp.pvp_division, IsWatched ? WinnersScore : _report.ScoreBefore);
        if (IsWatched) rows.Widgets.Add(ui.Text("Winner is " + TextMarkup.Plain(_shown.Name), TextStyles.Headline with { Size = 56 }, TextAlign.Center, Inside));
        else rows.With(_shield = new ShieldBar(ui, Inside) { Standing = Pvp }, _rewards = new RewardGrid(Game, Clock, Inside, RewardsHigh), _standing);
        // The panel has room for the rewards from the start, so that the buttons don't move when they arrive.
        var height = IsWatched ? 470 : IsUnbooked ? 540 : BringsPoints ? 832 : 590;
        // Only a victory brings experience.
        _level = new EarnedLevel(Game, Clock, Inside, _report.LevelBefore) { OnLevel = level => EventPrize.HasGift(Game, level) }.FromBottom();
        _level.Visible = BringsPoints;
        Root.Widgets.Add(new VerticalStackPanel { Spacing = 18 }.At(PanelLeft, 0).Middle().With(
            ui.Panel(ui.Frames.Window, 36).Sized(PanelWidth, height).With(rows, _level),
            _buttons.With(ui.Button("LOBBY", ClickMainMenu, ButtonRole.Quiet, LobbyWide, ButtonHigh),
                ui.Button("CONTINUE", ClickContinue, ButtonRole.Primary, OnwardWide, ButtonHigh))));
    }

    /// <summary>The light on a team that has won without losses, or on the winner of a battle that was watched.</summary>
    LightDown BuildLight()
    {
        var light = new LightDown(Game) { Opacity = 0 }.Sized(SideWidth + 160, Canvas.Height).At(-60, 0);
        Clock.After(light, .5f, () => Clock.Animate(light, .5f, t => light.Opacity = t));
        return light;
    }

    int WinnersScore => _report.Battle.Live is { } match ? (Game.Relay.playerWinner == 1 ? match.First : match.Second).pvp_score : 0;

    void BuildHeadline()
    {
        var outcome = IsGood ? "VICTORY" : _report.IsCutOff ? "CUT OFF" : "DEFEAT";
        var headline = _headline = Game.Ui.Text(outcome, TextStyles.Headline with { Size = 170, Outline = 12, LowerColor = IsGood ? Palette.Orange : Palette.Red });
        if (IsFlawless)
            Root.Widgets.Add(new Panel { Width = SideWidth, Top = HonourTop }.With(Game.Ui.Text("ALL FOUR STILL STAND", TextStyles.Headline with { Size = 64, Outline = 8, LowerColor = Palette.Pink }).Centered()));
        // At the feet of the team, because the winners throw up their arms.
        var reason = _report.Reason.Length > 0 || IsGood ? _report.Reason : _report.Cause;
        if (reason.Length > 0)
            Root.Widgets.Add(_cause.With(Game.Ui.Text(reason, TextStyles.Subtitle with { Outline = 3 }, TextAlign.Center, SideWidth - 40).Centered()));
        headline.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(new Panel { Width = SideWidth, Top = 16 }.With(headline.Centered()));
        Clock.Animate(headline, .3f, t => headline.Scale = new Vector2(2.4f - 1.4f * t), Ease.In, () =>
        {
            Backdrop.Camera.Shake(18);
            if (IsGood) _celebration.Throw("victory", new(SideWidth / 2f, 260), 2);
        });
    }

    /// <summary>The points, which decide on the rank, and in small letters the score and the time of the battle.</summary>
    Panel BuildNumbers()
    {
        var ui = Game.Ui;
        _points = ui.Text($"{(IsWatched ? WinnersScore : _report.ScoreBefore):N0}", TextStyles.Number with { Size = 44 }).Middle();
        // Teams that fight automatically earn no score.
        var score = _report.Battle.Kind.Pvp == PvpType.AI_VS_AI ? "" : $"Score {Math.Max(0, _report.Result.score):N0}     ";
        var facts = ui.Text($"{score}{_report.TellTime()}", TextStyles.Small).FromRight().Middle();
        return new Panel { Width = Inside }.With(new HorizontalStackPanel { Spacing = 14 }.With(ui.Text("POINTS", TextStyles.Small).Middle(), _points), facts);
    }

    /// <summary>The player's place in the ranking, and what the next victories bring.</summary>
    void ShowStanding(Reward rewards)
    {
        // The grid doesn't count what it explains below the rewards.
        _rewards.Height = RewardsHigh;
        _standing.With(Game.Ui.Text($"PLACE <size=44><color=gold>{rewards.pvp_rank ?? Pvp.pvp_rank}</color></size> in the arena", TextStyles.Subtitle), Game.Ui.Text(ArenaOutlook.Tell(Game), TextStyles.Small));
        Clock.Animate(_standing, .3f, t => _standing.Opacity = t);
    }

    /// <summary>Suggests what would make the team stronger for the next try.</summary>
    void ShowGrowth()
    {
        if (GrowthStep.After(Game, _report) is not { } step) return;
        var growth = new Panel { Width = SideWidth, Top = 246 };
        Root.Widgets.Add(growth.With(
            step.MakeButton(Game, () => Leave(() => step.Take(Game, scene => Game.SceneChanger.LoadSceneReplacement(scene), growth.RemoveFromParent))).Centered()));
    }

    /// <summary>Shows the server's answer: the new star, and the rewards one by one.</summary>
    void ShowAnswer()
    {
        if (_report is { IsCutOff: true, IsUnheard: true })
        {
            _rewards.Explain("The server doesn't answer. If it has stopped, nobody has lost. If only your own connection is down, your opponent has won.");
            return;
        }
        if (_report.Refusal is { } refusal)
        {
            _rewards.Refuse(refusal, _report.IsUnheard);
            return;
        }
        if (IsUnbooked && _report.Battle.Kind.Pvp != PvpType.AI_VS_AI) _rewards.Explain(WhyUnbooked());
        if (_report.Rewards is not { } rewards) return;
        if (_report.IsCutOff) _headline.Text = "DEFEAT";
        var score = rewards.pvp_score ?? Pvp.pvp_score;
        var gain = score - _report.ScoreBefore;
        _rank.SetRankData(Pvp.pvp_division, _report.ScoreBefore, score);
        _points.Text = $"{score:N0}" + (gain > 0 ? $" <size=30><color=good>+{gain}" : gain < 0 ? $" <size=30><color=bad>{gain}" : "");
        _shield.Standing = Pvp;
        Game.Sound.PlaySFX("UI_ITEMACQUIRED", .1f);
        var cells = ItemReward.Of(Game, rewards);
        if (cells.Count == 0) _rewards.Explain(WhyNothing());
        else
        {
            var time = _rewards.Show(cells);
            if (BringsPoints) Clock.After(_standing, time, () => ShowStanding(rewards));
        }
        if (!IsGood && _report.Battle.Live is null) ShowGrowth();
        Clock.After(_level, 1, () => _level.GrowTo(PlayerLevel.Of(Game.Session.userStatus)));
    }

    string WhyUnbooked()
    {
        // The relay may have paid the rewards of a live battle anyway. Only its answer to the start of the battle is missing here.
        if (_report.Battle.Live is not null) return "No word from the server yet. You'll see your rewards in the lobby.";
        return _report.Battle.IsPractice ? "A friendly match: nothing is won or lost." : "The server didn't register this fight, so nothing is won or lost.";
    }

    string WhyNothing()
    {
        if (_report.Battle.Kind.Pvp == PvpType.AI_VS_AI) return "Both teams fought on AUTO, so there are no rewards.";
        if (_report.Battle.IsPractice) return "This was practice, so there are no rewards.";
        if (!_report.Result.isPassed) return "Your team didn't win, so there are no rewards.";
        return _report.Battle.Live is not null ? "No rewards: your opponent left before there was a fight, or you were out of energy."
            : $"No rewards: you were out of energy, or had your {PVP.FullEnergy} paid fights for today.";
    }
}
