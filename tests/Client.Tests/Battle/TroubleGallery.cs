/*
 * Takes numbered pictures of rare moments in a fight and asserts nothing about them itself. Each
 * test starts a stage through the shared screen, changes the battle's fighters directly instead of
 * playing up to the moment, and then takes pictures at set delays. Two of the tests clear the
 * field first and share a helper that passes turns until the remaining enemy has called others.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Widgets;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Pictures of what happens to fighters apart from attacks: losses between turns, lost weapons, large enemies and their reinforcements.</summary>
[Collection(ScreenCollection.Name)]
public sealed class TroubleGallery(ScreenFixture screen)
{
    /// <summary>
    /// Found by its skill, so the table may renumber its items, but First throws if no item has
    /// this skill.
    /// </summary>
    static readonly int Plaster = MasterItemData.masterItemList.First(static item => item.skill == "SKI_ITM_001").item_id;

    [Fact]
    public void Losses_between_turns() => screen.Fight("STG010_1", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        player.Press(Keys.G);
        player.Picture("trouble 0 plaster", after: .4f);
        fighter.IncreaseFS(100);
        (fighter.level, fighter.HP) = (4, fighter.maxHP - 20);
        fighter.EnterRagingMode();
        // The panel is opened again after each change to the fighter, so that the picture shows
        // the new state.
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.Picture("trouble 0 spirit", after: 1.6f);
        // This needs the buff that raging mode has just added. With 1 left, the picture shows the
        // last stage of it.
        fighter.GetPassiveBuff(PassiveBuff.PassiveBuffType.Rage)!.number = 1;
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.Picture("trouble 0 spirit last", after: .4f);
        new FighterDetail(player.Game, fighter).Open();
        player.Picture("trouble 0 page", after: .6f);
        // The page would otherwise cover the panel in the pictures that follow.
        player.Game.Screen.CloseTop();
        foreach (var (name, type, count) in ((string, Buff.BuffType, int)[])[("poison", Buff.BuffType.Poisoned, 3), ("bleed", Buff.BuffType.Bled, 1)])
        {
            // Both cases start from the same 14 HP, whatever the one before has taken.
            fighter.HP = 14;
            fighter.AddBuff(type, count, fighter.ID);
            // The round's beginning is triggered by hand, so the loss comes without a round being
            // played.
            fighter.UpdateBuff(Buff.BuffEvent.RoundBegin);
            scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
            player.Picture($"trouble 1 {name} a", after: .4f);
            player.Picture($"trouble 1 {name} b", after: 1);
            // Reset so that the bleeding case doesn't inherit it from the poison case.
            fighter.lastStand = false;
        }
    }, before: game =>
    {
        foreach (var fighter in game.Session.fighters!) fighter.SetEquipment(Fighter.CombatItemSlot, new() { item_id = Plaster, rid = 1, amount = 3 });
    });

    /// <summary>The last enemy calls for reinforcements.</summary>
    [Fact]
    public void Guests() => screen.Fight("STG_AIPVP29", (player, scene) =>
    {
        var host = scene.Battle.player2.fighterList[^1];
        player.Picture("trouble 4 host", after: .5f);
        // The loop runs over a copy, because defeated enemies leave the list.
        foreach (var enemy in scene.Battle.player2.fighterList.Where(enemy => enemy != host).ToArray())
        {
            enemy.lastStand = true;
            enemy.DamagedWithOutAttack(999);
        }
        player.Press(Keys.A);
        // Passing turns before this would end at once, since more than one enemy in the list
        // counts as guests.
        player.WaitFor(() => scene.Battle.player2.fighterList.Count == 1);
        PassUntilGuestsCome(player, scene);
        for (var at = 1; at <= 4; at++) player.Picture($"trouble 4 guests {at}", after: .5f);
    });

    /// <summary>Lets turns go by until the only enemy has called others.</summary>
    static void PassUntilGuestsCome(GamePlayer player, PlayScene scene)
    {
        // Gives up after 12 turns, so a fight in which nobody comes can't keep the loop going
        // forever.
        for (var turn = 0; turn < 12 && !HasGuests(); turn++)
        {
            // Guests may arrive while the panel is closed, so either event ends the wait, and the
            // panel has to be checked again before the key is pressed.
            player.WaitFor(() => scene.Panel.IsOpen || HasGuests());
            if (scene.Panel.IsOpen) player.Press(Keys.A);
            player.Wait(.3f);
        }

        bool HasGuests() => scene.Battle.player2.fighterList.Count > 1;
    }

    /// <summary>
    /// Stage and wave are part of the picture names, so the three cases don't overwrite each
    /// other's pictures.
    /// </summary>
    [Theory]
    [InlineData("STG010_1", 1)]
    [InlineData("STG001_2", 1)]
    [InlineData("STG001_2", 2)]
    public void Disarmed(string stage, int wave) => screen.Fight(stage, (player, scene) =>
    {
        player.PassUntil(scene, Fighter.Class.AllRounder);
        // Read only after the turns have passed, so this is the all-rounder whose turn it is.
        var fighter = scene.Battle.GetNowTurnFighter()!;
        (fighter.level, fighter.SP) = (6, 100);
        foreach (var enemy in scene.Battle.player2.fighterList) enemy.resDebuf = 0;
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.Press(Keys.F);
        player.Press(Keys.Space);
        // The first picture waits 1.9 seconds and the other eleven follow 0.2 seconds apart, so
        // the series ends about 4.1 seconds after the key.
        for (var at = 1; at <= 12; at++) player.Picture($"trouble 2 {stage} {wave} disarmed {at:00}", after: at == 1 ? 1.9f : .2f);
    }, wave: wave);

    [Fact]
    public void Great_dog() => screen.Fight("STGDgn_HDM", (player, scene) =>
    {
        player.Press(Keys.Z);
        foreach (var enemy in scene.Battle.player2.fighterList.ToArray())
        {
            enemy.lastStand = true;
            enemy.DamagedWithOutAttack(999);
        }
        player.WaitFor(() => scene.World.Moments.Boss is not null);
        for (var at = 1; at <= 3; at++) player.Picture($"trouble 3 dog {at}", after: .5f);
        PassUntilGuestsCome(player, scene);
        for (var at = 1; at <= 3; at++) player.Picture($"trouble 3 dog calls {at}", after: .8f);
        // The choice can only be pictured once the calls are over and the player has a turn again.
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Picture("trouble 3 dog choice", after: 1.2f);
    }, wave: 7);
}
