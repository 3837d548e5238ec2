using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// New fighters: the screen offers them to the team, and the player decides.
public sealed partial class TeamController
{
    /// <summary>A new fighter about whom the player has to decide.</summary>
    /// <param name="IsPreviewed">Whether the places show the team with the new fighter. The stored team is still the old one.</param>
    /// <param name="Answer">The button that the game advises.</param>
    /// <param name="IsAnswerDear"><see cref="Screen.IsStepDear"/></param>
    sealed record NewcomerOffer(Proposal Proposal, bool IsPreviewed, Button Answer, bool IsAnswerDear);

    /// <summary>The offer that the player hasn't answered yet.</summary>
    NewcomerOffer? _offer;

    /// <summary>The same, but null while the player edits the team: the offer is hidden then.</summary>
    NewcomerOffer? ShownOffer => _draft is null ? _offer : null;

    readonly Panel _offerText = new();
    readonly VerticalStackPanel _offerButtons = new VerticalStackPanel { Spacing = 14 }.At(SideLeft, Foot);

    /// <summary>Whether the player has just decided about a new fighter. The next step is a fight then.</summary>
    bool _hasDecided;

    /// <summary>The fighter that has just joined, or one that the player hasn't met yet.</summary>
    Fighter? Newcomer => Game.Session.getFighterById(Game.Session.mintedFighter?.fighter_id) ?? (Use == 0 ? MeetStep.Unmet(Game) : null);

    /// <summary>Offers a new fighter when the screen opens. A skill point is spent first, because the right place depends on the skills.</summary>
    void Welcome(Fighter newcomer)
    {
        if (!SkillTraining.IsDue(Game, newcomer)) Offer(newcomer.fighter_id);
        else Clock.After(this, SkillChoiceDelay, () => SkillChoice.Open(Game, newcomer.fighter_id, trained =>
        {
            Game.Popups.ShowNotice(trained);
            Offer(newcomer.fighter_id);
        }));
    }

    void Offer(int newcomer) => Offer(Game.Advice.Fit(Game.Session.getFighterById(newcomer)!, [.. Stored]));

    /// <summary>Asks whether a new fighter should replace a member. If a place is free, the player only has to save the team.</summary>
    /// <param name="isPreviewed">Shows the team with the new fighter, even if the game doesn't recommend that.</param>
    void Offer(Proposal proposal, bool isPreviewed = false)
    {
        if (proposal.Leaver is null)
        {
            EditWith(proposal);
            return;
        }
        var words = new OfferWords(Game, proposal, [.. Stored]);
        isPreviewed |= words.Recommends;
        var (answer, isDear) = ShowOffer(proposal, words, isPreviewed);
        _offer = new(proposal, isPreviewed, answer, isDear);
        ShowAll();
    }

    /// <summary>The member that the offered fighter could replace here. Null while none is offered.</summary>
    Fighter? FindReplaceable(int place) => ShownOffer is null ? null : Stored.FirstOrDefault(member => member is not null && member.fighter_id == LineUp[place]?.fighter_id);

    void KeepTeam()
    {
        Game.Advice.Rest();
        (_offer, _hasDecided) = (null, true);
        ShowAll();
    }

    /// <summary>Trains the new fighter, and then offers it again.</summary>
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

    /// <summary>Puts the new fighter into the team, after its training if it needs any.</summary>
    void BringIn(Proposal proposal, CatchUp? training)
    {
        if (training is null) Join(proposal);
        else SkillChoice.Train(Game, training, trained => Join(proposal.Renew(Game), trained), ShowAll);
    }

    /// <param name="trained">What the new fighter has learnt for it. Null without a training.</param>
    void Join(Proposal proposal, IReadOnlyList<string>? trained = null)
    {
        var power = Power.Of(Game, Stored);
        var news = $"{TextMarkup.Plain(proposal.Who.name)} fights for you now, in place of {TextMarkup.Plain(proposal.Leaver!.name)}";
        Store(proposal.LineUp, isDecision: true, [news, .. trained ?? []], () =>
        {
            Game.Sound.PlaySFX("GAME_CHEER");
            _places[proposal.Slot].Celebrate(isLevel: trained is not null);
            CountPower(power);
        });
    }

    /// <summary>Opens the editor with a proposed line-up, which the player can change and save.</summary>
    void EditWith(Proposal proposal)
    {
        _offer = null;
        if (Teams.getSelectedTeam() is null) OnNewTeamClick();
        else OnOpenTeamSetup();
        if (_draft is not { } draft) return;
        draft.Place = proposal.Slot;
        draft.Take(proposal.LineUp);
        ShowAll();
    }

