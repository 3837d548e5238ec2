using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

// At first the gym only shows what a training takes. Once a fighter is trained, it leads to the fight, where the training is felt.
// Other fighters can still be selected and trained while there is GRIT for it.
public sealed partial class GymController
{
    /// <summary>The first level with a skill point.</summary>
    const int FirstSkillLevel = 3;

    /// <summary>Until so many streets are won, a fight is the way to more GRIT. Players who have just seen one want the next, not a list of quests.</summary>
    const int StreetsBeforeQuests = 3;

    /// <summary>The number of gains for which there is room.</summary>
    const int MostBrought = 3;

    /// <summary>What the gym has beside the training itself, each with the number of streets after which it appears. So no visit brings much that is new.</summary>
    enum Part { Road = 1, Goal, Steps, PlayerLevel }

    /// <summary>Whoever takes each level for itself wants to see everything.</summary>
    bool Shows(Part part) => _goesStepByStep || Game.Session.userStageIndex >= (int)part;

    /// <summary>Whether the player wants to see more than two skills on the first visit.</summary>
    bool _seesAllSkills;

    /// <summary>Whether the player wants to train on before the next fight.</summary>
    bool _staysToTrain;

    /// <summary>The id of the fighter who has been trained last during this visit.</summary>
    int _trained;

    bool IsFirstDay
    {
        get
        {
            if (_staysToTrain || Game.Session.userStageIndex > 0) return false;
            var trained = Game.Session.fighters!.FindAll(static fighter => fighter.level > 1);
            return trained.Count > 0 && trained.TrueForAll(static fighter => fighter is { level: FirstSkillLevel, skill_point: 0 });
        }
    }

    /// <summary>
    /// The training is done, and the next fight shows what it is worth.
    /// On the first evening, and later right after a victory, one training leads there. Whoever is still to be trained has a turn after it.
    /// </summary>
    bool LeadsToFight
    {
        get
        {
            if (IsFirstDay) return !CanStart(_selected);
            if (_staysToTrain || _goesStepByStep || _trained != _selected.fighter_id) return false;
            var comesFromVictory = Game.Scenes.Since("PlayResult").Count() == 1;
            return (StoryMap.IsFirstEvening(Game) || comesFromVictory) && Challenge.Of(Game)?.Title == StoryMap.NextTitle;
        }
    }

    const string AboutGrit = "1 GRIT gives 1 EXP. You earn GRIT in every fight you win.";

    /// <summary>Nobody has been trained yet.</summary>
    bool IsFirstTraining => Game.Session.fighters!.TrueForAll(static fighter => fighter.level == 1);

    /// <summary>There is enough GRIT for the first training of this fighter, be it only one level: other screens call for that, too.</summary>
    bool CanStart(Fighter fighter) => fighter.level == 1 && LevelPrice.IsMet(Game, fighter);

    /// <summary>The very first choice is the player's own: two skills on large cards, of which none is marked. A click trains one.</summary>
    void AskOpenly(CatchUp training, Character ready, List<SkillTraining> choices)
    {
        const int gap = 16, wide = (Inner - gap) / 2, high = 340, picture = 104, edge = 14;
        var ui = Game.Ui;
        // If possible, one strikes and the other does something else.
        var other = choices.Find(choice => choice.Skill.maxDamage > 0 != choices[0].Skill.maxDamage > 0) ?? choices[1];
        var cards = new HorizontalStackPanel { Spacing = gap };
        foreach (var choice in (SkillTraining[])[choices[0], other])
        {
            var words = new VerticalStackPanel { Spacing = 8 }.With(
                ui.IconImage("skill/" + choice.Skill.ID, picture).Centered(),
                ui.Text(choice.Skill.name, TextStyles.Subtitle with { Color = Palette.Gold }, TextAlign.Center, wide - 2 * edge).Centered(),
                ui.Text(Tell(choice), TextStyles.Body with { Glyphs = ui.BuffGlyphs }, TextAlign.Center, wide - 2 * edge).Centered());
            var card = ui.Tile(words, () =>
            {
                if (Clock.Now - _shownAt > FirstLook) Train(training, ready, choice);
            }, wide, high);
            (card.Id, card.Padding) = (choice == choices[0] ? TrainId : choice.Skill.name, new Thickness(edge));
            cards.Widgets.Add(card);
        }
        var byKey = new CardKeys(Game, Clock, [.. cards.Widgets.Cast<Button>()]);
        // What comes with the skill is chosen already, and can be changed in the same place.
        var cores = new VerticalStackPanel { Spacing = Gap }.At(0, high + gap);
        if (training.Level > _selected.level + 1) ShowCores("It also brings", _selected.level + 1, cores);
        _choices.With(cards, cores, byKey);
        LeadTo(byKey);
        _head.Widgets.Add(ui.Button("MORE CHOICES", () =>
        {
            _seesAllSkills = true;
            ShowNext();
        }, ButtonRole.Quiet, 204, 52).At(0, -8).FromRight());
        var call = $"Click a skill to train it for {LevelPrice.Tell(training.Price)}\n<size=27><color=quiet>{AboutGrit}";
        _step.Widgets.Add(ui.Text(call, TextStyles.Body with { Glyphs = ui.IconGlyphs }, TextAlign.Center, Inner));

        string Tell(SkillTraining choice)
        {
            // Each part of it has a line of its own.
            var gain = choice.Gain.Replace("   ", "\n");
            if (choice.Skill.maxDamage <= 0) return gain;
            var fewer = FewerBlows.Tell(Game, choice.Least.Before, choice.Least.Now);
            return $"{gain}\n\n{(fewer.Length > 0 ? fewer : "Each blow hits harder")}";
        }
    }

