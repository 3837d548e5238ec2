using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using Dorvane.Server.Arena;
using Dorvane.Server.Arena.Relay;
using Dorvane.Server.Players;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Battles;

/// <summary>What a report says of a battle against the computer.</summary>
sealed record Claim(string Token, int Mode, bool IsWon, long Seed, string? Choices)
{
    public static Claim Of(StageEndRequest end) => new(end.session_token, end.game_mode, end.is_passed, end.seed, end.choices);
    public static Claim Of(PvpEndRequest end) => new(end.session_token, end.game_mode, end.battle_result == BattleLog.Won, end.seed, end.choices);
}

/// <summary>The result of a victory that the server has repeated.</summary>
/// <param name="Stars">0 in the arena.</param>
/// <param name="Seconds">The length of the battle, on its own clock.</param>
/// <param name="UsedItems">How many items were used, by fighter id.</param>
sealed record Course(int Score, int Wave, int Progress, bool IsFlawless, double Seconds, IReadOnlyDictionary<int, int> UsedItems, int Stars)
{
    /// <summary>At double speed the battle's clock goes twice as fast, and at times the screen lets it go up to six times as fast as that.</summary>
    const int FastestPace = 12;

    /// <summary>True when the game couldn't have shown the battle in the time since its start, so a program must have fought. A start in the future only means that the server's clock was set back.</summary>
    /// <param name="begun">In milliseconds.</param>
    public bool IsTooSoon(DateTimeOffset now, long begun) => now.ToUnixTimeMilliseconds() - begun is >= 0 and var passed && passed < Seconds * 1000 / FastestPace;
}

/// <summary>Stores how a battle against the computer begins, and repeats it when a victory is reported. Only the result of the repetition counts.</summary>
static class Referee
{
    /// <summary>The stage of a fight between two players' teams. It makes no difference to the rules.</summary>
    const string Ground = "STG001_1";

    /// <summary>The id of the player who is fought in the arena, or 0 for bots.</summary>
    public static int FindOpponent(this GameStartRequest start) => start.defender_id > 0 ? start.defender_id : start.rival_id;

    public static BattleTerms CreateTerms(this GameRequest request, GameStartRequest start, Consul settings)
    {
        var terms = new BattleTerms
        {
            seed = request.Luck.SeedOfBattle(),
            stage = start.stage_id,
            skill4_unlock_level = settings.SKILL4_UNLOCK_LEVEL,
            ultimate_skill_unlock_level = settings.ULTIMATE_SKILL_UNLOCK_LEVEL,
        };
        if (start.game_mode == (int)PlayCore.GameMode.Stage) terms.team = GetTeamFor(StageLibrary.Create(start.stage_id)!, request, start);
        else
        {
            terms.team = GetTeam(request, start);
            if (start.FindOpponent() is > 0 and var rival) AddRival(request, terms, rival);
            else AddBots(request, terms, start.bots);
        }
        return terms;
    }

    static List<Combatant> GetTeamFor(BaseStage stage, GameRequest request, GameStartRequest start)
    {
        if (stage.hasTutorial) return Enlist(request, request.GetFounders(Team.OfLesson));
        if (stage.isTournament) return Enlist(request, request.GetFounders(Team.OfTournament).Select(static fighter => fighter.ForTournament()));
        return GetTeam(request, start);
    }

    static void AddRival(GameRequest request, BattleTerms terms, int userId)
    {
        if (userId == request.UserId) throw new Refusal("You can't fight yourself.");
        var rival = request.FindRival(userId) ?? throw Refusal.NotFound("This player");
        if (!request.MayFight(rival)) throw new Refusal($"{rival.Name} only fights players of a similar rank.");
        if (rival.Fighters.Count == 0) throw new Refusal($"{rival.Name} has no team right now.");
        (terms.stage, terms.opponents) = (Ground, rival.Fighters.ConvertAll(Combatant.Of));
        if (IsWonUnfought(terms)) throw new Refusal($"{rival.Name} has no team that can fight right now.");
    }

    /// <param name="bots">Those that the game asks for. It may not know yet that its player has risen.</param>
    static void AddBots(GameRequest request, BattleTerms terms, string? bots)
    {
        var tier = MasterRankData.GetRank(request.GetStatus().pvp.pvp_division).rankTier;
        terms.stage = bots is not null && MasterRankData.IsStageOf(tier, bots) ? bots : MasterRankData.GetRandomStage(tier, new Dice((ulong)terms.seed));
    }

