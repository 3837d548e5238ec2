using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Popups;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// How strong a line-up is, and who could make it stronger.
public sealed partial class TeamController
{
    /// <summary>The line-up with a new fighter that is offered.</summary>
    Proposal? _proposal;

    /// <summary>Whether the player hasn't answered that offer yet.</summary>
    bool _isOffering;

    /// <summary>Whether the new fighter already stands in the place that is offered. The team itself is still the old one.</summary>
    bool _isShown;

    /// <summary>Whether the player has just decided about a new fighter. The way to the next fight is offered then.</summary>
    bool _leadsOn;

    /// <summary>Whether the player has come from the page before a fight, and nobody in the club could make the team stronger.</summary>
    bool _isReadyToFight;

    /// <summary>How the line-up in view fares against the stored team.</summary>
    readonly LineUpTrial _trial = new(game);

    /// <summary>How the team that has just been saved does against the one before, where its power would say otherwise: power knows neither places nor how skills go together.</summary>
    float? _proven;

    readonly ComingTalent _talent = new(game);

    /// <summary>A line-up that wins more than the one in view, and how often it beats the stored team.</summary>
    (Fighter?[] LineUp, float Share)? _better;

    /// <summary>A new member, and who has left the team and wore something that the new one can put on.</summary>
    (Fighter Comer, Fighter Leaver)? _heir;

    /// <summary>What everybody wore before the game has chosen for them. Null if there is nothing to take back.</summary>
    WornGear? _undressed;

    /// <summary>A new fighter who may have trained less than the team.</summary>
    Fighter? _trainee;

    /// <summary>The fighter whom the player has just won, or hasn't met yet.</summary>
    Fighter? Newcomer => Game.Session.getFighterById(Game.Session.mintedFighter?.fighter_id) ?? (Use == 0 ? GrowthStep.Unmet(Game) : null);

    /// <summary>The training that the new fighter needs for the line-up in view, as far as the player can pay, or all of it if that is nothing yet.</summary>
    CatchUp? Training => _trainee is not null && _lineUp.Contains(_trainee) ? Proposal.PaidTrainingFor(Game, _lineUp, [.. Stored], _trainee) ?? Proposal.TrainingFor(Game, _lineUp, [.. Stored], _trainee) : null;

    /// <summary>Finds the place of the new fighter.</summary>
    async Task Welcome(Fighter newcomer)
    {
        Fighter?[] team = [.. Stored];
        if (!team.Contains(newcomer)) _proposal = await Game.Talents.Judge(newcomer, team, isInvited: Game.Settings.GetInt(InviteKey) == newcomer.fighter_id);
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
        (_proposal, _isOffering) = (proposal, true);
        // The places show what the highlighted answer leads to, or what the player wants to see.
        _isShown = isAsked || words.Recommends;
        (_isShown ? proposal.LineUp : [.. Stored]).CopyTo(_lineUp, 0);
        ShowOffer(proposal, words);
        ShowAll();
        if (isAsked) _places[proposal.Place].Celebrate(isLevel: false);
    }

    /// <summary>Those whose place a new fighter can take.</summary>
    List<Fighter> LeaversFor(Fighter newcomer) => [.. Stored.OfType<Fighter>().Where(member => Proposal.MayReplace(newcomer, member))];

    /// <summary>The member in whose place the new fighter can be looked at. Null for all others.</summary>
    Fighter? SpareAt(int place) => !_isOffering || _isEditing ? null : LeaversFor(_proposal!.Who).Find(member => member.fighter_id == _lineUp[place]?.fighter_id);

    /// <summary>Offers the same fighter in place of another member.</summary>
    void OfferFor(Fighter next, Proposal proposal)
    {
        Fighter?[] team = [.. Stored];
        var other = proposal;
        Game.Popups.Ask(async () => other = await Task.Run(() => Debut.Plan(Game, Proposal.Find(Game, proposal.Who, team, [next]) with { Rival = proposal.Rival, IsAsked = true }, team, [next])), () => Offer(other, isAsked: true));
    }

    void KeepTeam()
    {
        (_isOffering, _leadsOn) = (false, true);
        SetTempTeam();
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
        if (Teams.getSelectedTeam() is not { } team) return;
        var power = Power.Of(Game, Stored);
        Store(team, _name, [.. proposal.LineUp], () =>
        {
            (_isOffering, _leadsOn) = (false, true);
            OnSelectTeam(team);
            Prove(proposal.Debut.Length > 0 ? null : proposal.Now, power);
            Game.Sound.PlaySFX("GAME_CHEER");
            _places[proposal.Place].Celebrate(isLevel: trained is not null);
            CountPower(power);
            Greet(proposal.Who, [$"{TextMarkup.Plain(proposal.Who.name)} fights for you now, in place of {TextMarkup.Plain(proposal.Leaver!.name)}", .. trained ?? []]);
        });
    }

