using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>The player's teams: look at one, edit one, and choose which of them fights.</summary>
public sealed partial class TeamController(GameHost game) : PlaceScene(game, new Color(120, 108, 170))
{
    /// <summary>Seconds for which the player first sees the team, before a new fighter's skill is trained.</summary>
    const float SkillChoiceDelay = .5f;

    /// <summary>The line-up that the player is editing. Null while the screen only shows a team.</summary>
    TeamDraft? _draft;

    /// <summary>Undoes the last change that was stored. Null if there is none.</summary>
    TeamUndo? _lastChange;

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

    /// <summary>The selected team, without changes that aren't saved.</summary>
    IEnumerable<Fighter?> Stored => Enumerable.Range(0, Team.Size).Select(slot => Teams.getSelectedTeam()?.fighters.ElementAtOrDefault(slot));

    /// <summary>The line-up on the screen: the one that the player is editing, or one with an offered fighter, or the stored team.</summary>
    Fighter?[] LineUp => _draft?.LineUp ?? (_offer is { IsPreviewed: true } offer ? offer.Proposal.LineUp : [.. Stored]);

    /// <summary>All fighters who aren't in the stored team. Editing doesn't change their order, so that the list doesn't move under the pointer.</summary>
    List<Fighter> Bench => [.. Roster.Where(fighter => !Stored.Has(fighter)).OrderByDescending(fighter => (IsNew(fighter), fighter.level, fighter.rarity_id))];

    bool IsNew(Fighter fighter) => Game.Advice.IsUndecided(fighter) && !Stored.Contains(fighter);

    public override void Start()
    {
        Build();
        OnSelectTeam(Teams.getSelectedTeam());
        if (Newcomer is { } newcomer && !Stored.Contains(newcomer))
        {
            if (Game.Session.isCalledIn) Join(Game.Advice.Fit(newcomer, [.. Stored]));
            else Welcome(newcomer);
        }
        // The button on the page before a fight is there to change the team.
        else if (ComesFromFight && Teams.getSelectedTeam() is not null) OnOpenTeamSetup();
        _draft?.IsOnlyPurpose = true;
        if (Newcomer is { } known) MeetStep.Meet(Game, known);
        (Game.Session.mintedFighter, Game.Session.isCalledIn) = (null, false);
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        if (_drag.Update() is not var (from, to)) return;
        if (to >= 0 && to != from) Swap(from, to);
        else ShowAll();
    }

    /// <summary>Ends whatever is open, and asks before changes are lost. Only then it leaves the screen.</summary>
    public override void GoBack()
    {
        if (_draft is not null && Array.Exists(LineUp, static member => member is not null) && !LineUp.SequenceEqual(Stored))
            Game.Popups.AskWhether("SAVE THIS TEAM?", "You have changed it.", ("SAVE", OnSaveClick), ("DON'T SAVE", OnCancelClick));
        else if (_draft is not null) OnCancelClick();
        else if (_infoSide.Visible) CloseFighterInfoPanel();
        else LeaveScreen();
    }

    /// <summary>After recruiting, the way back leads to the lobby.</summary>
    void LeaveScreen()
    {
        if (Game.Session.sceneHistory is [.., "Market" or "Recruit", _]) Game.SceneChanger.BackToLobby();
        else Game.SceneChanger.PreviousScene();
    }

    public override void Settle()
    {
        // Leaving without an answer means that the team stays.
        if (_offer is not null) Game.Advice.Rest();
        DropUnsavedTeam();
    }

    void OnOpenTeamSetup()
    {
        _draft = new(LineUp);
        ShowAll();
    }

    void SelectFighterPosition(int place)
    {
        if (FindReplaceable(place) is { } leaver)
        {
            Offer(Game.Advice.Replace(leaver, ShownOffer!.Proposal.Who, [.. Stored]), isPreviewed: true);
            return;
        }
        if ((_draft is null || place == _draft.Place) && LineUp[place] is { } fighter) ClickOpenFighterDetail(fighter);
        else if (Teams.getSelectedTeam() is null) OnNewTeamClick();
        else if (_draft is null) OnOpenTeamSetup();
        if (_draft is not null) _draft.Place = place;
        ShowAll();
    }

    /// <summary>Exchanges the fighters of two places. This starts editing, if the team was only shown before.</summary>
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

    /// <summary>Puts a fighter into the selected place. A fighter who is in the team already shows its details instead.</summary>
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

    /// <summary>Fills free places with the fighters whose skills suit them best. A complete team is replaced by the strongest one.</summary>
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
        else Store(LineUp, isDecision: ComesFromFight, ["Team saved"], static () => { });
    }

    void OnCancelClick()
    {
        var leaves = _draft?.IsOnlyPurpose == true;
        var isStored = Teams.getSelectedTeam() is { teamId: not Team.NotStored };
        DropUnsavedTeam();
        if (leaves) LeaveScreen();
        else if (isStored)
        {
            // The stored team hasn't changed, so its last change can still be undone.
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

    /// <summary>The element bonuses of the line-up, one a line.</summary>
    string ElementBonousData() => string.Join("\n", MasterElementData.GetElementBonusDescription(MasterElementData.GetTeamElement(LineUp)).Select(bonus =>
        bonus.bonusElement.ToUpperInvariant() is var element && element == "EMPTY"
            ? $"{bonus.bonusName} : {bonus.bonusDescription}\n(Four different element)"
            : $"<sprite name={element}><sprite name={element}> {bonus.bonusName} : {bonus.bonusDescription}"));
}
