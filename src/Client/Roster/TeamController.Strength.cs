using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

// How strong the line-up in view is, and whether another one would be stronger.
public sealed partial class TeamController
{
    const string PowerName = "<size=26><color=quiet>POWER</color></size>";

    /// <summary>Seconds for which new power counts up, and stays beside the sum.</summary>
    const float CountingTime = 1.2f, ReadingTime = 4;

    /// <summary>Shows how strong the line-up in view is, and what would make it stronger.</summary>
    void ShowPower()
    {
        var training = Training;
        (_power.Text, _verdict.Text) = ($"{PowerName}  {Power.Tell(Game, LineUp)}", Judge(training is { IsMet: true } ? training : null));
        _power.Tooltip = Power.Explain(Game, LineUp);
        ShowAdvice(training);
        // One measure is enough for a decision.
        _power.Visible = _verdict.Text.Length == 0;
        // A third line, with the reason, takes the place of the bonuses.
        _bonus.Visible = _verdict.Measure(Canvas.Bounds.Size).Y < BonusTop + 10;
    }

    /// <summary>How the line-up in view does against the stored team, beside its power: that doesn't know how skills go together.</summary>
    /// <param name="paid">The training that the new fighter gets for it.</param>
    string Judge(CatchUp? paid)
    {
        var after = paid is null ? "" : $" once at level {paid.Level}";
        if (TriedShare is { } share) return Tell(share) + after + TellChange(share, isTrained: paid is not null);
        if (OpenOffer is { IsShown: true, Proposal: var offered })
        {
            var isMore = Proposal.IsMore(offered.Now);
            // Somebody new who gets to play is judged by the fight ahead.
            if (!isMore && offered.Debut.Length > 0) return $"It is <color=good>strong enough</color> for {TeamJudge.NameFight(Game)}";
            // It beats the team, but what counts is the fight ahead.
            return isMore && offered is { FallsBehind: true, Debut: "" } ? $"It is <color=bad>weaker</color> in {TeamJudge.NameFight(Game)}" : Tell(offered.Now) + after;
        }
        return _draft is null ? Proven is { } proven ? Tell(proven) : "" : _draft.Trial.IsRunning ? "Testing both teams …" : "";

        static string Tell(float share) => $"It is {TeamJudge.Tell(share, "your old team")}";
    }

    /// <summary>What the player should know about a changed line-up: a trained skill that can't be used there, or else why it is stronger.</summary>
    string TellChange(float share, bool isTrained)
    {
        if (TrainedSkills.TellLoss(Game, LineUp, [.. Stored]) is { Length: > 0 } loss) return "\n" + loss;
        return !isTrained && Proposal.IsMore(share) ? TellWhy() : "";
    }

    /// <summary>Offers a stronger line-up, or else the training of the new fighter. Only one button has the colour of what is best.</summary>
    void ShowAdvice(CatchUp? training)
    {
        var (better, isWeaker, isPaid) = (Better, TriedShare < Proposal.AsStrong, training is { IsMet: true });
        // What the game has just filled in it doesn't call weaker in the same breath. UNDO brings back what was there.
        _advice.Visible = _draft?.IsFilled != true && KnownShare + .5f - Proposal.AsStrong < better?.Share;
        if (_advice.Visible) ((TextView)_advice.Content).Text = $"{TellBetter(better!.Value)}\n<size=30>USE THE STRONGER TEAM";
        _train.Visible = training is not null && !_advice.Visible;
        if (training is not null)
        {
            ((TextView)_train.Content).Text = $"TRAIN {TextMarkup.Plain(training.Fighter.name.ToUpperInvariant())} TO LEVEL {training.Level}\n<size=24>{LevelPrice.Tell(training.Price)}";
            Game.Ui.Paint(_train, !isPaid ? ButtonRole.Quiet : isWeaker ? ButtonRole.Normal : ButtonRole.Primary);
        }
        // Nothing calls for getting weaker.
        Game.Ui.Paint(_save, !isPaid && !isWeaker && !_advice.Visible ? ButtonRole.Primary : ButtonRole.Normal);
        Game.Ui.Paint(_cancel, isWeaker && !_advice.Visible ? ButtonRole.Primary : ButtonRole.Quiet);
    }

    string TellBetter((Fighter?[] LineUp, float Share) better)
    {
        var comers = better.LineUp.Except(Stored).OfType<Fighter>().ToList();
        var with = comers.Count > 0 ? $"With {OfferWords.NamesOf(comers)}" : Further is { } further && Shows(better.LineUp, further) ? $"With {further.With}" : "";
        return with.Length > 0 ? $"{with}, it is {TeamJudge.Tell(better.Share, "now")}." : "Your team was stronger before.";
    }

