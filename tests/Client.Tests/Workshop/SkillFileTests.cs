using Dorvane.Client.Workshop.Editors;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Workshop;

// Not while an editor changes the skills.
[Collection(ScreenCollection.Name)]
public sealed class SkillFileTests : IDisposable
{
    const string Whole = """{"ID":"SKI_ACB_001","name":"Double Kick","newerKey":3}""";

    readonly string _folder = Directory.CreateTempSubdirectory("dorvane-").FullName;

    string Path => System.IO.Path.Combine(_folder, SkillFile.Name);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void A_saved_table_comes_back_as_it_was()
    {
        var file = new SkillFile(_folder);
        file.Save(GameContent.BuiltIn.Skills);
        var loaded = file.Load();
        Assert.Equal(GameContent.BuiltIn.Skills.Select(SkillLine.Write), loaded.Select(SkillLine.Write));
        // What the file doesn't tell belongs to the skill's id.
        Assert.Equal(GameContent.BuiltIn.Skills.Select(Show), loaded.Select(Show));

        static object Show(SkillCore.Skill skill) => (skill.hitCount, skill.damageDelay, skill.fxDuration, skill.limit, skill.isHiddenFighter, skill.AtLevel(2).maxDamage);
    }

    [Fact]
    public void A_line_may_leave_out_keys_and_end_in_any_way()
    {
        File.WriteAllText(Path, $"\ufeff{Whole}\r\n\r\n{Whole}\r{Whole}");
        var skills = new SkillFile(_folder).Load();
        Assert.Equal(3, skills.Count);
        Assert.Equal(("Double Kick", 0, 1, SkillCore.SideName.Enemy), (skills[0].name, skills[0].maxDamage, skills[0].level, skills[0].useOnSide));
    }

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
    public void A_damaged_file_is_named_and_kept(string line)
    {
        var file = new SkillFile(_folder);
        var text = $"{Whole}\n{line}\n{Whole}\n";
        File.WriteAllText(Path, text);
        Assert.Contains("Line 2 ", Assert.Throws<InvalidDataException>(file.Load).Message);

        file.Save(GameContent.BuiltIn.Skills.Take(2));
        Assert.Equal(2, file.Load().Count);
        Assert.Contains(Directory.GetFiles(_folder), other => File.ReadAllText(other) == text);
    }
}