    /// <summary>Where a stronger team has less power, or a weaker one more, what the fights have shown is shown instead.</summary>
    /// <param name="before">The power of the team that it has fought.</param>
    void Prove(float? share, int before)
    {
        var power = Power.Of(Game, Stored);
        _proven = Proposal.IsMore(share) && power < before || share < Proposal.AsStrong && power > before ? share : null;
        ShowTeams();
        ShowPower();
    }

    /// <summary>Puts a new fighter into the line-up. Only saving stores it.</summary>
    void Propose(Proposal proposal)
    {
        _isOffering = false;
        var name = TextMarkup.Plain(proposal.Who.name);
        if (Teams.getSelectedTeam() is null) OnNewTeamClick();
        else OnOpenTeamSetup();
        if (!_isEditing) return;
        (_proposal, _trainee, _current) = (proposal, proposal.Who, proposal.Place);
        proposal.LineUp.CopyTo(_lineUp, 0);
        ShowAll();
        if (proposal.Leaver is null) return;
        var (leaver, training, comers) = (TextMarkup.Plain(proposal.Leaver.name), Training, proposal.ComersTo(Stored));
        Game.Popups.ShowNotice(comers.Count > 1 ? $"{OfferWords.NamesOf(comers)} replace {OfferWords.NamesOf(proposal.LeaversOf(Stored))}" : training is null ? $"{name} replaces {leaver}" : $"At level {training.Level}, {name} could replace {leaver}");
    }

    /// <summary>The members who can put something on, or take something into battle.</summary>
    List<Fighter> FindWearers() => Outfit.Share(Game, _lineUp.OfType<Fighter>(), packs: true).ConvertAll(static share => share.Fighter);

    /// <summary>Lets all members put on the best from the bag, and take something into battle.</summary>
    void DressAll() => Dress([.. _lineUp.OfType<Fighter>()], packs: true);

    /// <summary>Somebody new puts on what it needs: from the bag, and from whoever has made room.</summary>
    /// <param name="news">What is told together with that.</param>
    void Greet(Fighter comer, IReadOnlyCollection<string> news)
    {
        if (Outfit.Choose(Game, comer).Count > 0) Dress([comer], news);
        else Game.Popups.ShowNotice(news);
    }

    /// <param name="first">What is told before that.</param>
    /// <param name="packs">Whether they also take something into battle.</param>
    void Dress(IReadOnlyCollection<Fighter> members, IReadOnlyCollection<string>? first = null, bool packs = false)
    {
        var (shares, power, proven, before) = (Outfit.Share(Game, members.Select(member => Game.Session.getFighterById(member.fighter_id) ?? member), packs), Power.Of(Game, Stored), _proven, new WornGear(Game));
        var told = shares.ConvertAll(share => TellShare(share.Fighter, share.Things));
        Game.Popups.Ask(() => Outfit.PutOn(Game, shares), () =>
        {
            Game.Sound.PlaySFX("UI_EQUIP");
            OnSelectTeam(Teams.getSelectedTeam());
            (_proven, _undressed) = (proven, shares.Count > 0 ? before : null);
            ShowTeams();
            ShowPower();
            ShowWayOn();
            foreach (var (place, member) in _lineUp.Index())
                if (shares.Exists(one => one.Fighter.fighter_id == member?.fighter_id)) _places[place].Celebrate(isLevel: false);
            Game.Popups.ShowNotice([.. first ?? [], .. told]);
            CountPower(power);
        });
    }

    /// <summary>The best of what somebody gains: "Anvil: Speed 96 › 118 and 2 more", or else the name of a thing.</summary>
    string TellShare(Fighter fighter, List<(int Slot, Item Item, string Gain)> things)
    {
        var gains = Outfit.Foresee(Game, fighter, things).Raised;
        var (best, count) = gains is [var gain, ..] ? ($"{gain.Name} {gain.Before} › <color=good>{gain.After}</color>", gains.Count) : (things[0].Item.item_name, things.Count);
        return $"<color=gold>{TextMarkup.Plain(fighter.name)}:</color> {best}{(count > 1 ? $" <color=quiet>and {count - 1} more</color>" : "")}";
    }

    /// <summary>Everybody wears again what they wore before the last time that the game has chosen for them.</summary>
    void OnUndressClick()
    {
        if (_undressed is { } before) Game.Popups.Ask(before.PutOn, () =>
        {
            Game.Sound.PlaySFX("UI_EQUIP");
            OnSelectTeam(Teams.getSelectedTeam());
            Game.Popups.ShowNotice("The gear is back where it was");
        });
    }

    /// <summary>What the new member can take over, as a step that stays on the page until it is taken.</summary>
    GrowthStep? FindHeritage()
    {
        if (_heir is not var (heir, leaver) || _lineUp.FirstOrDefault(member => member?.fighter_id == heir.fighter_id) is not { } comer) return null;
        var things = Outfit.Choose(Game, comer).FindAll(thing => thing.Item.itemSelectedByFighterID == leaver.fighter_id);
        return things.Count == 0 ? null : new(GrowthKind.Outfit, $"item/{things[0].Item.item_id}", $"TAKE {TextMarkup.Plain(leaver.name.ToUpperInvariant())}'S THINGS",
            string.Join(", ", things.Select(static thing => thing.Item.item_name)), Fighter: comer);
    }

