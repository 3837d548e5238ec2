using Dorvane.Engine.Typography;
using Microsoft.Xna.Framework;
using static Dorvane.Rules.Records.Team;

namespace Dorvane.Client.Tests.Engine;

public sealed class NameTests
{
    /// <summary>Letters that are missing in the fonts would be invisible on leaderboards.</summary>
    [Fact]
    public void Every_letter_that_a_name_can_have_is_drawn()
    {
        var letters = Enumerable.Range(0, char.MaxValue).Select(static number => ((char)number).ToString())
            .Where(static letter => Bounds.FindFault(new AddTeamRequest(letter)) is null).ToList();
        Assert.Empty(((string[])["a", "ß", "Ž", "Ω", "я", "ש", "ế", "7", "!"]).Except(letters));
        // A missing letter is drawn as a space, which has a single empty pixel.
        foreach (var face in Enum.GetValues<FontFace>())
            Assert.DoesNotContain(letters, letter => Fonts.Get(face, 40).GetGlyphs(letter, Vector2.Zero).All(static glyph => glyph.Bounds.Width <= 1));
    }
}
