/*
 * Plays through the workshop: crafting, buying what is missing, upgrading equipment, and what is
 * refused or locked. Each test signs in, sets the player's materials, money and crafting
 * experience, and then uses the buttons as a player would. Results are read from the texts on the
 * screen or from the game's session. The expected numbers follow from the recipes: a Scrap Charm
 * takes 3 of material 1, a Wired Charm costs 60 GRIT, and each simple item brings 10 experience.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Widgets;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Crafting;

[Collection(ScreenCollection.Name)]
public sealed class CraftingTests(ScreenFixture screen)
{
    /// <summary>
    /// The limit itself counts as enough: 9 of 10 fails and 10 of 10 passes.
    /// </summary>
    [Theory]
    [InlineData(9, false)]
    [InlineData(10, true)]
    public void Only_the_full_amount_meets_a_cost(int owned, bool isMet) => Assert.Equal(isMet, new Cost("", "", owned, 10).IsMet);

    [Fact]
    public void Crafting_turns_materials_into_items() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((1, 20));
        // Counted after the materials were given, so their entry is already included and only the
        // crafted items add to it.
        var before = player.Game.Session.items!.Count;
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.Click("Scrap Charm");
        // The player reads before whom it may help.
        player.WaitFor(() => player.Sees("CRAFT") && player.Sees("HELPS YOUR TEAM"));
        player.Picture("workshop", after: .5f);
        player.Click("MAX");
        player.Click("CRAFT");
        // Nobody leaves while the work is in the forge.
        player.Press(Keys.Escape);
        player.Click("Collect");
        var items = player.Game.Session.items!;
        // 20 / 3 allows six charms, which use 18 and leave 2. Each charm gets its own entry in the
        // bag, hence 6 more.
        Assert.Equal((before + 6, 2), (items.Count, items.Find(item => item.item_id == 1)!.amount));
        // Six items bring enough crafting experience for the next recipes.
        Assert.True(player.Sees("LV 2") && player.Sees("Wired Charm"));
    });

    [Fact]
    public void For_whom_a_recipe_is_stands_above_what_it_needs() => screen.Play(player =>
    {
        player.SignIn();
        // Enough experience to unlock the recipe that is clicked below.
        player.Set("craft_exp = 100000");
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        // It has the most chances to list.
        player.Click("Night Work");
        player.WaitFor(() => player.Sees("HELPS YOUR TEAM"));
        player.Wait(.5f);
        player.Picture("night work");
        // The face that reaches furthest down ends the list of those the recipe helps.
        var last = player.Widgets().OfType<FaceView>().MaxBy(static face => face.Place().Bottom)!;
        // Which button is shown depends on what the player owns, so the highest of the three
        // possible ones counts. The list must end more than 28 above it.
        Assert.True(last.Place().Bottom < player.Widgets().Where(static widget => widget.Id is "CRAFT" or "BUY" or "FIND IT").Min(static widget => widget.Place().Top) - 28);
    });

    [Fact]
    public void Enter_makes_one_recipe_after_the_other_until_the_materials_are_used_up() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((1, 3), (2, 3), (3, 1));
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.WaitFor(() => player.Sees("CRAFT"));
        // Three of material 1 and three of material 2 are enough for one item each. The single
        // piece of material 3 isn't part of the condition.
        player.KeepPressing(Keys.Enter, until: () => !player.Game.Session.items!.Exists(static item => item.item_id is 1 or 2));
        // Once nothing can be made, the last Enter must not have led to another scene.
        player.StaysIn("Crafting");
    });

    [Fact]
    public void A_crafted_recipe_keeps_its_place_until_the_player_comes_back() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((1, 3), (2, 3));
        Open();
        // Both can be made at first, and the first in the list is the one that is chosen.
        Assert.Equal(["Scrap Charm", "Pocket Stone"], Recipes());
        player.Click("CRAFT");
        player.Click("Collect");
        // The next one is chosen, where it stands.
        player.WaitFor(() => player.Sees("Cut from a bar of gold. Mostly stones."));
        // The charm has used up its three pieces and can't be made again, but the list isn't
        // sorted while it is open.
        Assert.Equal(["Scrap Charm", "Pocket Stone"], Recipes());
        player.Click("Back");
        player.WaitForScene("Lobby");
        Open();
        // Opening the workshop sorts anew: the stone still has its three pieces and now comes
        // before the charm.
        Assert.Equal(["Pocket Stone", "Scrap Charm"], Recipes());

        void Open()
        {
            player.Click("CRAFTING");
            player.WaitForScene("Crafting");
            player.WaitFor(() => player.Sees("CRAFT"));
        }

        // Keeps the order in which the widgets are listed, which is what the comparisons rely on.
        IEnumerable<string> Recipes() => player.Widgets().Where(static widget => widget.Id is "Scrap Charm" or "Pocket Stone").Select(static widget => widget.Id);
    });

    [Fact]
    public void Missing_materials_can_be_bought_at_the_anvil() => screen.Play(player =>
    {
        player.SignIn();
        // A new player already has some of this material. Without taking it away, nothing would be
        // for sale.
        player.Lose(1);
        player.Set("grit = 100");
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.Click("Scrap Charm");
        player.Picture("workshop without materials", after: .5f);
        player.Click("BUY");
        // The window shows what comes for the money.
        player.Click("BUY");
        player.Click("CRAFT");
        player.Click("Collect");
        // With none at first, 2 left and 3 used for the charm, the purchase has brought 5 pieces.
        // Of the 100 GRIT, 80 are gone.
        Assert.Equal((2, 20), (player.Game.Session.items!.Find(static item => item.item_id == 1)!.amount, player.Game.Session.wallet!.grit));
    });

    [Fact]
    public void Only_what_brings_all_that_is_missing_is_for_sale_at_the_anvil_and_Enter_does_what_the_button_says() => screen.Play(player =>
    {
        player.SignIn();
        player.Lose(3);
        // These three pieces keep the Scrap Charm possible, which the last step needs as a
        // temptation for Enter.
        player.Give((1, 3));
        // 60 GRIT pay for the charm exactly, so only its material is missing, and the bundle
        // brings that. The experience unlocks the recipe.
        player.Set("grit = 60, qel = 1000, craft_exp = 60");
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.Click("Wired Charm");
        player.WaitFor(() => player.Sees("BUY FORGE BUNDLE"));
        // The bundle holds no GRIT.
        player.Set("grit = 0");
        player.Click("Wired Charm");
        player.WaitFor(() => !player.Sees("BUY FORGE BUNDLE"));
        // Another recipe can still be made, but the button leads to what this one needs.
        player.KeepPressing(Keys.Enter, until: () => player.Game.Scenes.CurrentName != "Crafting");
    });

    [Fact]
    public void Crafting_updates_the_balance() => screen.Play(player =>
    {
        player.SignIn();
        // The 60 experience are level 2, which the Wired Charm needs.
        player.Set("grit = 12345, craft_exp = 60");
        player.Give((3, 4));
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.Click("Wired Charm");
        Assert.True(player.Sees("12345"));
        player.Click("CRAFT");
        player.Click("Collect");
        // 12345 - 60 = 12285, shown without the scene being opened again.
        player.WaitFor(() => player.Sees("12285"));
    });

    /// <summary>The bag leads to a recipe for its material, even if there is none yet that the player can make.</summary>
    [Fact]
    public void A_locked_recipe_says_when_it_unlocks() => screen.Play(player =>
    {
        player.SignIn();
        // There is plenty of material but no experience, so the level is what keeps the recipe
        // locked.
        player.Give((3, 10));
        player.Click("BAG");
        player.WaitForScene("Inventory");
        // The bag names its entries by their own number, not by the kind of item, so it has to be
        // looked up.
        player.Click($"Item {player.Game.Session.items!.Find(static item => item.item_id == 3)!.rid}");
        player.Click("SEE RECIPES");
        player.WaitForScene("Crafting");
        player.WaitFor(() => player.Sees("Unlocks at crafting level 2"));
    });

    [Fact]
    public void Equipment_can_be_upgraded_to_the_highest_level() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((701, 1), (601, 2));
        // The name stays valid through all upgrades, because the entry keeps its number and only
        // its level changes.
        var helmet = $"Item {player.Game.Session.items!.Find(item => item.item_id == 701)!.rid}";
        player.Click("BAG");
        player.WaitForScene("Inventory");
        GoToWorkshop();
        // 10 QEL are less than the 100 for the first upgrade, so the window about missing money
        // has to open.
        player.Spend("qel = 10");
        player.Click("UPGRADE");
        player.WaitFor(() => player.Sees("You need 100 QEL for this.") && player.Sees("10 / 100"));
        player.Click("Close");
        player.Click("Back");

        player.Set("qel = 1500");
        GoToWorkshop();
        player.WaitFor(() => player.Sees("Sells for 40 QEL now, for 170 after this upgrade"));
        player.Picture("clothes to upgrade", after: 1);
        for (var level = 1; level < 5; level++)
        {
            // Waits until the previous upgrade is shown, so that each click pays for the next
            // level. Four clicks lead from level 1 to 5.
            player.WaitFor(() => player.Sees($"+{level}"));
            player.Click("UPGRADE");
        }
        player.WaitFor(() => player.Sees("already at its best"));
        // Each level costs 100 more than the previous one, and the last two need a blueprint.
        Assert.Equal((500, 5), (player.Game.Session.wallet!.qel, player.Game.Session.items!.Find(item => item.item_id == 701)!.level));

        // Needs the open bag, so the caller has to go back there before using it a second time.
        void GoToWorkshop()
        {
            player.Click(helmet);
            player.Click("UPGRADE");
            player.WaitForScene("Crafting");
        }
    });

    [Fact]
    public void Refused_crafting_costs_nothing() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.Click("Scrap Charm");
        // Taken away only after the recipe is open, so the button can still be clicked and the
        // refusal comes afterwards.
        player.Lose(1);
        player.Click("CRAFT");
        player.WaitFor(() => player.Sees("You don't have enough Holobar."));
        // Leaves time for a late change of the numbers, which must still show no material and no
        // experience.
        player.Wait(1);
        Assert.True(player.Sees("0 / 3") && player.Sees("0 / 60"));
        player.Click("Pocket Stone");
        player.Click("CRAFT");
        player.Click("Collect");
        // The refusal hasn't blocked the workshop: the next item is made, and only this one brings
        // its 10 experience.
        Assert.True(player.Sees("10 / 60"));
        player.Click("Back");
        player.WaitForScene("Lobby");
    });
}
