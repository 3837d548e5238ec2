/*
 * Checks drawn figures by their pixels, names and measures. Most tests take a look from
 * FigureLooks by class and seed or by monster code, render it with FigurePainter, FigureSheet or
 * FighterCard, and compare the result with a range or with another picture. Some numbers are
 * agreements with players or with the game, such as the places of the face cuts and the known
 * looks of existing fighters, and changing the drawing code may move them. The tests share no
 * state, only the small helpers WeaponsOf and Fighters.
 */
using Dorvane.Art.Figures;
using Dorvane.Rules.Tables;
using SkiaSharp;

namespace Dorvane.Art.Tests.Figures;

public class FigureTests
{
    /// <summary>
    /// Gives 24 cases, eight classes with three seeds each. Inside this class the short name
    /// Fighters means this property, which is why WeaponsOf writes out the path to the table of
    /// classes.
    /// </summary>
    public static IEnumerable<object[]> Fighters => from classId in Enumerable.Range(1, 8) from seed in new[] { 1, 5, 12 } select new object[] { classId, seed };

    [Theory]
    [MemberData(nameof(Fighters))]
    public void Every_cell_of_a_sheet_holds_a_whole_figure(int classId, int seed)
    {
        using var sheet = FigureSheet.Draw(FigureLooks.ForFighter(classId, seed));
        for (var cell = 0; cell < 15; cell++)
        {
            // A sheet has five columns and three rows: cell 7 is in column 2 of row 1, counted
            // from 0.
            int left = cell % 5 * FigureSheet.CellWidth, top = cell / 5 * FigureSheet.CellHeight, inked = 0;
            for (var y = 0; y < FigureSheet.CellHeight; y++)
                for (var x = 0; x < FigureSheet.CellWidth; x++)
                {
                    // Pixels less than half opaque are ignored, so a soft edge may touch the
                    // border of the cell.
                    if (sheet.GetPixel(left + x, top + y).Alpha < 128) continue;
                    inked++;
                    Assert.True(x > 0 && y > 0 && x < FigureSheet.CellWidth - 1 && y < FigureSheet.CellHeight - 1, $"cell {cell} is cut off at {x}, {y}");
                }
            // The lower limit catches an empty or tiny figure, the upper one a cell that is filled
            // up.
            Assert.InRange(inked, 1200, 8000);
        }
    }

    /// <summary>The game cuts icons from fixed places: 30 x 30 from a sheet, 90 x 90 from a card, measured from the lower edge.</summary>
    [Theory]
    [InlineData(1, 314, 140, 275)]
    [InlineData(2, 324, 150, 315)]
    [InlineData(3, 310, 145, 260)]
    [InlineData(4, 312, 140, 270)]
    [InlineData(5, 310, 135, 250)]
    [InlineData(6, 310, 140, 260)]
    [InlineData(7, 324, 150, 295)]
    [InlineData(8, 310, 140, 270)]
    public void The_face_cuts_hit_the_face(int classId, int sheetY, int cardX, int cardY)
    {
        // This seed gives faces without a mask.
        var look = FigureLooks.ForFighter(classId, 4);
        using var sheet = FigureSheet.Draw(look);
        using var card = FighterCard.Draw(look);
        // Turns distances from the lower edge into rows from the top. For class 1 the sheet, 360
        // high, is cut from 360 - 314 - 30 = 16 to 46, and the card, 480 high, from 480 - 275 - 90
        // = 115 to 205. Two skin pixels in a hundred are enough.
        Assert.InRange(SkinIn(sheet, new(50, 360 - sheetY - 30, 80, 360 - sheetY)), .02, 1);
        Assert.InRange(SkinIn(card, new(cardX, 480 - cardY - 90, cardX + 90, 480 - cardY)), .02, 1);

        double SkinIn(SKBitmap picture, SKRectI cut)
        {
            var skin = look.Palette.Skin;
            var hits = 0;
            for (var y = cut.Top; y < cut.Bottom; y++)
                for (var x = cut.Left; x < cut.Right; x++)
                {
                    var c = picture.GetPixel(x, y);
                    // The three colour differences are added, so shaded skin still counts while
                    // their sum stays below 60.
                    if (Math.Abs(c.Red - skin.Red) + Math.Abs(c.Green - skin.Green) + Math.Abs(c.Blue - skin.Blue) < 60) hits++;
                }
            return hits / (double)(cut.Width * cut.Height);
        }
    }

