using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>
/// Lets the player lead a team that fights automatically: a click on an enemy sends everybody there who can reach it with a free blow.
/// Otherwise the team always strikes the weakest, and never gets to somebody who keeps calling others.
/// </summary>
public sealed class Hunt(GameHost game, BattleWorld world)
{
    /// <summary>The chosen enemy, until it falls.</summary>
    public Character? Prey => _prey is { IsStanding: true } ? _prey : null;

    Character? _prey;

    /// <summary>Chooses an enemy, or lets go of the one that is chosen already.</summary>
    public void Choose(Character enemy)
    {
        _prey = enemy == Prey ? null : enemy;
        game.Settings.SetInt(SavedKeys.HuntExplained(game.Session), 1);
        game.Sound.PlaySFX(_prey is null ? "Button_Hover" : "UI_TRAIT");
        if (_prey is not null) world.Find(enemy)?.Tell("TARGET");
    }

    /// <summary>Chooses the next standing enemy to the left or right.</summary>
    public void ChooseNext(IEnumerable<Character> enemies, int step)
    {
        var ordered = enemies.Where(static enemy => enemy.IsStanding).OrderBy(enemy => world.Seen(enemy.Position).X).ToList();
        if (ordered.Count == 0) return;
        var now = Prey is { } prey ? ordered.IndexOf(prey) : step > 0 ? -1 : 0;
        Choose(ordered[(now + step + ordered.Count) % ordered.Count]);
    }

    /// <summary>What a fighter does for the hunt in place of its script's choice. Null if that is as good, or if it can't reach the chosen enemy.</summary>
    public Choice? Redirect(Character fighter, Choice planned)
    {
        if (Prey is not { } prey || planned.Targets.Contains(prey.ID) || fighter.FindSkill(planned.Skill) is not { maxDamage: > 0 } skill) return null;
        return Blow(skill) ?? fighter.skillList.Where(static other => other is { maxDamage: > 0, magnitue4: <= 0 }).Select(Blow).FirstOrDefault(static blow => blow is not null);

        Choice? Blow(SkillCore.Skill skill)
        {
            var aim = Aim.Of(fighter, skill);
            List<Character> targets = aim.Singles.Contains(prey) ? [prey] : aim.Group.Contains(prey) ? aim.Group : [];
            return targets.Count > 0 && fighter.player.GetRefusal(fighter, skill, targets).Length == 0 ? Choice.Use(fighter, skill, targets) : null;
        }
    }

    /// <summary>What the player can do now: at first how to lead the team, and later whom it should strike.</summary>
    /// <param name="caller">An enemy who has called others more than once.</param>
    public string Say(Character? caller) =>
        Prey is { } prey ? $"Everybody strikes {FighterWords.NameOf(prey)}"
        : caller is { IsStanding: true } ? $"{FighterWords.NameOf(caller)} keeps calling others. A click there sends everybody!"
        : game.Settings.GetInt(SavedKeys.HuntExplained(game.Session)) == 0 ? "Click an enemy, and everybody strikes there" : "";
}