    void ShowWayOut()
    {
        var (ui, ready, isTrained) = (Game.Ui, ReadyFighter.Of(Game, _selected), _selected.level > 1);
        var name = TextMarkup.PlainLine(_selected.name).ToUpperInvariant();
        Title(isTrained ? $"{name} IS READY" : $"WHAT {name} CAN DO");
        var rows = new VerticalStackPanel { Spacing = isTrained ? 24 : 10 };
        foreach (var skill in ready.skillList.Where(skill => !isTrained || skill.level > 1))
            rows.Widgets.Add(new SkillRow(Game, ready, skill, Inner, () => new SkillDetail(Game, ready, skill).Open()));
        var hope = Game.Session.fighters!.Exists(CanStart) ? "You still have GRIT for more training."
            : "Your winnings will train the others.";
        var words = ui.Text(isTrained ? $"Now try it out in the streets! {hope}" : "Win in the streets to earn GRIT for the next one.", TextStyles.Body, wraps: Inner);
        var brought = new VerticalStackPanel();
        if (isTrained) ShowBrought(brought, ready);
        _choices.Widgets.Add(rows.With(brought, words));
        _head.Widgets.Add(ui.Button("MORE TRAINING", () =>
        {
            _staysToTrain = true;
            UpdateData();
        }, ButtonRole.Quiet, 216, 52).At(0, -8).FromRight());
        Shorten(rows, brought);
        if (!isTrained || Game.Backend.Teams.GetMembers().Contains(_selected)) LeadToStreet();
        else if (StreetButton(ButtonRole.Normal, UpHigh) is { } go)
        {
            _step.Widgets.Add(go);
            ShowPlace(words, go, () => Shorten(rows, brought));
        }
    }

    /// <summary>Leaves out the last gains, until there is room for everything above the buttons.</summary>
    void Shorten(VerticalStackPanel rows, VerticalStackPanel brought)
    {
        var room = _choices.Height!.Value - Math.Max(0, _step.Widgets.Count - 1) * (AboveHigh + _step.Spacing);
        while (brought.Widgets.Count > 0 && rows.Measure(Canvas.Bounds.Size).Y > room)
            // The title doesn't stay alone.
            for (var left = brought.Widgets.Count == 2 ? 2 : 1; left > 0; left--) brought.Widgets.RemoveAt(brought.Widgets.Count - 1);
        brought.Visible = brought.Widgets.Count > 0;
    }

    /// <summary>What the levels have changed besides the trained skills: those stand above it, and the sign at the fighter's feet tells what is new about them.</summary>
    void ShowBrought(VerticalStackPanel bars, Character ready)
    {
        var before = _selected.AsItCame();
        before.equipments = _selected.equipments;
        var trained = ready.skillList.FindAll(static skill => skill.level > 1).ConvertAll(static skill => "skill/" + skill.ID);
        var gains = new FighterForecast(Game, before, _selected).Raised.Where(gain => gain.IsFelt && !trained.Contains(gain.Icon)).Take(MostBrought).ToList();
        if (gains.Count == 0) return;
        bars.Widgets.Add(Game.Ui.Text("TRAINING HAS BROUGHT", TextStyles.SmallButton with { Color = Palette.Gold }));
        foreach (var gain in gains) bars.Widgets.Add(new GainBar(Game.Ui, gain, Inner));
    }

    /// <summary>Whoever has trained outside the team is led to it, if that makes it stronger. Otherwise the player reads why not, and goes on without.</summary>
    /// <param name="words">Where it is told.</param>
    /// <param name="go">The way to the next fight.</param>
    /// <param name="fit">Makes room for the words.</param>
    void ShowPlace(TextView words, Button go, Action fit)
    {
        var (fighter, name) = (_selected, TextMarkup.Plain(_selected.name));
        var places = Game.Backend.Teams.GetMembers().Placed();
        var proposal = Game.Advice.Fit(fighter, places);
        var offer = proposal.Leaver is null ? null : new OfferWords(Game, proposal, places);
        words.Text = offer?.Tell() ?? "Your team has a free place.";
        if (offer is not (null or { Recommends: true, Training: null }))
        {
            fit();
            Game.Ui.Paint(go, ButtonRole.Primary);
            LeadTo(go);
            return;
        }
        var admit = Game.Ui.Button($"BRING {name.ToUpperInvariant()} TO THE TEAM", () =>
        {
            Game.Session.mintedFighter = fighter;
            Game.SceneChanger.LoadSceneReplacement("TeamSetup");
        }, ButtonRole.Primary, Inner, AboveHigh);
        _step.Widgets.Insert(0, admit);
        fit();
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
