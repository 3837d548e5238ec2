using Dorvane.Art.Figures.Looks;

namespace Dorvane.Art.Figures;

/// <summary>The looks of all fighters and enemies.</summary>
public static class FigureLooks
{
    /// <summary>A fighter of a class, from 1 to 8. The seed, such as its token number, determines its individual look.</summary>
    public static FigureLook ForFighter(int classId, int seed) => Fighters.Make(Math.Clamp(classId, 1, 8), seed);

    /// <summary>The enemies with a look of their own.</summary>
    public static IEnumerable<string> MonsterIds => Enemies.Ids;

    /// <summary>An enemy by its id, followed by its name where several share an id. An unknown one looks like the closest relative that its id names.</summary>
    public static FigureLook ForMonster(string monsterId) => Enemies.Find(monsterId);
}
