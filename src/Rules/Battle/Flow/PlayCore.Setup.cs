using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

public sealed partial class PlayCore
{
    List<BaseStage.EventBlock> _waves;
    /// <summary>Gives each fighter the dice of its script.</summary>
    Dice _whims;

    int _fighters;
    bool _enemiesAreComing;

    Tally CreateTally(int side) => new(
        new(Kind, side) { maxWaveCount = _waves.Count },
        new() { stage_id = currentStage?.stageId ?? "", stage_index = currentStage?.stageIndex ?? 0 });

    List<Character.CharacterData> Enlist(IEnumerable<Fighter> team)
    {
        var list = new List<Character.CharacterData>();
        foreach (var fighter in team)
        {
            // Live battles use default stats. They are set on a copy, so that the player's own record keeps its values.
            var record = Kind.IsLive ? fighter.Copy() : fighter;
            record.isDefaultStats = Kind.IsLive;
            var data = Character.GetCharacterDataByFighter(record, currentStage?.isTournament ?? false, content);
            // The tutorial announces who comes first, so spirit and speed are fixed.
            if (IsLesson && data.characterType is (Fighter.Class.AllRounder or Fighter.Class.Bodyguard))
                (data.SP, data.Speed) = (20, data.characterType == Fighter.Class.AllRounder ? 200 : 100);
            list.Add(data);
        }
        return list;
    }

    /// <summary>The same recruit can be in several places, so each gets an ID of its own.</summary>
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
        var elements = Tables.MasterElementData.GetTeamElement(fighters.Select(fighter => fighter.characterElement));
        var player = new Player(this, side) { AI = ai, Elements = elements };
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
        var fighter = new Character(this, player) { Number = ++_fighters, Whim = _whims.Fork() };
        fighter.SetData(data, elements);
        fighter.positionInTeam = fighter.positionInTeam_before = place;
        fighter.Look = view.CreateLook(fighter);
        fighter.Place(onField);
        fighter.OnPositionChange(after: 4);
        fighter.Look.Refresh();
        return fighter;
    }

    /// <summary>Adds a fighter during the battle: a helper, a decoy, or a fallen one that returns with half its HP.</summary>
    /// <param name="revived">The fighter has fallen before.</param>
    /// <param name="from">The place where it appears before it walks to its own.</param>
    public Character AddFighter(Player player, int position, Character.CharacterData data, bool revived = false, int? from = null)
    {
        data.side = player.side;
        var fighter = CreateCharacter(player, position, data, revived ? player.Elements : [], onField: true);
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

    /// <summary>Brings in an enemy that the stage keeps ready. Does nothing if the team is full.</summary>
    public void SummonNewEnemy(Character fighter, int position, string monsterId)
    {
        var team = fighter.player.fighterList;
        fighter.HasCalled = true;
        if (team.Count >= Team.Size) return;
        // It appears behind the others, because its place in front is still taken, perhaps by the caller itself.
        foreach (var enemy in currentStage?.summonableEnemyList ?? [])
            if (enemy.monsterID == monsterId) AddFighter(fighter.player, position, enemy.ConvertToCharacterData(dice), from: team.Sum(static mate => mate.size));
    }

    /// <summary>Starts the fight once all new enemies have arrived.</summary>
    internal void EnemyArrived()
    {
        if (gameEnd || !_enemiesAreComing || player2.fighterList.Exists(enemy => enemy.moveState == Character.MoveState.StandWaitToFight)) return;
        ForceChangeState(GameState.StartGame);
    }

    void StartGame()
    {
        _enemiesAreComing = false;
        fighterAttackQueueList.Clear();
        // The team has kept walking until now. Enemies stop when they arrive.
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
