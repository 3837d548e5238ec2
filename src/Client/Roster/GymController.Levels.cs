using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

// The next level by itself: the core that it brings, and what it leads to.
public sealed partial class GymController
{
    /// <summary>Shows the cores that the next level can bring, and first the skill that it leads to, because that is felt most. A level that brings nothing is taken together with the next one.</summary>
    void ShowLevel()
    {
        var (ui, fighter) = (Game.Ui, _selected);
        var way = TakesSingleLevels ? null : CatchUp.PastIdle(Game, fighter);
        var level = way?.Level ?? fighter.level + 1;
        _aim = way?.AimIn(Game);
        var choices = CoreChoice.Of(Game, CatchUp.Raise(Game, fighter, level - 1), level);
        if (choices.Count == 0) return;
        var chosen = choices.Find(choice => choice.Core.id == _core) ?? choices[0];
        var rows = new VerticalStackPanel { Spacing = 10 };
        _choices.Widgets.Add(rows);
        if (LevelGains.BringsSkillPoint(fighter, level)) ShowIdleLevel(level, rows);
        else if (level == Game.Session.consul?.UltimateLevel)
        {
            ShowAim(level, rows);
            ShowCores(level, rows);
        }
        else
        {
            ShowAim(level, rows);
            foreach (var choice in choices) rows.Widgets.Add(new CoreRow(ui, fighter, choice, level, Inner, choice == chosen && choices.Count > 1, () =>
            {
                _core = choice.Core.id;
                ShowNext();
            }));
            if (LevelGains.BringsSkillPoint(fighter, level + 1) && SkillTraining.Best(Game, fighter) is { } training) rows.Widgets.Add(Example(training, $"Then level {level + 1}"));
        }

        OfferSteps();
        var cost = Game.Session.levelCosts.GetValueOrDefault(fighter.level);
        IReadOnlyList<Cost> price = way?.Price ?? [.. LevelPrice.Of(Game, fighter, cost)];
        var words = ui.Text($"<size=28>{TellPrice(level, price)}</size>\nLEVEL UP", PaidButton, TextAlign.Center);
        var up = ui.Button(words, () => Agree(level, price, () => RaiseLevel(level, chosen.Core)), ButtonRole.Primary).Sized(Inner, UpHigh);
        (up.Id, up.Enabled) = (TrainId, cost is not null);
        ShowStep(up, price);
    }

    /// <summary>Says what the level leads to: an ultimate, or a stronger skill.</summary>
    void ShowAim(int level, VerticalStackPanel rows)
    {
        if (level == Game.Session.consul?.UltimateLevel && ReadyFighter.Of(Game, _selected) is { ultimateSkill: { } ultimate } ready)
        {
            Title($"LEVEL {level} UNLOCKS THE ULTIMATE");
            rows.Widgets.Add(new SkillRow(Game, ready, ultimate, Inner, () => new SkillDetail(Game, ready, ultimate).Open(), isChoice: true));
            return;
        }
        ShowGift(level, rows);
        Title($"LEVEL {level} BRINGS");
    }

    /// <summary>Shows the stone that comes with the level, if there is one.</summary>
    bool ShowGift(int level, VerticalStackPanel rows)
    {
        if (LevelGift.Of(_selected, level, Game.Content) is not var (socket, stone)) return false;
        const int icon = 70, edge = 14, left = 84;
        var ui = Game.Ui;
        var gains = ui.Text(LevelGains.TellGift(Game, _selected, socket, stone),
            TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: Inner - left - 2 * edge).At(left, 38);
        var content = new Panel().With(ui.IconImage($"item/{stone.item_id}", icon).Middle(),
            ui.Text($"{stone.item_name}  <size=24><color=gold>A GIFT TO WEAR", TextStyles.Subtitle with { Size = 29 }).At(left, 0), gains);
        var tile = ui.Tile(content, () => new ItemWindow(Game, stone).Open(), Inner, Math.Max(SkillRow.High, gains.Top + gains.Measure(Canvas.Bounds.Size).Y) + edge);
        (tile.Padding, tile.Id) = (new Thickness(edge, 8), "Gift");
        rows.Widgets.Add(tile);
        return true;
    }

    HorizontalStackPanel Example(SkillTraining training, string before) => new HorizontalStackPanel { Spacing = 14 }.With(Game.Ui.IconImage("skill/" + training.Skill.ID, 46).Middle(),
        Game.Ui.Text($"<color=quiet>{before}</color>\n{training.Skill.name}: {training.Gain}", TextStyles.Small with { Glyphs = Game.Ui.BuffGlyphs }, wraps: Inner - 60).Middle());

    /// <summary>Switches between the one step that the game proposes and all that can be chosen and paid on the way.</summary>
    void OfferSteps()
    {
        if (!Novelty.SingleLevels.IsOpen(Game)) return;
        _head.Widgets.Add(Game.Ui.Button(TakesSingleLevels ? "ALL AT ONCE" : "LEVEL BY LEVEL", () =>
        {
            (_scope, _core, _skill) = (TakesSingleLevels ? Scope.MoreTraining : Scope.SingleLevels, 0, "");
            UpdateData();
        }, ButtonRole.Quiet, 204, 52).At(0, -8).FromRight());
    }

    /// <summary>Says that a level brings a skill point for which there is no use now, and what it leads to.</summary>
    void ShowIdleLevel(int level, VerticalStackPanel rows)
    {
        var isWasted = SkillTraining.Best(Game, _selected) is null;
        Title(isWasted ? $"LEVEL {level} CHANGES NOTHING YET" : $"LEVEL {level} BRINGS ONE MORE SKILL POINT");
        if (isWasted) rows.Widgets.Add(Game.Ui.Text(LevelGains.NothingToTrain, TextStyles.Body, wraps: Inner));
        ShowUltimate(level, rows);
    }

    /// <summary>Shows the ultimate if this level unlocks it, or the next one does. Otherwise returns false.</summary>
    bool ShowUltimate(int level, VerticalStackPanel rows)
    {
        var unlocks = Game.Session.consul?.UltimateLevel;
        if (level != unlocks && level + 1 != unlocks || ReadyFighter.Of(Game, _selected) is not { ultimateSkill: { } ultimate } ready) return false;
        rows.Widgets.Add(new SkillRow(Game, ready, ultimate, Inner, () => new SkillDetail(Game, ready, ultimate).Open(), isChoice: true));
        return true;
    }
}
