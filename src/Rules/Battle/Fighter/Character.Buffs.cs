using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    public List<Buff> buffList = [];

    /// <summary>The buffs that have an effect now. A guard's protection has none while the guard is fallen.</summary>
    public IEnumerable<Buff> WorkingBuffs => buffList.Where(buff => buff.buffType != BuffType.Guarded || PlayCore.FindGuard(this, buff) is not null);

    /// <summary>Adds a buff with the default events of its type. Does nothing while a guard takes the hit for this fighter.</summary>
    public void AddBuff(BuffType SetBuffType, int SetNumberExpire, string SetFromCharacterID)
    {
        var kind = BuffKind.Of(SetBuffType);
        if (!isGuarded && kind.Update is { } update) AddBuff(SetBuffType, update, kind.Expire, SetNumberExpire, SetFromCharacterID);
    }

    public void AddBuff(BuffType SetBuffType, BuffEvent SetBuffUpdateEvent, BuffEvent SetBuffExpireType, int SetNumberExpire, string SetFromCharacterID)
    {
        if (SetBuffType is BuffType.ExecuteCombo or BuffType.ExecuteWeakCombo or BuffType.ExecuteLockCombo or BuffType.ExecuteStunCombo) return;
        Core.log?.SaveLogFighter(ID, SetBuffType.ToString());
        var kind = BuffKind.Of(SetBuffType);
        if (kind.IsDebuff && Resists(SetBuffType) || SetBuffType == BuffType.Stunned && ResistsStun()) return;
        if (SpoilsAim(SetBuffType) && CanLoseAim) LoseAim();
        if (FindBuff(SetBuffType) is { } held)
        {
            held.fromCharacterID = SetFromCharacterID;
            held.number = Math.Min(held.number + SetNumberExpire, kind.Cap);
            if (SetBuffType == BuffType.Dazed && held.number == 3)
            {
                // The third daze becomes a stun.
                RemoveBuff(BuffType.Dazed);
                if (!isGuarded) AddBuff(BuffType.Stunned, BuffEvent.None, BuffEvent.TurnSelfEnd, 1, SetFromCharacterID);
                return;
            }
            if (SetBuffType == BuffType.Stunned) held.number = 1;
        }
        else
        {
            buffList.Add(new()
            {
                buffType = SetBuffType,
                buffUpdateEvent = SetBuffUpdateEvent,
                buffExpireEvent = SetBuffExpireType,
                number = SetNumberExpire,
                fromCharacterID = SetFromCharacterID,
            });
        }
        Core.log?.SaveLogFighter(ID, $"{SetBuffType} for {SetNumberExpire}");
        if (kind.Kind != BuffKind.Class.Trait) Look.ShowBuff(SetBuffType);
        if (SetBuffType == BuffType.Stunned) AddPassiveBuff(PassiveBuff.PassiveBuffType.ResStun, 2, 50);
        UpdateBuff(BuffEvent.None);
        Look.Refresh();
    }

    /// <summary>Draws from the dice only as often as needed.</summary>
    bool Resists(BuffType type)
    {
        if (IsHasBuff(BuffType.ResUp) && Dice.Next(1, 101) <= BuffKind.Of(BuffType.ResUp).Magnitude || IsHasBuff(BuffType.Relentless))
        {
            Look.ShowResistance(type);
            return true;
        }
        if (resDebuf <= 0 || resDebuf < Dice.Next(1, 101)) return false;
        ShowTrait(Trait.TraitType.RESIST, type);
        return true;
    }

    /// <summary>The chance that a buff from an enemy would change something for this fighter now, in per cent: it may be resisted, there may be nothing to take away, or no enemy who could use a mark.</summary>
    /// <param name="gained">A buff that the fighter would get before.</param>
    public int ForeseeBuff(BuffType type, BuffType? gained = null)
    {
        switch (type)
        {
            case BuffType.Purge: return CanLoseAim || buffList.Exists(static buff => BuffKind.Of(buff.buffType).IsPositive) ? 100 : 0;
            case BuffType.FightingSpiritDown: return CanLoseAim || SP > 0 ? 100 : 0;
            case BuffType.SetCombo: return CanLoseAim || Enemies.Exists(static enemy => enemy.skillList.Concat(enemy.cardSkillList).Any(static skill => skill.skillProcess.CallsMarkers)) ? 100 : 0;
        }
        if (!BuffKind.Of(type).IsDebuff) return 100;
        var chance = Holds(BuffType.Relentless) || Holds(BuffType.Cure) ? 0 : (Holds(BuffType.ResUp) ? 1 - BuffKind.Of(BuffType.ResUp).Share : 1) * (100 - Math.Clamp(resDebuf, 0, 100));
        if (type == BuffType.Stunned) chance *= IsSparedStun || HasPassiveBuff(PassiveBuff.PassiveBuffType.ResStun) ? 0 : 1 - Math.Clamp(resStun, 0, 100) / 100f;
        return (int)MathF.Round(chance);

        bool Holds(BuffType other) => gained == other || IsHasBuff(other);
    }

    bool ResistsStun()
    {
        // Shows no resistance: the blow just hasn't stunned, as often.
        if (IsSparedStun) return true;
        var passive = HasPassiveBuff(PassiveBuff.PassiveBuffType.ResStun);
        if (!passive && resStun <= 0) return false;
        var draw = Dice.Next(1, 101);
        if (!passive && resStun < draw) return false;
        DecreaseSomePassiveBuff(PassiveBuff.PassiveBuffType.ResStun);
        Look.ShowResistance(BuffType.Stunned);
        return true;
    }

    /// <summary>Replaces a buff by its stronger form, if the fighter holds it.</summary>
    public void UpgradeBuff(BuffType buffType, int SetNumberExpire, string SetFromCharacterID)
    {
        if (!IsHasBuff(buffType)) return;
        BuffType? stronger = buffType switch
        {
            BuffType.AttackUp => BuffType.AttackUpEx,
            BuffType.Shield => BuffType.ShieldEx,
            BuffType.DodgeUp => BuffType.DodgeUpEx,
            _ => null,
        };
        if (stronger is { } better) AddBuff(better, SetNumberExpire, SetFromCharacterID);
        RemoveBuff(buffType);
    }

    /// <summary>Applies the buffs that act at this event.</summary>
    public void UpdateBuff(BuffEvent SetType)
    {
        if (buffList.Count > 0)
        {
            var cured = false;
            // Iterates over a copy, because buffs can add and remove others.
            foreach (var buff in buffList.ToArray())
            {
                if (buff.buffUpdateEvent != SetType && buff.buffUpdateEvent != BuffEvent.Instant || !buffList.Contains(buff)) continue;
                switch (buff.buffType)
                {
                    case BuffType.SpeedUp: Speed += 60; break;
                    case BuffType.Dazed: Speed = BuffKind.Of(BuffType.Dazed).Magnitude; break;
                    case BuffType.Cure: cured = true; break;
                    case BuffType.Poisoned:
                        Suffer(GetLoss(buff), IFighterLook.LossKind.Poison);
                        break;
                    case BuffType.Bled:
                        Suffer(GetLoss(buff), IFighterLook.LossKind.Bleed);
                        break;
                    case BuffType.BloodRite when !lastStand:
                        Suffer((int)(maxHP * BuffKind.Of(BuffType.BloodRite).Share) * Math.Abs(positionInTeam_before - positionInTeam), IFighterLook.LossKind.Bleed);
                        break;
                }
            }
            if (SetType == BuffEvent.RoundBegin)
                foreach (var passive in passiveBuffList)
                    if (passive.buffType == PassiveBuff.PassiveBuffType.RemoveBuffWhenRoundStart) RemoveBuff(passive.applyBuff);
            if (cured) ClearAllDeBuff();
        }
        DecreasePassiveBuff(SetType);
    }

    /// <summary>How many HP poison or a bleeding wound takes each round. 0 for all other effects.</summary>
    public int GetLoss(Buff buff) => buff.buffType switch
    {
        BuffType.Poisoned => Math.Max(1, (int)(maxHP * (buff.number switch { 2 => .07f, 3 => .12f, 4 => .15f, >= 5 => .2f, _ => .03f }))),
        BuffType.Bled => Math.Max(1, (int)(maxHP * BuffKind.Of(BuffType.Bled).Share)),
        _ => 0,
    };

    /// <summary>Takes HP without an attack, and shows it.</summary>
    internal void Suffer(int damage, IFighterLook.LossKind kind)
    {
        // A fighter without HP would get up again, into last stand.
        if (HP < 1) return;
        DamagedWithOutAttack(damage);
        Look.ShowLoss(damage, kind);
    }

    /// <summary>Counts down the buffs that expire at this event, and removes those that have run out.</summary>
    public void DecreaseNumberOfExpireBuff(BuffEvent SetType, int damage = 0)
    {
        if (buffList.Count == 0) return;
        CountDown(SetType, damage);
        UpdateExpireBuff();
    }

    /// <summary>Counts down the buffs that expire at this event. They stay until <see cref="UpdateExpireBuff"/>.</summary>
    internal void CountDown(BuffEvent SetType, int damage = 0)
    {
        foreach (var buff in buffList)
        {
            if (buff.buffExpireEvent != SetType)
            {
                if (SetType == BuffEvent.RoundBegin && buff.buffExpireEvent == BuffEvent.Move) buff.number--;
                continue;
            }
            var spared = buff.buffType switch
            {
                // The stronger form is used up first.
                BuffType.Shield => damage < 1 || IsHasBuff(BuffType.ShieldEx),
                BuffType.AttackUp => IsHasBuff(BuffType.AttackUpEx),
                BuffType.DodgeUp => IsHasBuff(BuffType.DodgeUpEx),
                BuffType.ShieldEx or BuffType.Weakened => damage < 1,
                BuffType.Guarded => !isGuarded,
                _ => false,
            };
            if (!spared) buff.number--;
        }
    }

    public void UpdateExpireBuff()
    {
        for (var i = 0; i < buffList.Count; i++)
        {
            var buff = buffList[i];
            if (buff.number >= 1 && buff.buffExpireEvent is not (BuffEvent.None or BuffEvent.Instant)) continue;
            buffList.RemoveAt(i--);
            if (buff.buffType == BuffType.Bomb) Suffer(50, IFighterLook.LossKind.Other);
        }
    }

    public void RemoveBuff(BuffType SetBuffType)
    {
        if (buffList.RemoveAll(buff => buff.buffType == SetBuffType) > 0) Look.Refresh();
    }

    public void ClearAllDeBuff()
    {
        if (buffList.RemoveAll(static buff => BuffKind.Of(buff.buffType).IsDebuff) > 0) Look.Refresh();
    }

    public void ClearAllBuff()
    {
        if (CanLoseAim) LoseAim();
        if (buffList.RemoveAll(static buff => BuffKind.Of(buff.buffType).IsPositive) > 0) Look.Refresh();
    }

    public void ClearAllBuffAndDeBuff()
    {
        buffList.Clear();
        Look.Refresh();
    }

    /// <summary>Takes one off a buff, which goes when none is left. All others stay, because a blow may still need those that it uses up.</summary>
    public void DecreaseNumberOfBuff(BuffType buffType)
    {
        if (FindBuff(buffType) is { } buff && --buff.number < 1) buffList.Remove(buff);
    }

    /// <summary>Removes a random buff for <see cref="BuffType.Buff"/>, otherwise a random debuff.</summary>
    public void RandomRemoveBuff(BuffType buffType)
    {
        if (SelectBuffByType(buffType == BuffType.Buff) is { Count: > 0 } choice) RemoveBuff(Dice.Pick(choice).buffType);
    }

    /// <summary>A fighter with a blood rite loses HP for each place it has moved.</summary>
    public void CheckBloodRite()
    {
        if (IsHasBuff(BuffType.BloodRite)) UpdateBuff(BuffEvent.Move);
    }

    Buff? FindBuff(BuffType type)
    {
        foreach (var buff in buffList)
            if (buff.buffType == type) return buff;
        return null;
    }

    public bool IsHasBuff(BuffType SetBuffType) => FindBuff(SetBuffType) is not null;
    public int GetBuffCount(BuffType buffType) => FindBuff(buffType)?.number ?? 0;
    public List<Buff> SelectBuffByType(bool isBuff = true) =>
        buffList.FindAll(buff => BuffKind.Of(buff.buffType) is var kind && (isBuff ? kind.IsPositive : kind.IsDebuff));
    public bool HasBuff() => buffList.Exists(static buff => BuffKind.Of(buff.buffType).IsPositive);
    public bool IsLock() => IsHasBuff(BuffType.Locked) || IsHasBuff(BuffType.HoldFast);

    /// <summary>True if a fighter other than <paramref name="id"/> has marked this one, so that an attack becomes a team combination. A stun alone never does that.</summary>
    public bool hasCombo(string id)
    {
        foreach (var buff in buffList)
            if (buff.buffType is BuffType.Dazed or BuffType.Weakened or BuffType.Locked or BuffType.SetCombo && buff.fromCharacterID != id) return true;
        return false;
    }
}
