using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;

namespace Dorvane.Server.Roster;

/// <summary>The clothes of recruited fighters. Each brings a card, and for each card there are a cap and a shirt.</summary>
static class Wardrobe
{
    const int FirstNamed = 201, Caps = 1000, Shirts = 2000, TeamCombination = 6;

    /// <summary>Cards without a number in their id. Stored clothes name them by their place in this list, so new ones go to the end.</summary>
    static readonly string[] Named =
        ["ACB_R_001", "ARD_C_001", "BDG_C_001", "BDG_R_001", "BRL_R_001", "DTY_C_001", "DUL_R_001", "STK_R_001", "TST_C_001", "SP_001", "SP_002", "SP_003", "SP_004"];

    static readonly (int Number, SkillCore.Skill Skill)[] Cards =
        [.. GameContent.BuiltIn.Skills.Where(skill => skill.ID.StartsWith("SKI_CRD_", StringComparison.Ordinal))
            .Select(skill => (NumberOf(skill.ID["SKI_CRD_".Length..]), skill))];

    /// <summary>For each class, cards that win more fights than most; see docs/balance.md. Epic and legendary fighters come with two of them.</summary>
    static readonly string[][] Finest =
    [
        ["006", "090", "098", "103", "ARD_C_001"], ["001", "037", "055", "070", "089"], ["004", "092", "115", "119", "DUL_R_001"], ["014", "015", "019", "063", "100"],
        ["013", "080", "086", "095", "121"], ["007", "099", "105", "107", "TST_C_001"], ["027", "043", "061", "096", "SP_001"], ["011", "023", "028", "033", "104"],
    ];

    static int NumberOf(string name) => int.TryParse(name, out var number) ? number : FirstNamed + Array.IndexOf(Named, name);

    /// <summary>A cap and a shirt for a new fighter. The two bring different cards of its class. Every AllRounder can call a team combination, because no other class can.</summary>
    public static (int Top, int Body) Choose(Fighter.Class kind, Fighter.Rarity rarity, Luck luck)
    {
        int[] own = rarity >= Fighter.Rarity.Epic ? Array.ConvertAll(Finest[(int)kind - 1], NumberOf) : [.. Cards.Where(card => card.Skill.characterType == kind).Select(static card => card.Number)];
        luck.Shuffle(own);
        var first = Math.Max(0, Array.IndexOf(own, TeamCombination));
        (own[0], own[first]) = (own[first], own[0]);
        return (Caps + own[0], Shirts + own[1]);
    }

    public static string NameOf(int part) =>
        Array.Find(Cards, card => card.Number == part % Caps).Skill is { } skill ? $"{skill.name} {(part < Shirts ? "Cap" : "Shirt")}" : "";

    // The tables that the game loads. The cells are separated by commas, so no text may contain one.

    public static string WriteCards() =>
        "id,name,,,type,spirit,,from,to,min,max,critical,accuracy,element,,description,,script,,side\n" + string.Join('\n', Cards.Select(card =>
        {
            var skill = card.Skill;
            return string.Join(',', card.Number, skill.name, "", "", TypeOf(skill), skill.magnitue4 / Card.SpiritOfOnePoint,
                "", skill.positionCanUseSkill, skill.positionSkillTarget,
                skill.minDamage, skill.maxDamage, skill.criticalChance, skill.accuracy, skill.element, "", skill.description, "", skill.ID, "", (int)skill.useOnSide);
        }));

    public static string WriteParts() => "part,name,card\n" + string.Join('\n',
        from card in Cards from part in new[] { Caps + card.Number, Shirts + card.Number } select $"{part},{NameOf(part)},{card.Number}");

    static Card.CardType TypeOf(SkillCore.Skill skill) => skill switch
    {
        { skillAttackType: SkillCore.SkillAttackType.Attack } => Card.CardType.ATTACK,
        { useOnSide: SkillCore.SideName.Enemy } => Card.CardType.DEBUFF,
        _ => skill.isHealing ? Card.CardType.HEAL : Card.CardType.BUFF,
    };
}
