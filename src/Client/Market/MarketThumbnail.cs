using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Market;

/// <summary>A product on the shelf: its picture, the remaining number, and its price, or why it can't be bought. The tall form also explains its use.</summary>
sealed class MarketThumbnail : Button
{
    public const int Wide = 346, High = 412, Tall = 2 * High + CellGrid.Gap;
    const int Foot = 84, Edge = 26;

    readonly GameHost _game;
    readonly int _size;
    readonly Panel _picture;
    readonly Panel _price = new Panel { Height = Foot }.Centered().FromBottom(8);
    readonly TextView _amount, _name, _limit, _about;
    Product _product = null!;

    public MarketThumbnail(GameHost game, Action<Product> open, bool isTall = false) : base(null)
    {
        (_game, _size) = (game, isTall ? 264 : 176);
        var (ui, high, top) = (game.Ui, isTall ? Tall : High, isTall ? 2 * Edge : Edge);
        _picture = new Panel { Height = _size }.At(0, top).Centered();
        _amount = ui.Text("", TextStyles.Number with { Size = isTall ? 60 : 46, Outline = 4 }).At(0, top + _size - (isTall ? 64 : 48)).FromRight(24);
        _name = ui.Text("", TextStyles.Subtitle with { Size = 31, Outline = 2 }, TextAlign.Center, Wide - 24).At(0, top + _size + 14).Centered();
        _limit = ui.Text("", TextStyles.Small with { Face = FontFace.Title, Color = Palette.Paper, Outline = 2 }, TextAlign.Center, Wide - 24).At(0, top + _size + 62).Centered();
        _about = ui.Text("", TextStyles.Body, TextAlign.Center, Wide - 2 * Edge).At(0, top + _size + 126).Centered();
        _about.Visible = isTall;
        Content = new Panel().Sized(Wide, high).With(_picture, _amount, _name, _limit, _about, _price);
        this.Sized(Wide, high);
        ui.Listen(this, () => open(_product));
    }

    /// <param name="reason">Why the player can't buy it now, or an empty text.</param>
    public void SetData(Product product, string reason)
    {
        (_product, Id) = (product, $"Product {product.product_id}");
        var now = _game.ServerClock.Now;
        var isLeft = product.GetItemLeftAmount(now) > 0;
        _picture.Widgets.Clear();
        _picture.Widgets.Add(ProductPicture.Of(_game, product, _size));
        _amount.Text = product.items is [{ amount: > 1 } item] ? $"x{item.amount:N0}" : "";
        _name.Text = product.product_name;
        _limit.Text = reason.Length > 0 ? reason : product.GetTextLimit(now);
        _about.Text = $"{product.description}\n\n<color=quiet>{Balance.Of(product.items[0].item_id)?.Use}";
        _price.Widgets.Clear();
        if (Cost.Of(_game, product) is { } price) _price.Widgets.Add(_game.Ui.Price(price.Icon, price.Needed, price.IsMet).Centered());
        // What can be bought now is bright, and what is special has a colour of its own.
        var rarity = ProductPicture.RarityOf(_game, product);
        Rarities.Paint(_game.Ui, this, reason.Length > 0 ? Palette.Dusk : rarity > (int)Item.ItemRariy.RARE ? Rarities.ColorOf(rarity) : Palette.Indigo, Foot);
        // Sold-out products are shown, but can't be opened.
        if (!isLeft) DisabledBackground = _game.Ui.Frames.Card;
        (Enabled, _picture.Opacity, Content.Opacity) = (isLeft, reason.Length > 0 ? .6f : 1, isLeft ? 1 : .4f);
    }
}
