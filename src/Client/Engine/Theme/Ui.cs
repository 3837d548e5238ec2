/*
 * Builds the widgets of the screens from shared frames, text styles and colours, and connects them
 * to sounds and to the caller's actions. Buttons, tiles and spots all pass through Listen, which
 * adds the click and hover sounds, so a button made without it stays silent. Pictures come from
 * the PictureLibrary under names that contain their size, so each size is a picture of its own.
 * Callbacks of sliders and toggles are attached after the first value is set, so building a screen
 * doesn't report a change.
 */
using Dorvane.Art.Figures;
using Dorvane.Art.Icons;
using Dorvane.Client.Engine.Pictures;
using Dorvane.Client.Engine.Sound;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Engine.Widgets;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.TextureAtlases;
using Myra.Graphics2D.UI;
using static Myra.Graphics2D.UI.HorizontalAlignment;

namespace Dorvane.Client.Engine.Theme;

/// <summary>What pressing a button means; its colour follows.</summary>
public enum ButtonRole { Primary, Normal, Confirm, Danger, Quiet }

/// <summary>Makes widgets by their role, so that all screens look alike.</summary>
public sealed class Ui(PictureLibrary pictures, SoundController sound)
{
    public PictureLibrary Pictures { get; } = pictures;
    public Frames Frames { get; } = new(pictures);

    /// <summary>
    /// The number in wraps does two things: it switches wrapping on and sets the width. Without it
    /// the text has no fixed width.
    /// </summary>
    public TextView Text(string text, TextStyle style, TextAlign align = TextAlign.Left, int? wraps = null) =>
        new(text, style) { Align = align, Wraps = wraps is not null, Width = wraps };

    public Button Button(string text, Action onClick, ButtonRole role = ButtonRole.Normal, int? width = null, int height = 76)
    {
        // The height chooses the letters: from 110 the big style, from 64 to 109 the normal one,
        // below that the small one. The default of 76 gets the normal one.
        var style = height >= 110 ? TextStyles.BigButton : height >= 64 ? TextStyles.Button : TextStyles.SmallButton;
        var button = Button(Text(text, style, TextAlign.Center), onClick, role);
        (button.Width, button.Height) = (width, height);
        // The Id is the text itself, so two buttons with the same words also have the same Id.
        button.Id = text;
        return button;
    }

    public Button Button(Widget content, Action onClick, ButtonRole role = ButtonRole.Normal)
    {
        // Frames derives all four states from one colour, so a new role needs only a line here.
        // Without one it looks like Normal.
        var (normal, over, pressed, disabled) = Frames.Button(role switch
        {
            ButtonRole.Primary => Palette.Orange,
            ButtonRole.Confirm => new(52, 176, 96),
            ButtonRole.Danger => Palette.Red,
            ButtonRole.Quiet => new(84, 64, 140),
            _ => new(106, 82, 214),
        });
        (content.HorizontalAlignment, content.VerticalAlignment) = (Center, VerticalAlignment.Center);
        // With 4 pixels of padding above and 12 below, the content sits 4 pixels higher than the
        // middle.
        var button = new Button
        {
            Content = content,
            Background = normal,
            OverBackground = over,
            PressedBackground = pressed,
            DisabledBackground = disabled,
            Padding = new Thickness(26, 4, 26, 12),
        };
        return Listen(button, onClick);
    }

    /// <summary>The way back, in the upper left corner of a screen.</summary>
    public Button Back(Action onClick)
    {
        // The icon has to exist, because Image reads the size of the texture and can't take null.
        var button = Button(Image(Icon("ui/back", 80)!, 44), onClick, ButtonRole.Quiet);
        (button.Id, button.Width, button.Height, button.Padding, button.VerticalAlignment) = ("Back", 84, 80, new Thickness(0, 0, 0, 8), VerticalAlignment.Center);
        return button;
    }

    /// <summary>What something costs, red when the player has too little.</summary>
    public HorizontalStackPanel Price(string icon, int amount, bool isAffordable)
    {
        var price = new HorizontalStackPanel { Spacing = 6, VerticalAlignment = VerticalAlignment.Center };
        price.Widgets.Add(Image(Icon(icon, 88)!, 46));
        // The colour is settled now. When the player's means change, the price has to be made
        // again.
        price.Widgets.Add(Text(amount.ToString(), TextStyles.Number with { Size = 40, Color = isAffordable ? Palette.Paper : Palette.Decrease }));
        return price;
    }

