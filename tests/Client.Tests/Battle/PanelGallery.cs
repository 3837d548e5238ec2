using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Pictures of the panel below a fight, with skills that work and reach differently.</summary>
[Collection(ScreenCollection.Name)]
public sealed class PanelGallery(ScreenFixture screen)
{
    [Theory]
    [InlineData("STG001_1", 0)]
    [InlineData("STG001_5", 2)]
    public void Panel(string stage, int place) => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var fighter = scene.Battle.GetNowTurnFighter()!;
        if (fighter.positionInTeam != place) fighter.Swap(scene.Battle.player1.fighterList.Find(mate => mate.positionInTeam == place)!);
        fighter.SP = fighter.maxSP;
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.Picture($"panel {stage} 0", after: .8f);
        scene.Panel.Skills.TellsPlaces = true;
        player.Picture($"panel {stage} colours", after: .2f);
        scene.Panel.Skills.TellsPlaces = false;
        foreach (var (at, skill) in scene.Battle.player1.GetOfferedSkills(fighter).Index())
        {
            player.PointAt(skill.name);
            player.Picture($"panel {stage} {at + 1}", after: .4f);
        }
        // The longest texts.
        foreach (var (at, id) in ((string[])["SKI_CRD_011", "SKI_DTY_004", "SKI_BRL_005"]).Index())
        {
            fighter.skillList[0] = GameContent.BuiltIn.GetSkill(id)!.AtLevel(2);
            scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
            player.PointAt(fighter.skillList[0].name);
            player.Picture($"panel {stage} long {at}", after: .4f);
        }
        fighter.skillList.Add(GameContent.BuiltIn.GetSkill("SKI_BRL_001")!.Clone());
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.PointAt(fighter.skillList[3].name);
        player.Picture($"panel {stage} four skills", after: .4f);
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, stage));
}
