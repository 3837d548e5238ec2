using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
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
        if (Trainees.FindNext(Game, except: _selected) is not { } next) LeadToStreet();
        else if (!ShowSaving(next))
        {
            var button = NextButton(next, ButtonRole.Primary, Inner, UpHigh);
            _step.Widgets.Add(button);
            LeadTo(button);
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
}
