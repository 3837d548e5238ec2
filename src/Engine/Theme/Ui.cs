using Dorvane.Art.Icons;
using Dorvane.Engine.Input;
using Dorvane.Engine.Pictures;
using Dorvane.Engine.Sound;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Engine.Theme;

/// <summary>Creates widgets by their role, so that all screens look alike.</summary>
public sealed partial class Ui(PictureLibrary pictures, SoundController sound, Clock clock, GameInput input)
{
    const int GlyphSize = 64;

    /// <summary>The clock for animations in widgets.</summary>
    public Clock Clock { get; } = clock;
    public PictureLibrary Pictures { get; } = pictures;
    public Frames Frames { get; } = new(pictures);

    /// <summary>Explains the links in texts.</summary>
    public Func<string, string>? ExplainLink { get; init; }

    public TextView Text(string text, TextStyle style, TextAlign align = TextAlign.Left, int? wraps = null) =>
        new(text, style) { Align = align, Wraps = wraps is not null, Width = wraps, ExplainLink = ExplainLink };

    /// <summary>A price, red if the player can't afford it.</summary>
    public HorizontalStackPanel Price(string icon, long amount, bool isAffordable) => new HorizontalStackPanel { Spacing = 6 }.Middle().With(
        IconImage(icon, 46), Text($"{amount:N0}", TextStyles.Number with { Size = 40, Color = isAffordable ? Palette.Paper : Palette.Bad, Outline = isAffordable ? 2 : 4 }));

    /// <summary>The back button and the title, in the upper left corner of a screen.</summary>
    public HorizontalStackPanel Heading(Action onBack, params ReadOnlySpan<Widget> lines)
    {
        // The scenery behind them can be busy.
        foreach (var line in lines)
            if (line is TextView { Style.Outline: 0 } text) text.Style = text.Style with { Face = FontFace.Title, Outline = 2 };
        return new HorizontalStackPanel { Spacing = 24 }
            .At(28, 22).With(IconButton("ui/back", "Back", onBack).At(0, 0), new VerticalStackPanel { Spacing = 2 }.Middle().With(lines));
    }

    /// <summary>A heading for bright or busy places: the title has a background of its own.</summary>
    public HorizontalStackPanel HeadingSign(Action onBack, params ReadOnlySpan<Widget> lines) =>
        Heading(onBack, new VerticalStackPanel { Spacing = 2, Background = Frames.Strip, Padding = new Thickness(18, 6, 26, 10) }.With(lines));

    /// <summary>A window for <see cref="Screen.Open"/>: rows under a title that hangs over the upper edge like a banner.</summary>
    public Panel Window(string title, int width, params ReadOnlySpan<Widget> rows) => Panel(Frames.Window, 44).With(
        new VerticalStackPanel { Spacing = 26, Width = width, Padding = new Thickness(0, 30, 0, 0) }.With(rows), Banner(title));

    Panel Banner(string title)
    {
        const int height = 88;
        var text = Text(title, TextStyles.Title).Centered().Middle();
        // Rounded to a few widths, so that few pictures have to be drawn.
        var width = Math.Max(6, text.Measure(Canvas.Bounds.Size).X / 60 + 3) * 60;
        return new Panel { Background = Frames.Banner(width, height), Top = -44 - height / 2 }.Sized(width, height).Centered().With(text);
    }

    /// <summary>The box for a widget's <see cref="Widget.Tooltip"/>.</summary>
    public Panel Hint(string text)
    {
        const int widest = 460;
        var line = Text(text, TextStyles.Small with { Color = Palette.Paper });
        if (line.Measure(Canvas.Bounds.Size).X > widest) (line.Wraps, line.Width) = (true, widest);
        var box = Panel(Frames.Hint, 0).With(line);
        box.Padding = new Thickness(20, 12, 20, 14);
        return box;
    }

    public Panel Panel(IBrush? frame = null, int padding = 28) => new() { Background = frame ?? Frames.Panel, Padding = new Thickness(padding) };

    public Image Image(Texture2D texture, int? width = null, int? height = null, Color? color = null) => new()
    {
        Renderable = new SmoothRegion(texture),
        Width = width ?? height * texture.Width / texture.Height,
        Height = height ?? width * texture.Height / texture.Width,
        ResizeMode = ImageResizeMode.Stretch,
        Color = color ?? Color.White,
    };

    public Meter Meter(Color color, int width, int height = 30) => new(this, color, width, height);

    /// <summary>The icon of a buff, an item, a currency …, drawn for this width. An unknown name leaves the place empty.</summary>
    public IconView IconImage(string name, int width) => new(this, width) { Icon = name };

    /// <summary>Icons in texts, which name buffs by number and elements by name.</summary>
    public GlyphSheet BuffGlyphs => field ??= name => Glyph("buff/" + name);
    public GlyphSheet ElementGlyphs => field ??= name => Glyph("element/" + name);

    /// <summary>Any icon by its full name, such as "currency/0" in a price.</summary>
    public GlyphSheet IconGlyphs => field ??= Glyph;

    Texture2D? Glyph(string name) => IconLibrary.Has(name) ? Pictures.Get("glyph " + name, () => IconLibrary.Draw(name, GlyphSize)!) : null;

    /// <summary>Draws all of these icons in advance, so that none delays a battle.</summary>
    public async Task PrepareGlyphs()
    {
        var names = await PictureLibrary.Paint(static () => IconLibrary.Names.Where(name => name.StartsWith("buff/") || name.StartsWith("element/")).ToList());
        await Task.WhenAll(names.Select(name => Pictures.Prepare("glyph " + name, () => IconLibrary.Draw(name, GlyphSize)!)));
    }
}
