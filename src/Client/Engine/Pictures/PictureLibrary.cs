using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Engine.Pictures;

/// <summary>Textures by name, drawn on first use and kept. Where drawing takes long, it happens away from the game's thread.</summary>
public sealed class PictureLibrary(GraphicsDevice device, GameThread thread) : IDisposable
{
    readonly Dictionary<string, Texture2D?> _textures = [];

    /// <summary>One pixel, for areas of a single colour.</summary>
    public Texture2D White => field ??= Get("white", 1, 1, static canvas => canvas.Clear(SKColors.White));

    /// <summary>Pictures that are still being drawn in the background.</summary>
    public int Unfinished { get; internal set; }

    /// <summary>The texture of a name; the first time it is drawn here and now.</summary>
    public Texture2D Get(string name, Func<SKBitmap> draw)
    {
        if (_textures.TryGetValue(name, out var known) && known is not null) return known;
        using var bitmap = draw();
        return Keep(name, Upload(bitmap));
    }

    public Texture2D Get(string name, int width, int height, Action<SKCanvas> draw) => Get(name, () =>
    {
        var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        draw(canvas);
        return bitmap;
    });

    /// <summary>Null until the picture is ready, some frames later.</summary>
    public Texture2D? Request(string name, Func<SKBitmap> draw)
    {
        if (_textures.TryGetValue(name, out var texture)) return texture;
        _textures.Add(name, null);
        Unfinished++;
        Task.Run(draw).ContinueWith(task => thread.Post(() =>
        {
            Unfinished--;
            using var bitmap = task.Result;
            Keep(name, Upload(bitmap));
        }), TaskContinuationOptions.OnlyOnRanToCompletion);
        return null;
    }

    /// <summary>Draws ahead of need. The task ends when the picture is there.</summary>
    public async Task Prepare(string name, Func<SKBitmap> draw)
    {
        if (_textures.GetValueOrDefault(name) is not null) return;
        using var bitmap = await Task.Run(draw);
        Keep(name, Upload(bitmap));
    }

    public void Forget(string name)
    {
        if (_textures.Remove(name, out var texture)) texture?.Dispose();
    }

    public Texture2D Upload(SKBitmap bitmap)
    {
        // Everything is drawn in the texture's own order of bytes; what a file brings may not be.
        if (bitmap.ColorType != SKColorType.Rgba8888)
        {
            using var converted = bitmap.Copy(SKColorType.Rgba8888);
            return Upload(converted);
        }
        var texture = new Texture2D(device, bitmap.Width, bitmap.Height);
        texture.SetData(bitmap.Bytes);
        return texture;
    }

    public void Dispose()
    {
        foreach (var texture in _textures.Values) texture?.Dispose();
        _textures.Clear();
    }

    Texture2D Keep(string name, Texture2D texture)
    {
        _textures[name] = texture;
        return texture;
    }
}
