using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Widgets;

/// <summary>The three stars of a stage, won or not.</summary>
sealed class StarRow : HorizontalStackPanel
{
    const int Size = 320;

    public StarRow(Ui ui, int size, int won)
    {
        Spacing = size / 10;
        for (var star = 0; star < 3; star++) Widgets.Add(ui.Image(Star(ui, star < won), size));
    }

    /// <summary>The hint also appears between the stars.</summary>
    public override bool InputFallsThrough(Point localPos) => Tooltip is null;

    /// <summary>Explains the second and third star.</summary>
    public const string Rule = "Three stars: all four still stand at the end, and nobody drops to 0 HP in the last wave.";

    /// <summary>The rule for the tutorial battle, where only two fighters take part.</summary>
    public static Panel LessonSign(Ui ui, int won) =>
        Sign(ui, won > 1 ? "That's every star two fighters can win! A team of four can win three." : "Another star if nobody drops to 0 HP. The third one takes a team of four.");

    /// <summary>Words with their own background, because the scene behind them is busy.</summary>
    public static Panel Sign(Ui ui, string text) => new Panel { Background = ui.Frames.Strip, Padding = new Thickness(18, 0), Height = 60 }.At(0, 0)
        .With(ui.Text(text, TextStyles.Small with { Color = Palette.Paper }).Middle());

    /// <summary>A golden star, or a dark one if it isn't won yet.</summary>
    public static Texture2D Star(Ui ui, bool isWon) => ui.Pictures.Get(isWon ? "star won" : "star open", Size, Size, canvas =>
    {
        canvas.Translate(Size / 2f, Size * .53f);
        var points = new SKPoint[10];
        for (var i = 0; i < points.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / 5);
            var reach = i % 2 == 0 ? 138f : 68;
            points[i] = new(sin * reach, -cos * reach);
        }
        using var builder = new SKPathBuilder();
        builder.AddPoly(points, true);
        using var outline = builder.Detach();
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 34, Color = Frames.Skia(Palette.Ink) };
        canvas.DrawPath(outline, paint);
        (paint.StrokeWidth, paint.Color) = (12, isWon ? new(255, 240, 170) : Frames.Skia(Palette.Muted));
        canvas.DrawPath(outline, paint);
        (paint.Style, paint.Color) = (SKPaintStyle.Fill, isWon ? new(255, 204, 66) : Frames.Skia(Palette.PanelLight));
        canvas.DrawPath(outline, paint);
        if (!isWon) return;
        // One half of each point is shaded.
        paint.Color = new(242, 150, 36);
        for (var ray = 0; ray < points.Length; ray += 2)
        {
            using var side = new SKPathBuilder();
            side.AddPoly([default, points[ray], points[(ray + 1) % points.Length]], true);
            using var shade = side.Detach();
            canvas.DrawPath(shade, paint);
        }
    });
}
