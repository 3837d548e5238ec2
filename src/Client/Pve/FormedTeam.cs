using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Pve;

/// <summary>The player has taken the team that the game had proposed. No screen names another one until somebody new has begun to train, its fighters have gained several levels, or another district is ahead.</summary>
/// <param name="Newest">The id of the last fighter who had joined and was trained then. A beginner is no reason to praise others.</param>
/// <param name="Levels">Of all fighters of the club.</param>
/// <param name="Districts">For which the player has taken a team since then.</param>
sealed record FormedTeam(int Newest, int Levels, string[] Districts)
{
    const int SeveralLevels = 4;

    /// <summary>Whether the player is to keep the team for this stage.</summary>
    public static bool Holds(GameHost game, string stage) => Read(game)?.Districts.Contains(DistrictOf(stage)) == true;

    public static void Save(GameHost game, string stage) => game.Settings.SetString(SavedKeys.FormedTeam(game.Session),
        GameJson.Write(Of(game, [.. (Read(game)?.Districts ?? []).Union([DistrictOf(stage)])])));

    /// <returns>Null if there is news since then.</returns>
    static FormedTeam? Read(GameHost game)
    {
        var (text, now) = (game.Settings.GetString(SavedKeys.FormedTeam(game.Session)), Of(game, []));
        return text.Length > 0 && GameJson.TryRead<FormedTeam>(text) is { Districts: not null } saved && saved.Newest == now.Newest && now.Levels < saved.Levels + SeveralLevels ? saved : null;
    }

    static FormedTeam Of(GameHost game, string[] districts)
    {
        List<Fighter> roster = game.Session.fighters ?? [];
        return new(roster.Where(static fighter => fighter.level > 1 || fighter.IsFounder()).Select(static fighter => fighter.fighter_id).DefaultIfEmpty().Max(), roster.Sum(static fighter => fighter.level - 1), districts);
    }

    /// <summary>Districts with a single stage count as one, or each of their fights would call for another team.</summary>
    static string DistrictOf(string stage) => StagePlace.Find(stage) is { IsEvent: false } place && StagePlace.All.Count(other => other.Zone == place.Zone) == 1 ? "" : stage.Split('_')[0];
}
