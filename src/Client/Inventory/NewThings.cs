using System.Globalization;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>What has come into the bag since the player last looked at it there.</summary>
sealed class NewThings
{
    readonly GameHost _game;
    readonly HashSet<int> _seen;

    public NewThings(GameHost game)
    {
        _game = game;
        // Whoever has never been asked knows what is there.
        if (game.Settings.GetString(Key) is { Length: > 0 } saved) _seen = [.. saved.Split(',').Select(static rid => int.TryParse(rid, CultureInfo.InvariantCulture, out var number) ? number : 0)];
        else
        {
            _seen = [];
            See(Items);
        }
    }

    string Key => _game.Session.getUserId() + "_SEEN_ITEMS";

    IEnumerable<Item> Items => (_game.Session.items ?? []).Where(static item => item.amount > 0);

    /// <summary>So many things call for the player: new ones, and boxes that can be opened.</summary>
    public int Waiting => Items.Count(Calls);

    /// <summary>Whatever somebody wears has been chosen by the player.</summary>
    public bool IsNew(Item item) => item.itemSelectedByFighterID == 0 && !_seen.Contains(item.rid ?? 0);

    public bool Calls(Item item) => item.IsBox || IsNew(item);

    /// <summary>The player has had these before the eyes. What is gone is forgotten.</summary>
    public void See(IEnumerable<Item> items)
    {
        _seen.UnionWith(items.Select(static item => item.rid ?? 0));
        _seen.IntersectWith(Items.Select(static item => item.rid ?? 0).Append(0));
        _game.Settings.SetString(Key, string.Join(',', _seen.Append(0).Distinct()));
    }
}
