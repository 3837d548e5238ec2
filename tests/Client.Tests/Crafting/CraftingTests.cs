namespace Dorvane.Client.Tests.Crafting;

[Collection(ScreenCollection.Name)]
public sealed class CraftingTests(ScreenFixture screen)
{
    [Fact]
    public void Materials_become_what_the_recipe_says() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((1, 20));
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.WaitFor(() => player.Sees("CRAFT"));
        player.Wait(1);
        player.Picture("crafting 1");
        player.Click("MAX");
        player.Click("CRAFT");
        player.Wait(2);
        player.Picture("crafting 2 work");
        player.WaitFor(() => player.Sees("COLLECT"));
        player.Wait(.5f);
        player.Picture("crafting 3 done");
        player.Click("COLLECT");
        player.Wait(.5f);
        player.Picture("crafting 4 after");
    });
}
