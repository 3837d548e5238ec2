using Microsoft.Xna.Framework.Input;

namespace Dorvane.Engine.Input;

/// <summary>The current state of mouse and keyboard. The window reads the real devices, a test sets its own.</summary>
public interface IInputSource
{
    /// <summary>Position on the canvas, buttons and wheel.</summary>
    MouseInfo Pointer { get; }

    /// <summary>Sets the entry of each pressed key to true.</summary>
    void ReadKeys(bool[] down);

    /// <summary>A typed character, according to the keyboard layout.</summary>
    event Action<char>? Typed;

    /// <summary>The left button was up since the last state, even if it is down again.</summary>
    bool WasLifted => false;
}

/// <summary>Mouse and keyboard for screens: what is pressed, and what has just been pressed. Widgets get the same state.</summary>
public sealed class GameInput(IInputSource source)
{
    /// <summary>The longest click, in seconds. A longer press asks for details.</summary>
    const float LongestClick = .5f;

    bool[] _keys = new bool[256], _before = new bool[256];
    MouseInfo _pointerBefore;
    bool _asksForFullScreen;

    public IInputSource Source { get; } = source;
    public MouseInfo Pointer { get; private set; }

    public Point Position => Pointer.Position;
    public bool HasMoved => Position != _pointerBefore.Position;
    public bool IsDown => Pointer.IsLeftButtonDown;
    public bool WasPressed => IsDown && !_pointerBefore.IsLeftButtonDown;
    public bool WasReleased => !IsDown && _pointerBefore.IsLeftButtonDown;

    /// <summary>How long the last press has lasted, in seconds.</summary>
    public float PressTime { get; private set; }

    /// <summary>The last press is or was too long for a click.</summary>
    public bool IsHeld => PressTime > LongestClick;

    public bool IsKeyDown(Keys key) => _keys[(int)key];

    /// <summary>Ignores keys pressed together with Alt, because those are meant for the window.</summary>
    public bool WasKeyPressed(Keys key) => !IsAltDown && HasGoneDown(key);

    /// <summary>Space or Enter, which take the next step like a click.</summary>
    public bool WantsToGoOn => WasKeyPressed(Keys.Space) || WasKeyPressed(Keys.Enter);

    /// <summary>F11, or Alt and Enter.</summary>
    public bool WantsFullScreen { get; private set; }

    /// <summary>The same, from a button.</summary>
    public void AskForFullScreen() => _asksForFullScreen = true;

    public bool IsAnyKeyPressed { get; private set; }

    bool IsAltDown => IsKeyDown(Keys.LeftAlt) || IsKeyDown(Keys.RightAlt);

    bool HasGoneDown(Keys key) => _keys[(int)key] && !_before[(int)key];

    /// <param name="seconds">The real time since the last call, however slow the computer is.</param>
    public void Update(float seconds)
    {
        (_keys, _before) = (_before, _keys);
        Array.Clear(_keys);
        Source.ReadKeys(_keys);
        IsAnyKeyPressed = false;
        for (var key = 0; key < _keys.Length; key++) IsAnyKeyPressed |= _keys[key] && !_before[key];
        WantsFullScreen = _asksForFullScreen || HasGoneDown(Keys.F11) || IsAltDown && HasGoneDown(Keys.Enter);
        _asksForFullScreen = false;
        _pointerBefore = Pointer;
        Pointer = Source.Pointer;
        // Only the time between two states in which the button is down is sure. So a click in a long frame stays a click, and so do quick ones that run into each other.
        if (IsDown) PressTime = WasPressed || Source.WasLifted ? 0 : PressTime + seconds;
    }

    /// <summary>The pressed keys for the widgets.</summary>
    internal void CopyKeys(bool[] to)
    {
        Array.Copy(_keys, to, Math.Min(_keys.Length, to.Length));
        if (IsAltDown) to[(int)Keys.Enter] = false;
    }
}
