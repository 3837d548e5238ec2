namespace Dorvane.Engine.Theme;

// Widgets that show details when they are held
public sealed partial class Ui
{
    /// <summary>How long a press must last to show details.</summary>
    const float HoldTime = .5f;

    Widget? _held;

    /// <summary>Shows details when the widget is held. A button that was held isn't clicked when it is released.</summary>
    public T Held<T>(T widget, Action onHeld) where T : Widget
    {
        // The timer has an owner of its own, so that stopping it doesn't stop the widget's animations.
        var press = new object();
        widget.TouchDown += (_, _) => Clock.After(press, HoldTime, () =>
        {
            _held = widget;
            onHeld();
        });
        widget.TouchUp += (_, _) => Clock.Stop(press);
        widget.TouchLeft += (_, _) => Clock.Stop(press);
        return widget;
    }

    /// <summary>Prevents the click of a button that is being dragged.</summary>
    public void Pull(Button button) => _held = button;
}
