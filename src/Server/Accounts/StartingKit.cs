using Dorvane.Server.Players;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Accounts;

/// <summary>What a new player begins with: a team that works, some money, and something for every screen.</summary>
static class StartingKit
{
    // The tutorial is fought with the first two, the tournament with all four.
    static readonly Fighter.Class[] Team = [Fighter.Class.AllRounder, Fighter.Class.Bodyguard, Fighter.Class.Duelist, Fighter.Class.Trickster];
    const int FirstToken = 1001;

    static readonly (int Item, int Amount)[] Things =
    [
        (139, 3), // plasters
        (157, 1), // a small energy charge
        (159, 1), // a spirit box: the first thing to open holds something to put on
        (148, 2), // skip passes
        (1, 5), (2, 5), (3, 5), // what the first recipes ask for
        (20005, 1), (20007, 1), // two artifacts
        (10033, 1), (10035, 1), // two stones
    ];

    public static void GiveStartingKit(this GameRequest request)
    {
        request.Execute("""
            INSERT INTO player (user_id, energy, energy_time, qel, dv, grit, ruby, fxp)
            VALUES (@UserId, @full, @now, 2500, 40, 300, 120, 0)
            """, new { request.UserId, full = Energy.Full, now = request.Now.ToUnixTimeSeconds() });
        foreach (var (index, kind) in Team.Index()) request.Recruit(kind, Fighter.Rarity.Common, FirstToken + index);
        foreach (var (item, amount) in Things) request.Give(item, amount);
    }
}
