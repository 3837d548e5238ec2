using System.Text.RegularExpressions;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Widgets;

/// <summary>A window with all details of a fighter's skill. If the skill can be trained, its next level is shown beside it.</summary>
public sealed partial class SkillDetail(GameHost game, Character fighter, SkillCore.Skill skill)
{
    /// <summary>Explains the numbers of a skill.</summary>
    public const string Legend = "DMG: damage. ACC: chance to hit. CRI: chance of a critical hit, with 1.3 times the damage. FS or SP: spirit. "
        + "Limit: uses in this wave, and how many you get. "
        + "With an enemy in sight: the damage it takes, after element, shields and weaknesses. "
        + "ALL: total damage to everyone it hits.";

    const int Width = 860, HalfWidth = 720;

    [GeneratedRegex(@"\[(\w+)\]")]
    private static partial Regex BuffWords { get; }

    /// <summary>"'Bleed'", as ultimates name effects.</summary>
    [GeneratedRegex("'([A-Z][a-zA-Z ]*)'")]
    private static partial Regex QuotedBuffs { get; }

    /// <summary>Where such a text misses a blank, or has one too many.</summary>
    [GeneratedRegex(@"(?<=[\w,])(?=\[)|(?<=\])(?=\w)| +(?=[,.])")]
    private static partial Regex WrongBlanks { get; }

    /// <summary>"Apply x1 [Blinded] for 90% chance", as trained skills say it.</summary>
    [GeneratedRegex(@"(?:[Aa]pply )?(x\d+ \[\w+\]) for (\d+)% chance")]
    private static partial Regex ChanceWords { get; }

    [GeneratedRegex(@"\d+-\d+(?= (AOE )?DMG)")]
    private static partial Regex DamageWords { get; }

    [GeneratedRegex(@"\d+(?=% chance)")]
    private static partial Regex ChanceNumbers { get; }

    /// <summary>The description with this fighter's damage, and with the chances that it has in this battle. Buffs such as "[Bled]" become an icon and a name that links to their explanation.</summary>
    public static string Describe(SkillCore.Skill skill, Character fighter) =>
        ShowBuffs(DamageWords.Replace(List(skill.BringsDebuff ? TellChances(TextOf(skill), fighter) : TextOf(skill)), Damage(skill, fighter)) + SayWhoGetsMore(skill));

    /// <summary>The skill's own text, with effects as "[Bled]". Where an ultimate says "'Attack Up'", it may bring Attack Up+.</summary>
    static string TextOf(SkillCore.Skill skill) => skill.skillType != SkillCore.SkillType.Ultimate ? skill.description
        : WrongBlanks.Replace(QuotedBuffs.Replace(skill.description, word => skill.ComingIcons.Select(static icon => BuffKind.Of(icon.Type)).Concat(BuffKind.Each)
            .FirstOrDefault(kind => kind.Name.StartsWith(word.Groups[1].Value, StringComparison.Ordinal)) is { } kind ? $"[{kind.Type}]" : word.Value), static blank => blank.Length == 0 ? " " : "")
            .Replace("=green>", "=good>", StringComparison.Ordinal);

    /// <summary>The effects of a skill that are explained below its text: those that it brings, and for an ultimate all that it names.</summary>
    public static IEnumerable<BuffKind> EffectsOf(SkillCore.Skill skill) => skill.ComingIcons.Select(static icon => BuffKind.Of(icon.Type))
        .Concat(skill.skillType != SkillCore.SkillType.Ultimate ? [] : BuffWords.Matches(TextOf(skill)).Select(static word => BuffKind.Find(word.Groups[1].Value)).OfType<BuffKind>()).Distinct();

    /// <summary>Some enemies fall for everything, so nothing that harms them can fail.</summary>
    static string TellChances(string text, Character fighter) => fighter.Enemies.Exists(static enemy => enemy.IsGullible) ? ChanceNumbers.Replace(text, "100") : text;

    /// <summary>"  Also apply x1 [AttackDown] to the enemy and gain x1 [Provoked].": lasting effects that a skill brings, but doesn't name. Some texts of trained skills are shorter than before.</summary>
    static string SayWhoGetsMore(SkillCore.Skill skill)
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

