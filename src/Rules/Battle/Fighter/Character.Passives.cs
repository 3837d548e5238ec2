/*
 * Keeps a fighter's list of passives, counts them down, pays out what they grant, and switches
 * panic and rage on. AddPassiveBuff fills the list, DecreasePassiveBuff thins it at turn and round
 * events, and GainFromPassives turns the entries of one type into healing or buffs. Rage is both a
 * flag and a passive: entering it sets both, and when the passive runs out at the start of a
 * round, spirit drops to 0 and the flag is cleared.
 */
using static Dorvane.Rules.Battle.PassiveBuff;

namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    public List<PassiveBuff> passiveBuffList = [];

    /// <summary>
    /// Target and base type aren't compared, so a passive that differs only in those counts as
    /// already held. A trigger held at 2 and added with 2 ends at 3; a repeated non-trigger keeps
    /// its old count.
    /// </summary>
    public void AddPassiveBuff(
        PassiveBuffType buffType, int numberExpire, int magnitue = 0, Buff.BuffType applyBuff = Buff.BuffType.None,
        Buff.BuffTargetType targetType = Buff.BuffTargetType.Self, Buff.BaseValueType baseType = Buff.BaseValueType.NONE)
    {
        var held = passiveBuffList.Find(passive => passive.buffType == buffType && passive.magnitue == magnitue && passive.applyBuff == applyBuff);
        if (held is null)
            passiveBuffList.Add(new() { buffType = buffType, number = numberExpire, magnitue = magnitue, applyBuff = applyBuff, targetType = targetType, baseType = baseType });
        // Only triggers add up; a resistance is either there or not.
        else if (held.IsTrigger) held.number = Math.Min(held.number + numberExpire, 3);
    }

    public void RemovePassiveBuff(PassiveBuffType buffType)
    {
        if (GetPassiveBuff(buffType) is { } passive) passiveBuffList.Remove(passive);
    }

    void DecreasePassiveBuff(Buff.BuffEvent SetType)
    {
        if (passiveBuffList.Count == 0) return;
        switch (SetType)
        {
            case Buff.BuffEvent.TurnSelfBegin:
                foreach (var passive in passiveBuffList) passive.number--;
                passiveBuffList.RemoveAll(static passive => passive.number <= 0);
                break;
            // The number of passes is taken before the loop, so removals don't shorten it. ResMove
            // at 2 drops to 1 if it is the only passive, but is gone at once if the fighter holds
            // another.
            case Buff.BuffEvent.TurnSelfEnd:
                // Both resistances count down once for every passive that the fighter holds.
                for (var count = passiveBuffList.Count; count > 0; count--)
                {
                    DecreaseSomePassiveBuff(PassiveBuffType.ResStun);
                    DecreaseSomePassiveBuff(PassiveBuffType.ResMove);
                }
                break;
            case Buff.BuffEvent.RoundBegin:
                // Loops over a copy, because expired passives leave the list on the way.
                foreach (var passive in passiveBuffList.ToArray())
                {
                    if (passive.IsTrigger || passive.buffType is PassiveBuffType.ResStun or PassiveBuffType.ResMove or PassiveBuffType.RemoveBuffWhenRoundStart) continue;
                    if (--passive.number > 0) continue;
                    passiveBuffList.Remove(passive);
                    if (passive.buffType != PassiveBuffType.Rage) continue;
                    SP = 0;
                    ExistRagingMode();
                    Look.ShowBurnOut();
                }
                break;
        }
    }

    /// <summary>
    /// Counts down just the first passive of the type; a second one with another magnitude waits
    /// until that one is gone.
    /// </summary>
    public void DecreaseSomePassiveBuff(PassiveBuffType type)
    {
        if (GetPassiveBuff(type) is { } passive && --passive.number <= 0) passiveBuffList.Remove(passive);
    }

    /// <summary>Gives what a passive grants: HP, a buff to the fighter, or a buff to <paramref name="target"/>.</summary>
    public void GainBuffFromPassiveBuff(PassiveBuff passiveBuff, Character? target = null, int _damage = 0)
    {
        // Healing goes to this fighter whatever the target type says. The magnitude is a
        // percentage of the base value, cut to a whole number: 10 on a base of 255 heals 25.
        if (passiveBuff.applyBuff == Buff.BuffType.Heal)
        {
            if (passiveBuff.magnitue > 0) Heal((int)(BaseValue(passiveBuff.baseType, _damage) / 100f * passiveBuff.magnitue), 0, true);
        }
        else if (passiveBuff.targetType == Buff.BuffTargetType.Self) AddBuff(passiveBuff.applyBuff, 1, ID);
        else if (passiveBuff.targetType == Buff.BuffTargetType.Enemy) target?.AddBuff(passiveBuff.applyBuff, 1, ID);
    }

    /// <summary>Gives what all passives of a type grant.</summary>
    public void GainFromPassives(PassiveBuffType type, Character? target = null, int damage = 0)
    {
        if (!HasPassiveBuff(type)) return;
        // The copy keeps the loop valid if a grant changes the list.
        foreach (var passive in passiveBuffList.ToArray())
            if (passive.buffType == type) GainBuffFromPassiveBuff(passive, target, damage);
    }

    int BaseValue(Buff.BaseValueType type, int damage) => type switch
    {
        Buff.BaseValueType.DAMAGE => damage,
        Buff.BaseValueType.CURRENT_HP => HP,
        Buff.BaseValueType.MAX_HP => maxHP,
        _ => 0,
    };

    public PassiveBuff? GetPassiveBuff(PassiveBuffType SetBuffType)
    {
        foreach (var passive in passiveBuffList)
            if (passive.buffType == SetBuffType) return passive;
        return null;
    }

    public bool HasPassiveBuff(PassiveBuffType SetBuffType) => GetPassiveBuff(SetBuffType) is not null;

    /// <summary>The fighter loses most of its HP, and every turn until it gains spirit again.</summary>
    public void EnterPanic()
    {
        if (isPanic) return;
        isPanic = true;
        // Whole-number division rounds the loss down: 101 HP lose 80, and 1 HP loses none.
        DamagedWithOutAttack(HP * 4 / 5);
        Core.sound.PlaySFX(Core.Decoration.Next(0, 2) == 0 ? "GAME_DAMNTHATWASOP" : "GAME_LOOKSLIKEUNEEDAMEDIC");
        Core.sound.PlaySFX("GAME_EPDROP1");
    }

    public void EnterRagingMode()
    {
        if (isRaging) return;
        isRaging = true;
        Core.fighterEnterRageMode++;
        AddPassiveBuff(PassiveBuffType.Rage, 3, 20);
        AmpFully();
        Core.sound.PlaySFX("GAME_COMBOHIT");
        Look.EnterRage();
    }

    /// <summary>
    /// Does nothing outside rage, so expiry, an ultimate and the way home can each call it.
    /// </summary>
    public void ExistRagingMode()
    {
        if (!isRaging) return;
        isRaging = false;
        Look.LeaveRage();
    }
}
