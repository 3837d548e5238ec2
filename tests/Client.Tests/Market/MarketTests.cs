using Dorvane.Client.Guidance;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Tables;
using DV;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Market;

/// <summary>Spending money on the market and on recruiting, by clicks.</summary>
[Collection(ScreenCollection.Name)]
public sealed class MarketTests(ScreenFixture screen)
{
    void Open(string change, string scene, Action<GamePlayer> play) => screen.Play(player =>
    {
        player.SignIn();
        player.Set(change);
        player.Click(scene);
        player.WaitFor(() => player.Game.Scenes.CurrentName != "Lobby" && !player.Game.Scenes.IsChanging);
        play(player);
    });

    static void Buy(GamePlayer player, int product)
    {
        player.Click($"Product {product}");
        player.Ask("BUY");
    }

    static Rectangle PlaceOf(Widget widget) => new(widget.ToGlobal(Point.Zero), widget.Bounds.Size);

    /// <summary>Whether the team screen has said if the team needs the new fighter.</summary>
    static bool HasAdvice(GamePlayer player) => player.Sees("Your team gains ") || player.Sees("Strong against ") || player.Sees(" POWER in place of ") || player.Sees("Can coach recruits");

    /// <summary>Leads from a new fighter to the team. New buttons can't be pressed at once.</summary>
    static void GoToTeam(GamePlayer player, string way = "TO THE TEAM")
    {
        player.WaitFor(() => player.Widgets().Any(widget => widget.Id == way && widget.Parent.Enabled));
        player.Click(way);
    }

    /// <summary>The button that leads on from a new fighter.</summary>
    static Widget? WayOn(GamePlayer player) => player.Widgets().FirstOrDefault(static widget => widget.Id is "KEEP GOING" or "TO THE TEAM" or "TRAIN");

    /// <summary>Checks how many products give this reason why they can't be bought.</summary>
    static void Say(GamePlayer player, string reason, int count = 1) => Assert.Equal(count, player.Texts.Count(text => text == reason));

    [Fact]
    public void Products_say_why_they_cannot_be_bought_any_more() => Open("energy = 0, qel = 1000, dv = 20", "MARKET", player =>
    {
        var session = player.Game.Session;
        player.Click("CURRENCY");
        // Space only says that this would cost something rare.
        player.Click("Product 3101");
        player.KeepPressing(Keys.Space, until: () => player.Sees("SPACE spends only energy and GRIT"));
        Assert.Equal(1000, session.wallet!.qel);
        player.Press(Keys.Escape);
        for (var i = 1; i <= 3; i++)
        {
            Buy(player, 3101);
            Assert.InRange(session.userStatus!.current_energy, 30 * i, 30 * i + 2);
        }
        Assert.Equal(550, session.wallet!.qel);
        Assert.Contains("550", player.Texts);
        Say(player, "Sold out until tomorrow");

        player.Click("BUNDLES");
        // The items of a bundle can be viewed before buying it.
        player.Click("Product 3002");
        player.Click("First-Aid Plaster");
        Assert.True(player.Sees("Heal 15% of max HP."));
        player.Press(Keys.Escape);
        player.Press(Keys.Escape);
        var rubies = session.wallet.ruby;
        Buy(player, 3002);
        Assert.Equal((0, rubies + 150), (session.wallet!.dv, session.wallet.ruby));
        Say(player, "Already bought");
        Say(player, "You need 60 more DV");
        Say(player, "You need 50 more QEL");

        // Clicking the button anyway shows a message and costs nothing.
        player.Click("Product 3004");
        player.Click("BUY");
        Assert.True(player.Sees("Sorry, you don't have enough money to purchase this item!"));
        player.Click("OK");
        Assert.Equal(0, session.wallet!.dv);

        player.Click("GRIT SHOP");
        for (var i = 0; i < 3; i++) Buy(player, 3301);
        Say(player, "You need 20 more GRIT", 3);

        // Energy isn't sold to players who have enough, which the window explains again.
        player.Set("energy = 91, dv = 100");
        player.Click("CURRENCY");
        player.Click("Product 3102");
        Assert.True(player.Sees("Only at 90 energy or less."));
        player.Press(Keys.Enter);
        Assert.Equal(100, session.wallet!.dv);
        player.Press(Keys.Escape);

        // On the highest level, more experience would be wasted.
        player.Set("exp = 1000000, grit = 0");
        player.Click("GRIT SHOP");
        Say(player, "You have the highest level");
    });