    [Fact]
    public void Hats_and_high_hair_stay_whole_on_a_portrait() =>
        Assert.All(from classId in Enumerable.Range(1, 8) from seed in Enumerable.Range(1, 10) select (classId, seed), static fighter =>
        {
            using var card = FighterCard.Draw(FigureLooks.ForFighter(fighter.classId, fighter.seed));
            using var bust = FighterCard.Bust(card, fighter.classId, 100, 1);
            // Anything visible in the top row means that the bust was cut below the top of a hat
            // or hair.
            Assert.DoesNotContain(Enumerable.Range(0, bust.Width), x => bust.GetPixel(x, 0).Alpha > 0);
        });

    [Fact]
    public void A_figure_is_as_large_as_it_measures_and_grey_while_it_is_locked()
    {
        // Several codes may lead to the same look, so each name is tested once. The picture has
        // half the usual height, and the measured height is halved to match it.
        foreach (var look in GameData.Rows("enemies.tsv").Select(row => FigureLooks.ForMonster(row["code"])).DistinctBy(look => look.Name))
        {
            // Must be rendered for each figure, because creating the grey variant disposes it.
            var picture = FigurePainter.Render(look, FigurePose.Idle, 0, FigurePainter.Height / 2);
            // There is a small margin around the figure.
            Assert.InRange(picture.Bitmap.Height - FigurePainter.Measure(look, FigurePose.Idle, 0).Height / 2, 0, 16);
            using var locked = picture.In(FigureFinish.Locked);
            // Grey is recognised by red and green being at most 2 apart, which leaves room for
            // rounding.
            Assert.All(locked.Bitmap.Pixels, pixel => Assert.InRange(Math.Abs(pixel.Red - pixel.Green), 0, 2));
        }
    }

    /// <summary>Otherwise a figure would jump aside whenever its outline comes or goes.</summary>
    [Theory]
    [InlineData(FigureFinish.Locked)]
    [InlineData(FigureFinish.Outlined)]
    [InlineData(FigureFinish.Secret)]
    public void A_figure_stays_where_it_is_in_another_finish(FigureFinish finish)
    {
        // A finish may change the size of the picture, so the middles are compared relative to the
        // feet and not to the corner. One pixel of difference is allowed.
        var (plain, other) = (FindMiddle(FigureFinish.Plain), FindMiddle(finish));
        Assert.InRange(SKPoint.Distance(plain, other), 0, 1);

        // Of all that can be seen, measured from the feet.
        static SKPoint FindMiddle(FigureFinish finish)
        {
            using var picture = FigurePainter.Render(FigureLooks.ForFighter(1, 1), FigurePose.AtkLight, FigureMotion.Hit, 200).In(finish);
            var width = picture.Bitmap.Width;
            // The pixels come row by row: in a picture 50 wide, index 120 is x = 20 and y = 2.
            var seen = picture.Bitmap.Pixels.Index().Where(static pixel => pixel.Item.Alpha > 128).Select(pixel => (X: pixel.Index % width, Y: pixel.Index / width)).ToList();
            return new((seen.Min(static at => at.X) + seen.Max(static at => at.X)) / 2f - picture.FootX, (seen.Min(static at => at.Y) + seen.Max(static at => at.Y)) / 2f - picture.FootY);
        }
    }

    [Fact]
    public void No_figure_is_cut_off_at_the_edge_of_its_picture()
    {
        // Forty seeds for each of eight classes make 320 fighters, to which every monster is
        // added.
        var fighters = from classId in Enumerable.Range(1, 8) from seed in Enumerable.Range(10_000, 40) select FigureLooks.ForFighter(classId, seed);
        Assert.All(fighters.Concat(FigureLooks.MonsterIds.Select(FigureLooks.ForMonster)), static look =>
        {
            using var picture = FigurePainter.Render(look, FigurePose.Idle, 0, 200);
            var (pixels, right, bottom) = (picture.Bitmap, picture.Bitmap.Width - 1, picture.Bitmap.Height - 1);
            // Adding the alpha of two opposite edges checks both at once, as the sum is 0 only if
            // both pixels are empty. Unlike the sheet test, this one forbids even the faintest
            // pixel.
            Assert.DoesNotContain(Enumerable.Range(0, right), x => pixels.GetPixel(x, 0).Alpha + pixels.GetPixel(x, bottom).Alpha > 0);
            Assert.DoesNotContain(Enumerable.Range(0, bottom), y => pixels.GetPixel(0, y).Alpha + pixels.GetPixel(right, y).Alpha > 0);
        });
    }

