using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>What somebody says, with a tail to the speaker. Letters appear one by one, and clicks go through.</summary>
sealed class Bubble : Panel
{
    const int TailRoom = 30, Room = 24;

    readonly TextView _text;

    /// <param name="ui">Makes the widgets.</param>
    /// <param name="text">With its tags.</param>
    /// <param name="color">Of the speaker.</param>
    /// <param name="side">Where the speaker stands.</param>
    /// <param name="widest">Longer texts break.</param>
    public Bubble(Ui ui, string text, Color color, Dialog.SpeakerSide side, int widest)
    {
        var style = TextStyles.Body with { Size = 30 };
        var room = widest - 2 * (TailRoom + Room);
        var size = new TextLayout(text, style).Size.X;
        // The lines of a long text are about as long as each other.
        var lines = (size + room - 1) / room;
        _text = lines > 1 ? ui.Text(text, style, wraps: Math.Min(room, size / lines + 90)) : ui.Text(text, style);
        Count = _text.Count;
        _text.Shown = 0;
        var box = ui.Panel(ui.Frames.Bubble(color), 0).With(_text);
        (box.Padding, box.Margin) = (new Thickness(Room, 10, Room, 16), new Thickness(TailRoom, 0));
        Widgets.Add(box);
        HorizontalAlignment = side switch
        {
            Dialog.SpeakerSide.RIGHT => HorizontalAlignment.Right,
            Dialog.SpeakerSide.NONE => HorizontalAlignment.Center,
            _ => HorizontalAlignment.Left,
        };
        if (side == Dialog.SpeakerSide.NONE) return;
        var isRight = side == Dialog.SpeakerSide.RIGHT;
        var tail = new Image { Renderable = ui.Frames.BubbleTail(color, isRight), Width = 48, Height = 44, VerticalAlignment = VerticalAlignment.Bottom, Top = -12 };
        Widgets.Add(isRight ? tail.FromRight() : tail);
    }

    public int Count { get; }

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
