using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

/// <summary>A fighter of the team who would probably fall on AUTO before the current one acts again, and what the current one can do about it now.</summary>
/// <param name="Striker">Who would take the victim's last HP. That isn't always the enemy whose blow is shown over the heads. Null if no blow does.</param>
sealed record Rescue(Character Victim, Choice Answer, Character? Striker)
{
    /// <summary>Who acts after this turn until the end of the round, and then the enemies who are faster than the whole team, because they open the next round.</summary>
    public static List<Character> FindOrder(Character fighter)
    {
        var fastest = fighter.player.fighterList.Max(static mate => mate.Speed);
        return [.. fighter.Core.fighterAttackQueueList.Skip(1),
            .. fighter.Enemies.Where(enemy => enemy.IsStanding && enemy.Speed > fastest).OrderByDescending(static enemy => enemy.Speed)];
    }

    /// <summary>Null if no fighter is in danger, or if this turn can't help.</summary>
    public static Rescue? Find(Character fighter)
    {
        var (battle, team, order) = (fighter.Core, fighter.player.fighterList, FindOrder(fighter));
        var lost = FindLost(Lead(fighter));
        if (lost.Count == 0) return null;
        // The surest answers to the next blow come first.
        foreach (var answer in (Danger.Find(fighter)?.FindAnswers(fighter) ?? []).Concat(Danger.FindChoices(fighter)))
            if (FindLost(answer) is var then && then.Count < lost.Count && lost.Find(mate => !then.Contains(mate)) is { } saved) return new(saved, answer, FindStriker(saved));
        return null;

        static Choice Lead(Character one) => AutoChoice.Find(one) ?? one.player.Foresee(one);

        List<Character> FindLost(Choice choice)
        {
            var then = battle.Rehearse(order, choice, lead: Lead);
            return team.FindAll(mate => Hold(then.GetCharacterByID(mate.ID)) < Hold(mate));
        }

        Character? FindStriker(Character victim)
        {
            var watch = new Watch(victim);
            battle.Rehearse(order, Lead(fighter), watch, Lead);
            return watch.Striker is { } copy ? battle.GetCharacterByID(copy.ID) : null;
        }

        // Whoever has no HP left is as good as lost, because the next blow is a knock-out.
        static int Hold(Character? one) => one is not { IsStanding: true } ? 0 : one.lastStand ? 1 : 2;
    }

    /// <summary>Notes the last enemy who attacks a fighter before it loses its HP, or falls if it has none now.</summary>
    sealed class Watch(Character victim) : IBattleView
    {
        public Character? Striker { get; private set; }

        void IBattleView.Planned(Character striker, Choice choice)
        {
            if (striker.side != victim.side && choice.Targets.Contains(victim.ID) && striker.Core.GetCharacterByID(victim.ID) is { HP: > 0 } copy && copy.lastStand == victim.lastStand) Striker = striker;
        }
    }
}
