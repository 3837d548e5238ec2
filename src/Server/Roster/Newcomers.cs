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
        var team = GetTeam(request);
        return request.Recruit(FindMissingClass(request, team), rarity, others: [.. team.Select(static member => member.element)]);
    }

    /// <inheritdoc cref="FindMissingClass(GameRequest, List{Fighter})"/>
    public static Fighter.Class FindMissingClass(this GameRequest request) => FindMissingClass(request, GetTeam(request));

    /// <summary>Of the classes that the team lacks, the strongest of which the player has the fewest rare fighters.</summary>
    static Fighter.Class FindMissingClass(GameRequest request, List<Fighter> team)
    {
        var rare = request.Query<int>("SELECT class_id FROM fighter WHERE user_id = @UserId AND rarity_id >= @Rare", new { request.UserId, Fighter.Rarity.Rare })
            .ToLookup(static kind => (Fighter.Class)kind);
        return Strongest.Where(kind => !team.Exists(member => member.class_id == (int)kind)).MinBy(kind => rare[kind].Count());
    }

    /// <summary>The team that the player fights with, the front one first. Until a player changes it, it isn't stored: its founders fight.</summary>
    public static List<Fighter> GetTeam(this GameRequest request)
    {
        var ids = request.Query<int>("""
            SELECT fighter_id FROM fighter JOIN team ON fighter_id IN (fighter_1, fighter_2, fighter_3, fighter_4)
            WHERE team_id = coalesce((SELECT current_team_id FROM player WHERE user_id = @UserId), (SELECT min(team_id) FROM team WHERE user_id = @UserId))
            ORDER BY CASE fighter_id WHEN fighter_1 THEN 1 WHEN fighter_2 THEN 2 WHEN fighter_3 THEN 3 ELSE 4 END
            """, new { request.UserId }).ToList();
        return ids.Count > 0 ? [.. request.GetFighters(request.UserId, ids).OrderBy(fighter => ids.IndexOf(fighter.fighter_id))] : [.. request.GetFounders(Team.OfTournament)];
    }
}
