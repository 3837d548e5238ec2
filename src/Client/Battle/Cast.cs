using Dorvane.Art.Figures;
using Dorvane.Art.Scenery;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle;

/// <summary>How everybody in a battle looks: in the light of its place, and one of a wave as its leader. That is for the eye alone: no rule, number or name knows of leaders.</summary>
public sealed class Cast
{
    /// <summary>Who has the last word in the last stage of a district, where no boss is called out.</summary>
    static readonly Dictionary<int, string> Masters = new()
    {
        [1] = "ENE004",
        [2] = "ENE002_DEM",
        [3] = "ENE011",
        [4] = "ENE006",
        [5] = "ENE004",
        [6] = "ENE015",
        [7] = "ENE014",
        [8] = "ENE011",
        [9] = "ENE009",
        [10] = "ENE010",
    };

    /// <summary>The leader of each wave; null where there is none.</summary>
    readonly StageMonster?[] _leaders;

    /// <summary>Who comes with another of the same kind.</summary>
    readonly StageMonster[] _pairs;

    /// <summary>Everybody who has come in the wave, by their own names, and who of them is the second of a kind.</summary>
    readonly List<(string Id, string Kind)> _entered = [];
    readonly HashSet<string> _twins = [];
    int _wave;
    string? _leader;

    /// <param name="stage">Where they fight.</param>
    /// <param name="wave">The first one, from 1.</param>
    public Cast(BaseStage stage, int wave)
    {
        var waves = stage.eventBlockList;
        (Place, _wave) = (Atmosphere.Of(stage.bgPath), Math.Min(wave, waves.Count) - 1);
        _leaders = [.. waves.Select(static wave => wave.isBossStage ? wave.enemyList.Find(static enemy => enemy.isBoss) : null)];
        if (_leaders.Length > 0 && IsLast(stage)) _leaders[^1] ??= waves[^1].enemyList.Find(enemy => enemy.monsterID == Masters.GetValueOrDefault(stage.zoneId));
        _pairs = [.. waves.SelectMany((wave, place) => wave.enemyList.GroupBy(static enemy => enemy.monsterID)
            .Where(kind => kind.Count() > (kind.Key == _leaders[place]?.monsterID ? 2 : 1)).Select(static kind => kind.First())).DistinctBy(static enemy => enemy.monsterID)];
    }

    public Atmosphere Place { get; }

    /// <summary>Those who look otherwise than their kind.</summary>
    public IEnumerable<FigureLook> Special => _leaders.OfType<StageMonster>().Select(static leader => FighterLooks.Of(leader).AsLeader()).Concat(_pairs.Select(static one => FighterLooks.Of(one).AsTwin()));

    public void NextWave()
    {
        (_wave, _leader) = (_wave + 1, null);
        _entered.Clear();
    }

    /// <summary>Of several who could be the leader, it is the first to come. Of the others every second one differs a little.</summary>
    public void Enter(Character fighter)
    {
        if (fighter.side != 2 || fighter.fighter is not null || _entered.Exists(one => one.Id == fighter.ID)) return;
        if (_leader is null && _wave < _leaders.Length && _leaders[_wave]?.monsterID == fighter.monsterID) _leader = fighter.ID;
        else if (_entered.Count(one => one.Kind == fighter.monsterID) % 2 == 1 && Array.Exists(_pairs, one => one.monsterID == fighter.monsterID)) _twins.Add(fighter.ID);
        if (_leader != fighter.ID) _entered.Add((fighter.ID, fighter.monsterID));
    }

    public bool IsLeader(Character fighter) => fighter.side == 2 && fighter.ID == _leader;

    /// <summary>Who it is. The light of the place comes on top.</summary>
    public FigureLook Of(Character fighter)
    {
        var look = FighterLooks.Of(fighter);
        return IsLeader(fighter) ? look.AsLeader() : fighter.side == 2 && _twins.Contains(fighter.ID) ? look.AsTwin() : look;
    }

    static bool IsLast(BaseStage stage) => StagePlace.Find(stage.stageId) is { IsEvent: false } place
        && !StagePlace.All.Any(other => other.Zone == place.Zone && other.Difficulty == place.Difficulty && other.Number > place.Number);
}
