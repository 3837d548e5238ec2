using System.Globalization;
using System.Text.RegularExpressions;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Fighters;

/// <summary>Skills and their effects, as the game's texts describe them.</summary>
public static partial class SkillWords
{
    [GeneratedRegex(@"\[(\w+)\]")]
    private static partial Regex BuffWords { get; }

    /// <summary>"'Bleed'", as ultimates name effects.</summary>
    [GeneratedRegex("'([A-Z][a-zA-Z ]*)'")]
    private static partial Regex QuotedBuffs { get; }

    /// <summary>Where such a text has a blank too many.</summary>
    [GeneratedRegex(" +(?=[,.])")]
    private static partial Regex WrongBlanks { get; }

    [GeneratedRegex(@"\d+-\d+(?= (AOE )?DMG)")]
    private static partial Regex DamageWords { get; }

    [GeneratedRegex(@"\b(?!100%)\d+% chance")]
    private static partial Regex UsualChance { get; }

    /// <summary>The description with this fighter's damage, and with the chances that it has in this battle. Buffs such as "[Bled]" become an icon and a name that links to their explanation.</summary>
    /// <param name="targets">The enemies who would be hit now. The damage is what they lose.</param>
    public static string Describe(SkillCore.Skill skill, Character fighter, IReadOnlyList<Character>? targets = null)
    {
        var text = TextOf(skill);
        if (skill.BringsDebuff) text = TellChances(text, fighter);
        text = DamageWords.Replace(List(text), DamageTo(skill, fighter, targets ?? []));
        text += SayMissingEffects(skill);
        if (skill.skillProcess.HealsByTargetsAttack) text += "  The ally's own Attack counts.";
        return ShowBuffs(text + SayWhatChangesDamage(skill, fighter));
    }

    /// <summary>A line like "[AttackDown]: -50%.": the effect that changes the fighter's damage at the moment.</summary>
    static string SayWhatChangesDamage(SkillCore.Skill skill, Character fighter)
    {
        if (!skill.DealsDamage || SkillProcess.FindDamageBuff(fighter) is not { } buff) return "";
        var (change, idle) = buff == Buff.BuffType.AttackDown ? ('-', "") : ('+', fighter.IsHasBuff(Buff.BuffType.AttackDown) ? $" [{Buff.BuffType.AttackDown}] doesn't count." : "");
        return $"\n[{buff}]: {change}{BuffKind.Of(buff).Magnitude}%.{idle}";
    }

    /// <summary>The skill's own text, with effects as "[Bled]".</summary>
    static string TextOf(SkillCore.Skill skill)
    {
        if (skill.skillType != SkillCore.SkillType.Ultimate) return skill.description;
        // Where an ultimate says "'Attack Up'", it may bring Attack Up+.
        var kinds = skill.ComingIcons.Select(static icon => BuffKind.Of(icon.Type)).Concat(BuffKind.Each).ToList();
        var text = QuotedBuffs.Replace(skill.description, word =>
        {
            var kind = kinds.Find(kind => kind.Name.StartsWith(word.Groups[1].Value, StringComparison.Ordinal));
            return kind is null ? word.Value : $"[{kind.Type}]";
        });
        return WrongBlanks.Replace(text, "").Replace("=green>", "=good>", StringComparison.Ordinal);
    }

    /// <summary>The effects of a skill that are explained below its text: those that it brings, and all that an ultimate names, or an enemy's skill without damage.</summary>
    public static IEnumerable<BuffKind> EffectsOf(SkillCore.Skill skill)
    {
        var brought = skill.ComingIcons.Select(static icon => BuffKind.Of(icon.Type));
        if (skill.skillType != SkillCore.SkillType.Ultimate && skill.Change.Length == 0) return brought.Distinct();
        var named = BuffWords.Matches(TextOf(skill)).Select(static word => BuffKind.Find(word.Groups[1].Value)).OfType<BuffKind>();
        return brought.Concat(named).Distinct();
    }

    /// <summary>How likely a skill brings its effects to an enemy who resists none, in per cent.</summary>
    public static int ChanceOn(Character enemy, SkillCore.Skill skill)
    {
        if (enemy.IsGullible || UsualChance.Match(skill.description) is not { Success: true, Value: var told }) return 100;
        return int.Parse(told[..told.IndexOf('%')], CultureInfo.InvariantCulture);
    }

