using Dorvane.Art;
using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Fighters;

/// <summary>The films of all figures on the screen, by the names of their looks.</summary>
public sealed class FilmLibrary(PictureLibrary pictures, Orvinel loader, int kept) : IDisposable
{
    /// <summary>The sizes in which figures are drawn: as in battle, and two larger ones.</summary>
    static readonly float[] Sizes = [1, 1.7f, 2.4f];

    readonly Recent<FigureFilm> _films = new(kept);

    /// <summary>The shadow on the floor, the same for all figures.</summary>
    public Texture2D Shadow { get; } = pictures.Get("figure shadow", 200, 44, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = new(10, 6, 20, 150), MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 5) };
        canvas.DrawOval(100, 22, 86, 13, paint);
    });

    /// <param name="step">0 for the size in battle, 1 or 2 for the larger ones.</param>
    public FigureFilm Get(FigureLook look, FigureFinish finish = FigureFinish.Plain, int step = 0)
    {
        // Also the name of the stored pictures, so it must include everything they depend on. The film itself adds pose and size.
        var name = $"{look.Name} {finish}";
        return _films.Get(step > 0 ? $"{name} {step}" : name, () => new(name, look, finish, Sizes[step], pictures, loader));
    }

    /// <summary>
    /// Draws poses of figures before a scene shows them: by default a single standing frame. The others are drawn when they are first shown.
    /// </summary>
    public Task Prepare(IEnumerable<FigureLook> looks, params FigurePose[] poses) => Prepare(looks, FigureFinish.Plain, poses);

    public Task Prepare(IEnumerable<FigureLook> looks, FigureFinish finish, params FigurePose[] poses) =>
        Task.WhenAll(looks.Select(look => Get(look, finish).Prepare(poses is [] ? [FigurePose.OneFrameIdle] : poses)));

    /// <summary>The face of a fighter or an enemy, or null while it is being drawn.</summary>
    public Texture2D? Face(FigureLook look, int size)
    {
        size *= Canvas.Detail;
        return look.Sheet is null ? pictures.Request(FaceName(look, size), () => FigurePortrait.Face(look, size)) : pictures.Request(FaceName(look, size), () => DrawFace(look, size));
    }

    /// <summary>The same in a circle.</summary>
    public Texture2D? RoundFace(FigureLook look, int size)
    {
        size *= Canvas.Detail;
        return pictures.Request($"round {FaceName(look, size)}", async () => (await DrawFace(look, size)).CutRound());
    }

    /// <summary>Draws a face before it is needed.</summary>
    public Task PrepareFace(FigureLook look, int size)
    {
        size *= Canvas.Detail;
        return pictures.Prepare(FaceName(look, size), () => DrawFace(look, size));
    }

    /// <summary>The face of an attacker, or null while it is being drawn. See <see cref="FigurePortrait.CloseUp"/>.</summary>
    public Texture2D? CloseUp(FigureLook look, int width, int height, float near, FigurePose pose) =>
        Strike(look, width, height, $"close-up {near}", pose, () => FigurePortrait.CloseUp(look, width, height, near, pose));

    /// <summary>The face of an attacker in a slanted field, or null while it is being drawn. See <see cref="FigurePortrait.Slice"/>.</summary>
    public Texture2D? Slice(FigureLook look, int width, int height, int slant, FigurePose pose) =>
        Strike(look, width, height, "slice", pose, () => FigurePortrait.Slice(look, width, height, slant, pose));

    Texture2D? Strike(FigureLook look, int width, int height, string kind, FigurePose pose, Func<SKBitmap> draw) => pictures.Request($"{kind} {look.Name} {pose} {width} {height}", async () =>
    {
        if (look.Sheet is null) return await PictureLibrary.Paint(draw);
        // The sheets of other servers only have a face.
        using var face = await DrawFace(look, height);
        var picture = Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(picture);
        canvas.DrawBitmap(face, (width - height) / 2f, 0, SKSamplingOptions.Default);
        return picture;
    });

    public async Task<SKBitmap> DrawFace(FigureLook look, int size)
    {
        var sheet = look.Sheet is null ? null : await Get(look).Sheet;
        return await PictureLibrary.Paint(() => sheet is null ? FigurePortrait.Face(look, size) : FigureSheet.Face(sheet, look.ClassId, size));
    }

    static string FaceName(FigureLook look, int size) => $"face {look.Name} {size}";

    public void BeginScene() => _films.BeginScene();

    public void Trim() => _films.Trim();

    public void Dispose() => _films.Dispose();
}