    /// <summary>What an effect is good for, where its explanation leaves that open.</summary>
    static string SayUse(Buff.BuffType effect) => effect switch
    {
        Buff.BuffType.HoldFast => ". No push takes this fighter out of its best place",
        Buff.BuffType.SetCombo => ". For a team combination, in which the one who has set the mark strikes, too",
        _ => "",
    };

    /// <summary>Explains an effect. Drain only has a short text, and some effects have nothing but their name.</summary>
    public static string Explain(BuffKind kind) => kind.Hint.Length > 0 ? Brighten(kind.Hint.Trim()) + SayUse(kind.Type)
        : FighterWords.NameOf(kind.Type) + (kind.Type == Buff.BuffType.Drain ? $" : {kind.ShortText}" : "");

    /// <summary>Explains an effect that the fighter's skill brings. Blinded enemies who fall for everything always miss.</summary>
    public static string Explain(BuffKind kind, Character fighter) => TellMiss(Explain(kind), kind, fighter);

    /// <summary>Explains an effect to whoever points at its sign on a fighter.</summary>
    public static string ExplainHeld(BuffKind kind, Character holder) => WithSign(kind, holder.Enemies is [var other, ..] ? Explain(kind, other) : Explain(kind));

    public static string WithSign(BuffKind kind, string text) => $"<sprite={kind.Glyph ?? 0}> {text}";

    static string TellMiss(string text, BuffKind kind, Character fighter) => kind.Type == Buff.BuffType.Blinded ? TellChances(text, fighter) : text;

    /// <summary>Explains an effect by the name with which <see cref="ShowBuffs"/> links it.</summary>
    public static string ExplainWord(string link) => BuffKind.Find(link) is { } kind ? Explain(kind) : "";

    /// <summary>The same for the text of a skill of this fighter.</summary>
    string ExplainOwnWord(string link) => BuffKind.Find(link) is { } kind ? Explain(kind, fighter) : "";

    /// <summary>Replaces the purple of harmful effects, which is unreadable on purple panels.</summary>
    public static string Brighten(string text) => text.Replace("#B200FF", "#F09CFF", StringComparison.Ordinal);

    /// <summary>Damage, accuracy and critical chance, or what a skill without damage is for. Values changed by the fighter, an item or the battle are coloured.</summary>
    /// <param name="skill">The fighter's own copy, with bonuses from items.</param>
    public static string Numbers(SkillCore.Skill skill, Character fighter)
    {
        var bare = WithoutItems(skill, fighter);
        return bare.maxDamage < 0 ? SayWhatFor(skill, fighter)
            : $"DMG {Mark(Damage(skill, fighter), skill.minDamage + skill.maxDamage - bare.minDamage - bare.maxDamage)}   {string.Join("   ", Chances(skill, fighter))}";
    }

    /// <summary>"ACC 90 › 72" and "CRI 15%": the chances of a blow, against a target if there is one. Nothing for a skill without damage.</summary>
    public static IEnumerable<string> Chances(SkillCore.Skill skill, Character fighter, Character? target = null)
    {
        var bare = WithoutItems(skill, fighter);
        if (bare.maxDamage < 0) yield break;
        var (accuracy, critical) = (skill.skillProcess.ForeseeAccuracy(fighter), GetCritical(skill, fighter));
        yield return $"ACC {Mark(accuracy, accuracy - bare.accuracy)}{Dodge(skill, fighter, target, accuracy)}";
        if (critical > 0) yield return $"CRI {Mark(critical + "%", critical - bare.criticalChance)}";
    }

    static string Mark(object value, int gain) => $"<color={(gain > 0 ? "good" : gain < 0 ? "bad" : "white")}>{value}</color>";

    /// <summary>What a skill does to its target beyond its text: the loss of an enemy if it differs from the damage there, the total loss of all who are hit, or the HP that it gives back.</summary>
    /// <param name="others">All fighters that are hit together.</param>
    public static string Outcome(SkillCore.Skill skill, Character fighter, Character? target, List<Character>? others) =>
        (skill.maxDamage <= 0 ? Gain(skill, fighter, target, others)
            : (Loss(skill, fighter, target) is { Length: > 0 } loss ? loss : NamesDamage(skill) ? "" : $"DMG <color=white>{Damage(skill, fighter)}</color>") + LossOfAll(skill, fighter, others)).TrimStart();