    /// <summary>Whether an enemy is so gullible that debuffs never fail.</summary>
    static bool MeetsGullible(Character fighter) => fighter.Enemies.Exists(static enemy => enemy.IsGullible);

    static string TellChances(string text, Character fighter) => MeetsGullible(fighter) ? UsualChance.Replace(text, "100% chance") : text;

    /// <summary>"  Also apply x1 [AttackDown] to the enemy and gain x1 [Provoked].": lasting effects that a skill brings, but that its description leaves out.</summary>
    static string SayMissingEffects(SkillCore.Skill skill)
    {
        if (skill.description.Length == 0) return "";
        var named = BuffWords.Matches(TextOf(skill)).Select(static word => BuffKind.Find(word.Groups[1].Value)?.Type).ToHashSet();
        var more = skill.ComingIcons.Where(icon => !named.Contains(icon.Type) && BuffKind.Of(icon.Type) is { Glyph: not null, Expire: not Buff.BuffEvent.None })
            .OrderBy(static icon => icon.Target == Buff.BuffTargetType.Self).Select(static icon => icon.Target switch
            {
                Buff.BuffTargetType.Self => $"gain x{icon.Turns} [{icon.Type}]",
                Buff.BuffTargetType.Enemy => $"apply x{icon.Turns} [{icon.Type}] to the enemy",
                _ => $"apply x{icon.Turns} [{icon.Type}] to allies",
            }).ToList();
        return more.Count == 0 ? "" : $"  Also {string.Join(" and ", more)}.";
    }

    /// <summary>A bar between effects would read like "or", though all of them happen.</summary>
    static string List(string description) => description.Replace(" | ", ", ", StringComparison.Ordinal);

    public static string ShowBuffs(string description) => BuffWords.Replace(description, match =>
        BuffKind.Find(match.Groups[1].Value) is { Glyph: { } glyph, Type: var type }
            ? $"<link={type}><sprite={glyph}><color=yellow>{FighterWords.NameOf(type)}</color></link>" : match.Value);

    /// <summary>Adds the use of an effect, if its explanation leaves that open.</summary>
    static string SayUse(Buff.BuffType effect) => effect switch
    {
        Buff.BuffType.HoldFast => ". No push takes this fighter out of its best place",
        Buff.BuffType.Guarded => ": the guard takes it",
        Buff.BuffType.Stealth => " Blows for several still hit it.",
        Buff.BuffType.SetCombo => ". An AllRounder's Team Combination uses it, and whoever set it joins in",
        _ => "",
    };

    /// <summary>Explains an effect. Drain only has a short text, and some effects have nothing but their name.</summary>
    public static string Explain(BuffKind kind) => kind.Hint.Length > 0 ? Brighten(TextOf(kind).Trim()) + SayUse(kind.Type)
        : FighterWords.NameOf(kind.Type) + (kind.Type == Buff.BuffType.Drain ? $" : {kind.ShortText}" : "");

    /// <summary>Some effects have two texts with different numbers. This is the more accurate one.</summary>
    static string TextOf(BuffKind kind) => kind.Type is Buff.BuffType.DodgeUp or Buff.BuffType.DodgeUpEx or Buff.BuffType.Immune ? kind.FullText : kind.Hint;

    /// <summary>Explains an effect that the fighter's skill brings. Gullible enemies always miss while they are blinded.</summary>
    public static string Explain(BuffKind kind, Character fighter) => TellMiss(Explain(kind), kind, fighter);

    /// <summary>The same after the sign of the effect.</summary>
    public static string ExplainSign(BuffKind kind, Character fighter) => $"<sprite={kind.Glyph ?? 0}> {Explain(kind, fighter)}";

    /// <summary>Explains an effect that a fighter has at the moment.</summary>
    public static string ExplainHeld(BuffKind kind, Character holder) => kind.Type == Buff.BuffType.SetCombo && holder.Enemies is [{ IsMonster: true }, ..]
        ? $"<sprite={kind.Glyph}> <color=yellow>{kind.Name}</color> : Some enemies have a special attack for this fighter now"
        : ExplainSign(kind, holder.Enemies is [var other, ..] ? other : holder);

