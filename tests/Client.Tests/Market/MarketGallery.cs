/*
 * Takes numbered pictures of the shopping, recruiting and club screens, mostly for people to look
 * at, since nothing is asserted here. Play signs in, sets the balances, opens a scene from the
 * lobby and then hands the player to the test's own steps. A test still fails if something that it
 * waits for doesn't appear.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;

namespace Dorvane.Client.Tests.Market;

/// <summary>Pictures of the market, of recruiting, and of the fight club.</summary>
[Collection(ScreenCollection.Name)]
public sealed class MarketGallery(ScreenFixture screen)
{
    void Play(string scene, Action<GamePlayer> play) => screen.Play(player =>
    {
        player.SignIn();
        // Enough for the purchases in Market: an equipment scout for 500 QEL and an energy drink
        // for 150 leave 4,550.
        player.Set("energy = 60, qel = 5200, pvp_token = 45");
        player.Picture("market 0 lobby", after: 3);
        player.Click(scene);
        // The name alone isn't enough, because the steps that follow need a scene that has
        // finished changing.
        player.WaitFor(() => player.Game.Scenes.CurrentName != "Lobby" && !player.Game.Scenes.IsChanging);
        player.Wait(1);
        play(player);
    });

    [Fact]
    public void Market() => Play("MARKET", player =>
    {
        player.WaitFor(() => player.Sees("Starter Bundle"));
        player.Picture("market 1 featured");
        player.Click("Product 3001");
        player.Picture("market 2 scout", after: .5f);
        player.Click("Close");
        player.Click("Product 3002");
        player.Picture("market 2 bundle", after: .5f);
        player.Click("Close");
        player.Click("Product 3004");
        player.Picture("market 2 too dear", after: .5f);
        player.Click("Close");
        // Numbers go on from the pictures above: BUNDLES has index 0 and becomes market 3,
        // CURRENCY has index 4 and becomes market 7.
        foreach (var (index, tab) in new[] { "BUNDLES", "SCOUT", "QEL SHOP", "GRIT SHOP", "CURRENCY" }.Index())
        {
            player.Click(tab);
            player.Picture($"market {3 + index} {tab.ToLowerInvariant()}", after: .3f);
        }
        // The loop ended on CURRENCY, so the scout's tab has to be opened again before its
        // equipment can be chosen.
        player.Click("SCOUT");
        player.Click("EQUIPMENT");
        player.Picture("market 8 equipment", after: .3f);
        player.Click("Equipment Scout");
        player.WaitFor(() => player.Sees("EQUIPMENT SCOUT"));
        player.Picture("market 8 equipment opens", after: .7f);
        player.WaitFor(() => player.Sees("COLLECT") || player.Sees("LATER"));
        player.Picture("market 8 equipment found");
        player.Click("Collect");
        player.Click("CURRENCY");
        player.Click("Product 3101");
        player.Click("BUY");
        player.WaitFor(() => player.Sees("You have been received Energy Drink"));
        player.Picture("market 8 energy bought", after: .4f);
    });

    [Fact]
    public void Recruit() => Play("RECRUIT", player =>
    {
        player.Picture("recruit 1");
        var fighters = player.Game.Session.fighters!;
        player.Click($"Fighter {fighters[0].fighter_id}");
        player.Click($"Fighter {fighters[3].fighter_id}");
        player.Picture("recruit 2 odds", after: .5f);
        // In the lobby, this label opened the Recruit scene. Here it pays for the recruit and
        // leads to the Gacha scene.
        player.Click("RECRUIT");
        player.WaitForScene("Gacha");
        // Each time counts from the previous picture, so the five cover about nine seconds of the
        // entrance.
        foreach (var (index, time) in new[] { .8f, 1f, .9f, 3.3f, 3f }.Index()) player.Picture($"recruit 3 reveal {index}", after: time);
    });

    [Fact]
    public void Reveal() => Play("RECRUIT", player =>
    {
        foreach (var rarity in new[] { 1, 3, 5 })
        {
            // Rarities 1, 3 and 5 take the fighters at 0, 1 and 2. The rarity is changed on a
            // copy, and both of its fields must agree.
            var newcomer = player.Game.Session.fighters![(rarity - 1) / 2].Copy();
            (newcomer.rarity_id, newcomer.rarity) = (rarity, ((Fighter.Rarity)rarity).ToString());
            // Prepared in advance, because taking a picture waits for everything that is being drawn, while the animation would continue.
            FigureLook[] looks = [FighterLooks.Of(newcomer)];
            player.WaitFor(Task.WhenAll(player.Game.Films.Prepare(looks, FigureFinish.Secret, FigurePose.Idle),
                player.Game.Films.Prepare(looks, FigurePose.Idle, FigurePose.Taunt)));
            Dorvane.Client.Guidance.Newcomers.Show(player.Game, newcomer);
            player.WaitForScene("Gacha");
            foreach (var (index, time) in new[] { 1.1f, .9f, .6f, 1.5f, 1.4f, .5f, .5f, 2.5f }.Index())
                player.Picture($"reveal {(Fighter.Rarity)rarity} {index}", after: time);
        }
    });

    /// <summary>Ten new fighters in a row look different.</summary>
    [Fact]
    public void Newcomers() => Play("RECRUIT", player =>
    {
        // Ten recruits in a row need more than the 5,200 QEL that Play provides.
        player.Set("qel = 20000");
        for (var i = 0; i < 10; i++) player.WaitFor(player.Game.Backend.Shop.MintOffChainFighter(0));
        // The fighters were minted through the backend while Recruit was already open. Leaving for
        // the lobby and coming back opens the scene anew with them.
        player.Game.SceneChanger.LoadScene("Lobby");
        player.WaitForScene("Lobby");
        player.Click("RECRUIT");
        player.WaitForScene("Recruit");
        player.Picture("recruit 5 newcomers");
    });

    [Fact]
    public void Arena() => Play("ARENA", player =>
    {
        player.Click("ARENA SHOP");
        player.WaitFor(() => player.Sees("Arena Rubies"));
        player.Picture("market 9 arena", after: 1);
    });

    [Fact]
    public void Club() => Play("CLUB", player =>
    {
        // Four pictures, 4.3 seconds apart, follow the club for about 17 seconds without any
        // input.
        for (var i = 0; i < 4; i++) player.Picture($"club 1 {i}", after: 4.3f);
        player.Click("THE CLUB'S BOOKS");
        player.Picture("club 2 books", after: .5f);
    });
}
