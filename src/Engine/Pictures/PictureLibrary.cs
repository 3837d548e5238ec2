using Dorvane.Art;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Engine.Pictures;

/// <summary>Textures by name, drawn on first use and kept. Where drawing takes long, it happens away from the game's thread.</summary>
/// <param name="films">Where films are kept from one start of the game to the next.</param>
public sealed class PictureLibrary(GraphicsDevice device, FilmFiles films) : IDisposable
{
    static readonly Painters Painters = new();
    static readonly TaskFactory Painting = new(Painters);

    readonly Dictionary<string, Texture2D?> _textures = [];
    readonly byte[] _strip = new byte[1 << 20];

    /// <summary>One pixel, for areas of a single colour.</summary>
    public Texture2D White => field ??= Get("white", 1, 1, static canvas => canvas.Clear(SKColors.White));

    /// <summary>Lends textures to films, of which only a few moments are on the screen at a time.</summary>
    public PictureShelf Shelf { get; } = new(device);

    /// <summary>Pictures that are still being drawn in the background.</summary>
    public int Unfinished { get; set; }

    /// <summary>The texture of a name; the first time it is drawn here and now.</summary>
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

    /// <summary>The same in the detail that the canvas has, whatever that will be.</summary>
    public FinePicture GetFine(string name, int width, int height, Action<SKCanvas> draw) => new(detail => Get($"{name} x{detail}", width * detail, height * detail, canvas =>
    {
        canvas.Scale(detail);
        draw(canvas);
    }));

    /// <summary>Places on the screen that are still empty, because what belongs there is being drawn.</summary>
    public int Missing { get; private set; }

    /// <summary>Null until the picture is ready, some frames later.</summary>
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

    /// <summary>Null until the picture has come from wherever it is.</summary>
    public Texture2D? Request(string name, Func<Task<SKBitmap>> fetch)
    {
        if (!_textures.TryGetValue(name, out var texture)) _ = Fetch();
        return texture;

        async Task Fetch()
        {
            _textures.Add(name, null);
            Keep(name, await Finish(fetch()));
        }
    }

    /// <summary>Draws ahead of need. The task ends when the picture is there.</summary>
    public Task Prepare(string name, Func<SKBitmap> draw) => Prepare(name, () => Paint(draw));

    public async Task Prepare(string name, Func<Task<SKBitmap>> fetch)
    {
        if (_textures.GetValueOrDefault(name) is not null) return;
        Keep(name, await Finish(fetch()));
    }

    /// <summary>A texture of its owner's, drawn in the background.</summary>
    public Task<Texture2D> Make(Func<SKBitmap> draw) => Finish(Paint(draw));

    /// <summary>The same for a picture that takes long to draw: the next start of the game finds it.</summary>
    public async Task<Texture2D> Make(string name, Func<PackedPicture> draw)
    {
        using var picture = (await Film(name, () => Paint<PackedPicture[]?>(() => [draw()])))![0];
        return await Make(picture.Unpack);
    }

    /// <summary>The moments of a film: as they were kept, or drawn and kept for the next time.</summary>
    /// <param name="name">Says everything that the picture depends on.</param>
    /// <param name="draw">Is called on another thread. Null when nobody wants the film any more.</param>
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

        // None of these steps waits for a frame of the game.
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

    /// <summary>Nobody looks at the game, and all it does is wait for pictures.</summary>
    public static bool IsHurried { set => Painters.IsHurried = value; }

    /// <summary>Draws away from the game's thread, together with whatever else is being drawn.</summary>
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
        // Somebody else may have been quicker.
        if (_textures.GetValueOrDefault(name) is not { } known) return _textures[name] = texture;
        texture.Dispose();
        return known;
    }
}
