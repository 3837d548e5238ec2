using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>A core that the next level can bring, and what it would change in battle.</summary>
sealed record CoreChoice(MasterCoreTree.CoreBenefit Core, FighterForecast Forecast)
{
    /// <summary>How many gains are shown, both before the level and after it.</summary>
    public const int MostGains = 3;

    /// <summary>Whether the gym proposes this core.</summary>
    public bool IsProposed { get; private init; }

    bool Helps => CoreSlot.HasUse(Core) && Forecast.Raised.Count > 0;

    /// <summary>The cores that make a fighter better at once, the proposed one first. Only the core tree shows all.</summary>
    public static List<CoreChoice> Of(GameHost game, Fighter fighter, int level)
    {
        var (proposed, dressed) = (LevelGains.ProposeCore(game, fighter), fighter.Copy());
        // The stone that comes with the level has its own line, and the core adds to that.
        dressed.TakeGift(level, game.Content);
        var cores = MasterCoreTree.GetCoreLevelsBenefits(fighter.element)?.FirstOrDefault(row => row.level == level)?.benefit ?? [];
        var choices = cores.Select(core => new CoreChoice(core, new(game, dressed, next => next.UpdateUpgradeCoreSlot(level, core.id))) { IsProposed = core.id == proposed });
        return [.. choices.Where(static choice => choice.IsProposed || choice.Helps).OrderByDescending(static choice => choice.IsProposed)];
    }

    /// <summary>What the core adds: "HP +3  Attack +3". With a team bonus, a percentage can grow by less than the core says, so percentages are shown as they are in battle: "Defense 5% › 7%".</summary>
    public string Amounts => string.Join("   ", ByHealth.Select(gain =>
    {
        var share = Forecast.Raised.FirstOrDefault(raised => raised.IsShare && raised.Icon == FighterStat.IconOf(gain.Stat));
        var change = share is null ? $"<color=good>{FighterStat.Amount(gain.Stat, gain.Amount)}</color>" : $"{share.Before} › <color=good>{share.After}</color>";
        return $"{FighterStat.NameOf(gain.Stat)} {change}";
    }));

    /// <summary>The same in a short form. Stats that belong together grow by the same amount.</summary>
    public string BriefAmounts => Core.benefitStat switch
    {
        { Length: FighterStat.Main } => Together(string.Join(", ", ByHealth.Select(static gain => FighterStat.NameOf(gain.Stat)))),
        [{ Stat: Fighter.ExtraStatsType.EXTRA_RESMOVE }, { Stat: Fighter.ExtraStatsType.EXTRA_RESSTUN }] => Together("Resistance"),
        _ => Amounts,
    };

    IEnumerable<(Fighter.ExtraStatsType Stat, float Amount)> ByHealth => Core.benefitStat.OrderBy(static gain => gain.Stat == Fighter.ExtraStatsType.EXTRA_HP ? 0 : 1);

    string Together(string name) => $"{name} <color=good>{FighterStat.Amount(Core.benefitStat[0].Stat, Core.benefitStat[0].Amount)}</color>";

    /// <summary>Marks the proposed core where there are others.</summary>
    public static Panel TipSign(Ui ui, Fighter fighter) => new Panel
    {
        Background = ui.Frames.Bar(Palette.Gold), Height = 30, Padding = new(8, 0), Tooltip = $"The gym's tip for {TextMarkup.Plain(fighter.name)}",
    }.With(ui.Text("TIP", TextStyles.SmallButton with { Size = 24, Color = Palette.Ink, Outline = 0 }).Middle());
}
