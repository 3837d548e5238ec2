using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>The best team of the club: the line-up that can be formed now, or else the one towards which the player grows, and who comes next. It is here whatever the player has decided about it.</summary>
sealed class TeamPlanView : Panel
{
    public const int High = 300;
    const int Wide = 508, FaceSize = 92, Step = 119;

    readonly GameHost _game;
    readonly Panel _content = new();
    Proposal? _best;

    /// <param name="propose">Shows the line-up that can be formed now.</param>
    public TeamPlanView(GameHost game, Action<Proposal> propose)
    {
        (_game, See) = (game, game.Ui.Button("SEE THIS TEAM", () => propose(_best!), ButtonRole.Quiet, Wide - 28, 60).FromBottom());
        Widgets.Add(game.Ui.Panel(game.Ui.Frames.Inset, 14).Sized(Wide, High).With(_content, See));
    }

    /// <summary>Leads to the line-up that can be formed now.</summary>
    public Button See { get; }

    public void Show(Fighter?[] team)
    {
        var (ui, advice) = (_game.Ui, _game.Advice);
        _best = advice.Best(team);
        See.Visible = _best is not null;
        // What can be done now comes before what is far away.
        var (comers, missing) = (_best?.ComersTo(team) ?? [], advice.Missing(team));
        var (title, text) = (_best, missing) switch
        {
            ({ } best, _) => ("A STRONGER TEAM", $"{(comers.Count > 0 ? OfferWords.NamesOf(comers) : "In other places")}: <color=good>+{best.Gain:N0} POWER</color>"),
            (_, [var next, ..]) => ("THE TEAM TO COME", TellNext(next, team)),
            _ => ("YOUR BEST TEAM", "Nobody else in your club would make it clearly stronger now."),
        };
        _content.Widgets.Clear();
        _content.With(ui.Text(title, TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }), ui.Text(text, TextStyles.Small, wraps: Wide - 40).At(0, 174));
        foreach (var (slot, member) in (_best?.LineUp.OfType<Fighter>() ?? advice.Goal(team)).Index())
        {
            var isIn = LineUpSearch.Contains(team, member);
            var when = isIn ? "<color=good>STAYS" : _best is not null ? "<color=gold>JOINS" : "LATER";
            _content.Widgets.Add(new VerticalStackPanel { Spacing = 2 }.At((Team.Size - 1 - slot) * Step, 36).With(
                ui.Panel(ui.Frames.Inset, 4).With(new FaceView(_game, FighterLooks.Of(member), FaceSize) { Opacity = isIn ? .5f : 1 }),
                ui.Text(when, TextStyles.SmallButton with { Size = 24 }).Centered()));
        }
    }

    /// <summary>From which level somebody comes in, and what the next one lacks.</summary>
    string TellNext(Fighter who, Fighter?[] team)
    {
        var (name, place) = (TextMarkup.Plain(who.name), _game.Advice.Place(who, team));
        var change = $"{OfferWords.NamesOf(place.ComersTo(team))} can replace {OfferWords.NamesOf(place.LeaversOf(team))}";
        var when = place is not { Level: > 0, IsOpen: false, Leaver: not null } ? $"{name} comes in once everybody has trained."
            : place.Level > who.level ? $"From level {place.Level} of {name} on, {change}."
            : $"{change} after the next fight.";
        var price = LevelPrice.Of(_game, who).ToList();
        if (price.Find(static cost => !cost.IsMet) is not { } lack) return when;
        return $"{when} {LevelPrice.TellLack(price)} missing for level {who.level + 1}. {PaySource.Of(_game, lack, price).Text}";
    }
}
