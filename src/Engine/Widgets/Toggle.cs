/*
 * Switches between on and off with a click and shows the state by the colour of the track and the
 * side of the knob. A click sets IsOn first and then raises Changed, so handlers read the new
 * state; setting IsOn in code only updates the look.
 */
using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>A switch with a label.</summary>
public sealed class Toggle : Button
{
    readonly Ui _ui;
    readonly Panel _track, _knob;
    readonly TextView _label;
    bool _isOn;

    public Toggle(Ui ui, string text, bool isOn) : base(null)
    {
        _ui = ui;
        _knob = new Panel { Background = ui.Frames.Knob(Color.White).Normal }.Sized(50, 50).Middle();
        _track = new Panel { Padding = new Thickness(5) }.Sized(112, 60).With(_knob);
        Content = new HorizontalStackPanel { Spacing = 20 }.With(_track, _label = ui.Text(text, TextStyles.Body).Middle());
        Id = text;
        _isOn = isOn;
        // Needs the track and knob built above, and gives the track its first background.
        Show();
        Click += (_, _) =>
        {
            IsOn = !IsOn;
            Changed?.Invoke(IsOn);
        };
    }

    /// <summary>Raised when the player has switched it.</summary>
    public event Action<bool>? Changed;

    /// <summary>Changes the text, for a label that depends on the state.</summary>
    public string Label { set => _label.Text = value; }

    public bool IsOn
    {
        get => _isOn;
        set
        {
            _isOn = value;
            Show();
        }
    }

    void Show()
    {
        _track.Background = _isOn ? _ui.Frames.Lit(Palette.DeepGreen) : _ui.Frames.Inset;
        // The padding leaves 102 of the track's 112, so the knob travels 52.
        _knob.HorizontalAlignment = _isOn ? HorizontalAlignment.Right : HorizontalAlignment.Left;
    }
}
