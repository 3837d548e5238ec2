/*
 * Checks how the server judges battle reports, by its own clock and by repeating the fight, and
 * what a report then pays, logs or takes away. Each test restarts the server with a clock it can
 * move, signs players in with Enter, and lets FightOut open a battle and play it out. Usually the
 * clock has to move on before Tell sends the report, or a victory is refused as too quick. Altered
 * reports go through Reports.Seal or fight.Changed.
 */
using System.Net.Http.Json;
using Dapper;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Tests.Battles;

/// <summary>A server for several players repeats a battle before it pays the victory.</summary>
public sealed class BattleReportTests : SharedServer
{
    /// <summary>A program can fight too, and would win a hundred times while a player wins once. A report that came too soon can be sent again.</summary>
    [Theory]
    [InlineData(1, "STG001_1")]
    [InlineData(2, "PVP")]
    public async Task A_victory_that_was_too_quick_is_refused(int mode, string stage)
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var fight = await http.FightOut(new(mode, stage, 0, 0, 0, ""));
        // The limit lies between one and two fifteenths of the time that the battle itself
        // counted: if that is 150, the report is refused after 10 and paid after 20. Both calls
        // send the same report, so a refusal for haste has to leave the battle open, unlike one
        // for wrong choices.
        clock.Pass(fight.Battle.clock.Now / 15);
        Assert.Equal("This battle can't be won that fast.", (await http.Tell(fight.Report)).error);
        clock.Pass(fight.Battle.clock.Now / 15);
        Assert.True((await http.Tell(fight.Report)).rewards!.user_exp > 0);

