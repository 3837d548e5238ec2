using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

// All teams of the player: they are chosen, named, stored and deleted here.
public sealed partial class TeamController
{
    void OnSelectTeam(Team? team)
    {
        if (team is not null) Teams.setSelectedTeamId(team.teamId);
        (_infoSide.Visible, _draft, _wayBack) = (false, null, null);
        Game.Outlook.Look();
        ShowAll();
    }

    void OnNewTeamClick()
    {
        if (!HasRoomForTeam()) return;
        Teams.AddTempTeam();
        OnOpenTeamSetup();
    }

    /// <summary>If the player can't have another team, this says so.</summary>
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

    /// <summary>The team that was deleted last comes back, with its name and its place, and fights where it fought.</summary>
    void OnUndoRemoveClick(RemovedTeam gone)
    {
        if (!HasRoomForTeam()) return;
        var (team, teams) = (gone.Team, Teams.getTeams());
        Game.Popups.Ask(async () =>
        {
            if (!teams.Contains(team))
            {
                // Somebody of it may have left the club since.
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

    /// <summary>A stored team gets its new name at once, a new team when it is saved.</summary>
    void ClickEditTeamName() => Game.Popups.OpenInputPopup(new("Edit Team Name", "Enter Team Name", "OK")
    {
        Longest = TextQuestion.LongestName,
        Current = Teams.getSelectedTeam()?.teamName ?? "",
        Accepts = IsForName,
    }, typed =>
    {
        // The present name can have letters that can't be typed here.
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

    /// <summary>Stores a line-up in the selected team, which can be taken back. That also answers what was offered.</summary>
    /// <param name="leadsOn">The way to the next fight is offered then.</param>
    /// <param name="news">What is told, before what new members have put on.</param>
    void Store(Fighter?[] lineUp, bool leadsOn, IEnumerable<string> news, Action onStored)
    {
        if (Teams.getSelectedTeam() is not { } team) return;
        var wayBack = Stored.Any(static member => member is not null) ? WayBack.ToTeam(Game, team) : null;
        var before = Stored.ToList();
        // What the power on the screen has counted.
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
            (_offered, _leadsOn) = (null, _leadsOn || leadsOn);
            Game.Advice.Rest();
            OnSelectTeam(team);
            _wayBack = wayBack;
            if (lineUp.FirstOrDefault(member => member is not null && !before.Has(member)) is { } comer) Favourites.Add(Game, comer.fighter_id);
            ShowAll();
            onStored();
            Game.Popups.ShowNotice([.. news, .. worn]);
        });
    }

    void OnUndoClick()
    {
        if (_wayBack is not { } back) return;
        Game.Popups.Ask(back.Go, () =>
        {
            Game.Sound.PlaySFX("UI_EQUIP");
            OnSelectTeam(Teams.getSelectedTeam());
            _wayBack = back.Earlier;
            ShowWayOn();
            Game.Popups.ShowNotice(back.News);
        });
    }

    void DropUnsavedTeam()
    {
        if (Teams.getSelectedTeam() is { teamId: Team.NotStored } team) Teams.RemoveTeamInSession(team);
    }
}