    /// <summary>Some ultimates only "deal damage".</summary>
    static bool NamesDamage(SkillCore.Skill skill) => DamageWords.IsMatch(skill.description);

    /// <summary>
    /// "   HP +24, halved by Bleed": what a healing skill gives back to its target, or to all together.
    /// "   HP +24 (can heal 90)" if they have lost less than that: the whole number is seen when it comes.
    /// </summary>
    static string Gain(SkillCore.Skill skill, Character fighter, Character? target, List<Character>? others)
    {
        if (target is null || target.side != fighter.side) return "";
        var targets = others ?? [target];
        var (points, whole) = (targets.Sum(one => skill.skillProcess.ForeseeHeal(fighter, one)), targets.Sum(one => skill.skillProcess.GetHeal(fighter, one)));
        return points < 1 ? "" : $"   HP <color=good>+{points}</color>{(points < whole ? $" (can heal {whole})" : "")}"
            + (targets is [var only] && only.IsHasBuff(Buff.BuffType.Bled) ? $", <color=bad>halved by {FighterWords.NameOf(Buff.BuffType.Bled)}</color>" : "");
    }

    public static bool HasShield(SkillCore.Skill skill, Character? target) =>
        target is not null && ((Buff.BuffType[])[Buff.BuffType.Shield, Buff.BuffType.ShieldEx]).Any(shield => target.IsHasBuff(shield) && !skill.Ignores(shield));

    /// <summary>
    /// What is left of a blow behind a shield: "8-11 DMG" with the sign of a shield.
    /// The whole damage isn't said beside it: who compares both finds another share than the shield's own text names.
    /// </summary>
    public static string TellShielded((int Low, int High) loss) => $"<sprite=buff/{BuffKind.Of(Buff.BuffType.Shield).Glyph}> {Range(loss)}";

    /// <summary>"8-11", or just "8".</summary>
    public static string Range((int Low, int High) damage) => damage.Low == damage.High ? $"{damage.Low}" : $"{damage.Low}-{damage.High}";

    /// <summary>"DMG 16-24": the target's loss if it differs from the damage, with both elements if they are the reason. Where others weigh more, "weak on" would contradict a rise.</summary>
    static string Loss(SkillCore.Skill skill, Character fighter, Character? target)
    {
        if (target is null || target.side == fighter.side) return "";
        var (dealt, lost) = (GetDamage(skill, fighter), skill.skillProcess.Foresee(fighter, target));
        if (HasShield(skill, target)) return $"DMG <color=bad>{TellShielded(lost)}</color>";
        if (lost == dealt) return "";
        var element = skill.skillProcess.GetElement(fighter);
        var isMore = lost.High > dealt.High;
        var signs = target.GetElementEffect(element) switch { "" => "", "RESIST" => isMore ? "" : Signs("bad", "weak"), _ => isMore ? Signs("good", "strong") : "" };
        return $"DMG <color={(isMore ? "good" : "bad")}>{Range(lost)}</color>{signs}";

        string Signs(string color, string word) => $" <sprite=element/{element.ToUpperInvariant()}> <color={color}>{word} on</color> <sprite=element/{target.characterElement.ToUpperInvariant()}>";
    }

    /// <summary>" › 72": the chance to hit a target that dodges.</summary>
    static string Dodge(SkillCore.Skill skill, Character fighter, Character? target, int accuracy) =>
        target is not null && target.side != fighter.side && skill.skillProcess.ForeseeHit(fighter, target) is var chance && chance < Math.Min(accuracy, 100) ? $" › <color=bad>{chance}</color>" : "";

    /// <summary>"ALL 60-90": the total loss of all targets.</summary>
    static string LossOfAll(SkillCore.Skill skill, Character fighter, List<Character>? targets)
    {
        if (targets is not { Count: > 1 } || targets[0].side == fighter.side) return "";
        var losses = targets.ConvertAll(target => skill.skillProcess.Foresee(fighter, target));
        return $"   ALL <color=gold>{losses.Sum(static loss => loss.Low)}-{losses.Sum(static loss => loss.High)}</color>";
    }