    /// <summary>True when there is a single opponent whose attacks reach no enemy. In the arena, such a team has lost from the beginning.</summary>
    static bool IsWonUnfought(BattleTerms terms) => terms.opponents is [_]
        && LiveTeam.Open(terms.SetUp(terms.seed, StageLibrary.Create(terms.stage)!, new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI), ContentTable.Content)).HasWon;

    static List<Combatant> GetTeam(GameRequest request, GameStartRequest start)
    {
        if (start.fighters is not { Count: > 0 } team) return [];
        var fighters = request.GetFighters(request.UserId, team);
        return fighters.Count == team.Count ? Enlist(request, fighters.OrderBy(fighter => team.IndexOf(fighter.fighter_id)))
            : throw new Refusal("A team needs your own fighters, each only once.");
    }

    static List<Combatant> Enlist(GameRequest request, IEnumerable<Fighter> team) => [.. team.Select(fighter =>
    {
        if (fighter.equipments?.Find(static worn => worn.slot_id == Fighter.CombatItemSlot) is { rid: { } rid }) fighter.combatItem = request.GetItem(rid);
        return Combatant.Of(fighter);
    })];

    /// <summary>Repeats a victory, before the write transaction so that others don't wait for it. Null when the repetition isn't won.</summary>
    public static async Task<Course?> Repeat(this GameRequest request, Claim claim, HttpContext http, ServerOptions options, Limits limits)
    {
        if (claim is not { IsWon: true, Choices: { } choices }) return null;
        request.ReleaseConnection();
        return await limits.Battles.Do(http, () =>
        {
            // Another report may have ended the battle meanwhile.
            var text = request.Find<string>("SELECT terms FROM battle WHERE user_id = @UserId AND token = @Token AND game_mode = @Mode",
                new { request.UserId, claim.Token, claim.Mode });
            request.ReleaseConnection();
            if (text is null) return null;
            var terms = GameJson.Read<BattleTerms>(text)!;
            var (stage, kind) = (StageLibrary.Create(terms.stage)!, new BattleKind((PlayCore.GameMode)claim.Mode, PvpType.HUMAN_VS_AI));
            // On the built-in server the player may choose the seed, see --seed.
            if (options.IsShared && !terms.Allows(claim.Seed, stage, kind)) return null;
            if (Repetition.Run(terms.SetUp(claim.Seed, stage, kind, ContentTable.Content), choices) is not var (battle, usedItems) || !battle.HasWon) return null;
            var result = battle.Result;
            return new Course(result.score, result.wave + 1, result.progress, result.isFlawlessVictory, battle.clock.Now, usedItems, result.resultRate);
        });
    }

    /// <summary>
    /// Refuses a victory that the server can't repeat, and ends the battle. The game's built-in server only reports it:
    /// it has a single player, and the difference is a fault of the game.
    /// </summary>
    public static void RefuseUnproven(this GameRequest request, OpenBattle battle, string? choices, ServerOptions options)
    {
        if (!options.IsShared)
        {
            Console.Error.WriteLine($"The server can't repeat this victory on {battle.stage_id}: {choices ?? "the report tells of no choices"}. It counts all the same.");
            return;
        }
        request.Commit();
        throw new Refusal(choices is null ? "Your game doesn't tell how this battle was won, so it doesn't count. Please update the new version."
            : "The server checked this battle and found no victory, so it doesn't count.");
    }

    /// <summary>False when the battle with this token is over.</summary>
    public static bool IsFighting(this GameRequest request, string token) =>
        request.Value<bool>("SELECT EXISTS (SELECT 1 FROM battle WHERE user_id = @UserId AND token = @token)", new { request.UserId, token });

    /// <summary>Notes an item that the game has given up during the battle as soon as it was used, so that it isn't taken twice.</summary>
    public static void CountUsedItem(this GameRequest request, int rid)
    {
        if (request.Find<string>("SELECT terms FROM battle WHERE user_id = @UserId", new { request.UserId }) is not { } text) return;
        var terms = GameJson.Read<BattleTerms>(text)!;
        if (terms.team.Find(fighter => fighter.item_rid == rid) is not { } user) return;
        user.items_paid++;
        request.Execute("UPDATE battle SET terms = @terms WHERE user_id = @UserId", new { request.UserId, terms = GameJson.Write(terms) });
    }

    /// <summary>Takes the used items that the game hasn't given up during the battle. When the player has sold them meanwhile, this refuses the victory.</summary>
    public static void TakeUsedItems(this GameRequest request, Course course, string text)
    {
        if (course.UsedItems.Count == 0) return;
        // Several fighters can use the same pile.
        foreach (var users in GameJson.Read<BattleTerms>(text)!.team.GroupBy(static fighter => fighter.item_rid))
        {
            var left = users.Sum(fighter => course.UsedItems.GetValueOrDefault(fighter.fighter_id) - fighter.items_paid);
            if (left > 0) request.Take(request.GetItem(users.Key), left);
        }
    }
}
