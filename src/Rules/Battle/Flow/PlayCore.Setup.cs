using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Rules.Battle;

public sealed partial class PlayCore
{
    readonly List<BaseStage.EventBlock> _waves;
    bool _enemiesAreComing;

    Tally CreateTally(int side) => new(
        new(Kind, side) { maxWaveCount = _waves.Count },
        new() { stage_id = currentStage?.stageId ?? "", stage_index = currentStage?.stageIndex ?? 0 });

    List<Character.CharacterData> Enlist(IEnumerable<Fighter> team)
    {
        var list = new List<Character.CharacterData>();
        foreach (var fighter in team)
        {
            // Two people meet on equal terms; the player's own record keeps what it has grown to.
            var record = Kind.IsLive ? fighter.Copy() : fighter;
            record.isDefaultStats = Kind.IsLive;
            var data = Character.GetCharacterDataByFighter(record, currentStage?.isTournament ?? false, content);
            // The tutorial tells its player who comes first.
            if (currentStage is { hasTutorial: true } && data.characterType is (Fighter.Class.AllRounder or Fighter.Class.Bodyguard))
                (data.SP, data.Speed) = (20, data.characterType == Fighter.Class.AllRounder ? 200 : 100);
            list.Add(data);
        }
        return list;
    }

    /// <summary>The same record can stand in several places, where each needs a name of its own.</summary>
    static List<Character.CharacterData> Enlist(IEnumerable<Character.CharacterData> recruits) =>
        [.. recruits.Select(static (recruit, place) => recruit with { ID = $"{recruit.ID} {recruit.side}{place}", size = 1 })];

    List<Character.CharacterData> NextEnemies()
    {
        if (_waves.Count == 0) return [];
        var enemies = _waves[0].enemyList.Select(enemy => enemy.ConvertToCharacterData(dice)).ToList();
        _waves.RemoveAt(0);
        return enemies;
    }

    Player CreatePlayer(int side, bool ai, List<Character.CharacterData> fighters, bool onField)
    {
        var player = new Player(this, side) { AI = ai };
        var elements = Tables.MasterElementData.GetTeamElement(fighters.Select(fighter => fighter.characterElement));
        var place = 0;
        foreach (var data in fighters.Take(Team.Size))
        {
            data.side = side;
            player.fighterList.Add(CreateCharacter(player, place, data, elements, onField));
            place += Math.Max(1, data.size);
        }
        return player;
    }

    Character CreateCharacter(Player player, int place, Character.CharacterData data, List<string> elements, bool onField)
    {
        var fighter = new Character(this, player);
        fighter.SetData(data, elements);
        fighter.positionInTeam = fighter.positionInTeam_before = place;
        fighter.Look = view.CreateLook(fighter);
        fighter.Place(onField);
        fighter.OnPositionChange(after: 4);
        fighter.Look.Refresh();
        return fighter;
    }

    /// <summary>Puts another fighter into a team: a helper, a decoy, or a fallen one that rises with half its HP.</summary>
    /// <param name="player">The team.</param>
    /// <param name="position">Its place there.</param>
    /// <param name="data">Who comes.</param>
    /// <param name="revived">It has fallen before.</param>
    /// <param name="from">Where it appears before it takes its place.</param>
    public Character AddFighter(Player player, int position, Character.CharacterData data, bool revived = false, int? from = null)
    {
        data.side = player.side;
        var fighter = CreateCharacter(player, position, data, revived ? player.fighterList.FirstOrDefault()?.teamElements ?? [] : [], onField: true);
        if (revived)
        {
            fighter.HP = fighter.maxHP / 2;
            player.fighterDeadList.RemoveAll(dead => dead.ID == fighter.ID);
        }
        if (from is { } free) fighter.StandAt(free);
        fighter.Look.Appear();
        // Team-mates may have fallen since the place was chosen.
        player.fighterList.Insert(Math.Min(position, player.fighterList.Count), fighter);
        player.ReAssignPositionInTeam();
        player.SortFigther();
        return fighter;
    }

    /// <summary>Calls an enemy that the stage keeps ready. A full team gets no help.</summary>
    public void SummonNewEnemy(Character fighter, int position, string monsterId)
    {
        var team = fighter.player.fighterList;
        if (team.Count >= Team.Size) return;
        // In front somebody is still in the way, perhaps the caller itself.
        foreach (var enemy in currentStage?.summonableEnemyList ?? [])
            if (enemy.monsterID == monsterId) AddFighter(fighter.player, position, enemy.ConvertToCharacterData(dice), from: team.Sum(static mate => mate.size));
    }

    /// <summary>The last of the new enemies is in its place, as they all come the same way.</summary>
    internal void EnemyArrived()
    {
        if (gameEnd || !_enemiesAreComing || player2.fighterList.Exists(enemy => enemy.moveState == Character.MoveState.StandWaitToFight)) return;
        ForceChangeState(GameState.StartGame);
    }

    void StartGame()
    {
        _enemiesAreComing = false;
        fighterAttackQueueList.Clear();
        // The team has walked on until now; each enemy stands since it arrived.
        foreach (var fighter in player1.fighterList) fighter.Look.SetAnimation(Pose.Idle);
        view.FightStarted();
        ChangeState(GameState.FighterSpeaking);
    }

    void FighterSpeaking()
    {
        var spoke = false;
        foreach (var enemy in player2.fighterList)
            if (enemy.greetingMessage.Length > 0)
            {
                enemy.Look.Speak(enemy.greetingMessage);
                sound.PlaySFX("UI_POPUP");
                spoke = true;
            }
        ChangeState(GameState.StartFighterTurn, spoke ? 3 : 0);
    }
}
