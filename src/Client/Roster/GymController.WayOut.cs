using Dorvane.Client.Guidance;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Roster;

// At first the gym only shows what a training takes. Once a fighter is trained, it leads to the fight, where the training is felt.
// Other fighters can still be selected and trained while there is GRIT for it.
public sealed partial class GymController
{
    /// <summary>The player only chooses a skill, and reads nothing about its places.</summary>
    bool IsSimple => _scope == Scope.OneTraining && !Novelty.SingleLevels.IsOpen(Game);

    /// <summary>The id of the fighter who has been trained last during this visit.</summary>
    int _trained;

    /// <summary>
    /// The training is done, and the next fight shows what it is worth.
    /// On the first evening, and later right after a victory, one training leads there. Whoever is still to be trained has a turn after it.
    /// </summary>
    bool LeadsToFight
    {
        get
        {
            if (_scope >= Scope.MoreTraining || _trained != _selected.fighter_id) return false;
            var comesFromVictory = Game.Scenes.Since("PlayResult").Count() == 1;
            return (!Novelty.LongTraining.IsOpen(Game) || comesFromVictory) && Challenge.Of(Game)?.Title == StoryMap.NextTitle;
        }
    }

    /// <summary>Nobody has been trained yet.</summary>
    bool IsFirstTraining => Game.Session.fighters!.TrueForAll(static fighter => fighter.level == 1);

    /// <summary>The very first choice is the player's own: two skills on large cards, of which none is marked. A click trains one.</summary>
    void AskOpenly(CatchUp training, Character ready, List<SkillTraining> choices)
    {
        var ui = Game.Ui;
        var cards = new SkillCards(Game, choices, Inner, choice =>
        {
            if (Clock.Now - _shownAt > FirstLook) Train(training, ready, choice);
        });
        cards.Buttons[0].Id = TrainId;
        var byKey = new CardKeys(Game, Clock, cards.Buttons);
        // What comes with the skill is chosen already, and can be changed in the same place.
        var cores = new VerticalStackPanel { Spacing = Gap }.At(0, SkillCards.High + Apart);
        if (training.Level > _selected.level + 1) ShowCores(_selected.level + 1, cores);
        _choices.With(cards, cores, byKey);
        LeadTo(byKey);
        _head.Widgets.Add(ui.Button("MORE CHOICES", () =>
        {
            _scope = Scope.AllSkills;
            ShowNext();
        }, ButtonRole.Quiet, 204, 52).At(0, -8).FromRight());
        _step.Widgets.Add(ui.Text($"Click a skill to train it for {LevelPrice.Tell(training.Price)}", TextStyles.Body with { Glyphs = ui.IconGlyphs }, TextAlign.Center, Inner));
    }

    /// <summary>Shows what a training has brought, and leads to the fight.</summary>
    void ShowWayOut()
    {
        Title($"{CalledName} IS READY");
        _head.Widgets.Add(Game.Ui.Button("MORE TRAINING", () =>
        {
            _scope = Scope.MoreTraining;
            UpdateData();
        }, ButtonRole.Quiet, 216, 52).At(0, -8).FromRight());
        if (!Game.Backend.Teams.GetMembers().Contains(_selected)) ShowPlace();
        else LeadToStreet();
        ShowGrown();
    }

    /// <summary>Whoever has trained outside the team is led to it, if that makes it stronger. Otherwise the player reads why not, and goes on without.</summary>
    void ShowPlace()
    {
        var (ui, fighter, places) = (Game.Ui, _selected, Game.Backend.Teams.GetMembers().Placed());
        var proposal = Game.Advice.Fit(fighter, places);
        var offer = proposal.Leaver is null ? null : new OfferWords(Game, proposal, places);
        _step.Widgets.Add(ui.Text(offer?.Tell() ?? "Your team has a free place.", TextStyles.Body, wraps: Inner));
        if (offer is not (null or { Recommends: true, Training: null }))
        {
            LeadToStreet();
            return;
        }
        var admit = ui.Button($"BRING {CalledName} TO THE TEAM", () =>
        {
            Game.Session.mintedFighter = fighter;
            Game.SceneChanger.LoadSceneReplacement("TeamSetup");
        }, ButtonRole.Primary, Inner, AboveHigh);
        _step.Widgets.Add(admit);
        if (StreetButton(ButtonRole.Normal, UpHigh) is { } go) _step.Widgets.Add(go);
        LeadTo(admit);
    }

    /// <summary>Leads to the next fight. False if there is none.</summary>
    bool LeadToStreet()
    {
        if (StreetButton(ButtonRole.Primary, UpHigh) is not { } go) return false;
        _step.Widgets.Add(go);
        LeadTo(go);
        return true;
    }

    /// <summary>The way to the next fight. Null if there is none.</summary>
    Button? StreetButton(ButtonRole role, int high)
    {
        if (Challenge.Of(Game) is not { } next) return null;
        var ui = Game.Ui;
        var words = high < UpHigh
            ? ui.Text($"{next.Title}: {next.Name}", TextStyles.Button)
            : ui.Text($"<size=24>{next.Title}</size>\n{next.Name}", TextStyles.BigButton with { Size = 38 }, TextAlign.Center);
        var go = ui.Button(words, () =>
        {
            next.Choose(Game);
            Game.SceneChanger.LoadScene("StageDetails");
        }, role).Sized(Inner, high);
        go.Id = StoryMap.NextTitle;
        return go;
    }
}
