using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>Four fighters alive side by side, the front line where the enemies come from. A click tells more of one; an empty stand waits for one.</summary>
public sealed class TeamStands : Panel
{
    /// <summary>From here on there is room for a plate of two lines under everybody.</summary>
    const int Wide = 240;

    /// <summary>Taller fighters deserve pictures of their own size.</summary>
    const int LargeHeight = 640;

    readonly FighterView?[] _views = new FighterView?[Team.Size];
    readonly int _step;

    /// <param name="game">The running game.</param>
    /// <param name="team">By their places, the front line first.</param>
    /// <param name="height">Of a fighter, with room above for hats and jumps.</param>
    /// <param name="step">From one to the next.</param>
    /// <param name="onAdd">Fills an empty stand; without it nothing stands there.</param>
    /// <param name="onSelect">What a click on somebody does, in place of telling more. Held, he tells it all the same.</param>
    public TeamStands(GameHost game, IReadOnlyList<Fighter?> team, int height, int step, Action? onAdd = null, Action<Fighter>? onSelect = null)
    {
        var ui = game.Ui;
        _step = step;
        (Width, Height) = (Team.Size * step, height + (step < Wide ? 60 : 90));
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

    /// <summary>Lets one of them move. An empty stand keeps still.</summary>
    public void Play(int slot, FigurePose pose) => _views[slot]?.Play(pose);

    /// <summary>Puts one of them beside its place, by so many pixels.</summary>
    public void Shift(int slot, int by) => _views[slot]?.Parent.Left = LeftOf(slot) + by;

    int LeftOf(int slot) => (Team.Size - 1 - slot) * _step;

    /// <summary>In pairs they look at each other.</summary>
    public void Pair()
    {
        for (var slot = 0; slot < _views.Length; slot += 2) _views[slot]?.IsMirrored = true;
    }

    static Panel Plate(Ui ui, Fighter fighter, int step)
    {
        var name = TextMarkup.Plain(fighter.name);
        return step < Wide
            ? ui.Panel(ui.Frames.Strip, 6).Sized(step - 8, 46).With(ui.Text($"<sprite={fighter.element}> {name}  <color=yellow>LV.{fighter.level}",
                TextStyles.Small with { Face = FontFace.Title, Color = Palette.Paper, Glyphs = ui.ElementGlyphs }).At(0, 3).Centered().Middle())
            : ui.Panel(ui.Frames.Card, 0).Sized(step - 28, 84)
                .With(ui.Text($"{name}\n<size=24><sprite={fighter.element}> <color=quiet>{fighter.class_name}  <color=yellow>LV.{fighter.level}",
                    TextStyles.SmallButton with { Outline = 0, Glyphs = ui.ElementGlyphs }, TextAlign.Center).Centered().Middle());
    }
}
