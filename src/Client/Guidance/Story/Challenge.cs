using Dorvane.Client.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>The next battle that all screens suggest to the player: first the story, then the events, and finally stages with missing stars. What the team has just lost waits (<see cref="Setback"/>).</summary>
/// <param name="Title">Shown above the name.</param>
/// <param name="Stage">Null for an event.</param>
sealed record Challenge(string Title, string Name, Encounter Battle, Stage? Stage = null)
{
    /// <summary>The main screen to which the battle belongs.</summary>
    public string Place => Stage is null ? "Dungeon" : "SelectStage";

    /// <returns>Null when everything is won with all stars.</returns>
    public static Challenge? Of(GameHost game) => Of(game, StoryMap.StartOf(game).IsHard);

    /// <inheritdoc cref="Of(GameHost)"/>
    /// <param name="isHard">The difficulty that the player has chosen.</param>
    public static Challenge? Of(GameHost game, bool isHard)
    {
        var next = StoryMap.NextStage(game, isHard) is { } stage ? Of(StoryMap.NextTitle, stage)
            : StreetEvent.Unbeaten(game).FirstOrDefault() is { } one ? new("NEXT CHALLENGE", one.Name, one.Battle) : null;
        return next is null || Setback.Stands(game, next.Battle.Stage) ? ForStars(game) ?? next : next;
    }

    /// <summary>The fight for which the team is judged: the stage or event that the player has chosen, as long as it isn't won, or else the next challenge. Null if nothing is ahead, and for a fight with another team.</summary>
    public static Encounter? Ahead(GameHost game)
    {
        var isChosenAhead = game.Battle is { Kind.IsStage: true, Team: null } chosen && game.Backend.Stages.GetStageResultRate(chosen.Stage) == 0;
        var battle = isChosenAhead ? game.Battle : Of(game)?.Battle;
        return battle?.GetStage(game) is { isTournament: false, hasTutorial: false } ? battle : null;
    }

    /// <summary>The hardest stage with missing stars. Null if there is none.</summary>
    public static Challenge? ForStars(GameHost game) => StoryMap.StageToMaster(game) is { } stage ? Of("WIN ALL STARS", stage) : null;

    /// <summary>The best paid of the won stages that a team gets through by itself. It fights there unseen, which takes a moment. Null if there is none.</summary>
    public static Challenge? ForPay(GameHost game, IReadOnlyCollection<Fighter?> team)
    {
        var best = (game.Session.stages ?? [])
            .Where(stage => StoryMap.IsWon(game.Session, stage) && StoryMap.IsOpen(game, stage))
            .OrderByDescending(static stage => stage.gritReward)
            .FirstOrDefault(stage => Rehearsal.Of(game, stage.stageId, team).IsSafe);
        return best is null ? null : Of("PLAY AGAIN", best);
    }

    static Challenge Of(string title, Stage stage) => new(title, stage.stageName, Encounter.Of(stage), stage);

    /// <summary>Makes this the battle for the next screens.</summary>
    public void Choose(GameHost game)
    {
        if (Stage is null) Battle.Choose(game);
        else StoryMap.Choose(game, Stage);
    }
}
