namespace Dorvane.Client.Tutorial;

/// <summary>What is said beside a fight, one text at a time: a whole page, or several short ones that belong together. Each stays until somebody goes on.</summary>
sealed class Subtitles
{
    static readonly TextStyle Style = TextStyles.Body with { Size = 28 };

    readonly List<(int First, int Last, string Text)> _texts = [];
    readonly TextView _view;
    readonly int _wide;

    public Subtitles(Ui ui, int wide)
    {
        (_wide, _view) = (wide, ui.Text("", Style, wraps: wide));
        View = new Panel { Width = wide }.With(_view.Middle());
    }

    public Panel View { get; }

    /// <summary>There is nothing to read.</summary>
    public bool IsEmpty => _texts.Count == 0;

    /// <summary>Another text comes after this one.</summary>
    public bool HasMore => _texts.Count > 1;

    /// <summary>The pages that can be read now.</summary>
    public (int First, int Last) Pages { get; private set; } = (-1, -1);

    /// <summary>Another text is there.</summary>
    public event Action? Changed;

    /// <summary>Says a page after everything that hasn't been read yet.</summary>
    /// <param name="page">Its number.</param>
    /// <param name="speaker">The name that stands before its words.</param>
    /// <param name="message">With its tags.</param>
    /// <param name="lines">It shares the text of the page before if both fit into so many lines.</param>
    public void Add(int page, string speaker, string message, int lines = 0)
    {
        var text = speaker + message.Trim();
        if (_texts is [.., var last] && HeightOf($"{last.Text}\n{text}") <= HeightOf(lines)) _texts[^1] = (last.First, page, $"{last.Text}\n{text}");
        else _texts.Add((page, page, text));
    }

    public void Clear()
    {
        _texts.Clear();
        _view.Text = "";
    }

    /// <summary>Shows the next text.</summary>
    /// <returns>False if there is none.</returns>
    public bool GoOn()
    {
        if (!HasMore) return false;
        _texts.RemoveAt(0);
        Show();
        return true;
    }

    /// <summary>Shows the first text.</summary>
    public void Show()
    {
        if (IsEmpty) return;
        (var first, var last, _view.Text) = _texts[0];
        View.Height = Math.Max(HeightOf(2), HeightOf(_view.Text));
        Pages = (first, last);
        Changed?.Invoke();
    }

    int HeightOf(string text) => new TextLayout(text, Style, _wide).Size.Y;

    static int HeightOf(int lines) => new TextLayout(string.Join('\n', Enumerable.Repeat("A", lines)), Style).Size.Y;
}