    [Fact]
    public void Beaten_figures_lie_on_the_floor()
    {
        foreach (var look in FigureLooks.MonsterIds.Select(FigureLooks.ForMonster).Append(FigureLooks.ForFighter(1, 1)))
        {
            var (body, fall) = (FigurePainter.Measure(look, FigurePose.Beaten, 0), FigurePainter.FallOf(look));
            // Backward means to the left.
            var turned = SKMatrix.CreateRotationDegrees(-fall.Degrees, fall.Around.X, fall.Around.Y).MapRect(body);
            // A body wider than high is lying down. The floor is at y = 0 and y grows downward, so
            // a top above it and a bottom below it mean that the figure neither floats nor sinks
            // through.
            Assert.True(turned.Width > turned.Height && turned is { Top: < 0, Bottom: > 0 }, $"{look.Name} lies in {turned}.");
        }
    }

    /// <summary>A sheet with square cells, each in a different colour.</summary>
    [Theory]
    [InlineData(FigurePose.OneFrameIdle, 0, 0)]
    [InlineData(FigurePose.Idle, .9f, 3)]
    [InlineData(FigurePose.Walk, 0, 4)]
    [InlineData(FigurePose.Walk, .99f, 9)]
    [InlineData(FigurePose.AtkLight, .5f, 10)]
    [InlineData(FigurePose.Damaged, 1, 14)]
    public void A_pose_is_cut_from_its_own_cell(FigurePose pose, float progress, int cell)
    {
        using var sheet = new SKBitmap(100, 60);
        // Red is ten times the number of the cell, so one pixel of the cut tells where it came
        // from: x = 45 and y = 25 lie in cell 1 * 5 + 2 = 7 and get 70. The last cell gets 140,
        // which still fits into a byte.
        for (var x = 0; x < 100; x++)
            for (var y = 0; y < 60; y++) sheet.SetPixel(x, y, new SKColor((byte)(10 * (y / 20 * 5 + x / 20)), 0, 0));
        using var cut = FigureSheet.Cut(sheet, pose, progress, 20);
        Assert.Equal(10 * cell, cut.Bitmap.GetPixel(10, 10).Red);
    }

    [Fact]
    public void The_pixels_of_a_sheet_keep_their_edges_when_they_grow()
    {
        // A chessboard of single pixels in cells of 10 by 10. Growing to 38 is not a whole factor,
        // so any smoothing would mix black and white into grey, and a third value would appear
        // below.
        using var sheet = new SKBitmap(50, 30);
        for (var x = 0; x < 50; x++)
            for (var y = 0; y < 30; y++) sheet.SetPixel(x, y, (x + y) % 2 == 0 ? SKColors.Black : SKColors.White);
        using var cut = FigureSheet.Cut(sheet, FigurePose.Idle, 0, 38);
        Assert.Equal([0, 255], cut.Bitmap.Pixels.Select(static pixel => (int)pixel.Red).Distinct().Order());
    }

    [Fact]
    public void The_same_seed_gives_the_same_picture_and_another_seed_another()
    {
        // The first line draws the same look twice, which fails if anything but the seed has a say
        // in the picture.
        Assert.Equal(FighterCard.Png(FigureLooks.ForFighter(1, 77)), FighterCard.Png(FigureLooks.ForFighter(1, 77)));
        Assert.NotEqual(FighterCard.Png(FigureLooks.ForFighter(1, 77)), FighterCard.Png(FigureLooks.ForFighter(1, 78)));
    }

