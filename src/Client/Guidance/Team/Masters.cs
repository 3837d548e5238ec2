using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>The two fighters who train recruits. They stay chosen for the next recruit, as long as they can teach.</summary>
sealed class Masters(GameHost game)
{
    const string Key = "masterPref";

    readonly Fighter?[] _chosen = [.. Enumerable.Range(1, 2).Select(slot => game.Session.getFighterById(game.Settings.GetInt(Key + slot)) is { } master && master.CanCoach() ? master : null)];

    public int Count => _chosen.Length;

    public Fighter? this[int slot]
    {
        get => _chosen[slot];
        set
        {
            _chosen[slot] = value;
            game.Settings.SetInt($"{Key}{slot + 1}", value?.fighter_id ?? 0);
        }
    }

    /// <summary>The whole club, the best masters first: rarer ones can bring rarer recruits. Those who can't train any more come last.</summary>
    public List<Fighter> Candidates => [.. (game.Session.fighters ?? []).OrderByDescending(static fighter => (fighter.CanCoach(), fighter.rarity_id, fighter.level))];

    /// <summary>The fighters who can still be chosen. Those with a class that is rare in the club come first, because most recruits have the class of a master.</summary>
    IEnumerable<Fighter> Proposed => Candidates.Where(fighter => fighter.CanCoach() && SlotOf(fighter) < 0)
        .OrderBy(fighter => game.Session.fighters!.Count(other => other.class_id == fighter.class_id));

    /// <summary>Whether the player can choose between a price in QEL, with a mercenary, and one in DV.</summary>
    public bool HasChoice => game.Session.fighters is { } all && all.Count(static fighter => !IsMercenary(fighter)) >= Count && all.Exists(IsMercenary);

    /// <summary>Chooses a mercenary as one of the two, so that the price is in QEL, and the best fighter if the other place is free.</summary>
    public void ChooseForQel()
    {
        if (!HasChoice) return;
        if (Mercenary is null) this[FindFree() is >= 0 and var place ? place : Count - 1] = Proposed.FirstOrDefault(IsMercenary);
        if (FindFree() is >= 0 and var free) this[free] = Proposed.FirstOrDefault();
    }

    /// <summary>Fills the free places with the best fighters. If the player has too little DV, the price will be in QEL.</summary>
    public void ChooseBest()
    {
        if (!Cost.Dv(game, Coaching.PriceInDv).IsMet) ChooseForQel();
        while (FindFree() is >= 0 and var free && Proposed.FirstOrDefault() is { } best) this[free] = best;
    }

    /// <summary>The first place without a master, or -1.</summary>
    public int FindFree() => Array.IndexOf(_chosen, null);

    public int SlotOf(Fighter fighter) => Array.IndexOf(_chosen, fighter);

    /// <summary>What they can bring, and the price. Null until both are chosen.</summary>
    public PotentialOutcome? Outcome => _chosen is [{ } first, { } second] ? game.Backend.Get<IMintingUseCase>().GetPotentialOutcome(first, second) : null;

    /// <summary>The price. Null until both are chosen.</summary>
    public Cost? Price => Outcome is { } outcome ? Cost.Money(game, outcome.materialCurrency, outcome.materialUse) : null;

    /// <summary>The mercenary among the two. With one, the price is in QEL.</summary>
    Fighter? Mercenary => Array.Find(_chosen, static master => master is not null && IsMercenary(master));

    /// <summary>Founders and common fighters.</summary>
    public static bool IsMercenary(Fighter fighter) => fighter.generation_id < 1;

    /// <summary>Pays for a recruit, and shows the new fighter.</summary>
    public void Recruit(Action? onRefused = null) => _ = game.Popups.Ask(() => game.Backend.Shop.MintOffChainFighter(0, _chosen[0]!.fighter_id, _chosen[1]!.fighter_id), minted =>
    {
        game.Sound.PlaySFX("UI_SHOPBUYACCESS");
        var newcomer = new Fighter();
        newcomer.GetDataFromMintedFighter(minted);
        Newcomers.Show(game, newcomer);
    }, onRefused);
}
