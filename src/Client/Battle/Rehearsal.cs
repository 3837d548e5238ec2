using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Battle;

/// <summary>How far a team gets in a stage when it plays automatically. It fights there unseen, and the same team always gets as far.</summary>
/// <param name="Waves">The number of waves of the stage.</param>
/// <param name="Ends">For each fight the waves that were won. A fraction is added for the last one, the larger the less HP its enemies had left.</param>
sealed record Rehearsal(int Waves, IReadOnlyList<float> Ends)
{
    /// <summary>The number of fights that is enough to compare teams, and the number for what the player reads, which must depend less on luck.</summary>
    public const int Fights = 16, ToldFights = 4 * Fights;

    /// <summary>A team that wins this share of the fights gets through.</summary>
    const float Safe = .75f;

    /// <summary>For a team that wins more seldom, the player reads how far it gets instead.</summary>
    const float Seldom = .15f;

    /// <param name="after">The last seed that isn't used.</param>
    public static Rehearsal Of(GameHost game, string stage, IReadOnlyCollection<Fighter?> team, int fights = Fights, int after = 0) =>
        Of(game.Content, game.Session.consul ?? new(), stage, team, fights, after);

    /// <summary>The same with enough fights for what the player is told. A team that wins all of the first ones is known to be strong enough at once.</summary>
    public static Rehearsal Judge(GameHost game, string stage, IReadOnlyCollection<Fighter?> team)
    {
        var first = Of(game, stage, team);
        return first.Wins == 1 ? first : first with { Ends = [.. first.Ends, .. Of(game, stage, team, ToldFights - Fights, after: Fights).Ends] };
    }

    /// <summary>The same without a running game.</summary>
    public static Rehearsal Of(GameContent content, Consul settings, string stage, IReadOnlyCollection<Fighter?> team, int fights = Fights, int after = 0) =>
        new(StageLibrary.Create(stage)!.eventBlockList.Count, [.. Enumerable.Range(after + 1, fights).SideBySide().Select(seed =>
        {
            var setup = new BattleSetup
            {
                Seed = (ulong)seed,
                Content = content,
                Settings = settings,
                Team = [.. team.OfType<Fighter>().Select(static fighter => fighter.Copy())],
                Stage = StageLibrary.Create(stage)!,
            };
            setup.Stage.Seed = setup.Seed;
            var battle = Repetition.GoOn(setup, [], lastWave: int.MaxValue, static fighter => AutoChoice.Find(fighter))!;
            return battle.HasWon ? float.PositiveInfinity : battle.Result.wave + 1f / (2 + battle.player2.fighterList.Sum(static enemy => enemy.HP));
        })]);

    public float Wins => Ends.Count(float.IsPositiveInfinity) / (float)Ends.Count;

    public bool IsSafe => Wins >= Safe;

    public int WinsOfTen => (int)MathF.Round(10 * Wins);

    /// <summary>The share of the waves that the team wins, on average.</summary>
    public float Progress => Ends.Average(end => Math.Min(MathF.Floor(end), Waves)) / Waves;

    /// <summary>How often this team gets further than another one. It is a half for two that are alike.</summary>
    public float Beats(Rehearsal other) => Ends.Average(end => other.Ends.Average(limit => end > limit ? 1 : end == limit ? .5f : 0));

    /// <summary>"wins 8 of 10 fights", or between which waves half of the fights end, if the team hardly ever wins: "mostly gets to wave 9 to 12 of 12".</summary>
    public string Tell() => TellsWins ? $"{TellWins()} fights" : $"mostly gets to {TellWaves()} of {Waves}";

    /// <summary>The same about a team that gets further than another one: "wins 8 of 10", "gets to wave 11 or 12". Null if the other one is told to win as often.</summary>
    public string? TellAfter(Rehearsal before)
    {
        if (before.TellsWins) return WinsOfTen > before.WinsOfTen ? TellWins() : null;
        return TellsWins ? TellWins() : TellWaves() is var waves && waves == before.TellWaves() ? "gets further" : $"gets to {waves}";
    }

    /// <summary>The player would read a lower number than for another team.</summary>
    public bool IsToldAsWorseThan(Rehearsal before) => before.TellsWins ? WinsOfTen < before.WinsOfTen : Beats(before) < .5f;

    /// <summary>The player reads how many fights the team wins, and not how far it gets.</summary>
    public bool TellsWins => Waves == 1 || Wins >= Seldom;

    string TellWins() => $"wins {WinsOfTen} of 10";

    string TellWaves()
    {
        var ends = Ends.Select(end => (int)Math.Min(MathF.Floor(end) + 1, Waves)).Order().ToList();
        var (first, last) = (ends[ends.Count / 4], ends[ends.Count * 3 / 4]);
        return $"wave {first}{(last > first + 1 ? $" to {last}" : last > first ? $" or {last}" : "")}";
    }
}
