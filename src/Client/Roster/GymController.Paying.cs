using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

// What the next level costs, and the way on if it can't be paid, or another fighter needs it more.
public sealed partial class GymController
{
    /// <summary>"ANVIL: LEVELS 2 AND 3 FOR 120 GRIT". What is missing is told beside it. A price in several currencies leaves room for the level only.</summary>
    string TellPrice(int level, IReadOnlyList<Cost> price)
    {
        var isPaid = price.Count > 0 && price.All(static cost => cost.IsMet);
        var who = isPaid && price.Count > 2 ? "" : $"{CalledName}: ";
        return $"{who}{FighterWords.LevelsTo(_selected, level).ToUpperInvariant()}{(isPaid ? $" FOR {LevelPrice.Tell(price)}" : "")}";
    }

    /// <summary>DV and rubies are earned slowly, and buy other things too. So a level that takes any is a question, as long as the player wants that.</summary>
    void Agree(int level, IReadOnlyCollection<Cost> price, Action pay)
    {
        if (!price.Any(static cost => cost.IsDear))
        {
            pay();
            return;
        }
        var rest = price.Select(static cost => cost with { Needed = cost.Owned - cost.Needed });
        Game.Popups.OpenConfirmPopup($"{CalledName} TO LEVEL {level}?",
            $"It takes {LevelPrice.Tell(price)}.\n<color=quiet>You keep</color> {LevelPrice.Tell(rest)}.", SavedKeys.LevelPaid(Game.Session), pay, comesAgain: true, isDear: true);
    }

    /// <summary>What is missing most for the next level. Null while its price isn't known.</summary>
    Cost? FindLack()
    {
        var cost = Game.Session.levelCosts.GetValueOrDefault(_selected.level);
        return cost is null ? null : LevelPrice.Of(Game, _selected, cost).FirstOrDefault(static part => !part.IsMet);
    }

    /// <summary>There is too little for the next level: what it takes and brings, and the way there.</summary>
    void ShowLack(Cost lack)
    {
        var level = _selected.level + 1;
        Title($"LEVEL {level} TAKES");
        var rows = new VerticalStackPanel { Spacing = 24, Width = Inner }
            .With(new CostRow(Game, isNamed: true, LevelPrice.Of(Game, _selected, Game.Session.levelCosts.GetValueOrDefault(_selected.level))));
        _choices.Widgets.Add(rows);
        if (level == Game.Session.consul?.UltimateLevel) ShowUltimate(level, rows);
        else if (!ShowGift(level, rows)) ShowPromise();
        OfferSteps();
        ShowWayToPay(lack);

        void ShowPromise()
        {
            if (LevelGains.BringsSkillPoint(_selected, level) && SkillTraining.Best(Game, _selected) is { } training)
                rows.Widgets.Add(Example(training, "For example"));
            else if (CoreChoice.Of(Game, _selected, level) is [var core, ..])
                rows.Widgets.Add(Game.Ui.Text($"<color=quiet>It brings</color> {core.Amounts}", TextStyles.Small with { Glyphs = Game.Ui.BuffGlyphs }, wraps: Inner));
        }
    }

    /// <summary>
    /// Shows the button that pays for the next level, and below it the way on to the next fight.
    /// The lowest place always leads on, so a click out of habit never spends anything.
    /// </summary>
    void ShowStep(Button up, IReadOnlyList<Cost> price)
    {
        _step.Widgets.Add(up);
        if (price.Any(static cost => !cost.IsMet))
        {
            up.Enabled = false;
            _step.Widgets.Insert(0, new CostRow(Game, isNamed: true, price).Centered());
            return;
        }
        LeadTo(up, isDear: price.Any(static cost => cost.IsDear));
        // Whoever takes each level for itself has come to train.
        if (TakesSingleLevels) return;
        var place = new Panel { Height = WayHigh };
        // Before the first training, nothing leads past it.
        if (!IsFirstTraining && StreetButton(ButtonRole.Quiet, WayHigh) is { } go) place.Widgets.Add(go);
        _step.Widgets.Add(place);
    }

    /// <summary>Leads to whoever is to be trained next and can be paid, or else to where the missing currency comes from. Nobody else is proposed while the player saves for this fighter.</summary>
    void ShowWayToPay(Cost lack)
    {
        var source = PaySource.Of(Game, lack, LevelPrice.Of(Game, _selected));
        if (Trainees.Find(Game, except: _selected) is { } next)
        {
            var other = NextButton(next, ButtonRole.Primary, Inner, UpHigh);
            _step.With(source.MakeButton(Game, Inner, AboveHigh, ButtonRole.Quiet), other);
            LeadTo(other);
            return;
        }
        if (lack.Name == "GRIT" && !Novelty.OtherGrit.IsOpen(Game) && LeadToStreet()) return;
        var way = source.MakeButton(Game, Inner, UpHigh);
        _step.Widgets.Add(way);
        LeadTo(way);
    }

    Button NextButton(Fighter next, ButtonRole role, int width, int height) => Game.Ui.Button($"NEXT: {TextMarkup.Plain(next.name)}", () =>
    {
        _shownAt = Clock.Now;
        OnSelectFighter(next);
    }, role, width, height);
}
