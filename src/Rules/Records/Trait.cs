namespace Dorvane.Rules.Records;

/// <summary>A special ability of a fighter.</summary>
public sealed class Trait
{
    public enum TraitType
    {
        VAMPIRIC = 1, AWAKENING, WISE, ENERGETIC, REGENERATION, SECOND_CHANCE, SELFLESS, IMPOSTER, WEALTH, VENGEANCE, FRONTLINE_DEFENSE, FIRST_TO_DRAW,
        THIRD_TIMES_A_CHARM, FULLY_AMPED, PLAYFUL, BUTCHER, JACKPOT, EXPLOIT, POLISHED, QUICK_BLOCK, HYPER, DANGER_SENSE, GUARDED, SHIELD, PROVOKED, BLEED,
        BROKEN_SHIELD, RESIST,
    }

    public enum TraitTextType { BLUE, PURPLE, GREEN, ORANGE, LIGHTGREEN, RED }

    /// <param name="About">What it does, in a sentence. Empty if no fighter has it.</param>
    public readonly record struct TraitText(string traitName, TraitTextType textType, string About);

    public int ability_id;
    public TraitType traitType;
    public string ability_name = "";
    public string ability_description = "";
    public string image_url = "";

    public void Init() => traitType = (TraitType)ability_id;
}
