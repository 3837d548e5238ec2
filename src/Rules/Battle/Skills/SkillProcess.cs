using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

/// <summary>What a skill does. Each fighter's copy of a skill has its own; nothing else is remembered here.</summary>
public abstract partial class SkillProcess
{
    public enum DamageChangeType { NONE, SAME_CLASS, DEBUFF_STACK }

    /// <summary>The acting fighter's own numbers.</summary>
    public SkillCore.Skill skill = null!;

    // How it sounds and looks
    public virtual string sfxPath => "";
    public virtual bool isHiddenFighter => false;
    public virtual bool isSuperMoveIdleStaging => false;
    public virtual int hitCount => 1;
    public virtual float damageDelay => 0;
    public virtual float fxDuration => 1;
    public virtual BgVfxType bgVfxType => BgVfxType.None;

    // Rules of its own
    /// <summary>Gets the show of an ultimate.</summary>
    public virtual bool isSuperMove => false;
    public virtual bool isTeamCombo => false;
    public virtual bool isUsableOnDisarmed => true;
    /// <summary>Uses that a wave allows; -1 for any number.</summary>
    public virtual int limit => -1;
    public virtual string attackElement => "";
    public virtual (DamageChangeType Type, float Share)? damageChange => null;
    public virtual Buff.BuffType[] ignoreBuff => [];
    public virtual bool BreaksShields => false;
    /// <summary>What the user gains from each target that falls to the skill.</summary>
    public virtual Action<Character>? TargetDies => null;

    // The trained form
    public virtual float lv2MinDamage => skill.minDamage;
    public virtual float lv2MaxDamage => skill.maxDamage;
    public virtual string lv2Description => skill.description;
    public virtual string lv2PositionCanUseSkill => skill.positionCanUseSkill;
    public virtual string lv2PositionSkillTarget => skill.positionSkillTarget;
    public virtual SkillCore.SideName lv2UseOnSide => skill.useOnSide;

    public abstract void Process(Character SetFighter, List<Character> SetTargetList);
    public virtual void ProcessLv2(Character SetFighter, List<Character> SetTargetList) => Process(SetFighter, SetTargetList);

    /// <summary>An empty text, or why the skill can't be used on these targets.</summary>
    public virtual string IsUseable(Character SetFighter, List<Character> SetTargetList) => "";

    /// <summary>The effects a screen lists for a level.</summary>
    public virtual IReadOnlyList<Icon> Icons(int level) => [];

    public bool hasIgnoreBuff(Buff.BuffType buff) => ignoreBuff.Contains(buff);

    public bool HasBuff(Buff.BuffType buffType)
    {
        foreach (var icon in Icons(1))
            if (icon.Type == buffType) return true;
        return false;
    }

    /// <summary>Succeeds once in a hundred at 0, always from 99 on.</summary>
    protected static bool IsChance(Dice dice, int percent) => percent >= dice.Next(0, 100);
}

/// <summary>The moving background behind an ultimate or a combination.</summary>
public enum BgVfxType { None, UltimateGreen, UltimateBlue, UltimatePurple, UltimatePink, UltimateOrange, Combo, Lightning }
