using Dorvane.Art.Figures;
using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Fighters;

/// <summary>One moment of a figure as a texture, and where its feet are in it.</summary>
public readonly record struct FigureFrame(Texture2D Texture, float FootX, float FootY);

/// <summary>All poses of a figure as textures. Each pose is drawn away from the game's thread when it is first asked for.</summary>
public sealed class FigureFilm(FigureLook look, PictureLibrary pictures, GameThread thread) : IDisposable
{
    /// <summary>A middling fighter's height in the pictures.</summary>
    public const float Height = 400;

    readonly FigureFrame[]?[] _poses = new FigureFrame[]?[Enum.GetValues<FigurePose>().Length];
    readonly Task?[] _drawing = new Task?[Enum.GetValues<FigurePose>().Length];
    bool _disposed;

    /// <summary>The moment of a pose, from 0 to 1. A pose that isn't drawn yet shows the idle one; null before that.</summary>
    public FigureFrame? At(FigurePose pose, float progress)
    {
        if (_poses[(int)pose] is not { } frames)
        {
            _ = Prepare(pose);
            if (_poses[(int)FigurePose.Idle] is not { } idle) return null;
            return idle[0];
        }
        return frames[Math.Clamp((int)(progress * frames.Length), 0, frames.Length - 1)];
    }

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
            foreach (var frame in frames ?? []) frame.Texture.Dispose();
        Array.Clear(_poses);
    }

    Task Draw(FigurePose pose)
    {
        var done = new TaskCompletionSource();
        pictures.Unfinished++;
        Task.Run(() =>
        {
            var count = FigureMotion.Frames(pose);
            var drawn = new FigurePicture[count];
            Parallel.For(0, count, at => drawn[at] = FigurePainter.Render(look, pose, FigureMotion.Loops(pose) ? at / (float)count : count == 1 ? 0 : at / (count - 1f), Height));
            thread.Post(() =>
            {
                pictures.Unfinished--;
                if (!_disposed) _poses[(int)pose] = [.. drawn.Select(one => new FigureFrame(pictures.Upload(one.Bitmap), one.FootX, one.FootY))];
                foreach (var one in drawn) one.Dispose();
                done.SetResult();
            });
        });
        return done.Task;
    }
}
