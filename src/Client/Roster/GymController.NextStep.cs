using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

// What the next level costs and brings, and where the player goes from here.
public sealed partial class GymController
{
    /// <summary>The id of the button that trains the selected fighter, whatever it says.</summary>
    const string TrainId = "LEVEL UP";

    string NameInCapitals => TextMarkup.PlainLine(_selected.name).ToUpperInvariant();

    void ShowNext()
    {
        _choices.Widgets.Clear();
        _step.Widgets.Clear();
        Game.Screen.NextStep = null;
        _grid.Refresh();
        var ready = ReadyFighter.Of(Game, _selected);
        // A skill point that is there already is spent first.
        if (SkillTraining.IsDue(Game, _selected)) ShowSkills(ready, _selected.level, SkillTraining.Of(Game, _selected, ready));
        else if (_selected.level >= Fighter.HighestLevel) ShowLearnt(ready);
        else if (LevelGains.BringsSkillPoint(_selected, _selected.level + 1)) ShowSkills(ready, _selected.level + 1, SkillTraining.Of(Game, _selected, ready, _selected.level + 1));
        else ShowCores(ready, _selected.level + 1);
    }

    /// <summary>Shows the skills that can get stronger. The one that gains most is marked until the player chooses another.</summary>
    void ShowSkills(Character ready, int level, List<SkillTraining> skills)
    {
        skills.RemoveAll(static skill => !skill.Helps);
        if (skills.Count == 0)
        {
            Title($"LEVEL {level} LEADS ON");
            _choices.Widgets.Add(Game.Ui.Text(LevelGains.NothingToTrain, TextStyles.Body, wraps: Inner));
            OfferLevel(level, "LEVEL UP", before => _growth.RaiseLevel(_selected, level, MasterCoreTree.GetCoreLevelBenefitsById(_selected.element, level, 1)!, () => Celebrate(before), Renew));
            return;
        }
        _ = TrainingBlow.Prepare(Game, _selected, skills.Select(static skill => skill.Skill));
        var chosen = skills.Find(skill => skill.Skill.ID == _skill) ?? skills[0];
        Title(skills.Count == 1 ? "THIS SKILL GETS STRONGER" : "WHICH SKILL GETS STRONGER?");
        var list = new TrainingList(Game, ready, skills, Inner)
        {
            Clicked = skill =>
            {
                _skill = skill.Skill.ID;
                ShowNext();
            },
        };
        list.Choose(chosen);
        _choices.Widgets.Add(list);
        OfferLevel(level, $"TRAIN: <sprite=skill/{chosen.Skill.ID}>{chosen.Skill.name.ToUpperInvariant()}", before =>
            _growth.TrainSkill(_selected, ready, chosen.Skill, chosen.Number, () => Celebrate(before), Renew, CatchUp.To(Game, _selected, level)));
    }

    /// <summary>Shows the cores from which the player can choose, and above them the ultimate or the stone that comes with the level.</summary>
    void ShowCores(Character ready, int level)
    {
        var (ui, cores) = (Game.Ui, CoreChoice.Of(Game, _selected, level));
        var chosen = cores.Find(core => core.Core.id == _core) ?? cores[0];
        if (level == Game.Session.consul?.UltimateLevel && ready.ultimateSkill is { } ultimate)
        {
            Title($"LEVEL {level} UNLOCKS THE ULTIMATE");
            _choices.Widgets.Add(Describe(ready, ultimate));
        }
        else if (LevelGift.Of(_selected, level, Game.Content) is var (socket, stone))
        {
            Title($"LEVEL {level} BRINGS A GIFT");
            _choices.Widgets.Add(new HorizontalStackPanel { Spacing = 14 }.With(ui.IconImage($"item/{stone.item_id}", 70).Middle(),
                ui.Text($"{stone.item_name}\n<size=27>{LevelGains.TellGift(Game, _selected, socket, stone)}", TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: Inner - 84).Middle()));
        }
        else Title($"LEVEL {level}");
        _choices.Widgets.Add(ui.Text(cores.Count > 1 ? "Choose what grows:" : "This grows:", TextStyles.Small));
        _choices.Widgets.Add(new CoreTiles(ui, _selected, cores, level, Inner, chosen, core =>
        {
            _core = core;
            ShowNext();
        }));
        if (FewerBlows.Tell(Game, chosen.Forecast) is { Length: > 0 } fewer) _choices.Widgets.Add(ui.Text($"<color=good>{fewer}", TextStyles.Small, wraps: Inner));
        if (LevelGains.BringsSkillPoint(_selected, level + 1) && LevelGains.TellTraining(Game, _selected) is { } next)
            _choices.Widgets.Add(ui.Text($"<color=quiet>Then level {level + 1}</color>\n{next}", TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: Inner));
        OfferLevel(level, "LEVEL UP", before => _growth.RaiseLevel(_selected, level, chosen.Core, () => Celebrate(before), Renew));
    }

