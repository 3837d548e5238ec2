using System.Globalization;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Finds the items that are new in the bag since the player last looked at it.</summary>
sealed class NewThings
{
    readonly GameHost _game;
    readonly HashSet<int> _seen;

    public NewThings(GameHost game)
    {
        _game = game;
        // At the first call, all existing items count as seen.
        if (game.Settings.GetString(Key) is { Length: > 0 } saved) _seen = [.. saved.Split(',').Select(static rid => int.TryParse(rid, CultureInfo.InvariantCulture, out var number) ? number : 0)];
        else
        {
            _seen = [];
            See(Items);
        }
    }

    string Key => _game.Session.getUserId() + "_SEEN_ITEMS";

    IEnumerable<Item> Items => (_game.Session.items ?? []).Where(static item => item.amount > 0);

    /// <summary>The number of new items, and of boxes that can be opened.</summary>
    public int Waiting => Items.Count(Calls);

    /// <summary>Items that a fighter wears aren't new, because the player has chosen them.</summary>
    public bool IsNew(Item item) => !item.IsWorn && !_seen.Contains(item.rid ?? 0);

    public bool Calls(Item item) => item.IsBox || IsNew(item);

    /// <summary>Marks items as seen, and forgets those that no longer exist.</summary>
    public void See(IEnumerable<Item> items)
    {
        _seen.UnionWith(items.Select(static item => item.rid ?? 0));
        _seen.IntersectWith(Items.Select(static item => item.rid ?? 0).Append(0));
        _game.Settings.SetString(Key, string.Join(',', _seen.Append(0).Distinct()));
    }
}
