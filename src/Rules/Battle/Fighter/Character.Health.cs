using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    /// <summary>The fighter fell without an attack, so no opponent gets the credit.</summary>
    bool _fellByItself;

    /// <summary>Restores HP: a percentage of the maximum, points that grow with <paramref name="healerSp"/>, or exact points for a direct heal. Does nothing for a fighter who is already falling.</summary>
    public void Heal(int Set, int healerSp = 0, bool directHeal = false)
    {
        if (moveState is MoveState.Dying or MoveState.Death) return;
        Core.GetTally(side).Quests.heal_amount++;
        var points = directHeal ? Set : healerSp < 1 ? (int)(maxHP * Set * .01f) : (int)(Set * (healerSp / 100f / 3 + 1));
        var amount = GetHeal(points, Core.GetNowTurnFighter());

        var before = HP;
        HP = Math.Clamp(HP + amount, 0, maxHP);
        if (HP > before) _isHelped = true;
        if (lastStand && HP > 1)
        {
            // Leaving last stand costs 1 HP.
            lastStand = false;
            HP--;
            Core.saveFighterFromLastStand = true;
        }
        Core.log?.SaveLogFighter(ID, $"healed by {amount}, {HP} HP left");
        Look.ShowHeal(amount);
        if (IsHasBuff(Buff.BuffType.Bled))
        {
            DecreaseNumberOfBuff(Buff.BuffType.Bled);
            ShowTrait(Trait.TraitType.BLEED);
            Look.ShowLoss(amount, IFighterLook.LossKind.OpenedWound);
        }
        Look.Refresh();
    }

    /// <summary>How many HP so many points give back, if the fighter has lost enough. The healer's items add to them, and half is lost to a bleeding wound.</summary>
    /// <param name="isCured">The wound will be gone by then.</param>
    public int GetHeal(int points, Character? healer, bool isCured = false) => (points + (int)MathF.Round((healer?.extraHeal ?? 0) * points)) / (IsHasBuff(Buff.BuffType.Bled) && !isCured ? 2 : 1);

    public void HealWithDelay(int Set, int healerSp, bool directHeal, float delay) =>
        Core.clock.After(this, delay, () => Heal(Set, healerSp, directHeal));

    /// <summary>Adds fighting spirit in points. Every call ends panic, even one with 0 points.</summary>
    public void IncreaseFS(int Set)
    {
        isPanic = false;
        SP = Math.Clamp(SP + IncreaseSpirit(Set), 0, maxSP);
        OnSPChange();
    }

    /// <summary>Spends fighting spirit, in per cent of the maximum.</summary>
    public void DecreaseFS(int Set)
    {
        SP = Math.Clamp(SP - (int)(Set * maxSP / 100f), 0, maxSP);
        OnSPChange();
    }

    void OnSPChange()
    {
        if (SP != 100)
        {
            RemovePassiveBuff(PassiveBuff.PassiveBuffType.Rage);
            if (IsHasBuff(Buff.BuffType.FullyAmped)) RemoveBuff(Buff.BuffType.FullyAmped);
        }
        Look.Refresh();
    }

    /// <summary>Damage without an attack, such as poison or a counter. A fighter that isn't in last stand enters it instead of falling.</summary>
    public void DamagedWithOutAttack(int Set)
    {
        if (Set > 0) HP -= Set;
        if (HP < 1)
        {
            if (lastStand)
            {
                HP = 0;
                _fellByItself = true;
                if (moveState == MoveState.None) Die();
            }
            else
            {
                EnterLastStand();
            }
        }
        HP = Math.Min(HP, maxHP);
        Core.log?.SaveLogFighter(ID, $"loses {Set} without a blow, {HP} HP left");
        Look.Refresh();
    }

    /// <summary>Defeats the fighter despite any protection. It falls once it is back in its place.</summary>
    public void KillImmediately()
    {
        HP = 0;
        Look.Refresh();
    }

    void EnterLastStand()
    {
        lastStand = true;
        HP = 1;
        var getsUp = GetsUpAgain;
        enterLastStand++;
        if (getsUp) TakeSecondChance();
        else if (hasLastStand) Core.GetTally(side).Result.hasFighterLastStand = true;
    }

    public int GetHpPercent() => HP * 100 / maxHP;

    /// <summary>The fighter falls. It leaves the field a moment later, once all others stand still.</summary>
    public void Die()
    {
        if (moveState is MoveState.Dying or MoveState.Death) return;
        HP = 0;
        if (!_fellByItself && Core.skillUser is { player.IsLedByPerson: true } killer && killer.side != side) killer.OnKillEnemy();
        if (Core.skillUsed is { skillProcess.TargetDies: { } reward } && Core.skillUser is { } user && user != this && user.player.fighterList.Contains(user))
            reward(user);
        Core.log?.SaveLogFighter(ID, "falls");
        Enter(MoveState.Dying, 1);
        OnDie();
        Look.SetAnimation(Pose.Damaged);
        Look.Dying();
        CountKill();
    }

    /// <summary>Records which element defeated a boss, for the quests.</summary>
    void CountKill()
    {
        if (IsMonster && hasLastStand && Core.Kind.IsStage && Core.skillUser is { } killer && killer.side != side)
        {
            var bosses = Core.GetTally(killer.side).Quests.defeat_boss;
            if (!bosses.TryGetValue(monsterID, out var elements)) bosses.Add(monsterID, elements = []);
            elements.Add(killer.characterElement);
        }
    }

    /// <summary>Removes the fallen fighter. Waits another half second if others are still moving.</summary>
    void Death()
    {
        if (!Core.IsAllFighterIdleStateExceptDying())
        {
            timeMoveState = .5f;
            return;
        }
        if (!Core.firstKill) Core.sound.PlaySFX("GAME_FIRSTBLOOD");
        Core.firstKill = true;
        if (side != Core.view.Side && ++Core.enemyDieCount == 3) Core.sound.PlaySFX("GAME_UNSTOPPABLE");
        Core.fighterAttackQueueList.RemoveAll(entry => entry == this);
        if (!isDummy) player.fighterDeadList.Add(this);
        player.fighterList.Remove(this);
        player.ReAssignPositionInTeam();
        Core.log?.SaveLogFighter(ID, moveState.ToString());
        Core.clock.Stop(this);
        Look.Remove();
        Core.OnFighterDie(this);
    }
}
