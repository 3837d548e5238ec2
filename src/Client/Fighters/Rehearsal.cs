using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Fighters;

/// <summary>How far a team gets in a stage when it plays automatically. It fights there unseen, and the same team always gets as far.</summary>
/// <param name="Waves">The number of waves of the stage.</param>
/// <param name="Ends">For each fight the waves that were won. A fraction is added for the last one, the larger the less HP its enemies had left.</param>
sealed record Rehearsal(int Waves, IReadOnlyList<float> Ends)
{
    /// <summary>The number of fights.</summary>
    public const int Fights = 16;

    /// <summary>A team that wins this share of the fights gets through.</summary>
    const float Safe = .75f;

    /// <param name="after">The last seed that isn't used.</param>
    public static Rehearsal Of(GameHost game, string stage, IReadOnlyCollection<Fighter?> team, int fights = Fights, int after = 0) => Of(game.Content, game.Session.consul ?? new(), stage, team, fights, after);

    /// <summary>The same without a running game.</summary>
    public static Rehearsal Of(GameContent content, Consul settings, string stage, IReadOnlyCollection<Fighter?> team, int fights = Fights, int after = 0) =>
        new(StageLibrary.Create(stage)!.eventBlockList.Count, [.. Enumerable.Range(after + 1, fights).SideBySide().Select(seed =>
        {
            var battle = new PlayCore(new BattleSetup
            {
                Seed = (ulong)seed,
                Content = content,
                Settings = settings,
                Team = [.. team.OfType<Fighter>().Select(static fighter => fighter.Copy())],
                Stage = StageLibrary.Create(stage)!,
                AutoBattle = true,
            });
            battle.Run();
            return battle.HasWon ? float.PositiveInfinity : battle.Result.wave + 1f / (2 + battle.player2.fighterList.Sum(static enemy => enemy.HP));
        })]);

    int Wins => Ends.Count(float.IsPositiveInfinity);

    public bool IsSafe => Wins >= Safe * Ends.Count;

    /// <summary>The share of the waves that the team wins, on average.</summary>
    public float Progress => Ends.Average(end => Math.Min(MathF.Floor(end), Waves)) / Waves;

    /// <summary>How often this team gets further than another one. It is a half for two that are alike.</summary>
    public float Beats(Rehearsal other) => Ends.Average(end => other.Ends.Average(limit => end > limit ? 1 : end == limit ? .5f : 0));

    /// <summary>"wins 8 of 10 fights", or the wave that a team mostly gets to if it never wins.</summary>
    public string Tell() => Waves == 1 || Wins > 0 ? $"wins {10f * Wins / Ends.Count:0} of 10 fights" : $"mostly gets to wave {MathF.Floor(Ends.Order().ElementAt(Ends.Count / 2)) + 1:0} of {Waves}";
}
