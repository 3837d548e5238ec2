/*
 * Serves the requests that train a fighter, raise its level or a skill, and store its skill set.
 * Each handler loads the fighter and refuses by throwing before its own first payment or write.
 * Training only adds experience; a level needs that experience, a core choice and the price in
 * Costs, which TellCost announces from the same table. RaiseLevel and RaiseSkill change the
 * fighter in memory and rely on Save to store it, while Train and KeepSkillSet update their single
 * column directly.
 */
using System.Text.Json;
using Dorvane.Rules.Tables;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Roster;

/// <summary>What makes a fighter better: experience, levels with a choice for the core, skills, and a skill set of its own.</summary>
static class FighterEndpoints
{
    // The price of each level besides its experience. Levels 2 and 3 take nothing else.
    static readonly Dictionary<int, (int DV, int Ruby)> Costs = new() { [2] = (0, 0), [3] = (0, 0), [4] = (8, 40), [5] = (10, 60), [6] = (30, 160) };

    /// <summary>
    /// The marks must stay true to the handlers. TellCost looks up a fighter and prices without
    /// writing, and KeepSkillSet replaces the whole set, so a repeat stores the same again. Train
    /// has no such mark because a repeat would pay and add experience once more.
    /// </summary>
    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/game/exchange/grit-exp", Train);
        api.MapPost("/fighter/required-upgrade-meterial", TellCost).WithMetadata(new OnlyReads());
        api.MapPost("/fighter/upgrade", RaiseLevel);
        api.MapPost("/fighter/skill-upgrade", RaiseSkill);
        api.MapPost("/fighter/update-custom-skill", KeepSkillSet).WithMetadata(new HarmlessTwice());
    }

    static ExchangeExpResponse Train(ExchangeExpRequest body, GameRequest request)
    {
        var fighter = request.GetFighter(body.fighter_id);
        if (body.grit_amount < 1) throw new Refusal("Training costs at least 1 GRIT.");
        if (fighter.exp >= Fighter.MostExperience) throw new Refusal($"{fighter.name} has nothing left to learn.");
        // A gain that would pass the limit is refused whole, not cut down, so no GRIT is paid for
        // experience that can't be kept.
        if (fighter.exp + body.grit_amount > Fighter.MostExperience)
            throw new Refusal($"{fighter.name} can only gain {Fighter.MostExperience - fighter.exp} more EXP.");
        // Pay throws when the player has too little GRIT, so the experience below is added only
        // after a successful payment. One GRIT buys one EXP.
        request.Pay("GRIT", body.grit_amount);
        // The body itself supplies the parameters, so its property names must match the names in
        // the statement.
        request.Execute("UPDATE fighter SET exp = exp + @grit_amount WHERE fighter_id = @fighter_id", body);
        request.Count(Mission.Train);
        // The level comes from the fighter as read before the update, and still holds because
        // training changes nothing but exp.
        return new()
        {
            recieved_exp = body.grit_amount,
            fighter_id = fighter.fighter_id,
            fighter_lv = fighter.level,
            fighter_base_exp = fighter.base_exp,
            fighter_next_exp = fighter.next_level_exp,
        };
    }

    /// <summary>
    /// Costs is keyed by the level to be reached: a fighter at level 5 pays Costs[6], 30 DV and 160
    /// Ruby. At level 6 there is no entry, which is how the highest level is recognized.
    /// </summary>
    static (int DV, int Ruby) GetCost(Fighter fighter) =>
        Costs.TryGetValue(fighter.level + 1, out var cost) ? cost : throw new Refusal($"{fighter.name} has reached the highest level.");

    static UpgradeRequiredResponse TellCost(FighterRequest body, GameRequest request)
    {
        var fighter = request.GetFighter(body.fighter_id);
        // Refuses at the highest level, which has no next one.
        _ = GetCost(fighter);
        var next = PriceOf(fighter.level);
        // Prices for the levels after the next step. If the highest level is 6, a fighter at level
        // 3 gets the prices for leaving 4 and 5, and one at level 5 gets an empty list.
        next.later_levels = [.. Enumerable.Range(fighter.level + 1, Fighter.HighestLevel - fighter.level - 1).Select(PriceOf)];
        return next;
    }

    /// <summary>What a fighter needs to leave a level.</summary>
    static UpgradeRequiredResponse PriceOf(int level)
    {
        // Leaving level 4 takes Costs[5], 10 DV and 60 Ruby, at 420 experience. A level without an
        // entry throws here, so callers stay below the highest. Zero DV stands for no price at
        // all, here as in RaiseLevel, so a level priced in Ruby alone would be shown and given for
        // nothing.
        var (dv, ruby) = Costs[level + 1];
        return new() { lv = level, next_level_exp = Growth.Fighter(level).Next, items_required = dv == 0 ? [] : [Inventory.Require(Item.Dv, dv), Inventory.Require(Item.Ruby, ruby)] };
    }

    static CommonResponse RaiseLevel(FighterUpgradeRequest body, GameRequest request)
    {
        var fighter = request.GetFighter(body.fighter_id);
        var (dv, ruby) = GetCost(fighter);
        // A level of 0 means that the request names no target. Otherwise it must be the next one,
        // so a repeated request for level 4 is refused instead of buying level 5.
        if (body.level != 0 && body.level != fighter.level + 1) throw new Refusal($"{fighter.name} is already at level {fighter.level}.");
        // Checked before anything is paid, since an unknown choice has no benefits to store for
        // the new level.
        if (MasterCoreTree.GetCoreLevelBenefitsById(fighter.element, fighter.level + 1, body.stats_upgrade_index) is null)
            throw new Refusal("Please choose a core.");
        if (fighter.exp < fighter.next_level_exp)
            throw new Refusal($"{fighter.name} needs {fighter.next_level_exp - fighter.exp} more EXP. Train in the gym first.");
        if (dv > 0)
        {
            request.Pay("DV", dv);
            request.Pay("RUBY", ruby);
        }
        // Compares the level about to be reached, so this has to come before the core is chosen
        // and the fighter saved.
        if (fighter.level + 1 == LevelGift.Level) GiveStone(request, request.GetReadyFighter(fighter.fighter_id));
        // Changes the fighter in memory; without Save the paid level would be lost.
        fighter.UpdateUpgradeCoreSlot(fighter.level + 1, body.stats_upgrade_index);
        Save(request, fighter);
        request.Count(Mission.RaiseLevel);
        return new();
    }

    static void GiveStone(GameRequest request, Fighter fighter)
    {
        // The pattern also fails on null, so a fighter without a gift leaves here.
        if (LevelGift.Of(fighter, LevelGift.Level, ContentTable.Content) is not var (socket, stone)) return;
        // AddEntry instead of Give, because the entry's number is needed to put this very stone
        // into the socket. If the socket is taken, the stone stays among the player's things.
        var rid = request.AddEntry(stone.item_id, 1);
        if (LevelGift.IsFree(fighter, socket)) request.Execute("UPDATE item SET fighter_id = @fighter_id, slot_id = @socket WHERE rid = @rid", new { fighter.fighter_id, socket, rid });
    }

    static CommonResponse RaiseSkill(SkillUpgradeRequest body, GameRequest request)
    {
        var fighter = request.GetFighter(body.fighter_id);
        if (fighter.skill_point < 1) throw new Refusal($"{fighter.name} has no skill point.");
        // Skills are numbered from 1 here, so the count itself is still a valid index.
        if (body.skill_index < 1 || body.skill_index > fighter.generateNormalSkillsByClass().Count) throw Refusal.NotFound("This skill");
        if (fighter.skill_upgrade_1 == body.skill_index) throw new Refusal("This skill is already at its best.");
        fighter.UpgradeSkill(body.skill_index);
        Save(request, fighter);
        request.Count(Mission.RaiseSkill);
        return new();
    }

    /// <summary>
    /// Stores in one statement what a raised level or skill may change. Experience and the custom
    /// skill set are left out, as they have updates of their own. A new upgrade field needs both a
    /// column here and a property below.
    /// </summary>
    static void Save(GameRequest request, Fighter fighter) => request.Execute("""
        UPDATE fighter SET level = @level, skill_point = @skill_point, skill_upgrade_1 = @skill_upgrade_1, skill_upgrade_2 = @skill_upgrade_2,
            stats_upgrade_1 = @stats_upgrade_1, stats_upgrade_2 = @stats_upgrade_2, stats_upgrade_3 = @stats_upgrade_3,
            skillpoint_upgrade_1 = @skillpoint_upgrade_1, skillpoint_upgrade_2 = @skillpoint_upgrade_2
        WHERE fighter_id = @fighter_id
        """, new
    {
        fighter.fighter_id,
        fighter.level,
        fighter.skill_point,
        fighter.skill_upgrade_1,
        fighter.skill_upgrade_2,
        fighter.stats_upgrade_1,
        fighter.stats_upgrade_2,
        fighter.stats_upgrade_3,
        fighter.skillpoint_upgrade_1,
        fighter.skillpoint_upgrade_2,
    });

    static CommonResponse KeepSkillSet(CustomSkillRequest body, GameRequest request)
    {
        var skills = request.GetReadyFighter(body.fighter_id).skills!;
        // Other players' games read it too, so it is checked: each skill once and in its place, and nothing else.
        var set = GameJson.ReadStrictly<List<Fighter.CustomSkill>>(body.custom_skill) ?? throw new JsonException();
        // Slots 0, 2 and 2 leave two distinct ones among three entries, so that set is refused. An
        // empty list passes and is stored as an empty set.
        var isSound = set.TrueForAll(Fits) && set.DistinctBy(static entry => entry.skillSlot).Count() == set.Count && set.Count(static entry => entry.isFirstTurn) <= 1;
        if (!isSound) throw new Refusal("This skill set doesn't fit the fighter.");
        // Writes the checked list anew instead of storing the text that came with the request.
        request.Execute("UPDATE fighter SET custom_skill = @set WHERE fighter_id = @fighter_id", new { set = GameJson.Write(set), body.fighter_id });
        return new();

        // The pattern also turns down a null entry, and both 0 and 100 are allowed rates.
        // ElementAtOrDefault yields null for a slot outside the list instead of throwing. A skill
        // that the content doesn't know can't be marked as always active.
        bool Fits(Fighter.CustomSkill entry) => entry is { castRate: >= 0 and <= 100 } && skills.ElementAtOrDefault(entry.skillSlot)?.skill_code == entry.skillCode
            && (!entry.isAlwaysActive || ContentTable.Content.GetSkill(entry.skillCode) is { CanStayActive: true });
    }
}
