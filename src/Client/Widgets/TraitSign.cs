using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Widgets;

/// <summary>The name of a fighter's trait, and what it does.</summary>
static class TraitSign
{
    const int Icon = 48, Gap = 12;

    /// <summary>The same in one line: "Vengeance: Strikes harder once a team-mate has fallen."</summary>
    public static string Tell(Trait.TraitType trait) => $"<color=gold>{TraitData.traitNames[trait].traitName}</color>: {TraitData.traitNames[trait].About}";

    public static HorizontalStackPanel Make(Ui ui, Trait.TraitType trait, int width)
    {
        var (name, _, about) = TraitData.traitNames[trait];
        return new HorizontalStackPanel { Spacing = Gap }.With(ui.IconImage($"trait/{(int)trait}", Icon).Middle(),
            ui.Text($"<color=gold>{name}</color>\n<size=24><color=quiet>{about}", TextStyles.SmallButton, wraps: width - Icon - Gap).Middle());
    }
}
