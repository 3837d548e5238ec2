using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using Dorvane.Server.Settings;
using Dorvane.Server.Stages;
using Dorvane.Server.Tests;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>A simulated player who starts from the beginning and plays for an hour each evening, on a real server.</summary>
sealed class Career(ulong seed)
{
    const int FightsOfVisit = 20, FightsWithItself = 25, EndOfStreet = 9;
    static readonly int EndOfStory = StagePlace.All.Count(static place => place is { IsEvent: false, Difficulty: StagePlace.Normal });

    /// <summary>The minimum share of victories for trying a new stage, and for repeating one for its rewards.</summary>
    const double Hope = .3, Routine = .85;

    const float HourOfPlay = 3600, BetweenFights = 40;

    /// <summary>The first visit to a stage: the share of such fights that is won, and the duration of one.</summary>
    public sealed record Visit(string Stage, int Evening, List<Fighter> Team, double Won, double Minutes)
    {
        public double Level => Team.Average(static fighter => fighter.level);
    }

    /// <summary>What the player has after the first victory on a stage.</summary>
    /// <param name="Missing">The GRIT that is missing for the next trained skill of the team; 0 if there is enough.</param>
    public sealed record Milestone(int Stage, int Fights, float Minutes, int Skills, int Worn, int Fighters, double Missing);

    /// <param name="Lost">So many of the fights were lost.</param>
    /// <param name="Gains">What has come in this evening.</param>
    /// <param name="Spares">The things to wear that lie unused.</param>
    /// <param name="Stronger">The share of fights that the team wins against itself as it was before.</param>
    /// <param name="Rarity">That of the team's members on average: 1 for common ones, 5 for legends.</param>
    /// <param name="Legends">The classes of which the player has a legend.</param>
    public sealed record Evening(int Number, int Fights, int Lost, Upkeep.Gains Gains, int Spares, int Stage, Wallet Left, int Tokens, double Stronger, double Rarity, int Legends);

    readonly Dice _dice = new(seed);

    /// <summary>The share of victories at the last visit to each stage.</summary>
    readonly Dictionary<string, double> _chances = [];
    readonly HashSet<string> _won = [];

    /// <summary>The most stars won on each stage of the story, and how often the player has come back for more.</summary>
    readonly Dictionary<string, (int Stars, int Tries)> _stars = [];
    Account _account = null!;
    Upkeep _upkeep = null!;
    bool _isRepeating;
    int _fights, _lost;
    float _minutes;

    public List<Visit> Visits { get; } = [];
    public List<Evening> Evenings { get; } = [];

    /// <summary>For each first victory that has brought something to wear: whether a fighter has put it on.</summary>
    public List<(string Stage, bool IsWorn)> Prizes { get; } = [];

    public List<Milestone> Milestones { get; } = [];

    public IReadOnlyList<Upkeep.Friend> Friends => _upkeep.Friends;

    public static async Task<Career> Live(ulong seed, int evenings)
    {
        var career = new Career(seed);
        await using (career._account = await Account.Create(seed))
        {
            career._upkeep = new(career._account);
            while (career.Evenings.Count < evenings) await career.PlayForAnEvening();
        }
        return career;
    }

    async Task PlayForAnEvening()
    {
        _upkeep.BeginEvening();
        await _account.SignIn();
        var (before, team, left, fights, lost) = (_upkeep.SoFar, _account.Team, HourOfPlay, 0, _lost);
        await _upkeep.Settle();
        while (left > 0 && (_account.Status.current_energy >= 10 || await _account.Refill()))
        {
            var reached = _account.Status.stage_index;
            // Two arena fights are enough for the daily quests. Once nothing new can be won, the arena is an aim like the stars.
            var seconds = fights++ < 2 || _isRepeating && fights % 2 == 0 ? await FightInArena() : await FightOn(Choose());
            (left, _fights, _minutes) = (left - seconds, _fights + 1, _minutes + seconds / 60);
            await _upkeep.Settle();
            if (_account.Status.stage_index > reached)
                Milestones.Add(new(_account.Status.stage_index, _fights, _minutes, _upkeep.TrainedSkills,
                    _account.Team.Sum(static one => one.equipments!.Count), _account.Fighters.Count, _upkeep.MissingForSkill));
        }
        Evenings.Add(new(Evenings.Count + 1, fights, _lost - lost, _upkeep.SoFar - before, _upkeep.Spares, _account.Status.stage_index, _account.Wallet, _account.Status.pvp.pvp_token,
            Sparring.Try(ContentTable.Content, BalanceReport.Settings, _account.Team, team, FightsWithItself), _account.Team.Average(static one => one.rarity_id),
            _account.Fighters.Where(static one => one.rarity_id >= (int)Fighter.Rarity.Legendary).DistinctBy(static one => one.class_id).Count()));
        _account.Clock.Pass(24 * 3600 - (HourOfPlay - left));
    }

