using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>The four animated fighters of a team side by side, with the front line on the right. A click on a fighter shows details.</summary>
public sealed class TeamStands : Panel
{
    /// <summary>The smallest distance that leaves room for name plates with two lines.</summary>
    const int Wide = 240;

    /// <summary>Fighters taller than this need pictures of a higher resolution.</summary>
    const int LargeHeight = 640;

    /// <summary>Two of one class hold out their hands alike, so the one in front gets so much more room.</summary>
    const int MoreRoom = 18;

    /// <summary>How far a cape may reach beyond the stands. The edge of the screen is not much further.</summary>
    const int Beyond = 30;

    readonly FighterView?[] _views = new FighterView?[Team.Size];
    readonly int _step;

    /// <param name="team">The fighters by position, the front line first.</param>
    /// <param name="height">The height of a fighter, including room for hats and jumps.</param>
    /// <param name="step">The distance from one fighter to the next.</param>
    /// <param name="onAdd">Called by the button on an empty stand. Without it, there is no button.</param>
    /// <param name="onSelect">Called when a fighter is clicked, instead of showing details. These are then shown when the fighter is held.</param>
    public TeamStands(GameHost game, IReadOnlyList<Fighter?> team, int height, int step, Action? onAdd = null, Action<Fighter>? onSelect = null)
    {
        var ui = game.Ui;
        _step = step;
        (Width, Height) = (Team.Size * step, height + (step < Wide ? 60 : 90));
        var back = 0;
        for (var slot = 0; slot < Team.Size; slot++)
        {
            var left = LeftOf(slot);
            var top = step < Wide ? 0 : slot % 2 * 14;
            if (team.ElementAtOrDefault(slot) is not { } fighter)
            {
                if (onAdd is not null) Widgets.Add(ui.IconButton("ui/plus", "Add a fighter", onAdd, width: 120).At(left + step / 2 - 60, top + height - 260));
                continue;
            }
            var view = _views[slot] = new FighterView(game, fighter, height) { Width = step, IsLarge = height > LargeHeight };
            if (slot > 0 && team[slot - 1]?.class_id == fighter.class_id) back += MoreRoom;
            view.Left = Math.Max(-back, view.ReachBack - left - step / 2 - Beyond);
            var spot = ui.Spot(view, () =>
            {
                if (onSelect is null) Tell();
                else onSelect(fighter);
            }).At(left, top);
            if (onSelect is not null) ui.Held(spot, Tell);
            spot.Id = fighter.name;
            this.With(spot, Plate(ui, fighter, step).At(left + (step < Wide ? 4 : 14), height + (step < Wide ? 10 : 2)));
            if (!fighter.is_locked) continue;
            view.Finish = FigureFinish.Locked;
            Widgets.Add(ui.IconButton("ui/lock", "Locked " + fighter.name, () => game.Popups.OpenDefaultPopup("Fighter transfer",
                "This fighter has just been transferred and will not be able to receive $QEL token rewards for 24 hours.")).At(left + step / 2 - 42, top + height - 230));

            void Tell() => FighterDetail.Of(game, fighter, team).Open();
        }
    }

    /// <summary>Animates a fighter. Does nothing for an empty stand.</summary>
    public void Play(int slot, FigurePose pose) => _views[slot]?.Play(pose);

    /// <summary>Moves a fighter sideways from its position, in pixels.</summary>
    public void Shift(int slot, int by) => _views[slot]?.Parent.Left = LeftOf(slot) + by;

    int LeftOf(int slot) => (Team.Size - 1 - slot) * _step;

    /// <summary>Makes the fighters face each other in pairs.</summary>
    public void Pair()
    {
        for (var slot = 0; slot < _views.Length; slot++) _views[slot]?.IsMirrored = slot % 2 == 0;
    }

    static Panel Plate(Ui ui, Fighter fighter, int step)
    {
        var plate = step < Wide
            ? ui.Panel(ui.Frames.Strip, 6).Sized(step - 8, 46).With(ui.Text($"<sprite={fighter.element}> {TextMarkup.Plain(fighter.name)}  <color=yellow>LV.{fighter.level}",
                TextStyles.Small with { Face = FontFace.Title, Color = Palette.Paper, Glyphs = ui.ElementGlyphs }).At(0, 3).Centered().Middle())
            : ui.Panel(ui.Frames.Card, 0).Sized(step - 28, 84)
                .With(ui.Text(FighterWords.Caption(fighter), TextStyles.SmallButton with { Outline = 0, Glyphs = ui.ElementGlyphs }, TextAlign.Center).Centered().Middle());
        plate.Tooltip = FighterWords.TellElement(fighter.element);
        return plate;
    }
}