    /// <summary>Offers that a new member takes over what somebody who has just left the team wore. Several new members are dressed together with the whole team.</summary>
    void OfferThings(IReadOnlyCollection<Fighter?> before)
    {
        if (_lineUp.OfType<Fighter>().Count(member => !before.Any(old => old?.fighter_id == member.fighter_id)) > 1 && FindWearers() is { Count: > 1 } wearers)
        {
            Clock.Start(_growth, QuietMoment.Await(Game, Clock, 0, () => Game.Popups.OpenConfirmPopup("GEAR FOR YOUR TEAM",
                $"<color=gold>{OfferWords.NamesOf(wearers)}</color> can wear something better.", DressAll, yes: "WEAR THE BEST", no: "LATER")));
            return;
        }
        var leavers = before.OfType<Fighter>().Where(old => !_lineUp.Any(member => member?.fighter_id == old.fighter_id)).ToList();
        foreach (var comer in _lineUp.OfType<Fighter>().Where(member => !before.Any(old => old?.fighter_id == member.fighter_id)))
        {
            var things = Outfit.Choose(Game, comer);
            if (leavers.Find(old => things.Exists(thing => thing.Item.itemSelectedByFighterID == old.fighter_id)) is not { } leaver) continue;
            _heir = (comer, leaver);
            ShowGrowth();
            var text = $"{TextMarkup.Plain(comer.name)} can put on <color=gold>{string.Join(", ", things.Select(thing => thing.Item.itemSelectedByFighterID == leaver.fighter_id ? thing.Item.item_name : Outfit.TellOwner(Game, thing.Item)))}</color>.";
            Clock.Start(_growth, QuietMoment.Await(Game, Clock, 0, () =>
                Game.Popups.OpenConfirmPopup($"{TextMarkup.Plain(leaver.name)}'s things".ToUpperInvariant(), text, () => Dress([comer]), yes: "HAND THEM OVER", no: "LATER")));
            return;
        }
    }

    /// <summary>Lets a changed line-up fight the stored team. A new fighter counts as trained, as far as the player can pay.</summary>
    void Compare()
    {
        if (_trial.Begin(_isEditing ? [.. _lineUp] : [], [.. Stored], _trainee)) _better = null;
    }

    /// <summary>The best line-up that is known so far: the stored team, the one in view, or the one with a better fighter.</summary>
    (Fighter?[] LineUp, float Share)? FindBetter()
    {
        List<(Fighter?[] LineUp, float Share)> known = [];
        if (Stored.Any(static member => member is not null)) known.Add(([.. Stored], .5f));
        if (KnownShare is { } share) known.Add(([.. _lineUp], share));
        if (_talent.Proposal is { } talent) known.Add(([.. talent.LineUp], talent.Now));
        return known.Count > 0 ? known.MaxBy(static one => one.Share) : null;
    }

    /// <summary>How often the line-up in view beats the stored one, as far as that is known.</summary>
    float? KnownShare => _lineUp.SequenceEqual(Stored) ? .5f : _trial.Share;

    /// <summary>The line-up that is offered instead of the one in view.</summary>
    (Fighter?[] LineUp, float Share)? Better => _better ?? (_isEditing && _talent.Proposal is { } talent ? (talent.LineUp, talent.Now) : null);

    void OnBetterClick()
    {
        if (Better is not var (lineUp, _)) return;
        lineUp.CopyTo(_lineUp, 0);
        _trainee = _talent.Proposal is { Who: var who } && lineUp.Contains(who) ? who : _trainee;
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
        SkillChoice.Train(Game, training, Show, () => Show(null));

        void Show(IReadOnlyList<string>? trained)
        {
            _lineUp[place] = _trainee = Game.Session.getFighterById(trainee.fighter_id);
            _balances.Refresh();
            if (trained is not null && (KnownShare ?? _proposal?.Share) is >= Proposal.AsStrong and var share && Teams.getSelectedTeam() is { } team)
            {
                var power = Power.Of(Game, Stored);
                Store(team, _name, [.. _lineUp], () =>
                {
                    (_isEditing, _leadsOn) = (false, true);
                    OnSelectTeam(team);
                    Prove(share, power);
                    Celebrate(" and fights for you", trained, news => Greet(_trainee!, news));
                });
                return;
            }
            ShowAll();
            if (trained is not null) Celebrate("", trained, Game.Popups.ShowNotice);
        }

        void Celebrate(string what, IReadOnlyList<string> trained, Action<string[]> tell)
        {
            Game.Sound.PlaySFX("UI_LEVELUP");
            _places[place].Celebrate(isLevel: true);
            tell([$"{TextMarkup.Plain(trainee.name)} is now level {training.Level}{what}", .. trained]);
        }
    }
}
