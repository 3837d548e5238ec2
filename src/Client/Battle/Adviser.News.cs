using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Battle;

// What the player meets for the first time, told in the line above the heads.
public sealed partial class Adviser
{
    StagePlace? Stage => _fighter.Core.Kind.IsStage ? StagePlace.Find(_fighter.Core.currentStage?.stageId ?? "") : null;

    /// <summary>Explains what the player meets here for the first time.</summary>
    /// <param name="keyOf">The letter that presses a skill.</param>
    /// <returns>The card that is explained, if it is one.</returns>
    public SkillCore.Skill? ExplainNews(Func<SkillCore.Skill, string> keyOf)
    {
        if (world.Explanations is not { } news) return null;
        var session = game.Session;
        var card = game.Settings.GetInt(SavedKeys.CardsExplained(session)) == 0 ? FindFirstCard() : null;
        if (card is not null) news.Add(SavedKeys.CardsExplained(session), () => SayWhatCardsAre(keyOf));
        if (SayWhoCouldBeStunned().Length > 0) news.Add(SavedKeys.StunExplained(session), SayWhoCouldBeStunned, isUrgent: true);
        if (SayWhoCalls().Length > 0) news.Add(SavedKeys.CallerExplained(session), SayWhoCalls, isUrgent: true, () => world.Caller is { } caller ? FindReach(caller)?.Fighter : null);
        if (SayWhoComesLast().Length > 0) news.Add(SavedKeys.LastExplained(session), SayWhoComesLast, isUrgent: true);
        if (SayWhatBurnsOut().Length > 0) news.Add(SavedKeys.FullSpiritExplained(session), SayWhatBurnsOut, isUrgent: true);
        if (SayWhoIsMarked().Length > 0) news.Add(SavedKeys.MarkExplained(session), SayWhoIsMarked);
        ExplainBlinding();
        if (SayWhoIsAstray().Length > 0) news.Add(SavedKeys.PlaceExplained(session), SayWhoIsAstray, isUrgent: true);
        // The first streets are for learning to fight.
        if (Stage is { IsEvent: true } or { Zone: > 1 } or { Number: > 2 })
            news.Add(SavedKeys.AutoExplained(session), static () => "<color=gold>AUTO:</color> the team can fight on its own, until the last boss comes or somebody is in danger. Press Z.");
        return card;
    }

    string SayWhatCardsAre(Func<SkillCore.Skill, string> keyOf) => FindFirstCard() is not { } card ? ""
        : $"<color=gold>CARDS:</color> {world.NameOf(_fighter)} has earned the spirit for {card.name} ({keyOf(card)}). Point at it to read what it does.";

    /// <summary>The lesson has no other card than the team combination. They are explained once somebody has earned the spirit for one that is worth it.</summary>
    SkillCore.Skill? FindFirstCard() => _fighter.Core.Soloist is not null || !Habits.IsBeginner(_fighter.Core) ? null : Offered.Find(card => !card.skillProcess.isTeamCombo && _fighter.cardSkillList.Contains(card)
        && !card.IsFree && BringsSomething(card) && targets.GetRefusal(card).Length == 0 && targets.FindMeant(card).Count > 0 && FindHarder(card) is null);

    /// <summary>A card that only takes effects away is in vain on whoever has none.</summary>
    static bool BringsSomething(SkillCore.Skill card) => card.maxDamage > 0 || card.ComingIcons.Any(static icon => icon.Type is not (Buff.BuffType.Cure or Buff.BuffType.Purge));

    /// <summary>Only warns of a stun in the turn of somebody who can prevent it. Whom to aim at for that is marked once the skill is picked.</summary>
    string SayWhoCouldBeStunned()
    {
        if (ComingStun.Find(_fighter) is not { } stun || stun.SayWhatHelps(_fighter, IsAimed(stun.Striker) ? null : targets.Skill) is not var (help, own)) return "";
        _namedTargets[own] = own.useOnSide == SkillCore.SideName.Enemy ? stun.Striker : stun.Victim;
        var victim = world.NameOf(stun.Victim);
        return $"<color=gold>STUN:</color> {world.NameOf(stun.Striker)} is about to strike {victim}. Once stunned, {victim} would lose a turn. {help}.";
    }

