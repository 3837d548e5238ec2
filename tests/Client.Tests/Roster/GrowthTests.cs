/*
 * Checks how fighters grow: levels, cores, skills, stones and artifacts, what each costs, and
 * which step the client suggests next. Most tests sign in, bring the account into a known state
 * with Set, Change, Recruit or Finish, click through the gym and the fighter pages, and compare
 * the texts on the screen with the session. Others skip the screens and ask the suggesting classes
 * directly, such as LevelPrice, Outfit, GearSearch, GrowthStep and PaySource. Prices have to be
 * learnt and quests fetched before these are asked. Fighters are often read anew from the session,
 * so that a check sees the state after the last change.
 */
using System.Text.RegularExpressions;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Tables;
using DV;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Roster;

[Collection(ScreenCollection.Name)]
public sealed class GrowthTests(ScreenFixture screen)
{
    [Fact]
    public void Who_can_be_trained_is_counted_with_money_that_is_spent_only_once() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("dv = 1000, ruby = 1000");
        var (game, fighters) = (player.Game, player.Game.Session.fighters!);
        // The prices have to be known before anything is counted. DV and RUBY are plentiful, so
        // only GRIT decides how many levels can be paid.
        player.WaitFor(LevelPrice.Learn(game));
        for (var payable = 0; payable <= fighters.Count; payable++)
        {
            // Gives the player exactly the sum of the smallest prices. If each of four fighters
            // lacked 40 GRIT, the sums would be 0, 40, 80, 120 and 160, for counts from 0 to 4. A
            // count that looked at each fighter alone would already find all four payable with 40.
            game.Session.wallet!.grit = fighters.Select(LevelPrice.MissingFor).Order().Take(payable).Sum();
            Assert.Equal(payable, LevelPrice.CountPayable(game, fighters));
        }
    });

    /// <summary>
    /// Follows one player from the first fight to the next battle, so each part builds on the one
    /// before: the stone, two levels, the skill set, and at last the fighter in battle who has to
    /// show all of it.
    /// </summary>
    [Fact]
    public void One_evening_brings_levels_a_trained_skill_and_a_skill_set_and_the_next_battle_shows_them() => screen.Play(player =>
    {
        player.SignIn();
        player.ChooseStage();
        for (var stage = 1; stage <= 3; stage++)
        {
            player.BeginFight();
            player.FightOn();
            if (stage < 3) player.Click("NEXT STAGE");
        }
        // A fighter joins after the third stage, and is shown before the first stone.
        player.WaitFor(() => player.Sees(" joins you!"));
        // The search may only use stone 10007 and tells who wears it best and in which slot. It is
        // saved on the server like a click would do, and the session has to know of it afterwards.
        var (wearer, slot, stone, _) = GearSearch.BestUse(player.Game, player.Game.Backend.Teams.GetMembers(), [10007])!;
        player.WaitFor(player.Game.Backend.User.SaveEquipment(new Equipment(slot, wearer.fighter_id, stone.rid ?? 0)));
        Assert.Equal(10007, player.Game.Session.getFighterById(wearer.fighter_id)!.equipments![0].item_id);
        player.GoHome();

        player.Click("GYM");
        // Reads the first fighter anew at each call, so the checks below see the level after the
        // last answer and not an object kept from before.
        Fighter Rook() => player.Game.Session.fighters![0];
        // Both values are taken before the first level. Later checks count from them, so they
        // don't depend on what the three victories paid.
        var (attack, grit) = (Rook().GetBaseStatByType(Fighter.ExtraStatsType.EXTRA_ATTACK), player.Game.Session.wallet!.grit);
        player.WaitForScene("Gym");
        // Who is selected first depends on who may leave the team, which takes a while to find out.
        player.Click($"Fighter {Rook().fighter_id}");
        // Each level is taken for itself, and tells what it leads to.
        player.WaitFor(() => player.Sees("LEVEL 2 FOR 40 GRIT") && player.Sees("HP, Speed, Attack +3") && player.Sees("Then level 3"));
        // A core that would make Rook weaker in this team is only in the core tree.
        Assert.False(player.Sees("STANDS FIRM"));
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("Lv 2/6") && player.Sees("LEVEL 3 FOR 80 GRIT") && player.Sees("TRAIN: RAMPAGE"));
        Assert.True(player.Sees("DMG 12-19 › 15-24") && player.Sees("Apply x1 › x3"));
        // Level 2 costs the 40 GRIT that the button named, and the proposed core is number 1.
        Assert.Equal((grit - 40, 1), (player.Game.Session.wallet!.grit, Rook().GetCorePathUpgradedAtLevel(2)));
        // A part can be paid as well.
        player.Wait(3);
        player.Click("PAY A PART");
        player.Click("More");
        player.WaitFor(() => player.Sees("+1 EXP"));
        // Escape leaves the part unpaid. The sum below proves it: 40 for level 2 and 80 for level
        // 3 make exactly 120, with nothing spent in between.
        player.Press(Keys.Escape);
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("RAMPAGE  LV. 2") && player.Sees("DMG 12-19 › 15-24") && player.Sees(" falls after "));
        Assert.Equal((grit - 120, 3, 0), (player.Game.Session.wallet!.grit, Rook().level, Rook().skill_point));
        // A quick second click neither pays for anything nor leaves the screen.
        player.Click(player.Game.Input.Position);
        player.Wait(1);
        // Escape and a click on the way back leave the gym, but a stray click in the place of the
        // last one must not.
        player.StaysIn("Gym");
        player.Click("Back");
        player.WaitForScene("Lobby");

        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {Rook().fighter_id}");
        player.WaitForScene("FighterInfo");
        // Each suggested step tells what it brings, and leads to the right screen.
        player.WaitFor(() => player.Sees("TRAIN ROOK") && player.Sees("Brings the ") && player.Sees("Boxing Glove"));
        player.Click("GEAR FOR ROOK");
        player.Click("EQUIP");
        player.WaitFor(() => Rook().equipments!.Count == 1);
        player.Click("STATUS");
        player.Click("SKILL SET");
        player.Click("Custom Skill");
        // Puts a skill into the first turn. The battle below checks this choice by its effect:
        // with AUTO, the first skill that the fighter uses has to be Scatter.
        player.Click("First turn 2");
        player.Click("APPLY");
        player.WaitFor(() => !player.Game.Screen.HasPopup);

        player.GoHome();
        player.ChooseStage();
        var hero = player.BeginFight().Battle.player1.fighterList.Find(one => one.ID == $"{Rook().fighter_id}")!;
        // The three numbers are what the gym sold: level 3, three more attack from the core of
        // level 2, and Rampage trained to level 2. The fighter in battle has a text as its ID, so
        // the number is turned into one to find it.
        Assert.Equal((3, attack + 3, 2), (hero.level, hero.Power, hero.skillList.Find(skill => skill.name == "Rampage")!.level));
        player.Click("AUTO");
        player.WaitFor(() => hero.previousUsedSkill is not null);
        Assert.Equal("Scatter", hero.previousUsedSkill!.name);
    });

    [Fact]
    public void Level_four_brings_a_stone_and_the_core_of_a_level_can_be_chosen() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1003, grit = 400, dv = 8, ruby = 40");
        Fighter Sable() => player.Game.Session.fighters![2];
        player.Change(Sable(), "level = 3, exp = 120, stats_upgrade_1 = 1, skill_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        // Asks for the gift before the level is bought, so that the stone which the fighter wears
        // at the end can be compared with the promise. GiftOf fails on a fighter for whom there is
        // no gift.
        var (socket, promised) = GiftOf(Sable());
        // A fighter who wears that stone already gets another one, for the empty socket.
        var dressed = Sable().Copy();
        dressed.SetEquipment(socket, promised);
        var (other, stone) = GiftOf(dressed);
        // With the promised stone already worn, both the socket and the stone have to be others.
        // The trial is done on a copy, as the fighter herself has to enter the gym with empty
        // sockets.
        Assert.True(socket != other && promised.item_id != stone.item_id);
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click($"Fighter {Sable().fighter_id}");
        player.WaitFor(() => player.Sees("LEVEL 4 FOR") && player.Sees("BRINGS A GIFT"));
        player.Picture("gym level with a gift", after: 1);
        player.Click("LEVEL UP");
        // A price of more than GRIT has to be confirmed, and not with Space. After a no, the question comes again.
        player.KeepPressing(Keys.Space, until: () => player.Sees("SPACE spends only energy and GRIT"));
        player.Click("NO");
        // Neither Space nor the NO may have paid anything: the level is still 3 and all 8 DV are
        // there.
        Assert.Equal((3, 8), (Sable().level, player.Game.Session.wallet!.dv));
        player.Click("LEVEL UP");
        player.Click("Confirm");
        player.WaitFor(() => Sable().level == 4 && player.Texts.Contains("LEVEL 4"));
        player.Picture("gym gift worn", after: 2);
        // Single also fails if the fighter wears no stone or more than one.
        Assert.Equal(promised.item_id, Sable().equipments!.Single().item_id);

        player.Set("grit = 1000");
        var fighter = player.Game.Session.fighters!.First(static one => one.element == "ELECTRIC");
        // The first fighter is at level 4 by now, so the search for level 1 passes over her. It
        // also leaves out the electric one, who needs a mate to switch to.
        var mate = player.Game.Session.fighters!.First(one => one.level == 1 && one != fighter);
        player.Click($"Fighter {fighter.fighter_id}");
        player.Click("Core 2 3");
        // Another fighter gets what suits them best, not what was chosen here.
        player.Click($"Fighter {mate.fighter_id}");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Game.Session.getFighterById(mate.fighter_id)!.level == 2);
        // Core 3 was chosen while the other fighter was selected. If the choice went along with
        // the switch, the mate would have been trained with it.
        Assert.NotEqual(3, player.Game.Session.getFighterById(mate.fighter_id)!.GetCorePathUpgradedAtLevel(2));
        player.Click($"Fighter {fighter.fighter_id}");
        // The core is clicked once more, so the rest doesn't depend on whether the first choice
        // outlived the visit to the mate.
        player.Click("Core 2 3");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Game.Session.getFighterById(fighter.fighter_id)!.level == 2);
        Assert.Equal(3, player.Game.Session.getFighterById(fighter.fighter_id)!.GetCorePathUpgradedAtLevel(2));

        (int Socket, Item Stone) GiftOf(Fighter fighter) => LevelGift.Of(fighter, LevelGift.Level, player.Game.Content)!.Value;
    });

    /// <summary>
    /// The second click of a double click on GYM can land on LEVEL UP as soon as the gym opens.
    /// Such an early click must not spend, while the same button has to work a moment later.
    /// </summary>
    [Fact]
    public void A_double_click_into_the_gym_spends_nothing_and_a_trained_fighter_becomes_a_favourite() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1003, grit = 400");
        var session = player.Game.Session;
        player.Change(session.fighters![2], "level = 2, exp = 40, stats_upgrade_1 = 1");
        player.Click("GYM");
        player.WaitForScene("Gym");
        // Clicks on a point of the screen right after the scene has opened, like a hand that
        // hasn't moved.
        player.Click(player.MiddleOf("LEVEL UP"));
        player.Wait(1.5f);
        // The wait before this leaves time for a payment to show up, so an unchanged 400 means
        // that none was made.
        Assert.Equal(400, session.wallet!.grit);
        player.Click("LEVEL UP");
        player.WaitFor(() => session.wallet!.grit < 400);
        player.WaitFor(() => Favourites.Has(player.Game, SelectedFighter.Of(player.Game)!));
    });

    /// <summary>
    /// Counterpart to the test in which the gift is worn at once: here both sockets are taken, so
    /// the gym has to say before and after the payment that the stone goes into the bag.
    /// </summary>
    [Fact]
    public void The_stone_of_level_four_replaces_no_worn_stone() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1003, grit = 400, dv = 8, ruby = 40");
        Fighter Rook() => player.Game.Session.fighters![0];
        player.Change(Rook(), "level = 3, exp = 120, stats_upgrade_1 = 1, skill_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        player.Give((10035, 1), (10007, 1));
        // Fills socket 0 and socket 1 with one stone each. The server wants the rid of the owned
        // piece, so that is looked up in the bag by the item's number.
        foreach (var (slot, id) in ((int, int)[])[(0, 10035), (1, 10007)])
            player.WaitFor(player.Game.Backend.User.SaveEquipment(new(slot, Rook().fighter_id, player.Game.Session.items!.Find(item => item.item_id == id)!.rid!.Value)));
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click($"Fighter {Rook().fighter_id}");
        player.WaitFor(() => player.Sees("BRINGS A GIFT") && player.Sees("Goes into your bag"));
        player.Picture("gym gift for the bag", after: 1);
        player.Click("LEVEL UP");
        player.Click("Confirm");
        player.WaitFor(() => Rook().level == 4 && player.Texts.Contains("LEVEL 4") && player.Sees("Goes into your bag"));
        player.Picture("gym gift in the bag", after: 2);
        // Sorted by socket, so the order in which the session lists the stones doesn't matter.
        // Both old stones still have to be in their places.
        Assert.Equal([10035, 10007], Rook().equipments!.OrderBy(static worn => worn.slot_id).Select(static worn => worn.item_id));
    });

    /// <summary>
    /// Two screens name a skill to train next, and they have to agree. The name is therefore read
    /// from the fighter's page instead of being written down here.
    /// </summary>
    [Fact]
    public void The_gym_proposes_the_skill_that_the_page_of_the_fighter_names_and_stays_with_it() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("grit = 1000, dv = 1000, ruby = 1000, story_mark = 1005");
        Fighter Rook() => player.Game.Session.fighters![0];
        player.Change(Rook(), "level = 4, exp = 300, stats_upgrade_1 = 1, stats_upgrade_2 = 1, skill_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        SelectedFighter.Save(player.Game, Rook());
        player.Game.SceneChanger.LoadScene("FighterInfo");
        player.WaitForScene("FighterInfo");
        // Goes through the fighter's skills and keeps the one whose name stands before "gets
        // stronger" on the page. Single makes the test fail if the page names none of them or more
        // than one.
        var named = Rook().skills!.Select(skill => ReadyFighter.Of(player.Game, Rook()).skillList.Find(one => one.ID == skill.skill_code)!.name).Single(name => player.Sees($"{name} gets stronger"));
        player.Click("GYM");
        player.WaitForScene("Gym");
        // The eight seconds give the gym time to change its mind. The proposal has to be the same
        // after them.
        player.Wait(8);
        Assert.True(player.Sees($"TRAIN: {named.ToUpperInvariant()}"));
        player.Picture("gym proposed skill");
    });

    /// <summary>
    /// Shows a fighter whose next level brings a skill point that has no use. The gym has to say so
    /// while the player can still keep the money, and must not force the point on a skill.
    /// </summary>
    [Fact]
    public void A_level_that_can_train_no_skill_says_so_before_it_is_paid() => screen.Play(player =>
    {
        player.SignIn();
        player.Spend("grit = 1000, dv = 1000, ruby = 1000, story_mark = 1005");
        // Of this recruit's skills, training only helps the first.
        player.Change(player.Game.Session.fighters![0], $"""
            class_id = {(int)Fighter.Class.Destroyer}, token_id = 10005, rarity_id = 2, generation_id = 3, body_part_top_id = 1034, body_part_body_id = 2096,
            level = 4, exp = 600, skill_upgrade_1 = 1, stats_upgrade_1 = 1, stats_upgrade_2 = 1, skillpoint_upgrade_1 = 1
            """);
        Fighter Destroyer() => player.Game.Session.fighters![0];
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click($"Fighter {Destroyer().fighter_id}");
        player.WaitFor(() => player.Sees("LEVEL 5 LEADS ON") && player.Sees(LevelGains.NothingToTrain));
        player.Click("LEVEL UP");
        player.Click("Confirm");
        player.WaitFor(() => player.Sees("LEVEL 6 UNLOCKS THE ULTIMATE"));
        player.Wait(3);
        player.Click("LEVEL UP");
        player.Click("Confirm");
        player.WaitFor(() => Destroyer().level == 6);
        // The point from level 5 is still there after level 6, because no skill could make use of
        // it.
        Assert.Equal(1, Destroyer().skill_point);
        player.Click("GREAT!");
        player.WaitFor(() => player.Sees("New ultimate"));
    });

    /// <summary>
    /// Saving for a dear level must not be undone by a cheaper one that happens to be payable. The
    /// gym therefore opens with the fighter of rarity 5, though the money isn't enough for him yet.
    /// </summary>
    [Fact]
    public void The_gym_opens_with_the_fighter_for_whom_the_player_saves_money() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("story_mark = 1010, grit = 200, dv = 100, ruby = 900");
        // With the first fighters fully trained, only the two recruits below are left to compete
        // for the place.
        player.TrainAll();
        const string trained = "skill_upgrade_1 = 1, stats_upgrade_1 = 1, stats_upgrade_2 = 1, skillpoint_upgrade_1 = 1, generation_id = 3, body_part_top_id = 1034, body_part_body_id = 2096";
        // With these elements, one more level doesn't bring the cheaper one into the team.
        var saved = player.Recruit($"name = 'Ratchet', token_id = 10011, class_id = {(int)Fighter.Class.Brawler}, rarity_id = 5, level = 5, exp = 420, skill_upgrade_2 = 2, skillpoint_upgrade_2 = 1, {trained}");
        var cheaper = player.Recruit($"name = 'Knox', token_id = 10013, class_id = {(int)Fighter.Class.Acrobat}, rarity_id = 4, level = 4, exp = 240, {trained}");
        player.WaitFor(LevelPrice.Learn(game));
        // Makes sure that the case is the intended one: the level of Knox can be paid now, the
        // level of Ratchet can't. If both or neither could be paid, the check of the gym would
        // prove little.
        Assert.True(LevelPrice.IsMet(game, cheaper) && !LevelPrice.IsMet(game, saved));
        game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.WaitFor(() => player.Sees("Ratchet  ") && player.Sees("LEVEL 6 FOR"));
        Assert.False(player.Sees("NEXT: Knox"));
        // The player can still choose another fighter, look at the next fight and come back.
        player.Click($"Fighter {cheaper.fighter_id}");
        player.Click(StoryMap.NextTitle);
        player.WaitForScene("StageDetails");
        player.Press(Keys.Escape);
        player.WaitForScene("Gym");
        // The gym was left through the stage and entered again with Escape. It has to come back
        // with the fighter whom the player chose, not with its own proposal.
        Assert.True(player.Sees("Knox  "));
    });

    /// <summary>
    /// Follows a newcomer from the first proposal to the decision. The gym puts him first while
    /// nothing has been decided, and stops urging once the player has tried him and taken the old
    /// team back.
    /// </summary>
    [Fact]
    public void The_gym_opens_with_a_new_fighter_until_the_player_has_decided_about_it() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set("story_mark = 1010, grit = 200");
        player.TrainAll();
        game.Advice.Rest();
        // Before the recruit comes, there is nobody left to train. Whatever is found after this is
        // therefore due to the newcomer.
        Assert.Null(Trainees.FindNext(game));
        var comer = player.Recruit($"name = 'Ratchet', token_id = 10011, class_id = {(int)Fighter.Class.Brawler}, rarity_id = 4, level = 1");
        Assert.Equal("Ratchet", Trainees.FindNext(game)?.name);
        // The GRIT is enough for his first level, and he is the only one worth training, so the
        // count is 1.
        Assert.Equal(1, LevelPrice.CountPayable(game, Trainees.WorthTraining(game)));
        // After the last level, one click shows the team with the newcomer, and another brings the old one back.
        player.Change(comer, Gifts.Trained);
        SelectedFighter.Save(game, comer);
        game.Scenes.Load("Gym");
        player.WaitForScene("Gym");
        player.Wait(1);
        player.Picture("gym with a way into the team", after: .5f);
        player.Click("BRING IN");
        player.WaitForScene("TeamSetup");
        // The change of the team and the text arrive after the scene has opened, so both are
        // waited for.
        player.WaitFor(() => IsIn() && player.Sees("fights for you now"));
        Assert.True(player.Sees("NEXT STAGE"));
        player.Ask("OLD TEAM BACK");
        Assert.False(IsIn());
        // Taking the old team back counts as a decision, although the newcomer has left the team
        // again.
        Assert.False(game.Advice.IsUndecided(game.Session.getFighterById(comer.fighter_id)!));
        // The way in stays open, but no longer calls.
        game.Scenes.Load("Gym");
        player.WaitForScene("Gym");
        // The tag of a button holds its role. The button still has to exist, as Single fails
        // without it, but in its quiet form.
        Assert.Equal(ButtonRole.Quiet, player.Widgets().OfType<Button>().Single(static button => button.Id == "BRING IN").Tag);

        // Looks for the name, which is enough here because only the recruit is called Ratchet. The
        // team is asked for at each call, so the answer follows the changes above.
        bool IsIn() => game.Backend.Teams.GetMembers().Exists(static member => member.name == "Ratchet");
    });

    /// <summary>
    /// Separates two questions: whose training would make the team stronger, and whom the gym
    /// shows. The first has no answer here, but the gym still opens with somebody who has levels
    /// left.
    /// </summary>
    [Fact]
    public void Once_the_team_is_complete_the_gym_opens_for_somebody_on_the_bench() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set("story_mark = 1010, grit = 200");
        player.TrainAll();
        // The double of a member makes no team stronger.
        var member = game.Session.fighters![0];
        // Copies class, rarity, generation and parts from a member in one statement, so the
        // recruit differs only in name and level.
        player.Recruit($"""
            name = 'Ratchet', level = 1, (token_id, class_id, rarity_id, generation_id, body_part_top_id, body_part_body_id)
                = (SELECT token_id, class_id, rarity_id, generation_id, body_part_top_id, body_part_body_id FROM fighter WHERE fighter_id = {member.fighter_id})
            """);
        game.Advice.Rest();
        // An empty list here and a name in the next line belong together: nobody is worth training
        // for the team, yet the one on the bench is found.
        Assert.Empty(Trainees.WorthTraining(game));
        Assert.Equal("Ratchet", Trainees.FindNext(game)?.name);
    });

    [Fact]
    public void Before_the_first_street_a_call_for_a_level_leads_to_it() => screen.Play(player =>
    {
        player.SignIn();
        player.LoseBoxes();
        var session = player.Game.Session;
        // The first two fighters are lifted to level 3, which leaves the others at level 1 as the
        // ones to train. The range makes a list of its own, so a change of the session's list
        // can't disturb the loop.
        foreach (var fighter in session.fighters![..2]) player.Change(fighter, "level = 3, exp = 120, stats_upgrade_1 = 1, skill_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        player.Set("grit = 70");
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        // The button carries the name of whoever is proposed, in capitals. Asking the same class
        // for the name keeps the test right when another fighter is chosen.
        player.Click($"TRAIN {Trainees.Find(player.Game)!.name.ToUpperInvariant()}");
        player.WaitForScene("Gym");
        player.Click("LEVEL UP");
        // Only a fighter who started at level 1 can be at level 2 now, since the others were put
        // at level 3. So this shows that the call led to a fighter who needed it.
        player.WaitFor(() => session.fighters.Exists(static fighter => fighter.level == 2));
    });

    /// <summary>
    /// First the goal is seen, then reached, then seen to be gone on the next visit. The last part
    /// leaves the screens and asks TeamGoal directly about a team with a newcomer.
    /// </summary>
    [Fact]
    public void A_level_that_the_whole_team_has_reached_is_celebrated_once() => screen.Play(player =>
    {
        player.SignIn();
        // Before the second street is won, the gym has no goal.
        player.Set("story_mark = 1002, grit = 100");
        player.Click("GYM");
        player.WaitFor(() => player.Sees("GOAL: ALL 4 FIGHTERS AT LEVEL 3"));
        player.Wait(5);
        player.GoHome();
        // Lifts all four at once to the level that the goal names. ToList copies the list first,
        // because the session may replace its fighters during the changes.
        foreach (var fighter in player.Game.Session.fighters!.ToList()) player.Change(fighter, "level = 3, exp = 120, stats_upgrade_1 = 1, skill_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        // The gift belongs to a quest.
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        player.Click("GYM");
        player.WaitFor(() => player.Sees("GOAL REACHED!") && player.Sees("beats its untrained self"));
        player.Picture("goal reached", after: .5f);
        player.Click("TAKE YOUR GIFT");
        player.Ask("Wear");
        player.Picture("goal gift", after: 1);
        player.Click("STAY HERE");
        player.GoHome();
        player.Click("GYM");
        player.WaitFor(() => player.Sees("AT LEVEL 5") && player.Sees("GRIT to go"));
        player.Picture("gym with a goal", after: .5f);
        player.Wait(5);
        // The five seconds before this give the celebration time to start. It must not come a
        // second time for the same level.
        Assert.False(player.Sees("GOAL REACHED!"));
        // On another computer, a new fighter in a trained team doesn't bring back an old goal.
        var (game, newcomer) = (player.Game, Fighter.Create(Fighter.Class.Acrobat, 9_000, 1));
        // From here on, levels are set on the objects of the client alone, so nothing is bought or
        // saved.
        foreach (var fighter in game.Session.fighters!) fighter.level = Fighter.HighestLevel;
        var team = game.Backend.Teams.getCurrentTeam()!;
        // The newcomer takes the first place and the other members keep theirs, so the team is
        // made up of trained fighters and one at level 1.
        team.fighters = [newcomer, .. team.fighters.Skip(1)];
        // A zero stands for a computer that remembers no goal reached, though the account has long
        // passed it.
        game.Settings.SetInt(SavedKeys.TeamGoal(game.Session), 0);
        Assert.Equal(0, TeamGoal.TakeReached(game));
        newcomer.level = 3;
        // Now each member has at least level 3, which would be the old goal. It still must not be
        // reported, as the rest of the team is far beyond it.
        Assert.Equal(0, TeamGoal.TakeReached(game));
    });

    [Fact]
    public void The_gift_for_a_new_level_is_unpacked_in_the_lobby() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1001, exp = 60");
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        player.Game.SceneChanger.BackToLobby();
        // The client is in the lobby already, so waiting for the scene at once could end before
        // the change has begun. The start of the change is waited for first, and then its end.
        player.WaitFor(() => player.Game.Scenes.IsChanging);
        player.WaitForScene("Lobby");
        player.Click("TAKE YOUR GIFT");
        player.Ask("Wear");
        player.Click("CONTINUE");
        player.StaysIn("Lobby");
        // Which fighter gets the gift is left open; somebody has to wear item 20012. A fighter may
        // have no list of equipment, which gives null and counts as no here.
        Assert.Contains(player.Game.Session.fighters!, static fighter => fighter.equipments?.Exists(static worn => worn.item_id == 20012) == true);
        player.WaitFor(() => !player.Sees("TAKE YOUR GIFT"));
    });

    /// <summary>
    /// FighterForecast applies a step to see its result without taking it. The test compares what
    /// it says about cores, stones and skills, and checks that the real fighter stays as he is.
    /// </summary>
    [Fact]
    public void A_step_says_before_it_is_taken_what_it_does_in_the_next_battle() => screen.Play(player =>
    {
        player.SignIn();
        var (game, fighters) = (player.Game, player.Game.Session.fighters!);
        // Two fighters of the team have the element earth, whose bonus only goes to fighters who have none of that stat themselves.
        var core = new FighterForecast(game, fighters[0], next => next.UpdateUpgradeCoreSlot(2, 2));
        Assert.Equal("25% › 12%", TextMarkup.Strip(core.Describe(Fighter.ExtraStatsType.EXTRA_RESSTUN)));
        Assert.Contains("Great Mountain", core.Warning);
        Assert.True(core.IsWorse);
        // The forecast has tried a core of level 2, but the fighter himself still has none and is
        // at level 1.
        Assert.Equal((0, 1), (fighters[0].stats_upgrade_1, fighters[0].level));

        // Damage is a whole number: six points of attack change nothing here, but ten do.
        Assert.Contains("at 67 attack", Wear(10033).TellBlows());
        // This stone lifts only the highest damage, from 15 to 16. The least stays at 10, so the
        // next check finds no blow that is sure to be saved.
        Assert.Contains("10-15 › 10-16", TextMarkup.Strip(Wear(10044).TellBlows()));
        // Only a higher least damage is sure to beat an enemy sooner.
        Assert.Empty(FewerBlows.Tell(game, Wear(10044)));
        Assert.Matches("^With Rampage, .+ falls after .+ instead of ", FewerBlows.Tell(game, new(game, fighters[0], static next => next.UpgradeSkill(1))));
        // In the first street, the dog of the first wave has 16 HP, and the one beside the leader 30.
        Assert.DoesNotContain("Bad Dog", FewerBlows.Tell(game, 15, 18));
        // At 15 damage, both dogs take two blows. At 18, the one with 16 HP falls after one, but
        // the one with 30 HP still needs two, so a sentence about "Bad Dog" would be wrong for
        // him. Only 30 damage brings both down at once.
        Assert.Equal("Bad Dog in The Street 01 falls after 1 blow instead of 2", FewerBlows.Tell(game, 15, 30));

        FighterForecast Wear(int stone) => new(game, fighters[1], next => next.SetEquipment(0, MasterItemData.Find(stone)!));
    });

    /// <summary>
    /// The texts above the buttons grow and shrink with class, rarity, level and money. Each
    /// combination is laid out once with a full purse and once with an empty one, since missing
    /// money adds other texts.
    /// </summary>
    [Theory]
    [InlineData("grit = 5000, dv = 900, ruby = 900")]
    [InlineData("grit = 0, dv = 0, ruby = 0")]
    public void All_that_a_level_brings_has_room_above_the_buttons(string money) => screen.Play(player =>
    {
        player.SignIn();
        player.Set($"{money}, story_mark = 1010");
        // The fighter is changed in each round, so the id is kept and the object looked up again.
        var id = player.Game.Session.fighters![2].fighter_id;
        player.Click("GYM");
        player.WaitForScene("Gym");
        // Goes from AllRounder up to the last class before Monster. Rarities 1 and 5 and each
        // level up to the highest are tried for each of them.
        for (var kind = Fighter.Class.AllRounder; kind < Fighter.Class.Monster; kind++)
            foreach (var rarity in (int[])[1, 5])
                for (var level = 1; level <= Fighter.HighestLevel; level++)
                {
                    player.Change(player.Game.Session.getFighterById(id)!, $"class_id = {(int)kind}, rarity_id = {rarity}, level = {level}, exp = 0, generation_id = 0, token_id = 10001");
                    player.Click($"Fighter {id}");
                    player.Wait(.1f);
                    var (choices, step) = (Find("Choices"), Find("Step"));
                    // Touching is allowed, so equal numbers pass. The message names class, rarity
                    // and level, as the loops would otherwise hide which case failed.
                    Assert.True(choices.Bottom <= step.Top, $"{kind} of rarity {rarity} at level {level}: {choices.Bottom} > {step.Top}");
                }

        // Looks the widget up anew at each call, because the one from the round before may have
        // been replaced. Single fails if the id is missing or used twice.
        Rectangle Find(string id) => player.Widgets().Single(widget => widget.Id == id).Place();
    });

    [Fact]
    public void A_blow_deals_the_same_wherever_it_is_told_about() => screen.Play(player =>
    {
        player.SignIn();
        // Two fighters with the element fire increase the damage of the whole team.
        player.Change(player.Game.Session.fighters![1], $"class_id = {(int)Fighter.Class.Destroyer}");
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {player.Game.Session.fighters[0].fighter_id}");
        player.WaitForScene("FighterInfo");
        player.WaitFor(() => player.Sees("DMG 12-20"));
        // In the gym, the training starts from the same damage.
        player.Click("GYM");
        // The number before the arrow has to be the 12-20 of the fighter's page. If one of the two
        // screens left out the bonus of the team, they would differ here.
        player.WaitFor(() => player.Sees("Rampage: DMG 12-20 › 16-25"));
    });

    /// <summary>
    /// Works on a bag and on sockets that the test fills itself. Bag and worn stones are changed
    /// step by step, and each change is followed by the question what would now be better for
    /// socket 0.
    /// </summary>
    [Fact]
    public void The_most_useful_item_is_suggested_and_never_a_useless_one() => screen.Play(player =>
    {
        player.SignIn();
        var (game, fighter) = (player.Game, player.Game.Session.fighters![0]);
        // Both sockets get the same shape, so it is the effect and not the shape that decides
        // between the stones.
        fighter.spirit_socket_1 = fighter.spirit_socket_2 = (int)SpiritStone.ShapeType.CIRCLE;
        // Replaces the bag by three stones with the numbers 1 to 3 as their rid, since only an
        // owned piece can be put on.
        game.Session.items = [.. ((int[])[10008, 10033, 10038]).Select(static (id, index) =>
        {
            var own = MasterItemData.Take(id, 1)!;
            own.rid = index + 1;
            return own;
        })];
        // The rarest stone brings speed for each dodge, but this fighter can't dodge.
        Assert.Equal([10038, 10033], Outfit.Better(game, fighter, 0).Select(static item => item.item_id));
        // The result of a victory doesn't suggest a new item either, if there is a better one in the bag.
        Assert.Null(GearSearch.BestUse(game, [fighter], [10033]));
        Assert.Equal(10038, GearStep.Of(game, [fighter])!.Shares[0].Things[0].Item.item_id);
        Assert.Equal("Hits 95% › 98%", Gain(10038));
        // An epic stone isn't replaced for a few points of accuracy.
        var epic = MasterItemData.Take(10013, 1)!;
        (epic.rid, epic.itemSelectedByFighterID) = (8, fighter.fighter_id);
        // The epic stone has to be known in two places, in the bag as an owned piece and below as
        // worn. The same rid, 8, ties them together.
        game.Session.items.Add(epic);
        fighter.equipments = [new() { rid = 8, item_id = 10013, slot_id = 0 }];
        Assert.Empty(Outfit.Better(game, fighter, 0));
        // Losing the replaced item isn't shown as a gain of the new one.
        fighter.equipments = [new() { rid = 9, item_id = 10022, slot_id = 0 }];
        Assert.Equal("15% chance to strike back for 10.", Gain(10007));
        fighter.equipments = [new() { rid = 9, item_id = 10028, slot_id = 1 }];
        // Stone 10008 was useless before. With 10028 in the other socket it has a use, so what is
        // suggested for one socket depends on what the other holds.
        Assert.Contains(10008, Outfit.Better(game, fighter, 0).Select(static item => item.item_id));

        // Tells the gain for socket 0 without its markup, so the checks can compare plain
        // sentences. It reads the fighter as he is at that moment, which is why the worn stone is
        // changed before each call.
        string Gain(int thing) => TextMarkup.Strip(GearWords.TellGain(game, fighter, 0, MasterItemData.Find(thing)!));
    });

    [Fact]
    public void An_artifact_is_not_offered_for_a_card_that_is_cast() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        var fighter = game.Session.fighters!.Find(static one => one.class_id == (int)Fighter.Class.Bodyguard)!;
        var fragment = MasterItemData.Take(20022, 1)!;
        // It fits both casts and both cards.
        Assert.Equal([3, 4, 5, 6], Enumerable.Range(0, Outfit.Slots).Where(slot => fighter.WhyNotEquip(fragment, slot, game.Content).Length == 0));
        // Two of the four slots that fit drop out here. Fitting is a rule of the item, while an
        // improvement also needs a skill in that slot that gains from it.
        Assert.Equal([3, 4], Enumerable.Range(0, Outfit.Slots).Where(slot => Outfit.Improves(game, fighter, slot, fragment)));
    });

    [Fact]
    public void A_stone_for_the_front_line_is_only_offered_to_the_fighter_in_front() => screen.Play(player =>
    {
        const int vanguard = 10017;
        player.SignIn();
        var (game, team) = (player.Game, player.Game.Backend.Teams.GetMembers().ToList());
        // Each member gets sockets of the same shape, so that the shape of the stone can't be what
        // rules the others out.
        foreach (var member in team) member.spirit_socket_1 = member.spirit_socket_2 = (int)SpiritStone.ShapeType.TRIANGLE;
        var stone = MasterItemData.Take(vanguard, 1)!;
        stone.rid = 1;
        game.Session.items = [stone];
        // All members are asked about the same stone, and only the first of the team gains from
        // it.
        Assert.Equal([team[0]], team.Where(member => Outfit.Improves(game, member, stone)));
        // Without the first member the search has to come back with nothing, rather than with the
        // best of those who gain nothing.
        Assert.Null(GearSearch.BestUse(game, team.Skip(1), [vanguard]));
    });

    /// <summary>
    /// Checks the order of the suggestions. First the state of a new player is asked about, then
    /// all reasons for a step are taken away, and at last they are put back one by one, from the
    /// least urgent to the most. Each new one has to push itself in front of those before.
    /// </summary>
    [Fact]
    public void The_next_step_is_the_best_that_the_player_can_do_now() => screen.Play(player =>
    {
        player.SignIn();
        // What the lobby has asked the server for must not change the things below.
        player.WaitFor(LevelPrice.Learn(player.Game));
        player.WaitFor(player.Game.Backend.User.UpdateInventory());
        var game = player.Game;
        // Takes the session's own object for each member, so that what is changed on them below is
        // also what the suggestions read.
        List<Fighter> fighters = [.. game.Backend.Teams.GetMembers().Select(member => game.Session.getFighterById(member.fighter_id)!)];
        GrowthStep? Next() => GrowthStep.Of(game, fighters);
        // Puts a piece into the bag of the client alone. Each call uses another rid, so the pieces
        // can be told apart.
        void Own(int item, int rid)
        {
            var own = MasterItemData.Take(item, 1)!;
            own.rid = rid;
            game.Session.items!.Add(own);
        }
        Assert.IsType<TrainStep>(Next());
        // After the first stages, the first recruit comes next.
        game.Session.userStageIndex = 2;
        Assert.IsType<RecruitStep>(Next());

        // Removes the reasons for each kind of step: an empty bag leaves nothing to open or wear,
        // no QEL means no recruit, and the loop below gives each member the highest level and all
        // upgrades.
        game.Session.items!.Clear();
        (game.Session.userStageIndex, game.Session.wallet!.qel) = (1000, 0);
        foreach (var fighter in fighters)
        {
            (fighter.level, fighter.exp) = (Fighter.HighestLevel, Fighter.MostExperience);
            (fighter.stats_upgrade_1, fighter.stats_upgrade_2, fighter.stats_upgrade_3) = (1, 1, 1);
            (fighter.skill_upgrade_1, fighter.skill_upgrade_2) = (1, 2);
        }
        Assert.Null(Next());
        // From here on nothing is taken away again. The box still lies in the bag when the things
        // after it are asked about, so each check also shows that the newer step goes first.
        Own(147, 901);
        Assert.IsType<BoxStep>(Next());
        Own(139, 902);
        Assert.Equal("PACK FOR THE FIGHT", Next()!.Name);
        Own(10044, 903);
        Assert.Contains(10044, Assert.IsType<GearStep>(Next()).Shares.SelectMany(static share => share.Things).Select(static thing => thing.Item.item_id));
        // A skill point costs nothing to use, so it comes before the stone, the pack and the box.
        // The step also has to name the member who has the point.
        fighters[3].skill_point = 1;
        Assert.Equal(fighters[3], Assert.IsType<TrainStep>(Next()).Who);
        // Skills that gain nothing from a skill point come last, without promising anything.
        var choices = SkillTraining.Of(game, fighters[3], ReadyFighter.Of(game, fighters[3], []));
        // This sort leaves equal entries in their order. The list is therefore only equal to its
        // sorted self if the skills that gain something stand before the others.
        Assert.Equal(choices.OrderByDescending(static choice => choice.Helps), choices);
        Assert.StartsWith(choices[0].Skill.name, Next()!.About);
    });

    [Fact]
    public void Once_all_are_trained_the_gym_leads_to_the_next_fight() => screen.Play(player =>
    {
        player.SignIn();
        // Sets the levels in the session without the server, which is enough to leave the gym with
        // nobody to train.
        foreach (var fighter in player.Game.Session.fighters!) (fighter.level, fighter.exp) = (Fighter.HighestLevel, Fighter.MostExperience);
        player.Game.Scenes.Load("Gym");
        player.WaitForScene("Gym");
        player.Picture("gym with nothing left to learn", after: 2);
        player.Click("NEXT STAGE");
        player.WaitForScene("StageDetails");
    });

    /// <summary>Legendary Destroyers have a skill that is the same on both levels.</summary>
    [Fact]
    public void A_skill_point_is_only_offered_where_it_changes_something() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 9000");
        var legend = player.Recruit($"class_id = {(int)Fighter.Class.Destroyer}, rarity_id = {(int)Fighter.Rarity.Legendary}, level = 3, skill_point = 1");
        player.Game.Settings.SetInt("SelectFighterID", legend.fighter_id);
        player.Game.Scenes.Load("FighterInfo");
        player.WaitForScene("FighterInfo");
        player.Click("Skill Earthquake");
        // CLOSE shows that the window of the skill is open. Without this wait, UPGRADE could be
        // missing only because nothing had opened yet.
        player.WaitFor(() => player.Sees("CLOSE"));
        Assert.False(player.Sees("UPGRADE"));
        player.Click("CLOSE");
        // Looking at a skill that can't gain anything has not used up the point.
        Assert.True(player.Sees("1 SKILL POINT TO SPEND"));
        player.Click("Skill Wild Hook");
        player.Click("UPGRADE");
        // The new level is shown once the upgrade has been accepted. Only then is it time to check
        // that no point is offered any more.
        player.WaitFor(() => player.Sees("Wild Hook  Lv.2"));
        Assert.False(player.Sees("SKILL POINT"));
        player.Picture("skill point spent", after: 4);
    });

    [Fact]
    public void What_a_level_costs_is_shown_beside_what_the_player_has_of_it() => screen.Play(player =>
    {
        player.SignIn();
        var rook = player.Game.Session.fighters![0];
        // Level 3 takes 120 experience in all, 40 for level 2 and 80 after it. The fighter has
        // them already, so the first click only has to take the level.
        player.Change(rook, "level = 2, exp = 120");
        player.Set("grit = 900");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click($"Fighter {rook.fighter_id}");
        // RUBY has no part in the price of level 3, so it must not be shown. The level after that
        // costs it, and then both RUBY and DV have to appear.
        Assert.False(player.Sees("RUBY"));
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("RUBY") && player.Sees("DV"));
        player.Picture("gym with the first price in rubies", after: 6);
    });

    /// <summary>
    /// Spend changes the money on the server while this window still shows the old sum. The window
    /// therefore offers what can't be paid, and has to put itself right when the server says no.
    /// </summary>
    [Fact]
    public void What_another_window_has_spent_cannot_be_spent_again() => screen.Play(player =>
    {
        player.SignIn();
        var fighter = player.Game.Session.fighters![0].fighter_id;
        Fighter Rook() => player.Game.Session.getFighterById(fighter)!;
        player.Set("story_mark = 1003");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Spend("grit = 37");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("You need 40 GRIT for this."));
        player.WaitFor(() => player.Sees("TO THE FIGHT") || player.Sees("TO THE QUESTS") || player.Sees("NEXT STAGE"));
        // Nothing was bought with the 37 GRIT, and the window now shows the true sum instead of
        // the one it had before.
        Assert.Equal((0, 37), (Rook().exp, player.Game.Session.wallet!.grit));

        player.Set("grit = 200");
        player.Change(Rook(), "level = 3, exp = 120");
        player.Click("Back");
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {fighter}");
        player.WaitForScene("FighterInfo");
        // The price can change the buttons.
        player.WaitFor(() => player.Game.Session.levelCosts.ContainsKey(3));
        // Core 4 1 belongs to the level that comes next for a fighter at level 3. Picking it
        // doesn't take it, as the last check still finds no core there.
        player.Click("CORE TREE");
        player.Click("Core 4 1");
        // Only the rubies are short now. The GRIT part of the price is paid first and turns into
        // experience, 120 + 120 = 240, and then the part in rubies is refused. The level stays at
        // 3 and the 40 DV stay in the purse.
        player.Spend("ruby = 3");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("You need 40 RUBY for this."));
        player.WaitFor(() => player.Sees("3 / 40"));
        // The experience bought with GRIT stays with the fighter.
        Assert.Equal((3, 0, 40, 240), (Rook().level, Rook().GetCorePathUpgradedAtLevel(4), player.Game.Session.wallet!.dv, Rook().exp));
    });

    [Fact]
    public void With_too_little_grit_the_way_to_more_is_offered_and_what_is_there_can_be_trained() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("grit = 30, story_mark = 1005");
        player.Click("GYM");
        player.WaitForScene("Gym");
        // The first level costs 40 GRIT and the player has 30, so the gym offers a way to more.
        player.WaitFor(() => player.Sees("TO THE FIGHT"));
        player.Click("PAY A PART");
        for (var i = 0; i < 3; i++) player.Click("More");
        player.Click("TRAIN");
        // Each click on More adds one, and one GRIT buys one experience. Three of them leave 30 -
        // 3 = 27.
        player.WaitFor(() => player.Game.Session.fighters!.Exists(static one => one.exp == 3) && player.Game.Session.wallet!.grit == 27);
        player.Click("TO THE FIGHT");
        player.WaitForScene("StageDetails");

        // A finished quest pays sooner than any fight.
        player.GoHome();
        // The quests are fetched before the gym opens, because it can only point to a finished one
        // that the client knows of.
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        player.Click("GYM");
        player.WaitFor(() => player.Sees("quests are done: ") && player.Sees(" GRIT to claim."));
        player.Picture("gym without grit", after: .5f);

        // A quest that still takes many fights is no way to it.
        foreach (var quest in player.Game.Session.userQuests!) (quest.is_rewards_claimed, quest.completed_sub_tasks) = (quest.mission_type != Mission.Level, quest.total_sub_task * 2 / 3);
        // Just before this, all quests except those for a level are marked as claimed, and those
        // stand at two thirds. With no quest close to its end, the fight is the better way.
        Assert.Equal("TO THE FIGHT", PaySource.Of(player.Game, Cost.Grit(player.Game, 120)).Way);
        player.Click("TO THE QUESTS");
        player.WaitForScene("Quest");
    });

    /// <summary>
    /// PaySource names the place where missing money comes from, and the amount or the effort. The
    /// checks change the need by small steps around the limits, so that each source is tried where
    /// it just suffices and where it just fails.
    /// </summary>
    [Fact]
    public void The_way_to_missing_money_brings_all_of_it_or_says_how_many_fights_it_takes() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("grit = 601, dv = 44, qel = 1600, ruby = 0");
        // It pays 1 DV.
        player.Finish(Quest.Craft);
        var game = player.Game;
        player.WaitFor(Task.WhenAll(LevelPrice.Learn(game), game.Backend.Quests.GetQuest()));
        // The player has 44 DV, so 76 are missing. The market has to bring all of them, and does
        // so with 80.
        var lack = Cost.Dv(game, 120);
        Assert.Equal(("Market", 80), (PaySource.Of(game, lack).Scene, PaySource.Of(game, lack).Amount));
        // The same lack of DV leads to the fight when GRIT belongs to the price as well, so the
        // way depends on the whole price and not on one part of it.
        Assert.Equal("StageDetails", PaySource.Of(game, lack, [Cost.Grit(game, 580), lack]).Scene);
        // Here a single DV is missing, which is just what the finished quest pays.
        Assert.Equal("Quest", PaySource.Of(game, Cost.Dv(game, 45)).Scene);
        // 1,000 QEL are for the first recruit.
        Assert.Equal(("Market", 240), (PaySource.Of(game, Cost.Item(game, Item.Ruby, 240)).Scene, PaySource.Of(game, Cost.Item(game, Item.Ruby, 240)).Amount));
        // Of 1,600 QEL, 600 are free to spend. They are enough for 240 rubies but not for 241, so
        // the market is no longer named.
        Assert.NotEqual("Market", PaySource.Of(game, Cost.Item(game, Item.Ruby, 241)).Scene);

        // Recruits cost more than their quest pays.
        player.Set("grit = 0, qel = 0");
        // Leaves only the quests for recruits open, each one step from its end. They are near
        // enough, but what they ask for costs money itself.
        foreach (var quest in game.Session.userQuests!) (quest.is_rewards_claimed, quest.completed_sub_tasks) = (quest.mission_type != Mission.Recruit, quest.total_sub_task - 1);
        // 76 DV are missing and such a fight pays 2, as the last check shows, which makes 38
        // fights.
        Assert.Equal("About 38 fights like <color=white>The Street 01</color>.", PaySource.Of(game, lack).Text);
        // The player clears stages anyway, so this quest is near its end.
        foreach (var quest in game.Session.userQuests!) quest.is_rewards_claimed = quest.mission_type != Mission.ClearStage;
        // The loop before the last one put each quest one step from its end, hence 9 of 10. The 4
        // DV of this quest are just what lies between 44 and 48.
        Assert.Contains("Clear 10 stages</color> for 4 DV: 9 of 10 done", PaySource.Of(game, Cost.Dv(game, 48)).Text, StringComparison.Ordinal);
        // The next fight is enough for a small price, and brings the rest of it as well.
        Assert.Contains(" pays 2 DV, 50 GRIT.", PaySource.Of(game, Cost.Dv(game, 46), [Cost.Grit(game, 40), Cost.Dv(game, 46)]).Text, StringComparison.Ordinal);
    });

    [Fact]
    public void The_last_level_is_paid_by_the_quest_that_brings_what_is_missing_and_shows_the_ultimate() => screen.Play(player =>
    {
        player.SignIn();
        Fighter Rook() => player.Game.Session.fighters![0];
        // The experience is complete, so the last level costs no GRIT and the zero below doesn't
        // stand in its way. Only DV can be missing.
        player.Change(Rook(), $"level = 5, exp = {Fighter.MostExperience}, stats_upgrade_1 = 2, stats_upgrade_2 = 1");
        player.Set("dv = 27, ruby = 500, grit = 0");
        player.Finish(7);
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        player.Game.Settings.SetInt("SelectFighterID", Rook().fighter_id);
        player.Game.Scenes.Load("Gym");
        player.WaitFor(() => player.Sees("\"Regular\" is done: 4 DV to claim."));
        player.Click("TO THE QUESTS");
        // The quest is in the list of the week.
        player.WaitForScene("Quest");
        player.Ask("Claim Regular");
        // The 27 DV and the 4 of the quest make 31, and with them the same gym that sent the
        // player away can sell the level.
        Assert.Equal(31, player.Game.Session.wallet!.dv);

        player.Game.Scenes.Load("Gym");
        player.WaitForScene("Gym");
        player.Click("LEVEL UP");
        player.Click("Confirm");
        player.WaitFor(() => player.Sees("NEW ULTIMATE"));
        player.Click("GREAT!");
        player.WaitFor(() => player.Sees("Lv 6/6"));
        Assert.Equal(6, Rook().level);
    });

    /// <summary>
    /// Opens the show of the ultimate directly, for a class whose ultimate strengthens instead of
    /// striking. With no damage to name, the text has to say what the strengthening does.
    /// </summary>
    [Fact]
    public void An_ultimate_that_only_strengthens_says_what_changes() => screen.Play(player =>
    {
        player.SignIn();
        player.Change(player.Game.Session.fighters![1], $"class_id = {(int)Fighter.Class.Brawler}, level = 6");
        UltimateShow.Open(player.Game, player.Game.Session.fighters[1], 6, static () => { });
        player.WaitFor(() => player.Sees("GREAT!"));
        player.Picture("ultimate that strengthens");
        Assert.True(player.Sees("The next 3 blows hit 75% harder") && player.Sees("Nothing of that kind can come back"));
    });

    [Fact]
    public void A_core_reads_the_same_before_and_after_it_is_taken() => screen.Play(player =>
    {
        player.SignIn();
        // Two fighters with the element fire increase the attack of the whole team, and so what a core adds in a fight.
        player.Change(player.Game.Session.fighters![1], $"class_id = {(int)Fighter.Class.Destroyer}");
        // The id is kept because the fighter is changed between the two visits, and is looked up
        // by it again.
        var jinx = player.Game.Session.fighters[3].fighter_id;
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {jinx}");
        player.WaitForScene("FighterInfo");
        player.Click("CORE TREE");
        // Compares a whole text of the screen, so "Attack +90" or a longer sentence wouldn't pass.
        Assert.Contains("Attack +9", player.Texts);
        player.GoHome();
        // Now the fighter has taken cores at each level that offers them. The number beside the
        // core must not change, though it is part of her attack from here on.
        player.Change(player.Game.Session.getFighterById(jinx)!, "level = 6, exp = 1000, stats_upgrade_1 = 2, stats_upgrade_2 = 1, stats_upgrade_3 = 1");
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {jinx}");
        player.WaitForScene("FighterInfo");
        player.Click("CORE TREE");
        Assert.Contains("Attack +9", player.Texts);
    });

    /// <summary>
    /// Compares pairs of skill levels and expects one sentence that a player can read, with the
    /// changes worked in. The skills are picked so that each shows another kind of change: a
    /// stronger effect, several effects at once, other effects, and more targets.
    /// </summary>
    [Fact]
    public void A_changed_effect_is_told_in_one_sentence() => screen.Play(player =>
    {
        player.SignIn();
        // The same fighter stands on both sides of each comparison, so that only the level of the
        // skill can make a difference.
        var (content, fighter) = (player.Game.Content, ReadyFighter.Of(player.Game, player.Game.Session.fighters![0]));
        var skill = content.GetSkill("SKI_ACB_013")!;
        // Taking out the markup can leave several spaces in a row. They are drawn together into
        // one before the sentence is compared.
        Assert.Equal("Apply x1 Attack Up+ and x1 Dodge Up to an ally except self.",
            Regex.Replace(TextMarkup.Strip(SkillWords.Compare(skill.AtLevel(1), fighter, skill.AtLevel(2), fighter)), " +", " "));
        // All of it happens.
        var show = content.GetSkill("SKI_TST_009")!;
        Assert.Equal("Apply x1 Dazed, x2 Weakened and x1 Attack Down to an enemy.",
            Regex.Replace(TextMarkup.Strip(SkillWords.Compare(show.AtLevel(1), fighter, show.AtLevel(2), fighter)), " +", " "));
        // Where more than a number changes, the new text says it all.
        var eye = content.GetSkill("SKI_STK_013")!;
        Assert.Equal("Apply x2 Weakened and x1 Poisoned to an enemy.",
            Regex.Replace(TextMarkup.Strip(SkillWords.Compare(eye.AtLevel(1), fighter, eye.AtLevel(2), fighter)), " +", " "));
        // One more enemy says more than any other number.
        var wide = content.GetSkill("SKI_ACB_008")!;
        var told = TextMarkup.Strip(SkillWords.Compare(wide.AtLevel(1), fighter, wide.AtLevel(2), fighter));
        // Here the spaces are kept, because the gap between the two parts of the line is checked
        // as well.
        Assert.StartsWith("HITS 2 › 3 ENEMIES   DMG", told);
        // The damage is told only once.
        Assert.Single(Regex.Matches(told, "DMG"));
    });

    [Fact]
    public void A_level_without_experience_shows_no_negative_numbers() => screen.Play(player =>
    {
        player.SignIn();
        // Such a fighter has less experience than the levels he already holds would take. Counting
        // only from the start of his level would give a number below zero.
        player.Change(player.Game.Session.fighters![0], "level = 5, exp = 0");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click($"Fighter {player.Game.Session.fighters![0].fighter_id}");
        // The whole way to the last level is shown as still to be paid, starting at 0.
        Assert.Contains("0/700 GRIT", player.Texts);
        player.GoHome();
        player.Change(player.Game.Session.fighters[0], "level = 6");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click($"Fighter {player.Game.Session.fighters[0].fighter_id}");
        // At the highest level there is no price left to show, so the page names the level and the
        // ultimate instead.
        Assert.True(player.Sees("Max Level") && player.Sees("ULTIMATE"));
    });

    /// <summary>
    /// The page of the fighter stays open while he is removed elsewhere. The attempt to dismiss him
    /// here has to end with a message and a corrected roster, not with a page about nobody.
    /// </summary>
    [Fact]
    public void A_fighter_dismissed_in_another_window_disappears() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 1000");
        player.WaitFor(player.Game.Backend.Shop.MintOffChainFighter(0));
        var fighters = player.Game.Session.fighters!;
        // Fighters with a generation can't be dismissed.
        fighters[4].generation_id = 0;
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {fighters[4].fighter_id}");
        player.WaitForScene("FighterInfo");
        // Removes the fighter on the server only. The page still shows him, so the button can be
        // clicked.
        player.Dismiss(fighters[4].fighter_id);
        player.Click("Delete fighter");
        player.Click("Confirm");
        player.WaitFor(() => player.Sees("This fighter was not found."));
        // The recruit is gone from the session too, which leaves the four of the start.
        player.WaitFor(() => player.Game.Session.fighters!.Count == 4);
        player.WaitFor(() => player.Sees(fighters[0].name));
    });

    [Fact]
    public void The_list_keeps_its_order_and_the_arrows_go_round_the_roster() => screen.Play(player =>
    {
        player.SignIn();
        var fighters = player.Game.Session.fighters!;
        (fighters[2].level, fighters[3].level) = (4, 2);
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click("Team first");
        player.Click("By level");
        // Leaves the list and opens it again, so the check below shows that the chosen order
        // outlives the screen.
        player.GoHome();
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        Assert.True(player.Sees("By level"));
        player.Click($"Fighter {fighters[3].fighter_id}");
        player.WaitForScene("FighterInfo");
        Assert.True(player.Sees("LV.2"));

        player.Click("Next");
        // A second click during the change has no effect.
        player.Click("Next");
        // If the second click had counted as well, the page would have gone on past this fighter.
        player.WaitFor(() => player.Sees(fighters[0].name));
        player.Wait(2);
        player.Click("Previous");
        // One step back has to lead to the fighter from whom the first click started, which also
        // shows that only one step was taken.
        player.WaitFor(() => player.Sees(fighters[3].name));
        player.Wait(2);

        // The first four fighters of a player wear no parts, and can't be dismissed.
        Assert.True(player.Sees("Part (1)") && player.Sees("Part (4)"));
        Assert.False(player.Widgets().First(static widget => widget.Id == "Delete fighter").Enabled);
    });
}