    /// <summary>Players know their fighters. A new random choice before the others changes them all, and so does a longer list to choose from.</summary>
    [Theory]
    [InlineData(1, "woman edb083 3fb8c9 a86a3a f28a2e 96 80")]
    [InlineData(2, "man 8f5636 2b2140 4a9ae0 70585a 112 80")]
    [InlineData(3, "woman 6e4030 c46a30 53b06a e9e6f0 91 80")]
    [InlineData(4, "man f6c5a0 2b2140 4a9ae0 4a4468 95 80")]
    [InlineData(5, "woman 8f5636 c46a30 4a9ae0 22a7d8 96 80")]
    [InlineData(6, "woman edb083 7a3e26 53b06a 8a441e 91 80")]
    [InlineData(7, "man b87748 7a4bd1 8a62d8 89b03e 97 100")]
    [InlineData(8, "man 8f5636 3fb8c9 8a62d8 f2b02c 100 80")]
    [InlineData(3, "woman f6c5a0 7a3e26 53b06a e5443a 96 130", 10_001)]
    [InlineData(6, "woman f6c5a0 2b2140 8a62d8 8c9cb8 96 130", 10_001)]
    public void Existing_fighters_keep_their_looks(int classId, string known, int seed = 1001)
    {
        var look = FigureLooks.ForFighter(classId, seed);
        // The order must be that of the known strings. Measures become whole hundredths, cut off
        // and not rounded. A colour prints as #ff and six digits, and the #ff is removed below.
        object[] features = [look.Face.Female ? "woman" : "man", look.Palette.Skin, look.Palette.Hair, look.Palette.Eyes, look.Palette.Main, (int)(100 * look.Build.Tall), (int)(100 * look.Face.Nose)];
        Assert.Equal(known, string.Join(' ', features).Replace("#ff", ""));
    }