    /// <summary>A longer form of <see cref="Numbers"/> that shows separately what items add: "ACC 90(+6)".</summary>
    /// <param name="skill">The fighter's own copy, with bonuses from items.</param>
    /// <param name="before">The previous level. Damage that differs from it is coloured.</param>
    public static string Sums(SkillCore.Skill skill, Character fighter, SkillCore.Skill? before = null)
    {
        var bare = WithoutItems(skill, fighter);
        if (bare.maxDamage < 0) return SayWhatFor(skill);
        var ((low, high), (bareLow, bareHigh)) = (GetDamage(skill, fighter), GetDamage(bare, fighter));
        var (oldLow, oldHigh) = before is null ? (bareLow, bareHigh) : GetDamage(WithoutItems(before, fighter), fighter);
        return $"ACC {Sum(skill.skillProcess.ForeseeAccuracy(fighter), bare.accuracy, bare.accuracy)}     DMG {Sum(low, bareLow, oldLow)} - {Sum(high, bareHigh, oldHigh)}"
            + $"     CRI {Sum(GetCritical(skill, fighter), bare.criticalChance, bare.criticalChance)}";

        static string Sum(int now, int own, int old) =>
            $"<color={(own > old ? "good" : own < old ? "bad" : "white")}>{own}</color>{(now > own ? $"<color=good>(+{now - own})</color>" : "")}";
    }

    /// <summary>The improvements of a trained skill, with the old and new values: "DMG 12-19 › 15-24", "Apply x1 › x3 Res Up to allies." Empty if there are none.</summary>
    public static string Compare(SkillCore.Skill skill, Character fighter, SkillCore.Skill trained, Character then)
    {
        var gains = new List<string>();
        // One more enemy is the greatest gain.
        if (trained is { useOnSide: SkillCore.SideName.Enemy, IsArea: true } && CountHit(trained) > CountHit(skill)) gains.Add($"HITS {CountHit(skill)} › <color=good>{CountHit(trained)} ENEMIES</color>");
        // Who gets it is the gain, and the text changes only by a few words.
        if (skill.useOnSide == SkillCore.SideName.Self && trained.useOnSide == SkillCore.SideName.Ally) gains.Add($"<color=good>{TellWhoElse(trained)}:</color>");
        if (skill.maxDamage > 0) Add("DMG", Damage(skill, fighter), Damage(trained, then));
        var (heal, more) = (Heal(skill, fighter), Heal(trained, then));
        if (heal != more) Add("HEALS UP TO", $"{heal}", $"{more} HP");
        Add("ACC", $"{skill.accuracy}", $"{trained.accuracy}");
        Add("CRI", $"{GetCritical(skill, fighter)}%", $"{GetCritical(trained, then)}%");
        // Uses the same damage in both texts, because its change is already listed, and the same order of words.
        var (before, now) = (DamageWords.Replace(skill.description, Damage(trained, then)), DamageWords.Replace(ChanceWords.Replace(List(trained.description), "$2% chance to apply $1"), Damage(trained, then)));
        // The numbers already say more than "20% of Fighter's Attack".
        if (heal != more && skill.ListedIcons.Select(static icon => icon.Type).SequenceEqual(trained.ListedIcons.Select(static icon => icon.Type))) return string.Join("   ", gains);
        // A new text that only omits an effect which still happens is not a change.
        var isShorter = before.StartsWith(now, StringComparison.OrdinalIgnoreCase) && skill.ListedIcons.SequenceEqual(trained.ListedIcons);
        if (!isShorter) gains.Add(ShowBuffs(CompareTexts(before, now)));
        if (gains.Count > 0) return string.Join("   ", gains);
        return skill.positionSkillTarget == trained.positionSkillTarget && skill.positionCanUseSkill == trained.positionCanUseSkill ? "" : "<color=good>Reaches more places</color>";

        static int CountHit(SkillCore.Skill skill) => skill.IsArea ? skill.positionSkillTarget.Count(static place => place == 'c') : 1;

        void Add(string name, string before, string now)
        {
            if (before != now) gains.Add($"{name} {before} › <color=good>{now}</color>");
        }
    }

