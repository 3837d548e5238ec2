using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>A thing that a fighter could put on.</summary>
/// <param name="Fighter">With all that it puts on before this.</param>
/// <param name="Gain">How much stronger it makes the fighter. 0 for what is only used in battle.</param>
sealed record GearUse(Fighter Fighter, int Slot, Item Item, float Gain);
