using Dorvane.Client.Battle;
using Dorvane.Client.Tests.Playing;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class SandboxTests(ScreenFixture screen)
{
    [Fact]
    public void A_fighter_who_was_put_together_fights_and_comes_back_to_the_sandbox() => screen.Open("Battle sandbox", player =>
    {
        player.Click("Place 4");
        player.Picture("workshop sandbox fighters empty");
        player.Click("NEW FIGHTER");
        player.Click("None");
        player.Click("Duelist");
        foreach (var (part, id) in (ReadOnlySpan<(string, string)>)[("Top", "DUL_Top_A002"), ("Face", "DUL_Face_A001"), ("Skin", "DUL_Skin_002"), ("Costume A", "DUL_COA_A003"), ("Costume B", "DUL_COB_A001")])
        {
            player.Click(part);
            player.Picture("workshop sandbox " + part);
            player.Click(id);
        }
        player.Click("Skill 1");
        player.Picture("workshop sandbox skills");
        player.Click("SKI_DUL_001:" + SkillCore.GetSkill("SKI_DUL_001")!.name);
        foreach (var (stat, number) in (ReadOnlySpan<(string, string)>)[("HP", "30"), ("SP", "100"), ("Speed", "50"), ("Power", "1")])
        {
            player.Click(stat);
            player.Type(number);
        }
        player.Picture("workshop sandbox form");
        player.Click("CREATE");
        player.Picture("workshop sandbox fighters");
        player.Click(player.Texts.Last(text => text.StartsWith("Duelist", StringComparison.Ordinal)));
        player.Click("FILL SIDE 1");
        player.Wait(1);
        player.Picture("workshop sandbox");
        player.Click("SIDE AGAINST SIDE");
        player.WaitForScene("Play");
        player.Wait(6);
        player.Picture("workshop sandbox battle");
    });
}