    [Fact]
    public void Enter_buys_a_box_and_opens_it() => Open("qel = 1000", "MARKET", player =>
    {
        player.Click("QEL SHOP");
        player.Click("Product 3204");
        player.KeepPressing(Keys.Enter, until: () => player.Widgets().Any(static widget => widget.Id == "Collect"));
        Assert.DoesNotContain(player.Game.Session.items!, static item => item is { item_id: Item.LootBox, amount: > 0 });
    });

    [Fact]
    public void A_new_recruit_of_two_masters_can_join_the_team_at_once() => Open("qel = 1500", "RECRUIT", player =>
    {
        var session = player.Game.Session;
        var (first, second) = (session.fighters![0].fighter_id, session.fighters[1].fighter_id);
        // Two masters are chosen already, and a fighter can't be both.
        player.Click($"Fighter {second}");
        foreach (var rate in (string[])["35%", "50.04%", "0.64%"]) Assert.True(player.Sees(rate));

        player.Click("RECRUIT");
        player.WaitForScene("Gacha");
        Assert.False(player.Sees("TO THE TEAM"));
        player.Click(new Point(900, 500));
        player.Wait(2);
        var newcomer = session.fighters[^1];
        Assert.Equal((5, 500), (session.fighters.Count, session.wallet!.qel));
        foreach (var text in (string[])[newcomer.name, newcomer.class_name, newcomer.rarity.ToUpperInvariant()]) Assert.True(player.Sees(text));

        // The details of each skill are two clicks away.
        player.Click("MORE");
        var skill = GameContent.BuiltIn.GetSkill(newcomer.generateNormalSkillsByClass()[0].skill_code)!;
        player.Click(skill.name);
        player.Press(Keys.Escape);
        player.Click("CLOSE");

        // The largest button leads to the team only if the fighter is any use there.
        player.WaitFor(() => HasAdvice(player));
        var isHelp = player.Sees("Your team gains ");
        Assert.False(isHelp && player.Widgets().Any(static widget => widget.Id == "KEEP GOING"));
        if (isHelp) GoToTeam(player);
        else MeetStep.ShowToTeam(player.Game, newcomer, scene => player.Game.SceneChanger.LoadScene(scene));
        player.WaitForScene("TeamSetup");
        // The new fighter is offered to the team, and joins it only if the player wants that.
        player.WaitFor(() => player.Sees("NEW FOR YOUR TEAM"));
        // Both screens give the same advice.
        Assert.Equal(isHelp ? $"BRING IN {newcomer.name.ToUpperInvariant()}" : "KEEP THE TEAM",
            Assert.Single(player.Widgets().OfType<Button>(), static button => button.Tag is ButtonRole.Primary && button.Visible).Id);
        player.Picture("recruit beside the team", after: 1);
        Assert.DoesNotContain(newcomer.fighter_id, session.teams![0].FighterIds.OfType<int>());
        player.Click($"BRING IN {newcomer.name.ToUpperInvariant()}");
        player.WaitFor(() => player.Sees("TEAMS"));
        Assert.Contains(newcomer.fighter_id, session.teams![0].FighterIds.OfType<int>());

        player.GoHome();
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.WaitFor(() => player.Sees(newcomer.name));

        player.GoHome();
        player.Click("RECRUIT");
        player.WaitForScene("Recruit");
        player.Click($"Fighter {first}");
        player.Click($"Fighter {newcomer.fighter_id}");
        // There is too little QEL for another one, and finished quests don't pay all of it.
        Assert.True(player.Sees(" fights like The Street 01.") && !player.Widgets().Any(static widget => widget.Id == "RECRUIT"));
        player.Picture("recruit without money", after: .5f);
        player.Press(Keys.Enter);
        Assert.Equal(5, session.fighters.Count);
    });

