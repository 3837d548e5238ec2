namespace Dorvane.Rules.Battle;

/// <summary>The implementation of a skill. Each fighter's copy of a skill has its own, which holds no other state.</summary>
public abstract partial class SkillProcess
{
    public enum DamageChangeType { NONE, SAME_CLASS, DEBUFF_STACK }

    /// <summary>The fighter's own copy of the skill, with its numbers.</summary>
    public SkillCore.Skill skill = null!;

    // Special rules of single skills. Ordinary differences are numbers in the table.

    /// <summary>The skill is staged like an ultimate.</summary>
    public virtual bool isSuperMove => false;
    public virtual bool isTeamCombo => false;
    /// <summary>All who have marked the target strike, too.</summary>
    public virtual bool CallsMarkers => isTeamCombo;
    public virtual bool isUsableOnDisarmed => true;
    public virtual (DamageChangeType Type, float Share)? damageChange => null;
    public virtual bool BreaksShields => false;
    /// <summary>Adds a fighter to the team, which needs a free place.</summary>
    public virtual bool BringsFighter => false;
    /// <summary>Calls other enemies onto the field, as often as some of them have fallen.</summary>
    public virtual bool CallsOnAndOn => false;
    /// <summary>Calls other enemies onto the field, and none after them.</summary>
    public virtual bool CallsOnce => false;
    /// <summary>The skill is used on fallen team-mates.</summary>
    public virtual bool IsForFallen => false;
    /// <summary>The user and its target go on with the same HP, which helps the weaker one.</summary>
    public virtual bool SharesHealth => false;
    /// <summary>What the user gains for each target that the skill defeats.</summary>
    public virtual Action<Character>? TargetDies => null;

    /// <summary>What the skill brings its targets only at a higher level, besides the effects in its row.</summary>
    public virtual IReadOnlyList<SkillBuff> LateIcons => [];

    /// <summary>Added to the minimum and the maximum damage.</summary>
    public virtual int GetExtraDamage(Character attacker) => 0;

    /// <summary>What the minimum and the maximum damage grow by when the skill is used on this target.</summary>
    protected virtual int GetGrowth(Character target) => 0;

    public abstract void Process(Character SetFighter, List<Character> SetTargetList);
    public virtual void ProcessLv2(Character SetFighter, List<Character> SetTargetList) => Process(SetFighter, SetTargetList);

    /// <summary>What the target should hold for the skill to do all it can.</summary>
    public virtual IReadOnlyList<Buff.BuffType> Needs => [];

    /// <summary>How many HP the skill gives back to a fighter who has lost enough.</summary>
    public virtual int GetHeal(Character user, Character target) => 0;

    /// <summary>The skill heals by the attack of its target, not of its user.</summary>
    public virtual bool HealsByTargetsAttack => false;

    /// <summary>The skill heals only fighters in another state than this one is in now.</summary>
    public virtual bool WithholdsHeal(Character user, Character target) => false;

    /// <summary>How many HP the skill would give back to a fighter now.</summary>
    public int ForeseeHeal(Character user, Character target) => Math.Min(target.maxHP - target.HP, GetHeal(user, target));

    /// <summary>Why the skill can't be used on these targets; an empty text when it can.</summary>
    public virtual string IsUseable(Character SetFighter, List<Character> SetTargetList) => "";
}

/// <summary>The moving background behind an ultimate or a combination.</summary>
public enum BgVfxType { None, UltimateGreen, UltimateBlue, UltimatePurple, UltimatePink, UltimateOrange, Combo, Lightning }
