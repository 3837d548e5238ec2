/*
 * Brings the game into chosen states and takes pictures of its adventure screens, from the map and
 * the staging page to battle, result and ending. Nothing is asserted here; the waits and clicks
 * only have to get through to each picture. The usual path is to sign in, set up the account or
 * the session, open a scene or begin an encounter, wait for the scene and then take the pictures.
 * The setup has to come before the scene that shows it.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Guidance;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class PveGallery(ScreenFixture screen)
{
    [Fact]
    public void Defeat() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("DUNGEON");
        player.WaitForScene("Dungeon");
        new Encounter("STGDgn_HDM") { Name = "Midnight Howl", Area = "Midnight Howl", StartAtWave = 8 }.Fight(player.Game);
        player.WaitForScene("Play");
        var battle = player.Fight.Battle;
        player.WaitFor(() => battle.round > 0);
        // The condition acts as well as checks: while the panel is open it presses A on each call,
        // so the fight goes on until one of the player's fighters has lost HP.
        player.WaitFor(() =>
        {
            if (player.Fight.Panel.IsOpen) player.Press(Keys.A);
            return battle.player1.fighterList.Exists(static own => own.HP < own.maxHP);
        });
        // The loop runs over a copy, so that fighterList may change while its fighters die.
        foreach (var own in battle.player1.fighterList.ToList()) own.Die();
        player.WaitFor(() => player.Sees("DEFEAT"));
        player.Picture("defeat 1 battle", after: 1.2f);
        player.WaitForScene("Dungeon");
        player.Picture("defeat 2 line", after: 3);
    }, seed: 3);

    [Theory]
    [InlineData("STG001_1", 0, 120)]
    [InlineData("STG001_6", 3, 120)]
    [InlineData("STG002_8", 0, 5)]
    [InlineData("STG001_8_Hard", 2, 7)]
    public void Staging(string id, int stars, int energy) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // Energy and stars are written straight into the session and the settings, before the
        // encounter is chosen and the scene loads, so that the page finds them when it opens.
        game.Session.userStatus!.current_energy = energy;
        game.Settings.SetInt(game.Session.getUserId() + "_STAGE_RESULT_RATE" + id, stars);
        Encounter.Of(game.Session.stages!.Find(stage => stage.stageId == id)!).Choose(game);
        game.SceneChanger.LoadScene("StageDetails");
        player.WaitForScene("StageDetails");
        player.Picture("staging " + id, after: 1);
        // The cases with 120 energy end here. Only those with 5 and 7 go on to the picture of a
        // fighter.
        if (energy > 10) return;
        player.Click(game.Session.fighters![0].name);
        player.Picture("staging fighter", after: .5f);
    });

    [Theory]
    [InlineData(3, 120)]
    [InlineData(1, 20)]
    public void Result(int stars, int energy) => screen.Play(player =>
    {
        player.SignIn();
        player.Set($"energy = {energy}");
        var game = player.Game;
        player.Begin(Encounter.Of(game.Session.stages![0]));
        player.Spend("exp = exp + 40");
        player.Win(8430, stars);
        player.WaitForScene("PlayResult");
        // The page can be open before the battle has been answered, so both pictures wait for
        // that.
        player.WaitFor(game.LastBattle!.Answered);
        player.Picture($"result {stars} a", after: 1.2f);
        player.Picture($"result {stars} b", after: 3);
    });

    /// <summary>What was won comes out of its boxes and is put on, on the first evening and later.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 5)]
    [InlineData(6, 0)]
    public void Handout(int more, int won) => screen.Play(player =>
    {
        player.SignIn();
        // The mark and the stage fought below go together: with won = 5 the mark is 1005 and the
        // battle is at stages![5], the sixth entry.
        player.Set($"story_mark = {1000 + won}");
        // No fighter can be trained before.
        if (won > 0)
            player.TrainAll();
        // The lesson has brought a bat.
        player.Give((20025, 1), (Item.LootBox, 1 + more));
        var game = player.Game;
        // BestUse chooses both the fighter and the slot for the bat. It is saved as worn before
        // the battle, so that only the boxes are left to hand out afterwards.
        var (fighter, slot, bat, _) = GearSearch.BestUse(game, game.Session.fighters!, [20025])!;
        player.WaitFor(game.Backend.User.SaveEquipment(new(slot, fighter.fighter_id, bat.rid ?? 0)));
        // No fighter joins for this victory.
        player.WaitFor(game.Backend.Quests.GetQuest());
        // The loop runs over a copy, because claiming a reward may change userQuests.
        foreach (var quest in game.Session.userQuests!.Where(static quest => quest.IsFighterWaiting).ToList()) player.WaitFor(game.Backend.Quests.ClaimQuestRewards(quest.quest_id));
        player.Begin(Encounter.Of(game.Session.stages![won]));
        player.Win();
        player.WaitForScene("PlayResult");
        player.Picture($"handout {more} {won} 00", after: 2.5f);
        player.Click("Gear up");
        player.WaitFor(() => player.Sees("COLLECT"));
        player.Picture($"handout {more} {won} 01");
        player.Press(Keys.Space);
        // Takes eleven pictures at equal distances, named 02 to 12. The leading zero keeps them in
        // order when they are sorted by name.
        for (var time = 2; time <= 12; time++) player.Picture($"handout {more} {won} {time:00}", after: .4f);
    }, seed: 3);

    [Fact]
    public void Result_of_the_lesson() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Begin(new Encounter("STG000_0") { Name = "Training" });
        player.Win(2915, stars: 2);
        player.WaitForScene("PlayResult");
        // The numbers only name the pictures. The pause before each is .9, also between 3 and 5.
        foreach (var time in (float[])[1, 2, 3, 5]) player.Picture($"result lesson {time}", after: .9f);
        player.Picture("result lesson rewards", after: 4);
        player.Click("Gear up");
        player.WaitFor(() => player.Sees("COLLECT"));
        player.Picture("first box", after: .5f);
        // HandOut goes on until the offer to give the thing to another fighter appears, which is
        // the state the last picture needs.
        player.HandOut(until: () => player.Sees("GIVE IT TO "));
        player.Picture("result lesson worn", after: 1);
    });

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(6)]
    [InlineData(9)]
    [InlineData(23)]
    public void Map(int won) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // The progress is set in the session only, and before ADVENTURE is clicked, as the map is
        // drawn from it.
        game.Session.userStageIndex = won;
        // The stars vary so that the map shows all three ratings: stages 1, 2 and 3 get 2, 3 and 1
        // stars, then it repeats. With won = 0 nothing is written.
        for (var stage = 1; stage <= won; stage++) game.Settings.SetInt($"{game.Session.getUserId()}_STAGE_RESULT_RATESTG001_{stage}", 1 + stage % 3);
        // Beyond the ninth stage, the stage whose index equals won is chosen first, so that the
        // map has a place to open at.
        if (won > 9) StoryMap.Choose(game, game.Session.stages!.Find(stage => stage.stageIndex == won)!);
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        player.Wait(.5f);
        // An account without a victory gets an extra picture shortly after the scene opens, before
        // the usual one.
        if (won == 0) player.Picture("map arrival");
        player.Picture($"map {won}", after: 2);
        if (won == 9)
        {
            // The hard progress has to be there before the click on Mode, which shows it.
            game.Session.userStageIndexHard = 7;
            player.Click("Mode");
            player.Picture("map hard", after: 1);
        }
        if (won == 3)
        {
            // After three victories the next district is still closed, and this picture shows how
            // that looks.
            player.Click("Next district");
            player.Picture("map closed", after: 1.5f);
        }
        player.Click("CITY MAP");
        player.Picture($"map {won} city", after: 1.5f);
    });

    [Theory]
    [InlineData("STGHell_1")]
    [InlineData("STG_TNM")]
    [InlineData("STG_FSOR")]
    [InlineData("STGDgn_HDM")]
    public void Event(string stage) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set("story_mark = 1009");
        // Only this event needs a door opened first, and the call must be finished before the
        // encounter begins.
        if (stage == "STG_FSOR") player.WaitFor(game.Backend.User.OpenDoor("TOVREK", "TOVREKNIGHT"));
        player.Begin(new Encounter(stage) { Name = "The event", Area = "The event" });
        player.Picture("event " + stage, after: 1);
        player.Win(stars: 2);
        player.WaitForScene("PlayResult");
        // The scene is there before its buttons are, so the picture also waits for the offer to
        // fight again.
        player.WaitFor(() => player.Sees("AGAIN"));
        player.Picture("event result " + stage, after: 7);
    });

    /// <summary>The end of the story with a team of recruits, so that its founders stand behind it.</summary>
    [Fact]
    public void Ending() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 10001, story_mark_hard = 1009, energy = 500");
        var game = player.Game;
        player.WaitFor(game.Backend.Quests.GetQuest());
        // Claiming these quests brings the waiting fighters into the session. They have to be
        // there before the team is put together below.
        foreach (var quest in game.Session.userQuests!.Where(static quest => quest.IsFighterWaiting).ToList()) player.WaitFor(game.Backend.Quests.ClaimQuestRewards(quest.quest_id));
        var team = game.Backend.Teams.getCurrentTeam()!;
        // The team takes the last three fighters in the list and the founder at index 1, which
        // leaves the other founders outside it.
        team.fighters = [.. game.Session.fighters!.TakeLast(3), game.Session.fighters![1]];
        // No battle is fought here. The report is built by hand with a passed result and shown
        // directly, because the ending is entered from the result page.
        new BattleReport(Encounter.Of(game.Session.stages!.Find(static stage => stage.stageId == "STG010_1")!), game.Backend.Stages.GetBaseStage("STG010_1")!, new() { isPassed = true }, new(), 65).Show(game);
        player.WaitForScene("PlayResult");
        game.SceneChanger.LoadSceneReplacement("Ending");
        player.WaitForScene("Ending");
        player.Picture("ending way", after: 4);
        // Presses Space once in each pass until the closing words appear, so the number of pages
        // before them doesn't matter.
        while (!player.Sees("THE CITY IS YOURS"))
        {
            player.Wait(1);
            player.Press(Keys.Space);
        }
        for (var time = 1; time <= 8; time++) player.Picture($"ending {time}", after: 1);
    });

    /// <summary>The prize for the whole story, on its way into the team. Its skills are chosen there.</summary>
    [Fact]
    public void Legend() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set("story_mark = 10001, energy = 500");
        player.Give((10011, 1), (10013, 1), (20025, 1));
        player.TrainAll();
        player.WaitFor(game.Backend.Quests.GetQuest());
        game.SceneChanger.BackToLobby();
        player.Click("LEGENDARY FIGHTER JOINS YOU");
        player.WaitForScene("Gacha");
        player.Press(Keys.Escape);
        player.Picture("legend 1", after: 3);
        player.Click("TRAIN");
        player.WaitFor(() => player.Sees("WHICH SKILL GETS STRONGER?"));
        player.Picture("legend 1 chooses", after: .5f);
        player.Click("TRAIN THE SKILL");
        // The fighter has two skills to choose. The first is trained by a click, and Escape leaves
        // the second question.
        player.WaitFor(() => player.Sees("2 OF 2"));
        player.Press(Keys.Escape);
        player.WaitFor(() => player.Sees("GREAT!"));
        player.Picture("legend 2", after: 1);
        player.Click("GREAT!");
        player.Picture("legend 3", after: 1);
        player.Click("BRING IN");
        player.WaitForScene("TeamSetup");
        player.Picture("legend 4", after: 2);
        // The number of popups isn't fixed, so Enter is pressed until none is left. The pause
        // gives each one time to go before the next check.
        while (game.Screen.HasPopup)
        {
            player.Press(Keys.Enter);
            player.Wait(2);
        }
        player.Picture("legend 5", after: 1);
    });
}
