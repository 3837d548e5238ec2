using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Records.Item.EquipmentEffect;

namespace Dorvane.Client.Battle;

/// <summary>Writes for the panel what a skill does and whom it reaches.</summary>
/// <param name="view">Where it will be shown. Its width depends on the number of buttons.</param>
sealed class SkillText(GameHost game, BattleWorld world, TextView view)
{
    /// <summary>Explains the colours of the places under the skills.</summary>
    const string ColorKey = """
        <color=gold>Yellow</color>: where to stand. <color=#FF549E>Pink</color>: whom it hits.
        <color=good>Green</color>: whom it helps. Joined: all at once.
        White edge: where the fighter stands now.
        """;

    /// <summary>What a skill does, and as far as there is room what the lasting effects mean that it brings, and a cure.</summary>
    public string Tell(Character fighter, SkillCore.Skill skill, string help)
    {
        var opens = Combination.FindOpened(fighter, skill) is var (mate, combination) ? $"\n<color=gold>Sets up {world.NameOf(mate)}'s {combination.name} this round.</color>" : "";
        var item = skill != fighter.itemSkill ? "" : $"\n<color=spirit>{(skill.useOnSide == SkillCore.SideName.Self ? $"Only for {world.NameOf(fighter)}. " : "")}Doesn't cost a turn, but only one item each turn.</color>";
        var text = SkillWords.Describe(skill, fighter) + SayWhatGearAdds(fighter, skill) + SayWhoJoins(fighter, skill) + SayWhomItHits(fighter, skill) + SayWhatPushingIsFor(skill) + item + opens + (help.Length > 0 ? $"\n<color=yellow>{help}</color>" : "");
        var effects = SkillWords.EffectsOf(skill).Where(static kind => (kind.Expire != Buff.BuffEvent.None || kind.Type is Buff.BuffType.SetCombo or Buff.BuffType.Cure) && kind.Hint.Length > 0);
        // No sign stands for it.
        if (skill.description.Contains($"[{Buff.BuffType.Drain}]", StringComparison.Ordinal)) effects = effects.Append(BuffKind.Of(Buff.BuffType.Drain));
        // What a team combination needs comes first, because there may be room for only one.
        effects = effects.OrderByDescending(IsMark);
        // Some skill texts have a short word for spirit.
        string[] words = text.Contains(" FS", StringComparison.Ordinal) ? ["<color=spirit>FS</color> : spirit"] : [];
        var told = string.Join('\n', [text, .. words, .. effects.Select(effect => SkillWords.Explain(effect, fighter) + (IsMark(effect) ? ", and is marked" : ""))]);
        if (IsEasy(told)) return Fit(told);
        // Rather fewer words than tiny letters. Whoever points at an effect reads what it means.
        foreach (var line in words.Concat(effects.Select(effect => SkillWords.Explain(effect, fighter))))
            if (IsEasy($"{text}\n{line}")) text += "\n" + line;
        // What several things add takes less room one after the other.
        if (!IsEasy(text) && text.Replace("\n", "  ", StringComparison.Ordinal) is var flowing && IsEasy(flowing)) text = flowing;
        return Fit(text);

        bool IsMark(BuffKind effect) => skill.ComingIcons.Any(icon => icon.Type == effect.Type && icon.Target == Buff.BuffTargetType.Enemy) && Combination.Needs(fighter.player.fighterList, effect.Type);
    }

    /// <summary>Explains the colours below what the skill does. Without room for both, a card under the mouse comes first.</summary>
    public string TellPlaces(Character fighter, SkillCore.Skill? skill, string help, bool isPointed)
    {
        if (skill is null) return Fit(ColorKey);
        var both = Fit($"{SkillWords.Describe(skill, fighter)}\n{ColorKey}");
        return Fits(both) ? both : isPointed ? Tell(fighter, skill, help) : Fit(ColorKey);
    }

