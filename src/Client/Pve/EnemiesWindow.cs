using Dorvane.Client.Fighters;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Pve;

/// <summary>All enemies of a stage by name, where there are too many of them to be named beside the team.</summary>
static class EnemiesWindow
{
    const int Columns = 6, CellWide = 190, NameHigh = 64;

    /// <param name="faceSize">A size that has been prepared.</param>
    public static void Open(GameHost game, IEnumerable<StageMonster> enemies, int faceSize)
    {
        var ui = game.Ui;
        var rows = new VerticalStackPanel { Spacing = 14 };
        foreach (var group in enemies.Chunk(Columns))
        {
            var row = new HorizontalStackPanel().Centered();
            foreach (var enemy in group)
                row.Widgets.Add(new VerticalStackPanel { Spacing = 6, Width = CellWide }.With(
                    ui.Panel(ui.Frames.Inset, 4).Centered().With(new FaceView(game, FighterLooks.Introduced(enemy), faceSize, mirrored: true)),
                    new Panel { Height = NameHigh }.With(ui.Text(enemy.monsterName, TextStyles.Small with { Color = Palette.Paper }, TextAlign.Center, CellWide - 12).Centered())));
            rows.Widgets.Add(row);
        }
        game.Screen.Open(ui.Window("ALL ENEMIES", Columns * CellWide, rows, ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Quiet, 300, 72).Centered()));
    }
}
