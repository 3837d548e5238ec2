using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Records.Item.EquipmentEffect;

namespace Dorvane.Client.Battle;

/// <summary>Writes for the panel what a skill does to its targets.</summary>
/// <param name="view">Where it will be shown. Its width depends on the number of buttons.</param>
sealed class SkillText(GameHost game, BattleWorld world, TextView view)
{
    /// <summary>Letters that are still easy to read, and the smallest ones, for a text that can't be shorter.</summary>
    const int Easy = 23, Smallest = 16;

    /// <summary>Explains the colours of the places under the skills.</summary>
    const string ColorKey = """
        <color=gold>Yellow</color>: where to stand. <color=#FF549E>Pink</color>: whom it hits.
        <color=good>Green</color>: whom it helps. Joined: all at once.
        White edge: where the fighter stands now.
        """;

    /// <summary>What a skill does and what help it needs, and as far as there is room all else about it, the most important first.</summary>
    /// <param name="targets">The fighters that would be hit now.</param>
    public string Tell(Character fighter, SkillCore.Skill skill, string help, IReadOnlyList<Character>? targets = null)
    {
        var text = SkillWords.Describe(skill, fighter, targets) + (help.Length > 0 ? $"\n<color=yellow>{help}</color>" : "");
        string[] more = [SayWhatItOpens(fighter, skill), SayWhatItemsCost(fighter, skill), .. SayWhatGearAdds(fighter, skill), .. ExplainWords(fighter, skill)];
        foreach (var line in more)
            if (line.Length > 0 && Fits($"{text}\n{line}", Easy)) text += "\n" + line;
        return Fit(text);
    }

    /// <summary>The lasting effects that a skill brings, and a cure. What a team combination needs comes first, because there may be room for only one.</summary>
    static IEnumerable<string> ExplainWords(Character fighter, SkillCore.Skill skill)
    {
        // Some skill texts have a short word for spirit.
        if (skill.description.Contains(" FS", StringComparison.Ordinal)) yield return "<color=spirit>FS</color> : spirit";
        var effects = SkillWords.EffectsOf(skill).Where(static kind => kind.Hint.Length > 0 && (kind.Expire != Buff.BuffEvent.None || kind.Type is Buff.BuffType.SetCombo or Buff.BuffType.Cure));
        // No sign stands for it.
        if (skill.description.Contains($"[{Buff.BuffType.Drain}]", StringComparison.Ordinal)) effects = effects.Append(BuffKind.Of(Buff.BuffType.Drain));
        foreach (var effect in effects.OrderByDescending(IsMark)) yield return SkillWords.Explain(effect, fighter) + (IsMark(effect) ? ", and is marked" : "");

        bool IsMark(BuffKind effect) => Combination.Needs(fighter.player.fighterList, effect.Type)
            && skill.ComingIcons.Any(icon => icon.Type == effect.Type && icon.Target == Buff.BuffTargetType.Enemy);
    }

    string SayWhatItOpens(Character fighter, SkillCore.Skill skill) =>
        Combination.FindOpened(fighter, skill) is var (mate, combination) ? $"<color=gold>Sets up {world.NameOf(mate)}'s {combination.name} this round.</color>" : "";

    string SayWhatItemsCost(Character fighter, SkillCore.Skill skill) => skill != fighter.itemSkill ? ""
        : $"<color=spirit>{(skill.useOnSide == SkillCore.SideName.Self ? $"Only for {world.NameOf(fighter)}. " : "")}Doesn't cost a turn, but only one item each turn.</color>";

    /// <summary>Explains the colours below what the skill does. Without room for both, a card under the mouse comes first.</summary>
    public string TellPlaces(Character fighter, SkillCore.Skill? skill, string help, bool isPointed)
    {
        if (skill is null) return Fit(ColorKey);
        var both = $"{SkillWords.Describe(skill, fighter)}\n{ColorKey}";
        return Fits(both, Easy) ? Fit(both) : isPointed ? Tell(fighter, skill, help) : Fit(ColorKey);
    }

    /// <summary>"Baseball Bat: 15% Stunned": what the thing on this skill does, and each stone that acts with any blow. The skill's numbers have the rest.</summary>
    IEnumerable<string> SayWhatGearAdds(Character fighter, SkillCore.Skill skill)
    {
        if (fighter.fighter is not { } own) yield break;
        if (own.GetArtifactAtSkill(skill.ID, game.Content) is { } artifact && (artifact.effect is not { } does || does.Changes(skill) && does.FilterEffect(EventType.GAME_START) is null))
            yield return Line(artifact.name, artifact.effect, ItemWindow.NameSkill(artifact.description, skill));
        if (skill.DealsDamage)
            foreach (var worn in own.equipments ?? [])
                if (MasterItemData.Find(worn.item_id)?.GetSpiritStone(game.Content) is { } stone && stone.effect?.FilterEffect(EventType.SELF_TURN)?.Exists(ActsOnBlow) == true)
                    yield return Line(stone.name, stone.effect, stone.description);

        static string Line(string name, Item.EquipmentEffect? effect, string description) => $"<color=good>{name}:</color> {Shorten(effect) ?? description}";

        static bool ActsOnBlow(Effect effect) =>
            effect.conditionType is Effect.ConditionType.ATK_ENEMY_HIT or Effect.ConditionType.ATK_ENEMY_CRI or Effect.ConditionType.ATK_ENEMY_MISS;
    }

    /// <summary>"15% Stunned", or "Attack Up or Shield". Null if the thing doesn't just bring such an effect.</summary>
    static string? Shorten(Item.EquipmentEffect? effect)
    {
        if (effect?.FilterEffect(EventType.SELF_TURN) is not { Count: > 0 } all || !all.TrueForAll(JustBringsEffect)) return null;
        return (all[0].chance < 100 ? $"{all[0].chance}% " : "") + SkillWords.ShowBuffs(string.Join(" or ", all.Select(static one => $"[{one.buffType1}]")));

        static bool JustBringsEffect(Effect one) => one.effectType is Effect.EffectType.ADD_BUFF or Effect.EffectType.RANDOM_ADD_BUFF
            && one.conditionType is Effect.ConditionType.NONE or Effect.ConditionType.ATK_ENEMY_HIT && one.buffType1 != Buff.BuffType.Heal;
    }

    /// <summary>Long texts have smaller letters, so that none leaves the panel.</summary>
    string Fit(string text)
    {
        if (Fits(text)) return text;
        var size = Easy;
        while (!Fits(text, size) && size > Smallest) size--;
        return $"<size={size}>{text}";
    }

    /// <param name="size">Smaller letters than usual.</param>
    bool Fits(string text, int? size = null) =>
        new TextLayout(size is null ? text : $"<size={size}>{text}", TextStyles.Small with { Glyphs = game.Ui.BuffGlyphs }, view.Width!.Value).Size.Y <= SkillInfo.TextHeight;
}
