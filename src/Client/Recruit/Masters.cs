using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Recruit;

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

    /// <summary>The first place without a master, or -1.</summary>
    public int FindFree() => Array.IndexOf(_chosen, null);

    public int SlotOf(Fighter fighter) => Array.IndexOf(_chosen, fighter);

    /// <summary>What they can bring, and the price. Null until both are chosen.</summary>
    public PotentialOutcome? Outcome => _chosen is [{ } first, { } second] ? game.Backend.Get<IMintingUseCase>().GetPotentialOutcome(first, second) : null;

    /// <summary>The price. Null until both are chosen.</summary>
    public Cost? Price => Outcome is { } outcome ? Cost.Money(game, outcome.materialCurrency, outcome.materialUse) : null;

    /// <summary>The price depends on it.</summary>
    public bool HasMercenary => Array.Exists(_chosen, static master => master is not null && IsMercenary(master));

    /// <summary>Founders and common fighters.</summary>
    public static bool IsMercenary(Fighter fighter) => fighter.generation_id < 1;

    /// <summary>Pays for a recruit, and shows who comes.</summary>
    public void Recruit(Action? onRefused = null) => _ = game.Popups.Ask(() => game.Backend.Shop.MintOffChainFighter(0, _chosen[0]!.fighter_id, _chosen[1]!.fighter_id), minted =>
    {
        game.Sound.PlaySFX("UI_SHOPBUYACCESS");
        var newcomer = new Fighter();
        newcomer.GetDataFromMintedFighter(minted);
        GachaController.Open(game, newcomer);
    }, onRefused);
}
