namespace Dorvane.Rules.Battle;

/// <summary>One effect of a skill: the buff, its target, and its turns or amount.</summary>
public readonly record struct SkillBuff(Buff.BuffType Type, Buff.BuffTargetType Target, int Turns)
{
    /// <summary>The range of the amount, as noted in the skill editor. Battles don't use it.</summary>
    public (int Min, int Max) Range { get; init; }
}
