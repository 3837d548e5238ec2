using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Popups;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>Celebrates what the team has reached, or all <see cref="Legends"/>.</summary>
/// <param name="heroes">The first one stands on the right, as in a fight.</param>
/// <param name="taken">Called when the player has taken the gift for it.</param>
sealed class GoalFeast(GameHost game, IReadOnlyList<Fighter> heroes, Action? taken = null)
{
    /// <summary>Above the fighters there is room for their jumps.</summary>
    const int OfTeam = 1240, OfLegends = 1640, FigureHigh = 430, JumpHigh = 50;

    /// <summary>The light behind the team, as a part of its height.</summary>
    const float LightSize = 2.6f;

    /// <summary>Seconds between the cheers of two members.</summary>
    const float Wave = .18f;

    readonly int _wide = heroes.Count > Team.Size ? OfLegends : OfTeam;
    readonly Panel _figures = new() { Height = FigureHigh };
    readonly TextView _brought = game.Ui.Text("", TextStyles.Subtitle, TextAlign.Center, OfTeam).Centered();
    readonly HorizontalStackPanel _buttons = new HorizontalStackPanel { Spacing = 24 }.Centered();
    Panel _window = null!;

    /// <summary>Opens in the next quiet moment if the team has reached a goal. If the player is busy, the next screen shows it.</summary>
    /// <inheritdoc cref="QuietMoment.Await"/>
    /// <param name="taken">Called when the player has taken the gift.</param>
    public static IEnumerator<float> Await(GameHost game, Clock clock, float pause, Action taken, Func<bool>? isBusy = null) => QuietMoment.Await(game, clock, pause, () =>
    {
        if (TeamGoal.TakeReached(game) is > 0 and var level) new GoalFeast(game, game.Backend.Teams.GetMembers(), taken).Open(level);
    }, isBusy);

    /// <summary>The same for a legend of each class, for their training, and for everything that can be won. Each is celebrated once.</summary>
    /// <inheritdoc cref="QuietMoment.Await"/>
    public static IEnumerator<float> AwaitLegends(GameHost game, Clock clock, float pause, Func<bool>? isBusy = null)
    {
        if (!Legends.AreAll(game) || game.Session.userQuests is null) yield break;
        var (key, next) = (SavedKeys.LegendsFeast(game.Session), Legends.Ways(game).FirstOrDefault());
        var reached = next is null ? 3 : Legends.AreTrained(game) ? 2 : 1;
        if (game.Settings.GetInt(key) >= reached) yield break;
        var heroes = Legends.Of(game).ConvertAll(static one => one.Fighter!);
        var drawing = game.Films.Prepare(heroes.Select(FighterLooks.Of), FigurePose.Idle, FigurePose.Cheer);
        while (!drawing.IsCompleted) yield return .05f;
        for (var quiet = QuietMoment.Await(game, clock, pause, Open, isBusy); quiet.MoveNext();) yield return quiet.Current;

        void Open()
        {
            game.Settings.SetInt(key, reached);
            var feast = new GoalFeast(game, heroes);
            if (next is null) feast.OfferFight();
            else feast.OfferNext(next);
            var (title, what) = reached switch
            {
                1 => ("A LEGEND OF EACH CLASS!", $"ALL {heroes.Count} ARE IN YOUR CLUB"),
                2 => ("GOAL REACHED!", $"ALL {heroes.Count} LEGENDS AT LEVEL {Fighter.HighestLevel}"),
                _ => ("EVERYTHING IS WON!", "THE CITY IS YOURS"),
            };
            feast.Show(title, what);
        }
    }

    /// <summary>Offers the gift for it, and tells how many fights the team wins against itself without training.</summary>
    /// <param name="level">The level that all have reached.</param>
    void Open(int level)
    {
        if (game.Session.userQuests?.Find(quest => quest.mission_type == Mission.TeamLevel && quest.total_sub_task == level && !quest.is_rewards_claimed) is { } gift) OfferGift(gift);
        else OfferFight();
        Show("GOAL REACHED!", $"{(heroes.Count > 1 ? $"ALL {heroes.Count} FIGHTERS" : "YOUR FIGHTER")} AT LEVEL {level}");
        game.Clock.Start(_brought, Compare());
    }

    void Show(string title, string what)
    {
        var (ui, step) = (game.Ui, _wide / Math.Max(Team.Size, heroes.Count));
        foreach (var (place, fighter) in heroes.Index())
            _figures.Widgets.Add(new FighterView(game, fighter, Growth.HeightAt(FigureHigh - JumpHigh, fighter.level)) { Width = step }
                .At((_wide - step * heroes.Count) / 2 + step * (heroes.Count - 1 - place), 0).FromBottom());
        (_figures.Width, _brought.Height) = (_wide, 44);
        _window = ui.Window(title, _wide, _figures, ui.Text(what, TextStyles.Headline with { Size = 54 }, TextAlign.Center, _wide), _brought, _buttons);
        // The light ends at the window's frame.
        _window.Widgets.Insert(0, new Panel { ClipToBounds = true, Top = -38 }
            .With(new Rays(game, Palette.Gold) { Scale = new(LightSize) }.At(0, FigureHigh / 4).Sized(FigureHigh, FigureHigh).Centered()));
        game.Screen.Open(_window, closesOutside: false, onClosed: () =>
        {
            game.Clock.Stop(_window);
            game.Clock.Stop(_brought);
        });
        game.Sound.PlaySFX("UI_COMPLETE");
        game.Clock.Start(_window, Celebrate());
    }

    void OfferNext(Legends.Way next)
    {
        var go = game.Ui.Button(game.Ui.Text($"<size=24>{next.Call}</size>\n{next.Name}", TextStyles.Button with { Size = 30 }, TextAlign.Center).At(0, 4), () =>
        {
            Close();
            game.SceneChanger.LoadScene(next.Prepare());
        }, ButtonRole.Primary).Sized(460, 100);
        go.Id = "NEXT";
        _buttons.With(game.Ui.Button("STAY HERE", Close, ButtonRole.Quiet, 300, 100), go);
    }

    void OfferGift(Quest gift)
    {
        var content = new HorizontalStackPanel { Spacing = 18 }.Centered().Middle()
            .With(game.Ui.IconImage("chest/closed", 84).Middle(), game.Ui.Text("TAKE YOUR GIFT", TextStyles.BigButton).Middle());
        var take = game.Ui.Button(content, () => game.Popups.Ask(() => game.Backend.Quests.ClaimQuestRewards(gift.quest_id), _ =>
        {
            OfferFight();
            GiftStep.Unpack(game, gift, taken!);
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
        var drawing = game.Films.Prepare(heroes.Select(FighterLooks.Of), FigurePose.Idle, FigurePose.Taunt, FigurePose.Cheer);
        while (!drawing.IsCompleted) yield return .05f;
        game.Sound.PlaySFX("GAME_CHEER");
        foreach (var figure in _figures.Widgets.OfType<FighterView>().Reverse())
        {
            figure.Rest = FigurePose.Cheer;
            figure.AnimateJoy();
            yield return Wave;
        }
    }

    IEnumerator<float> Compare()
    {
        List<Fighter> now = [.. heroes.Select(static fighter => fighter.Copy())], before = [.. heroes.Select(static fighter => fighter.AsItCame())];
        var trial = Task.Run(() => Sparring.Try(game, now, before));
        while (!trial.IsCompleted) yield return .1f;
        if (trial.IsCompletedSuccessfully && trial.Result > .5f)
            _brought.Text = $"Your team now beats its untrained self in <color=good>{trial.Result * 10:0} of 10</color> fights.";
    }
}
