using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

// Choosing, naming, storing and deleting teams.
public sealed partial class TeamController
{
    void OnSelectTeam(Team? team)
    {
        if (team is not null) Teams.setSelectedTeamId(team.teamId);
        (_infoSide.Visible, _draft, _lastChange) = (false, null, null);
        Game.Outlook.Look();
        ShowAll();
    }

    void OnNewTeamClick()
    {
        if (!HasRoomForTeam()) return;
        Teams.AddTempTeam();
        OnOpenTeamSetup();
    }

    /// <summary>Shows a message if the player can't have another team.</summary>
    bool HasRoomForTeam()
    {
        if (Teams.getTeams().Count < Team.MostTeams) return true;
        Game.Popups.ShowWarnError($"You can have {Team.MostTeams} teams.");
        return false;
    }

    void OnSelectClick()
    {
        if (Teams.getSelectedTeam() is { } team) Game.Popups.Ask(() => Teams.SelectTeam(team.teamId, Use), ShowAll);
    }

    void OnRemoveClick()
    {
        if (Teams.getSelectedTeam() is not { } team) return;
        // The arena follows the current team, but only as long as no team is chosen for it.
        int[] uses = TeamFor(0) == team.teamId ? [0] : [.. Enumerable.Range(1, Titles.Length - 1).Where(use => TeamFor(use) == team.teamId)];
        var gone = new RemovedTeam(team, Teams.getTeams().IndexOf(team), uses);
        Game.Popups.Ask(() => Teams.RemoveTeam(team), () =>
        {
            Game.Session.removedTeam = gone;
            OnSelectTeam(Teams.getSelectedTeam());
        });
    }

    /// <summary>Restores the team that was deleted last, with its name, its place in the list, and its uses.</summary>
    void OnUndoRemoveClick(RemovedTeam gone)
    {
        if (!HasRoomForTeam()) return;
        var (team, teams) = (gone.Team, Teams.getTeams());
        Game.Popups.Ask(async () =>
        {
            if (!teams.Contains(team))
            {
                // Members may have left the club since.
                team.fighters = [.. team.FighterIds.Select(Game.Session.getFighterById)];
                await Teams.AddNewTeam(team);
            }
            foreach (var use in gone.Uses) await Teams.SelectTeam(team.teamId, use);
        }, () =>
        {
            Game.Session.removedTeam = null;
            OnSelectTeam(team);
        });
    }

    /// <summary>A new team isn't on the server yet, and gets its name there when it is saved.</summary>
    void ClickEditTeamName() => Game.Popups.OpenInputPopup(new("Edit Team Name", "Enter Team Name", "OK")
    {
        Longest = TextQuestion.LongestName,
        Current = Teams.getSelectedTeam()?.teamName ?? "",
        Accepts = IsForName,
    }, typed =>
    {
        // The old name can contain letters that can't be typed here.
        var name = string.Concat(typed.Where(IsForName));
        if (Teams.getSelectedTeam() is not { } team) return;
        if (team.teamId != Team.NotStored) Game.Popups.Ask(() => Teams.Store(team, name, [.. team.fighters]), ShowAll);
        else
        {
            team.teamName = name;
            ShowAll();
        }
    });

    static bool IsForName(char letter) => char.IsAsciiLetterOrDigit(letter) || letter is '-' or ' ';

    /// <summary>Stores a line-up in the selected team, and lets new members put on the best gear. The player can undo that. An open offer ends.</summary>
    /// <param name="isDecision">Whether the player has decided who fights, so that a fight is the next step.</param>
    /// <param name="news">What the player is told, before the gear that new members have put on.</param>
    void Store(Fighter?[] lineUp, bool isDecision, IEnumerable<string> news, Action onStored)
    {
        if (Teams.getSelectedTeam() is not { } team) return;
        var undo = Stored.Any(static member => member is not null) ? TeamUndo.OfMembers(Game, team) : null;
        var before = Stored.ToList();
        var (power, outlook) = (Power.Of(Game, before), Game.Outlook.Now);
        // The same gear as in the power on the screen.
        var shares = GearShare.AmongComers(Game, lineUp, before);
        var worn = new List<string>();
        Game.Popups.Ask(async () =>
        {
            await Teams.Store(team, team.teamName, lineUp);
            worn = shares.ConvertAll(share => GearStep.Tell(Game, share));
            await new WornGear(Game).With(shares).PutOn();
            // Otherwise a place would look empty until they are drawn in their new gear.
            await Game.Films.Prepare(Teams.getSelectedTeam()!.fighters.OfType<Fighter>().Select(FighterLooks.Of));
        }, () =>
        {
            (_offer, _hasDecided) = (null, _hasDecided || isDecision);
            Game.Advice.Rest();
            OnSelectTeam(team);
            _lastChange = undo;
            if (lineUp.FirstOrDefault(member => member is not null && !before.Has(member)) is { } comer) Favourites.Add(Game, comer.fighter_id);
            if (Power.Of(Game, Stored) < power) Try([.. Stored], outlook);
            ShowAll();
            onStored();
            Game.Popups.ShowNotice([.. news, .. worn]);
        });
    }

    void OnUndoClick()
    {
        if (_lastChange is not { } change) return;
        Game.Popups.Ask(change.Run, () =>
        {
            Game.Sound.PlaySFX("UI_EQUIP");
            OnSelectTeam(Teams.getSelectedTeam());
            _lastChange = change.Earlier;
            ShowButtons();
            Game.Popups.ShowNotice(change.News);
        });
    }

    void DropUnsavedTeam()
    {
        if (Teams.getSelectedTeam() is { teamId: Team.NotStored } team) Teams.RemoveTeamInSession(team);
    }
}