    /// <summary>Says what a full spirit is for and when it is lost, in the turn of the fighter who has it. Only a new round takes it. What Space has chosen is named.</summary>
    string SayWhatBurnsOut()
    {
        if (_fighter.Core.TurnsUntilBurnOut(_fighter) is not (> 0 and var turns) || FirstChoice.IsDecided(_fighter)) return "";
        // Whoever is too young for the ultimate can have no card that costs spirit.
        if (!Offered.Exists(skill => _fighter.Spends(skill) && _player.GetLock(_fighter, skill).Length == 0))
            return $"<color=gold>FULL SPIRIT:</color> {world.NameOf(_fighter)} is stronger until it burns out. Only the ultimate could spend it, from level {_fighter.Core.settings.UltimateLevel}.";
        var (name, chosen) = (world.NameOf(_fighter), FirstChoice.FindSpending(_player, _fighter) is var (skill, _) && _fighter.Spends(skill) ? skill.name : null);
        var use = chosen ?? (_fighter.level < _fighter.Core.settings.UltimateLevel ? "a card" : "the ultimate");
        var advice = chosen is null ? SayWhatIsBetter() : $"Use {use} now!";
        return "<color=gold>FULL SPIRIT:</color> " + (turns == 1 ? $"{name}'s burns out when this round ends. {advice}" : $"{name} has {turns} turns to use {use}, then it burns out.");
    }

    /// <summary>Why Space lets a full spirit burn out. The player may see it differently.</summary>
    string SayWhatIsBetter() => Advice.FindFree(_fighter, _fighter.positionInTeam, endsFirst: true) is not { } free ? "Nothing can use it here."
        : free.IsLast ? "Spend it, or bring somebody down with a free attack."
        : FindStronger(FindDear()) is var (card, target) ? $"{card.name} hits {world.NameOf(target)} hardest." : "Still, a free attack does more now than any card.";

    string SayWhoCalls() => world.Caller is not { IsStanding: true } caller ? ""
        : $"<color=gold>BACKUP:</color> beat {world.NameOf(caller)} first, or more enemies will come.{SayWhatReaches(caller)}";

    string SayWhoComesLast() => _fighter.Enemies.FindAll(static enemy => enemy.IsStanding) is not { Count: > 1 } enemies || enemies.Find(Advice.ComesLast) is not { } last ? ""
        : $"<color=gold>THE STAR LAST:</color> beat the others before {world.NameOf(last)}. He calls for help only once.";

    /// <summary>" Wind Blast reaches that far."</summary>
    string SayWhatReaches(Character enemy) =>
        FindReach(enemy) is var (fighter, blow) ? $" {(fighter == _fighter ? "" : world.NameOf(fighter) + "'s ")}{blow.name} reaches that far." : " Nobody reaches that far yet.";

    /// <summary>The blow that reaches an enemy. If this fighter has none, it is a team-mate's. Free blows on a single enemy come first.</summary>
    (Character Fighter, SkillCore.Skill Blow)? FindReach(Character enemy)
    {
        var reach = from one in _player.fighterList.OrderBy(one => one != _fighter)
                    where one.IsStanding
                    from skill in _player.GetOfferedSkills(one)
                    where skill.maxDamage > 0 && skill.IsSkillTargetable(enemy.positionInTeam) > 0 && _player.GetRefusal(one, skill).Length == 0
                        // A team combination needs a mark first.
                        && skill.skillProcess.IsUseable(one, [enemy]).Length == 0
                    orderby one.Spends(skill), skill.IsArea
                    select ((Character, SkillCore.Skill)?)(one, skill);
        return reach.FirstOrDefault();
    }

    /// <summary>Says for whom a marked enemy is kept. Empty in that fighter's own turn, when a tip points at the card.</summary>
    string SayWhoIsMarked()
    {
        if (Combination.FindOwn(_fighter) is not null || Combination.FindMarked(_fighter) is not var (caller, combination, enemy)) return "";
        return $"<color=gold>MARKED:</color> save {world.NameOf(enemy)} for {world.NameOf(caller)}'s {FighterWords.End(combination.name)} Any other blow uses the mark up.";
    }

    public void ExplainBlinding()
    {
        if (SayWhatBlindingDoes().Length > 0) world.Explanations?.Add(SavedKeys.BlindingExplained(game.Session), SayWhatBlindingDoes, isUrgent: true);
    }

    /// <summary>In the first streets, no debuff fails and blinded enemies always miss. Elsewhere, whoever has chosen such a skill, or has blinded somebody, learns that it isn't so.</summary>
    string SayWhatBlindingDoes() => _fighter.Enemies.Exists(static enemy => enemy.IsGullible)
        || (targets.Picked ?? targets.Skill)?.Lists(Buff.BuffType.Blinded) != true && !_fighter.Enemies.Exists(static enemy => enemy.IsHasBuff(Buff.BuffType.Blinded)) ? ""
        : "<color=gold>BLINDED:</color> after the first streets, that can fail, and a blinded enemy misses only every second blow.";

    string SayWhoIsAstray() => !ExplainsPlaces || !targets.CanMove || _spending is not null || Advice.FindWayBack(_player, _fighter) is not { } mate ? ""
        : $"<color=gold>OUT OF PLACE:</color> {world.NameOf(_fighter)}'s free attacks only work from {world.NameOf(mate)}'s place: swap places.";
}
