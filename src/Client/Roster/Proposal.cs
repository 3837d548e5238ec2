using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>A line-up with a new fighter in the team, or with several.</summary>
/// <param name="Who">The new fighter, or the best trained one.</param>
/// <param name="Leaver">The fighter who leaves the team for it. Null if a place was free.</param>
/// <param name="Share">How often it beats the team as it was, once the newcomer has trained for it.</param>
/// <param name="Now">The same with as much of that training as the player can pay now. Equal to <paramref name="Share"/> if nothing is missing.</param>
sealed record Proposal(Fighter Who, Fighter?[] LineUp, Fighter? Leaver, float Share, float Now)
{
    /// <summary>A line-up that wins a smaller share of its fights against the team as it was is weaker. Chance makes even equal teams differ a little.</summary>
    public const float AsStrong = .42f;

    /// <summary>How much more a line-up must win to be worth the last team combination, which only people call. The fights already count the bonuses of the elements.</summary>
    public const float WorthOfCombination = .12f;

    /// <summary>The same for a trained skill that can't be used there.</summary>
    const float WorthOfSkill = .12f;

    /// <summary>The same for what the player has put into the replaced fighter: each level of its training that the newcomer lacks, up to a limit, and each that it has more than the least trained member.</summary>
    const float WorthOfTraining = .1f, WorthOfAllTraining = .2f, WorthOfLead = .1f;

    /// <summary>Line-ups that differ less in what they win are about as good.</summary>
    const float AboutAsGood = .1f;

    /// <summary>The team wins clearly more if it does so in this many of ten fights.</summary>
    const int ClearGain = 7;

    /// <summary>The number of seeds for a first comparison of the orders of a line-up.</summary>
    const int FirstLook = 4;

    /// <summary>The number of line-ups that are also tried in the next stage.</summary>
    const int Finalists = 8;

    /// <summary>The same proposal with the session's current fighter objects: it creates new ones when it loads the roster again.</summary>
    public Proposal Renew(GameHost game)
    {
        return this with { Who = Now(Who)!, LineUp = Array.ConvertAll(LineUp, Now), Leaver = Now(Leaver), Rival = Now(Rival), Second = Second?.Renew(game) };

        Fighter? Now(Fighter? fighter) => game.Session.getFighterById(fighter?.fighter_id);
    }

    /// <summary>What the team loses by it beside its strength, as the share of fights that it has to win more.</summary>
    public float Loss { get; init; }

    /// <summary>The name of the fight in which it gets further than the team, if the two were compared there. Otherwise they have fought each other.</summary>
    public string Fight { get; init; } = "";

    /// <summary>How often somebody great beats the team in the arena, where the fight ahead speaks against the change. 0 if that wasn't tried.</summary>
    public float Duel { get; init; }

    /// <summary>It beats the old team, but gets less far in the next stage, for example without the only bodyguard.</summary>
    public bool FallsBehind { get; init; }

    /// <summary>The player has chosen who would make room.</summary>
    public bool IsAsked { get; init; }

    /// <summary>Somebody else outside the team who would help it more.</summary>
    public Fighter? Rival { get; init; }

    /// <summary>The team towards which the player grows is another one. Who isn't in it can help out, but nothing should be paid for that. Somebody great is worth it all the same.</summary>
    public bool IsPassing { get; init; }

    /// <summary>Where the team wins most in place of somebody whom the player would miss, the place in which it wins less, but keeps that one. Null if there is nothing to choose.</summary>
    public Proposal? Second { get; init; }

    /// <summary>How the team does with the newcomer in the fight ahead, if that is why it gets to play. Empty if it is needed anyway, or waits.</summary>
    public string Debut { get; init; } = "";

    /// <summary>The level from which the team would be no weaker with the newcomer. 0 if that isn't known, or never so.</summary>
    public int ReadyLevel { get; init; }

    /// <summary>Stores the line-up in the team that fights in stages. Who is new there puts on what it needs, also from those who have made room.</summary>
    public async Task Take(GameHost game)
    {
        var team = game.Backend.Teams.getCurrentTeam()!;
        var before = team.fighters;
        await game.Backend.Teams.Store(team, team.teamName, LineUp);
        foreach (var comer in ComersTo(before)) await Outfit.WearBest(game, comer.fighter_id);
    }

    /// <summary>All who are new in the line-up.</summary>
    public List<Fighter> ComersTo(IEnumerable<Fighter?> team) => Missing(LineUp, team);

    /// <summary>All who leave the team for it.</summary>
    public List<Fighter> LeaversOf(IEnumerable<Fighter?> team) => Missing(team, LineUp);

