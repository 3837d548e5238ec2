using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>What somebody says, with a tail to the speaker. Letters appear one by one.</summary>
sealed class Bubble : Panel
{
    const int TailRoom = 30, Room = 24, FaceSize = 96, SmallFaceSize = 50, FaceEdge = 7, SmallFaceEdge = 3;

    public static readonly Color PlayerColor = new(255, 190, 40), OtherColor = new(232, 70, 136), TrainerColor = new(140, 92, 226), NobodysColor = new(60, 190, 230);

    /// <summary>Words that only accompany a fight are smaller than those that explain something.</summary>
    const int QuietSize = 23, QuietRoom = 16;

    readonly TextView _text;
    readonly Panel _box;

    /// <param name="ui">Makes the widgets.</param>
    /// <param name="text">With its tags.</param>
    /// <param name="color">Of the speaker.</param>
    /// <param name="side">Where the speaker stands.</param>
    /// <param name="widest">Longer texts break.</param>
    /// <param name="isSmall">Takes less room, for text above a battle.</param>
    /// <param name="faceRoom">The width of the room for a face before the words.</param>
    /// <param name="face">The face of a speaker who is seen nowhere else.</param>
    Bubble(Ui ui, string text, Color color, Dialog.SpeakerSide side, int widest, bool isSmall, int faceRoom, Widget? face)
    {
        var style = TextStyles.Body with { Size = isSmall ? 26 : 30 };
        var room = widest - 2 * (TailRoom + Room) - faceRoom;
        var size = new TextLayout(text, style).Size.X;
        // The lines of a long text are about as long as each other.
        var lines = (size + room - 1) / room;
        _text = lines > 1 ? ui.Text(text, style, wraps: Math.Min(room, size / lines + 90)) : ui.Text(text, style);
        Count = _text.Count;
        _text.Shown = 0;
        _box = ui.Panel(ui.Frames.Bubble(color), 0).With(_text);
        (_box.Padding, _box.Margin) = (isSmall ? new Thickness(Room, 10, Room, 10) : new Thickness(Room, 10, Room, 16), new Thickness(TailRoom + faceRoom, 0, TailRoom, 0));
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

    /// <summary>Small talk beside a fight: without a frame, so that it doesn't compete with what is to be done.</summary>
    Bubble(Ui ui, string text, int widest)
    {
        IsQuiet = true;
        var (style, room) = (TextStyles.Body with { Size = QuietSize }, widest - 2 * (TailRoom + QuietRoom) - SmallFaceSize);
        _text = new TextLayout(text, style).Size.X > room ? ui.Text(text, style, wraps: room) : ui.Text(text, style);
        Count = _text.Count;
        _box = ui.Panel(ui.Frames.Strip, 0).With(_text);
        (_box.Padding, _box.Margin) = (new Thickness(QuietRoom, 3, QuietRoom, 5), new Thickness(TailRoom + SmallFaceSize, 0, TailRoom, 0));
        Widgets.Add(_box);
        HorizontalAlignment = HorizontalAlignment.Left;
    }

    /// <summary>What a page says, still without a letter. The player stands on neither side, so the words bring the face along.</summary>
    public static Bubble Of(GameHost game, Dialog page, string playerName, int widest)
    {
        var (text, color) = Write(page, playerName);
        return page.side == Dialog.SpeakerSide.PLAYER ? new(game.Ui, text, color, page.side, widest, isSmall: false, FaceSize, Frame(game, Speakers.Coach, color, FaceSize, FaceEdge))
            : new(game.Ui, text, color, page.side, widest, isSmall: false, faceRoom: 0, face: null);
    }

    /// <summary>The same above a battle, smaller and with the speaker's face. All of these begin at the same left edge.</summary>
    /// <param name="pages">Of one speaker. Each begins a line.</param>
    /// <param name="isQuiet">Small talk while there is something to do.</param>
    public static Bubble Beside(GameHost game, IReadOnlyList<Dialog> pages, string playerName, int widest, bool isQuiet)
    {
        var page = pages[0];
        var (text, color) = Write(page, playerName);
        foreach (var next in pages.Skip(1)) text += "\n" + Write(next, playerName, isNamed: false).Text;
        if (isQuiet) return new(game.Ui, text, widest);
        var speaker = page.side switch
        {
            Dialog.SpeakerSide.PLAYER => Speakers.Coach,
            Dialog.SpeakerSide.LEFT => Speakers.Find(page.speakerLeftImgPath, $"{page.mood}"),
            Dialog.SpeakerSide.RIGHT => Speakers.Find(page.speakerRightImgPath, $"{page.mood}"),
            _ => null,
        };
        var face = speaker is null ? null : Frame(game, speaker, color, SmallFaceSize, SmallFaceEdge);
        return new(game.Ui, text, color, face is null ? Dialog.SpeakerSide.NONE : Dialog.SpeakerSide.LEFT, widest, isSmall: true, SmallFaceSize, face)
        {
            HorizontalAlignment = HorizontalAlignment.Left,
        };
    }

    static (string Text, Color Color) Write(Dialog page, string playerName, bool isNamed = true)
    {
        var isPlayer = page.side == Dialog.SpeakerSide.PLAYER;
        var name = isPlayer ? playerName : page.name;
        var color = isPlayer ? PlayerColor : page.name == "Vuvav" ? TrainerColor : page.side == Dialog.SpeakerSide.NONE ? NobodysColor : OtherColor;
        var light = Color.Lerp(color, Color.White, .4f);
        var speaker = page.side == Dialog.SpeakerSide.NONE || !isNamed ? "" : $"<color=#{light.R:x2}{light.G:x2}{light.B:x2}>{name}:</color>  ";
        return ($"{speaker}<color={(isPlayer ? "#ffee38" : "#F3F3F3")}>{page.message.Trim()}</color>", color);
    }

    static Panel Frame(GameHost game, FigureLook speaker, Color color, int size, int edge) =>
        game.Ui.Panel(game.Ui.Frames.Bubble(color), edge).With(new FaceView(game, speaker, size - 2 * edge)).Sized(size, size);

    public int Count { get; }

    /// <summary>Small talk, which steps back once it has been read.</summary>
    public bool IsQuiet { get; }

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
