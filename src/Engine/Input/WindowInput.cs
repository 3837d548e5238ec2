/*
 * Joins the polled state of mouse and keyboard with the presses gathered since the last read, so
 * that one shorter than a frame still counts. Reading Pointer or calling ReadKeys uses up what was
 * gathered, so a second read in the same frame can miss a tap; GameInput reads each once per
 * update.
 */
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Engine.Input;

/// <summary>The real mouse and keyboard.</summary>
public sealed class WindowInput : IInputSource
{
    readonly Game _game;
    readonly MouseTaps _taps = new();
    readonly HashSet<Keys> _tapped = [];

    public WindowInput(Game game)
    {
        _game = game;
        game.Window.TextInput += (_, typed) => Typed?.Invoke(typed.Character);
        game.Window.KeyDown += (_, pressed) => _tapped.Add(pressed.Key);
    }

    public event Action<char>? Typed;

    /// <summary>
    /// Set by reading Pointer, so it is only current after that.
    /// </summary>
    public bool WasLifted { get; private set; }

    public MouseInfo Pointer
    {
        get
        {
            var mouse = Mouse.GetState();
            var (taps, lifts) = _taps.Take();
            WasLifted = (lifts & 1) != 0;
            return new MouseInfo
            {
                Position = Canvas.FromWindow(mouse.Position, _game.Window.ClientBounds.Size),
                IsLeftButtonDown = _game.IsActive && (mouse.LeftButton == ButtonState.Pressed || (taps & 1) != 0),
                IsMiddleButtonDown = _game.IsActive && (mouse.MiddleButton == ButtonState.Pressed || (taps & 2) != 0),
                IsRightButtonDown = _game.IsActive && (mouse.RightButton == ButtonState.Pressed || (taps & 4) != 0),
                Wheel = mouse.ScrollWheelValue,
            };
        }
    }

    public void ReadKeys(bool[] down)
    {
        if (_game.IsActive)
        {
            var keys = Keyboard.GetState();
            for (var key = 0; key < down.Length; key++) down[key] = keys.IsKeyDown((Keys)key) || _tapped.Contains((Keys)key);
        }
        // Also emptied while the window is inactive, so that keys noted then don't count later.
        _tapped.Clear();
    }
}