    static List<Fighter> Missing(IEnumerable<Fighter?> members, IEnumerable<Fighter?> other) =>
        [.. members.OfType<Fighter>().ExceptBy(other.Select(static member => member?.fighter_id), static member => (int?)member.fighter_id)];

    public int Place => Array.IndexOf(LineUp, Who);

    public bool IsWeaker => Share < AsStrong;

    /// <summary>The team wins so much more that it is worth the loss.</summary>
    public bool IsWorthIt => !FallsBehind && IsMore(Worth);

    /// <summary>It is worth it, and the team gets stronger at once, whether the training can be paid or not.</summary>
    public bool HelpsNow => Rival is null && IsWorthIt && IsMore(Now);

    /// <summary>The team wins so much more at once that even somebody whom the player has raised should make room.</summary>
    public bool IsClear => Wins >= ClearGain;

    public static bool IsMore(float? share) => share > 1 - AsStrong;

    /// <summary>Finds the best line-up with a newcomer, in a free place if there is one. Whoever the player has trained least is replaced first.</summary>
    public static Proposal Find(GameHost game, Fighter newcomer, Fighter?[] team)
    {
        var free = Enumerable.Range(0, Team.Size).Where(place => team[place] is null).ToList();
        if (free.Count > 0)
        {
            var place = free.Where(place => newcomer.GetClassPosition()[place] == 'o').Append(free[0]).First();
            return new(newcomer, [.. team.Select((member, at) => at == place ? newcomer : member)], null, 1, 1);
        }
        var leavers = LeaversFor(newcomer, team);
        if (leavers.FindAll(member => !IsUntried(game, member)) is { Count: > 0 } tried) leavers = tried;
        return Find(game, newcomer, team, leavers.FindAll(member => !IsSpared(game, newcomer, member, team)) is { Count: > 0 } others ? others : leavers);
    }

    /// <summary>
    /// In the first district, players try out all places, so the one with the highest figure is proposed there. Only whoever calls the last team combination stays as long as another place will do.
    /// If that costs the team somebody whom the player has raised, or its last combination, this proposal stays as the second choice. Nobody whom the player has raised last is sent away like that.
    /// </summary>
    public Proposal OrBest(GameHost game, Fighter?[] team)
    {
        if (!Roster.Debut.IsForAll(game) || Leaver is null) return this;
        var (judge, isWanted) = (new TeamJudge(game, team), new OfferWords(game, this, team).Recommends);
        var others = LeaversFor(Who, team).Where(member => member != Leaver && !IsUntried(game, member) && !GrowthStep.IsLastRaised(game, member));
        return others.SideBySide().Select(member => Beside(Try(judge, Who, member).Complete(judge))).Where(IsBetter).OrderBy(Loses).ThenByDescending(static one => one.Now).FirstOrDefault(one => one.IsConfirmed(judge)) ?? this;

        Proposal Beside(Proposal one) =>
            one with { Rival = Rival, Second = Now >= AsStrong && (GrowthStep.IsFavoured(game, one.Leaver!) || Loses(one)) ? this : null };

        bool IsBetter(Proposal one) => (Loses(one) ? !isWanted && IsMore(one.Now - WorthOfCombination) : IsMore(one.Now) && (!isWanted || one.Wins > Wins)) && new OfferWords(game, one, team).Recommends;

        bool Loses(Proposal one) => LosesCombination(game, one.LineUp, team);
    }

    /// <summary>Of ten fights against the team as it was.</summary>
    public int Wins => (int)MathF.Round(Now * 10, MidpointRounding.AwayFromZero);

    /// <summary>Those whose place a newcomer can take. All members if none of them has to make room.</summary>
    public static List<Fighter> LeaversFor(Fighter newcomer, Fighter?[] team)
    {
        var members = team.OfType<Fighter>().ToList();
        return members.FindAll(member => MayReplace(newcomer, member)) is { Count: > 0 } leavers ? leavers : members;
    }

    /// <summary>The best line-up in which a newcomer takes the place of one of these members.</summary>
    public static Proposal Find(GameHost game, Fighter newcomer, Fighter?[] team, IEnumerable<Fighter> leavers)
    {
        var judge = new TeamJudge(game, team);
        // The player waits for this.
        var all = leavers.SideBySide().Select(leaver => Try(judge, newcomer, leaver)).ToList();
        return (FindSparing(judge, all) ?? all.MaxBy(static one => one.Share)! with { FallsBehind = true }).Complete(judge);
    }

    /// <summary>Founders can be replaced by anybody, others only by rarer fighters. So the advice never leads in a circle, in which the player would pay for training again and again.</summary>
    public static bool MayReplace(Fighter newcomer, Fighter member) => Rank(member) < Rank(newcomer);

