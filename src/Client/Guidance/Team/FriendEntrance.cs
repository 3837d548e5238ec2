using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Time;
using Myra.Graphics2D;

namespace Dorvane.Client.Guidance;

/// <summary>A new fighter walks in on the left of the winners, and a plate introduces it.</summary>
sealed class FriendEntrance : Panel
{
    /// <summary>How long the introduced fighter is shown before anything else comes, in seconds.</summary>
    public const float Stay = 2.4f;

    /// <summary>The row of the winners' feet. They step back, above the plate, so that all of them is visible.</summary>
    public const int TeamFloor = PlateEnd - PlateHigh;

    /// <summary>The middle, the height and the row of the feet of the new fighter.</summary>
    const int Middle = 290, Size = 560, Floor = 1020;

    const int PlateLeft = 490, PlateWide = 636, PlateHigh = 168, PlateEnd = 1070, NewsWide = 1140;

    readonly GameHost _game;
    readonly Clock _clock;
    readonly NewFriend _friend;
    readonly FighterView _view;

    /// <summary>The row where the announcement ends.</summary>
    public int NewsEnd { get; }

    /// <summary>Draws the movements of the fighter. They are needed before the entrance.</summary>
    public static Task Prepare(GameHost game, NewFriend friend) =>
        game.Films.Prepare([FighterLooks.Of(friend.Fighter)], FigurePose.Walk, FigurePose.Taunt, FigurePose.Idle);

    /// <param name="clock">The clock of the scene.</param>
    /// <param name="top">The row of the announcement.</param>
    public FriendEntrance(GameHost game, Clock clock, NewFriend friend, int top)
    {
        (_game, _clock, _friend) = (game, clock, friend);
        _view = new FighterView(game, friend.Fighter, Size) { Reflected = .3f }.At(-Size, Floor + 8 - Size);
        var news = new NewsSign(game, clock, friend.News, NewsWide, top);
        NewsEnd = news.End;
        this.With(_view, news);
        _view.Walk(clock, Middle - Size / 2, Floor, _view.ScaleBelow(NewsEnd, Floor));
    }

    /// <summary>Shows the fighter's name, class and best skill. Called once it has arrived.</summary>
    public void Introduce(Celebration celebration)
    {
        var (ui, friend) = (_game.Ui, _friend.Fighter);
        _view.AnimateJoy();
        celebration.Throw("victory", new(Middle, Floor - Size / 2), 1.4f);
        _game.Sound.PlaySFX("GAME_CHEER");
        var ready = ReadyFighter.Of(_game, friend, []);
        var rows = new VerticalStackPanel { Spacing = 4 }.Centered().Middle().With(
            ui.Text($"<color=gold>{TextMarkup.Plain(friend.name)}</color>  <size=26>{friend.rarity} {friend.class_name}", TextStyles.Subtitle).Centered(),
            ready.traits.Count > 0 ? ui.Text(TraitSign.Tell(ready.traits[^1]), TextStyles.Small with { Color = Palette.Paper }).Centered() : ui.Text(FighterWords.StrengthOf(_game, friend), TextStyles.Body).Centered());
        if (OwnSkills.Greatest(friend, ready) is { } best)
            rows.Widgets.Add(new HorizontalStackPanel { Spacing = 12 }.Centered().With(ui.IconImage("skill/" + best.ID, 44).Middle(),
                ui.Text($"<color=gold>{best.name}</color>  {SkillWords.Introduce(best, ready)}", TextStyles.Small with { Color = Palette.Paper }).Middle()));
        var plate = new Panel { Background = ui.Frames.Card, Padding = new Thickness(16, 6) }
            .At(PlateLeft, TeamFloor).Sized(PlateWide, PlateHigh).With(rows);
        Widgets.Add(plate);
        NewsSign.Pop(_clock, plate);
    }
}
