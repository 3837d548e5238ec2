/*
 * Draws the panel below a fight for people to look at, and measures that skill texts fit into it.
 * The pictures come from a live fight whose fighter is moved, given full spirit and handed other
 * skills, and the panel has to be opened again after each such change to show it. The second test
 * needs no open panel: it tells the texts through SkillText onto sheets of its own and compares
 * their laid out height with the room in SkillInfo.
 */
using Dorvane.Client.Battle;
using Dorvane.Engine;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Pictures of the panel below a fight, with skills that work and reach differently.</summary>
[Collection(ScreenCollection.Name)]
public sealed class PanelGallery(ScreenFixture screen)
{
    [Theory]
    [InlineData("STG001_1", 0)]
    [InlineData("STG001_5", 2)]
    public void Panel(string stage, int place) => screen.Fight(stage, (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // Swapping with whoever holds the wanted place keeps the four places filled. Without the
        // check, the search could return the fighter itself.
        if (fighter.positionInTeam != place) fighter.Swap(scene.Battle.player1.fighterList.Find(mate => mate.positionInTeam == place)!);
        // Full spirit keeps a skill from being shown as too expensive.
        fighter.SP = fighter.maxSP;
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.Picture($"panel {stage} 0", after: .8f);
        scene.Panel.Choice.TellsPlaces = true;
        player.Picture($"panel {stage} colours", after: .2f);
        scene.Panel.Choice.TellsPlaces = false;
        foreach (var (at, skill) in scene.Battle.player1.GetOfferedSkills(fighter).Index())
        {
            player.PointAt(skill.name);
            player.Picture($"panel {stage} {at + 1}", after: .4f);
        }
        // The longest texts.
        foreach (var (at, id) in ((string[])["SKI_CRD_011", "SKI_DTY_004", "SKI_BRL_005"]).Index())
        {
            // The first skill is replaced and not added, so the panel keeps its usual number of
            // buttons until the picture with four skills.
            fighter.skillList[0] = GameContent.BuiltIn.GetSkill(id)!.AtLevel(2);
            scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
            player.PointAt(fighter.skillList[0].name);
            player.Picture($"panel {stage} long {at}", after: .4f);
        }
        fighter.skillList.Add(GameContent.BuiltIn.GetSkill("SKI_BRL_001")!.Clone());
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        // Index 3 is the skill just added only because this fighter came with three.
        player.PointAt(fighter.skillList[3].name);
        player.Picture($"panel {stage} four skills", after: .4f);
    });

    /// <summary>The texts of all skills, with all that can make them longer: stones, a changed attack, and where else they would work.</summary>
    [Fact]
    public void No_text_leaves_the_panel() => screen.Fight("STG001_5", player =>
    {
        const int wide = 478, columns = 3, rows = 8;
        var scene = player.AwaitChoice();
        var (fighter, ui) = (scene.Battle.GetNowTurnFighter()!, player.Game.Ui);
        // Both buffs change the attack, so the texts have to tell changed damage too.
        foreach (var buff in (Buff.BuffType[])[Buff.BuffType.AttackUp, Buff.BuffType.AttackDown]) fighter.AddBuff(buff, 1, fighter.ID);
        fighter.fighter!.equipments = [new() { rid = 1, item_id = 10013, slot_id = 0 }, new() { rid = 2, item_id = 10011, slot_id = 1 }];
        // Skills whose ID begins with SKI_ENE are left out, and the others are told at level 2.
        var skills = GameContent.BuiltIn.Skills.Where(static skill => !skill.ID.StartsWith("SKI_ENE", StringComparison.Ordinal)).Select(static skill => skill.AtLevel(2));
        // One sheet holds 3 * 8 = 24 texts, and the last sheet may hold fewer.
        foreach (var (page, some) in skills.Chunk(columns * rows).Index())
        {
            var sheet = new Panel { Background = ui.Frames.Panel }.Sized(Canvas.Width, Canvas.Height);
            foreach (var (at, skill) in some.Index())
            {
                var view = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs }, wraps: wide);
                // Texts at even places go without the hint about another place, those at odd
                // places carry a long one, so both kinds are measured.
                view.Text = new SkillText(player.Game, scene.World, view).Tell(fighter, skill, at % 2 == 0 ? "" : $"{skill.name} works from the front or 2nd place: swap places with Pebble.");
                // The lower bound of 1 refuses a text that takes up no height, and the upper one a
                // text that would run out of the panel.
                Assert.InRange(new TextLayout(view.Text, view.Style, wide).Size.Y, 1, SkillInfo.TextHeight);
                // Text 23, the last of a full sheet, is in column 23 % 3 = 2 and row 23 / 3 = 7,
                // so it starts at 20 + 2 * 620 = 1260 and 20 + 7 * 130 = 930.
                sheet.Widgets.Add(new Panel { Background = ui.Frames.Inset }.Sized(wide + 30, SkillInfo.TextHeight).At(20 + at % columns * 620, 20 + at / columns * 130).With(view.At(12, 0)));
            }
            player.Game.Screen.Open(sheet);
            player.Picture($"panel texts {page + 1}", after: .3f);
            player.Game.Screen.CloseTop();
        }
    });
}