    /// <summary>How many HP the effects take of which a trained skill brings more, or to more enemies: "x2 Bleed" can't be weighed against damage.</summary>
    public static string ExplainGain(SkillCore.Skill skill, SkillCore.Skill trained) => string.Join('\n', (skill.positionSkillTarget == trained.positionSkillTarget ? trained.ComingIcons.Except(skill.ComingIcons) : trained.ComingIcons)
        .Where(static icon => icon.Type is Buff.BuffType.Bled or Buff.BuffType.Poisoned).Select(static icon => Brighten(BuffKind.Of(icon.Type).FullText.Trim())).Distinct());

    /// <summary>Shows the new text with its changes coloured, and beside a changed number the old one. Unchanged sentences at the beginning are left out.</summary>
    static string CompareTexts(string before, string now)
    {
        string[] old = before.Split(' ', StringSplitOptions.RemoveEmptyEntries), next = now.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var (start, end, shortest) = (0, 0, Math.Min(old.Length, next.Length));
        while (start < shortest && old[start] == next[start]) start++;
        while (end < shortest - start && old[^(end + 1)] == next[^(end + 1)]) end++;
        var sentence = Array.FindLastIndex(old, Math.Max(0, start - 1), static word => word.EndsWith('.')) + 1;
        // If the number of words is the same, each changed word is followed by its replacement.
        var changed = old.Length == next.Length ? old[start..^end].Zip(next[start..^end], static (one, other) => one == other ? one : $"{one} › <color=good>{other}</color>")
            : start + end < next.Length ? MarkNew(old[start..^end], next[start..^end])
            : [.. old[start..^end], "› <color=bad>no longer</color>"];
        return string.Join(' ', [.. old[Math.Min(sentence, start)..start], .. changed, .. old[^end..]]);
    }

    /// <summary>Colours all words except the longest sequence that the old text has, too.</summary>
    static IEnumerable<string> MarkNew(string[] old, string[] next)
    {
        // The length of that sequence in the rest of both texts.
        var shared = new int[old.Length + 1, next.Length + 1];
        for (var i = old.Length - 1; i >= 0; i--)
            for (var j = next.Length - 1; j >= 0; j--)
                shared[i, j] = old[i] == next[j] ? shared[i + 1, j + 1] + 1 : Math.Max(shared[i + 1, j], shared[i, j + 1]);
        for (int i = 0, j = 0; j < next.Length; j++)
        {
            while (i < old.Length && old[i] != next[j] && shared[i + 1, j] == shared[i, j]) i++;
            var isOld = i < old.Length && old[i] == next[j];
            if (isOld) i++;
            yield return isOld ? next[j] : $"<color=good>{next[j]}</color>";
        }
    }

    /// <summary>Ultimates are returned unchanged, because they level up differently and items don't affect them, and so are the skills of enemies, who wear nothing.</summary>
    static SkillCore.Skill WithoutItems(SkillCore.Skill skill, Character fighter) =>
        skill.skillType == SkillCore.SkillType.Ultimate || fighter.IsMonster ? skill : fighter.Core.content.GetSkill(skill.ID)?.AtLevel(skill.level) ?? skill;

    /// <summary>"Team: Shield, Res Up", for a skill that deals no damage.</summary>
    /// <param name="user">Who would use it now. A heal that wouldn't come then is left out.</param>
    public static string SayWhatFor(SkillCore.Skill skill, Character? user = null)
    {
        if (skill.skillProcess.IsForFallen) return "Revives a fallen fighter";
        var isOwn = skill.useOnSide == SkillCore.SideName.Self;
        var effects = skill.ComingIcons.Where(icon => isOwn || icon.Target != Buff.BuffTargetType.Self)
            .Where(icon => icon.Type != Buff.BuffType.Heal || user is null || !isOwn || !skill.skillProcess.WithholdsHeal(user, user)).Select(static icon => FighterWords.NameOf(icon.Type)).Distinct().Take(2).ToList();
        return (skill.useOnSide, effects.Count) switch
        {
            (SkillCore.SideName.Enemy, 0) => "Weakens enemies",
            (SkillCore.SideName.Self, 0) => "For this fighter",
            (_, 0) => "For the team",
            (SkillCore.SideName.Enemy, _) => skill.IsArea ? "Enemies: " : "An enemy: ",
            (SkillCore.SideName.Self, _) => "Gains ",
            _ => !skill.IsArea ? "An ally: " : IsForFrontTwo(skill) ? "The front two: " : "Team: ",
        } + string.Join(", ", effects);
    }

