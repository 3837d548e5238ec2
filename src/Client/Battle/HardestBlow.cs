using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>An action that has taken more HP than all others.</summary>
/// <param name="Damage">The sum over all who were hit.</param>
public sealed record HardestBlow(Character Striker, string Skill, int Damage);
