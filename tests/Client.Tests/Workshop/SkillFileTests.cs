/*
 * Checks how SkillFile stores a skill table as text, one JSON object per line, and how it reads it
 * back through SkillLine. Each test works in its own temporary folder, which is deleted
 * afterwards. Covered are the full round trip, the exact text of a line, tolerated differences
 * such as missing keys, and damaged lines, which must be reported with their number and must not
 * be lost when the file is saved again.
 */
using Dorvane.Client.Workshop.Editors;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Workshop;

// Not in parallel with tests of the editor, which changes the skills.
[Collection(ScreenCollection.Name)]
public sealed class SkillFileTests : IDisposable
{
    /// <summary>
    /// A good line with few keys: missing ones get default values, and the unknown newerKey must be
    /// skipped without an error.
    /// </summary>
    const string Whole = """{"ID":"SKI_ACB_001","name":"Double Kick","newerKey":3}""";

    readonly string _folder = Directory.CreateTempSubdirectory("dorvane-").FullName;

    /// <summary>
    /// This property hides the class of the same name, which is why System.IO.Path is written out.
    /// </summary>
    string Path => System.IO.Path.Combine(_folder, SkillFile.Name);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void A_saved_table_comes_back_as_it_was()
    {
        var file = new SkillFile(_folder);
        file.Save(GameContent.BuiltIn.Skills);
        var loaded = file.Load();
        Assert.Equal(GameContent.BuiltIn.Skills.Select(SkillLine.Write), loaded.Select(SkillLine.Write));
        // Everything that isn't in the file is found by the skill's id.
        Assert.Equal(GameContent.BuiltIn.Skills.Select(Show), loaded.Select(Show));

        // The tuple is boxed, and its Equals compares field by field, so two different skill
        // objects match if these values do.
        static object Show(SkillCore.Skill skill) =>
            (skill.hitCount, skill.damageDelay, skill.fxDuration, skill.limit, skill.isHiddenFighter, skill.AtLevel(2).maxDamage);
    }

    [Fact]
    public void Every_field_of_a_file_is_read_and_written()
    {
        // Broken up only for reading; the line breaks are removed before use, because a skill must
        // fill exactly one line. Order of keys and number format have to match what SkillLine
        // writes, since the texts are compared character by character.
        const string line = """
            {"ID":"SKI_ACB_001","characterType":5,"name":"Kick","icon":{"instanceID":0},"iconPath":"SkillIcon/A","positionCanUseSkill":"ooxx","positionSkillTarget":"oocc",
            "skillProcess":{"instanceID":0},"useOnSide":1,"minDamage":12,"maxDamage":15,"criticalChance":7,"accuracy":90,"level":2,
            "baseMinDamage":11,"baseMaxDamage":13,"baseCriticalChance":4,"baseAccuracy":86,"extraMinDamage":1,"extraMaxDamage":2,"extraCriticalChance":3,"extraAccuracy":4,
            "extraDamage":5,"magnitue1":1,"magnitue2":2,"magnitue3":0,"magnitue4":4,"spUse":-1,"skillAttackType":1,"soundID":"S","description":"D","element":"FIRE",
            "additionalDescription":"More","effectList":[{"timeStart":1.5,"vfxDataList":[{"vfxEffectID":"slash","position":{"x":1,"y":2,"z":0},"duration":3,"scale":4,"vfxType":1,"layer":1}]}],
            "actionList":[{"timeStart":0.5,"animationType":2}],"bgVfxType":3,
            "iconBuffList":[{"buffType":3,"target":4,"counterTurn":2,"min":1,"max":6}],"iconBuffListLv2":[{"buffType":5,"target":0,"counterTurn":1,"min":0,"max":0}],
            "selfSkillText":"Self","targetSkillText":"Target","skillType":2,"cardId":8,"useable_Count":9,"ignoreBuffList":[4,5]}
            """;
        File.WriteAllText(Path, line.ReplaceLineEndings(""));
        var file = new SkillFile(_folder);
        var skill = Assert.Single(file.Load());
        file.Save([skill]);
        Assert.Equal(line.ReplaceLineEndings(""), File.ReadAllText(Path).TrimEnd());
        // The skill has level 2, so Icons comes from iconBuffListLv2 with type 5 and one turn, not
        // from iconBuffList with type 3 and two turns. Lists still finds type 3 from the first
        // list.
        Assert.Equal(((Buff.BuffType)5, 1), (Assert.Single(skill.Icons).Type, skill.Icons[0].Turns));
        Assert.True(skill.Lists((Buff.BuffType)3) && skill.Ignores((Buff.BuffType)4));
        // An empty list for the trained form stays empty.
        var plain = line.ReplaceLineEndings("").Replace("""{"buffType":5,"target":0,"counterTurn":1,"min":0,"max":0}""", "");
        Assert.Equal(plain, SkillLine.Write(SkillLine.Read(plain)));
    }

    [Fact]
    public void Missing_keys_and_all_kinds_of_line_ends_are_accepted()
    {
        // A byte order mark, Windows line ends, an empty line and a lone carriage return. The
        // empty line is skipped, so three skills remain.
        File.WriteAllText(Path, $"\ufeff{Whole}\r\n\r\n{Whole}\r{Whole}");
        var skills = new SkillFile(_folder).Load();
        Assert.Equal(3, skills.Count);
        Assert.Equal(("Double Kick", 0, 1, SkillCore.SideName.Enemy), (skills[0].name, skills[0].maxDamage, skills[0].level, skills[0].useOnSide));
    }

    /// <summary>
    /// Unlike an empty line, one with only blanks counts as damaged. The other cases are a null, a
    /// cut-off text, a missing ID, enum numbers out of range, a null entry, a missing inner list,
    /// and 1e99, which is too large for a float.
    /// </summary>
    [Theory]
    [InlineData("  ")]
    [InlineData("null")]
    [InlineData("""{"ID":"SKI_ACB_001","name":"Doub""")]
    [InlineData("""{"ID":null}""")]
    [InlineData("""{"ID":"X","characterType":77}""")]
    [InlineData("""{"ID":"X","effectList":[null]}""")]
    [InlineData("""{"ID":"X","effectList":[{"timeStart":1}]}""")]
    [InlineData("""{"ID":"X","effectList":[{"timeStart":1e99,"vfxDataList":[]}]}""")]
    [InlineData("""{"ID":"X","actionList":[{"timeStart":1,"animationType":8}]}""")]
    public void A_damaged_file_is_reported_and_kept(string line)
    {
        var file = new SkillFile(_folder);
        var text = $"{Whole}\n{line}\n{Whole}\n";
        File.WriteAllText(Path, text);
        Assert.Contains("Line 2 ", Assert.Throws<InvalidDataException>(file.Load).Message);

        // Saving over a damaged file must work, but the old text has to survive unchanged in
        // another file of the folder.
        file.Save(GameContent.BuiltIn.Skills.Take(2));
        Assert.Equal(2, file.Load().Count);
        Assert.Contains(Directory.GetFiles(_folder), other => File.ReadAllText(other) == text);
    }
}
