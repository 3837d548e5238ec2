namespace Dorvane.Rules.Battle;

/// <summary>Counts the points of one side of a battle. A stage pays for damage, waves, survivors and speed; the arena for damage and criticals.</summary>
public sealed class ScoreManager(BattleKind kind, int side)
{
    /// <summary>What a stage pays for each wave but the last, for each survivor, and for each turn less than so many.</summary>
    const int PointsOfWave = 1000, PointsOfSurvivor = 500, PointsOfTurn = 20, MostTurns = 100;

    const float PointsOfDamage = .2f;

    public int maxWaveCount { get; init; }
    public int passedWaveCount { get; private set; }
    public int totalScore { get; private set; }
    /// <summary>The turns that are left to be paid. Falls with every round and skill.</summary>
    public int totalScore_TurnAndSkill { get; set; } = MostTurns;
    int _fighters, _enemies;

    internal ScoreManager Copy() => (ScoreManager)MemberwiseClone();

    internal void CountTeams(int first, int second) => (_fighters, _enemies) = side == 1 ? (first, second) : (second, first);

    public void TurnAndSkill()
    {
        if (kind.IsStage) totalScore_TurnAndSkill = Math.Max(0, totalScore_TurnAndSkill - 1);
    }

    public void DamageDone(int damage) => totalScore += (int)(damage * PointsOfDamage);

    public void ClearWave()
    {
        passedWaveCount++;
        totalScore += PointsOfWave;
    }

    public void Survive()
    {
        if (kind.IsStage) totalScore += PointsOfSurvivor;
    }

    /// <summary>Counts a hit in the arena. Only a fighter's first ten criticals count, and only in live battles do they cost the other side points.</summary>
    public void Hit(Character attacker, Character target, int damage, bool critical)
    {
        if (!kind.IsArena) return;
        if (attacker.side == side)
        {
            totalScore += Math.Min(damage, 1000);
            if (critical && attacker.landCri++ < 10) totalScore += 50;
        }
        else if (critical && kind.IsLive && target.damagedFromCri++ < 10)
        {
            totalScore -= 25;
        }
    }

    /// <summary>The points of a victory on a stage.</summary>
    /// <param name="turns">Rounds and skills.</param>
    public static int OfVictory(int waves, int survivors, int damage, float turns) =>
        PointsOfWave * Math.Max(0, waves - 1) + PointsOfSurvivor * survivors + (int)(damage * PointsOfDamage) + (int)(PointsOfTurn * Math.Max(0, MostTurns - turns));

    public int GetTotalScore(List<Character> selfTeam, List<Character> enemyTeam)
    {
        if (kind.IsStage) return totalScore <= 0 ? 0 : Math.Max(100, totalScore + totalScore_TurnAndSkill * PointsOfTurn);
        if (!kind.IsArena) return 0;
        // Decoys don't count, and additional helpers can't make the losses negative.
        static int Fallen(int began, List<Character> team) => Math.Max(0, began - team.Count(static fighter => !fighter.isDummy));
        static int Shaken(List<Character> team) => team.Count(static fighter => fighter.enterLastStand > 0);
        int deadSelf = Fallen(_fighters, selfTeam), deadEnemy = Fallen(_enemies, enemyTeam);
        return Math.Max(0, totalScore + (deadEnemy + Shaken(enemyTeam) - deadSelf) * 100 + deadEnemy * 200 - (deadSelf + Shaken(selfTeam)) * 50);
    }
}
