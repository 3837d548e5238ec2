using Dorvane.Art.Figures;
using Dorvane.Rules.Tables;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Roster;

/// <summary>Loads and creates the fighters of players.</summary>
static class Fighters
{
    const string Columns = """
        fighter_id, token_id, class_id, rarity_id, name, level, exp, skill_point, skill_upgrade_1, skill_upgrade_2,
        stats_upgrade_1, stats_upgrade_2, stats_upgrade_3, skillpoint_upgrade_1, skillpoint_upgrade_2, custom_skill,
        body_part_top_id, body_part_body_id, generation_id, coaching_count
        """;

    /// <summary>The largest gap between the ids of two recruits. Even so there are enough for 30 million.</summary>
    const int LongestStep = 64;

    /// <summary>There are not many colours of hair, so larger rosters have all of them.</summary>
    const int MostCompared = 12;

    sealed record Worn(long fighter_id, long rid, long item_id, long slot_id);

    public static List<Fighter> GetFighters(this GameRequest request, int userId) => Read(request, "user_id = @userId", new { userId });

    /// <summary>Some fighters of a roster, which can be large.</summary>
    public static List<Fighter> GetFighters(this GameRequest request, int userId, IEnumerable<int> ids) =>
        Read(request, "user_id = @userId AND fighter_id IN @ids", new { userId, ids });

    /// <summary>The founders of this player's team with these tokens, in their order.</summary>
    public static IEnumerable<Fighter> GetFounders(this GameRequest request, int[] tokens) =>
        Read(request, "user_id = @UserId AND token_id IN @tokens", new { request.UserId, tokens }).OrderBy(fighter => Array.IndexOf(tokens, fighter.token_id));

    /// <summary>The team that the player fights with, the front one first. Until a player changes it, it isn't stored: its founders fight.</summary>
    public static List<Fighter> GetTeam(this GameRequest request)
    {
        var ids = request.Query<int>("""
            SELECT fighter_id FROM fighter JOIN team ON fighter_id IN (fighter_1, fighter_2, fighter_3, fighter_4)
            WHERE team_id = coalesce((SELECT current_team_id FROM player WHERE user_id = @UserId), (SELECT min(team_id) FROM team WHERE user_id = @UserId))
            ORDER BY CASE fighter_id WHEN fighter_1 THEN 1 WHEN fighter_2 THEN 2 WHEN fighter_3 THEN 3 ELSE 4 END
            """, new { request.UserId }).ToList();
        return ids.Count > 0 ? [.. request.GetFighters(request.UserId, ids).OrderBy(fighter => ids.IndexOf(fighter.fighter_id))] : [.. request.GetFounders(Team.OfTournament)];
    }

    /// <summary>One fighter of this player. Another player's fighter counts as missing.</summary>
    public static Fighter GetFighter(this GameRequest request, int fighter_id) =>
        request.GetFighters(request.UserId, [fighter_id]).FirstOrDefault() ?? throw Refusal.NotFound("This fighter");

    /// <summary>One fighter of this player, with skills, cards and everything that changes its numbers.</summary>
    public static Fighter GetReadyFighter(this GameRequest request, int fighter_id)
    {
        var fighter = request.GetFighter(fighter_id);
        fighter.generateExtraStatus(true, ContentTable.Content);
        return fighter;
    }

