using Dorvane.Rules.Records;

namespace Dorvane.Client.Market;

/// <summary>A product on the market's shelf: what it is, how many are left, and its price, or what stands against buying it.</summary>
sealed class MarketThumbnail : Button
{
    public const int Wide = 334, High = 412;
    const int Foot = 84, Picture = 176;

    readonly GameHost _game;
    readonly Panel _picture = new Panel { Height = Picture }.At(0, 26).Centered();
    readonly Panel _price = new Panel { Height = Foot }.Centered().FromBottom(8);
    readonly TextView _amount, _name, _limit;
    Product _product = null!;

    public MarketThumbnail(GameHost game, Action<Product> open) : base(null)
    {
        _game = game;
        var ui = game.Ui;
        _amount = ui.Text("", TextStyles.Number with { Size = 46, Outline = 4 }).At(0, 154).FromRight(24);
        _name = ui.Text("", TextStyles.Subtitle with { Size = 31, Outline = 2 }, TextAlign.Center, Wide - 24).At(0, 216).Centered();
        _limit = ui.Text("", TextStyles.Small, TextAlign.Center, Wide - 24).At(0, 264).Centered();
        Content = new Panel().Sized(Wide, High).With(_picture, _amount, _name, _limit, _price);
        this.Sized(Wide, High);
        ui.Listen(this, () => open(_product));
    }

    /// <param name="product">What lies there.</param>
    /// <param name="reason">Why the player can't buy it now, or nothing.</param>
    public void SetData(Product product, string reason)
    {
        (_product, Id) = (product, $"Product {product.product_id}");
        var now = _game.ServerClock.Now;
        var isLeft = product.GetItemLeftAmount(now) > 0;
        _picture.Widgets.Clear();
        _picture.Widgets.Add(ProductPicture.Of(_game, product, Picture));
        _amount.Text = product.items is [{ amount: > 1 } item] ? $"x{item.amount:N0}" : "";
        _name.Text = product.product_name;
        _limit.Text = reason.Length > 0 ? reason : product.GetTextLimit(now);
        _price.Widgets.Clear();
        if (product.Price() is var (currency, amount))
        {
            var cost = Cost.Money(_game, currency, amount);
            _price.Widgets.Add(_game.Ui.Price(cost.Icon, amount, cost.IsMet).Centered());
        }
        Rarities.Paint(_game.Ui, this, ProductPicture.RarityOf(_game, product), Foot);
        // What is gone can be seen, but there is nothing more to say about it.
        (Enabled, Opacity) = (isLeft, isLeft ? 1 : .5f);
    }
}
