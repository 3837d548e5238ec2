using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D;

namespace Dorvane.Client.Engine.Widgets;

/// <summary>What was wrong with something that has been typed or pasted.</summary>
public enum TypingFault { None, StrangeCharacter, TooLong }

/// <summary>A field to type in. What it doesn't accept is taken out again, whether it was typed or pasted.</summary>
/// <param name="accepts">Sees each new character.</param>
public sealed class TextField(Func<char, bool> accepts, int longest) : TextBox
{
    /// <summary>The player has changed the text, or has tried to.</summary>
    public event Action<TypingFault>? Typed;

    /// <summary>What to type, for as long as nothing stands here.</summary>
    public string Hint { get; init; } = "";

    public override void InternalRender(RenderContext context)
    {
        base.InternalRender(context);
        if (string.IsNullOrEmpty(Text)) context.DrawString(Font, Hint, new(ActualBounds.X, ActualBounds.Center.Y - Font.LineHeight / 2), Palette.Faint);
    }

    public override void OnChar(char letter) => Edit(() => base.OnChar(letter));

    public override void OnKeyDown(Keys key)
    {
        // Ctrl+V brings letters too. Undoing would look for those that were taken out again, and end the program.
        if (key is not (Keys.Z or Keys.Y)) Edit(() => base.OnKeyDown(key));
    }

    void Edit(Action change)
    {
        var before = Text ?? "";
        change();
        var typed = Text ?? "";
        if (typed == before) return;
        var text = string.Concat(typed.Where(letter => before.Contains(letter) || accepts(letter)));
        var fault = text.Length < typed.Length ? TypingFault.StrangeCharacter : TypingFault.None;
        // A refused letter doesn't cost what was selected.
        if (fault != TypingFault.None && text.Length < before.Length) text = before;
        if (text.Length > Math.Max(longest, before.Length)) (text, fault) = (text[..Math.Max(longest, before.Length)], TypingFault.TooLong);
        if (fault != TypingFault.None)
        {
            var cursor = CursorPosition - typed.Length + text.Length;
            Text = text;
            CursorPosition = Math.Clamp(cursor, 0, text.Length);
        }
        Typed?.Invoke(fault);
    }
}
