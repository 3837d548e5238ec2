/*
 * Builds a strip of fighter cards, a stage for the chosen fighter, the player's level and a slider
 * over the wallet's grit. The constructor creates the widgets and then calls both handlers itself,
 * so that the panel starts out filled. After that, a card runs OnSelectFighter and the slider runs
 * OnExchangeValueChanged. Both change widgets and _selected, while the session is read but not
 * written.
 */
using System.Globalization;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Panels;

/// <summary>Shows a fighter, and what an amount of GRIT would bring. Nothing is exchanged.</summary>
sealed class GymFighterPanel : Panel
{
    const int Edge = 24, FigureHigh = 350, ListHigh = FighterThumbnail.High + Scroller.BarRoom;

    readonly GameHost _game;
    readonly int _inner;
    readonly Panel _stage;
    readonly TextView _stats, _exchange;
    readonly CellGrid<Fighter, FighterThumbnail> _cards;
    Fighter? _selected;

    public GymFighterPanel(GameHost game, int width, int height)
    {
        var ui = game.Ui;
        (_game, _inner, Background, Padding) = (game, width - 2 * Edge, ui.Frames.Panel, new(Edge));
        this.Sized(width, height);
        _stage = new Panel().Sized(_inner, FigureHigh);
        _stats = ui.Text("", TextStyles.Body);
        _exchange = ui.Text("", TextStyles.Subtitle);
        _cards = new(game, _inner, ListHigh, () => new(game, OnSelectFighter), (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.IsChosen = fighter == _selected;
        }, empty: "You have no fighters to train yet.", isHorizontal: true);
        // Without a status the meter stays at 0. With base 100, next 300 and current 150 it shows
        // 50 / 200 = 0.25. If next isn't above base, the check avoids a division by zero.
        var status = game.Session.userStatus;
        var progress = ui.Meter(Palette.Cyan, _inner, 20);
        // The player's progress in the current level.
        progress.Value = status is { } now && now.next_level_exp > now.base_exp ? (now.current_exp - now.base_exp) / (float)(now.next_level_exp - now.base_exp) : 0;
        this.With(new VerticalStackPanel { Spacing = 12 }.With(
            ui.Text("GymFighterPanel", TextStyles.SmallButton), _cards, _stage, _stats,
            ui.Text($"{status?.level} / {UserStatus.HighestLevel}   <color=quiet>{(status?.next_level_exp ?? 0).ToString("0,000", CultureInfo.InvariantCulture)} EXP", TextStyles.Small),
            progress,
            ui.Slider(0, OnExchangeValueChanged, _inner), _exchange));
        _cards.Show(game.Session.fighters ?? []);
        OnExchangeValueChanged(0);
        if (game.Session.fighters is [var first, ..]) OnSelectFighter(first);
    }

    void OnSelectFighter(Fighter fighter)
    {
        _selected = fighter;
        // Comes after _selected is set, because the cells compare their fighter with it.
        _cards.Refresh();
        _stage.Widgets.Clear();
        _stage.Widgets.Add(new FighterView(_game, fighter, FigureHigh).Centered());
        _stats.Text = string.Join("   ", FighterWords.NumbersOf(fighter).Select(static stat => $"<color=quiet>{stat.Name}</color> {stat.Own}"));
    }

    /// <summary>
    /// Grit and EXP are one for one: 80 grit at a share of 0.25 give 20.00 of each. A missing
    /// wallet counts as 0.
    /// </summary>
    void OnExchangeValueChanged(float share)
    {
        var amount = ((_game.Session.wallet?.grit ?? 0) * share).ToString("0.00", CultureInfo.InvariantCulture);
        _exchange.Text = $"{amount} Grit   <color=good>{amount} EXP";
    }
}
