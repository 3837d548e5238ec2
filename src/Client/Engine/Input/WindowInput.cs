/*
 * Reads the mouse and keyboard afresh at each request, and passes typed characters on as the
 * window reports them. Buttons and keys are read as pressed only while the window is active; the
 * pointer's position and wheel are given regardless.
 */
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Engine.Input;

/// <summary>The mouse and keyboard of the window.</summary>
public sealed class WindowInput : IInputSource
{
    readonly Game _game;

    public WindowInput(Game game)
    {
        _game = game;
        game.Window.TextInput += (_, typed) => Typed?.Invoke(typed.Character);
    }

    public event Action<char>? Typed;

    public MouseInfo Pointer
    {
        get
        {
            var mouse = Mouse.GetState();
            return new MouseInfo
            {
                Position = Canvas.FromWindow(mouse.Position, _game.Window.ClientBounds.Size),
                IsLeftButtonDown = _game.IsActive && mouse.LeftButton == ButtonState.Pressed,
                IsMiddleButtonDown = _game.IsActive && mouse.MiddleButton == ButtonState.Pressed,
                IsRightButtonDown = _game.IsActive && mouse.RightButton == ButtonState.Pressed,
                Wheel = mouse.ScrollWheelValue,
            };
        }
    }

    public void ReadKeys(bool[] down)
    {
        // An inactive window leaves the array untouched, so clearing it is up to the caller.
        if (!_game.IsActive) return;
        var keys = Keyboard.GetState();
        // The index is the key's code: down[65] is Keys.A.
        for (var key = 0; key < down.Length; key++) down[key] = keys.IsKeyDown((Keys)key);
    }
}
