/*
 * Plays whole scenarios through the client's use cases against a server that each test starts for
 * itself, so no progress leaks from one test to another. A test signs in, sets the session fields
 * that describe the next battle, and runs its calls one after another. The use cases write their
 * results to the session, which most assertions read. Where client and server could disagree, a
 * test signs in again and compares the session filled anew with the values it held before.
 */
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

/// <summary>The real client with the real server.</summary>
public class PlayTests
{
    [Fact]
    public async Task A_new_player_finds_a_team_and_everything_the_lobby_shows()
    {
        await using var server = await LocalServer.Start();
        await using var game = server.Play();
        var screen = new Screen();
        // This sign-in goes through Screen because the test needs the progress texts, which must
        // come complete and in this order.
        await screen.Call(() => game.GetRequiredService<IUserUseCase>().LogInWithToken(Calls.Key)).excute();
        var session = game.Session();

        Assert.Equal(["2%", "3%", "4%", "5%", "6%", "7%", "8%", "9%"], screen.Progress);
        Assert.Equal([1001, 1002, 1003, 1004], session.fighters!.Select(fighter => fighter.token_id));
        Assert.All(session.fighters!, fighter => Assert.Equal(3, fighter.skills!.Count));
        var team = game.GetRequiredService<ITeamUseCase>().getCurrentTeam()!;
        // OfType drops empty slots and Distinct drops repeated fighters, so a count of 4 means
        // four different fighters.
        Assert.Equal(4, team.fighters.OfType<Fighter>().Distinct().Count());
        // Both lists must agree slot by slot; an empty slot gives null on the left.
        Assert.Equal(team.fighters.Select(fighter => fighter?.fighter_id), team.FighterIds);
        Assert.StartsWith("DV#", session.userInfo!.playerName);
        Assert.Equal(120, session.userStatus!.current_energy);
        Assert.Contains(session.stages!, stage => stage.stageId == "STG001_1");
        Assert.NotEmpty(session.items!);
    }

    [Fact]
    public async Task A_won_stage_pays_once_and_opens_the_next()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        session.selectedStage = "STG001_1";
        // The amount is copied before the battle, since the wallet in the session changes with the
        // rewards.
        var money = session.wallet!.qel;

        await game.Do(user.GameStart);
        // A new player has 120 energy, so the start of this stage costs 10.
        Assert.Equal(110, session.userStatus!.current_energy);
        var result = new StageResult { isPassed = true, progress = 100, wave = 1, score = 4321, resultRate = 3 };
        var end = await game.Do(() => user.GameEnd(result));

        var rewards = end.rewards!;
        Assert.Equal(money + rewards.qel, session.wallet!.qel);
        // The result went in with wave 1 and comes back with wave 2: GameEnd changes the object
        // that its caller passed. The stage index has moved to 1 for the stage just won.
        Assert.Equal((1, 2), (session.userStageIndex, result.wave));
        // A worse result doesn't reduce the stars.
        result.resultRate = 1;
        // The battle was closed by the first report, so a second one is refused, and the three
        // stars must outlast the lower rate that it carried.
        Assert.Equal("This battle is over.", await game.Refused(() => user.GameEnd(result)));
        Assert.Equal(3, game.GetRequiredService<IStageUseCase>().GetStageResultRate("STG001_1"));

