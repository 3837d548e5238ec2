/*
 * Draws figures, portraits, cards and sheets into large pictures that Gallery.Save writes out for
 * comparison by eye. Most galleries choose looks from FigureLooks and set them on a grid with
 * Place, which renders one figure and puts its feet on a given point; Save does this for a whole
 * table of looks and poses. Nothing is asserted, so a gallery fails only if something throws.
 * Positions are plain pixel numbers fitted to the size of each picture, so a larger grid needs a
 * larger bitmap too.
 */
using Dorvane.Art.Figures;
using Dorvane.Art.Figures.Looks;
using Dorvane.Rules.Records;
using SkiaSharp;

namespace Dorvane.Art.Tests.Figures;

/// <summary>Writes all figures in all poses, for people to look at.</summary>
public class FigureGallery
{
    static readonly SKColor Night = new(58, 44, 92);
    /// <summary>
    /// The order here is the order of the columns in Save, and the length sets the width of its
    /// pictures.
    /// </summary>
    static readonly FigurePose[] Poses = [FigurePose.Idle, FigurePose.Walk, FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard,
        FigurePose.Taunt, FigurePose.Damaged, FigurePose.Ready, FigurePose.Tired, FigurePose.Cheer, FigurePose.Cast];

    /// <summary>
    /// The seed is seven times the class, so class 3 gets 21. The armed and the beaten use the same
    /// seeds, which lets one person be compared across the pictures.
    /// </summary>
    [Fact]
    public void Gallery_of_fighters() => Save("figures fighters", [.. Enumerable.Range(1, 8).Select(id => FigureLooks.ForFighter(id, id * 7))], 250);

    /// <summary>Each class with each thing that can be seen on it, and with its favourite weapon in all poses.</summary>
    [Fact]
    public void Gallery_of_the_armed()
    {
        // Class ids start at 1, but the list of classes starts at 0.
        Save("figures armed", [.. Enumerable.Range(1, 8).Select(id => FigureLooks.ForFighter(id, id * 7).Wearing([.. Fighters.Classes[id - 1].Weapons]))], 250);
        string[] things = ["ATF_022", "ATF_026", "ATF_014", "ATF_003", "ATF_025", "ATF_024", "ATF_023", "ATF_012", "ATF_010", "ATF_011", "ATF_018", "ATF_009", "ATF_013", "ATF_015", "ATF_001", "SS_001", "ATF_008", "ATF_007", "ATF_006"];
        // The cells have the size that Save works out for figures 250 high: 312 is 250 times 1.25
        // and 337 is 250 times 1.35, both rounded down.
        using var picture = new SKBitmap(312 * things.Length, 337 * 8);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        // Feet stand at 0.94 of a row as in Save. Because id starts at 1, this is written as id
        // minus 0.06: class 1 stands at 0.94 rows, class 2 at 1.94.
        for (var id = 1; id <= 8; id++)
            foreach (var (column, thing) in things.Index())
                Place(canvas, FigureLooks.ForFighter(id, id * 7).Wearing(["ITM_" + thing]), FigurePose.Idle, 0, 312 * (column + .45f), 337 * (id - .06f), 250);
        Gallery.Save("figures weapons", picture);
    }

    /// <summary>Those who take aim, with what they lift for it. It has to sit in the hands in every pose.</summary>
    [Fact]
    public void Gallery_of_the_lifting()
    {
        FigureLook[] looks = [FigureLooks.ForMonster("ENE003_Bottle").AsLeader(), FigureLooks.ForMonster("ENE004").AsLeader(), FigureLooks.ForMonster("ENE002_DEM"), FigureLooks.ForMonster("ENE011_BadCop"), FigureLooks.ForMonster("ENE007"), FigureLooks.ForFighter(1, 7), FigureLooks.ForFighter(6, 42)];
        Save("figures lifting", [.. looks.Select(static look => look.Lifting())], 200);
        // Each row has two parts: the moments of the attack from x 80 on, then the lifted thing
        // alone and its debris from x 1560 on. An eleventh moment would stand at 1480, so more
        // than that would run into the second part.
        using var picture = new SKBitmap(2000, 320 * looks.Length);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        foreach (var (row, look) in looks.Index())
        {
            foreach (var (column, progress) in FigureMotion.Moments(FigurePose.AtkMid).ToArray().Index()) Place(canvas, look.Lifting(), FigurePose.AtkMid, progress, 80 + column * 140, 320 * (row + .95f), 200);
            foreach (var (column, part) in look.Debris.Prepend(look.LiftedAlone()).Index()) Place(canvas, part, FigurePose.Idle, 0, 1560 + column * 120, 320 * (row + .6f), 200);
        }
        Gallery.Save("figures burdens", picture);
    }