    /// <summary>
    /// The first new stage with a chance of winning: story, then hard, then events. Otherwise a stage that is nearly always won:
    /// by turns the hardest one with missing stars, as the lobby proposes, and the one with the best rewards.
    /// </summary>
    string Choose()
    {
        var open = StagePlace.All.Where(IsOpen).ToList();
        foreach (var place in open.Where(place => !_won.Contains(place.Stage)))
            if (Try(place) >= Hope) return place.Stage;
        _isRepeating = true;
        var sure = open.FindAll(place => _chances.GetValueOrDefault(place.Stage) >= Routine);
        var forStars = sure.Where(place => !place.IsEvent && _stars[place.Stage].Stars < StageResult.AllStars)
            .OrderBy(place => _stars[place.Stage].Tries).ThenByDescending(static place => (place.Difficulty, place.Index)).FirstOrDefault();
        return (forStars is not null && _dice.Next(0, 2) == 0 ? forStars : sure.MaxBy(static place => StageCatalogue.Find(place.Stage)!.gritReward))?.Stage ?? "STG001_1";
    }

    /// <summary>The last event needs a code.</summary>
    bool IsOpen(StagePlace place) =>
        place.IsEvent ? _account.Status.stage_index >= EndOfStory && place.Stage != "STG_FSOR" && StageLibrary.Create(place.Stage) is not null
        : place.Difficulty == StagePlace.Hard ? _account.Status.stage_index >= EndOfStreet && place.Index <= _account.Status.stage_index_hard + 1
        : place.Index <= _account.Status.stage_index + 1;

    double Try(StagePlace place)
    {
        var fights = Enumerable.Range(0, FightsOfVisit).Select(_ => Bout.Fight(_account.Team, place.Stage, (ulong)_dice.Next(1, int.MaxValue))).ToList();
        var share = fights.Count(static fight => fight.Battle.HasWon) / (double)FightsOfVisit;
        if (!_chances.ContainsKey(place.Stage))
            Visits.Add(new(place.Stage, Evenings.Count + 1, _account.Team, share, fights.Average(static fight => fight.Seconds) / 60));
        return _chances[place.Stage] = share;
    }

    /// <summary>What the first victory on a stage brings to put on, or 0.</summary>
    static int FindGear(string stage) => StageCatalogue.GetFinds(StageCatalogue.Find(stage)!).First.Select(static prize => prize.Item)
        .FirstOrDefault(static prize => MasterItemData.Find(prize) is { IsStone: true } or { IsArtifact: true });

    async Task<float> FightOn(string stage)
    {
        var fight = await Report(new(1, stage, 0, 0, 0, ""));
        var (stars, tries) = _stars.GetValueOrDefault(stage);
        _stars[stage] = (Math.Max(stars, fight.Battle.Result.resultRate), tries + 1);
        if (fight.Battle.HasWon && _won.Add(stage) && FindGear(stage) is > 0 and var thing)
        {
            var before = CountWorn();
            await _upkeep.Settle();
            Prizes.Add((stage, CountWorn() > before));

            int CountWorn() => _account.Team.Sum(member => member.equipments!.Count(worn => worn.item_id == thing));
        }
        return End(fight);
    }

    async Task<float> FightInArena()
    {
        var bots = MasterRankData.GetRandomStage(MasterRankData.GetRank(_account.Status.pvp.pvp_division).rankTier, _dice);
        return End(await Report(new(2, "PVP", 0, 0, 0, "", bots: bots)));
    }

    /// <summary>Fights with the server's data, and reports the result like the real game.</summary>
    async Task<Bout> Report(GameStartRequest start)
    {
        start = start with { fighters = _account.Team.ConvertAll(static fighter => fighter.fighter_id) };
        var opened = await (await _account.Http.Start(start)).Read<GameStartResponse>();
        var (terms, person) = (opened.terms!, new Person((ulong)_dice.Next(1, int.MaxValue)));
        var kind = new BattleKind((PlayCore.GameMode)start.game_mode, PvpType.HUMAN_VS_AI);
        var battle = new PlayCore(terms.SetUp(terms.seed, StageLibrary.Create(terms.stage)!, kind, ContentTable.Content) with { View = person });
        battle.Run();
        foreach (var fighter in person.UsedItems) await _account.UseUp(fighter);
        await _account.Http.Tell(new Fight(start, opened, terms.seed, battle).Report);
        return new(battle, person);
    }

    /// <summary>Lets the time of a fight pass, and returns it in seconds.</summary>
    float End(Bout fight)
    {
        if (!fight.Battle.HasWon) _lost++;
        var seconds = fight.Seconds + BetweenFights;
        _account.Clock.Pass(seconds);
        return seconds;
    }
}
