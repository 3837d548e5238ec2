using System.Security.Cryptography;
using Dorvane.Rules.Tables;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Roster;

/// <summary>The fighters of players as the game wants them.</summary>
static class Fighters
{
    const string Columns = """
        fighter_id, token_id, class_id, rarity_id, name, level, exp, skill_point, skill_upgrade_1, skill_upgrade_2,
        stats_upgrade_1, stats_upgrade_2, stats_upgrade_3, skillpoint_upgrade_1, skillpoint_upgrade_2, custom_skill,
        body_part_top_id, body_part_body_id, generation_id, coaching_count
        """;

    /// <summary>From one recruit's number to the next. There are enough for 60 million of them.</summary>
    const int LongestStep = 32;

    sealed record Worn(long fighter_id, long rid, long item_id, long slot_id);

    public static List<Fighter> GetFighters(this GameRequest request, int userId) => Read(request, "user_id = @userId", new { userId });

    /// <summary>Some of a roster, which can be a large one.</summary>
    public static List<Fighter> GetFighters(this GameRequest request, int userId, IEnumerable<int> ids) =>
        Read(request, "user_id = @userId AND fighter_id IN @ids", new { userId, ids });

    /// <summary>The founders of this player's team with these tokens, in their order.</summary>
    public static IEnumerable<Fighter> GetFounders(this GameRequest request, int[] tokens) =>
        Read(request, "user_id = @UserId AND token_id IN @tokens", new { request.UserId, tokens }).OrderBy(fighter => Array.IndexOf(tokens, fighter.token_id));

    /// <summary>One fighter of this player; somebody else's counts as missing.</summary>
    public static Fighter GetFighter(this GameRequest request, int fighter_id) =>
        request.GetFighters(request.UserId, [fighter_id]).FirstOrDefault() ?? throw Refusal.NotFound("This fighter");

    /// <summary>The same with its skills, cards and all that adds to its numbers.</summary>
    public static Fighter GetReadyFighter(this GameRequest request, int fighter_id)
    {
        var fighter = request.GetFighter(fighter_id);
        fighter.generateExtraStatus(true, ContentTable.Content);
        return fighter;
    }

    /// <param name="request">Looks into the database.</param>
    /// <param name="which">Which fighters. What they wear is found by them: the other things of a player can be thousands.</param>
    /// <param name="values">What it names.</param>
    static List<Fighter> Read(GameRequest request, string which, object values)
    {
        var fighters = request.Query<Fighter>($"SELECT {Columns} FROM fighter WHERE {which} ORDER BY fighter_id", values).ToList();
        var worn = request.Query<Worn>($"SELECT fighter_id, rid, item_id, slot_id FROM item WHERE fighter_id IN (SELECT fighter_id FROM fighter WHERE {which})", values)
            .ToLookup(item => (int)item.fighter_id, item => new Fighter.EquippedItem
            {
                rid = (int)item.rid,
                equip_id = (int)item.rid,
                item_id = (int)item.item_id,
                slot_id = (int)item.slot_id,
            });
        foreach (var fighter in fighters)
        {
            Complete(fighter, request.Address);
            fighter.equipments = [.. worn[fighter.fighter_id]];
        }
        return fighters;
    }

    /// <summary>Adds what follows from the class, the level and the looks.</summary>
    public static void Complete(Fighter fighter, string address)
    {
        var row = FighterClasses.Find(fighter.class_id)!;
        (fighter.class_name, fighter.element, fighter.rarity) = (row.Id.ToString(), row.Element, ((Fighter.Rarity)fighter.rarity_id).ToString());
        fighter.fighter_type = (int)Fighter.FighterType.REGULAR;
        (fighter.base_exp, fighter.next_level_exp) = Growth.Fighter(fighter.level);
        (fighter.body_part_top, fighter.body_part_body) = (Wardrobe.NameOf(fighter.body_part_top_id ?? 0), Wardrobe.NameOf(fighter.body_part_body_id ?? 0));
        if (fighter.generation_id > 0)
        {
            (fighter.generation_name, fighter.max_coaching_count) = ($"Generation {fighter.generation_id}", Coaching.MostCoached);
            Lineage.Dress(fighter);
        }
        fighter.SetupBaseState();
        // Each class has its own pair of the five shapes, so that every stone fits somebody.
        (fighter.spirit_socket_1, fighter.spirit_socket_2) = ((fighter.class_id - 1) % 5 + 1, (fighter.class_id + 1) % 5 + 1);
        SetPictures(fighter, address);
    }

    static void SetPictures(Fighter fighter, string address)
    {
        var pictures = $"{address}/fighters/{fighter.class_id}/{fighter.token_id}";
        (fighter.image, fighter.fighter_sheet_url) = (pictures + "/card.png", pictures + "/sheet.png");
        fighter.fighter_card_url = fighter.image;
    }

    /// <summary>The same fighter for somebody who reaches the server at another address.</summary>
    public static Fighter At(this Fighter fighter, string address)
    {
        var copy = fighter.Copy();
        SetPictures(copy, address);
        return copy;
    }

    /// <summary>Puts a new fighter into the player's roster and gives its number.</summary>
    public static int Recruit(this GameRequest request, Fighter.Class kind, Fighter.Rarity rarity, int? token = null)
    {
        // Players read both numbers, so a newcomer has one for both, and nobody who was let go has had it: he can still stand in a live battle.
        // Skills and elements follow from it: if everybody knew the next one, whoever didn't like it would leave it to a second account.
        int? fighter_id = token is not null ? null : request.Value<int>("""
            SELECT max(10000, coalesce((SELECT seq FROM sqlite_sequence WHERE name = 'fighter'), 0), coalesce((SELECT max(token_id) FROM fighter), 0)) + @step
            """, new { step = RandomNumberGenerator.GetInt32(LongestStep) + 1 });
        // Looks and name follow from the token.
        var token_id = token ?? fighter_id!.Value;
        // Those who found a team have the cards of their class.
        var (top, body) = token is null ? Wardrobe.Choose(kind) : default;
        var generation = rarity > Fighter.Rarity.Common ? Coaching.Generation : 0;
        return request.Value<int>("""
            INSERT INTO fighter (fighter_id, user_id, token_id, class_id, rarity_id, name, body_part_top_id, body_part_body_id, generation_id)
            VALUES (@fighter_id, @UserId, @token_id, @kind, @rarity, @name, @top, @body, @generation) RETURNING fighter_id
            """, new { fighter_id, request.UserId, token_id, kind, rarity, name = FighterNames.Of(token_id), top, body, generation });
    }
}
