using Microsoft.Xna.Framework.Input;

namespace Dorvane.Engine.Input;

/// <summary>Where mouse and keyboard stand now. A window reads the real ones, a test moves its own.</summary>
public interface IInputSource
{
    /// <summary>The pointer on the canvas, its buttons and its wheel.</summary>
    MouseInfo Pointer { get; }

    /// <summary>True at the number of each key that is down.</summary>
    void ReadKeys(bool[] down);

    /// <summary>Typed characters, after the keyboard's layout.</summary>
    event Action<char>? Typed;
}

/// <summary>Mouse and keyboard as the screens ask for them: what is down, and what has just gone down. Widgets see the same.</summary>
public sealed class GameInput(IInputSource source)
{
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

    public bool IsKeyDown(Keys key) => _keys[(int)key];

    /// <summary>A key together with Alt is meant for the window: it strikes nobody and turns no page.</summary>
    public bool WasKeyPressed(Keys key) => !IsAltDown && HasGoneDown(key);

    /// <summary>Space or Enter, which stand for a click on what comes next.</summary>
    public bool WantsToGoOn => WasKeyPressed(Keys.Space) || WasKeyPressed(Keys.Enter);

    /// <summary>F11, or Alt and Enter.</summary>
    public bool WantsFullScreen { get; private set; }

    /// <summary>The same for who has no key at hand.</summary>
    public void AskForFullScreen() => _asksForFullScreen = true;

    public bool IsAnyKeyPressed { get; private set; }

    bool IsAltDown => IsKeyDown(Keys.LeftAlt) || IsKeyDown(Keys.RightAlt);

    bool HasGoneDown(Keys key) => _keys[(int)key] && !_before[(int)key];

    public void Update()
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
    }

    /// <summary>The keys as widgets see them.</summary>
    internal void CopyKeys(bool[] to)
    {
        Array.Copy(_keys, to, Math.Min(_keys.Length, to.Length));
        if (IsAltDown) to[(int)Keys.Enter] = false;
    }
}
