using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Leads to the gym, where the player can train a fighter.</summary>
sealed class TrainStep : GrowthStep
{
    TrainStep(Fighter fighter, string gain) : base("exp", $"TRAIN {Call(fighter)}", gain, fighter) { }

    public override (string Title, string Name)? Aside => ("TRAIN", Call(Who!));

    /// <summary>The step for the next fighter to train. Null if there is none.</summary>
    public static GrowthStep? Find(GameHost game, IReadOnlyList<Fighter> team) => Trainees.Find(game, team) is { } fighter ? Of(game, fighter) : null;

    /// <summary>The step for a skill point or the next level. Null if there is no skill point, and the player can't pay for the level.</summary>
    public static TrainStep? Of(GameHost game, Fighter fighter) =>
        SkillTraining.IsDue(game, fighter) ? new(fighter, TellSkill(game, fighter))
        : LevelPrice.IsMet(game, fighter) ? new(fighter, TellLevel(game, fighter, fighter.level + 1)) : null;

    /// <summary>The most attractive thing that the level brings. The gym shows the rest.</summary>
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
