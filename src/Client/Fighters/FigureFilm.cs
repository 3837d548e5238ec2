using System.Diagnostics;
using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Fighters;

/// <summary>A frame of a figure, with the position of its feet, and how much larger than in battle it is drawn.</summary>
public readonly record struct FigureFrame(PackedPicture Picture, float Size)
{
    /// <inheritdoc cref="PackedPicture.Texture"/>
    public Texture2D Texture => Picture.Texture;

    public float FootX => Picture.Origin.X;
    public float FootY => Picture.Origin.Y;
}

/// <summary>All poses of a figure. Each is drawn in the background when it is first needed.</summary>
/// <param name="name">Unique for each look and finish.</param>
/// <param name="size">1 as in battle, more for figures that are shown larger.</param>
/// <param name="loader">Downloads the sheets of other servers.</param>
public sealed class FigureFilm(string name, FigureLook look, FigureFinish finish, float size, PictureLibrary pictures, Orvinel loader) : IDisposable
{
    /// <summary>The height of an average fighter in its pictures, at size 1.</summary>
    public const float Height = 392;

    /// <summary>The height to which the cells of a sheet are scaled, so that their fighters are as tall as drawn ones.</summary>
    const float CellHeight = 460;

    /// <summary>How long a scene waits for the sheet of a fighter.</summary>
    static readonly TimeSpan SheetTimeout = TimeSpan.FromSeconds(4);

    readonly FigureFrame[]?[] _poses = new FigureFrame[]?[Enum.GetValues<FigurePose>().Length];
    readonly (Vector2 Near, Vector2 Far)?[] _wrists = new (Vector2, Vector2)?[Enum.GetValues<FigurePose>().Length];
    readonly Task?[] _drawing = new Task?[Enum.GetValues<FigurePose>().Length];
    Task<SKBitmap?>? _sheet;
    bool _disposed;

    /// <summary>The frame of a pose at a progress from 0 to 1. Until the pose is drawn it is a standing frame, or null if there is none yet.</summary>
    public FigureFrame? At(FigurePose pose, float progress) => Find(pose, progress) ?? (_poses[(int)FigurePose.OneFrameIdle] ?? _poses[(int)FigurePose.Idle])?[0];

    /// <summary>Like <see cref="At"/>, but null until the pose is drawn.</summary>
    public FigureFrame? Find(FigurePose pose, float progress)
    {
        if (_poses[(int)pose] is { } frames)
        {
            var moments = FigureMotion.Moments(pose);
            var at = frames.Length - 1;
            while (at > 0 && moments[at] > progress) at--;
            return frames[at];
        }
        _ = Prepare(pose);
        return null;
    }

    /// <summary>The distance from the feet to the tip of an attack when it lands.</summary>
    public float Reach(FigurePose pose) => FigurePainter.Reach(look, pose) * Height / FigurePainter.Height;

    /// <summary>The middle of the face, as a distance forward and up from the feet.</summary>
    public Vector2 Face { get; } = FindFace(look, FigurePose.Idle, 0);

    /// <summary>The middle of the face in the course of a movement.</summary>
    public Vector2 FaceIn(FigurePose pose, float progress) => FindFace(look, pose, progress);

    static Vector2 FindFace(FigureLook look, FigurePose pose, float progress) => Scaled(FigurePainter.FaceOf(look, pose, progress));

    /// <summary>Both wrists in a pose, as distances forward and up from the feet. Null for figures without hands.</summary>
    public (Vector2 Near, Vector2 Far)? WristsIn(FigurePose pose)
    {
        ref var known = ref _wrists[(int)pose];
        if (known is null) known = FigurePainter.WristsOf(look, pose) is var (near, far) ? (Scaled(near), Scaled(far)) : (default, default);
        return known == (default, default) ? null : known;
    }

    static Vector2 Scaled(SKPoint point) => new Vector2(point.X, point.Y) * Height / FigurePainter.Height;

    /// <inheritdoc cref="FigurePainter.FallOf"/>
    public FigureFall Fall { get; } = FigurePainter.FallOf(look) is var fall ? fall with { Around = fall.Around * Height / FigurePainter.Height } : default;

    /// <summary>The fighter's sheet from another server. Without one, the game draws the fighter like others of its class.</summary>
    public Task<SKBitmap?> Sheet => _sheet ??= LoadSheet();

    /// <summary>The length of a pose. Sheets have fewer idle frames, and so a shorter loop.</summary>
    public float Seconds(FigurePose pose) =>
        pose == FigurePose.Idle && _sheet is { IsCompletedSuccessfully: true, Result: not null } ? FigureSheet.IdleSeconds : FigureMotion.Seconds(pose);

    /// <summary>Draws poses. The task ends when they can be shown.</summary>
    public Task Prepare(params ReadOnlySpan<FigurePose> poses)
    {
        var tasks = new List<Task>();
        foreach (var pose in poses) tasks.Add(_drawing[(int)pose] ??= Draw(pose));
        return Task.WhenAll(tasks);
    }

    public Task PrepareAll() => Prepare(Enum.GetValues<FigurePose>());

    public void Dispose()
    {
        _disposed = true;
        foreach (var frames in _poses)
            foreach (var frame in frames ?? []) frame.Picture.Dispose();
        Array.Clear(_poses);
    }

    async Task Draw(FigurePose pose)
    {
        pictures.Unfinished++;
        var sheet = await Sheet;
        // Pictures from a sheet aren't stored: the sheet can change, and cutting it is fast.
        var moments = sheet is null ? await pictures.Film($"{name} {pose} {(int)(Height * size)}", () => Draw(pose, sheet)) : await Draw(pose, sheet);
        foreach (var moment in moments ?? [])
        {
            if (_disposed) break;
            pictures.Shelf.Prepare(moment);
            // Spread the loading over several frames of the game.
            await Task.Yield();
        }
        pictures.Unfinished--;
        _poses[(int)pose] = [.. (moments ?? []).Select(moment => new FigureFrame(moment, size))];
        if (_disposed) Dispose();
    }

    /// <summary>Null if the film was disposed meanwhile.</summary>
    async Task<PackedPicture[]?> Draw(FigurePose pose, SKBitmap? sheet)
    {
        var moments = await Task.WhenAll(FigureMotion.Moments(pose).ToArray()
            .Select(moment => PictureLibrary.Paint(() => Draw(pose, sheet, moment)))).ConfigureAwait(false);
        if (!moments.Contains(null)) return moments!;
        foreach (var moment in moments) moment?.Dispose();
        return null;
    }

    PackedPicture? Draw(FigurePose pose, SKBitmap? sheet, float progress)
    {
        if (_disposed) return null;
        using var drawn = (sheet is null ? FigurePainter.Render(look, pose, progress, Height * size)
            : FigureSheet.Cut(sheet, pose, progress, CellHeight * size)).In(finish);
        return new(pictures.Shelf, drawn.Bitmap, drawn.Bitmap.Info.Rect, new(drawn.FootX, drawn.FootY));
    }

    async Task<SKBitmap?> LoadSheet()
    {
        if (look.Sheet is null) return null;
        try
        {
            var picture = await loader.LoadAsync(look.Sheet, SheetTimeout);
            return FigureSheet.HasCells(picture) ? picture : throw new PictureException("This picture is no sheet of a fighter.");
        }
        catch (PictureException failure)
        {
            Trace.TraceWarning(failure.Message);
            return null;
        }
    }
}
