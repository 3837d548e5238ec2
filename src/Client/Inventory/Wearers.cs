using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Inventory;

/// <summary>Tells for whom a thing is, and why it is for nobody else.</summary>
static class Wearers
{
    const int Most = 3;

    /// <summary>Shows who wears an artifact or stone, or who could. A click on a fighter opens its equipment.</summary>
    /// <param name="width">The width of the text.</param>
    public static ItemWindow ShowWearers(this ItemWindow window, GameHost game, Item item, int width = ItemWindow.Width)
    {
        var team = game.Backend.Teams.GetMembers();
        // The team comes first, and then whoever would gain most from the item.
        var who = (item.IsWorn ? ItemWindow.WearersOf(game, item) : (game.Session.fighters ?? []).Where(fighter => fighter.CanEverWear(item, game.Content)))
            .Select(fighter => (Fighter: fighter, Fights: team.Contains(fighter), Gain: GainOf(fighter)))
            .OrderByDescending(static one => one.Fights).ThenByDescending(static one => one.Gain).ToList();
        var faces = new HorizontalStackPanel { Spacing = CellGrid.Gap }.Centered();
        foreach (var (fighter, _, gain) in who.Take(Most)) faces.Widgets.Add(new FighterThumbnail(game, fighter, ShowEquipment) { CanGrow = gain > 0 });
        return window.With(new VerticalStackPanel { Spacing = 12 }
            .With(game.Ui.Text(Tell(), TextStyles.Small with { Glyphs = game.Ui.ElementGlyphs }, TextAlign.Center, width), faces));

        float GainOf(Fighter fighter) => Enumerable.Range(0, Outfit.Slots).Max(slot => Outfit.Gain(game, fighter, slot, item));

        string Tell()
        {
            if (who.Count == 0)
                return item.GetArtifact(game.Content) is { } artifact
                    ? $"None of your fighters can use {KindOf(artifact)}."
                    : "None of your fighters has a socket that fits.";
            if (item.IsWorn) return "Click a wearer to take it off:";
            var lack = who[0].Fights ? "" : TellLack(game, team, item) + "\n";
            return $"{lack}Click a fighter to see what it would gain:";
        }

        void ShowEquipment(Fighter chosen)
        {
            window.Close();
            SelectedFighter.ShowEquipment(game, chosen, game.Session.items?.Find(own => own.item_id == item.item_id && own.itemSelectedByFighterID == chosen.fighter_id) ?? item);
        }
    }

    /// <summary>Why the others of the team can't put an item on. Empty if everybody can.</summary>
    public static string TellOthers(GameHost game, IEnumerable<Fighter> team, IEnumerable<Fighter> wearers, Item item)
    {
        var others = team.Except(wearers).ToList();
        if (others.Count == 0) return "";
        var names = OfferWords.NamesOf(others, "has", "have");
        if (item.GetArtifact(game.Content) is not { } artifact) return $"{names} no socket that fits {item.item_name}";
        return others.Exists(other => HasPoints(other, artifact))
            ? $"{names} no room for {item.item_name}"
            : $"{OfferWords.NamesOf(others)} can't use {KindOf(artifact)}";
    }

    /// <summary>"EARTH artifacts", which take a fighter who knows that element.</summary>
    static string KindOf(Artifact artifact) => $"<sprite name={artifact.element}>{artifact.element} artifacts";

    static bool HasPoints(Fighter fighter, Artifact artifact) => fighter.spiritPoints?.ContainsKey($"{artifact.element}") == true;

    /// <summary>Whom something new in the bag suits later, and otherwise why nobody should put it on.</summary>
    /// <param name="thing">With the amount that is new.</param>
    public static string WhyNobody(GameHost game, IReadOnlyCollection<Fighter> team, Item thing)
    {
        if (TellLater(game, team, thing) is { Length: > 0 } later) return later;
        var own = game.Session.items?.Find(item => item.item_id == thing.item_id && !item.IsWorn);
        if (own is null || GearSearch.Wearers(game, team, own).MaxBy(static use => use.Gain) is not { } best) return TellLack(game, team, MasterItemData.Find(thing.item_id)!);
        return Outfit.WornIn(game, best.Fighter, best.Slot) is { } worn
            ? $"Nobody needs it now: {TextMarkup.Plain(best.Fighter.name)}'s {worn.item_name} is at least as good."
            : "Nobody in your team would gain by it now.";
    }

    /// <summary>Only names somebody for whom the bag has nothing better, nor another copy. Otherwise it is one of the <see cref="Spares"/>.</summary>
    public static string TellLater(GameHost game, IEnumerable<Fighter> team, Item thing)
    {
        var copies = (game.Session.items ?? []).FindAll(own => own.item_id == thing.item_id && !own.IsWorn);
        if (copies.Count == 0 || copies.Count > (thing.amount ?? 1)) return "";
        var item = copies[0];
        // Those who are trained best are the next to step in.
        var later = (game.Session.fighters ?? []).Except(team).OrderByDescending(static fighter => fighter.level).ThenByDescending(static fighter => fighter.rarity_id)
            .FirstOrDefault(fighter => BestOutfit.Find(game, fighter).Exists(use => use.Item.item_id == item.item_id));
        return later is null ? "" : $"<color=good>{item.item_name}: good for {TextMarkup.Plain(later.name)}</color>, who isn't in your team.";
    }

    /// <summary>Why the rest of the team isn't asked whether they want an item. Empty if everybody is.</summary>
    public static string TellMissing(GameHost game, IReadOnlyCollection<Fighter> team, IEnumerable<Fighter> asked, Item item)
    {
        var able = GearSearch.Wearers(game, team, item).Select(static one => one.Fighter).ToList();
        var others = able.Except(asked).ToList();
        var rest = others.Count == 0 ? "" : $"{OfferWords.NamesOf(others)} wouldn't gain more by it";
        return string.Join(". ", new[] { TellOthers(game, team, able, item), rest }.Where(static part => part.Length > 0));
    }

    /// <summary>Why only fighters outside the team could wear an item.</summary>
    public static string TellLack(GameHost game, IEnumerable<Fighter> team, Item item)
    {
        if (item.GetArtifact(game.Content) is not { } artifact) return "Nobody in your team has a socket that fits.";
        var owners = team.Where(member => HasPoints(member, artifact)).ToList();
        if (owners.Count == 0) return $"Nobody in your team can use {KindOf(artifact)}.";
        var busy = owners.FindAll(member => member.CanEverWear(item, game.Content));
        if (busy.Count > 0) return $"{OfferWords.NamesOf(busy, "has", "have")} no room for more {KindOf(artifact)}.";
        var skill = artifact.type == Item.ItemSkillType.ATTACK ? "attack" : "buff";
        return $"{OfferWords.NamesOf(owners, "has", "have")} no {skill} to use it on.";
    }
}
