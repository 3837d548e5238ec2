/*
 * Checks that one player without partners or opponents can finish the daily and weekly quests,
 * against a local server whose clock the test moves. The first evening is played partly by clicks,
 * and PlayEvening adds the rest by requests. On later evenings BeginEvening moves the clock and
 * signs in again before PlayEvening does everything by requests. After the fifth evening the
 * rewards are claimed on the quest screen. Requests go through Ask, which waits and passes on
 * failures.
 */
using Dorvane.Client.Tests.Backend;
using Dorvane.Server.Tests;
using DV;

namespace Dorvane.Client.Tests.Quests;

[Collection(ScreenCollection.Name)]
public sealed class PlayingAloneTests(ScreenFixture screen)
{
    const int Evenings = 5, Holobars = 3301;

    [Fact]
    public async Task All_daily_and_weekly_quests_can_be_finished_alone()
    {
        // The server's clock starts on a Monday, and is controlled by the test.
        await using var server = await LocalServer.Start();
        screen.Play(player =>
        {
            player.SignIn();
            FightInTheStreet(player);
            Craft(player);
            FightInTheArena(player);
            player.GoHome();

            // The remaining evenings repeat the same actions with requests instead of clicks.
            for (var evening = 1; evening <= Evenings; evening++)
            {
                // The first evening uses the sign-in from above. The other four each add a day, so
                // the week runs from Monday to Friday and the weekly quests aren't cut by a new
                // week.
                if (evening > 1) BeginEvening(player, server.Time);
                PlayEvening(player, evening);
                Assert.All(Quests(player, Quest.Daily), quest => Assert.True(quest.is_completed, $"{quest.quest_name} on evening {evening}"));
            }

            player.Click("QUESTS");
            player.WaitForScene("Quest");
            // The rewards of all lists are so many that they have a page of their own.
            player.Ask("CLAIM ALL");
            player.Click("Collect");
            player.Ask("Chest");
            player.Click("Collect");
            // Quests of other types pass the condition at once, so only unclaimed daily and weekly
            // ones keep the test waiting.
            player.WaitFor(() => player.Game.Session.userQuests!.TrueForAll(static quest => quest.quest_type is not (Quest.Daily or Quest.Weekly) || quest.is_rewards_claimed));
            foreach (var type in (int[])[Quest.Daily, Quest.Weekly]) Assert.All(Quests(player, type), quest => Assert.True(quest.is_rewards_claimed, quest.quest_name));
            player.Wait(3);
            player.Picture("quests of a whole week");
        }, server: server.Address.ToString());
    }

    static List<Quest> Quests(GamePlayer player, int type)
    {
        // Asks the server on each call, so the assertions judge its current list and not what the
        // session still holds.
        Ask(player, player.Game.Backend.Quests.GetQuest());
        return player.Game.Session.userQuests!.FindAll(quest => quest.quest_type == type);
    }

    // The actions as a player does them

    static void FightInTheStreet(GamePlayer player)
    {
        player.ChooseStage();
        player.BeginFight();
        player.FightOn();
        player.GoHome();
    }

    static void Craft(GamePlayer player)
    {
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.Click("CRAFT");
        player.Click("Collect");
        player.GoHome();
    }

    static void FightInTheArena(GamePlayer player)
    {
        player.Click("ARENA");
        player.WaitForScene("Arena_V2");
        player.WaitFor(player.Game.Relay.isWSConnected);
        player.Click("QUICK MATCH");
        // There is no other player, so bots take the place.
        player.WaitForScene("Play");
        player.Fight.Battle.Victory();
        player.WaitForScene("PVPResult");
        player.WaitFor(player.Game.LastBattle!.Answered);
        player.Click("CONTINUE");
        player.WaitForScene("Arena_V2");
    }

    // The same actions as requests

    /// <summary>Fails the test if the server refuses the request.</summary>
    static T Ask<T>(GamePlayer player, Task<T> call)
    {
        // The cast selects the overload for a plain Task. Without it, the call would resolve to
        // this same method and never end.
        Ask(player, (Task)call);
        return call.Result;
    }

    static void Ask(GamePlayer player, Task call)
    {
        player.WaitFor(call);
        // Throws the exception of a failed call itself, not wrapped in an AggregateException.
        call.GetAwaiter().GetResult();
    }

    static void BeginEvening(GamePlayer player, SetClock time)
    {
        time.Pass(TimeSpan.FromDays(1));
        var token = Ask(player, new LocalAccount(player.Game.Settings, TokenProvider.Provider.ELIXIR).SignIn());
        Ask(player, player.Game.Backend.User.LogInWithToken(token));
    }

    static void PlayEvening(GamePlayer player, int evening)
    {
        var (session, backend) = (player.Game.Session, player.Game.Backend);
        (session.gameMode, session.selectedStage) = (1, "STG001_1");
        // Four victories, which make five on the first evening together with the one in the
        // street.
        for (var battle = 0; battle < 4; battle++) Fight(new StageResult { isPassed = true, progress = 100, score = 4000 });
        // On the first evening, the arena and the crafting have already been done by clicks.
        if (evening == 1) return;
        (session.gameMode, session.pvpType) = (2, PvpType.HUMAN_VS_AI);
        Fight(new StageResult { battleResult = 2 });
        var bars = Ask(player, backend.Shop.GetAllProduct()).products.Find(product => product.product_id == Holobars)!;
        Ask(player, backend.Shop.Purchase(bars, 1));
        Ask(player, backend.Shop.CraftItem(1, 1));

        void Fight(StageResult result)
        {
            Ask(player, backend.User.GameStart());
            Ask(player, backend.User.GameEnd(result));
        }
    }
}
