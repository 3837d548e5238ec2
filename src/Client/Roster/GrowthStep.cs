using Dorvane.Client.Battle;
using Dorvane.Client.Inventory;
using Dorvane.Client.Pve;
using Dorvane.Client.Recruit;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>What makes a fighter stronger, the surest first. Whoever has everything can only prove it.</summary>
enum GrowthKind { Meet, Skill, Level, Outfit, Supply, Claim, Box, Bench, Recruit, Prize, Craft, Scout, Friend, Gift, Talent, Proof }

/// <summary>Something that makes a fighter or its team stronger.</summary>
/// <param name="Icon">Its name among the icons.</param>
/// <param name="Name">Of the step, as its button says it.</param>
/// <param name="What">The skill or the thing that it is about, or what is missing for it.</param>
/// <param name="Gain">What it changes, in figures as far as there are any.</param>
/// <param name="Fighter">Who gets stronger. Null where that is open.</param>
/// <param name="Item">What is put on.</param>
/// <param name="IsReady">It can be done now. Otherwise the way leads to what is missing.</param>
/// <param name="Felt">So much of it is felt in the next fight: 2 when a skill gets stronger, 1 when only a blow gets harder.</param>
/// <param name="Stage">The next stage on the way to a prize.</param>
/// <param name="Newcomer">Who is offered to the team.</param>
/// <param name="Source">Where the player can claim what is missing.</param>
sealed partial record GrowthStep(GrowthKind Kind, string Icon, string Name, string What, string Gain = "", Fighter? Fighter = null, Item? Item = null,
    bool IsReady = true, int Felt = 0, Stage? Stage = null, Fighter? Newcomer = null, PaySource? Source = null)
{
    /// <summary>The player has all that it takes, and can do it before the next fight.</summary>
    public bool IsAtHand => this is { IsReady: true, Kind: GrowthKind.Box or GrowthKind.Outfit or GrowthKind.Supply or GrowthKind.Level or GrowthKind.Skill or GrowthKind.Talent };

    /// <summary>What it is about in few words, for a small button. Empty if the rest is short enough.</summary>
    public string Short { get; init; } = "";

    /// <summary>Nobody would feel what it changes, so the next fight comes first.</summary>
    public bool IsSlight { get; init; }

    /// <summary>Where <see cref="Item"/> is put on.</summary>
    public int Slot { get; init; }

    /// <summary>It is about a fighter's next level.</summary>
    public bool IsTraining => Kind is GrowthKind.Level or GrowthKind.Claim;

    /// <summary>The best that a team can do now.</summary>
    /// <param name="keepsTeam">Nobody is offered in place of a member.</param>
    /// <param name="opensBag">The player is just looking after the team, and can put on at once what would otherwise wait for the next victory.</param>
    /// <param name="packs">It is about a fight into which everybody can take something.</param>
    public static GrowthStep Of(GameHost game, IReadOnlyCollection<Fighter?> lineUp, bool keepsTeam = false, bool opensBag = false, bool packs = true) =>
        InOrder(game, lineUp, keepsTeam, opensBag, packs).OfType<GrowthStep>().First();

    /// <summary>The best for which nothing is missing, as the lobby advises it. Null if there is none.</summary>
    public static GrowthStep? FindPayable(GameHost game, IReadOnlyCollection<Fighter?> lineUp) =>
        InOrder(game, lineUp, keepsTeam: false, opensBag: false, packs: true).OfType<GrowthStep>().FirstOrDefault(step => step.Kind switch
        {
            GrowthKind.Level or GrowthKind.Talent => step.IsReady,
            GrowthKind.Bench => LevelPrice.CanGrow(game, step.Fighter!),
            GrowthKind.Recruit => Recruits.CanRecruit(game),
            GrowthKind.Prize => false,
            _ => true,
        });

    /// <summary>All that a team could do, the best first. Null stands for what isn't possible now.</summary>
    static IEnumerable<GrowthStep?> InOrder(GameHost game, IReadOnlyCollection<Fighter?> lineUp, bool keepsTeam, bool opensBag, bool packs)
    {
        yield return FindUnmet(game);
        yield return FindFriend(game);
        yield return FindPrize(game);
        yield return TakeGift(game);

        var team = lineUp.Select(member => game.Session.getFighterById(member?.fighter_id)).OfType<Fighter>().ToList();
        // Nobody is dressed whom the next piece of advice sends away.
        var staying = game.Advice.Staying(team);
        yield return FindUnwornGift(game, staying);

        var steps = NextOfEach(game, staying, waits: !opensBag && WaitsForVictory(game), packs);
        var ready = steps.Find(static step => step.IsReady);
        // First the team is complete, and then it learns.
        yield return keepsTeam ? null : FindBetter(game, lineUp);
        yield return Recruits.CallsForRecruit(game) ? Recruit(game) : null;
        yield return ready is { Kind: GrowthKind.Skill or GrowthKind.Level } ? ready : null;
        yield return keepsTeam ? null : TrainComer(game, team);
        yield return ready;
        yield return OpenBox(game);
        yield return keepsTeam ? null : FindFurther(game, lineUp);

        // Nothing that helps the members is at hand.
        yield return steps.Where(static step => step.Kind is GrowthKind.Level or GrowthKind.Claim).MinBy(static step => LevelPrice.MissingFor(step.Fighter!));
        // What one of them will wear is felt in every fight. Somebody new mostly waits for a place.
        yield return Recruits.HasOnlyFounders(game) ? null : steps.Find(static step => step.Kind == GrowthKind.Prize);
        yield return Recruits.CanRecruit(game) ? Recruit(game) : null;
        yield return steps.FirstOrDefault();
        yield return Recruit(game);
    }

    /// <summary>What each of these members can do next, the best first.</summary>
    /// <param name="waits">Gear waits for the next victory.</param>
    /// <param name="packs">Something to take into battle counts, too.</param>
    static List<GrowthStep> NextOfEach(GameHost game, List<Fighter> members, bool waits, bool packs)
    {
        return [.. members.Select(fighter => Of(game, fighter).FirstOrDefault(step => IsDue(step, fighter))).OfType<GrowthStep>().Order(BestFirst)];

        bool IsDue(GrowthStep step, Fighter fighter) => step.Kind switch
        {
            // What a scout finds is up to chance, and nobody outside the team makes a member stronger.
            GrowthKind.Proof or GrowthKind.Scout or GrowthKind.Bench => false,
            GrowthKind.Outfit => !waits && !IsTrifle(game, fighter),
            GrowthKind.Supply => packs && !waits,
            _ => true,
        };
    }

    /// <summary>As long as each victory puts on some of what is in the bag, nobody is called there meanwhile, unless a fight was lost.</summary>
    static bool WaitsForVictory(GameHost game) => TeamDressing.LeavesRest(game) && game.Session.userStageIndex > 0 && game.LastBattle is not { IsLost: true };

    /// <summary>Nor is anybody called for what the next fight doesn't show.</summary>
    static bool IsTrifle(GameHost game, Fighter fighter) =>
        StoryMap.IsFirstEvening(game) && BestOutfit.Find(game, fighter) is [var next, ..] && !Outfit.IsFelt(game, fighter, next.Slot, next.Item);

    /// <summary>Trains somebody who steps into the team by that. Null if nobody does whose training the player can pay.</summary>
    static GrowthStep? TrainComer(GameHost game, IReadOnlyList<Fighter> team)
    {
        if (Trainees.FindComer(game, team) is not { Leaver: { } leaver } comer) return null;
        return new(GrowthKind.Bench, "ui/fighters", $"TRAIN TO LEVEL {comer.Level}", $"To replace {TextMarkup.Plain(leaver.name)}", "Makes your team stronger", comer.Who);
    }

    /// <summary>Leads to somebody who has joined for a victory. Until the player has met them, nobody knows whether they should fight in the next stage.</summary>
    public static GrowthStep? FindUnmet(GameHost game)
    {
        if (Unmet(game) is not { } fighter) return null;
        return new(GrowthKind.Meet, "ui/fighters", $"MEET {TextMarkup.Plain(fighter.name).ToUpperInvariant()}", $"New in your club: {fighter.rarity} {fighter.class_name}", Newcomer: fighter);
    }

    /// <summary>The fighter who has joined for a victory, as long as the player hasn't met them.</summary>
    public static Fighter? Unmet(GameHost game)
    {
        var fighter = game.Session.getFighterById(game.Settings.GetInt(SavedKeys.Unmet(game.Session)));
        return fighter is null || game.Backend.Teams.GetMembers().Contains(fighter) ? null : fighter;
    }

    /// <summary>The player has seen the fighter alone on a screen, with what the team says about them.</summary>
    public static void Meet(GameHost game, Fighter fighter)
    {
        if (game.Settings.GetInt(SavedKeys.Unmet(game.Session)) == fighter.fighter_id) game.Settings.SetInt(SavedKeys.Unmet(game.Session), 0);
    }

    /// <summary>The rarest fighter who joins the player for a quest.</summary>
    public static GrowthStep? FindFriend(GameHost game)
    {
        if (WaitingFriend(game) is not { } quest) return null;
        var who = quest.fighter_rarity is > 1 and var rarity ? ((Fighter.Rarity)rarity).ToString().ToUpperInvariant() : "A";
        return new(GrowthKind.Friend, "ui/fighters", $"{who} FIGHTER JOINS YOU", quest.quest_name);
    }

    static Quest? WaitingFriend(GameHost game) => game.Session.userQuests?.Where(static quest => quest.IsFighterWaiting).MaxBy(static quest => quest.fighter_rarity ?? 0);

    /// <summary>Proposes another line-up.</summary>
    public static GrowthStep Of(Proposal next, IReadOnlyCollection<Fighter?> team)
    {
        var gain = $"<color=good>+{next.Gain:N0} POWER</color>";
        if (team.Has(next.Who)) return new(GrowthKind.Talent, "ui/swap", "CHANGE PLACES", "", gain);
        return new(GrowthKind.Talent, "ui/team", $"BRING IN {TextMarkup.Plain(next.Who.name.ToUpperInvariant())}",
            next.Leaver is { } leaver ? $"Instead of {TextMarkup.Plain(leaver.name)}" : "For the free place", gain, Newcomer: next.Who);
    }

    /// <summary>Who would make the team clearly stronger now.</summary>
    public static GrowthStep? FindBetter(GameHost game, IReadOnlyCollection<Fighter?> team) => game.Advice.Next(team) is { } next ? Of(next, team) : null;

    /// <summary>What gets a team further in the next fight that has learnt everything. A thing is put on at once, everything else is offered on the page before that fight.</summary>
    public static GrowthStep? FindFurther(GameHost game, IEnumerable<Fighter?> team)
    {
        if (game.Session.isPVP || team.Any(static member => member?.level < Fighter.HighestLevel)) return null;
        if (game.Outlook.Known is not { Step: var step, Fight: var fight } || Challenge.Ahead(game)?.NameOnMap != fight) return null;
        return new(GrowthKind.Proof, step.Icon, step.Name, "", $"{step.Gain} in {fight}", step.Fighter, step.Item);
    }

    /// <summary>The prize for an event that the player has won, if it is no fighter.</summary>
    public static GrowthStep? FindPrize(GameHost game) =>
        WaitingPrize(game) is { } quest ? new(GrowthKind.Gift, "ui/trophy", "TAKE YOUR PRIZE", quest.quest_name, EventPrize.Tell(quest)) : null;

    static Quest? WaitingPrize(GameHost game) =>
        game.Session.userQuests?.Find(static quest => quest is { mission_type: Mission.BeatStage, is_completed: true, is_rewards_claimed: false, fighter_rarity: null });

    /// <summary>The gift for a level that the player has reached. After a battle, the quests are older than the level.</summary>
    public static Quest? FindGift(GameHost game) => game.Session.userQuests?.Find(quest => quest.mission_type == Mission.Level && !quest.is_rewards_claimed
        && quest.total_sub_task <= game.Session.userStatus?.level);

    static GrowthStep? TakeGift(GameHost game) => FindGift(game) is { } gift && gift.GetRewards().FirstOrDefault() is { } thing
        ? new(GrowthKind.Gift, $"item/{thing.item_id}", "TAKE YOUR GIFT", $"Your level {gift.total_sub_task}", thing.item_name) : null;

    /// <summary>The gift for the last level, if it was taken together with other rewards, and the player hasn't seen it in the bag yet.</summary>
    static GrowthStep? FindUnwornGift(GameHost game, List<Fighter> team)
    {
        var news = new NewThings(game);
        var last = (game.Session.userQuests ?? []).Where(static quest => quest is { mission_type: Mission.Level or Mission.TeamLevel, is_rewards_claimed: true })
            .GroupBy(static quest => quest.mission_type).Select(static same => same.MaxBy(static quest => quest.total_sub_task)!);
        var gifts = last.SelectMany(static quest => quest.rewards).Select(static thing => thing.item_id).Where(IsUnseen).ToHashSet();
        return gifts.Count > 0 && GearSearch.BestUse(game, team, gifts) is { } use ? Wear(game, use, "PUT ON YOUR GIFT") : null;

        bool IsUnseen(int id) => game.Session.items?.Exists(item => item.item_id == id && news.IsNew(item)) == true;
    }

    /// <summary>What a victory has brought comes first, under the same name as there.</summary>
    static Item? FindBox(GameHost game) => game.Session.items?.Where(static item => item is { IsBox: true, amount: > 0 }).MaxBy(static item => item.item_id == Item.LootBox);

    /// <summary>Opens the player's boxes of one kind. Null if there are none.</summary>
    public static GrowthStep? OpenBox(GameHost game)
    {
        if (FindBox(game) is not { } box) return null;
        if (box.amount > 1) return new(GrowthKind.Box, $"item/{box.item_id}", "OPEN YOUR BOXES", $"{box.item_name} x{box.amount}", "May hold gear");
        // Before the first victory, nobody has won a box yet: the only one came with the team.
        var isWelcome = game.Session.userStageIndex == 0 && box.item_id != Item.LootBox;
        return new(GrowthKind.Box, $"item/{box.item_id}", "OPEN A BOX", isWelcome ? "Your welcome gift" : box.item_name, "May hold gear");
    }

    static GrowthStep Recruit(GameHost game)
    {
        var price = $"{Coaching.PriceInQel:N0} QEL";
        return new(GrowthKind.Recruit, "ui/recruit", "RECRUIT A FIGHTER", "", Recruits.IsScouted(game) ? $"A new class, for {price}" : $"{price} each. {Following.Tell(game)}".TrimEnd('.', ' '));
    }

    /// <summary>The classes that win a team the most fights with their first trained skill come first; see docs/balance.md. Among the founders, the Duelist is the last one, and so makes room for the first recruit.</summary>
    static readonly Fighter.Class[] QuickLearners =
    [
        Fighter.Class.Bodyguard, Fighter.Class.Brawler, Fighter.Class.Destroyer, Fighter.Class.Trickster,
        Fighter.Class.Acrobat, Fighter.Class.Stalker, Fighter.Class.AllRounder, Fighter.Class.Duelist,
    ];

    /// <summary>Sorts the steps of several fighters.</summary>
    public static Comparer<GrowthStep> BestFirst { get; } = Comparer<GrowthStep>.Create(static (one, other) => Rank(one).CompareTo(Rank(other)));

    static (GrowthKind, int, int, int) Rank(GrowthStep step) =>
        (step.Kind, -step.Felt, step.Fighter!.level, step.Kind == GrowthKind.Level ? Array.IndexOf(QuickLearners, (Fighter.Class)step.Fighter.class_id) : 0);

    /// <summary>
    /// What would have helped in a fight. Null after a tournament, where everybody fights at level 1. Nobody who has just won is told to make room for somebody else.
    /// </summary>
    public static GrowthStep? After(GameHost game, BattleReport fight)
    {
        if (fight.Stage.isTournament) return null;
        var team = fight.Battle.GetTeam(game, fight.Stage);
        // The arena allows no items.
        var isStage = fight.Battle.Kind.IsStage;
        return Of(game, team, keepsTeam: isStage && !fight.IsLost, packs: isStage);
    }
}
