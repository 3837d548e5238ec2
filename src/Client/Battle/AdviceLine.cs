namespace Dorvane.Client.Battle;

/// <summary>The line above the skills: what would be wise, or why one can't be used.</summary>
sealed class AdviceLine(GameHost game)
{
    const int Smallest = 18;

    /// <summary>It says why a skill can't be used.</summary>
    bool _isRefusal;

    public TextView View { get; } = game.Ui.Text("", TextStyles.Small, wraps: 100);

    public string Text { get; private set; } = "";

    /// <summary>What the lesson asks for in large letters. This line is hidden then, unless it says why a skill can't be used.</summary>
    public string Called
    {
        private get;
        set
        {
            field = value;
            Show();
        }
    } = "";

    public void Say(string text, bool isRefusal = false)
    {
        (Text, _isRefusal) = (text, isRefusal);
        View.Fit(text, View.Width!.Value, Smallest);
        Show();
    }

    void Show() => View.Visible = Called.Length == 0 || _isRefusal && Text != Called;

    /// <summary>Draws attention to the words, in place of saying them again elsewhere.</summary>
    public void Insist()
    {
        game.Sound.PlaySFX("Button_Unavaliable");
        View.TransformOrigin = new(0, .5f);
        game.Clock.Animate(View, .2f, t => View.Scale = new Vector2(1.12f - .12f * t));
    }
}
