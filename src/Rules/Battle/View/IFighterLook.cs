using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle.View;

/// <summary>The poses that a fighter can take.</summary>
public enum Pose { Idle, Walk, AtkLight, AtkMid, AtkHard, Taunt, Damaged, OneFrameIdle }

/// <summary>How a fighter shows what has happened to it. The rules never ask it anything.</summary>
public interface IFighterLook
{
    static IFighterLook None { get; } = new Unseen();

    /// <param name="pose">What it does.</param>
    /// <param name="delay">Seconds until it does so.</param>
    void SetAnimation(Pose pose, float delay = 0);
    /// <summary>HP, spirit or buffs have changed.</summary>
    void Refresh();
    void ShowHit(Hit hit);
    void ShowLoss(int amount, LossKind kind);
    void ShowHeal(int amount);
    void ShowBuff(Buff.BuffType type);
    void ShowTrait(Trait.TraitType trait);
    /// <summary>A few words over the fighter that belong to no buff and no number.</summary>
    void ShowNote(string text);
    /// <summary>It is stunned, and its turn goes by.</summary>
    void ShowLostTurn();
    void ShowSkill(SkillCore.Skill skill, bool received);
    /// <summary>Shows what a great attack looks like on its user, who has not set out yet.</summary>
    void GatherForce(SkillCore.Skill skill);
    void ShowCounter(bool striking);
    void Speak(string text);
    void ChangeBody(string monsterId);
    void EnterRage();
    void LeaveRage();
    /// <summary>Nobody has used its full spirit in time, and all of it is gone.</summary>
    void ShowBurnOut();
    /// <summary>Steps into the middle of a battle, called or revived.</summary>
    void Appear();
    void Dying();
    /// <summary>The fighter has left the battle.</summary>
    void Remove();

    /// <summary>An attack as its victim shows it, when it lands after the delay. Damage below 1 is a miss.</summary>
    readonly record struct Hit(int Damage, bool Critical, bool Deadly, bool Last, Buff.BuffType? Combo, string ElementEffect, float Delay);

    /// <summary>Of <see cref="Other"/> losses something else has told already where they come from.</summary>
    enum LossKind { Poison, Bleed, Counter, OpenedWound, Other }

    sealed class Unseen : IFighterLook
    {
        public void SetAnimation(Pose pose, float delay) { }
        public void Refresh() { }
        public void ShowHit(Hit hit) { }
        public void ShowLoss(int amount, LossKind kind) { }
        public void ShowHeal(int amount) { }
        public void ShowBuff(Buff.BuffType type) { }
        public void ShowTrait(Trait.TraitType trait) { }
        public void ShowNote(string text) { }
        public void ShowLostTurn() { }
        public void ShowSkill(SkillCore.Skill skill, bool received) { }
        public void GatherForce(SkillCore.Skill skill) { }
        public void ShowCounter(bool striking) { }
        public void Speak(string text) { }
        public void ChangeBody(string monsterId) { }
        public void EnterRage() { }
        public void LeaveRage() { }
        public void ShowBurnOut() { }
        public void Appear() { }
        public void Dying() { }
        public void Remove() { }
    }
}
