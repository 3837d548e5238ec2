using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Engine.Widgets;

/// <summary>A picture from the library, which stays empty until it is drawn.</summary>
/// <param name="request">Receives the resolution, see <see cref="Canvas.Detail"/>, and returns null until the picture is drawn.</param>
public class PictureView(Func<int, Texture2D?> request) : Widget
{
    readonly FinePicture _picture = new(request);

    /// <param name="name">The name of the picture in the library.</param>
    /// <param name="draw">Draws the picture the first time.</param>
    public PictureView(PictureLibrary pictures, string name, Func<SKBitmap> draw) : this(_ => pictures.Request(name, draw))
    {
    }

    public bool IsMirrored { get; init; }

    /// <summary>White leaves the colours unchanged.</summary>
    public Color Tint { get; init; } = Color.White;

    public bool IsDrawn => _picture.Texture is not null;

    public override void InternalRender(RenderContext context)
    {
        if (_picture.Texture is { } picture) context.DrawSmooth(picture, ActualBounds, picture.Area(IsMirrored), Tint);
    }
}
