using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>The player's teams, one row each, and room for another. A click only chooses the team that the screen shows.</summary>
public sealed class TeamListView(GameHost game, Action<Team> onSelect, Action? onNew = null) : VerticalStackPanel
{
    public const int Wide = 508;

    const int Face = 102, Step = 119;

    static readonly string[] Uses = ["IN USE", "ATTACKS", "DEFENDS"];

    /// <summary>Brings back a team that was deleted.</summary>
    public Action<RemovedTeam>? OnUndo { get; init; }

    /// <param name="teams">In the order of the rows.</param>
    /// <param name="selected">The team that the screen shows.</param>
    /// <param name="usedTeamId">The team that fights in the mode for which this screen was opened.</param>
    /// <param name="use">The mode: 0 stages, 1 attack, 2 defence.</param>
    /// <param name="gone">The team that was deleted last, if it can be restored.</param>
    public void UpdateItems(IReadOnlyList<Team> teams, Team? selected, int usedTeamId, int use, RemovedTeam? gone = null)
    {
        Spacing = 10;
        Widgets.Clear();
        foreach (var team in teams)
        {
            // The power of the selected team is shown below its members.
            var row = CreateRow(team, team == selected ? "" : Power.Tell(game, team.fighters), team.teamId == usedTeamId ? Uses.ElementAtOrDefault(use) ?? "" : "");
            game.Ui.Choose(row, team == selected);
            Widgets.Add(row);
        }
        if (gone is not null) Widgets.Insert(Math.Min(gone.Place, teams.Count), CreateGoneRow(gone));
        if (onNew is null) return;
        var ui = game.Ui;
        var another = ui.Tile(new HorizontalStackPanel { Spacing = 16 }.Centered().Middle()
            .With(ui.IconImage("ui/plus", 48).Middle(), ui.Text("NEW TEAM", TextStyles.Button).Middle()), onNew, Wide, 76);
        another.Id = "NEW";
        Widgets.Add(another);
    }

    /// <summary>Takes the place of a team that has just been deleted, and can restore it.</summary>
    Panel CreateGoneRow(RemovedTeam gone)
    {
        const int buttonWide = 150;
        var ui = game.Ui;
        return ui.Panel(ui.Frames.Inset, 14).Sized(Wide, 96).With(
            ui.Text($"<color=white>{TextMarkup.PlainLine(gone.Team.teamName)}</color> is gone.", TextStyles.Body, wraps: Wide - buttonWide - 44).Middle(),
            ui.Button("UNDO", () => OnUndo?.Invoke(gone), ButtonRole.Primary, buttonWide, 64).FromRight().Middle());
    }

    Button CreateRow(Team team, string power, string use)
    {
        var ui = game.Ui;
        var content = new Panel().With(
            ui.Text(TextMarkup.Plain(team.teamName), TextStyles.Subtitle with { Size = 28 }),
            ui.Text($"<color=gold>{power}</color>   <color=good>{use}", TextStyles.SmallButton with { Size = 24 }).FromRight());
        for (var slot = 0; slot < Team.Size; slot++)
        {
            if (team.fighters.ElementAtOrDefault(slot) is not { } fighter) continue;
            // As they stand in battle, with the front on the right.
            content.Widgets.Add(new VerticalStackPanel { Spacing = 2 }.At((Team.Size - 1 - slot) * Step, 40).With(
                ui.Panel(ui.Frames.Inset, 4).With(new FaceView(game, FighterLooks.Of(fighter), Face)),
                ui.Text($"<sprite={fighter.element}> LV.{fighter.level}", TextStyles.SmallButton with { Size = 24, Glyphs = ui.ElementGlyphs }).Centered()));
        }
        var row = ui.Tile(content, () => onSelect(team), Wide, 208);
        (row.Id, row.Padding) = ("Team " + team.teamName, new Thickness(18, 10));
        return row;
    }
}
