/*
 * Turns a skill into one line of JSON and back, for SkillFile. Write fills a SkillLine with
 * derived values and lists, copies the fields that Common pairs by reflection, and serializes it.
 * Read deserializes a line; ToSkill then creates the skill by its ID, copies the Common fields the
 * other way and rebuilds the lists. Bad content has to end in a JsonException, because
 * SkillFile.Load catches only that type to report which line is damaged.
 */
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>
/// A skill as a line of the skill file, with its keys in this order. The steps of a skill are code, which is found by its id. Values that follow from others are
/// written only for human readers.
/// </summary>
sealed class SkillLine
{
    /// <summary>
    /// The JSON isn't indented, so a skill stays on one line, as SkillFile.Load needs. An explicit
    /// null for a text or a list is refused, while a missing key leaves the field's initial value.
    /// Elements of a list escape this null check, which is why ToSkill passes them through Whole.
    /// </summary>
    static readonly JsonSerializerOptions Json = new() { IncludeFields = true, RespectNullableAnnotations = true, Converters = { new Number() } };

    public string ID = "";
    public Fighter.Class characterType;
    public string name = "";
    /// <summary>
    /// Write fills neither this nor skillProcess, so both appear with an instanceID of 0.
    /// </summary>
    public Reference icon = new();
    public string iconPath = "";
    public string positionCanUseSkill = "", positionSkillTarget = "";
    public Reference skillProcess = new();
    public SkillCore.SideName useOnSide = SkillCore.SideName.Enemy;
    public int minDamage, maxDamage, criticalChance, accuracy;
    public int level = 1;
    public int baseMinDamage, baseMaxDamage, baseCriticalChance, baseAccuracy;
    public int extraMinDamage, extraMaxDamage, extraCriticalChance, extraAccuracy;
    public float extraDamage;
    /// <summary>
    /// The spelling is part of the file format, since field names become the keys. Under another
    /// name, these values in saved lines would be skipped without an error.
    /// </summary>
    public int magnitue1, magnitue2, magnitue3, magnitue4;
    public int spUse;
    public SkillCore.SkillAttackType skillAttackType;
    public string soundID = "", description = "", element = "", additionalDescription = "";
    public List<Moment> effectList = [];
    public List<Pose> actionList = [];
    public BgVfxType bgVfxType;
    public List<IconBuff> iconBuffList = [], iconBuffListLv2 = [];
    public string selfSkillText = "", targetSkillText = "";
    public SkillCore.SkillType skillType;
    public int cardId, useable_Count;
    public List<Buff.BuffType> ignoreBuffList = [];

    /// <summary>An object of the running game, which can't be saved.</summary>
    public readonly record struct Reference(int instanceID);

    public sealed record Moment(float timeStart, List<Shown> vfxDataList);

    public sealed record Shown(string vfxEffectID, Place position, float duration, float scale, VFXCore.VFXType vfxType, VFXCore.VFXLayer layer);

    /// <summary>
    /// Write sets z to 0, and ToSkill takes only x and y.
    /// </summary>
    public readonly record struct Place(float x, float y, float z);

    public sealed record Pose(float timeStart, Rules.Battle.View.Pose animationType);

    public sealed record IconBuff(Buff.BuffType buffType, Buff.BuffTargetType target, int counterTurn, int min, int max);

    /// <summary>The fields that a skill has under the same name. They are copied as they are, all others below.</summary>
    static readonly (FieldInfo OfLine, FieldInfo OfSkill)[] Common =
        [.. from line in typeof(SkillLine).GetFields() join skill in typeof(SkillCore.Skill).GetFields() on (line.Name, line.FieldType) equals (skill.Name, skill.FieldType) select (line, skill)];

