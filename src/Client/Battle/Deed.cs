using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What one of the player's fighters has done in one action.</summary>
/// <param name="Damage">The sum over all who were hit.</param>
public sealed record Deed(Character Striker, string Skill, int Damage);
