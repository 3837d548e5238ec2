using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>The state of a core in the core tree. One is passed by when the player took another core of the same level.</summary>
enum CoreState { Taken, Open, PassedBy, Locked }

/// <summary>One core of the core tree, with what it gives written below.</summary>
sealed class CoreSlot : Panel
{
    public const int Wide = 186, Size = 104, High = Size + 38;

    /// <summary>What levels add to these stats has no effect in battle.</summary>
    static readonly Fighter.ExtraStatsType[] WithoutUse = [Fighter.ExtraStatsType.EXTRA_CRIDAMAGE, Fighter.ExtraStatsType.EXTRA_ACCURACY];

    readonly Panel _disc;

    /// <param name="level">The level that brings the core.</param>
    /// <param name="isChosen">Whether it is selected for the next level.</param>
    /// <param name="isIdle">Whether it would bring the fighter nothing now.</param>
    public CoreSlot(Ui ui, int level, MasterCoreTree.CoreBenefit benefit, CoreState state, bool isChosen, Action press, bool isIdle = false)
    {
        (Level, Benefit, Width, Height) = (level, benefit, Wide, High);
        var (first, amount) = benefit.benefitStat[0];
        var icon = ui.IconImage(FighterStat.IconOf(benefit), 68).Centered().Middle();
        icon.Opacity = state is not (CoreState.Taken or CoreState.Open) || isIdle && !isChosen ? .3f : 1;
        _disc = new Panel
        {
            Background = ui.Frames.Disc(state switch { CoreState.Taken => Palette.Orange, CoreState.Open => Palette.Indigo, _ => Palette.Night }),
            TransformOrigin = new(.5f, .5f),
        }.Sized(Size, Size).With(icon);
        if (state == CoreState.Locked) _disc.Widgets.Add(ui.IconImage("ui/lock", 40).FromRight().FromBottom());
        if (state == CoreState.Taken) _disc.Widgets.Add(ui.IconImage("ui/check", 38).FromRight().FromBottom());
        if (isChosen) _disc.Widgets.Add(new Panel { Background = ui.Frames.RoundRing }.Sized(Size, Size));
        var spot = ui.Spot(_disc, press).Centered();
        spot.Id = $"Core {level} {benefit.id}";

        // A core that raises several stats shows an icon for each.
        var line = new HorizontalStackPanel { Spacing = 4 }.Centered().FromBottom();
        if (benefit.benefitStat.Length > 1)
            foreach (var (stat, _) in benefit.benefitStat) line.Widgets.Add(ui.IconImage(FighterStat.IconOf(stat), 30).Middle());
        var name = benefit.benefitStat.Length > 1 ? "" : first == Fighter.ExtraStatsType.NONE ? "Skill point " : FighterStat.All.First(stat => stat.Type == first).ShortName + " ";
        line.Widgets.Add(ui.Text(name + FighterStat.Amount(first, amount),
            TextStyles.SmallButton with { Color = state is CoreState.Taken or CoreState.Open && !isIdle ? Palette.Paper : Palette.Muted }).Middle());
        this.With(spot, line);
    }

    /// <summary>False if the core only raises stats without an effect in battle.</summary>
    public static bool HasUse(MasterCoreTree.CoreBenefit core) => !WithoutUse.Contains(core.benefitStat[0].Stat);

    /// <summary>The fighters for whom the core is good. Empty for a skill point.</summary>
    public static string TellWhom(MasterCoreTree.CoreBenefit core) => core.benefitStat.Length == FighterStat.Main ? "Good for everyone." : core.benefitStat[0].Stat switch
    {
        Fighter.ExtraStatsType.EXTRA_ATTACK or Fighter.ExtraStatsType.EXTRA_CRIRATE => "Good for your main attackers.",
        Fighter.ExtraStatsType.EXTRA_HP or Fighter.ExtraStatsType.EXTRA_DODGE => "Good for fighters in front.",
        Fighter.ExtraStatsType.EXTRA_SPEED => "Good for acting before the enemies.",
        Fighter.ExtraStatsType.EXTRA_RESMOVE or Fighter.ExtraStatsType.EXTRA_RESSTUN => "Good against enemies who push and stun.",
        Fighter.ExtraStatsType.EXTRA_RESDEBUFF => "Good against enemies who weaken you.",
        Fighter.ExtraStatsType.EXTRA_DEFENSE => "Good against enemies who strike back.",
        Fighter.ExtraStatsType.NONE => "",
        _ => "Won't win you a fight. Better pick another one.",
    };

    /// <summary>What the fighter does better with this core.</summary>
    public static string Promise(MasterCoreTree.CoreBenefit core) => core.benefitStat.Length == FighterStat.Main ? "A BIT OF ALL" : core.benefitStat[0].Stat switch
    {
        Fighter.ExtraStatsType.EXTRA_ATTACK => "<color=gold>HITS HARDER",
        Fighter.ExtraStatsType.EXTRA_HP => "<color=good>LASTS LONGER",
        Fighter.ExtraStatsType.EXTRA_SPEED => "<color=yellow>ACTS SOONER",
        Fighter.ExtraStatsType.EXTRA_DODGE => "<color=good>DODGES MORE",
        Fighter.ExtraStatsType.EXTRA_CRIRATE => "<color=gold>MORE CRITICALS",
        Fighter.ExtraStatsType.EXTRA_RESMOVE or Fighter.ExtraStatsType.EXTRA_RESSTUN => "<color=good>STANDS FIRM",
        Fighter.ExtraStatsType.EXTRA_RESDEBUFF => "<color=good>HARD TO WEAKEN",
        Fighter.ExtraStatsType.EXTRA_DEFENSE => "<color=good>BETTER DEFENSE",
        Fighter.ExtraStatsType.NONE => "A STRONGER SKILL",
        Fighter.ExtraStatsType.EXTRA_CRIDAMAGE => "<color=quiet>HARDER CRITICALS",
        _ => "<color=quiet>BETTER AIM",
    };

    public int Level { get; }
    public MasterCoreTree.CoreBenefit Benefit { get; }

    /// <summary>Enlarges the core for a moment when it has just been taken.</summary>
    public void Flash(Rules.Time.Clock clock) => clock.Animate(_disc, .7f, t => _disc.Scale = new(1 + .7f * (1 - t)), Ease.Out);
}
