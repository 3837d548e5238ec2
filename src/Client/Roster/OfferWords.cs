using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>What the player reads about a new fighter who could stand in for a member of the team.</summary>
/// <param name="team">The team as it is.</param>
sealed class OfferWords(GameHost game, Proposal proposal, Fighter?[] team)
{
    readonly Fighter _comer = proposal.Who;
    readonly string _name = TextMarkup.Plain(proposal.Who.name), _leaver = TextMarkup.Plain(proposal.Leaver!.name);
    readonly CatchUp? _training = Proposal.TrainingFor(game, proposal.LineUp, team, proposal.Who);

    /// <summary>"Bishop, Juno and Slate"</summary>
    public static string NamesOf(IReadOnlyCollection<Fighter> fighters)
    {
        var names = fighters.Select(static fighter => TextMarkup.Plain(fighter.name)).ToList();
        return names.Count < 2 ? string.Concat(names) : $"{string.Join(", ", names[..^1])} and {names[^1]}";
    }

    /// <summary>As much of that training as the player can pay now.</summary>
    readonly CatchUp? _paid = Proposal.PaidTrainingFor(game, proposal.LineUp, team, proposal.Who);

    /// <summary>The team gets stronger before the whole training can be paid.</summary>
    bool HelpsSooner => _training is { IsMet: false } && proposal.HelpsNow;

    /// <summary>What the new fighter has to be trained for before it joins the team. Null if it can join as it is.</summary>
    public CatchUp? Training => GetsToPlay || HelpsSooner ? _paid : proposal.IsWeaker ? null : _training;

    /// <summary>The team doesn't need the newcomer, but gets through the fight ahead with it all the same.</summary>
    bool GetsToPlay => proposal.Debut.Length > 0;

    /// <summary>The same, and the team gets no weaker by it.</summary>
    bool PlaysAsWell => GetsToPlay && proposal.Now >= Proposal.AsStrong;

    /// <summary>An equal team is worth trying for somebody great.</summary>
    bool IsGreat => _comer.rarity_id >= (int)Fighter.Rarity.Epic && proposal is { IsWeaker: false, Rival: null } && _training?.IsMet != false;

    /// <summary>The player can pay now for the training with which the fighter would be better than the member that it replaces, who has learnt no more than that.</summary>
    bool IsWorthTraining => proposal is { Rival: null, FallsBehind: false, Loss: < 1 } && _training is { IsMet: true }
        && Proposal.IsMore(proposal.Share - (Proposal.LosesCombination(game, proposal.LineUp, team) ? Proposal.WorthOfCombination : 0));

    /// <summary>How much more power the team has with a fighter whom the player has trained already. 0 if it has less, or if fights speak against the change.</summary>
    readonly int _powerGain = proposal is { IsWeaker: false, Now: >= Proposal.AsStrong, Rival: null, Who.level: > 1 } ? Math.Max(0, Power.Of(game, proposal.LineUp) - Power.Of(game, team)) : 0;

    /// <summary>The place belongs to somebody who has just joined and gets to fight first, unless the player has chosen it.</summary>
    readonly bool _isTooSoon = !proposal.IsAsked && Proposal.IsUntried(game, proposal.Leaver!);

    /// <summary>
    /// The place belongs to somebody whom the player would miss, unless the player has chosen it, or reads who else could make room.
    /// Where the team wins clearly more, only whoever was raised last is spared.
    /// </summary>
    readonly bool _isSpared = proposal is { IsAsked: false, Second: null } && (GrowthStep.IsSpared(game, proposal.Leaver!) && (!proposal.IsClear || GrowthStep.IsLastRaised(game, proposal.Leaver!))
        || proposal is { IsClear: false, IsWorthIt: false } && Proposal.IsSpared(game, proposal.Who, proposal.Leaver!, team));

    /// <summary>The same for somebody whom the player has raised, unless the team wins clearly more.</summary>
    readonly bool _isFavoured = proposal is { IsAsked: false, IsClear: false } && GrowthStep.IsFavoured(game, proposal.Leaver!);

