/*
 * Plays three pages of six effects each on the bodies of one fight and takes a picture of every
 * page, with a wait before the next one.
 */
namespace Dorvane.Client.Tests.Battle;

/// <summary>Pictures of effects on fighters, each at its peak.</summary>
[Collection(ScreenCollection.Name)]
public sealed class EffectGallery(ScreenFixture screen)
{
    [Fact]
    public void Effects_on_fighters() => screen.Fight("STG001_5", (player, scene) =>
    {
        string[][] pages = [["hit", "heavy", "slash", "kick", "punch", "claw"], ["fire", "wind", "earth", "electric", "water", "gas"], ["heal", "shield", "buff", "daze", "stun", "poison"]];
        foreach (var (page, names) in pages.Index())
        {
            // Each body gets one effect. Names beyond the number of bodies would be left out.
            foreach (var (name, body) in names.Zip(scene.World.Bodies)) scene.World.Films.Play(name, body);
            player.Picture($"effects on fighters {page + 1}", after: page == 0 ? .12f : .3f);
            player.Wait(1);
        }
    }, before: game =>
    {
        // Rare fighters have an aura.
        foreach (var (fighter, rarity) in game.Session.fighters!.Zip([Fighter.Rarity.Legendary, Fighter.Rarity.Epic])) fighter.rarity_id = (int)rarity;
    });
}
