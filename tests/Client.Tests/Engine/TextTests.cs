/*
 * Checks how marked-up text is read and how it is laid out. TextMarkup.Read splits a text into
 * runs, which Describe turns into short strings that the cases can list. The other tests measure
 * TextLayout: they take the size of one text and use it as the width limit for another, so that no
 * pixel width of the font is written down here.
 */
using Dorvane.Engine.Typography;
using Microsoft.Xna.Framework;

namespace Dorvane.Client.Tests.Engine;

public sealed class TextTests
{
    /// <summary>
    /// The base for all tests. Describe leaves out size 20, and a relative size counts from it: 80%
    /// gives 16.
    /// </summary>
    static readonly TextStyle Style = new(FontFace.Text, 20, Color.White);

    [Theory]
    [InlineData("plain", "plain")]
    [InlineData("<color=yellow><size=30px>LV.5</color></size><b>/</b> 6", "LV.5 30 #FFE24A", "/ bold", " 6")]
    [InlineData("<color=#C0C0C0><size=14px>LV.<color=#EEEEEE><size=20px>7", "LV. 14 #C0C0C0", "7 #EEEEEE")]
    [InlineData("<size=50px><sprite index=1><size=25px><voffset=-0.5em>1,500 ", "[1] 50", "1,500  25 rise -0.5")]
    [InlineData("<sprite name=\"14\"><sprite=30><sprite name=WATER>", "[14]", "[30]", "[WATER]")]
    [InlineData("<size=80%>LV.</size>7", "LV. 16", "7")]
    [InlineData("a<space=50>b", "a", "space 50", "b")]
    [InlineData("<link=shop>Shop</link>!", "Shop link shop", "!")]
    [InlineData("2 <font=Unknown Face><b>/</b></font> 3", "2 ", "/ bold", " 3")]
    [InlineData("<wobble>1 < 2</wobble> <Boss>", "<wobble>1 < 2</wobble> <Boss>")]
    [InlineData("Back soon 🙂!", "Back soon !")]
    [InlineData("</b><color=nothing>x</size><b>y", "x", "y bold")]
    public void Tags_are_read_even_if_they_overlap_or_stay_open(string text, params string[] runs) =>
        Assert.Equal(runs, TextMarkup.Read(text, Style.Size).Select(Describe));

    [Fact]
    public void Markup_in_a_typed_name_has_no_effect()
    {
        // Plain has to disarm the tags before Read sees them. Single also fails if the name is
        // split into several runs.
        var run = Assert.Single(TextMarkup.Read(TextMarkup.Plain("<size=400><link=x>Riko"), Style.Size));
        Assert.Equal((Style.Size, ""), (run.Size, run.Link));
    }

    [Fact]
    public void Lines_stay_within_their_width()
    {
        var narrow = new TextLayout("several words and an extraordinarilylongonewithoutanyblank", Style, widest: 120);
        Assert.InRange(narrow.Size.X, 60, 120);
        Assert.True(narrow.Size.Y > 3 * Style.Size);
    }

    [Fact]
    public void A_word_that_just_fits_stays_whole()
    {
        // The limit equals the measured width exactly, so a layout that breaks at "equal" instead
        // of "greater" would fail.
        var word = new TextLayout("Compromise!", Style).Size;
        Assert.Equal(word.Y, new TextLayout("Compromise!", Style, widest: word.X).Size.Y);
    }

    [Fact]
    public void The_last_line_has_more_than_one_word()
    {
        // The limit has room for all words but "hit.". Filling the first line greedily would make
        // it as wide as most.X, so a smaller width shows that another word moved down too.
        var most = new TextLayout("15% chance to stun who is", Style).Size;
        var broken = new TextLayout("15% chance to stun who is hit.", Style, widest: most.X + 1).Size;
        Assert.Equal(2 * most.Y, broken.Y, tolerance: 1d);
        Assert.True(broken.X < most.X);
    }

    [Fact]
    public void A_change_stays_beside_its_name()
    {
        // Here "83" doesn't fit. The result must be narrower than the text up to "HP", which shows
        // that "HP 80 ›" went down with it.
        var most = new TextLayout("Speed 47 › 50   HP 80 ›", Style).Size;
        var broken = new TextLayout("Speed 47 › <color=yellow>50</color>   HP 80 › <color=yellow>83", Style, widest: most.X).Size;
        Assert.Equal(2 * most.Y, broken.Y, tolerance: 1d);
        Assert.True(broken.X < new TextLayout("Speed 47 › 50   HP", Style).Size.X);
    }

    [Fact]
    public void A_link_is_found_at_its_position()
    {
        var text = new TextLayout("go to the <link=shop>shop</link>", Style);
        Assert.Equal("shop", text.LinkAt(new(text.Size.X - 5, text.Size.Y / 2)));
        Assert.Equal("", text.LinkAt(new(5, text.Size.Y / 2)));
    }

    /// <summary>
    /// Adds just what differs from Style, in a fixed order. A space returns early, as it has no
    /// text to describe.
    /// </summary>
    static string Describe(TextRun run)
    {
        if (run.Space > 0) return $"space {run.Space}";
        var text = run.Glyph.Length > 0 ? $"[{run.Glyph}]" : run.Text;
        if (run.Size != Style.Size) text += $" {run.Size}";
        if (run.Color is { } color) text += $" #{color.R:X2}{color.G:X2}{color.B:X2}";
        if (run.Bold) text += " bold";
        // The invariant format keeps the decimal point on machines whose culture writes a comma.
        if (run.Rise != 0) text += FormattableString.Invariant($" rise {run.Rise}");
        return run.Link.Length > 0 ? text + " link " + run.Link : text;
    }
}
