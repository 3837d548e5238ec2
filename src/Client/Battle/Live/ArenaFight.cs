using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle.Live;

/// <summary>The fights of the arena without another person: against a team whose player is absent, or against bots.</summary>
static class ArenaFight
{
    const string Result = "PVPResult", Title = "BattleArena";

    /// <summary>The number of districts, from the first one on, in which teams meet.</summary>
    const int Places = 4;

    /// <summary>Lets the teams of two players fight in one of the first districts.</summary>
    public static Encounter Between(MatchData left, MatchData right, PvpType kind = PvpType.HUMAN_VS_AI)
    {
        var district = District.All[Random.Shared.Next(Places)];
        return new(district.Id + "_1")
        {
            Kind = new(PlayCore.GameMode.PVP, kind),
            District = district,
            Team = left.fighters,
            Opponents = right.fighters,
            Leaders = (left, right),
            ResultScene = Result,
        };
    }

    /// <summary>Lets the player's team fight the enemies of a stage.</summary>
    public static Encounter WithBots(string stage, bool isPractice) => new(stage)
    {
        Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI),
        Area = Title,
        Name = Title,
        ResultScene = Result,
        IsPractice = isPractice,
    };
}