    static string TellMiss(string text, BuffKind kind, Character fighter) => kind.Type == Buff.BuffType.Blinded ? TellChances(text, fighter) : text;

    /// <summary>Explains an effect by the name with which <see cref="ShowBuffs"/> links it, or the power.</summary>
    public static string ExplainWord(string link) => link == "POWER" ? Power.Meaning : BuffKind.Find(link) is { } kind ? Explain(kind) : "";

    /// <summary>Replaces the purple of harmful effects, which is unreadable on purple panels.</summary>
    public static string Brighten(string text) => text.Replace("#B200FF", "#F09CFF", StringComparison.Ordinal);

    /// <summary>"Team: Shield, Res Up", for a skill that deals no damage.</summary>
    /// <param name="user">The fighter who would use it now. A heal that wouldn't work is left out.</param>
    /// <param name="most">The largest number of effects.</param>
    public static string SayWhatFor(SkillCore.Skill skill, Character? user = null, int most = 2)
    {
        if (skill.skillProcess.IsForFallen) return "Revives a fallen fighter";
        if (skill.skillProcess.BringsFighter) return "Puts up a dummy where a place in the team is free";
        var isOwn = skill.useOnSide == SkillCore.SideName.Self;
        var withholdsHeal = isOwn && user is not null && skill.skillProcess.WithholdsHeal(user, user);
        var effects = skill.ComingIcons.Where(icon => isOwn || icon.Target != Buff.BuffTargetType.Self)
            .Where(icon => icon.Type != Buff.BuffType.Heal || !withholdsHeal)
            .Select(static icon => FighterWords.NameOf(icon.Type)).Distinct().Take(most).ToList();
        return (skill.useOnSide, effects.Count) switch
        {
            // No sign stands for what some cards do, so their text says it.
            (_, 0) => BuffWords.Replace(skill.description.Split([".", ":", " and "], 2, default)[0], static word => NameOf(word.Groups[1].Value)),
            (SkillCore.SideName.Enemy, _) => skill.IsArea ? "Enemies: " : "An enemy: ",
            (SkillCore.SideName.Self, _) => "Gains ",
            _ => !skill.IsArea ? "An ally: " : IsForFrontTwo(skill) ? "The front two: " : "Team: ",
        } + string.Join(", ", effects);

        static string NameOf(string effect) => BuffKind.Find(effect) is { } kind ? FighterWords.NameOf(kind.Type) : effect;
    }

    /// <summary>The new targets of a trained skill that only helped its user before.</summary>
    static string TellNewTargets(SkillCore.Skill trained) => IsForFrontTwo(trained) ? "Now for the front two" : "Now for allies, too";

    static bool IsForFrontTwo(SkillCore.Skill skill) => skill.positionSkillTarget == "ccxx";

    /// <summary>"DMG 15-23   Knock Back": a new skill in a few words.</summary>
    public static string Introduce(SkillCore.Skill skill, Character fighter)
    {
        if (!skill.DealsDamage) return SayWhatFor(skill);
        var words = skill.ComingIcons.Where(static icon => icon.Target != Buff.BuffTargetType.Self).Select(static icon => FighterWords.NameOf(icon.Type)).Distinct().ToList();
        if (skill.IsArea) words.Insert(0, "Hits several");
        return words.Count == 0 ? Numbers(skill, fighter) : $"DMG <color=white>{Damage(skill, fighter)}</color>   {string.Join(", ", words.Take(2))}";
    }

    public static bool IsCard(SkillCore.Skill skill) => SkillCore.IsCard(skill.ID);

    /// <summary>Whether this is a card, and one of the fighter's skills has the same name. Side by side, the card needs a mark.</summary>
    public static bool IsNamesake(SkillCore.Skill skill, Character fighter) => IsCard(skill) && fighter.skillList.Exists(other => other.name == skill.name);

    /// <summary>Skills can be trained once, cards never.</summary>
    public static bool IsTrainable(SkillCore.Skill skill) => skill.level <= 1 && !IsCard(skill);
}
