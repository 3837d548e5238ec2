using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>Finds things that are used in battle.</summary>
static class Supplies
{
    /// <summary>What a fighter who takes nothing into battle could take: what heals most, or else something that works from its place in the team. Null if there is nothing left, or no need.</summary>
    /// <param name="taken">What others are about to take.</param>
    public static Item? Find(GameHost game, Fighter fighter, IReadOnlyCollection<Item>? taken = null)
    {
        if (Carries(fighter)) return null;
        var place = ReadyFighter.TeamMates(game, fighter).OfType<Fighter>().ToList().FindIndex(member => member.fighter_id == fighter.fighter_id);
        var things = from item in game.Session.items ?? []
                     where item.IsCombatItem && item.amount > CountTakers(item)
                     let skill = game.Content.GetSkill(MasterItemData.Find(item.item_id)!.skill)
                     where skill is not null && (place < 0 || skill.IsPositionCanUseSkill(place)) && !IsResistedAhead(game, skill)
                     orderby skill.ComingIcons.Where(static icon => icon.Type == Buff.BuffType.Heal).Sum(static icon => icon.Turns) descending
                     select item;
        return things.FirstOrDefault();

        // The team shares a pile, and there should be one for each of them.
        int CountTakers(Item item) => game.Backend.Teams.GetMembers().Count(member => Carries(member, item)) + (taken?.Count(one => one == item) ?? 0);
    }

    /// <param name="item">By default, anything.</param>
    public static bool Carries(Fighter fighter, Item? item = null) =>
        fighter.equipments?.Exists(worn => worn.slot_id == Fighter.CombatItemSlot && (item is null || worn.item_id == item.item_id)) == true;

    /// <summary>The item only brings debuffs, and the leader in the fight ahead mostly resists them.</summary>
    static bool IsResistedAhead(GameHost game, SkillCore.Skill skill) =>
        skill is { DealsDamage: false, useOnSide: SkillCore.SideName.Enemy, BringsDebuff: true }
        && Challenge.Ahead(game)?.GetStage(game) is { } stage && Cast.MasterOf(stage).resDebuf > 100 - Advice.FairChance;
}
