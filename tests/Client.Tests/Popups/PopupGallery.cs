/*
 * Opens one popup after another in a single game and saves a picture of each, without checking how
 * it looks. The local function Show does this for one popup and leaves a clear screen for the
 * next. The order matters for the daily login, whose data is changed between its two pictures.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Lobby;
using Dorvane.Client.Tests.Fighters;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Theme;
using Dorvane.Rules.Tables;
using SkiaSharp;

namespace Dorvane.Client.Tests.Popups;

/// <summary>Pictures of all popups, with sample content.</summary>
[Collection(ScreenCollection.Name)]
public sealed class PopupGallery(ScreenFixture screen)
{
    [Fact]
    public void Popups() => screen.Play(player =>
    {
        player.SignIn();
        var (game, popups) = (player.Game, player.Game.Popups);
        static void Nothing() { }
        using var poster = FigurePortrait.Bust(FigureLooks.ForFighter(5, 1), 1000, 440);
        using var png = poster.Encode(SKEncodedImageFormat.Png, 100);
        // The news banners build their image addresses from this server, so it has to live until
        // their picture is taken.
        using var posters = new PictureServer { Picture = png.ToArray() };

        Show("message", () => popups.OpenDefaultPopup("Iron knuckles", "They make every blow of a Brawler count for more, and cost a little speed."));
        Show("question", () => popups.OpenConfirmPopup("Exit Game", "Are you sure you want to exit the game?", Nothing));
        Show("danger", () => popups.OpenConfirmPopup("Delete item", "Delete Iron knuckles", Nothing, yes: "DELETE", no: "KEEP", role: ButtonRole.Danger));
        Show("input", () =>
        {
            // The name is valid until the exclamation mark is typed, so the picture includes the
            // reason for refusing it.
            popups.OpenInputPopup(PlayerName.Question("Riko"), _ => { });
            player.Type("!");
        });
        Show("input too long", () =>
        {
            popups.OpenInputPopup(PlayerName.Question(""), _ => { });
            // These are 17 letters, two more than a name may have.
            player.Type("Riko_of_the_Roofs");
        });
        Show("received", () => popups.ShowReceived([MasterItemData.Take(Item.Qel, 800)!, MasterItemData.Take(Item.Dv, 15)!], "Claim Reward Succesfully!!!"));
        // Takes the first three or all six of the same items. The pictures are taken after 4
        // seconds instead of the usual .7.
        foreach (var (name, count) in ((string, int)[])[("unveiling", 3), ("unveiling in two rows", 6)])
            Show(name, () => new Unveiling(game, "Your rewards", "chest/closed", new[] { Item.Qel, Item.Dv, Item.Grit, Item.Ruby, Item.Energy, Item.LootBox }.Take(count)
                .Select(id => Unveiling.Thing(game, id, 50)))
            { Notice = "Claim Reward Succesfully!!!" }.Open(), after: 4);
        var daily = game.Session.userStatus!.daily_checkin_info;
        daily.day = 4;
        Show("daily claimed", () => new DailyLoginPanel(game, (_, _) => { }).Open());
        // Changes the session's own object, so the panel has to be built again to show day 4 as
        // not yet claimed.
        daily.is_claim = false;
        Show("daily", () => new DailyLoginPanel(game, (_, _) => { }).Open());
        Show("picture", () => new ProfilePicture(game).Open(Nothing));
        // Three banners have a picture and a link; the last has only a title, to show news without
        // either.
        Show("news", () => new NewsPopup(game, [
            .. game.Session.fighters!.Take(3).Select(fighter => new Banner { title = $"{fighter.name} joins the club", image_url = posters.Address + fighter.name, hyper_link = "https://example.com/news" }),
            new() { title = "A word without a picture" }], Nothing).Open());
        Show("warning", () => popups.ShowWarnError("Not enough Energy!!"));
        Show("notice", () => popups.ShowNotice("The team is saved"));
        player.Wait(3);
        Show("wait", game.Screen.BeginWait);

        // Waits before the picture because new widgets still move. One step can leave more than
        // one window open, so windows are closed until CloseTop finds none; otherwise they would
        // cover the next popup.
        void Show(string name, Action open, float after = .7f)
        {
            open();
            player.Picture("popup " + name, after);
            while (game.Screen.CloseTop()) { }
        }
    });
}
