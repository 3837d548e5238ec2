using System.Text.Json.Serialization;

namespace Dorvane.Rules.Messages;

/// <summary>How a fighter stands in a live battle, as one machine tells the other.</summary>
public sealed class FighterLite
{
    public enum AttackType { NONE, DAMAGE, CRITICAL }

    [JsonPropertyName("id")] public string fighter_id = "";
    public int hp;
    [JsonPropertyName("pn")] public int playerNo;
    [JsonPropertyName("spd")] public int speed;
    [JsonPropertyName("ord")] public int order;
    [JsonPropertyName("dmg")] public int damaged;
    [JsonPropertyName("pos")] public int positionInTeam;
    [JsonPropertyName("isDead")] public bool? isDamageToDead;
    [JsonPropertyName("ls")] public bool? lastStand;
    [JsonPropertyName("gd")] public bool? isGuarded;
    [JsonPropertyName("ctr")] public bool? isCounter;
    [JsonPropertyName("rv")] public bool? isRevive;
    [JsonPropertyName("dm")] public bool? isDummy;
    [JsonPropertyName("atk")] public AttackType attackType;
    [JsonPropertyName("bl")] public List<BuffLite> buffList = [];
}

/// <summary>A buff of a fighter that is told about.</summary>
public sealed class BuffLite
{
    [JsonPropertyName("bt")] public int buffType;
    [JsonPropertyName("bue")] public int buffUpdateEvent;
    [JsonPropertyName("bee")] public int buffExpireEvent;
    [JsonPropertyName("num")] public int number;
    [JsonPropertyName("fcid")] public string fromCharacterID = "";
}

/// <summary>What a fighter has done, and how everybody it reached stands now.</summary>
public sealed class PlayerAction
{
    public enum ActionType { USE_SKILL, MOVE, PASS_TURN }

    [JsonPropertyName("s")] public string skillUse = "";
    [JsonPropertyName("t")] public List<FighterLite>? targetList = [];
    [JsonPropertyName("m")] public int targetMovePosition;
    [JsonPropertyName("a")] public ActionType actionType;
    [JsonPropertyName("b")] public List<BuffLite>? buffList = [];
    [JsonPropertyName("c")] public ChoiceLite? choice;
}

/// <summary>The choice itself. Whoever was aimed at isn't always who took the blow.</summary>
public sealed class ChoiceLite
{
    /// <summary>Its place among all choices of the battle, from 0 on. By it a move is played once and in its turn, however it has travelled.</summary>
    [JsonPropertyName("no")] public int number = -1;
    [JsonPropertyName("f")] public string fighter = "";
    [JsonPropertyName("t")] public List<string> targets = [];
    /// <summary>The fighter chose by itself.</summary>
    [JsonPropertyName("ai")] public bool byScript;
}
