using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What the enemies have done to the player's team in a fight. After a defeat, the worst of it is named.</summary>
public sealed class Toll
{
    /// <summary>Fewer turns that were lost to stuns don't decide a fight.</summary>
    const int ManyTurns = 4;

    readonly List<(string Striker, string Victim, int Damage)> _blows = [];
    readonly List<string> _lostTurns = [];

    public void Count(Character striker, Character victim, int damage) => _blows.Add((FighterWords.NameOf(striker), FighterWords.NameOf(victim), damage));

    public void CountLostTurn(Character fighter) => _lostTurns.Add(FighterWords.NameOf(fighter));

    /// <summary>"Stuns cost you 5 turns, most of them Anvil's", or which enemies have taken the most HP. Empty if nobody was hurt.</summary>
    public string Tell()
    {
        if (_lostTurns.Count >= ManyTurns)
            return $"Stuns cost you <color=bad>{_lostTurns.Count} turns</color>, most of them {_lostTurns.CountBy(static name => name).MaxBy(static one => one.Value).Key}'s";
        if (_blows.GroupBy(static blow => blow.Striker).MaxBy(Sum) is not { } worst) return "";
        return $"<color=bad>{worst.Key}</color> hurt you most: {Sum(worst)} DMG, most of it to {worst.GroupBy(static blow => blow.Victim).MaxBy(Sum)!.Key}";
    }

    static int Sum(IEnumerable<(string Striker, string Victim, int Damage)> blows) => blows.Sum(static blow => blow.Damage);
}