    /// <summary>A card, row or picture that can be clicked.</summary>
    public Button Tile(Widget content, Action onClick, int? width = null, int? height = null)
    {
        // Choose later swaps the first two of these backgrounds, so it is meant for tiles: on
        // another button it would replace the colours of its role.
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

    /// <summary>A place in a picture that can be clicked. It comes a little nearer under the pointer.</summary>
    public Button Spot(Widget content, Action onClick)
    {
        // Growing from the middle keeps the spot in its place; from a corner it would seem to
        // slide away.
        var spot = new Button(null) { Content = content, TransformOrigin = new(.5f, .5f) };
        spot.MouseEntered += (_, _) => spot.Scale = new(1.07f);
        spot.MouseLeft += (_, _) => spot.Scale = Vector2.One;
        // Listen adds its own handler for MouseEntered beside the one above, so both the growth
        // and the sound happen.
        return Listen(spot, onClick);
    }

    /// <summary>Marks a tile as the one that counts.</summary>
    public void Choose(Button tile, bool chosen) =>
        (tile.Background, tile.OverBackground) = chosen ? (Frames.ChosenCard, Frames.ChosenCard) : (Frames.Card, Frames.OverCard);

    public Panel Panel(IBrush? frame = null, int padding = 28) => new() { Background = frame ?? Frames.Panel, Padding = new Thickness(padding) };

    /// <summary>
    /// A missing width or height follows from the other one and the shape of the texture, rounded
    /// down: a texture of 200 by 100 with a width of 33 gets a height of 16. When both are missing,
    /// both stay null and the widget has no fixed size.
    /// </summary>
    public Image Image(Texture2D texture, int? width = null, int? height = null, Color? color = null) => new()
    {
        Renderable = new TextureRegion(texture),
        Width = width ?? height * texture.Width / texture.Height,
        Height = height ?? width * texture.Height / texture.Width,
        ResizeMode = ImageResizeMode.Stretch,
        Color = color ?? Color.White,
    };

    public Meter Meter(Color color, int width, int height = 30) => new(this, color, width, height);

    /// <summary>The picture of a buff, an item, a currency … or null when there is none of that name.</summary>
    public Texture2D? Icon(string name, int size) => IconLibrary.Has(name) ? Pictures.Get($"icon {name} {size}", () => IconLibrary.Draw(name, size)!) : null;

    /// <summary>Pictures for the texts that name buffs by their numbers, and elements by their names.</summary>
    public GlyphSheet BuffGlyphs => field ??= name => Icon("buff/" + name, 48);
    /// <summary>
    /// The function is made on first use and then kept, so all texts share one. It gives null for a
    /// name without an icon.
    /// </summary>
    public GlyphSheet ElementGlyphs => field ??= name => Icon("element/" + name, 48);

    /// <summary>The face of a fighter or an enemy; null until it is drawn, some frames later.</summary>
    public Texture2D? Face(FigureLook look, int size) => Pictures.Request($"face {look.Name} {size}", () => FigurePortrait.Face(look, size));

    /// <summary>A slider from 0 to 1.</summary>
    public HorizontalSlider Slider(float value, Action<float> onChange, int width = 520)
    {
        var slider = new HorizontalSlider { Minimum = 0, Maximum = 1, Value = value, Width = width, Height = 48, Background = Frames.Inset, VerticalAlignment = VerticalAlignment.Center };
        // The knob looks like an orange button. The look for a disabled one isn't used.
        var (normal, over, pressed, _) = Frames.Button(Palette.Orange);
        (slider.ImageButton.Background, slider.ImageButton.OverBackground, slider.ImageButton.PressedBackground) = (normal, over, pressed);
        // An empty panel, only there to give the knob its size.
        slider.ImageButton.Content = new Panel { Width = 44, Height = 48 };
        // Attached after Value has been set above, so onChange hears only of later changes.
        slider.ValueChanged += (_, change) => onChange(change.NewValue);
        return slider;
    }

    public Toggle Toggle(string text, bool isOn, Action<bool> onChange)
    {
        var toggle = new Toggle(this, text, isOn);
        // Toggle raises this for the player's touch only. Setting IsOn from code makes no sound
        // and doesn't call onChange.
        toggle.Changed += on =>
        {
            sound.PlaySFX("UI_SELECT");
            onChange(on);
        };
        return toggle;
    }

    /// <summary>A field to type in. The filter sees each character and can refuse it.</summary>
    public TextBox Field(string hint, int width, Func<string, char, bool>? accepts = null, int longest = 64, bool secret = false)
    {
        var box = new TextBox
        {
            HintText = hint,
            Width = width,
            Height = 68,
            Font = Fonts.Get(FontFace.Text, 30),
            TextColor = Palette.Paper,
            PasswordField = secret,
            Background = Frames.Inset,
            OverBackground = Frames.Inset,
            FocusedBackground = Frames.FocusedInset,
            Padding = new Thickness(22, 12, 22, 12),
            TextVerticalAlignment = VerticalAlignment.Center,
            Selection = new SolidBrush(Palette.Violet),
        };
        // Runs before the text changes, and cancelling keeps the old text as a whole: one refused
        // letter in a pasted text refuses the entire paste.
        box.ValueChanging += (_, change) =>
        {
            // Only a text that gets longer is checked, so letters can be deleted even from one
            // that breaks the rules, such as a text set by code.
            if (change.NewValue is not { } text || text.Length <= (box.Text?.Length ?? 0)) return;
            // The filter gets the whole new text with each of its letters, the old ones included,
            // so it must also accept what already stands there. With longest at 3, going from
            // "abc" to "abcd" is refused before the filter is asked.
            change.Cancel = text.Length > longest || accepts is not null && !text.All(letter => accepts(text, letter));
        };
        return box;
    }

    public ScrollViewer Scroll(Widget content, int width, int height)
    {
        // The same colour as a Normal button. Only the first of the four looks is needed.
        var (knob, _, _, _) = Frames.Button(new(106, 82, 214));
        return new ScrollViewer
        {
            Content = content,
            Width = width,
            Height = height,
            ShowHorizontalScrollBar = false,
            VerticalScrollBackground = new TextureRegion(Frames.Strip.Texture),
            VerticalScrollKnob = knob,
        };
    }

    public DropDown DropDown(IReadOnlyList<string> options, int selected, Action<int> onChange, int width = 360) => new(this, options, selected, width, onChange);

    /// <summary>
    /// Returns the button it was given, so that the makers above can end with it. Call it once for
    /// each button, or sounds and action come twice.
    /// </summary>
    Button Listen(Button button, Action onClick)
    {
        button.Click += (_, _) =>
        {
            // Before the action, so that the click is heard first, whatever the action does to the
            // screen.
            sound.PlaySFX("Button_Click");
            onClick();
        };
        button.MouseEntered += (_, _) =>
        {
            // Asked at each entry, because a button can be disabled or enabled after it was made.
            if (button.Enabled) sound.PlaySFX("Button_Hover");
        };
        return button;
    }
}
