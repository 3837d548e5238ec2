using Dorvane.Art.Scenery;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenery;

/// <summary>A background as textures, shared by all scenes that show it.</summary>
public sealed class Place(PictureLibrary pictures, Backdrop backdrop) : IDisposable
{
    static readonly Dictionary<string, float> Nearness = new() { ["bg"] = .25f, ["mg"] = .8f, ["road"] = 1, ["fg"] = 1.12f, ["superFG"] = 1.3f };

    /// <summary>A layer without its empty rows at the top and bottom.</summary>
    /// <param name="Nearness">1 for what moves with the fighters, less for what is further back.</param>
    public sealed record Sheet(BackdropLayer Layer, Texture2D Texture, int Top, float Nearness)
    {
        /// <summary>Whether it passes in front of the fighters.</summary>
        public bool IsBefore { get; } = Layer.Name == "superFG";

        /// <summary>Whether it is behind everything else.</summary>
        public bool IsSky { get; } = Layer.Name == "bg";

        /// <summary>Draws the part of the layer that lies in the window.</summary>
        public void Draw(SpriteBatch sprites, Rectangle window, Color tint)
        {
            // The first and the last row of a layer continue endlessly.
            var top = Top == 0 ? window.Top : Math.Max(window.Top, Top);
            var bottom = Top + Texture.Height == Backdrop.Height ? window.Bottom : Math.Min(window.Bottom, Top + Texture.Height);
            var scale = ScaleOf(window);
            if (top < bottom)
                sprites.Draw(Texture, new Vector2(0, (top - window.Top) * scale.Y), new Rectangle(window.X, top - Top, window.Width, bottom - top),
                    tint, 0, Vector2.Zero, scale, SpriteEffects.None, 0);
        }

        /// <summary>Draws something that crosses the place.</summary>
        internal void Draw(SpriteBatch sprites, Rectangle window, Crossing crossing, Color tint)
        {
            var wide = Layer.Passage!.Length;
            if (crossing.X + wide < window.Left || crossing.X > window.Right) return;
            var scale = ScaleOf(window);
            sprites.Draw(Texture, new Vector2(crossing.X - window.Left, Top - window.Top) * scale, new Rectangle(crossing.Kind * wide, 0, wide, Texture.Height), tint, 0, Vector2.Zero, scale, SpriteEffects.None, 0);
        }

        public static Vector2 ScaleOf(Rectangle window) => new(Engine.Canvas.Width / (float)window.Width, Engine.Canvas.Height / (float)window.Height);
    }

    /// <summary>All layers from back to front, as soon as they are drawn.</summary>
    public Task<Sheet[]> Sheets { get; } = Task.WhenAll(backdrop.Layers.Select(async (layer, number) =>
    {
        using var picture = (await pictures.Film($"{backdrop.Path} {number}", () => PictureLibrary.Paint<PackedPicture[]?>(() => [Draw(layer, pictures.Shelf)])))![0];
        return new Sheet(layer, await pictures.Make(picture.Unpack), (int)picture.Origin.Y, Nearness.GetValueOrDefault(layer.Name, 1));
    }));

    /// <summary>Only the rows that aren't empty. The origin is the first of them.</summary>
    static PackedPicture Draw(BackdropLayer layer, PictureShelf shelf)
    {
        using var whole = layer.Render();
        var top = layer.Audience is not null ? 0 : whole.GetPixelSpan().IndexOfAnyExcept((byte)0) / whole.RowBytes;
        var bottom = whole.GetPixelSpan().LastIndexOfAnyExcept((byte)0) / whole.RowBytes + 1;
        return new(shelf, whole, new(0, top, layer.Passage is { } passage ? passage.Length * passage.Kinds : whole.Width, bottom), new(0, top));
    }

    public void Dispose()
    {
        if (!Sheets.IsCompletedSuccessfully) return;
        foreach (var sheet in Sheets.Result) sheet.Texture.Dispose();
    }
}
