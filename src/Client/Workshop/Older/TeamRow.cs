using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Older;

/// <summary>A player in a list of the older arena, with picture, name, level, power and team. Each list adds its own parts at both ends.</summary>
abstract class TeamRow : Panel
{
    public const int Wide = 1400;

    const int High = 136, Card = 92, CardsLeft = 480;

    protected TeamRow(GameHost game)
    {
        Game = game;
        (Width, Height, Background) = (Wide, High, game.Ui.Frames.Card);
    }

    protected GameHost Game { get; }

    /// <param name="left">The space before the player's picture.</param>
    /// <param name="power">The total power of the team.</param>
    protected void Show(int left, PlayerPicture picture, string name, int level, int power, IReadOnlyList<Fighter> team)
    {
        var ui = Game.Ui;
        // Only the names of the arena's bots are known.
        var about = team.Count > 0 ? $"\n<size=24><color=quiet>LV : {level}   Power {power:N0}" : "";
        Widgets.Clear();
        this.With(
            picture.At(left + 20, 0).Middle(),
            ui.Text(TextMarkup.Plain(name) + about, TextStyles.Subtitle).At(left + 140, 0).Middle());
        foreach (var (index, fighter) in team.Index())
            Widgets.Add(new Panel().Sized(Card, High).At(left + CardsLeft + index * (Card + 10), 0).With(
                new CardView(Game, fighter, Card) { ShowsKind = true }.At(0, 8), ui.Text($"LV.{fighter.level}", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }).Centered().FromBottom(4)));
    }

    /// <summary>The points, with a word below them.</summary>
    protected TextView Points(int score, string about) => Game.Ui.Text($"{score:N0}\n<size=24><color=quiet>{about}", TextStyles.Number with { Size = 38 }, TextAlign.Right).Middle();
}