    /// <summary>Somebody who has joined the team and hasn't fought yet. Nobody else is offered for that place before.</summary>
    public static bool IsUntried(GameHost game, Fighter member) => !member.IsFounder() && game.Settings.GetString(SavedKeys.FormerSelf(game.Session, member)).Length == 0;

    static int Rank(Fighter fighter) => fighter.IsFounder() ? 0 : fighter.rarity_id;

    /// <summary>The line-up to propose. Null if none is worth it: a team that the player has raised isn't broken up for little.</summary>
    public static Proposal? Choose(TeamJudge judge, IEnumerable<Proposal> all) => FindBest(judge, all.Where(static one => one.IsWorthIt));

    /// <summary>The same for the next step. Where several line-ups are about as good, that member makes room in whom the player has put least.</summary>
    public static Proposal? ChooseNext(TeamJudge judge, IEnumerable<Proposal> all) => FindSparing(judge, [.. all.Where(static one => one.IsWorthIt)]);

    static Proposal? FindSparing(TeamJudge judge, IReadOnlyCollection<Proposal> all)
    {
        if (FindBest(judge, all) is not { } best) return null;
        return all.Where(one => !one.IsWeaker && one.Worth > best.Worth - AboutAsGood && CareFor(one).CompareTo(CareFor(best)) < 0).OrderBy(CareFor).FirstOrDefault(one => one.IsConfirmed(judge)) ?? best;

        (bool IsLastCaller, int Level, int Things) CareFor(Proposal one) =>
            (LosesCombination(judge.Game, one.LineUp, judge.Team), LevelOf(judge.Game, one.Leaver!), one.Leaver!.equipments?.Count ?? 0);
    }

    /// <summary>The best of the line-ups that are no weaker than the team, or null.</summary>
    static Proposal? FindBest(TeamJudge judge, IEnumerable<Proposal> all) =>
        all.Where(static one => !one.IsWeaker).OrderByDescending(static one => one.Worth).Take(Finalists).FirstOrDefault(one => one.IsConfirmed(judge));

    float Worth => Share - Loss;

    bool IsConfirmed(TeamJudge judge) => judge.Confirms(Train(judge, LineUp, Who));

    static float FindLoss(TeamJudge judge, Fighter?[] lineUp, Fighter newcomer, Fighter leaver)
    {
        var (game, team, level) = (judge.Game, judge.Team, LevelOf(judge.Game, leaver));
        // Nobody whom the player has trained goes while somebody untrained could, however much the team would win by it.
        if (level > 1 && Array.Exists(team, member => LevelOf(game, member!) == 1 && MayReplace(newcomer, member!) && !IsLastCaller(game, newcomer, member!, team))) return 1;
        return Math.Min(WorthOfAllTraining, WorthOfTraining * Math.Max(0, level - LevelOf(game, newcomer))) + WorthOfLead * (level - team.Min(member => LevelOf(game, member!)))
            + (LosesCombination(game, lineUp, team) ? WorthOfCombination : 0);
    }

    /// <summary>How far the player has trained somebody. A plan compares fighters on the highest level.</summary>
    static int LevelOf(GameHost game, Fighter member) => (game.Session.getFighterById(member.fighter_id) ?? member).level;

    /// <summary>The best line-up in which a newcomer replaces one member. The others may change places, but somebody only loses the use of a trained skill if that wins clearly more.</summary>
    public static Proposal Try(TeamJudge judge, Fighter newcomer, Fighter leaver)
    {
        var orders = TrainedSkills.Orders(judge.Game, Array.ConvertAll(judge.Team, member => member == leaver ? newcomer : member), newcomer);
        // A whole stage takes long, so only one order is tried there, and only if it looks good at first.
        if (judge.IsStuck) return Tell(orders[0].LineUp, Compare(orders[0].LineUp, FirstLook) is var first && IsMore(first) ? Compare(orders[0].LineUp) : first);
        // A few fights are enough to leave out the bad orders. The one that moves nobody always has its chance.
        var (lineUp, _, share) = orders.GroupBy(static order => order.Idle)
            .SelectMany(same => new[] { same.First(), same.MaxBy(order => Compare(order.LineUp, FirstLook)) }.Distinct()).Select(order => (order.LineUp, order.Idle, Share: Compare(order.LineUp)))
            .MaxBy(static order => order.Share - WorthOfSkill * order.Idle);
        return Tell(lineUp, share);

        Proposal Tell(Fighter?[] lineUp, float share) => new(newcomer, lineUp, leaver, share, share) { Loss = FindLoss(judge, lineUp, newcomer, leaver), Fight = judge.Fight };

        float Compare(Fighter?[] order, int? fights = null) => judge.Compare(Train(judge, order, newcomer), fights);
    }

