/*
 * Shows a fighter as a thumbnail and, on a card wider than that, a tile with words beside it. The
 * constructor builds the views and fixes their widths, then SetData fills them for a fighter. Both
 * parts report to the same press callback.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>A fighter in the roster. A wide card also says what the fighter is good at, and its greatest skill.</summary>
sealed class RosterCard : Panel
{
    const int Edge = 18, Icon = 60, Space = 12;

    /// <summary>The room for the words that it takes to say what the skill does.</summary>
    const int Roomy = 300;

    readonly GameHost _game;
    /// <summary>
    /// The width for words inside the tile's padding: 400 beside the thumbnail leaves 400 - 2 * 18
    /// = 364. Without a tile it is -36.
    /// </summary>
    readonly int _room;
    readonly TextView _class, _skill;
    readonly IconView _icon;

    public RosterCard(GameHost game, int width, Action<Fighter> press)
    {
        var (ui, wide) = (game.Ui, width - FighterThumbnail.Wide);
        (_game, _room, Width, Height) = (game, wide - 2 * Edge, width, FighterThumbnail.High);
        Thumbnail = new(game, press);
        _class = ui.Text("", TextStyles.Small with { Color = Palette.Paper }, wraps: _room);
        _icon = ui.IconImage("", Icon).Middle();
        _skill = ui.Text("", TextStyles.Small with { Size = 24, Color = Palette.Paper }, wraps: _room - Icon - Space).Middle();
        Widgets.Add(Thumbnail);
        // The views above exist even without a tile, so the readonly fields are set on this path
        // too.
        if (wide == 0) return;
        var words = new Panel().Sized(_room, FighterThumbnail.High - 2 * Edge)
            .With(_class, new HorizontalStackPanel { Spacing = Space, Height = Icon }.FromBottom().With(_icon, _skill));
        // The fighter is looked up at the press, not captured here, when SetData hasn't run yet.
        var tile = ui.Tile(words, () => press(Thumbnail.Fighter), wide, FighterThumbnail.High).At(FighterThumbnail.Wide, 0);
        tile.Padding = new Thickness(Edge);
        Widgets.Add(tile);
    }

    public FighterThumbnail Thumbnail { get; }

    public void SetData(Fighter fighter)
    {
        Thumbnail.SetData(fighter);
        if (_room <= 0) return;
        var ready = ReadyFighter.Of(_game, fighter, []);
        _class.Text = $"<size=32><color=gold>{fighter.class_name}</color></size>\n{FighterWords.StrengthOf(_game, fighter)}";
        // Without a skill, both views are emptied, so nothing stays from an earlier fighter.
        var best = OwnSkills.Greatest(fighter, ready);
        (_icon.Icon, _skill.Text) = best is null ? ("", "")
            : ($"skill/{best.ID}", _room < Roomy ? best.name : $"{best.name}\n<color=quiet>{SkillWords.Introduce(best, ready)}");
    }
}