    /// <summary>The player should let the new fighter into the team.</summary>
    public bool Recommends => Helps && !_isSpared && !_isFavoured;

    /// <summary>The new fighter would help, but only in place of somebody whom the player would miss.</summary>
    bool IsClose => Helps && !Recommends;

    bool Helps => !_isTooSoon && (_training is null || !proposal.IsPassing) && (proposal.HelpsNow || IsGreat || IsWorthTraining || IsTrained || _powerGain > 0 || PlaysAsWell);

    /// <summary>The player has trained the fighter for the place of a member, so it gets what it was promised.</summary>
    bool IsTrained => proposal is { Rival: null, FallsBehind: false, Who.level: > 1 } && _training is null && Proposal.IsMore(proposal.Share);

    /// <summary>The fighter would be better than a member after a training, though the player loses something by the change.</summary>
    bool HasChance => !Recommends && !_isTooSoon && _training is not null && !proposal.IsPassing && !proposal.FallsBehind && Proposal.IsMore(proposal.Share);

    /// <summary>The training with which the fighter gets into the team, or at least closer to it, as far as the player can pay. Null if that is no level, or if somebody else needs it more.</summary>
    public CatchUp? Entry => Recommends ? Training : IsToTrain || IsNextToTrain ? _paid : null;

    bool IsNextToTrain => HasChance && proposal.Rival is null && GrowthStep.FindTrainee(game, except: _comer) is null;

    /// <summary>Where the player wins what is missing before somebody with a chance can be trained any further. Null if nothing is missing.</summary>
    public PaySource? Source => _paid is null && IsNextToTrain && Lack is { } lack ? PaySource.Of(game, lack, Price) : null;

    /// <summary>What the next level takes, or else the whole training.</summary>
    IReadOnlyList<Cost> Price => (_paid is null && _training is not null ? CatchUp.To(game, _comer, _comer.level + 1) : _training)?.Price ?? [];

    /// <summary>What of it is missing most.</summary>
    Cost? Lack => Price.FirstOrDefault(static cost => !cost.IsMet);

    /// <summary>
    /// Somebody great who has learnt too little for the team should be trained now, as far as the player can pay.
    /// Whoever has chosen a place for the fighter wants to see that instead, and whoever would help the team more comes first.
    /// </summary>
    public bool IsToTrain => !Recommends && proposal is { Rival: null, IsAsked: false } && _training is not null && _comer.rarity_id >= (int)Fighter.Rarity.Epic && _paid is not null;

    /// <summary>The advice in a few words: whether the team needs the fighter, and in whose place.</summary>
    public string Brief => IsClose ? $"Could replace {_leaver}: a close choice"
        : HasChance ? $"<color=good>At level {_training!.Level}, {_name} beats {_leaver}</color>"
        : GetsToPlay && !Recommends ? $"Can already fight in {_leaver}'s place"
        : Recommends ? $"<color=good>{(Proposal.IsMore(proposal.Now) ? "Would help your team" : "Can fight in your team")}</color> in place of {_leaver}{(Training is { } training ? $" at level {training.Level}" : "")}"
        : _isTooSoon ? $"No place yet: {_leaver} has just joined"
        : proposal.ReadyLevel > 0 ? $"Ready for {_leaver}'s place from level {proposal.ReadyLevel}"
        : proposal.Rival is { } rival ? $"{TextMarkup.Plain(rival.name)} would help your team more"
        : proposal.IsWeaker ? Beaten is { Length: > 0 } beaten ? $"<color=good>Strong against {beaten}</color> in the arena" : $"{_leaver} does more for your team"
        : Proposal.IsMore(proposal.Share) ? $"Your team needs {_leaver} more" : $"As good as {_leaver}{(Beaten is { Length: > 0 } strong ? $", and better against {strong}" : "")}";

