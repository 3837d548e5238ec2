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

    /// <summary>Who is offered to the team, and in place of whom.</summary>
    readonly Panel _offer = new();
    readonly VerticalStackPanel _offerButtons = new VerticalStackPanel { Spacing = 14 }.At(SideLeft, Foot);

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
        var isShown = isAsked || words.Recommends;
        var (answer, isDear) = ShowOffer(proposal, words, isShown);
        _offered = new(proposal, isShown, answer, isDear);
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

    /// <summary>Shows who could stand in for whom, and lets the player decide.</summary>
    /// <returns>What the game advises, and whether Space leaves that alone because of its price.</returns>
    (Button Answer, bool IsDear) ShowOffer(Proposal proposal, OfferWords words, bool isShown)
    {
        const int high = 76;
        var (ui, who) = (Game.Ui, proposal.Who);
        var name = TextMarkup.Plain(who.name);
        var text = ui.Text(words.Tell(isShown), TextStyles.Subtitle, TextAlign.Center, SideWide - 32);
        // A long text leaves less room for the picture.
        var tall = Math.Min(OfferHigh, ListHigh - 180 - text.Measure(Canvas.Bounds.Size).Y);
        var about = ui.IconButton("ui/info", $"About {name}", () => ClickOpenFighterDetail(who), width: 64).At(0, 0).FromRight();
        about.VerticalAlignment = VerticalAlignment.Top;
        _offer.Widgets.Clear();
        _offer.With(Portrait(proposal.Leaver!, isLeaving: true).At(0, 4), Portrait(who).At(HalfWide - 18, 4), about, text.At(0, tall + 108));

        // What the team gains at once, which can be nothing before the training.
        var gain = PowerOf(proposal.LineUp) - Power.Of(Game, Stored);
        var joins = words.Recommends;
        var way = words.IsToTrain ? words.Entry : null;
        // The player may prefer the new fighter, whatever the game advises.
        var join = way is not null
            ? Answer($"TRAIN {name.ToUpperInvariant()}", $"TO LEVEL {way.Level} FOR {LevelPrice.Tell(way.Price)}", () => TrainNewcomer(way), ButtonRole.Primary)
            : Answer($"BRING IN {name.ToUpperInvariant()}", TellJoining(), () => BringIn(proposal, words.Training), joins ? ButtonRole.Primary : ButtonRole.Normal);
        var isJoinAdvised = joins || way is not null;
        var keep = ui.Button("KEEP THE TEAM", KeepTeam, isJoinAdvised ? ButtonRole.Quiet : ButtonRole.Primary, SideWide, high);
        _offerButtons.Widgets.Clear();
        _offerButtons.With(join, keep);
        return isJoinAdvised ? (join, (way ?? words.Training) is { IsDear: true }) : (keep, false);

        // Whoever makes room turns away.
        Panel Portrait(Fighter fighter, bool isLeaving = false)
        {
            const int wide = HalfWide - 18;
            var words = $"{TextMarkup.Plain(fighter.name)}\n<size=24><sprite={fighter.element}> <color=quiet>{fighter.class_name}  <color=yellow>LV.{fighter.level}";
            return new Panel { Width = wide, Opacity = isLeaving ? .5f : 1 }.With(
                new FighterView(Game, fighter, tall) { Width = wide, IsMirrored = isLeaving },
                ui.Text(words, TextStyles.Subtitle with { Glyphs = ui.ElementGlyphs }, TextAlign.Center, wide).At(0, tall + 8));
        }

        string TellJoining()
        {
            if (words.Training is { } training) return $"TRAIN TO LEVEL {training.Level} FOR {LevelPrice.Tell(training.Price)}";
            var place = $"IN PLACE OF {TextMarkup.Plain(proposal.Leaver!.name.ToUpperInvariant())}";
            return gain < 0 ? $"{place}: <color=bad>{gain:N0} POWER</color>" : place;
        }

        Button Answer(string call, string about, Action take, ButtonRole role)
        {
            // Two lines are a little lower, because of the light along the upper edge of the button.
            var lines = ui.Text($"{call}\n<size=24>{about}", TextStyles.Button with { Glyphs = ui.IconGlyphs }, TextAlign.Center).At(0, 4);
            var answer = ui.Button(lines, take, role).Sized(SideWide, 90);
            answer.Id = call;
            return answer;
        }
    }

    /// <summary>Marks who would be new in a place, who would come there from another one, and in whose place the new fighter can be looked at.</summary>
    void ShowOfferAt(int slot, Fighter? member, NewcomerOffer offer)
    {
        var proposal = offer.Proposal;
        if (member == proposal.Who) _places[slot].ShowComer(proposal.Leaver!);
        else if (member != Stored.ElementAt(slot)) _places[slot].ShowMove();
        else _places[slot].OfferTo(proposal.Who);
    }
}
