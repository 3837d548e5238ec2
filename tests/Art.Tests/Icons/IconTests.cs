/*
 * Checks that the icons cover what the rules name, and that they can be told apart. Some tests go
 * through IconLibrary with the real game data, others feed small tables built by Table straight to
 * ItemIcons or SkillEmblem, so that one column can be varied alone. Pictures are compared by their
 * pixels, either exactly, as hexadecimal text, or by counting the pixels that differ clearly.
 */
using Dorvane.Art.Figures;
using Dorvane.Art.Icons;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using SkiaSharp;

namespace Dorvane.Art.Tests.Icons;

public sealed class IconTests
{
    /// <summary>All icons that the rules can refer to.</summary>
    public static IEnumerable<string> Wanted =>
    [
        .. Enumerable.Range(0, 1 + BuffKind.Each.Max(static kind => kind.Glyph ?? 0)).Select(glyph => $"buff/{glyph}"),
        .. GameData.Rows("enemies.tsv").Select(row => $"enemy/{row["glyph"]}"),
        .. GameContent.BuiltIn.Skills.Select(skill => $"skill/{skill.ID}"),
        .. MasterItemData.masterItemList.Select(item => $"item/{item.item_id}"),
        .. GameData.Rows("classes.tsv").Select(row => $"class/{row["name"]}"), "class/ENEMY",
        .. Enum.GetNames<MasterElementData.Element>().Select(element => $"element/{element}"),
        .. Enum.GetNames<Fighter.ExtraStatsType>().Where(stat => stat != "NONE").Select(stat => $"stat/{stat.Replace("EXTRA_", "")}"),
        .. GameData.Rows("traits.tsv").Select(row => $"trait/{row["number"]}"),
        .. Enum.GetNames<Item.ItemRariy>().Select(rarity => $"frame/{rarity}"),
        .. Enum.GetValues<SpiritStone.ShapeType>().Select(shape => $"socket/{(int)shape}"),
        .. Enumerable.Range(0, 4).Select(currency => $"currency/{currency}"),
    ];

    /// <summary>
    /// Wanted is gathered from the rules' own tables and enums, so a new skill, item or trait fails
    /// here until it has an icon. An unknown name must give null instead of an exception.
    /// </summary>
    [Fact]
    public void All_that_the_rules_name_has_a_picture()
    {
        Assert.DoesNotContain(Wanted, name => !IconLibrary.Has(name));
        Assert.Null(IconLibrary.Draw("buff/999", 24));
    }

    [Fact]
    public void Table_lines_without_a_drawing_get_no_icon()
    {
        // Of three lines only the one with the code RUBY yields an icon; both codes that end in
        // NEW are left out without an error.
        Assert.Equal(["item/3"], ItemIcons.Read(Table("ids\tcode", "1\tNEW", "2\tITM_EQ_T01_NEW", "3\tRUBY")).Keys);
        // The word NEW counts in the id but not in the class: SKI_NEW_001 is left out, while
        // SKI_ACB_001 stays although its class is New.
        Assert.Equal(["skill/SKI_ACB_001"], SkillEmblem.Read(Table("id\tclass\ttype\ticons\tbrings", "SKI_NEW_001\tAcrobat\tcast", "SKI_ACB_001\tNew\tattack\tNew/Self/1")).Keys);
    }

    /// <summary>
    /// Builds rows as if read from a file, with a map from column name to position. A line may have
    /// fewer values than there are columns, as the callers' lines do, which leave out the last
    /// ones.
    /// </summary>
    static IEnumerable<Row> Table(string columns, params string[] lines)
    {
        var places = columns.Split('\t').Index().ToDictionary(column => column.Item, column => column.Index);
        return lines.Select(line => new Row(places, line.Split('\t')));
    }

    /// <summary>The same skill with different types, and as a card.</summary>
    [Fact]
    public void Whether_a_skill_strikes_heals_helps_or_weakens_is_seen_and_so_is_a_card()
    {
        // Each text holds a tab, so it fills two columns, type and side. The id and class stay the
        // same, which leaves only these two to make a difference.
        var skills = ((string[])["attack\tEnemy", "heal\tAlly", "cast\tAlly", "cast\tEnemy"])
            .Select(deed => SkillEmblem.Read(Table("id\tclass\ttype\tside\ticons\tbrings", $"SKI_ACB_001\tAcrobat\t{deed}")).Values.Single()).ToList();
        var card = SkillEmblem.Read(Table("id\tclass\ttype\tside\ticons\tbrings", "SKI_CRD_001\tAcrobat\tattack\tEnemy")).Values.Single();
        // The card gets the drawing of the first skill, so it must differ by the rest of its
        // emblem. Four skills and the card make five different pictures.
        Assert.Equal(5, skills.Append(card with { Drawing = skills[0].Drawing })
            .Select(skill => Pixels(canvas => skill.Paint(canvas, static (_, _) => { }))).Distinct().Count());
    }

