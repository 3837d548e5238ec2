/*
 * Fighters join by a draw in percent and leave by deletion. Coach works out the odds from the
 * request, takes their price, counts the coaching and only then calls Scout, which draws class and
 * rarity through Roll and stores the recruit. Scout takes no payment itself, because market
 * purchases call it too, after paying their own price. Release looks the fighter up and refuses
 * founders before it deletes anything.
 */
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Market;

/// <summary>Brings new fighters to the player, and lets others go.</summary>
static class ScoutEndpoints
{
    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/fighter/off-chain/mint", Coach);
        api.MapPost("/fighter/off-chain/terminate", Release);
    }

    /// <summary>Recruits a random fighter, by the odds that the player has seen.</summary>
    public static Fighter Scout(this GameRequest request, PotentialOutcome odds)
    {
        const int Steps = 1_000_000;
        request.Count(Mission.Recruit);
        // Luck is a multiple of one millionth, at most 0.999999, so it stays below 1 as Roll
        // requires.
        var (kind, rarity) = Roll(odds, () => request.Luck.Below(Steps) / (float)Steps);
        return request.GetReadyFighter(request.Recruit(kind, rarity));
    }

    /// <param name="odds">What can come.</param>
    /// <param name="luck">Gives numbers from 0 up to, but not including, 1.</param>
    internal static (Fighter.Class Class, Fighter.Rarity Rarity) Roll(PotentialOutcome odds, Func<float> luck)
    {
        // Each Pick draws its own number, the class first, so the rarity doesn't depend on the
        // class.
        return (Pick(odds.classRate), Pick(odds.RarityRates));

        T Pick<T>(IReadOnlyList<(T One, float Rate)> choices)
        {
            // With rates 50, 30 and 20, luck of 0.65 gives 65, then 15, then -15, which picks the
            // second. The comparison is strict, so a rate of 0 isn't hit even by luck of 0.
            var left = luck() * 100;
            foreach (var (one, rate) in choices)
                if ((left -= rate) < 0) return one;
            // Because of rounding, the rates can add up to slightly less than 100.
            return choices[0].One;
        }
    }

    static MintedFighter Coach(MintRequest body, GameRequest request)
    {
        // Unsuitable masters are refused here, before anything is paid or counted.
        var odds = GetOdds(body, request);
        request.Pay(odds.materialCurrency, odds.materialUse);
        // Masters whose generation_id is 0 keep their count.
        request.Execute("UPDATE fighter SET coaching_count = coaching_count + 1 WHERE fighter_id IN (@master1_id, @master2_id) AND generation_id > 0", body);
        var fighter = request.Scout(odds);
        return new()
        {
            name = fighter.name,
            image = fighter.image!,
            fighter_card_url = fighter.image!,
            description = $"{fighter.name} just walked in from the street.",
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
                generation_id = fighter.generation_id,
                generation_name = fighter.generation_name,
                max_coaching_count = fighter.max_coaching_count,
                skills = [.. fighter.skills!.Select(skill => new MintedFighter.MintedSkill { skill_code = skill.skill_code })],
            },
        };
    }

    static PotentialOutcome GetOdds(MintRequest body, GameRequest request)
    {
        // Two zeros mean that no masters were chosen. A single zero goes on to the lookup below.
        if (body is { master1_id: 0, master2_id: 0 }) return Coaching.Scouted;
        // The same id twice would match one row in Coach's update and count one coaching instead
        // of two.
        if (body.master1_id == body.master2_id) throw new Refusal("Please choose two different masters.");
        Fighter[] masters = [request.GetFighter(body.master1_id), request.GetFighter(body.master2_id)];
        // If both are tired, the message names the first.
        if (Array.Find(masters, static master => !master.CanCoach()) is { } tired)
            throw new Refusal($"{tired.name} has already trained {Coaching.MostCoached} fighters and has retired as a coach.");
        return Coaching.Of(masters[0], masters[1]);
    }

    static CommonResponse Release(FighterRequest body, GameRequest request)
    {
        var fighter = request.GetFighter(body.fighter_id);
        // The DELETE looks only at fighter_id, so this check has to come before it.
        if (fighter.IsFounder()) throw new Refusal($"{fighter.name} is a founder and can't leave.");
        // The database itself takes off what the fighter wears, and takes it out of all teams.
        request.Execute("DELETE FROM fighter WHERE fighter_id = @fighter_id", body);
        return new();
    }
}
