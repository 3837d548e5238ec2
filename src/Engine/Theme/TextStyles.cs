/*
 * Defines the shared text styles, each from a font face, a size and a colour, some with an
 * outline.
 */
using static Dorvane.Engine.Theme.Palette;

namespace Dorvane.Engine.Theme;

/// <summary>The styles of all texts.</summary>
public static class TextStyles
{
    /// <summary>
    /// Ui.Button chooses by height: BigButton from 110, Button from 64, SmallButton below that. Its
    /// default height of 76 gives Button.
    /// </summary>
    public static readonly TextStyle
        Headline = new(FontFace.Headline, 72, Paper) { Outline = 4, LowerColor = new(255, 190, 110) },
        Title = new(FontFace.Headline, 46, Paper) { Outline = 3 },
        Subtitle = new(FontFace.Title, 34, Paper),
        Body = new(FontFace.Text, 30, Paper),
        Small = new(FontFace.Text, 27, Muted),
        Number = new(FontFace.Title, 34, Paper) { Outline = 2 },
        Warning = new(FontFace.Text, 30, new(255, 140, 130)),
        BigButton = new(FontFace.Headline, 54, Paper) { Outline = 3 },
        Button = new(FontFace.Title, 32, Paper) { Outline = 2 },
        SmallButton = new(FontFace.Title, 28, Paper) { Outline = 2 };
}