    /// <summary>Only says what speaks for the advice.</summary>
    public string Tell()
    {
        if (IsClose) return TellCloseChoice();
        if (GetsToPlay) return TellDebut();
        if (IsToTrain && proposal.ReadyLevel == 0) return string.Join('\n', ((string[])[TellUltimate(), TellElement(), TellPromise()]).Where(static line => line.Length > 0));
        if (proposal.IsWeaker) return $"{TellElement()}\n{TellTurn()}".Trim();
        string[] lines = Recommends ?
        [
            Training is null ? $"With {_name} in place of {_leaver}{TellConditions()}, your team {TellStrength()}{(HelpsSooner ? $", even at level {_comer.level}" : "")}."
                : $"Train {_name} to level {Training.Level} for {LevelPrice.Tell(Training.Price)} to replace {_leaver}. Your team then {TellStrength()}.",
            TrainedSkills.TellLoss(game, proposal.LineUp, team), TellCombination(), TellRest() is { Length: > 0 } rest ? rest : TellBonuses(),
        ] :
        [
            // Whoever is on the way already only hears what is left of it.
            HasChance && _comer.level > 1 ? "" : $"{_name} waits on the bench{TellReason()}.",
            proposal.FallsBehind || proposal.IsPassing ? "" : Training is not null ? $"At level {Training.Level}, {_name} would be {(Proposal.IsMore(proposal.Share) ? "better than" : "as good as")} {_leaver}. {(Training.IsMet ? $"Training costs {LevelPrice.Tell(Training.Price)}." : TellLack())}"
                : Proposal.IsMore(proposal.Share) ? "" : $"With {_name} in place of {_leaver}, your team stays as strong as it is.",
            TrainedSkills.TellLoss(game, proposal.LineUp, team), TellCombination(),
        ];
        return string.Join('\n', lines.Where(static line => line.Length > 0));
    }

    /// <summary>A number would tempt the player into a change that the game doesn't advise.</summary>
    string TellCloseChoice() => $"{_name} could replace {_leaver}, but it is a close choice: {(TellCombination() is { Length: > 0 } loss ? $"{char.ToLowerInvariant(loss[0])}{loss[1..]}" : $"you have put much into {_leaver}.")}";

    string TellDebut()
    {
        if (!Recommends) return $"Your current team is stronger, but {_name} can still learn.";
        string[] lines =
        [
            $"{(Training is { } training ? $"Train {_name} to level {training.Level} for {LevelPrice.Tell(training.Price)}" : $"Let {_name} fight")} in place of {_leaver}: your team {(Proposal.IsMore(proposal.Now) ? TellAgainst(proposal.Now) : $"<color=good>{proposal.Debut}</color>")}.",
            TellRest(), TrainedSkills.TellLoss(game, proposal.LineUp, team), TellCombination(),
        ];
        return string.Join('\n', lines.Where(static line => line.Length > 0));
    }

    /// <summary>Who else could make room, if the player would rather keep this trained member: a click there offers that. Otherwise, that no training is lost. Empty for somebody untrained.</summary>
    string TellRest() => proposal.Second is { Leaver: { } other } second
        ? $"To keep {_leaver}, click <color=gold>{TextMarkup.Plain(other.name)}</color>: {TeamJudge.Tell(second.Now, "now")}."
        : proposal.Leaver!.level > 1 ? $"{_leaver} keeps all levels, and can come back any time." : "";

    string TellTurn() => proposal.ReadyLevel > 0 ? $"{_name}'s turn comes at level {proposal.ReadyLevel}. Until then, {_leaver} does more for your team." : $"{_leaver} does more for your team than {_name}.";

    /// <summary>"240 GRIT missing for level 4. The Street 09 pays 120 GRIT." Empty if the player can pay the whole training.</summary>
    string TellLack() => Lack is { } lack ? $"<color=gold>{LevelPrice.TellLack(Price)}</color> missing for level {(_paid is null ? _comer.level + 1 : _training!.Level)}. {PaySource.Of(game, lack, Price).Text}" : "";

    /// <summary>What somebody great will be worth after the training. Figures are only told where they speak for it.</summary>
    string TellPromise() => Proposal.IsMore(proposal.Share) ? $"At level {_training!.Level}, your team with {_name} {TellAgainst(proposal.Share)}."
        : Proposal.IsMore(proposal.Duel) ? $"At level {_training!.Level}, your team with {_name} {TellAgainst(proposal.Duel)} there."
        : !proposal.IsWeaker ? $"At level {_training!.Level}, {_name} does as much for your team as {_leaver}."
        : proposal.Fight.Length > 0 ? $"In {proposal.Fight}, {_leaver} does more for your team." : TellTurn();

