using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>The best team of the club: the line-up that can be formed now, or else the one towards which the player grows, and who comes next. It is here whatever the player has decided about it.</summary>
/// <param name="propose">Shows the line-up that can be formed now.</param>
sealed class TeamPlanView(GameHost game, Action<Proposal> propose) : Panel
{
    public const int High = 300;
    const int Wide = 508, FaceSize = 92, Step = 119;

    /// <summary>There is somebody to choose from.</summary>
    public bool HasChoice => game.Session.fighters?.Count > Team.Size;

    public void Show(Fighter?[] team)
    {
        Widgets.Clear();
        var (best, missing) = (game.Advice.Best(team), game.Advice.Missing(team));
        var comers = best?.ComersTo(team) ?? [];
        var ui = game.Ui;
        // Somebody who makes room now can be the better one later.
        var learners = best?.LeaversOf(team).FindAll(member => member.level < Fighter.HighestLevel && LineUpSearch.Contains(game.Advice.Goal(team), member)) ?? [];
        var title = learners.Count > 0 ? $"BEST UNTIL {OfferWords.NamesOf(learners).ToUpperInvariant()} {(learners.Count > 1 ? "HAVE" : "HAS")} TRAINED" : best is null && missing.Count == 0 ? "YOUR BEST TEAM" : "THE TEAM TO COME";
        var content = new Panel().With(ui.Text(title, TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }));
        // What can be done now comes before what is far away.
        foreach (var (slot, member) in (best?.LineUp.OfType<Fighter>() ?? game.Advice.Goal(team)).Index())
            content.Widgets.Add(new VerticalStackPanel { Spacing = 2 }.At((Team.Size - 1 - slot) * Step, 36).With(
                ui.Panel(ui.Frames.Inset, 4).With(new FaceView(game, FighterLooks.Of(member), FaceSize) { Opacity = LineUpSearch.Contains(team, member) ? .5f : 1 }),
                ui.Text(LineUpSearch.Contains(team, member) ? "<color=good>IN" : comers.Count > 0 ? "<color=gold>NOW" : "LATER", TextStyles.SmallButton with { Size = 24 }).Centered()));
        if (best is null) content.Widgets.Add(ui.Text(missing is [var next, ..] ? TellNext(next, team) : "Nobody else in your club would make it clearly stronger now.", TextStyles.Small, wraps: Wide - 40).At(0, 176));
        else content.With(ui.Text($"{(comers.Count > 0 ? OfferWords.NamesOf(comers) : "In other places")}: <color=good>+{best.Gain:N0} POWER</color>", TextStyles.Small, wraps: Wide - 40).At(0, 172),
            ui.Button("SEE THIS TEAM", () => propose(best), ButtonRole.Quiet, Wide - 28, 60).FromBottom());
        Widgets.Add(ui.Panel(ui.Frames.Inset, 14).Sized(Wide, High).With(content));
    }

    /// <summary>From which level somebody comes in, and what the next one lacks.</summary>
    string TellNext(Fighter who, Fighter?[] team)
    {
        var (name, place, price) = (TextMarkup.Plain(who.name), game.Advice.Place(who, team), LevelPrice.Of(game, who).ToList());
        var (comers, leavers) = (OfferWords.NamesOf(place.ComersTo(team)), OfferWords.NamesOf(place.LeaversOf(team)));
        var when = place is not { Level: > 0, IsOpen: false, Leaver: not null } ? $"{name} comes in once everybody has trained."
            : place.Level > who.level ? $"From level {place.Level} of {name} on, {comers} can replace {leavers}." : $"{comers} can replace {leavers} after the next fight.";
        return price.Find(static cost => !cost.IsMet) is { } lack ? $"{when} {LevelPrice.TellLack(price)} missing for level {who.level + 1}. {PaySource.Of(game, lack, price).Text}" : when;
    }
}
