/*
 * Plays battles through the real screen with clicks and keys, then reads the outcome from the
 * battle's own state. Tests that pass Prepare as their before step start directly in a battle with
 * known cards, while the others sign in first. Begin must come before PassOn, because it waits for
 * the first choice and hands over the scene that PassOn works with. The fights depend on the SP,
 * HP and item counts that a test sets itself, so the order of those writes around PassOn matters.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using DV;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Cards that bring a fighter into the team, and items, used with the mouse.</summary>
[Collection(ScreenCollection.Name)]
public sealed class CardScreenTests(ScreenFixture screen)
{
    const int Plaster = 139;

    /// <summary>
    /// Gives every fighter the same two cards, the tested one first, so it doesn't matter whose
    /// turn comes. The revive test relies on that order when it changes cardSkillList[0].
    /// </summary>
    static void Prepare(GameHost game, string card)
    {
        BattleScreenTests.Prepare(game, "STG001_5");
        foreach (var fighter in game.Session.fighters!) fighter.cards = [new() { script_id = card }, new() { script_id = "SKI_CRD_004" }];
    }

    static (PlayScene Scene, Character Fighter) Begin(GamePlayer player)
    {
        var scene = player.AwaitChoice();
        return (scene, scene.Battle.GetNowTurnFighter()!);
    }

    /// <summary>Passes the turn. The next fighter has enough fighting spirit for any card.</summary>
    static Character PassOn(GamePlayer player, PlayScene scene)
    {
        foreach (var fighter in scene.Battle.player1.fighterList) fighter.SP = 95;
        player.Press(Keys.A);
        // The panel is still open from the old turn. Without waiting for it to close, the next
        // wait would succeed at once and the old fighter would be returned.
        player.WaitFor(() => !scene.Panel.IsOpen);
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(.6f);
        return scene.Battle.GetNowTurnFighter()!;
    }

    [Fact]
    public void The_revive_card_asks_which_fallen_fighter_gets_up() => screen.Play(player =>
    {
        var (scene, fighter) = Begin(player);
        var team = scene.Battle.player1;
        // Leaves out the fighter whose turn it is, so that the turn can still be passed, and takes
        // two so that there is a real choice.
        var fallen = team.fighterList.Where(other => other != fighter).Take(2).ToList();
        foreach (var one in fallen)
        {
            one.lastStand = true;
            one.DamagedWithOutAttack(999);
        }
        var asked = PassOn(player, scene);
        foreach (var one in team.fighterList) one.cardSkillList[0].positionCanUseSkill = "oooo";
        Assert.Equal(2, team.fighterDeadList.Count);
        player.Click("Get Up!");
        Assert.True(player.Sees("WHO GETS UP?"));
        // Like when the time for the turn is up.
        team.Pass(asked);
        Assert.False(player.Sees("WHO GETS UP?"));
        player.WaitFor(() => scene.Panel.IsOpen);
        // The turn was passed directly on the team here, not through PassOn, so the spirit has to
        // be filled again.
        foreach (var one in team.fighterList) one.SP = 95;
        player.Wait(.6f);
        player.Click("Get Up!");
        player.Wait(.4f);
        player.Picture("card 1 who gets up");
        // Picks the second of the fallen, so that a revival that ignored the click and took the
        // first would fail.
        player.Click(FighterWords.NameOf(fallen[1]));
        player.Wait(.8f);
        player.Picture("card 2 revived");
        // Half is a whole-number division, so a maxHP of 95 would give 47.
        Assert.Contains(team.fighterList, one => one.ID == fallen[1].ID && one.HP == one.maxHP / 2);
    }, scene: "Play", before: game => Prepare(game, "SKI_CRD_012"));

    [Fact]
    public void The_stand_in_card_puts_a_dummy_into_the_team() => screen.Play(player =>
    {
        var (scene, _) = Begin(player);
        scene.Battle.player1.fighterList[3].lastStand = true;
        scene.Battle.player1.fighterList[3].DamagedWithOutAttack(999);
        PassOn(player, scene);
        player.Click("Stand-in");
        player.Wait(1.6f);
        player.Picture("card 3 decoy");
        Assert.Contains(scene.Battle.player1.fighterList, one => one.monsterID == StageMonster.Dummy);
    }, scene: "Play", before: game => Prepare(game, "SKI_CRD_121"));

    [Fact]
    public void Using_an_item_takes_it_from_the_inventory_but_not_the_turn() => screen.Play(player =>
    {
        player.SignIn();
        var (user, session) = (player.Game.Backend.User, player.Game.Session);
        // A function rather than a variable, so that each check looks the item up in the session's
        // current list.
        Item Plasters() => session.items!.First(item => item.item_id == Plaster);
        player.WaitFor(user.SaveEquipment(new(Fighter.CombatItemSlot, session.fighters![0].fighter_id, Plasters().rid!.Value)));
        player.WaitFor(user.UpdateInventory());
        player.ChooseStage();
        player.BeginFight();
        var (scene, fighter) = Begin(player);
        while (fighter.itemSkill is null) fighter = PassOn(player, scene);
        // Low enough that the healing isn't cut off at maxHP.
        fighter.HP = 20;
        player.Wait(.5f);
        player.Picture("card 4 item");
        player.Press(Keys.G);
        player.Wait(.2f);
        player.Press(Keys.Space);
        player.Wait(.6f);
        player.Picture("card 5 item used");
        // Waits for the inventory as well as the panel, since an open panel alone doesn't show
        // that the amount has dropped from 3 to 2.
        player.WaitFor(() => scene.Panel.IsOpen && Plasters().amount == 2);
        Assert.Same(fighter, scene.Battle.GetNowTurnFighter());
        // Healing is 15 percent, rounded down: with a maxHP of 110 it is 16, so HP goes from 20 to
        // 36.
        Assert.Equal((20 + fighter.maxHP * 15 / 100, 2), (fighter.HP, fighter.characterData.itemsLeft));
        // The rest stays with the fighter for the next battle.
        Assert.Equal(session.fighters![0].fighter_id, Plasters().itemSelectedByFighterID);
        // Forecasts repeat the fight from its start, with all that was packed.
        Assert.Contains(scene.Apart().Team, static one => one.combatItem is { amount: 3 });
    });

    [Fact]
    public void A_drink_that_also_brings_speed_isnt_wasted_on_full_spirit() => screen.Play(player =>
    {
        var (scene, _) = Begin(player);
        foreach (var mate in scene.Battle.player1.fighterList)
            (mate.itemSkill, mate.characterData.itemsLeft) = (player.Game.Content.GetSkill("SKI_ITM_006")!.Clone(), 1);
        var fighter = PassOn(player, scene);
        // Has to follow PassOn, which sets everyone's SP to 95.
        fighter.SP = fighter.maxSP;
        player.Press(Keys.G);
        player.Wait(.2f);
        player.Press(Keys.Space);
        player.WaitFor(() => fighter.IsHasBuff(Buff.BuffType.SpeedUp));
    }, scene: "Play", before: game => Prepare(game, "SKI_CRD_012"));

    [Fact]
    public void A_recruits_clothes_match_its_cards() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.WaitFor(game.Backend.Get<IItemshopUseCase>().MintOffChainFighter(0));
        player.WaitFor(game.Backend.User.UpdateInventory());
        // Takes the highest fighter_id as the newcomer, which works only after the inventory
        // update above has brought it into the session.
        var recruit = game.Session.fighters!.MaxBy(fighter => fighter.fighter_id)!;
        Assert.Equal((recruit.body_part_top, recruit.body_part_body), ($"{recruit.cards[0].card_name} Cap", $"{recruit.cards[1].card_name} Shirt"));
    });
}