    /// <summary>A line-up in which several members are replaced at once, by fighters as they are trained now. Null if it doesn't help.</summary>
    public static Proposal? Form(TeamJudge judge, Fighter?[] lineUp)
    {
        var (comers, leavers) = (Missing(lineUp, judge.Team).OrderByDescending(static one => one.level).ToList(), Missing(judge.Team, lineUp).OrderByDescending(static one => one.level).ToList());
        var share = Compare(judge, lineUp, null);
        return Choose(judge, [new(comers[0], lineUp, leavers[0], share, share)
        {
            Loss = comers.Zip(leavers, (comer, leaver) => FindLoss(judge, lineUp, comer, leaver)).Max(),
            Fight = judge.Fight,
        }]);
    }

    /// <summary>Adds how strong the line-up is while the training can't be paid as a whole.</summary>
    public Proposal Complete(TeamJudge judge) =>
        Leaver is not null && TrainingFor(judge.Game, LineUp, judge.Team, Who) is { IsMet: false } ? this with { Now = Compare(judge, LineUp, Who) } : this;

    /// <summary>The team can call a team combination, and the line-up can't.</summary>
    public static bool LosesCombination(GameHost game, Fighter?[] lineUp, Fighter?[] team) => ReadyFighter.CanCombine(game, team) && !ReadyFighter.CanCombine(game, lineUp);

    /// <summary>Nobody else in the team can call a team combination, and the newcomer can't either.</summary>
    static bool IsLastCaller(GameHost game, Fighter newcomer, Fighter member, Fighter?[] team) => LosesCombination(game, Array.ConvertAll(team, one => one == member ? newcomer : one), team);

    /// <summary>In the first district, these members are the last to make room. Players have just learnt there what a team combination is, and should see more of them.</summary>
    public static bool IsSpared(GameHost game, Fighter newcomer, Fighter member, Fighter?[] team) =>
        GrowthStep.IsSpared(game, member) || Roster.Debut.IsForAll(game) && IsLastCaller(game, newcomer, member, team);

    /// <summary>The bonuses of their elements that the team has and a line-up hasn't.</summary>
    public static IEnumerable<ElementBonousData> LostBonuses(Fighter?[] lineUp, Fighter?[] team) => BonusesOf(team).Except(BonusesOf(lineUp));

    static List<ElementBonousData> BonusesOf(Fighter?[] team) => MasterElementData.GetElementBonusDescription(MasterElementData.GetTeamElement(team));

    /// <summary>How much stronger a line-up is than the team.</summary>
    /// <param name="newcomer">Counts as trained for its place in the line-up, as far as the player can pay.</param>
    public static float Compare(TeamJudge judge, Fighter?[] lineUp, Fighter? newcomer) => judge.Compare(Train(judge, lineUp, newcomer, isPaid: true));

    /// <summary>The line-up as it would fight: who is new in it spends waiting skill points, and takes over what those who make room wear.</summary>
    /// <param name="newcomer">Who trains for it.</param>
    /// <param name="isPaid">Only as far as the player can pay now.</param>
    public static Fighter?[] Train(TeamJudge judge, Fighter?[] lineUp, Fighter? newcomer, bool isPaid = false)
    {
        var (game, team) = (judge.Game, judge.Team);
        var leavers = team.Except(lineUp).OfType<Fighter>().ToList();
        return Array.ConvertAll(lineUp, member =>
        {
            if (member is null || team.Contains(member)) return member;
            var next = CatchUp.Foresee(game, member, member == newcomer ? (isPaid ? PaidTrainingFor(game, lineUp, team, member) : TrainingFor(game, lineUp, team, member))?.Level ?? member.level : member.level);
            foreach (var (slot, thing) in Outfit.TakeOver(game, next, leavers)) next.SetEquipment(slot, thing);
            return next;
        });
    }

    /// <summary>The training that brings a newcomer to the level of the fighter whom it replaces. So no trained fighter is replaced by an untrained one.</summary>
    public static CatchUp? TrainingFor(GameHost game, Fighter?[] lineUp, Fighter?[] team, Fighter newcomer)
    {
        var leavers = team.OfType<Fighter>().Where(member => !lineUp.Contains(member)).ToList();
        return CatchUp.To(game, newcomer, (leavers.Count > 0 ? leavers : team.OfType<Fighter>()).Select(static member => member.level).DefaultIfEmpty(1).Min());
    }

    /// <summary>The same, as far as the player can pay for it now. Null if no training is needed, or none can be paid.</summary>
    public static CatchUp? PaidTrainingFor(GameHost game, Fighter?[] lineUp, Fighter?[] team, Fighter newcomer) =>
        TrainingFor(game, lineUp, team, newcomer) is { } whole ? CatchUp.Toward(game, newcomer, whole.Level) : null;
}
