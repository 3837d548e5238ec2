using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

// A copy of the battle, on which the same rules try out what is about to happen.
public sealed partial class PlayCore
{
    /// <summary>No turn takes as long, in seconds.</summary>
    const float LongestTurn = 60;

    /// <summary>
    /// Plays the next turns on a copy, without luck: a chance of more than half always succeeds, and any other fails.
    /// </summary>
    /// <param name="order">Who acts after the fighter whose turn it is.</param>
    /// <param name="choice">What that fighter does. Null if it only ends its turn.</param>
    /// <param name="view">Sees it all. The fighters there are copies with the same IDs.</param>
    /// <param name="lead">Chooses for the others of that fighter's side. Without it, they do nothing.</param>
    /// <returns>The copy, as it stands after that.</returns>
    public PlayCore Rehearse(IEnumerable<Character> order, Choice? choice = null, IBattleView? view = null, Func<Character, Choice>? lead = null)
    {
        var copy = Copy(view ?? IBattleView.None, Dice.Even);
        copy.fighterAttackQueueList = [.. order.Prepend(_acting).Select(copy.CopyOf).OfType<Character>()];
        copy._acting?.player.AI = false;
        // Before the fighter is asked, it can choose here as well.
        if (copy._acting is { } acting) copy._chooser = acting;
        if (choice is null || copy.Choose(choice).Length > 0) copy.EndTurn();
        var longest = LongestTurn * copy.fighterAttackQueueList.Count;
        for (var time = 0f; time < longest && copy.fighterAttackQueueList.Count > 0 && !copy.gameEnd; time += StepTime)
        {
            copy.Step();
            if (copy.IsWaitingForChoice && (lead is null || copy.Choose(lead(copy._chooser!)).Length > 0)) copy.EndTurn();
        }
        return copy;
    }

    /// <summary>A copy of the battle while it waits for a choice. With the same dice and choices, both go on in the same way.</summary>
    internal PlayCore Copy(IBattleView seenBy, Dice luck)
    {
        var copy = (PlayCore)MemberwiseClone();
        (copy.view, copy.sound, copy.log) = (seenBy, IBattleSound.Silent, null);
        (copy.dice, copy.Decoration, copy._whims, copy._whimBefore, copy.clock) = (luck, Decoration.Copy(), _whims.Copy(), _whimBefore?.Copy(), new());
        (copy._waves, copy._choices, copy.queueStateList, copy._everybody) = ([.. _waves], [.. _choices], new(queueStateList), []);
        copy._tallies = Array.ConvertAll(_tallies, static tally => tally.Copy());
        (copy.player1, copy.player2) = (player1.Copy(copy), player2.Copy(copy));
        foreach (var fighter in copy.Everybody()) fighter.MeetCopies();
        copy.fighterAttackQueueList = [.. fighterAttackQueueList.Select(copy.CopyOf).OfType<Character>()];
        (copy._acting, copy._chooser, copy.skillUser) = (copy.CopyOf(_acting), copy.CopyOf(_chooser), copy.CopyOf(skillUser));
        // The copy asks for the choice again.
        copy.IsWaitingForChoice = false;
        (copy.player1.LastAimer, copy.player2.LastAimer) = (copy.CopyOf(player1.LastAimer), copy.CopyOf(player2.LastAimer));
        return copy;
    }

    /// <summary>The fighter of this battle that was copied from another one. Null if it has left the field.</summary>
    internal Character? CopyOf(Character? fighter) => fighter is null ? null
        : player1.fighterList.Find(one => one.Number == fighter.Number) ?? player2.fighterList.Find(one => one.Number == fighter.Number);
}
