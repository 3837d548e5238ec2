using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Widgets;

/// <summary>Shows in advance how a step, such as a new level or item, would change a fighter in its next battle, beside its team-mates.</summary>
public sealed class FighterForecast
{
    /// <summary>Where <see cref="TellBlows"/> stops searching: this much more attack raises the damage of any skill.</summary>
    const int MostAttack = 200;

    /// <summary>One more point of damage, for the weakest and the hardest blow together.</summary>
    const int OnePoint = 2;

    /// <summary>What accuracy is called wherever it changes how often blows hit: that is what a player notices.</summary>
    const string Aim = "Hits";

    readonly Character _now, _then;

    /// <summary>Makes another one like <see cref="_then"/>, to try something with.</summary>
    readonly Func<Character> _makeThen;

    /// <param name="step">The step, which is applied to a copy.</param>
    public FighterForecast(GameHost game, Fighter fighter, Action<Fighter> step) : this(game, fighter, After(fighter, step)) { }

    /// <summary>Compares two states of the same fighter.</summary>
    public FighterForecast(GameHost game, Fighter before, Fighter then)
    {
        var mates = ReadyFighter.TeamMates(game, before);
        _makeThen = () => ReadyFighter.Of(game, then, mates);
        (_now, _then) = (ReadyFighter.Of(game, before, mates), _makeThen());
    }

    static Fighter After(Fighter fighter, Action<Fighter> step)
    {
        var copy = fighter.Copy();
        step(copy);
        return copy;
    }

    /// <summary>The fighter's gain in power.</summary>
    public int Power => Fighters.Power.Between(_now, _then);

    /// <summary>All stats and attacks that improve, the largest gain first.</summary>
    public IReadOnlyList<Gain> Raised =>
    [
        .. TellRaised(Changed)
            .Concat(BlowsOf(_now).Zip(BlowsOf(_then)).Where(static pair => pair.Second.Low + pair.Second.High > pair.First.Low + pair.First.High).Select(static pair =>
                new Gain("skill/" + pair.First.Id, pair.First.Name, SkillWords.Range((pair.First.Low, pair.First.High)), SkillWords.Range((pair.Second.Low, pair.Second.High)),
                    pair.First.Low + pair.First.High, pair.Second.Low + pair.Second.High) { Trifle = OnePoint }))
            .OrderByDescending(static gain => gain.To / Math.Max(gain.From, 1)),
    ];

    IEnumerable<Gain> TellRaised(IEnumerable<FighterStat> stats) =>
        stats.Where(IsRaised).Select(stat => IsAim(stat) ? new Gain(stat.Icon, Aim, $"{HitsOf(_now)}%", $"{HitsOf(_then)}%", HitsOf(_now), HitsOf(_then)) { IsShare = true }
            : new Gain(stat.Icon, stat.ShortName, stat.Show(_now), stat.Show(_then), stat.Shown(_now), stat.Shown(_then)) { IsShare = stat.IsShare });

    /// <summary>"25% › 12%" in green or red; empty for a stat that stays as it is.</summary>
    public string Describe(Fighter.ExtraStatsType type)
    {
        if (FighterStat.All.FirstOrDefault(stat => stat.Type == type) is not { } stat) return "";
        var gain = stat.Ready(_then) - stat.Ready(_now);
        return gain == 0 ? "" : $"{stat.Show(_now)} › <color={(gain > 0 ? "good" : "bad")}>{stat.Show(_then)}</color>";
    }

    /// <summary>Whether stats change, but none of them improves.</summary>
    public bool IsWorse => Changed.Any() && !Changed.Any(IsRaised);

    /// <summary>Surer blows come first, because every turn shows them.</summary>
    IEnumerable<FighterStat> Changed => FighterStat.All.Where(stat => stat.Ready(_then) != stat.Ready(_now)).OrderByDescending(IsAim);

    bool IsAim(FighterStat stat) => stat.Type == Fighter.ExtraStatsType.EXTRA_ACCURACY && HitsOf(_now) != HitsOf(_then);

    bool IsRaised(FighterStat stat) => stat.Ready(_then) > stat.Ready(_now);

