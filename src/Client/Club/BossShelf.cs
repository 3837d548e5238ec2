using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Club;

/// <summary>The faces of all district bosses whom the player has beaten, followed by the next one. A click leads to the battle.</summary>
sealed class BossShelf : HorizontalStackPanel
{
    const int High = 100, Face = 80, WantedWide = 520;

    public BossShelf(GameHost game)
    {
        Spacing = 10;
        var ends = EndsOfDistricts(game).ToList();
        (Count, CountBeaten) = (ends.Count, ends.Count(end => end.Index <= game.Session.userStageIndex));
        foreach (var end in ends)
        {
            var isBeaten = end.Index <= game.Session.userStageIndex;
            Widgets.Add(isBeaten ? Beaten(game, end) : Next = Wanted(game, end));
            if (!isBeaten) break;
        }
    }

    /// <summary>The number of all bosses, and of those whom the player has beaten.</summary>
    public int Count { get; }
    public int CountBeaten { get; }

    /// <summary>The button that leads to the next boss; null if all are beaten.</summary>
    public Button? Next { get; }

    /// <summary>The last stage of each district on the map.</summary>
    static IEnumerable<StagePlace> EndsOfDistricts(GameHost game)
    {
        var released = game.Session.consul ?? new();
        return StagePlace.All
            .Where(place => place is { IsEvent: false, Difficulty: StagePlace.Normal } && place.Index < released.EndOfMap && !released.HIDDEN_STAGES.Contains(place.Stage))
            .GroupBy(static place => place.Zone).Select(static district => district.Last());
    }

    /// <summary>The boss who was beaten with the fewest stars, and how many. Among equals it is another one each day. Null before the first victory over a boss.</summary>
    public static (StagePlace End, int Stars)? FindAvenger(GameHost game)
    {
        var beaten = EndsOfDistricts(game).Where(end => end.Index <= game.Session.userStageIndex).GroupBy(end => game.Backend.Stages.GetStageResultRate(end.Stage)).MinBy(static same => same.Key);
        return beaten is null ? null : (beaten.ElementAt(game.ServerClock.Now.DayOfYear % beaten.Count()), beaten.Key);
    }

    public static StageMonster BossOf(StagePlace end) => Cast.MasterOf(StageLibrary.Create(end.Stage)!);

    /// <summary>The player has beaten the boss of a whole district before, at the end of one of its first stages.</summary>
    static bool HasMet(GameHost game, StagePlace end) => StagePlace.All.Any(place => place.Zone == end.Zone && place is { IsEvent: false, Difficulty: StagePlace.Normal }
        && place.Index <= game.Session.userStageIndex && BossOf(place).monsterID == BossOf(end).monsterID);

    static string AreaOf(StagePlace end) => District.Find(end.Zone)!.AreaName;

    static FaceView FaceOf(GameHost game, StagePlace end) => new(game, FighterLooks.Of(BossOf(end)).AsLeader(), Face);

    static Button Beaten(GameHost game, StagePlace end)
    {
        var picture = new Panel().Sized(High, High).With(FaceOf(game, end).Centered().Middle(), game.Ui.IconImage("ui/check", 40).FromRight(4).FromBottom(4));
        var frame = Frame(game, picture, High, game.Session.stages?.Find(stage => stage.stageId == end.Stage));
        (frame.Id, frame.Tooltip) = (AreaOf(end), $"{BossOf(end).monsterName} ruled {AreaOf(end)} until you came. Rematch?");
        return frame;
    }

    static Button Wanted(GameHost game, StagePlace end)
    {
        var ui = game.Ui;
        var (next, left) = (StoryMap.NextStage(game, isHard: false), end.Index - game.Session.userStageIndex);
        var words = ui.Text($"<color=gold>WANTED</color>  The ruler of {AreaOf(end)}\n<size=24><color=quiet>{BossOf(end).monsterName}{(HasMet(game, end) ? " wants revenge" : "")}, {(left == 1 ? "now!" : $"{left} fights")}", TextStyles.SmallButton);
        var picture = new Panel().Sized(WantedWide, High).With(FaceOf(game, end).At(12, 0).Middle(), words.At(Face + 32, 0).Middle(), ui.IconImage("ui/go", 40).FromRight(18).Middle());
        var frame = Frame(game, picture, WantedWide, next);
        ui.Choose(frame, true);
        (frame.Id, frame.Tooltip) = ("WANTED", $"Next on the way: {next?.stageName}");
        return frame;
    }

    static Button Frame(GameHost game, Panel picture, int wide, Stage? stage)
    {
        var frame = game.Ui.Tile(picture, () => Go(game, stage), wide, High);
        frame.Padding = default;
        return frame;
    }

    /// <summary>Leads to the fight against a boss.</summary>
    public static void Go(GameHost game, Stage? stage)
    {
        if (stage is null) return;
        StoryMap.Choose(game, stage);
        game.SceneChanger.LoadScene("StageDetails");
    }
}
