namespace Dorvane.Rules.Battle;

/// <summary>One effect of a skill: the buff, its target, and its turns or amount.</summary>
public readonly record struct SkillBuff(Buff.BuffType Type, Buff.BuffTargetType Target, int Turns)
{
    /// <summary>It protects its holder from damage.</summary>
    public bool IsShield => Type is Buff.BuffType.Shield or Buff.BuffType.ShieldEx or Buff.BuffType.Barrier;

    /// <summary>The range of the amount, as noted in the skill editor. Battles don't use it.</summary>
    public (int Min, int Max) Range { get; init; }
}
