using Dorvane.Client.Pve;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Arena;

/// <summary>
/// What the next victories in the arena are good for, in every rank. First comes the next rank, for which the player wins stars.
/// Of the next place on the leaderboard, the arena's quests and the best thing in its shop, it shows as many as there is room for, the nearest first.
/// </summary>
sealed class ArenaOutlook : VerticalStackPanel
{
    const int PointsOfVictory = 3, IconSize = 36, Most = 3, Gap = 6;

    /// <param name="Victories">So many are missing.</param>
    sealed record Aim(string Icon, int Victories, string Words, string? About = null);

    readonly GameHost _game;

    public ArenaOutlook(GameHost game, int width)
    {
        // It keeps its place until the words are there.
        (_game, Spacing, Width, Height) = (game, Gap, width, Most * (IconSize + Gap) - Gap);
        _ = UseCase.Init(game.Scenes.Current?.Left ?? default).withAction(FindAims).withSuccessAction(Show).excute();
    }

    PVP Pvp => _game.Session.userStatus?.pvp ?? new();

    async Task<List<Aim>> FindAims()
    {
        // A victory may just have finished a quest.
        await _game.Backend.Quests.GetQuest();
        var (board, market) = (await _game.Backend.Stages.GetPVPLeaderboard(pictures: false), await _game.Backend.Shop.GetAllProduct());
        Aim?[] others = [OfQuests(_game), OfPlace(board), OfShop(market)];
        List<Aim> aims = [.. others.OfType<Aim>().OrderBy(static aim => aim.Victories)];
        if (TellRank(_game) is { Length: > 0 } rank) aims.Insert(0, new("ui/star", 0, rank));
        // A new rank can bring one.
        if (_game.Session.userQuests?.Find(static quest => quest.IsFighterWaiting) is { } won) aims.Insert(0, new("ui/quest", 0, $"Won: <color=gold>{EventPrize.Tell(won)}</color> waits for you in the lobby"));
        return aims;
    }

    void Show(List<Aim> aims)
    {
        foreach (var aim in aims.Take(Most))
            Widgets.Add(new HorizontalStackPanel { Spacing = 12, Tooltip = aim.About }.With(
                _game.Ui.IconImage(aim.Icon, IconSize).Middle(), _game.Ui.Text(aim.Words, TextStyles.Small with { Size = 24 }).Middle()));
    }

    /// <summary>"2 victories: Gold I brings an epic fighter". Empty in the highest rank.</summary>
    public static string TellRank(GameHost game) => Goal.OfArena(game) is { Left.Length: > 0 } next ? $"{next.Left}: <color=gold>{next.Name}</color> {next.Text}" : "";

    /// <summary>Who has to be caught up with next, or who follows the best. Players with equal points share a place.</summary>
    Aim? OfPlace(PVPLeaderboardResponse board)
    {
        var me = _game.Session.getUserId();
        var others = board.scores.Where(row => row.user.ToString() != me).OrderByDescending(static row => row.pvp_score).ToList();
        if (others.FindLast(row => row.pvp_score > Pvp.pvp_score) is { } ahead)
        {
            var victories = CountVictories(ahead.pvp_score - Pvp.pvp_score, PointsOfVictory);
            var reached = Pvp.pvp_score + victories * PointsOfVictory;
            var place = 1 + others.Count(row => row.pvp_score > reached);
            var past = reached > ahead.pvp_score ? "past" : "level with";
            return new("ui/trophy", victories, $"{Tell(victories)} to place <color=white>{place}</color>, {past} <color=white>{TextMarkup.Plain(ahead.player_name)}");
        }
        if (others.Count == 0) return null;
        return new("ui/trophy", 0, $"<color=gold>You're number one!</color> <color=white>{TextMarkup.Plain(others[0].player_name)}</color> follows with {others[0].pvp_score:N0} points");
    }

    /// <summary>A fighter is wanted most, and then what costs most.</summary>
    Aim? OfShop(ProductsResponse market)
    {
        var now = _game.ServerClock.Now;
        var wanted = market.products.Where(product => product.Price() is ("PVP_TOKEN", _) && product.GetItemLeftAmount(now) > 0)
            .OrderByDescending(HasFighter).ThenByDescending(static product => product.Price()!.Value.Amount).FirstOrDefault();
        if (wanted is null) return null;
        var victories = CountVictories(wanted.Price()!.Value.Amount - Pvp.pvp_token, MasterRankData.GetRank(Pvp.pvp_division).Tokens);
        var name = $"the <color=white>{wanted.product_name}</color>";
        var words = victories == 0 ? $"You can get {name} in the shop now" : $"{Tell(victories)} until you can {(HasFighter(wanted) ? "recruit" : "buy")} {name}";
        return new("ui/shop", victories, words, wanted.description);

        static bool HasFighter(Product product) => product.items.Exists(static item => item.item_id is Item.RandomFighter or Item.ArenaFighter);
    }

    static Aim? OfQuests(GameHost game)
    {
        if (FindQuests(game) is not var (missing, rewards)) return null;
        return new("ui/quest", missing, missing == 0 ? $"{rewards} wait in QUESTS" : $"{Tell(missing)}: {rewards}");
    }

    /// <summary>What the quests of the day and the week bring that the next victories finish first, or that are done and wait. Null if there are none.</summary>
    public static (int Victories, string Rewards)? FindQuests(GameHost game)
    {
        var open = (game.Session.userQuests ?? []).Where(static quest => quest is { is_rewards_claimed: false, quest_id: Quest.StartArena or Quest.WinArena or Quest.StartArenaWeekly or Quest.WinArenaWeekly });
        var next = open.GroupBy(static quest => quest.is_completed ? 0 : quest.total_sub_task - quest.completed_sub_tasks).MinBy(static near => near.Key);
        if (next is null) return null;
        var rewards = next.SelectMany(static quest => quest.GetRewards().Reverse()).GroupBy(static thing => thing.item_name);
        return (next.Key, string.Join(", ", rewards.Select(static same => $"<color=white>{same.Sum(static thing => thing.amount):N0} {same.Key}</color>")));
    }

    static int CountVictories(int points, int each) => Math.Max(0, (points + each - 1) / each);

    public static string Tell(int victories) => Phrases.Count(victories, "victory", "victories");
}
