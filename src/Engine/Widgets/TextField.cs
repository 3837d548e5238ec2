using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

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
        var font = Fonts.GetDrawn(FontFace.Text, 30);
        if (Font != font) Font = font;
        base.InternalRender(context);
        if (string.IsNullOrEmpty(Text)) context.DrawString(Font, Hint, new(ActualBounds.X, ActualBounds.Center.Y - Font.LineHeight / 2), Palette.Faint);
    }

    public override void OnChar(char letter)
    {
        if (char.IsControl(letter) || Accepts(letter)) Edit(() => base.OnChar(letter));
        else Typed?.Invoke(TypingFault.StrangeCharacter);
    }

    public override void OnKeyDown(Keys key)
    {
        // Ctrl+V brings letters too. Undoing would look for those that were taken out again, and end the program.
        if (key is not (Keys.Z or Keys.Y)) Edit(() => base.OnKeyDown(key));
    }

    /// <summary>An emoji comes as two characters, and one of them alone can't be drawn.</summary>
    bool Accepts(char letter) => !char.IsSurrogate(letter) && accepts(letter);

    void Edit(Action change)
    {
        var before = Text ?? "";
        change();
        var typed = Text ?? "";
        if (typed == before) return;
        var text = string.Concat(typed.Where(letter => before.Contains(letter) || Accepts(letter)));
        var fault = text.Length < typed.Length ? TypingFault.StrangeCharacter : TypingFault.None;
        // What is refused doesn't cost what was selected.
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
