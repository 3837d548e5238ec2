using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

// How strong a line-up is, and who could make it stronger.
public sealed partial class TeamController
{
    /// <summary>How many fighters outside the team are tried in it, the rarest first.</summary>
    const int MostTried = 3;

    /// <summary>The line-up with a new fighter that is offered.</summary>
    Proposal? _proposal;

    /// <summary>The line-up that has last been tried against the stored team, and how often it wins, once that is known.</summary>
    Fighter?[] _tried = [];
    Task<float>? _trial;
    float? _share;

    /// <summary>The line-up with a fighter outside the team who would make it stronger, once that is known.</summary>
    Proposal? _talent;
    Task<Proposal?>? _search;

    /// <summary>A line-up that wins more than the one that was filled in, and how often it beats the stored team.</summary>
    (Fighter?[] LineUp, float Share)? _better;

    /// <summary>A new fighter who may have trained less than the team.</summary>
    Fighter? _trainee;

    /// <summary>The fighter whom the player has just won.</summary>
    Fighter? Newcomer => Game.Session.getFighterById(Game.Session.mintedFighter?.fighter_id);

    /// <summary>The training that the new fighter needs for the line-up in view.</summary>
    CatchUp? Training => _trainee is not null && _lineUp.Contains(_trainee) ? Proposal.TrainingFor(Game, _lineUp, [.. Stored], _trainee) : null;

    /// <summary>Finds the place of the new fighter.</summary>
    async Task Welcome(Fighter newcomer)
    {
        await UseCase.Init(Left).withAction(() => Game.Backend.User.GetUpgradeFighterRequired(newcomer.fighter_id)).excute();
        if (!Stored.Contains(newcomer)) await Task.Run(() => _proposal = Proposal.Find(Game, newcomer, [.. Stored]));
    }

    /// <summary>Puts a new fighter into the line-up, unless that makes the team weaker. Only saving stores it.</summary>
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
        // Training that can't be paid isn't worth saving the line-up for, so going back doesn't store it.
        if (training is { IsMet: false }) _found = [.. _lineUp];
        Game.Popups.ShowNotice(training is null ? $"{name} stands in for {leaver}" : $"From level {training.Level} on, {name} can stand in for {leaver}");
    }

    /// <summary>Looks for a better fighter outside the team, in the background. Only those who have trained as much as the team are tried.</summary>
    void SearchTalent()
    {
        (_talent, _search) = (null, null);
        Fighter?[] members = [.. Stored];
        // A free place is invitation enough.
        if (Array.Exists(members, static member => member is null)) return;
        var able = Roster.Where(fighter => !Array.Exists(members, member => member!.fighter_id == fighter.fighter_id) && fighter.level >= members.Min(static member => member!.level))
            .OrderByDescending(static fighter => fighter.rarity_id).ThenByDescending(static fighter => fighter.level).Take(MostTried).ToList();
        if (able.Count > 0) _search = Task.Run(() => able.ConvertAll(fighter => Proposal.Find(Game, fighter, members))
            .Where(one => one.IsStronger && one.Who.level >= one.Leaver!.level).MaxBy(static one => one.Share));
    }

    /// <summary>Lets a changed line-up fight the stored team, in the background.</summary>
    void Compare()
    {
        if (_isEditing && _tried.SequenceEqual(_lineUp)) return;
        (_tried, _trial, _share, _better) = (_isEditing ? [.. _lineUp] : [], null, null, null);
        Fighter?[] stored = [.. Stored];
        if (stored.SequenceEqual(_tried) || !Array.Exists(stored, static member => member is not null) || !Array.Exists(_tried, static member => member is not null)) return;
        var tried = _tried;
        // A new fighter counts as trained, as the offer says.
        var newcomer = _trainee;
        _trial = Task.Run(() => Proposal.Compare(Game, tried, stored, newcomer));
    }

    /// <summary>The best line-up that is known so far: the stored team, the one in view, or the one with a better fighter.</summary>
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

    /// <summary>Trains the new fighter, and stores the line-up with it unless the team is weaker. If the player can't pay, this leads to the gym.</summary>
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
}
