/*
 * Plays through the workshop's editors for skills, effect positions and face icons by clicking and
 * typing as a user would. Edits go into the skill table of the running game, which the tests read
 * through Game.Content; SAVE and LOAD move it to and from the file SkillFile.Name. The tests also
 * check where edits apply: in the battle sandbox, but not in the arena or after going home. Most
 * scripts walk down from the skill list to a time and its effects, so a step works only on the
 * page that the step before has opened.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Workshop.Editors;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.TextureAtlases;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class SkillEditorTests(ScreenFixture screen) : IDisposable
{
    const string Skills = "Skills and characters";

    /// <summary>
    /// Runs after each test, because xUnit creates a new instance for each one. A file left behind
    /// would break the test that expects "Nothing has been saved yet."; deleting a file that
    /// doesn't exist is no error.
    /// </summary>
    public void Dispose() => File.Delete(SkillFile.Name);

    [Fact]
    public void Edited_skills_can_be_saved_and_loaded() => screen.Open(Skills, player =>
    {
        player.WaitForScene("SkillEditor");
        player.Click("NEW SKILL");
        player.Type("SKI_ARD_900");
        // Only the first of the two fields is filled, so Enter must be refused and the dialog must
        // stay open for CANCEL.
        player.Press(Keys.Enter);
        Assert.True(player.Sees("Please fill in both fields."));
        player.Click("CANCEL");

        player.Click("EFFECTS Rampage");
        // The letter x is dropped on the way in, so this becomes 2.5.
        Add(player, "NEW TIME", "x2.5");
        Add(player, "NEW TIME", "0.2");
        var skill = player.Game.Content.GetSkill("SKI_ARD_001")!;
        // The times are kept in ascending order, not in the order of entry: 0.2 goes before the
        // built-in 0.51, and 2.5 after it. That is why the new effect is found at index 2 below.
        Assert.Equal([.2f, .51f, 2.5f], skill.effectList.Select(effect => effect.timeStart));

        player.Click("EFFECTS 2.5 s");
        player.Click("NEW EFFECT");
        player.Click("SHOW slash");
        player.Picture("workshop skill choices");
        player.Click("ADD slash");
        player.Click("PLACE slash");
        player.Click(new Point(700, 500));
        player.Picture("workshop skill place");
        player.Press(Keys.Escape);
        player.Click("SIZE slash");
        // An empty field is refused but stays open, so the 2 can be typed without another click on
        // SIZE.
        player.Erase();
        player.Press(Keys.Enter);
        Assert.True(player.Sees("Please type a number."));
        player.Type("2");
        player.Press(Keys.Enter);
        var shown = Assert.Single(skill.effectList[2].vfxDataList);
        Assert.Equal(("slash", 2), (shown.vfxEffectID, shown.scale));
        // The click at (700, 500) is turned into a position relative to the figure, so only the
        // signs are checked, not exact numbers.
        Assert.True(shown.position is { X: < 0, Y: > 0 });

        player.Click("SAVE");
        player.Click("REMOVE slash");
        Assert.Empty(skill.effectList[2].vfxDataList);
        player.Click("LOAD");
        // The skill has to be fetched again, because LOAD brings in skills read from the file. The
        // variable from before still holds the removed effect and serves as the expected value.
        Assert.Equal(shown.position, player.Game.Content.GetSkill("SKI_ARD_001")!.effectList[2].vfxDataList[0].position);

        player.GoHome();
        // Going home drops the edits, even the saved ones: only the built-in time is left of the
        // three.
        Assert.Single(player.Game.Content.GetSkill("SKI_ARD_001")!.effectList);
    });

    [Fact]
    public void An_effect_is_shown_where_the_pointer_places_it() => screen.Open(Skills, player =>
    {
        player.WaitForScene("SkillEditor");
        player.Click("EFFECTS Rampage");
        player.Click("EFFECTS 0.51 s");
        player.Click("NEW EFFECT");
        player.Click("ADD hit");
        player.Click("PLACE hit");
        var place = new Rectangle(700, 450, 10, 10);
        player.Click(place.Center);
        Assert.True(player.Widgets().OfType<EffectView>().Single().ZIndex > 0, "A new effect is in front of the fighter, as in a battle.");
        // The middle of a hit flashes once in each loop.
        Assert.Contains(Enumerable.Range(0, 12), _ =>
        {
            // Twelve steps of 1/30 s cover 0.4 s of the loop. The sequence is lazy, so the game
            // advances only until the first step in which all pixels of the small square are
            // bright.
            player.Wait(1 / 30f);
            player.Look();
            return player.PixelsOf(place).All(static pixel => pixel is { R: > 240, G: > 200 });
        });
    });

    [Fact]
    public void The_sandbox_fights_with_edited_skills() => screen.Open(Skills, player =>
    {
        player.WaitForScene("SkillEditor");
        player.Click("AllRounder");
        player.Click("Trickster");
        player.PointAt("SKI_TST_001");
        player.Turn(-360);
        player.Click("EFFECTS Party Popper");
        player.Click("EFFECTS 0.51 s");
        player.Click("NEW EFFECT");
        player.Click("ADD slash");
        player.Click("SIZE slash");
        player.Erase();
        player.Type("2.5");
        player.Press(Keys.Enter);
        // Escape climbs one level at a time: from the effects to the times, where NEW TIME is
        // offered, then to the skills with NEW SKILL. Only the third press leaves the editor.
        foreach (var before in new[] { "NEW TIME", "NEW SKILL" })
        {
            player.Press(Keys.Escape);
            Assert.Contains(before, player.Texts);
        }
        player.Picture("workshop skills after going back");
        player.Press(Keys.Escape);
        player.WaitForScene("Workshop");

        player.Click("Battle sandbox");
        player.Click("FILL SIDE 1");
        player.Click("STAGE");
        player.WaitForScene("Play");
        player.Wait(6);
        var trickster = player.Fight.Battle.player1.fighterList[3];
        // The added slash comes after the built-in popper, which shows that the sandbox fighter
        // got the edited skill and not the built-in one.
        Assert.Equal(["popper", "slash"], trickster.skillList.Single(skill => skill.ID == "SKI_TST_010").effectList[0].vfxDataList.Select(effect => effect.vfxEffectID));
        player.Press(Keys.Q);
        player.Press(Keys.Space);
        player.Wait(.4f);
        player.Picture("workshop edited skill in a fight");
    });

    [Fact]
    public void Edited_skills_do_not_apply_in_the_arena() => screen.Open(Skills, player =>
    {
        player.WaitForScene("SkillEditor");
        player.Click("REMOVE Rampage");
        Assert.Null(player.Game.Content.GetSkill("SKI_ARD_001"));
        player.Press(Keys.Escape);
        player.WaitForScene("Workshop");
        player.Click("Older arena");
        player.WaitForScene("Arena");
        // The skill removed in the editor is back once the arena is open, so a fight there uses
        // the built-in table.
        Assert.NotNull(player.Game.Content.GetSkill("SKI_ARD_001"));
    });

    [Fact]
    public void A_damaged_file_changes_nothing() => screen.Open(Skills, player =>
    {
        player.WaitForScene("SkillEditor");
        player.Click("LOAD");
        Assert.True(player.Sees("Nothing has been saved yet."));
        player.Click("SAVE");
        // Saved skills take one line each and the last one ends with a line break, so the brace
        // stands alone on line Count + 1.
        File.AppendAllText(SkillFile.Name, "{");
        var before = player.Game.Content.Skills;
        var log = GameLog.During(() => player.Click("LOAD"));
        Assert.True(player.Sees($"Line {before.Count + 1} of {SkillFile.Name} is damaged."));
        // The same object, not just an equal table: the good lines before the damaged one must not
        // be taken over either.
        Assert.Same(before, player.Game.Content.Skills);
        // The log has to show the damaged line itself, here the brace, followed by the error.
        Assert.Matches(@"\{\s+\S+ Error: .*damaged", log);
    });

    [Fact]
    public void A_custom_fighter_can_show_a_skill() => screen.Open(Skills, player =>
    {
        player.WaitForScene("SkillEditor");
        player.Wait(1);
        player.Picture("workshop skills empty");
        player.Click("PLAY");
        Assert.True(player.Sees("Choose a skill from the list first."));
        foreach (var (row, part) in new[]
        {
            ("Top", "ARD_Top_A002"), ("Face", "ARD_Face_A002"), ("Skin", "ARD_Skin_002"), ("Costume A", "ARD_COA_A002"), ("Costume B", "ARD_COB_A002"),
        })
        {
            // The hint must stay until the fifth part is chosen, so it is checked before each
            // choice and must be gone after the loop.
            Assert.True(player.Sees("Choose all five parts"));
            player.Click(row);
            player.Click(part);
        }
        Assert.False(player.Sees("Choose all five parts"));
        // The figure's films need the pictures of its parts, so the test waits until none is still
        // loading.
        player.WaitFor(() => player.Game.Pictures.Unfinished == 0);
        var fighter = player.Widgets().OfType<FighterView>().Single();
        Assert.True(player.Game.Films.Get(fighter.Look).Find(FigurePose.AtkLight, 0) is not null, "The first attack would not be seen.");
        player.Click("SKI_ARD_003");
        player.Click("PLAY");
        player.Wait(.6f);
        Assert.Equal(FigurePose.AtkLight, fighter.Pose);
        Assert.Single(player.Widgets().OfType<EffectView>());
        player.Picture("workshop skills");
        player.Click("MOVES Rampage");
        player.Click("NEW MOVE");
        player.Picture("workshop skill move");
    });

    /// <summary>
    /// The stored position is (20, 30) in both cases. The skill effect shows its x with the
    /// opposite sign, as -20, while the hit effect shows it as it is.
    /// </summary>
    [Theory]
    [InlineData("Skill effects", "SKI_ARD_001", VFXCore.VFXType.Skill, -20)]
    [InlineData("Hit effects", "SKI_ACB_001", VFXCore.VFXType.Hit, 20)]
    public void Dragging_an_effect_shows_its_position(string tool, string first, VFXCore.VFXType type, int shown)
    {
        screen.Open(tool, player =>
        {
            var content = player.Game.Content;
            // Writing and reading the line gives a separate copy, so the changes below don't touch
            // the skill in the table.
            var skill = SkillLine.Read(SkillLine.Write(content.GetSkill(first)!));
            var entry = skill.effectList[0].vfxDataList[0];
            (entry.vfxEffectID, entry.vfxType, entry.position) = ("fire", type, new(20, 30));
            player.Game.EditedContent = content.WithSkills([skill, .. content.Skills]);
            player.Click("CREATE");
            player.Click("SHOW");
            Assert.True(player.Sees($"fire: {shown},30"));
            player.Wait(1.8f);
            player.Picture("workshop " + tool);
            // The pointer moves 170 pixels to the right, which counts as 100 units, so -20 becomes
            // 80 and 20 becomes 120. The height doesn't change.
            player.Drag(new(1178, 640), new(1348, 640));
            Assert.True(player.Sees($"fire: {shown + 100},30"));
            // Showing the effect again starts from the stored position, so dragging is only a
            // trial and doesn't edit the skill.
            player.Click("SHOW");
            Assert.True(player.Sees($"fire: {shown},30"));
        });
    }

    [Fact]
    public void A_dog_is_hit_at_its_head() => screen.Open("Hit effects", player =>
    {
        player.Click("AllRounder");
        player.PointAt("Stalker");
        player.Turn(-720);
        player.Click("Monster");
        player.Click("CREATE");
        player.Look();
        player.Click("SHOW");
        var (dog, kick) = (player.Widgets().OfType<FighterView>().Single(), player.Widgets().OfType<EffectView>().Single());
        Assert.True(dog.IsMirrored);
        // Left and Top are offsets on top of Bounds, so both are added to get the real places. The
        // kick must lie about 40 pixels to the left of the dog's middle, the side to which the
        // mirrored dog looks.
        Assert.InRange(kick.Bounds.Center.X + kick.Left - dog.Bounds.Center.X - dog.Left, -45, -35);
        // A fighter would be hit 80 pixels higher.
        Assert.InRange(dog.Bounds.Bottom + dog.Top - kick.Bounds.Center.Y - kick.Top, 180, 225);
        player.Picture("workshop hit on a dog");
    });

    [Fact]
    public void A_face_can_be_cut_out_of_a_sheet() => screen.Open("Face icons", player =>
    {
        player.WaitForScene("FaceIcons");
        player.Click("X");
        player.Type("9999");
        player.Click("CUT OUT");
        Assert.True(player.Sees("This lies outside the sheet."));
        // Y counts from the lower edge of the sheet: 270 + 90 = 360 is its full height, so the cut
        // begins at the top, at Y 0 of the texture.
        foreach (var (field, number) in new[] { ("X", "0"), ("Y", "270"), ("Width", "100"), ("Height", "90") })
        {
            player.Click(field);
            player.Press(Keys.End);
            // The old number has to go first, such as the 9999 in X, or the new digits would be
            // added to it.
            player.Erase();
            player.Type(number);
        }
        player.Click("CUT OUT");
        // The upper left corner of the sheet, as large as possible.
        var face = player.Widgets().OfType<Image>().Single(image => image.Renderable is TextureRegion { Bounds: { X: 0, Y: 0, Width: 100, Height: 90 } });
        // The cut is enlarged four times in both directions, 100 x 90 to 400 x 360, so its
        // proportions stay the same.
        Assert.Equal((400, 360), (face.Width, face.Height));
        player.Wait(4);
        player.Picture("workshop face icons");
    });

    static void Add(GamePlayer player, string button, string number)
    {
        player.Click(button);
        player.Type(number);
        player.Press(Keys.Enter);
    }
}
