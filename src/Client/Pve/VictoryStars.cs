using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Pve;

/// <summary>The stars of a victory. Those that are won land one after the other, and the others say what was missing.</summary>
sealed class VictoryStars : Panel
{
    const float First = .4f, Step = .5f;

    /// <summary>The centre and the size of each star.</summary>
    static readonly (int X, int Y, int Size)[] Three =
        [(Winners.Middle - 195, 290, 160), (Winners.Middle, 264, 204), (Winners.Middle + 195, 290, 160)];

    /// <inheritdoc cref="Three"/>
    static readonly (int X, int Y, int Size)[] Two = [(Winners.Middle - 110, 276, 196), (Winners.Middle + 110, 276, 196)];

    readonly Ui _ui;

    /// <param name="clock">The clock of the scene.</param>
    /// <param name="hasThree">False for two fighters, who can't win the third star.</param>
    /// <param name="landed">Called with the place of each star that is won.</param>
    public VictoryStars(Ui ui, Clock clock, StageResult result, bool hasThree, Action<Vector2> landed)
    {
        _ui = ui;
        List<string> missing = [];
        if (!result.isFlawlessVictory) missing.Add("All four\nstill stand");
        if (result.hasFighterLastStand) missing.Add("Nobody\nat 0 HP");
        foreach (var (index, (x, y, size)) in (hasThree ? Three : Two).Index())
        {
            Add(false, x, y, size);
            if (index >= result.resultRate)
            {
                var need = ui.Text(missing.ElementAtOrDefault(index - result.resultRate) ?? "", TextStyles.Small with { Size = 24, Color = Palette.Paper, Outline = 3 }, TextAlign.Center);
                Widgets.Add(new Panel().Sized(size, size).At(x - size / 2, y - size / 2).With(need.Centered().Middle()));
                continue;
            }
            var star = Add(true, x, y, size);
            star.Visible = false;
            clock.After(this, TimeOf(index), () =>
            {
                star.Visible = true;
                clock.Animate(star, .22f, t => star.Scale = new Vector2(3 - 2 * t), Ease.In, () => landed(new(x, y)));
            });
        }
    }

    /// <summary>The seconds until this number of stars has landed.</summary>
    public static float TimeOf(int stars) => First + stars * Step;

    Image Add(bool isWon, int x, int y, int size)
    {
        var star = _ui.Image(StarRow.Star(_ui, isWon), size).At(x - size / 2, y - size / 2);
        star.TransformOrigin = new(.5f, .5f);
        Widgets.Add(star);
        return star;
    }
}