    /// <summary>Whom a skill helps since its training, that was only for its user before.</summary>
    public static string TellWhoElse(SkillCore.Skill trained) => IsForFrontTwo(trained) ? "Now for the front two" : "Now for allies, too";

    static bool IsForFrontTwo(SkillCore.Skill skill) => skill.positionSkillTarget == "ccxx";

    /// <summary>"DMG 15-23   Knock Back": a skill in a few words, for who sees it for the first time.</summary>
    public static string Introduce(SkillCore.Skill skill, Character fighter)
    {
        // No sign stands for what some cards do, so their text says it.
        if (skill.maxDamage <= 0) return skill.ComingIcons.Any() || skill.skillProcess.IsForFallen ? SayWhatFor(skill) : ShowBuffs(skill.description.Split([".", ":", " and "], 2, default)[0]);
        var effects = skill.ComingIcons.Where(static icon => icon.Target != Buff.BuffTargetType.Self).Select(static icon => FighterWords.NameOf(icon.Type)).Distinct();
        string[] words = [.. skill.IsArea ? ["Hits several"] : Array.Empty<string>(), .. effects];
        return words.Length == 0 ? Numbers(skill, fighter) : $"DMG <color=white>{Damage(skill, fighter)}</color>   {string.Join(", ", words.Take(2))}";
    }

    /// <summary>The fighting spirit that a skill costs, to be appended to its numbers.</summary>
    public static string Price(SkillCore.Skill skill) => skill.magnitue4 > 0 ? $"   Spirit <color=spirit>{skill.magnitue4 / FighterWords.SpiritStep}" : "";

    /// <summary>How often a limited skill has been used, and how often it still can be.</summary>
    public static string Uses(SkillCore.Skill skill, Character fighter)
    {
        if (skill.limit == -1) return "";
        var used = fighter.skillUseCount.GetValueOrDefault(skill.ID);
        var left = skill.limit - used;
        return $"   <color=bad>Limit : {used}/{skill.limit}</color>   {left} {(left == 1 ? "use" : "uses")} left";
    }

    /// <summary>The fighter's current damage, without the influence of a target.</summary>
    public static string Damage(SkillCore.Skill skill, Character fighter)
    {
        var (low, high) = GetDamage(skill, fighter);
        return $"{low}-{high}";
    }

    /// <inheritdoc cref="Damage"/>
    public static (int Low, int High) GetDamage(SkillCore.Skill skill, Character fighter) => skill.skillProcess.Foresee(fighter);

    /// <summary>The most HP that a skill gives back to a member of the team. 0 if it heals nobody.</summary>
    static int Heal(SkillCore.Skill skill, Character fighter)
    {
        if (skill.useOnSide == SkillCore.SideName.Enemy) return 0;
        var aim = Aim.Of(fighter, skill);
        // Without a team, the fighter itself stands for its team-mates.
        return aim.Singles.Concat(aim.Group).DefaultIfEmpty(fighter).Max(mate => skill.skillProcess.GetHeal(fighter, mate));
    }

    /// <summary>The fighter's current critical chance with all bonuses, in percent.</summary>
    public static int GetCritical(SkillCore.Skill skill, Character fighter) => Math.Clamp(skill.skillProcess.GetCriticalChance(fighter), 0, 100);

    public static bool IsCard(SkillCore.Skill skill) => skill.ID.Contains("CRD", StringComparison.Ordinal);

    /// <summary>Skills can be trained once, cards never.</summary>
    public static bool IsTrainable(SkillCore.Skill skill) => skill.level <= 1 && !IsCard(skill);

    /// <summary>Spends a skill point. Without it, the skill can't be trained here.</summary>
    public Action? OnUpgrade { get; init; }

