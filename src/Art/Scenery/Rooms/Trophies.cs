/*
 * Draws a player's prizes into one backdrop layer and tells where each of them lies. The table All
 * maps a trophy's key to its place and its painter: belt and cup are entered by the initialiser,
 * medals and stars by the static constructor, which computes their positions. Show runs the
 * painters of the keys it gets on one brush, and PlaceOf reads the rectangle of the same entry. A
 * key that is not in the table makes both lookups throw KeyNotFoundException.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Rooms;

/// <summary>What a player has won, in the hall of the club: a belt below its sign, medals beside it, stars around the emblem of a banner, and a cup on the speakers.</summary>
public static class Trophies
{
    public const string Belt = "belt", Cup = "cup";

    /// <summary>
    /// Ten stars on a ring of 50 have centres 2 * 50 * sin 18° = 30.9 apart, so about 9 stays free
    /// between stars that are 22 wide.
    /// </summary>
    const float CupX = Club.Stage + 570, CupFoot = Club.SpeakersTop, MedalSize = 18, StarSize = 11, StarRing = 50;

    static readonly SKColor Shine = C(0xFFF3C4), Amber = C(0xE08A1E), Leather = C(0x33153F), Ruby = C(0xE8325A);

    /// <summary>
    /// Indexed by medal number, so it needs a colour for each entry of MedalPlaces. Ruby must be
    /// declared above it, as static fields are initialised in textual order.
    /// </summary>
    static readonly SKColor[] Enamels = [C(0x4A7BE8), Ruby, C(0x2FA878), C(0x9A4FE0)];

    /// <summary>How many medals and stars there is room for.</summary>
    public static int Medals => MedalPlaces.Length;

    public const int Stars = 10;

    public static string Medal(int number) => $"medal {number}";

    public static string Star(int number) => $"star {number}";

    /// <summary>A decoration for the hall, with these trophies.</summary>
    public static Backdrop Show(IReadOnlyCollection<string> trophies) =>
        new($"Screen/Lobby with {string.Join(", ", trophies)}", [BackdropLayer.Centred("mg", canvas =>
        {
            using var brush = new Brush(canvas, 314);
            // Later trophies cover earlier ones. The layer's name is joined before this runs, so
            // the collection must not change in between.
            foreach (var trophy in trophies) All[trophy].Draw(brush);
        })]);

    /// <summary>The place of a trophy in its layer.</summary>
    public static SKRect PlaceOf(string trophy)
    {
        var place = All[trophy].Place;
        // SKRect is a struct, so this moves a copy and leaves the entry in All alone. The result
        // counts x from the middle of the backdrop.
        place.Offset(-Backdrop.Width / 2f, 0);
        return place;
    }

    static readonly Dictionary<string, (SKRect Place, Action<Brush> Draw)> All = new()
    {
        [Belt] = (new(Club.Stage - 252, 440, Club.Stage + 252, 572), static brush => DrawBelt(brush, Club.Stage, 502)),
        [Cup] = (new(CupX - 50, CupFoot - 132, CupX + 50, CupFoot), static brush => DrawCup(brush, CupX, CupFoot)),
    };

    /// <summary>The places of medals, across and down. The first ones are in the middle.</summary>
    static readonly (float Across, int Down)[] MedalPlaces = [(-.5f, 1), (1.5f, 1), (.5f, 0), (-1.5f, 0)];

    /// <summary>
    /// Runs after all field initialisers, so MedalPlaces is filled although it is declared below
    /// All.
    /// </summary>
    static Trophies()
    {
        foreach (var (number, (across, down)) in MedalPlaces.Index())
        {
            // The offsets are -12, 36, 12 and -36, with neighbours at alternating heights. Medals
            // of one height are thus 48 apart, enough for discs 44 wide with their ink. The
            // variables are new in each pass, so every lambda keeps its own.
            var (x, y, enamel) = (Club.Stage + Club.PillarStep + across * 24, Club.PillarHook + 42 + down * 37, Enamels[number]);
            All[Medal(number)] = (Around(x, y, MedalSize), brush => DrawMedal(brush, x, y, enamel));
        }
        for (var number = 0; number < Stars; number++)
        {
            // From the top down on both sides, where no fighter's head hides them.
            var (sin, cos) = MathF.SinCos((number + 1) / 2 * (number % 2 == 0 ? 1 : -1) * 2 * MathF.PI / Stars);
            // Angle 0 points up. Star 0 sits there, star 1 at -36° on the left, star 2 at 36° on
            // the right, and star 9 at -180°, the bottom.
            var (x, y) = (Club.Stage + Club.BannerStep + sin * StarRing, Club.Emblem - cos * StarRing);
            All[Star(number)] = (Around(x, y, StarSize), brush => DrawStar(brush, x, y, StarSize));
        }
    }

    static SKRect Around(float x, float y, float size) => new(x - size, y - size, x + size, y + size);

    /// <summary>A champion's belt, which hides the ribbon below the sign.</summary>
    static void DrawBelt(Brush brush, float x, float y)
    {
        brush.Glow(x, y, 330, 130, Gold.WithAlpha(70));
        brush.Curve(Leather, 7, $"M{x - 252} {y - 22} Q{x} {y - 62} {x + 252} {y - 22} L{x + 246} {y + 54} Q{x} {y + 36} {x - 246} {y + 54} Z");
        foreach (var (end, bend) in ((float, float)[])[(-13, -50), (43, 26)]) brush.Wire(Amber, 3, $"M{x - 242} {y + end} Q{x} {y + bend} {x + 242} {y + end}");
        foreach (var side in (int[])[-1, 1])
        {
            // The main plate bulges to (128 + 2 * 146 + 128) / 4 = 137 from the middle, just where
            // the ink of this oval starts: 178 - 41 = 137.
            var at = x + side * 178;
            brush.Oval(at, y + 5, 41, 45, Brush.Ink);
            brush.Oval(at, y + 5, 35, 39, Amber);
            brush.Oval(at - 1, y + 2, 31, 34, Gold);
            brush.Oval(at, y + 5, 23, 26, Amber);
            Gem(brush, at, y + 5, 16, Ruby);
            foreach (var stud in (int[])[-4, 28]) brush.Oval(x + side * 231, y + stud, 5, 5, Gold);
        }
        brush.Curve(Amber, 8, $"M{x - 128} {y - 30} Q{x - 104} {y - 30} {x - 92} {y - 52} Q{x - 44} {y - 46} {x} {y - 64} Q{x + 44} {y - 46} {x + 92} {y - 52} Q{x + 104} {y - 30} {x + 128} {y - 30} Q{x + 146} {y + 4} {x + 128} {y + 38} Q{x + 104} {y + 38} {x + 92} {y + 60} Q{x + 44} {y + 54} {x} {y + 70} Q{x - 44} {y + 54} {x - 92} {y + 60} Q{x - 104} {y + 38} {x - 128} {y + 38} Q{x - 146} {y + 4} {x - 128} {y - 30} Z");
        brush.Curve(Gold, 0, $"M{x - 122} {y - 23} Q{x - 100} {y - 24} {x - 88} {y - 44} Q{x - 42} {y - 39} {x} {y - 56} Q{x + 42} {y - 39} {x + 88} {y - 44} Q{x + 100} {y - 24} {x + 122} {y - 23} Q{x + 136} {y + 2} {x + 124} {y + 24} Q{x} {y + 40} {x - 124} {y + 24} Q{x - 136} {y + 2} {x - 122} {y - 23} Z");
        brush.Curve(Shine, 0, $"M{x - 112} {y - 19} Q{x - 94} {y - 20} {x - 84} {y - 37} Q{x - 42} {y - 33} {x - 6} {y - 46} Q{x - 20} {y - 27} {x - 112} {y - 19} Z");
        brush.Word("DORVANE", x, y + 4, 62, C(0x5A1244), 226, true);
        Gem(brush, x, y - 47, 10, C(0x58D8F0));
    }

    /// <summary>
    /// A diamond whose corners lie at distance size, with a lighter triangle over its upper left
    /// quarter, the side where belt and cup shine too.
    /// </summary>
    static void Gem(Brush brush, float x, float y, float size, SKColor colour)
    {
        brush.Shape(colour, 4, x, y - size, x + size, y, x, y + size, x - size, y);
        brush.Shape(Brush.Mix(colour, SKColors.White, .6f), 0, x, y - size, x, y, x - size, y);
    }

    static void DrawCup(Brush brush, float x, float foot)
    {
        brush.Glow(x, foot - 76, 120, 110, Gold.WithAlpha(90));
        foreach (var side in (int[])[-1, 1])
        {
            // Ink 20 wide under amber 9 wide leaves an outline of 5.5 on each side. The bowl is
            // drawn later and covers the ends.
            brush.Wire(Brush.Ink, 20, $"M{x + side * 30} {foot - 112} C{x + side * 62} {foot - 118} {x + side * 54} {foot - 70} {x + side * 20} {foot - 66}");
            brush.Wire(Amber, 9, $"M{x + side * 30} {foot - 112} C{x + side * 62} {foot - 118} {x + side * 54} {foot - 70} {x + side * 20} {foot - 66}");
        }
        brush.Box(x - 32, foot - 24, 64, 22, C(0x4A2A5E), 5, 3);
        brush.Box(x - 18, foot - 18, 36, 9, Gold, 0, 2);
        brush.Shape(Amber, 5, x - 7, foot - 56, x + 7, foot - 56, x + 20, foot - 27, x - 20, foot - 27);
        brush.Curve(Gold, 6, $"M{x - 36} {foot - 126} L{x + 36} {foot - 126} C{x + 36} {foot - 76} {x + 22} {foot - 54} {x} {foot - 54} C{x - 22} {foot - 54} {x - 36} {foot - 76} {x - 36} {foot - 126} Z");
        brush.Curve(Amber, 0, $"M{x + 12} {foot - 126} L{x + 36} {foot - 126} C{x + 36} {foot - 76} {x + 22} {foot - 54} {x} {foot - 54} C{x + 16} {foot - 70} {x + 16} {foot - 96} {x + 12} {foot - 126} Z");
        brush.Curve(Shine, 0, $"M{x - 28} {foot - 120} L{x - 18} {foot - 120} C{x - 18} {foot - 92} {x - 14} {foot - 78} {x - 10} {foot - 68} C{x - 22} {foot - 78} {x - 27} {foot - 96} {x - 28} {foot - 120} Z");
        brush.Box(x - 40, foot - 132, 80, 11, Shine, 5, 5);
        DrawStar(brush, x + 2, foot - 94, 15);
    }

    /// <summary>
    /// The ribbons hang from Club.PillarHook, 28 long for upper medals and 65 for lower ones. They
    /// come first so that the disc hides their ends. The ovals shrink from 22 to 18, 15 and 11,
    /// which leaves rings.
    /// </summary>
    static void DrawMedal(Brush brush, float x, float y, SKColor enamel)
    {
        foreach (var side in (int[])[-1, 1])
            brush.Shape(Brush.Mix(enamel, side > 0 ? Brush.Ink : SKColors.White, .25f), 3, x + side * 5 - 4, Club.PillarHook, x + side * 5 + 4, Club.PillarHook, x + 4, y - MedalSize + 4, x - 4, y - MedalSize + 4);
        brush.Oval(x, y, MedalSize + 4, MedalSize + 4, Brush.Ink);
        brush.Oval(x, y, MedalSize, MedalSize, Amber);
        brush.Oval(x - 1, y - 2, MedalSize - 3, MedalSize - 3, Gold);
        brush.Oval(x, y, MedalSize - 7, MedalSize - 7, enamel);
        DrawStar(brush, x, y, MedalSize - 11, 0);
        brush.Wire(Shine, 3, $"M{x - MedalSize + 5} {y - 3} A{MedalSize - 5} {MedalSize - 5} 0 0 1 {x - 2} {y - MedalSize + 4}");
    }

    /// <summary>
    /// Ten corners, 36° apart, alternate between size and .48 of it: a star of size 11 has its
    /// notches at 5.28.
    /// </summary>
    static void DrawStar(Brush brush, float x, float y, float size, float line = 4)
    {
        brush.Shape(Gold, line, [.. Enumerable.Range(0, 10).SelectMany(corner => Corner(corner))]);
        // Every ray has a bright side.
        for (var ray = 0; ray < 10; ray += 2) brush.Shape(Shine, 0, [x, y, .. Corner(ray), .. Corner(ray + 9)]);

        // Corners count clockwise from the top. On a ring of ten, ray + 9 is one step back, so the
        // bright triangle spans the centre, the tip and the notch before it.
        float[] Corner(int corner)
        {
            var (sin, cos) = MathF.SinCos(corner * MathF.PI / 5);
            var far = corner % 2 == 0 ? size : size * .48f;
            return [x + sin * far, y - cos * far];
        }
    }
}
