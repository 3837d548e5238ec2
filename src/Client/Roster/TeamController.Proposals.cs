using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// Who could make the team stronger, and what the player decides about them.
public sealed partial class TeamController
{
    /// <summary>A new fighter about whom the player has to decide.</summary>
    /// <param name="IsShown">The fighter already stands in the place that is offered. The team itself is still the old one.</param>
    /// <param name="IsWanted">The team would be stronger with the fighter there.</param>
    /// <param name="Answer">What the game advises.</param>
    sealed record NewcomerOffer(Proposal Proposal, bool IsShown, bool IsWanted, Button Answer, bool IsAnswerDear);

    /// <summary>The place of the fighter with whom the page opens, if somebody is new.</summary>
    Proposal? _welcome;

    /// <summary>What the player hasn't answered yet. While the team is changed, it waits.</summary>
    NewcomerOffer? _offered;

    NewcomerOffer? OpenOffer => _draft is null ? _offered : null;

    /// <summary>Whether the player has just decided about a new fighter. The way to the next fight is offered then.</summary>
    bool _leadsOn;

    readonly ComingTalent _talent = new(game);

    /// <summary>The fighter whom the player has just won, or hasn't met yet.</summary>
    Fighter? Newcomer => Game.Session.getFighterById(Game.Session.mintedFighter?.fighter_id) ?? (Use == 0 ? GrowthStep.Unmet(Game) : null);

    /// <summary>The training that the new fighter needs for the changed line-up, as far as the player can pay, or all of it if that is nothing yet.</summary>
    CatchUp? Training => _draft?.Newcomer is { } newcomer ? Proposal.PaidTrainingFor(Game, LineUp, [.. Stored], newcomer) ?? Proposal.TrainingFor(Game, LineUp, [.. Stored], newcomer) : null;

    /// <summary>Finds the place of the new fighter.</summary>
    async Task Welcome(Fighter newcomer)
    {
        Fighter?[] team = [.. Stored];
        if (!team.Contains(newcomer)) _welcome = await Game.Talents.Judge(newcomer, team, isInvited: Game.Settings.GetInt(InviteKey) == newcomer.fighter_id);
    }

    /// <summary>Lets the new fighter stand beside the team. It changes only if the player wants it to, or if a place was free.</summary>
    /// <param name="isAsked">The player has chosen the place.</param>
    void Offer(Proposal proposal, bool isAsked = false)
    {
        if (proposal.Leaver is null)
        {
            Propose(proposal);
            return;
        }
        var words = new OfferWords(Game, proposal, [.. Stored]);
        // The places show what the highlighted answer leads to, or what the player wants to see.
        var isShown = isAsked || words.Recommends;
        var (answer, isDear) = ShowOffer(proposal, words);
        _offered = new(proposal, isShown, words.Recommends, answer, isDear);
        ShowAll();
        if (isAsked) _places[proposal.Place].Celebrate(isLevel: false);
    }

    /// <summary>Those whose place a new fighter can take.</summary>
    List<Fighter> LeaversFor(Fighter newcomer) => [.. Stored.OfType<Fighter>().Where(member => Proposal.MayReplace(newcomer, member))];

    /// <summary>The member in whose place the new fighter can be looked at. Null for all others.</summary>
    Fighter? SpareAt(int place) => OpenOffer is not { } offer ? null : LeaversFor(offer.Proposal.Who).Find(member => member.fighter_id == LineUp[place]?.fighter_id);

    /// <summary>Offers the same fighter in place of another member.</summary>
    void OfferFor(Fighter next, Proposal proposal)
    {
        Fighter?[] team = [.. Stored];
        var other = proposal;
        Game.Popups.Ask(async () => other = await Task.Run(() => Debut.Plan(Game, Proposal.Find(Game, proposal.Who, team, [next]) with { Rival = proposal.Rival, IsAsked = true }, team, [next])), () => Offer(other, isAsked: true));
    }

