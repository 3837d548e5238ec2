using System.Diagnostics;
using Dorvane.Art;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Engine.Pictures;

/// <summary>Textures by name, drawn on first use and then kept. Slow ones are drawn in the background.</summary>
/// <param name="films">Stores films between two starts of the game.</param>
public sealed class PictureLibrary(GraphicsDevice device, FilmFiles films) : IDisposable
{
    static readonly Painters Painters = new();
    static readonly TaskFactory Painting = new(Painters);

    readonly Dictionary<string, Texture2D?> _textures = [];
    readonly byte[] _strip = new byte[1 << 20];

    /// <summary>One white pixel, for areas of a single colour.</summary>
    public Texture2D White => field ??= Get("white", 1, 1, static canvas => canvas.Clear(SKColors.White));

    /// <summary>Manages the textures of films, of which only a few frames are shown at a time.</summary>
    public PictureShelf Shelf { get; } = new(device);

    /// <summary>How many pictures are being drawn in the background.</summary>
    public int Unfinished { get; set; }

    /// <summary>The texture with this name. The first call draws it immediately.</summary>
    public Texture2D Get(string name, Func<SKBitmap> draw)
    {
        if (_textures.TryGetValue(name, out var known) && known is not null) return known;
        using var bitmap = draw();
        return Keep(name, Upload(bitmap));
    }

    public Texture2D Get(string name, int width, int height, Action<SKCanvas> draw)
    {
        if (_textures.TryGetValue(name, out var known) && known is not null) return known;
        using var bitmap = Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(bitmap);
        draw(canvas);
        return Keep(name, Upload(bitmap));
    }

    /// <summary>A picture in the resolution of the canvas, even when that changes.</summary>
    public FinePicture GetFine(string name, int width, int height, Action<SKCanvas> draw) => new(detail => Get($"{name} x{detail}", width * detail, height * detail, canvas =>
    {
        canvas.Scale(detail);
        draw(canvas);
    }));

    /// <summary>How many places on the screen are empty, because their pictures are still being drawn.</summary>
    public int Missing { get; private set; }

    /// <summary>Draws the picture in the background. Returns null until it is ready, some frames later.</summary>
    public Texture2D? Request(string name, Func<SKBitmap> draw) => Request(name, async () =>
    {
        Missing++;
        try
        {
            return await Painting.StartNew(draw, Painters.Missing);
        }
        finally
        {
            Missing--;
        }
    });

    /// <summary>Loads a picture from elsewhere in the background. Returns null until it is there.</summary>
    public Texture2D? Request(string name, Func<Task<SKBitmap>> fetch)
    {
        if (!_textures.TryGetValue(name, out var texture)) _ = Fetch();
        return texture;

        async Task Fetch()
        {
            _textures.Add(name, null);
            try
            {
                Keep(name, await Finish(fetch()));
            }
            catch (Exception fault)
            {
                // Nobody waits for this task, so only the log can tell why the place stays empty.
                Trace.TraceError($"The picture \"{name}\" is missing. {fault}");
            }
        }
    }

    /// <summary>Draws a picture in the background before it is needed. The task ends when it is ready.</summary>
    public Task Prepare(string name, Func<SKBitmap> draw) => Prepare(name, () => Paint(draw));

    public async Task Prepare(string name, Func<Task<SKBitmap>> fetch)
    {
        if (_textures.GetValueOrDefault(name) is not null) return;
        Keep(name, await Finish(fetch()));
    }

    /// <summary>Draws a texture in the background. The caller owns it.</summary>
    public Task<Texture2D> Make(Func<SKBitmap> draw) => Finish(Paint(draw));

    /// <summary>The same for a picture that takes long to draw. It is stored for the next start of the game.</summary>
    public async Task<Texture2D> Make(string name, Func<PackedPicture> draw)
    {
        using var picture = (await Film(name, () => Paint<PackedPicture[]?>(() => [draw()])))![0];
        return await Make(picture.Unpack);
    }

    /// <summary>The frames of a film: loaded from its file, or drawn and stored for the next time.</summary>
    /// <param name="name">Must include everything that the picture depends on.</param>
    /// <param name="draw">Called on another thread. Returns null if the film is no longer needed.</param>
    public async Task<PackedPicture[]?> Film(string name, Func<Task<PackedPicture[]?>> draw)
    {
        Unfinished++;
        try
        {
            return await FindOrDraw();
        }
        finally
        {
            Unfinished--;
        }

        // Doesn't return to the game's thread between the steps, so it never has to wait for a frame.
        async Task<PackedPicture[]?> FindOrDraw()
        {
            if (await Paint(() => films.Find(name, Shelf)).ConfigureAwait(false) is { } known) return known;
            if (await draw().ConfigureAwait(false) is not { } drawn) return null;
            return await Paint(() => films.Keep(name, drawn, Shelf)).ConfigureAwait(false);
        }
    }

    async Task<Texture2D> Finish(Task<SKBitmap> drawing)
    {
        Unfinished++;
        try
        {
            using var bitmap = await drawing;
            return Upload(bitmap);
        }
        finally
        {
            Unfinished--;
        }
    }

    /// <summary>Set while the game only waits for pictures.</summary>
    public static bool IsHurried { set => Painters.IsHurried = value; }

    /// <summary>Draws on one of the background threads that all pictures share.</summary>
    public static Task<T> Paint<T>(Func<T> draw) => Painting.StartNew(draw);

    public Texture2D Upload(SKBitmap bitmap)
    {
        var texture = new Texture2D(device, bitmap.Width, bitmap.Height);
        var rows = _strip.Length / bitmap.RowBytes;
        for (var top = 0; top < bitmap.Height; top += rows)
        {
            var height = Math.Min(rows, bitmap.Height - top);
            var size = height * bitmap.RowBytes;
            bitmap.CopyPixels(0, top, _strip.AsSpan(0, size));
            texture.SetData(0, new(0, top, bitmap.Width, height), _strip, 0, size);
        }
        return texture;
    }

    public void Dispose()
    {
        Shelf.Dispose();
        foreach (var texture in _textures.Values) texture?.Dispose();
        _textures.Clear();
    }

    Texture2D Keep(string name, Texture2D texture)
    {
        // Another request for the same name may have finished first.
        if (_textures.GetValueOrDefault(name) is not { } known) return _textures[name] = texture;
        texture.Dispose();
        return known;
    }
}
