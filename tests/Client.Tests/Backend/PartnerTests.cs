/*
 * Runs the end of a battle and fighter upgrades in a client whose server is scripted, and checks
 * which requests leave for partner services. Each test scripts its answers, connects, fills the
 * session by hand in place of a sign-in and then runs a use case. The assertions read what the
 * handler recorded.
 */
using System.Text.Json.Nodes;
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

public sealed class PartnerTests
{
    [Theory]
    [InlineData("", 200, false)]
    [InlineData("ABC", 200, true)]
    // The server refuses the battle, which was fought all the same.
    [InlineData("ABC", 409, true)]
    public async Task Battles_are_reported_to_the_launcher_only_for_its_own_players(string launcherUser, int answer, bool isReported)
    {
        // The 409 is a responseCode inside the body; the HTTP status is 200 in each row.
        var server = new ScriptedServer().Answers("/api/game/gameend", $$"""{"responseCode":{{answer}}}""");
        await using var game = server.Connect();
        var session = game.Session();
        (session.elixirUserId, session.elixirNickname, session.gameMode) = (launcherUser, "Riko", 1);
        session.setUserId("7");

        await UseCase.Init().withAction(() => game.GetRequiredService<IUserUseCase>().GameEnd(new StageResult { isPassed = true })).excute();

        // No answer is scripted for this path, so the report itself fails, but its body is
        // recorded before that.
        Assert.Equal(isReported, server.Bodies.TryGetValue("/elixir/game-end", out var body));
        if (!isReported) return;
        var report = JsonNode.Parse(body!)!;
        Assert.Equal(("ABC", "7", 1, "1"), ((string?)report["user_id"], (string?)report["dv_user_id"], (int)report["opponent_id"]!, (string?)report["opponent_name"]));
        var battle = Assert.Single(report["events"]!.AsArray())!;
        Assert.Equal(("STAGE_COMPLETE", 1), ((string?)battle["event"], (int)battle["value"]!));
    }

    [Fact]
    public async Task Reaching_the_level_of_a_partner_quest_is_reported_once()
    {
        var server = new ScriptedServer().Answers("/api/fighter/upgrade", """{"responseCode":200}""").Answers("/v1/quests/q8/complete", "{}");
        await using var game = server.Connect(levelQuest: "q8");
        var session = game.Session();
        session.halvoraToken = "partner";
        // The upgrades below ask for levels 6, 8 and 8, so two fighters reach the same level.
        session.fighters = [.. ((int[])[5, 7, 7]).Select((level, index) => new Fighter { fighter_id = index, level = level })];

        // The copy keeps the loop valid if an upgrade changes the session's list.
        foreach (var fighter in session.fighters.ToArray())
            await UseCase.Init().withAction(() => game.GetRequiredService<IUserUseCase>().FighterLevelUpgrade(fighter.fighter_id, 1, fighter.level + 1)).excute();

        Assert.Single(server.Asked, static request => request.StartsWith("POST /v1/quests/q8/complete", StringComparison.Ordinal));
    }
}
