using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Records.Trait;

namespace Dorvane.Rules.Battle;

// Effects of a fighter's traits, by the event at which they act.
public sealed partial class Character
{
    /// <summary>Traits that help at the start of every first round, and by chance in later ones.</summary>
    static readonly (TraitType Trait, float Chance, Action<Character> Help)[] RoundHelps =
    [
        (TraitType.POLISHED, .05f, static self => self.IncreaseFS(20)),
        (TraitType.QUICK_BLOCK, .1f, static self => self.AddBuff(BuffType.Shield, 2, self.ID)),
        (TraitType.HYPER, .1f, static self => self.AddBuff(BuffType.AttackUp, 1, self.ID)),
        (TraitType.DANGER_SENSE, .1f, static self => self.AddBuff(BuffType.DodgeUp, 2, self.ID)),
    ];

    public List<TraitType> traits = [];

    Character? previosAttackTarget;
    /// <summary>Consecutive targets without a critical hit.</summary>
    int missedCriCount;

    public bool HasTrait(TraitType trait) => traits.Contains(trait);

    /// <summary>True if the trait acts now. Most traits are off in live battles, to keep them even. A chance of 1 draws nothing from the dice.</summary>
    bool Fires(TraitType trait, float chance = 1) => HasTrait(trait) && !Core.Kind.IsLive && (chance >= 1 || RandomChance(chance));

    bool RandomChance(float chance) => Dice.NextFloat() <= chance;

    void ShowTrait(TraitType trait, Buff.BuffType? resisted = null)
    {
        Core.sound.PlaySFX("UI_TRAIT");
        Look.ShowTrait(trait, resisted);
    }

    void HealByTrait(TraitType trait, int amount)
    {
        Heal(amount, 0, true);
        ShowTrait(trait);
    }

    // Rounds and waves

    internal void OnRoundStart(int round)
    {
        foreach (var (trait, chance, help) in RoundHelps)
            if (Fires(trait, round == 1 ? 1 : chance))
            {
                help(this);
                ShowTrait(trait);
            }
        if (round == 1 || !Fires(TraitType.REGENERATION)) return;
        // A fighter that leaves last stand by this heal gets a second one.
        if (lastStand && RandomChance(.25f)) HealByTrait(TraitType.REGENERATION, maxHP * 4 / 100);
        if (!lastStand) HealByTrait(TraitType.REGENERATION, maxHP * 4 / 100);
    }

    /// <summary>Added to the speed when the order of a round is drawn.</summary>
    internal int GetExtraSpeed(int round)
    {
        if (IsHasBuff(BuffType.Dazed) || !Fires(TraitType.FIRST_TO_DRAW, round == 1 ? 1 : .25f)) return 0;
        ShowTrait(TraitType.FIRST_TO_DRAW);
        return 1000;
    }

    /// <summary>May hurt a wave that has just arrived. Returns true if it did.</summary>
    internal bool OnNewWave(List<Character> enemies)
    {
        if (!HasTrait(TraitType.PLAYFUL) || !RandomChance(.5f)) return false;
        foreach (var enemy in enemies)
        {
            // This trait can't defeat an enemy.
            var damage = Math.Min(enemy.HP - 1, enemy.maxHP * 10 / 100);
            enemy.HP -= damage;
            enemy.Look.ShowLoss(damage, View.IFighterLook.LossKind.Other);
            enemy.Look.Refresh();
        }
        ShowTrait(TraitType.PLAYFUL);
        return true;
    }

    // Attacks

    /// <summary>Extra damage from the attacker's traits when an attack hits. Only one trait adds to it.</summary>
    internal int GetExtraDamageOnAttack(int damage, List<Character> targets)
    {
        if (HasTrait(TraitType.IMPOSTER))
        {
            if (!targets.TrueForAll(target => !target.IsMonster && target.characterType == characterType)) return 0;
            ShowTrait(TraitType.IMPOSTER);
            return damage * 10 / 100;
        }
        if (HasTrait(TraitType.FULLY_AMPED) && SP == 100) return damage * 10 / 100;

        var first = targets[0];
        if (!first.IsMonster && first.SP > 19 && Fires(TraitType.AWAKENING, .2f))
        {
            IncreaseFS(20);
            first.DecreaseFS(20);
            ShowTrait(TraitType.AWAKENING);
        }
        if (HasTrait(TraitType.ENERGETIC))
        {
            var again = previosAttackTarget == first;
            first.Look.ShowNote(again ? "2 HIT" : "1 HIT");
            if (again)
            {
                ShowTrait(TraitType.ENERGETIC);
                return damage * 15 / 100;
            }
        }
        previosAttackTarget = first;
        return 0;
    }

