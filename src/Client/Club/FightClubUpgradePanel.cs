namespace Dorvane.Client.Club;

/// <summary>What the club will earn and what its next level will cost, once it earns anything.</summary>
static class FightClubUpgradePanel
{
    const int Width = 820, Half = (Width - 20) / 2;

    public static void Open(GameHost game)
    {
        var ui = game.Ui;
        var reward = new HorizontalStackPanel { Spacing = 40 }.Centered().With(Amount("currency/1", "x5000"), Amount("ruby", "x120"));
        var growth = new HorizontalStackPanel { Spacing = 20 }.With(Growth("Slot []", "1", "+1"), Growth("Daliy Income", "100", "+20"));
        var claim = ui.Button("CLAIM", () => { }, ButtonRole.Primary, Half, 96);
        var upgrade = ui.Button(new HorizontalStackPanel { Spacing = 18 }.With(ui.Text("UPGRADE", TextStyles.Button).Middle(), Amount("currency/1", "500")), () => { }).Sized(Half, 96);
        claim.Enabled = upgrade.Enabled = false;
        game.Screen.Open(ui.Window("FIGHT CLUB", Width,
            ui.Text("The club's books are coming soon!!", TextStyles.Subtitle).Centered(),
            ui.Text("This is what a great club will earn in them.", TextStyles.Small).Centered(),
            ui.Text("Level : 10", TextStyles.Subtitle).Centered(), reward, growth,
            new HorizontalStackPanel { Spacing = 20 }.With(claim, upgrade),
            ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Quiet, 320, 84).Centered()));

        Widget Amount(string icon, string text) => new HorizontalStackPanel { Spacing = 10 }.Middle().With(ui.IconImage(icon, 54).Middle(), ui.Text(text, TextStyles.Number).Middle());

        Widget Growth(string name, string now, string more) => ui.Panel(ui.Frames.Inset, 18).Sized(Half, 100).With(
            ui.Text(name, TextStyles.Body).Middle(), ui.Text($"{now} <color=#8EE058>{more}", TextStyles.Number).FromRight().Middle());
    }
}
