using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Stages;

/// <summary>One enemy of a wave.</summary>
public sealed record StageMonster(string monsterID, string monsterName, string enemyAi, int HP, int power, int speed, params string[] skills)
{
    public const string Dummy = "ENE000F";

    public int SP { get; init; }

    public int size { get; init; } = 1;
    public bool hasLastStand { get; init; }
    public int protection { get; init; }
    public int dodge { get; init; }
    public float resStun { get; init; }
    public float resMove { get; init; }
    public float resDebuf { get; init; }
    public string element { get; init; } = "";
    public string greetingMessage { get; init; } = "";
    public int totalTurn { get; init; } = 1;
    public bool isBoss { get; init; }
    public bool isMonsterFighter { get; init; }
    public List<Character.ExtraSkin>? extraSkin { get; init; }

    /// <summary>The damage and the reach of its attacks where the stage wants them unlike those of others who have the same skills.</summary>
    public Character.OwnBlow? ownBlow { get; init; }

    /// <summary>The round of the wave from which it can strike a <see cref="Character.HeavyBlow"/>, if no other enemy has. 0 for never.</summary>
    public int takesAim { get; init; }

    /// <summary>Nothing distracts it then: it resists all debuffs until it has struck.</summary>
    public bool aimsFirmly { get; init; }

    /// <summary>It takes aim again and again, also if another enemy has done so before.</summary>
    public bool aimsAgain { get; init; }

    public Character.CharacterData ConvertToCharacterData(Dice dice) => new()
    {
        // Enemies of the same kind need different IDs.
        ID = monsterID + dice.Next(0, 9999999),
        monsterID = monsterID,
        fighterName = monsterName,
        characterType = Fighter.Class.Monster,
        side = 2,
        HP = HP,
        SP = SP,
        statusSP = 100,
        Power = power,
        Speed = speed,
        size = size,
        hasLastStand = hasLastStand,
        protection = protection,
        dodge = dodge,
        resStun = resStun,
        resMove = resMove,
        resDebuf = resDebuf,
        characterElement = element,
        greetingMessage = greetingMessage,
        totalTurn = totalTurn,
        isBoss = isBoss,
        isMonsterFighter = isMonsterFighter,
        isDummy = monsterID == Dummy,
        extraSkin = extraSkin,
        ownBlow = ownBlow,
        takesAim = takesAim,
        aimsFirmly = aimsFirmly,
        aimsAgain = aimsAgain,
        skillList = [.. skills],
        enemyAi = enemyAi,
    };
}
