using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>One of the four parts that a fighter can be put together from. Each brings a move and a few stats of its element.</summary>
sealed record BodyPart(int Id, string Name, string Element, Func<Fighter, string?> Move)
{
    public static BodyPart[] Of(Fighter fighter) =>
    [
        Read(1, fighter.body_part_top_id, fighter.body_part_top, fighter.body_part_top_element, static own => own.cards.ElementAtOrDefault(0)?.card_name),
        Read(2, fighter.body_part_top_face_id, fighter.body_part_top_face, fighter.body_part_face_element, static own => NameOf(own.skills?.ElementAtOrDefault(1))),
        Read(3, fighter.body_part_body_id, fighter.body_part_body, fighter.body_part_body_element, static own => own.cards.ElementAtOrDefault(1)?.card_name),
        Read(4, fighter.body_part_pant_id, fighter.body_part_pant, fighter.body_part_pant_element, static own => NameOf(own.skills?.ElementAtOrDefault(2))),
    ];

    /// <summary>"+3 ATTACK +1 HP", and the move that comes with it.</summary>
    public string Describe(Fighter fighter)
    {
        var stats = string.Join(" ", (MasterElementData.Find(Element)?.Points ?? new Dictionary<string, int>()).Select(static point => $"+{point.Value} {point.Key}"));
        return Move(fighter) is { Length: > 0 } move ? $"{stats}\n<color=yellow>{move}" : stats;
    }

    static BodyPart Read(int number, int? id, string? name, string? element, Func<Fighter, string?> move) =>
        new(id ?? 0, TextMarkup.Plain(name ?? $"Part ({number})"), element is { Length: > 0 } ? element.ToUpperInvariant() : "EMPTY", move);

    static string? NameOf(Fighter.Skill? skill) => skill is null ? null : SkillCore.GetSkill(skill.skill_code)?.name;
}
