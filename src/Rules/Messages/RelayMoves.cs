using System.Text.Json.Serialization;

namespace Dorvane.Rules.Messages;

/// <summary>The state of a fighter in a live battle, as one client reports it to the other.</summary>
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

/// <summary>A buff of a reported fighter.</summary>
public sealed class BuffLite
{
    [JsonPropertyName("bt")] public int buffType;
    [JsonPropertyName("bue")] public int buffUpdateEvent;
    [JsonPropertyName("bee")] public int buffExpireEvent;
    [JsonPropertyName("num")] public int number;
    [JsonPropertyName("fcid")] public string fromCharacterID = "";
}

/// <summary>What a fighter has done, and the new state of all fighters that it reached.</summary>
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

/// <summary>The choice itself. Its targets were aimed at, but others may have taken the blow.</summary>
public sealed class ChoiceLite
{
    /// <summary>The choice's number in the battle, from 0. With it each move is played once and in order, whichever way it arrives.</summary>
    [JsonPropertyName("no")] public int number = -1;
    [JsonPropertyName("f")] public string fighter = "";
    [JsonPropertyName("t")] public List<string> targets = [];
    /// <summary>A script has made the choice.</summary>
    [JsonPropertyName("ai")] public bool byScript;
}
