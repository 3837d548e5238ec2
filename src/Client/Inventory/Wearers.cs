using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

static class Wearers
{
    const int Most = 3;

    /// <summary>Shows who wears an artifact or stone, or who could. A click on a fighter opens its equipment.</summary>
    /// <param name="width">The width of the text.</param>
    public static ItemWindow ShowWearers(this ItemWindow window, GameHost game, Item item, int width = ItemWindow.Width)
    {
        var isWorn = item.itemSelectedByFighterID != 0;
        // Fighters who would gain from the item come first.
        var who = (game.Session.fighters ?? []).Where(fighter => isWorn ? fighter.fighter_id == item.itemSelectedByFighterID : fighter.CanEverWear(item, game.Content))
            .Select(fighter => (Fighter: fighter, Improves: Outfit.Improves(game, fighter, item))).OrderByDescending(static one => one.Improves).ToList();
        var text = who.Count == 0 ? item.GetArtifact(game.Content) is { } artifact
            ? $"None of your fighters has the <sprite name={artifact.element}> {artifact.element} points that it takes."
            : "None of your fighters has a socket of this shape."
            : isWorn ? "Click the fighter to take it off:" : $"Click who shall wear it{(who.Count > Most ? $", or one of {who.Count - Most} more under FIGHTERS" : "")}:";
        var faces = new HorizontalStackPanel { Spacing = CellGrid.Gap }.Centered();
        foreach (var (fighter, improves) in who.Take(Most)) faces.Widgets.Add(new FighterThumbnail(game, fighter, chosen =>
        {
            window.Close();
            SelectedFighter.ShowEquipment(game, chosen, item);
        })
        { CanGrow = improves });
        return window.With(new VerticalStackPanel { Spacing = 12 }
            .With(game.Ui.Text(text, TextStyles.Small with { Glyphs = game.Ui.ElementGlyphs }, TextAlign.Center, width), faces));
    }
}
