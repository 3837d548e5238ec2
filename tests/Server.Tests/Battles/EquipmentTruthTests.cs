using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Tests.Battles;

/// <summary>Compares the descriptions of stones and artifacts with their effect in a battle.</summary>
public class EquipmentTruthTests
{
    static readonly (string Name, Func<Character, SkillCore.Skill, float> Read)[] Numbers =
    [
        ("Damage", static (_, skill) => skill.extraDamage), ("Lowest damage", static (_, skill) => skill.minDamage),
        ("Highest damage", static (_, skill) => skill.maxDamage),
        ("Critical chance", static (fighter, skill) => fighter.criRate + skill.criticalChance), ("Critical damage", static (fighter, _) => fighter.criDamage),
        ("Accuracy", static (fighter, skill) => fighter.accuracy + skill.accuracy), ("Attack", static (fighter, _) => fighter.Power),
        ("Speed", static (fighter, _) => fighter.Speed), ("HP", static (fighter, _) => fighter.maxHP), ("Dodge", static (fighter, _) => fighter.dodge),
        ("Defense", static (fighter, _) => fighter.defense), ("Move resistance", static (fighter, _) => fighter.resMove),
        ("Stun resistance", static (fighter, _) => fighter.resStun), ("Debuff resistance", static (fighter, _) => fighter.resDebuf),
    ];

    [Fact]
    public void Equipment_adds_exactly_what_its_description_says()
    {
        var tried = 0;
        foreach (var item in MasterItemData.masterItemList)
        {
            var (text, effect) = item.GetArtifact(ContentTable.Content) is { } artifact ? (artifact.description, artifact.effect)
                : item.GetSpiritStone(ContentTable.Content) is { } stone ? (stone.description, stone.effect) : default;
            if (effect is null) continue;
            // Luck changes no number that could be compared. Percentages of damage are added at each turn, everything else at the start.
            var moment = text.EndsWith("%.") ? Item.EquipmentEffect.EventType.SELF_TURN : Item.EquipmentEffect.EventType.GAME_START;
            if (!effect.effectList.ContainsKey(moment) || !text.Contains(" +") || text.Contains("luck")) continue;
            Assert.Equal(text, Measure(item));
            Assert.Single(Wear(item).SelectEquipmentEvent(moment, ContentTable.Content)!);
            tried++;
        }
        Assert.InRange(tried, 30, 100);
    }

    [Theory]
    [InlineData(20005, 2, "")]
    [InlineData(20007, 2, "This artifact not match the spirit point.")]
    [InlineData(20013, 2, "Mismatched types. Should be the attack type")]
    [InlineData(20025, 2, Fighter.TooFewSpiritPoints)]
    [InlineData(20025, 3, "")]
    [InlineData(20005, 0, "Boxing Glove doesn't fit here.")]
    [InlineData(20005, 6, "")] // the second card's
    [InlineData(20005, 7, "Boxing Glove doesn't fit here.")]
    [InlineData(10032, 0, "")]
    [InlineData(10032, 1, "Strong Mind Stone doesn't fit here.")]
    [InlineData(139, 10, "")]
    [InlineData(134, 10, "Exp Booster 10 % doesn't fit here.")]
    public void Unsuitable_equipment_is_refused_with_a_reason(int item, int slot, string reason)
    {
        // Two of ten earth points are left. Replacing the item in slot 3 gives back six.
        var fighter = Fighter.Create(Fighter.Class.Duelist, 1);
        (fighter.spiritPoints, fighter.spirit_socket_1, fighter.spirit_socket_2) = (new() { ["EARTH"] = 10 },
            (int)SpiritStone.ShapeType.TRIANGLE, (int)SpiritStone.ShapeType.HEXAGON);
        fighter.equipments = [new() { rid = 1, item_id = 20025, slot_id = 3 }, new() { rid = 2, item_id = 20004, slot_id = 4 }];
        Assert.Equal(reason, fighter.WhyNotEquip(MasterItemData.Find(item)!, slot, ContentTable.Content));
    }

    /// <summary>A plaster helps all healing of its wearer, and a toolbox needs a skill that sets it off: no card that is only cast.</summary>
    [Theory]
    [InlineData(20008, "SKI_TST_002", true)]
    [InlineData(20008, "SKI_CRD_008", false)]
    [InlineData(20012, "SKI_TST_002", true)]
    [InlineData(20012, "SKI_CRD_008", false)]
    public void A_skill_names_only_an_artifact_that_changes_it(int artifact, string skill, bool isChanged) =>
        Assert.Equal(isChanged, MasterItemData.Find(artifact)!.GetArtifact(ContentTable.Content)!.effect!.Changes(ContentTable.Content.GetSkill(skill)!));

