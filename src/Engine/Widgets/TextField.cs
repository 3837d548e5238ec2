using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>Why a typed or pasted text was changed.</summary>
public enum TypingFault { None, StrangeCharacter, TooLong }

/// <summary>A text field that removes characters it doesn't accept, whether they were typed or pasted.</summary>
/// <param name="accepts">Called for each new character.</param>
public sealed class TextField(Func<char, bool> accepts, int longest) : TextBox
{
    /// <summary>Raised when the player has changed the text, or has tried to.</summary>
    public event Action<TypingFault>? Typed;

    /// <summary>Shown while the field is empty.</summary>
    public string Hint { get; init; } = "";

    public override void InternalRender(RenderContext context)
    {
        var font = Fonts.GetDrawn(FontFace.Text, 30);
        if (Font != font) Font = font;
        base.InternalRender(context);
        // The cursor stands before the hint, not on its first letter.
        if (string.IsNullOrEmpty(Text)) context.DrawString(Font, Hint, new(ActualBounds.X + 6, ActualBounds.Center.Y - Font.LineHeight / 2), Palette.Faint);
    }

    public override void OnChar(char letter)
    {
        if (char.IsControl(letter) || Accepts(letter)) Edit(() => base.OnChar(letter));
        else Typed?.Invoke(TypingFault.StrangeCharacter);
    }

    public override void OnKeyDown(Keys key)
    {
        // Ctrl+V also changes the text. Undo and redo are off, because they would look for characters that were removed, and crash.
        if (key is not (Keys.Z or Keys.Y)) Edit(() => base.OnKeyDown(key));
    }

    /// <summary>An emoji consists of two characters, and a single one of them can't be drawn.</summary>
    bool Accepts(char letter) => !char.IsSurrogate(letter) && accepts(letter);

    void Edit(Action change)
    {
        var before = Text ?? "";
        change();
        var typed = Text ?? "";
        if (typed == before) return;
        var text = string.Concat(typed.Where(letter => before.Contains(letter) || Accepts(letter)));
        var fault = text.Length < typed.Length ? TypingFault.StrangeCharacter : TypingFault.None;
        // If a pasted text is refused, the text that was selected stays.
        if (fault != TypingFault.None && text.Length < before.Length) text = before;
        var room = Math.Max(longest, before.Length);
        if (text.Length > room) (text, fault) = (text[..room], TypingFault.TooLong);
        if (fault != TypingFault.None)
        {
            var cursor = CursorPosition - typed.Length + text.Length;
            Text = text;
            CursorPosition = Math.Clamp(cursor, 0, text.Length);
        }
        Typed?.Invoke(fault);
    }
}
