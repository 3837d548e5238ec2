using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>One of the four parts that a fighter can be put together from. Each brings a move and a few stats of its element.</summary>
/// <param name="Number">1 is worn on the head, 4 on the legs.</param>
/// <param name="Id">0 where nothing is worn.</param>
/// <param name="Name">Its own, or "Part (1)".</param>
/// <param name="Element">It has a colour, and its points count for the fighter.</param>
/// <param name="Move">The skill or the card that comes with it.</param>
sealed record BodyPart(int Number, int Id, string Name, string Element, SkillCore.Skill? Move)
{
    public static BodyPart[] Of(Fighter fighter, GameContent content) =>
    [
        Read(1, fighter.body_part_top_id, fighter.body_part_top, fighter.body_part_top_element, fighter.cards.ElementAtOrDefault(0)?.script_id, content),
        Read(2, fighter.body_part_top_face_id, fighter.body_part_top_face, fighter.body_part_face_element, fighter.skills?.ElementAtOrDefault(1)?.skill_code, content),
        Read(3, fighter.body_part_body_id, fighter.body_part_body, fighter.body_part_body_element, fighter.cards.ElementAtOrDefault(1)?.script_id, content),
        Read(4, fighter.body_part_pant_id, fighter.body_part_pant, fighter.body_part_pant_element, fighter.skills?.ElementAtOrDefault(2)?.skill_code, content),
    ];

    /// <summary>Why nothing can be put on or taken off there.</summary>
    public const string Origin = "It came with the recruit, and stays.";

    /// <summary>Masks and trousers belong to recruits of a generation.</summary>
    bool IsOfGeneration => Number is 2 or 4;

    /// <summary>Who comes with such a part.</summary>
    public string Wearers => IsOfGeneration ? "Rarer recruits" : "Recruits";

    /// <summary>What it is good for, and where it comes from.</summary>
    public string About => $"{(Number switch { 1 => "A cap", 2 => "A mask", 3 => "A shirt", _ => "Trousers" })} with a {(IsOfGeneration ? "skill" : "card")} of its own. "
        + $"{(IsOfGeneration ? "Superior and rarer recruits" : "Recruits")} come with it. It can't be put on later.";

    public string Icon => $"part/{Number}";

    /// <summary>"+3 ATTACK +1 HP", after the element that gives it.</summary>
    public string Stats => MasterElementData.Find(Element)?.Points is { Count: > 0 } points
        ? $"<sprite={Element}> <color=white>{string.Join(" ", points.Select(static point => $"+{point.Value} {point.Key}"))}" : "";

    static BodyPart Read(int number, int? id, string? name, string? element, string? move, GameContent content) => new(
        number, id ?? 0, TextMarkup.Plain(name is { Length: > 0 } ? name : $"Part ({number})"),
        element is { Length: > 0 } ? element.ToUpperInvariant() : "EMPTY", move is null ? null : content.GetSkill(move));
}