    /// <param name="request">Reads the database.</param>
    /// <param name="which">An SQL condition for the fighters. Equipment is found by fighter, because a player can have thousands of other items.</param>
    /// <param name="values">The parameters of the condition.</param>
    static List<Fighter> Read(GameRequest request, string which, object values)
    {
        var fighters = request.Query<Fighter>($"SELECT {Columns} FROM fighter WHERE {which} ORDER BY fighter_id", values).ToList();
        var worn = request.Query<Worn>($"""
            SELECT fighter_id, rid, item_id, slot_id FROM item WHERE fighter_id IN (SELECT fighter_id FROM fighter WHERE {which})
            UNION ALL
            SELECT carrier, rid, item_id, {Fighter.CombatItemSlot}
            FROM (SELECT fighter_id AS carrier, user_id AS owner, supply_id FROM fighter WHERE {which}) JOIN item ON user_id = owner AND item_id = supply_id
            """, values).ToLookup(item => (int)item.fighter_id, item => new Fighter.EquippedItem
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
        // Each class has its own pair of the five shapes, so that every stone fits some class.
        (fighter.spirit_socket_1, fighter.spirit_socket_2) = ((fighter.class_id - 1) % 5 + 1, (fighter.class_id + 1) % 5 + 1);
        SetPictures(fighter, address);
    }

    static void SetPictures(Fighter fighter, string address)
    {
        var pictures = $"{address}/fighters/{fighter.class_id}/{fighter.token_id}";
        (fighter.image, fighter.fighter_sheet_url) = (pictures + "/card.png", pictures + "/sheet.png");
        fighter.fighter_card_url = fighter.image;
    }

    /// <summary>The same fighter for a client that reaches the server at another address.</summary>
    public static Fighter At(this Fighter fighter, string address)
    {
        var copy = fighter.Copy();
        SetPictures(copy, address);
        return copy;
    }

    /// <summary>Puts a new fighter into the player's roster and gives its number.</summary>
    /// <param name="element">The element that the recruit shall have. Null for any.</param>
    public static int Recruit(this GameRequest request, Fighter.Class kind, Fighter.Rarity rarity, int? token = null, string? element = null)
    {
        // Players see both ids, so a recruit has one number for both. It is never used twice, because a fighter who was let go can still be in a live battle.
        // It is random, because skills and elements follow from it: players could foresee the next recruit and leave a bad one to a second account.
        int? fighter_id = token is not null ? null : request.ChooseNumber(kind, request.Value<int>("""
            SELECT max(10000, coalesce((SELECT seq FROM sqlite_sequence WHERE name = 'fighter'), 0), coalesce((SELECT max(token_id) FROM fighter), 0))
            """), element);
        // Looks follow from the token id.
        var token_id = token ?? fighter_id!.Value;
        // Founders of a team wear no clothes with cards: they have the cards of their class.
        var (top, body) = token is null ? Wardrobe.Choose(kind, rarity, request.Luck) : default;
        var generation = rarity > Fighter.Rarity.Common ? Coaching.Generation : 0;
        var name = FighterNames.New(token_id, request.Query<string>("SELECT name FROM fighter WHERE user_id = @UserId", new { request.UserId }));
        return request.Value<int>("""
            INSERT INTO fighter (fighter_id, user_id, token_id, class_id, rarity_id, name, body_part_top_id, body_part_body_id, generation_id)
            VALUES (@fighter_id, @UserId, @token_id, @kind, @rarity, @name, @top, @body, @generation) RETURNING fighter_id
            """, new { fighter_id, request.UserId, token_id, kind, rarity, name, top, body, generation });
    }

    /// <summary>
    /// Draws the recruit's number. Its looks follow from that, so numbers are preferred whose hair colour no founder and few other fighters have.
    /// Three numbers always stay possible. Otherwise players could dismiss fighters until only one is left, and foresee the next recruit.
    /// </summary>
    static int ChooseNumber(this GameRequest request, Fighter.Class kind, int last, string? element)
    {
        var others = request.Query<(int Class, int Token)>("SELECT class_id, token_id FROM fighter WHERE user_id = @UserId ORDER BY fighter_id LIMIT @MostCompared", new { request.UserId, MostCompared })
            .Select(static other => FigureLooks.ForFighter(other.Class, other.Token)).ToList();
        var numbers = Enumerable.Range(last + 1, LongestStep).Where(number => element is null || Lineage.ElementOf(number) == element).DefaultIfEmpty(last + 1).ToArray();
        request.Luck.Shuffle(numbers);
        return numbers.Where(number => CountHairOf(number, others.Take(Team.Size)) == 0).Take(3).DefaultIfEmpty(numbers[0]).MinBy(number => CountHairOf(number, others));

        int CountHairOf(int number, IEnumerable<FigureLook> fighters) => fighters.Count(FigureLooks.ForFighter((int)kind, number).HasHairOf);
    }
}