    void KeepTeam()
    {
        (_offered, _leadsOn) = (null, true);
        ShowAll();
    }

    /// <summary>Trains the new fighter before the player decides. Both see what it has learnt.</summary>
    void TrainNewcomer(Proposal proposal, CatchUp training)
    {
        SkillChoice.Train(Game, training, trained =>
        {
            Game.Sound.PlaySFX("UI_LEVELUP");
            Game.Popups.ShowNotice([$"{TextMarkup.Plain(proposal.Who.name)} is now level {training.Level}", .. trained]);
            Return();
        }, Return);

        void Return()
        {
            _balances.Refresh();
            // What was searched before the training no longer holds.
            _talent.Search(Stored);
            Offer(proposal.Renew(Game));
        }
    }

    /// <summary>Lets a new fighter step into the team, after its training if it needs any. If the player can't pay for that, the line-up can only be looked at.</summary>
    void BringIn(Proposal proposal, CatchUp? training)
    {
        if (training is null) Join(proposal);
        else if (!training.IsMet) Propose(proposal);
        else SkillChoice.Train(Game, training, trained => Join(proposal.Renew(Game), trained), ShowAll);
    }

    /// <param name="trained">What the new fighter has learnt for it. Null if it has joined as it was.</param>
    void Join(Proposal proposal, IReadOnlyList<string>? trained = null)
    {
        var (power, before) = (Power.Of(Game, Stored), Stored.ToList());
        Store(proposal.LineUp, proposal.Debut.Length > 0 ? null : proposal.Now, leadsOn: true, () =>
        {
            Game.Sound.PlaySFX("GAME_CHEER");
            _places[proposal.Place].Celebrate(isLevel: trained is not null);
            CountPower(power);
            Greet(proposal.Who, before, [$"{TextMarkup.Plain(proposal.Who.name)} fights for you now, in place of {TextMarkup.Plain(proposal.Leaver!.name)}", .. trained ?? []]);
        });
    }

    /// <summary>Puts a new fighter into the line-up. Only saving stores it.</summary>
    void Propose(Proposal proposal)
    {
        _offered = null;
        var name = TextMarkup.Plain(proposal.Who.name);
        if (Teams.getSelectedTeam() is null) OnNewTeamClick();
        else OnOpenTeamSetup();
        if (_draft is not { } draft) return;
        (draft.Proposal, draft.Place) = (proposal, proposal.Place);
        draft.Take(proposal.LineUp);
        ShowAll();
        if (proposal.Leaver is null) return;
        var (leaver, training, comers) = (TextMarkup.Plain(proposal.Leaver.name), Training, proposal.ComersTo(Stored));
        Game.Popups.ShowNotice(comers.Count > 1 ? $"{OfferWords.NamesOf(comers)} replace {OfferWords.NamesOf(proposal.LeaversOf(Stored))}" : training is null ? $"{name} replaces {leaver}" : $"At level {training.Level}, {name} could replace {leaver}");
    }

    /// <summary>Trains the new fighter. The team only changes when the player saves it. If the player can't pay, this leads to the gym.</summary>
    void ClickTrain()
    {
        if (_draft is not { Newcomer: { } trainee } draft) return;
        var place = Array.IndexOf(draft.LineUp, trainee);
        if (Training is not { IsMet: true } training)
        {
            SelectedFighter.Save(Game, trainee);
            Game.SceneChanger.LoadScene("Gym");
            return;
        }
        SkillChoice.Train(Game, training, Show, () => Show(null));

        void Show(IReadOnlyList<string>? trained)
        {
            draft.LineUp[place] = Game.Session.getFighterById(trainee.fighter_id);
            _balances.Refresh();
            ShowAll();
            if (trained is null) return;
            Game.Sound.PlaySFX("UI_LEVELUP");
            _places[place].Celebrate(isLevel: true);
            Game.Popups.ShowNotice([$"{TextMarkup.Plain(trainee.name)} is now level {training.Level}", .. trained]);
        }
    }
}
