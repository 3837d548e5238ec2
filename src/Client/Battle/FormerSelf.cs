using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>How much stronger a fighter is than in its last battle.</summary>
/// <param name="Words">"LEVEL 2", or what it newly wears, and "Rampage +1". Empty for a fighter who is as before or has never fought.</param>
/// <param name="Blows">The skills that hit harder, each with the share of its damage that is new.</param>
public sealed record Progress(string Words, Dictionary<string, float> Blows);

/// <summary>What a fighter was like when it last stepped into a battle.</summary>
/// <param name="Blows">The highest damage of each skill.</param>
/// <param name="Hits">How many of a hundred blows hit.</param>
/// <param name="Worn">The ids of the equipment.</param>
/// <param name="Trained">The ids of the trained skills.</param>
sealed record FormerSelf(int Level, int HP, int Speed, Dictionary<string, int> Blows, int Hits = 100, int[]? Worn = null, string[]? Trained = null)
{
    /// <summary>Says what has grown since then, and remembers the fighter as it is now.</summary>
    public static Progress Compare(GameHost game, Fighter fighter)
    {
        var ready = ReadyFighter.Of(game, fighter, []);
        var skills = ready.skillList.Concat(ready.cardSkillList).Where(static skill => skill.maxDamage > 0).DistinctBy(static skill => skill.ID).ToList();
        var now = new FormerSelf(fighter.level, ready.maxHP, ready.Speed, skills.ToDictionary(static skill => skill.ID, skill => skill.skillProcess.Foresee(ready).High),
            FighterForecast.HitsOf(ready), [.. (fighter.equipments ?? []).Where(static worn => worn.slot_id <= Fighter.LastCardSlot).Select(static worn => worn.item_id)],
            [.. ready.skillList.Where(static skill => skill.level > 1).Select(static skill => skill.ID)]);
        var key = SavedKeys.FormerSelf(game.Session, fighter);
        var before = game.Settings.GetString(key) is { Length: > 0 } saved ? GameJson.TryRead<FormerSelf>(saved) : null;
        game.Settings.SetString(key, GameJson.Write(now));
        if (before is null) return new("", []);

        // A trained skill without damage is felt more than a few points of health.
        var learnt = ready.skillList.Where(skill => skill is { maxDamage: <= 0 } && now.Trained!.Except(before.Trained ?? now.Trained!).Contains(skill.ID))
            .Select(skill => $"{skill.name}\n{(HelpsOthersNow(skill) ? SkillWords.TellWhoElse(skill) : SkillWords.SayWhatFor(skill))}");
        var best = learnt.Concat(skills.Select(skill => (Name: skill.name, Gain: now.Blows[skill.ID] - before.Blows.GetValueOrDefault(skill.ID, int.MaxValue)))
            .OrderByDescending(static blow => blow.Gain).Where(static blow => blow.Gain > 0).Select(static blow => $"{blow.Name} +{blow.Gain}"))
            .Concat(now.Hits > before.Hits ? [$"Hits {now.Hits}%"] : [])
            .Concat(now.HP > before.HP ? [$"HP +{now.HP - before.HP}"] : [])
            .Concat(now.Speed > before.Speed ? [$"Speed +{now.Speed - before.Speed}"] : []).FirstOrDefault();
        var thing = now.Worn!.Except(before.Worn ?? now.Worn!).Select(static item => MasterItemData.Find(item)?.item_name).FirstOrDefault();
        return new(string.Join('\n', new[] { now.Level > before.Level ? $"LEVEL {now.Level}" : thing, best }.OfType<string>()),
            before.Blows.Where(blow => now.Blows.GetValueOrDefault(blow.Key) > blow.Value)
                .ToDictionary(static blow => blow.Key, blow => 1 - blow.Value / (float)now.Blows[blow.Key]));

        bool HelpsOthersNow(SkillCore.Skill skill) => skill.useOnSide == SkillCore.SideName.Ally && game.Content.GetSkill(skill.ID)?.useOnSide == SkillCore.SideName.Self;
    }
}