    /// <summary>Shows the skills and cards of a fighter on the highest level.</summary>
    void ShowLearnt(Character ready)
    {
        var all = ready.skillList.Prepend(ready.ultimateSkill).OfType<SkillCore.Skill>().Concat(ready.cardSkillList);
        _choices.Widgets.Add(new VerticalStackPanel { Spacing = 9 }.With([.. all.Select(skill => Describe(ready, skill))]));
        var wayIn = WayIn.Of(Game, _selected);
        // There is no room for another row.
        ShowWayOn(wayIn, aside: wayIn is { IsNext: false } ? wayIn.MakeButton(Game, AsideWide, StepHigh) : null);
    }

    SkillRow Describe(Character ready, SkillCore.Skill skill) => new(Game, ready, skill, Inner, () => new SkillDetail(Game, ready, skill).Open());

    void Title(string text)
    {
        var title = new Panel { Width = Inner, Height = 52 }.With(Game.Ui.Text(text, TextStyles.SmallButton with { Color = Palette.Gold }).Middle());
        if (MostToPay > 0 && Novelty.PartPayments.IsOpen(Game)) title.Widgets.Add(Game.Ui.Button("PAY A PART", AskForPart, ButtonRole.Quiet, 180, 52).FromRight());
        _choices.Widgets.Add(title);
    }

    /// <summary>Shows the button that buys the level, or without enough money the way on. The way to the next fight stays below it, so that nobody hits another button there by mistake.</summary>
    /// <param name="take">Buys the level. Gets a copy of the fighter as it was before.</param>
    void OfferLevel(int level, string call, Action<Fighter> take)
    {
        var ui = Game.Ui;
        List<Cost> price = level > _selected.level ? [.. LevelPrice.Of(Game, _selected)] : [];
        var told = price.Count == 0 ? "FOR THE SKILL POINT" : $"LEVEL {level} FOR {LevelPrice.Tell(price)}";
        var wayIn = WayIn.Of(Game, _selected);
        var lack = price.Find(static cost => !cost.IsMet);
        var helps = ShowProspect(lack is not null && wayIn is { IsNext: true } ? null : wayIn);
        if (lack is not null)
        {
            _step.Widgets.Add(ui.Text(told, TextStyles.SmallButton with { Glyphs = ui.IconGlyphs }, TextAlign.Center, Inner));
            ShowWayOn(wayIn, lack, price);
            return;
        }
        var words = ui.Text($"<size=28>{told}</size>\n{call}", TextStyles.BigButton with { Size = 38, Glyphs = ui.IconGlyphs }, TextAlign.Center);
        var up = ui.Button(words, () => Confirm(price, () => take(_selected.Copy())), helps ? ButtonRole.Primary : ButtonRole.Quiet).Sized(Inner, StepHigh);
        up.Id = TrainId;
        _step.Widgets.Add(up);
        var (street, isDear) = (StreetButton(ButtonRole.Quiet), price.Exists(static cost => cost.IsDear));
        if (street is not null)
        {
            if (!helps) ui.Paint(street, ButtonRole.Primary);
            _step.Widgets.Add(street);
        }
        // Levels that cost more than GRIT take a click, and those that the team doesn't need. The keys lead to the next fight instead.
        if ((isDear || !helps) && street is not null) OfferKeys(street);
        else OfferKeys(up, isDear);
    }

