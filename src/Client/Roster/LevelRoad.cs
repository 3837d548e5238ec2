/*
 * Draws a fighter's progress as a row of discs, one per level, joined by meters that fill up with
 * experience. Show clears the panel and builds everything anew from the fighter it is given, so
 * nothing of an earlier fighter remains. It places the meters first and the discs over their ends,
 * while the helpers choose the look, icon and tooltip of each disc.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>The levels of a fighter in a row, with what each of them brings. The ultimate is the largest.</summary>
sealed class LevelRoad : Panel
{
    public const int High = 124;

    /// <summary>
    /// The row is centred 76 down, so the largest disc reaches from 36, just below the title, to
    /// 116.
    /// </summary>
    const int Step = 58, Great = 80, Head = 36, Middle = Head + Great / 2, LineHigh = 12;

    readonly GameHost _game;

    public LevelRoad(GameHost game, int width) => (_game, Width, Height) = (game, width, High);

    /// <summary>Shows how far a fighter has come.</summary>
    /// <param name="isNew">Whether the fighter has just reached its level, which is animated.</param>
    public void Show(Fighter fighter, bool isNew = false)
    {
        var ui = _game.Ui;
        Widgets.Clear();
        // Without settings the ultimate's level is beyond reach, which leaves the title empty and
        // all discs the same size.
        var (ready, great) = (ReadyFighter.Of(_game, fighter), _game.Session.consul?.UltimateLevel ?? int.MaxValue);
        var ultimate = great <= Fighter.HighestLevel ? ready.ultimateSkill : null;
        var title = ultimate is null ? "" : fighter.level >= great ? $"<color=gold>{ultimate.name}</color> is ready at full spirit"
            : $"Level {great} unlocks the ultimate: <color=gold>{ultimate.name}</color>";
        Widgets.Add(ui.Text(title, TextStyles.Small).Centered());

        // The width of a large disc is held back, so that one still fits at the last level.
        var pitch = (Width!.Value - Great) / (Fighter.HighestLevel - 1);
        for (var level = 2; level <= Fighter.HighestLevel; level++)
        {
            var line = ui.Meter(Palette.Gold, pitch, LineHigh).At(CenterOf(level - 1), Middle - LineHigh / 2);
            // At level 3, the lines to 2 and 3 are full, the one to 4 shows the experience so far,
            // and the rest are empty.
            line.Value = level <= fighter.level ? 1 : level > fighter.level + 1 ? 0 : ShareOf(fighter);
            Widgets.Add(line);
        }
        for (var level = 1; level <= Fighter.HighestLevel; level++)
        {
            var isGreat = ultimate is not null && level == great;
            var size = isGreat ? Great : Step;
            var step = StepOf(fighter, level, size, isGreat ? "skill/" + ultimate!.ID : IconOf(fighter, level));
            Widget spot = isGreat ? ui.Spot(step, () => new SkillDetail(_game, ready, ultimate!).Open()) : step;
            spot.Tooltip = isGreat ? $"Level {level}: {ultimate!.name}" : Describe(fighter, level);
            Widgets.Add(spot.At(CenterOf(level) - size / 2, Middle - size / 2));
            // Shrinks from 2.2 times the size to normal. The disc itself is scaled, not the
            // clickable spot around it.
            if (isNew && level == fighter.level) _game.Clock.Animate(step, .7f, t => step.Scale = new(1 + 1.2f * (1 - t)), Ease.Out);
        }

        int CenterOf(int level) => Step / 2 + (level - 1) * pitch;
    }

    /// <summary>
    /// With a base of 100, a next level at 300 and 150 earned, this is 50 / 200 = 0.25. The first
    /// check prevents a division by zero.
    /// </summary>
    static float ShareOf(Fighter fighter) =>
        fighter.next_level_exp <= fighter.base_exp ? 0 : Math.Clamp((fighter.exp - fighter.base_exp) / (float)(fighter.next_level_exp - fighter.base_exp), 0, 1);

    Panel StepOf(Fighter fighter, int level, int size, string? icon)
    {
        var ui = _game.Ui;
        var isDone = level <= fighter.level;
        var disc = new Panel
        {
            Background = ui.Frames.Disc(isDone ? Palette.Orange : level == fighter.level + 1 ? Palette.Indigo : Palette.Night),
            TransformOrigin = new(.5f, .5f),
        }.Sized(size, size);
        Widget sign = icon is null ? ui.Text($"{level}", TextStyles.Number).Centered().Middle() : ui.IconImage(icon, size * 5 / 8).Centered().Middle();
        // Levels beyond the next one are dimmed, but the ultimate stays bright as the goal.
        if (level > fighter.level + 1 && size < Great) sign.Opacity = .45f;
        disc.Widgets.Add(sign);
        if (icon is not null) disc.Widgets.Add(ui.Text($"{level}", TextStyles.SmallButton with { Size = 24, Color = isDone ? Palette.Gold : Palette.Paper }).FromRight(2).FromBottom(-4));
        return disc;
    }

    /// <summary>The icon of the stone that the level will bring, of the chosen core, or of the one that the gym proposes for the next level.</summary>
    string? IconOf(Fighter fighter, int level)
    {
        if (level > fighter.level && LevelGift.Of(fighter, level, _game.Content) is var (_, stone)) return $"item/{stone.item_id}";
        // A level for which no path is recorded falls back to path 1. Without a core there, the
        // result is null and the disc shows its number instead.
        var path = level == fighter.level + 1 ? LevelGains.ProposeCore(_game, fighter) : Math.Max(1, fighter.GetCorePathUpgradedAtLevel(level));
        return MasterCoreTree.GetCoreLevelBenefitsById(fighter.element, level, path) is { } core ? FighterStat.IconOf(core) : null;
    }

    static string Describe(Fighter fighter, int level)
    {
        if (level == 1) return "Level 1";
        if (LevelGains.BringsSkillPoint(fighter, level)) return $"Level {level}: a skill point";
        var core = $"Level {level}: a core, which raises stats for good";
        return level == LevelGift.Level ? $"{core}, and a stone to wear" : core;
    }
}
