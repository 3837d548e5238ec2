using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Looks;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures;

/// <summary>The people who talk with the player, from the hips up on a clear ground.</summary>
public static class Speakers
{
    public const int Width = 760, Height = 880;

    const float Scale = 2.9f, HeadX = .42f, HeadY = .3f;

    /// <summary>Runs the fight club: a jacket for the bank, a ponytail for the ring.</summary>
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

    /// <summary>Trains the fighters: a tracksuit, and hair that has gone grey over it.</summary>
    static readonly FigureLook Vuvav = new("S2_BODYGUARD")
    {
        Style = Style.Wall,
        Build = Build.Man with { Shoulders = 1.24f, Limbs = 1.2f, Waist = 1.2f },
        Face = new() { Jaw = 1.1f, Brow = 1.3f },
        Palette = new()
        {
            Skin = Tones.Of(0x8F5636),
            Hair = Tones.Of(0xC9C4D8),
            Eyes = Tones.Of(0xA86A3A),
            Main = Tones.Of(0x7A4BD1),
            Second = Tones.Of(0x2F2A4C),
            Third = Tones.Of(0xFAF2E2),
            Trim = Tones.Of(0xFFCB3D),
            Gloves = Tones.Of(0xE5443A),
            Boots = Tones.Of(0xFAF2E2),
        },
        Costume = new()
        {
            Hands = HandWear.Gloved,
            Sleeves = 1.8f,
            Pieces =
            [
                .. HairStyles.FlatTop,
                new Mark(Torso, Third, .06f, -.1f, .06f, -.1f, .34f, .3f, .34f, .3f, .66f, -.1f, .66f, -.1f),
                new Seam(Torso, Third, 5, .34f, .3f, .4f, .7f, .44f, 1.02f),
                new Seam(Torso, Trim, 4, -.02f, -.06f, .2f, .36f, .3f, .5f),
                new Seam(Torso, Trim, 4, .72f, -.06f, .5f, .36f, .34f, .5f),
                new Patch(Torso, Trim, .22f, .48f, .44f, .46f, .46f, .58f, .24f, .6f) { Depth = 3 },
            ],
        },
    };

    static readonly Dictionary<string, (FigureLook Look, FigurePose Pose, float Progress)> All = new()
    {
        ["S9_VIZA"] = (Viza, FigurePose.Idle, 0),
        ["S9_VIZA_2"] = (Viza, FigurePose.Taunt, .5f),
        ["S2_BODYGUARD"] = (Vuvav, FigurePose.Idle, 0),
    };

    /// <summary>Somebody by the name that the scripts use. An unknown name leaves the picture empty.</summary>
    public static SKBitmap Draw(string name)
    {
        var picture = Bitmaps.Create(Width, Height);
        using var canvas = new SKCanvas(picture);
        if (!All.TryGetValue(name, out var one)) return picture;
        var head = FigurePainter.FaceOf(one.Look);
        canvas.Translate(Width * HeadX - head.X * Scale, Height * HeadY - head.Y * Scale);
        canvas.Scale(Scale);
        FigurePainter.Draw(canvas, one.Look, one.Pose, one.Progress);
        return picture;
    }
}
