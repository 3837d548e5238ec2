using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>One of the four parts that a fighter can be put together from. Each brings a move and a few stats of its element.</summary>
/// <param name="Number">From 1 (head) to 4 (legs).</param>
/// <param name="Id">0 if the fighter has no such part.</param>
/// <param name="Name">The part's own name, or "Part (1)" if it has none.</param>
/// <param name="Element">The element, whose stats are added to the fighter's.</param>
/// <param name="Move">The skill or card that comes with the part.</param>
sealed record BodyPart(int Number, int Id, string Name, string Element, SkillCore.Skill? Move)
{
    public static BodyPart[] Of(Fighter fighter, GameContent content) =>
    [
        Read(1, fighter.body_part_top_id, fighter.body_part_top, fighter.body_part_top_element, fighter.cards.ElementAtOrDefault(0)?.script_id, content),
        Read(2, fighter.body_part_top_face_id, fighter.body_part_top_face, fighter.body_part_face_element, fighter.skills?.ElementAtOrDefault(1)?.skill_code, content),
        Read(3, fighter.body_part_body_id, fighter.body_part_body, fighter.body_part_body_element, fighter.cards.ElementAtOrDefault(1)?.script_id, content),
        Read(4, fighter.body_part_pant_id, fighter.body_part_pant, fighter.body_part_pant_element, fighter.skills?.ElementAtOrDefault(2)?.skill_code, content),
    ];

    /// <summary>Explains why parts can't be changed.</summary>
    public const string Origin = "It came with the recruit and can't be removed.";

    /// <summary>Masks and trousers only come with recruits that have a generation.</summary>
    bool IsOfGeneration => Number is 2 or 4;

    /// <summary>The recruits that have such a part.</summary>
    public string Wearers => IsOfGeneration ? "Rarer recruits" : "Recruits";

    string Kind => Number switch { 1 => "Cap", 2 => "Mask", 3 => "Shirt", _ => "Trousers" };

    public string About => $"{Kind} that brings its own {(IsOfGeneration ? "skill" : "card")}. "
        + $"{(IsOfGeneration ? "Superior and rarer recruits" : "Recruits")} come wearing it. It can't be put on later.";

    public string Icon => $"part/{Number}";

    /// <summary>The stats of its element, such as "+3 ATTACK +1 HP".</summary>
    public string Stats => MasterElementData.Find(Element)?.Points is { Count: > 0 } points
        ? $"<sprite={Element}> <color=white>{string.Join(" ", points.Select(static point => $"+{point.Value} {point.Key}"))}" : "";

    static BodyPart Read(int number, int? id, string? name, string? element, string? move, GameContent content) => new(
        number, id ?? 0, TextMarkup.Plain(name is { Length: > 0 } ? name : $"Part ({number})"),
        element is { Length: > 0 } ? element.ToUpperInvariant() : "EMPTY", move is null ? null : content.GetSkill(move));
}