    /// <summary>Counts the power up from what it was, if it was shown.</summary>
    void CountPower(int before)
    {
        var now = Power.Of(Game, Stored);
        if (now <= before) return;
        Clock.Animate(_power, CountingTime, t => _power.Text = $"{PowerName}  {before + (now - before) * t:N0}  <color=good>+{now - before:N0}", Ease.Out,
            () => Clock.After(_power, ReadingTime, ShowPower));
    }

    /// <summary>Why the team is stronger although somebody with a lower level has come: a new bonus of the elements, or else the class.</summary>
    string TellWhy()
    {
        Fighter?[] stored = [.. Stored];
        var leaver = stored.Except(LineUp).MinBy(static member => member?.level);
        if (LineUp.Except(stored).FirstOrDefault(member => member?.level < leaver?.level) is not { } comer) return "";
        var bonus = BonusesOf(LineUp).Except(BonusesOf(stored)).FirstOrDefault();
        return bonus is null ? $"\n{comer.class_name}s help more, even at level {comer.level}" : $"\neven at level {comer.level}, thanks to {bonus}";

        static IEnumerable<string> BonusesOf(Fighter?[] team) => MasterElementData.GetElementBonusDescription(MasterElementData.GetTeamElement(team)).Select(static bonus => bonus.bonusName);
    }

    /// <summary>Where a stronger team has less power, or a weaker one more, what the fights have shown stays beside it.</summary>
    /// <param name="before">The power of the team that it has fought.</param>
    void Prove(float? share, int before)
    {
        var power = Power.Of(Game, Stored);
        Game.Talents.Proven = Proposal.IsMore(share) && power < before || share < Proposal.AsStrong && power > before ? ([.. Stored], share!.Value) : null;
        ShowPower();
    }

    /// <summary>What the fights have shown counts at the next visit too, or the lower number would surprise then.</summary>
    float? Proven => Game.Talents.Proven is var (team, share) && team.Select(static member => member?.fighter_id).SequenceEqual(Stored.Select(static member => member?.fighter_id)) ? share : null;

    /// <summary>Lets a changed line-up fight the stored team. A new fighter counts as trained, as far as the player can pay.</summary>
    void Compare()
    {
        if (_draft is { } draft && draft.Trial.Begin(IsFurther ? [] : [.. LineUp], [.. Stored], draft.Newcomer)) draft.Better = null;
    }

    /// <summary>The team in view is the one that fights in the next stage.</summary>
    bool FightsAhead => Use == 0 && IsUsed;

    /// <summary>The last one that was shown.</summary>
    Remedy? _further;

    /// <summary>The line-up that the page before the next fight offers, as soon as that is known. One that wins there is better, whatever the two teams would do against each other.</summary>
    Remedy? Further => FightsAhead && Game.Outlook.Known is { Members: not null } remedy ? remedy : null;

    bool IsFurther => _draft is not null && Further is { } further && Shows(LineUp, further);

    static bool Shows(Fighter?[] lineUp, Remedy further) => lineUp.Select(static member => member?.fighter_id ?? 0).SequenceEqual(further.Members!);

    /// <summary>The best line-up that is known so far: the one for the next fight, or else the stored team, the one in view, or the one with a better fighter.</summary>
    (Fighter?[] LineUp, float Share)? FindBetter()
    {
        if (Further is { } further) return (Array.ConvertAll(further.Members!, id => Game.Session.getFighterById(id)), further.Share);
        List<(Fighter?[] LineUp, float Share)> known = [];
        if (Stored.Any(static member => member is not null)) known.Add(([.. Stored], .5f));
        if (KnownShare is { } share) known.Add(([.. LineUp], share));
        if (_talent.Proposal is { } talent) known.Add(([.. talent.LineUp], talent.Now));
        return known.Count > 0 ? known.MaxBy(static one => one.Share) : null;
    }

    /// <summary>How often the line-up in view beats the stored one, as far as that is known.</summary>
    float? KnownShare => LineUp.SequenceEqual(Stored) ? .5f : TriedShare;

    float? TriedShare => IsFurther ? Further!.Share : _draft?.Trial.Share;

    /// <summary>The line-up that is offered instead of the one in view.</summary>
    (Fighter?[] LineUp, float Share)? Better => _draft is null ? null : _draft.Better ?? (Further is not null ? FindBetter() : _talent.Proposal is { } talent ? (talent.LineUp, talent.Now) : null);

    void OnBetterClick()
    {
        if (_draft is not { } draft || Better is not var (lineUp, _)) return;
        if (_talent.Proposal is { } talent && lineUp.Contains(talent.Who)) draft.Proposal = talent;
        draft.Take(lineUp);
        ShowAll();
    }
}
