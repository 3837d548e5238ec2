using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

// What is left for somebody who has learnt everything.
public sealed partial class GymController
{
    /// <summary>What all levels have brought, and who else can be trained.</summary>
    void ShowHighest()
    {
        Title(LevelGains.HasCores(_selected) ? "WHAT TRAINING HAS BROUGHT" : "THE HIGHEST LEVEL");
        if (!LevelGains.HasCores(_selected)) _choices.Widgets.Add(Game.Ui.Text(LevelGains.WithoutCores, TextStyles.Body, wraps: Inner).At(0, 14));
        // The odd levels have brought skill points.
        ShowCores((MasterCoreTree.GetCoreLevelsBenefits(_selected.element) ?? []).Where(static row => row.level % 2 == 0)
            .SelectMany(row => row.benefit.Where(core => core.id == _selected.GetCorePathUpgradedAtLevel(row.level)).Select(core => (row.level, core))));
        var (step, team) = (GrowthStep.Of(Game, _selected).First(static step => step.Kind != GrowthKind.Proof), Game.Backend.Teams.GetMembers());
        var isLeaving = !Game.Advice.Staying(team).Contains(_selected) && team.Contains(_selected);
        // The fighter's own things are offered below it.
        if (GrowthStep.FindBetter(Game, team) is { } better) step = better;
        else if (!step.IsReady && GrowthStep.FindFurther(Game, team) is { } further) step = further;
        // Nobody is invited to a training that can't be paid yet.
        if (step is { Kind: GrowthKind.Bench, Fighter: { } trainee } && LevelPrice.Of(Game, trainee).ToList() is var price && price.Find(static cost => !cost.IsMet) is { } lack)
        {
            var later = NextButton(trainee, ButtonRole.Normal, Inner, AboveHigh);
            later.Content = Game.Ui.Text($"<size=24>{lack.Lack} missing for level {trainee.level + 1}</size>\nNEXT: {TextMarkup.Plain(trainee.name)}", TextStyles.Button, TextAlign.Center).Centered().Middle();
            _step.With(later, PaySource.Of(Game, lack, price).MakeButton(Game, Inner, UpHigh));
        }
        else ShowHighestStep(step);
        const int ownTop = CoreSlot.High + 38;
        if (isLeaving || GrowthStep.Of(Game, _selected).FirstOrDefault(own => own.Kind != step.Kind && own.Kind != GrowthKind.Bench) is not { } own) return;
        var go = (own with { Fighter = null }).MakeButton(Game, () => SelectedFighter.GoBetween(Game, own.Prepare(Game)), Inner - 180).At(0, ownTop + 36);
        go.Width = Inner;
        if (FindRoom() < go.Top + go.Height) return;
        if (own.Kind != GrowthKind.Proof)
            _choices.Widgets.Add(Game.Ui.Text($"WHAT STILL MAKES {TextMarkup.Plain(_selected.name.ToUpperInvariant())} STRONGER", TextStyles.Small with { Color = Palette.Gold }).At(0, ownTop));
        _choices.Widgets.Add(go);
    }

    /// <summary>Offers what helps a team or a fighter who has learnt everything, and below it what that is good for.</summary>
    void ShowHighestStep(GrowthStep step)
    {
        var what = new HorizontalStackPanel { Spacing = 16, Height = UpHigh }.Centered().With(Game.Ui.IconImage(step.Icon, 64).Middle(),
            Game.Ui.Text(step.Describe(), TextStyles.Body with { Glyphs = Game.Ui.BuffGlyphs }, wraps: Inner - 80).Middle());
        if (step.Kind != GrowthKind.Bench && Trainees.FindNext(Game, except: _selected) is { } next)
            _step.Widgets.Add(NextButton(next, ButtonRole.Normal, Inner, 84));
        // What helps in the next fight can be for somebody else.
        var about = step is { Kind: GrowthKind.Proof, Fighter: { } wearer } ? $"\n<size=26>for {TextMarkup.Plain(wearer.name)}" : "";
        _step.Widgets.Add(StepButton(step, about));
        _step.Widgets.Add(what);
    }

    Button StepButton(GrowthStep step, string about)
    {
        var go = Game.Ui.Button(Game.Ui.Text(step.Name + about, TextStyles.Button, TextAlign.Center), () => step.Take(Game, scene => SelectedFighter.GoBetween(Game, scene), UpdateData), ButtonRole.Primary).Sized(Inner, AboveHigh);
        go.Id = step.Name;
        return go;
    }

    void ShowCores(IEnumerable<(int Level, MasterCoreTree.CoreBenefit Core)> cores)
    {
        var row = new HorizontalStackPanel { Spacing = (Inner - 3 * CoreSlot.Wide) / 2 }.At(0, 14).Centered();
        foreach (var (level, core) in cores) row.Widgets.Add(new CoreSlot(Game.Ui, level, core, CoreState.Taken, isChosen: false, () => SelectedFighter.ShowCores(Game)));
        _choices.Widgets.Add(row);
    }
}
