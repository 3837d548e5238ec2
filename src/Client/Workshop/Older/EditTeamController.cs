/*
 * Edits the player's teams: a row of member places, the name below and a list of teams beside
 * them. The edited team is not kept in a field; handlers change the selected team behind Teams and
 * then call RenderFighter, which redraws everything from there. A new team has the id
 * Team.NotStored until OnSaveClick adds it, and DropUnsavedTeam removes it when another team is
 * picked, a further one is begun or the scene settles. Start has to create the places, the list
 * and the name before the first RenderFighter.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Workshop.Older;

/// <summary>The former team editor. Picked fighters join the team immediately; saving only sends it to the server.</summary>
public sealed class EditTeamController(GameHost game) : ToolScene(game, "Older team editor")
{
    const int Gap = 16, SideWide = 560, Foot = 874;

    readonly TeamPlace[] _places = new TeamPlace[Team.Size];
    TextView _teamName = null!;
    TeamListView _teams = null!;

    ITeamUseCase Teams => Game.Backend.Teams;

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        base.Prepare(progress), Game.Films.Prepare((Teams.getSelectedTeam()?.fighters ?? []).OfType<Fighter>().Select(FighterLooks.Of)));

    public override void Start()
    {
        base.Start();
        var ui = Game.Ui;
        for (var slot = 0; slot < Team.Size; slot++)
        {
            // Each pass needs its own copy: the lambdas would share the loop variable, and every
            // click would report Team.Size.
            var position = slot;
            // The front is on the right, as in battle.
            Root.Widgets.Add(_places[slot] = new TeamPlace(Game, slot, () => OnMemberClick(position), () => OnRemoveMemberClick(position), static _ => { })
                .At(28 + (Team.Size - 1 - slot) * (TeamPlace.Wide + Gap), Top));
        }
        _teams = new(Game, OnSelectTeam);
        Root.With(
            ui.Panel(padding: 16).At(0, Top).FromRight(28).Sized(SideWide, TeamPlace.High).With(
                ui.Text("TEAMS", TextStyles.SmallButton), ui.Scroll(_teams, SideWide - 32, TeamPlace.High - 170).At(0, 40),
                ui.Button("NEW TEAM", OnNewTeamClick, ButtonRole.Normal, SideWide - 32).FromBottom()),
            ui.Panel().At(28, Foot).Sized(4 * TeamPlace.Wide + 3 * Gap, 130).With(
                new HorizontalStackPanel { Spacing = 20 }.Middle()
                    .With(_teamName = ui.Text("", TextStyles.Title).Middle(), ui.IconButton("ui/edit", "Rename", OpenEditTeamName, width: 60))),
            ui.Button("SAVE", OnSaveClick, ButtonRole.Primary, SideWide, 130).At(0, Foot).FromRight(28));
        RenderFighter();
    }

    public override void Settle() => DropUnsavedTeam();

    void RenderFighter()
    {
        var team = Teams.getSelectedTeam();
        foreach (var (slot, place) in _places.Index())
        {
            // Without a selected team, or with fewer members than places, the place gets null and
            // is shown without a fighter.
            place.Show(team?.fighters.ElementAtOrDefault(slot));
            place.Mark(isEditing: true, isCurrent: false);
        }
        _teamName.Text = TextMarkup.Plain(team?.teamName ?? "");
        _teams.UpdateItems(Teams.getTeams(), team, Teams.getCurrentTeamId(), use: 0);
    }

    void OnSelectTeam(Team team)
    {
        // Has to come before the selection changes, because DropUnsavedTeam looks only at the
        // selected team. A click on the unsaved team itself must not remove it.
        if (team.teamId != Team.NotStored) DropUnsavedTeam();
        Teams.setSelectedTeamId(team.teamId);
        RenderFighter();
    }

    void OnNewTeamClick()
    {
        // Removes an earlier unsaved team first, so that repeated clicks don't pile up teams.
        DropUnsavedTeam();
        Teams.AddTempTeam();
        RenderFighter();
    }

    void DropUnsavedTeam()
    {
        if (Teams.getSelectedTeam() is { teamId: Team.NotStored } team) Teams.RemoveTeamInSession(team);
    }

    void OnMemberClick(int position)
    {
        // The panel receives the present holder of the place, or null, and closes itself before it
        // calls back with the picked fighter.
        if (Teams.getSelectedTeam() is { } team) new FighterInventoryPanel(Game, team.fighters[position], fighter =>
        {
            Teams.updateTeamMember(position, fighter.fighter_id);
            RenderFighter();
        }).Open();
    }

    void OnRemoveMemberClick(int position)
    {
        // The entry becomes null instead of being taken out, so the other members keep their
        // positions. Nothing happens without a selected team.
        Teams.getSelectedTeam()?.fighters[position] = null;
        RenderFighter();
    }

    /// <summary>The window stays open, and each click on SAVE NAME renames the team. The new name of a saved team is sent to the server immediately.</summary>
    void OpenEditTeamName()
    {
        const int width = 680;
        if (Teams.getSelectedTeam() is not { } team) return;
        var ui = Game.Ui;
        var name = ui.Field("Team name", width, char.IsAsciiLetterOrDigit, text: team.teamName);
        Game.Screen.Open(ui.Window("TEAM NAME", width, name, new HorizontalStackPanel { Spacing = 24 }.Centered().With(
            ui.Button("SAVE NAME", OnSetTeamNameClick, ButtonRole.Primary, 320, 84), ui.Button("CLOSE", () => Game.Screen.CloseTop(), ButtonRole.Quiet, 240, 84))),
            closesOutside: false);
        name.SetKeyboardFocus();
        name.CursorPosition = team.teamName.Length;

        void OnSetTeamNameClick()
        {
            // Read anew at each click, so a failed request brings back the last name that was set:
            // after "Alpha" was renamed to "Beta", a failing "Gamma" returns to "Beta". An unsaved
            // team is renamed only in the session and takes its name along when it is added.
            var before = team.teamName;
            SetName(name.Text ?? "");
            if (team.teamId != Team.NotStored) Game.Popups.Ask(() => Teams.UpdateTeam(team), onError: () => SetName(before));
        }

        void SetName(string text)
        {
            team.teamName = text;
            RenderFighter();
        }
    }

    /// <summary>The editor stays open after saving a new team, and closes after saving an existing one.</summary>
    void OnSaveClick()
    {
        if (Teams.getSelectedTeam() is not { } team) return;
        if (team.teamId == Team.NotStored) Game.Popups.Ask(() => Teams.AddNewTeam(team), RenderFighter);
        else Game.Popups.Ask(() => Teams.UpdateTeam(team), GoBack);
    }
}
