/*
 * Shows a hint until one of the Show methods is called, then the details of what was passed. Both
 * go through Fill, which empties _rows and puts the picture on top. The fighter's version adds its
 * meter and numbers afterwards, so Fill has to come first there.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>The details of a fighter, ticket or item in the offline lobby.</summary>
sealed class InfoPanel : Panel
{
    const int Wide = 600, High = 790, Edge = 34, Inner = Wide - 2 * Edge, PictureSize = 300;

    readonly GameHost _game;
    readonly VerticalStackPanel _rows = new() { Spacing = 18, Width = Inner };

    public InfoPanel(GameHost game)
    {
        (_game, Background, Padding) = (game, game.Ui.Frames.Panel, new(Edge));
        this.Sized(Wide, High).With(_rows);
        _rows.Widgets.Add(game.Ui.Text("Click a picture to read about it.", TextStyles.Body with { Color = Palette.Muted }, wraps: Inner));
    }

    public void Show(PlayerFighterData fighter)
    {
        var ui = _game.Ui;
        // The level isn't stored with the fighter but worked out from its exp and the table.
        var (level, gained, span, isMax) = LobbyContent.LevelCalculate(LobbyContent.ExpDataList, fighter.exp);
        Fill(fighter.fighterIamge,
            ui.Text($"CLASS : {fighter.characterTpye}", TextStyles.Subtitle), ui.Text($"ID : {fighter.fighterID}", TextStyles.Body), ui.Text($"LEVEL{level}", TextStyles.Number));
        // With 30 gained of a span of 120 the meter stands at 0.25. At the highest level both the
        // meter and its division are left out.
        if (!isMax) _rows.With(new Meter(ui, Palette.Cyan, Inner, 30) { Value = gained / (float)span }, ui.Text($"{gained}/{span}", TextStyles.Small).Centered());
        var stats = new HorizontalStackPanel { Spacing = 26 }.Centered();
        foreach (var (icon, value) in (ReadOnlySpan<(string, int)>)[("HP", fighter.health), ("ATTACK", fighter.power), ("SPEED", fighter.speed), ("SPIRIT", fighter.spirit)])
            stats.Widgets.Add(new VerticalStackPanel { Spacing = 4 }.With(ui.IconImage("stat/" + icon, 52).Centered(), ui.Text($"{value}", TextStyles.Number).Centered()));
        _rows.Widgets.Add(stats);
    }

    public void Show(Item item) => Fill(LobbyContent.PictureOf(item),
        _game.Ui.Text(item.item_name, TextStyles.Subtitle, wraps: Inner), _game.Ui.Text(item.description, TextStyles.Body, wraps: Inner));

    /// <summary>
    /// The same panel serves one subject after another, and without clearing, the rows of the last
    /// would stay above the new ones.
    /// </summary>
    void Fill(Sprite picture, params ReadOnlySpan<Widget> lines)
    {
        _rows.Widgets.Clear();
        _rows.With(_game.Ui.Panel(_game.Ui.Frames.Inset, 8).Centered().With(picture.Show(_game, PictureSize))).With(lines);
    }
}
