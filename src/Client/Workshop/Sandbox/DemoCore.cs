using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using static Dorvane.Art.Figures.CharacterCore;

namespace Dorvane.Client.Workshop.Sandbox;

/// <summary>Four ready fighters for side 1, whose bodies are drawn by lot.</summary>
static class DemoCore
{
    public static void Fill(FighterStore store)
    {
        store[0] = Create(Fighter.Class.Destroyer, 110, 90, 60, 90, "SKI_DTY_008", "SKI_DTY_005", "SKI_DTY_006", "SKI_DTY_010");
        store[1] = Create(Fighter.Class.Brawler, 120, 80, 80, 70, "SKI_BRL_015", "SKI_BRL_007", "SKI_BRL_002", "SKI_BRL_016");
        store[2] = Create(Fighter.Class.AllRounder, 90, 140, 120, 20, "SKI_ARD_006", "SKI_ARD_005", "SKI_ARD_004", "SKI_ARD_002");
        store[3] = Create(Fighter.Class.Trickster, 80, 200, 140, 10, "SKI_TST_010", "SKI_TST_004", "SKI_TST_005", "SKI_TST_014");
    }

    static Character.CharacterData Create(Fighter.Class type, int hp, int sp, int speed, int power, params List<string> skills)
    {
        return new()
        {
            ID = $"{type}{Random.Shared.Next(9999999)}",
            fighterName = $"{type}{Random.Shared.Next(9999999)}",
            characterType = type,
            topID = Draw(PartType.Top),
            faceID = Draw(PartType.Face),
            skinID = Draw(PartType.Skin),
            costumeAID = Draw(PartType.CostumeA),
            costumeBID = Draw(PartType.CostumeB),
            HP = hp,
            SP = sp,
            maxSP = sp,
            Speed = speed,
            Power = power,
            skillList = skills,
        };

        string Draw(PartType kind) => Random.Shared.GetItems([.. PartsOf((int)type, kind)], 1)[0].ID;
    }
}