    /// <summary>Extra damage for finishing a team combination.</summary>
    internal int GetExtraDamageFromCombo(int damage)
    {
        if (!HasTrait(TraitType.EXPLOIT)) return 0;
        ShowTrait(TraitType.EXPLOIT);
        return damage * 10 / 100;
    }

    internal void OnCritHit(int damage)
    {
        missedCriCount = 0;
        if (Fires(TraitType.VAMPIRIC, .5f)) HealByTrait(TraitType.VAMPIRIC, damage / 2);
    }

    internal void OnMissCri()
    {
        if (++missedCriCount != 2 || !HasTrait(TraitType.THIRD_TIMES_A_CHARM)) return;
        isGuaranteeHit = true;
        AddBuff(BuffType.Crit, 1, ID);
        ShowTrait(TraitType.THIRD_TIMES_A_CHARM);
    }

    // Health and spirit

    /// <summary>The next time the fighter loses all its HP, it gets up with a quarter of them. That happens once in a battle.</summary>
    public bool GetsUpAgain => enterLastStand == 0 && Fires(TraitType.SECOND_CHANCE);

    void TakeSecondChance()
    {
        AddBuff(BuffType.Cure, BuffEvent.None, BuffEvent.Damaged, 1, ID);
        (lastStand, HP) = (false, Math.Max(1, maxHP * 25 / 100));
        ShowTrait(TraitType.SECOND_CHANCE);
    }

    int IncreaseSpirit(int points)
    {
        if (!Fires(TraitType.JACKPOT, .2f)) return points;
        Core.clock.After(this, 1.5f, () => ShowTrait(TraitType.JACKPOT));
        return points * 2;
    }

    void AmpFully()
    {
        if (SP != 100 || !HasTrait(TraitType.FULLY_AMPED) || IsHasBuff(BuffType.FullyAmped)) return;
        AddBuff(BuffType.FullyAmped, BuffEvent.None, BuffEvent.Custom, 1, ID);
        ShowTrait(TraitType.FULLY_AMPED);
    }

    // Places

    /// <summary>How much less damage the fighter takes for defending the front line, in per cent.</summary>
    int FrontLineProtection => positionInTeam == 0 && Fires(TraitType.FRONTLINE_DEFENSE) ? 25 : 0;

    /// <summary>Shows the trait of a front-line defender once it has arrived in front.</summary>
    internal void OnPositionChange(float after = 1)
    {
        if (!HasTrait(TraitType.FRONTLINE_DEFENSE)) return;
        if (positionInTeam != 0) RemoveBuff(BuffType.FrontLineDefense);
        else Core.clock.After(this, after, () =>
        {
            if (positionInTeam != 0 || IsHasBuff(BuffType.FrontLineDefense)) return;
            AddBuff(BuffType.FrontLineDefense, BuffEvent.None, BuffEvent.Custom, 1, ID);
            ShowTrait(TraitType.FRONTLINE_DEFENSE);
        });
    }

    // Death

    /// <summary>Heals the remaining team-mates, and triggers their vengeance.</summary>
    void OnDie()
    {
        if (HasTrait(TraitType.SELFLESS))
            Core.clock.After(this, .5f, () =>
            {
                ShowTrait(TraitType.SELFLESS);
                foreach (var mate in player.fighterList)
                    if (mate.IsStanding) mate.Heal(mate.maxHP / 5, 0, true);
            });
        foreach (var mate in player.fighterList)
            if (mate.IsStanding) mate.OnMateFalls(player.fighterList.Count);
    }

    /// <summary>The fewer fighters are left, the stronger the buffs. The fallen one still counts.</summary>
    void OnMateFalls(int count)
    {
        if (count > 4 || !Fires(TraitType.VENGEANCE)) return;
        AddBuff(BuffType.AttackUp, 3, ID);
        if (count <= 3) AddBuff(BuffType.AttackUpEx, 3, ID);
        if (count == 2) AddBuff(BuffType.Crit, 3, ID);
        Core.sound.PlaySFX("GAME_COMBOHIT");
        ShowTrait(TraitType.VENGEANCE);
    }

    void OnKillEnemy()
    {
        if (HasTrait(TraitType.BUTCHER)) HealByTrait(TraitType.BUTCHER, maxHP / 20);
    }
}
