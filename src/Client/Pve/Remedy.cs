using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

/// <summary>
/// What gets a team further in a fight that is too hard for it, though there is nothing left to learn or to improve: other places for its members, others who are trained as well, or a thing from the bag that suits this fight.
/// The team fights there again unseen with each of them.
/// </summary>
/// <param name="Step">What is offered.</param>
/// <param name="Take">Does it.</param>
/// <param name="With">What is new then, for example the name of a fighter.</param>
/// <param name="Members">The ids of those who fight then, the front one first. Null if only a thing is put on.</param>
sealed record Remedy(GrowthStep Step, Func<Task> Take, string With, int[]? Members = null)
{
    /// <summary>How many fights each attempt gets at first, and how many of the best go on.</summary>
    const int FirstLook = 4, Finalists = 8;

    /// <summary>So many of the rarest are also tried two at a time: together, they can be worth more than each of them alone.</summary>
    const int MostGreat = 3;

    /// <summary>Another team has to get further at least so often. For less, nobody breaks up their own.</summary>
    const float ClearGain = .65f;

    /// <summary>Less is chance.</summary>
    const float Gain = .58f;

    /// <summary>Nobody believes in a team with much less power, so it isn't tried.</summary>
    const float LeastPower = .97f;

    /// <summary>The name of the fight.</summary>
    public string Fight { get; init; } = "";

    /// <summary>How often the team gets further with it.</summary>
    public float Share { get; init; }

    /// <summary>How the team does with it on AUTO, in the words in which it is told how it does now: "wins 8 of 10".</summary>
    public string Odds { get; init; } = "";

    /// <summary>Whether these are the ones who are offered. Their places only count if these are what is new.</summary>
    public bool IsTaken(int[] team) => Members is not null && (Step.Newcomer is null ? Members.SequenceEqual(team) : Members.ToHashSet().SetEquals(team));

    /// <summary>Takes a moment. Whole teams come first: the player may be waiting, and there are far more things than fighters.</summary>
    /// <param name="now">How far the team gets as it is.</param>
    /// <param name="keepsTeam">Only looks for things.</param>
    /// <returns>Null if nothing gets the team clearly further.</returns>
    public static Remedy? Find(GameHost game, Encounter battle, Fighter?[] members, Rehearsal now, bool keepsTeam, CancellationToken left)
    {
        return (keepsTeam ? null : FindTeam()) ?? FindThing();

        // Goes on from the best change until no other one gets further. Otherwise the player would hear of the next fighter after each one.
        Remedy? FindTeam()
        {
            var (team, reached, search) = (members, now, new LineUpSearch(game));
            var least = LeastPower * search.PowerOf(members);
            for (var change = 0; change < Team.Size && Choose(Changes(game, team).Where(lineUp => search.PowerOf(lineUp) >= least), lineUp => BestOutfit.DressComers(game, lineUp, members), reached) is var (next, then); change++) (team, reached) = (next, then);
            return team == members ? null : Promise(Form(game, members, team), reached, ClearGain);
        }

        Remedy? FindThing() => Choose(Things(game, members), static one => one.LineUp, now) is var (thing, then) ? Promise(thing.Remedy, then) : null;

        Remedy? Promise(Remedy found, Rehearsal then, float least = 0) => then.Beats(now) is var share && share >= least && then.TellAfter(now) is { } odds
            ? found with { Fight = battle.NameOnMap, Share = share, Odds = odds, Step = found.Step with { Gain = "<color=good>gets further</color>" } } : null;

        (T Attempt, Rehearsal Then)? Choose<T>(IEnumerable<T> attempts, Func<T, Fighter?[]> lineUpOf, Rehearsal before)
        {
            // Of many that are tried, some are only lucky. So each round has new seeds. The last one has those of the team as it is: what is promised here is told again as soon as the player has taken it.
            var finalists = Rank(attempts, FirstLook, after: Rehearsal.ToldFights).Take(Finalists).Select(static one => one.Attempt);
            if (Rank(finalists, Rehearsal.Fights, after: Rehearsal.ToldFights + FirstLook).FirstOrDefault() is not { Share: > .5f } best || left.IsCancellationRequested) return null;
            var then = Rehearse(best.Attempt, Rehearsal.ToldFights);
            return then.Beats(before) > Gain ? (best.Attempt, then) : null;

            IEnumerable<(T Attempt, float Share)> Rank(IEnumerable<T> tried, int fights, int after) =>
                tried.Where(_ => !left.IsCancellationRequested).Select(one => (one, Share: Rehearse(one, fights, after).Beats(before))).OrderByDescending(static one => one.Share);

            Rehearsal Rehearse(T attempt, int fights, int after = 0) => Rehearsal.Of(game, battle.Stage, lineUpOf(attempt), fights, after);
        }
    }

