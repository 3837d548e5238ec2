namespace Dorvane.Engine.Theme;

// Widgets that show details when they are held
public sealed partial class Ui
{
    Widget? _held;

    /// <summary>Shows details when the widget is held. A button that was held isn't clicked when it is released.</summary>
    public T Held<T>(T widget, Action onHeld) where T : Widget
    {
        // The routine has an owner of its own, so that stopping it doesn't stop the widget's animations.
        var press = new object();
        widget.TouchDown += (_, _) => Clock.Start(press, Wait());
        widget.TouchUp += (_, _) => Clock.Stop(press);
        widget.TouchLeft += (_, _) => Clock.Stop(press);
        return widget;

        IEnumerator<float> Wait()
        {
            while (!input.IsHeld) yield return 0;
            _held = widget;
            onHeld();
        }
    }

    /// <summary>Prevents the click of a button that is being dragged.</summary>
    public void PreventClick(Button button) => _held = button;
}
