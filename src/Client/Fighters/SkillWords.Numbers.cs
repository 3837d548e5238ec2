using Dorvane.Rules.Battle;

namespace Dorvane.Client.Fighters;

// What a skill does in numbers, for this fighter and at this moment of a battle.
public static partial class SkillWords
{
    /// <summary>Explains the numbers of a skill.</summary>
    public const string Legend = "DMG: damage. ACC: chance to hit. CRI: chance of a critical hit, with 1.3 times the damage. FS or SP: spirit. "
        + "Limit: uses in this wave, and how many you get. "
        + "With an enemy in sight: the damage it takes, after element, shields, defense and weaknesses. "
        + "ALL: the total for everyone it reaches.";

    /// <summary>Damage, accuracy and critical chance, or what a skill without damage is for. Values changed by the fighter, an item or the battle are coloured.</summary>
    /// <param name="skill">The fighter's own copy, with bonuses from items.</param>
    public static string Numbers(SkillCore.Skill skill, Character fighter)
    {
        var bare = WithoutItems(skill, fighter);
        if (!bare.DealsDamage) return SayChange(skill, fighter) ?? SayWhatFor(skill, fighter, most: 3);
        var gain = skill.minDamage + skill.maxDamage - bare.minDamage - bare.maxDamage;
        return $"DMG {Mark(Damage(skill, fighter), gain)}   {string.Join("   ", Chances(skill, fighter))}";
    }

    /// <summary>"ACC 90" and "CRI 15%": the chances of an attack, against the target if there is one. Nothing for a skill without damage.</summary>
    public static IEnumerable<string> Chances(SkillCore.Skill skill, Character fighter, Character? target = null)
    {
        var bare = WithoutItems(skill, fighter);
        if (!bare.DealsDamage) yield break;
        var (accuracy, critical) = (skill.skillProcess.ForeseeAccuracy(fighter), GetCritical(skill, fighter));
        yield return $"ACC {LowerChance(skill, fighter, target, accuracy) ?? Mark(accuracy, accuracy - bare.accuracy)}";
        if (critical > 0) yield return $"CRI {Mark(critical + "%", critical - bare.criticalChance)}";
    }

    /// <summary>"Shakes off debuffs": what an enemy's skill without damage changes. Null for all other skills.</summary>
    static string? SayChange(SkillCore.Skill skill, Character fighter)
    {
        if (skill.Change.Length == 0) return null;
        var change = string.Format(null, skill.Change, skill.skillProcess.GetHeal(fighter, fighter), SkillCore.Skill.ToFront, "another");
        return char.ToUpperInvariant(change[0]) + change[1..];
    }

    static string Mark(object value, int gain) => $"<color={(gain > 0 ? "good" : gain < 0 ? "bad" : "white")}>{value}</color>";

    /// <summary>What a skill would do now, in addition to its text: why the target loses more or less HP, the total loss of several targets, or the HP that a heal restores.</summary>
    /// <param name="others">All targets, if the skill reaches several.</param>
    public static string Outcome(SkillCore.Skill skill, Character fighter, Character? target, List<Character>? others)
    {
        if (!skill.DealsDamage) return Gain(skill, fighter, target, others).TrimStart();
        // Some ultimates only "deal damage".
        var damage = DamageWords.IsMatch(skill.description) ? "" : $"DMG <color=white>{DamageTo(skill, fighter, others ?? ListOf(target))}</color>   ";
        return (damage + SayWhatChangesLoss(skill, fighter, target) + LossOfAll(skill, fighter, others)).Trim();
    }

    static List<Character> ListOf(Character? target) => target is null ? [] : [target];

    /// <summary>What each of these enemies would lose now. Without an enemy, the fighter's own damage.</summary>
    static string DamageTo(SkillCore.Skill skill, Character fighter, IReadOnlyList<Character> targets)
    {
        return targets.Count == 0 || targets[0].side == fighter.side ? Damage(skill, fighter) : Range(LossOf(skill, fighter, targets));
    }

    /// <summary>
    /// "   HP +24, halved by Bleed": what a heal restores to its target, or to several together.
    /// "   HP +24 (can heal 90)" if the target lacks less than the heal could restore.
    /// </summary>
    static string Gain(SkillCore.Skill skill, Character fighter, Character? target, List<Character>? others)
    {
        if (target is null || target.side != fighter.side) return "";
        var targets = others ?? [target];
        var points = targets.Sum(one => skill.skillProcess.ForeseeHeal(fighter, one));
        if (points < 1) return "";
        var heals = targets.ConvertAll(one => skill.skillProcess.GetHeal(fighter, one));
        if (targets.Count > 1) return $"   ALL HP <color=good>+{points}</color>{(points < heals.Sum() ? $" (can heal {heals.Max()} each)" : "")}";
        var text = $"   HP <color=good>+{points}</color>";
        if (points < heals.Sum()) text += $" (can heal {heals.Max()})";
        return targets[0].IsHasBuff(Buff.BuffType.Bled) ? $"{text}, <color=bad>halved by {FighterWords.NameOf(Buff.BuffType.Bled)}</color>" : text;
    }

