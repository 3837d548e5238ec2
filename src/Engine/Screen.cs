using Dorvane.Engine.Input;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Input;
using Myra;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Engine;

/// <summary>The layers of widgets on the canvas: the scene, popups above it, and short messages above everything.</summary>
public sealed class Screen : IDisposable
{
    /// <summary>The longest time between the two clicks of an accidental double click.</summary>
    const float DoubleClickTime = .3f;

    /// <summary>How long a window is open before a player can have meant to click on it, in seconds.</summary>
    const float SurpriseTime = .5f;

    /// <summary>The same for the screen behind a window that has hidden all of it.</summary>
    const float ReturnTime = .7f;

    readonly Panel _scene = new(), _beside = new(), _guard = CreateShield(), _popups = new(), _flights = new ShowLayer(), _wait = new(), _cover = CreateShield();
    readonly Toasts _toasts;
    readonly Hints _hints;
    readonly StepKeys _keys;
    readonly Desktop _desktop;
    readonly GameInput _input;
    readonly Clock _clock;
    readonly Ui _ui;
    readonly Dictionary<Widget, Action> _closing = [];
    readonly Func<MouseInfo> _getPointer;
    readonly Action<bool[]> _getKeys;
    readonly Func<Widget, Widget> _makeHint;
    int _waits;

    /// <summary>The window that has just closed was as large as the screen.</summary>
    bool _returns;

    /// <summary>When the player left the last scene.</summary>
    double _leftAt;

    public Screen(GameInput input, Clock clock, Ui ui)
    {
        (_input, _clock, _ui) = (input, clock, ui);
        MyraEnvironment.EnableModalDarkening = false;
        MyraEnvironment.SmoothText = true;
        _desktop = new Desktop { BoundsFetcher = () => Canvas.Bounds, HasExternalTextInput = true };
        (_toasts, _hints, _keys) = (new(ui, clock, input, GetFront), new(_desktop, ui, input, GetFront), new(clock));
        (_getPointer, _getKeys, _makeHint) = (GetPointer, input.CopyKeys, _hints.Make);
        input.Source.Typed += _desktop.OnChar;
        _desktop.KeyDown += (_, key) =>
        {
            // Ignore the repeats of a key that is held.
            if (!input.WasKeyPressed(key.Data) || key.Data is not (Keys.Enter or Keys.Space)) return;
            if (_keys.Means(key.Data == Keys.Space, IsStepOffered, _desktop.FocusedKeyboardWidget is TextBox)) _keys.Press(isTaken: PressMainButton(key.Data == Keys.Space));
        };
        _wait.Background = new SolidBrush(Palette.Ink * .5f);
        _wait.Visible = false;
        _wait.Widgets.Add(new Widgets.Spinner(ui) { HorizontalAlignment = HorizontalAlignment.Center, VerticalAlignment = VerticalAlignment.Center });
        var layers = new Panel();
        foreach (var layer in (Panel[])[_scene, _beside, _guard, _popups, _wait, _cover, _toasts, _flights]) layers.Widgets.Add(layer);
        _desktop.Root = layers;
    }

    /// <summary>Can't be seen, and keeps clicks from what is below.</summary>
    static Panel CreateShield() => new() { Background = new SolidBrush(Color.Transparent), Visible = false };

    /// <summary>The root of all widgets, for searching them.</summary>
    public Widget Root => _desktop.Root;

    public bool HasPopup => _popups.Widgets.Count > 0;

    /// <summary>True if the next click goes to a widget instead of the world behind.</summary>
    public bool IsPointerOverWidget => _desktop.IsPointOverGUI(GetPointer().Position);

    /// <summary>The scene's main button. Enter or Space presses it while no popup is open.</summary>
    public Button? NextStep
    {
        private get;
        set
        {
            (field, IsStepDear) = (value, false);
            _keys.Offer();
        }
    }

