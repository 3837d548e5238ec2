namespace Dorvane.Client.Tutorial;

/// <summary>
/// Says where the next click goes: an arrow at each button that is meant, a fist before whoever will be struck, and a small arrow at words that only lead on.
/// </summary>
sealed class ClickSigns : Panel
{
    /// <summary>The arrow of a button ends so far within it: the field over the skills belongs to the fighters' bars.</summary>
    const int ArrowSize = 76, Within = 30;

    /// <summary>How long and how high the arrows jump for whoever has clicked elsewhere.</summary>
    const float JumpTime = .5f, JumpHeight = 60;

    const int MostArrows = 6, Small = 44, Large = 100, FistSize = 120;

    /// <summary>How far the fist beats toward whom it will strike.</summary>
    const int Jab = 46;

    readonly Widget _more, _over, _fist;
    readonly Widget[] _arrows;
    float _time, _jump;

    public ClickSigns(Ui ui)
    {
        (_more, _over, _fist) = (ui.IconImage("ui/down", Small), ui.IconImage("ui/down", Large), ui.IconImage("ui/club", FistSize));
        _arrows = [.. Enumerable.Range(0, MostArrows).Select(_ => ui.IconImage("ui/down", ArrowSize))];
        this.With(_more, _over, _fist).With(_arrows);
        Hide();
    }

    float Bob => MathF.Sin(_time * 7);

    public void Update(float seconds)
    {
        _time += seconds;
        _jump = Math.Max(0, _jump - seconds / JumpTime);
    }

    public void Hide()
    {
        foreach (var sign in Widgets) sign.Visible = false;
    }

    /// <summary>Calls whoever has clicked elsewhere.</summary>
    public void Jump() => _jump = 1;

    public void PointAtButtons(ReadOnlySpan<Rectangle> buttons)
    {
        var height = (int)(8 * Bob - JumpHeight * MathF.Abs(MathF.Sin(_jump * 2 * MathF.PI)));
        for (var i = 0; i < Math.Min(buttons.Length, _arrows.Length); i++) Put(_arrows[i], buttons[i].Center.X - ArrowSize / 2, buttons[i].Top + Within - ArrowSize + height);
    }

    /// <param name="victim">Whom the player aims at.</param>
    /// <param name="others">Smaller arrows say that he can choose.</param>
    public void PointAtVictim(Rectangle victim, IEnumerable<Rectangle> others)
    {
        foreach (var (arrow, other) in _arrows.Zip(others)) Put(arrow, other.Center.X - ArrowSize / 2, other.Top - ArrowSize - 8);
        var beat = MathF.Pow(MathF.Abs(MathF.Sin(_time * 3.5f)), 3);
        Put(_over, victim.Center.X - Large / 2, victim.Top - Large - 8 + (int)(12 * Bob));
        Put(_fist, victim.Left - FistSize - Jab / 2 + (int)(Jab * beat), victim.Top + victim.Height / 3 - FistSize / 2);
    }

    public void PointAtWords(Rectangle words) => Put(_more, words.Right - 70, words.Bottom - 12 + (int)(5 * Bob));

    static void Put(Widget sign, int left, int top) => (sign.Left, sign.Top, sign.Visible) = (left, top, true);
}
