using Dorvane.Rules.Messages;

namespace Dorvane.Client.Crafting;

/// <summary>Upgrades clothes from the bag level by level.</summary>
/// <param name="rid">The id of the owned item.</param>
/// <param name="refresh">Shows the current balances.</param>
sealed class UpgradeWindow(GameHost game, int rid, Action refresh)
{
    /// <param name="isImproved">The player has just upgraded it here.</param>
    public void Open(bool isImproved = false)
    {
        refresh();
        if (game.Session.items?.Find(item => item.rid == rid) is not { } item) return;
        // After the last level there is no next price, but the improvement is still shown.
        game.Popups.Ask(() => game.Backend.User.GetUpgradeEquipmentRequired(rid), Show, () =>
        {
            if (isImproved) Show(null);
        }, refusal: isImproved ? "UI_COMPLETE" : "UI_DISABLE");

        void Show(UpgradeRequiredResponse? cost)
        {
            var worth = $"Sells for <color=gold>{item.resell_price ?? 0:N0}</color> QEL";
            if (cost?.next_resell_price is { } next) worth += $" now, for <color=good>{next:N0}</color> after this upgrade";
            List<Cost> costs = [.. (cost?.items_required ?? []).Select(part => Cost.Item(game, part.item_id ?? 0, part.amount ?? 0))];
            var window = new ItemWindow(game, item) { IsImproved = isImproved, IsDear = costs.Exists(static part => part.IsDear) }.With(game.Ui.Text(worth, TextStyles.Subtitle));
            if (cost is not null)
            {
                var price = new CostRow(game, costs);
                window.With(price).Go("UPGRADE", Upgrade, ButtonRole.Primary, price.IsMet);
            }
            window.Open();
        }

        void Upgrade() => game.Popups.Ask(() => game.Backend.User.UpgradeEquipment(rid), () =>
        {
            game.Sound.PlaySFX("UI_LEVELUP");
            Open(isImproved: true);
        }, () => Open());
    }
}