    /// <summary>"Baseball Bat: 15% Stunned": what the thing on this skill does, and each stone that acts with any blow.</summary>
    string SayWhatGearAdds(Character fighter, SkillCore.Skill skill)
    {
        if (fighter.fighter is not { } own) return "";
        var lines = new List<string>();
        if (own.GetArtifactAtSkill(skill.ID, game.Content) is { } artifact && artifact.effect?.Changes(skill) != false) Add(artifact.name, artifact.effect, ItemWindow.NameSkill(artifact.description, skill));
        if (skill.maxDamage > 0)
            foreach (var worn in own.equipments ?? [])
                if (MasterItemData.Find(worn.item_id)?.GetSpiritStone(game.Content) is { } stone && stone.effect?.FilterEffect(EventType.SELF_TURN)?.Exists(ActsOnBlow) == true)
                    Add(stone.name, stone.effect, stone.description);
        return string.Concat(lines);

        void Add(string name, Item.EquipmentEffect? effect, string description) => lines.Add($"\n<color=good>{name}:</color> {Shorten(effect) ?? description}");

        static bool ActsOnBlow(Effect effect) =>
            effect.conditionType is Effect.ConditionType.ATK_ENEMY_HIT or Effect.ConditionType.ATK_ENEMY_CRI or Effect.ConditionType.ATK_ENEMY_MISS;
    }

    /// <summary>"15% Stunned", or "Attack Up or Shield". Null if the thing doesn't just bring such an effect.</summary>
    static string? Shorten(Item.EquipmentEffect? effect)
    {
        if (effect?.FilterEffect(EventType.SELF_TURN) is not { Count: > 0 } all || !all.TrueForAll(static one =>
            one is { effectType: Effect.EffectType.ADD_BUFF or Effect.EffectType.RANDOM_ADD_BUFF, conditionType: Effect.ConditionType.NONE or Effect.ConditionType.ATK_ENEMY_HIT, buffType1: not Buff.BuffType.Heal })) return null;
        return (all[0].chance < 100 ? $"{all[0].chance}% " : "") + SkillWords.ShowBuffs(string.Join(" or ", all.Select(static one => $"[{one.buffType1}]")));
    }

    /// <summary>"Otter and Jinx have marked Sable (Weakened) and strike too." The card's own text doesn't say who that is.</summary>
    string SayWhoJoins(Character fighter, SkillCore.Skill skill)
    {
        if (!skill.skillProcess.isTeamCombo) return "";
        foreach (var enemy in fighter.Enemies.Where(static enemy => enemy.IsStanding))
        {
            var mates = SkillProcess.FindMarkers(fighter, enemy).FindAll(mate => mate != fighter);
            if (mates.Count == 0) continue;
            var marks = enemy.buffList.Where(buff => skill.skillProcess.Needs.Contains(buff.buffType) && mates.Exists(mate => mate.ID == buff.fromCharacterID)).Select(static buff => FighterWords.NameOf(buff.buffType));
            var (have, strike) = mates.Count == 1 ? ("has", "strikes") : ("have", "strike");
            return $"\n<color=gold>{string.Join(" and ", mates.Select(world.NameOf))} {have} marked {world.NameOf(enemy)} ({string.Join(", ", marks)}) and {strike} too.</color>";
        }
        return "";
    }

    /// <summary>Names those whom a skill hits together, if others stand out of its reach: its text only says "enemies".</summary>
    string SayWhomItHits(Character fighter, SkillCore.Skill skill) => !skill.IsArea || skill.useOnSide != SkillCore.SideName.Enemy || Aim.Of(fighter, skill).Group is not { Count: > 0 } hit
        || !fighter.Enemies.Exists(enemy => enemy.IsStanding && !hit.Contains(enemy)) ? "" : $"\n<color=gold>Reaches only {string.Join(" and ", hit.Select(world.NameOf))}.</color>";

    /// <summary>Whoever saves spirit for such a skill should know that it isn't meant for damage.</summary>
    static string SayWhatPushingIsFor(SkillCore.Skill skill) => skill.skillProcess.PushesBack == 0 ? "" : "\n<color=gold>Made for pushing: those behind move up, where more of you reach them.</color>";

    /// <summary>Long texts are a little smaller, and the longest ones so small that they still fit.</summary>
    string Fit(string text) => Fits(text) ? text : (IsEasy(text) ? "<size=24>" : "<size=21>") + text;

    /// <summary>The text fits in letters that are easy to read.</summary>
    bool IsEasy(string text) => Fits(text) || Fits("<size=24>" + text);

    bool Fits(string text) => new TextLayout(text, TextStyles.Small with { Glyphs = game.Ui.BuffGlyphs }, view.Width!.Value).Size.Y <= SkillPanel.TextHeight;
}
