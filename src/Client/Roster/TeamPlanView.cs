using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>The team towards which the player grows, and who comes next, as long as somebody of it is still missing.</summary>
sealed class TeamPlanView(GameHost game) : Panel
{
    const int Wide = 508, High = 300, FaceSize = 92, Step = 119;

    public void Show(Fighter?[] team)
    {
        Widgets.Clear();
        var (best, missing) = (game.Advice.Best(team), game.Advice.Missing(team));
        var comers = best?.ComersTo(team) ?? [];
        if (comers.Count + missing.Count == 0) return;
        var ui = game.Ui;
        var content = new Panel().With(ui.Text("THE TEAM TO COME", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }));
        // What can be done now comes before what is far away.
        foreach (var (slot, member) in (comers.Count > 0 ? best!.LineUp.OfType<Fighter>() : game.Advice.Goal(team)).Index())
            content.Widgets.Add(new VerticalStackPanel { Spacing = 2 }.At((Team.Size - 1 - slot) * Step, 36).With(
                ui.Panel(ui.Frames.Inset, 4).With(new FaceView(game, FighterLooks.Of(member), FaceSize) { Opacity = LineUpSearch.Contains(team, member) ? .5f : 1 }),
                ui.Text(LineUpSearch.Contains(team, member) ? "<color=good>IN" : comers.Count > 0 ? "<color=gold>NOW" : "LATER", TextStyles.SmallButton with { Size = 24 }).Centered()));
        content.Widgets.Add(ui.Text(comers.Count > 0 ? $"{OfferWords.NamesOf(comers)} can come in now: <color=good>+{best!.Gain:N0} POWER</color>. To let them in: CHANGE, then AUTO FILL." : TellNext(missing[0], team), TextStyles.Small, wraps: Wide - 40).At(0, 176));
        Widgets.Add(ui.Panel(ui.Frames.Inset, 14).Sized(Wide, High).With(content));
    }

    /// <summary>From which level somebody comes in, and what the next one lacks.</summary>
    string TellNext(Fighter who, Fighter?[] team)
    {
        var (name, place, price) = (TextMarkup.Plain(who.name), game.Advice.Place(who, team), LevelPrice.Of(game, who).ToList());
        var when = place is not { Level: > 0, Leaver: { } leaver } ? $"{name} comes in once everybody has trained."
            : place.Level > who.level ? $"{name} replaces {TextMarkup.Plain(leaver.name)} from level {place.Level} on." : $"{name} can replace {TextMarkup.Plain(leaver.name)} after the next fight.";
        return price.Find(static cost => !cost.IsMet) is { } lack ? $"{when} {LevelPrice.TellLack(price)} missing for level {who.level + 1}. {PaySource.Of(game, lack, price).Text}" : when;
    }
}
