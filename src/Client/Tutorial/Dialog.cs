using System.Text.Json.Serialization;
using Dorvane.Rules.Messages;

namespace Dorvane.Client.Tutorial;

/// <summary>One page of a dialogue, as the scripts write it.</summary>
public sealed class Dialog
{
    [JsonConverter(typeof(JsonStringEnumConverter<SpeakerSide>))]
    public enum SpeakerSide { LEFT, RIGHT, PLAYER, NONE }

    /// <summary>What brings the next page: a click, a click on the target, or time.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<ActionType>))]
    public enum ActionType { CLICK, TARGET_CLICK, WAIT }

    /// <summary>What is done before the player's eyes once the page has been read.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<Act>))]
    public enum Act { NONE, ATTACK, KNOCK_OUT, BUFF, DEBUFF, ULTIMATE, REACH, OPEN_PANEL, CHANGE_PLACES, JUMP_IN_ORDER, CHALLENGE, BELL }

    /// <summary>Who does it: the one who has the first turn, a team-mate, or the enemy in front.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<Actor>))]
    public enum Actor { FIRST, MATE, ENEMY }

    /// <summary>What the face of whoever speaks says.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<Mood>))]
    public enum Mood { CALM, PROUD, STERN }

    public SpeakerSide side;
    public ActionType actionType;
    public string name = "";
    public string message = "";
    public Mood mood;
    public Actor actor;
    public Act act;

    /// <summary>Who stands on each side, speaking or not.</summary>
    public string speakerLeftImgPath = "";
    public string speakerRightImgPath = "";

    /// <summary>The place of the story from this page on; an empty text stays where it is.</summary>
    public string bgPath = "";

    /// <summary>The part of the screen that the page is about.</summary>
    public string target = "";

    /// <summary>Seconds without a word.</summary>
    public float delayTime = 1;

    /// <summary>A sound that follows the click on the target.</summary>
    public string sftPath = "";

    /// <summary>It is about a button that does what will be shown: a click there goes on, too.</summary>
    public bool IsTried => target.Length > 0 && act is Act.ATTACK or Act.BUFF or Act.DEBUFF or Act.ULTIMATE or Act.CHANGE_PLACES;

    /// <summary>The click that goes on is a blow of the player's own team, wherever it falls.</summary>
    public bool IsStrike => !IsTried && actor != Actor.ENEMY && act is Act.ATTACK or Act.KNOCK_OUT or Act.REACH;

    sealed class CutScene
    {
        public List<Dialog> dialogs = [];
    }

    /// <summary>The script of a stage, empty when it has none.</summary>
    public static IReadOnlyList<Dialog> Read(string stageId)
    {
        using var file = typeof(Dialog).Assembly.GetManifestResourceStream("Dialogs/" + stageId);
        if (file is null) return [];
        using var reader = new StreamReader(file);
        return GameJson.Read<CutScene>(reader.ReadToEnd())!.dialogs;
    }
}
