using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>What somebody says, with a tail to the speaker. Letters appear one by one.</summary>
sealed class Bubble : Panel
{
    const int TailRoom = 30, Room = 24, FaceSize = 96, FaceEdge = 7;

    public static readonly Color PlayerColor = new(255, 190, 40), OtherColor = new(232, 70, 136), TrainerColor = new(140, 92, 226), NobodysColor = new(60, 190, 230);

    readonly TextView _text;
    readonly Panel _box;

    /// <param name="ui">Makes the widgets.</param>
    /// <param name="text">With its tags.</param>
    /// <param name="color">Of the speaker.</param>
    /// <param name="side">Where the speaker stands.</param>
    /// <param name="widest">Longer texts break.</param>
    /// <param name="face">The face of a speaker who is seen nowhere else.</param>
    Bubble(Ui ui, string text, Color color, Dialog.SpeakerSide side, int widest, Widget? face)
    {
        var faceRoom = face is null ? 0 : FaceSize;
        var style = TextStyles.Body with { Size = 30 };
        var room = widest - 2 * (TailRoom + Room) - faceRoom;
        var size = new TextLayout(text, style).Size.X;
        // The lines of a long text are about as long as each other.
        var lines = (size + room - 1) / room;
        _text = lines > 1 ? ui.Text(text, style, wraps: Math.Min(room, size / lines + 90)) : ui.Text(text, style);
        Count = _text.Count;
        _text.Shown = 0;
        _box = ui.Panel(ui.Frames.Bubble(color), 0).With(_text);
        (_box.Padding, _box.Margin) = (new Thickness(Room, 10, Room, 16), new Thickness(TailRoom + faceRoom, 0, TailRoom, 0));
        Widgets.Add(_box);
        HorizontalAlignment = side switch
        {
            Dialog.SpeakerSide.LEFT => HorizontalAlignment.Left,
            Dialog.SpeakerSide.RIGHT => HorizontalAlignment.Right,
            _ => HorizontalAlignment.Center,
        };
        if (side == Dialog.SpeakerSide.NONE) return;
        var isRight = side == Dialog.SpeakerSide.RIGHT;
        var tail = new Image { Renderable = ui.Frames.BubbleTail(color, isRight), Width = 48, Height = 44, VerticalAlignment = VerticalAlignment.Bottom, Top = -12 };
        Widgets.Add(isRight ? tail.FromRight() : tail);
        if (face is null) return;
        _box.Middle();
        (tail.Left, tail.Top, tail.VerticalAlignment) = (faceRoom, 0, VerticalAlignment.Center);
        Widgets.Add(face.Middle());
    }

    /// <summary>What a page says, still without a letter. The player stands on neither side, so the words bring the face along.</summary>
    public static Bubble Of(GameHost game, Dialog page, string playerName, int widest)
    {
        var color = ColorOf(page);
        return new(game.Ui, Write(page, playerName), color, page.side, widest, page.side == Dialog.SpeakerSide.PLAYER ? Frame(game, Speakers.Coach, color, FaceSize, FaceEdge) : null);
    }

    /// <summary>Each speaker has a colour, and so have words that nobody says.</summary>
    public static Color ColorOf(Dialog page) => page.side switch
    {
        Dialog.SpeakerSide.PLAYER => PlayerColor,
        _ when page.name == "Vuvav" => TrainerColor,
        Dialog.SpeakerSide.NONE => NobodysColor,
        _ => OtherColor,
    };

    static string Write(Dialog page, string playerName) => $"{NameSpeaker(page, playerName)}<color={(page.side == Dialog.SpeakerSide.PLAYER ? "#ffee38" : "#F3F3F3")}>{page.message.Trim()}</color>";

    /// <summary>Who says a page, in the speaker's colour. Empty if nobody does.</summary>
    public static string NameSpeaker(Dialog page, string playerName)
    {
        var light = Color.Lerp(ColorOf(page), Color.White, .4f);
        return page.side == Dialog.SpeakerSide.NONE ? "" : $"<color=#{light.R:x2}{light.G:x2}{light.B:x2}>{(page.side == Dialog.SpeakerSide.PLAYER ? playerName : page.name)}:</color>  ";
    }

    /// <summary>The face of a speaker in a frame of this colour.</summary>
    public static Panel Frame(GameHost game, FigureLook speaker, Color color, int size, int edge) =>
        game.Ui.Panel(game.Ui.Frames.Bubble(color), edge).With(new FaceView(game, speaker, size - 2 * edge)).Sized(size, size);

    public int Count { get; }

    /// <summary>Where the words are on the canvas.</summary>
    public Rectangle Words => _box.Place();

    /// <summary>Letters that can be read. Nobody sees a bubble without any.</summary>
    public int Shown
    {
        set
        {
            _text.Shown = value;
            Opacity = value > 0 ? 1 : 0;
        }
    }
}
