namespace Dorvane.Rules.Battle;

/// <summary>Counts the points of one side of a battle. A stage pays for damage, waves, survivors and speed; the arena for damage and criticals.</summary>
public sealed class ScoreManager(BattleKind kind, int side)
{
    public int maxWaveCount { get; init; }
    public int passedWaveCount { get; private set; }
    public int totalScore { get; private set; }
    /// <summary>Falls with every round and skill. Each point left at the end is worth 20 in the score.</summary>
    public int totalScore_TurnAndSkill { get; set; } = 100;
    int _fighters, _enemies;

    internal void CountTeams(int first, int second) => (_fighters, _enemies) = side == 1 ? (first, second) : (second, first);

    public void TurnAndSkill()
    {
        if (kind.IsStage) totalScore_TurnAndSkill = Math.Max(0, totalScore_TurnAndSkill - 1);
    }

    public void DamageDone(int damage) => totalScore += (int)(damage * .2f);

    public void ClearWave()
    {
        passedWaveCount++;
        totalScore += 1000;
    }

    public void Survive()
    {
        if (kind.IsStage) totalScore += 500;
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

    public int GetTotalScore(List<Character> selfTeam, List<Character> enemyTeam)
    {
        if (kind.IsStage) return totalScore <= 0 ? 0 : Math.Max(100, totalScore + totalScore_TurnAndSkill * 20);
        if (!kind.IsArena) return 0;
        // Decoys don't count, and additional helpers can't make the losses negative.
        static int Fallen(int began, List<Character> team) => Math.Max(0, began - team.Count(static fighter => !fighter.isDummy));
        static int Shaken(List<Character> team) => team.Count(static fighter => fighter.enterLastStand > 0);
        int deadSelf = Fallen(_fighters, selfTeam), deadEnemy = Fallen(_enemies, enemyTeam);
        return Math.Max(0, totalScore + (deadEnemy + Shaken(enemyTeam) - deadSelf) * 100 + deadEnemy * 200 - (deadSelf + Shaken(selfTeam)) * 50);
    }
}
