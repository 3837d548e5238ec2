using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Pve;
using Dorvane.Client.Roster;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using DV;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Roster;

[Collection(ScreenCollection.Name)]
public sealed class TeamTests(ScreenFixture screen)
{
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
        var fetching = player.Game.Backend.Teams.fetchTeam();
        player.WaitFor(() => fetching.IsCompleted);
        return player.Game.Session.teams!;
    }

    [Fact]
    public void Whoever_would_make_the_team_stronger_is_not_left_at_home() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 5000");
        var talent = player.Recruit("""
            token_id = 10011, class_id = 8, rarity_id = 5, generation_id = 3, body_part_top_id = 1077, body_part_body_id = 2029, level = 6,
            skill_upgrade_1 = 1, skill_upgrade_2 = 2, stats_upgrade_1 = 1, stats_upgrade_2 = 1, stats_upgrade_3 = 1, skillpoint_upgrade_1 = 1, skillpoint_upgrade_2 = 1
            """);
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("THE TEAM TO COME"));
        player.Picture("team plan", after: .5f);
        var plan = player.Game.Settings.GetString(SavedKeys.TeamPlan(player.Game.Session));
        player.Click($"BRING IN {talent.name.ToUpperInvariant()}");
        player.WaitFor(() => player.Sees($"{talent.name} replaces "));
        player.WaitFor(() => player.Sees("your old team"));
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Team saved"));
        // A step on the way changes nothing about where it leads.
        player.WaitFor(() => player.Game.Talents.IsOver);
        Assert.Equal(plan, player.Game.Settings.GetString(SavedKeys.TeamPlan(player.Game.Session)));
        Assert.Contains(player.Game.Backend.Teams.getCurrentTeam()!.fighters, member => member?.fighter_id == talent.fighter_id);
    });

    [Fact]
    public void The_best_possible_team_is_formed_at_once_and_then_nobody_else_is_offered() => screen.Play(player =>
    {
        TrainEverybody(player);
        var (game, session) = (player.Game, player.Game.Session);
        player.Click("FORM A STRONGER TEAM");
        var plan = TeamPlan.Known(game, game.Backend.Teams.GetMembers())!;
        player.WaitFor(() => player.Sees("your old team"));
        player.Picture("team formed", after: .5f);
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Team saved"));
        Assert.Equal(plan.Members, Stored(player)[0].FighterIds.Select(static id => id ?? 0));
        player.WaitFor(() => game.Talents.IsOver);
        Assert.Null(game.Talents.Known(game.Backend.Teams.GetMembers()));

        // Whom the player prefers from now on stays.
        var team = game.Backend.Teams.getCurrentTeam()!;
        var friend = session.fighters!.First(fighter => !team.fighters.Contains(fighter));
        team.fighters = [.. team.fighters.Select((member, place) => place == 0 ? friend : member)];
        player.WaitFor(game.Backend.Teams.UpdateTeam(team));
        var next = game.Talents.Find(game.Backend.Teams.GetMembers());
        player.WaitFor(next);
        Assert.Null(next.Result);
    });

    [Fact]
    public void Who_likes_the_old_team_better_hears_the_advice_only_once() => screen.Play(player =>
    {
        TrainEverybody(player);
        player.Click("FORM A STRONGER TEAM");
        player.Click("CANCEL");
        player.WaitFor(() => player.Game.Talents.IsOver);
        player.GoHome();
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Game.Talents.IsOver);
        player.Wait(.5f);
        Assert.False(player.Sees("FORM A STRONGER TEAM") || player.Sees("BRING IN"));
    });

    [Fact]
    public void Several_new_members_are_kept_while_they_still_learn() => screen.Play(player =>
    {
        TrainEverybody(player, level: 5);
        player.Click("FORM A STRONGER TEAM");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Team saved"));
        Assert.True(FormedTeam.Holds(player.Game, Challenge.Ahead(player.Game)!.Stage));
    });

    /// <summary>Opens the team screen of a club with three better fighters. The founders have learnt everything.</summary>
    /// <param name="level">Of the better ones.</param>
    static void TrainEverybody(GamePlayer player, int level = Fighter.HighestLevel)
    {
        player.SignIn();
        player.Set("qel = 5000, grit = 0");
        foreach (var kind in (Fighter.Class[])[Fighter.Class.Destroyer, Fighter.Class.Brawler, Fighter.Class.Stalker])
            player.Recruit($"token_id = 10011, class_id = {(int)kind}, rarity_id = 4, generation_id = 3, body_part_top_id = 1077, body_part_body_id = 2029");
        foreach (var fighter in player.Game.Session.fighters!)
            player.Change(fighter, $"level = {(fighter.IsFounder() ? 6 : level)}, exp = 1000, skill_upgrade_1 = 1, skill_upgrade_2 = 2, stats_upgrade_1 = 1, stats_upgrade_2 = 1, stats_upgrade_3 = 1");
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
    }

    [Fact]
    public void Auto_fill_takes_no_stronger_team_away_and_is_not_contradicted() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 5000");
        var talent = player.Recruit("token_id = 10011, class_id = 8, rarity_id = 5, generation_id = 3, body_part_top_id = 1077, body_part_body_id = 2029, level = 6, exp = 1000");
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("THE TEAM TO COME"));
        player.Click("CHANGE");
        player.WaitFor(() => player.Sees("USE THE STRONGER TEAM"));
        player.Click("Remove 1");
        player.Click("AUTO FILL");
        player.WaitFor(() => player.Sees("UNDO"));
        Assert.False(player.Sees("USE THE STRONGER TEAM"));
        player.Click("Remove 1");
        player.Click($"Fighter {talent.fighter_id}");
        player.Click("AUTO FILL");
        player.WaitFor(() => player.Sees("Your team stays"));
        Assert.False(player.Sees("UNDO"));
    });

    [Fact]
    public void Auto_fill_finds_the_stronger_team_that_a_few_changes_lead_to() => screen.Play(player =>
    {
        player.SignIn();
        var team = player.Game.Backend.Teams.getCurrentTeam()!;
        // The Trickster stands in front, and the Bodyguard in the back.
        team.fighters.Reverse();
        player.WaitFor(player.Game.Backend.Teams.UpdateTeam(team));
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Click("CHANGE");
        player.Click("AUTO FILL");
        player.WaitFor(() => player.Sees("UNDO") && player.Sees("stronger than your old team"));
    });

    [Fact]
    public void Once_nobody_in_the_team_can_learn_more_the_lobby_names_who_would_do_better() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        player.LoseBoxes();
        player.Set("qel = 5000, grit = 5000, dv = 500, ruby = 5000");
        foreach (var founder in session.fighters!.ToList())
            player.Change(founder, "level = 6, exp = 1000, skill_upgrade_1 = 1, skill_upgrade_2 = 2, stats_upgrade_1 = 1, stats_upgrade_2 = 1, stats_upgrade_3 = 1");
        var talent = player.Recruit("token_id = 10011, class_id = 7, rarity_id = 2, generation_id = 3, body_part_top_id = 1034, body_part_body_id = 2096").name;
        player.Set("story_mark = 1001");
        player.Click("QUESTS");
        player.WaitForScene("Quest");
        player.GoHome();
        player.Click($"BRING IN {talent.ToUpperInvariant()}");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("once at level 6"));
        player.Click("TRAIN");
        player.Click("TRAIN THE SKILL");
        player.Click("GREAT!");
        // Training changes nobody's place.
        player.WaitFor(() => player.Sees($"{talent} is now level 6"));
        Assert.False(IsIn());
        player.Click("SAVE");
        player.WaitFor(IsIn);
        player.Press(Keys.Escape);
        player.Picture("team with a way back", after: .5f);
        player.Ask("OLD TEAM BACK");
        Assert.False(IsIn() || player.Sees("OLD TEAM BACK"));

        bool IsIn() => player.Game.Backend.Teams.getCurrentTeam()!.fighters.Exists(member => member?.name == talent);
    });

    [Fact]
    public void Somebody_new_is_trained_to_the_level_of_the_team_with_one_press_for_the_price_that_was_told() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        player.Set("qel = 5000");
        foreach (var founder in session.fighters!.ToList()) player.Change(founder, "level = 4, exp = 240, stats_upgrade_1 = 1, stats_upgrade_2 = 1");
        var newcomer = player.Recruit("token_id = 10011, class_id = 8, rarity_id = 5, generation_id = 3, body_part_top_id = 1077, body_part_body_id = 2029").fighter_id;
        Open("grit = 130, dv = 0, ruby = 0");
        // There isn't enough for the level of the team, but the team gets stronger before.
        player.WaitFor(() => player.Sees("to level 3 for") && player.Sees("TO LEVEL 3 FOR"));
        Open("grit = 30, dv = 0, ruby = 0");
        // No training can be paid, but the team is stronger without it. Still, the player decides.
        player.WaitFor(() => player.Sees("even at level 1"));
        player.Picture("team newcomer", after: .5f);
        // Another member can make room instead. The player sees at once how the team would do then.
        string Spared() => player.Texts.FirstOrDefault(static text => text.StartsWith("IN PLACE OF ", StringComparison.Ordinal), "");
        var (spared, name) = (Spared(), session.fighters![^1].name.ToUpperInvariant());
        player.Click($"{name} HERE?");
        player.WaitFor(() => Spared() is { Length: > 0 } other && other != spared);
        Assert.True((player.Sees("your old team") || player.Sees("strong enough")) && player.Sees($"BRING IN {name}"));
        player.Click("KEEP THE TEAM");
        Assert.True(player.Sees("TEAMS"));
        Assert.DoesNotContain(newcomer, Stored(player)[0].FighterIds);

        Open("grit = 250, dv = 10, ruby = 60");
        player.WaitFor(() => player.Sees("to level 4 for"));
        player.Click($"BRING IN {session.fighters[^1].name.ToUpperInvariant()}");
        player.WaitFor(() => player.Sees("TO LEVEL 4 FOR 240 GRIT + 8 DV + 40 RUBY"));
        // What the levels bring is the player's choice, and nothing is paid before.
        player.Click("Core 2 2");
        player.Picture("team newcomer chooses", after: .5f);
        Assert.Equal(250, session.wallet!.grit);
        player.Click("TRAIN THE SKILL");
        player.Click("GO ON");
        // The same notice tells what the training has changed.
        player.WaitFor(() => player.Texts.Any(static text => text.Contains("fights for you now, in place of ", StringComparison.Ordinal) && text.Contains("DMG ", StringComparison.Ordinal)));
        Assert.Equal((10, 2, 20), (session.wallet!.grit, session.wallet.dv, session.wallet.ruby));
        var trained = session.getFighterById(newcomer)!;
        Assert.Equal((4, 0, 2), (trained.level, trained.skill_point, trained.GetCorePathUpgradedAtLevel(2)));
        Assert.Contains(newcomer, Stored(player)[0].FighterIds);

        void Open(string balances)
        {
            player.Set(balances);
            session.mintedFighter = session.getFighterById(newcomer);
            player.Game.Scenes.Load("TeamSetup");
            player.WaitForScene("TeamSetup");
        }
    });

    [Fact]
    public void An_offer_waits_while_the_team_is_changed_and_is_answered_when_that_is_saved() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, story_mark = 1001");
        session.mintedFighter = player.Recruit($"class_id = {(int)Fighter.Class.Destroyer}, generation_id = 3, token_id = 10011, rarity_id = 2, body_part_top_id = 1034, body_part_body_id = 2096");
        var comer = session.mintedFighter;
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("KEEP THE TEAM") && player.Sees("IN PLACE OF "));
        SwapTwo();
        Assert.False(player.Sees("KEEP THE TEAM"));
        player.Click("CANCEL");
        Assert.True(player.Sees("KEEP THE TEAM") && player.Sees("IN PLACE OF "));
        // Beside the team, and in it.
        Assert.Equal(2, player.Texts.Count(text => text.StartsWith(comer.name + "\n", StringComparison.Ordinal)));
        SwapTwo();
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Team saved"));
        Assert.Contains(comer.fighter_id, Stored(player)[0].FighterIds);
        Assert.False(player.Sees("KEEP THE TEAM"));

        void SwapTwo() => player.Drag(MiddleOf(player, "Place 1"), MiddleOf(player, "Place 2"));
    });

    /// <summary>The only button in the colour of the next step.</summary>
    static string Advised(GamePlayer player) => Assert.Single(player.Widgets().OfType<Button>(), static button => button.Tag is ButtonRole.Primary && button.Visible).Id;

    static Point MiddleOf(GamePlayer player, string name) => player.Widgets().First(widget => widget.Id == name).Place().Center;

    [Fact]
    public void Somebody_new_makes_nobody_leave_whom_the_player_has_trained() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        // In the first district, everybody new gets to play. At the end of the story, no line-up here wins a wave, so only the team itself counts.
        player.Set("qel = 5000, story_mark = 10001");
        player.Recruit(DataOf(Fighter.Class.AllRounder));
        foreach (var trained in (int[])[0, 2])
            player.Change(session.fighters![trained], "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        // This one would only be of use in place of a trained fighter.
        Offer(Fighter.Class.AllRounder);
        player.WaitFor(() => player.Sees("waits on the bench: you have trained"));
        player.Picture("team bench", after: .5f);
        player.Click(player.Texts.First(static text => text.StartsWith("Rook\n", StringComparison.Ordinal)));
        player.WaitFor(() => player.Sees("IN PLACE OF ROOK") && player.Sees("nobody could call a team combination"));
        player.Picture("team bench for the last caller", after: .5f);
        // Even somebody great only takes the place of a member who has learnt nothing yet.
        player.Change(session.fighters![^1], $"class_id = {(int)Fighter.Class.Destroyer}, level = 6");
        session.fighters[0].level = 2;
        Fighter?[] team = [.. game.Backend.Teams.getCurrentTeam()!.fighters];
        Assert.Equal([false, true], new[] { "Rook", "Anvil" }.Select(name => Proposal.Try(new(game, team), session.fighters[^1], Array.Find(team, member => member!.name == name)!).IsWorthIt));
        // This one is stronger than somebody who has learnt nothing yet.
        var comer = Offer(Fighter.Class.Destroyer);
        player.Click($"BRING IN {comer.name.ToUpperInvariant()}");
        player.WaitFor(() => player.Sees("fights for you now, in place of Anvil"));
        player.WaitFor(() => game.Talents.IsOver && TeamPlan.Known(game, game.Backend.Teams.GetMembers()) is not null);
        // What the game has proposed it doesn't take back.
        Assert.DoesNotContain(TeamPlan.Known(game, game.Backend.Teams.GetMembers())!.Missing(game, game.Backend.Teams.GetMembers()), static member => member.name == "Anvil");
        player.Picture("team after a proposal", after: 4);

        static string DataOf(Fighter.Class kind) => $"class_id = {(int)kind}, level = 1, generation_id = 3, token_id = 10011, rarity_id = 2, body_part_top_id = 1034, body_part_body_id = 2096";

        Fighter Offer(Fighter.Class kind)
        {
            player.Change(session.fighters![^1], DataOf(kind));
            session.mintedFighter = session.fighters[^1];
            game.Scenes.Load("TeamSetup");
            player.WaitForScene("TeamSetup");
            return session.fighters[^1];
        }
    });

    [Fact]
    public void Among_trained_members_whoever_the_team_misses_least_makes_room() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 400, story_mark = 1003");
        foreach (var founder in session.fighters!.ToList()) player.Change(founder, "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        session.mintedFighter = player.Recruit($"class_id = {(int)Fighter.Class.Destroyer}, generation_id = 3, token_id = 10011, rarity_id = 2, body_part_top_id = 1034, body_part_body_id = 2096");
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        // The team wins as much in place of Anvil or Rook. But only Rook calls team combinations, and Anvil was trained first.
        player.WaitFor(() => player.Sees("to replace Sable") && player.Sees("Sable keeps all levels"));
        // The places and the large button say the same as the text.
        Assert.True(player.Sees("IN PLACE OF SABLE"));
        Assert.StartsWith("BRING IN ", Advised(player), StringComparison.Ordinal);
        player.Picture("team trained members", after: .5f);
        // The player can choose otherwise.
        player.Click(player.Texts.First(static text => text.StartsWith("Anvil\n", StringComparison.Ordinal)));
        player.WaitFor(() => player.Sees("IN PLACE OF ANVIL") && player.Sees("Anvil keeps all levels"));
    });

    [Fact]
    public void Whom_the_game_has_asked_to_train_first_keeps_the_place_when_the_streets_send_somebody() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 400, story_mark = 1003");
        // Rook has made room for the first one already.
        foreach (var (kind, token, level) in ((Fighter.Class, int, int)[])[(Fighter.Class.Acrobat, 10014, 3), (Fighter.Class.Destroyer, 10011, 1)])
            player.Recruit($"class_id = {(int)kind}, level = {level}, generation_id = 3, token_id = {token}, rarity_id = 2, body_part_top_id = 1034, body_part_body_id = 2096");
        foreach (var founder in session.fighters!.Where(static fighter => fighter.IsFounder() && fighter.name != "Rook").ToList())
            player.Change(founder, "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        Fighter?[] team = [.. game.Backend.Teams.GetMembers().Select(member => member.name == "Rook" ? session.fighters![4] : session.getFighterById(member.fighter_id))];
        player.WaitFor(LevelPrice.Learn(game));
        var comer = session.fighters![5];
        var proposal = Debut.Plan(game, Proposal.Find(game, comer, team), team, Proposal.LeaversFor(comer, team));
        Assert.NotEqual("Anvil", proposal.Leaver!.name);
        Assert.True(new OfferWords(game, proposal, team).Recommends);
    });

    [Fact]
    public void Whom_the_player_has_just_trained_makes_no_room_on_the_first_evening_and_who_calls_the_combinations_only_for_a_clear_gain() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 120, story_mark = 1002");
        const string trained = "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1";
        player.Change(Named("Anvil"), trained);
        player.Recruit($"class_id = {(int)Fighter.Class.Destroyer}, {trained}, generation_id = 3, token_id = 10014, rarity_id = 2");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click($"Fighter {Named("Sable").fighter_id}");
        player.Wait(1.5f);
        player.Click("LEVEL UP");
        player.WaitFor(() => Named("Sable").level == 3);

        Fighter?[] team = [.. game.Backend.Teams.GetMembers().Select(member => session.getFighterById(member.fighter_id))];
        var judging = game.Talents.Judge(session.fighters![^1], team);
        player.WaitFor(judging);
        Assert.Equal("Rook", judging.Result.Leaver!.name);
        Assert.True(new OfferWords(game, judging.Result, team).Recommends);
        // Without a clear gain, that is for the player to decide, and so is the place of whoever was trained last.
        foreach (var other in (Proposal[])[judging.Result with { Share = .62f, Now = .62f, Debut = "", Second = null }, Proposal.Find(game, session.fighters[^1], team, [Array.Find(team, static member => member!.name == "Sable")!])])
        {
            var words = new OfferWords(game, other, team);
            Assert.False(words.Recommends);
            Assert.Contains("it is a close choice", words.Tell());
            Assert.True(new OfferWords(game, other with { IsAsked = true }, team).Recommends);
        }

        // Once Jinx is trained too, nobody is sent away for a beginner with whom the team is weaker.
        player.Change(Named("Jinx"), trained);
        player.Change(session.fighters![^1], $"class_id = {(int)Fighter.Class.Acrobat}, level = 1, exp = 0, skill_upgrade_1 = 0, stats_upgrade_1 = 0, skillpoint_upgrade_1 = 0");
        team = [.. game.Backend.Teams.GetMembers().Select(member => session.getFighterById(member.fighter_id))];
        var proposal = Debut.Plan(game, Proposal.Find(game, session.fighters[^1], team), team, Proposal.LeaversFor(session.fighters[^1], team));
        Assert.Equal("Rook", proposal.Leaver!.name);

        Fighter Named(string name) => session.fighters!.Find(fighter => fighter.name == name)!;
    });

    [Fact]
    public void The_first_recruit_replaces_nobody_whom_the_game_has_led_to_train_and_otherwise_leaves_a_choice() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 120, story_mark = 1001");
        player.WaitFor(LevelPrice.Learn(game));
        List<string> trained = [];
        for (var training = 0; training < 3; training++)
        {
            var next = GrowthStep.FindTrainee(game)!;
            trained.Add(next.name);
            Train(next);
        }
        Assert.Equal(["Anvil", "Jinx", "Rook"], trained);
        player.Set("story_mark = 1002");
        Assert.NotEqual("Sable", GrowthStep.Of(game, game.Backend.Teams.GetMembers()).Fighter?.name);

        player.Recruit($"class_id = {(int)Fighter.Class.Destroyer}, generation_id = 3, token_id = 10014, rarity_id = 2, body_part_top_id = 1034, body_part_body_id = 2096");
        var words = Judge(out var proposal);
        Assert.Equal(("Sable", 1, null, true), (proposal.Leaver!.name, proposal.Leaver.level, proposal.Second, words.Recommends));
        // Once she is trained too, the place counts in which the team wins most. Whoever would rather keep that member reads who else could go.
        Train(proposal.Leaver);
        player.Change(session.fighters!.Find(static fighter => fighter.name == "Jinx")!, "level = 2, exp = 40, skill_upgrade_1 = 0, skillpoint_upgrade_1 = 0");
        words = Judge(out proposal);
        Assert.Equal(("Anvil", "Sable", true), (proposal.Leaver!.name, proposal.Second?.Leaver?.name, words.Recommends));
        Assert.True(proposal.Now > proposal.Second!.Now);
        Assert.Contains("To keep Anvil, click <color=gold>Sable</color>:", words.Tell());
        // The only one who calls team combinations goes where all others have been trained too and the team wins clearly more.
        player.Change(proposal.Who, $"class_id = {(int)Fighter.Class.Bodyguard}");
        words = Judge(out proposal);
        Assert.Equal(("Rook", "Sable", true), (proposal.Leaver!.name, proposal.Second?.Leaver?.name, words.Recommends));
        session.mintedFighter = proposal.Who;
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.Picture("team second choice", after: 1);
        Assert.Equal($"BRING IN {proposal.Who.name.ToUpperInvariant()}", Advised(player));

        void Train(Fighter fighter) => player.Change(session.getFighterById(fighter.fighter_id)!, "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");

        OfferWords Judge(out Proposal proposal)
        {
            Fighter?[] team = [.. game.Backend.Teams.GetMembers().Select(member => session.getFighterById(member.fighter_id))];
            var judging = game.Talents.Judge(session.fighters![^1], team);
            player.WaitFor(judging);
            proposal = judging.Result;
            return new(game, proposal, team);
        }
    });

    [Fact]
    public void Whoever_was_trained_after_good_advice_hears_nothing_worse_then() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 120, story_mark = 1002");
        player.Change(session.fighters!.Find(static fighter => fighter.name == "Anvil")!, "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        player.Recruit($"class_id = {(int)Fighter.Class.Bodyguard}, generation_id = 3, token_id = 10014, rarity_id = 2, body_part_top_id = 1034, body_part_body_id = 2096");
        var before = Judge();
        Assert.StartsWith("<color=good>Would help your team</color> in place of ", before, StringComparison.Ordinal);
        // With this class, the comparison after the training turns out worse.
        player.Change(session.fighters![^1], $"class_id = {(int)Fighter.Class.Stalker}, level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        Assert.Equal(before, Judge());
        // Nobody has promised anything about another team.
        player.Change(session.fighters!.Find(static fighter => fighter.name == "Jinx")!, "level = 2, exp = 40");
        Assert.NotEqual(before, Judge());

        string Judge()
        {
            Fighter?[] team = [.. game.Backend.Teams.GetMembers().Select(member => session.getFighterById(member.fighter_id))];
            var judging = game.Talents.Judge(session.fighters![^1], team);
            player.WaitFor(judging);
            return new OfferWords(game, judging.Result, team).Brief;
        }
    });

    [Fact]
    public void Nobody_is_offered_in_place_of_somebody_who_has_joined_and_not_fought_yet() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 400, story_mark = 2001");
        foreach (var (kind, token, rarity) in ((Fighter.Class, int, int)[])[(Fighter.Class.Stalker, 10014, 1), (Fighter.Class.Destroyer, 10011, 4)])
            player.Recruit($"class_id = {(int)kind}, generation_id = 3, token_id = {token}, rarity_id = {rarity}, body_part_top_id = 1034, body_part_body_id = 2096");
        foreach (var founder in session.fighters!.Take(4).ToList()) player.Change(founder, "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        var (joined, comer) = (session.fighters![4], session.fighters[5]);
        Fighter?[] team = [.. game.Backend.Teams.GetMembers().Select(member => member.name == "Anvil" ? joined : session.getFighterById(member.fighter_id))];
        Assert.NotEqual(joined, Judge().Leaver);
        // The game remembers everybody as they were in their last fight.
        game.Settings.SetString(SavedKeys.FormerSelf(session, joined), "{}");
        Assert.Equal(joined, Judge().Leaver);

        Proposal Judge()
        {
            var judged = game.Talents.Judge(comer, team);
            player.WaitFor(judged);
            return judged.Result;
        }
    });

    [Fact]
    public void Somebody_weaker_plays_in_the_first_district_and_later_hears_from_which_level() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 0");
        player.Recruit($"class_id = {(int)Fighter.Class.Stalker}, generation_id = 3, token_id = 10014, rarity_id = 1, body_part_top_id = 0, body_part_body_id = 0");
        // In the second district, and before a fight that the team wouldn't get through.
        foreach (var won in (int[])[2001, 1008])
        {
            player.Set($"story_mark = {won}");
            Open();
            player.WaitFor(() => player.Sees("'s turn comes at level "));
            player.Picture("team weaker newcomer", after: .5f);
        }
        player.Set("story_mark = 1002");
        Open();
        // The team would get through the next fight, but it is stronger as it is.
        player.WaitFor(() => player.Sees("Your current team is stronger"));
        Assert.Equal("KEEP THE TEAM", Advised(player));
        player.Click($"BRING IN {session.fighters![^1].name.ToUpperInvariant()}");
        player.WaitFor(() => player.Sees("fights for you now"));
        Assert.False(player.Sees("weaker than"));

        void Open()
        {
            session.mintedFighter = session.fighters![^1];
            game.Scenes.Load("TeamSetup");
            player.WaitForScene("TeamSetup");
        }
    });

    [Fact]
    public void Somebody_great_whom_a_trained_team_does_not_need_yet_is_to_be_trained() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, grit = 2000, dv = 0, ruby = 0, story_mark = 2001");
        foreach (var member in session.fighters!.ToList())
            player.Change(member, "level = 6, exp = 1000, skill_upgrade_1 = 1, skill_upgrade_2 = 2, stats_upgrade_1 = 1, stats_upgrade_2 = 1, stats_upgrade_3 = 1");
        session.mintedFighter = player.Recruit($"class_id = {(int)Fighter.Class.Stalker}, generation_id = 3, token_id = 10014, rarity_id = {(int)Fighter.Rarity.Epic}, body_part_top_id = 1034, body_part_body_id = 2096");
        var (newcomer, name) = (session.mintedFighter.fighter_id, session.mintedFighter.name);
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("KEEP THE TEAM"));
        player.Picture("team great newcomer", after: .5f);
        // What the newcomer is good at comes first.
        Assert.True(player.Sees("Level 6 brings Blockbuster bomb"));
        // One press takes all levels that can be paid, and the player still decides about the team.
        Assert.True(player.Sees("TO LEVEL 3 FOR 120 GRIT"));
        // Nothing is asked for while somebody else would help the team more, even if that one has learnt everything.
        Fighter?[] team = [.. game.Backend.Teams.GetMembers()];
        var judging = game.Talents.Judge(session.getFighterById(newcomer)!, team);
        player.WaitFor(judging);
        Assert.False(new OfferWords(game, judging.Result with { Rival = team[0] }, team).IsToTrain);
        player.Click($"TRAIN {name.ToUpperInvariant()}");
        player.Click("TRAIN THE SKILL");
        player.Click("GO ON");
        player.WaitFor(() => player.Sees($"{name} is now level 3") && player.Sees("KEEP THE TEAM"));
        player.Picture("team great newcomer trained", after: .5f);
        Assert.True(player.Sees("8 DV, 40 RUBY missing for level 4"));
        Assert.Equal(3, session.getFighterById(newcomer)!.level);
        Assert.DoesNotContain(newcomer, Stored(player)[0].FighterIds);
    });

    [Fact]
    public void Somebody_new_who_is_trained_already_is_let_in_where_that_gives_the_team_more_power() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, story_mark = 1001");
        // Nobody else calls team combinations, but Rook has learnt nothing, and the team wins clearly more.
        foreach (var trained in session.fighters!.Where(static fighter => fighter.name != "Rook").ToList()) player.Change(trained, "level = 3, exp = 120");
        session.mintedFighter = player.Recruit($"class_id = {(int)Fighter.Class.Acrobat}, level = 3, exp = 120, generation_id = 3, token_id = 10014, rarity_id = 2");
        var power = Power.Of(game, game.Backend.Teams.GetMembers());
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("KEEP THE TEAM"));
        player.Picture("team trained newcomer", after: .5f);
        var advice = Advised(player);
        Assert.Equal($"BRING IN {session.fighters![^1].name.ToUpperInvariant()}", advice);
        player.Click(advice);
        player.WaitFor(() => player.Sees("fights for you now, in place of Rook"));
        Assert.True(Power.Of(game, game.Backend.Teams.GetMembers()) > power);
    });

    [Fact]
    public void The_next_visit_gives_the_same_advice_about_who_is_new() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        // With things in the bag, the team could be offered those first.
        player.Forget("item");
        // The first one helps the team, also more than the second, whose victories cost the last team combination.
        player.Set("qel = 5000, grit = 0, story_mark = 1001");
        var best = Win(Fighter.Class.Destroyer, "BRING IN ");
        Return();
        // In the first district, the second one gets to play all the same.
        Win(Fighter.Class.Duelist, "BRING IN ");
        Return();

        string Win(Fighter.Class kind, string advice)
        {
            var comer = session.mintedFighter = player.Recruit($"class_id = {(int)kind}, generation_id = 3, token_id = 10011, rarity_id = 2, body_part_top_id = 1034, body_part_body_id = 2096");
            game.Scenes.Load("TeamSetup");
            player.WaitForScene("TeamSetup");
            player.WaitFor(() => player.Sees("KEEP THE TEAM"));
            Assert.StartsWith(advice, Advised(player), StringComparison.Ordinal);
            return comer.name;
        }

        void Return()
        {
            player.Click("KEEP THE TEAM");
            player.GoHome();
            player.Click("TEAM");
            player.WaitForScene("TeamSetup");
            player.WaitFor(() => player.Texts.Any(text => text.StartsWith($"BRING IN {best.ToUpperInvariant()}\n", StringComparison.Ordinal)));
        }
    });

    [Fact]
    public void Somebody_new_takes_nobody_a_trained_skill_but_can_take_over_what_was_worn() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000");
        // The newcomer is like Anvil, who stands in front. Rook's trained Rampage works from the second and the third place only.
        player.Recruit($"class_id = {(int)Fighter.Class.Bodyguard}, generation_id = 0");
        player.Change(session.fighters![0], "level = 3, exp = 120, skill_upgrade_1 = 1, stats_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        Fighter?[] team = [.. game.Backend.Teams.getCurrentTeam()!.fighters];
        var (rook, anvil, newcomer) = (session.fighters[0], session.fighters[1], session.fighters[^1]);
        var others = team.Where(member => member!.fighter_id != anvil.fighter_id && member.fighter_id != rook.fighter_id).ToArray();
        Fighter?[] bad = [rook, newcomer, .. others];
        Assert.Contains("can't use", TrainedSkills.TellLoss(game, bad, team));
        Assert.Equal([newcomer, rook, .. others], TrainedSkills.Orders(game, bad, newcomer)[0].LineUp);

        player.Give((10011, 1), (10013, 1));
        player.WaitFor(Outfit.WearBest(game, anvil.fighter_id));
        var worn = session.getFighterById(anvil.fighter_id)!.equipments!.ConvertAll(static one => one.item_id);
        Assert.NotEmpty(worn);
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Click("CHANGE");
        player.Click("Remove 1");
        player.Click($"Fighter {newcomer.fighter_id}");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("ANVIL'S THINGS"));
        player.Picture("team things", after: .5f);
        // Whoever closes the question can still answer it on the page.
        player.Press(Keys.Escape);
        player.Click("TAKE ANVIL'S THINGS");
        player.WaitFor(() => session.getFighterById(newcomer.fighter_id)!.equipments!.Exists(one => worn.Contains(one.item_id)));
    });

    [Fact]
    public void Whom_the_player_has_armed_keeps_the_things_until_he_says_otherwise() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        player.Set("qel = 5000, story_mark = 1001");
        player.Forget("item");
        player.Give((10011, 1), (10013, 1));
        foreach (var founder in session.fighters!.ToList()) GrowthStep.Favour(game, founder.fighter_id);
        player.WaitFor(Outfit.WearBest(game, session.fighters![1].fighter_id));
        session.mintedFighter = player.Recruit($"class_id = {(int)Fighter.Class.Bodyguard}, generation_id = 3, token_id = 10011, rarity_id = 2");
        game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("KEEP THE TEAM"));
        // Anvil wears something.
        Assert.True(player.Sees("IN PLACE OF ANVIL"));
        player.Click($"BRING IN {session.fighters![^1].name.ToUpperInvariant()}");
        player.WaitFor(() => player.Sees("ANVIL'S THINGS"));
        Assert.NotEmpty(session.fighters[1].equipments!);
        Assert.Empty(session.fighters[^1].equipments ?? []);
    });

    [Fact]
    public void Wearing_the_best_can_be_taken_back() => screen.Play(player =>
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
        player.Ask("WEAR THE BEST");
        Assert.Equal(best, Worn());
        player.GoHome();
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Picture("gym with worn things", after: 3);

        List<(int, int, int)> Worn() => [.. player.Game.Session.fighters!.SelectMany(static fighter => fighter.equipments ?? [], static (fighter, worn) => (fighter.fighter_id, worn.slot_id, worn.item_id)).Order()];
    });

    [Fact]
    public void Two_fighters_who_want_the_same_thing_are_dressed_and_packed_together() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((10022, 1), (10022, 1), (139, 1));
        player.Set("grit = 0, story_mark = 1001");
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("WEAR THE BEST"));
        var promise = player.Texts.First(static text => text.Contains("Gear for ", StringComparison.Ordinal)).Split("Gear for ")[1];
        player.Ask("WEAR THE BEST");
        Assert.Equal((2, 1), (Count(10022), Count(139)));
        // Whoever was promised something hears what it is.
        string[] names = [.. promise.Split([", ", " and "], default)];
        player.WaitFor(() => player.Texts.Any(text => Array.TrueForAll(names, name => text.Contains($"{name}: ", StringComparison.Ordinal))));
        player.Picture("team dressed together", after: .5f);

        int Count(int item) => player.Game.Session.fighters!.Count(fighter => fighter.equipments?.Exists(worn => worn.item_id == item) == true);
    });

    [Fact]
    public void An_item_is_packed_for_battle_with_one_click() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("grit = 0, story_mark = 1001");
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Ask("WEAR THE BEST");
        player.GoHome();
        player.Give((139, 1));
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Ask("PACK THE FIRST-AID PLASTER");
        player.WaitFor(() => player.Game.Session.fighters!.Exists(static fighter => fighter.equipments?.Exists(static worn => worn.slot_id == Fighter.CombatItemSlot) == true));
        player.WaitFor(() => player.Sees("into battle") && !player.Sees("PACK THE FIRST-AID PLASTER"));
        player.Picture("item packed", after: .5f);
    });

    [Fact]
    public void A_changed_team_is_stored_when_it_is_saved() => Open(player =>
    {
        var members = player.Game.Session.teams![0].FighterIds;
        // The field contains the current name of the team.
        player.Click("Rename");
        player.Click("OK");
        player.WaitFor(() => !player.Game.Screen.HasPopup);
        Assert.Equal("Default Team", Stored(player)[0].teamName);

        player.Click("CHANGE");
        Assert.False(player.Sees("weaker than"));
        player.Click("Remove 3");
        player.WaitFor(() => player.Sees("weaker than"));
        player.Click("CANCEL");
        Assert.Equal(members, Stored(player)[0].FighterIds);

        player.Click("CHANGE");
        player.Click("Remove 3");
        player.Click("Remove 1");
        player.Click($"Fighter {members[2]}");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("TEAMS"));
        Assert.Equal([members[2], members[1], null, members[3]], Stored(player)[0].FighterIds);

        // Leaving the editor asks whether to save what has changed.
        player.Click("CHANGE");
        player.Click("Remove 4");
        player.Press(Keys.Escape);
        player.Click("DON'T SAVE");
        player.WaitFor(() => player.Sees("TEAMS"));
        Assert.Equal([members[2], members[1], null, members[3]], Stored(player)[0].FighterIds);
        player.Click("CHANGE");
        player.Click("Remove 4");
        player.Press(Keys.Escape);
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
        Assert.Equal([members[3], members[0], members[2], members[1]], Stored(player)[0].FighterIds);
    });

    [Fact]
    public void A_new_team_is_named_used_and_deleted() => Open(player =>
    {
        var session = player.Game.Session;
        var (first, fighter) = (session.currentTeamId, session.fighters![0].fighter_id);
        player.Click("NEW");
        player.Click("SAVE");
        Assert.True(player.Sees("Need to select at least 1 fighter to save the team."));
        player.Click($"Fighter {fighter}");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("TEAMS"));

        player.Click("Rename");
        player.Erase();
        player.Type("Wolf_ Pack-2!");
        player.Click("OK");
        player.Click("USE THIS TEAM");
        player.WaitFor(() => session.currentTeamId != first);
        var team = Stored(player).Single(one => one.teamId == session.currentTeamId);
        Assert.Equal(("Wolf Pack-2", fighter), (team.teamName, team.fighterId4));

        player.Click("DELETE");
        player.WaitFor(() => session.currentTeamId == first);
        Assert.Single(Stored(player));

        player.Click("UNDO");
        player.WaitFor(() => session.currentTeamId != first);
        team = Stored(player).Single(one => one.teamId == session.currentTeamId);
        Assert.Equal(("Wolf Pack-2", fighter), (team.teamName, team.fighterId4));
    });

    [Fact]
    public void A_deleted_team_comes_back_without_who_has_left_since() => screen.Play(player =>
    {
        player.SignIn();
        var (session, shop) = (player.Game.Session, player.Game.Backend.Shop);
        player.Set("qel = 5000");
        player.WaitFor(shop.MintOffChainFighter(0));
        var (friend, leaver) = (session.fighters![0], session.fighters[^1]);
        player.WaitFor(player.Game.Backend.Teams.AddNewTeam(new() { teamName = "Two", fighters = [leaver, friend, null, null] }));
        Stored(player);
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Click("Team Two");
        player.Click("DELETE");
        player.WaitFor(() => player.Sees("UNDO"));
        player.WaitFor(shop.DeleteOffChainFighter(leaver.fighter_id));
        player.Click("UNDO");
        player.WaitFor(() => !player.Sees("UNDO"));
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
        Assert.Equal(members, Stored(player)[0].FighterIds);
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("TEAMS"));
        var team = Stored(player)[0];
        Assert.Equal("Wolves", team.teamName);
        Assert.Equal([members[0], members[1], null, members[3]], team.FighterIds);
    });

    [Fact]
    public void Without_a_team_a_click_on_a_place_builds_the_one_that_fights() => Open(player =>
    {
        player.Click("DELETE");
        player.WaitFor(() => player.Game.Session.teams!.Count == 0);
        player.Click("Place 2");
        player.Click("AUTO FILL");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("IN USE"));
        Assert.Equal(player.Game.Session.currentTeamId, Assert.Single(Stored(player)).teamId);
    });

    [Fact]
    public void An_unsaved_team_comes_back_after_auto_fill() => Open(player =>
    {
        player.Click("CHANGE");
        player.Click("Remove 3");
        player.Click("Remove 1");
        player.Click("AUTO FILL");
        Assert.Equal(0, CountFree());
        player.Picture("team filled", after: 1);
        player.Click("UNDO");
        Assert.Equal(2, CountFree());
        Assert.False(player.Sees("UNDO"));
        player.Click("AUTO FILL");
        // What the player changes afterwards isn't undone.
        player.Click("Remove 2");
        Assert.False(player.Sees("UNDO"));

        int CountFree() => Enumerable.Range(1, Team.Size).Count(place => !player.Widgets().Any(widget => widget.Id == $"Remove {place}" && widget.Visible));
    });

    [Fact]
    public void A_member_can_be_known_closely_down_to_what_it_wears() => Open(player =>
    {
        var (game, user) = (player.Game, player.Game.Backend.User);
        var (second, glove) = (game.Session.teams![0].fighters[1]!, game.Session.items!.Find(item => item.item_code == "ITM_ATF_002")!);
        player.WaitFor(user.SaveEquipment(new Equipment(2, second.fighter_id, glove.rid!.Value)));
        player.WaitFor(user.UpdateInventory());
        player.Click($"Team {game.Session.teams![0].teamName}");
        player.Click("Place 2");
        player.Wait(.5f);
        player.Hold("Worn 2", .8f);
        player.Wait(.5f);
        player.Picture("team 6 artifact");
        Assert.True(player.Sees(glove.GetArtifact(game.Content)!.description));
        while (game.Screen.CloseTop()) { }

        // All three skills work from the second position. Selecting one shows only that one.
        player.Click("About 2");
        Assert.Contains("3 of 3 skills work from place 2", Hints());
        // One of them is for the own team.
        Assert.Contains("2 of 3 skills hit place 1 of the other team\n1 of 3 skills help place 4 of your team", Hints());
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

        string Hints() => string.Join('\n', player.Widgets().Select(static widget => widget.Tooltip));
    });

    [Fact]
    public void What_the_server_refuses_changes_nothing() => Open(player =>
    {
        var team = player.Game.Session.teams![0];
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
