using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

static class Wearers
{
    const int Most = 3;

    /// <summary>Who wears an artifact or a stone, or could. A click leads to where that is done.</summary>
    /// <param name="window">About the thing.</param>
    /// <param name="game">The running game.</param>
    /// <param name="item">One of the player's.</param>
    /// <param name="width">Of the texts.</param>
    public static ItemWindow ShowWearers(this ItemWindow window, GameHost game, Item item, int width = ItemWindow.Width)
    {
        var isWorn = item.itemSelectedByFighterID != 0;
        // Those come first who have nothing better.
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
