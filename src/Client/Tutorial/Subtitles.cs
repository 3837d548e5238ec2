using System.Text.RegularExpressions;

namespace Dorvane.Client.Tutorial;

/// <summary>What is said beside a fight: whole sentences in their order, each text for as long as it takes to read. The last one stays.</summary>
sealed partial class Subtitles
{
    /// <summary>As many sentences as fit into so many lines are shown together. A single one can need the room of one line more.</summary>
    const int Lines = 2;

    /// <summary>Letters that a player who takes the time reads in a second, and how long the shortest text is there, in seconds.</summary>
    const float Pace = 18, Shortest = 1.5f;

    static readonly TextStyle Style = TextStyles.Body with { Size = 25 };

    readonly List<(int Page, string Text, float Seconds)> _texts = [];
    readonly TextView _view;
    readonly int _wide;
    float _age;

    public Subtitles(Ui ui, int wide)
    {
        (_wide, _view) = (wide, ui.Text("", Style, wraps: wide));
        View = new Panel { Width = wide, Height = HeightOf(Lines + 1) }.With(_view.Middle());
    }

    public Panel View { get; }

    /// <summary>There is nothing to read.</summary>
    public bool IsEmpty => _texts.Count == 0;

    /// <summary>The page whose words can be read now.</summary>
    public int PageIndex { get; private set; } = -1;

    /// <summary>Another page has the word.</summary>
    public event Action? PageChanged;

    [GeneratedRegex("(?<=[.!?]) ")]
    private static partial Regex BetweenSentences { get; }

    /// <summary>Says a page after everything that hasn't been read yet.</summary>
    /// <param name="page">Its number.</param>
    /// <param name="speaker">The name that stands before the first sentence.</param>
    /// <param name="message">With its tags.</param>
    public void Add(int page, string speaker, string message)
    {
        foreach (var text in Break(speaker + message.Trim())) _texts.Add((page, text, Math.Max(Shortest, TextMarkup.Strip(text).Length / Pace)));
        if (_view.Text.Length == 0) Show();
    }

    public void Clear()
    {
        _texts.Clear();
        _view.Text = "";
    }

    /// <summary>In how many seconds a page has the word.</summary>
    public float Until(int page) => Math.Max(0, _texts.TakeWhile(text => text.Page < page).Sum(static text => text.Seconds) - _age);

    public void Update(float seconds)
    {
        if (IsEmpty) return;
        _age = Math.Min(_age + seconds, _texts[0].Seconds);
        if (_age >= _texts[0].Seconds) GoOn();
    }

    /// <summary>Shows the next text.</summary>
    /// <returns>False if there is none.</returns>
    public bool GoOn()
    {
        if (_texts.Count < 2) return false;
        _texts.RemoveAt(0);
        Show();
        return true;
    }

    void Show()
    {
        (var page, _view.Text, _) = _texts[0];
        _age = 0;
        if (page == PageIndex) return;
        PageIndex = page;
        PageChanged?.Invoke();
    }

    IEnumerable<string> Break(string message)
    {
        var text = "";
        foreach (var sentence in BetweenSentences.Split(message))
        {
            var longer = text.Length > 0 ? $"{text} {sentence}" : sentence;
            if (text.Length > 0 && new TextLayout(longer, Style, _wide).Size.Y > HeightOf(Lines))
            {
                yield return text;
                longer = sentence.TrimStart();
            }
            text = longer;
        }
        yield return text;
    }

    static int HeightOf(int lines) => new TextLayout(string.Join('\n', Enumerable.Repeat("A", lines)), Style).Size.Y;
}
