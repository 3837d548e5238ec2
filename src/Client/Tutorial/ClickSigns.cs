namespace Dorvane.Client.Tutorial;

/// <summary>Shows where to click next: a large arrow above a button, or a small one at the text when a click only brings the next page.</summary>
sealed class ClickSigns : Panel
{
    const int ArrowSize = 76, Within = 30;

    /// <summary>The lowest place for the tip of the large arrow, so that it doesn't hide the text in the skill panel.</summary>
    const int Lowest = Canvas.Height - Battle.SkillPanel.PanelHeight + 10;

    /// <summary>How long and how high the arrow jumps after a click elsewhere.</summary>
    const float JumpTime = .5f, JumpHeight = 60;

    const int Small = 44;

    readonly Widget _more, _arrow;
    float _time, _jump;

    public ClickSigns(Ui ui)
    {
        (_more, _arrow) = (ui.IconImage("ui/down", Small), ui.IconImage("ui/down", ArrowSize));
        this.With(_more, _arrow);
        Hide();
    }

    float Bob => MathF.Sin(_time * 7);

    public void Update(float seconds)
    {
        _time += seconds;
        _jump = Math.Max(0, _jump - seconds / JumpTime);
    }

    public void Hide() => _more.Visible = _arrow.Visible = false;

    public void Jump() => _jump = 1;

    public void PointAtButton(Rectangle button) => Put(_arrow, button.Center.X - ArrowSize / 2,
        Math.Min(button.Top + Within, Lowest) - ArrowSize + (int)(8 * Bob - JumpHeight * MathF.Abs(MathF.Sin(_jump * 2 * MathF.PI))));

    /// <summary>Shows the small arrow below a text.</summary>
    public void PointAtWords(Rectangle place) => Put(_more, place.Center.X - Small / 2, place.Bottom - Small / 2 + (int)(5 * Bob));

    /// <summary>Shows the large arrow in the lower corner of a text, beside the line that says what to do.</summary>
    public void PointIn(Rectangle place) => Put(_arrow, place.Right - ArrowSize, place.Bottom - ArrowSize + 8 + (int)(5 * Bob));

    static void Put(Widget sign, int left, int top) => (sign.Left, sign.Top, sign.Visible) = (left, top, true);
}