    public static string Write(SkillCore.Skill skill)
    {
        // The base values are what remains without the extra ones: a minDamage of 120 with an
        // extraMinDamage of 20 gives a baseMinDamage of 100.
        var line = new SkillLine
        {
            baseMinDamage = skill.minDamage - skill.extraMinDamage,
            baseMaxDamage = skill.maxDamage - skill.extraMaxDamage,
            baseCriticalChance = skill.criticalChance - skill.extraCriticalChance,
            baseAccuracy = skill.accuracy - skill.extraAccuracy,
            spUse = skill.spUse,
            effectList = [.. skill.effectList.Select(moment => new Moment(moment.timeStart, [.. moment.vfxDataList.Select(shown => new Shown(
                shown.vfxEffectID, new(shown.position.X, shown.position.Y, 0), shown.duration, shown.scale, shown.vfxType, shown.layer))]))],
            actionList = [.. skill.actionList.Select(action => new Pose(action.timeStart, action.animationType))],
            iconBuffList = IconsOf(skill, 1),
            // A file can leave it empty. The untrained form's effects then count for both.
            iconBuffListLv2 = skill.iconBuffListLv2 is { Count: 0 } ? [] : IconsOf(skill, 2),
            ignoreBuffList = [.. skill.ignoreBuffList],
        };
        // A field whose name or type is changed on one side only drops out of Common, and is then
        // copied neither here nor in ToSkill, without an error.
        foreach (var (ofLine, ofSkill) in Common) ofLine.SetValue(line, ofSkill.GetValue(skill));
        return JsonSerializer.Serialize(line, Json);
    }

    /// <exception cref="JsonException">The line isn't a complete skill.</exception>
    public static SkillCore.Skill Read(string line) =>
        (JsonSerializer.Deserialize<SkillLine>(line, Json) ?? throw new JsonException("There is no skill in it.")).ToSkill();

    public SkillCore.Skill ToSkill()
    {
        // The skill must come from its ID first, because the line holds no steps. The values of
        // the line are then laid over it.
        var skill = SkillCore.Create(ID);
        foreach (var (ofLine, ofSkill) in Common)
        {
            // Enums are stored as numbers, and the deserializer accepts any number for them. One
            // without a member, such as 99 in an enum of five, is therefore refused here.
            var value = ofLine.GetValue(this)!;
            ofSkill.SetValue(skill, value is Enum && !Enum.IsDefined(value.GetType(), value) ? throw new JsonException($"{value} is no {ofLine.Name}.") : value);
        }
        (skill.iconBuffList, skill.iconBuffListLv2) = (ReadIcons(iconBuffList), ReadIcons(iconBuffListLv2));
        skill.ignoreBuffList = [.. ignoreBuffList.Select(Known)];
        // Initializers run from top to bottom, so Whole has to wrap the first use of each moment,
        // shown and action. The later uses in the same initializer rely on that check.
        skill.effectList = [.. effectList.Select(moment => new SkillCore.Effect
        {
            timeStart = Whole(moment).timeStart,
            vfxDataList = [.. Whole(moment.vfxDataList).Select(shown => new SkillCore.VFXEffectData
            {
                vfxEffectID = Whole(Whole(shown).vfxEffectID),
                position = new(shown.position.x, shown.position.y),
                duration = shown.duration,
                scale = shown.scale,
                vfxType = Known(shown.vfxType),
                layer = Known(shown.layer),
            })],
        })];
        skill.actionList = [.. actionList.Select(action => new SkillCore.Action { timeStart = Whole(action).timeStart, animationType = Known(action.animationType) })];
        return skill;
    }

    static List<IconBuff> IconsOf(SkillCore.Skill skill, int level)
    {
        // The icons are read from a copy set to the wanted level, so that the skill being saved
        // keeps its own.
        var form = skill.Clone();
        form.level = level;
        return [.. form.Icons.Select(icon => new IconBuff(icon.Type, icon.Target, icon.Turns, icon.Range.Min, icon.Range.Max))];
    }

    static List<SkillBuff> ReadIcons(List<IconBuff> icons) =>
        [.. icons.Select(static icon => new SkillBuff(Known(Whole(icon).buffType), Known(icon.target), icon.counterTurn) { Range = (icon.min, icon.max) })];

    /// <summary>Lists can contain nulls, and can be missing themselves.</summary>
    static T Whole<T>(T? part) where T : class => part ?? throw new JsonException("A part of it is missing.");

    /// <summary>Rejects numbers that are too large for a float: they would be read as infinity, which can't be written again.</summary>
    sealed class Number : JsonConverter<float>
    {
        /// <summary>
        /// A value such as 1e39 comes back from GetSingle as infinity and is refused.
        /// </summary>
        public override float Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.GetSingle() is var number && float.IsFinite(number) ? number : throw new JsonException("A number is too large.");

        public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options) => writer.WriteNumberValue(value);
    }

    static T Known<T>(T value) where T : struct, Enum => Enum.IsDefined(value) ? value : throw new JsonException($"{value} is no {typeof(T).Name}.");
}
