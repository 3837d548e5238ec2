using System.Globalization;

namespace Dorvane.Client.Widgets;

/// <summary>Selects an amount with a slider, with − and +, or by typing. Larger numbers are reduced to the maximum.</summary>
public sealed class AmountSlider : HorizontalStackPanel
{
    readonly Action<int> _onChange;
    readonly HorizontalSlider _slider;
    readonly TextField _field;
    readonly TextView _limit;
    readonly Button _less, _more;
    readonly int _least;

    /// <param name="onChange">Called with each amount that the player sets.</param>
    /// <param name="least">The smallest amount, and the initial one.</param>
    /// <param name="width">The total width.</param>
    public AmountSlider(GameHost game, int most, Action<int> onChange, int least = 1, int width = 760)
    {
        const int key = 72, typed = 130, limit = 110;
        (_onChange, _least, Spacing, Width) = (onChange, least, 14, width);
        var ui = game.Ui;
        _slider = ui.Slider(0, Slide, width - 2 * key - typed - limit - 4 * 14);
        _field = ui.Field("", typed, char.IsAsciiDigit, 7).Middle();
        _field.Id = "Amount";
        _field.Typed += _ => Type(_field.Text ?? "");
        _field.KeyboardFocusChanged += (_, _) => Show();
        _limit = ui.Text("", TextStyles.Body with { Color = Palette.Muted }).Middle();
        _less = ui.IconButton("ui/minus", "Less", () => Set(Amount - 1), ButtonRole.Normal, key);
        _more = ui.IconButton("ui/plus", "More", () => Set(Amount + 1), ButtonRole.Normal, key);
        this.With(_less, _slider, _more, _field, _limit);
        Amount = least;
        Most = most;
    }

    public int Amount { get; private set; }

    /// <summary>The largest amount. Changes with what the player can pay or still needs.</summary>
    public int Most
    {
        get;
        set
        {
            field = Math.Max(_least, value);
            _limit.Text = $"/ {field:N0}";
            Amount = Fit(Amount);
            Show();
        }
    }

    void Slide(float share)
    {
        var amount = _least + (int)MathF.Round(share * (Most - _least));
        // The slider also reports values that were set by code.
        if (amount != Amount) Set(amount);
    }

    /// <summary>Sets the amount and calls the handler, as if the player had done it.</summary>
    public void Set(int amount)
    {
        Change(amount);
        Show();
    }

    /// <summary>Leaves a number that is too small in the field, because the next digit can still raise it.</summary>
    void Type(string text)
    {
        _ = int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var amount);
        Change(amount);
        if (amount > Most) Show();
        else ShowShare();
    }

    void Change(int amount)
    {
        var before = Amount;
        Amount = Fit(amount);
        if (Amount != before) _onChange(Amount);
    }

    int Fit(int amount) => Math.Clamp(amount, _least, Most);

    void Show()
    {
        ShowShare();
        var text = Amount.ToString(CultureInfo.InvariantCulture);
        if (_field.Text == text) return;
        _field.Text = text;
        _field.CursorPosition = text.Length;
    }

    void ShowShare()
    {
        _slider.Value = Most == _least ? Math.Min(_least, 1) : (Amount - _least) / (float)(Most - _least);
        (_less.Enabled, _more.Enabled) = (Amount > _least, Amount < Most);
    }
}
