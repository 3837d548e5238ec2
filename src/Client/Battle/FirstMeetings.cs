using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>What the player meets for the first time, told once in the line above the heads.</summary>
sealed class FirstMeetings(GameHost game, BattleWorld world, Targeting targets)
{
    Character _fighter = null!;
    List<SkillCore.Skill> _offered = [];

    /// <summary>Adds what is new in this turn. Each line is said when its time comes, or not at all if it isn't true any more.</summary>
    /// <param name="offered">The skills that the player sees.</param>
    /// <param name="keyOf">The letter that presses a skill.</param>
    /// <returns>The card that is explained, if it is one.</returns>
    public SkillCore.Skill? Explain(Character fighter, List<SkillCore.Skill> offered, Func<SkillCore.Skill, string> keyOf)
    {
        if (world.Explanations is not { } news) return null;
        (_fighter, _offered) = (fighter, offered);
        var session = game.Session;
        Add(SavedKeys.CardsExplained(session), () => SayWhatCardsAre(keyOf));
        Add(SavedKeys.StunExplained(session), SayWhoCouldBeStunned, isUrgent: true);
        Add(SavedKeys.CallerExplained(session), SayWhoCalls, isUrgent: true);
        Add(SavedKeys.LastExplained(session), SayWhoComesLast, isUrgent: true);
        Add(SavedKeys.FullSpiritExplained(session), SayWhatBurnsOut, isUrgent: true);
        Add(SavedKeys.AutoExplained(session), SayWhatAutoDoes);
        return game.Settings.GetInt(SavedKeys.CardsExplained(session)) == 0 ? FindFirstCard() : null;

        void Add(string key, Func<string> say, bool isUrgent = false)
        {
            if (say().Length > 0) news.Add(key, say, isUrgent);
        }
    }

    string SayWhatCardsAre(Func<SkillCore.Skill, string> keyOf) =>
        FindFirstCard() is { } card ? $"<color=gold>CARDS:</color> {world.NameOf(_fighter)} has earned the spirit for {card.name} ({keyOf(card)})." : "";

    /// <summary>The first card for which a fighter has earned the spirit, in the first streets. The lesson has only explained the team combination.</summary>
    SkillCore.Skill? FindFirstCard() => !FirstStreets.Include(_fighter.Core) ? null
        : _offered.Find(card => !card.skillProcess.isTeamCombo && !card.IsFree && _fighter.cardSkillList.Contains(card) && targets.GetRefusal(card).Length == 0);

    string SayWhoCouldBeStunned() => ComingTurn.FindNext(_fighter) is not { Chance: > 0, Stunned: [var victim, ..] } blow ? ""
        : $"<color=gold>STUN:</color> {world.NameOf(blow.Striker)}'s {blow.Skill!.name} can cost {world.NameOf(victim)} a turn.";

    string SayWhoCalls() => world.Caller is not { IsStanding: true } caller ? ""
        : $"<color=gold>BACKUP:</color> beat {world.NameOf(caller)} first, or more enemies will come.";

    string SayWhoComesLast() => _fighter.Enemies.FindAll(static enemy => enemy.IsStanding) is not { Count: > 1 } enemies || enemies.Find(Advice.ComesLast) is not { } last ? ""
        : $"<color=gold>THE STAR LAST:</color> beat the others before {world.NameOf(last)}.";

    /// <summary>Says how long a full spirit lasts, in the turn of the fighter who has it, or that the fighter has no use for it yet.</summary>
    string SayWhatBurnsOut()
    {
        if (_fighter.Core.TurnsUntilBurnOut(_fighter) is not (> 0 and var turns) || FirstChoice.IsDecided(_fighter)) return "";
        var start = $"<color=gold>FULL SPIRIT:</color> {world.NameOf(_fighter)}";
        if (!_offered.Exists(skill => _fighter.Spends(skill) && _fighter.player.GetLock(_fighter, skill).Length == 0))
            return $"{start} is stronger until it burns out. Only the ultimate could spend it, from level {_fighter.Core.settings.UltimateLevel}.";
        return $"{start} has {(turns == 1 ? "this turn" : $"{turns} turns")} to use it, then it burns out.";
    }

    /// <summary>The first streets are for learning to fight.</summary>
    string SayWhatAutoDoes() => _fighter.Core.Kind.IsStage && StagePlace.Find(_fighter.Core.currentStage?.stageId ?? "") is { IsEvent: true } or { Zone: > 1 } or { Number: > 2 }
        ? "<color=gold>AUTO:</color> press Z, and the team fights on until it needs you." : "";
}