    /// <summary>The next step spends something rare. Many players press Space without looking, so then it only shows a message. Set this after <see cref="NextStep"/>.</summary>
    public bool IsStepDear { private get; set; }

    /// <summary>The same for a popup whose main button spends something rare.</summary>
    public Widget? DearWindow { private get; set; }

    /// <summary>A popup that only leads on and asks nothing. The keys for <see cref="NextStep"/> then press its main button, under the same conditions.</summary>
    public Widget? StepOver
    {
        private get;
        set
        {
            field = value;
            _keys.Offer();
        }
    }

    /// <summary>
    /// Tells that something appears in the scene which the player wants to see, like rewards. Until it is there, Enter and Space take no step. They only let it come at once.
    /// </summary>
    /// <param name="scene">The clock on which it appears.</param>
    /// <param name="isThere">Whether all of it can be seen.</param>
    /// <param name="look">For how many seconds it then has to be seen before a key takes the next step.</param>
    public void Reveal(Clock scene, Func<bool> isThere, float look = StepKeys.LookTime) => _keys.Reveal(scene, isThere, look);

    bool IsStepOffered => HasPopup ? StepOver is not null && _popups.Widgets[^1].Tag == StepOver : NextStep is not null;

    /// <summary>Blocks all clicks while the next scene opens, because a second click would repeat the action. Also true for a moment when something new appears under the pointer.</summary>
    public bool IsCovered
    {
        get => _cover.Visible || _guard.Visible && _returns || HasPopup && ((Panel)_popups.Widgets[^1]).Widgets.Count > 1;
        set
        {
            if (value && !_cover.Visible) _leftAt = _clock.Now;
            _cover.Visible = value;
        }
    }

    public void Show(Panel scene)
    {
        NextStep = null;
        _scene.Widgets.Clear();
        _hints.Rest();
        _keys.Forget();
        _keys.Stir();
        while (CloseTop()) { }
        CloseBeside();
        // Messages belong to their scene, except those that say why the player has left it.
        _toasts.EndBefore(_leftAt);
        _scene.Widgets.Add(scene);
    }

    /// <summary>Shows a panel above the darkened screen until <see cref="Close"/>. Escape closes the newest one.</summary>
    /// <param name="onOutside">What a click beside it does, in place of closing it.</param>
    public void Open(Widget popup, bool closesOutside = true, Action? onClosed = null, Action? onOutside = null)
    {
        if (onClosed is not null) _closing[popup] = onClosed;
        _hints.Rest();
        _keys.Stir();
        var shade = new Panel { Background = new SolidBrush(Palette.Ink * .72f), Tag = popup };
        (popup.HorizontalAlignment, popup.VerticalAlignment) = (HorizontalAlignment.Center, VerticalAlignment.Center);
        shade.Widgets.Add(popup);
        // The press that opened the window must not close it when the button is released, and neither does a click while the window is covered.
        var begunOutside = false;
        shade.TouchDown += (_, _) => begunOutside = closesOutside && shade.Widgets[^1] == popup && !popup.ContainsGlobalPoint(GetPointer().Position);
        shade.TouchUp += (_, _) =>
        {
            if (!begunOutside) return;
            if (onOutside is null) Close(popup);
            else onOutside();
        };
        _popups.Widgets.Add(shade);
        popup.TransformOrigin = new(.5f, .5f);
        _clock.Animate(shade, .22f, t =>
        {
            popup.Scale = new Vector2(.86f + .14f * t);
            shade.Opacity = Math.Min(1, t * 1.4f);
        }, Ease.Overshoot);
    }

    /// <summary>Shows a window that the player hasn't asked for. Clicks in its first moment were meant for what it hides, and do nothing.</summary>
    public void OpenUnasked(Widget popup, Action? onOutside = null)
    {
        Open(popup, onOutside: onOutside);
        Surprise();
    }