    [Fact]
    public void Gallery_of_enemies()
    {
        // Twelve enemies make a page, and the last page is only as high as its remaining rows
        // need.
        foreach (var (page, ids) in FigureLooks.MonsterIds.Chunk(12).Index()) Save($"figures enemies {page + 1}", [.. ids.Select(FigureLooks.ForMonster)], 200);
    }

    [Fact]
    public void Gallery_of_classes_at_full_and_at_thumb_size()
    {
        using var picture = new SKBitmap(1920, 1180);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        for (var i = 0; i < 24; i++)
        {
            // Goes through the eight classes three times with a new seed each time. For i = 9 this
            // is class 2 with seed 31 + 9 = 40.
            var look = FigureLooks.ForFighter(i % 8 + 1, i / 8 * 31 + i);
            // Only the first round is drawn large, as eight figures at 232 pixels each fill the
            // width. All 24 follow in the small row below.
            if (i < 8) Place(canvas, look, FigurePose.Idle, 0, 130 + i * 232, 520, 420);
            Place(canvas, look, FigurePose.Idle, 0, 80 + i * 76, 640, 60);
            using var bust = FigurePortrait.Bust(look, 150, 190);
            // Two rows of twelve busts, at 680 and 880. The lower one ends at 1070, inside the
            // picture.
            canvas.DrawBitmap(bust, 20 + i % 12 * 158, 680 + i / 12 * 200, SKSamplingOptions.Default);
        }
        Gallery.Save("figures classes", picture);
    }

    /// <summary>Each class as the announcement of a great attack shows it: alone, and in a row.</summary>
    [Fact]
    public void Gallery_of_banners()
    {
        using var picture = new SKBitmap(1960, 8 * 160);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        for (var classId = 1; classId <= 8; classId++)
            foreach (var (column, pose) in new[] { FigurePose.AtkMid, FigurePose.AtkHard, FigurePose.Cast, FigurePose.Taunt }.Index())
            {
                var look = FigureLooks.ForFighter(classId, 10_005);
                using var alone = FigurePortrait.CloseUp(look, 480, 154, 1, pose);
                using var slice = FigurePortrait.Slice(look, 180, 154, 42, pose);
                canvas.DrawBitmap(alone, column * 490, (classId - 1) * 160, SKSamplingOptions.Default);
                // Drawn after the close-up and on top of it: the slice covers the last 180 of its
                // 480 pixels, from 300 to 480.
                canvas.DrawBitmap(slice, column * 490 + 300, (classId - 1) * 160, SKSamplingOptions.Default);
            }
        Gallery.Save("figures banners", picture);
    }

    /// <summary>Ten consecutive recruits must look like different people, even if they have the same class. The rarer ones are on the right.</summary>
    [Fact]
    public void Gallery_of_newcomers()
    {
        using var picture = new SKBitmap(1900, 8 * 236);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        // The argument of Of rises by one after every three recruits: 1 for the first three, then
        // 2, then 3, and 4 for the tenth alone.
        for (var classId = 1; classId <= 8; classId++)
            for (var i = 0; i < 10; i++) Place(canvas, FigureLooks.ForFighter(classId, 10_005 + i).Of(1 + i / 3), FigurePose.Idle, 0, 90 + i * 186, classId * 234, 170);
        Gallery.Save("figures newcomers", picture);
    }

    [Fact]
    public void Gallery_of_legends()
    {
        using var picture = new SKBitmap(1900, 4 * 470);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        // Three rows of eight, of which the last one attacks. Its feet are at 2 * 470 + 440 =
        // 1380, which leaves the space from 1640 on for the busts.
        for (var i = 0; i < 24; i++)
            Place(canvas, FigureLooks.ForFighter(i % 8 + 1, 10_005 + i * 7).AsLegend(), i < 16 ? FigurePose.Idle : FigurePose.AtkHard, 0, 160 + i % 8 * 226, i / 8 * 470 + 440, 330);
        for (var i = 0; i < 8; i++)
        {
            // Uses the seeds of the first row again, so each bust shows the same legend as the
            // figure at the top of its column.
            using var card = FighterCard.Draw(FigureLooks.ForFighter(i + 1, 10_005 + i * 7).AsLegend());
            using var bust = FighterCard.Bust(card, i + 1, 200, 1);
            canvas.DrawBitmap(bust, 20 + i * 234, 1640, SKSamplingOptions.Default);
        }
        Gallery.Save("figures legends", picture);
    }