    /// <summary>They lie beside each other in a fight.</summary>
    [Fact]
    public void A_card_shows_something_else_than_the_skills_of_its_class()
    {
        var skills = GameData.Rows("skills.tsv").ToList();
        var emblems = SkillEmblem.Read(skills);
        // Groups the skills by class and drawing; a group with two ids means that two skills of
        // one class share a drawing, and Assert.Single fails. Monsters, rows without a class and
        // skills without an emblem are left out beforehand.
        Assert.All(skills.Where(row => row["class"] is not ("Monster" or "") && emblems.ContainsKey("skill/" + row["id"]))
            .ToLookup(row => (row["class"], emblems["skill/" + row["id"]].Drawing), row => row["id"]), static alike => Assert.Single(alike));
    }

    [Fact]
    public void No_two_things_to_wear_look_alike()
    {
        // The key is the whole picture at 64 pixels, so items with equal pixels fall into one
        // group. The value carries id and name to tell in a failure which items collide.
        var things = MasterItemData.masterItemList.Where(static item => item.item_type == "Equipment" || item.IsStone || item.IsArtifact).ToLookup(item =>
        {
            using var icon = IconLibrary.Draw($"item/{item.item_id}", 64)!;
            return Convert.ToHexString(icon.GetPixelSpan());
        }, item => $"{item.item_id} {item.item_name}");
        Assert.All(things, static alike => Assert.Single(alike));
    }

    [Fact]
    public void An_enemys_face_has_a_ground_in_its_colour()
    {
        var thug = FigureLooks.ForMonster("ENE001");
        // Only the main colour of the palette changes between the two looks, so a different pixel
        // near the corner must come from it.
        Assert.NotEqual(Ground(thug), Ground(thug with { Palette = thug.Palette with { Main = SKColors.Gold } }));

        static SKColor Ground(FigureLook look)
        {
            using var icon = new SKBitmap(128, 128);
            using var canvas = new SKCanvas(icon);
            EnemyHead.Paint(canvas, look);
            return icon.GetPixel(14, 14);
        }
    }

    /// <summary>
    /// Returns text because Distinct compares strings by content, while two arrays with equal bytes
    /// would count as different.
    /// </summary>
    static string Pixels(Action<SKCanvas> paint)
    {
        using var bitmap = new SKBitmap((int)Drawings.Grid, (int)Drawings.Grid);
        using var canvas = new SKCanvas(bitmap);
        paint(canvas);
        return Convert.ToHexString(bitmap.GetPixelSpan());
    }

    [Fact]
    public void Every_icon_shows_something_and_stays_inside()
    {
        foreach (var name in IconLibrary.Names)
        {
            using var icon = IconLibrary.Draw(name, 32)!;
            // An icon has 32 × 32 = 1024 pixels, so about a tenth of them must be nearly opaque.
            Assert.True(icon.Pixels.Count(pixel => pixel.Alpha > 200) > 100, $"{name} is nearly empty");
            // Averages the alpha of the four border lines. Touching the border in places is
            // allowed, but a border that is opaque for the greater part, with an average of 150 or
            // more of 255, means that the drawing runs past the edge.
            Assert.True(Enumerable.Range(0, 32)
                .Average(i => (icon.GetPixel(i, 0).Alpha + icon.GetPixel(i, 31).Alpha + icon.GetPixel(0, i).Alpha + icon.GetPixel(31, i).Alpha) / 4.0) < 150,
                $"{name} is cut off");
        }
    }

    [Fact]
    public void An_eye_is_seen_though_a_claw_was_drawn_after_the_face()
    {
        using var scorpion = new SKBitmap((int)Drawings.Grid, (int)Drawings.Grid);
        using var canvas = new SKCanvas(scorpion);
        Drawings.Draw(canvas, "scopian", Dyes.Usual, new(64, 64), 1);
        // This point must be dark and the one 12 pixels to its right bright. A light shape painted
        // over the eye would raise the red value here and fail the test.
        Assert.True(scorpion.GetPixel(52, 84).Red < 100);
        Assert.True(scorpion.GetPixel(64, 84).Red > 150);
    }

    [Fact]
    public void No_two_skills_of_a_class_look_alike()
    {
        // The second part of the id names the class: SKI_ACB_001 belongs to ACB. Skills of
        // different classes are not compared.
        foreach (var family in GameContent.BuiltIn.Skills.GroupBy(skill => skill.ID.Split('_')[1]))
        {
            var pictures = family.Select(skill => (skill.ID, IconLibrary.Draw($"skill/{skill.ID}", 32)!.Pixels)).ToList();
            // The inner loop starts behind the outer one, so each pair is compared once. A pixel
            // counts as different when its red, green and blue differ by more than 90 together,
            // and more than 130 of the 1024 pixels must do so; slight shading is thus not enough.
            foreach (var (at, (id, one)) in pictures.Index())
                foreach (var (otherId, other) in pictures.Skip(at + 1))
                    Assert.True(one.Zip(other)
                        .Count(pair => Math.Abs(pair.First.Red - pair.Second.Red) + Math.Abs(pair.First.Green - pair.Second.Green)
                            + Math.Abs(pair.First.Blue - pair.Second.Blue) > 90) > 130,
                        $"{id} looks like {otherId}");
        }
    }
}