        // Giving up is possible at once.
        Assert.NotNull((await http.Tell(Reports.Seal(new PvpEndRequest(await http.Open(new(2, "PVP", 0, 0, 0, "")), 2, 0, 0, [], 0, 0)))).rewards);
    }

    /// <summary>The clock ran ahead, and was put right during the battle.</summary>
    [Fact]
    public async Task A_victory_counts_although_the_clock_was_set_back()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var fight = await http.FightOut(new(1, "STG001_1", 0, 0, 0, ""));
        // By the server's clock the report now comes an hour before the battle began. Such a
        // negative duration must not count as too quick.
        clock.Pass(-3600);
        Assert.True((await http.Tell(fight.Report)).rewards?.user_exp > 0);
    }

    /// <summary>The server repeats the battle with the reported choices and ignores the rest of the report.</summary>
    [Theory]
    [InlineData(1, "STG001_1", "none")]
    [InlineData(1, "STG001_1", "another battle's")]
    [InlineData(1, "STG001_1", "another seed")]
    [InlineData(1, "STG001_1", "nobody's")]
    [InlineData(1, "STG001_1", "endless")]
    [InlineData(1, "STG_AIPVP1", "none")]
    [InlineData(2, "PVP", "none")]
    [InlineData(2, "PVP", "another battle's")]
    [InlineData(2, "PVP", "nobody's")]
    public async Task A_victory_needs_choices_that_lead_to_it(int mode, string stage, string choices)
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var start = new GameStartRequest(mode, stage, 0, 0, 0, "");
        // Both battles come from the same request, so this one lends a seed and choices that suit
        // the stage but belong to another battle.
        var before = await http.FightOut(start);
        var fight = await http.FightOut(start);
        // An hour is ample for this battle, so the refusal below can't come from the check for
        // haste.
        clock.Pass(3600);
        var (money, points) = (await http.GetStringAsync("game/user/wallet"), await Points());
        // With "another seed", seed and choices fit each other, so the refusal depends on the
        // server keeping to the seed of the battle being reported. The last arm is "endless": it
        // gives "0 -;3 -;6 -;" and so on up to "4497 -;5000 0", which the server has to get
        // through and still answer.
        var (seed, told) = choices switch
        {
            "none" => (0, null),
            "another battle's" => (fight.Seed, before.Choices),
            "another seed" => (before.Seed, before.Choices),
            "nobody's" => (fight.Seed, "30 0"),
            _ => (fight.Seed, string.Concat(Enumerable.Range(0, 1500).Select(static turn => $"{turn * 3} -;")) + "5000 0"),
        };
        var refusal = (await http.Tell(fight.Changed(seed, told))).error;
        // Choices are null only for "none", which gets the advice to update. Choices that are
        // present but wrong get the other answer.
        Assert.Equal(told is null ? "Your game doesn't tell how this battle was won, so it doesn't count. Please update the new version."
            : "The server checked this battle and found no victory, so it doesn't count.", refusal);
        // The refused report has used up the battle, so even the genuine one is too late now.
        // Wallet and score must be the same as before both.
        Assert.Equal("This battle is over.", (await http.Tell(fight.Report)).error);
        Assert.Equal((money, points), (await http.GetStringAsync("game/user/wallet"), await Points()));

        async Task<int> Points() => (await http.Get<UserStatusResponse>("game/user/status")).user_status!.pvp.pvp_score;
    }

    /// <summary>Otherwise a program could let the server try out its choices until they lead to a victory.</summary>
    [Fact]
    public async Task A_battle_can_be_reported_only_once()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var fight = await http.FightOut(new(1, "STG001_1", 0, 0, 0, ""));
        clock.Pass(3600);
        // A report for another stage than the one opened gets the same answer with wrong and with
        // right choices, so it reveals nothing about them. It doesn't use up the battle either:
        // the report after the loop is still checked.
        foreach (var choices in (string[])["0", fight.Choices])
            Assert.Equal("This battle was fought somewhere else.", (await http.Tell(Reports.Seal(fight.Stage with { stage_id = "STG001_2", choices = choices }))).error);
        // Without points, like a skipped stage.
        Assert.Contains("found no victory", (await http.Tell(Reports.Seal(fight.Stage with { score = 0, choices = "0" }))).error);
        // The genuine report fails because the one just checked, though it claimed no points, has
        // closed the battle.
        Assert.Equal("This battle is over.", (await http.Tell(fight.Report)).error);
    }

    /// <summary>One opponent's team is a single fighter who can reach nobody, another's are two who can be beaten.</summary>
    [Fact]
    public async Task Only_valid_opponents_can_be_fought_and_logged()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using HttpClient http = await Enter('a'), weak = await Enter('b'), absent = await Enter('c');
        var (own, helpless, rival) = (await http.FormTeam(), await weak.FormTeam(), await absent.FormTeam());
        var fighters = (await http.Get<FightersResponse>($"game/user/inventory/{own}")).fighters.ConvertAll(static fighter => fighter.fighter_id);
        var start = new GameStartRequest(2, "PVP", 0, 0, 0, "", fighters: fighters[..Team.Size]);
        // A request can name the opponent in either of two fields, and both have to be compared
        // with the player's own id.
        Assert.Equal("You can't fight yourself.", await Refusal(start with { defender_id = own }));
        Assert.Equal("You can't fight yourself.", await Refusal(start with { rival_id = own }));
        // The teams are changed directly in the server's database. Without pooling, the file is
        // released as soon as the connection is disposed. The helpless player keeps one fighter of
        // a single class, and the rival keeps the first two places.
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False"))
            file.Execute("""
                UPDATE team SET fighter_1 = (SELECT fighter_id FROM fighter WHERE user_id = @helpless AND class_id = @alone), fighter_2 = NULL, fighter_3 = NULL, fighter_4 = NULL
                WHERE user_id = @helpless;
                UPDATE team SET fighter_3 = NULL, fighter_4 = NULL WHERE user_id = @rival
                """, new { helpless, alone = (int)Fighter.Class.AllRounder, rival });
        Assert.StartsWith($"player{helpless} has no team that can fight right now", await Refusal(start with { rival_id = helpless }));

        var fight = await http.FightOut(start with { rival_id = rival });
        clock.Pass(3600);
        await http.Tell(fight.Report);
        // The request named the rival only as rival_id, and the log has to show the same player as
        // defender_id.
        Assert.Equal(rival, (await http.Get<BattleLogResponse>("pvp/battle-log")).battle_log[0].defender_id);

        async Task<string?> Refusal(GameStartRequest start) => (await (await http.Start(start)).Read<GameStartResponse>()).error;
    }

    /// <summary>Of equal scores, the earliest comes first.</summary>
    [Fact]
    public async Task Scoreboards_ignore_invented_scores()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using HttpClient liar = await Enter('a'), first = await Enter('b');
        // The order matters: the first player's battle and demo score come 600 seconds before the
        // liar's, which decides the tie at the end.
        foreach (var player in (HttpClient[])[first, liar])
        {
            var fight = await player.FightOut(new(1, "STG001_1", 0, 0, 0, ""));
            clock.Pass(600);
            await player.Tell(Reports.Seal(fight.Stage with { score = 1_000_000_000, wave = 99 }));
            var own = (await player.Get<LeaderboardResponse>("game/score-board?stage_id=STG001_1")).users.Single();
            // The board has to show the result of the battle as it was fought, not the billion
            // points and wave 99 of the report. It counts waves one higher than Result.wave, so 2
            // there appears as 3 here.
            Assert.Equal((fight.Battle.Result.score, fight.Battle.Result.wave + 1), (own.score, own.wave_no));
            await player.PutAsJsonAsync("game/gamedemo/submit-score", new DemoScoreRequest("", 1_000_000_000));
        }
        // Both players sent the same number to the demo board, so the one who sent it earlier has
        // to stand on top.
        Assert.Equal((await first.Get<UserInfo>("game/user")).userId, (await liar.Get<List<UserScore>>("game/gamedemo/score"))[0].user);
    }

    /// <summary>Leaving the tutorial early is paid only once. After that it has to be fought, and brings no second box.</summary>
    [Fact]
    public async Task Leaving_the_tutorial_early_is_rewarded_once()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var start = new GameStartRequest(1, "STG000_0", 0, 0, 0, "");
        var boxes = 0;
        // Leaving early pays, leaving again doesn't, and a real victory afterwards pays experience
        // once more. The boxes are added up over all three rounds, so a second one from the
        // victory would make the sum 2.
        foreach (var (isFought, isPaid) in new[] { (false, true), (false, false), (true, true) })
        {
            var fight = await http.FightOut(start);
            clock.Pass(600);
            var end = await http.Tell(isFought ? fight.Report : Reports.Seal(fight.Stage with { score = 0, choices = "2" }));
            Assert.Equal(isPaid, end.rewards!.user_exp > 0);
            boxes += end.rewards.items.Count;
        }
        Assert.Equal(1, boxes);
    }

    /// <summary>A player who uses one of three plasters, and no more.</summary>
    sealed class Patient : IBattleView
    {
        readonly IBattleView _plan = new Planner();

        void IBattleView.Ask(Player player, Character fighter)
        {
            // After the first use fewer than three are left, so the skill is taken away and no
            // second plaster can be used.
            if (fighter.characterData.itemsLeft < 3) fighter.itemSkill = null;
            // An empty answer from UseSkill means that the plaster was used and the planner isn't
            // asked. Without a plaster, or with any other answer, the planner decides, so the
            // fighter still acts.
            if (fighter is not { itemSkill: { } plaster } || player.UseSkill(fighter, plaster, [fighter]).Length > 0) _plan.Ask(player, fighter);
        }
    }

    /// <summary>For clients that don't give up used items, or sell them during the fight.</summary>
    [Theory]
    [InlineData(0, null, 2)]
    [InlineData(1, false, 2)]
    [InlineData(3, true, null)]
    public async Task Items_used_in_a_battle_are_removed(int gone, bool? isSold, int? left)
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var id = (await http.Get<UserInfo>("game/user")).userId;
        var team = (await http.Get<FightersResponse>($"game/user/inventory/{id}")).fighters;
        var plasters = await Plasters();
        // They share the pile.
        foreach (var fighter in team.Take(2)) await http.Ask<CommonResponse>("equipment/equip", new Equipment(Fighter.CombatItemSlot, fighter.fighter_id, plasters!.rid!.Value));
        var fight = await http.FightOut(new(1, "STG001_1", 0, 0, 0, ""), new Patient());
        // A used item is sent with the token of its battle, a sold one without it. The token lets
        // the server connect the removal with the battle, so that the report doesn't take the same
        // plaster twice.
        var use = new DeleteItemRequest(plasters!.rid!.Value, plasters.item_id, isSold == true, isSold == true ? null : fight.Opened.session_token.game_token);
        for (; gone > 0; gone--) await http.Ask<CommonResponse>("game/user/inventory/item-terminate", use);
        clock.Pass(600);
        // Of three plasters, one is used in the fight. Told during the battle or not at all, 2 are
        // left after the report. If all three were sold meanwhile, the report is refused, since
        // the used one no longer exists.
        Assert.Equal(left is null ? "This item was not found." : null, (await http.Tell(fight.Report)).error);
        Assert.Equal(left, (await Plasters())?.amount);
        // Told only now, because the connection was bad. The report has taken the plaster already.
        if (isSold is null) await http.Ask<CommonResponse>("game/user/inventory/item-terminate", use);
        Assert.Equal(left, (await Plasters())?.amount);

        // Gives null once the pile is gone, which is what the sold case expects as its amount.
        async Task<Item?> Plasters() => (await http.Get<ItemsResponse>("game/user/inventory/item")).items.Find(static item => item.IsCombatItem);
    }
}
