using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Puts the best gear from the bag on the fighters, and gives them items for the next battle.</summary>
sealed class GearStep : GrowthStep
{
    /// <summary>The share of its power that gear has to add to a team after the first district. Less isn't worth a click.</summary>
    const float Worth = .005f;

    GearStep(string icon, string name, string about, IReadOnlyList<GearShare> shares) : base(icon, name, about, shares is [var only] ? only.Fighter : null) => Shares = shares;

    public override bool FollowsVictory => false;

    /// <summary>What each fighter gets.</summary>
    public IReadOnlyList<GearShare> Shares { get; }

    /// <summary>Null if the gear would make no difference in a fight.</summary>
    public static GrowthStep? Find(GameHost game, IReadOnlyList<Fighter> team) => Of(game, team) is { } step
        && (TeamDressing.LeavesRest(game) || step.Things.Any(static thing => thing.IsCombatItem) || Power.Of(game, step.Dress(team)) >= Power.Of(game, team) * (1 + Worth)) ? step : null;

    /// <summary>Null if the fighters already wear the best.</summary>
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

    /// <summary>What a fighter gains: an enemy that falls after fewer blows, or else its best gain, "Anvil: Hits 90% › 100%", or what its best thing does if no gain is large.</summary>
    public static string Tell(GameHost game, GearShare share)
    {
        var (fighter, things) = share;
        var forecast = new FighterForecast(game, fighter, Outfit.Dress(fighter, things));
        var told = FewerBlows.Tell(game, forecast);
        if (told.Length == 0) told = forecast.Raised.FirstOrDefault(static gain => gain.IsFelt) is { } best ? Gain.Tell([best]) : $"{things[0].Item.item_name}, {GearWords.TellGain(game, things[0]).TrimEnd('.')}";
        return $"<color=gold>{TextMarkup.Plain(fighter.name)}:</color> {told}";
    }
}
