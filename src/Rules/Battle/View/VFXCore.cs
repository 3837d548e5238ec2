using System.Globalization;
using System.Numerics;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle.View;

/// <summary>The effects that skills name, and how a hit lands on whom.</summary>
public static class VFXCore
{
    /// <summary>Seen on the user itself, on whoever it reaches, or with a trait.</summary>
    public enum VFXType { Skill, Hit, Trait }

    public enum VFXLayer { Front, Back }

    /// <param name="ID">As skills name it.</param>
    /// <param name="pathPrefab">The film that is played.</param>
    /// <param name="layer">Before or behind the fighters.</param>
    /// <param name="colour">What the film is tinted with, as 0xRRGGBB.</param>
    public sealed record VFXEffect(string ID, string pathPrefab, VFXLayer layer, uint colour);

    /// <param name="characterType">A class of fighters, or a monster.</param>
    /// <param name="characterID">Which monster; with its name where several share an id.</param>
    /// <param name="hitPosition">Forward and up from the middle of the body.</param>
    /// <param name="soundID">What is heard.</param>
    public sealed record HitVFXCharacterData(Fighter.Class characterType, string characterID, Vector2 hitPosition, string soundID);

    public static IReadOnlyList<VFXEffect> vfxEffectList { get; } = [.. GameData.Rows("effects.tsv").Select(row => new VFXEffect(
        row["id"], row["film"], row.Enum<VFXLayer>("layer"), row["colour"].Length > 0 ? uint.Parse(row["colour"], NumberStyles.HexNumber) : 0xFFFFFF))];

    public static IReadOnlyList<HitVFXCharacterData> hitVFXCharacterDataList { get; } = [.. GameData.Rows("hits.tsv").Select(row => new HitVFXCharacterData(
        row.Enum<Fighter.Class>("class"), row["enemy"], new(row.Float("forward"), row.Float("up")), row["sound"]))];

    public static VFXEffect? GetVFXEffect(string SetID) => vfxEffectList.FirstOrDefault(effect => effect.ID == SetID);

    public static Vector2 GetHitVFXPosition(Fighter.Class SetCharacterType, string SetCharacterID) => FindHit(SetCharacterType, SetCharacterID)?.hitPosition ?? default;

    /// <summary>Empty for an enemy that sounds like anybody.</summary>
    public static string GetHitVFXSound(Fighter.Class SetCharacterType, string SetCharacterID) => FindHit(SetCharacterType, SetCharacterID)?.soundID ?? "";

    static HitVFXCharacterData? FindHit(Fighter.Class type, string id) => hitVFXCharacterDataList.FirstOrDefault(row =>
        row.characterType == Fighter.Class.Monster ? row.characterID == id || id.StartsWith(row.characterID + " ", StringComparison.Ordinal) : row.characterType == type);
}
