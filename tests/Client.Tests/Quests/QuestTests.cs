using Dorvane.Client.Guidance;
using Dorvane.Client.Quests;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Quests;

[Collection(ScreenCollection.Name)]
public sealed class QuestTests(ScreenFixture screen)
{
    [Fact]
    public void Finished_quests_pay_once_and_open_the_chest() => screen.Play(player =>
    {
        player.SignIn();
        player.Finish(2, 3, 4);
        Open(player);
        var wallet = player.Game.Session.wallet!;
        var (qel, grit) = (wallet.qel, wallet.grit);
        player.Click("Chest");
        Assert.True(player.Sees("Your quest is not complete !!") && player.Sees("4/5"));

        // "Clock in" pays 50 QEL, "Warm-up" 60 and 20 Grit.
        player.Ask("Claim Clock in");
        player.Ask("Claim Warm-up");
        player.WaitFor(() => player.Sees("Claim Reward Succesfully!!!"));
        Assert.Equal((qel + 110, grit + 20), (player.Game.Session.wallet!.qel, player.Game.Session.wallet.grit));
        player.WaitFor(() => player.Sees((qel + 110).ToString()));
        Assert.Equal(2, player.Texts.Count(text => text == "Claimed"));
        Assert.DoesNotContain(player.Widgets(), widget => widget.Id == "Claim Clock in");

        player.GoHome();
        // The fifth quest is completed elsewhere.
        player.Finish(5);
        Open(player);
        player.Ask("Chest");
        // An early Escape doesn't hide what was in the chest.
        player.Press(Keys.Escape);
        player.Click("Collect");
        Assert.Equal(grit + 120, player.Game.Session.wallet!.grit);
        player.WaitFor(() => player.Sees("CLAIMED"));
        // The chest counts, too.
        Assert.True(player.Sees("6/6") && player.Sees("any 5 are enough"));

        // Neither the client nor the server pays twice.
        player.Game.Session.userQuests!.Find(quest => quest.quest_id == 1)!.is_rewards_claimed = false;
        player.Click("WEEKLY");
        player.Click("DAILY");
        player.Click("Claim Clock in");
        player.WaitFor(() => player.Sees("You've already claimed this reward."));
        Assert.Equal(qel + 110, player.Game.Session.wallet.qel);
    });

    [Fact]
    public void One_click_claims_all_that_the_number_in_the_lobby_counts() => screen.Play(player =>
    {
        player.SignIn();
        player.Finish(2, 3, 4, 5);
        Open(player);
        player.Ask($"CLAIM {player.Game.Session.userQuests!.Count(static quest => quest.IsWaiting)} REWARDS");
        player.WaitFor(() => player.Sees("COLLECT"));
        Assert.Equal(0, player.Game.Session.userQuests!.Count(static quest => quest.IsWaiting));
    });

    [Fact]
    public void A_quest_leads_to_where_it_can_be_done_and_starts_anew_at_midnight() => screen.Play(player =>
    {
        player.SignIn();
        player.Finish(4);
        Open(player);
        player.Click("Go Warm-up");
        player.WaitForScene("SelectStage");
        player.Press(Keys.Escape);
        player.WaitForScene("Quest");
        Assert.True(player.Sees("Clear 2 stages. - 2 / 2"));
        var lost = player.Game.Session.userQuests!.Where(quest => quest.mission_type is not (Mission.SignIn or Mission.Chest) && !player.Game.Scenes.Has(QuestWay.SceneOf(quest)));
        Assert.Empty(lost.Select(quest => quest.quest_name));

        // After the time has run out, yesterday's progress doesn't count any more.
        player.Forget("quest");
        player.Game.Clock.Advance(24 * 60 * 60);
        // The clock on the board looks at the time whenever it is drawn.
        player.PointAt("DAILY");
        player.WaitFor(() => player.Sees("Clear 2 stages. - (0 / 2)"));
    });

    [Fact]
    public void Claimed_quests_keep_their_place_and_Enter_claims_the_rest() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1009");
        Open(player);
        // An accidental second click doesn't leave the screen.
        player.PointAt("STORY");
        var place = PlaceOf("Claim Clock in").Center;
        var tab = PlaceOf("STORY");
        player.Ask("Claim Clock in");
        player.Click(place);
        player.Wait(1);
        Assert.Equal("Quest", player.Game.Scenes.CurrentName);
        // The number on the first tab has gone, and the others are still where they were.
        Assert.Equal(tab, PlaceOf("STORY"));

