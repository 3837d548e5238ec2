using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using Dorvane.Server.Roster;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Arena;

/// <summary>Computer players that fill the leaderboards while few people play. They are the same everywhere and aren't stored.</summary>
static class Bots
{
    const int FirstId = BotIds.First, FirstToken = 5000;

    /// <summary>The number of turns up to which most teams lose nobody.</summary>
    const int ShortFight = 60;

    sealed record Bot(int Index, string Name, int Score, int Level, int FighterLevel, Fighter.Class[] Team);

    static readonly Bot[] All = [.. GameData.Rows(typeof(Bots).Assembly, "bots.tsv").Select((row, index) => new Bot(
        index, row["name"], row.Int("score"), row.Int("level"), row.Int("fighterLevel"), [.. row.Words("team").Select(Enum.Parse<Fighter.Class>)]))];

    static readonly int HighestLevel = All.Max(static bot => bot.Level);

    public static int CountAbove(int score) => All.Count(bot => bot.Score > score);

    /// <summary>Shared between requests, so they mustn't be changed.</summary>
    public static IReadOnlyList<Rival> Rivals { get; } = [.. All.Select(Describe)];

    public static Rival? Find(int userId) => Exist(userId) ? Rivals[userId - FirstId] : null;

    /// <summary>The fighter of a bot, or null if none has it.</summary>
    public static Fighter? Find(int class_id, int token_id) =>
        (token_id - FirstToken) / Team.Size is var index && token_id >= FirstToken && index < All.Length
        && Rivals[index].Fighters.ElementAtOrDefault((token_id - FirstToken) % Team.Size) is { } fighter && fighter.class_id == class_id ? fighter : null;

    public static bool Exist(int userId) => userId >= FirstId && userId < FirstId + All.Length;

    static Rival Describe(Bot bot) =>
        new(FirstId + bot.Index, FirstId + bot.Index, bot.Name, "", bot.Level, bot.Score, null, [.. bot.Team.Select((kind, place) => Member(bot, kind, place))]);

    static Fighter Member(Bot bot, Fighter.Class kind, int place)
    {
        var number = bot.Index * Team.Size + place;
        var fighter = new Fighter
        {
            fighter_id = FirstId + number,
            token_id = FirstToken + number,
            class_id = (int)kind,
            rarity_id = Math.Min((int)Fighter.Rarity.Legendary, 1 + bot.Index / 6),
            name = FighterNames.Of(FirstToken + number),
            level = bot.FighterLevel,
            stats_upgrade_1 = bot.FighterLevel >= 2 ? 1 : 0,
            stats_upgrade_2 = bot.FighterLevel >= 4 ? 2 : 0,
            stats_upgrade_3 = bot.FighterLevel >= 6 ? 3 : 0,
            skill_upgrade_1 = bot.FighterLevel >= 3 ? 1 : 0,
            skill_upgrade_2 = bot.FighterLevel >= 5 ? 2 : 0,
            equipments = [],
        };
        Fighters.Complete(fighter, "");
        return fighter;
    }

    /// <summary>The lowest level of a bot that has played the stage. Events have no number in the story, so the better half of the bots has played them.</summary>
    static int LevelFor(Stage stage) =>
        IsEvent(stage) ? All.OrderBy(static bot => bot.Level).ElementAt(All.Length / 2).Level : stage.stageIndex;

    static bool IsEvent(Stage stage) => StagePlace.Find(stage.stageId) is { IsEvent: true };

    /// <summary>
    /// The scores of the bots on a stage. Better bots need fewer turns, as players do: on the first streets, automatic play causes 5 to 8 damage a turn,
    /// a careful player 6 to 9, and a trained team up to 13. In events, several enemies fall at once, and slow teams don't win at all. Each score also has a random part.
    /// </summary>
    public static IEnumerable<UserScore> Scores(Stage stage) => All.Where(bot => bot.Level >= LevelFor(stage)).Select(bot => new UserScore
    {
        user = FirstId + bot.Index,
        player_name = bot.Name,
        stage_id = stage.stageId,
        score = ScoreOf(bot, stage),
        wave_no = 2,
        progress = 100,
    });

    static int ScoreOf(Bot bot, Stage stage)
    {
        // Seeded by bot and stage, so that the score never changes.
        var day = new Dice((ulong)(stage.stageId.Aggregate(0, static (sum, letter) => sum * 31 + letter) & int.MaxValue) * 100 + (ulong)bot.Index);
        var form = .7f + .4f * day.NextFloat();
        var skill = (float)bot.Level / HighestLevel;
        var damage = StageCatalogue.DamageOf(stage);
        var turns = MathF.Ceiling((IsEvent(stage) ? (50 + damage / 70) / skill : damage / (5 + 7 * skill)) / form);
        var score = StageCatalogue.ScoreOf(stage, turns);
        // A quarter of the short fights costs a fighter.
        if (turns < ShortFight && day.Next(0, 4) == 0) score -= 500;
        // Enemies who heal themselves or call others bring more damage, in long fights most of all.
        return score + day.Next(0, turns < ShortFight ? 20 : score / 20);
    }
}
