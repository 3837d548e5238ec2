using System.Diagnostics;
using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Fighters;

/// <summary>One moment of a figure, where its feet are in it, and how much larger than usual it is drawn.</summary>
public readonly record struct FigureFrame(PackedPicture Picture, float Size)
{
    /// <inheritdoc cref="PackedPicture.Texture"/>
    public Texture2D Texture => Picture.Texture;

    public float FootX => Picture.Origin.X;
    public float FootY => Picture.Origin.Y;
}

/// <summary>All poses of a figure. Each pose is drawn away from the game's thread when it is first asked for.</summary>
/// <param name="name">Tells it from all other figures, and from the same one in another way.</param>
/// <param name="look">Who it is.</param>
/// <param name="finish">What is changed about every picture.</param>
/// <param name="size">1, or more for somebody who stands there larger than in a battle.</param>
/// <param name="pictures">Keeps the pictures.</param>
/// <param name="loader">Brings what another server has drawn.</param>
public sealed class FigureFilm(string name, FigureLook look, FigureFinish finish, float size, PictureLibrary pictures, Orvinel loader) : IDisposable
{
    /// <summary>A middling fighter's height in the pictures.</summary>
    public const float Height = 392;

    /// <summary>The height of a sheet's cell, for a fighter in it to be as tall.</summary>
    const float CellHeight = 460;

    /// <summary>No scene waits longer for the sheets of its fighters.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(4);

    readonly FigureFrame[]?[] _poses = new FigureFrame[]?[Enum.GetValues<FigurePose>().Length];
    readonly Task?[] _drawing = new Task?[Enum.GetValues<FigurePose>().Length];
    Task<SKBitmap?>? _sheet;
    bool _disposed;

    /// <summary>The moment of a pose, from 0 to 1. While a pose isn't drawn yet the figure stands still; null before it can do that.</summary>
    public FigureFrame? At(FigurePose pose, float progress) => Find(pose, progress) ?? (_poses[(int)FigurePose.OneFrameIdle] ?? _poses[(int)FigurePose.Idle])?[0];

    /// <summary>The same, but null as long as the pose isn't drawn.</summary>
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

    /// <summary>From the feet to the foremost end of an attack when it lands.</summary>
    public float Reach(FigurePose pose) => FigurePainter.Reach(look, pose) * Height / FigurePainter.Height;

    /// <summary>From the feet to the middle of the face, which is forward and up.</summary>
    public Vector2 Face { get; } = new Vector2(FigurePainter.FaceOf(look).X, FigurePainter.FaceOf(look).Y) * Height / FigurePainter.Height;

    /// <inheritdoc cref="FigurePainter.FallOf"/>
    public FigureFall Fall { get; } = FigurePainter.FallOf(look) is var fall ? fall with { Around = fall.Around * Height / FigurePainter.Height } : default;

    /// <summary>The sheet that another server sends for this fighter. Without it a fighter looks like another of its class.</summary>
    public Task<SKBitmap?> Sheet => _sheet ??= LoadSheet();

    /// <summary>How long a pose takes. Sheets show fewer steps of standing, and so a shorter loop.</summary>
    public float Seconds(FigurePose pose) =>
        pose == FigurePose.Idle && _sheet is { IsCompletedSuccessfully: true, Result: not null } ? FigureSheet.IdleSeconds : FigureMotion.Seconds(pose);

    /// <summary>Ends when the poses can be shown.</summary>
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
        // Another's sheet can change, and is soon cut.
        var moments = sheet is null ? await pictures.Film($"{name} {pose} {(int)(Height * size)}", () => Draw(pose, sheet)) : await Draw(pose, sheet);
        foreach (var moment in moments ?? [])
        {
            if (_disposed) break;
            pictures.Shelf.Prepare(moment);
            // So that no frame of the game has to take them all.
            await Task.Yield();
        }
        pictures.Unfinished--;
        _poses[(int)pose] = [.. (moments ?? []).Select(moment => new FigureFrame(moment, size))];
        if (_disposed) Dispose();
    }

    /// <summary>Null when whoever wanted it has left the scene.</summary>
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
            var picture = await loader.LoadAsync(look.Sheet, Patience);
            return FigureSheet.HasCells(picture) ? picture : throw new PictureException("This picture is no sheet of a fighter.");
        }
        catch (PictureException failure)
        {
            Trace.TraceWarning(failure.Message);
            return null;
        }
    }
}