    public static bool HasShield(SkillCore.Skill skill, Character? target) =>
        target is not null && ((Buff.BuffType[])[Buff.BuffType.Shield, Buff.BuffType.ShieldEx]).Any(shield => target.IsHasBuff(shield) && !skill.Ignores(shield));

    /// <summary>The damage of an attack on a shielded target, with the sign of a shield.</summary>
    public static string TellShielded((int Low, int High) loss) => $"{ShieldSign} {Range(loss)}";

    public static string ShieldSign { get; } = $"<sprite=buff/{BuffKind.Of(Buff.BuffType.Shield).Glyph}>";

    /// <summary>"8-11", or just "8".</summary>
    public static string Range((int Low, int High) damage) => damage.Low == damage.High ? $"{damage.Low}" : $"{damage.Low}-{damage.High}";

    /// <summary>The shield, the elements or the defense because of which the target loses more or less HP. Empty if the damage changes in the opposite direction for other reasons.</summary>
    static string SayWhatChangesLoss(SkillCore.Skill skill, Character fighter, Character? target)
    {
        if (target is null || target.side == fighter.side) return "";
        if (HasShield(skill, target)) return $"{ShieldSign} <color=bad>less</color>";
        var (dealt, lost) = (GetDamage(skill, fighter), skill.skillProcess.Foresee(fighter, target));
        var (element, isMore) = (skill.skillProcess.GetElement(fighter), lost.High > dealt.High);
        var effect = target.GetElementEffect(element);
        if (lost == dealt) return "";
        if (effect.Length == 0 || isMore == (effect == "RESIST")) return !isMore && target.protection > 0 ? $"<color=bad>-{target.protection:0}%</color> by defense" : "";
        return $"{Sign(element)} hurts {Sign(target.characterElement)} {(isMore ? "<color=good>more" : "<color=bad>less")}</color>";

        static string Sign(string element) => $"<sprite=element/{element.ToUpperInvariant()}>";
    }

    /// <summary>The chance that a skill hits its target, in per cent. The target can dodge it, and other fighters can draw it to themselves.</summary>
    public static int HitChance(SkillCore.Skill skill, Character fighter, Character target) =>
        (skill.DealsDamage ? skill.skillProcess.ForeseeHit(fighter, target) : 100) * fighter.Core.ForeseeAim(fighter, skill, target) / 100;

    /// <summary>That chance if it is less than the fighter's accuracy. Null otherwise.</summary>
    static string? LowerChance(SkillCore.Skill skill, Character fighter, Character? target, int accuracy)
    {
        if (target is null || target.side == fighter.side) return null;
        var chance = HitChance(skill, fighter, target);
        return chance < Math.Min(accuracy, 100) ? $"<color=bad>{chance}</color>" : null;
    }

    /// <summary>"Big Thug dodges 10% of all blows.": why a skill hits less often than its accuracy says. Empty if that isn't so.</summary>
    /// <param name="nameOf">Tells fighters of the same name apart.</param>
    public static string SayWhyItMisses(SkillCore.Skill skill, Character fighter, Character? target, Func<Character, string> nameOf)
    {
        if (!skill.DealsDamage) return "";
        List<string> reasons = [];
        if (fighter.IsHasBuff(Buff.BuffType.Blinded)) reasons.Add($"{nameOf(fighter)} is blinded.");
        if (target is not null && LowerChance(skill, fighter, target, skill.skillProcess.ForeseeAccuracy(fighter)) is not null)
        {
            if (target.dodge >= 1) reasons.Add($"{nameOf(target)} dodges {(int)target.dodge}% of all blows.");
            foreach (var effect in (Buff.BuffType[])[Buff.BuffType.DodgeUpEx, Buff.BuffType.DodgeUp])
                if (target.IsHasBuff(effect) && !skill.Ignores(effect)) reasons.Add($"{nameOf(target)} has {FighterWords.NameOf(effect)}.");
            if (fighter.Core.ForeseeAim(fighter, skill, target) < 100) reasons.Add("Somebody else may take the blow.");
        }
        return string.Join(' ', reasons);
    }

    /// <summary>"ALL 60-90": the total loss of all targets.</summary>
    static string LossOfAll(SkillCore.Skill skill, Character fighter, List<Character>? targets)
    {
        if (targets is not { Count: > 1 } || targets[0].side == fighter.side) return "";
        var losses = targets.ConvertAll(target => skill.skillProcess.Foresee(fighter, target));
        return $"   ALL <color=gold>{Range((losses.Sum(static loss => loss.Low), losses.Sum(static loss => loss.High)))}</color>";
    }

