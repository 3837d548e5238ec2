using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Fighters;

/// <summary>What those who fight look like, in the roster, before a stage and in battle.</summary>
public static class FighterLooks
{
    public static FigureLook Of(Fighter fighter) => FigureLooks.ForFighter(fighter.class_id, fighter.token_id);

    public static FigureLook Of(StageMonster enemy) => OfEnemy(enemy.monsterID, enemy.monsterName, enemy.isMonsterFighter);

    public static FigureLook Of(Character fighter) =>
        fighter.fighter is { } own ? FighterLooks.Of(own) : OfEnemy(fighter.monsterID, fighter.fighterName, fighter.isMonsterFighter);

    /// <summary>Some enemies are fighters themselves, of the class whose code ends their id.</summary>
    static FigureLook OfEnemy(string id, string name, bool isFighter) =>
        isFighter && FighterClasses.Each.FirstOrDefault(row => id.EndsWith(row.Code, StringComparison.Ordinal)) is { } row
            ? FigureLooks.ForFighter((int)row.Id, name.Sum(letter => letter)) : FigureLooks.ForMonster(id);
}
