using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Server.Roster;

/// <summary>
/// The differences between recruits of the same class. Each is of one of six kinds, which have different skills. Its clothes have elements, and rarer recruits can wear more artifacts.
/// All of it follows from the token id, so nothing is stored.
/// </summary>
static class Lineage
{
    const int KindsOfClass = 6, Usual = 1, Masks = 3000, Trousers = 4000;

    /// <summary>For each class, a kind with strong skills that can be trained. All epic and legendary fighters are of this kind, and so are rare ones that would be of the usual kind.</summary>
    static readonly int[] Finest = [4, 6, 4, 2, 4, 5, 5, 4];

    static readonly string[] Elements = ["FIRE", "WATER", "WIND", "EARTH", "ELECTRIC"];

    /// <summary>The element of all that legends wear. It adds most health, with which they win most fights.</summary>
    const string OfLegends = "WATER";

    /// <summary>For each class, the elements whose artifacts make it strongest, the best first; see docs/balance.md. Rare fighters master them besides their own.</summary>
    static readonly string[][] Helpful =
    [
        ["ELECTRIC", "EARTH", "WATER"], ["ELECTRIC", "FIRE", "EARTH"], ["WIND", "EARTH", "ELECTRIC"], ["EARTH", "ELECTRIC", "WATER"],
        ["FIRE", "WIND", "EARTH"], ["ELECTRIC", "WATER", "FIRE"], ["EARTH", "ELECTRIC", "WATER"], ["ELECTRIC", "EARTH", "WATER"],
    ];

    /// <summary>How many elements a fighter masters, and its points of each. These may only grow, because fighters already wear things by them.</summary>
    static (int Elements, int Points) MasteryOf(Fighter.Rarity rarity) => rarity switch
    {
        Fighter.Rarity.Legendary => (5, 20),
        Fighter.Rarity.Epic => (3, 15),
        Fighter.Rarity.Rare => (2, 15),
        _ => (1, 15),
    };

    public static void Dress(Fighter fighter)
    {
        var dice = new Dice((ulong)fighter.token_id);
        var kind = dice.Next(1, KindsOfClass + 1);
        if (fighter.rarity_id >= (int)Fighter.Rarity.Epic || kind == Usual && fighter.rarity_id == (int)Fighter.Rarity.Rare) kind = Finest[fighter.class_id - 1];
        fighter.sub_class_id = (fighter.class_id - 1) * KindsOfClass + kind;
        (fighter.body_part_top_face_id, fighter.body_part_pant_id) = (Masks + fighter.sub_class_id, Trousers + fighter.sub_class_id);
        (fighter.body_part_top_face, fighter.body_part_pant) = (NameOf(fighter.sub_class_id, 1), NameOf(fighter.sub_class_id, 2));
        (fighter.body_part_top_element, fighter.body_part_face_element, fighter.body_part_pant_element) = (dice.Pick(Elements), dice.Pick(Elements), dice.Pick(Elements));
        fighter.element = fighter.body_part_body_element = dice.Pick(Elements);
        if (fighter.rarity_id == (int)Fighter.Rarity.Legendary) (fighter.body_part_top_element, fighter.body_part_face_element, fighter.body_part_pant_element) = (OfLegends, OfLegends, OfLegends);
        var (elements, points) = MasteryOf((Fighter.Rarity)fighter.rarity_id);
        fighter.spirit_points = GameJson.Write(Helpful[fighter.class_id - 1].Prepend(fighter.element).Concat(Elements).Distinct().Take(elements).ToDictionary(static element => element, _ => points));
    }

    /// <summary>The element that a recruit with this token id has.</summary>
    public static string? ElementOf(int token)
    {
        var fighter = new Fighter { token_id = token, class_id = (int)Fighter.Class.AllRounder };
        Dress(fighter);
        return fighter.element;
    }

    static string NameOf(int kind, int skill) => $"{GameContent.BuiltIn.GetSkill(MasterSubClass.masterSubClass[kind][skill])!.name} {(skill == 1 ? "Mask" : "Trousers")}";

    /// <summary>
    /// The table of moves that the game loads: which piece of clothing brings which skill, with the skill's numbers.
    /// The cells are separated by commas, so no text may contain one.
    /// </summary>
    public static string WriteMoves() => "part,name,skill,,min,max,critical,accuracy,from,to,description\n" + string.Join('\n',
        from kind in MasterSubClass.masterSubClass.OrderBy(static kind => kind.Key)
        from part in new[] { (Id: Masks + kind.Key, Skill: 1), (Id: Trousers + kind.Key, Skill: 2) }
        let skill = GameContent.BuiltIn.GetSkill(kind.Value[part.Skill])!
        select string.Join(',', part.Id, NameOf(kind.Key, part.Skill), skill.ID, "", skill.minDamage, skill.maxDamage, skill.criticalChance, skill.accuracy,
            skill.positionCanUseSkill, skill.positionSkillTarget, skill.description));
}
