using Dorvane.Client.Battle;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Pve;

/// <summary>
/// What gets a team further in a fight that is too hard for it, though there is nothing left to learn or to improve: other places for two of its members, somebody else who is trained as well, or a thing from the bag that suits this fight.
/// The team fights there again unseen, with one of them at a time.
/// </summary>
/// <param name="Step">What is offered.</param>
/// <param name="Take">Does it.</param>
sealed record Remedy(GrowthStep Step, Func<Task> Take)
{
    /// <summary>How many fights each attempt gets at first, how many of the best go on, and how many fights decide about the last one.</summary>
    const int FirstLook = 4, Finalists = 5, Fights = 2 * Rehearsal.Fights;

    /// <returns>Null if nothing gets the team clearly further, or if it would win by itself.</returns>
    public static async Task<Remedy?> Find(GameHost game, Encounter battle, BaseStage stage, CancellationToken left)
    {
        if (game.Backend.Teams.GetTeamFor(stage) is not { } team) return null;
        Fighter?[] members = [.. team.fighters];
        return await Task.Run(() =>
        {
            var now = Fight(members, Fights);
            if (now.IsSafe) return null;
            var attempts = Swaps(game, members).Concat(Fighters(game, members)).Concat(Things(game, members));
            // Of many that are tried, some are only lucky. So each round has new seeds.
            var best = Rank(Rank(attempts, FirstLook).Take(Finalists), Rehearsal.Fights, after: FirstLook).FirstOrDefault();
            if (best.LineUp is null || left.IsCancellationRequested) return null;
            var share = Fight(best.LineUp, Fights, after: Fights).Beats(now);
            return Proposal.IsMore(share) ? best.Remedy with { Step = best.Remedy.Step with { Gain = $"<color=good>gets further</color> in {share * 10:0} of 10 fights" } } : null;

            IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> Rank(IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> attempts, int fights, int after = 0) =>
                attempts.TakeWhile(_ => !left.IsCancellationRequested).Select(one => (Attempt: one, Share: Fight(one.LineUp, fights, after).Beats(now)))
                    .OrderByDescending(static one => one.Share).Select(static one => one.Attempt);
        });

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
                yield return (lineUp, new(new(GrowthKind.Talent, "ui/swap", $"SWAP {Call(one)} AND {Call(other)}", ""), () => new Proposal(one, lineUp, Leaver: null, Share: 0, Now: 0).Take(game)));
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
            new Remedy(new(GrowthKind.Talent, "ui/team", $"BRING IN {Call(comer)}", $"Instead of {TextMarkup.Plain(members[place]!.name)}", Newcomer: comer), () => new Proposal(comer, lineUp, members[place], Share: 0, Now: 0).Take(game)));

    static string Call(Fighter fighter) => TextMarkup.Plain(fighter.name).ToUpperInvariant();

    static IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> Things(GameHost game, Fighter?[] members) =>
        from item in (game.Session.items ?? []).DistinctBy(static item => item.item_id)
        from use in Outfit.Wearers(game, members.OfType<Fighter>(), item)
        where item.itemSelectedByFighterID == 0
        select (Array.ConvertAll(members, member => member == use.Fighter ? Outfit.Dress(member, use.Slot, item) : member),
            new Remedy(new(GrowthKind.Outfit, $"item/{item.item_id}", $"WEAR THE {item.item_name.ToUpperInvariant()}", Outfit.WornIn(game, use.Fighter, use.Slot) is { } worn ? $"Instead of {worn.item_name}" : "", Fighter: use.Fighter, Item: item),
                () => game.Backend.User.SaveEquipment(new(use.Slot, use.Fighter.fighter_id, item.rid ?? 0))));
}
