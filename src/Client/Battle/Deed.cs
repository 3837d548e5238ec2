using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What somebody of the player's team has done in one action.</summary>
/// <param name="Damage">The sum over all who were hit.</param>
public sealed record Deed(Character Striker, string Skill, int Damage);
