using Dorvane.Art.Figures;
using Dorvane.Art.Scenery;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle;

/// <summary>
/// The looks of all fighters in a battle, and the light of its place. One enemy of each wave can look like its leader.
/// Leaders only look different. The rules don't know them.
/// </summary>
public sealed class Cast
{
    /// <summary>By the district's number: the leader of its last stage, where the stage itself names no boss, and what the leader says there.</summary>
    static readonly Dictionary<int, (string Enemy, string Words)> Masters = new()
    {
        [1] = ("ENE004", "This street is mine. On your knees!"),
        [2] = ("ENE002_DEM", "Flesh breaks. Steel doesn't."),
        [3] = ("ENE011", "My stage, my show. And your last song!"),
        [4] = ("ENE006", "We're closed. For you, for good."),
        [5] = ("ENE004", "Scream all you want. Nobody can hear you down here."),
        [6] = ("ENE007", "Hear the crowd? They want to see you fall."),
        [7] = ("ENE014", "Grrrrroooar!"),
        [8] = ("ENE011", "One step back, and it's a long way down."),
        [9] = ("ENE009", "The palace has heard of you. It isn't amused."),
        [10] = ("ENE015", "You came all this way to make me laugh? Then dance!"),
    };

    /// <summary>How many of a kind look different in one battle. Each needs pictures of its own.</summary>
    const int Faces = 2;

    /// <summary>The enemies of each wave, in the order of their entrance.</summary>
    readonly Part[][] _waves;
    readonly Dictionary<string, Part> _parts = [];
    readonly string? _words;
    int _wave, _entered;

    /// <param name="wave">The first wave, from 1.</param>
    public Cast(BaseStage stage, int wave)
    {
        var waves = stage.eventBlockList;
        var met = new List<Part>();
        _waves = [.. waves.Select((one, at) => Give(one.enemyList, LeaderOf(stage, one, at == waves.Count - 1), GangOf(stage), met))];
        (Place, _wave, _words) = (Atmosphere.Of(stage.bgPath), Math.Min(wave, waves.Count) - 1, IsLast(stage) ? Masters.GetValueOrDefault(stage.zoneId).Words : null);
    }

    public Atmosphere Place { get; }

    public IEnumerable<FigureLook> Enemies => _waves.SelectMany(static wave => wave).Select(static part => part.Look);

    public IEnumerable<FigureLook> LastWave => _waves[^1].Select(static part => part.Look);

    /// <summary>The player has won the stage with all stars before, or has outgrown it.</summary>
    public bool IsMastered { get; init; }

    public bool HasLeader => HasLeaderIn(_wave);

    /// <summary>Whether automatic play leaves the leader of this wave to the player: only the last one of a stage, and on a mastered stage none.</summary>
    public bool CallsPlayer => CallsPlayerIn(_wave);
    public bool CallsPlayerNext => CallsPlayerIn(_wave + 1);

    /// <summary>Whether a later wave has such a leader.</summary>
    public bool CallsPlayerLater => !IsMastered && HasLeaderLater;
    public bool HasLeaderLater => HasLeaderAfter(_wave);

    bool CallsPlayerIn(int wave) => !IsMastered && HasLeaderIn(wave) && !HasLeaderAfter(wave);
    bool HasLeaderAfter(int wave) => Enumerable.Range(wave + 1, Math.Max(0, _waves.Length - wave - 1)).Any(HasLeaderIn);
    bool HasLeaderIn(int wave) => wave < _waves.Length && _waves[wave].Any(static part => part.IsLeader);

    public void NextWave() => (_wave, _entered) = (_wave + 1, 0);

    public void Enter(Character fighter)
    {
        // Fighters who are called later or revived don't belong to the wave.
        if (fighter.side != 2 || _wave >= _waves.Length || _entered >= _waves[_wave].Length
            || _waves[_wave][_entered] is var part && part.Enemy != fighter.monsterID) return;
        _parts.TryAdd(fighter.ID, part);
        _entered++;
    }

    public bool IsLeader(Character fighter) => _parts.TryGetValue(fighter.ID, out var part) && part.IsLeader;

    /// <summary>What the master of a district says when it enters. Others say nothing.</summary>
    public string WordsOf(Character boss) => _wave == _waves.Length - 1 && IsLeader(boss) ? _words ?? "" : "";

