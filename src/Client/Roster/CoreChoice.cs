using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>A core that the next level can bring, and what it would change in battle.</summary>
sealed record CoreChoice(MasterCoreTree.CoreBenefit Core, FighterForecast Forecast)
{
    const int MostGains = 4;

    /// <summary>Whether it makes the fighter better now. Others may only count in another team, or not at all.</summary>
    public bool Helps => CoreSlot.HasUse(Core) && Forecast.Raised.Count > 0;

    /// <summary>What a fighter can choose for a level. The one that the game proposes comes first, and those that don't help come last.</summary>
    public static List<CoreChoice> Of(GameHost game, Fighter fighter, int level)
    {
        var proposed = CoreTreePanel.Propose(game, fighter);
        return
        [
            .. (MasterCoreTree.GetCoreLevelsBenefits(fighter.element)?.FirstOrDefault(row => row.level == level)?.benefit ?? [])
                .Select(core => new CoreChoice(core, new(game, fighter, next => next.UpdateUpgradeCoreSlot(level, core.id))))
                .OrderBy(choice => choice.Core.id != proposed).ThenByDescending(static choice => choice.Helps).ThenBy(static choice => choice.Forecast.IsWorse),
        ];
    }

    /// <summary>The gains in figures, the greatest first, or why there are none.</summary>
    public string Describe(Fighter fighter) =>
        Forecast.IsWorse ? $"<color=bad>Makes {TextMarkup.PlainLine(fighter.name)} weaker in this team:</color> {string.Join("   ", Forecast.Stats)}"
        : !Helps ? "<color=quiet>Changes nothing in a fight yet"
        : string.Join("   ", Forecast.Raised.Take(MostGains).Select(static gain => $"<color=quiet>{gain.Name}</color> {gain.Before} › <color=good>{gain.After}</color>"));
}
