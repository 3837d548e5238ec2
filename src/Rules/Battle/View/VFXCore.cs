using System.Globalization;
using System.Numerics;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle.View;

/// <summary>The visual effects of skills, and how a hit looks and sounds on each fighter.</summary>
public static class VFXCore
{
    /// <summary>Shown on the user, on a target, or with a trait.</summary>
    public enum VFXType { Skill, Hit, Trait }

    public enum VFXLayer { Front, Back }

    /// <param name="ID">The name that skills use.</param>
    /// <param name="pathPrefab">The film that is played.</param>
    /// <param name="layer">Before or behind the fighters.</param>
    /// <param name="colour">What the film is tinted with, as 0xRRGGBB.</param>
    public sealed record VFXEffect(string ID, string pathPrefab, VFXLayer layer, uint colour);

    /// <param name="characterType">A class of fighters, or a monster.</param>
    /// <param name="characterID">Which monster, followed by its name where several share an id.</param>
    /// <param name="hitPosition">Offset from the middle of the body, forward and up.</param>
    public sealed record HitVFXCharacterData(Fighter.Class characterType, string characterID, Vector2 hitPosition, string soundID);

    public static IReadOnlyList<VFXEffect> vfxEffectList { get; } = [.. GameData.Rows("effects.tsv").Select(row => new VFXEffect(
        row["id"], row["film"], row.Enum<VFXLayer>("layer"), row["colour"].Length > 0 ? uint.Parse(row["colour"], NumberStyles.HexNumber) : 0xFFFFFF))];

    public static IReadOnlyList<HitVFXCharacterData> hitVFXCharacterDataList { get; } = [.. GameData.Rows("hits.tsv").Select(row => new HitVFXCharacterData(
        row.Enum<Fighter.Class>("class"), row["enemy"], new(row.Float("forward"), row.Float("up")), row["sound"]))];

    public static VFXEffect? GetVFXEffect(string SetID) => vfxEffectList.FirstOrDefault(effect => effect.ID == SetID);

    public static Vector2 GetHitVFXPosition(Fighter.Class SetCharacterType, string SetCharacterID) => FindHit(SetCharacterType, SetCharacterID)?.hitPosition ?? default;

    /// <summary>Empty for an enemy with the common sound.</summary>
    public static string GetHitVFXSound(Fighter.Class SetCharacterType, string SetCharacterID) => FindHit(SetCharacterType, SetCharacterID)?.soundID ?? "";

    static HitVFXCharacterData? FindHit(Fighter.Class type, string id) => hitVFXCharacterDataList.FirstOrDefault(row =>
        row.characterType == Fighter.Class.Monster ? row.characterID == id || id.StartsWith(row.characterID + " ", StringComparison.Ordinal) : row.characterType == type);
}
