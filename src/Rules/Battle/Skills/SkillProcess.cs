namespace Dorvane.Rules.Battle;

/// <summary>What a skill does. Each fighter's copy of a skill has its own; nothing else is remembered here.</summary>
public abstract partial class SkillProcess
{
    public enum DamageChangeType { NONE, SAME_CLASS, DEBUFF_STACK }

    /// <summary>The acting fighter's own numbers.</summary>
    public SkillCore.Skill skill = null!;

    // Rules of its own; what most skills differ in are numbers and stands in the table.

    /// <summary>Gets the show of an ultimate.</summary>
    public virtual bool isSuperMove => false;
    public virtual bool isTeamCombo => false;
    public virtual bool isUsableOnDisarmed => true;
    public virtual (DamageChangeType Type, float Share)? damageChange => null;
    public virtual bool BreaksShields => false;
    /// <summary>Brings somebody into the team, which needs a free place for it.</summary>
    public virtual bool BringsFighter => false;
    /// <summary>Is used on those of the team who have fallen.</summary>
    public virtual bool IsForFallen => false;
    /// <summary>What the user gains from each target that falls to the skill.</summary>
    public virtual Action<Character>? TargetDies => null;

    /// <summary>Added to both ends of the damage.</summary>
    public virtual int GetExtraDamage(Character attacker) => 0;

    public abstract void Process(Character SetFighter, List<Character> SetTargetList);
    public virtual void ProcessLv2(Character SetFighter, List<Character> SetTargetList) => Process(SetFighter, SetTargetList);

    /// <summary>A target must carry one of these.</summary>
    public virtual IReadOnlyList<Buff.BuffType> Needs => [];

    /// <summary>An empty text, or why the skill can't be used on these targets.</summary>
    public virtual string IsUseable(Character SetFighter, List<Character> SetTargetList) => "";
}

/// <summary>The moving background behind an ultimate or a combination.</summary>
public enum BgVfxType { None, UltimateGreen, UltimateBlue, UltimatePurple, UltimatePink, UltimateOrange, Combo, Lightning }
