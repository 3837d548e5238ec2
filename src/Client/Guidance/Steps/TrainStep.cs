using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Trains a fighter in the gym.</summary>
sealed class TrainStep : GrowthStep
{
    TrainStep(Fighter fighter, string gain) : base("exp", $"TRAIN {Call(fighter)}", gain, fighter) { }

    /// <summary>For whoever is the next to be trained.</summary>
    public static GrowthStep? Find(GameHost game, IReadOnlyList<Fighter> team) => Trainees.Find(game, team) is { } fighter ? Of(game, fighter) : null;

    /// <summary>A skill that waits for its training, or else the next level. Null if the player can't pay for it.</summary>
    public static TrainStep? Of(GameHost game, Fighter fighter) =>
        SkillTraining.IsDue(game, fighter) ? new(fighter, TellSkill(game, fighter))
        : LevelPrice.IsMet(game, fighter) ? new(fighter, TellLevel(game, fighter, fighter.level + 1)) : null;

    /// <summary>The one thing for which players want the level. The gym tells the rest.</summary>
    static string TellLevel(GameHost game, Fighter fighter, int level) =>
        LevelGift.Of(fighter, level, game.Content) is (_, var stone) ? $"Brings the {stone.item_name}"
        : level == game.Session.consul?.UltimateLevel ? "Unlocks the ultimate"
        : LevelGains.BringsSkillPoint(fighter, level) && TellSkill(game, fighter) is { Length: > 0 } skill ? skill
        : $"To level {level}";

    static string TellSkill(GameHost game, Fighter fighter) => SkillTraining.Best(game, fighter) is { } best ? $"{best.Skill.name} gets stronger" : "";

    public override void Take(GameHost game, Action<string> go, Action done)
    {
        SelectedFighter.Save(game, Who!);
        go("Gym");
    }
}
