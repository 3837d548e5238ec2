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

    /// <summary>What the player does with his own hands before the next page comes. No page asks for the mark: the practice does, before the page about the combination.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<Act>))]
    public enum Act { NONE, ATTACK, BUFF, DEBUFF, ULTIMATE, MOVE, COMBINATION, MARK }

    /// <summary>What happens on the field when the page comes. The first five belong to the fight; the others are only acted out while the page is read, see <see cref="SideShow"/>.</summary>
    [JsonConverter(typeof(JsonStringEnumConverter<Show>))]
    public enum Show
    {
        NONE,
        /// <summary>All fighters jump in the order of their turns.</summary>
        ORDER,
        /// <summary>An opponent makes the player's two fighters change places.</summary>
        SHOVE,
        /// <summary>The practice is over: what is said from now on is only read.</summary>
        PART,
        /// <summary>The enemies of the real battle break into the hall.</summary>
        BREAK_IN,
        /// <summary>All threaten each other.</summary>
        CHALLENGE,
        /// <summary>An opponent grows impatient.</summary>
        HECKLE,
        SPAR,
        BLOW,
        CHEER,
        COUNT,
        SPIRIT,
        BUTTONS,
        /// <summary>Somebody bangs on the door, harder each time, until it gives way.</summary>
        KNOCK,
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

    /// <summary>In the lesson, the page belongs to the same turn as the one before.</summary>
    public bool isTogether;

    /// <summary>In the lesson, the page is read before that turn, while the player's last blow lands and others act.</summary>
    public bool isAhead;

    /// <summary>How many letters can be read.</summary>
    public int Letters => TextMarkup.Strip(message).Trim().Length;

    /// <summary>A few sounds at the start of each bubble; none where nobody speaks.</summary>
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
