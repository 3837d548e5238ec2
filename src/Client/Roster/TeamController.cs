using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>
/// The player's teams: look at one, build one, and choose which of them fights.
/// </summary>
public sealed partial class TeamController(GameHost game) : PlaceScene(game, new Color(120, 108, 170))
{
    /// <summary>Seconds until a new fighter asks which skill gets stronger.</summary>
    const float FirstLook = .5f;

    /// <summary>What the player is changing. Null while the page only shows a team.</summary>
    TeamDraft? _draft;

    /// <summary>Takes back the last change that was stored. Null if there is none.</summary>
    WayBack? _wayBack;

    ITeamUseCase Teams => Game.Backend.Teams;

    List<Fighter> Roster => Game.Session.fighters ?? [];

    /// <summary>What the screen is for: 0 the stages, 1 to attack in the arena, 2 to defend there.</summary>
    int Use => Game.Session.teamSetupType;

    int UsedTeamId => TeamFor(Use);

    int TeamFor(int use) => use switch { 0 => Game.Session.currentTeamId, 1 => Game.Session.attackerTeamId, 2 => Game.Session.defenderTeamId, _ => 0 };

    protected override string Place => "Stage/STG001 The Streets/BG TheStreet 2";

    public override Task Prepare(IProgress<float> progress)
    {
        if (Use is >= 0 and <= 2 && UsedTeamId > 0) Teams.setSelectedTeamId(UsedTeamId);
        var members = (Teams.getSelectedTeam()?.fighters ?? []).Append(Newcomer).OfType<Fighter>().ToList();
        return Task.WhenAll(base.Prepare(progress), Game.Films.Prepare(members.Select(FighterLooks.Of)), GrowthStep.Prepare(Game, members.FirstOrDefault()),
            LevelPrice.Learn(Game));
    }

    /// <summary>The selected team without what is being changed.</summary>
    IEnumerable<Fighter?> Stored => Enumerable.Range(0, Team.Size).Select(slot => Teams.getSelectedTeam()?.fighters.ElementAtOrDefault(slot));

    /// <summary>The line-up in view: what the player changes, or else the team with the new fighter that is offered, or as it is.</summary>
    Fighter?[] LineUp => _draft?.LineUp ?? (_offered is { IsShown: true } offered ? offered.Proposal.LineUp : [.. Stored]);

    /// <summary>Who isn't in the stored team. Their order stays while it is changed, so that nobody moves from under the pointer.</summary>
    List<Fighter> Bench => [.. Roster.Where(fighter => !Stored.Has(fighter)).OrderByDescending(fighter => (IsNew(fighter), fighter.level, fighter.rarity_id))];

    bool IsNew(Fighter fighter) => Game.Advice.IsUndecided(fighter) && !Stored.Contains(fighter);

    public override void Start()
    {
        Build();
        OnSelectTeam(Teams.getSelectedTeam());
        if (Newcomer is { } newcomer && !Stored.Contains(newcomer)) Welcome(newcomer);
        // Whoever comes from a fight to change the team does that at once.
        else if (ComesFromFight && Teams.getSelectedTeam() is not null) OnOpenTeamSetup();
        _draft?.IsWholeVisit = true;
        if (Newcomer is { } known) MeetStep.Meet(Game, known);
        Game.Session.mintedFighter = null;
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        // A fighter can be pulled onto another place, also while nobody is editing yet.
        if (_pull.Update() is not var (from, to)) return;
        if (to >= 0 && to != from) Swap(from, to);
        else ShowAll();
    }

    /// <summary>Nobody loses a changed team by going back. Whoever has brought somebody new here is done with recruiting.</summary>
    public override void GoBack()
    {
        if (_draft is not null && Array.Exists(LineUp, static member => member is not null) && !LineUp.SequenceEqual(Stored))
            Game.Popups.AskWhether("SAVE THIS TEAM?", "You have changed it.", ("SAVE", OnSaveClick), ("DON'T SAVE", OnCancelClick));
        else if (_draft is not null) OnCancelClick();
        else if (_infoSide.Visible) CloseFighterInfoPanel();
        else GoOut();
    }

    void GoOut()
    {
        if (Game.Session.sceneHistory is [.., "Market" or "Recruit", _]) Game.SceneChanger.BackToLobby();
        else Game.SceneChanger.PreviousScene();
    }

    public override void Settle()
    {
        // Whoever leaves an offer unanswered keeps the team.
        if (_offered is not null) Game.Advice.Rest();
        DropUnsavedTeam();
    }

    // The teams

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

    // One team

    void OnOpenTeamSetup()
    {
        _draft = new(LineUp);
        ShowAll();
    }

