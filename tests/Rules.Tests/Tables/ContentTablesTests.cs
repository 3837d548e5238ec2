/*
 * Feeds short comma-separated texts to the With methods of GameContent and checks which rows are
 * accepted and how their cells are read. The headers name fewer columns than the rows have, so it
 * is the position of a cell that counts. Each call returns content with the new table, and
 * GameContent.BuiltIn must stay as it was, because the tests share it. Rows that can't be used are
 * dropped or leave the existing entry alone.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Tests.Tables;

public class ContentTablesTests
{
    [Fact]
    public void Moves_of_body_parts_replace_the_numbers_of_their_skills()
    {
        var content = GameContent.BuiltIn.WithMoves("part,name,skill\r\n12,Boots,SKI_ACB_001,,3,9,5,88,oxxx,ooxx,A kick.\r\n13,Cap,none\r\nx,Cap,SKI_ACB_002\r\n");
        // Part 13 names no skill and x is not a number, so only part 12 remains.
        Assert.Equal(new Dictionary<int, string> { [12] = "SKI_ACB_001" }, content.SkillOfPart);
        var skill = content.GetSkill("SKI_ACB_001")!;
        Assert.Equal((3, 9, 5, 88, "oxxx", "ooxx", "A kick."),
            (skill.minDamage, skill.maxDamage, skill.criticalChance, skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, skill.description));
        // The changed skill has to be a new object, or the numbers would get into the built-in
        // content too.
        Assert.NotEqual(9, GameContent.BuiltIn.GetSkill(skill.ID)!.maxDamage);
    }

    [Theory]
    [InlineData("12,Boots,SKI_ACB_001,,3,9")]
    [InlineData("12,Boots,SKI_ACB_001,,3,nine,5,88,oxxx,ooxx,A kick.")]
    public void A_row_with_missing_numbers_leaves_a_skill_as_it_is(string row)
    {
        var skill = GameContent.BuiltIn.WithMoves("part,name,skill\n" + row).GetSkill("SKI_ACB_001");
        // The same object must come back, which shows that the readable numbers of a bad row are
        // not applied either.
        Assert.Same(GameContent.BuiltIn.GetSkill("SKI_ACB_001"), skill);
    }

    [Fact]
    public void Cards_find_their_script_by_name_or_by_number()
    {
        var content = GameContent.BuiltIn.WithCards("""
            id,name
            12,Rope,,,attack,3,,oooo,ooxx,4,6,#N/A,90,fire,,Pull.,,SKI_CRD_012,,
            1,Cat,,,buff,,,,,,,,,,,Purr.,,,,3
            999,Ghost,,,,,,,,,,,,,,,,,,
            0,Nothing,,,,,,,,,,,,,,,,SKI_CRD_001,,
            13,Torn,,,attack,3,,oooo
            """);
        // Card 1 names no script and finds it by its number. Numbers 999 and 0 and the row that
        // breaks off are dropped. Card 1 ends in 3 and gets that as useOnSide, while card 12
        // leaves the cell empty and gets 10.
        Assert.Equal(
            [("SKI_CRD_012", Card.CardType.ATTACK, 60, 0, "FIRE", 10), ("SKI_CRD_001", Card.CardType.BUFF, 0, 0, "Empty", 3)],
            content.Cards.Select(card => (card.script_id, card.card_type, card.card_sp_use, card.card_cri_chance, card.card_element, card.useOnSide)));

        // An empty text falls back to the default list itself.
        Assert.Same(MasterCardData.defaultCards, content.WithCards("").Cards);
    }

    [Fact]
    public void Lines_without_a_number_add_rules_to_the_artifact_above()
    {
        const string Speed = "ALWAYS,NONE,,,FIGHTER_STAT,,,,,EXTRA_SPEED,5,,2,";
        var content = GameContent.BuiltIn.WithArtifacts($"""
            id
            ,,,,,,,,{Speed}
            7,ART_7,Ring,attack,epic,fire,3,Fast,{Speed}
            ,,,,,,,,{Speed}
            ,,,,,,,,SELF_TURN,CHECK_HP_LESS,0.5,BACKLINE,ADD_BUFF,Stunned,,Enemy,,,1,,1,40
            ,,,,,,,,SELF_TURN,CHECK_HP_LESS,0.5,BACKLINE,ADD_BUFF,STUNNED,,Enemy,,,1,,1,40
            8,ART_8,Broken,attack,epic,fire,3,Its event is missing
            ,,,,,,,,{Speed}
            """);

        // Artifact 8 is dropped for lack of an event, and the rule below it must not fall to
        // artifact 7.
        var ring = Assert.Single(content.Artifacts);
        Assert.Equal((7, Item.ItemRariy.EPIC, MasterElementData.Element.FIRE, 3), (ring.id, ring.rarity, ring.element, ring.point));
        // Two ALWAYS rules are left: the one on the artifact's own line and the one below. The
        // line above the artifact has nothing to belong to.
        Assert.Equal(2, ring.effect!.FilterEffect(Item.EquipmentEffect.EventType.ALWAYS)!.Count);
        // The two SELF_TURN lines differ only in the case of the buff's name, and just one of them
        // becomes a rule.
        var stun = Assert.Single(ring.effect.FilterEffect(Item.EquipmentEffect.EventType.SELF_TURN)!);
        Assert.Equal((0.5f, BaseEnemyAi.TargetType.BACKLINE, Buff.BuffType.Stunned, Buff.BuffTargetType.Enemy, 40),
            (stun.conditionMagnitude, stun.conditionPosition, stun.buffType1, stun.target, stun.chance));
    }

    [Fact]
    public void Stones_are_read_with_their_shape_and_rules()
    {
        var content = GameContent.BuiltIn.WithStones("id\n4,STN_4,Ruby,hexagon,rare,Hot,ROUND_START,NONE,,,SKILL_STAT,,,,CRITICAL,,3,,1,100");
        var ruby = Assert.Single(content.Stones);
        // Single also fails if the row yields no rule or more than one for this event.
        var rule = Assert.Single(ruby.effect!.FilterEffect(Item.EquipmentEffect.EventType.ROUND_START)!);
        Assert.Equal((SpiritStone.ShapeType.HEXAGON, SkillCore.ExtraSkillStatType.CRITICAL, 3f, 1), (ruby.shape, rule.skillStatType, rule.magnitude1, rule.turn));
    }
}
