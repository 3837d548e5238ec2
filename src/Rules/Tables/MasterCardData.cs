/*
 * Builds one shared list of cards from cards.tsv when the class is first used, in the order of the
 * rows.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tables;

/// <summary>The sixteen built-in skill cards.</summary>
public static class MasterCardData
{
    /// <summary>
    /// Both position strings are equal for each card; only the other fields come from columns.
    /// </summary>
    public static IReadOnlyList<Card> defaultCards { get; } =
    [
        .. GameData.Rows("cards.tsv").Select(row => new Card
        {
            card_id = row.Int("id"),
            card_name = row["name"],
            card_type = row.Enum<Card.CardType>("type"),
            description = row["description"],
            script_id = row["script"],
            card_use_pos = "oooo",
            card_target_pos = "oooo",
        }),
    ];
}
