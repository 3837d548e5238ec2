namespace Dorvane.Server.Roster;

/// <summary>Chooses who joins a player where nothing else decides it: somebody with whom the team gets better at once.</summary>
static class Newcomers
{
    /// <summary>The classes whose epic and legendary fighters help a grown team most, the best first; see docs/balance.md.</summary>
    static readonly Fighter.Class[] Strongest =
    [
        Fighter.Class.Acrobat, Fighter.Class.Stalker, Fighter.Class.Brawler, Fighter.Class.AllRounder,
        Fighter.Class.Destroyer, Fighter.Class.Duelist, Fighter.Class.Bodyguard, Fighter.Class.Trickster,
    ];

    /// <summary>Recruits somebody of the class that the team lacks, with an element that it lacks, so that it can have the bonus for four different elements.</summary>
    public static int RecruitMissing(this GameRequest request, Fighter.Rarity rarity)
    {
        var team = request.GetTeam();
        return request.Recruit(FindMissingClass(request, team), rarity, others: [.. team.Select(static member => member.element)]);
    }

    /// <inheritdoc cref="FindMissingClass(GameRequest, List{Fighter})"/>
    public static Fighter.Class FindMissingClass(this GameRequest request) => FindMissingClass(request, request.GetTeam());

    /// <summary>The strongest of the classes that the team lacks and of which the player has the fewest rare fighters.</summary>
    static Fighter.Class FindMissingClass(GameRequest request, List<Fighter> team)
    {
        var rare = request.Query<int>("SELECT class_id FROM fighter WHERE user_id = @UserId AND rarity_id >= @Rare", new { request.UserId, Fighter.Rarity.Rare })
            .ToLookup(static kind => (Fighter.Class)kind);
        return Strongest.Where(kind => !team.Exists(member => member.class_id == (int)kind)).MinBy(kind => rare[kind].Count());
    }
}
