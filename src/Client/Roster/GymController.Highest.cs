using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

// What is left for somebody who has learnt everything.
public sealed partial class GymController
{
    /// <summary>What all levels have brought, and who else can be trained.</summary>
    void ShowHighest()
    {
        Title(LevelGains.HasCores(_selected) ? "WHAT TRAINING HAS BROUGHT" : "THE HIGHEST LEVEL");
        if (LevelGains.HasCores(_selected)) ShowCores();
        else _choices.Widgets.Add(Game.Ui.Text(LevelGains.WithoutCores, TextStyles.Body, wraps: Inner).At(0, 14));

        var team = Game.Backend.Teams.GetMembers();
        // What a scout costs and may find is told on the fighter's own page.
        var own = GrowthStep.Of(Game, _selected).Where(static one => one.Kind != GrowthKind.Scout).ToList();
        var step = GrowthStep.FindBetter(Game, team) ?? own.Find(static one => one.Kind != GrowthKind.Proof);
        if (step is not { IsReady: true } && GrowthStep.FindFurther(Game, team) is { } further) step = further;
        // Nobody is invited to a training that can't be paid yet.
        if (step is not { Kind: GrowthKind.Bench, Fighter: { } trainee } || !ShowSaving(trainee)) ShowHighestStep(step);

        var isLeaving = team.Contains(_selected) && !Game.Advice.Staying(team).Contains(_selected);
        if (!isLeaving && own.Find(one => one.Kind != step?.Kind && one.Kind != GrowthKind.Bench) is { } other) ShowOwnStep(other);
    }

    /// <summary>For whom the player saves, and what brings the rest. False if nothing is missing for the next level.</summary>
    bool ShowSaving(Fighter trainee)
    {
        var price = LevelPrice.Of(Game, trainee).ToList();
        if (price.Find(static cost => !cost.IsMet) is not { } lack) return false;
        var later = NextButton(trainee, ButtonRole.Normal, Inner, AboveHigh);
        var words = $"<size=24>{lack.Lack} missing for level {trainee.level + 1}</size>\nNEXT: {TextMarkup.Plain(trainee.name)}";
        later.Content = Game.Ui.Text(words, TextStyles.Button, TextAlign.Center).Centered().Middle();
        _step.With(later, PaySource.Of(Game, lack, price).MakeButton(Game, Inner, UpHigh));
        return true;
    }

    /// <summary>What the fighter itself can still do, below its cores, if there is room.</summary>
    void ShowOwnStep(GrowthStep own)
    {
        const int ownTop = CoreSlot.High + 38;
        var go = (own with { Fighter = null }).MakeButton(Game, () => SelectedFighter.GoBetween(Game, own.Prepare(Game)), Inner - 180).At(0, ownTop + 36);
        go.Width = Inner;
        if (FindRoom() < go.Top + go.Height) return;
        if (own.Kind != GrowthKind.Proof)
            _choices.Widgets.Add(Game.Ui.Text($"WHAT STILL MAKES {TextMarkup.Plain(_selected.name.ToUpperInvariant())} STRONGER", TextStyles.Small with { Color = Palette.Gold }).At(0, ownTop));
        _choices.Widgets.Add(go);
    }

    /// <summary>Offers what helps a team or a fighter who has learnt everything, and below it what that is good for. Where there is nothing, the next fight comes.</summary>
    void ShowHighestStep(GrowthStep? step)
    {
        if (step?.Kind != GrowthKind.Bench && Trainees.FindNext(Game, except: _selected) is { } next)
            _step.Widgets.Add(NextButton(next, ButtonRole.Normal, Inner, 84));
        if (step is null)
        {
            LeadToStreet();
            return;
        }
        var what = new HorizontalStackPanel { Spacing = 16, Height = UpHigh }.Centered().With(Game.Ui.IconImage(step.Icon, 64).Middle(),
            Game.Ui.Text(step.Describe(), TextStyles.Body with { Glyphs = Game.Ui.BuffGlyphs }, wraps: Inner - 80).Middle());
        // What helps in the next fight can be for somebody else.
        var about = step is { Kind: GrowthKind.Proof, Fighter: { } wearer } ? $"\n<size=26>for {TextMarkup.Plain(wearer.name)}" : "";
        _step.Widgets.Add(StepButton(step, about));
        _step.Widgets.Add(what);
    }

    Button StepButton(GrowthStep step, string about)
    {
        var words = Game.Ui.Text(step.Name + about, TextStyles.Button, TextAlign.Center);
        var go = Game.Ui.Button(words, Take, ButtonRole.Primary).Sized(Inner, AboveHigh);
        go.Id = step.Name;
        return go;

        void Take() => step.Take(Game, scene => SelectedFighter.GoBetween(Game, scene), UpdateData);
    }

    /// <summary>The cores that the player has chosen. The odd levels have brought skill points.</summary>
    void ShowCores()
    {
        var slots = new HorizontalStackPanel { Spacing = (Inner - 3 * CoreSlot.Wide) / 2 }.At(0, 14).Centered();
        foreach (var row in MasterCoreTree.GetCoreLevelsBenefits(_selected.element) ?? [])
            if (row.level % 2 == 0 && Array.Find(row.benefit, core => core.id == _selected.GetCorePathUpgradedAtLevel(row.level)) is { } chosen)
                slots.Widgets.Add(new CoreSlot(Game.Ui, row.level, chosen, CoreState.Taken, isChosen: false, () => SelectedFighter.ShowCores(Game)));
        _choices.Widgets.Add(slots);
    }
}
