/*
 * Keeps the player's teams in the session in step with the server, and also fills, selects and
 * rates them. The current team fights, the selected one is being viewed or edited, and the arena
 * has its own attacker and defender ids. Fighters have to be loaded before fetchTeam, because
 * members are looked up in the session by id. Changes generally go to the server first and reach
 * the session only if it accepts them; Store sets the team beforehand and restores it on failure.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace DV;

/// <inheritdoc cref="ITeamUseCase"/>
sealed class TeamUseCase(IGameSession session, TeamRepository repository) : BaseUseCase, ITeamUseCase
{
    List<Fighter> Roster => session.fighters ?? [];

    public List<Team> getTeams() => session.teams ??= [];
    public Team? getCurrentTeam() => getTeams().Find(team => team.teamId == session.currentTeamId);
    public Team? getSelectedTeam() => getTeams().Find(team => team.teamId == session.selectedTeamId);
    /// <summary>
    /// Empty places and fighters missing from the session are left out, so an index here needn't
    /// match the position in the team.
    /// </summary>
    public List<Fighter> GetMembers() => [.. (getCurrentTeam()?.fighters ?? []).Select(member => session.getFighterById(member?.fighter_id)).OfType<Fighter>()];
    public int getCurrentTeamId() => session.currentTeamId;
    public int getSelectedTeamId() => session.selectedTeamId;
    public void setCurrentTeamId(int teamId) => session.currentTeamId = session.selectedTeamId = teamId;
    public void setSelectedTeamId(int teamId) => session.selectedTeamId = teamId;

    public async Task fetchTeam()
    {
        var reply = await repository.GetTeams();
        if (reply.teams is { Count: > 0 } teams)
        {
            session.teams = teams;
            foreach (var team in teams) team.fighters = [.. team.FighterIds.Select(session.getFighterById)];
        }
        else
        {
            var team = new Team { teamName = "Default Team", fighters = [.. AutoAssign(new Fighter?[Math.Min(Team.Size, Roster.Count)])] };
            // The team is listed before it is sent, so AddNewTeam finds it there and doesn't add
            // it twice.
            session.teams = [team];
            await AddNewTeam(team);
        }
        setCurrentTeamId(reply.currentTeamId ?? getTeams()[0].teamId);
        (session.attackerTeamId, session.defenderTeamId) = (reply.attacker_team_id ?? Team.Current, reply.defender_team_id ?? Team.Current);
    }

    public async Task AddNewTeam(Team t)
    {
        var reply = await repository.AddTeam(t);
        t.KeepMembers();
        // The new team's id isn't known here yet. Teams from the player's other devices may not be known either, so name and members decide between them.
        var unknown = reply.teams?.Where(team => !getTeams().Exists(known => known.teamId == team.teamId));
        // True ranks above false, so a team with the same name and members wins; if none matches,
        // the first unknown one is taken. With unknown teams 4 and 6, of which only 6 matches, t
        // becomes 6. If there is no unknown team, t keeps its id.
        if (unknown?.MaxBy(team => team.teamName == t.teamName.Trim() && team.FighterIds.SequenceEqual(t.FighterIds)) is { } added) session.selectedTeamId = t.teamId = added.teamId;
        if (!getTeams().Contains(t)) getTeams().Add(t);
        // The server lists teams in this order, and ids of deleted teams are used again. When the current team is deleted, both have to go on with the same one.
        getTeams().Sort(static (one, other) => one.teamId.CompareTo(other.teamId));
        // The only team is used for everything, as on the server.
        if (getCurrentTeam() is null) (session.currentTeamId, session.attackerTeamId, session.defenderTeamId) = (t.teamId, Team.Current, Team.Current);
    }

    public async Task UpdateTeam(Team t)
    {
        await repository.UpdateTeam(t);
        t.KeepMembers();
    }

    public async Task Store(Team t, string name, IEnumerable<Fighter?> members)
    {
        // The new members go into a collection of their own, so the old one stays intact for the
        // catch block.
        var before = (t.teamName, t.fighters);
        (t.teamName, t.fighters) = (name, [.. members]);
        try
        {
            await (t.teamId == Team.NotStored ? AddNewTeam(t) : UpdateTeam(t));
        }
        catch
        {
            (t.teamName, t.fighters) = before;
            throw;
        }
    }

    public async Task RemoveTeam(Team t)
    {
        await repository.RemoveTeam(t);
        RemoveTeamInSession(t);
    }

    public void RemoveTeamInSession(Team t)
    {
        getTeams().Remove(t);
        if (session.attackerTeamId == t.teamId) session.attackerTeamId = Team.Current;
        if (session.defenderTeamId == t.teamId) session.defenderTeamId = Team.Current;
        // Without any team left, the current and selected ids stay as they are.
        if (getTeams().FirstOrDefault() is not { } first) return;
        // From teams 2, 3 and 5, deleting the current team 3 makes 2 current. The selection goes
        // to the first team even if another one was current.
        if (session.currentTeamId == t.teamId) session.currentTeamId = first.teamId;
        session.selectedTeamId = first.teamId;
    }

    public void AddTempTeam()
    {
        getTeams().Add(new Team { teamId = Team.NotStored, teamName = "New Team", fighters = [null, null, null, null] });
        session.selectedTeamId = Team.NotStored;
    }

    /// <summary>
    /// Type 0 sets the current team, 1 the attacker and 2 the defender. The team becomes the
    /// selected one whatever the type.
    /// </summary>
    public async Task SelectTeam(int teamID, int type)
    {
        await repository.SelectTeam(teamID, type);
        if (type == 0) session.currentTeamId = teamID;
        if (type == 1) session.attackerTeamId = teamID;
        if (type == 2) session.defenderTeamId = teamID;
        session.selectedTeamId = teamID;
    }

    /// <summary>
    /// Changes only the session; the server learns of it through UpdateTeam or Store. The position
    /// must exist in the team.
    /// </summary>
    public void updateTeamMember(int position, int fighterId)
    {
        if (getSelectedTeam() is { } team) team.fighters[position] = session.getFighterById(fighterId);
    }

    public Fighter?[] AutoAssign(IReadOnlyCollection<Fighter?> lineUp)
    {
        foreach (var fighter in Roster) fighter.ppPoint = CountPlaces(fighter);

        // Works on a copy, so the caller's line-up doesn't change.
        Fighter?[] filled = [.. lineUp];
        // Each pick is stored at once, so later slots skip that fighter. Slots run from the front
        // but ppPoint from the back: with a size of 4, slot 0 reads entry 3. Most usable skills
        // win, then level, then rarity. If the roster runs out, the place stays empty.
        for (var slot = 0; slot < filled.Length; slot++)
            filled[slot] ??= Roster.Where(fighter => !Array.Exists(filled, member => member?.fighter_id == fighter.fighter_id)).MaxBy(fighter => (fighter.ppPoint[Team.Size - 1 - slot], fighter.level, fighter.rarity_id));
        return filled;
    }

    /// <summary>The number of a fighter's skills that work from each position, ordered from back to front like the positions in the skill table.</summary>
    int[] CountPlaces(Fighter fighter)
    {
        var places = new int[Team.Size];
        foreach (var skill in fighter.skills ?? [])
        {
            var from = session.content.GetSkill(skill.skill_code)?.positionCanUseSkill ?? "";
            // Each 'o' marks a usable position: a text with 'o' only in its first two places adds
            // 1 to entries 0 and 1. Texts of another length than Team.Size are read only as far as
            // both reach.
            for (var place = 0; place < Math.Min(from.Length, places.Length); place++)
                if (from[place] == 'o') places[place]++;
        }
        return places;
    }

    public Team? UpdateTeamFighters()
    {
        if (getSelectedTeam() is not { } team) return null;
        team.fighters = [.. team.FighterIds.Select(session.getFighterById)];
        foreach (var fighter in team.fighters) fighter?.generateExtraStatus(false, session.content);
        return team;
    }

    public Team getTutorialTeam() => new() { teamName = "Tutorial Team", fighters = [.. WithTokens(Team.OfLesson)] };

    public Team getTourmentTeam() => new() { teamName = "Tournament Team", fighters = [.. WithTokens(Team.OfTournament).Select(static fighter => fighter.ForTournament())] };

    /// <summary>
    /// The tutorial takes precedence over the tournament. Both teams are built anew and aren't in
    /// the session's list.
    /// </summary>
    public Team? GetTeamFor(BaseStage stage) => stage.hasTutorial ? getTutorialTeam() : stage.isTournament ? getTourmentTeam() : getCurrentTeam();

    IEnumerable<Fighter> WithTokens(params int[] tokens) => tokens.Select(token => Roster.Find(fighter => fighter.token_id == token)).OfType<Fighter>();

    public int GetTeamPower(IEnumerable<Fighter?>? fighters) => Weigh(fighters, session.content);

    public static int Weigh(IEnumerable<Fighter?>? fighters, GameContent content)
    {
        var power = 0;
        // Calculates on copies, because generateExtraStatus changes the fighter it is called on.
        foreach (var fighter in (fighters ?? []).OfType<Fighter>().Select(static fighter => fighter.Copy()))
        {
            fighter.generateExtraStatus(true, content);
            power += Weigh(fighter.total_health, fighter.total_speed, fighter.total_attack);
        }
        return power;
    }

    /// <summary>
    /// Health is multiplied before the fraction is cut off, but the other weights are cut first: a
    /// health weight of 0.5 would turn 101 into 50.
    /// </summary>
    public static int Weigh(int health, int speed, int attack) => (int)(health * Strength.Health) + speed * (int)Strength.Speed + attack * (int)Strength.Attack;
}
