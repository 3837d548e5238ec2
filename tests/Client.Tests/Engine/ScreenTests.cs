using Dorvane.Client.Engine;
using Dorvane.Client.Tests.Playing;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Engine;

[Collection(ScreenCollection.Name)]
public sealed class ScreenTests(ScreenFixture screen)
{
    [Fact]
    public void Escape_and_a_click_beside_it_close_the_window_on_top() => screen.Play(player =>
    {
        player.WaitFor(() => player.Sees("PLAY"));
        var (game, closed) = (player.Game, new List<string>());
        foreach (var name in (string[])["first", "second", "third"])
            game.Screen.Open(game.Ui.Window(name, 400), closesOutside: name != "first", onClosed: () => closed.Add(name));
        player.Press(Keys.Escape);
        Assert.Equal(["third"], closed);
        player.Click(new Point(20, 20));
        player.Click(new Point(20, 20));
        // The first one stays: it wants an answer.
        Assert.Equal(["third", "second"], closed);
        player.Press(Keys.Escape);
        Assert.Equal(["third", "second", "first"], closed);
        Assert.False(game.Screen.HasPopup);
    }, scene: "Login");

    [Fact]
    public void A_field_takes_what_its_filter_lets_through() => screen.Play(player =>
    {
        var field = player.Game.Ui.Field("", 400, accepts: (_, letter) => char.IsDigit(letter), longest: 4);
        player.Game.Screen.Open(field);
        field.SetKeyboardFocus();
        player.Type("a1b2 34567");
        Assert.Equal("1234", field.Text);
    }, scene: "Login");

    [Fact]
    public void Of_two_changes_of_scene_the_later_one_counts() => screen.Play(player =>
    {
        var scenes = new List<string>();
        player.Game.Scenes.Changed += scenes.Add;
        player.Game.Scenes.Load("Landing", fades: true);
        player.Wait(.1f);
        player.Game.Scenes.Load("Login", fades: true);
        player.WaitFor(() => !player.Game.Scenes.IsChanging);
        Assert.Equal(["Login"], scenes);
    }, scene: "Login");

    [Fact]
    public void Settings_outlive_the_program_and_a_damaged_file()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
        new SavedSettings(folder).SetFloat("volume", .25f);
        Assert.Equal(.25f, new SavedSettings(folder).GetFloat("volume"));

        File.WriteAllText(Path.Combine(folder, "settings.json"), "{ torn");
        Assert.Equal(1, new SavedSettings(folder).GetFloat("volume", 1));
        Assert.Equal("{ torn", File.ReadAllText(Path.Combine(folder, "settings.damaged.json")));
        Directory.Delete(folder, recursive: true);
    }
}
