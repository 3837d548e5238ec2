using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle.View;

public enum Pose { Idle, Walk, AtkLight, AtkMid, AtkHard, Taunt, Damaged, OneFrameIdle }

/// <summary>Shows a fighter on the screen. The rules never read anything from it.</summary>
public interface IFighterLook
{
    static IFighterLook None { get; } = new Unseen();

    /// <param name="delay">Seconds until the pose starts.</param>
    void SetAnimation(Pose pose, float delay = 0);
    /// <summary>HP, spirit or buffs have changed.</summary>
    void Refresh();
    void ShowHit(Hit hit);
    void ShowLoss(int amount, LossKind kind);
    void ShowHeal(int amount);
    void ShowBuff(Buff.BuffType type);
    /// <summary>The fighter has resisted a debuff, a push or a pull.</summary>
    void ShowResistance(Buff.BuffType type);
    /// <param name="resisted">The debuff that the trait has kept off.</param>
    void ShowTrait(Trait.TraitType trait, Buff.BuffType? resisted = null);
    /// <summary>Shows a short text that belongs to no buff or number.</summary>
    void ShowNote(string text);
    /// <summary>The fighter is stunned and loses its turn.</summary>
    void ShowLostTurn();
    void ShowSkill(SkillCore.Skill skill, bool received);
    /// <summary>Shows the effect of an ultimate on its user, before it sets out.</summary>
    void GatherForce(SkillCore.Skill skill);
    void ShowCounter(bool striking);
    void Speak(string text);
    void ChangeBody(string monsterId);
    void EnterRage();
    void LeaveRage();
    /// <summary>The fighter hasn't used its full spirit in time and loses all of it.</summary>
    void ShowBurnOut();
    /// <summary>The fighter joins a running battle, summoned or revived.</summary>
    void Appear();
    void Dying();
    /// <summary>The fighter has left the battle.</summary>
    void Remove();

    /// <summary>A hit as its target shows it, after the delay. Damage below 1 is a miss.</summary>
    readonly record struct Hit(int Damage, bool Critical, bool Deadly, bool Last, Buff.BuffType? Combo, string ElementEffect, float Delay);

    /// <summary><see cref="Other"/> losses are already explained by something else on the screen.</summary>
    enum LossKind { Poison, Bleed, Counter, OpenedWound, Other }

    sealed class Unseen : IFighterLook
    {
        public void SetAnimation(Pose pose, float delay) { }
        public void Refresh() { }
        public void ShowHit(Hit hit) { }
        public void ShowLoss(int amount, LossKind kind) { }
        public void ShowHeal(int amount) { }
        public void ShowBuff(Buff.BuffType type) { }
        public void ShowResistance(Buff.BuffType type) { }
        public void ShowTrait(Trait.TraitType trait, Buff.BuffType? resisted) { }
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