    void SelectFighterPosition(int place)
    {
        if (SpareAt(place) is { } spare)
        {
            Offer(Game.Advice.Fit(OpenOffer!.Proposal.Who, [.. Stored], spare), isAsked: true);
            return;
        }
        if ((_draft is null || place == _draft.Place) && LineUp[place] is { } fighter) ClickOpenFighterDetail(fighter);
        else if (Teams.getSelectedTeam() is null) OnNewTeamClick();
        else if (_draft is null) OnOpenTeamSetup();
        if (_draft is not null) _draft.Place = place;
        ShowAll();
    }

    /// <summary>Whoever stands in the two places changes them. Only saving stores it.</summary>
    void Swap(int from, int to)
    {
        var draft = _draft ??= new(LineUp);
        draft.Take(Swapped(from, to));
        draft.Place = to;
        Game.Sound.PlaySFX("UI_SELECT");
        ShowAll();
    }

    Fighter?[] Swapped(int from, int to)
    {
        Fighter?[] lineUp = [.. LineUp];
        (lineUp[from], lineUp[to]) = (lineUp[to], lineUp[from]);
        return lineUp;
    }

    /// <summary>A fighter stands in one place at most: whoever is in the team already shows its details.</summary>
    void OnSelectFighter(Fighter fighter)
    {
        if (_draft is not { } draft) return;
        if (Array.Exists(draft.LineUp, member => member?.fighter_id == fighter.fighter_id))
        {
            ClickOpenFighterDetail(fighter);
            return;
        }
        draft.LineUp[draft.Place] = fighter;
        ShowAll();
    }

    void OnRemoveMemberClick(int place)
    {
        if (_draft is not { } draft) return;
        (draft.LineUp[place], draft.Place) = (null, place);
        ShowAll();
    }

    void OnFillClick()
    {
        if (_draft is not { } draft) return;
        if (!draft.IsFilled) OnAutoAssignClick(draft);
        else
        {
            draft.UndoFilling();
            ShowAll();
        }
    }

    /// <summary>
    /// Fills free places with the fighters whose skills suit them best. A complete team becomes the strongest one. Only saving stores them.
    /// </summary>
    void OnAutoAssignClick(TeamDraft draft)
    {
        Fighter?[] before = [.. draft.LineUp];
        if (before.Contains(null))
        {
            draft.Fill(Teams.AutoAssign(before));
            ShowAll();
            return;
        }
        var best = Game.Advice.Best(Stored.Contains(null) ? before : [.. Stored]);
        if (best.SequenceEqual(before) || PowerOf(best) <= PowerOf(before)) Game.Popups.ShowNotice("Your team stays: no other has clearly more power");
        else
        {
            draft.Fill(best);
            ShowAll();
        }
    }

    void OnSaveClick()
    {
        if (Array.TrueForAll(LineUp, static member => member is null)) Game.Popups.ShowWarnError("Need to select at least 1 fighter to save the team.");
        else Store(LineUp, leadsOn: ComesFromFight, ["Team saved"], static () => { });
    }

    void OnCancelClick()
    {
        // The player goes back to where the change has begun.
        var isDone = _draft?.IsWholeVisit == true;
        var isStored = Teams.getSelectedTeam() is { teamId: not Team.NotStored };
        DropUnsavedTeam();
        if (isDone) GoOut();
        else if (isStored)
        {
            // The team is still the same, so its last change can be taken back.
            _draft = null;
            ShowAll();
        }
        else OnSelectTeam(Teams.getSelectedTeam());
    }

    // One member

    void OpenFighterInfoPanel(Fighter fighter)
    {
        SelectedFighter.Save(Game, fighter);
        _info.Show(fighter);
        _infoSide.Visible = true;
        ShowAll();
    }

    void CloseFighterInfoPanel()
    {
        _infoSide.Visible = false;
        ShowAll();
    }

    void ClickGrow(Fighter fighter)
    {
        SelectedFighter.Save(Game, fighter);
        OnClickFighterInfo();
    }

    void OnClickFighterInfo() => Game.SceneChanger.LoadScene("FighterInfo");

    void OnClickOpenSkillMixer(Fighter fighter) => new SkillMixer(Game, fighter, ShowAll).Open();

    void ClickOpenFighterDetail(Fighter fighter) => FighterDetail.Of(Game, fighter, LineUp).Open();

    /// <summary>The bonuses that the elements of the line-up earn, one a line.</summary>
    string ElementBonousData() => string.Join("\n", MasterElementData.GetElementBonusDescription(MasterElementData.GetTeamElement(LineUp)).Select(bonus =>
        bonus.bonusElement.ToUpperInvariant() is var element && element == "EMPTY"
            ? $"{bonus.bonusName} : {bonus.bonusDescription}\n(Four different element)"
            : $"<sprite name={element}><sprite name={element}> {bonus.bonusName} : {bonus.bonusDescription}"));
}
