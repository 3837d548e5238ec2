/*
 * Makes small pictures of people from the figure painter: dark shapes of residents, calm or
 * cheering, and posters of enemies. Each set is created as a whole when it is first asked for and
 * then shared, so users must not dispose the pictures. Numbers beyond the end of a set start again
 * from its beginning.
 */
using Dorvane.Art.Figures;
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>People of the city as dark silhouettes against the light. Each is drawn once and then reused.</summary>
static class Residents
{
    /// <summary>A silhouette, with the position of the head's middle and half of the head's width.</summary>
    public sealed record Shape(SKImage Picture, SKPoint Head)
    {
        public const float HeadSize = 34;
    }

    const float Height = 240;

    /// <summary>
    /// The order matters: odd places become women and even ones men, so an inserted entry changes
    /// everyone after it.
    /// </summary>
    public static readonly Piece[][] Heads = [HairStyles.Curls, HairStyles.Ponytail, Gear.Cap, HairStyles.Bob, HairStyles.FlatTop,
        HairStyles.TwinTails, HairStyles.Spiky, HairStyles.Topknot, HairStyles.Afro, HairStyles.Slick];

    /// <summary>
    /// The cheering figures are caught at different moments, from .3 to .75, so that a crowd does
    /// not move as one.
    /// </summary>
    static readonly Lazy<Shape[]>
        AtEase = new(() => [.. Heads.Select((head, place) => Draw(head, place, place % 2 == 0 ? Style.Boss : Style.Queen, FigurePose.Idle, 0, below: 78))]),
        InJoy = new(() => [.. Heads.Select((head, place) => Draw(head, place, place % 3 == 0 ? Style.Allround : place % 3 == 1 ? Style.Thug : Style.Sass, FigurePose.Taunt, .3f + place * .05f, below: 120))]);

    static readonly Lazy<SKImage[]> Posters = new(() => [.. new[] { "ENE002_BossT", "ENE003_Madam", "ENE004", "ENE003_Bottle" }.Select(Poster)]);

    /// <summary>
    /// With ten heads, number 13 finds the same person as 3. Numbers must not be negative, as the
    /// remainder would be too.
    /// </summary>
    public static int Count => Heads.Length;

    /// <param name="cheers">Selects the cheering variant.</param>
    public static Shape Find(int who, bool cheers) => (cheers ? InJoy : AtEase).Value[who % Heads.Length];

    /// <summary>A wanted poster of an enemy from the street, for closed shutters.</summary>
    public static SKImage PosterOf(int who) => Posters.Value[who % Posters.Value.Length];

    /// <param name="below">How much is visible below the middle of the head.</param>
    static Shape Draw(Piece[] head, int place, Style style, FigurePose pose, float moment, float below)
    {
        var isWoman = place % 2 == 1;
        var look = new FigureLook("resident")
        {
            Build = isWoman ? Build.Woman : Build.Man,
            Style = style,
            Face = new() { Female = isWoman },
            Costume = new() { Sleeves = 1.9f, Pieces = head },
        };
        using var figure = FigurePainter.Render(look, pose, moment, Height);
        // Needs the same build, style, pose and moment as the picture, or the head would be found
        // in the wrong place.
        var middle = new Skeleton(look.Build, look.Style.At(pose, moment)).Head(2, -4);
        // Converts from the figure's own units to pixels, counted from the foot.
        var (x, y) = (figure.FootX + middle.X * Height / FigurePainter.Height, figure.FootY + middle.Y * Height / FigurePainter.Height);
        // Keeps only the opacity, so whoever draws the shape chooses its colour. The picture ends
        // below the head, but never beyond the figure itself.
        using var shape = new SKBitmap(new SKImageInfo(figure.Bitmap.Width, Math.Min(figure.Bitmap.Height, (int)(y + below)), SKColorType.Alpha8));
        using var canvas = new SKCanvas(shape);
        canvas.Clear();
        canvas.DrawBitmap(figure.Bitmap, 0, 0, SKSamplingOptions.Default);
        return new(SKImage.FromBitmap(shape), new(x, y));
    }

    static SKImage Poster(string enemy)
    {
        const int Wide = 104, High = 138;
        using var poster = Bitmaps.Create(Wide, High);
        using var canvas = new SKCanvas(poster);
        canvas.Clear(new(240, 228, 206));
        // The bust gets 90 by 94 pixels with a margin of 7, which leaves the lower part free for
        // the word.
        using (var bust = FigurePortrait.Bust(FigureLooks.ForMonster(enemy), Wide - 14, High - 44)) canvas.DrawBitmap(bust, 7, 7, SKSamplingOptions.Default);
        using var paint = new SKPaint { IsAntialias = true, Color = new(192, 44, 56) };
        Lettering.Middle(canvas, "WANTED", Wide / 2f, High - 20, 32, paint, Wide - 14, false);
        return SKImage.FromBitmap(poster);
    }
}
