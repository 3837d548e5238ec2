/*
 * Shows a knob at the left or right end of a track, with an optional label. IsOn holds the state
 * and redraws it through Show; a touch goes the same way and then raises Changed, which setting
 * IsOn from code doesn't.
 */
using Myra.Graphics2D;

namespace Dorvane.Client.Engine.Widgets;

/// <summary>A switch with a label.</summary>
public sealed class Toggle : Panel
{
    readonly Ui _ui;
    readonly Panel _track, _knob;
    bool _isOn;

    public Toggle(Ui ui, string text, bool isOn)
    {
        _ui = ui;
        // The track leaves 100 by 50 pixels inside its padding, so the knob fills the height and
        // moves by its own width.
        _knob = new Panel { Width = 50, Height = 50, Background = ui.Frames.Button(Color.White).Normal, VerticalAlignment = VerticalAlignment.Center };
        _track = new Panel { Width = 108, Height = 58, Padding = new Thickness(4) };
        _track.Widgets.Add(_knob);
        var row = new HorizontalStackPanel { Spacing = 20 };
        row.Widgets.Add(_track);
        if (text.Length > 0)
        {
            var label = ui.Text(text, TextStyles.Body);
            label.VerticalAlignment = VerticalAlignment.Center;
            row.Widgets.Add(label);
        }
        Widgets.Add(row);
        Id = text;
        _isOn = isOn;
        Show();
        TouchUp += (_, _) =>
        {
            // A disabled switch still gets the touch, so it has to be ignored here.
            if (!Enabled) return;
            // Set before Changed is raised, so listeners already find the new state in IsOn.
            IsOn = !IsOn;
            Changed?.Invoke(IsOn);
        };
    }

    /// <summary>The player has switched it.</summary>
    public event Action<bool>? Changed;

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
        _knob.HorizontalAlignment = _isOn ? HorizontalAlignment.Right : HorizontalAlignment.Left;
    }
}
