using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>What a skill point would change about one of a fighter's skills.</summary>
/// <param name="Number">The skill's number, counted from 1 as on the server.</param>
/// <param name="Skill">The fighter's own copy, before the training.</param>
/// <param name="Trained">The same skill after the training.</param>
/// <param name="Gain">The values before and after. If the skill doesn't work from the fighter's place, also the places from which it does. Empty if the training changes nothing.</param>
/// <param name="Harder">The damage that training adds and the damage afterwards, each as the sum of the lowest and the highest.</param>
sealed record SkillTraining(int Number, SkillCore.Skill Skill, SkillCore.Skill Trained, string Gain, (int Added, int Total) Harder)
{
    /// <summary>The least damage before and after the training.</summary>
    public (int Before, int Now) Least { get; private init; }

    public bool Helps => Gain.Length > 0;

    /// <inheritdoc cref="SkillWords.IsFelt"/>
    public bool IsFelt { get; private init; }

    /// <summary>Whether the skill works from the fighter's place. True for fighters outside the team.</summary>
    bool IsInPlace { get; init; }

    /// <summary>Whether there is a skill point to spend, and a skill that would gain by it.</summary>
    public static bool IsDue(GameHost game, Fighter fighter) => fighter.skill_point > 0 && Best(game, fighter) is not null;

    /// <summary>The skill that gains most by the next skill point. Null if none would gain.</summary>
    public static SkillTraining? Best(GameHost game, Fighter fighter) =>
        Of(game, fighter, ReadyFighter.Of(game, fighter), fighter.skill_point > 0 ? 0 : LevelGains.NextSkillLevel(fighter) ?? 0).Find(static choice => choice.Helps);

    /// <summary>All skills that can be trained: first those that work from the fighter's place in the team, and among them the healing of others, and then those that gain the most damage.</summary>
    /// <param name="ready">The fighter as it is now.</param>
    /// <param name="level">The level that brings the skill point, if the fighter has none yet. The gain then includes what the levels up to that add.</param>
    public static List<SkillTraining> Of(GameHost game, Fighter fighter, Character ready, int level = 0)
    {
        var choices = new List<SkillTraining>();
        var isLater = level > fighter.level;
        var raised = isLater ? CatchUp.Raise(game, fighter, level) : fighter;
        var before = isLater ? ReadyFighter.Of(game, raised) : ready;
        var team = ReadyFighter.TeamMates(game, fighter).OfType<Fighter>().ToList();
        var place = team.FindIndex(member => member.fighter_id == fighter.fighter_id);
        for (var number = 1; number <= fighter.skills?.Count; number++)
        {
            if (Find(ready) is not { } skill || !SkillWords.IsTrainable(skill)) continue;
            var next = raised.Copy();
            next.UpgradeSkill(number);
            var then = ReadyFighter.Of(game, next);
            var trained = Find(then)!;
            var (now, later) = (SkillWords.GetDamage(skill, ready), SkillWords.GetDamage(trained, then));
            var harder = skill.DealsDamage ? (later.Low + later.High - now.Low - now.High, later.Low + later.High) : default;
            // If only the levels make the skill stronger, training it doesn't help.
            var helps = !isLater || SkillWords.Compare(Find(before)!, before, trained, then).Length > 0;
            var gain = helps ? SkillWords.Compare(skill, ready, trained, then) : "";
            var isInPlace = place < 0 || trained.IsPositionCanUseSkill(place);
            if (gain.Length > 0 && !isInPlace) gain += $"   <color=bad>only from {FighterWords.NamePlaces(team.Count, trained.IsPositionCanUseSkill)}</color>";
            choices.Add(new(number, skill, trained, gain, harder) { Least = (now.Low, later.Low), IsInPlace = isInPlace, IsFelt = SkillWords.IsFelt(skill, ready, trained, then) });

            SkillCore.Skill? Find(Character owner) => owner.skillList.Find(one => one.ID == fighter.skills[number - 1].skill_code);
        }
        return
        [
            .. choices.OrderByDescending(static choice => choice is { IsInPlace: true, Helps: true })
                .ThenByDescending(static choice => choice.Skill.HealsOthers && choice.Helps)
                .ThenByDescending(static choice => choice.Harder)
                .ThenByDescending(static choice => choice.Helps),
        ];
    }
}
