using Myra.Graphics2D;

namespace Dorvane.Client.Guidance;

/// <summary>A way on from a victory, or something to do before, as a button.</summary>
/// <param name="Id">The name by which tests and tools find its button.</param>
/// <param name="Title">A few words above the name.</param>
/// <param name="Name">Empty if the title says it all.</param>
/// <param name="Picture">Who or what waits there, for a large button.</param>
/// <param name="Aside">The title and the name on a small button, if it can wait until the page before the next fight, which offers it again.</param>
sealed record Way(string Id, string Title, string Name, Action Go, Func<Widget>? Picture = null, (string Title, string Name)? Aside = null)
{
    /// <summary>The height of a large button.</summary>
    public const int High = 124;

    const int TitleSize = 26, TitleWide = 560;

    public Button Small(Ui ui)
    {
        if (Name.Length == 0) return ui.Button(Title, Go);
        return Make(ui, ui.Text($"{Title}\n{Name}", TextStyles.SmallButton with { Size = 24 }, TextAlign.Center), new(12, 0, 12, 8));
    }

    public Button Large(Ui ui)
    {
        if (Name.Length == 0) return ui.Button(Title, Go, height: High);
        var style = TextStyles.Button with { Size = 40 };
        var words = ui.Text(Title.Length == 0 ? Name : $"<size={FitTitle()}>{Title}</size>\n{Name}", style, TextAlign.Center);
        return Make(ui, Picture is null ? words : new HorizontalStackPanel { Spacing = 22 }.With(words.Middle(), Picture().Middle()));
    }

    /// <summary>For the next stage, which looks like in the lobby.</summary>
    public Button Golden(Ui ui)
    {
        var words = ui.Text($"<size={TitleSize}>{Title}</size>\n{Name}", TextStyles.Button with { Size = 46, Color = Palette.Ink, Outline = 0 });
        var button = Make(ui, new Panel().With(words.Middle(), ui.IconImage("ui/go", 52).FromRight().Middle()), new(26, 0, 16, 8));
        button.Content.HorizontalAlignment = HorizontalAlignment.Stretch;
        return button;
    }

    Button Make(Ui ui, Widget content, Thickness? padding = null)
    {
        var button = ui.Button(content, Go);
        button.Id = Id;
        if (padding is { } room) button.Padding = room;
        return button;
    }

    /// <summary>Some gains take many words.</summary>
    int FitTitle() => Math.Min(TitleSize, (int)(TitleSize * TitleWide / new TextLayout(Title, TextStyles.Button with { Size = TitleSize }).Size.X));
}
