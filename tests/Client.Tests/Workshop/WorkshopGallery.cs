/*
 * Opens the tools of WorkshopMenu.Tools one after another by their titles, takes a picture of each
 * and returns with Back, so a tool without a working way in or out stops the walk.
 */
using Dorvane.Client.Workshop;

namespace Dorvane.Client.Tests.Workshop;

/// <summary>Pictures of all workshop tools, and the way back.</summary>
[Collection(ScreenCollection.Name)]
public sealed class WorkshopGallery(ScreenFixture screen)
{
    [Fact]
    public void All_doors() => screen.Play(player =>
    {
        player.SignIn();
        player.Picture("workshop 00 menu", after: 1);
        foreach (var (number, tool) in WorkshopMenu.Tools.Index())
        {
            player.Click(tool.Title);
            player.WaitForScene(tool.Scene);
            // The menu itself has number 00, so the tool at index 0 gets 01.
            player.Picture($"workshop {1 + number:00} {tool.Title.ToLowerInvariant()}", after: 2);
            player.Click("Back");
            player.WaitForScene(WorkshopMenu.Name);
        }
    }, workshop: true);
}
