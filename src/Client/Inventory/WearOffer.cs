using Dorvane.Client.Roster;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Offers to put on an item that the player has just received.</summary>
static class WearOffer
{
    /// <summary>A button for the team member who gains most from one of these items. Empty if they help none.</summary>
    public static Panel Make(GameHost game, IEnumerable<Item> things)
    {
        var place = new Panel();
        if (Outfit.BestUse(game, game.Backend.Teams.GetMembers(), [.. things.Select(static thing => thing.item_id)]) is var (fighter, slot, item))
        {
            var button = GrowthStep.Wear(game, fighter, slot, item, "PUT IT ON").MakeButton(game, () => game.Popups.Ask(
                () => game.Backend.User.SaveEquipment(new Equipment(slot, fighter.fighter_id, item.rid ?? 0)), () =>
                {
                    game.Sound.PlaySFX("UI_EQUIP");
                    place.Widgets.Clear();
                    place.Widgets.Add(new HorizontalStackPanel { Spacing = 14 }.With(game.Ui.IconImage("ui/check", 50).Middle(),
                        game.Ui.Text($"{TextMarkup.Plain(fighter.name)} wears it", TextStyles.Subtitle with { Outline = 3 }).Middle()));
                }));
            game.Ui.Paint(button, ButtonRole.Primary);
            place.Widgets.Add(button);
        }
        return place;
    }
}
