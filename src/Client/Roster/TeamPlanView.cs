using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>The team towards which the player grows, and who comes next, as long as somebody of it is still missing.</summary>
sealed class TeamPlanView(GameHost game) : Panel
{
    const int Wide = 508, High = 300, FaceSize = 92, Step = 119;

    /// <param name="next">The next change of the team that helps it, if there is one.</param>
    public void Show(Fighter?[] team, Proposal? next)
    {
        Widgets.Clear();
        if (TeamPlan.Known(game, team) is not { } plan || next is not null && !plan.Leads(next)) return;
        var missing = plan.Missing(game, team);
        // Without a change that helps now, somebody has to learn something first. If nobody can, there is nothing to look forward to.
        if ((next is null ? missing.Find(static member => member.level < Fighter.HighestLevel) : missing.FirstOrDefault()) is not { } who) return;
        // Those who are trained for it come all at once.
        var comers = next?.ComersTo(team) ?? [];
        var ui = game.Ui;
        var content = new Panel().With(ui.Text("THE TEAM TO COME", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }));
        foreach (var (slot, member) in plan.Members.Select(id => game.Session.getFighterById(id)).OfType<Fighter>().Index())
            content.Widgets.Add(new VerticalStackPanel { Spacing = 2 }.At((Team.Size - 1 - slot) * Step, 36).With(
                ui.Panel(ui.Frames.Inset, 4).With(new FaceView(game, FighterLooks.Of(member), FaceSize) { Opacity = missing.Contains(member) ? 1 : .5f }),
                ui.Text(comers.Contains(member) ? "<color=gold>NEXT" : missing.Contains(member) ? "LATER" : "<color=good>IN", TextStyles.SmallButton with { Size = 24 }).Centered()));
        content.Widgets.Add(ui.Text(comers.Count > 1 ? $"{OfferWords.NamesOf(comers)} can come in now." : TellNext(who, next), TextStyles.Small, wraps: Wide - 40).At(0, 176));
        Widgets.Add(ui.Panel(ui.Frames.Inset, 14).Sized(Wide, High).With(content));
    }

    /// <summary>Who comes next, and what has to happen before.</summary>
    string TellNext(Fighter who, Proposal? next)
    {
        var (name, trainee) = (TextMarkup.Plain(who.name), GrowthStep.FindNextTrainee(game));
        if (next is null) return $"At level {who.level}, {name} wouldn't help yet. Train {TextMarkup.Plain((trainee ?? who).name)} next.{TellLack(trainee ?? who)}";
        var place = next.Leaver is { } leaver ? $" in place of {TextMarkup.Plain(leaver.name)}" : "";
        if (who.level == Fighter.HighestLevel || next.HelpsNow) return $"{name} comes next{place}.";
        if (trainee == who) return $"Train {name} next{(place.Length > 0 ? $", to fight{place}" : "")}.{TellLack(who)}";
        return $"{name} comes next{place}{(trainee is null ? "" : $", but train {TextMarkup.Plain(trainee.name)} first")}.";
    }

    /// <summary>What the next level of a fighter lacks, and where it comes from. Empty if nothing is missing.</summary>
    string TellLack(Fighter fighter)
    {
        var price = LevelPrice.Of(game, fighter).ToList();
        return price.Find(static cost => !cost.IsMet) is { } lack ? $" {LevelPrice.TellLack(price)} missing. {PaySource.Of(game, lack, price).Text}" : "";
    }
}