    /// <summary>For a stone that weakens who hits its wearer.</summary>
    [Theory]
    // Less rare, but no blow misses any more.
    [InlineData(10029, true)]
    // A little more speed isn't worth something rarer.
    [InlineData(10034, false)]
    // It only helps once a team-mate has fallen.
    [InlineData(10019, false)]
    public void A_rare_stone_is_given_up_only_for_a_clear_gain(int other, bool isBetter)
    {
        var fighter = Fighter.Create(Fighter.Class.Duelist, 1);
        (fighter.spirit_socket_1, fighter.equipments) = ((int)SpiritStone.ShapeType.HEXAGON, [new() { rid = 1, item_id = 10009, slot_id = 0 }]);
        Assert.Equal(isBetter, new GearWorth(fighter, [fighter], ContentTable.Content, new()).Gain(0, MasterItemData.Find(other)!) > 0);
    }

    /// <summary>Rampage works only from the second and the third place.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void A_thing_for_a_skill_helps_only_where_the_skill_can_be_used(int place, bool helps)
    {
        var team = Enumerable.Range(1, 4).Select(static id => Fighter.Create(Fighter.Class.AllRounder, id)).ToList();
        var (wearer, bat) = (team[place], MasterItemData.Find(20025)!);
        wearer.spiritPoints = new() { ["EARTH"] = 10 };
        Assert.Equal(helps, new GearWorth(wearer, team, ContentTable.Content, new()).Gain(Fighter.FirstSkillSlot, bat) > 0);
    }

    /// <summary>The boots turn one buff of their wearer into a better one. A duelist has a skill that brings it. A card takes much spirit, so it seldom does.</summary>
    [Fact]
    public void A_thing_that_improves_a_buff_counts_as_often_as_its_wearer_gets_that()
    {
        const string shielding = "SKI_CRD_002", evading = "SKI_CRD_111";
        Assert.Equal(0, Gain(Fighter.Class.Acrobat, shielding));
        Assert.InRange(Gain(Fighter.Class.Acrobat, evading), 1, Gain(Fighter.Class.Duelist, shielding) / 2);

        static float Gain(Fighter.Class kind, string card)
        {
            var fighter = Fighter.Create(kind, 1);
            (fighter.cards, fighter.spiritPoints) = ([new Card { script_id = card }], new() { ["WIND"] = 10 });
            return new GearWorth(fighter, [], ContentTable.Content, new()).Gain(Fighter.FirstCardSlot - 1, MasterItemData.Find(20024)!);
        }
    }

    /// <summary>A cast card names healing among its effects, but brings none.</summary>
    [Theory]
    [InlineData("SKI_CRD_SP_002", false)]
    [InlineData("SKI_CRD_094", true)]
    public void Stronger_healing_helps_only_whoever_heals(string card, bool heals)
    {
        var fighter = Fighter.Create(Fighter.Class.Acrobat, 1);
        (fighter.cards, fighter.spiritPoints) = ([new Card { script_id = card }], new() { ["FIRE"] = 10 });
        Assert.Equal(heals, new GearWorth(fighter, [], ContentTable.Content, new()).Gain(Fighter.FirstCardSlot - 1, MasterItemData.Find(20008)!) > 0);
    }

    /// <summary>Compares a fighter with and without the item, and describes the difference in the words of the item's description.</summary>
    static string Measure(Item item)
    {
        var (bare, worn) = (Stand(null), Stand(item));
        var gains = Numbers.Select(number => (number.Name, Gain: number.Read(worn.Fighter, worn.Skill) - number.Read(bare.Fighter, bare.Skill)))
            .Where(static one => one.Gain != 0).ToList();
        // The fighter's attack can add up to as much again.
        if (gains is [("Lowest damage", 1), ("Highest damage", 1)]) return "Lowest and highest damage +1 to +2.";
        if (gains is [("Damage", var share)]) return $"Damage +{share:0%}.";
        return string.Join(" and ", gains.Select(static (one, index) => $"{(index == 0 ? one.Name : one.Name.ToLowerInvariant())} +{one.Gain}{(one.Name is "Lowest damage" or "Highest damage" ? $" to +{2 * one.Gain}" : "")}")) + ".";
    }

    static (Character Fighter, SkillCore.Skill Skill) Stand(Item? item)
    {
        var fighter = Wear(item);
        var battle = new PlayCore(new()
        {
            Seed = 1,
            Content = ContentTable.Content,
            Team = [fighter],
            Opponents = [Fighter.Create(Fighter.Class.Duelist, 2)],
            Kind = new(PlayCore.GameMode.PVP, PvpType.AI_VS_AI),
        });
        var stands = battle.player1.fighterList[0];
        stands.OnSelfTurnEffect(isTurnBegin: true, []);
        return (stands, stands.skillList.Find(skill => skill.ID == fighter.skills![0].skill_code)!);
    }

    static Fighter Wear(Item? item)
    {
        var fighter = Fighter.Create(Fighter.Class.Duelist, 1);
        if (item is not null) fighter.equipments = [new() { item_id = item.item_id, slot_id = item.IsStone ? 0 : Fighter.FirstSkillSlot }];
        return fighter;
    }
}
