using Dorvane.Server.Players;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Market;

/// <summary>Brings new fighters to the player, and lets others go.</summary>
static class ScoutEndpoints
{
    const int CoachingPrice = 1000, LastFounder = 1004;

    // Of a hundred scouted fighters.
    static readonly (Fighter.Rarity Rarity, int Share)[] Odds =
        [(Fighter.Rarity.Legendary, 1), (Fighter.Rarity.Epic, 4), (Fighter.Rarity.Rare, 15), (Fighter.Rarity.Superior, 30), (Fighter.Rarity.Common, 50)];

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/fighter/off-chain/mint", Coach);
        api.MapPost("/fighter/off-chain/terminate", Release);
    }

    public static Fighter Scout(this GameRequest request)
    {
        var luck = Random.Shared.Next(100);
        var rarity = Odds.First(one => (luck -= one.Share) < 0).Rarity;
        return request.GetFighter(request.Recruit((Fighter.Class)Random.Shared.Next(1, 9), rarity));
    }

    static MintedFighter Coach(MintRequest body, GameRequest request)
    {
        request.Pay("QEL", CoachingPrice);
        var fighter = request.Scout();
        return new()
        {
            name = fighter.name,
            image = fighter.image!,
            fighter_card_url = fighter.image!,
            description = $"{fighter.name} has just walked in from the street.",
            properties = new()
            {
                fighter_id = fighter.fighter_id,
                token_id = fighter.token_id.ToString(),
                fighter_sheet_url = fighter.fighter_sheet_url!,
                class_id = fighter.class_id,
                class_name = fighter.class_name,
                rarity_id = fighter.rarity_id,
                rarity = fighter.rarity,
                status_health = fighter.total_health,
                status_speed = fighter.total_speed,
                status_attack = fighter.total_attack,
                status_spirit = fighter.total_spirit,
                skills = [.. fighter.generateNormalSkillsByClass().Select(skill => new MintedFighter.MintedSkill { skill_code = skill.skill_code })],
            },
        };
    }

    static CommonResponse Release(FighterRequest body, GameRequest request)
    {
        var fighter = request.GetFighter(body.fighter_id);
        // The tutorial and the tournament are fought by them.
        if (fighter.token_id <= LastFounder) throw new Refusal($"{fighter.name} founded your team and stays.");
        request.Execute("UPDATE item SET fighter_id = NULL, slot_id = NULL WHERE fighter_id = @fighter_id", body);
        request.Execute("DELETE FROM fighter WHERE fighter_id = @fighter_id", body);
        return new();
    }
}
