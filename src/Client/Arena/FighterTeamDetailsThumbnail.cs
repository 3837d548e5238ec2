/*
 * Builds a fixed-size strip that shows a fighter's level, with nothing after "LV." when the level
 * is zero or negative.
 */
namespace Dorvane.Client.Arena;

/// <summary>The level of a fighter in a room.</summary>
sealed class FighterTeamDetailsThumbnail : Panel
{
    public const int Wide = 104;

    public FighterTeamDetailsThumbnail(Ui ui, int level)
    {
        (Width, Height, Background) = (Wide, 44, ui.Frames.Strip);
        this.With(ui.Text($"<color=#C0C0C0><size=24>LV.<color=#EEEEEE><size=30>{(level > 0 ? level : "")}", TextStyles.Number).Centered().Middle());
    }
}
