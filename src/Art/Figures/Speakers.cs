/*
 * Holds the looks of the speaking characters and paints them at a fixed size with the head in a
 * fixed spot. The table All links a script name, with or without a mood, to a look, a pose and a
 * moment in that pose. Find and Draw both read it, but differ for a mood that isn't listed: Find
 * falls back to the plain name, while Draw needs the exact key. Coach and Trader aren't in the
 * table, so neither method knows them, and other code gets their looks from the properties.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures;

/// <summary>The characters who talk with the player, from the hips up on a transparent background.</summary>
public static class Speakers
{
    /// <summary>
    /// The size of each picture from Draw in pixels, also for an unknown name, so callers can lay
    /// out the picture before they know whether it shows anybody.
    /// </summary>
    public const int Width = 760, Height = 880;

    /// <summary>
    /// HeadX and HeadY are shares of the picture, which put the head at about (319, 264). At this
    /// scale 616 pixels remain below it, or about 212 units of the figure, and the lower edge cuts
    /// off the rest. A larger Scale therefore shows less of the body, and a larger HeadY does too.
    /// </summary>
    const float Scale = 2.9f, HeadX = .42f, HeadY = .3f;

    /// <summary>The manager of the fight club, with a business jacket and a ponytail.</summary>
    static readonly FigureLook Viza = new("S9_VIZA")
    {
        Style = Style.Sass,
        Build = Build.Woman,
        Face = new() { Female = true },
        Palette = new()
        {
            Skin = Tones.Of(0xEDB083),
            Hair = Tones.Of(0x4A2A5E),
            Eyes = Tones.Of(0x53B06A),
            Main = Tones.Of(0xE8437E),
            Second = Tones.Of(0x3A2C58),
            Third = Tones.Of(0xFAF2E2),
            Trim = Tones.Of(0xFFCB3D),
            Gloves = Tones.Of(0xEDB083),
            Boots = Tones.Of(0x2E2742),
        },
        Costume = new()
        {
            Sleeves = 1.8f,
            Pieces =
            [
                .. HairStyles.Ponytail,
                new Mark(Torso, Third, -.06f, -.1f, -.06f, -.1f, .3f, .66f, .3f, .66f, .78f, -.1f, .78f, -.1f),
                new Mark(Torso, Skin, .1f, -.1f, .1f, -.1f, .36f, .22f, .36f, .22f, .66f, -.1f, .66f, -.1f),
                new Patch(Torso, Main, -.34f, -.05f, -.34f, -.05f, -.04f, -.06f, .28f, .64f, .28f, .64f, -.1f, .36f, -.04f, .26f, -.26f, .22f) { Depth = 5 },
                new Patch(Torso, Main, .98f, -.04f, .98f, -.04f, .74f, -.06f, .34f, .64f, .34f, .64f, .76f, .34f, .72f, .24f, .92f, .22f) { Depth = 5 },
                new Seam(Torso, Main, 3, .31f, .64f, .4f, .84f, .44f, 1.02f) { Tone = -1 },
                new Seam(Torso, Trim, 6, .34f, .74f, .34f, .745f),
                new Mark(Torso, Trim, -.66f, .3f, -.66f, .3f, -.4f, .27f, -.4f, .27f, -.46f, .37f, -.62f, .39f),
                new Patch(Head, Trim, -20, 16, -13, 16, -12, 27, -21, 27) { Depth = 2 },
            ],
        },
    };

    /// <summary>The trainer: grey temples, a towel around the neck, and a whistle.</summary>
    static readonly FigureLook Vuvav = new("S2_BODYGUARD")
    {
        Style = Style.Boss,
        Build = Build.Giant with { Shoulders = 1.3f, Belly = 10 },
        Face = new() { Jaw = 1.1f, Brow = 1.6f },
        Palette = new()
        {
            Skin = Tones.Of(0xC08458),
            Hair = Tones.Of(0xC8C2D4),
            Eyes = Tones.Of(0xA86A3A),
            Main = Tones.Of(0x1F9C8A),
            Second = Tones.Of(0x2B3A5C),
            Third = Tones.Of(0xFAF2E2),
            Trim = Tones.Of(0xFFCB3D),
            Gloves = Tones.Of(0xF4EAD6),
            Boots = Tones.Of(0x2E2742),
        },
        Costume = new()
        {
            Sleeves = 1.9f,
            Hands = HandWear.Wrapped,
            Pieces =
            [
                new Mark(Head, Hair, 6, 32, 6, 32, 16, 23, 27, 25, 38, 22, 48, 30, 48, 30, 44, 40, 36, 32, 27, 32, 18, 34, 10, 42),
                .. HairStyles.Buzz,
                new Mark(Torso, Third, .04f, -.1f, .04f, -.1f, .22f, .5f, .22f, 1.1f, .22f, 1.1f, .54f, 1.1f, .54f, 1.1f, .56f, .5f, .72f, -.1f, .72f, -.1f),
                new Seam(Torso, Main, 3, .06f, -.05f, .2f, .5f, .22f, 1) { Tone = -1 }, new Seam(Torso, Main, 3, .72f, -.05f, .56f, .5f, .54f, 1) { Tone = -1 },
                new Mark(Arms, Third, -.34f, -.1f, -.34f, -.1f, -.06f, -.1f, -.06f, -.1f, -.06f, 1.9f, -.06f, 1.9f, -.34f, 1.9f, -.34f, 1.9f),
                new Mark(Arms, Third, .1f, -.1f, .1f, -.1f, .36f, -.1f, .36f, -.1f, .36f, 1.9f, .36f, 1.9f, .1f, 1.9f, .1f, 1.9f),
                new Patch(Front, Third, -.5f, -.12f, -.1f, -.1f, .1f, .04f, .1f, .54f, .1f, .54f, -.24f, .56f, -.24f, .56f, -.26f, .16f, -.6f, .04f) { Depth = 7 },
                new Patch(Front, Third, .8f, -.1f, 1, .02f, .9f, .2f, .92f, .46f, .92f, .46f, .64f, .48f, .64f, .48f, .62f, .06f) { Depth = 5 },
                new Seam(Front, Main, 6, -.24f, .46f, .1f, .44f), new Seam(Front, Black, 3, .12f, .06f, .36f, .34f, .62f, .08f) { Free = true },
                new Patch(Front, Trim, .26f, .32f, .44f, .3f, .52f, .36f, .46f, .44f, .28f, .44f) { Depth = 3 },
            ],
        },
    };

    /// <summary>The player's own character, with a headset and a hooded jacket.</summary>
    public static FigureLook Coach { get; } = new("COACH")
    {
        Style = Style.Allround,
        Build = Build.Man with { Shoulders = .95f },
        Face = new() { Jaw = .94f, Brow = .9f, Mood = Mood.Smirk },
        Palette = new()
        {
            Skin = Tones.Of(0xD9A078),
            Hair = Tones.Of(0x4E3428),
            Eyes = Tones.Of(0x3E8FC8),
            Main = Tones.Of(0xF2A52C),
            Second = Tones.Of(0x2B3A5C),
            Third = Tones.Of(0xFAF2E2),
            Trim = Tones.Of(0xFFBE28),
            Gloves = Tones.Of(0xD9A078),
            Boots = Tones.Of(0x2E2742),
        },
        Costume = new()
        {
            Sleeves = 1.8f,
            Pieces =
            [
                new Mark(Torso, Third, .04f, -.1f, .04f, -.1f, .22f, .5f, .22f, 1.1f, .22f, 1.1f, .54f, 1.1f, .54f, 1.1f, .56f, .5f, .72f, -.1f, .72f, -.1f),
                new Patch(Nape, Main, -44, 62, -44, 62, -56, 34, -34, 26, 0, 34, 24, 56, 24, 56) { Depth = 6 },
                .. HairStyles.Swept, .. Keepsakes.Headphones,
            ],
        },
    };

    /// <summary>The lady of the market: grey curls, round glasses, and an apron with a tape measure around the neck.</summary>
    public static FigureLook Trader { get; } = new("TRADER")
    {
        Style = Style.Sass,
        Build = Build.Woman with { Limbs = 1.08f, Shoulders = 1.06f, Waist = 1.3f, Hips = 1.36f },
        Face = new() { Female = true, Lined = true, Jaw = 1.08f, Mood = Mood.Smirk },
        Palette = new()
        {
            Skin = Tones.Of(0xB87850),
            Hair = Tones.Of(0xC8C2D4),
            Eyes = Tones.Of(0x6A4630),
            Main = Tones.Of(0x1F8C7A),
            Second = Tones.Of(0x3A4A7C),
            Third = Tones.Of(0xFAEFDC),
            Trim = Tones.Of(0xFFC23A),
            Gloves = Tones.Of(0xB87850),
            Boots = Tones.Of(0x5A3A30),
        },
        Costume = new()
        {
            Sleeves = 1.2f,
            Pieces =
            [
                .. HairStyles.Curls,
                new Seam(Head, Trim, 4.5f, -3, 2, 0, -11, 12, -13, 23, -8, 23, 5, 12, 14, 0, 11, -3, 2) { Free = true },
                new Seam(Head, Trim, 4.5f, 31, 2, 34, -10, 44, -11, 49, -4, 48, 8, 40, 12, 33, 9, 31, 2) { Free = true },
                new Seam(Head, Trim, 4, 23, -2, 31, -2) { Free = true },
                new Patch(Torso, Third, -.1f, .16f, -.1f, .16f, .8f, .16f, .8f, .16f, .92f, .6f, 1, 1.06f, 1, 1.06f, -.5f, 1.06f, -.5f, 1.06f, -.3f, .6f) { Depth = 4 },
                new Seam(Torso, Third, 7, -.1f, .18f, -.3f, -.1f), new Seam(Torso, Third, 7, .78f, .18f, .86f, -.1f),
                new Mark(Legs, Third, -.6f, -.1f, -.6f, -.1f, 1.2f, -.1f, 1.2f, -.1f, 1.1f, .7f, 1.1f, .7f, -.5f, .7f, -.5f, .7f),
                new Patch(Torso, Trim, .08f, .64f, .08f, .64f, .64f, .64f, .64f, .64f, .6f, .92f, .6f, .92f, .12f, .92f, .12f, .92f) { Depth = 3 },
                new Seam(Front, Trim, 9, -.34f, .5f, -.3f, .1f, 0, -.06f, .7f, -.06f, .92f, .12f, .94f, .44f) { Free = true },
            ],
        },
    };

    /// <summary>
    /// Must stay below Viza and Vuvav, because static fields are set in the order of the text and
    /// these entries read both. A key is the name, or the name, one space and the mood in capitals,
    /// and the case of the letters counts. Find("S9_VIZA", "PROUD") gives the laughing look, while
    /// a mood without an entry gives the plain one, in both cases with the requested mood in the
    /// Name. S9_VIZA_2 is a name of its own with another pose, but since Find returns the look
    /// alone, the pose has an effect only in Draw.
    /// </summary>
    static readonly Dictionary<string, (FigureLook Look, FigurePose Pose, float Progress)> All = new()
    {
        ["S9_VIZA"] = (Viza, FigurePose.Idle, 0),
        ["S9_VIZA_2"] = (Viza, FigurePose.Taunt, .5f),
        ["S9_VIZA PROUD"] = (With(Viza, Mood.Laugh), FigurePose.Idle, 0),
        ["S9_VIZA STERN"] = (With(Viza, Mood.Firm), FigurePose.Idle, 0),
        ["S2_BODYGUARD"] = (Vuvav, FigurePose.Idle, 0),
        ["S2_BODYGUARD PROUD"] = (With(Vuvav, Mood.Laugh), FigurePose.Idle, 0),
        ["S2_BODYGUARD STERN"] = (With(Vuvav, Mood.Shout), FigurePose.Idle, 0),
    };

    /// <summary>
    /// Makes copies, so the shared look stays as it is and the other settings of the face, such as
    /// the heavy brow of Vuvav, are kept. A mood set here wins over that of the stance when
    /// PersonPainter paints the head. The plain entries of Viza and Vuvav set none and take it from
    /// the stance. The Name isn't changed, so the variants in the table still carry the plain one.
    /// </summary>
    static FigureLook With(FigureLook look, Mood mood) => look with { Face = look.Face with { Mood = mood } };

    /// <summary>The character with this name in the scripts, in a mood. Null for an unknown name.</summary>
    public static FigureLook? Find(string name, string mood) =>
        All.TryGetValue($"{name} {mood}", out var one) || All.TryGetValue(name, out one) ? one.Look with { Name = $"{name} {mood}" } : null;

    /// <summary>Draws a character by the name used in scripts, followed by the mood. An unknown name gives an empty picture.</summary>
    public static SKBitmap Draw(string name)
    {
        // The caller owns the bitmap and has to dispose of it. The canvas is released here on both
        // ways out.
        var picture = Bitmaps.Create(Width, Height);
        using var canvas = new SKCanvas(picture);
        // Takes the whole key in one string and has no second try: "S9_VIZA SAD" leaves the
        // picture empty, although Find would return a look for that name and mood.
        if (!All.TryGetValue(name, out var one)) return picture;
        // Found from the look alone, without pose or progress. S9_VIZA and S9_VIZA_2 share one
        // look and so get the same shift, and the body doesn't jump when a script changes between
        // them.
        var head = FigurePainter.FaceOf(one.Look);
        // The shift is in pixels and must come before the scaling, otherwise it would be
        // multiplied by Scale too. The head's position is multiplied here because the figure is
        // painted in its own units. For a head at (10, -150) the shift is (290.2, 699), and the
        // scaled head at (29, -435) lands on (319.2, 264).
        canvas.Translate(Width * HeadX - head.X * Scale, Height * HeadY - head.Y * Scale);
        canvas.Scale(Scale);
        // Progress picks one still moment of the pose, such as the middle of the taunt at .5.
        // Nothing is left out for the legs; they simply fall below the picture.
        FigurePainter.Draw(canvas, one.Look, one.Pose, one.Progress);
        return picture;
    }
}
