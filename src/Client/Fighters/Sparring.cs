using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Fighters;

/// <summary>Runs battles between two of the player's teams without showing them, to find the stronger one.</summary>
static class Sparring
{
    /// <summary>The number of seeds. Each is fought from both sides.</summary>
    const int Fights = 25;

    /// <summary>How many fights run at the same time. The other processors are left to the screen and to the server in the same program.</summary>
    static readonly int Rings = Math.Max(1, Environment.ProcessorCount / 2);

    /// <summary>Fights for several entries of a list at the same time. The results keep its order.</summary>
    public static ParallelQuery<T> SideBySide<T>(this IEnumerable<T> all) => all.AsParallel().AsOrdered().WithDegreeOfParallelism(Rings);

    /// <summary>The share of the fights that a team wins. It is a half for two that are alike, and always the same for the same two.</summary>
    public static float Try(GameHost game, IReadOnlyCollection<Fighter?> team, IReadOnlyCollection<Fighter?> other) =>
        Try(game.Content, game.Session.consul ?? new(), team, other, Fights);

    /// <summary>The same for callers without a running game.</summary>
    /// <param name="fights">The number of seeds. A small difference needs more of them.</param>
    public static float Try(GameContent content, Consul settings, IReadOnlyCollection<Fighter?> team, IReadOnlyCollection<Fighter?> other, int fights)
    {
        var wins = 0;
        for (var seed = 1; seed <= fights; seed++)
        {
            if (Wins(content, settings, seed, team, other)) wins++;
            if (!Wins(content, settings, seed, other, team)) wins++;
        }
        return wins / (2f * fights);
    }

    static bool Wins(GameContent content, Consul settings, int seed, IEnumerable<Fighter?> team, IEnumerable<Fighter?> other)
    {
        var battle = new PlayCore(new BattleSetup
        {
            Seed = (ulong)seed,
            Content = content,
            Settings = settings,
            Team = [.. team.OfType<Fighter>().Select(static fighter => fighter.Copy())],
            Opponents = [.. other.OfType<Fighter>().Select(Double)],
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI),
            View = new Trainer(),
        });
        battle.Run();
        return battle.HasWon;
    }

    /// <summary>Plays both teams like automatic play, but uses ultimates as soon as they are ready, like people do.</summary>
    sealed class Trainer : IBattleView
    {
        void IBattleView.TurnStarted(Character fighter) => fighter.player.SetAutoBattle(false);

        void IBattleView.Ask(Player player, Character fighter)
        {
            if (fighter.ultimateSkill is not { } ultimate || player.GetRefusal(fighter, ultimate).Length > 0
                || player.UseSkill(fighter, ultimate, Aim.Of(fighter, ultimate).Choose(fighter.Whim)).Length > 0) player.SetAutoBattle(true);
        }
    }

    /// <summary>Most fighters are in both teams, and a battle needs unique ids.</summary>
    static Fighter Double(Fighter fighter)
    {
        var copy = fighter.Copy();
        copy.fighter_id = -fighter.fighter_id;
        return copy;
    }
}