    /// <summary>The team with two of its members in each other's place, or with somebody else in one place or two. Nothing has to be paid for any of them.</summary>
    static IEnumerable<Fighter?[]> Changes(GameHost game, Fighter?[] team)
    {
        foreach (var lineUp in Swaps(team)) yield return lineUp;
        // The roster can be loaded again meanwhile, which brings new objects.
        var others = (game.Session.fighters ?? []).Where(fighter => !Array.Exists(team, member => member?.fighter_id == fighter.fighter_id)).ToList();
        foreach (var lineUp in others.SelectMany(comer => LetIn(comer, team))) yield return lineUp;
        var great = others.OrderByDescending(static fighter => (fighter.level, fighter.rarity_id)).Take(MostGreat).ToList();
        foreach (var (index, comer) in great.Index())
            foreach (var half in LetIn(comer, team))
                foreach (var lineUp in great.Skip(index + 1).SelectMany(other => LetIn(other, half)))
                    if (lineUp.Contains(comer)) yield return lineUp;
    }

    /// <summary>The team with two of its members in each other's place. Whatever the fights say, players take a fighter who can't do much in its place for a mistake.</summary>
    static IEnumerable<Fighter?[]> Swaps(Fighter?[] team)
    {
        for (var front = 0; front < team.Length; front++)
            for (var back = front + 1; back < team.Length; back++)
            {
                if (team[front] is not { } one || team[back] is not { } other) continue;
                Fighter?[] lineUp = [.. team];
                (lineUp[front], lineUp[back]) = (other, one);
                if (CountMisplaced(lineUp) <= CountMisplaced(team)) yield return lineUp;
            }
    }

    static int CountMisplaced(Fighter?[] team) => team.Where(static (member, place) => member?.IsMisplacedAt(place) == true).Count();

    /// <summary>The team with somebody else in each of the places that suit them. Whoever makes room has learnt no more.</summary>
    static IEnumerable<Fighter?[]> LetIn(Fighter comer, Fighter?[] team) =>
        from place in Enumerable.Range(0, team.Length)
        where team[place]?.level <= comer.level && comer.GetClassPosition()[place] == 'o'
        select team.Select((member, at) => at == place ? comer : member).ToArray();

    /// <summary>Offers a whole line-up at once.</summary>
    static Remedy Form(GameHost game, Fighter?[] members, Fighter?[] lineUp)
    {
        var change = new Proposal(lineUp.OfType<Fighter>().First(), lineUp, Leaver: null, Gain: 0, Level: 1);
        var (comers, moved) = (change.ComersTo(members), members.Where((member, place) => member?.fighter_id != lineUp[place]?.fighter_id).OfType<Fighter>().ToList());
        var (step, with) = comers.Count switch
        {
            0 when moved.Count == 2 => (new GrowthStep(GrowthKind.Talent, "ui/swap", $"SWAP {Call(moved[0])} AND {Call(moved[1])}", ""), $"{OfferWords.NamesOf(moved)} swapped"),
            0 => (new(GrowthKind.Talent, "ui/swap", "CHANGE PLACES", $"{OfferWords.NamesOf(moved)}"), "other places"),
            1 => (new(GrowthKind.Talent, "ui/team", $"BRING IN {Call(comers[0])}", $"Instead of {OfferWords.NamesOf(change.LeaversOf(members))}", Newcomer: comers[0]), OfferWords.NamesOf(comers)),
            _ => (new(GrowthKind.Talent, "ui/team", "FORM A STRONGER TEAM", $"With {OfferWords.NamesOf(comers)}", Newcomer: comers[0]), OfferWords.NamesOf(comers)),
        };
        return new(step, Take, with, Array.ConvertAll(lineUp, static member => member?.fighter_id ?? 0));

        async Task Take()
        {
            var former = new FormerTeam(game, game.Backend.Teams.getCurrentTeam()!);
            await change.Take(game);
            game.Outlook.Former = former;
        }
    }

    static string Call(Fighter fighter) => TextMarkup.Plain(fighter.name).ToUpperInvariant();

    static IEnumerable<(Fighter?[] LineUp, Remedy Remedy)> Things(GameHost game, Fighter?[] members) =>
        from item in (game.Session.items ?? []).DistinctBy(static item => item.item_id)
        from use in GearSearch.Wearers(game, members.OfType<Fighter>(), item)
        where item.itemSelectedByFighterID == 0
        select (Array.ConvertAll(members, member => member == use.Fighter ? Outfit.Dress(member, use.Slot, item) : member),
            new Remedy(new(GrowthKind.Outfit, $"item/{item.item_id}", $"WEAR THE {item.item_name.ToUpperInvariant()}", Outfit.WornIn(game, use.Fighter, use.Slot) is { } worn ? $"Instead of {worn.item_name}" : "", Fighter: use.Fighter, Item: item),
                () => PutOn(game, use.Fighter, use.Slot, item), FighterWords.The(item.item_name)));

    static async Task PutOn(GameHost game, Fighter fighter, int slot, Item item)
    {
        await game.Backend.User.SaveEquipment(new(slot, fighter.fighter_id, item.rid ?? 0));
        OwnChoice.Save(game, fighter, slot, item);
    }
}
