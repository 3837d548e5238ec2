using System.Text.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

public sealed partial class Fighter
{
    /// <summary>The three skills that every fighter of the class starts with.</summary>
    public List<Skill> generateNormalSkillsByClass() =>
        [.. (FighterClasses.Find(class_id)?.Skills ?? []).Select(code => new Skill { skill_code = code })];

    /// <summary>The first skill comes from the class, the second from the face, the third from the pants.</summary>
    public void generateNormalSkills(GameContent content)
    {
        if (content.SkillOfPart is not { } moves) return;
        var own = generateNormalSkillsByClass();
        var list = own.Take(1).ToList();
        foreach (var (part, index) in ((int?, int)[])[(body_part_top_face_id, 1), (body_part_pant_id, 2)])
        {
            if (moves.GetValueOrDefault(part ?? 0) is { Length: > 0 } code) list.Add(new Skill { skill_code = code });
            else if (index < own.Count) list.Add(own[index]);
        }
        skills = list;
    }

    /// <summary>Adds two cards: those of top and body, filled up with those of the class. Also sets a missing element and sub-class.</summary>
    public void generateCards(GameContent content)
    {
        if (cards.Count > 0) return;
        var hasParts = generation_id != -1000 && token_id is < 1000 or > 1010 && (body_part_top_id != 0 || body_part_body_id != 0);
        if (hasParts)
            foreach (var part in (int?[])[body_part_top_id, body_part_body_id])
                if (content.GetCardOfPart(part ?? 0) is { } card) cards.Add(card);

        if (cards.Count < 2)
        {
            var defaults = content.GetDefaultCards(class_id);
            if (cards.Count == 0) cards = defaults;
            else if (defaults.Find(card => card.card_id != cards[0].card_id) is { } second) cards.Add(second);
        }

        if (FighterClasses.Find(class_id) is not { } row) return;
        element ??= row.Element;
        if (sub_class_id == 0) sub_class_id = row.SubClass;
    }

    public void generateDefaultElement() => element = FighterClasses.Find(class_id)?.Element ?? element;

    /// <summary>Reads the skill set that the player has put together. An unreadable text leaves it unchanged.</summary>
    public void SetSkillMixerData()
    {
        if (custom_skill is null) return;
        try
        {
            customSkills = GameJson.Read<List<CustomSkill>>(custom_skill) ?? [];
        }
        catch (JsonException)
        {
        }
    }

    /// <summary>Resets that skill set to the skills that the fighter has.</summary>
    public void ResetCustomSkill() =>
        customSkills = [.. (skills ?? []).Select((skill, slot) => new CustomSkill { skillSlot = slot, skillCode = skill.skill_code, isFirstTurn = slot == 0 })];

    public int GetSkilllevel(string code) => skills?.Find(skill => skill.skill_code == code)?.skill_level ?? 1;

    /// <summary>Raises the trained skills to level 2. They are counted from 1; a number beyond the list is ignored.</summary>
    public void SetSkillLevel()
    {
        foreach (var position in (int?[])[skill_upgrade_1, skill_upgrade_2])
            if (position is > 0 && position <= skills?.Count) skills[position.Value - 1].skill_level = 2;
    }

    public void UpgradeSkill(int skillIndex)
    {
        skill_point--;
        if (skill_upgrade_1 is null or 0) skill_upgrade_1 = skillIndex;
        else skill_upgrade_2 = skillIndex;
        SetSkillLevel();
    }
}
