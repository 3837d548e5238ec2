/*
 * Maps each role of a colour to a concrete colour for one figure, so that a piece of clothing only
 * names a role and the same piece can be drawn on figures with different palettes. Some roles read
 * a property that the figure can set, the others give the same constant for all figures. Eyes has
 * no role in Dye and can only be read as a property.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>The role of a colour. A figure's palette says which colour that is.</summary>
enum Dye { Skin, Hair, Main, Second, Third, Trim, Gloves, Boots, Metal, Wood, White, Black, Glow, Red, Cape, Gold, Gem, Olive }

/// <summary>The colours of one figure.</summary>
sealed record Palette
{
    public SKColor Skin { get; init; } = Tones.Of(0xF0B48C);
    public SKColor Hair { get; init; } = Tones.Of(0x2A1F3A);
    public SKColor Eyes { get; init; } = Tones.Of(0x4A90D0);
    /// <summary>
    /// Has no default, as with the others that lack one: left unset, it is default(SKColor), which
    /// has alpha 0 and so is fully transparent.
    /// </summary>
    public SKColor Main { get; init; }
    public SKColor Second { get; init; }
    public SKColor Third { get; init; }
    public SKColor Trim { get; init; }
    public SKColor Gloves { get; init; }
    public SKColor Boots { get; init; }
    public SKColor Glow { get; init; } = Tones.Of(0x66F0FF);

    public SKColor Cape { get; init; } = Tones.Of(0x9C1C3C);

    public SKColor Gem { get; init; }

    /// <summary>
    /// The last arm is what Dye.Red gets. It also catches a role that has no arm of its own, so a
    /// new member of Dye turns red here without an error until it is added.
    /// </summary>
    public SKColor this[Dye dye] => dye switch
    {
        Dye.Skin => Skin,
        Dye.Hair => Hair,
        Dye.Main => Main,
        Dye.Second => Second,
        Dye.Third => Third,
        Dye.Trim => Trim,
        Dye.Gloves => Gloves,
        Dye.Boots => Boots,
        Dye.Glow => Glow,
        Dye.Cape => Cape,
        Dye.Gem => Gem,
        Dye.Gold => Tones.Of(0xFFC83A),
        Dye.Metal => Tones.Of(0xB9C3DA),
        Dye.Wood => Tones.Of(0xB9783F),
        Dye.White => Tones.Of(0xFAF4E8),
        Dye.Olive => Tones.Of(0x6E7E56),
        Dye.Black => Tones.Of(0x2B2540),
        _ => Tones.Of(0xE23B4E),
    };
}
