using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// What a fighter has become, and what is left for somebody who has learnt everything.
public sealed partial class GymController
{
    /// <summary>Seconds in which the bars show what has grown.</summary>
    const float Filling = 1;

    /// <summary>Shows what the fighter has become, as far as there is room: its ultimate and its trained skills, all else that has grown since level 1, and the other skills.</summary>
    void ShowGrown()
    {
        var (ready, before) = (ReadyFighter.Of(Game, _selected), _selected.AsItCame());
        before.equipments = _selected.equipments;
        // Nobody is praised for what they came with.
        List<Gain> gains = LevelGains.HasCores(_selected) ? [.. new FighterForecast(Game, before, _selected).Raised.Where(static gain => gain.IsFelt)] : [];
        // A harder blow has a bar, which says more than the skill itself.
        var skills = ready.skillList.FindAll(skill => !gains.Exists(gain => gain.Icon == "skill/" + skill.ID));
        if (_selected.level >= Game.Session.consul?.UltimateLevel && ready.ultimateSkill is { } ultimate) skills.Insert(0, ultimate);
        var bars = gains.ConvertAll(gain => new GainBar(Game.Ui, gain, Inner));
        foreach (var bar in bars) bar.Fill(Clock, Filling);
        var rows = new VerticalStackPanel { Spacing = 12 }.With([.. skills.Where(IsGained).Select(Row), .. bars, .. skills.Where(skill => !IsGained(skill)).Select(Row)]);
        while (rows.Measure(Canvas.Bounds.Size).Y > FindRoom()) rows.Widgets.RemoveAt(rows.Widgets.Count - 1);
        _choices.Widgets.Add(rows);

        bool IsGained(SkillCore.Skill skill) => skill.level > 1 || skill == ready.ultimateSkill;

        SkillRow Row(SkillCore.Skill skill) => new(Game, ready, skill, Inner, () => new SkillDetail(Game, ready, skill).Open());
    }

    /// <summary>What all levels have brought, and who else can be trained.</summary>
    void ShowHighest()
    {
        Title(LevelGains.HasCores(_selected) ? "GROWN SINCE LEVEL 1" : $"WHAT {CalledName} CAN DO");
        var team = Game.Backend.Teams.GetMembers();
        // What a scout costs and may find is told on the fighter's own page.
        var own = GrowthStep.Of(Game, _selected).Where(static one => one.Kind != GrowthKind.Scout).ToList();
        var step = GrowthStep.FindBetter(Game, team) ?? own.Find(static one => one.Kind != GrowthKind.Proof);
        if (step is not { IsReady: true } && GrowthStep.FindFurther(Game, team) is { } further) step = further;
        // Nobody is invited to a training that can't be paid yet.
        if (step is not { Kind: GrowthKind.Bench, Fighter: { } trainee } || !ShowSaving(trainee)) ShowHighestStep(step);

        var isLeaving = team.Contains(_selected) && !Game.Advice.Staying(team).Contains(_selected);
        if (!isLeaving && own.Find(one => one.Kind != step?.Kind && one.Kind != GrowthKind.Bench) is { } other)
        {
            var go = other.MakeButton(Game, () => SelectedFighter.GoBetween(Game, other.Prepare(Game)), Inner - 180);
            go.Width = Inner;
            _step.Widgets.Insert(0, go);
        }
        ShowGrown();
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
}