    /// <summary>What the training leads to. Empty if it ends before the ultimate.</summary>
    string TellUltimate() => game.Session.consul?.UltimateLevel is { } level && _training!.Level >= level && ReadyFighter.Of(game, CatchUp.Foresee(game, _comer, level)) is { ultimateSkill: { } ultimate } ready
        ? $"Level {level} brings <color=gold>{ultimate.name}</color>:\n{UltimateGain.Tell(ultimate, ready)}" : "";

    /// <summary>"FIRE and EARTH": against whom the fighter is strong. Only fighters of other players have an element.</summary>
    string Beaten => string.Join(" and ", MasterElementData.Find(_comer.element)?.Strong ?? []);

    /// <summary>What somebody who waits is good for.</summary>
    string TellElement() => Beaten is { Length: > 0 } beaten ? $"In the arena, {_name} is strong against {beaten}." : "";

    /// <summary>Why the team stays as it is although it would win more. Empty if another line says it.</summary>
    string TellReason()
    {
        if (proposal.Rival is { } rival) return $": {TextMarkup.Plain(rival.name)} would help your team more";
        if (_isTooSoon) return $": {_leaver} has just joined, and fights first";
        if (proposal.FallsBehind && Proposal.IsMore(proposal.Share)) return $": without {_leaver}, your team gets less far in {TeamJudge.NameFight(game)}";
        if (proposal.Leaver!.level < 2) return "";
        // Whom the player has trained makes room only for a clear gain, and for nobody while somebody untrained could.
        var untrained = Proposal.LeaversFor(_comer, team).FindAll(static member => member.level == 1);
        return $": you have trained {_leaver}{(untrained.Count > 0 ? $", but not {NamesOf(untrained)}" : Proposal.IsMore(proposal.Share) ? ", and your team would win only a little more" : "")}";
    }

    string TellStrength()
    {
        var hasUltimate = IsGreat && (_training?.Level ?? _comer.level) >= game.Session.consul?.UltimateLevel;
        var ultimate = hasUltimate && ReadyFighter.Of(game, _comer).ultimateSkill is { } great ? $", and gets <color=gold>{great.name}</color>" : "";
        return Proposal.IsMore(proposal.Now) ? $"{TellAgainst(proposal.Now)}{ultimate}"
            : _powerGain > 0 ? $"has <color=good>{_powerGain:N0}</color> more power{ultimate}" : $"stays as strong as it is{ultimate}";
    }

    static string TellAgainst(float share) => $"is {TeamJudge.Tell(share, "now")}";

    string TellConditions()
    {
        string[] conditions = [_comer.skill_point > 0 ? "with trained skills" : "", Outfit.TakeOver(game, _comer, [proposal.Leaver!]).Count > 0 ? $"in {_leaver}'s things" : ""];
        var told = string.Join(" and ", conditions.Where(static condition => condition.Length > 0));
        return told.Length > 0 ? $", {told}" : "";
    }

    string TellCombination() => Proposal.LosesCombination(game, proposal.LineUp, team) ? $"Without {_leaver}, nobody could call a team combination." : "";

    /// <summary>What the line-up changes about the bonuses of the elements. The fights have counted it.</summary>
    string TellBonuses()
    {
        var (lost, won) = (Names(Proposal.LostBonuses(proposal.LineUp, team)), Names(Proposal.LostBonuses(team, proposal.LineUp)));
        return lost.Length > 0 && won.Length > 0 ? $"Bonus: {won} in place of {lost}." : lost.Length > 0 ? $"That already counts the lost bonus {lost}." : won.Length > 0 ? $"New bonus: {won}." : "";

        static string Names(IEnumerable<ElementBonousData> bonuses) => string.Join(", ", bonuses.Select(static bonus => bonus.bonusName));
    }
}