    /// <summary>Ignores clicks for a moment, because a button has just appeared in the top popup or in the scene, and the clicks were meant for what was there before.</summary>
    /// <param name="place">The part of the scene that has changed. The default is all of it.</param>
    public void Surprise(Rectangle? place = null)
    {
        if (HasPopup)
        {
            var shade = (Panel)_popups.Widgets[^1];
            var cover = new Panel { Background = new SolidBrush(Color.Transparent) };
            shade.Widgets.Add(cover);
            _clock.After(shade, SurpriseTime, () => shade.Widgets.Remove(cover));
            return;
        }
        _guard.Visible = _returns = true;
        StartGuard(place ?? Canvas.Bounds);
    }

    /// <summary>Shows a small popup where it hides the least. It blocks nothing: a click elsewhere works as usual and closes the popup.</summary>
    public void OpenBeside(Widget popup)
    {
        CloseBeside();
        _beside.Widgets.Add(popup.At(0, 0));
        _clock.Start(_beside, StayBeside(popup));
    }

    public void CloseBeside()
    {
        _clock.Stop(_beside);
        _beside.Widgets.Clear();
    }

    IEnumerator<float> StayBeside(Widget popup)
    {
        popup.Visible = false;
        // Wait until changed widgets have been laid out.
        yield return .05f;
        (popup.Left, popup.Top) = FreePlace.Find(_scene, popup.Measure(Canvas.Bounds.Size));
        popup.Visible = true;
        // A popup above this one doesn't close it.
        while (HasPopup || !_input.WasPressed || popup.ContainsGlobalPoint(GetPointer().Position)) yield return 0;
        CloseBeside();
    }

    public void Close(Widget popup)
    {
        // The widget of the hint is gone, even if the pointer hasn't moved.
        _hints.Hide();
        for (var i = _popups.Widgets.Count - 1; i >= 0; i--)
            if (_popups.Widgets[i].Tag == popup) _popups.Widgets.RemoveAt(i);
        // Only needed after a click, not after a key.
        _guard.Visible = !_input.IsAnyKeyPressed;
        _returns = popup.Width >= Canvas.Width && popup.Height >= Canvas.Height;
        StartGuard(Canvas.Bounds);
        if (_closing.Remove(popup, out var closed)) closed();
    }

    void StartGuard(Rectangle place)
    {
        _clock.Stop(_guard);
        _guard.At(place.X, place.Y).Sized(place.Width, place.Height);
        if (_guard.Visible) _clock.Start(_guard, Guard());
    }

    /// <summary>Catches the second click of a double click, which would hit what is behind the closed window. After a window as large as the screen, it catches all clicks for a moment.</summary>
    IEnumerator<float> Guard()
    {
        var place = _input.Position;
        for (var end = _clock.Now + (_returns ? ReturnTime : DoubleClickTime); _clock.Now < end && (_returns || _input.Position == place);) yield return 0;
        _guard.Visible = false;
    }

    /// <summary>Closes what lies on top: an open list, the newest popup, or the one beside the screen's content. Returns false if there is nothing.</summary>
    public bool CloseTop()
    {
        if (_desktop.ContextMenu is not null) _desktop.HideContextMenu();
        else if (HasPopup) Close((Widget)_popups.Widgets[^1].Tag);
        else if (_beside.Widgets.Count > 0) CloseBeside();
        else return false;
        return true;
    }

    /// <summary>Called after a battle, where Enter and Space strike. They take no next step until the player has paused or has had time to see it, because it may cost energy.</summary>
    public void EndStrikes() => _keys.EndStrikes();