    /// <summary>Each against each, standing on the same spot, as small as in a list.</summary>
    [Fact]
    public void Recruits_of_a_class_are_told_apart_at_60_pixels()
    {
        for (var classId = 1; classId <= 8; classId++)
        {
            var recruits = Enumerable.Range(10_001, 25).Select(seed => Draw(FigureLooks.ForFighter(classId, seed))).ToList();
            // Each recruit meets only those before it, so no one is compared with itself and each
            // pair comes once: 25 recruits make 300 pairs per class.
            foreach (var (index, one) in recruits.Index())
                foreach (var other in recruits.Take(index))
                {
                    // Pixels that are empty in both pictures are left out. They are equal for any
                    // two figures and would push the share of differences down.
                    var seen = one.Zip(other).Where(static pair => pair.First.Alpha + pair.Second.Alpha > 0).ToList();
                    // At least a fifth of the visible pixels must differ clearly.
                    Assert.InRange(seen.Count(static pair => Distance(pair.First, pair.Second) > 90) / (double)seen.Count, .2, 1);
                }
        }

        // All figures stand with their feet at 45, 85 in a picture of 90 by 90. This gives arrays
        // of equal length in which the same index means the same place.
        static SKColor[] Draw(FigureLook look)
        {
            using var figure = FigurePainter.Render(look, FigurePose.Idle, 0, 60);
            using var picture = new SKBitmap(90, 90);
            using var canvas = new SKCanvas(picture);
            canvas.DrawBitmap(figure.Bitmap, 45 - figure.FootX, 85 - figure.FootY, SKSamplingOptions.Default);
            return picture.Pixels;
        }

        // Alpha counts too, so a spot that only one of the two covers fully is at least 255 apart,
        // whatever its colour.
        static int Distance(SKColor one, SKColor other) =>
            Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue) + Math.Abs(one.Alpha - other.Alpha);
    }

    static string[] WeaponsOf(int classId) => Art.Figures.Looks.Fighters.Classes[classId - 1].Weapons;

    /// <summary>The weapons that suit the class, gloves, armour and shields, also on those who already hold something.</summary>
    [Fact]
    public void Weapons_are_visible_on_every_class()
    {
        string[] things = ["ITM_ATF_001", "ITM_ATF_002", "ITM_ATF_010", "ITM_ATF_011", "ITM_ATF_012", "ITM_ATF_013", "ITM_ATF_015", "ITM_ATF_017"];
        // Seven seeds for each class, so that a thing is also tried on different builds and on
        // fighters with something in their hands.
        foreach (var (classId, seed) in from classId in Enumerable.Range(1, 8) from seed in (int[])[classId * 7, 10_001, 10_002, 10_003, 10_004, 10_005, 10_006] select (classId, seed))
        {
            var look = FigureLooks.ForFighter(classId, seed);
            var bare = Draw(look);
            Assert.All(things.Concat(WeaponsOf(classId)), thing =>
            {
                var pixels = Draw(look.Wearing([thing]));
                // A picture of another size proves that the thing shows, since it pushed the edge
                // outward. Pixels can be compared by position only if the size is the same, and
                // then more than 40 must differ.
                Assert.True(pixels.Length != bare.Length || pixels.Zip(bare).Count(static pair => pair.First != pair.Second) > 40, $"{look.Name} hides {thing}.");
            });
        }

        static SKColor[] Draw(FigureLook look)
        {
            using var picture = FigurePainter.Render(look, FigurePose.Idle, 0, 200);
            return picture.Bitmap.Pixels;
        }
    }

    /// <summary>The game keeps pictures by the names of their looks, on the disk too. With a shared name, one figure would appear as the other.</summary>
    [Fact]
    public void Every_form_of_a_figure_has_a_name_of_its_own()
    {
        // Monsters that share a name share a look, so one of each is enough.
        foreach (var look in (FigureLook[])[.. Enumerable.Range(1, 8).Select(static classId => FigureLooks.ForFighter(classId, 5)), .. FigureLooks.MonsterIds.Select(FigureLooks.ForMonster).DistinctBy(static look => look.Name)])
        {
            // Weapons, gloves and the legend are tried on fighters only, who have a class id above
            // 0. The pair of ATF_002 and ATF_012 must also differ in name from ATF_012 alone, so a
            // name has to reflect everything that is worn.
            FigureLook[] forms = [look, .. look.ClassId > 0 ? [.. WeaponsOf(look.ClassId).Select(weapon => look.Wearing([weapon])), look.Wearing(["ITM_ATF_012"]), look.Wearing(["ITM_ATF_002", "ITM_ATF_012"]), look.Wearing(["ITM_SS_001"]), look.Wearing(["ITM_SS_002"]), look.AsLegend()] : (FigureLook[])[], look.AsLeader(), look.Another(1), look.Disarmed(), look.Weapon(), look.In(PlaceLight.Of("a lamp", 0xFFFFFF, 0xFFFFFF, 0))];
            Assert.Distinct(forms.Select(static form => form.Name));
        }
    }

    [Theory]
    [InlineData(1, "", BlowTool.Fist, BlowTool.Foot, BlowTool.Fist)]
    [InlineData(1, "ITM_ATF_002", BlowTool.Fist, BlowTool.Fist, BlowTool.Fist)]
    [InlineData(1, "ITM_ATF_022", BlowTool.Club, BlowTool.Club, BlowTool.Club)]
    [InlineData(3, "", BlowTool.Blade, BlowTool.Blade, BlowTool.Blade)]
    [InlineData(5, "", BlowTool.Foot, BlowTool.Foot, BlowTool.Foot)]
    public void Plain_blows_take_turns_and_land_with_what_the_fighter_holds(int classId, string item, params BlowTool[] tools)
    {
        var look = FigureLooks.ForFighter(classId, 5).Wearing([item]);
        FigurePose[] poses = [.. tools.Index().Select(blow => look.Vary(FigurePose.AtkMid, blow.Index))];
        // The tool may come back, as in fist, foot, fist, but each blow in turn must still have a
        // pose of its own.
        Assert.Distinct(poses);
        Assert.Equal(tools, poses.Select(pose => FigurePainter.PathOf(look, pose).Tool));
    }

    /// <summary>
    /// A known code with something added leads back to that code, as ENE000F does to ENE000. ENE999
    /// has no such figure and ends at ENE002.
    /// </summary>
    [Theory]
    [InlineData("ENE000F", "ENE000")]
    [InlineData("ENE002_ThugNobodyKnows", "ENE002")]
    [InlineData("ENE999", "ENE002")]
    public void An_unknown_enemy_looks_like_its_next_of_kin(string id, string kin) => Assert.Equal(kin, FigureLooks.ForMonster(id).Name);
}
