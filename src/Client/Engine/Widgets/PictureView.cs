using Dorvane.Client.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Engine.Widgets;

/// <summary>A picture of the library in a square. Its place stays empty for the moment in which it is drawn.</summary>
/// <param name="name">What the library keeps it under.</param>
public class PictureView(PictureLibrary pictures, string name, Func<SKBitmap> draw) : Widget
{
    Texture2D? _picture;

    public bool IsMirrored { get; init; }

    public override void InternalRender(RenderContext context)
    {
        if ((_picture ??= pictures.Request(name, draw)) is { } picture) context.Draw(picture, ActualBounds, picture.Area(IsMirrored), Color.White);
    }
}