    [Fact]
    public void The_same_masters_train_one_recruit_after_the_other_until_they_retire() => Open("dv = 620", "CLUB", player =>
    {
        var session = player.Game.Session;
        // Mercenaries, as the founders are, never retire.
        foreach (var (index, rarity, coached) in ((int, int, int)[])[(0, 5, 3), (1, 2, 0), (2, 3, 1)])
            player.Change(session.fighters![index], $"generation_id = 3, rarity_id = {rarity}, coaching_count = {coached}");
        var ids = session.fighters!.ConvertAll(static fighter => fighter.fighter_id);
        player.Game.SceneChanger.LoadScene("Recruit");
        player.WaitForScene("Recruit");
        player.Picture("recruit masters", after: .5f);
        // Rarer masters are the better ones, but the rarest fighter has retired.
        Assert.Equal([ids[2], ids[1], ids[3], ids[0]], player.Widgets().OfType<FighterThumbnail>().Where(static card => card.Visible).OrderBy(static card => (card.Top, card.Left)).Select(static card => card.Fighter.fighter_id));
        player.Click($"Fighter {ids[0]}");
        Assert.True(player.Sees("has already trained 3 fighters"));
        player.Click($"Fighter {ids[2]}");
        player.Click($"Fighter {ids[1]}");
        player.Click("RECRUIT");
        var places = new List<int>();
        foreach (var recruits in (int[])[1, 2])
        {
            player.WaitFor(() => session.fighters!.Count == 4 + recruits);
            // The entrance of the second recruit follows the card of the first.
            player.WaitFor(() => player.Sees("Click to skip"));
            player.Press(Keys.Escape);
            player.WaitFor(() => WayOn(player) is not null);
            // The card slides in.
            player.Wait(.5f);
            places.Add(WayOn(player)!.Place().Y);
            player.Picture($"recruit {recruits}");
            if (recruits == 1) player.Click("RECRUIT AGAIN");
        }
        // The buttons keep their places for the next recruit.
        Assert.Single(places.Distinct());
        // There is money for a third recruit, but one master can't train any more.
        player.WaitFor(() => HasAdvice(player));
        player.Picture("recruit again");
        player.WaitFor(() => player.Widgets().Any(static widget => widget.Id == "RECRUIT AGAIN" && widget.Parent.Enabled));
        player.Click("RECRUIT AGAIN");
        player.WaitForScene("Recruit");
        // Another master takes the place.
        Assert.True(player.Sees("Has trained 2/3 recruits") && !player.Sees("Choose one on the left"));
    });

    /// <summary>Without a mercenary, the price is in DV. If the player has none, the game proposes a mercenary.</summary>
    [Fact]
    public void Without_DV_the_masters_can_be_paid_in_QEL() => Open("qel = 1000, dv = 0", "CLUB", player =>
    {
        var founders = player.Game.Session.fighters!;
        foreach (var index in (int[])[0, 1, 2]) player.Change(founders[index], "generation_id = 3, rarity_id = 3");
        player.Game.SceneChanger.LoadScene("Recruit");
        player.WaitForScene("Recruit");
        player.Picture("recruit with a mercenary", after: .5f);
        player.Click("RECRUIT");
        player.WaitForScene("Gacha");
        player.Press(Keys.Escape);
        // The window can be closed without paying.
        player.WaitFor(() => player.Sees("You have received"));
        player.Click("Back");
        player.WaitForScene("Recruit");
    });

    /// <summary>A recruit takes 1,000 QEL with a mercenary as a master, and 200 DV without one.</summary>
    [Theory]
    [InlineData("qel = 900, dv = 20", true)]
    [InlineData("qel = 5000, dv = 200", false)]
    public void The_game_chooses_the_best_masters_whom_the_player_can_pay(string money, bool withMercenary) => Open(money, "CLUB", player =>
    {
        foreach (var founder in player.Game.Session.fighters!.Take(3).ToList()) player.Change(founder, "generation_id = 3, rarity_id = 3");
        player.Game.SceneChanger.LoadScene("Recruit");
        player.WaitForScene("Recruit");
        player.Picture($"recruit chosen {withMercenary}", after: .5f);
        Assert.Equal(withMercenary, player.Sees(" / 1,000"));
    });

    /// <summary>The money has been spent and one of the masters dismissed elsewhere, which the client learns only from the refusal.</summary>
    [Fact]
    public void A_refused_recruitment_keeps_the_remaining_masters_selected() => Open("qel = 1500", "RECRUIT", player =>
    {
        var (first, second) = (player.Game.Session.fighters![0], player.Game.Session.fighters[1]);
        player.Click($"Fighter {first.fighter_id}");
        player.Click($"Fighter {second.fighter_id}");
        player.Spend("qel = 0");
        player.Click("RECRUIT");
        player.WaitFor(() => player.Sees("0 / 1,000"));
        // The remaining master can't be chosen a second time.
        player.Click($"Fighter {first.fighter_id}");
        Assert.Equal(2, player.Texts.Count(static text => text == "35%"));
        player.StaysIn("Recruit");

        player.Set("qel = 1500");
        player.Dismiss(second.fighter_id);
        player.Game.SceneChanger.LoadScene("Recruit");
        player.WaitForScene("Recruit");
        player.Click($"Fighter {first.fighter_id}");
        player.Click($"Fighter {second.fighter_id}");
        player.Click("RECRUIT");
        player.WaitFor(() => player.Sees("Choose one on the left"));
        Assert.True(player.Sees(first.name + "\nMercenary") && !player.Sees("RARITY"));
    });

