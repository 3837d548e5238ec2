using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Recruit;

namespace Dorvane.Client.Tests.Market;

/// <summary>Pictures of the market, of recruiting, and of the club.</summary>
[Collection(ScreenCollection.Name)]
public sealed class MarketGallery(ScreenFixture screen)
{
    void Play(string scene, Action<GamePlayer> play) => screen.Play(player =>
    {
        player.SignIn();
        player.Set("energy = 60, qel = 5200, pvp_token = 45");
        player.Wait(3);
        player.Picture("market 0 lobby");
        player.Click(scene);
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
        player.Wait(.5f);
        player.Picture("market 2 scout");
        player.Click("Close");
        player.Click("Product 3002");
        player.Wait(.5f);
        player.Picture("market 2 bundle");
        player.Click("Close");
        player.Click("Product 3004");
        player.Wait(.5f);
        player.Picture("market 2 too dear");
        player.Click("Close");
        foreach (var (index, tab) in new[] { "BUNDLES", "SCOUT", "QEL SHOP", "GRIT SHOP", "CURRENCY" }.Index())
        {
            player.Click(tab);
            player.Wait(.3f);
            player.Picture($"market {3 + index} {tab.ToLowerInvariant()}");
        }
        player.Click("SCOUT");
        player.Click("EQUIPMENT");
        player.Wait(.3f);
        player.Picture("market 8 equipment");
        player.Click("Equipment Scout");
        player.WaitFor(() => player.Sees("EQUIPMENT SCOUT"));
        player.Wait(.7f);
        player.Picture("market 8 equipment opens");
        player.WaitFor(() => player.Sees("COLLECT"));
        player.Picture("market 8 equipment found");
        player.Click("COLLECT");
        player.Click("CURRENCY");
        player.Click("Product 3101");
        player.Click("BUY");
        player.WaitFor(() => player.Sees("COLLECT"));
        player.Wait(.4f);
        player.Picture("market 8 energy bought");
    });

    [Fact]
    public void Recruit() => Play("RECRUIT", player =>
    {
        player.Picture("recruit 1");
        var fighters = player.Game.Session.fighters!;
        player.Click($"Fighter {fighters[0].fighter_id}");
        player.Click($"Fighter {fighters[3].fighter_id}");
        player.Wait(.5f);
        player.Picture("recruit 2 odds");
        player.Click("RECRUIT");
        player.WaitForScene("Gacha");
        foreach (var (index, time) in new[] { .8f, 1f, .9f, 3.3f, 3f }.Index())
        {
            player.Wait(time);
            player.Picture($"recruit 3 reveal {index}");
        }
    });

    [Fact]
    public void Reveal() => Play("RECRUIT", player =>
    {
        foreach (var rarity in new[] { 1, 3, 5 })
        {
            var newcomer = player.Game.Session.fighters![(rarity - 1) / 2].Copy();
            (newcomer.rarity_id, newcomer.rarity) = (rarity, ((Fighter.Rarity)rarity).ToString());
            // A picture waits for all that is being drawn, and the show would go on meanwhile.
            FigureLook[] looks = [FighterLooks.Of(newcomer)];
            player.WaitFor(Task.WhenAll(player.Game.Films.Prepare(looks, FigureFinish.Secret, FigurePose.Idle), player.Game.Films.Prepare(looks, FigurePose.Idle, FigurePose.Taunt)));
            GachaController.Open(player.Game, newcomer);
            player.WaitForScene("Gacha");
            foreach (var (index, time) in new[] { 1.1f, .9f, .6f, 1.5f, 1.4f, .5f, .5f, 2.5f }.Index())
            {
                player.Wait(time);
                player.Picture($"reveal {(Fighter.Rarity)rarity} {index}");
            }
        }
    });

    /// <summary>Ten in a row look like ten people.</summary>
    [Fact]
    public void Newcomers() => Play("RECRUIT", player =>
    {
        player.Set("qel = 20000");
        for (var i = 0; i < 10; i++) player.WaitFor(player.Game.Backend.Shop.MintOffChainFighter(0));
        player.Game.SceneChanger.LoadScene("Lobby");
        player.WaitForScene("Lobby");
        player.Click("RECRUIT");
        player.WaitForScene("Recruit");
        player.Picture("recruit 5 newcomers");
    });

    [Fact]
    public void Arena() => Play("MARKET", player =>
    {
        player.Game.Session.isPVP = true;
        player.Game.SceneChanger.LoadScene("Market");
        player.WaitFor(() => player.Sees("Arena Rubies"));
        player.Wait(1);
        player.Picture("market 9 arena");
    });

    [Fact]
    public void Club() => Play("CLUB", player =>
    {
        for (var i = 0; i < 4; i++)
        {
            player.Wait(4.3f);
            player.Picture($"club 1 {i}");
        }
        player.Click("THE CLUB'S BOOKS");
        player.Wait(.5f);
        player.Picture("club 2 books");
    });
}
