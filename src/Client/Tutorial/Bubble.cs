using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>What somebody says, with a tail to the speaker. Letters appear one by one, and clicks go through.</summary>
sealed class Bubble : Panel
{
    const int TailRoom = 30, Room = 24;

    readonly TextView _text;
    readonly Panel _box;

    /// <param name="ui">Makes the widgets.</param>
    /// <param name="text">With its tags.</param>
    /// <param name="color">Of the speaker.</param>
    /// <param name="side">Where the speaker stands.</param>
    /// <param name="widest">Longer texts break.</param>
    /// <param name="face">Of a speaker who stands nowhere else.</param>
    public Bubble(Ui ui, string text, Color color, Dialog.SpeakerSide side, int widest, Widget? face = null)
    {
        var style = TextStyles.Body with { Size = 30 };
        var faceRoom = face?.Width ?? 0;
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

    public override bool InputFallsThrough(Point localPos) => true;
}
