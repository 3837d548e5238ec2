using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

/// <summary>One use of a skill: who uses it, on whom, and what its opening returned.</summary>
public sealed class SkillUse(SkillProcess process, Character caster, List<Character> targets)
{
    public SkillProcess Process { get; } = process;
    public Character Caster { get; } = caster;

    /// <summary>A copy, because moves reorder the teams while the steps run.</summary>
    public List<Character> Targets { get; } = [.. targets];

    public SkillCore.Skill Record => Process.skill;
    public PlayCore Core => Caster.Core;
    public Dice Dice => Caster.Core.dice;

    public int Result { get; set; } = SkillProcess.NoDamage;
    public bool Missed => Result == SkillProcess.Miss;
    public bool Ended { get; set; }

    public void Run(Step[] steps)
    {
        foreach (var step in steps)
            if (!Ended) step(this);
    }
}

public delegate void Step(SkillUse use);

/// <summary>A step that affects one fighter: the user or a target.</summary>
public delegate void FighterStep(SkillUse use, Character fighter);

/// <summary>A fixed number, or one that is read from the skill when it is needed.</summary>
public readonly record struct Count(Func<SkillCore.Skill, int> Of)
{
    public static implicit operator Count(int literal) => new(_ => literal);
    public static Count operator +(Count count, int more) => new(record => count.Of(record) + more);
    public static Count operator -(Count count, int less) => new(record => count.Of(record) - less);
}
