using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Trains a fighter in the gym.</summary>
sealed class TrainStep : GrowthStep
{
    TrainStep(Fighter fighter, string gain) : base("exp", $"TRAIN {Call(fighter)}", gain, fighter) { }

    /// <summary>For whoever is the next to be trained.</summary>
    public static GrowthStep? Find(GameHost game, IReadOnlyList<Fighter> team) => Trainees.Find(game, team) is { } fighter ? Of(game, fighter) : null;

    /// <summary>A skill that waits for its training, or else the next level. Null if the player can't pay for it.</summary>
    public static TrainStep? Of(GameHost game, Fighter fighter)
    {
        if (SkillTraining.IsDue(game, fighter)) return new(fighter, LevelGains.TellTraining(game, fighter) ?? "");
        if (!LevelPrice.IsMet(game, fighter)) return null;
        var level = fighter.level + 1;
        return new(fighter, $"<color=gold>Level {level}:</color> {TellGain(game, fighter, level)}");
    }

    /// <summary>A new ultimate or a stronger skill says more than the stats.</summary>
    static string TellGain(GameHost game, Fighter fighter, int level)
    {
        if (LevelGains.TellLure(game, fighter, level) is { Length: > 0 } lure) return lure;
        var forecast = new FighterForecast(game, fighter, next => next.TakeLevel(LevelGains.ProposeCore(game, fighter), game.Content));
        return forecast.HarderBlows.Concat(forecast.Stats).FirstOrDefault() ?? "";
    }

    public override void Take(GameHost game, Action<string> go, Action done)
    {
        SelectedFighter.Save(game, Who!);
        go("Gym");
    }
}
