/*
 * Checks the fighter record: what a new one gets from its class, how level choices and equipment
 * change it, and how it passes through JSON. Most tests start from Fighter.Create, change a few
 * fields, call one method and compare the fields left behind. Several call the method twice or
 * work on a copy, because computing must not add up and a copy must not share its equipment.
 * GameContent supplies the tables where stats or artifacts depend on them.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Tests.Records;

public sealed class FighterTests
{
    [Theory]
    [InlineData(Fighter.Class.AllRounder, 80, 60, 100, "SKI_ARD_001", "5 6", "EARTH")]
    [InlineData(Fighter.Class.Bodyguard, 120, 30, 60, "SKI_BDG_015", "1 2", "ELECTRIC")]
    [InlineData(Fighter.Class.Duelist, 60, 70, 140, "SKI_DUL_001", "3 4", "EARTH")]
    [InlineData(Fighter.Class.Stalker, 70, 40, 100, "SKI_STK_015", "14 15", "WIND")]
    [InlineData(Fighter.Class.Acrobat, 70, 90, 120, "SKI_ACB_002", "13 17", "WATER")]
    [InlineData(Fighter.Class.Trickster, 80, 50, 80, "SKI_TST_004", "7 8", "FIRE")]
    [InlineData(Fighter.Class.Destroyer, 90, 10, 110, "SKI_DTY_002", "9 43", "FIRE")]
    [InlineData(Fighter.Class.Brawler, 100, 20, 90, "SKI_BRL_001", "11 28", "ELECTRIC")]
    public void A_new_fighter_has_the_stats_skills_cards_and_element_of_its_class(Fighter.Class kind, int health, int speed, int attack, string firstSkill, string cards, string element)
    {
        var fighter = Fighter.Create(kind, 1);
        Assert.Equal((health, speed, attack), (fighter.total_health, fighter.total_speed, fighter.total_attack));
        Assert.Equal((firstSkill, 3), (fighter.skills![0].skill_code, fighter.skills.Count));
        Assert.Equal(cards, string.Join(' ', fighter.cards.Select(card => card.card_id)));
        Assert.Equal(element, fighter.element);
    }

    [Fact]
    public void Seeing_a_team_as_in_battle_leaves_its_records_alone()
    {
        // Another thread may be reading them just then.
        var fighter = Fighter.Create(Fighter.Class.Destroyer, 1, level: 6);
        // The value does not follow from the fighter's choices. Power in battle must not be built
        // on it, and the record must still hold it afterwards, so the extras have to be worked out
        // apart from the record.
        fighter.extra_attack = 77;
        Assert.NotEqual(fighter.total_attack + 77, ReadyTeam.Of([fighter], GameContent.BuiltIn, new())[0].Power);
        Assert.Equal(77, fighter.extra_attack);
    }

    [Fact]
    public void Core_choices_add_up_and_computing_them_twice_changes_nothing()
    {
        // The choices on the fire path: base stats at level 2, attack at level 4, critical damage at level 6.
        var fighter = Fighter.Create(Fighter.Class.Destroyer, 1, level: 6);
        (fighter.stats_upgrade_1, fighter.stats_upgrade_2, fighter.stats_upgrade_3) = (1, 2, 3);
        fighter.generateExtraStatus(true, GameContent.BuiltIn);
        // The second call must set the extras again, not add to them. The totals are 3, 3 and 12
        // above the 90, 10 and 110 of a new Destroyer.
        fighter.generateExtraStatus(true, GameContent.BuiltIn);
        Assert.Equal((93, 13, 122), (Stat(Fighter.ExtraStatsType.EXTRA_HP), Stat(Fighter.ExtraStatsType.EXTRA_SPEED), Stat(Fighter.ExtraStatsType.EXTRA_ATTACK)));
        Assert.Equal(7, fighter.extra_criDamage);

        int Stat(Fighter.ExtraStatsType type) => fighter.GetBaseStatByType(type);
    }

    [Fact]
    public void Levels_keep_their_core_choice_and_levels_three_and_five_bring_a_skill_point()
    {
        var fighter = Fighter.Create(Fighter.Class.Duelist, 1);
        List<int> points = [];
        for (var level = 2; level <= Fighter.HighestLevel; level++)
        {
            // The choice differs for each level, from 12 to 16, so a value stored under the wrong
            // level would show.
            fighter.UpdateUpgradeCoreSlot(level, 10 + level);
            points.Add(fighter.skill_point);
        }
        // The points are noted after levels 2 to 6, and they rise on reaching 3 and 5 only.
        Assert.Equal([0, 1, 1, 2, 2], points);
        Assert.Equal([12, 13, 14, 15, 16], Enumerable.Range(2, 5).Select(fighter.GetCorePathUpgradedAtLevel));
    }

    /// <summary>The first skill has an artifact that takes six of ten spirit points. The test tries to equip the same one or an equal one, on the first or the second skill.</summary>
    [Theory]
    [InlineData(1, 3, "")]
    [InlineData(2, 2, "")]
    [InlineData(2, 3, Fighter.TooFewSpiritPoints)]
    public void Replacing_an_artifact_frees_its_spirit_points(int rid, int slot, string refusal)
    {
        var content = GameContent.BuiltIn.WithArtifacts("id\n20005,ITM_ATF_002,Boxing Glove,ATTACK,COMMON,WATER,6,,ALWAYS,NONE,,,FIGHTER_STAT,,,,,EXTRA_SPEED,5,,2,");
        var fighter = Fighter.Create(Fighter.Class.Acrobat, 1);
        fighter.SetEquipment(Fighter.FirstSkillSlot, new() { rid = 1, item_id = 20005 });
        // Moving the same thing (rid 1) or replacing it in its slot frees six points before six
        // are spent. An equal one in the other slot would need 12 of 10 and is refused.
        Assert.Equal(refusal, fighter.WhyNotEquip(new() { rid = rid, item_id = 20005, item_type = "artifact" }, slot, content));
    }

    /// <summary>
    /// A picture from another host is kept, and so is null for generation 1. Generation 2 gets a
    /// card even without an image. With a storage address, the card's own address follows it
    /// without its scheme.
    /// </summary>
    [Theory]
    [InlineData(2, null, null, "", "https://art.example/nft-fighter-card/g/4x/7.png")]
    [InlineData(2, "sheet", "https://art.example/nft-fighter-image/4x/7.png", "", "https://art.example/nft-fighter-card/no-bg/7.png")]
    [InlineData(1, "sheet", "https://art.example/nft-fighter-image/4x/7.png", "https://storage.example/",
        "https://storage.example/art.example/nft-fighter-card/no-bg/7.png")]
    [InlineData(1, null, "https://elsewhere.example/4x/7.png", "https://storage.example/", "https://elsewhere.example/4x/7.png")]
    [InlineData(1, null, null, "", null)]
    public void Pictures_of_imported_fighters_have_their_own_addresses(int generation, string? sheet, string? image, string storage, string? card)
    {
        var fighter = new Fighter { token_id = 7, generation_id = generation, fighter_sheet_url = sheet, image = image };
        fighter.FindPictures("https://art.example", storage);
        // FindPictures writes its result into the field it reads, so a second call must recognise
        // a finished address and leave it as it is.
        fighter.FindPictures("https://art.example", storage);
        Assert.Equal(card, fighter.image);
    }

    [Fact]
    public void What_a_copy_puts_on_changes_nothing_for_the_fighter()
    {
        var fighter = Fighter.Create(Fighter.Class.AllRounder, 1);
        fighter.SetEquipment(0, new() { rid = 1, item_id = 10035 });
        // The copy uses the same slot on purpose: if it shared the equipment list, this would
        // overwrite the fighter's own item.
        fighter.Copy().SetEquipment(0, new() { rid = 2, item_id = 10025 });
        Assert.Equal((1, 10035), (fighter.equipments![0].rid, fighter.equipments[0].item_id));
    }

    [Fact]
    public void A_thing_leaves_its_old_slot_when_it_comes_into_another()
    {
        var fighter = Fighter.Create(Fighter.Class.AllRounder, 1);
        // The equal rid marks both as the same thing, so the entry in slot 2 has to go when slot 3
        // is filled.
        foreach (var slot in (int[])[2, 3]) fighter.SetEquipment(slot, new() { rid = 1, item_id = 20005 });
        Assert.Equal(3, Assert.Single(fighter.equipments!).slot_id);
    }

    [Fact]
    public void A_fighter_is_unchanged_after_serialization()
    {
        var fighter = Fighter.Create(Fighter.Class.Acrobat, 7, level: 4);
        // Quotes, angle brackets and ë are characters that JSON writers may escape, so they have
        // to survive both ways.
        fighter.name = "Zoë \"the Kick\" <b>";
        fighter.equipments = [new Fighter.EquippedItem { item_id = 701, slot_id = 2 }];
        var back = GameJson.Read<Fighter>(GameJson.Write(fighter))!;
        Assert.Equal(GameJson.Write(fighter), GameJson.Write(back));
        // Equal texts alone would miss a field that is never written, so two values are compared
        // directly.
        Assert.Equal((fighter.name, 701), (back.name, back.equipments![0].item_id));
    }

    [Fact]
    public void Missing_fields_keep_their_defaults_and_unreadable_fighters_are_skipped()
    {
        var reply = GameJson.Read<FightersResponse>(
            """{"fighters":[{"fighter_id":1,"name":null},{"fighter_id":"no number"},null,{"fighter_id":3,"class_id":1,"cards":null,"skill_upgrade_1":null}]}""")!;
        // The fighter with an unreadable number and the null entry drop out without spoiling the
        // rest of the list.
        Assert.Equal([1, 3], reply.fighters.Select(fighter => fighter.fighter_id));
        // Computing the stats must also work for a fighter with nulls in its record.
        reply.fighters[1].generateExtraStatus(true, GameContent.BuiltIn);
        // A null for cards gives way to two cards, while skill_upgrade_1 may be null and stays so.
        Assert.Equal((2, null), (reply.fighters[1].cards.Count, reply.fighters[1].skill_upgrade_1));
        Assert.Equal(("", 20, 200), (reply.fighters[0].name, reply.fighters[0].max_level, reply.fighters[0].next_level_exp));
    }
}
