using Dorvane.Rules.Time;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>An announcement above the winners of a fight.</summary>
sealed class NewsSign : Panel
{
    /// <summary>The row where the announcement ends.</summary>
    public int End { get; }

    /// <param name="clock">The clock of the scene.</param>
    /// <param name="width">The width in which it is centred.</param>
    public NewsSign(GameHost game, Clock clock, string text, int width, int top)
    {
        (Width, Top) = (width, top);
        var sign = new Panel { Background = game.Ui.Frames.Strip, Padding = new Thickness(26, 8, 26, 14) }.At(0, 0).Centered()
            .With(game.Ui.Text(text, TextStyles.Subtitle with { Glyphs = game.Ui.IconGlyphs }));
        Widgets.Add(sign);
        End = top + sign.Measure(Canvas.Bounds.Size).Y;
        game.Sound.PlaySFX("UI_ITEMACQUIRED");
        Pop(clock, sign);
    }

    /// <summary>Lets something new appear large, and then take its size.</summary>
    public static void Pop(Clock clock, Widget sign)
    {
        sign.TransformOrigin = new(.5f, .5f);
        clock.Animate(sign, .25f, t => sign.Scale = new Vector2(1.5f - .5f * t), Ease.Overshoot);
    }
}
