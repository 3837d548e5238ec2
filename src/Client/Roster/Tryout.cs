using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Roster;

/// <summary>
/// A short fight that costs and pays nothing, in which the player tries out a new fighter. Only this fighter acts, and can use every card at once.
/// Afterwards, the team screen lists the skills that were used, and the player decides there.
/// </summary>
static class Tryout
{
    const string Street = "STG001_1";

    public static void Begin(GameHost game, Proposal proposal)
    {
        game.Session.mintedFighter = proposal.Who;
        new Encounter(Street)
        {
            Name = $"{proposal.Who.name}'s first fight",
            Area = District.All[0].AreaName,
            Team = PlaceWell(game, proposal),
            Soloist = proposal.Who,
            ResultScene = "",
        }.Choose(game);
        game.SceneChanger.LoadScene("Play", over: "TeamSetup");
    }

    /// <summary>The team with the new fighter where most of its attacks work. If the proposed place is as good, it stays there.</summary>
    static List<Fighter> PlaceWell(GameHost game, Proposal proposal)
    {
        List<Fighter> team = [.. proposal.LineUp.OfType<Fighter>()];
        var (ready, place) = (ReadyFighter.Of(game, proposal.Who, team), team.IndexOf(proposal.Who));
        var blows = ready.player.GetOfferedSkills(ready).FindAll(static skill => skill.maxDamage > 0);
        var best = Enumerable.Range(0, team.Count).MaxBy(at => (blows.Count(blow => blow.IsPositionCanUseSkill(at)), at == place));
        (team[place], team[best]) = (team[best], team[place]);
        return team;
    }

    /// <summary>"Juno has shown Quick Jab (12 DMG), Flood (61 DMG)." Empty if this fighter wasn't tried out in the last fight.</summary>
    public static string Tell(GameHost game, Fighter who)
    {
        if (game.LastBattle is not { Battle.Soloist: { } soloist, Deeds: { Count: > 0 } deeds } || soloist.fighter_id != who.fighter_id) return "";
        var moves = deeds.GroupBy(static deed => deed.Skill, static deed => deed.Damage).Select(static move => TellMove(move.Key, move.Max()));
        return $"{TextMarkup.Plain(who.name)} has shown {string.Join(", ", moves)}.\n";

        static string TellMove(string skill, int damage) => damage > 0 ? $"<color=gold>{skill}</color> ({damage} DMG)" : $"<color=gold>{skill}</color>";
    }
}
