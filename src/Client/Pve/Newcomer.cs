using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Pve;

/// <summary>Who is new on the way to the player's goal: a boss whom the player hasn't met yet, or somebody who joins the team.</summary>
/// <param name="Text">Who it is, and in a second line where.</param>
/// <param name="Steps">The steps of the road that lead there.</param>
/// <param name="Boss">Null for somebody who joins.</param>
sealed record Newcomer(string Text, int Steps, FigureLook? Boss = null)
{
    public Widget Picture(GameHost game, int size) => Boss is { } boss ? new FaceView(game, boss, size) : game.Ui.IconImage("ui/recruit", size);

    /// <summary>The nearest one. A boss of the next stage doesn't count, because the player is about to see it anyway.</summary>
    /// <param name="story">The stages of the normal story that are released.</param>
    /// <param name="next">The player's next stage.</param>
    /// <param name="start">The first stage of its road.</param>
    public static Newcomer? Find(GameHost game, List<StagePlace> story, StagePlace next, StagePlace start)
    {
        var at = story.IndexOf(next);
        var met = story.Take(at + 1).SelectMany(static place => StageLibrary.Create(place.Stage)!.eventBlockList)
            .SelectMany(static wave => wave.enemyList).Select(static enemy => enemy.monsterName).ToHashSet();
        var lair = story.Skip(at + 1).FirstOrDefault(place => !met.Contains(MasterOf(place).monsterName));
        var friend = story.Skip(at).FirstOrDefault(place => EventPrize.Of(game, place.Stage) is not null);
        if (friend is not null && (lair is null || friend.Index < lair.Index)) return new($"A new fighter joins\nafter {friend.Name}", StepsTo(friend));
        if (lair is null) return null;
        var boss = MasterOf(lair);
        return new($"{boss.monsterName} waits\nin {lair.Name}", StepsTo(lair), FighterLooks.Of(boss).AsLeader());

        static StageMonster MasterOf(StagePlace place) => Cast.MasterOf(StageLibrary.Create(place.Stage)!);

        int StepsTo(StagePlace place) => story.IndexOf(place) - story.IndexOf(start) + 1;
    }
}
