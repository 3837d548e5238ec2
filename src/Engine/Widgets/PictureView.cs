using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Engine.Widgets;

/// <summary>A picture of the library in a square. Its place stays empty for the moment in which it is drawn.</summary>
public class PictureView(Func<Texture2D?> request) : Widget
{
    Texture2D? _picture;

    /// <param name="pictures">The library.</param>
    /// <param name="name">What it keeps the picture under.</param>
    /// <param name="draw">Makes the picture the first time.</param>
    public PictureView(PictureLibrary pictures, string name, Func<SKBitmap> draw) : this(() => pictures.Request(name, draw))
    {
    }

    public bool IsMirrored { get; init; }

    public override void InternalRender(RenderContext context)
    {
        if ((_picture ??= request()) is { } picture) context.DrawSmooth(picture, ActualBounds, picture.Area(IsMirrored), Color.White);
    }
}
