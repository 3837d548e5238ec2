using System.Numerics;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

// How a skill is shown. This is fixed data; the screen keeps track of time itself.
public static partial class SkillCore
{
    /// <summary>Effects that start together, in seconds from the moment the user sets out.</summary>
    public sealed class Effect
    {
        public float timeStart;
        public List<VFXEffectData> vfxDataList = [];
    }

    /// <summary>A visual effect with the settings of one skill.</summary>
    public sealed class VFXEffectData
    {
        public string vfxEffectID = "";
        /// <summary>Offset from the effect's own position, forward and up.</summary>
        public Vector2 position;
        /// <summary>The maximum duration in seconds.</summary>
        public float duration = 1;
        public float scale = 1;
        public VFXCore.VFXType vfxType;
        public VFXCore.VFXLayer layer;
    }

    /// <summary>A pose that the user takes, in seconds from the moment it sets out.</summary>
    public sealed class Action
    {
        public float timeStart;
        public Pose animationType;
    }

    /// <summary>Reads cells like "kick:0.41 kick:0.82". Effects of skills for the user itself, and names after '@', are shown on the user.</summary>
    static List<Effect> ReadEffects(Row row)
    {
        var isOwn = row["side"] == nameof(SideName.Self);
        return [.. row.Pairs("effects").GroupBy(pair => pair.Value, pair => pair.Name).Select(moment => new Effect
        {
            timeStart = moment.Key,
            vfxDataList = [.. moment.Select(name => ReadEffect(name.TrimStart('@'), isOwn || name[0] == '@'))],
        })];
    }

    static VFXEffectData ReadEffect(string id, bool isOwn) =>
        new() { vfxEffectID = id, vfxType = isOwn ? VFXCore.VFXType.Skill : VFXCore.VFXType.Hit, layer = VFXCore.GetVFXEffect(id)?.layer ?? default };

    static List<Action> ReadActions(Row row) => [.. row.Pairs("actions").Select(pair => new Action { timeStart = pair.Value, animationType = Enum.Parse<Pose>(pair.Name) })];
}
