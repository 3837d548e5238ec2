namespace Dorvane.Rules.Records;

/// <summary>A skill card: a skill that a fighter carries besides those of its class.</summary>
public sealed class Card
{
    public enum CardType { NONE, ATTACK, BUFF, DEBUFF, HEAL, SPECIAL }

    /// <summary>The spirit for which one point stands, on cards as in the bar.</summary>
    public const int SpiritOfOnePoint = 20;

    public int card_id;
    public string card_name = "";
    public CardType card_type;
    public int card_sp_use;
    public string card_use_pos = "";
    public string card_target_pos = "";
    public int card_min_damage;
    public int card_max_damage;
    public int card_cri_chance;
    public int card_accuracy;
    public string card_element = "";
    public string description = "";
    public string script_id = "";
    public int useOnSide;
}
