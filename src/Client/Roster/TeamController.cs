using System.Text.RegularExpressions;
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
    const int MostTeams = 11;

    /// <summary>So far a hand moves that only wants to click.</summary>
    const int Tremble = 24;

    /// <summary>So many of those who stay at home are tried in the team, the rarest first.</summary>
    const int MostTried = 3;

    readonly Fighter?[] _lineUp = new Fighter?[Team.Size];

    /// <summary>The line-up without what the player has changed about it.</summary>
    Fighter?[] _found = [];

    /// <summary>The line-up with somebody new that is offered.</summary>
    Proposal? _proposal;

    /// <summary>The line-up that has last been tried against the stored team, and how often it wins, once that is known.</summary>
    Fighter?[] _tried = [];
    Task<float>? _trial;
    float? _share;

    /// <summary>The line-up with somebody who stays at home and would make the team stronger, once that is known.</summary>
    Proposal? _talent;
    Task<Proposal?>? _search;

    /// <summary>A line-up that wins more than the one that was filled in, and how often it beats the stored team.</summary>
    (Fighter?[] LineUp, float Share)? _better;

    /// <summary>Whoever has just come and may have trained less than the team.</summary>
    Fighter? _trainee;

    int _current;

    /// <summary>The place from which somebody is pulled, and where the mouse has taken hold.</summary>
    int _pulled = -1;
    Point _grip;
    bool _isPulling;

    bool _isEditing;
    string _name = "";

    ITeamUseCase Teams => Game.Backend.Teams;

    List<Fighter> Roster => Game.Session.fighters ?? [];

    /// <summary>What the screen is for: 0 the stages, 1 to attack in the arena, 2 to defend there.</summary>
    int Use => Game.Session.teamSetupType;

    int UsedTeamId => TeamFor(Use);

    int TeamFor(int use) => use switch { 0 => Game.Session.currentTeamId, 1 => Game.Session.attackerTeamId, 2 => Game.Session.defenderTeamId, _ => 0 };

    [GeneratedRegex(@"[^a-zA-Z0-9\- ]")]
    private static partial Regex ForbiddenLetters { get; }

    protected override string Place => "Stage/STG001 The Streets/BG TheStreet 2";

    public override Task Prepare(IProgress<float> progress)
    {
        if (Use is >= 0 and <= 2 && UsedTeamId > 0) Teams.setSelectedTeamId(UsedTeamId);
        var members = (Teams.getSelectedTeam()?.fighters ?? []).Append(Newcomer).OfType<Fighter>();
        return Task.WhenAll(base.Prepare(progress), Game.Films.Prepare(members.Select(FighterLooks.Of)),
            Newcomer is { } newcomer ? Welcome(newcomer) : Task.CompletedTask);
    }

    /// <summary>Finds the place for somebody new.</summary>
    async Task Welcome(Fighter newcomer)
    {
        await UseCase.Init(Left).withAction(() => Game.Backend.User.GetUpgradeFighterRequired(newcomer.fighter_id)).excute();
        if (!Stored.Contains(newcomer)) await Task.Run(() => _proposal = Proposal.Find(Game, newcomer, [.. Stored]));
    }

    /// <summary>The training that somebody new needs for the line-up in view.</summary>
    CatchUp? Training => _trainee is not null && _lineUp.Contains(_trainee) ? Proposal.TrainingFor(Game, _lineUp, [.. Stored], _trainee) : null;

    /// <summary>Whoever has just been won and comes to the team.</summary>
    Fighter? Newcomer => Game.Session.getFighterById(Game.Session.mintedFighter?.fighter_id);

    /// <summary>The selected team without what is being changed.</summary>
    IEnumerable<Fighter?> Stored => Enumerable.Range(0, Team.Size).Select(slot => Teams.getSelectedTeam()?.fighters.ElementAtOrDefault(slot));

    public override void Start()
    {
        Build();
        OnSelectTeam(Teams.getSelectedTeam());
        LevelPrice.Learn(Game, ShowAll);
        if (_proposal is { } proposal) Propose(proposal);
        Game.Session.mintedFighter = null;
    }

    /// <summary>Somebody new stands in the team at once, unless that makes it weaker. Only saving stores it.</summary>
    void Propose(Proposal proposal)
    {
        var name = TextMarkup.Plain(proposal.Who.name);
        if (proposal.IsWeaker)
        {
            Game.Popups.ShowNotice($"{name} has joined. For now the team is stronger as it is");
            return;
        }
        if (Teams.getSelectedTeam() is null) OnNewTeamClick();
        else OnOpenTeamSetup();
        if (!_isEditing) return;
        (_proposal, _trainee, _current) = (proposal, proposal.Who, proposal.Place);
        proposal.LineUp.CopyTo(_lineUp, 0);
        ShowAll();
        if (proposal.Leaver is null) return;
        var (leaver, training) = (TextMarkup.Plain(proposal.Leaver.name), Training);
        // Whoever goes back then leaves the team as it was.
        if (training is { IsMet: false }) _found = [.. _lineUp];
        Game.Popups.ShowNotice(training is null ? $"{name} stands in for {leaver}" : $"From level {training.Level} on, {name} can stand in for {leaver}");
    }

    /// <summary>Looks among those who stay at home for somebody better, while the player goes on. Whoever is still to be trained can wait.</summary>
    void SearchTalent()
    {
        (_talent, _search) = (null, null);
        Fighter?[] members = [.. Stored];
        // A free place calls for somebody by itself.
        if (Array.Exists(members, static member => member is null)) return;
        var able = Roster.Where(fighter => !Array.Exists(members, member => member!.fighter_id == fighter.fighter_id) && fighter.level >= members.Min(static member => member!.level))
            .OrderByDescending(static fighter => fighter.rarity_id).ThenByDescending(static fighter => fighter.level).Take(MostTried).ToList();
        if (able.Count > 0) _search = Task.Run(() => able.ConvertAll(fighter => Proposal.Find(Game, fighter, members))
            .Where(one => one.IsStronger && one.Who.level >= one.Leaver!.level).MaxBy(static one => one.Share));
    }

    /// <summary>Lets a changed line-up fight the stored team, while the player goes on.</summary>
    void Compare()
    {
        if (_isEditing && _tried.SequenceEqual(_lineUp)) return;
        (_tried, _trial, _share, _better) = (_isEditing ? [.. _lineUp] : [], null, null, null);
        Fighter?[] stored = [.. Stored];
        if (stored.SequenceEqual(_tried) || !Array.Exists(stored, static member => member is not null) || !Array.Exists(_tried, static member => member is not null)) return;
        var tried = _tried;
        // Somebody new is tried as after the training that is offered.
        var newcomer = _trainee;
        _trial = Task.Run(() => Proposal.Compare(Game, tried, stored, newcomer));
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        PullFighters();
        if (_search is { IsCompletedSuccessfully: true, Result: var best })
        {
            (_talent, _search) = (best, null);
            ShowGrowth();
        }
        if (_trial is not { IsCompletedSuccessfully: true }) return;
        (_share, _trial) = (_trial.Result, null);
        ShowPower();
    }

    /// <summary>Whoever goes back keeps what he has changed. Only CANCEL drops it.</summary>
    public override void GoBack()
    {
        if (!_isEditing) Game.SceneChanger.PreviousScene();
        else if (_lineUp.SequenceEqual(_found)) OnCancelClick();
        else OnSaveClick();
    }

    public override void Settle() => DropUnsavedTeam();

    // The teams

    void OnSelectTeam(Team? team)
    {
        if (team is not null) Teams.setSelectedTeamId(team.teamId);
        _infoSide.Visible = false;
        SetTempTeam();
        SearchTalent();
        ShowAll();
    }

    /// <summary>Starts the line-up anew from the selected team.</summary>
    void SetTempTeam()
    {
        var team = Teams.getSelectedTeam();
        for (var slot = 0; slot < Team.Size; slot++) _lineUp[slot] = team?.fighters.ElementAtOrDefault(slot);
        _name = team?.teamName ?? "";
        _found = [.. _lineUp];
    }

    void OnNewTeamClick()
    {
        if (Teams.getTeams().Count >= MostTeams)
        {
            Game.Popups.ShowWarnError($"You can have {MostTeams} teams.");
            return;
        }
        Teams.AddTempTeam();
        SetTempTeam();
        OnOpenTeamSetup();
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
        var (team, teams) = (gone.Team, Teams.getTeams());
        if (teams.Count >= MostTeams)
        {
            Game.Popups.ShowWarnError($"You can have {MostTeams} teams.");
            return;
        }
        Game.Popups.Ask(async () =>
        {
            if (!teams.Contains(team))
            {
                // Somebody of it may have left the club since.
                team.fighters = [.. team.FighterIds.Select(Game.Session.getFighterById)];
                await Teams.AddNewTeam(team);
                teams.Insert(Math.Min(gone.Place, teams.Count), team);
            }
            foreach (var use in gone.Uses) await Teams.SelectTeam(team.teamId, use);
        }, () =>
        {
            Game.Session.removedTeam = null;
            OnSelectTeam(team);
        });
    }

    /// <summary>A stored team gets its new name at once, a new team when it is saved. The line-up stays as it is.</summary>
    void ClickEditTeamName() => Game.Popups.OpenInputPopup("Edit Team Name", "", "Enter Team Name", "OK", typed =>
    {
        var name = ForbiddenLetters.Replace(typed, "");
        if (Teams.getSelectedTeam() is { teamId: not Team.NotStored } team) Store(team, name, [.. team.fighters], ShowName);
        else ShowName();

        void ShowName()
        {
            _name = name;
            ShowAll();
        }
    }, _name);

    /// <summary>The team changes only when the server has agreed.</summary>
    void Store(Team team, string name, List<Fighter?> members, Action onStored)
    {
        var before = (team.teamName, team.fighters);
        (team.teamName, team.fighters) = (name, members);
        Game.Popups.Ask(() => team.teamId == Team.NotStored ? Teams.AddNewTeam(team) : Teams.UpdateTeam(team), onStored,
            onError: () => (team.teamName, team.fighters) = before);
    }

    void DropUnsavedTeam()
    {
        if (Teams.getSelectedTeam() is { teamId: Team.NotStored } team) Teams.RemoveTeamInSession(team);
    }

    // One team

    void OnOpenTeamSetup()
    {
        _isEditing = true;
        _current = Team.Size - 1;
        ShowAll();
    }

    void SelectFighterPosition(int place)
    {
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

    /// <summary>A fighter can be pulled onto another place, also while nobody is editing yet.</summary>
    void PullFighters()
    {
        var input = Game.Input;
        if (input.WasPressed) (_pulled, _grip, _isPulling) = (Game.Screen.HasPopup ? -1 : PlaceAt(input.Position), input.Position, false);
        if (_pulled < 0) return;
        var (way, aim) = (input.Position - _grip, PlaceAt(input.Position));
        _isPulling |= _lineUp[_pulled] is not null && way.ToVector2().Length() > Tremble;
        if (_isPulling) _places[_pulled].Pull(input.IsDown ? way.X : 0);
        if (input.IsDown)
        {
            for (var slot = 0; _isPulling && slot < Team.Size; slot++) _places[slot].Invite(slot == aim);
            return;
        }
        (var from, _pulled) = (_pulled, -1);
        if (!_isPulling) return;
        if (aim >= 0 && aim != from) Swap(from, aim);
        else ShowAll();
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

    /// <summary>Proposes the fighters whose skills suit each place best. Only saving stores them.</summary>
    void OnAutoAssignClick()
    {
        if (Teams.getSelectedTeam() is not { } team) return;
        var (before, members) = (Array.ConvertAll(_lineUp, static member => member?.fighter_id), team.fighters.ToList());
        var better = FindBetter();
        Teams.AutoAssign(false);
        for (var slot = 0; slot < Team.Size; slot++) _lineUp[slot] = team.fighters[slot] ?? _lineUp[slot];
        team.fighters = members;
        ShowAll();
        if (_lineUp.Select(static member => member?.fighter_id).SequenceEqual(before)) Game.Popups.ShowNotice("Nobody's skills suit these places better");
        _better = better;
        ShowPower();
    }

    /// <summary>The best line-up that is known so far: the stored team, the one in view, or the one with whoever should join.</summary>
    (Fighter?[] LineUp, float Share)? FindBetter()
    {
        List<(Fighter?[] LineUp, float Share)> known = [];
        if (Stored.Any(static member => member is not null)) known.Add(([.. Stored], .5f));
        if (KnownShare is { } share) known.Add(([.. _lineUp], share));
        if (_talent is { } talent) known.Add(([.. talent.LineUp], talent.Share));
        return known.Count > 0 ? known.MaxBy(static one => one.Share) : null;
    }

    /// <summary>How often the line-up in view beats the stored one, as far as that is known.</summary>
    float? KnownShare => _lineUp.SequenceEqual(Stored) ? .5f : _share;

    void OnBetterClick()
    {
        if (_better is var (lineUp, _)) lineUp.CopyTo(_lineUp, 0);
        ShowAll();
    }

    void OnSaveClick()
    {
        if (Array.TrueForAll(_lineUp, member => member is null)) Game.Popups.ShowWarnError("Need to select at least 1 fighter to save the team.");
        else if (Teams.getSelectedTeam() is { } team)
        {
            // Two numbers that contradict each other need a word.
            var winsWithLess = _share > 1 - Proposal.AsStrong && Power.Of(Game, _lineUp) < Power.Of(Game, Stored);
            Store(team, _name, [.. _lineUp], () =>
            {
                _isEditing = false;
                OnSelectTeam(team);
                Game.Popups.ShowNotice(winsWithLess ? "Team saved. It has less POWER, but its skills win more" : "Team saved");
            });
        }
    }

    void OnCancelClick()
    {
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

    /// <summary>Trains whoever has just come, and takes him into the team unless that makes it weaker. What can't be paid leads to the gym.</summary>
    void ClickTrain()
    {
        var (trainee, place) = (_trainee!, Array.IndexOf(_lineUp, _trainee));
        if (Training is not { IsMet: true } training)
        {
            SelectedFighter.Save(Game, trainee);
            Game.SceneChanger.LoadScene("Gym");
            return;
        }
        Game.Popups.Ask(() => training.Take(Game), () => Show(isTrained: true), () => Show(isTrained: false));

        void Show(bool isTrained)
        {
            _lineUp[place] = _trainee = Game.Session.getFighterById(trainee.fighter_id);
            _balances.Refresh();
            if (isTrained && (KnownShare ?? _proposal?.Share) >= Proposal.AsStrong && Teams.getSelectedTeam() is { } team)
            {
                Store(team, _name, [.. _lineUp], () =>
                {
                    _isEditing = false;
                    OnSelectTeam(team);
                    Celebrate(" and fights for you");
                });
                return;
            }
            ShowAll();
            if (isTrained) Celebrate("");
        }

        void Celebrate(string news) => UltimateShow.Open(Game, trainee, training.Level, () =>
        {
            Game.Sound.PlaySFX("UI_LEVELUP");
            _places[place].Celebrate();
            Game.Popups.ShowNotice($"{TextMarkup.Plain(trainee.name)} is on level {training.Level}{news}");
        });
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
