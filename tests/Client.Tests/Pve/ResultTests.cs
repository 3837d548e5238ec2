/*
 * Checks what the page after a battle shows and where it leads: rewards, level, rank, music, gear,
 * stars and fighters who join. Most tests sign in, prepare the account with Set, Give, Forget or
 * Change, then call Begin and Win and wait for the PlayResult scene. The preparation must come
 * before Begin or Win, since the victory is worked out from it. The page fills up bit by bit, so
 * WaitFor comes before plain assertions. A few tests skip the battle and use ItemReward,
 * Unveiling, TeamDressing or BattleReport directly.
 */
using Dorvane.Art.Sound;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Pve;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using DV;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class ResultTests(ScreenFixture screen)
{
    [Fact]
    public void Many_rewards_do_not_cover_the_level() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set("story_mark = 1002");
        player.Begin(new Encounter("STGDgn_HDM") { Name = "The event", Area = "The event" });
        player.Win();
        player.WaitForScene("PlayResult");
        // The random reward can be the same item as one for the first victory.
        player.WaitFor(() => player.Widgets().OfType<ItemReward>().Count() is 7 or 8);
        // The frame grows with the rewards.
        player.WaitFor(() => player.Widgets().OfType<EarnedLevel>().Any());
        player.Look();
        // Places are compared only now that both the rewards and the level are there, as either
        // can still move the other. Single also fails if the level is shown twice.
        var level = player.Widgets().OfType<EarnedLevel>().Single().Place();
        // A reward may touch the upper edge of the level, but must not reach below it.
        Assert.All(player.Widgets().OfType<ItemReward>(), reward => Assert.True(reward.Place().Bottom <= level.Top));
        player.Picture("result many rewards", after: 4);
    });

    [Fact]
    public void A_victory_has_music_of_its_own()
    {
        // The listener is made outside of Play, because it is handed over as the loudspeakers
        // before the player exists.
        var (ears, music) = (new Listener(), SoundLibrary.Song("Clear")!.Samples);
        screen.Play(player =>
        {
            player.SignIn();
            player.Begin(Encounter.Of(player.Game.Session.stages![0]));
            player.Win();
            player.WaitForScene("PlayResult");
            // The samples must match from first to last, so the song has to arrive as one piece
            // and unchanged. A similar song or a part of this one doesn't count.
            player.WaitFor(() => ears.Heard.Exists(heard => heard.AsSpan().SequenceEqual(music)));
        }, loudspeakers: ears);
    }

    [Fact]
    public void A_battle_is_paid_even_if_the_next_one_begins_at_once() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Begin(Encounter.Of(game.Session.stages![0]));
        player.Win();
        // Registers a battle directly after the victory, without waiting for the result page or
        // for the answer to the first one.
        player.WaitFor(game.Battle!.Register(game));
        // LastBattle must still be the battle that was won, although another one has been
        // registered since. It has to end with rewards and without a refusal.
        player.WaitFor(game.LastBattle!.Answered);
        Assert.Null(game.LastBattle.Refusal);
        Assert.NotNull(game.LastBattle.Rewards);
    });

    [Fact]
    public void The_result_leads_to_the_gym_for_the_next_level() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // The player starts without items, so whatever is worn later must come from this victory.
        player.Forget("item");
        player.Begin(Encounter.Of(game.Session.stages![0]));
        player.Win(stars: 2);
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Widgets().OfType<Button>().Any(static button => button is { Id: "Gear up", Tag: ButtonRole.Primary }));
        // The keys take the next step once all rewards are there.
        player.Wait(8);
        player.WaitFor(game.LastBattle!.Answered);
        // The inventory is loaded before the boxes are taken out of the session. In the other
        // order, loading could bring them back.
        player.WaitFor(game.Backend.User.UpdateInventory());
        // A won box could hold something better than what the victory brings in any case.
        game.Session.items!.RemoveAll(static item => item.IsBox);
        player.Press(Keys.Enter);
        // The first victory brings something to wear. Its wearer notices it in every blow.
        player.WaitFor(() => player.Sees("Hits 90% › 100%") && game.Session.items!.Exists(static item => item is { item_name: "Swift Purple Stone", itemSelectedByFighterID: > 0 }));
        player.Picture("result dressed", after: 1.5f);
        // The other useful rewards stay visible, and say what they are good for.
        Assert.Contains(player.Widgets(), static widget => widget.Tooltip == "QEL: Buys market goods, new fighters and better equipment. Every victory brings some.");
        // The large button leads on, and the training has a small one.
        player.HandOut(until: () => player.Sees("TRAIN\nANVIL") && player.Widgets().OfType<Button>().Any(static button => button is { Id: StoryMap.NextTitle, Tag: ButtonRole.Primary }));
        player.Picture("result way to the gym", after: 3);
        player.Click("TRAIN ANVIL");
        player.WaitForScene("Gym");
        // So far there is only the training itself.
        Assert.False(player.Sees("PAY A PART") || player.Sees("GOAL:"));
        player.Picture("result gym", after: 1);
        player.Click("MORE CRITICALS\nCritical 15% › 22%");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("WHICH SKILL GETS STRONGER?"));
        // GRIT can only be spent once, so it is enough for two of the four fighters.
        game.Session.wallet!.grit = 2.5 * LevelPrice.MissingFor(game.Session.fighters![0]);
        // Example: if one level costs 100, there are 250. The first fighter leaves 150 and the
        // second 50, which is too little for a third, so the count is 2.
        Assert.Equal(2, LevelPrice.CountPayable(game, game.Session.fighters));
        player.Press(Keys.Escape);
        // The name of the current scene is only compared once the change is over, as it could
        // still be the old one before.
        player.WaitFor(() => !game.Scenes.IsChanging);
        Assert.NotEqual("PlayResult", game.Scenes.CurrentName);
    });

    [Fact]
    public void The_way_on_looks_ready_at_once_and_quick_clicks_miss_nothing() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Forget("item");
        player.Begin(Encounter.Of(game.Session.stages![0]));
        player.Win();
        player.WaitForScene("PlayResult");
        player.WaitFor(() => WayOn() is not null);
        // The role is checked as soon as the button exists. Waiting for the role would let a
        // button pass that looks ready only later.
        Assert.Equal(ButtonRole.Primary, WayOn()!.Tag);
        player.Look();
        // The place is kept as coordinates, because the later clicks must hit the same spot
        // whatever lies there by then.
        var place = player.MiddleOf("Gear up");
        // This click was still meant for the battle.
        player.Click(place);
        player.Wait(.2f);
        // The early click must have no effect at all: nothing is being waited for, and no box has
        // been opened.
        Assert.False(game.Screen.IsWaiting || player.Sees("COLLECT"));
        player.Click("Gear up");
        player.WaitFor(() => player.Sees("COLLECT"));
        // Two quick clicks on the old place, while the box waits to be collected, must neither
        // skip the rewards nor leave the page.
        player.Click(place);
        player.Click(place);
        // The rewards are still visible.
        player.HandOut(until: () => player.Widgets().OfType<GearPlate>().Any(static plate => plate.Visible));
        Assert.NotEmpty(player.Widgets().OfType<ItemReward>());
        player.StaysIn("PlayResult");

        Button? WayOn() => player.Widgets().OfType<Button>().FirstOrDefault(static button => button.Id == "Gear up");
    });

    /// <summary>The bag has a better item for the same slot, but no fighter wears it.</summary>
    [Fact]
    public void What_a_box_brings_goes_into_an_empty_place_though_the_bag_has_something_better() => screen.Play(player =>
    {
        // Both are for the same slot, and ankle is the better one.
        const int ankle = 20007, knuckle = 20020;
        player.SignIn();
        player.Give((ankle, 1), (knuckle, 1));
        var (game, team) = (player.Game, player.Game.Backend.Teams.GetMembers());
        // An ordinary share of the bag passes knuckle over, since ankle beats it. This shows that
        // the result below comes from naming knuckle as news and not from its worth.
        Assert.DoesNotContain(GearShare.Among(game, team, packs: false).SelectMany(static share => share.Things), static thing => thing.Item.item_id == knuckle);
        // With knuckle named as news, the team gets exactly one thing, and it is knuckle.
        // Assert.Single would fail if ankle were handed out as well.
        Assert.Equal(knuckle, Assert.Single(new TeamDressing(game, team, [knuckle]).Shares.SelectMany(static share => share.Things)).Item.item_id);
    });

    /// <summary>In the first district, two things are put on with one click, and the rest waits in the bag.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void One_click_puts_on_what_was_won_and_what_lies_in_the_bag(int streets) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // There are no rubies for the next level, and no fighter joins.
        player.Set($"dv = 0, ruby = 0, story_mark = {1000 + streets}");
        // Level and experience are set together: 120 goes with level 3 here, as 240 goes with
        // level 4 in the test with the acrobat. The loop runs over a copy, as Change may touch the
        // list.
        foreach (var fighter in game.Session.fighters!.ToList()) player.Change(fighter, "level = 3, exp = 120, stats_upgrade_1 = 1, skill_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        player.WaitFor(game.Backend.Quests.GetQuest());
        foreach (var quest in game.Session.userQuests!.Where(static quest => quest.IsFighterWaiting).ToList()) player.WaitFor(game.Backend.Quests.ClaimQuestRewards(quest.quest_id));
        player.Begin(Encounter.Of(game.Session.stages![streets]));
        player.Win();
        player.WaitForScene("PlayResult");
        // Counted before the click, because fighters may already wear something. Only the
        // difference matters below.
        var worn = CountWorn();
        player.WaitFor(() => player.Sees("NEXT STAGE"));
        player.Look();
        // The place of the button is remembered before the click, since the page is arranged anew
        // once things are put on.
        var onward = player.MiddleOf("NEXT STAGE");
        player.Click("Gear up");
        // What was in the box stays until it is collected.
        player.WaitFor(() => player.Sees("COLLECT"));
        player.Picture($"result box after {streets}");
        // Nothing is clicked during this pause, so a box that closes by itself would be noticed.
        player.Wait(6);
        Assert.True(player.Sees("COLLECT"));
        player.HandOut(until: () => player.Widgets().OfType<GearPlate>().Any(static plate => plate.Visible));
        // The two things are one from the victory and one from the bag. The wait ends only at
        // exactly two, so a third thing would not go unnoticed.
        player.WaitFor(() => CountWorn() - worn == 2);
        // Only the case without earlier victories checks that something is left in the bag and
        // that the next step of growth offers it.
        if (streets == 0)
        {
            Assert.NotEmpty(GearShare.Among(game, game.Backend.Teams.GetMembers(), packs: true));
            // It is offered as the next step, but not on this page.
            Assert.IsType<GearStep>(GrowthStep.Of(game, game.Backend.Teams.GetMembers()));
        }
        player.Picture($"result dressed after {streets}", after: 2);
        // A late click in the same place doesn't pay for the same stage again.
        Assert.False(player.Widgets().Single(static button => button.Id == "RETRY").Place().Contains(onward));
        player.StaysIn("PlayResult");

        // A fighter whose equipment list is missing counts as wearing nothing.
        int CountWorn() => game.Session.fighters!.Sum(static fighter => fighter.equipments?.Count() ?? 0);
    });

    [Fact]
    public void The_player_can_give_the_best_new_thing_to_another_fighter() => screen.Play(player =>
    {
        const int bat = 20025;
        player.SignIn();
        player.Forget("item");
        player.Give((bat, 1));
        var game = player.Game;
        player.Begin(Encounter.Of(game.Session.stages![0]));
        player.Win();
        player.WaitForScene("PlayResult");
        player.WaitFor(game.LastBattle!.Answered);
        player.WaitFor(game.Backend.User.UpdateInventory());
        // A won box could hold something better.
        game.Session.items!.RemoveAll(static item => item.IsBox);
        // The bat has been in the bag since Give. Adding it to the rewards of the battle makes it
        // count as won, and this must happen before the click on Gear up, which hands the rewards
        // out.
        game.LastBattle!.Rewards!.items.Add(Unveiling.Thing(game, bat, 1));
        player.Click("Gear up");
        player.WaitFor(() => player.Sees("GIVE IT TO ROOK"));
        // The game itself gives the bat to Sable first. Only from there does the change to Rook
        // prove anything.
        Assert.Equal("Sable", Wearer());
        player.Picture("result who gets it", after: 1);
        player.Click("Give to Rook");
        // Waits for the end of the request as well as for the new wearer.
        player.WaitFor(() => !game.Screen.IsWaiting && Wearer() == "Rook");

        // Finds the first fighter who wears the bat, or null if there is none. The comparison with
        // true treats a missing equipment list as no.
        string? Wearer() => game.Session.fighters!.Find(static fighter => fighter.equipments?.Exists(static worn => worn.item_id == bat) == true)?.name;
    });

    /// <summary>
    /// The same stone is put on in two ways, once by the player in the offer of an opened box and
    /// once by a plain save. Only the first counts as the player's own choice, and only then must
    /// the better stone stay in the bag.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_victory_replaces_nothing_that_the_player_has_put_on(bool isOwnChoice) => screen.Play(player =>
    {
        const int eagleEye = 10024, better = 10029, slot = 1;
        player.SignIn();
        player.Give((eagleEye, 1));
        var game = player.Game;
        var (sable, stone) = (game.Session.fighters!.Find(static fighter => fighter.name == "Sable")!, game.Session.items!.Find(static item => item.item_id == eagleEye)!);
        // Going through the offer marks the stone as chosen by the player. SaveEquipment in the
        // other branch puts it into the same slot without that.
        if (isOwnChoice)
        {
            new Unveiling(game, "Box", "chest/closed", [Unveiling.Thing(game, eagleEye, 1)]) { Offer = things => WearOffer.Make(game, things) }.Open();
            player.Click("Wear");
            player.Click("Collect");
        }
        else player.WaitFor(game.Backend.User.SaveEquipment(new(slot, sable.fighter_id, stone.rid!.Value)));
        // Both ways must lead to the same start, or the comparison at the end would mean nothing.
        Assert.Equal(eagleEye, Worn());
        player.Give((better, 1));
        player.WaitFor(new TeamDressing(game, game.Backend.Teams.GetMembers(), news: [better]).PutOn());
        // With a choice of their own the fighter keeps 10024; otherwise 10029 takes its place.
        Assert.Equal(isOwnChoice ? eagleEye : better, Worn());

        // The fighter is looked up again by id, as sable was read before the equipment changed and
        // may be out of date.
        int? Worn() => game.Session.getFighterById(sable.fighter_id)!.equipments?.Find(static worn => worn.slot_id == slot)?.item_id;
    });

    [Fact]
    public void The_blow_that_has_cost_a_star_is_named() => screen.Play(player =>
    {
        player.SignIn();
        new Encounter("STG001_7") { Name = "The Street 07" }.Fight(player.Game);
        player.WaitForScene("Play");
        // HP can be changed only once the fight waits for a choice, because the fighters are in
        // place then.
        var battle = player.AwaitChoice().Battle;
        // Any blow takes the foremost two down, and the others still win.
        foreach (var fighter in battle.player1.fighterList.Take(2)) fighter.HP = 1;
        // The enemies are weak enough for the remaining fighters to win, so that the battle ends
        // as a victory in spite of the losses.
        foreach (var enemy in battle.player2.fighterList) enemy.HP = 30;
        player.EndBattle();
        player.WaitForScene("PlayResult");
        // Who strikes and who falls is left open. Only the end of the sentence is checked, which
        // the named blow must have.
        player.WaitFor(() => player.Texts.Any(static text => text.EndsWith("'s last HP.", StringComparison.Ordinal)));
        player.Picture("result cost of AUTO", after: 2);
    }, seed: 3);

    [Fact]
    public void That_blow_stays_named_when_a_fighter_joins_and_a_level_without_a_gift_names_the_next_one() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1002, exp = 1030");
        player.Begin(Encounter.Of(player.Game.Session.stages!.Find(static stage => stage.stageId == "STG001_3")!));
        // The battle is begun but not fought. Its result is written by hand, so that a last stand
        // and a stage that brings a fighter come together in one report.
        var (battle, result) = (player.Game.Battle!, new StageResult { isPassed = true, resultRate = 2, isFlawlessVictory = true, hasFighterLastStand = true, score = 900 });
        // Downfall is given without a full stop, and the page adds one: the text looked for below
        // ends in \"HP.\".
        new BattleReport(battle, battle.GetStage(player.Game)!, result, new(), 65) { Downfall = "Bottle took Rook's last HP" }.Show(player.Game);
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees("Level 11 brings "));
        // All three messages must be there at the same time. The one about the level was awaited,
        // and neither of the others may have been pushed out by it.
        Assert.True(player.Sees(" joins you!") && player.Sees("Bottle took Rook's last HP."));
    });

    [Fact]
    public void Equal_rewards_are_shown_as_one() => screen.Play(player =>
    {
        player.SignIn();
        // Item 147 comes twice, with 1 and 2, and item 152 stands between them. The amounts are
        // added to 3, and the sum stays at the first place, so the order is x3, x2.
        var rewards = new Reward { items = [new() { item_id = 147, amount = 1 }, new() { item_id = 152, amount = 2 }, new() { item_id = 147, amount = 2 }] };
        player.Game.Screen.Open(new VerticalStackPanel().With([.. ItemReward.Of(player.Game, rewards)]));
        // Only the part before the first space is compared, so words after the amount don't
        // matter.
        Assert.Equal(["x3", "x2"], player.Texts.Where(static text => text.StartsWith('x')).Select(static text => text.Split(' ')[0]));
    });

    [Fact]
    public void A_click_opens_all_boxes_of_a_reward() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((Item.LootBox, 5));
        player.Game.Screen.Open(new VerticalStackPanel().With([.. ItemReward.Of(player.Game, new Reward { items = [Unveiling.Thing(player.Game, Item.LootBox, 2)] })]));
        player.Click("Loot box");
        player.WaitFor(() => player.Sees("COLLECT"));
        // Five boxes are in the bag and the reward names two of them. One click opens just these
        // two, which leaves three.
        Assert.Equal(3, player.Game.Session.items!.Find(static item => item.item_id == Item.LootBox)!.amount);
    });

    [Theory]
    [InlineData(3)]
    [InlineData(2)]
    public void The_result_names_clever_turns(int stars) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Begin(Encounter.Of(game.Session.stages![0]));
        var faces = game.Session.fighters!.ConvertAll(FighterLooks.Of);
        // Each turn has a form for one and a form for several, in which {0} is the number. Count =
        // 3 gives \"3 blows stopped\", while the turns without a Count use the first form.
        CleverTurn[] turns = [new("1 blow stopped", "{0} blows stopped", faces[0]) { Count = 3 }, new("saved Anvil", "saved Anvil {0} times", faces[1]) { Saved = ReadyFighter.Of(game, game.Session.fighters![1]) }, new("1 forced miss", "{0} forced misses", faces[2])];
        player.Win(900, stars, turns);
        player.WaitForScene("PlayResult");
        // The page writes the turns in capitals, so the texts differ from those given above.
        player.WaitFor(() => player.Sees("3 BLOWS STOPPED") && player.Sees("SAVED ANVIL") && player.Sees("1 FORCED MISS"));
        // A rescue comes first.
        Assert.Contains("SAVED ANVIL", player.Texts.TakeWhile(static text => text != "3 BLOWS STOPPED"));
        player.Picture($"result clever {stars}", after: 2);
        player.Picture($"result clever and more {stars}", after: 3);
    });

    [Fact]
    public void New_stars_on_an_old_stage_are_counted_and_lead_to_the_next_missing_ones() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 10001, story_mark_hard = 1009");
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        foreach (var quest in player.Game.Session.userQuests!.Where(static quest => quest.IsFighterWaiting).ToList()) player.WaitFor(player.Game.Backend.Quests.ClaimQuestRewards(quest.quest_id));
        // All fighters have the highest level.
        player.TrainAll();
        player.Game.SceneChanger.BackToLobby();
        // The lobby may already be the current scene. Without waiting for the change to start, the
        // next line could be satisfied by the old one.
        player.WaitFor(() => player.Game.Scenes.IsChanging);
        player.WaitForScene("Lobby");
        // One star for each stage won.
        player.Begin(Encounter.Of(player.Game.Session.stages!.Find(static stage => stage.stageId == "STG001_9")!));
        // Winning with 3 stars where 1 was counted before makes the 2 new stars that are awaited
        // below.
        player.Win(900, 3);
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees("2 NEW STARS") && player.Sees(" more stars for an epic fighter"));
        player.Picture("result new stars", after: 4);
        // The large button leads to the same fight as in the lobby, once everything is put on.
        player.HandOut(until: () =>
        {
            // The condition is called again and again and clicks by itself. It does so only while
            // the button can be used and nothing is being waited for, so that no click goes
            // astray.
            if (player.Widgets().OfType<Button>().Any(static button => button is { Id: "Gear up", Enabled: true }) && !player.Game.Screen.IsWaiting) player.Click("Gear up");
            return player.Sees("NEXT CHALLENGE\nMidnight Howl") && player.Sees("WIN ALL STARS");
        });
        // If a box held something new, the first click only closes its explanation.
        player.WaitFor(() =>
        {
            // Clicks again if the first click was used up by an explanation, and stops once the
            // scene begins to change.
            if (!player.Game.Scenes.IsChanging && !player.Game.Screen.IsWaiting && player.Sees("WIN ALL STARS")) player.Click("WIN ALL STARS");
            return player.Game.Scenes.CurrentName == "StageDetails";
        });
    });

    [Theory]
    [InlineData(4300, "Rank 27 in this stage", "Your place among the best scores. 48 behind Lady Static. Each turn saved is worth 20.")]
    [InlineData(4900, "Rank 1 in this stage", "Your place among the best scores.")]
    public void The_result_shows_the_rank_and_the_next_rival(int score, string rank, string goal) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Begin(Encounter.Of(game.Session.stages![0]));
        player.Win(score);
        player.WaitForScene("PlayResult");
        // Rank and goal must belong to the same text. With 4300 points and 48 missing, the rival
        // has 4348. With 4900 points nobody is ahead, so the goal names no rival.
        player.WaitFor(() => player.Widgets().OfType<TextView>().Any(view => view.Text == rank && view.Tooltip == goal));
        player.Picture($"result ranking {score}", after: 4);
    });

    [Fact]
    public void A_fighter_who_joins_for_a_victory_walks_in_and_is_the_next_step() => screen.Play(player =>
    {
        player.SignIn();
        // The mark stands just before the third stage, whose victory brings a fighter, and the
        // experience is close enough to the next level for the same victory to reach it.
        player.Set("story_mark = 1002, exp = 55");
        var game = player.Game;
        // Counted before the battle, because the new fighter is in the session once the victory
        // has been answered.
        var fighters = game.Session.fighters!.Count;
        player.Begin(Encounter.Of(game.Session.stages!.Find(static stage => stage.stageId == "STG001_3")!));
        player.Win();
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees(" joins you!") && player.Sees("Superior AllRounder"));
        Assert.Equal(fighters + 1, game.Session.fighters!.Count);
        player.Picture("result friend", after: 2);
        // The victory has brought a level, too.
        player.WaitFor(() => player.Sees("LEVEL 2") && player.Sees("Your gift: ") && player.Sees("Toolbox"));
        player.Picture("result friend way on", after: 2);
        // The joined fighter and the new level must not hide the way to the next stage.
        Assert.True(player.Sees("NEXT STAGE\nThe Street 04"));
        // If the player goes elsewhere first, the map and the lobby lead to the new fighter.
        var meet = $"MEET {game.Session.fighters[^1].name.ToUpperInvariant()}";
        player.Click("BACK");
        player.WaitForScene("Lobby");
        player.WaitFor(() => player.Sees(meet));
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        player.Click(meet);
        // The new fighter is better than Rook even without training, and takes that place. The same key leads to the next fight.
        player.WaitForScene("Gacha");
        player.WaitFor(() => player.Sees("TO THE TEAM") && player.Sees("Your team gains "));
        player.Picture("friend who helps at once", after: 1);
        player.Click("TO THE TEAM");
        player.WaitForScene("TeamSetup");
        player.Picture("friend for the team", after: .5f);
        // Cutting four letters off \"MEET NAME\" leaves \" NAME\" with its space, so the question
        // becomes \"BRING IN NAME\".
        player.Ask($"BRING IN{meet[4..]}");
        player.Wait(1.5f);
        player.Press(Keys.Space);
        player.WaitForScene("StageDetails");
    });

    [Fact]
    public void An_epic_fighter_who_joins_has_an_entrance_with_a_training() => screen.Play(player =>
    {
        player.SignIn();
        // Without grit, dv or rubies, the training that is offered can't be paid from savings. It
        // has to come from what the victory brings.
        player.Set("story_mark = 1009, grit = 0, dv = 0, ruby = 0");
        player.Begin(new("STGHell_1") { Name = "Dirudi re Rodo" });
        player.Win();
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees(" joins you!") && player.Sees("for training"));
        player.Picture("result epic friend", after: 2);
        player.Click("MEET");
        player.WaitForScene("Gacha");
        player.WaitFor(() => player.Sees("TRAIN TO LEVEL"));
        player.Picture("epic friend", after: 2);
        // The player has met the fighter now.
        player.GoHome();
        Assert.False(player.Sees("MEET "));
    });

    [Fact]
    public void A_fighter_who_joins_for_a_victory_brings_the_price_of_the_teams_level() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, story_mark = 1002");
        // The recruit is on level 3 and takes Rook's place, so the team then has the levels 3, 3,
        // 4 and 4.
        var acrobat = player.Recruit($"class_id = {(int)Fighter.Class.Acrobat}, level = 3, exp = 120, generation_id = 3, token_id = 10014, rarity_id = 2").fighter_id;
        foreach (var (founder, level) in new[] { ("Jinx", 3), ("Sable", 4), ("Anvil", 4) })
            player.Change(session.fighters!.Find(fighter => fighter.name == founder)!, $"level = {level}, exp = {(level == 3 ? 120 : 240)}");
        var team = game.Backend.Teams.getCurrentTeam()!;
        // Each member is replaced by the session's fighter with the same id, only Rook by the
        // acrobat. The order of the places stays the same.
        team.fighters = [.. team.fighters.Select(member => session.getFighterById(member!.name == "Rook" ? acrobat : member.fighter_id))];
        player.WaitFor(game.Backend.Teams.UpdateTeam(team));
        // The means for training are taken away just before the battle, so whatever pays for level
        // 4 later must have come with the victory.
        player.Set("grit = 0, dv = 0, ruby = 0");
        player.Begin(Encounter.Of(session.stages!.Find(static stage => stage.stageId == "STG001_3")!));
        player.Win();
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees(" joins you!"));
        // What recruits can do follows from their number.
        player.Change(session.fighters![^1], "token_id = 10011");
        player.Click("MEET");
        player.WaitForScene("Gacha");
        player.WaitFor(() => player.Sees("TRAIN"));
        player.Picture("friend of a trained team", after: 1);
        // The gifts pay for the level of the other members.
        Assert.True(CatchUp.To(game, session.fighters[^1], 4)!.IsMet);
        player.Click("TRAIN");
        player.Click("TRAIN THE SKILL");
        player.Click("GO ON");
        player.WaitForScene("TeamSetup");
        // The trained fighter is offered in exchange for a member, which needs the team to be
        // full.
        player.WaitFor(() => player.Sees("IN PLACE OF "));
    });

    [Fact]
    public void A_box_that_is_opened_as_the_next_step_gets_its_tick_among_the_rewards() => screen.Play(player =>
    {
        player.SignIn();
        player.Forget("item");
        // Together with the forgotten items, this leaves the box from the victory as the only
        // useful next step.
        player.Set("story_mark = 1001, grit = 0, qel = 0");
        // There is nothing to wear, to train or to recruit.
        foreach (var founder in player.Game.Session.fighters!.ToList()) player.Change(founder, "level = 3, exp = 120");
        player.Begin(Encounter.Of(player.Game.Session.stages!.Find(static stage => stage.stageId == "STG001_2")!));
        player.Win();
        player.WaitForScene("PlayResult");
        // Texts.Contains compares whole texts, so a longer one that merely has the word in it
        // doesn't count.
        player.WaitFor(() => player.Texts.Contains("OPEN"));
        player.Click("Gear up");
        // The word goes away when the box among the rewards is marked as opened, so its absence is
        // the proof, and HandOut carries on until then.
        player.HandOut(until: () => !player.Texts.Contains("OPEN"));
    });
}
