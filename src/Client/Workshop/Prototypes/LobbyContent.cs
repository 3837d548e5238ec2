using Dorvane.Art.Figures;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>A fighter of the offline lobby.</summary>
sealed record PlayerFighterData(string fighterID, Sprite fighterIamge, Fighter.Class characterTpye, int exp, int health, int power, int speed, int spirit);

/// <summary>A level, the experience at which it begins, and the experience from there to the next one.</summary>
sealed record ExpData(int level, int expLevel, int differentExpLevel);

/// <summary>The content of the offline lobby, in place of a server's answers.</summary>
static class LobbyContent
{
    const int Fighters = 12, ExpStep = 95;

    static readonly string[] TicketCodes = ["ITM_TK_G03", "ITM_TK_P_AL", "ITM_TK_P_BK", "ITM_TK_P_CR"];

    static readonly string[] ItemCodes = ["ITM_FM_HLB", "ITM_FM_GLB", "ITM_FM_MCC", "ITM_HP_001", "ITM_HP_002", "ITM_SP_001", "ITM_BR_001", "ITM_COM_002", "ITM_RW_KEY", "ITM_LT_BOX"];

    public static readonly PlayerFighterData[] playerfighterList = [.. Enumerable.Range(1, Fighters).Select(static number =>
    {
        var kind = FighterClasses.Find(1 + (number - 1) % 8)!;
        var id = $"{kind.Code}{number:000}";
        return new PlayerFighterData(id, new("N " + id, FigureLooks.ForFighter((int)kind.Id, number)), kind.Id, (number - 1) * ExpStep, kind.Health, kind.Attack, kind.Speed, spirit: 100);
    })];

    public static readonly Item[] playerTicketList = [.. TicketCodes.Select(static code => MasterItemData.Find(code)!)];

    public static readonly Item[] playerItemList = [.. ItemCodes.Select(static code => MasterItemData.Find(code)!)];

    public static readonly ExpData[] ExpDataList = [new(1, 0, 100), new(2, 100, 150), new(3, 250, 200), new(4, 450, 250), new(5, 700, 300), new(6, 1000, 0)];

    /// <summary>All fighters, tickets and items as pictures.</summary>
    public static readonly Sprite[] ItemList =
        [.. playerfighterList.Select(static fighter => fighter.fighterIamge), .. playerTicketList.Select(PictureOf), .. playerItemList.Select(PictureOf)];

    public static Sprite PictureOf(Item item) => new((item.item_code.Contains("_TK_", StringComparison.Ordinal) ? "T " : "G ") + item.item_name, Icon: "item/" + item.item_id);

    /// <summary>The level for an amount of experience, how much was gained since it was reached, and how much it takes in all. The highest level takes none.</summary>
    public static (int Level, int Gained, int Span, bool IsMax) LevelCalculate(IEnumerable<ExpData> levels, int exp)
    {
        ExpData? reached = null;
        foreach (var level in levels)
        {
            if (exp < level.expLevel) return reached is null ? default : (reached.level, exp - reached.expLevel, reached.differentExpLevel, false);
            reached = level;
        }
        return (reached?.level ?? 0, 0, 0, true);
    }
}
