using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle;

public sealed partial class PlayCore
{
    bool _bossMusic;

    /// <summary>What the battle has come to; complete as soon as <see cref="gameEnd"/> is set.</summary>
    public readonly StageResult Result = new();

    public bool HasWon => gameEnd && Result.isPassed;

    static bool IsBeaten(Player player) => !player.fighterList.Exists(static fighter => !fighter.isDummy);

    internal void OnFighterDie(Character fighter)
    {
        view.FighterLeft(fighter);
        if (gameEnd) return;
        if (IsBeaten(player1)) Defeat();
        else if (IsBeaten(player2))
        {
            if (_waves.Count > 0) MoveToNextWave();
            else
            {
                foreach (var survivor in player1.fighterList)
                    if (!survivor.isDummy) score.Survive();
                Victory();
            }
        }
    }

    void MoveToNextWave()
    {
        _enemiesAreComing = true;
        Quests.max_round_use = Math.Max(Quests.max_round_use, round);
        (round, wave, hasPlayerLastStand, skillUsed, skillUser, _acting) = (0, wave + 1, false, null, null, null);
        fighterAttackQueueList.Clear();
        queueStateList.Clear();
        StopAsking();
        foreach (var fighter in player1.fighterList)
        {
            fighter.skillUseCount.Clear();
            fighter.Look.SetAnimation(Pose.Walk);
        }

        var next = _waves[0];
        view.WalkToNextWave(next.isBossStage);
        if (next.isBossStage)
        {
            sound.PlaySFX("GAME_BOSS", .2f);
            sound.PlayBGM(next.bossBgm.Length > 0 ? next.bossBgm : "STG009", next.bossBgm.Length > 0 ? 2.5f : 0);
        }
        else if (_bossMusic)
        {
            sound.PlayBGM(currentStage!.bgmPath);
        }
        _bossMusic = next.isBossStage;
        score.ClearWave();

        foreach (var dummy in player2.fighterList) dummy.Look.Remove();
        player2 = CreatePlayer(2, true, NextEnemies(), onField: false);
        if (next.isBossStage && player2.fighterList.Find(static enemy => enemy.isBoss) is { } boss)
            clock.After(this, 3.2f, () =>
            {
                view.BossEntered(boss);
                sound.PlaySFX("GAME_ENTERING");
                sound.PlaySFXFromPath(next.bossSfx);
            });
    }

    /// <summary>The first of victory and defeat decides.</summary>
    public void Victory() => End(won: true);

    public void Defeat() => End(won: false);

    /// <summary>The player leaves: whatever was won in time is lost.</summary>
    public void GiveUp()
    {
        score.totalScore_TurnAndSkill = 0;
        Defeat();
    }

    void End(bool won)
    {
        if (gameEnd) return;
        gameEnd = true;
        queueStateList.Clear();
        StopAsking();
        Quests.max_round_use = Math.Max(Quests.max_round_use, round);

        var standing = player1.fighterList.Count(static fighter => fighter.IsStanding && !fighter.isDummy);
        Result.gameMode = (int)Kind.Mode;
        Result.score = score.GetTotalScore(player1.fighterList, player2.fighterList);
        Result.isPassed = won;
        Result.fighterCritical = fighterCritical;
        Result.fighterEnterRageMode = fighterEnterRageMode;
        Result.saveFighterFromLastStand = saveFighterFromLastStand;
        Result.hasFighterLastStand = hasPlayerLastStand;
        Result.isFlawlessVictory = won && standing > 3;
        Result.progress = won ? 100 : Kind.IsStage && score.maxWaveCount > 0 ? score.passedWaveCount * 100 / score.maxWaveCount : 0;
        Result.wave = Kind.IsArena && !won ? 1 : score.passedWaveCount;
        Result.battleResult = won ? 2 : 0;
        Result.resultRate = won ? 1 + (standing > 3 ? 1 : 0) + (hasPlayerLastStand ? 0 : 1) : 0;
        view.Ended(won);
        clock.Start(this, Closing(won));
    }

    IEnumerator<float> Closing(bool won)
    {
        yield return .7f;
        sound.PlaySFX(won ? "GAME_VICTORY" : "GAME_DEFEAT");
        yield return .3f;
        if (won)
            foreach (var fighter in player1.fighterList) fighter.Look.SetAnimation(Pose.Taunt);
        yield return .8f;
        sound.PlaySFX(won ? "GAME_MISSIONCLEARED" : "GAME_GAMEOVER");
        yield return 1.7f;
        sound.StopBGM();
        view.Leave(won);
    }
}