    /// <summary>The name of a fighter as the battle's words use it. If others on its side are called the same, it says which of them is meant: "Bad Dog (front)".</summary>
    public string NameOf(Character fighter)
    {
        var name = FighterWords.NameOf(fighter);
        var namesakes = fighter.Core.GetFighterList(fighter.side).FindAll(other => (other == fighter || other.IsStanding) && FighterWords.NameOf(other) == name);
        if (namesakes.Count < 2) return name;
        if (IsLeader(fighter)) return $"{name} (boss)";
        namesakes.RemoveAll(IsLeader);
        var at = namesakes.Count(other => other.positionInTeam < fighter.positionInTeam);
        return $"{name} ({(namesakes.Count == 1 ? "helper" : at == 0 ? "front" : at == namesakes.Count - 1 ? "back" : at == 1 ? "2nd" : "3rd")})";
    }

    /// <summary>The look of a fighter, without the light of the place.</summary>
    public FigureLook Of(Character fighter) => _parts.TryGetValue(fighter.ID, out var part) ? part.Look : FighterLooks.Of(fighter);

    /// <summary>How an enemy is introduced before the battle: as the leader, or as the first of its kind.</summary>
    public static FigureLook Introduce(BaseStage stage, StageMonster enemy) =>
        enemy.isBoss || enemy.monsterID == FindLeader(stage) ? FighterLooks.Of(enemy).AsLeader() : FighterLooks.Of(enemy).Another(GangOf(stage));

    /// <summary>The number of the first of each kind. Each stage has <see cref="Faces"/> of its own.</summary>
    static int GangOf(BaseStage stage) => StagePlace.Find(stage.stageId) is { } place ? (place.Number - 1) * Faces : 0;

    /// <summary>Makes the first possible enemy the leader. The others of a kind take turns at being one of two, those with several faces also from wave to wave.</summary>
    /// <param name="gang">The number of the first of each kind.</param>
    /// <param name="met">Those of the waves before.</param>
    static Part[] Give(List<StageMonster> enemies, string? leader, int gang, List<Part> met)
    {
        var parts = new List<Part>();
        foreach (var enemy in enemies)
        {
            var look = FighterLooks.Of(enemy);
            var isLeader = enemy.monsterID == leader && !parts.Exists(static part => part.IsLeader);
            IEnumerable<Part> before = look.HasOthers ? met.Concat(parts) : parts;
            parts.Add(new(enemy.monsterID, isLeader ? look.AsLeader() : look.Another(gang + before.Count(part => part.Enemy == enemy.monsterID) % Faces), isLeader));
        }
        met.AddRange(parts);
        return [.. parts];
    }

    /// <summary>The leader of the last wave of a stage, or null.</summary>
    public static string? FindLeader(BaseStage stage) => LeaderOf(stage, stage.eventBlockList[^1], isLast: true);

    /// <summary>The leader of the wave that is being fought. Works without a screen, too.</summary>
    public static Character? FindLeader(PlayCore battle)
    {
        if (!battle.Kind.IsStage || battle.currentStage is not { } stage || battle.wave > stage.eventBlockList.Count) return null;
        var leader = LeaderOf(stage, stage.eventBlockList[battle.wave - 1], battle.wave == stage.eventBlockList.Count);
        return battle.player2.fighterList.Find(enemy => enemy.IsStanding && enemy.characterData.monsterID == leader);
    }

    /// <summary>The leader of the last wave, or else its last enemy.</summary>
    public static StageMonster MasterOf(BaseStage stage)
    {
        var (last, leader) = (stage.eventBlockList[^1], FindLeader(stage));
        return last.enemyList.Find(enemy => enemy.monsterID == leader) ?? last.enemyList[^1];
    }

    /// <summary>In a boss wave, or a last wave that can call helpers: the enemy marked as boss, or else the strongest. At the end of a district: its master.</summary>
    static string? LeaderOf(BaseStage stage, BaseStage.EventBlock wave, bool isLast) =>
        (wave.isBossStage || isLast && stage.summonableEnemyList.Count > 1
            ? (wave.enemyList.Find(static enemy => enemy.isBoss) ?? wave.enemyList.MaxBy(static enemy => enemy.HP))?.monsterID : null)
        ?? (isLast && IsLast(stage) ? Masters.GetValueOrDefault(stage.zoneId).Enemy : null);

    static bool IsLast(BaseStage stage) => StagePlace.Find(stage.stageId) is { IsEvent: false } place
        && !StagePlace.All.Any(other => other.Zone == place.Zone && other.Difficulty == place.Difficulty && other.Number > place.Number);

    readonly record struct Part(string Enemy, FigureLook Look, bool IsLeader);
}
