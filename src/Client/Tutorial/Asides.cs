namespace Dorvane.Client.Tutorial;

/// <summary>What long pages of the lesson say after their key words: one short line at a time, below those words, for as long as it takes to read. Nothing waits for it.</summary>
sealed class Asides(Ui ui, VerticalStackPanel words)
{
    /// <summary>The longest line, in letters.</summary>
    const int Longest = 68;

    /// <summary>A line best ends after a comma, or else before one of these words: that is worth so many letters.</summary>
    const int GoodEnd = 17, FairEnd = 15;
    static readonly string[] Links = ["and ", "to ", "with ", "which ", "who ", "however "];

    /// <summary>How fast the next line appears, in seconds.</summary>
    const float FadeTime = .2f;

    readonly TextView _line = Bubble.Aside(ui);
    readonly List<(float Due, string Text, Widget Head)> _lines = [];
    float _end;

    /// <summary>In seconds after the first letter. If it isn't 0, something else has this place before and after all lines.</summary>
    public float From { private get; set; }

    public bool IsShown => _line.Parent is not null;

    /// <param name="pages">In the order in which they are read, with the place of their key words.</param>
    public void Begin(IEnumerable<(Dialog Page, Widget Head)> pages)
    {
        _line.RemoveFromParent();
        _lines.Clear();
        _end = 0;
        foreach (var (page, head) in pages)
        {
            // The line is there while its key words are read, and then for its own time.
            var read = Letters(page.Head);
            foreach (var text in Break(page.Rest))
            {
                _lines.Add((_end, text, head));
                _end += (read + Letters(text)) / SpokenWords.CalmPace;
                read = 0;
            }
            _end += read / SpokenWords.CalmPace;
        }
    }

    /// <param name="age">Seconds since the first letter.</param>
    public void Update(float age)
    {
        var time = age - From;
        if (_lines.Count == 0 || time < 0 || From > 0 && time > _end)
        {
            _line.RemoveFromParent();
            return;
        }
        var present = _lines.Count - 1;
        while (present > 0 && _lines[present].Due > time) present--;
        var (due, text, head) = _lines[present];
        _line.Opacity = due > 0 ? Math.Clamp((time - due) / FadeTime, 0, 1) : 1;
        if (_line.Text == text && IsShown) return;
        _line.RemoveFromParent();
        _line.Text = text;
        words.Widgets.Insert(words.Widgets.IndexOf(head) + 1, _line);
    }

    static int Letters(string text) => TextMarkup.Strip(text).Length;

    /// <summary>Sentences are lines of their own. Longer ones break into about equal parts.</summary>
    static IEnumerable<string> Break(string text)
    {
        foreach (var sentence in TextMarkup.Strip(text).Replace(". ", ".\n", StringComparison.Ordinal).Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var rest = sentence;
            for (var parts = (sentence.Length + Longest - 1) / Longest; parts > 1; parts--)
            {
                var (even, left) = (rest.Length / parts, rest);
                var end = Enumerable.Range(1, rest.Length - 1).Where(at => left[at] == ' ' && at <= Longest)
                    .MinBy(at => Math.Abs(at - even) - (left[at - 1] == ',' ? GoodEnd : Array.Exists(Links, word => left.AsSpan(at + 1).StartsWith(word, StringComparison.Ordinal)) ? FairEnd : 0));
                yield return rest[..end];
                rest = rest[(end + 1)..];
            }
            yield return rest;
        }
    }
}
