using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Battle.Live;

/// <summary>The two players of a match or a room on the relay. The session stores them as the attacker, who is shown on the left, and the defender on the right.</summary>
static class Seats
{
    /// <summary>Updates them from the relay's latest data. The player is on the left; observers see player 1 there.</summary>
    public static void Fill(GameHost game, Rules.Messages.Game room)
    {
        var (session, relay) = (game.Session, game.Relay);
        var (first, second) = (Find(1), Find(2));
        var isSecond = second?.clientId == relay.clientId;
        (session.attackerData, session.defenderData) = isSecond ? (second, first) : (first, second);
        session.pvpRoomID = relay.gameId = room.id;

        Rules.Records.Client? Find(int number) => room.clients.Find(client => client.playerNo == number);
    }

    /// <summary>Also notes whether the player fights, watches, or has opened the room.</summary>
    public static void Enter(GameHost game, Rules.Messages.Game room)
    {
        var own = room.clients.Concat(room.observers).FirstOrDefault(client => client.clientId == game.Relay.clientId);
        game.Relay.SetPlayerNo(own?.playerNo ?? 0);
        game.Session.pvpType = PvpType.HUMAN_VS_HUMAN;
        Fill(game, room);
    }

    /// <summary>The left and the right player; null for a free seat.</summary>
    public static Rules.Records.Client?[] Of(GameHost game) => [game.Session.attackerData, game.Session.defenderData];

    /// <summary>The battle that the relay has started. Null if one of the players has just left.</summary>
    public static Battle.Encounter? Start(GameHost game, StartMessage start) => LiveMatch.Meet(game.Relay,
        new() { id = game.Relay.gameId, clients = [.. Of(game).OfType<Rules.Records.Client>()] }, start);

    /// <summary>The player's data for other players. The relay replaces it by its own where that matters.</summary>
    public static MatchData ConvertToMatchData(GameHost game)
    {
        var (session, status) = (game.Session, game.Session.userStatus ?? new());
        return new()
        {
            user_id = int.Parse(session.getUserId()),
            team_id = game.Backend.Teams.getCurrentTeamId(),
            username = session.userInfo?.username ?? "",
            pvp_score = status.pvp.pvp_score,
            pvp_division = status.pvp.pvp_division,
            pvp_rank = status.pvp.pvp_rank,
            player_name = session.userInfo?.playerName ?? "",
            equipment_frame_id = status.equipped_frame_id,
            fighters = [.. (game.Backend.Teams.getCurrentTeam()?.fighters ?? []).OfType<Fighter>()],
            user_level = status.level,
        };
    }

    /// <summary>The data of an opponent found by the server. The division isn't part of it, so the player's own is used.</summary>
    public static MatchData ConvertToMatchData(FindMatchResponse opponent, int division) => new()
    {
        user_id = opponent.opponent_user_id,
        team_id = opponent.opponent_team_id,
        player_name = opponent.opponent_user_name,
        pvp_score = opponent.opponent_pvp_score,
        pvp_rank = opponent.opponent_pvp_rank,
        pvp_division = division,
        equipment_frame_id = opponent.equipped_frame_id,
        fighters = opponent.fighters,
        user_level = opponent.opponent_user_lv,
    };
}