    /// <summary>A longer form of <see cref="Numbers"/> that shows separately what items add: "ACC 90(+6)". Empty for a skill without damage, whose text says all.</summary>
    /// <param name="skill">The fighter's own copy, with bonuses from items.</param>
    /// <param name="before">The previous level. Damage that differs from it is coloured.</param>
    public static string Sums(SkillCore.Skill skill, Character fighter, SkillCore.Skill? before = null)
    {
        var bare = WithoutItems(skill, fighter);
        if (!bare.DealsDamage) return SayChange(skill, fighter) ?? "";
        var ((low, high), (bareLow, bareHigh)) = (GetDamage(skill, fighter), GetDamage(bare, fighter));
        var (oldLow, oldHigh) = before is null ? (bareLow, bareHigh) : GetDamage(WithoutItems(before, fighter), fighter);
        var accuracy = Sum(skill.skillProcess.ForeseeAccuracy(fighter), bare.accuracy, bare.accuracy);
        var damage = Sum(low, bareLow, oldLow);
        if (low != high) damage += $" - {Sum(high, bareHigh, oldHigh)}";
        return $"ACC {accuracy}     DMG {damage}     CRI {Sum(GetCritical(skill, fighter), bare.criticalChance, bare.criticalChance)}";

        static string Sum(int now, int own, int old) => Mark(own, own - old) + (now > own ? $"<color=good>(+{now - own})</color>" : "");
    }

    /// <summary>The skill without bonuses from items, which affect neither ultimates nor the skills of enemies.</summary>
    static SkillCore.Skill WithoutItems(SkillCore.Skill skill, Character fighter) =>
        skill.skillType == SkillCore.SkillType.Ultimate || fighter.IsMonster ? skill : fighter.Core.content.GetSkill(skill.ID)?.AtLevel(skill.level) ?? skill;

    /// <summary>"Spirit +1": what a skill adds to its user's spirit, or takes from it.</summary>
    public static string Spirit(SkillCore.Skill skill)
    {
        if (GainOf(skill) is > 0 and var gain) return $"Spirit <color=spirit>+{gain}</color>";
        return skill.magnitue4 != 0 ? $"Spirit <color=bad>-{skill.magnitue4 / FighterWords.SpiritStep}</color>" : "Spirit <color=quiet>0</color>";
    }

    /// <summary>The spirit that a skill brings its user. What a teammate gets in its place doesn't count.</summary>
    public static int GainOf(SkillCore.Skill skill) => skill.useOnSide == SkillCore.SideName.AllyNotSelf
        && skill.ComingIcons.Any(static icon => icon is { Type: Buff.BuffType.FightingSpiritUp, Target: Buff.BuffTargetType.SelfAndTarget }) ? 0 : skill.magnitue3 / FighterWords.SpiritStep;

    /// <summary>The fighting spirit that a skill costs, to be appended to its numbers.</summary>
    public static string Price(SkillCore.Skill skill) => skill.magnitue4 > 0 ? $"   Spirit <color=spirit>{skill.magnitue4 / FighterWords.SpiritStep}" : "";

    /// <summary>How often a limited skill has been used, of how many times.</summary>
    public static string Uses(SkillCore.Skill skill, Character fighter) =>
        skill.limit == -1 ? "" : $"   <color=bad>Limit : {fighter.skillUseCount.GetValueOrDefault(skill.ID)}/{skill.limit}</color> used";

    /// <summary>The fighter's current damage, without the influence of a target. For an enemy, it is what the player's team would lose.</summary>
    public static string Damage(SkillCore.Skill skill, Character fighter) => Range(GetDamage(skill, fighter));

    /// <inheritdoc cref="Damage"/>
    public static (int Low, int High) GetDamage(SkillCore.Skill skill, Character fighter)
    {
        if (!fighter.IsMonster || !skill.DealsDamage) return skill.skillProcess.Foresee(fighter);
        var (singles, group) = Aim.Of(fighter, skill);
        return LossOf(skill, fighter, [.. singles, .. group]);
    }

    /// <summary>What each of the targets would lose now. Without targets, the attacker's own damage.</summary>
    static (int Low, int High) LossOf(SkillCore.Skill skill, Character fighter, IReadOnlyList<Character> targets)
    {
        if (targets.Count == 0) return skill.skillProcess.Foresee(fighter);
        var losses = targets.Select(target => skill.skillProcess.Foresee(fighter, target)).ToList();
        return (losses.Min(static loss => loss.Low), losses.Max(static loss => loss.High));
    }

    /// <summary>The most HP that a skill restores to a member of the team, and this member. 0 if the skill doesn't heal.</summary>
    static (int Heal, Character Mate) Heal(SkillCore.Skill skill, Character fighter)
    {
        if (skill.useOnSide == SkillCore.SideName.Enemy) return (0, fighter);
        var aim = Aim.Of(fighter, skill);
        // Without a team, the fighter itself stands for its team-mates.
        return aim.Singles.Concat(aim.Group).DefaultIfEmpty(fighter).Select(mate => (Heal: skill.skillProcess.GetHeal(fighter, mate), mate)).MaxBy(static one => one.Heal);
    }

    /// <summary>The fighter's current critical chance with all bonuses, in percent.</summary>
    public static int GetCritical(SkillCore.Skill skill, Character fighter) => Math.Clamp(skill.skillProcess.GetCriticalChance(fighter), 0, 100);
}