    [Fact]
    public void A_scouted_fighter_has_an_entrance_and_the_way_back_leads_to_the_market() => Open("qel = 1000", "MARKET", player =>
    {
        // A notice doesn't cover any of the tabs.
        player.WaitFor(() => player.Sees("Starter Bundle"));
        player.Game.Popups.ShowNotice("A notice as wide as some of the tabs");
        player.PointAt("SCOUT");
        var notice = PlaceOf(player.Widgets().OfType<TextView>().Single(static view => view.Text.StartsWith("A notice", StringComparison.Ordinal)));
        Assert.DoesNotContain(player.Widgets().OfType<Button>(), button => PlaceOf(button).Intersects(notice));
        player.Click("SCOUT");
        player.Click("RECRUIT");
        player.WaitForScene("Recruit");
        player.Press(Keys.Escape);
        player.WaitForScene("Market");
        player.WaitFor(() => player.Sees("WHO WILL JOIN YOU?"));
        player.Click("Single Scout");
        player.WaitForScene("Gacha");
        player.Wait(9);
        var newcomer = player.Game.Session.fighters![^1];
        Assert.True(player.Sees(newcomer.name));
        player.Wait(5);
        player.Picture("market newcomer");
        player.Press(Keys.Escape);
        player.WaitForScene("Market");
        player.WaitFor(() => player.Sees("WHO WILL JOIN YOU?"));
        Assert.Equal(5, player.Game.Session.fighters!.Count);
    });

    [Fact]
    public void Players_who_want_another_class_are_led_to_the_scout() => Open("qel = 1100", "RECRUIT", player =>
    {
        player.Click("ANOTHER CLASS? SEND A SCOUT");
        player.WaitForScene("Market");
        player.Click("Single Scout");
        player.WaitForScene("Gacha");
        var session = player.Game.Session;
        Assert.Equal((5, 100), (session.fighters!.Count, session.wallet!.qel));
        Assert.DoesNotContain(session.fighters.Take(4), founder => founder.class_id == session.fighters[^1].class_id);
        player.Press(Keys.Escape);
        // A second click doesn't skip the new fighter.
        player.Press(Keys.Escape);
        player.WaitFor(() => player.Sees("You have received"));
        player.Wait(2);
        player.Press(Keys.Escape);
        player.WaitForScene("Market");
    });

