using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>
/// Lets the player lead a team that fights automatically: a click on an enemy sends everybody there who can reach it with a free blow.
/// Without one, it goes for somebody who keeps calling others. Otherwise it would always strike the weakest, and never get there.
/// </summary>
public sealed class Hunt(GameHost game, BattleWorld world)
{
    /// <summary>The chosen enemy, until it falls.</summary>
    public Character? Prey => _prey is { IsStanding: true } ? _prey : null;

    Character? _prey;

    /// <summary>Whom everybody strikes who can reach it: the chosen enemy, or else one who keeps calling others. Null if the team goes for the weakest.</summary>
    public Character? Goal => Prey ?? (world.Caller is { IsStanding: true } caller ? caller : null);

    /// <summary>Chooses an enemy. A second click on it changes nothing, because impatient players click again and again.</summary>
    public void Choose(Character enemy)
    {
        _prey = enemy;
        game.Settings.SetInt(SavedKeys.HuntExplained(game.Session), 1);
        game.Sound.PlaySFX("UI_TRAIT");
        world.Find(enemy)?.Tell("TARGET");
    }

    /// <summary>Chooses the next standing enemy to the left or right.</summary>
    public void ChooseNext(IEnumerable<Character> enemies, int step)
    {
        var ordered = enemies.Where(static enemy => enemy.IsStanding).OrderBy(enemy => world.Seen(enemy.Position).X).ToList();
        if (ordered.Count == 0) return;
        var now = Prey is { } prey ? ordered.IndexOf(prey) : step > 0 ? -1 : 0;
        Choose(ordered[(now + step + ordered.Count) % ordered.Count]);
    }

    /// <summary>
    /// What a fighter does against the chosen enemy in place of its script's choice: strikes there with a free blow, or changes places if it can do so only from the next one.
    /// Null if the choice is as good, heals somebody, or if the enemy stays out of reach.
    /// </summary>
    public static Choice? Lead(Character fighter, Character prey, Choice planned)
    {
        var plan = fighter.FindSkill(planned.Skill);
        if (planned.Targets.Contains(prey.ID) || plan?.Lists(Buff.BuffType.Heal) == true) return null;
        foreach (var blow in fighter.skillList.OrderByDescending(skill => skill == plan))
        {
            var aim = Aim.Of(fighter, blow);
            List<Character> targets = aim.Singles.Contains(prey) ? [prey] : aim.Group.Contains(prey) ? aim.Group : [];
            if (blow is { maxDamage: > 0, IsFree: true } && targets.Count > 0 && fighter.player.GetRefusal(fighter, blow, targets).Length == 0) return Choice.Use(fighter, blow, targets);
        }
        return fighter.player.GetSwapPartners(fighter).Find(mate => Reaches(fighter, mate.positionInTeam)
            && (Reaches(mate, fighter.positionInTeam) || !Reaches(mate, mate.positionInTeam))) is { } neighbour ? Choice.Move(fighter, neighbour.positionInTeam) : null;

        bool Reaches(Character one, int place) => one.GetFreeSkills(place).Exists(skill => skill.maxDamage > 0 && skill.IsSkillTargetable(prey.positionInTeam) > 0);
    }

    /// <summary>Whom the team strikes, or at first how the player can choose that.</summary>
    public string Say() => Goal is { } prey ? $"Everyone in reach attacks {world.NameOf(prey)}"
        : game.Settings.GetInt(SavedKeys.HuntExplained(game.Session)) == 0 ? "Click an enemy: all attack it" : "";
}
