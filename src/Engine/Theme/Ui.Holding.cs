namespace Dorvane.Engine.Theme;

// What tells more about itself when it is held.
public sealed partial class Ui
{
    /// <summary>Whoever presses for so long wants the details.</summary>
    const float HoldTime = .5f;

    Widget? _held;

    /// <summary>Lets any widget be held for more about it. A button that was held is not clicked when it is let go.</summary>
    public T Held<T>(T widget, Action onHeld) where T : Widget
    {
        // The wait has an owner of its own, so that the widget's movements go on when it ends.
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

    /// <summary>A button that is being pulled elsewhere is not clicked when it is let go.</summary>
    public void Pull(Button button) => _held = button;
}
