/*
 * Takes the battle from one wave of enemies to the next and brings it to its end. OnFighterDie
 * looks at both teams after a fall and chooses between defeat, the next wave and victory. While a
 * new wave walks in, no turn state is queued, and EnemyArrived starts the fight through
 * _enemiesAreComing. Victory, Defeat and GiveUp all lead to End, which lets only the first result
 * count, fills the tallies of both sides and leaves the final scene to the clock.
 */
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Rules.Battle;

public sealed partial class PlayCore
{
    bool _bossMusic;

    /// <summary>Score, quest counters and result of a side.</summary>
    public Tally GetTally(int side) => _tallies[side - 1];

    // Against the computer the player is always side 1.
    public ScoreManager score => _tallies[0].Score;
    public QuestManager Quests => _tallies[0].Quests;
    public StageResult Result => _tallies[0].Result;
    public bool HasWon => gameEnd && Result.isPassed;

    /// <summary>Nobody comes after the enemies that are here.</summary>
    public bool IsLastWave => _waves.Count == 0;

    /// <summary>
    /// Dummies don't count, so a team of nothing but dummies is beaten, as is an empty one.
    /// </summary>
    static bool IsBeaten(Player player) => !player.fighterList.Exists(static fighter => !fighter.isDummy);

    /// <summary>
    /// The fallen fighter must already be out of its team's list, or the team doesn't count as
    /// beaten. Side 1 is checked first, so if both teams are gone, side 2 wins.
    /// </summary>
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
                // Survivors score before Victory, because End adds up the totals.
                foreach (var survivor in player1.fighterList)
                    if (survivor is { IsStanding: true, isDummy: false }) score.Survive();
                Victory();
            }
        }
    }

    void MoveToNextWave()
    {
        _enemiesAreComing = true;
        // Must come before round goes back to 0, or the rounds of this wave are lost.
        CountRounds();
        (round, wave, Result.hasFighterLastStand, skillUsed, skillUser, _acting) = (0, wave + 1, false, null, null, null);
        fighterAttackQueueList.Clear();
        queueStateList.Clear();
        StopAsking();
        foreach (var fighter in player1.fighterList)
        {
            fighter.skillUseCount.Clear();
            // A wave ends in the middle of a round, which would otherwise never take back what it did to speed.
            fighter.ResetToBaseStatus();
            fighter.LeaveWave();
            fighter.Look.SetAnimation(Pose.Walk);
        }

        // Read before NextEnemies takes the wave off the list.
        var next = _waves[0];
        view.WalkToNextWave(next.isBossStage);
        PlayMusicOf(next);
        score.ClearWave();

        foreach (var dummy in player2.fighterList) dummy.Look.Remove();
        player2 = CreatePlayer(2, true, NextEnemies(), onField: false);
        if (next.isBossStage) AnnounceBoss(next);
    }

    /// <summary>
    /// The stage's music starts again only after a boss wave; between two ordinary waves it plays
    /// on.
    /// </summary>
    void PlayMusicOf(BaseStage.EventBlock next)
    {
        if (next.isBossStage)
        {
            sound.PlaySFX("GAME_BOSS", .2f);
            sound.PlayBGM(next.bossBgm.Length > 0 ? next.bossBgm : "STG009", next.bossBgm.Length > 0 ? 2.5f : 0);
        }
        else if (_bossMusic)
        {
            sound.PlayBGM(currentStage!.Music);
        }
        _bossMusic = next.isBossStage;
    }

    /// <summary>
    /// Needs the new player2, since it looks there for the first fighter with the boss's monsterID.
    /// Without a match nothing is announced.
    /// </summary>
    void AnnounceBoss(BaseStage.EventBlock next)
    {
        if (next.enemyList.Find(static enemy => enemy.isBoss) is not { } master || player2.fighterList.Find(enemy => enemy.monsterID == master.monsterID) is not { } boss) return;
        clock.After(this, 3.2f, () =>
        {
            view.BossEntered(boss);
            sound.PlaySFX("GAME_ENTERING");
            sound.PlaySFXFromPath(next.bossSfx);
        });
    }

    /// <summary>Side 1 wins, unless the battle has already ended.</summary>
    public void Victory() => End(winner: 1);

    public void Defeat() => End(winner: 2);

    public void GiveUp() => GiveUp(1);

    /// <summary>A player leaves the battle, and loses the points for speed.</summary>
    public void GiveUp(int side)
    {
        // Set before End, which computes the total score.
        GetTally(side).Score.totalScore_TurnAndSkill = 0;
        End(GetEnemySide(side));
    }

    void End(int winner)
    {
        if (gameEnd) return;
        gameEnd = true;
        queueStateList.Clear();
        clock.Stop(this);
        StopAsking();
        CountRounds();
        foreach (var player in (ReadOnlySpan<Player>)[player1, player2]) Conclude(player, winner == player.side);
        if (Kind.IsArena) (_tallies[0].Result.enemyScore, _tallies[1].Result.enemyScore) = (_tallies[1].Result.score, _tallies[0].Result.score);
        clock.Start(this, Closing(winner == view.Side));
    }

    /// <summary>
    /// Keeps the longest wave: waves of 4, 7 and 3 rounds leave 7.
    /// </summary>
    void CountRounds()
    {
        foreach (var tally in _tallies) tally.Quests.max_round_use = Math.Max(tally.Quests.max_round_use, round);
    }

    void Conclude(Player player, bool won)
    {
        var (score, result) = (GetTally(player.side).Score, GetTally(player.side).Result);
        var standing = player.fighterList.Count(static fighter => fighter.IsStanding && !fighter.isDummy);
        result.gameMode = (int)Kind.Mode;
        result.score = score.GetTotalScore(player.fighterList, GetEnemies(player.side));
        result.isPassed = won;
        result.fighterCritical = fighterCritical;
        result.fighterEnterRageMode = fighterEnterRageMode;
        result.saveFighterFromLastStand = saveFighterFromLastStand;
        result.isFlawlessVictory = won && standing > 3;
        // Whole percent, rounded down: a stage lost after 2 of 3 waves gives 66.
        result.progress = won ? 100 : Kind.IsStage && score.maxWaveCount > 0 ? score.passedWaveCount * 100 / score.maxWaveCount : 0;
        result.wave = Kind.IsArena && !won ? 1 : score.passedWaveCount;
        result.battleResult = won ? 2 : 0;
        // A win rates 1 to 3: one point for winning, one for at least four standing, one if
        // hasFighterLastStand is false. MoveToNextWave resets that flag for side 1, so there only
        // the last wave matters.
        result.resultRate = won ? 1 + (standing > 3 ? 1 : 0) + (result.hasFighterLastStand ? 0 : 1) : 0;
    }

    /// <summary>Seconds to read why a stranded fighter has lost, and to see it fall.</summary>
    public const float StrandedTime = 2.4f, FallTime = 2.6f;

    /// <summary>
    /// Each yielded number is a wait in seconds, 3.5 in all, or 8.5 with a stranded fighter. Run
    /// stops at gameEnd, so this plays only if time is advanced further.
    /// </summary>
    IEnumerator<float> Closing(bool won)
    {
        if (Stranded is not null)
        {
            view.Stranded(Stranded);
            yield return StrandedTime;
            ShowLastBlow(Stranded);
            yield return FallTime;
        }
        view.Ended(won);
        yield return .7f;
        sound.PlaySFX(won ? "GAME_VICTORY" : "GAME_DEFEAT");
        yield return .3f;
        if (won)
            foreach (var fighter in GetFighterList(view.Side)) fighter.Look.SetAnimation(Pose.Taunt);
        yield return .8f;
        sound.PlaySFX(won ? "GAME_MISSIONCLEARED" : "GAME_GAMEOVER");
        yield return 1.7f;
        sound.StopBGM();
        view.Leave(won);
    }
}
