namespace Dorvane.Rules.Battle;

/// <summary>What a skill gives: which buff, to whom, and for how many turns or how much.</summary>
public readonly record struct SkillBuff(Buff.BuffType Type, Buff.BuffTargetType Target, int Turns)
{
    /// <summary>The least and the most of it, as an edited skill notes them. No battle reads that.</summary>
    public (int Min, int Max) Range { get; init; }
}
