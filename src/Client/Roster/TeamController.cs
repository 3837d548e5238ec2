using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>
/// The player's teams: look at one, build one, and choose which of them fights. What is changed lives in a line-up of its own until it is saved.
/// </summary>
public sealed partial class TeamController(GameHost game) : PlaceScene(game, new Color(120, 108, 170))
{
    const string InviteKey = "TeamInvites", AdmissionKey = "TeamAdmits";

    /// <summary>Seconds until a new fighter asks which skill gets stronger.</summary>
    const float FirstLook = .5f;

    /// <summary>How long AUTO FILL waits for the advice about the next fight.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    readonly Fighter?[] _lineUp = new Fighter?[Team.Size];
    bool _isEditing;

    /// <summary>The place to which the next chosen fighter comes.</summary>
    int _current;

    /// <summary>The line-up before AUTO FILL has changed it, and after.</summary>
    (Fighter?[] Before, Fighter?[] After)? _filled;
    string _name = "";

    /// <summary>Makes the screen open, the next time, with this fighter in the line-up. It isn't offered again.</summary>
    public static void Invite(GameHost game, Fighter fighter)
    {
        game.Session.mintedFighter = fighter;
        game.Settings.SetInt(InviteKey, fighter.fighter_id);
    }

    /// <summary>Makes the screen open, the next time, with this fighter already in the team, if that makes it stronger. Otherwise the player decides there.</summary>
    public static void Admit(GameHost game, Fighter fighter)
    {
        game.Session.mintedFighter = fighter;
        game.Settings.SetInt(AdmissionKey, fighter.fighter_id);
    }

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
            Newcomer is { } newcomer ? Welcome(newcomer) : Task.CompletedTask);
    }

    /// <summary>The selected team without what is being changed.</summary>
    IEnumerable<Fighter?> Stored => Enumerable.Range(0, Team.Size).Select(slot => Teams.getSelectedTeam()?.fighters.ElementAtOrDefault(slot));

    public override void Start()
    {
        Build();
        OnSelectTeam(Teams.getSelectedTeam());
        LevelPrice.Learn(Game, () =>
        {
            _talent.Search(Stored);
            ShowAll();
        });
        if (_proposal is { } proposal)
        {
            var isAdmitted = Game.Settings.GetInt(AdmissionKey) == proposal.Who.fighter_id && proposal.Leaver is not null && new OfferWords(Game, proposal, [.. Stored]) is { Recommends: true, Training: null };
            if (isAdmitted) Join(proposal);
            else if (Game.Settings.GetInt(InviteKey) == proposal.Who.fighter_id) Propose(proposal);
            // The new fighter is judged with its trained skills, so these are chosen first.
            else if (SkillTraining.IsDue(Game, proposal.Who)) Clock.After(this, FirstLook, () => SkillChoice.Open(Game, proposal.Who.fighter_id, trained =>
            {
                Game.Popups.ShowNotice(trained);
                Offer(proposal.Renew(Game));
            }));
            else Offer(proposal);
        }
        // Whoever comes from a fight to change the team does that at once.
        else if (ComesFromFight && Teams.getSelectedTeam() is not null) OnOpenTeamSetup();
        if (Newcomer?.fighter_id == Game.Settings.GetInt(SavedKeys.Unmet(Game.Session))) Game.Settings.SetInt(SavedKeys.Unmet(Game.Session), 0);
        Game.Session.mintedFighter = null;
        foreach (var key in (string[])[InviteKey, AdmissionKey]) Game.Settings.SetInt(key, 0);
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        // A fighter can be pulled onto another place, also while nobody is editing yet.
        if (_pull.Update() is var (from, to))
        {
            if (to >= 0 && to != from) Swap(from, to);
            else ShowAll();
        }
        if (_talent.Update())
        {
            ShowPower();
            ShowGrowth();
        }
        if (_trial.Update()) ShowPower();
        if (Further == _further) return;
        _further = Further;
        ShowPower();
        ShowGrowth();
    }

    /// <summary>Nobody loses a changed team by going back. Whoever has brought somebody new here is done with recruiting.</summary>
    public override void GoBack()
    {
        if (_isEditing && Array.Exists(_lineUp, static member => member is not null) && !_lineUp.SequenceEqual(Stored))
            Game.Popups.OpenConfirmPopup("SAVE THIS TEAM?", "You have changed it.", OnSaveClick, OnCancelClick, yes: "SAVE", no: "DON'T SAVE");
        else if (_isEditing && !ComesFromFight) OnCancelClick();
        else if (_infoSide.Visible) CloseFighterInfoPanel();
        else if (Game.Session.sceneHistory is [.., "Market" or "Recruit", _]) Game.SceneChanger.BackToLobby();
        else Game.SceneChanger.PreviousScene();
    }

    public override void Settle() => DropUnsavedTeam();

    // The teams

    void OnSelectTeam(Team? team)
    {
        if (team is not null) Teams.setSelectedTeamId(team.teamId);
        (_infoSide.Visible, _undressed) = (false, null);
        SetTempTeam();
        Game.Outlook.Look();
        _talent.Search(Stored);
        ShowAll();
    }

    /// <summary>Starts the line-up anew from the selected team.</summary>
    void SetTempTeam()
    {
        var team = Teams.getSelectedTeam();
        (_proven, _filled) = (RecallProof(), null);
        for (var slot = 0; slot < Team.Size; slot++) _lineUp[slot] = team?.fighters.ElementAtOrDefault(slot);
        _name = team?.teamName ?? "";
    }

    void OnNewTeamClick()
    {
        if (!HasRoomForTeam()) return;
        Teams.AddTempTeam();
        SetTempTeam();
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
        var gone = new RemovedTeam(team, Teams.getTeams().IndexOf(team), [.. Enumerable.Range(0, Titles.Length).Where(use => TeamFor(use) == team.teamId)]);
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

    /// <summary>A stored team gets its new name at once, a new team when it is saved. The line-up stays as it is.</summary>
    void ClickEditTeamName() => Game.Popups.OpenInputPopup(new("Edit Team Name", "Enter Team Name", "OK")
    {
        Longest = TextQuestion.LongestName,
        Current = _name,
        Accepts = IsForName,
    }, typed =>
    {
        // The present name can have letters that can't be typed here.
        var name = string.Concat(typed.Where(IsForName));
        if (Teams.getSelectedTeam() is { teamId: not Team.NotStored } team) Store(team, name, [.. team.fighters], ShowName);
        else ShowName();

        void ShowName()
        {
            _name = name;
            ShowAll();
        }
    });

    static bool IsForName(char letter) => char.IsAsciiLetterOrDigit(letter) || letter is '-' or ' ';

    void Store(Team team, string name, IEnumerable<Fighter?> members, Action onStored) => Game.Popups.Ask(() => Teams.Store(team, name, members), onStored);

    void DropUnsavedTeam()
    {
        if (Teams.getSelectedTeam() is { teamId: Team.NotStored } team) Teams.RemoveTeamInSession(team);
    }

    // One team

    void OnOpenTeamSetup()
    {
        (_isEditing, _proven, _current) = (true, null, Team.Size - 1);
        ShowAll();
    }

    void SelectFighterPosition(int place)
    {
        if (SpareAt(place) is { } spare)
        {
            OfferFor(spare, OpenOffer!.Proposal);
            return;
        }
        if ((!_isEditing || place == _current) && _lineUp[place] is { } fighter) ClickOpenFighterDetail(fighter);
        else if (Teams.getSelectedTeam() is null) OnNewTeamClick();
        else if (!_isEditing) OnOpenTeamSetup();
        _current = place;
        ShowAll();
    }

    /// <summary>Whoever stands in the two places changes them. Only saving stores it.</summary>
    void Swap(int from, int to)
    {
        if (!_isEditing) OnOpenTeamSetup();
        (_lineUp[from], _lineUp[to], _current) = (_lineUp[to], _lineUp[from], to);
        Game.Sound.PlaySFX("UI_SELECT");
        ShowAll();
    }

    /// <summary>A fighter stands in one place at most: whoever is in the team already shows its details.</summary>
    void OnSelectFighter(Fighter fighter)
    {
        if (Array.Exists(_lineUp, member => member?.fighter_id == fighter.fighter_id))
        {
            ClickOpenFighterDetail(fighter);
            return;
        }
        _lineUp[_current] = fighter;
        ShowAll();
    }

    void OnRemoveMemberClick(int place)
    {
        (_lineUp[place], _current) = (null, place);
        ShowAll();
    }

    /// <summary>The line-up is as AUTO FILL has left it. The player's own may have been better, and was stored nowhere.</summary>
    bool IsFilled => _filled is var (_, after) && _lineUp.SequenceEqual(after);

    void OnFillClick()
    {
        if (!IsFilled) OnAutoAssignClick();
        else
        {
            _filled!.Value.Before.CopyTo(_lineUp, 0);
            ShowAll();
        }
    }

    /// <summary>
    /// Proposes the fighters whose skills suit each place best. A complete team gets the stronger line-up that is offered beside it, or else stays if it would get weaker. Only saving stores them.
    /// </summary>
    void OnAutoAssignClick()
    {
        if (Teams.getSelectedTeam() is not { } team) return;
        Fighter?[] before = [.. _lineUp], stored = [.. Stored];
        var members = team.fighters.ToList();
        Teams.AutoAssign(false);
        Fighter?[] filled = [.. before.Select((member, slot) => team.fighters[slot] ?? member)];
        team.fighters = members;
        var (isSame, isWeaker) = (filled.SequenceEqual(before), false);
        if (!isSame && Array.Exists(before, static member => member is null)) Fill();
        else if (_advice.Visible)
        {
            OnBetterClick();
            _filled = (before, [.. _lineUp]);
            ShowAll();
        }
        else Game.Popups.Ask(async () =>
        {
            // What the page before the next fight advises counts here too. If that takes longer, it is shown as soon as it is known.
            if (FightsAhead && before.SequenceEqual(stored)) await Task.WhenAny(Game.Outlook.Remedy, Task.Delay(Patience));
            // What the player has read about the line-up in view holds.
            isWeaker = Further is null && !isSame && (filled.SequenceEqual(stored) && TriedShare >= Proposal.AsStrong || await Task.Run(() => LineUpTrial.IsWeaker(Game, filled, before, stored)));
        }, () =>
        {
            if (isSame) Keep("Everyone is already in their best place");
            else if (isWeaker || Further is not null) Keep("Your team stays: AUTO FILL would make it weaker");
            else Fill();
        });

        void Fill()
        {
            if (Array.Exists(before, static member => member is not null)) _filled = (before, filled);
            filled.CopyTo(_lineUp, 0);
            ShowAll();
        }

        void Keep(string why)
        {
            _better = FindBetter();
            ShowPower();
            // The advice beside the team already says more.
            if (!_advice.Visible) Game.Popups.ShowNotice(why);
        }
    }

    void OnSaveClick()
    {
        if (Array.TrueForAll(_lineUp, member => member is null)) Game.Popups.ShowWarnError("Need to select at least 1 fighter to save the team.");
        else if (Teams.getSelectedTeam() is { } team)
        {
            Fighter?[] before = [.. Stored];
            var (share, power) = (TriedShare, Power.Of(Game, before));
            Store(team, _name, [.. _lineUp], () =>
            {
                (_isEditing, _leadsOn) = (false, _leadsOn || ComesFromFight);
                OnSelectTeam(team);
                Prove(share, power);
                Game.Popups.ShowNotice("Team saved");
                OfferThings(before);
            });
        }
    }

    void OnCancelClick()
    {
        if (_talent.Proposal is { } talent && _lineUp.SequenceEqual(talent.LineUp)) Game.Talents.Decline([.. Stored]);
        _isEditing = false;
        DropUnsavedTeam();
        OnSelectTeam(Teams.getSelectedTeam());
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

    void ClickOpenFighterDetail(Fighter fighter) => FighterDetail.Of(Game, fighter, _lineUp).Open();

    /// <summary>The bonuses that the elements of the line-up earn, one a line.</summary>
    string ElementBonousData() => string.Join("\n", MasterElementData.GetElementBonusDescription(MasterElementData.GetTeamElement(_lineUp)).Select(bonus =>
        bonus.bonusElement.ToUpperInvariant() is var element && element == "EMPTY"
            ? $"{bonus.bonusName} : {bonus.bonusDescription}\n(Four different element)"
            : $"<sprite name={element}><sprite name={element}> {bonus.bonusName} : {bonus.bonusDescription}"));
}