        var board = await game.Do(() => game.GetRequiredService<IStageUseCase>().GetLeaderBoard("STG001_1"));
        // The server is fresh and has one player, so the board has a single row, with the score of
        // the first report.
        Assert.Equal(4321, Assert.Single(board.users).score);
    }

    [Fact]
    public async Task Only_lessons_can_be_skipped_before_a_victory()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        // This result claims a victory but leaves wave, score and stars at their defaults, as when
        // a fight is cut short.
        var cutShort = new StageResult { isPassed = true, progress = 100 };
        session.selectedStage = "STG000_0";
        await game.Do(user.GameStart);
        await game.Do(() => user.GameEnd(cutShort));
        // A skipped lesson is accepted, yet it doesn't move the stage index.
        Assert.Equal(0, session.userStageIndex);
        session.selectedStage = "STG001_1";
        Assert.Equal("Win three stars here before skipping it.", await game.Refused(() => user.GameStart(isSkip: true)));
        // A normal start is allowed without stars. The short result is then what gets refused, at
        // the end of the battle and not at its start.
        await game.Do(user.GameStart);
        Assert.Equal("You can only skip a fight before it starts.", await game.Refused(() => user.GameEnd(cutShort)));
    }

    [Fact]
    public async Task Playing_past_midnight_counts_as_a_sign_in_on_the_next_day()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        // Only the server's clock moves. The client stays signed in, so the new day has to be
        // noticed without another sign-in.
        server.Time.Pass(TimeSpan.FromHours(5));
        var quests = game.GetRequiredService<IQuestUseCase>();
        // The second look shows that reading the quests doesn't count again: quest 7 would
        // otherwise be beyond 2.
        for (var look = 0; look < 2; look++) await game.Do(quests.GetQuest);
        Assert.Equal((1, 2), (Steps(1), Steps(7)));

        // Reads the session anew each time, because GetQuest can replace the list. A quest that
        // isn't in the list ends the test with an exception.
        int Steps(int quest) => game.Session().userQuests!.Find(one => one.quest_id == quest)!.completed_sub_tasks;
    }

    [Fact]
    public async Task All_progress_survives_a_restart_of_the_server()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user, teams) = (game.Session(), game.GetRequiredService<IUserUseCase>(), game.GetRequiredService<ITeamUseCase>());
        var (shop, quests) = (game.GetRequiredService<IItemshopUseCase>(), game.GetRequiredService<IQuestUseCase>());

        // The temporary team has to exist before a member can be set, and getSelectedTeam then
        // returns it for naming and storing.
        teams.AddTempTeam();
        teams.updateTeamMember(0, session.fighters![3].fighter_id);
        var team = teams.getSelectedTeam()!;
        team.teamName = "Night shift";
        await game.Do(() => teams.AddNewTeam(team));
        // The lambda reads teamId when it runs, which is after AddNewTeam has finished, and not
        // when the team was still temporary.
        await game.Do(() => teams.SelectTeam(team.teamId, 0));
        // From here on each step changes another part of the progress: stage, experience, level,
        // equipment, crafting, purchases, quest rewards and profile. The comparison at the end
        // covers a part only if something was changed in it, so a new kind of progress needs a
        // step here.
        session.selectedStage = "STG001_1";
        await game.Do(user.GameStart);
        await game.Do(() => user.GameEnd(new StageResult { isPassed = true, progress = 100, wave = 1, score = 5000 }));
        await game.Do(() => user.ExchangeExp(session.fighters![0].fighter_id, 150));
        await game.Do(() => user.FighterLevelUpgrade(session.fighters![0].fighter_id, 1, 2));
        var glove = session.items!.Find(item => item.item_code == "ITM_ATF_002")!;
        await game.Do(() => user.SaveEquipment(new Equipment(2, session.fighters![0].fighter_id, glove.rid!.Value)));
        await game.Do(() => shop.CraftItem(1, 1));
        var products = (await game.Do(shop.GetAllProduct)).products;
        await game.Do(() => shop.Purchase(products[0], 1));
        await game.Do(() => quests.ClaimQuestRewards(1));
        await game.Do(() => user.UpdateUserProfile("Zoë", ""));

        // Signing in again fills the session from the server, so that both sides of the comparison
        // were loaded in the same way.
        await game.SignIn();
        var left = game.Everything();
        await server.Restart();
        // A new client signs in after the restart; the old one still holds the progress in its
        // session and would prove nothing.
        await using var later = await server.Play().SignIn();
        Assert.Equal(left, later.Everything());
        // Two snapshots that both lack a change would be equal too, so two of the changes are also
        // checked by value.
        Assert.Equal(("Zoë", "Night shift"), (later.Session().userInfo!.playerName, later.GetRequiredService<ITeamUseCase>().getCurrentTeam()!.teamName));
    }

    [Fact]
    public async Task The_arena_has_opponents_and_remembers_its_fights()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user, stages) = (game.Session(), game.GetRequiredService<IUserUseCase>(), game.GetRequiredService<IStageUseCase>());
        var opponents = (await game.Do(stages.PVPFindMatchList)).opponent_list;
        // This check also passes for an empty list, but then opponents[0] below throws.
        Assert.All(opponents, opponent => Assert.Equal(4, opponent.fighters.Count));

        (session.gameMode, session.pvpType, session.defenderData) = (2, PvpType.HUMAN_VS_HUMAN, new() { userData = new() { user_id = opponents[0].opponent_user_id } });
        // GameStart has no arguments here: mode, type and defender come from the session and must
        // be set before it.
        await game.Do(user.GameStart);
        var end = await game.Do(() => user.GameEnd(new StageResult { battleResult = 2, isFlawlessVictory = true }));
        // A flawless victory earns 3 points. The same 3 must show up in the answer, in the
        // player's status and in the battle log.
        Assert.Equal(3, end.rewards!.pvp_score);
        Assert.Equal(3, session.userStatus!.pvp.pvp_score);

        var fight = Assert.Single((await game.Do(stages.GetBattleLog)).battle_log);
        Assert.Equal((2, 3, opponents[0].opponent_user_name), (fight.battle_result, fight.earn_point, fight.opponent_name));
        var board = (await game.Do(() => stages.GetPVPLeaderboard())).scores;
        Assert.Contains(board, row => row.user == session.userInfo!.userId);
        // Comparing the scores with their own sorted copy proves the order and leaves players with
        // equal scores free to stand either way.
        Assert.Equal(board.Select(row => row.pvp_score).OrderDescending(), board.Select(row => row.pvp_score));
    }

    [Fact]
    public async Task A_fight_that_was_lost_on_another_device_shows_its_costs()
    {
        await using var server = await LocalServer.Start();
        await using var here = await server.Play().SignIn();
        var (session, user) = (here.Session(), here.GetRequiredService<IUserUseCase>());
        (session.gameMode, session.pvpType) = (2, PvpType.HUMAN_VS_AI);
        await here.Do(user.GameStart);
        // The second client signs in to the same account while the battle of the first is still
        // open, and that ends the battle.
        await using var there = await server.Play().SignIn();

        Assert.Equal("This battle is over.", await here.Refused(() => user.GameEnd(new StageResult { battleResult = 2 })));
        // The upper bound is inclusive, so a full shield fails. The refused call must have brought
        // the session up to date, as nothing else on this client asks for the status.
        Assert.InRange(session.userStatus!.pvp.pvp_shield, 0, PVP.FullShield - 1);
    }

    [Fact]
    public async Task The_arena_uses_the_new_team_after_all_others_were_deleted()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, teams) = (game.Session(), game.GetRequiredService<ITeamUseCase>());
        while (teams.getTeams().Count > 0) await game.Do(() => teams.RemoveTeam(teams.getTeams()[0]));
        // No team is left at this point, so the new one can't inherit a choice from another team.
        teams.AddTempTeam();
        teams.updateTeamMember(0, session.fighters![0].fighter_id);
        await game.Do(() => teams.AddNewTeam(teams.getSelectedTeam()!));

        (session.gameMode, session.pvpType) = (2, PvpType.HUMAN_VS_AI);
        await game.Do(game.GetRequiredService<IUserUseCase>().GameStart);
        // The ids are copied before the sign-in, which fills the session anew. If the client had
        // guessed other ids than the server holds, the two lists would differ.
        var chosen = new[] { session.currentTeamId, session.attackerTeamId, session.defenderTeamId };
        await game.SignIn();
        Assert.Equal([session.currentTeamId, session.attackerTeamId, session.defenderTeamId], chosen);
    }

    [Fact]
    public async Task A_new_team_leaves_one_alone_that_was_added_on_another_device()
    {
        await using var server = await LocalServer.Start();
        await using var here = await server.Play().SignIn();
        await using var there = await server.Play().SignIn();
        // Both clients signed in before this, so the one called here doesn't know about the team
        // There when it adds its own. If it chose the id itself from its old list, it could
        // overwrite that team.
        await Add(there, "There", 1);
        await Add(here, "Here", 2);
        // Changing the team shows which one the server takes it for.
        await here.Do(() => here.GetRequiredService<ITeamUseCase>().UpdateTeam(here.GetRequiredService<ITeamUseCase>().getSelectedTeam()!));
        await here.SignIn();
        Assert.Equal(["Default Team", "There", "Here"], here.Session().teams!.Select(static team => team.teamName));
    }

    /// <summary>Adds a team with one fighter, and selects it.</summary>
    static Task Add(ServiceProvider game, string name, int fighter = 0)
    {
        var teams = game.GetRequiredService<ITeamUseCase>();
        // The order matters: the temporary team must be there before slot 0 can be filled, and it
        // is the selected one until it is stored.
        teams.AddTempTeam();
        // The parameter is an index into the session's fighters and not a fighter_id, so 2 means
        // the third fighter.
        teams.updateTeamMember(0, game.Session().fighters![fighter].fighter_id);
        var team = teams.getSelectedTeam()!;
        team.teamName = name;
        // The task is returned without waiting, so the caller has to await it before reading the
        // session.
        return game.Do(() => teams.AddNewTeam(team));
    }

    [Fact]
    public async Task The_battle_log_of_the_defender_names_the_attacker()
    {
        await using var server = await LocalServer.Start();
        await using var attacker = await server.Play().SignIn();
        // Another token signs in another player; without it both clients would share one account.
        await using var defender = await server.Play().SignIn(Calls.Key with { token = new string('d', 64) });
        var (session, user) = (attacker.Session(), attacker.GetRequiredService<IUserUseCase>());
        (session.gameMode, session.pvpType, session.defenderData) = (2, PvpType.HUMAN_VS_HUMAN,
            new() { userData = new() { user_id = defender.Session().userInfo!.userId } });
        await attacker.Do(user.GameStart);
        await attacker.Do(() => user.GameEnd(new StageResult { battleResult = 2 }));

        var log = (await defender.Do(defender.GetRequiredService<IStageUseCase>().GetBattleLog)).battle_log;
        var fight = Assert.Single(log);
        // The defender asks, so the opponent in the entry is the attacker. The result stays 2, as
        // the attacker reported it, and the defender earns 0 points.
        Assert.Equal((session.userInfo!.userId, session.userInfo.playerName, 2, 0), (fight.attacker_id, fight.opponent_name, fight.battle_result, fight.earn_point));
    }

    [Fact]
    public async Task Every_stone_and_artifact_has_an_effect()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var content = game.Session().content;
        // The pattern's "or" binds closer than the &&, so the condition on the effect holds for
        // artifacts and stones alike. An item counts as idle if neither lookup finds it or if the
        // effect found is null.
        var idle = Rules.Tables.MasterItemData.masterItemList
            .Where(item => item is { IsArtifact: true } or { IsStone: true } && (item.GetArtifact(content)?.effect ?? item.GetSpiritStone(content)?.effect) is null);
        // Comparing names instead of a count lets a failure show which items have no effect.
        Assert.Empty(idle.Select(item => item.item_name));
    }

    [Fact]
    public async Task A_victory_whose_answer_is_lost_keeps_its_stars_and_its_rewards()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        session.selectedStage = "STG001_1";
        await game.Do(user.GameStart);
        // The token belongs to the battle just started, so it can be read only after GameStart.
        var (money, token) = (session.wallet!.qel, session.sessionToken);
        var result = new StageResult { isPassed = true, progress = 100, wave = 1, score = 4321, resultRate = 3 };
        // Reports the victory through the repository, past the use case, so the session learns
        // nothing from the answer, as if it had been lost. The wave is 2 because GameEnd turns 1
        // into 2 as well. The request has no field for stars, yet three must remain after the
        // refusal below.
        await game.Do(() => game.GetRequiredService<UserRepository>().GameEnd(new(token, 1, "STG001_1", 1, 100, 2, 4321, true, [])));
        Assert.Equal("This battle is over.", await game.Refused(() => user.GameEnd(result)));
        // The answer with the exact reward was thrown away, so the test can only ask for more
        // money than before.
        Assert.Equal((3, 1, true), (game.GetRequiredService<IStageUseCase>().GetStageResultRate("STG001_1"), session.userStageIndex, session.wallet!.qel > money));
    }

    [Fact]
    public async Task A_refused_skip_costs_no_energy()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        session.selectedStage = "STG001_1";
        // The stage hasn't been won yet, so the missing stars are the reason for this refusal.
        await Refuse("Win three stars here before skipping it.");
        for (var pass = 0; pass < 3; pass++)
        {
            // The first one is a victory; the other two use up the passes.
            await game.Do(() => user.GameStart(isSkip: pass > 0));
            await game.Do(() => user.GameEnd(new() { isPassed = true, progress = 100, score = pass == 0 ? 4000 : 0 }));
            // Sets the stars in the database, so that the next skip isn't refused for a lack of
            // them. After pass 0 they come from here and not from the battle, whose result has no
            // rate.
            server.Write("UPDATE score SET stars = 3");
        }
        // The stars are there now and both passes are gone, so the same request is refused for the
        // other reason.
        await Refuse("You need a skip pass.");

        async Task Refuse(string reason)
        {
            // The status is fetched before and after the refusal, so that the energy compared is
            // what the server counts and not what the client has worked out.
            await game.Do(() => user.GetUserStatus(false));
            var energy = session.userStatus!.current_energy;
            Assert.Equal(reason, await game.Refused(() => user.GameStart(isSkip: true)));
            await game.Do(() => user.GetUserStatus(false));
            Assert.Equal(energy, session.userStatus!.current_energy);
        }
    }

    [Fact]
    public async Task The_arena_follows_the_current_team_until_the_player_chooses_another()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, teams) = (game.Session(), game.GetRequiredService<ITeamUseCase>());
        var first = session.currentTeamId;
        teams.AddTempTeam();
        await game.Do(() => teams.AddNewTeam(teams.getSelectedTeam()!));
        // AddNewTeam leaves the stored team selected, so its id can be read here.
        var second = session.selectedTeamId;
        await game.Do(() => teams.SelectTeam(second, 0));
        Assert.Equal((second, second), (session.attackerTeamId, session.defenderTeamId));
        // The second argument is 0 for the current team, 1 for the attackers and 2 for the
        // defenders. This call changes no id, as the second team already defends, but it turns
        // that into a choice. The next call therefore moves only the attackers back to the first
        // team.
        await game.Do(() => teams.SelectTeam(second, 2));
        await game.Do(() => teams.SelectTeam(first, 0));
        Assert.Equal((first, second), (session.attackerTeamId, session.defenderTeamId));
    }

    /// <summary>The server gives a new team the free id of a deleted one, which can be lower than those of all others.</summary>
    [Fact]
    public async Task A_new_team_never_takes_the_place_of_the_current_one()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, teams) = (game.Session(), game.GetRequiredService<ITeamUseCase>());
        await Add(game, "Second");
        await game.Do(() => teams.RemoveTeam(teams.getTeams()[0]));
        // The free id can be lower than that of Second, so a client or server that took the lowest
        // id for the current team would now switch to Third.
        await Add(game, "Third");
        await Compare("Second");
        // The object is kept because the same team is added again after it was deleted, and it
        // must not become the current one again by that.
        var second = teams.getCurrentTeam()!;
        await game.Do(() => teams.RemoveTeam(second));
        await Compare("Third");
        await game.Do(() => teams.AddNewTeam(second));
        await Compare("Third");

        async Task Compare(string current)
        {
            Assert.Equal(current, teams.getCurrentTeam()!.teamName);
            // The names are copied because the sign-in fills the list anew. The current team is
            // checked on both sides of it: first what the client worked out, then what the server
            // holds.
            var before = session.teams!.ConvertAll(static team => team.teamName);
            await game.SignIn();
            Assert.Equal(current, teams.getCurrentTeam()!.teamName);
            Assert.Equal(before, session.teams!.Select(static team => team.teamName));
        }
    }

    [Fact]
    public async Task The_arena_follows_the_current_team_again_after_its_own_was_deleted()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, teams) = (game.Session(), game.GetRequiredService<ITeamUseCase>());
        // Makes the current team an explicit choice for the attack, although the id stays the
        // same.
        await game.Do(() => teams.SelectTeam(session.currentTeamId, 1));
        await game.Do(() => teams.RemoveTeam(teams.getTeams()[0]));
        // It gets the same id.
        await Add(game, "Heir");
        await Add(game, "Second");
        // If the choice had outlived its team, the attack would stay with Heir, which has the same
        // id. The choice must go with the deletion, so that the attackers follow Second.
        await game.Do(() => teams.SelectTeam(session.selectedTeamId, 0));
        Assert.Equal(session.currentTeamId, session.attackerTeamId);
        await game.SignIn();
        Assert.Equal(session.currentTeamId, session.attackerTeamId);
    }
}
