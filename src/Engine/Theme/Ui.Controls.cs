/*
 * Builds the input widgets of Ui and gives them their look from Frames, Fonts and Palette. The
 * caller passes the starting value and, for sliders, switches and drop-down lists, a callback for
 * changes.
 */
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Engine.Theme;

// Sliders, switches, text fields, lists and scroll areas
public sealed partial class Ui
{
    /// <summary>A slider from 0 to 1.</summary>
    public HorizontalSlider Slider(float value, Action<float> onChange, int width = 520)
    {
        var slider = new HorizontalSlider
        {
            Minimum = 0,
            Maximum = 1,
            Value = value,
            Width = width,
            Height = 48,
            VerticalAlignment = VerticalAlignment.Center,
        };
        // The track takes the slider itself, so it can't be part of the initializer above.
        slider.Background = new SliderTrack(this, slider);
        (slider.ImageButton.Background, slider.ImageButton.OverBackground, slider.ImageButton.PressedBackground) = Frames.Knob(Palette.Orange);
        // The empty panel gives the knob its size, as high as the slider.
        slider.ImageButton.Content = new Panel { Width = 44, Height = 48 };
        // Connected after Value is set, so the starting value doesn't reach onChange.
        slider.ValueChanged += (_, change) => onChange(change.NewValue);
        return slider;
    }

    public Toggle Toggle(string text, bool isOn, Action<bool> onChange)
    {
        var toggle = new Toggle(this, text, isOn);
        // The sound starts before onChange runs, whatever that does to the screen.
        toggle.Changed += on =>
        {
            sound.PlaySFX("UI_SELECT");
            onChange(on);
        };
        return toggle;
    }

    /// <summary>
    /// Without a filter, each character is accepted. The filter and the length limit go to the
    /// constructor, so they are in place before the initializer sets Text.
    /// </summary>
    public TextField Field(string hint, int width, Func<char, bool>? accepts = null, int longest = 64, string text = "") => new(accepts ?? (_ => true), longest)
    {
        Text = text,
        Hint = hint,
        Width = width,
        Height = 68,
        Font = Fonts.Get(FontFace.Text, 30),
        TextColor = Palette.Paper,
        Background = Frames.Inset,
        OverBackground = Frames.Inset,
        FocusedBackground = Frames.FocusedInset,
        Padding = new Thickness(22, 12, 22, 12),
        TextVerticalAlignment = VerticalAlignment.Center,
        Selection = new SolidBrush(Palette.Violet),
        Cursor = new Caret(),
    };

    /// <summary>Makes a widget scrollable. If it scrolls horizontally, leave <see cref="Scroller.BarRoom"/> below it for the bar.</summary>
    public ScrollView Scroll(Widget content, int width, int height, bool isHorizontal = false) => new(this, content, width, height, isHorizontal);

    public DropDown DropDown(IReadOnlyList<string> options, int selected, Action<int> onChange, int width = 360) => new(this, options, selected, width, onChange);
}
