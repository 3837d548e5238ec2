using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Arena;

/// <summary>What the next victories in the arena are good for, in every rank: the neighbour on the leaderboard, and the best thing in the arena's shop.</summary>
sealed class ArenaOutlook : VerticalStackPanel
{
    const int PointsOfVictory = 3, IconSize = 36;

    readonly GameHost _game;
    readonly TextView _rival, _prize;

    public ArenaOutlook(GameHost game, int width)
    {
        (_game, Spacing, Width) = (game, 6, width);
        var style = TextStyles.Small with { Size = 24 };
        (_rival, _prize) = (game.Ui.Text("", style), game.Ui.Text("", style));
        this.With(Row("ui/trophy", _rival), Row("ui/shop", _prize));
        var left = game.Scenes.Current?.Left ?? default;
        _ = UseCase.Init(left).withAction(() => game.Backend.Stages.GetPVPLeaderboard(pictures: false)).withSuccessAction(ShowRival).excute();
        _ = UseCase.Init(left).withAction(game.Backend.Shop.GetAllProduct).withSuccessAction(ShowPrize).excute();
    }

    PVP Pvp => _game.Session.userStatus?.pvp ?? new();

    /// <summary>Keeps its place, and appears with its words.</summary>
    HorizontalStackPanel Row(string icon, TextView text) => new HorizontalStackPanel { Spacing = 12, Opacity = 0 }.With(_game.Ui.IconImage(icon, IconSize).Middle(), text.Middle());

    static void Tell(TextView row, string words) => (row.Text, row.Parent.Opacity) = (words, 1);

    /// <summary>Who has to be overtaken next, or who follows the best.</summary>
    void ShowRival(PVPLeaderboardResponse board)
    {
        var others = board.scores.Where(row => row.user.ToString() != _game.Session.getUserId()).OrderByDescending(static row => row.pvp_score).ToList();
        if (others.LastOrDefault(row => row.pvp_score >= Pvp.pvp_score) is { } ahead)
            Tell(_rival, $"{Victories(ahead.pvp_score - Pvp.pvp_score + 1)} to overtake <color=white>{TextMarkup.Plain(ahead.player_name)}");
        else if (others.Count > 0)
            Tell(_rival, $"<color=gold>You're number one!</color> <color=white>{TextMarkup.Plain(others[0].player_name)}</color> follows with {others[0].pvp_score:N0} points");
    }

    /// <summary>A fighter is wanted most, and then what costs most.</summary>
    void ShowPrize(ProductsResponse market)
    {
        var now = _game.ServerClock.Now;
        var wanted = market.products.Where(product => product.Price() is ("PVP_TOKEN", _) && product.GetItemLeftAmount(now) > 0)
            .OrderByDescending(HasFighter).ThenByDescending(static product => product.Price()!.Value.Amount).FirstOrDefault();
        if (wanted is null) return;
        var missing = wanted.Price()!.Value.Amount - Pvp.pvp_token;
        var name = $"the <color=white>{wanted.product_name}</color>";
        Tell(_prize, missing <= 0 ? $"You can get {name} in the shop now"
            : Victories(missing, MasterRankData.GetRank(Pvp.pvp_division).Tokens) + (HasFighter(wanted) ? $" until you can recruit {name}" : $" until you can buy {name}"));
        _prize.Tooltip = wanted.description;

        static bool HasFighter(Product product) => product.items.Exists(static item => item.item_id is Item.RandomFighter or Item.ArenaFighter);
    }

    static string Victories(int points, int each = PointsOfVictory) => (points + each - 1) / each is var count && count == 1 ? "1 victory" : $"{count} victories";
}