    /// <summary>Tells what the team would gain by a fighter outside it, before the player pays for more levels. Whoever has been trained can join at once.</summary>
    /// <param name="wayIn">Null if there is none, or if it is the next step.</param>
    /// <returns>Whether the training helps the team.</returns>
    bool ShowProspect(WayIn? wayIn)
    {
        var team = Game.Backend.Teams.GetMembers().Placed();
        if (team.Has(_selected) || team.Contains(null) || !Novelty.TeamChanges.IsOpen(Game)) return true;
        var prospect = new OfferWords(Game, Game.Advice.FitGrown(_selected, team), team);
        var call = wayIn?.MakeButton(Game, AsideWide, 52).FromRight().Middle();
        var row = new Panel { Width = Inner }.With(Game.Ui.Text($"<color=quiet>{prospect.Prospect}", TextStyles.Small, wraps: call is null ? Inner : Inner - AsideWide - Gap).Middle());
        if (call is not null) row.Widgets.Add(call);
        _step.Widgets.Add(row);
        return prospect.IsGain;
    }

    /// <summary>
    /// Shows where to go when this fighter can't be trained now: into the team if that is worth it, or else to another fighter who can be trained, or else to what brings the missing money.
    /// </summary>
    /// <param name="aside">Stands beside that.</param>
    void ShowWayOn(WayIn? wayIn, Cost? lack = null, IReadOnlyCollection<Cost>? price = null, Button? aside = null)
    {
        var (step, isFight) = FindStep(wayIn, lack, price);
        if (step is not null && aside is not null) step.Width = Inner - AsideWide - Gap;
        _step.Widgets.Add(new HorizontalStackPanel { Spacing = Gap }.With([.. new[] { aside, step }.OfType<Button>()]));
        if (step is not null) OfferKeys(step);
        if (!isFight && StreetButton(ButtonRole.Quiet) is { } street) _step.Widgets.Add(street);
    }

    /// <summary>The next step, and whether it leads to the next fight. That can be all that is left.</summary>
    (Button? Step, bool IsFight) FindStep(WayIn? wayIn, Cost? lack, IReadOnlyCollection<Cost>? price)
    {
        if (wayIn is { IsNext: true }) return (wayIn.MakeButton(Game, Inner, StepHigh, ButtonRole.Primary), false);
        if (Trainees.Find(Game, except: _selected) is { } next)
            return (Game.Ui.Button($"NEXT: {TextMarkup.Plain(next.name)}", () =>
            {
                OnSelectFighter(next);
                LookFirst();
            }, ButtonRole.Primary, Inner, StepHigh), false);
        if (lack is null || lack.Name == "GRIT" && !Novelty.OtherGrit.IsOpen(Game)) return (StreetButton(ButtonRole.Primary), true);
        var source = PaySource.Of(Game, lack, price);
        return (source.MakeButton(Game, Inner, StepHigh), source.IsNextFight(Game));
    }

    /// <summary>Lets Enter and Space press a button.</summary>
    /// <param name="isDear"><see cref="Screen.IsStepDear"/></param>
    void OfferKeys(Button step, bool isDear = false) => (Game.Screen.NextStep, Game.Screen.IsStepDear) = (step, isDear);

    /// <summary>The way to the next fight. Null if there is none.</summary>
    Button? StreetButton(ButtonRole role) => NextFight.MakeButton(Game, Inner, role == ButtonRole.Primary ? StepHigh : 64, role: role, comesBack: true);
}
