using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// What a team does on AUTO where the scripts of its fighters fall short: these spend no spirit, leave packed items alone, and strike the guests of somebody who keeps calling others.
/// The fight itself asks here, and so does whatever looks ahead to one. So AUTO gets as far as the player is told.
/// </summary>
static class AutoChoice
{
    /// <summary>A cure isn't used up for fewer debuffs.</summary>
    const int WorthCuring = 2;

    /// <summary>Items are kept once the free blows of so many rounds are enough for the last enemies.</summary>
    const int LastRounds = 2;

    /// <summary>Null if the script is right.</summary>
    /// <param name="cast">Knows the last leader, for whom items are packed. There, nobody is saved from a blow for which an enemy takes aim.</param>
    /// <param name="planned">The script's choice, if it is known already.</param>
    /// <param name="prey">Whom the player has chosen.</param>
    public static Choice? Find(Character fighter, Cast cast, Choice? planned = null, Character? prey = null)
    {
        var isLast = cast.CallsPlayerIn(fighter.Core.wave);
        prey ??= fighter.Enemies.Find(static enemy => enemy.IsStanding && Advice.CallsOnAndOn(enemy));
        var better = (isLast ? FindItem(fighter) : null) ?? FirstChoice.Spend(fighter) ?? (prey is null ? null : Hunt.Lead(fighter, prey, planned ?? fighter.player.Foresee(fighter)));
        return isLast ? FirstChoice.LeaveRescue(fighter, better) : better;
    }

    /// <summary>The item that a fighter has packed, once somebody in the team has lost half of the HP, and if nothing of it is wasted. It costs no turn, but is kept while the fight is won without it.</summary>
    static Choice? FindItem(Character fighter)
    {
        if (fighter.itemSkill is not { } item || fighter.player.GetRefusal(fighter, item).Length > 0 || !fighter.player.fighterList.Exists(static mate => mate.IsStanding && IsWeak(mate)) || FirstChoice.IsDecided(fighter) || IsAlmostWon(fighter)) return null;
        var targets = FirstChoice.FindTargets(fighter.player, fighter, item, null);
        return targets.Count > 0 && Helps(fighter, item, targets) ? Choice.Use(fighter, item, targets) : null;
    }

    /// <summary>The fight is nearly over, and the next blow takes nobody's last HP.</summary>
    static bool IsAlmostWon(Character fighter) =>
        fighter.Enemies.Where(static enemy => enemy is { IsStanding: true, isDummy: false }).Sum(static enemy => enemy.HP)
        < LastRounds * fighter.player.fighterList.Where(static mate => mate.IsStanding).Sum(static mate => Advice.FindFree(mate, mate.positionInTeam)?.Worth ?? 0) && Danger.Find(fighter) is null;

    static bool IsWeak(Character fighter) => 2 * fighter.HP < fighter.maxHP;

    static bool Helps(Character fighter, SkillCore.Skill item, List<Character> targets) =>
        item.Lists(Buff.BuffType.Heal) ? IsWeak(fighter)
        : item.Lists(Buff.BuffType.Cure) ? fighter.buffList.Count(static buff => BuffKind.Of(buff.buffType).IsDebuff) >= WorthCuring
        : item.Icons.Where(static icon => icon.Type == Buff.BuffType.FightingSpiritUp).Sum(static icon => icon.Turns) is > 0 and var gain ? fighter.SP + gain * FighterWords.SpiritStep <= fighter.maxSP
        : item.ComingIcons.Any(icon => targets.Exists(target => !target.IsHasBuff(icon.Type) && (target.side == fighter.side || Advice.Brings(item, icon.Type, target))));
}