    /// <summary>Presses the main button of the top popup, of the one beside the scene, or of the scene. Returns false if there is none.</summary>
    bool PressMainButton(bool isSpace)
    {
        if (IsWaiting || _cover.Visible) return false;
        var popup = Find(HasPopup ? _popups.Widgets[^1] : _beside);
        if (!HasPopup && popup is null && !_keys.HasSeenAll()) return true;
        if ((HasPopup ? popup : popup ?? NextStep) is not { Enabled: true, Visible: true } button) return false;
        if (isSpace && (HasPopup ? _popups.Widgets[^1].Tag == DearWindow : IsStepDear && button == NextStep)) Toast("SPACE spends only energy and GRIT. Click, or press ENTER.");
        else
        {
            // As after a click elsewhere.
            if (!HasPopup) CloseBeside();
            button.DoClick();
        }
        return true;

        static Button? Find(Widget widget) => widget is Button { Tag: ButtonRole.Primary, Visible: true } main ? main
            : widget.GetChildren(false).Select(Find).FirstOrDefault(found => found is not null);
    }

    /// <summary>Moves an icon above everything else from one place to another.</summary>
    /// <param name="from">Where the middle of the icon starts.</param>
    /// <param name="to">Where it disappears.</param>
    /// <param name="arrived">Called when it is there.</param>
    public void Fly(string icon, Point from, Point to)
    {
        const int size = 64, arc = 90;
        const float time = .55f;
        var flier = _ui.IconImage(icon, size).At(from.X - size / 2, from.Y - size / 2);
        _flights.Widgets.Add(flier);
        _clock.Animate(flier, time, t =>
        {
            var place = Vector2.Lerp(from.ToVector2(), to.ToVector2(), t) - new Vector2(size / 2);
            (flier.Left, flier.Top) = ((int)place.X, (int)(place.Y + arc * MathF.Sin(t * MathF.PI)));
        }, Ease.In, () => _flights.Widgets.Remove(flier));
    }

    /// <summary>Shows a message that disappears by itself: why something isn't possible, or that it is done.</summary>
    /// <param name="isDone">The message reports a success.</param>
    /// <returns>The message, for <see cref="EndToast"/>.</returns>
    public Widget Toast(string text, bool isDone = false) => _toasts.Say(text, isDone);

    /// <inheritdoc cref="Toasts.End"/>
    public void EndToast(Widget? toast) => _toasts.End(toast);

    /// <summary>True while the player has to wait for an answer.</summary>
    public bool IsWaiting => _waits > 0;

    /// <summary>Covers the screen until an answer arrives. Every call needs its own <see cref="EndWait"/>.</summary>
    public void BeginWait()
    {
        if (_waits++ > 0) return;
        _wait.Visible = true;
        // Fades in slowly, because most answers arrive before anything would be visible.
        _clock.Stop(_wait);
        _clock.Animate(_wait, .6f, t => _wait.Opacity = Math.Max(0, 2 * t - 1), Ease.Linear);
    }

    public void EndWait() => _wait.Visible = --_waits > 0;

    /// <summary>What the player looks at: the top window, or else the scene.</summary>
    Widget GetFront() => _popups.Widgets.LastOrDefault() ?? _scene.Widgets.FirstOrDefault() ?? _scene;

    /// <summary>The pointer in drawn pixels, which widgets use.</summary>
    MouseInfo GetPointer()
    {
        var pointer = _input.Pointer;
        // Rounded up, so that it converts back to the same pixel of the canvas.
        pointer.Position = Vector2.Ceiling(pointer.Position.ToVector2() * Canvas.Scale).ToPoint();
        return pointer;
    }

    /// <summary>Draws the widgets, which also handle mouse and keyboard now.</summary>
    public void Render()
    {
        // These are static, and a process can have two games.
        (MyraEnvironment.MouseInfoGetter, MyraEnvironment.DownKeysGetter, MyraEnvironment.TooltipCreator) = (_getPointer, _getKeys, _makeHint);
        _desktop.Scale = new(Canvas.Scale);
        _hints.Update();
        _desktop.Render();
    }

    public void Dispose()
    {
        _input.Source.Typed -= _desktop.OnChar;
        _desktop.Dispose();
    }
}
