/*
 * Finds the last released stage of each district on the map and shows the boss of each one that
 * the player has got past, as a tile with a face and a check mark. The constructor does all the
 * work once, so a new victory only shows on a new shelf. A click goes through Go, which chooses
 * the stage and opens its details.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Club;

/// <summary>The faces of all district bosses that the player has beaten. A click leads to the battle.</summary>
sealed class BossShelf : HorizontalStackPanel
{
    const int High = 100, Face = 80;

    public BossShelf(GameHost game)
    {
        Spacing = 10;
        var ends = EndsOfDistricts(game).ToList();
        (Count, CountBeaten) = (ends.Count, ends.Count(end => end.Index <= game.Session.userStageIndex));
        // Taking the first ones is only right while the ends are in rising order of Index. With
        // ends at 9, 19 and 29 and a stage index of 20, two are beaten and the first two are
        // shown.
        foreach (var end in ends.Take(CountBeaten)) Widgets.Add(Beaten(game, end));
    }

    /// <summary>The number of all bosses, and of those that the player has beaten.</summary>
    public int Count { get; }
    public int CountBeaten { get; }

    /// <summary>The last stage of each district on the map.</summary>
    static IEnumerable<StagePlace> EndsOfDistricts(GameHost game)
    {
        var released = game.Session.consul ?? new();
        // The filter comes before the grouping, so a district that is only partly released ends
        // with its last released stage. Groups keep the order of StagePlace.All.
        return StagePlace.All
            .Where(place => place is { IsEvent: false, Difficulty: StagePlace.Normal } && place.Index < released.EndOfMap && !released.HIDDEN_STAGES.Contains(place.Stage))
            .GroupBy(static place => place.Zone).Select(static district => district.Last());
    }

    static Button Beaten(GameHost game, StagePlace end)
    {
        // Both lookups must succeed, as a missing stage or district would throw here.
        var (boss, area) = (Cast.MasterOf(StageLibrary.Create(end.Stage)!), District.Find(end.Zone)!.AreaName);
        var picture = new Panel().Sized(High, High).With(new FaceView(game, FighterLooks.Of(boss).AsLeader(), Face).Centered().Middle(), game.Ui.IconImage("ui/check", 40).FromRight(4).FromBottom(4));
        var frame = game.Ui.Tile(picture, () => Go(game, end), High, High);
        (frame.Padding, frame.Id, frame.Tooltip) = (default, area, $"{boss.monsterName} ruled {area} until you came. Rematch?");
        return frame;
    }

    static void Go(GameHost game, StagePlace end)
    {
        // Without a matching stage in the session, the click does nothing.
        if (game.Session.stages?.Find(stage => stage.stageId == end.Stage) is not { } stage) return;
        StoryMap.Choose(game, stage);
        game.SceneChanger.LoadScene("StageDetails");
    }
}
