using Dorvane.Client.Fighters;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>What a fighter was like when it last stepped into a battle.</summary>
/// <param name="Blows">The most that each of its skills dealt.</param>
sealed record FormerSelf(int Level, int HP, int Speed, Dictionary<string, int> Blows)
{
    /// <summary>Says what has grown since then, "LEVEL 2" and "Rampage +1", and remembers the fighter as it is now. Empty for whoever is as before or has never fought.</summary>
    public static string Compare(GameHost game, Fighter fighter)
    {
        var ready = ReadyFighter.Of(game, fighter, []);
        var skills = ready.skillList.Concat(ready.cardSkillList).Where(static skill => skill.maxDamage > 0).DistinctBy(static skill => skill.ID).ToList();
        var now = new FormerSelf(fighter.level, ready.maxHP, ready.Speed, skills.ToDictionary(static skill => skill.ID, skill => skill.skillProcess.Foresee(ready).High));
        var key = SavedKeys.FormerSelf(game.Session, fighter);
        var before = game.Settings.GetString(key) is { Length: > 0 } saved ? GameJson.TryRead<FormerSelf>(saved) : null;
        game.Settings.SetString(key, GameJson.Write(now));
        if (before is null) return "";

        var best = skills.Select(skill => (Name: skill.name, Gain: now.Blows[skill.ID] - before.Blows.GetValueOrDefault(skill.ID, int.MaxValue)))
            .OrderByDescending(static blow => blow.Gain)
            .Append((Name: "HP", Gain: now.HP - before.HP)).Append((Name: "Speed", Gain: now.Speed - before.Speed))
            .FirstOrDefault(static change => change.Gain > 0);
        return (now.Level > before.Level ? $"LEVEL {now.Level}\n" : "") + (best.Gain > 0 ? $"{best.Name} +{best.Gain}" : "");
    }
}