    public void Open()
    {
        var ui = game.Ui;
        if (OnUpgrade is null || !IsTrainable(skill))
        {
            game.Screen.Open(ui.Panel(ui.Frames.Window, 40).With(Describe(skill, null, Width).With(Close())));
            return;
        }
        var points = fighter.fighter?.skill_point ?? 0;
        var upgrade = ui.Button("UPGRADE", () =>
        {
            game.Screen.CloseTop();
            OnUpgrade();
        }, ButtonRole.Primary, 300, 84);
        upgrade.Enabled = points > 0;
        var price = ui.Text(points > 0 ? "<color=good>Takes 1 skill point" : "<color=bad>Needs a skill point: levels 3 and 5 bring one", TextStyles.Body).Middle();
        game.Screen.Open(ui.Panel(ui.Frames.Window, 40).With(new VerticalStackPanel { Spacing = 26 }.With(
            new HorizontalStackPanel { Spacing = 24 }.With(
                ui.Panel(ui.Frames.Inset, 26).With(Describe(skill, null, HalfWidth)), ui.Panel(ui.Frames.Card, 26).With(Describe(Trained(), skill, HalfWidth))),
            new HorizontalStackPanel { Spacing = 24 }.FromRight().With(price, upgrade, Close()))));
    }

    Button Close() => game.Ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Quiet, 240, 84).Centered();

    /// <summary>The next level of the skill, with the same bonuses from items.</summary>
    SkillCore.Skill Trained()
    {
        var (bare, next) = (game.Content.GetSkill(skill.ID)!.AtLevel(skill.level), game.Content.GetSkill(skill.ID)!.AtLevel(skill.level + 1));
        next.minDamage += skill.minDamage - bare.minDamage;
        next.maxDamage += skill.maxDamage - bare.maxDamage;
        next.accuracy += skill.accuracy - bare.accuracy;
        next.criticalChance += skill.criticalChance - bare.criticalChance;
        return next;
    }

    /// <param name="shown">The skill at the level to describe.</param>
    /// <param name="before">The previous level. Improvements over it are coloured.</param>
    /// <param name="width">The width of the text.</param>
    VerticalStackPanel Describe(SkillCore.Skill shown, SkillCore.Skill? before, int width)
    {
        var ui = game.Ui;
        var title = new VerticalStackPanel { Spacing = 8 }.Middle().With(
            ui.Text($"{shown.name}   <size=26>{(before is null ? "" : "<color=good>")}LV. {shown.level}", TextStyles.Title),
            ui.Text(Sums(shown, fighter, before), TextStyles.Body));
        var places = new PlaceStrip(ui);
        places.Show(shown);
        var isNew = before is not null && !shown.description.Equals(before.description, StringComparison.OrdinalIgnoreCase);
        var words = ui.Text((isNew ? "<color=good>" : "") + Describe(shown, fighter), TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: width);
        words.ExplainLink = ExplainOwnWord;
        var rows = new VerticalStackPanel { Spacing = 18 }.With(new HorizontalStackPanel { Spacing = 24 }.With(ui.IconImage("skill/" + shown.ID, 130), title), places, words);

        var artifact = fighter.fighter?.GetArtifactAtSkill(shown.ID, game.Content);
        if (artifact is not null) rows.Widgets.Add(ui.Text("<color=good>" + ItemWindow.NameSkill(artifact.description, shown), TextStyles.Body, wraps: width));

        var limits = new List<string>();
        var used = fighter.skillUseCount.GetValueOrDefault(shown.ID);
        if (shown.limit != -1) limits.Add(used == 0 ? $"Limit : {shown.limit} in each wave" : $"Limit : {shown.limit - used} of {shown.limit} left in this wave");
        if (shown.magnitue4 > 0) limits.Add($"SP use : {shown.magnitue4 / FighterWords.SpiritStep}");
        if (limits.Count > 0)
        {
            var text = ui.Text($"<color=bad>{string.Join("<space=50>", limits)}", TextStyles.Body);
            text.Tooltip = Legend;
            rows.Widgets.Add(text);
        }
        if (shown is { hitCount: > 1, maxDamage: > 0 })
            rows.Widgets.Add(ui.Text($"<color=white>{shown.hitCount} HITS</color> at once. The damage shown is the total.", TextStyles.Small, wraps: width));
        foreach (var type in EffectsOf(shown).Select(static kind => kind.Type).Concat(artifact?.effect?.Buffs ?? []).Distinct())
            if (BuffKind.Of(type) is { FullText.Length: > 0 } kind)
                rows.Widgets.Add(ui.Text(WithSign(kind, TellMiss(Brighten(kind.FullText.Trim()), kind, fighter) + SayUse(type)), TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: width));
        return rows;
    }
}
