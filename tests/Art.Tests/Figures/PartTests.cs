/*
 * Checks that CreateCharacter builds a figure from parts that belong to the class, and gives null
 * when a part is missing, foreign or unknown. The ids come from PartsOf, in the order of the
 * PartType members, which must be the order of the arguments.
 */
using static Dorvane.Art.Figures.CharacterCore;

namespace Dorvane.Art.Tests.Figures;

public class PartTests
{
    [Fact]
    public void Every_part_of_a_class_can_be_worn()
    {
        for (var type = 1; type < Monster; type++)
        {
            string[][] parts = [.. Enum.GetValues<PartType>().Select(kind => PartsOf(type, kind).Select(part => part.ID).ToArray())];
            Assert.All(parts[..^1], kind => Assert.True(kind.Length > 1));
            for (var i = 0; i < parts.Max(kind => kind.Length); i++)
            {
                // Shorter lists start again, so every part gets its turn: with 3 tops and 5 faces,
                // i = 4 takes top 1 and face 4.
                var ids = parts[..^1].Select(kind => kind[i % kind.Length]).ToArray();
                Assert.NotNull(CreateCharacter(type, ids[0], ids[1], ids[2], ids[3], ids[4], ""));
            }
        }
    }

    [Fact]
    public void A_figure_with_a_missing_part_is_not_built()
    {
        Assert.NotNull(CreateCharacter(1, "ARD_Top_A001", "ARD_Face_A001", "ARD_Skin_001", "ARD_COA_A001", "ARD_COB_A001", ""));
        Assert.Null(CreateCharacter(2, "ARD_Top_A001", "ARD_Face_A001", "ARD_Skin_001", "ARD_COA_A001", "ARD_COB_A001", ""));
        Assert.Null(CreateCharacter(1, "ARD_Top_A001", "", "ARD_Skin_001", "ARD_COA_A001", "ARD_COB_A001", ""));
        Assert.NotNull(CreateCharacter(Monster, "", "", "", "", "", "ENE002"));
        Assert.Null(CreateCharacter(Monster, "", "", "", "", "", "nobody"));
    }
}
