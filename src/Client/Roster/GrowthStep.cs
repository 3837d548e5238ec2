using Dorvane.Client.Battle;
using Dorvane.Client.Crafting;
using Dorvane.Client.Inventory;
using Dorvane.Client.Market;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>What makes a fighter stronger, the surest first. Whoever has everything can only prove it.</summary>
enum GrowthKind { Meet, Skill, Level, Outfit, Supply, Claim, Box, Bench, Recruit, Prize, Craft, Material, Scout, Friend, Gift, Talent, Proof }

/// <summary>Something that makes a fighter or its team stronger.</summary>
/// <param name="Icon">Its name among the icons.</param>
/// <param name="Name">Of the step, as its button says it.</param>
/// <param name="What">The skill or the thing that it is about, or what is missing for it.</param>
/// <param name="Gain">What it changes, in figures as far as there are any.</param>
/// <param name="Fighter">Who gets stronger. Null where that is open.</param>
/// <param name="Item">What is put on.</param>
/// <param name="IsReady">It can be done now. Otherwise the way leads to what is missing.</param>
/// <param name="Felt">So much of it is felt in the next fight: 2 when a skill gets stronger, 1 when only a blow gets harder.</param>
/// <param name="Stage">The next stage on the way to a prize, or the one that brings a material.</param>
/// <param name="Newcomer">Who is offered to the team.</param>
/// <param name="Source">Where the player can claim what is missing.</param>
sealed partial record GrowthStep(GrowthKind Kind, string Icon, string Name, string What, string Gain = "", Fighter? Fighter = null, Item? Item = null,
    bool IsReady = true, int Felt = 0, Stage? Stage = null, Fighter? Newcomer = null, PaySource? Source = null)
{
    const int StreetsBeforeRecruit = 2;

    /// <summary>The player has all that it takes, and can do it before the next fight.</summary>
    public bool IsAtHand => this is { IsReady: true, Kind: GrowthKind.Box or GrowthKind.Outfit or GrowthKind.Level or GrowthKind.Skill };

    /// <summary>
    /// The best that a team can do now: first what its members need, then who could take the place of one.
    /// Only somebody who joins for a quest and the gift for a new level come before all that. The very first recruit comes right after the training.
    /// </summary>
    /// <param name="keepsTeam">Nobody is offered in place of a member.</param>
    public static GrowthStep Of(GameHost game, IReadOnlyCollection<Fighter?> lineUp, bool keepsTeam = false)
    {
        if (FindUnmet(game) is { } unmet) return unmet;
        if (FindFriend(game) is { } friend) return friend;
        if (FindPrize(game) is { } prize) return prize;
        if (FindGift(game) is { } gift && gift.GetRewards().FirstOrDefault() is { } thing)
            return new(GrowthKind.Gift, $"item/{thing.item_id}", "TAKE YOUR GIFT", $"Your level {gift.total_sub_task}", thing.item_name);
        var team = lineUp.Select(member => game.Session.getFighterById(member?.fighter_id)).OfType<Fighter>().ToList();
        // Nobody is dressed whom the next piece of advice sends away.
        var staying = game.Talents.Staying(team);
        if (FindUnwornGift(game, staying) is { } unworn) return unworn;
        // A better fighter comes before all that the members can learn.
        var talent = !keepsTeam && game.Talents.Known(lineUp) is { } found ? Of(game, found, lineUp) : null;
        if (talent is { IsReady: true }) return talent;
        // Fighters who are going to leave the team aren't trained any more.
        var plan = TeamPlan.Known(game, team);
        var steps = staying.Select(fighter => Of(game, fighter).First(step => step.Kind != GrowthKind.Proof && (step.Kind is not (GrowthKind.Level or GrowthKind.Claim) || Stays(plan, fighter)))).Order(BestFirst).ToList();
        var ready = steps.Find(static step => step.IsReady);
        if (CallsForRecruit(game) && ready is not { Kind: GrowthKind.Skill or GrowthKind.Level }) return Recruit(game);
        if (ready is not null) return ready;
        if (OpenBox(game) is { } box) return box;
        if (steps.Where(static step => step.Kind is GrowthKind.Level or GrowthKind.Claim).MinBy(static step => LevelPrice.MissingFor(step.Fighter!)) is { } nearest) return nearest;
        if (talent is not null) return talent;
        var rarity = team.Select(static member => member.rarity_id).DefaultIfEmpty().Min();
        if ((game.Session.fighters ?? []).Except(team).MaxBy(static fighter => fighter.rarity_id) is { } other && other.rarity_id > rarity && LevelPrice.IsMet(game, other))
            return new(GrowthKind.Bench, "ui/fighters", $"TRAIN TO LEVEL {other.level + 1}", $"{other.rarity} {other.class_name}", "Could make your team", other);
        return CanRecruit(game) || steps.Count == 0 ? Recruit(game) : steps[0];
    }

    /// <summary>Leads to somebody who has joined for a victory. Until the player has met them, nobody knows whether they should fight in the next stage.</summary>
    public static GrowthStep? FindUnmet(GameHost game) => Unmet(game) is not { } fighter ? null
        : new(GrowthKind.Meet, "ui/fighters", $"MEET {TextMarkup.Plain(fighter.name).ToUpperInvariant()}", $"New in your club: {fighter.rarity} {fighter.class_name}", Newcomer: fighter);

    /// <summary>The fighter who has joined for a victory, as long as the player hasn't seen them on the team screen.</summary>
    public static Fighter? Unmet(GameHost game) =>
        game.Session.getFighterById(game.Settings.GetInt(SavedKeys.Unmet(game.Session))) is { } fighter && !game.Backend.Teams.GetMembers().Contains(fighter) ? fighter : null;

    /// <summary>The rarest fighter who joins the player for a quest.</summary>
    public static GrowthStep? FindFriend(GameHost game) => WaitingFriend(game) is not { } quest ? null : new(GrowthKind.Friend, "ui/fighters",
        quest.fighter_rarity is > 1 and var rarity ? $"{((Fighter.Rarity)rarity).ToString().ToUpperInvariant()} FIGHTER JOINS YOU" : "A FIGHTER JOINS YOU", quest.quest_name);

    static Quest? WaitingFriend(GameHost game) => game.Session.userQuests?.Where(static quest => quest.IsFighterWaiting).MaxBy(static quest => quest.fighter_rarity ?? 0);

    /// <summary>Proposes a fighter outside the team with whom it would win more, or the whole team towards which the player grows.</summary>
    public static GrowthStep Of(GameHost game, Proposal talent, IEnumerable<Fighter?> team)
    {
        if (talent.ComersTo(team) is { Count: > 1 } comers)
            return new(GrowthKind.Talent, "ui/team", "FORM YOUR BEST TEAM", $"With {OfferWords.NamesOf(comers)}", talent.Fight.Length > 0 ? TellFight(talent) : $"<color=good>beats yours</color> in {talent.Now * 100:0} of 100 fights", Newcomer: talent.Who);
        var training = talent.HelpsNow ? Proposal.PaidTrainingFor(game, talent.LineUp, [.. team], talent.Who) : Proposal.TrainingFor(game, talent.LineUp, [.. team], talent.Who);
        return new(GrowthKind.Talent, "ui/team", $"BRING IN {TextMarkup.Plain(talent.Who.name.ToUpperInvariant())}", talent.Leaver is { } leaver ? $"Instead of {TextMarkup.Plain(leaver.name)}" : "",
            $"{(talent.Fight.Length > 0 ? TellFight(talent) : "<color=good>a stronger team</color>")}{(training is null ? "" : $" (needs level {training.Level}{TellLack(game, training)})")}", IsReady: training?.IsMet != false, Newcomer: talent.Who);
    }

    static string TellFight(Proposal talent) => $"<color=good>gets further</color> in {talent.Fight}";

    static string TellLack(GameHost game, CatchUp training) => training.Price.FirstOrDefault(static cost => !cost.IsMet) is { } lack ? $", {PaySource.TellLack(game, lack)}" : "";

    /// <summary>The prize for an event that the player has won, if it is no fighter.</summary>
    public static GrowthStep? FindPrize(GameHost game) =>
        WaitingPrize(game) is { } quest ? new(GrowthKind.Gift, "ui/trophy", "TAKE YOUR PRIZE", quest.quest_name, EventPrize.Tell(quest)) : null;

    static Quest? WaitingPrize(GameHost game) =>
        game.Session.userQuests?.Find(static quest => quest is { mission_type: Mission.BeatStage, is_completed: true, is_rewards_claimed: false, fighter_rarity: null });

    /// <summary>The gift for a level that the player has reached. After a battle, the quests are older than the level.</summary>
    public static Quest? FindGift(GameHost game) => game.Session.userQuests?.Find(quest => quest.mission_type == Mission.Level && !quest.is_rewards_claimed
        && quest.total_sub_task <= game.Session.userStatus?.level);

    /// <summary>A gift for a level that was taken together with other rewards, and lies in the bag since then.</summary>
    static GrowthStep? FindUnwornGift(GameHost game, List<Fighter> team)
    {
        var gifts = (game.Session.userQuests ?? []).Where(static quest => quest is { mission_type: Mission.Level or Mission.TeamLevel, is_rewards_claimed: true })
            .SelectMany(static quest => quest.rewards).Select(static thing => thing.item_id).ToHashSet();
        return gifts.Count > 0 && Outfit.BestUse(game, team, gifts) is var (fighter, slot, item) ? Wear(game, fighter, slot, item, "PUT ON YOUR GIFT") : null;
    }

    /// <summary>What a victory has brought comes first, under the same name as there.</summary>
    static Item? FindBox(GameHost game) => game.Session.items?.Where(static item => item is { IsBox: true, amount: > 0 }).MaxBy(static item => item.item_id == Item.LootBox);

    /// <summary>Opens the player's boxes of one kind. Null if there are none.</summary>
    public static GrowthStep? OpenBox(GameHost game) => FindBox(game) is not { } box ? null
        : new(GrowthKind.Box, $"item/{box.item_id}", box.amount > 1 ? "OPEN YOUR BOXES" : "OPEN A BOX", $"{box.item_name}{(box.amount > 1 ? $" x{box.amount}" : "")}", "May hold gear");

    static GrowthStep Recruit(GameHost game) => new(GrowthKind.Recruit, "ui/recruit", "RECRUIT A FIGHTER", "",
        $"{(IsScouted(game) ? "A new class," : "A new fighter")} for {Coaching.PriceInQel:N0} QEL");

    /// <summary>The founders can only coach somebody like themselves. A scout brings somebody new, if the market is open.</summary>
    public static bool IsScouted(GameHost game) => HasOnlyFounders(game) && MarketController.IsOpen(game);

    /// <summary>Nobody has joined the team yet. The first recruit from the market is of another class than its founders.</summary>
    public static bool HasOnlyFounders(GameHost game) => game.Session.fighters!.TrueForAll(static fighter => fighter.IsFounder());

    /// <summary>There is enough for a new fighter, and there are two who can train one.</summary>
    public static bool CanRecruit(GameHost game) => game.Session.fighters is { Count: > 1 } && Cost.Qel(game, Coaching.PriceInQel).IsMet;

    /// <summary>The player knows the streets a little and could pay somebody new, but still has nobody except those who founded the team.</summary>
    public static bool CallsForRecruit(GameHost game) =>
        game.Session.userStageIndex >= StreetsBeforeRecruit && CanRecruit(game) && HasOnlyFounders(game);

    /// <summary>The classes that win a team the most fights with their first trained skill come first; see docs/balance.md.</summary>
    static readonly Fighter.Class[] QuickLearners =
    [
        Fighter.Class.Bodyguard, Fighter.Class.Brawler, Fighter.Class.Destroyer, Fighter.Class.Trickster,
        Fighter.Class.Acrobat, Fighter.Class.Duelist, Fighter.Class.Stalker, Fighter.Class.AllRounder,
    ];

    /// <summary>
    /// Whom the player has trained or armed last, and the founder whom the game has asked to train first, are the last to make room for somebody new in the first district.
    /// Otherwise players would see their own choice sent away.
    /// </summary>
    public static bool IsSpared(GameHost game, Fighter fighter) => Debut.IsForAll(game) && (IsLastRaised(game, fighter)
        || fighter.IsFounder() && game.Session.getFighterById(fighter.fighter_id)?.level > 1
        && game.Session.fighters!.Where(static one => one.IsFounder()).MinBy(static one => Array.IndexOf(QuickLearners, (Fighter.Class)one.class_id))?.fighter_id == fighter.fighter_id);

    static bool IsLastRaised(GameHost game, Fighter fighter) => game.Settings.GetInt(SavedKeys.LastRaised(game.Session)) == fighter.fighter_id;

    static readonly Comparer<GrowthStep> BestFirst = Comparer<GrowthStep>.Create(static (one, other) => Rank(one).CompareTo(Rank(other)));

    static (GrowthKind, int, int, int) Rank(GrowthStep step) =>
        (step.Kind, -step.Felt, step.Fighter!.level, step.Kind == GrowthKind.Level ? Array.IndexOf(QuickLearners, (Fighter.Class)step.Fighter.class_id) : 0);

    /// <summary>
    /// Whom to train now, the same on every screen: who can step into the team by that, then its members, then who steps in later.
    /// As long as there is no plan, the rarest of all others come last.
    /// </summary>
    /// <param name="except">A fighter who is left out.</param>
    /// <returns>Null if the player can't pay for any of them.</returns>
    public static Fighter? FindTrainee(GameHost game, Fighter? except = null)
    {
        var team = game.Backend.Teams.GetMembers();
        var plan = TeamPlan.Known(game, team);
        if (game.Talents.Known(team) is { } talent && IsAble(talent.Who) && Of(game, talent, team).IsReady) return talent.Who;
        var members = team.Where(fighter => IsAble(fighter) && (Stays(plan, fighter) || SkillTraining.IsDue(game, fighter))).ToList();
        if (members.Count > 0) return members.Select(fighter => All(game, fighter).First()).Order(BestFirst).First().Fighter;
        return (plan?.Missing(game, team) ?? [.. (game.Session.fighters ?? []).OrderByDescending(static fighter => fighter.rarity_id)]).Find(IsAble);

        bool IsAble(Fighter fighter) => fighter.fighter_id != except?.fighter_id && LevelPrice.CanGrow(game, fighter);
    }

    /// <summary>The same, but if the player can't pay for anybody, the one to save for. Null when everybody in the plan has the highest level.</summary>
    public static Fighter? FindNextTrainee(GameHost game, Fighter? except = null)
    {
        var team = game.Backend.Teams.GetMembers();
        var plan = TeamPlan.Known(game, team);
        return FindTrainee(game, except) ?? team.Where(fighter => Stays(plan, fighter)).OrderBy(LevelPrice.MissingFor).Concat(plan?.Missing(game, team) ?? [])
            .FirstOrDefault(fighter => fighter.fighter_id != except?.fighter_id && fighter.level < Fighter.HighestLevel);
    }

    /// <summary>Those whose training makes the team stronger: its members, and who steps in next. Most others stay on the bench however well they are trained.</summary>
    public static IEnumerable<Fighter> WorthTraining(GameHost game)
    {
        var team = game.Backend.Teams.GetMembers();
        var plan = TeamPlan.Known(game, team);
        return team.Where(fighter => Stays(plan, fighter)).Concat(game.Talents.Known(team)?.ComersTo(team) ?? []);
    }

    /// <summary>Whether a fighter is in the team towards which the player grows. True for everybody as long as there is no plan.</summary>
    public static bool Stays(TeamPlan? plan, Fighter fighter) => plan?.Members.Contains(fighter.fighter_id) != false;

    /// <summary>
    /// What would have helped in a fight. Null after a tournament, where everybody fights at level 1. Nobody who has just won is told to make room for somebody else,
    /// and after the arena nobody is offered who only gets further in a stage.
    /// </summary>
    public static GrowthStep? After(GameHost game, BattleReport fight)
    {
        if (fight.Stage.isTournament) return null;
        var team = fight.Battle.GetTeam(game, fight.Stage);
        return Of(game, team, keepsTeam: fight.Battle.Kind.IsStage ? !fight.IsLost : game.Talents.Known(team)?.Fight.Length > 0);
    }

    /// <summary>All that can be done for a fighter, the best first.</summary>
    public static IEnumerable<GrowthStep> Of(GameHost game, Fighter fighter) => All(game, fighter).OrderByDescending(static step => step.IsReady).ThenBy(static step => step is { IsReady: true, Kind: GrowthKind.Claim });

    /// <summary>Finds the steps of a fighter before a scene shows them, one in each frame. Their code is slow when it runs for the first time.</summary>
    public static async Task Prepare(GameHost game, Fighter? fighter)
    {
        if (fighter is null) return;
        foreach (var _ in All(game, fighter)) await Task.Yield();
    }

    static IEnumerable<GrowthStep> All(GameHost game, Fighter fighter) => Training(game, fighter).Concat(Equipment(game, fighter)).Concat(Hopes(game, fighter));

    /// <summary>What the fighter can learn, if it hasn't learnt everything.</summary>
    static IEnumerable<GrowthStep> Training(GameHost game, Fighter fighter)
    {
        var training = SkillTraining.Best(game, fighter);
        if (fighter.skill_point > 0 && training is not null)
            yield return new(GrowthKind.Skill, "stat/SKILLPOINT", "TRAIN A SKILL", training.Skill.name, training.Gain, fighter);
        if (fighter.level >= Fighter.HighestLevel || game.Session.levelCosts.GetValueOrDefault(fighter.level) is not { } cost) yield break;
        var lack = LevelPrice.Of(game, fighter, cost).FirstOrDefault(static part => !part.IsMet);
        var core = CoreTreePanel.Propose(game, fighter);
        var forecast = new FighterForecast(game, fighter, next => next.TakeLevel(core, game.Content));
        // The gym trains up to the next stronger skill at once, if there is enough for it.
        var level = training is not null && CatchUp.ToSkill(game, fighter) is { } way ? way.Level : fighter.level + 1;
        var (trainsSkill, harder) = (training is not null && CoreTreePanel.BringsSkillPoint(fighter, level), forecast.HarderBlows);
        // A new ultimate or a stronger skill says more than the stats.
        var lure = CoreTreePanel.TellLure(game, fighter, level);
        var gain = lure.Length > 0 ? lure : $"{(harder.Count > 0 ? harder[0] : forecast.Stats.FirstOrDefault())}{TellPower(forecast)}";
        if (lack is not null && PaySource.FindWaiting(game, lack.Name) is { } source)
        {
            var (missing, isEnough) = (lack.Needed - lack.Owned, source.Waiting >= lack.Needed - lack.Owned);
            yield return new(GrowthKind.Claim, lack.Icon, $"CLAIM {source.Waiting:N0} {lack.Name}", isEnough ? $"For level {level}, which takes {lack.Needed:N0}" : $"Then {missing - source.Waiting:N0} more for level {level}",
                isEnough ? gain : "", fighter, IsReady: isEnough, Source: source);
        }
        else yield return new(GrowthKind.Level, "exp", level > fighter.level + 1 ? $"TRAIN {level - fighter.level} LEVELS" : $"TRAIN TO LEVEL {level}", lack is null ? "" : $"{lack.Lack} missing", gain, fighter, IsReady: lack is null,
            // Before a level with a skill point, one point of damage doesn't matter: the team is trained from front to back.
            Felt: trainsSkill ? 2 : level == LevelGift.Level ? 1 : lure.Length > 0 ? 0 : Math.Min(1, harder.Count));
    }

    /// <summary>What the fighter can put on or take along from the bag.</summary>
    static IEnumerable<GrowthStep> Equipment(GameHost game, Fighter fighter)
    {
        if (Outfit.Next(game, fighter) is var (slot, better))
            yield return Wear(game, fighter, slot, better, Outfit.WornIn(game, fighter, slot) is null ? "WEAR SOMETHING" : "WEAR SOMETHING BETTER");
        if (Outfit.FindSupply(game, fighter) is { } supply)
            yield return new(GrowthKind.Supply, $"item/{supply.item_id}", "TAKE INTO BATTLE", supply.item_name, ItemWindow.TellEffect(game, supply), fighter, supply);
    }

    /// <summary>What the fighter doesn't have yet, and where it could come from. Whoever has everything can prove it.</summary>
    static IEnumerable<GrowthStep> Hopes(GameHost game, Fighter fighter)
    {
        if (fighter.level >= Fighter.HighestLevel && Prize.Of(game, fighter) is { } prize)
            yield return new(GrowthKind.Prize, $"item/{prize.Item.item_id}", "WIN SOMETHING TO WEAR", prize.Item.item_name,
                $"{Outfit.TellGains(game, fighter, prize.Item)}   <color=gold>{prize.Where}</color>", fighter, IsReady: false, Stage: prize.Next);
        var free = Enumerable.Range(0, Outfit.Slots).Count(place => Outfit.HasRoom(game, fighter, place));
        // Once there are no more levels to look forward to, things are.
        List<(int Slot, Item Item)> wishes = fighter.level >= Fighter.HighestLevel ? Outfit.Wishes(game, fighter) : [];
        if (Materials.SufficeForEquipment(game))
            yield return new(GrowthKind.Craft, "ui/craft", "CRAFT SOMETHING TO WEAR", free > 0 ? $"{free} of {Outfit.Slots} slots are free" : "You have the materials", "", fighter, IsReady: false);
        else if (wishes.Count > 0 && Materials.FindNext(game) is var (recipe, lack, source) && wishes.Find(wish => Materials.CanMake(game, recipe, wish.Item)) is (_, { } hope))
            yield return new(GrowthKind.Material, $"item/{hope.item_id}", $"WIN {lack.ToUpperInvariant()}", $"In {source.stageName}", $"may craft the {hope.item_name}", fighter, IsReady: false, Stage: source);
        var isAtTop = fighter.level >= Fighter.HighestLevel && wishes.Count == 0 && Outfit.Next(game, fighter) is null;
        if (isAtTop)
            yield return new(GrowthKind.Proof, "ui/crown", $"{TextMarkup.Plain(fighter.name.ToUpperInvariant())} IS AT THE TOP", "Fully trained, with the best gear",
                NextChallenge(game) is { } test ? $"<color=gold>show it in {test.Name}" : "", fighter, IsReady: false);
        if (isAtTop && FindNextTrainee(game, except: fighter) is { } other)
            yield return new(GrowthKind.Bench, "ui/fighters", $"TRAIN {TextMarkup.Plain(other.name.ToUpperInvariant())}", "Can still grow",
                $"{TextMarkup.Plain(fighter.name)} needs nothing more now", other, IsReady: false);
        if (!MarketController.IsOpen(game))
        {
            if (!Materials.SufficeForEquipment(game)) yield return new(GrowthKind.Craft, "ui/craft", "CRAFT SOMETHING TO WEAR", "See what it takes", "", fighter, IsReady: false);
            yield break;
        }
        // Chance decides what a scout finds, so this shows what there is to hope for.
        yield return wishes is [var (slotOfWish, wish), ..]
            ? new(GrowthKind.Scout, $"item/{wish.item_id}", "SEND A SCOUT", $"May find the {wish.item_name}", Outfit.TellGains(game, fighter, slotOfWish, wish)[0], fighter, IsReady: false)
            : new(GrowthKind.Scout, "item/159", "SEND A SCOUT", "Equipment Scout", "Finds one artifact or stone", fighter, IsReady: false);
    }

    static Challenge? NextChallenge(GameHost game) => Challenge.Of(game, StoryMap.StartOf(game).IsHard);

    /// <summary>Puts a thing on.</summary>
    public static GrowthStep Wear(GameHost game, Fighter fighter, int slot, Item item, string name) =>
        new(GrowthKind.Outfit, $"item/{item.item_id}", name, Outfit.TellOwner(game, item), Outfit.TellGains(game, fighter, slot, item)[0], fighter, item);

    static string TellPower(FighterForecast forecast) => forecast.Power > 0 ? $"   <color=good>+{forecast.Power:N0} POWER</color>" : "";
}