    string Tell(FighterStat stat) => !IsAim(stat) ? $"{stat.Name} {Describe(stat.Type)}"
        : $"{Aim} {HitsOf(_now)}% › <color={(HitsOf(_then) > HitsOf(_now) ? "good" : "bad")}>{HitsOf(_then)}%</color>";

    /// <summary>How many of a hundred blows with the fighter's surest skill hit an enemy who doesn't dodge.</summary>
    static int HitsOf(Character fighter) => fighter.skillList.Where(static skill => skill.DealsDamage)
        .Select(skill => Math.Min(100, skill.skillProcess.ForeseeAccuracy(fighter))).DefaultIfEmpty().Max();

    /// <summary>All changed stats with their names.</summary>
    public IEnumerable<string> Stats => Changed.Select(Tell);

    /// <summary>Only the improvements: of attacks, or else of stats. Empty for items that only react to events in battle.</summary>
    public IReadOnlyList<string> Gains => HarderBlows.Count > 0 ? HarderBlows
        : Changed.Any(IsRaised) ? [string.Join("   ", Changed.Where(IsRaised).Select(Tell))] : [];

    /// <summary>All attacks that get stronger: "Rampage 12-19 › 15-24".</summary>
    public IReadOnlyList<string> HarderBlows => [.. ChangedBlows.Where(static blow => blow.IsHarder).Select(static blow => blow.Text)];

    /// <summary>The least damage of the attacks that need no spirit.</summary>
    public IEnumerable<(string Name, int Before, int Now)> LeastDamage =>
        BlowsOf(_now).Zip(BlowsOf(_then)).Take(_now.skillList.Count(static skill => skill.DealsDamage)).Select(static pair => (pair.First.Name, pair.First.Low, pair.Second.Low));

    /// <summary>Includes attacks that get weaker.</summary>
    IEnumerable<(bool IsHarder, string Text)> ChangedBlows => BlowsOf(_now).Zip(BlowsOf(_then)).Where(static pair => pair.First != pair.Second).Select(static pair =>
    {
        var (now, then) = pair;
        var isHarder = then.Low + then.High > now.Low + now.High;
        return (isHarder, $"{now.Name} {SkillWords.Range((now.Low, now.High))} › <color={(isHarder ? "good" : "bad")}>{SkillWords.Range((then.Low, then.High))}</color>");
    });

    /// <summary>The changes in damage. Damage is a whole number, so a small gain may change nothing yet; then this tells how much attack the next change takes.</summary>
    public string TellBlows()
    {
        if (ChangedBlows.Any()) return string.Join("   ", ChangedBlows.Select(static blow => blow.Text));
        if (_then.Power <= _now.Power) return "";
        var (now, stronger) = (BlowsOf(_now), _makeThen());
        while (stronger.Power++ < _now.Power + MostAttack)
            foreach (var (before, then) in now.Zip(BlowsOf(stronger)))
                if (before != then) return $"<color=gold>{before.Name} hits harder at {stronger.Power} attack.";
        return "";
    }

    /// <summary>Explains why a stat falls, or rises by less than the step adds: some team bonuses only go to fighters who have none of that stat themselves.</summary>
    public string Warning
    {
        get
        {
            var bonuses = MasterElementData.GetElementBonusDescription(_now.teamElements);
            foreach (var stat in FighterStat.All)
                if (stat.Ready(_then) - stat.Ready(_now) < stat.Bare(_then.characterData) - stat.Bare(_now.characterData))
                    foreach (var bonus in bonuses)
                        foreach (var (kind, amount) in bonus.bonusDetails)
                            if (kind == stat.Bonus) return $"{bonus.bonusName} gives {amount}% only to fighters who have none of their own.";
            return "";
        }
    }

    static List<(string Id, string Name, int Low, int High)> BlowsOf(Character fighter) =>
        [.. fighter.skillList.Concat(fighter.cardSkillList).Where(static skill => skill.DealsDamage).Select(skill =>
        {
            var (low, high) = SkillWords.GetDamage(skill, fighter);
            return (skill.ID, skill.name, low, high);
        })];
}
