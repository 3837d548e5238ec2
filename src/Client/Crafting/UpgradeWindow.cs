using Dorvane.Rules.Messages;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Crafting;

/// <summary>Upgrades clothes from the bag level by level.</summary>
/// <param name="clock">The clock of the scene that shows it.</param>
/// <param name="rid">The id of the owned item.</param>
/// <param name="refresh">Shows the current balances.</param>
sealed class UpgradeWindow(GameHost game, Clock clock, int rid, Action refresh)
{
    /// <param name="before">Its price before the last upgrade.</param>
    public void Open(int? before = null)
    {
        refresh();
        if (game.Session.items?.Find(item => item.rid == rid) is not { } item) return;
        var now = item.resell_price ?? 0;
        var old = before ?? now;
        var isImproved = now != old;
        // After the last level there is no next price, but the improvement is still shown.
        game.Popups.Ask(() => game.Backend.User.GetUpgradeEquipmentRequired(rid), Show, () =>
        {
            if (isImproved) Show(null);
        }, refusal: isImproved ? "UI_COMPLETE" : "UI_DISABLE");

        void Show(UpgradeRequiredResponse? cost)
        {
            var worth = game.Ui.Text($"Sells for <color=gold>{now:N0}</color> QEL", TextStyles.Subtitle);
            // The price counts up from its old value.
            if (isImproved) clock.Animate(worth, 1, t => worth.Text = $"Sells for {old:N0} › <color=good>{old + (int)((now - old) * t):N0}</color> QEL");
            List<Cost> costs = [.. (cost?.items_required ?? []).Select(part => Cost.Item(game, part.item_id ?? 0, part.amount ?? 0))];
            var window = new ItemWindow(game, item) { IsImproved = isImproved, IsDear = costs.Exists(static part => part.IsDear) }.With(worth);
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
            Open(now);
        }, () => Open());
    }
}
