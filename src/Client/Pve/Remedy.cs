using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

/// <summary>
/// What gets a team further in a fight that is too hard for it, though there is nothing left to learn or to improve: other places for two of its members, somebody else who is trained as well, or a thing from the bag that suits this fight.
/// The team fights there again unseen, with one of them at a time.
/// </summary>
/// <param name="Step">What is offered.</param>
/// <param name="Take">Does it.</param>
/// <param name="With">What is new then, for example the name of a fighter.</param>
/// <param name="Members">The ids of those who fight then, the front one first. Null if only a thing is put on.</param>
sealed record Remedy(GrowthStep Step, Func<Task> Take, string With, int[]? Members = null)
{
    /// <summary>How many fights each attempt gets at first, and how many of the best go on.</summary>
    const int FirstLook = 4, Finalists = 4;

    /// <summary>The name of the fight.</summary>
    public string Fight { get; init; } = "";

    /// <summary>How often the team gets further with it.</summary>
    public float Share { get; init; }

    /// <summary>How the team does with it on AUTO, in the words in which it is told how it does now: "wins 8 of 10".</summary>
    public string Odds { get; init; } = "";

    /// <summary>Takes a moment.</summary>
    /// <param name="now">How far the team gets as it is.</param>
    /// <returns>Null if nothing gets the team clearly further.</returns>
    public static Remedy? Find(GameHost game, Encounter battle, Fighter?[] members, Rehearsal now, CancellationToken left)
    {
        // The player may be waiting, and there are far more things than fighters.
        return Choose(Swaps(game, members).Concat(Fighters(game, members))) ?? Choose(Things(game, members));

        Remedy? Choose(IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> attempts)
        {
            // Of many that are tried, some are only lucky. So each round has new seeds. The last one has those of the team as it is: what is promised here is told again as soon as the player has taken it.
            var best = Rank(Rank(attempts, FirstLook, after: Rehearsal.ToldFights).Take(Finalists), Rehearsal.Fights, after: Rehearsal.ToldFights + FirstLook).FirstOrDefault();
            if (best.LineUp is null || left.IsCancellationRequested) return null;
            var then = Fight(best.LineUp, Rehearsal.ToldFights);
            if (then.Beats(now) is var share && !Proposal.IsMore(share) || then.TellAfter(now) is not { } odds) return null;
            return best.Remedy with { Fight = battle.Name, Share = share, Odds = odds, Step = best.Remedy.Step with { Gain = "<color=good>gets further</color>" } };
        }

        IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> Rank(IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> attempts, int fights, int after) =>
            attempts.Where(_ => !left.IsCancellationRequested).Select(one => (Attempt: one, Share: Fight(one.LineUp, fights, after).Beats(now)))
                .OrderByDescending(static one => one.Share).Select(static one => one.Attempt);

        Rehearsal Fight(Fighter?[] lineUp, int fights, int after = 0) => Rehearsal.Of(game, battle.Stage, lineUp, fights, after);
    }

    static IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> Swaps(GameHost game, Fighter?[] members)
    {
        for (var front = 0; front < members.Length; front++)
            for (var back = front + 1; back < members.Length; back++)
            {
                if (members[front] is not { } one || members[back] is not { } other) continue;
                Fighter?[] lineUp = [.. members];
                (lineUp[front], lineUp[back]) = (other, one);
                yield return (lineUp, new(new(GrowthKind.Talent, "ui/swap", $"SWAP {Call(one)} AND {Call(other)}", ""), () => new Proposal(one, lineUp, Leaver: null, Share: 0, Now: 0).Take(game),
                    $"{TextMarkup.Plain(one.name)} and {TextMarkup.Plain(other.name)} swapped", IdsOf(lineUp)));
            }
    }

    /// <summary>Nothing has to be paid for any of them.</summary>
    static IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> Fighters(GameHost game, Fighter?[] members) =>
        from comer in game.Session.fighters ?? []
        // The roster can be loaded again meanwhile, which brings new objects.
        where !Array.Exists(members, member => member?.fighter_id == comer.fighter_id)
        from place in Enumerable.Range(0, members.Length)
        where members[place] is { } leaver && comer.level >= leaver.level && comer.GetClassPosition()[place] == 'o'
        let lineUp = members.Select((member, at) => at == place ? comer : member).ToArray()
        select (lineUp.Select(member => member == comer ? Outfit.DressBest(game, comer, lineUp) : member).ToArray(),
            new Remedy(new(GrowthKind.Talent, "ui/team", $"BRING IN {Call(comer)}", $"Instead of {TextMarkup.Plain(members[place]!.name)}", Newcomer: comer), () => new Proposal(comer, lineUp, members[place], Share: 0, Now: 0).Take(game),
                TextMarkup.Plain(comer.name), IdsOf(lineUp)));

    static int[] IdsOf(Fighter?[] lineUp) => Array.ConvertAll(lineUp, static member => member?.fighter_id ?? 0);

    static string Call(Fighter fighter) => TextMarkup.Plain(fighter.name).ToUpperInvariant();

    static IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> Things(GameHost game, Fighter?[] members) =>
        from item in (game.Session.items ?? []).DistinctBy(static item => item.item_id)
        from use in Outfit.Wearers(game, members.OfType<Fighter>(), item)
        where item.itemSelectedByFighterID == 0
        select (Array.ConvertAll(members, member => member == use.Fighter ? Outfit.Dress(member, use.Slot, item) : member),
            new Remedy(new(GrowthKind.Outfit, $"item/{item.item_id}", $"WEAR THE {item.item_name.ToUpperInvariant()}", Outfit.WornIn(game, use.Fighter, use.Slot) is { } worn ? $"Instead of {worn.item_name}" : "", Fighter: use.Fighter, Item: item),
                () => game.Backend.User.SaveEquipment(new(use.Slot, use.Fighter.fighter_id, item.rid ?? 0)), FighterWords.The(item.item_name)));
}
