using System.Text.Json.Serialization;

namespace Dorvane.Rules.Records;

/// <summary>What can be made of two materials.</summary>
public sealed class Recipe
{
    /// <summary>The largest amount per request.</summary>
    public const int MostAtOnce = 100;

    /// <summary>Recipes have no rate for superior items. This many of ten results under the common rate are superior.</summary>
    public const int SuperiorInTen = 3;

    public int recipe_id;
    public string recipe_name = "";
    public int exp;
    public string code = "";
    public int required_lv;
    public int material1_id;
    public int material1_amount;
    public int? material2_id;
    public int? material2_amount;
    public bool? mitable;
    public int oc_artifact_rate;
    public int oc_stone_rate;
    public int? oc_rarity_common_rate;
    public int? oc_rarity_rare_rate;
    public int? oc_rarity_epic_rate;
    public int? oc_rarity_legendary_rate;
    public string description = "";

    /// <summary>The recipe makes clothes, which come in three grades and have no effect in battles.</summary>
    [JsonIgnore] public bool MakesClothes => oc_artifact_rate + oc_stone_rate == 0;

    /// <summary>The odds of a scout for equipment, in the form of a recipe.</summary>
    public static Recipe Scouted { get; } = new()
    {
        oc_artifact_rate = 60,
        oc_stone_rate = 40,
        oc_rarity_common_rate = 60,
        oc_rarity_rare_rate = 30,
        oc_rarity_epic_rate = 8,
        oc_rarity_legendary_rate = 2,
    };

    /// <summary>All five rarities, the common one first.</summary>
    [JsonIgnore] public IReadOnlyList<(Fighter.Rarity Rarity, float Rate)> RarityRates => RarityRatesOf(isFirst: false);

    /// <param name="isFirst">The player's first work is Superior where it would be Common.</param>
    public IReadOnlyList<(Fighter.Rarity Rarity, float Rate)> RarityRatesOf(bool isFirst)
    {
        float common = oc_rarity_common_rate ?? 0;
        var superior = MakesClothes ? 0 : isFirst ? common : common * SuperiorInTen / 10;
        return
        [
            (Fighter.Rarity.Common, common - superior), (Fighter.Rarity.Superior, superior), (Fighter.Rarity.Rare, oc_rarity_rare_rate ?? 0),
            (Fighter.Rarity.Epic, oc_rarity_epic_rate ?? 0), (Fighter.Rarity.Legendary, oc_rarity_legendary_rate ?? 0),
        ];
    }

    /// <summary>What a work sells for on average, in QEL. For clothes, which have prices of their own, it is 0.</summary>
    [JsonIgnore] public float Price => MakesClothes ? 0 : RarityRates.Sum(one => PriceOf(one.Rarity, isArtifact: true) + PriceOf(one.Rarity, isArtifact: false));

    /// <summary>What works of this kind add to the average.</summary>
    float PriceOf(Fighter.Rarity rarity, bool isArtifact) => RateOf(rarity, isArtifact) / 100 * Item.PriceOfGear((int)rarity, isArtifact);

    /// <summary>How many of a hundred results are artifacts, or else stones, of this rarity. The legendary ones are all artifacts.</summary>
    public float RateOf(Fighter.Rarity rarity, bool isArtifact, bool isFirst = false)
    {
        var legendary = oc_rarity_legendary_rate ?? 0;
        var artifacts = rarity == Fighter.Rarity.Legendary ? 1 : (oc_artifact_rate - legendary) / (100f - legendary);
        return RarityRatesOf(isFirst).First(one => one.Rarity == rarity).Rate * (isArtifact ? artifacts : 1 - artifacts);
    }
}

/// <summary>A newly crafted item.</summary>
public sealed class ItemCraft
{
    public int rid;
    public int item_id;
    public int item_amount;
    public string item_name = "";
    public string item_type = "";
    public string item_code = "";
    public string img_url = "";
    public string description = "";
}