    /// <summary>Shows both fighters, what would change, and the buttons for the decision.</summary>
    /// <returns>The button that the game advises, and <see cref="Screen.IsStepDear"/>.</returns>
    (Button Answer, bool IsDear) ShowOffer(Proposal proposal, OfferWords words, bool isPreviewed)
    {
        const int high = 76;
        var (ui, who) = (Game.Ui, proposal.Who);
        var name = TextMarkup.Plain(who.name);
        var leaver = isPreviewed ? $"\n<size=26><color=quiet>{TextMarkup.Plain(proposal.Leaver!.name)} waits on the bench. {TellTakenGear(Dressed(proposal.LineUp))}" : "";
        var text = ui.Text($"{words.Tell(isPreviewed)}{leaver}", TextStyles.Subtitle, TextAlign.Center, SideWide - 32);
        // A long text leaves less room for the picture.
        var tall = Math.Min(OfferHigh, ListHigh - 180 - text.Measure(Canvas.Bounds.Size).Y);
        var about = ui.IconButton("ui/info", $"About {name}", () => ClickOpenFighterDetail(who), width: 64).At(0, 0).FromRight();
        about.VerticalAlignment = VerticalAlignment.Top;
        _offerText.Widgets.Clear();
        // Somebody whom the team doesn't need is shown alone, until the player asks for a comparison.
        var isGreeting = words.IsGreeting && !isPreviewed;
        if (!isGreeting) _offerText.Widgets.Add(Portrait(proposal.Leaver!, isLeaving: true).At(0, 4));
        _offerText.With(Portrait(who).At(isGreeting ? (HalfWide - 18) / 2 : HalfWide - 18, 4), about, text.At(0, tall + 108));

        var gain = PowerOf(proposal.LineUp) - Power.Of(Game, Stored);
        var joins = words.Recommends;
        var way = words.TrainingBefore;
        // The player can bring in the new fighter even if the game advises against it.
        var join = way is not null
            ? Answer($"TRAIN {name.ToUpperInvariant()}", "", $"TO LEVEL {way.Level} FOR {LevelPrice.Tell(way.Price)}", () => TrainNewcomer(way), ButtonRole.Primary)
            : Answer($"BRING IN {name.ToUpperInvariant()}", joins && proposal.Wins == 0 && proposal.Gain > 0 ? $": +{proposal.Gain:N0} POWER" : "", TellJoining(), () => BringIn(proposal, words.Training), joins ? ButtonRole.Primary : ButtonRole.Normal);
        var isJoinAdvised = joins || way is not null;
        var keep = ui.Button("KEEP THE TEAM", KeepTeam, isJoinAdvised ? ButtonRole.Quiet : words.IsOpen ? ButtonRole.Normal : ButtonRole.Primary, SideWide, high);
        _offerButtons.Widgets.Clear();
        if (!isGreeting) _offerButtons.Widgets.Add(join);
        _offerButtons.Widgets.Add(keep);
        return isJoinAdvised ? (join, (way ?? words.Training) is { IsDear: true }) : (keep, false);

        // The member who would leave is turned away.
        Panel Portrait(Fighter fighter, bool isLeaving = false)
        {
            const int wide = HalfWide - 18;
            return new Panel { Width = wide, Opacity = isLeaving ? .5f : 1 }.With(
                new FighterView(Game, fighter, tall) { Width = wide, IsMirrored = isLeaving },
                ui.Text(FighterWords.Caption(fighter), TextStyles.Subtitle with { Glyphs = ui.ElementGlyphs }, TextAlign.Center, wide).At(0, tall + 8));
        }

        string TellJoining()
        {
            if (words.Training is { } training) return $"TRAIN TO LEVEL {training.Level} FOR {LevelPrice.Tell(training.Price)}";
            var place = $"IN PLACE OF {FighterWords.InCapitals(proposal.Leaver!)}";
            // An untrained fighter can't be as good as a trained one, so the level is the reason.
            var isUntrained = who.level < proposal.Leaver!.level;
            return gain < 0 && proposal.Wins == 0 ? $"{place}{(isUntrained ? $", AT LEVEL {who.level}" : "")}: {gain:N0} POWER" : place;
        }

        Button Answer(string call, string gain, string about, Action take, ButtonRole role)
        {
            // Two lines are a little lower, because of the light along the upper edge of the button.
            var lines = ui.Text($"{call}{gain}\n<size=24>{about}", TextStyles.Button with { Glyphs = ui.IconGlyphs }, TextAlign.Center).At(0, 4);
            var answer = ui.Button(lines, take, role).Sized(SideWide, 90);
            answer.Id = call;
            return answer;
        }
    }

    /// <summary>Says in a place whether its fighter would be new there, or would come from another place, or could be replaced instead.</summary>
    void MarkOffer(int slot, Fighter? member, Proposal proposal)
    {
        if (member == proposal.Who) _places[slot].MarkNewcomer(proposal.Leaver!);
        else if (member != Stored.ElementAt(slot)) _places[slot].MarkMoved();
        else _places[slot].MarkReplaceable(proposal.Who);
    }
}
