using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Popups;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Guidance;

/// <summary>Celebrates that the whole team has reached the level of its <see cref="TeamGoal"/>, with the gift for it, and tells how many fights it wins against itself without training.</summary>
/// <param name="taken">Called when the player has taken the gift.</param>
sealed class GoalFeast(GameHost game, Action taken)
{
    /// <summary>Above the fighters there is room for their jumps.</summary>
    const int Width = 1240, FigureHigh = 430, JumpHigh = 50, FigureWide = Width / Team.Size;

    /// <summary>The light behind the team, as a part of its height.</summary>
    const float LightSize = 2.6f;

    /// <summary>Seconds between the cheers of two members.</summary>
    const float Wave = .18f;

    readonly List<Fighter> _team = game.Backend.Teams.GetMembers();
    readonly Panel _figures = new() { Width = Width, Height = FigureHigh };
    readonly TextView _brought = game.Ui.Text("", TextStyles.Subtitle, TextAlign.Center, Width);
    readonly HorizontalStackPanel _buttons = new HorizontalStackPanel { Spacing = 24 }.Centered();
    Panel _window = null!;

    /// <summary>Opens in the next quiet moment if the team has reached a goal. If the player is busy, the next screen shows it.</summary>
    /// <inheritdoc cref="QuietMoment.Await"/>
    /// <param name="taken">Called when the player has taken the gift.</param>
    public static IEnumerator<float> Await(GameHost game, Clock clock, float pause, Action taken, Func<bool>? isBusy = null) => QuietMoment.Await(game, clock, pause, () =>
    {
        if (TeamGoal.TakeReached(game) is > 0 and var level) new GoalFeast(game, taken).Open(level);
    }, isBusy);

    /// <param name="level">The level that all have reached.</param>
    public void Open(int level)
    {
        var ui = game.Ui;
        // The one in front stands on the right, as in a fight.
        foreach (var (place, fighter) in _team.Index())
            _figures.Widgets.Add(new FighterView(game, fighter, Growth.HeightAt(FigureHigh - JumpHigh, fighter.level)) { Width = FigureWide }
                .At((Width - FigureWide * _team.Count) / 2 + FigureWide * (_team.Count - 1 - place), 0).FromBottom());
        _brought.Height = 44;
        _window = ui.Window("GOAL REACHED!", Width, _figures,
            ui.Text($"{(_team.Count > 1 ? $"ALL {_team.Count} FIGHTERS" : "YOUR FIGHTER")} AT LEVEL {level}", TextStyles.Headline with { Size = 54 }, TextAlign.Center, Width), _brought, _buttons);
        // The light ends at the window's frame.
        _window.Widgets.Insert(0, new Panel { ClipToBounds = true, Top = -38 }
            .With(new Rays(game, Palette.Gold) { Scale = new(LightSize) }.At(0, FigureHigh / 4).Sized(FigureHigh, FigureHigh).Centered()));
        if (game.Session.userQuests?.Find(quest => quest.mission_type == Mission.TeamLevel && quest.total_sub_task == level && !quest.is_rewards_claimed) is { } gift) OfferGift(gift);
        else OfferFight();
        game.Screen.Open(_window, closesOutside: false, onClosed: () => game.Clock.Stop(_window));
        game.Sound.PlaySFX("UI_COMPLETE");
        game.Clock.Start(_window, Celebrate());
    }

    void OfferGift(Quest gift)
    {
        var content = new HorizontalStackPanel { Spacing = 18 }.Centered().Middle()
            .With(game.Ui.IconImage("chest/closed", 84).Middle(), game.Ui.Text("TAKE YOUR GIFT", TextStyles.BigButton).Middle());
        var take = game.Ui.Button(content, () => game.Popups.Ask(() => game.Backend.Quests.ClaimQuestRewards(gift.quest_id), _ =>
        {
            OfferFight();
            GiftStep.Unpack(game, gift, taken);
        }, OfferFight), ButtonRole.Primary).Sized(560, 110);
        take.Id = "TAKE YOUR GIFT";
        _buttons.Widgets.Add(take);
    }

    void OfferFight()
    {
        _buttons.Widgets.Clear();
        var next = NextFight.MakeButton(game, 460, 100, Close);
        _buttons.Widgets.Add(game.Ui.Button(next is null ? "GREAT!" : "STAY HERE", Close, next is null ? ButtonRole.Primary : ButtonRole.Quiet, 300, 100));
        if (next is not null) _buttons.Widgets.Add(next);
    }

    void Close() => game.Screen.Close(_window);

    IEnumerator<float> Celebrate()
    {
        var drawing = game.Films.Prepare(_team.Select(FighterLooks.Of), FigurePose.Idle, FigurePose.Taunt, FigurePose.Cheer);
        List<Fighter> now = [.. _team.Select(static fighter => fighter.Copy())], before = [.. _team.Select(static fighter => fighter.AsItCame())];
        var trial = Task.Run(() => Sparring.Try(game, now, before));
        while (!drawing.IsCompleted) yield return .05f;
        game.Sound.PlaySFX("GAME_CHEER");
        foreach (var figure in _figures.Widgets.OfType<FighterView>().Reverse())
        {
            figure.Rest = FigurePose.Cheer;
            figure.AnimateJoy();
            yield return Wave;
        }
        while (!trial.IsCompleted) yield return .1f;
        if (trial.IsCompletedSuccessfully && trial.Result > .5f)
            _brought.Text = $"Your team now beats its untrained self in <color=good>{trial.Result * 10:0} of 10</color> fights.";
    }
}
