using Dorvane.Client.Guidance;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Tests.Pve;

public class StoryMapTests
{
    /// <summary>Two districts with nine stages each, the hard stages of the first one, and two events that belong to the second district, one of which is new to the game.</summary>
    static readonly List<Stage> Stages =
    [
        .. Enumerable.Range(1, 18)
            .Select(index => new Stage { stageId = $"STG00{1 + (index - 1) / 9}_{1 + (index - 1) % 9}", stageIndex = index, zoneId = 1 + (index - 1) / 9 }),
        .. Enumerable.Range(1, 9).Select(index => new Stage { stageId = $"STG001_{index}_Hard", stageIndex = index, zoneId = 1, difficulty = 2 }),
        new() { stageId = "STGDgn_HDM", stageIndex = 101, zoneId = 2 },
        new() { stageId = "STGDgn_New", stageIndex = 102, zoneId = 2 },
    ];

    [Theory]
    [InlineData(0, 1, 0, "1 (2) (3) (4) (5) (6)")]
    [InlineData(0, 1, 3, "1 2 3 4 (5) (6)")]
    [InlineData(0, 2, 3, "1 2 3 4 (5) (6) (7) (8) (9)")]
    [InlineData(1, 1, 9, "10 (11) (12) (13) (14) (15) (16) (17) (18)")]
    // Nothing is shown after the first closed stage.
    [InlineData(1, 1, 14, "10 11 12 13 14 (15)")]
    [InlineData(1, 1, 20, "10 11 12 13 14 (15)")]
    [InlineData(1, 2, 20, "")]
    public void A_district_shows_its_open_and_its_locked_stages(int area, int difficulty, int won, string expected) =>
        Assert.Equal(expected, string.Join(' ', StoryMap.StopsOf(Stages, area, difficulty, won, new())
            .Select(stop => stop.IsOpen ? $"{stop.Stage.stageIndex}" : $"({stop.Stage.stageIndex})")));

    [Fact]
    public void Settings_of_the_server_open_and_hide_stages()
    {
        var released = new Consul { FIRST_CLOSED_STAGE = 18, HIDDEN_STAGES = ["STG001_2"] };
        Assert.Equal([1, 3, 4, 5, 6, 7, 8, 9], StoryMap.StopsOf(Stages, 0, 1, 20, released).Select(stop => stop.Stage.stageIndex));
        Assert.Equal([18], StoryMap.StopsOf(Stages, 1, 1, 20, released).Where(stop => !stop.IsOpen).Select(stop => stop.Stage.stageIndex));
    }

    /// <summary>If the server doesn't open the later districts, the map always starts in the first one.</summary>
    [Theory]
    [InlineData("STG003_2", 1000, 2, false)]
    [InlineData("STG001_4_Hard", 1000, 0, true)]
    [InlineData("STG003_2", null, 0, false)]
    [InlineData("STGHell_1", 1000, 0, false)]
    [InlineData("", 1000, 0, false)]
    public void The_map_opens_where_the_player_was(string last, int? firstClosed, int area, bool isHard) =>
        Assert.Equal((area, isHard), StoryMap.StartOf(StagePlace.Find(last), new() { FIRST_CLOSED_STAGE = firstClosed }));

    /// <summary>Hard is unlocked later, and if one difficulty has no next stage, the other one is used.</summary>
    [Theory]
    [InlineData(false, 0, 0, "STG001_1")]
    [InlineData(false, 12, 3, "STG002_4")]
    [InlineData(true, 12, 3, "STG001_4_Hard")]
    [InlineData(true, 12, 9, "STG002_4")]
    [InlineData(false, 17, 3, "STG001_4_Hard")]
    [InlineData(true, 8, 0, "STG001_9")]
    [InlineData(false, 17, 9, null)]
    public void The_next_stage_follows_from_the_progress(bool isHard, int won, int wonHard, string? expected) =>
        Assert.Equal(expected, StoryMap.NextStage(Stages, isHard, won, wonHard, new() { FIRST_CLOSED_STAGE = 18, HIDDEN_STAGES = [] })?.stageId);

    [Theory]
    [InlineData(0, 1, 0, true)]
    [InlineData(1, 1, 8, false)]
    [InlineData(1, 1, 9, true)]
    [InlineData(1, 2, 20, false)]
    public void A_district_opens_with_its_first_stage(int area, int difficulty, int won, bool expected) =>
        Assert.Equal(expected, StoryMap.IsReached(Stages, area, difficulty, won));
}
