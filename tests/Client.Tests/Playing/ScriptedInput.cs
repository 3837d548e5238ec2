/*
 * Holds the state of a mouse and a keyboard that code sets. Buttons, position and held keys stay
 * until they are changed, while typed letters go out at once as events and hold no key down.
 */
using Dorvane.Engine.Input;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Playing;

/// <summary>Mouse and keyboard controlled by code.</summary>
public sealed class ScriptedInput : IInputSource
{
    readonly HashSet<Keys> _down = [];
    MouseInfo _pointer = new() { Position = new(-1, -1) };

    public event Action<char>? Typed;

    public MouseInfo Pointer => _pointer;

    public void MoveTo(Point position) => _pointer.Position = position;
    public void Press() => _pointer.IsLeftButtonDown = true;
    public void Release() => _pointer.IsLeftButtonDown = false;
    public void Turn(float wheel) => _pointer.Wheel += wheel;
    public void Press(Keys key) => _down.Add(key);
    public void Release(Keys key) => _down.Remove(key);

    public void Type(string text)
    {
        foreach (var letter in text) Typed?.Invoke(letter);
    }

    public void ReadKeys(bool[] down)
    {
        // Only sets entries to true, so a released key still counts as down if the array isn't
        // cleared between calls.
        foreach (var key in _down) down[(int)key] = true;
    }
}