    /// <summary>The parts of each class, as players see them in the workshop.</summary>
    [Fact]
    public void Gallery_of_parts()
    {
        using var picture = new SKBitmap(1900, 8 * 236);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        for (var type = 1; type <= 8; type++)
            for (var i = 0; i < 10; i++)
            {
                // Skin and the first costume advance in larger steps than the other parts, so that
                // neighbours differ in more than one way and the combinations do not simply run in
                // parallel.
                var look = CharacterCore.CreateCharacter(type, Part(CharacterCore.PartType.Top, 1),
                    Part(CharacterCore.PartType.Face, 1), Part(CharacterCore.PartType.Skin, 5),
                    Part(CharacterCore.PartType.CostumeA, 4), Part(CharacterCore.PartType.CostumeB, 1), "")!;
                Place(canvas, look, FigurePose.Idle, 0, 90 + i * 186, type * 234, 170);

                string Part(CharacterCore.PartType kind, int step)
                {
                    var all = CharacterCore.PartsOf(type, kind).ToArray();
                    // The remainder starts the list again when it is shorter than the row: with 12
                    // parts and a step of 5, i = 3 gives 15 % 12 = 3. A class without parts of
                    // this kind would fail here with a division by zero.
                    return all[i * step % all.Length].ID;
                }
            }
        Gallery.Save("figures parts", picture);
    }

    [Fact]
    public void Gallery_of_sheets_and_cards()
    {
        using var picture = new SKBitmap(2960, 1220);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        for (var i = 0; i < 8; i++)
        {
            var look = FigureLooks.ForFighter(i + 1, i);
            using var sheet = FigureSheet.Draw(look);
            using var card = FighterCard.Draw(look);
            // The sheets fill two rows of four, each 370 high, so the cards start at 740. Eight
            // cards of 370 give the full width of 2960.
            canvas.DrawBitmap(sheet, i % 4 * 520, i / 4 * 370, SKSamplingOptions.Default);
            canvas.DrawBitmap(card, i * 370, 740, SKSamplingOptions.Default);
        }
        Gallery.Save("figures sheets", picture);
    }

    /// <summary>All figures after their defeat, on a common floor line.</summary>
    [Fact]
    public void Gallery_of_the_beaten()
    {
        var fighters = Enumerable.Range(1, 8).Select(id => FigureLooks.ForFighter(id, id * 7)).ToList();
        // The order matters: with eight columns, each fighter who holds the item lies right below
        // the same fighter without it.
        FigureLook[] looks = [.. fighters, .. fighters.Select(look => look.Wearing(["ITM_ATF_022"])), .. FigureLooks.MonsterIds.Select(FigureLooks.ForMonster)];
        const int wide = 300, high = 170;
        // Adding 7 before dividing rounds up, so 17 looks get three rows.
        using var picture = new SKBitmap(wide * 8, high * ((looks.Length + 7) / 8));
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        foreach (var (index, look) in looks.Index())
        {
            var fall = FigurePainter.FallOf(look);
            canvas.Save();
            // Moves the origin to the spot where the feet stood. All that follows is measured from
            // there and drawn at half size, until Restore undoes it for the next figure.
            canvas.Translate(wide * (index % 8 + .9f), high * (index / 8 + .6f));
            canvas.Scale(.5f);
            // The floor must be drawn before the canvas turns, or it would tilt with the figure.
            canvas.DrawLine(-500, 0, 40, 0, new() { Color = SKColors.Gray });
            // A negative angle turns against the clock, so the figure falls to the left, where the
            // cell has nearly all its room.
            canvas.RotateDegrees(-fall.Degrees, fall.Around.X, fall.Around.Y);
            FigurePainter.Draw(canvas, look, FigurePose.Beaten, 0);
            canvas.Restore();
        }
        Gallery.Save("figures beaten", picture);
    }

    /// <summary>
    /// One row for each look and one column for each of the Poses. A height of 250 gives cells of
    /// 312 by 337, which leaves room around the figure for raised arms and weapons.
    /// </summary>
    static void Save(string name, FigureLook[] looks, int height)
    {
        int wide = (int)(height * 1.25f), high = (int)(height * 1.35f);
        using var picture = new SKBitmap(wide * Poses.Length, high * looks.Length);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(Night);
        // Walking is shown early in its course and every other pose at 0.45.
        for (var row = 0; row < looks.Length; row++)
            for (var column = 0; column < Poses.Length; column++)
                Place(canvas, looks[row], Poses[column], Poses[column] == FigurePose.Walk ? .1f : .45f, wide * (column + .45f), high * (row + .94f), height);
        Gallery.Save(name, picture);
    }

    /// <summary>
    /// Here x and y say where the feet go, not the corner of the picture. Rendered pictures differ
    /// in size with pose and weapon, so without subtracting the foot point the figures of a row
    /// would not share a floor.
    /// </summary>
    static void Place(SKCanvas canvas, FigureLook look, FigurePose pose, float progress, float x, float y, float height)
    {
        using var figure = FigurePainter.Render(look, pose, progress, height);
        canvas.DrawBitmap(figure.Bitmap, x - figure.FootX, y - figure.FootY, SKSamplingOptions.Default);
    }
}
