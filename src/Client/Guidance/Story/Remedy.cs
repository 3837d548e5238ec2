using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>
/// What gets a team further in a fight that is too hard for it, though there is nothing left to learn or to improve: other places for its members, or somebody or a thing that suits this fight.
/// The team fights there again unseen with each of them.
/// </summary>
/// <param name="with">What is new then, for example the name of a thing.</param>
/// <param name="change">Does it.</param>
sealed class Remedy(string icon, string name, string about, Fighter? who, string with, Func<Task> change) : GrowthStep(icon, name, about, who)
{
    /// <summary>How many fights each attempt gets at first, and how many of the best go on.</summary>
    const int FirstLook = 4, Finalists = 8;

    /// <summary>Less is chance.</summary>
    const float Gain = .58f;

    public string With => with;

    /// <summary>How the team does with it on AUTO, in the words in which it is told how it does now: "wins 8 of 10".</summary>
    public string Odds { get; private set; } = "";

    public override void Take(GameHost game, Action<string> go, Action done) => game.Popups.Ask(change, () =>
    {
        game.Sound.PlaySFX("UI_EQUIP");
        done();
    });

    /// <summary>Takes a moment.</summary>
    /// <param name="now">How far the team gets as it is.</param>
    /// <returns>Null if nothing gets the team clearly further.</returns>
    public static Remedy? Find(GameHost game, Encounter battle, Fighter?[] members, Rehearsal now, CancellationToken left)
    {
        // Of many that are tried, some are only lucky. So each round has new seeds. The last one has those of the team as it is: what is promised here is told again as soon as the player has taken it.
        var attempts = Swaps(game, members).Concat(Comers(game, members)).Concat(Things(game, members));
        var finalists = Rank(attempts, FirstLook, after: Rehearsal.ToldFights).Take(Finalists).Select(static one => one.Attempt);
        var best = Rank(finalists, Rehearsal.Fights, after: Rehearsal.ToldFights + FirstLook).FirstOrDefault();
        if (best is not { Share: > .5f, Attempt: var (lineUp, remedy) } || left.IsCancellationRequested) return null;
        var then = Rehearse(lineUp, Rehearsal.ToldFights);
        if (then.Beats(now) <= Gain || then.TellAfter(now) is not { } odds) return null;
        remedy.Odds = odds;
        return remedy;

        // The best first.
        IEnumerable<(Attempt Attempt, float Share)> Rank(IEnumerable<Attempt> tried, int fights, int after) => tried
            .Where(_ => !left.IsCancellationRequested)
            .Select(one => (Attempt: one, Share: Rehearse(one.LineUp, fights, after).Beats(now)))
            .OrderByDescending(static one => one.Share);

        Rehearsal Rehearse(Fighter?[] lineUp, int fights, int after = 0) => Rehearsal.Of(game, battle.Stage, lineUp, fights, after);
    }

    /// <summary>A remedy, and the team as it would fight then.</summary>
    readonly record struct Attempt(Fighter?[] LineUp, Remedy Remedy);

    /// <summary>The team with two of its members in each other's place. Whatever the fights say, players take a fighter who can't do much in its place for a mistake.</summary>
    static IEnumerable<Attempt> Swaps(GameHost game, Fighter?[] team)
    {
        for (var front = 0; front < team.Length; front++)
            for (var back = front + 1; back < team.Length; back++)
            {
                if (team[front] is not { } one || team[back] is not { } other) continue;
                Fighter?[] lineUp = [.. team];
                (lineUp[front], lineUp[back]) = (other, one);
                if (CountMisplaced(lineUp) > CountMisplaced(team) || TrainedSkills.TellLoss(game, lineUp, team).Length > 0) continue;
                yield return new(lineUp, new("ui/swap", $"SWAP {Call(one)} AND {Call(other)}", "Gets your team further", null, $"{OfferWords.NamesOf([one, other])} swapped", () => Store(game, lineUp)));
            }
    }

    static Task Store(GameHost game, Fighter?[] lineUp) => game.Backend.Teams.getCurrentTeam() is { } stored
        ? game.Backend.Teams.Store(stored, stored.teamName, Array.ConvertAll(lineUp, member => game.Session.getFighterById(member?.fighter_id)))
        : Task.CompletedTask;

    /// <summary>The team with the best of each class in place of one member, whatever the power says: a healer or a tough one can be what this fight takes.</summary>
    static IEnumerable<Attempt> Comers(GameHost game, Fighter?[] team)
    {
        var others = (game.Session.fighters ?? []).Where(fighter => !team.Has(fighter)).OrderByDescending(static fighter => (fighter.level, fighter.rarity_id)).DistinctBy(static fighter => fighter.class_id);
        foreach (var comer in others.ToList())
            foreach (var leaver in team.OfType<Fighter>().Where(member => member.level <= comer.level && !Favourites.Has(game, member)))
            {
                var lineUp = TrainedSkills.Arrange(game, Array.ConvertAll(team, member => member == leaver ? comer : member));
                if (TrainedSkills.TellLoss(game, lineUp, team).Length > 0) continue;
                yield return new(BestOutfit.DressComers(game, lineUp, team),
                    new("ui/team", $"BRING IN {Call(comer)}", $"Instead of {TextMarkup.Plain(leaver.name)}", comer, TextMarkup.Plain(comer.name), () => BringIn(game, lineUp, comer)));
            }
    }

    static async Task BringIn(GameHost game, Fighter?[] lineUp, Fighter comer)
    {
        var shares = GearShare.AmongComers(game, lineUp, game.Backend.Teams.GetMembers());
        await Store(game, lineUp);
        await new WornGear(game).With(shares).PutOn();
        Favourites.Add(game, comer.fighter_id);
        // Who has made room isn't called back for the power.
        game.Advice.Rest();
    }

    static int CountMisplaced(Fighter?[] team) => team.Where(static (member, place) => member?.IsMisplacedAt(place) == true).Count();

    /// <summary>The team with one more thing from the bag.</summary>
    static IEnumerable<Attempt> Things(GameHost game, Fighter?[] members)
    {
        foreach (var item in (game.Session.items ?? []).DistinctBy(static item => item.item_id).Where(static item => !item.IsWorn))
            foreach (var (fighter, slot, _, _) in GearSearch.Wearers(game, members.OfType<Fighter>(), item))
            {
                var lineUp = Array.ConvertAll(members, member => member == fighter ? Outfit.Dress(member, slot, item) : member);
                yield return new(lineUp, new($"item/{item.item_id}", $"WEAR THE {item.item_name.ToUpperInvariant()}", $"For {TextMarkup.Plain(fighter.name)}", fighter, FighterWords.The(item.item_name), () => PutOn(game, fighter, slot, item)));
            }
    }

    static async Task PutOn(GameHost game, Fighter fighter, int slot, Item item)
    {
        await game.Backend.User.SaveEquipment(new(slot, fighter.fighter_id, item.rid ?? 0));
        OwnChoice.Save(game, fighter, slot, item);
    }
}
