using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Tells for whom a thing is.</summary>
static class Wearers
{
    const int Most = 5;

    /// <summary>Shows who wears an artifact or stone, or who could. A click on a fighter opens its equipment.</summary>
    /// <param name="width">The width of the text.</param>
    public static ItemWindow ShowWearers(this ItemWindow window, GameHost game, Item item, int width = ItemWindow.Width)
    {
        var team = game.Backend.Teams.GetMembers();
        // The team comes first, and then whoever gains by it and is trained best.
        var who = (item.IsWorn ? ItemWindow.WearersOf(game, item) : (game.Session.fighters ?? []).Where(fighter => fighter.CanEverWear(item, game.Content)))
            .Select(fighter => (Fighter: fighter, Fights: team.Contains(fighter), Gain: Enumerable.Range(0, Outfit.Slots).Max(slot => Outfit.Gain(game, fighter, slot, item))))
            .OrderByDescending(static one => one.Fights).ThenByDescending(static one => one.Gain > 0)
            .ThenByDescending(static one => one.Fighter.level).ThenByDescending(static one => one.Fighter.rarity_id).ToList();
        var faces = new HorizontalStackPanel { Spacing = CellGrid.Gap }.Centered();
        foreach (var (fighter, _, gain) in who.Take(Most)) faces.Widgets.Add(new FighterThumbnail(game, fighter, ShowEquipment) { CanGrow = gain > 0 });
        return window.With(new VerticalStackPanel { Spacing = 12 }.With(game.Ui.Text(Tell(), TextStyles.Small, TextAlign.Center, width), faces));

        string Tell()
        {
            if (who.Count == 0) return "None of your fighters can use it.";
            if (item.IsWorn) return "Click a wearer to take it off:";
            return $"{(who[0].Fights ? "" : "Nobody in your team can use it. ")}Click a fighter to see what it would gain:";
        }

        void ShowEquipment(Fighter chosen)
        {
            window.Close();
            SelectedFighter.ShowEquipment(game, chosen, game.Session.items?.Find(own => own.item_id == item.item_id && own.itemSelectedByFighterID == chosen.fighter_id) ?? item);
        }
    }

    /// <summary>Whom something new in the bag suits who isn't in the team. Only names somebody for whom the bag has nothing better, nor another copy. Otherwise it is one of the <see cref="Spares"/>.</summary>
    /// <param name="thing">With the amount that is new.</param>
    public static string TellLater(GameHost game, Item thing)
    {
        var copies = (game.Session.items ?? []).FindAll(own => own.item_id == thing.item_id && !own.IsWorn);
        if (copies.Count == 0 || copies.Count > (thing.amount ?? 1)) return "";
        // Those who are trained best are the next to step in.
        var later = (game.Session.fighters ?? []).Except(game.Backend.Teams.GetMembers()).OrderByDescending(static fighter => fighter.level).ThenByDescending(static fighter => fighter.rarity_id)
            .FirstOrDefault(fighter => BestOutfit.Find(game, fighter).Exists(use => use.Item.item_id == thing.item_id));
        return later is null ? "" : $"<color=good>{thing.item_name}: good for {TextMarkup.Plain(later.name)}</color>, who isn't in your team.";
    }
}