        player.Click("STORY");
        player.Wait(1);
        var order = Rows(player);
        var dv = player.Game.Session.wallet!.dv;
        player.Ask("Claim First steps");
        Assert.Equal(order, Rows(player));
        // After claiming everything from another list, this one opens again, because a fighter waits in it.
        player.Click("DAILY");
        player.Press(Keys.Enter);
        player.WaitFor(() => !player.Game.Screen.IsWaiting && !player.Widgets().Any(static widget => widget.Id == "CLAIM ALL"));
        // Only quests that bring a new fighter are left, because each of them has an entrance of its own.
        Assert.All(player.Game.Session.userQuests!.Where(static quest => quest.quest_type == 4 && quest.IsWaiting), static quest => Assert.True(quest.IsFighterWaiting));
        Assert.True(player.Game.Session.wallet.dv > dv);
        // What can be done next has moved up.
        player.Wait(.1f);
        Assert.NotEqual(order, Rows(player));
        Assert.Equal(player.Game.Session.userQuests!.First(static quest => quest is { quest_type: 4, is_completed: false }).quest_name,
            player.Widgets().OfType<QuestListData>().Where(static row => !row.Quest.IsWaiting).MinBy(static row => row.Top)!.Quest.quest_name);

        Rectangle PlaceOf(string id) => player.Widgets().First(widget => widget.Id == id).Place();
    });

    [Fact]
    public void Claimed_rewards_stay_visible_until_the_player_goes_on() => screen.Play(player =>
    {
        const string notice = "Claim Reward Succesfully!!!";
        player.SignIn();
        Open(player);
        player.Ask("Claim Clock in");
        player.Wait(10);
        Assert.True(player.Sees(notice));
        player.Click("QEL");
        player.Click("Close");
        player.WaitFor(() => !player.Game.Screen.HasPopup);
        Assert.True(player.Sees(notice));
        player.Click("STORY");
        player.WaitFor(() => player.Sees("First steps"));
        Assert.False(player.Sees(notice));
    });

    [Fact]
    public void Claiming_a_fighter_shows_its_entrance() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1003");
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        Open(player);
        player.Click("STORY");
        player.Click("Random Fighters");
        player.WaitFor(() => player.Sees("A new fighter for your club."));
        player.Press(Keys.Escape);
        player.Click("Claim A friend on the block");
        player.WaitForScene("Gacha");
        Assert.Equal("AllRounder", player.Game.Session.fighters![^1].class_name);
        // The first Escape skips the entrance. The next one leads back to the list in which other rewards wait.
        player.Press(Keys.Escape);
        player.WaitFor(() => player.Sees("You have received"));
        player.Wait(2);
        player.Press(Keys.Escape);
        player.WaitForScene("Quest");
        Assert.Contains("First steps", Rows(player));
    });

    [Fact]
    public void A_fighter_who_joins_for_a_quest_is_met_from_the_lobby_and_the_reward_pays_the_first_training() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1003, grit = 1000");
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        player.Game.SceneChanger.BackToLobby();
        player.Click("SUPERIOR FIGHTER JOINS YOU");
        player.WaitForScene("Gacha");
        // A recruit's skills are random. These are the usual ones of a Duelist, of which several can be trained.
        player.Change(player.Game.Session.fighters![^1], $"class_id = {(int)Fighter.Class.Duelist}, generation_id = 0");
        player.Press(Keys.Escape);
        player.Click("TRAIN");
        player.WaitFor(() => player.Sees("WHICH SKILL GETS STRONGER?"));
        player.Picture("friend trains a skill", after: .5f);
        player.Click("TRAIN THE SKILL");
        player.WaitFor(() => player.Sees("GO ON"));
        player.Picture("friend shows a skill", after: 2);
        player.Click("GO ON");
        // While the new fighter still shows what it has learnt, no key leads away from the team.
        player.WaitFor(() => player.Sees("Level 4") && player.Widgets().Any(static widget => widget is Button { Id: "TO THE TEAM", Tag: ButtonRole.Primary }));
        var friend = player.Game.Session.fighters![^1];
        Assert.Equal((4, 0, 1000), (friend.level, friend.skill_point, player.Game.Session.wallet!.grit));
        // The gifts are spent, and the player's own GRIT isn't offered in their place.
        Assert.False(player.Sees("TRAIN TO LEVEL"));
        // The button depends on how useful the new fighter is to the team.
        SelectedFighter.ShowNewcomer(player.Game, friend);
        player.WaitForScene("Fighters");
        Assert.Single(player.Texts, "NEW");
        player.Press(Keys.Escape);
        player.WaitForScene("Lobby");
    });

    static List<string> Rows(GamePlayer player) => [.. player.Widgets().OfType<QuestListData>().OrderBy(static row => row.Top).Select(static row => row.Quest.quest_name)];

    static void Open(GamePlayer player)
    {
        player.Click("QUESTS");
        player.WaitForScene("Quest");
    }
}
