/*
 * Turns the text of five server tables into moves, cards, a card mapping, artifacts and stones.
 * Each With… method of GameContent calls one reader and stores the result in a new copy of itself.
 * ReadMoves and ReadCards also return cloned skills, which GameContent puts in place of those with
 * the same id, so the content passed in keeps its own. ReadArtifacts and ReadStones share
 * ReadEffects, which gathers several lines into one item. Cells are found by position, so a column
 * moved in a table must be moved here too.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tables;

/// <summary>Reads the tables that a server sends.</summary>
static class ContentTables
{
    /// <summary>
    /// The fewest cells a row may have. Longer rows pass.
    /// </summary>
    const int MoveCells = 11, CardCells = 20;

    /// <summary>The skill of each body part, and changed copies of the skills that get other numbers.</summary>
    public static (Dictionary<int, string> Moves, Dictionary<string, SkillCore.Skill> Changed) ReadMoves(string text, GameContent content)
    {
        var (moves, changed) = (new Dictionary<int, string>(), new Dictionary<string, SkillCore.Skill>());
        foreach (var row in CsvRow.Read(text))
        {
            // An empty cell in columns 4 to 7 passes, but text there drops the row, as does a part
            // id that is zero, negative or unreadable.
            if (!row[2].Contains("SKI") || row.Int(0) is not (> 0 and var part) || !row.IsWhole(MoveCells, 4, 5, 6, 7)) continue;
            // A later row for the same part wins. The part keeps its skill id even if the content
            // has no such skill; then only the numbers are dropped, because Copy returns null.
            moves[part] = row[2];
            Copy(row[2], content, changed)?.OverrideNormalSkill(row.Cells(MoveCells));
        }
        return (moves, changed);
    }

    /// <summary>The cards, and changed copies of the skills that get other numbers.</summary>
    public static (List<Card> Cards, Dictionary<string, SkillCore.Skill> Changed) ReadCards(string text, GameContent content)
    {
        // Used when column 19 is empty. Text in that column has already dropped the row.
        const int SideOfSkill = 10;
        var (cards, changed) = (new List<Card>(), new Dictionary<string, SkillCore.Skill>());
        // Spreadsheets write this where a formula finds nothing.
        foreach (var row in CsvRow.Read(text.Replace("#N/A", "")))
        {
            // Without a skill id in column 17, one is made from the card id, padded to three
            // digits: card 7 gives SKI_CRD_007.
            var script = row[17].Contains("SKI") ? row[17] : $"SKI_CRD_{row.Int(0):D3}";
            // Only an id made from the card number must exist in the content. One written in the
            // table is taken as it stands.
            if (row.Int(0) == 0 || !row.IsWhole(CardCells, 5, 9, 10, 11, 12, 19) || (script != row[17] && content.GetSkill(script) is null)) continue;
            var card = new Card
            {
                card_id = row.Int(0),
                card_name = row[1],
                description = row[15],
                script_id = script,
                card_type = row.Enum<Card.CardType>(4),
                card_element = row[13].Length > 0 ? row[13].ToUpperInvariant() : "Empty",
                card_sp_use = row.Int(5) * Card.SpiritOfOnePoint,
                card_use_pos = row[7],
                card_target_pos = row[8],
                card_min_damage = row.Int(9),
                card_max_damage = row.Int(10),
                card_cri_chance = row.Int(11),
                card_accuracy = row.Int(12),
                useOnSide = row.Int(19, SideOfSkill),
            };
            cards.Add(card);
            // Any text in column 18 makes the card's numbers apply to its skill. Cards with the
            // same script write to the same copy, in table order.
            if (row[18].Length > 0) Copy(script, content, changed)?.OverrideCardSkill(card);
        }
        return (cards, changed);
    }

    /// <summary>The changed copy of a skill. There is only one per skill.</summary>
    static SkillCore.Skill? Copy(string id, GameContent content, Dictionary<string, SkillCore.Skill> changed)
    {
        // The clone is made on the first request and reused afterwards, so changes from several
        // rows add up. An unknown skill gives null and is not stored. As moves are read before
        // cards, a card's clone starts from the numbers that the moves have set.
        if (!changed.TryGetValue(id, out var copy) && (copy = content.GetSkill(id)?.Clone()) is not null) changed.Add(id, copy);
        return copy;
    }

    /// <summary>The card of each body part.</summary>
    public static Dictionary<int, int> ReadCardMapper(string text)
    {
        // A row with a zero or unreadable id on either side is skipped, and a later row for the
        // same part wins. Whether the card exists isn't checked here; GetCardOfPart returns null
        // if it doesn't.
        var cards = new Dictionary<int, int>();
        foreach (var row in CsvRow.Read(text))
            if (row.Int(0) != 0 && row.Int(2) != 0) cards[row.Int(0)] = row.Int(2);
        return cards;
    }

    public static List<Artifact> ReadArtifacts(string text)
    {
        var artifacts = new List<Artifact>();
        // The event is in column 8 and its rule in columns 9 to 21. The artifact is added before
        // its rules are read, and gets them because it holds the same effect object that
        // ReadEffects goes on filling.
        ReadEffects(CsvRow.Read(text), firstColumn: 8, (row, effect) => artifacts.Add(new()
        {
            id = row.Int(0),
            item_code = row[1],
            name = row[2],
            type = row.Enum<Item.ItemSkillType>(3),
            rarity = row.Enum(4, Item.ItemRariy.COMMON),
            element = row.Enum<MasterElementData.Element>(5),
            point = row.Int(6),
            description = row[7],
            effect = effect,
        }));
        return artifacts;
    }

    public static List<SpiritStone> ReadStones(string text)
    {
        var stones = new List<SpiritStone>();
        // Stones have no columns for element and points, so the event is in column 6 and the rule
        // in columns 7 to 19.
        ReadEffects(CsvRow.Read(text), firstColumn: 6, (row, effect) => stones.Add(new()
        {
            id = row.Int(0),
            item_code = row[1],
            name = row[2],
            shape = row.Enum(3, SpiritStone.ShapeType.STAR),
            rarity = row.Enum(4, Item.ItemRariy.COMMON),
            description = row[5],
            effect = effect,
        }));
        return stones;
    }

    /// <summary>Each line is one effect. A line with an id starts a new item, and lines without one belong to the item before.</summary>
    static void ReadEffects(IEnumerable<CsvRow> rows, int firstColumn, Action<CsvRow, Item.EquipmentEffect> add)
    {
        Item.EquipmentEffect? current = null;
        foreach (var row in rows)
        {
            var moment = row.Enum<Item.EquipmentEffect.EventType>(firstColumn);
            var rule = ReadRule(row, firstColumn + 1);
            var isReadable = moment != Item.EquipmentEffect.EventType.NONE && rule is not null;
            if (row.Int(0) != 0)
            {
                // If the first line of an item is unreadable, the item is left out, and null makes
                // the lines that belong to it be skipped too, so that they don't end up with the
                // item before.
                current = isReadable ? new() : null;
                if (current is not null) add(row, current);
            }
            if (current is null || !isReadable) continue;
            // Rules are grouped by event in table order. An item whose three lines name events A,
            // A and B gets two rules under A and one under B.
            if (!current.effectList.TryGetValue(moment, out var rules)) current.effectList.Add(moment, rules = []);
            rules.Add(rule!);
        }
    }

    /// <summary>Null for an effect that doesn't say what it changes.</summary>
    static Item.EquipmentEffect.Effect? ReadRule(CsvRow row, int at)
    {
        // An empty chance means 100, while a written 0 stays 0. The buff names and the target must
        // match in case, unlike the other names.
        var rule = new Item.EquipmentEffect.Effect
        {
            conditionType = row.Enum<Item.EquipmentEffect.Effect.ConditionType>(at),
            conditionMagnitude = row.Float(at + 1),
            conditionPosition = row.Enum(at + 2, BaseEnemyAi.TargetType.NONE),
            effectType = row.Enum<Item.EquipmentEffect.Effect.EffectType>(at + 3),
            buffType1 = row.Enum(at + 4, Buff.BuffType.None, ignoreCase: false),
            buffType2 = row.Enum(at + 5, Buff.BuffType.None, ignoreCase: false),
            target = row.Enum<Buff.BuffTargetType>(at + 6, ignoreCase: false),
            skillStatType = row.Enum(at + 7, SkillCore.ExtraSkillStatType.NONE),
            fighterStatType = row.Enum<Fighter.ExtraStatsType>(at + 8),
            magnitude1 = row.Float(at + 9),
            magnitude2 = row.Float(at + 10),
            turn = row.Int(at + 11),
            chance = row.Int(at + 12, 100),
        };
        // Which column must be filled depends on the effect type. For the types not named here it
        // is buffType1, so a rule with only buffType2 is dropped.
        var changes = rule.effectType switch
        {
            Item.EquipmentEffect.Effect.EffectType.NONE => false,
            Item.EquipmentEffect.Effect.EffectType.FIGHTER_STAT => rule.fighterStatType != Fighter.ExtraStatsType.NONE,
            Item.EquipmentEffect.Effect.EffectType.SKILL_STAT or Item.EquipmentEffect.Effect.EffectType.RANDOM_SKILL_STAT =>
                rule.skillStatType != SkillCore.ExtraSkillStatType.NONE,
            _ => rule.buffType1 != Buff.BuffType.None,
        };
        return changes ? rule : null;
    }
}
