using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Engine.Widgets;

/// <summary>A picture of the library in a square. Its place stays empty for the moment in which it is drawn.</summary>
/// <param name="request">Gets how fine the picture shall be, see <see cref="Canvas.Detail"/>, and returns null until it is drawn.</param>
public class PictureView(Func<int, Texture2D?> request) : Widget
{
    readonly FinePicture _picture = new(request);

    /// <param name="pictures">The library.</param>
    /// <param name="name">What it keeps the picture under.</param>
    /// <param name="draw">Makes the picture the first time.</param>
    public PictureView(PictureLibrary pictures, string name, Func<SKBitmap> draw) : this(_ => pictures.Request(name, draw))
    {
    }

    public bool IsMirrored { get; init; }

    public override void InternalRender(RenderContext context)
    {
        if (_picture.Texture is { } picture) context.DrawSmooth(picture, ActualBounds, picture.Area(IsMirrored), Color.White);
    }
}
