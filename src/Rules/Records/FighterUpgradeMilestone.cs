/*
 * Turns the type of a core tree step into its display text through one shared table; the stone,
 * path, class and level don't affect the result.
 */
using System.Globalization;

namespace Dorvane.Rules.Records;

/// <summary>One step of a fighter's core tree, as its screen shows it.</summary>
public sealed record FighterUpgradeMilestone(int stoneNo, int path, int classId, int requiredLevel, FighterUpgradeMilestone.UpgradeType type)
{
    public enum UpgradeType { ADD_ATK_DMG = 1, ADD_CRI_RATE, ADD_CRI_DMG, ADD_ACC, ADD_DODGE, ADD_HP, ADD_DEF, ADD_RES, ADD_SPD }

    /// <summary>
    /// Every upgrade type needs a row here, or the lookups below throw. Amounts are percentages.
    /// </summary>
    static readonly Dictionary<UpgradeType, (string Label, float Amount)> Steps = new()
    {
        [UpgradeType.ADD_ATK_DMG] = ("Attack Damage", 3),
        [UpgradeType.ADD_CRI_RATE] = ("Critical Rate", 1.25f),
        [UpgradeType.ADD_CRI_DMG] = ("Critical Damage", 5),
        [UpgradeType.ADD_ACC] = ("Accuracy", 1),
        [UpgradeType.ADD_DODGE] = ("Dodge Rate", 1),
        [UpgradeType.ADD_HP] = ("HP", 7),
        [UpgradeType.ADD_DEF] = ("Defense", 1.5f),
        [UpgradeType.ADD_RES] = ("Resistance", 1.75f),
        [UpgradeType.ADD_SPD] = ("Speed", 2),
    };

    public float magnitue => Steps[type].Amount;

    /// <summary>
    /// The invariant culture keeps the decimal point in every locale: ADD_CRI_RATE gives "Critical
    /// Rate +1.25%".
    /// </summary>
    public string GetDescription() => $"{Steps[type].Label} +{magnitue.ToString(CultureInfo.InvariantCulture)}%";
}
