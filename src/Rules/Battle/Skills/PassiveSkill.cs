namespace Dorvane.Rules.Battle;

/// <summary>An ability that acts by itself at certain events. Not in use yet: no fighter has one, and the battle never calls them. Two are already implemented.</summary>
public sealed class PassiveSkill
{
    public enum TriggerEvent { None, Permanent, FirstRound, BeginRound, BeginTurn, OnPoisonous, OnHealing, OnIncreaseFightingSpirit }

    const int Count = 38;

    public static IReadOnlyList<PassiveSkill> All { get; } = [.. Enumerable.Range(1, Count).Select(number => new PassiveSkill { ID = $"SKP_{number:D3}" })];

    public string ID { get; init; } = "";
    public string name = "", iconPath = "";
    public int magnitue1, magnitue2, magnitue3, magnitue4;

    /// <summary>Changes the fighter, or returns the number by which a value grows.</summary>
    public int ProcessPassive(Character SetFighter, TriggerEvent SetEvent)
    {
        if (ID == "SKP_001" && SetEvent == TriggerEvent.BeginRound) SetFighter.Speed += magnitue1;
        return ID == "SKP_029" && SetEvent == TriggerEvent.OnHealing ? magnitue1 : 0;
    }
}
