/*
 * Tests the team screen, and the advice about who should join the team, by playing the game
 * through a GamePlayer. A test signs in, prepares the account with calls such as Set, Give,
 * Recruit or Change, opens TeamSetup and clicks buttons by their names. It then compares what the
 * session, the stored teams or Power report with what the screen or game.Advice has promised.
 * Fighters are often looked up again by id after a change, so that the values read are the
 * session's current ones.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Roster;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using DV;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Roster;

/// <summary>
/// Tests of one xUnit collection don't run in parallel with each other, which lets them share the
/// one ScreenFixture.
/// </summary>
[Collection(ScreenCollection.Name)]
public sealed class TeamTests(ScreenFixture screen)
{
    /// <summary>
    /// Enters through the lobby's TEAM button and starts the test once the scene is there. It suits
    /// tests that can work with a new account as it is, since the account can't be changed before
    /// the screen opens.
    /// </summary>
    void Open(Action<GamePlayer> play) => screen.Play(player =>
    {
        player.SignIn();
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        play(player);
    });

    /// <summary>Loads the teams from the server.</summary>
    static List<Team> Stored(GamePlayer player)
    {
        // The list is read from the session after the fetch has ended, and not taken from the
        // fetch itself. Some tests call this just to bring the session up to date.
        var fetching = player.Game.Backend.Teams.fetchTeam();
        player.WaitFor(() => fetching.IsCompleted);
        return player.Game.Session.teams!;
    }

    /// <summary>Stores a line-up as the team screen does.</summary>
    static async Task Form(GameHost game, Proposal proposal)
    {
        // The shares are worked out while the team still holds the old line-up, of which
        // AmongComers gets a copy. Store is given the same team object, so the old members have to
        // be read before it runs. The gear is put on last, when the new line-up is stored.
        var team = game.Backend.Teams.getCurrentTeam()!;
        var shares = GearShare.AmongComers(game, proposal.LineUp, [.. team.fighters]);
        await game.Backend.Teams.Store(team, team.teamName, proposal.LineUp);
        await new WornGear(game).With(shares).PutOn();
    }

    /// <summary>
    /// Recruits one fighter of each class from AllRounder to Brawler for a team that changes along
    /// the way. If the advice is to bring the fighter in, the test trains it, stores the line-up
    /// and checks that the power rises by the promised gain.
    /// </summary>
    [Fact]
    public void The_gain_that_is_promised_for_a_new_fighter_comes_true() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 500000, grit = 100000, dv = 10000, ruby = 10000, story_mark = 2001");
        foreach (var founder in session.fighters!.ToList()) player.Change(founder, "level = 4, exp = 240, skill_upgrade_1 = 1, stats_upgrade_1 = 1, stats_upgrade_2 = 1");
        player.Give((10011, 1), (10013, 1), (10044, 1));
        // These count the rounds that reach the checks. A round without advice is skipped, so
        // without the counts the test would pass even if nobody were advised or trained.
        var (joined, trained) = (0, 0);
        foreach (var kind in Enum.GetValues<Fighter.Class>().Where(static kind => kind is >= Fighter.Class.AllRounder and <= Fighter.Class.Brawler))
        {
            // The class number is added to 20000, so the recruits differ in token as well as in
            // class.
            var comer = player.Recruit($"token_id = {20000 + (int)kind}, class_id = {(int)kind}, rarity_id = 3, generation_id = 3, body_part_top_id = 1077, body_part_body_id = 2029");
            player.WaitFor(LevelPrice.Learn(game));
            // Asked before the training. If the advice already names somebody here, it need not
            // turn to the comer later, so Next is compared with the proposal below only if it
            // named nobody.
            var hasBetter = game.Advice.Next(Now()) is not null;
            // Fit judges the one fighter it is given, while Next picks a fighter by itself. Both
            // get the present line-up.
            var promised = game.Advice.Fit(comer, Now());
            if (!promised.IsAdvised) continue;
            if (promised.TrainingIn(game) is { } training)
            {
                player.WaitFor(training.Take(game));
                // The advice stays the same after the player has paid for the training.
                Assert.Equal(Ids(promised), Ids(game.Advice.Fit(session.getFighterById(comer.fighter_id)!, Now())));
                // Spends the skill points until none is left or Best finds no skill. The fighter
                // is looked up anew in each turn, as the points change with each upgrade.
                while (SkillTraining.Best(game, session.getFighterById(comer.fighter_id)!) is { } skill && session.getFighterById(comer.fighter_id)!.skill_point > 0)
                    player.WaitFor(game.Backend.User.SkillUpgrade(comer.fighter_id, skill.Number));
                if (!hasBetter) Assert.Equal(Ids(promised), Ids(game.Advice.Next(Now())!));
                // The skills learnt since can change the gain, so the proposal that is checked
                // below is made again here.
                promised = game.Advice.Fit(session.getFighterById(comer.fighter_id)!, Now());
                trained++;
            }
            // Measured after the training and directly before the change, so that the difference
            // holds nothing but the new line-up and its gear. With a power of 1000 here and a Gain
            // of 50, the team must have 1050 afterwards.
            var power = Power.Of(game, Now());
            player.WaitFor(Form(game, promised));
            Assert.Equal(promised.Gain, Power.Of(game, Now()) - power);
            // The replaced fighter isn't advised again.
            Assert.NotEqual(promised.Leaver!.fighter_id, game.Advice.Next(Now())?.Who.fighter_id);
            joined++;
        }
        Assert.True(joined > 0 && trained > 0);

        // Assert.Equal compares sequences in order, so equal ids also mean equal places. An empty
        // place would throw here, so this is for full line-ups.
        static IEnumerable<int> Ids(Proposal proposal) => proposal.LineUp.Select(static member => member!.fighter_id);

        // Builds the line-up anew at each call, with the session's current fighter for each
        // member's id.
        Fighter?[] Now() => [.. game.Backend.Teams.GetMembers().Select(member => session.getFighterById(member.fighter_id))];
    });

    /// <summary>
    /// Follows the team screen's offers for four random accounts, and checks that the power shown
    /// before the click is the power the team has after it. The seed drives the draws of founders,
    /// gear and recruits, so each case has its own mixture.
    /// </summary>
    [Theory, InlineData(1, 1006), InlineData(2, 1008), InlineData(3, 2001), InlineData(4, 3001)]
    public void The_team_has_the_power_that_was_offered(ulong seed, int district) => screen.Play(player =>
    {
        player.SignIn();
        var (game, session, dice, followed) = (player.Game, player.Game.Session, new Dice(seed), 0);
        player.Set($"qel = 500000, grit = 0, dv = 0, ruby = 0, story_mark = {district}");
        // A founder for whom 0 is drawn stays as it is, so trained and untrained members can stand
        // side by side.
        foreach (var founder in session.fighters!.ToList())
            if (dice.Next(0, 4) > 0) player.Change(founder, "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        var gear = MasterItemData.masterItemList.Where(static item => item.IsArtifact || item.IsStone).ToList();
        // The 16 draws can repeat an item. Distinct removes the repeats, so the player may get
        // fewer than 16 items.
        player.Give([.. Enumerable.Range(0, 16).Select(_ => (dice.Pick(gear).item_id, 1)).Distinct()]);
        // Dresses the first three fighters from this first batch, and leaves combat items out.
        player.WaitFor(new WornGear(game).With(GearShare.Among(game, session.fighters!.Take(3), packs: false)).PutOn());
        // The second batch comes after the dressing and leaves out what the player already owns.
        // It is still unworn when the first offer is made, so the offers have free gear to reckon
        // with.
        player.Give([.. Enumerable.Range(0, 8).Select(_ => (dice.Pick(gear).item_id, 1)).Distinct().Where(thing => !session.items!.Exists(item => item.item_id == thing.Item1))]);
        for (var turn = 0; turn < 4; turn++)
        {
            // The screen introduces the fighter in mintedFighter, so this is set before the scene
            // loads. The recruits stay in the roster from turn to turn.
            session.mintedFighter = player.Recruit($"class_id = {dice.Next(1, 9)}, rarity_id = {dice.Next(1, 6)}, generation_id = 3, token_id = {dice.Next(10000, 20000)}, level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
            var comer = session.mintedFighter;
            game.Scenes.Load("TeamSetup");
            player.WaitForScene("TeamSetup");
            player.WaitFor(() => player.Sees("KEEP THE TEAM"));
            // The places only show a fighter who isn't recommended once the player clicks one of them.
            if (Offered().Length == 2) player.Click($"{comer.name.ToUpperInvariant()} INSTEAD?");
            // Read again, because the click may have changed the text. A text such as "POWER
            // 1,200  was 1,100" is split at the double spaces into "POWER", "1,200" and "was
            // 1,100". Three pieces are needed from here on, as offered[2] is read below.
            var offered = Offered();
            player.Picture($"team offered {seed} {turn + 1}", after: .5f);
            // An offer whose third piece begins with "more" isn't taken, and doesn't count as
            // followed.
            if (offered[2].StartsWith("more", StringComparison.Ordinal)) continue;
            // The Id is looked for by its start, so the test doesn't depend on whose name stands
            // on the button. Hidden buttons and buttons without an Id are passed over.
            player.Click(player.Widgets().OfType<Button>().First(static button => button.Visible && button.Id?.StartsWith("BRING IN ", StringComparison.Ordinal) == true).Id);
            player.WaitFor(() => player.Sees("for you now, in place of"));
            // Both sides are texts, so the comparison covers the number as the player reads it.
            Assert.Equal(offered[1], Power.Tell(game, game.Backend.Teams.GetMembers()));
            followed++;
        }
        // At least two of the four turns must have been followed, or the case would prove too
        // little.
        Assert.True(followed > 1);

        // "POWER", the sum, and what it was.
        string[] Offered() => player.Texts.First(static text => text.StartsWith("POWER  ", StringComparison.Ordinal)).Split("  ");
    });

    /// <summary>Opens the team screen with three better fighters in the roster. All are fully trained.</summary>
    static void OpenTrainedTeam(GamePlayer player)
    {
        player.SignIn();
        player.Set("qel = 5000, grit = 0, story_mark = 2001");
        foreach (var kind in (Fighter.Class[])[Fighter.Class.Destroyer, Fighter.Class.Brawler, Fighter.Class.Acrobat])
            player.Recruit($"token_id = 10011, class_id = {(int)kind}, rarity_id = 4, generation_id = 3, body_part_top_id = 1077, body_part_body_id = 2029");
        // TrainAll runs after the recruits have joined, so it covers them as well as the founders.
        // Tests can then rely on offers that ask for no training first.
        player.TrainAll();
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
    }

    [Fact]
    public void A_better_fighter_is_offered_once_and_then_there_is_peace_until_somebody_has_learnt_more() => screen.Play(player =>
    {
        OpenTrainedTeam(player);
        // The power is read before the offer is taken, as the check below adds the promised gain
        // to it.
        var (game, session, power) = (player.Game, player.Game.Session, Power.Of(player.Game, player.Game.Backend.Teams.GetMembers()));
        var next = Next()!;
        // The same words name two buttons. The first click opens the offer, and the second, once
        // the offer is shown, takes it.
        var call = $"BRING IN {next.Who.name.ToUpperInvariant()}";
        player.Click(call);
        player.WaitFor(() => player.Sees("KEEP THE TEAM"));
        player.Picture("team better fighter offered", after: .5f);
        player.Ask(call);
        player.WaitFor(() => player.Sees($"{next.Who.name} fights for you now, in place of {next.Leaver!.name}"));
        Assert.Equal(power + next.Gain, Power.Of(game, game.Backend.Teams.GetMembers()));
        Assert.Null(Next());
        // Another fighter would still make the team stronger, but the game doesn't advise that by itself.
        List<Fighter> team = game.Backend.Teams.GetMembers();
        // Looks for a fighter outside the team whom Fit advises while Next stays silent. The id is
        // kept and not the object, since the fighter is changed twice below.
        var other = session.fighters!.First(fighter => !team.Has(fighter) && game.Advice.Fit(fighter, [.. team]).IsAdvised).fighter_id;
        // After more training, the game advises that fighter again.
        player.Change(session.getFighterById(other)!, "level = 5");
        // Rest follows the change to level 5, so that level counts as known and Next stays silent.
        // The step to level 6 comes after Rest and brings the fighter back into the advice.
        game.Advice.Rest();
        Assert.Null(Next());
        player.Change(session.getFighterById(other)!, "level = 6");
        Assert.Equal(other, Next()?.Who.fighter_id);

        Proposal? Next() => game.Advice.Next(game.Backend.Teams.GetMembers());
    });

    /// <summary>
    /// Measures four trained recruits against the founders' team, which stays the same throughout.
    /// A recruit who is advised may cost the team neither a trained skill nor a talent.
    /// </summary>
    [Fact]
    public void No_advice_takes_from_the_team_what_it_can_do() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set("qel = 50000, grit = 10000, dv = 1000, ruby = 1000, story_mark = 2001");
        player.TrainAll();
        Fighter?[] team = [];
        var advised = 0;
        foreach (var kind in (Fighter.Class[])[Fighter.Class.AllRounder, Fighter.Class.Acrobat, Fighter.Class.Destroyer, Fighter.Class.Brawler])
        {
            var comer = player.Recruit($"token_id = 10011, class_id = {(int)kind}, rarity_id = 3, generation_id = 3, body_part_top_id = 1077, body_part_body_id = 2029, {Gifts.Trained}");
            team = [.. game.Backend.Teams.GetMembers()];
            var fit = game.Advice.Fit(comer, team);
            if (!fit.IsAdvised) continue;
            // TellLoss speaks of trained skills and Compare of talents, so both are asked. The
            // second text may name gains, and so it is searched for "loses" and need not be empty.
            Assert.Empty(TrainedSkills.TellLoss(game, fit.LineUp, team));
            Assert.DoesNotContain("loses", TeamTalents.Compare(game, fit.LineUp, team), StringComparison.Ordinal);
            advised++;
        }
        // Recruits without advice are skipped above, so at least one must have got as far as the
        // two checks.
        Assert.True(advised > 0);
    });

    /// <summary>Anvil is the only member who is no legend, and the only one who can take many blows.</summary>
    [Theory]
    [InlineData(Fighter.Class.Bodyguard, true)]
    [InlineData(Fighter.Class.Stalker, false)]
    public void A_legend_is_advised_if_the_team_clearly_wins_more_by_it(Fighter.Class kind, bool isBetter) => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 5000, story_mark = 2001");
        player.TrainAll();
        foreach (var founder in player.Game.Session.fighters!.FindAll(static founder => founder.name != "Anvil")) player.Change(founder, $"rarity_id = {(int)Fighter.Rarity.Legendary}");
        // The two cases share rarity, generation and body parts, so the result turns on the class
        // alone.
        var legend = player.Recruit($"token_id = 10011, class_id = {(int)kind}, rarity_id = {(int)Fighter.Rarity.Legendary}, generation_id = 3, body_part_top_id = 1034, body_part_body_id = 2096");
        var fit = player.Game.Advice.Fit(legend, [.. player.Game.Backend.Teams.GetMembers()]);
        // The pattern asks for advice and for Anvil as the one who leaves. It is false if there is
        // no advice, and also if another member would go, so the Stalker passes in both of these
        // cases.
        Assert.Equal(isBetter, fit is { IsAdvised: true, Leaver.name: "Anvil" });
    });

    [Fact]
    public void The_player_reads_what_a_team_wins_and_loses_by_a_change() => screen.Play(player =>
    {
        player.SignIn();
        var (game, team) = (player.Game, player.Game.Backend.Teams.GetMembers());
        // Jinx is the only founder who heals.
        var rest = team.FindAll(static member => member.name != "Jinx");
        // Compare takes the new line-up first and the old one second. If the team without Jinx is
        // the new one, healing is lost, and with the two swapped it is gained. Strip removes the
        // markup, so that the words can be found as plain text.
        Assert.Contains("loses healing", TextMarkup.Strip(TeamTalents.Compare(game, rest, team)), StringComparison.Ordinal);
        Assert.Contains("gains healing", TextMarkup.Strip(TeamTalents.Compare(game, team, rest)), StringComparison.Ordinal);
        // A line-up compared with itself gives an empty text, not a message that nothing changes.
        Assert.Empty(TeamTalents.Compare(game, team, team));
    });

    [Fact]
    public void Advice_that_the_player_declines_is_not_repeated() => screen.Play(player =>
    {
        OpenTrainedTeam(player);
        var team = player.Game.Backend.Teams.GetMembers();
        player.Click($"BRING IN {player.Game.Advice.Next(team)!.Who.name.ToUpperInvariant()}");
        player.Click("KEEP THE TEAM");
        // Declining one offer silences Next for this team, although the other two recruits are in
        // the roster too.
        Assert.Null(player.Game.Advice.Next(team));
        // All are fully trained.
        Assert.Empty(player.Game.Advice.Trainees(team));
        // The lobby can show the same offer, so it has to keep quiet about it as well.
        player.GoHome();
        Assert.DoesNotContain(player.Texts, static text => text.Contains("BRING IN", StringComparison.Ordinal));
    });

    [Fact]
    public void A_weaker_team_is_never_advised_and_can_be_undone() => screen.Play(player =>
    {
        OpenTrainedTeam(player);
        // Auto fill first makes the team strong from the whole roster, so that the recruit below,
        // with rarity 1 and generation 0, lowers its power.
        player.Click("CHANGE");
        player.Click("AUTO FILL");
        player.Ask("SAVE");
        var (game, power) = (player.Game, Power.Of(player.Game, player.Game.Backend.Teams.GetMembers()));
        game.Session.mintedFighter = player.Recruit($"token_id = 10011, class_id = {(int)Fighter.Class.Duelist}, rarity_id = 1, generation_id = 0");
        var name = game.Session.mintedFighter.name.ToUpperInvariant();
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        // Nobody is introduced with a loss. Only what the player clicks shows its result.
        player.WaitFor(() => player.Sees("KEEP THE TEAM"));
        player.Picture("team greets", after: .5f);
        Assert.DoesNotContain(player.Texts, static text => text.Contains("BRING IN", StringComparison.Ordinal));
        player.Click($"{name} INSTEAD?");
        // The button is known by both ends of its text, the name in front and the power at the
        // end. The part between them isn't checked.
        player.WaitFor(() => player.Texts.Any(text => text.StartsWith($"BRING IN {name}", StringComparison.Ordinal) && text.EndsWith(" POWER", StringComparison.Ordinal)));
        player.Picture("team weaker", after: .5f);
        // The change can be made, but its button must not have the colour of the next step, as
        // that would recommend a loss.
        Assert.DoesNotContain(player.Widgets().OfType<Button>(), button => button.Tag is ButtonRole.Primary && button.Visible && button.Id == $"BRING IN {name}");
        player.Ask($"BRING IN {name}");
        Assert.True(Power.Of(game, game.Backend.Teams.GetMembers()) < power);
        player.Picture("team became weaker", after: .5f);
        // Opening the editor and cancelling it must leave the way back to the old team open.
        player.Click("CHANGE");
        player.Click("CANCEL");
        player.Ask("OLD TEAM BACK");
        Assert.Equal(power, Power.Of(game, game.Backend.Teams.GetMembers()));
    });

    [Fact]
    public void A_legend_trained_where_it_is_met_can_be_brought_in_at_once_even_if_the_team_loses_power() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 5000, story_mark = 2001");
        player.TrainAll();
        var game = player.Game;
        // The founders are made legends too, so the newcomer has no advantage by rarity, and Fit
        // gives no advice for it below.
        foreach (var founder in game.Session.fighters!.ToList()) player.Change(founder, $"rarity_id = {(int)Fighter.Rarity.Legendary}");
        var legend = player.Recruit($"token_id = 10011, class_id = {(int)Fighter.Class.Stalker}, rarity_id = {(int)Fighter.Rarity.Legendary}, generation_id = 3, body_part_top_id = 1034, body_part_body_id = 2096, {Gifts.Trained}");
        Assert.False(game.Advice.Fit(legend, [.. game.Backend.Teams.GetMembers()]).IsAdvised);
        // Leads to the Gacha scene, where the button for the team is waited for after Escape.
        Newcomers.Show(game, legend);
        player.WaitForScene("Gacha");
        player.Press(Keys.Escape);
        player.WaitFor(() => player.Sees("BRING IN "));
        player.Picture("legend with a way into the team", after: 2);
        player.Click("BRING IN");
        player.WaitForScene("TeamSetup");
        // The one click in the Gacha scene is enough. On the team screen nothing more is clicked
        // before the legend is a member.
        player.WaitFor(() => game.Backend.Teams.GetMembers().Has(legend));
        player.Picture("legend in the team", after: 3);
        player.Ask("OLD TEAM BACK");
        Assert.False(game.Backend.Teams.GetMembers().Has(legend));
    });

    [Fact]
    public void Auto_fill_puts_each_class_into_a_place_that_suits_it() => screen.Play(player =>
    {
        player.SignIn();
        var team = player.Game.Backend.Teams.getCurrentTeam()!;
        // Taken before the places are turned round, since this is the power that auto fill has to
        // reach again.
        var power = Power.Of(player.Game, team.fighters);
        // The Trickster stands in front, and the Bodyguard in the back.
        team.fighters.Reverse();
        // Reverse has changed the list inside the team itself. UpdateTeam stores it before the
        // screen opens, so UNDO later leads back to these reversed places.
        player.WaitFor(player.Game.Backend.Teams.UpdateTeam(team));
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Click("CHANGE");
        player.Click("AUTO FILL");
        // The power is looked for as the screen writes it, for example 1,234 for 1234. After UNDO
        // it must vanish, because the reversed places give another power.
        player.WaitFor(() => player.Sees("UNDO") && player.Sees($"{power:N0}"));
        player.Click("UNDO");
        player.WaitFor(() => !player.Sees($"{power:N0}"));
    });

    [Fact]
    public void The_lobby_names_a_better_fighter_and_the_change_can_be_undone() => screen.Play(player =>
    {
        player.SignIn();
        player.LoseBoxes();
        player.Set("qel = 5000");
        player.Recruit("token_id = 10011, class_id = 7, rarity_id = 2, generation_id = 3, body_part_top_id = 1034, body_part_body_id = 2096");
        player.Set("story_mark = 1005");
        player.Click("QUESTS");
        player.WaitForScene("Quest");
        // The fighters who join for the first streets would come first.
        var game = player.Game;
        // ToList copies the waiting quests first, so the loop doesn't read the session's list
        // while rewards are claimed.
        foreach (var quest in game.Session.userQuests!.Where(static quest => quest.IsFighterWaiting).ToList()) player.WaitFor(game.Backend.Quests.ClaimQuestRewards(quest.quest_id));
        // Asked after the rewards are claimed, so that the name is the one that the lobby will
        // show.
        var talent = game.Advice.Next(game.Backend.Teams.GetMembers())!.Who.name;
        player.GoHome();
        player.Click($"BRING IN {talent.ToUpperInvariant()}");
        player.WaitForScene("TeamSetup");
        // The lobby's button leads to the offer without taking it. The button of the same name on
        // the team screen does that.
        Assert.False(IsIn());
        player.Click($"BRING IN {talent.ToUpperInvariant()}");
        player.WaitFor(IsIn);
        player.Press(Keys.Escape);
        player.Picture("team with a way back", after: .5f);
        player.Ask("OLD TEAM BACK");
        // The way back disappears once it has been used.
        Assert.False(IsIn() || player.Sees("OLD TEAM BACK"));

        // Reads the current team at each call, so it can also serve as a condition to wait for. An
        // empty place simply doesn't match.
        bool IsIn() => game.Backend.Teams.getCurrentTeam()!.fighters.Exists(member => member?.name == talent);
    });

    [Fact]
    public void A_new_fighter_is_trained_and_joins_with_one_click_for_the_price_on_the_button() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 2000, dv = 500, ruby = 900, story_mark = 2001");
        foreach (var founder in session.fighters!.ToList())
            player.Change(founder, "level = 4, exp = 240, skill_upgrade_1 = 1, stats_upgrade_1 = 1, stats_upgrade_2 = 1");
        var comer = player.Recruit($"token_id = 10011, class_id = {(int)Fighter.Class.Destroyer}, rarity_id = 4, generation_id = 3, body_part_top_id = 1077, body_part_body_id = 2029");
        var (newcomer, name) = (comer.fighter_id, comer.name.ToUpperInvariant());
        // The level prices are learnt before the proposal is made, because the offer names what
        // the training costs.
        player.WaitFor(LevelPrice.Learn(game));
        Fighter?[] team = [.. game.Backend.Teams.GetMembers()];
        // Works out the training beforehand. Its level is looked for on the screen, and its price
        // and level are compared at the end with what the player has paid and got.
        var training = new OfferWords(game, game.Advice.Fit(session.getFighterById(newcomer)!, team), team).Training!;
        session.mintedFighter = session.getFighterById(newcomer);
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees($"TO LEVEL {training.Level} FOR"));
        player.Picture("team newcomer", after: .5f);
        // Another member can make room instead. The player sees at once how the team would do then.
        player.Click($"{name} INSTEAD?");
        player.WaitFor(() => player.Sees("IN PLACE OF "));
        player.Picture("team newcomer elsewhere", after: .5f);
        player.Click("KEEP THE TEAM");
        // Trying out another place is no decision. After KEEP THE TEAM the stored team is still
        // without the newcomer.
        Assert.DoesNotContain(newcomer, Stored(player)[0].FighterIds);

        // The first offer was declined, so mintedFighter is set again to have the fighter
        // introduced a second time.
        session.mintedFighter = session.getFighterById(newcomer);
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.Click($"BRING IN {name}");
        // What the levels bring is the player's choice, and nothing is paid before.
        player.Picture("team newcomer chooses", after: .5f);
        // The choice is on the screen, but the wallet still holds the 2000 grit that were set
        // above.
        Assert.Equal(2000, session.wallet!.grit);
        player.Click("TRAIN THE SKILL");
        player.Click("GO ON");
        player.WaitFor(() => player.Sees("fights for you now, in place of "));
        // If the training needed 300 GRIT, 1700 would have to be left. First throws if the price
        // has no entry for GRIT, so the training must cost some.
        Assert.Equal(2000 - training.Price.First(static cost => cost.Name == "GRIT").Needed, session.wallet!.grit);
        Assert.Equal(training.Level, session.getFighterById(newcomer)!.level);
        Assert.Contains(newcomer, Stored(player)[0].FighterIds);
    });

    [Fact]
    public void An_offer_is_hidden_while_the_team_is_edited_and_ends_when_it_is_saved() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, story_mark = 1005");
        session.mintedFighter = player.Recruit($"class_id = {(int)Fighter.Class.Destroyer}, generation_id = 3, token_id = 10011, rarity_id = 2, body_part_top_id = 1034, body_part_body_id = 2096");
        var comer = session.mintedFighter;
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("KEEP THE TEAM") && player.Sees("IN PLACE OF "));
        // Advised fails if there is no button in the colour of the next step, or more than one.
        // This checks the offer and also that nothing competes with it.
        Assert.Equal($"BRING IN {comer.name.ToUpperInvariant()}", Advised(player));
        // Dragging a member starts the editing, and the offer must not stand beside it. CANCEL
        // brings the offer back unchanged.
        SwapTwo();
        Assert.False(player.Sees("KEEP THE TEAM"));
        player.Click("CANCEL");
        Assert.True(player.Sees("KEEP THE TEAM") && player.Sees("IN PLACE OF "));
        // Beside the team, and in it.
        Assert.Equal(2, player.Texts.Count(text => text.StartsWith(comer.name + "\n", StringComparison.Ordinal)));
        // The editing starts from the line-up with the newcomer in it. Saving therefore stores the
        // newcomer as well, and that settles the offer without a click on its button.
        SwapTwo();
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Team saved"));
        Assert.Contains(comer.fighter_id, Stored(player)[0].FighterIds);
        Assert.False(player.Sees("KEEP THE TEAM"));

        void SwapTwo() => player.Drag(MiddleOf(player, "Place 1"), MiddleOf(player, "Place 2"));
    });

    [Fact]
    public void Trained_fighters_and_recent_favourites_are_not_replaced() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 50000, story_mark = 1005");
        var comer = player.Recruit(DataOf(Fighter.Class.Destroyer));
        // This is the member whom the comer would replace in the untouched team. As a favourite it
        // is spared, so the second answer must name somebody else.
        var first = LeaverFor(comer);
        Favourites.Add(game, first.fighter_id);
        var second = LeaverFor(comer);
        Assert.NotEqual(first.name, second.name);
        // Training spares the second one too, which leaves two members without such protection.
        player.Change(second, "level = 2, exp = 40, stats_upgrade_1 = 1");
        // Each of the others has a talent that the team would lose, so none is replaced.
        Assert.False(FitOf(comer).IsAdvised);

        // Fighters who have just joined aren't replaced either.
        session.mintedFighter = session.getFighterById(comer.fighter_id);
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        // Places count from 1 and FindIndex from 0, so index 2 is "Place 3". The click picks by
        // hand a member whom the advice would spare.
        player.Click($"Place {game.Backend.Teams.GetMembers().FindIndex(member => member.fighter_id == second.fighter_id) + 1}");
        player.Ask($"BRING IN {comer.name.ToUpperInvariant()}");
        // The comer has just joined and the first leaver is a favourite, so neither may be named
        // to make room for the Brawler.
        Assert.DoesNotContain(LeaverFor(player.Recruit(DataOf(Fighter.Class.Brawler))).name, (string[])[comer.name, first.name]);

        // The class number is added to the token, so recruits of different classes get different
        // tokens.
        static string DataOf(Fighter.Class kind) => $"class_id = {(int)kind}, generation_id = 3, token_id = {10011 + (int)kind}, rarity_id = 2, body_part_top_id = 1034, body_part_body_id = 2096";

        Fighter LeaverFor(Fighter one) => FitOf(one).Leaver!;

        // Looks up the recruit and the members by id at each call, so that a level given with
        // Change counts in the answer.
        Proposal FitOf(Fighter one) => game.Advice.Fit(session.getFighterById(one.fighter_id)!, [.. game.Backend.Teams.GetMembers().Select(member => session.getFighterById(member.fighter_id))]);
    });

    [Fact]
    public void A_rarer_fighter_takes_the_place_of_its_class_even_from_a_favourite() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("story_mark = 1003");
        var rook = session.fighters!.Find(static founder => founder.name == "Rook")!;
        player.Change(rook, "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        Favourites.Add(game, rook.fighter_id);
        // Both recruits are of the class AllRounder and differ in rarity alone. For rarity 2 Rook
        // has to leave, although trained and a favourite. For rarity 1 the proposal must name
        // another member.
        foreach (var (rarity, leaves) in ((int, bool)[])[(2, true), (1, false)])
        {
            var comer = player.Recruit($"class_id = {(int)Fighter.Class.AllRounder}, generation_id = 3, token_id = 10011, rarity_id = {rarity}, body_part_top_id = 1006, body_part_body_id = 2096");
            var fit = game.Advice.Fit(comer, [.. game.Backend.Teams.GetMembers()]);
            // Leaver is read without asking whether the change is advised, so the proposal has to
            // name somebody in both rounds.
            Assert.Equal(leaves, fit.Leaver!.fighter_id == rook.fighter_id);
        }
    });

    [Fact]
    public void A_promising_fighter_is_trained_as_far_as_the_player_can_pay() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 45, dv = 0, ruby = 0, story_mark = 2001");
        player.TrainAll();
        // Recruited after TrainAll, so this fighter is untrained, and its levels have to be paid
        // from what little the player has.
        session.mintedFighter = player.Recruit($"class_id = {(int)Fighter.Class.Duelist}, generation_id = 3, token_id = 10014, rarity_id = {(int)Fighter.Rarity.Epic}, body_part_top_id = 1034, body_part_body_id = 2096");
        var (newcomer, name) = (session.mintedFighter.fighter_id, session.mintedFighter.name);
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("KEEP THE TEAM"));
        player.Picture("team great newcomer", after: .5f);
        // The button says TRAIN and not BRING IN. Training alone changes no place, so the offer is
        // still open afterwards and the stored team is as before.
        player.Click($"TRAIN {name.ToUpperInvariant()}");
        player.Click("TRAIN THE SKILL");
        player.WaitFor(() => player.Sees($"{name} is now level ") && player.Sees("KEEP THE TEAM"));
        player.Picture("team great newcomer trained", after: .5f);
        // How far the money reaches isn't fixed here, so a single level gained is enough.
        Assert.True(session.getFighterById(newcomer)!.level > 1);
        Assert.DoesNotContain(newcomer, Stored(player)[0].FighterIds);
    });

    /// <summary>The only button in the colour of the next step.</summary>
    static string Advised(GamePlayer player) => Assert.Single(player.Widgets().OfType<Button>(), static button => button.Tag is ButtonRole.Primary && button.Visible).Id;

    /// <summary>
    /// Gives the centre of the widget with this Id as a start or an end for a drag. The widget must
    /// exist, as First throws if there is none.
    /// </summary>
    static Point MiddleOf(GamePlayer player, string name) => player.Widgets().First(widget => widget.Id == name).Place().Center;

    [Fact]
    public void A_new_fighter_leaves_trained_skills_usable_and_takes_over_gear() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000");
        // The newcomer is like Anvil, who stands in front. Rook's trained Rampage works from the second and the third place only.
        player.Recruit($"class_id = {(int)Fighter.Class.Bodyguard}, generation_id = 0");
        player.Change(session.fighters![0], "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        Fighter?[] team = [.. game.Backend.Teams.getCurrentTeam()!.fighters];
        // The recruit is the newest in the roster, so it is taken from the end of the list.
        var (rook, anvil, newcomer) = (session.fighters[0], session.fighters[1], session.fighters[^1]);
        var others = team.Where(member => member!.fighter_id != anvil.fighter_id && member.fighter_id != rook.fighter_id).ToArray();
        // Puts Rook in front, where Rampage can't be used. Arrange has to swap the first two and
        // leave the others where they are.
        Fighter?[] bad = [rook, newcomer, .. others];
        Assert.Contains("can't use", TrainedSkills.TellLoss(game, bad, team));
        Assert.Equal([newcomer, rook, .. others], TrainedSkills.Arrange(game, bad));

        player.Give((10011, 1), (10013, 1));
        // Anvil alone is dressed, so the gear that the newcomer takes over later can be traced to
        // one member.
        player.WaitFor(new WornGear(game).With(GearShare.Among(game, [session.getFighterById(anvil.fighter_id)!], packs: false)).PutOn());
        var worn = session.getFighterById(anvil.fighter_id)!.equipments!.ConvertAll(static one => one.item_id);
        // Without worn gear, the takeover checked at the end would prove nothing.
        Assert.NotEmpty(worn);
        // Combat items are shared, and don't change hands.
        player.Give((141, 4));
        player.WaitFor(new WornGear(game).With(GearShare.Among(game, game.Backend.Teams.GetMembers(), packs: true)).PutOn());
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Click("CHANGE");
        // Empties the place of Anvil, and the newcomer picked next takes it.
        player.Click("Remove 1");
        player.Click($"Fighter {newcomer.fighter_id}");
        Assert.Equal($"{newcomer.name} takes over gear of Anvil.", TextMarkup.Strip(player.Texts.Single(static text => text.Contains("takes over gear", StringComparison.Ordinal))));
        player.Click("SAVE");
        // One of Anvil's pieces is enough, as the test doesn't say that all of them suit the
        // newcomer best.
        player.WaitFor(() => session.getFighterById(newcomer.fighter_id)!.equipments!.Exists(one => worn.Contains(one.item_id)));
    });

    [Fact]
    public void Wearing_the_best_can_be_undone() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((10044, 1), (10045, 1));
        player.Set("grit = 0, story_mark = 1001");
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        var before = Worn();
        player.Ask("WEAR THE BEST");
        player.WaitFor(() => player.Sees("UNDO GEAR"));
        player.Picture("team dressed", after: 2);
        var best = Worn();
        Assert.NotEqual(before, best);
        player.Ask("UNDO GEAR");
        Assert.Equal(before, Worn());
        Assert.False(player.Sees("UNDO GEAR"));
        // Dressing again from the same state must give the same gear as the first time.
        player.Ask("WEAR THE BEST");
        Assert.Equal(best, Worn());
        player.GoHome();
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Picture("gym after dressing", after: 3);

        // Lists fighter, slot and item for what is worn. Order sorts the tuples, so two lists can
        // be compared whatever order the session keeps. A fighter without an equipment list adds
        // nothing.
        List<(int, int, int)> Worn() => [.. player.Game.Session.fighters!.SelectMany(static fighter => fighter.equipments ?? [], static (fighter, worn) => (fighter.fighter_id, worn.slot_id, worn.item_id)).Order()];
    });

    [Fact]
    public void Two_fighters_who_need_the_same_item_each_get_one() => screen.Play(player =>
    {
        player.SignIn();
        // 10022 is given twice, so two fighters can wear it at the same time, while 139 is given
        // once.
        player.Give((10022, 1), (10022, 1), (139, 1));
        player.Set("grit = 0, story_mark = 1001");
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("WEAR THE BEST"));
        // Keeps the names on the button before the click. "Gear for Rook, Jinx and Anvil" would
        // leave "Rook, Jinx and Anvil", which is split into three names below.
        var promise = player.Texts.First(static text => text.Contains("Gear for ", StringComparison.Ordinal)).Split("Gear for ")[1];
        player.Ask("WEAR THE BEST");
        Assert.Equal((2, 1), (Count(10022), Count(139)));
        // The message names the gear of every fighter that the button has named.
        string[] names = [.. promise.Split([", ", " and "], default)];
        // One single text must have a part for each of these names, written as the name and a
        // colon.
        player.WaitFor(() => player.Texts.Any(text => Array.TrueForAll(names, name => text.Contains($"{name}: ", StringComparison.Ordinal))));
        player.Picture("team dressed together", after: .5f);

        // Counts fighters and not pieces, so a fighter who wore the item twice would count once.
        int Count(int item) => player.Game.Session.fighters!.Count(fighter => fighter.equipments?.Exists(worn => worn.item_id == item) == true);
    });

    [Fact]
    public void An_item_is_packed_for_battle_with_one_click() => screen.Play(player =>
    {
        player.SignIn();
        // New players own some plasters.
        player.Lose(139);
        // Loads the inventory again, so that the sharing below doesn't reckon with the plasters
        // that are gone.
        player.WaitFor(player.Game.Backend.User.UpdateInventory());
        player.Set("grit = 0, story_mark = 1001");
        // All wear the best.
        player.WaitFor(new WornGear(player.Game).With(GearShare.Among(player.Game, player.Game.Backend.Teams.GetMembers(), packs: false)).PutOn());
        // Given after the dressing, so that nobody carries it yet and the screen has something to
        // pack.
        player.Give((139, 1));
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Ask("PACK FOR THE FIGHT");
        player.WaitFor(() => player.Game.Session.fighters!.Exists(static fighter => fighter.equipments?.Exists(static worn => worn.slot_id == Fighter.CombatItemSlot) == true));
        // With the one item packed there is nothing left to do, so the button has to vanish.
        player.WaitFor(() => !player.Sees("PACK FOR THE FIGHT"));
        player.Picture("item packed", after: .5f);
        // The button doesn't speak of gear when there are only combat items.
        player.GoHome();
        player.Give((140, 1), (141, 1));
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("PACK FOR THE FIGHT"));
        player.Picture("items to pack", after: .5f);
        player.Ask("PACK FOR THE FIGHT");
        // One item was packed in the first round and two in this one, so three fighters carry
        // something. Nobody has lost the earlier item to a new one.
        Assert.Equal(3, player.Game.Session.fighters!.Count(static fighter => fighter.equipments?.Exists(static worn => worn.slot_id == Fighter.CombatItemSlot) == true));
    });

    [Fact]
    public void A_changed_team_is_stored_when_it_is_saved() => Open(player =>
    {
        var members = player.Game.Session.teams![0].FighterIds;
        // The field contains the current name of the team.
        player.Click("Rename");
        // OK without any typing must leave the name as it was.
        player.Click("OK");
        player.WaitFor(() => !player.Game.Screen.HasPopup);
        Assert.Equal("Default Team", Stored(player)[0].teamName);

        player.Click("CHANGE");
        // An editor that has just been opened has changed nothing, so it gives no warning of a
        // weaker team.
        Assert.False(player.Sees("weaker than"));
        player.Click("Remove 3");
        player.WaitFor(() => player.Texts.Any(static text => text.StartsWith("POWER", StringComparison.Ordinal) && text.Contains("  was ", StringComparison.Ordinal)));
        player.Click("CANCEL");
        Assert.Equal(members, Stored(player)[0].FighterIds);

        player.Click("CHANGE");
        player.Click("Remove 3");
        player.Click("Remove 1");
        // Places 3 and 1 are empty now, and the fighter goes into place 1. By index in members,
        // [0, 1, 2, 3] becomes [2, 1, empty, 3].
        player.Click($"Fighter {members[2]}");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("TEAMS"));
        Assert.Equal([members[2], members[1], null, members[3]], Stored(player)[0].FighterIds);

        // Leaving the editor asks whether to save what has changed. Escape is no answer to that.
        player.Click("CHANGE");
        player.Click("Remove 4");
        player.Press(Keys.Escape);
        player.WaitFor(() => player.Sees("SAVE THIS TEAM?"));
        player.Press(Keys.Escape);
        player.WaitFor(() => !player.Game.Screen.HasPopup);
        // The second Escape closed the question but not the editor. The change is still there too,
        // as place 4 has no member to remove.
        Assert.True(player.Sees("CANCEL") && !player.Widgets().Any(static widget => widget.Id == "Remove 4"));
        player.Press(Keys.Escape);
        player.Click("DON'T SAVE");
        player.WaitFor(() => player.Sees("TEAMS"));
        Assert.Equal([members[2], members[1], null, members[3]], Stored(player)[0].FighterIds);
        player.Click("CHANGE");
        player.Click("Remove 4");
        player.Press(Keys.Escape);
        // The same steps as before with the other answer, so now the empty place 4 is stored.
        player.Click("Confirm");
        player.WaitFor(() => player.Sees("TEAMS"));
        Assert.Equal([members[2], members[1], null, null], Stored(player)[0].FighterIds);
    });

    [Fact]
    public void Two_fighters_change_places() => Open(player =>
    {
        var members = player.Game.Session.teams![0].FighterIds;
        player.Drag(MiddleOf(player, "Place 1"), MiddleOf(player, "Place 4"));
        Assert.False(player.Game.Screen.HasPopup, "Letting go is no click.");
        // The dragged fighter is still selected.
        player.Click("Swap 2");
        player.Picture("team 7 swapped", after: .5f);
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("TEAMS"));
        // By index in members, the team starts as [0, 1, 2, 3]. The drag swaps places 1 and 4,
        // which gives [3, 1, 2, 0]. Swap 2 then trades the selected fighter in place 4 with the
        // one in place 2, which gives [3, 0, 2, 1].
        Assert.Equal([members[3], members[0], members[2], members[1]], Stored(player)[0].FighterIds);
    });

    [Fact]
    public void A_new_team_is_named_used_and_deleted() => Open(player =>
    {
        var session = player.Game.Session;
        var (first, fighter) = (session.currentTeamId, session.fighters![0].fighter_id);
        player.Click("NEW");
        // A team without a fighter is refused. The editor stays open, so the click on a fighter
        // can follow directly.
        player.Click("SAVE");
        Assert.True(player.Sees("Need to select at least 1 fighter to save the team."));
        player.Click($"Fighter {fighter}");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("TEAMS"));

        player.Click("Rename");
        player.Erase();
        // The field drops the underscore and the exclamation mark but keeps the space, the hyphen
        // and the digit, so "Wolf Pack-2" is what gets stored.
        player.Type("Wolf_ Pack-2!");
        player.Click("OK");
        player.Click("USE THIS TEAM");
        // The id of the new team isn't known beforehand, so the test waits until the current team
        // is another than the first.
        player.WaitFor(() => session.currentTeamId != first);
        var team = Stored(player).Single(one => one.teamId == session.currentTeamId);
        Assert.Equal(("Wolf Pack-2", fighter), (team.teamName, team.fighterId4));

        player.Click("DELETE");
        // Deleting the team in use makes the first one current again.
        player.WaitFor(() => session.currentTeamId == first);
        Assert.Single(Stored(player));

        player.Click("UNDO");
        player.WaitFor(() => session.currentTeamId != first);
        // The restored team is found by the current id and known by its name and its fighter, so
        // the test doesn't ask for the id from before the deletion.
        team = Stored(player).Single(one => one.teamId == session.currentTeamId);
        Assert.Equal(("Wolf Pack-2", fighter), (team.teamName, team.fighterId4));

        // The arena still follows the player to another team.
        player.Click("Team Default Team");
        player.Click("USE THIS TEAM");
        player.WaitFor(() => session.currentTeamId == first);
        // Called for the fetch alone, so that the two arena ids below are up to date.
        Stored(player);
        Assert.Equal((first, first), (session.attackerTeamId, session.defenderTeamId));
    });

    [Fact]
    public void A_deleted_team_comes_back_without_who_has_left_since() => screen.Play(player =>
    {
        player.SignIn();
        var (session, shop) = (player.Game.Session, player.Game.Backend.Shop);
        player.Set("qel = 5000");
        player.WaitFor(shop.MintOffChainFighter(0));
        // The fighter just minted is the last in the list, and is the one who will leave.
        var (friend, leaver) = (session.fighters![0], session.fighters[^1]);
        player.WaitFor(player.Game.Backend.Teams.AddNewTeam(new() { teamName = "Two", fighters = [leaver, friend, null, null] }));
        // The session has to know the new team before the screen opens, or there would be no "Team
        // Two" to click.
        Stored(player);
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Click("Team Two");
        player.Click("DELETE");
        player.WaitFor(() => player.Sees("UNDO"));
        // The fighter goes between the deletion and the undo, so the team remembered for UNDO
        // names somebody who is no longer there.
        player.WaitFor(shop.DeleteOffChainFighter(leaver.fighter_id));
        player.Click("UNDO");
        player.WaitFor(() => !player.Sees("UNDO"));
        // The place of the missing fighter stays empty. The friend keeps the second place and
        // doesn't move up.
        Assert.Equal([null, friend.fighter_id, null, null], Stored(player).Single(static team => team.teamName == "Two").FighterIds);
    });

    [Fact]
    public void A_new_name_is_stored_at_once_and_disturbs_no_change() => Open(player =>
    {
        var members = player.Game.Session.teams![0].FighterIds;
        player.Click("CHANGE");
        player.Click("Remove 3");
        player.Click("Rename");
        player.Erase();
        player.Type("Wolves");
        player.Click("OK");
        player.WaitFor(() => player.Sees("Wolves"));
        Assert.True(player.Sees("FIGHTERS"));
        // The rename must not store the unfinished line-up along with the name. Place 3 is empty
        // in the editor but still filled in the stored team.
        Assert.Equal(members, Stored(player)[0].FighterIds);
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("TEAMS"));
        // SAVE stores the empty place 3 and has to keep the new name, not the one from when the
        // editing began.
        var team = Stored(player)[0];
        Assert.Equal("Wolves", team.teamName);
        Assert.Equal([members[0], members[1], null, members[3]], team.FighterIds);
    });

    [Fact]
    public void Without_a_team_a_click_on_a_place_creates_the_current_one() => Open(player =>
    {
        player.Click("DELETE");
        player.WaitFor(() => player.Game.Session.teams!.Count == 0);
        // With no team to edit, the click on a place starts a new one.
        player.Click("Place 2");
        player.Click("AUTO FILL");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("IN USE"));
        // There must be exactly one team, and it is current without a click on USE THIS TEAM.
        Assert.Equal(player.Game.Session.currentTeamId, Assert.Single(Stored(player)).teamId);
    });

    [Fact]
    public void Auto_fill_can_be_undone() => Open(player =>
    {
        player.Click("CHANGE");
        player.Click("Remove 3");
        player.Click("Remove 1");
        player.Click("AUTO FILL");
        Assert.Equal(0, CountFree());
        player.Picture("team filled", after: 1);
        player.Click("UNDO");
        // Undo takes back the whole filling at once, but not the two removals before it.
        Assert.Equal(2, CountFree());
        Assert.False(player.Sees("UNDO"));
        player.Click("AUTO FILL");
        // What the player changes afterwards isn't undone.
        player.Click("Remove 2");
        Assert.False(player.Sees("UNDO"));

        // A place counts as free if it has no visible Remove button. Places run from 1 to
        // Team.Size.
        int CountFree() => Enumerable.Range(1, Team.Size).Count(place => !player.Widgets().Any(widget => widget.Id == $"Remove {place}" && widget.Visible));
    });

    [Fact]
    public void A_member_can_be_known_closely_down_to_what_it_wears() => Open(player =>
    {
        var (game, user) = (player.Game, player.Game.Backend.User);
        var (second, glove) = (game.Session.teams![0].fighters[1]!, game.Session.items!.Find(item => item.item_code == "ITM_ATF_002")!);
        // Puts the glove on the second member directly, without the screen. The inventory is
        // loaded again afterwards, so that the session is up to date before the team is shown.
        player.WaitFor(user.SaveEquipment(new Equipment(2, second.fighter_id, glove.rid!.Value)));
        player.WaitFor(user.UpdateInventory());
        player.Click($"Team {game.Session.teams![0].teamName}");
        player.Click("Place 2");
        player.Wait(.5f);
        player.Hold("Worn 2", .8f);
        player.Wait(.5f);
        player.Picture("team 6 artifact");
        Assert.True(player.Sees(glove.GetArtifact(game.Content)!.description));
        // Closes what is open from the top until CloseTop returns false. The loop needs no body,
        // as the call in its condition does the work.
        while (game.Screen.CloseTop()) { }

        // All three skills work from the second position. Selecting one shows only that one.
        player.Click("About 2");
        Assert.Contains("3 of 3 skills work from place 2", Hints());
        // One of them is for the own team.
        Assert.Contains("2 of 3 skills hit place 1 of the other team\n1 of 3 skills help place 4 of your team", Hints());
        // The first click selects the skill, so that the hints count it alone. The second click
        // takes the selection back.
        player.Click("Rampage");
        Assert.Contains("1 of 3 skills work from place 2", Hints());
        player.Click("Rampage");
        Assert.Contains("3 of 3 skills work from place 2", Hints());
        player.Click("SKILL SET");
        player.Click("Custom Skill");
        player.Click("APPLY");
        player.WaitFor(() => !game.Screen.HasPopup);
        Assert.NotEmpty(game.Session.getFighterById(second.fighter_id)!.customSkills);
        player.Click("DETAILS");
        player.WaitForScene("FighterInfo");
        Assert.True(player.Sees(second.name));
        // The arrows lead through the team as it stands: the front is on the right.
        foreach (var (arrow, place) in ((string, int)[])[("Next", 0), ("Next", 3), ("Previous", 0), ("Previous", 1)])
        {
            // The walk starts at index 1. Next leads to 0 and from there on to 3, and Previous
            // leads back over 0 to 1.
            player.Click(arrow);
            player.WaitFor(() => player.Sees(game.Session.teams![0].fighters[place]!.name));
            player.Wait(2);
        }
        player.Click("Back");
        player.WaitForScene("TeamSetup");
        // Escape first closes what the fighter's panel shows.
        player.Click("About 2");
        player.Press(Keys.Escape);
        player.StaysIn("TeamSetup");
        player.Press(Keys.Escape);
        player.WaitForScene("Lobby");

        // Joins the tooltips of the widgets, one to a line. A widget without a tooltip gives an
        // empty line, as Join treats null as an empty text.
        string Hints() => string.Join('\n', player.Widgets().Select(static widget => widget.Tooltip));
    });

    [Fact]
    public void The_arrows_lead_through_the_team_and_then_through_the_others() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 5000");
        // The recruit is in the roster but not in the team. Next from the front member must reach
        // it, and not go round to the last place.
        var (front, other) = (player.Game.Session.teams![0].fighters[0]!, player.Recruit("level = 1"));
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Click("About 1");
        player.Click("DETAILS");
        player.WaitForScene("FighterInfo");
        foreach (var (arrow, fighter) in ((string, Fighter)[])[("Next", other), ("Previous", front)])
        {
            player.Click(arrow);
            player.WaitFor(() => player.Sees(fighter.name));
            player.Wait(2);
        }
    });

    [Fact]
    public void What_the_server_refuses_changes_nothing() => Open(player =>
    {
        var team = player.Game.Session.teams![0];
        // ToList copies the places, since a reference to the same list couldn't show whether the
        // editing or the refusal has changed it.
        var members = team.fighters.ToList();
        player.Click("CHANGE");
        player.Click("Remove 1");
        // The team has been deleted elsewhere in the meantime.
        (team.teamId, player.Game.Session.selectedTeamId) = (4711, 4711);
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("This team"));
        Assert.Equal(members, team.fighters);
        Assert.True(player.Sees("FIGHTERS"), "The change can still be saved or cancelled.");
    });
}
