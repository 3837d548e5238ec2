using Dorvane.Art;
using Dorvane.Art.Icons;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>One of the game's icons, which can be changed. An unknown name leaves the place empty.</summary>
public sealed class IconView : Widget
{
    readonly Ui _ui;
    readonly int _size;
    Texture2D? _picture;
    string _key = "";

    public IconView(Ui ui, int size) => (_ui, _size, Width, Height) = (ui, size * 2, size, size);

    public string Icon
    {
        get;
        set
        {
            if (field == value) return;
            (field, _key, _picture) = (value, $"icon {value} {_size}", null);
        }
    } = "";

    /// <summary>How many copies are shown, partly overlapping.</summary>
    public int Count { get; set; } = 1;

    public override void InternalRender(RenderContext context)
    {
        if (Icon.Length == 0) return;
        _picture ??= Request();
        if (_picture is null) return;
        var place = ActualBounds;
        for (var i = 0; i < Count; i++, place.X += place.Width * 2 / 3) context.DrawSmooth(_picture, place, Color.White);
    }

    Texture2D? Request()
    {
        // The view may show another icon by the time this one is drawn.
        var icon = Icon;
        return _ui.Pictures.Request(_key, () => IconLibrary.Draw(icon, _size) ?? Bitmaps.Create(1, 1));
    }
}
