namespace Dorvane.Client.Battle;

static class FittedText
{
    /// <summary>Shows a text in one line, in smaller letters if it is too long.</summary>
    /// <param name="smallest">Letters never get smaller than this.</param>
    public static void Fit(this TextView view, string text, int width, int smallest = 1)
    {
        var share = width / (float)Math.Max(1, new TextLayout(text, view.Style).Size.X);
        view.Text = share >= 1 ? text : $"<size={Math.Max(smallest, (int)(view.Style.Size * share))}>{text}";
    }
}
