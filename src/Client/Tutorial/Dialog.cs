using System.Text.Json.Serialization;
using Dorvane.Rules.Messages;

namespace Dorvane.Client.Tutorial;

/// <summary>One page of a dialogue, as the scripts write it.</summary>
public sealed class Dialog
{
    [JsonConverter(typeof(JsonStringEnumConverter<SpeakerSide>))]
    public enum SpeakerSide { LEFT, RIGHT, PLAYER, NONE }

    /// <summary>What brings the next page: a click, or time.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<ActionType>))]
    public enum ActionType { CLICK, WAIT }

    /// <summary>What the lesson asks the player to do.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<Act>))]
    public enum Act { NONE, BUFF, DEBUFF, ULTIMATE, MOVE, COMBINATION }

    /// <summary>What happens in the lesson's fight when the page comes.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<Show>))]
    public enum Show
    {
        NONE,
        /// <summary>All fighters jump in the order of their turns.</summary>
        ORDER,
        /// <summary>An opponent makes the player's two fighters change places.</summary>
        SHOVE,
        /// <summary>The practice ends. The pages after it are only read.</summary>
        PART,
        /// <summary>The door is struck from outside.</summary>
        KNOCK,
        /// <summary>The enemies of the real battle break into the hall.</summary>
        BREAK_IN,
    }

    /// <summary>The expression on the speaker's face.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<Mood>))]
    public enum Mood { CALM, PROUD, STERN }

    public SpeakerSide side;
    public ActionType actionType;
    public string name = "";
    public string message = "";
    public Mood mood;
    public Act act;
    public Show show;

    /// <summary>The characters on both sides, speaking or not.</summary>
    public string speakerLeftImgPath = "";
    public string speakerRightImgPath = "";

    /// <summary>The new background from this page on. Empty for the same as before.</summary>
    public string bgPath = "";

    /// <summary>The part of the screen that the page is about.</summary>
    public string target = "";

    /// <summary>The length of a page without text, in seconds.</summary>
    public float delayTime = 1;

    /// <summary>In the lesson: whether the page is shown together with the one before.</summary>
    public bool isTogether;

    /// <summary>In the lesson: whether the page is read between two turns.</summary>
    public bool isAhead;

    /// <summary>The sound of the speaker's voice. Empty without a speaker.</summary>
    public string Voice => side switch
    {
        SpeakerSide.NONE => "",
        SpeakerSide.PLAYER => "VOICE_PLAYER",
        _ => name == "Vuvav" ? "VOICE_DEEP" : "VOICE_HIGH",
    };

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
