using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// Who could make the team stronger, and what the player decides about them.
public sealed partial class TeamController
{
    /// <summary>A new fighter about whom the player has to decide.</summary>
    /// <param name="IsShown">The fighter already stands in the place that is offered. The team itself is still the old one.</param>
    /// <param name="Answer">What the game advises.</param>
    sealed record NewcomerOffer(Proposal Proposal, bool IsShown, Button Answer, bool IsAnswerDear);

    /// <summary>What the player hasn't answered yet. While the team is changed, it waits.</summary>
    NewcomerOffer? _offered;

    NewcomerOffer? OpenOffer => _draft is null ? _offered : null;

    /// <summary>Whether the player has just decided about a new fighter. The way to the next fight is offered then.</summary>
    bool _leadsOn;

    /// <summary>The fighter whom the player has just won, or hasn't met yet.</summary>
    Fighter? Newcomer => Game.Session.getFighterById(Game.Session.mintedFighter?.fighter_id) ?? (Use == 0 ? MeetStep.Unmet(Game) : null);

    /// <summary>Opens with somebody new beside the team. Skills are trained first, because they count for the place.</summary>
    void Welcome(Fighter newcomer)
    {
        if (!SkillTraining.IsDue(Game, newcomer)) Offer(newcomer.fighter_id);
        else Clock.After(this, FirstLook, () => SkillChoice.Open(Game, newcomer.fighter_id, trained =>
        {
            Game.Popups.ShowNotice(trained);
            Offer(newcomer.fighter_id);
        }));
    }

    void Offer(int newcomer) => Offer(Game.Advice.Fit(Game.Session.getFighterById(newcomer)!, [.. Stored]));

    /// <summary>Lets the new fighter stand beside the team. It changes only if the player wants it to, or if a place was free.</summary>
    /// <param name="isAsked">The player wants to see the team with it.</param>
    void Offer(Proposal proposal, bool isAsked = false)
    {
        if (proposal.Leaver is null)
        {
            Propose(proposal);
            return;
        }
        var words = new OfferWords(Game, proposal, [.. Stored]);
        // The places show what the highlighted answer leads to, or what the player wants to see.
        var (answer, isDear) = ShowOffer(proposal, words);
        _offered = new(proposal, isAsked || words.Recommends, answer, isDear);
        ShowAll();
    }

    /// <summary>The member in whose place the new fighter can be looked at. Null while nobody is offered.</summary>
    Fighter? SpareAt(int place) => OpenOffer is null ? null : Stored.FirstOrDefault(member => member is not null && member.fighter_id == LineUp[place]?.fighter_id);

    void KeepTeam()
    {
        Game.Advice.Rest();
        (_offered, _leadsOn) = (null, true);
        ShowAll();
    }

    /// <summary>Trains the new fighter before the player decides. Both see what it has learnt.</summary>
    void TrainNewcomer(CatchUp training)
    {
        var who = training.Fighter.fighter_id;
        SkillChoice.Train(Game, training, trained =>
        {
            Game.Sound.PlaySFX("UI_LEVELUP");
            Game.Popups.ShowNotice([$"{TextMarkup.Plain(training.Fighter.name)} is now level {training.Level}", .. trained]);
            Return();
        }, Return);

        void Return()
        {
            _balances.Refresh();
            Offer(who);
        }
    }

    /// <summary>Lets a new fighter step into the team, after its training if it needs any.</summary>
    void BringIn(Proposal proposal, CatchUp? training)
    {
        if (training is null) Join(proposal);
        else SkillChoice.Train(Game, training, trained => Join(proposal.Renew(Game), trained), ShowAll);
    }

    /// <param name="trained">What the new fighter has learnt for it. Null if it has joined as it was.</param>
    void Join(Proposal proposal, IReadOnlyList<string>? trained = null)
    {
        var power = Power.Of(Game, Stored);
        var news = $"{TextMarkup.Plain(proposal.Who.name)} fights for you now, in place of {TextMarkup.Plain(proposal.Leaver!.name)}";
        Store(proposal.LineUp, leadsOn: true, [news, .. trained ?? []], () =>
        {
            Game.Sound.PlaySFX("GAME_CHEER");
            _places[proposal.Slot].Celebrate(isLevel: trained is not null);
            CountPower(power);
        });
    }

    /// <summary>Shows a line-up that the player can save.</summary>
    void Propose(Proposal proposal)
    {
        _offered = null;
        if (Teams.getSelectedTeam() is null) OnNewTeamClick();
        else OnOpenTeamSetup();
        if (_draft is not { } draft) return;
        draft.Place = proposal.Slot;
        draft.Take(proposal.LineUp);
        ShowAll();
    }
}
