using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;

namespace Dorvane.Client.Tutorial;

/// <summary>A speech bubble with a tail to the speaker. Letters appear one by one. The player's own character isn't on the screen, so its bubbles contain its face.</summary>
sealed class Bubble : Panel
{
    const int Widest = 900, TailRoom = 30, Room = 24, FaceSize = 96, FaceEdge = 7;

    static readonly Color PlayerColor = new(255, 190, 40), OtherColor = new(232, 70, 136), TrainerColor = new(140, 92, 226), NarratorColor = new(60, 190, 230);
    static readonly TextStyle Style = TextStyles.Body with { Size = 38 };

    readonly TextView _text;
    readonly Panel _box;

    public Bubble(GameHost game, Dialog page, string playerName)
    {
        var (ui, color, words) = (game.Ui, ColorOf(page), NameSpeaker(page, playerName) + page.message.Trim());
        _text = ui.Text(words, Style, wraps: new TextLayout(words, Style).Size.X > Widest ? Widest : null);
        _box = ui.Panel(ui.Frames.Bubble(color), Room).With(_text);
        _box.Margin = new(TailRoom, 0);
        Widgets.Add(_box);
        if (page.side == Dialog.SpeakerSide.PLAYER)
        {
            _box.Margin = new(FaceSize + Room, 0, 0, 0);
            Widgets.Add(Frame(game, Speakers.Coach, color, FaceSize, FaceEdge).Middle());
        }
        HorizontalAlignment = page.side switch
        {
            Dialog.SpeakerSide.LEFT => HorizontalAlignment.Left,
            Dialog.SpeakerSide.RIGHT => HorizontalAlignment.Right,
            _ => HorizontalAlignment.Center,
        };
        if (HorizontalAlignment == HorizontalAlignment.Center) return;
        var isRight = page.side == Dialog.SpeakerSide.RIGHT;
        var tail = new Image { Renderable = ui.Frames.BubbleTail(color, isRight), Width = 48, Height = 44, VerticalAlignment = VerticalAlignment.Bottom, Top = -12 };
        Widgets.Add(isRight ? tail.FromRight() : tail);
    }

    /// <summary>The place on the canvas, without the tail.</summary>
    public Rectangle Words => _box.Place();

    public int Count => _text.Count;

    /// <summary>The number of letters that are visible.</summary>
    public int Shown { set => _text.Shown = value; }

    /// <summary>The colour of the speaker, or that of explanations without a speaker.</summary>
    public static Color ColorOf(Dialog page) => page.side switch
    {
        Dialog.SpeakerSide.PLAYER => PlayerColor,
        _ when page.name == "Vuvav" => TrainerColor,
        Dialog.SpeakerSide.NONE => NarratorColor,
        _ => OtherColor,
    };

    /// <summary>The speaker's name in the speaker's colour. Empty without a speaker.</summary>
    public static string NameSpeaker(Dialog page, string playerName)
    {
        var light = Color.Lerp(ColorOf(page), Color.White, .4f);
        return page.side == Dialog.SpeakerSide.NONE ? "" : $"<color=#{light.R:x2}{light.G:x2}{light.B:x2}>{(page.side == Dialog.SpeakerSide.PLAYER ? playerName : page.name)}:</color>  ";
    }

    /// <summary>The face of a speaker in a frame of this colour.</summary>
    public static Panel Frame(GameHost game, FigureLook speaker, Color color, int size, int edge) =>
        game.Ui.Panel(game.Ui.Frames.Bubble(color), edge).With(new FaceView(game, speaker, size - 2 * edge)).Sized(size, size);
}
