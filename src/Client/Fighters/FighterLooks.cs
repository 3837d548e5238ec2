using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Fighters;

/// <summary>The looks of fighters and enemies, in the roster, before a stage and in battle.</summary>
public static class FighterLooks
{
    /// <summary>The game draws the fighters of its own server itself, larger and smoother than their sheets. Others are shown from their sheets.</summary>
    public static FigureLook Of(Fighter fighter)
    {
        var look = FigureLooks.ForFighter(fighter.class_id, fighter.token_id).Of(fighter.rarity_id);
        if (fighter.fighter_sheet_url is not { Length: > 0 } sheet || IsOwn(fighter, sheet))
            return fighter.equipments is { Count: > 0 } worn ? look.Wearing([.. worn.Select(static one => MasterItemData.Find(one.item_id)?.item_code ?? "")]) : look;
        return look with { Name = sheet, Sheet = sheet.Replace("/4x/", "/1x/", StringComparison.Ordinal) };
    }

    /// <summary>Whether the game can draw the same picture itself.</summary>
    public static bool IsOwn(Fighter fighter, string picture) => picture.Contains($"/fighters/{fighter.class_id}/{fighter.token_id}/", StringComparison.Ordinal);

    /// <summary>The name of the light effect around a rare fighter.</summary>
    public static string? AuraOf(Fighter fighter) => (Fighter.Rarity)fighter.rarity_id switch
    {
        Fighter.Rarity.Legendary => "legendary",
        Fighter.Rarity.Epic => "epic",
        _ => null,
    };

    public static FigureLook Of(StageMonster enemy) => OfEnemy(enemy.monsterID, enemy.monsterName, enemy.isMonsterFighter);

    public static FigureLook Of(Character fighter) =>
        fighter.fighter is { } own ? Of(own) : Of(fighter.characterData) ?? OfEnemy(fighter.monsterID, fighter.fighterName, fighter.isMonsterFighter);

    /// <summary>The look of a fighter made of chosen body parts. Null for all others, and when a part is missing.</summary>
    public static FigureLook? Of(Character.CharacterData recruit) => CharacterCore.CreateCharacter((int)recruit.characterType,
        recruit.topID, recruit.faceID, recruit.skinID, recruit.costumeAID, recruit.costumeBID, recruit.allID);

    /// <summary>Some enemies are fighters. Their id ends with the code of their class.</summary>
    static FigureLook OfEnemy(string id, string name, bool isFighter) =>
        isFighter && FighterClasses.Each.FirstOrDefault(row => id.EndsWith(row.Code, StringComparison.Ordinal)) is { } row
            ? FigureLooks.ForFighter((int)row.Id, name.Sum(letter => letter)) : FigureLooks.ForMonster($"{id} {name}");
}