    [Fact]
    public void The_first_recruit_brings_the_price_of_its_training_and_makes_the_team_stronger() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1002");
        foreach (var founder in player.Game.Session.fighters!.ToList())
            player.Change(founder, "level = 3, exp = 120, stats_upgrade_1 = 1, skill_upgrade_1 = 1, skillpoint_upgrade_1 = 1");
        // Their levels bring a reward, too.
        player.TakeRewards();
        player.Forget("item");
        player.Set("qel = 1000, grit = 80");
        player.Game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        player.Click("RECRUIT A FIGHTER");
        player.WaitForScene("Market");
        player.Click("Single Scout");
        player.WaitForScene("Gacha");
        // A recruit's skills and rarity are random. These are the usual ones of a Brawler.
        player.Change(player.Game.Session.fighters![^1], $"class_id = {(int)Fighter.Class.Brawler}, rarity_id = {(int)Fighter.Rarity.Rare}, token_id = 10011, generation_id = 0");
        player.Press(Keys.Escape);
        player.WaitFor(() => player.Sees("TRAIN TO LEVEL"));
        player.Picture("first recruit", after: 2);
        player.Click("TRAIN");
        player.WaitFor(() => player.Sees("GO ON") || player.Sees("WHICH SKILL"));
        if (player.Sees("WHICH SKILL")) player.Click("TRAIN THE SKILL");
        player.Click("GO ON");
        player.WaitFor(() => player.Sees("Level 3") && player.Sees("LEVEL UP"));
        var newcomer = player.Game.Session.fighters![^1];
        Assert.Equal((3, 80), (newcomer.level, player.Game.Session.wallet!.grit));
        // The team wins clearly more, so a member should be replaced, but only if the player agrees.
        GoToTeam(player);
        player.WaitForScene("TeamSetup");
        player.WaitFor(() => player.Sees("IN PLACE OF "));
        Assert.DoesNotContain(player.Game.Backend.Teams.getCurrentTeam()!.fighters, member => member?.fighter_id == newcomer.fighter_id);
        var advice = Assert.Single(player.Widgets().OfType<Button>(), static button => button.Tag is ButtonRole.Primary && button.Visible).Id;
        Assert.Equal($"BRING IN {newcomer.name.ToUpperInvariant()}", advice);
        player.Click(advice);
        player.WaitFor(() => player.Sees("NEXT STAGE"));
        player.Picture("first recruit in the team", after: 1);
        player.Click("NEXT STAGE");
        player.WaitForScene("StageDetails");
        Assert.Contains(player.Game.Backend.Teams.getCurrentTeam()!.fighters, member => member?.fighter_id == newcomer.fighter_id);
    });

    /// <summary>Without the masters' influence, half of the new fighters would belong to other classes.</summary>
    [Fact]
    public void The_masters_determine_the_possible_classes_of_a_recruit() => Open("qel = 20000", "RECRUIT", player =>
    {
        var (shop, session) = (player.Game.Backend.Shop, player.Game.Session);
        var (first, second) = (session.fighters![0], session.fighters[1]);
        var classes = player.Game.Backend.Get<IMintingUseCase>().GetPotentialOutcome(first, second).classRate.Select(static one => one.Class);
        for (var i = 0; i < 20; i++) player.WaitFor(shop.MintOffChainFighter(0, first.fighter_id, second.fighter_id));
        Assert.Equal((24, 0), (session.fighters.Count, session.wallet!.qel));
        Assert.Subset(classes.ToHashSet(), session.fighters.Skip(4).Select(static one => (Fighter.Class)one.class_id).ToHashSet());
    });

    [Fact]
    public void Equipment_can_be_scouted_three_times_a_day() => Open("qel = 1600", "MARKET", player =>
    {
        var session = player.Game.Session;
        player.WaitFor(() => player.Sees("Starter Bundle"));
        player.Click("SCOUT");
        player.Click("EQUIPMENT");
        var before = session.items!.Count(static item => item.IsArtifact || item.IsStone);
        for (var i = 0; i < 3; i++)
        {
            player.Click("Equipment Scout");
            player.Click("Collect");
        }
        Assert.Equal((before + 3, 100), (session.items!.Count(static item => item.IsArtifact || item.IsStone), session.wallet!.qel));
        Assert.True(player.Sees("Sold out until tomorrow"));
        // After midnight, there are new ones without a visit to another screen.
        player.Forget("purchase");
        player.Game.Clock.Advance(24 * 60 * 60);
        player.WaitFor(() => !player.Sees("Sold out until tomorrow"));
        player.Click("FIGHTERS");
        Assert.True(player.Sees("You need 900 more QEL"));
        player.Click("RECRUIT");
        player.WaitForScene("Recruit");
    });

    [Fact]
    public void Arena_tokens_can_be_spent_in_the_arena_shop() => Open("pvp_token = 90", "CLUB", player =>
    {
        player.Game.Session.isPVP = true;
        player.Game.SceneChanger.LoadScene("Market");
        player.WaitForScene("Market");
        player.WaitFor(() => player.Sees("Arena Training"));
        Assert.False(player.Sees("Single Scout"));
        // Only rare fighters and better ones come from here.
        player.Click("Product 3408");
        foreach (var rate in (string[])["70%", "25%", "5%"]) Assert.Contains(rate, player.Texts);
        player.Press(Keys.Escape);
        Buy(player, 3407);
        Assert.Equal(0, player.Game.Session.userStatus!.pvp.pvp_token);
        Say(player, "Sold out until Monday");

        // Only this shop is the arena's. Screens that it leads to have the usual balances, and a way to the usual market.
        player.Game.SceneChanger.LoadScene("Gym");
        player.WaitForScene("Gym");
        Assert.False(player.Sees("PAID FIGHTS"));
        player.Press(Keys.Escape);
        player.WaitForScene("Market");
        player.WaitFor(() => player.Sees("Arena Training"));
        Assert.True(player.Sees("PAID FIGHTS"));
        player.Game.SceneChanger.LoadScene("Gym");
        player.WaitForScene("Gym");
        player.Game.SceneChanger.LoadScene("Market");
        player.WaitForScene("Market");
        player.WaitFor(() => player.Sees("Single Scout"));
    });
}
