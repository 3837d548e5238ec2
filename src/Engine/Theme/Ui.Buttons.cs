using Myra.Graphics2D;

namespace Dorvane.Engine.Theme;

/// <summary>The meaning of a button, which determines its colour.</summary>
public enum ButtonRole { Primary, Normal, Danger, Quiet }

// Everything that can be clicked
public sealed partial class Ui
{
    public Button Button(string text, Action onClick, ButtonRole role = ButtonRole.Normal, int? width = null, int height = 76)
    {
        var style = height >= 110 ? TextStyles.BigButton : height >= 64 ? TextStyles.Button : TextStyles.SmallButton;
        var button = Button(Text(text, style, TextAlign.Center), onClick, role);
        (button.Width, button.Height) = (width, height);
        button.Id = text;
        return button;
    }

    public Button Button(Widget content, Action onClick, ButtonRole role = ButtonRole.Normal)
    {
        var button = new Button { Content = content.Centered().Middle(), Padding = new Thickness(26, 4, 26, 12) };
        Paint(button, role);
        return Listen(button, onClick);
    }

    /// <summary>A small button with an icon instead of text.</summary>
    /// <param name="id">The name by which tests and tools find the button.</param>
    public Button IconButton(string icon, string id, Action onClick, ButtonRole role = ButtonRole.Quiet, int width = 84)
    {
        var button = Button(IconImage(icon, width * 13 / 25), onClick, role).Sized(width, width - 4).Middle();
        (button.Id, button.Padding) = (id, new Thickness(0, 0, 0, 8));
        return button;
    }

    /// <summary>Changes the role of a button, and with it the colour.</summary>
    public void Paint(Button button, ButtonRole role)
    {
        button.Tag = role;
        Paint(button, role switch
        {
            ButtonRole.Primary => Palette.Orange,
            ButtonRole.Danger => Palette.Red,
            ButtonRole.Quiet => Palette.Dusk,
            _ => Palette.Indigo,
        });
    }

    public void Paint(Button button, Color color) =>
        (button.Background, button.OverBackground, button.PressedBackground, button.DisabledBackground) = Frames.Button(color);

    /// <summary>A card, row or picture that can be clicked.</summary>
    public Button Tile(Widget content, Action onClick, int? width = null, int? height = null)
    {
        var button = new Button
        {
            Content = content,
            Background = Frames.Card,
            OverBackground = Frames.OverCard,
            PressedBackground = Frames.ChosenCard,
            DisabledBackground = Frames.Inset,
            Padding = new Thickness(14),
            Width = width,
            Height = height,
        };
        return Listen(button, onClick);
    }

    /// <summary>A clickable part of a picture. It grows a little under the pointer.</summary>
    public Button Spot(Widget content, Action onClick)
    {
        var spot = new Button(null) { Content = content, TransformOrigin = new(.5f, .5f) };
        spot.MouseEntered += (_, _) => spot.Scale = new(1.07f);
        spot.MouseLeft += (_, _) => spot.Scale = Vector2.One;
        return Listen(spot, onClick);
    }

    /// <summary>Marks a tile as selected, or removes the mark.</summary>
    public void Choose(Button tile, bool chosen) =>
        (tile.Background, tile.OverBackground) = chosen ? (Frames.ChosenCard, Frames.ChosenCard) : (Frames.Card, Frames.OverCard);

    /// <summary>Connects a button to its sounds and its action.</summary>
    public Button Listen(Button button, Action onClick)
    {
        button.TouchDown += (_, _) => _held = null;
        button.Click += (_, _) =>
        {
            if (_held == button) return;
            sound.PlaySFX("Button_Click");
            onClick();
        };
        button.MouseEntered += (_, _) =>
        {
            if (button.Enabled) sound.PlaySFX("Button_Hover");
        };
        return button;
    }
}
