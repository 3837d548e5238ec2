using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>The details of a product: its content, its price, and a button to buy it.</summary>
static class ImgItemInfoPanel
{
    /// <param name="reason">Why it can't be bought now, or an empty text.</param>
    /// <param name="canAsk">Whether the button is enabled, which is also the case if only the money is missing.</param>
    /// <param name="onPurchase">Buys the product, after the window has closed.</param>
    public static void Open(GameHost game, Product product, string reason, bool canAsk, Action onPurchase)
    {
        var ui = game.Ui;
        var thing = MasterItemData.Find(product.items[0].item_id);
        var isBundle = product.items.Count > 1;
        var price = Cost.Of(game, product);
        // The descriptions of other products already explain their use.
        var use = isBundle || thing is null ? "" : Balance.Of(thing.item_id)?.Use ?? ItemWindow.TellEffect(game, thing);
        var text = string.IsNullOrWhiteSpace(use) ? product.description : $"{product.description}\n\n<color=quiet>{use}";
        var window = new ItemWindow(game, ProductPicture.Of(game, product, isBundle ? 96 : 160), product.product_name, text)
        {
            Rarity = (Item.ItemRariy)ProductPicture.RarityOf(game, product),
            Kind = product.GetTextLimit(game.ServerClock.Now),
            Amount = isBundle || product.items[0].amount is not > 1 ? null : (long)product.items[0].amount!.Value,
            // Without enough money, the main button leads to where it can be earned instead.
            IsDear = reason.Length == 0 && price is { IsDear: true },
        };
        if (isBundle)
        {
            var rewards = new HorizontalStackPanel { Spacing = 14 };
            foreach (var item in product.items) rewards.Widgets.Add(Part(game, item));
            window.With(rewards);
        }
        if (Coaching.FindOdds(product.items[0].item_id) is { } odds)
        {
            window.With(new RarityOdds(ui, odds.RarityRates, 700));
            if (product.purchased_count == 0 && Recruits.HasOnlyFounders(game))
                window.With(ui.Text("Your first recruit brings a class your team is missing.", TextStyles.Body with { Color = Palette.Gold }));
        }
        if (price is not null)
            window.With(new HorizontalStackPanel { Spacing = 24 }
                .With(ui.Price(price.Icon, price.Needed, price.IsMet), ui.Text($"You have {price.Owned:N0}", TextStyles.Small).Middle()));
        if (product.IsEnergy && game.Session.userStatus is { } status && reason.Length == 0)
            window.With(ui.Text($"Your energy: {status.current_energy} › <color=good>{status.current_energy + product.items[0].amount:N0}</color>", TextStyles.Body));
        // Missing money is shown as a warning, all other reasons only as information.
        if (reason.Length > 0) window.With(ui.Text(reason + ".", canAsk ? TextStyles.Warning : TextStyles.Body with { Color = Palette.Gold }));
        var lacks = reason.Length > 0 && canAsk;
        window.Go("BUY", onPurchase, lacks ? ButtonRole.Quiet : ButtonRole.Primary, isPossible: canAsk);
        if (lacks && price is { IsMet: false, Name: not "Token" })
        {
            var source = PaySource.Of(game, price);
            window.With(ui.Text(source.Text, TextStyles.Body, TextAlign.Center, ItemWindow.Width)).Go(source.Way, () => source.Follow(game), ButtonRole.Primary);
        }
        window.Open();
    }

    /// <summary>A part of a bundle. Clicking it shows its details.</summary>
    static Button Part(GameHost game, Product.ProductItem item)
    {
        var ui = game.Ui;
        // Halves are rounded to the even number.
        var amount = (int)MathF.Round(item.amount ?? 0);
        var cell = ui.Tile(new Panel().Sized(216, 190).With(
            ui.IconImage(ProductPicture.IconOf(item), 96).At(0, 14).Centered(),
            ui.Text($"x{amount:N0}", TextStyles.Number).At(0, 104).Centered(),
            ui.Text(item.item_name, TextStyles.Small, TextAlign.Center, 204).At(0, 148).Centered()),
            () => new ItemWindow(game, Unveiling.Thing(game, item.item_id, amount)).Open(), 216, 190);
        cell.Padding = default;
        return cell;
    }
}
