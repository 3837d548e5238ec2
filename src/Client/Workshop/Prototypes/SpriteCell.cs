/*
 * Shows one sprite as a button that can be filled again and again. The constructor registers a
 * single click handler that looks up the current action, so Show only has to swap the action, the
 * picture and the label.
 */
using Myra.Graphics2D;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>A picture in a list, with a label at the bottom.</summary>
sealed class SpriteCell : Button
{
    public const int Size = 160, Step = Size + CellGrid.Gap;
    const int Edge = 8;

    readonly GameHost _game;
    readonly Ui _ui;
    readonly Panel _picture = new();
    readonly TextView _word;
    /// <summary>
    /// Does nothing until the first Show, so an early click has no effect.
    /// </summary>
    Action _press = () => { };

    /// <param name="ui">Decides whether clicks make a sound.</param>
    public SpriteCell(GameHost game, Ui ui) : base(null)
    {
        (_game, _ui, Padding, DisabledBackground) = (game, ui, new Thickness(Edge), ui.Frames.Inset);
        _word = ui.Text("", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }).Centered().FromBottom();
        Content = new Panel().With(_picture, _word);
        ui.Listen(this.Sized(Size, Size), () => _press());
    }

    public void Show(Sprite sprite, Action press, string word = "", bool isOffered = false)
    {
        (_press, Id, _word.Text) = (press, sprite.Name, word);
        _picture.Widgets.Clear();
        // The edge is taken off on both sides: 160 - 2 * 8 = 144.
        _picture.Widgets.Add(sprite.Show(_game, Size - 2 * Edge));
        _ui.Choose(this, isOffered);
    }
}
