using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Lets fighters put on the best from the bag, and take something into battle.</summary>
sealed class GearStep : GrowthStep
{
    /// <summary>The share of its power that things have to add to a team after the first district. Nobody is called for less.</summary>
    const float Worth = .005f;

    GearStep(string icon, string name, string about, IReadOnlyList<GearShare> shares) : base(icon, name, about, shares is [var only] ? only.Fighter : null) => Shares = shares;

    /// <summary>Who gets what.</summary>
    public IReadOnlyList<GearShare> Shares { get; }

    /// <summary>Null if nobody would feel it.</summary>
    public static GrowthStep? Find(GameHost game, IReadOnlyList<Fighter> team) => Of(game, team) is { } step
        && (TeamDressing.LeavesRest(game) || step.Things.Any(static thing => thing.IsCombatItem) || Power.Of(game, step.Dress(team)) >= Power.Of(game, team) * (1 + Worth)) ? step : null;

    /// <summary>Null if they wear the best already.</summary>
    public static GearStep? Of(GameHost game, IReadOnlyList<Fighter> fighters)
    {
        var shares = GearShare.Among(game, fighters, packs: true);
        if (shares.Count == 0) return null;
        var things = shares.SelectMany(static share => share.Things).ToList();
        var packs = things.TrueForAll(static thing => thing.Item.IsCombatItem);
        var (name, about) = shares is [var only] ? ($"GEAR FOR {Call(only.Fighter)}", things[0].Item.item_name + (things.Count > 1 ? $" and {things.Count - 1} more" : ""))
            : ("WEAR THE BEST", $"Gear for {OfferWords.NamesOf(shares.ConvertAll(static share => share.Fighter))}");
        return new($"item/{things[0].Item.item_id}", packs ? "PACK FOR THE FIGHT" : name, about, shares);
    }

    IEnumerable<Item> Things => Shares.SelectMany(static share => share.Things).Select(static thing => thing.Item);

    /// <summary>A line-up in which copies of the fighters wear these things.</summary>
    public Fighter?[] Dress(IEnumerable<Fighter?> lineUp) => [.. lineUp.Select(member => Shares.FirstOrDefault(share => share.Fighter.fighter_id == member?.fighter_id) is { } share
        ? Outfit.Dress(member!, share.Things.Where(static thing => !thing.Item.IsCombatItem)) : member)];

    public override void Take(GameHost game, Action<string> go, Action done)
    {
        var told = Shares.Select(share => Tell(game, share)).ToList();
        game.Popups.Ask(() => new WornGear(game).With(Shares).PutOn(), () =>
        {
            game.Sound.PlaySFX("UI_EQUIP");
            game.Popups.ShowNotice(told);
            done();
        });
    }

    /// <summary>Who falls sooner, or else what somebody gains first: "Anvil: Hits 90% › 100%", or the name of a thing.</summary>
    public static string Tell(GameHost game, GearShare share)
    {
        var (fighter, things) = share;
        var forecast = new FighterForecast(game, fighter, Outfit.Dress(fighter, things));
        var told = FewerBlows.Tell(game, forecast);
        if (told.Length == 0) told = forecast.Raised is [var best, ..] ? Gain.Tell([best]) : things[0].Item.item_name;
        return $"<color=gold>{TextMarkup.Plain(fighter.name)}:</color> {told}";
    }
}
