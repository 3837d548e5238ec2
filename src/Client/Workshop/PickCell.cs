using Myra.Graphics2D;

namespace Dorvane.Client.Workshop;

/// <summary>An entry of a list that can be clicked: a picture with a text beside it, or below it if the cell isn't a long row.</summary>
sealed class PickCell : Button
{
    const int Edge = 8;

    readonly Ui _ui;
    readonly Panel _picture = new();
    readonly TextView _text;
    Action _pick = static () => { };

    /// <param name="ui">Decides whether clicks make a sound.</param>
    public PickCell(Ui ui, int width, int height) : base(null)
    {
        (_ui, Padding, DisabledBackground) = (ui, new Thickness(Edge), ui.Frames.Inset);
        if (width > 3 * height)
            Content = new HorizontalStackPanel { Spacing = 18 }.With(_picture.Middle(), _text = ui.Text("", TextStyles.Body).Middle());
        else
            Content = new Panel().With(_picture.Centered(), _text = ui.Text("", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }).Centered().FromBottom());
        ui.Listen(this.Sized(width, height), () => _pick());
    }

    /// <param name="id">The name by which tests find the cell, if it isn't the text.</param>
    public void Show(Widget? picture, string text, Action pick, bool isChosen = false, string? id = null)
    {
        (_pick, _text.Text, Id) = (pick, text, id ?? text);
        _picture.Widgets.Clear();
        if (picture is not null) _picture.Widgets.Add(picture);
        _ui.Choose(this, isChosen);
    }
}
