/*
 * Plays an evening in three sessions on one profile directory to show that progress outlives a
 * restart. The first session wins two stages and claims quests, the second wins another, checks
 * the ranking and changes the profile frame, and the third only looks. Each session that changes
 * something ends by storing Belongings as text, and the next one begins by comparing its own with
 * it.
 */
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Lobby;

[Collection(ScreenCollection.Name)]
public sealed class EveningTests(ScreenFixture screen)
{
    [Fact]
    public void Progress_survives_a_restart_of_the_game()
    {
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        var left = "";
        screen.Play(player =>
        {
            player.SignIn();
            player.ChooseStage();
            player.BeginFight();
            player.FightOn();
            player.Click("NEXT STAGE");
            player.BeginFight();
            player.FightOn();
            player.GoHome();
            player.Click("QUESTS");
            Claim(player, "Clock in");
            Claim(player, "Clean street");
            // Must be the last step of the session, since whatever changed afterwards would be
            // missing from the comparison.
            left = Belongings(player);
        }, profile);

        screen.Play(player =>
        {
            player.SignInAgain();
            Assert.Equal(left, Belongings(player));
            // The daily rewards must not open again by themselves after the restart.
            Assert.False(player.Sees("DAILY REWARDS"));
            player.ChooseStage("The Street 03");
            player.BeginFight();
            player.FightOn();
            player.GoHome();

            player.Click("QUESTS");
            Claim(player, "Warm-up");
            // Both quests of type 1 with the ids 1 and 4 have to be marked as claimed, which makes
            // two.
            Assert.Equal(2, player.Game.Session.userQuests!.Count(quest => quest is { quest_type: 1, is_rewards_claimed: true, quest_id: 1 or 4 }));
            player.GoHome();

            player.Click("RANKING");
            player.WaitForScene("LeaderBoardNew");
            player.Click("STORY");
            // The score of the first stage has brought a rank.
            player.WaitFor(() => player.Sees("The Landlord") && !player.Texts.Contains("-"));
            player.Picture("evening ranking");
            player.Press(Keys.Escape);
            player.WaitForScene("Lobby");

            player.Click("Profile");
            player.WaitForScene("Profile");
            // This frame is a reward of the third stage.
            player.Click("Neon Wire");
            player.WaitFor(() => player.Game.Session.userStatus!.equipped_frame_id == 3);
            player.Picture("evening profile");
            left = Belongings(player);
        }, profile);

        screen.Play(player =>
        {
            player.SignInAgain();
            Assert.Equal(left, Belongings(player));
        }, profile);
        Directory.Delete(profile, recursive: true);
    }

    /// <summary>
    /// Expects the quest page to be opened already and only waits for it to arrive.
    /// </summary>
    static void Claim(GamePlayer player, string quest)
    {
        player.WaitForScene("Quest");
        player.Ask("Claim " + quest);
    }

    /// <summary>
    /// Picks single values of the status instead of writing it whole, so only these have to
    /// survive. The quests are sorted by id, because their order in the session is not part of the
    /// promise.
    /// </summary>
    static string Belongings(GamePlayer player)
    {
        var session = player.Game.Session;
        var status = session.userStatus!;
        return GameJson.Write(new object?[]
        {
            session.wallet, session.items, session.userStageIndex, status.current_exp, status.current_energy, status.equipped_frame_id, status.daily_checkin_info,
            session.userQuests!.OrderBy(quest => quest.quest_id),
        });
    }
}
