using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

// What is better than the considered skill, or what speaks against it.
public sealed partial class Adviser
{
    /// <summary>A tip recommends a blow for its damage only if that is higher by this factor.</summary>
    const float ClearGain = 1.25f;

    /// <summary>Below this share of its HP, a fighter needs help.</summary>
    const float BadlyHurt = .45f;

    /// <summary>A fighter who can use fewer of its skills is in the wrong place.</summary>
    const int FewSkills = 2;

    /// <summary>A full spirit burns out when this round ends, and is still worth something.</summary>
    bool IsBurningOut => _fighter.Core.IsBurningOut(_fighter) && !FirstChoice.IsDecided(_fighter);

    /// <summary>The fighter's first turn of a wave. To find a team combination then is the player's own idea.</summary>
    bool IsFirstTurn => _isPatient && _fighter.Core.round == 1;

    bool Lacks(Habit habit) => habits.Lacks(habit, _fighter.Core);

    /// <summary>What the player can't see: a danger, or that a choice would be in vain.</summary>
    string? Warn(SkillCore.Skill? chosen) => WarnOfWave(chosen) ?? WarnOfResistance(chosen) ?? WarnOfPush(chosen) ?? SayWhatOpens(chosen) ?? SayWhoIsMovedAway(chosen) ?? WarnOfPrice(chosen) ?? WarnOfBurnOut(chosen) ?? WarnOfCrowd();

    /// <summary>What is better than the chosen skill, as long as the player is still learning that. At first only what it is good for, and how to get out of a place where nothing works.</summary>
    Tip? Teach(SkillCore.Skill? chosen)
    {
        if (TrialTip(chosen) is { } trial) return trial;
        if (!IsHelpful) return WayOut is not null ? PlaceTip() : Lacks(Habit.Stop) && targets.Aimed != targets.Suggested ? SayWhetherItStops(chosen) : null;
        var mark = Lacks(Habit.Combine) && !IsFirstTurn ? MarkTip(chosen) : null;
        return (Lacks(Habit.Finish) ? FinishTip(chosen) : null)
            ?? (WayOut is not null ? PlaceTip() : null)
            ?? (TeachesCombination ? mark : null)
            ?? (Lacks(Habit.Spend) ? SpiritTip(chosen) : null)
            ?? (Lacks(Habit.Stop) ? StopTip(chosen) : null)
            ?? mark
            ?? (Lacks(Habit.Spend) ? PushTip(chosen) : null)
            ?? (Lacks(Habit.Move) ? PlaceTip() : null);
    }

    /// <summary>Leads to what somebody whom the player tries out hasn't shown yet: first the cards, the hardest before the others.</summary>
    Tip? TrialTip(SkillCore.Skill? chosen)
    {
        if (_fighter.Core.Soloist is null || chosen is not { IsFree: true }) return null;
        var card = Offered.Where(skill => targets.GetRefusal(skill).Length == 0 && !world.Deeds.Exists(deed => deed.Skill == skill.name))
            .OrderBy(static skill => skill.IsFree).ThenByDescending(static skill => skill.maxDamage).FirstOrDefault();
        return card is null || card == chosen ? null : new($"<color=spirit>{world.NameOf(_fighter)} has full spirit in every turn here. Try {FighterWords.End(card.name)}", card);
    }

    /// <summary>Recommends using spirit, unless such a skill is chosen: for a blow that takes more than any free one could, or to help a fighter in need.</summary>
    Tip? SpiritTip(SkillCore.Skill? chosen)
    {
        if (chosen is not { IsFree: true }) return null;
        var dear = FindDear();
        if (IsBurningOut) return BurnOutTip(dear);
        var free = Advice.FindFree(_fighter, _fighter.positionInTeam);
        var best = FindBlow(dear, ClearGain * (free?.Worth ?? 0));
        // A free blow that brings somebody down is the best choice, as long as the spirit can be kept.
        if (best is null && free is { IsLast: true }) return null;
        var (nurse, patient) = best is null ? FindHelp(dear) : default;
        // Players without an ultimate don't expect that full spirit has to be used.
        if (_fighter.Core.TurnsUntilBurnOut(_fighter) is { } turns && _fighter.level < _fighter.Core.settings.UltimateLevel && (best?.Skill ?? nurse ?? FindUse(dear)) is { } way)
            return new($"<color=yellow>Full spirit lasts {turns} more turns: {way.name} can use it.", way);
        if (best is { } blow) return new($"<color=spirit>You have enough spirit for {blow.Skill.name}: {blow.Damage}{(free is { } other ? $", not {SkillWords.Range((other.Low, other.High))}" : "")}.", blow.Skill);
        if (nurse is null) return null;
        _namedTargets[nurse] = patient!;
        return new($"<color=spirit>{world.NameOf(patient!)} has lost half the HP: you have enough spirit for {nurse.name}.", nurse);
    }

    /// <summary>The skills that cost spirit and can be used.</summary>
    List<SkillCore.Skill> FindDear() => Offered.FindAll(skill => !skill.IsFree && targets.GetRefusal(skill).Length == 0);

    /// <summary>"Rook's full spirit burns out when this round ends".</summary>
    string SayBurnOut() => $"{world.NameOf(_fighter)}'s full spirit burns out {(IsBurningOut ? "when this round ends" : "with this wave")}";

    /// <summary>Says what to do with a full spirit in its last turn. It costs nothing any more.</summary>
    /// <param name="dear">The skills that cost spirit and can be used.</param>
    Tip BurnOutTip(List<SkillCore.Skill> dear)
    {
        var use = Advice.FindUse(_player, _fighter) is var (skill, _) ? dear.Find(one => one == skill) : null;
        if (use is null && FindStronger(dear) is var (card, target))
        {
            _namedTargets[card] = target;
            return new($"<color=yellow>{SayBurnOut()}: {card.name} hits {world.NameOf(target)} hardest.", card);
        }
        return new($"<color=yellow>{SayBurnOut()}" + (use is not null ? $": use {use.name} now." : dear.Count > 0 ? SayWhyKept(dear) + "." : ", and nothing here can use it."), use);
    }

    /// <summary>A skill that takes clearly more from some enemy than any free blow would there, mostly because it ignores shields, and hardly less than a free blow would from anybody else.</summary>
    (SkillCore.Skill Skill, Character Target)? FindStronger(List<SkillCore.Skill> dear)
    {
        var least = Advice.NearlyAsGood * (Advice.FindFree(_fighter, _fighter.positionInTeam)?.Worth ?? 0);
        var blows = from skill in dear
                    where skill.maxDamage > 0
                    from target in Aim.Of(_fighter, skill).Singles
                    where !Advice.ComesLast(target)
                    let paid = Advice.Weigh(skill, _fighter, [target])
                    where paid.Worth >= least && skill.skillProcess.IsUseable(_fighter, paid.Targets).Length == 0
                    where Advice.FindFreeAt(_fighter, target) is { } free && paid.Worth > ClearGain * free.Worth
                    orderby paid.Worth descending
                    select ((SkillCore.Skill, Character)?)(skill, target);
        return blows.FirstOrDefault();
    }

    /// <summary>", but a free attack hits harder than both cards": why it is better to lose the spirit than to use any of these skills. Empty if there is no short reason.</summary>
    string SayWhyKept(List<SkillCore.Skill> dear)
    {
        var weaker = dear.Count(one => FindHarder(one) is not null);
        var heals = dear.Count(static one => one.Lists(Buff.BuffType.Heal));
        if (weaker + heals < dear.Count) return "";
        var cards = weaker switch { 1 => "the card", 2 => "both cards", _ => "all of these" };
        return ", but " + string.Join(" and ", [.. weaker > 0 ? [$"a free attack hits harder than {cards}"] : (string[])[], .. heals > 0 ? ["nobody needs healing"] : (string[])[]]);
    }

    /// <summary>Says why Space uses a card or the ultimate in the last turn of a full spirit, or what is lost by another choice.</summary>
    string? WarnOfBurnOut(SkillCore.Skill? chosen)
    {
        if (_spending is not { } use) return null;
        if (!FirstChoice.LosesSpirit(_fighter)) return chosen == use && use.maxDamage > 0 && _fighter.Spends(use) ? $"<color=spirit>No free attack works here, but {use.name} does." : null;
        return chosen == use ? $"<color=spirit>{SayBurnOut()}, so SPACE uses it."
            : chosen is not null && !_fighter.Spends(chosen) ? $"<color=yellow>{SayBurnOut()}: {use.name} can still use it." : null;
    }

    /// <summary>The best blow of these skills, if it is worth more than <paramref name="least"/>.</summary>
    Advice.Blow? FindBlow(List<SkillCore.Skill> dear, float least)
    {
        var blows = dear.ConvertAll(skill => Advice.Weigh(skill, _fighter, targets.FindMeant(skill)));
        return blows.Count > 0 && blows.MaxBy(static blow => blow.Worth) is var best && best.Worth > least ? best : null;
    }

    /// <summary>Any use of the spirit is better than none, except healing somebody who is well, or a weaker blow that does nothing else.</summary>
    SkillCore.Skill? FindUse(List<SkillCore.Skill> dear) => dear.Find(one => !one.Lists(Buff.BuffType.Heal) && FindHarder(one) is null) ?? dear.Find(CanPush);

    /// <summary>The skill moves enemies, and there is somebody with whom they can change places.</summary>
    bool CanPush(SkillCore.Skill skill) => skill is { maxDamage: > 0 } && skill.ListedIcons.Any(static icon => icon.Type is Buff.BuffType.KnockBack or Buff.BuffType.Swap)
        && _fighter.Enemies.Count(static enemy => enemy.IsStanding) > 1;

    /// <summary>Whom to push away so that more of the team can strike the leader of the enemies, and what to say about it. The marked enemy comes first.</summary>
    (Character Guard, string Does)? FindGuard(SkillCore.Skill push)
    {
        if (push.skillProcess.PushesBack == 0 || _fighter.Enemies.Find(enemy => enemy.IsStanding && world.Cast.IsLeader(enemy)) is not { } leader) return null;
        foreach (var guard in Aim.Of(_fighter, push).Singles.OrderBy(enemy => enemy != targets.Aimed))
            if (Advice.FindOpenedWay(_fighter, push, guard, leader) is { Count: > 0 } mates)
                return (guard, $"lets {string.Join(" and ", mates.Select(world.NameOf))} reach the boss");
        return null;
    }

    /// <summary>Recommends a card that pushes somebody out of the way to the leader.</summary>
    Tip? PushTip(SkillCore.Skill? chosen)
    {
        if (chosen is not { IsFree: true }) return null;
        foreach (var push in FindDear())
            if (FindGuard(push) is var (guard, does))
            {
                _namedTargets[push] = guard;
                return new($"<color=spirit>{push.name} on {world.NameOf(guard)} {does}.", push);
            }
        return null;
    }

    /// <summary>Says what the chosen push is good for.</summary>
    string? SayWhatOpens(SkillCore.Skill? chosen)
    {
        if (chosen is null || FindGuard(chosen) is not var (guard, does)) return null;
        return guard == targets.Aimed ? $"<color=good>This {does}." : null;
    }

    /// <summary>Warns of a blow after which a team-mate can't call a team combination any more.</summary>
    string? WarnOfMark(SkillCore.Skill? chosen) =>
        chosen is { maxDamage: > 0, skillProcess.isTeamCombo: false } && targets.Aimed is { } aimed && (targets.Together ?? [aimed]).Exists(targets.IsKept)
        && Combination.FindCaller(_fighter) is var (mate, combination) && Combination.FindOpened(_fighter, chosen) is null
            ? $"<color=yellow>This uses up the mark for {world.NameOf(mate)}'s {FighterWords.End(combination.name)}" : null;

    /// <summary>Warns of a blow that can end the wave while a team-mate would lose its full spirit by that.</summary>
    string? WarnOfWave(SkillCore.Skill? chosen)
    {
        if (chosen is not { maxDamage: > 0 } || _player.fighterList.Find(mate => mate != _fighter && _fighter.Core.BurnsOutWithWave(mate) && CanSpend(mate)) is not { } mate) return null;
        var meant = targets.FindMeant(chosen);
        return _fighter.Enemies.Exists(enemy => enemy.IsStanding && !(meant.Contains(enemy) && enemy.FallsTo(chosen.skillProcess.Foresee(_fighter, enemy).High))) ? null
            : $"<color=yellow>Let {world.NameOf(mate)} finish this wave: the full spirit is lost with it.";

        bool CanSpend(Character mate) => Advice.WillAct(mate) && _player.GetOfferedSkills(mate).Exists(skill => !skill.IsFree && _player.GetRefusal(mate, skill).Length == 0);
    }

    /// <summary>Warns that what the skill brings would change nothing for anybody whom it hits, and says why.</summary>
    string? WarnInVain(SkillCore.Skill? chosen)
    {
        if (chosen is not { useOnSide: SkillCore.SideName.Enemy } || targets.Aimed is not { } aimed || !(targets.Together ?? [aimed]).TrueForAll(enemy => Advice.IsInVain(chosen, enemy))) return null;
        var why = chosen.ComingIcons.Where(static icon => icon.Target == Buff.BuffTargetType.Enemy).Select(static icon => icon.Type).Distinct().ToList() switch
        {
            [Buff.BuffType.Purge] => $"{world.NameOf(aimed)} has no buffs to lose",
            [Buff.BuffType.FightingSpiritDown] => $"{world.NameOf(aimed)} has no spirit to lose",
            [Buff.BuffType.SetCombo] => "Nobody here has the card Team Combination",
            _ => $"{world.NameOf(aimed)} RESISTS DEBUFFS now",
        };
        return $"<color=bad>{why}:</color> <color=yellow>{(chosen.maxDamage > 0 ? "only the damage counts." : "this would do nothing.")}";
    }

    /// <summary>Warns that somebody can draw all of a skill for several enemies to itself.</summary>
    string? WarnOfProvoker(SkillCore.Skill? chosen) =>
        chosen is not null && targets.Together is { } together && together.Min(enemy => PlayCore.ForeseeReach(chosen, together, enemy)) is < 100 and var chance && _fighter.Core.FindProvoker(_fighter, chosen) is { } provoker
            ? $"<color=yellow>{world.NameOf(provoker)} provokes you: only a {chance}% chance to reach the others." : null;

    /// <summary>Warns that somebody can take the blow for the marked enemy.</summary>
    string? WarnOfGuard(SkillCore.Skill? chosen) =>
        chosen is not null && targets is { Aimed: { } aimed, Together: not { Count: > 1 } } && _fighter.Core.ForeseeAim(_fighter, chosen, aimed) is < 100 and var chance && PlayCore.FindGuard(aimed) is { } guard
            ? $"<color=yellow>{world.NameOf(guard)} guards {world.NameOf(aimed)}: only a {chance}% chance to hit {world.NameOf(aimed)}." : null;

    /// <summary>Warns that the marked enemy resists a skill that does nothing else.</summary>
    string? WarnOfResistance(SkillCore.Skill? chosen) =>
        chosen is { maxDamage: <= 0, useOnSide: SkillCore.SideName.Enemy } && targets is { Aimed: { } aimed, Together: null } && Advice.ForeseeEffect(chosen, aimed) is < 100 and var chance
            ? $"<color=yellow>{world.NameOf(aimed)} resists: only a {chance}% chance." : null;

    /// <summary>Warns of a push after which nobody could strike the marked enemy with a free blow any more.</summary>
    string? WarnOfPush(SkillCore.Skill? chosen) => chosen is not null && targets.Aimed is { } aimed && aimed.side != _fighter.side && Advice.CanPushOutOfReach(_fighter, chosen, aimed)
        ? $"<color=yellow>This can push {world.NameOf(aimed)} where no free attack of yours reaches." : null;

    /// <summary>Says that a push or a pull costs the marked enemy its next blow, or the fighter itself.</summary>
    string? SayWhoIsMovedAway(SkillCore.Skill? chosen)
    {
        if (chosen is not { maxDamage: > 0 } || targets.Aimed is not { } aimed || aimed.side == _fighter.side) return null;
        var moved = Advice.FindMovedAway(_fighter, chosen, targets.Together ?? [aimed]);
        return moved.Contains(_fighter) ? $"<color=yellow>{world.NameOf(_fighter)} can't strike from the place where this leads."
            : moved.Count > 0 ? $"<color=good>This leaves {world.NameOf(moved[0])} where it can't strike." : null;
    }

    /// <summary>Says how to bring an enemy down, or into last stand, without spending spirit.</summary>
    Tip? FinishTip(SkillCore.Skill? chosen)
    {
        if (chosen is null || Advice.FindFinish(_fighter, chosen, targets.Aimed) is not var (skill, target, falls)) return null;
        // A great move may end several at once.
        if (FindDear().Exists(dear => Advice.Weigh(dear, _fighter, targets.FindMeant(dear)).Ends > 1)
            && SpiritTip(chosen) is { } better) return better;
        // Whoever is about to strike can't do that any more, which is said as well.
        if (ComingTurn.FindNext(_fighter)?.Striker == target && StopTip(chosen) is { } stop) return stop;
        var (name, end) = (world.NameOf(target), falls ? "down" : "to last stand");
        var chance = skill.skillProcess.ForeseeHit(_fighter, target) is < 100 and var share ? $" ({share}% to hit)" : "";
        if (skill == chosen) return IsAimed(target) ? new($"<color=good>One hit takes {name} {end}{chance}.") : null;
        _namedTargets[skill] = target;
        return new($"<color=good>One hit takes {name} {end}{chance}: {FighterWords.End(skill.name)}", skill);
    }

    bool IsAimed(Character target) => targets.Aimed == target || targets.Together?.Contains(target) == true;

    /// <summary>The free blow that takes more than a paid one, if that does nothing else but push enemies about.</summary>
    Advice.Blow? FindHarder(SkillCore.Skill skill)
    {
        if (skill is not { IsFree: false, maxDamage: > 0 } || !Advice.OnlyPlaces(skill)) return null;
        var blow = Advice.Weigh(skill, _fighter, targets.FindMeant(skill));
        if (Advice.FindFree(_fighter, _fighter.positionInTeam) is not { } free || free.Worth < blow.Worth || !IsHarder(free)) return null;
        // The words are about the marked enemy, if they are true there too.
        var meant = Advice.Weigh(free.Skill, _fighter, targets.FindMeant(free.Skill));
        return meant.Targets.SequenceEqual(blow.Targets) && IsHarder(meant) ? meant : free;

        bool IsHarder(Advice.Blow other) => other.Low + other.High > blow.Low + blow.High;
    }

    /// <summary>Says what a paid blow is good for if a free one hits harder.</summary>
    string? WarnOfPrice(SkillCore.Skill? chosen)
    {
        // No blow is recommended that would use up a mark for a team combination.
        if (chosen is null || FindHarder(chosen) is not { } free || free.Targets.Exists(targets.IsKept) || IsBurningOut && CanPush(chosen)) return null;
        // Blows on others don't compare.
        if (!free.Targets.TrueForAll(IsAimed)) return null;
        var on = free.Targets is [var target] ? " on " + world.NameOf(target) : "";
        return "<color=yellow>" + (CanPush(chosen) ? $"Only good for pushing: {free.Skill.name} hits harder{on}, and it's free." : $"{free.Skill.name} hits harder here, and it's free: {free.Damage}{on}.");
    }

    /// <summary>Says whether the chosen attack can stop the coming blow, or else which other one can.</summary>
    Tip? StopTip(SkillCore.Skill? chosen)
    {
        if (chosen is null || coming.Text.Length == 0) return null;
        if (SayWhetherItStops(chosen) is { } chance) return chance;
        var usable = Offered.Where(skill => targets.GetRefusal(skill).Length == 0).OrderBy(skill => skill != chosen);
        if (FindStop(chosen, usable) is not var (skill, target, does)) return null;
        // To aim what is chosen at somebody else is for the player to find out.
        if (skill == chosen) return null;
        _namedTargets[skill] = target;
        return new($"<color=good>{skill.name} on {world.NameOf(target)} {does}", skill);
    }

    Tip? SayWhetherItStops(SkillCore.Skill? chosen) =>
        chosen is not null && coming.SayWhatStops(chosen, _fighter, targets.Aimed, targets.Together) is { Length: > 0 } chance ? new(chance) : null;

    /// <summary>Finds a free skill that can stop the coming blow, unless a provoking enemy would draw the chosen one, or a team-mate needs the target for a team combination.</summary>
    (SkillCore.Skill Skill, Character Target, string Does)? FindStop(SkillCore.Skill chosen, IEnumerable<SkillCore.Skill> skills) =>
        chosen.useOnSide == SkillCore.SideName.Enemy && (chosen.IsArea || _fighter.Core.FindProvoker(_fighter, chosen) is null)
        && coming.FindStop(_fighter, skills) is { } stop && !targets.IsKept(stop.Target) ? stop : null;

    /// <summary>In the first streets, a team combination is recommended before anything else until the player has made one.</summary>
    bool TeachesCombination => Lacks(Habit.Combine) && game.Settings.GetInt(SavedKeys.CombinationMade(game.Session)) == 0;

    (Character Enemy, SkillCore.Skill Combination)? _marked;

    /// <summary>The enemy whose mark makes a team combination possible in this turn.</summary>
    public (Character Enemy, SkillCore.Skill Combination)? Marked => targets.IsOpen ? _marked : null;

    (Character Enemy, SkillCore.Skill Combination)? FindMarked() => !_fighter.Core.IsLesson && Combination.FindOwn(_fighter) is { } combination
        ? (Combination.FindTarget(_fighter, combination, _fighter.Enemies.FindAll(enemy => enemy.IsStanding && combination.skillProcess.IsUseable(_fighter, [enemy]).Length == 0)), combination) : null;

    /// <summary>A line above the heads says that somebody is out of place, until the player has read it.</summary>
    bool ExplainsPlaces => _fighter.Core is { Kind.IsStage: true, IsLesson: false } && game.Settings.GetInt(SavedKeys.PlaceExplained(game.Session)) == 0;

    /// <summary>Names the team combination that is possible now, and beside another blow at the marked enemy, who strikes together in it.</summary>
    Tip? CombinationTip(SkillCore.Skill? chosen)
    {
        if (chosen is null || _marked is not var (enemy, combination)) return null;
        if (chosen == combination) return new(SayWhoHangsOn(chosen) ?? $"<color=gold>NOW: {combination.name.ToUpperInvariant()}!</color> Press SPACE.");
        if (chosen.maxDamage <= 0 || !IsAimed(enemy)) return null;
        var mates = SkillProcess.FindMarkers(_fighter, enemy).FindAll(mate => mate != _fighter);
        return new($"<color=yellow>{(Combination.IsUsedUp(enemy, combination) ? "This uses up the mark. " : "")}In {combination.name}, {string.Join(" and ", mates.Select(world.NameOf))} strike{(mates.Count == 1 ? "s" : "")}, too.", combination);
    }

    /// <summary>Recommends a skill that marks an enemy, if a team-mate can call a team combination then.</summary>
    Tip? MarkTip(SkillCore.Skill? chosen) => chosen is null || Combination.FindMark(_fighter) is not var (mark, mate, combination) ? null
        : new($"<color=spirit>{mark.name} marks an enemy for {world.NameOf(mate)}'s {combination.name}!", mark == chosen ? null : mark);

    /// <summary>Says that a team combination takes the last HP of an enemy, who stands all the same, unless the blows before the last one are enough.</summary>
    string? SayWhoHangsOn(SkillCore.Skill combination) => targets.Aimed is not { hasLastStand: true, lastStand: false } enemy
        || combination.skillProcess.Foresee(_fighter, enemy).Low < enemy.HP || combination.skillProcess.ForeseeJoined(_fighter, enemy) is var (low, high) && low >= enemy.HP ? null
        : $"<color=gold>This takes {world.NameOf(enemy)} {(high < enemy.HP ? "to LAST STAND. One more hit is a K.O." : "at least to LAST STAND, perhaps to a K.O.")}";

    /// <summary>Finds a skill that heals, and the fighter who needs it.</summary>
    (SkillCore.Skill? Skill, Character? Patient) FindHelp(List<SkillCore.Skill> dear)
    {
        foreach (var skill in dear)
            if (skill.Lists(Buff.BuffType.Heal) && targets.FindMeant(skill).MinBy(static mate => mate.HP / (float)mate.maxHP) is { } mate && mate.HP < BadlyHurt * mate.maxHP
                && !skill.skillProcess.WithholdsHeal(_fighter, mate))
                return (skill, mate);
        return default;
    }

    /// <summary>Says that only this fighter can make room for another one who can do nothing.</summary>
    string? WarnOfCrowd()
    {
        if (!targets.CanMove || Advice.FindRoom(_player, _fighter) is not var (partner, idle)) return null;
        targets.BetterPlace = partner;
        return $"<color=yellow>{world.NameOf(idle)} is stuck there: swap places with {world.NameOf(partner)} to make room.";
    }

    /// <summary>
    /// The team-mate in whose place the fighter strikes much harder, while no attack or hardly any skill works in its own.
    /// Players who are still learning to change places see that on the field, like an attack.
    /// </summary>
    Character? FindPlaceToStrike()
    {
        if (!targets.CanMove || _spending is not null || Combination.FindOwn(_fighter) is not null) return null;
        if (ExplainsPlaces && Advice.FindWayBack(_player, _fighter) is { } mate) return mate;
        if (!Lacks(Habit.Move)) return null;
        var usable = _fighter.skillList.FindAll(skill => targets.GetRefusal(skill).Length == 0);
        if (usable.Count >= FewSkills && usable.Exists(static skill => skill.maxDamage > 0) || usable.Exists(skill => Advice.FindFinish(_fighter, skill) is not null)) return null;
        return Advice.FindBetterPlace(_player, _fighter)?.Mate;
    }

    /// <summary>Recommends a change of places: to strike much harder, or to where the fighter belongs. While a blow is coming there, it recommends to wait.</summary>
    Tip? PlaceTip()
    {
        if (!targets.CanMove || _fighter.fighter is not { } own || Advice.FindFinisher(_fighter) is not null) return null;
        if (Advice.FindBetterPlace(_player, _fighter) is var (mate, blow))
        {
            var now = Advice.FindFree(_fighter, _fighter.positionInTeam) is { } here ? $", not {SkillWords.Range((here.Low, here.High))}" : "";
            return AdvisePlace(mate, $"{blow.Skill.name} works from {targets.SayPlaces(place => place == mate.positionInTeam)}, {blow.Damage}{now}");
        }
        if (Advice.FindBetterPlace(_player, _fighter, seesTraps: false) is var (exposed, _)) return SayWhyToStay(exposed);
        if (_fighter.isInGoodPosition()) return null;
        // A small team has no place further back.
        var suits = own.GetClassPosition();
        var places = targets.SayPlaces(place => suits[place] == 'o');
        if (places.Length == 0) return null;
        // Nobody is asked to give up a good place for it.
        if (Advice.FindPartners(_player, _fighter, mate => !mate.isInGoodPosition() || mate.fighter?.IsMisplacedAt(_fighter.positionInTeam) != true)
            .MinBy(mate => Enumerable.Range(0, suits.Length).Where(place => suits[place] == 'o').Min(place => Math.Abs(place - mate.positionInTeam))) is not { } next) return null;
        var can = Offered.Any(skill => targets.GetRefusal(skill).Length == 0) ? "fights best from" : "can't do anything here, only from";
        return SayWhyToStay(next) ?? AdvisePlace(next, $"{own.class_name} {can} {places}");
    }

    /// <summary>Marks the team-mate with whom the fighter should change places. Only if a click on it would do something else, the button is the way.</summary>
    Tip AdvisePlace(Character mate, string why)
    {
        targets.BetterPlace = mate;
        return new($"<color=yellow>{why}: swap places with {world.NameOf(mate)}.", IsMove: targets.Marks(mate));
    }

    /// <summary>Warns of a blow that would undo a change of places with this team-mate.</summary>
    Tip? SayWhyToStay(Character mate) => targets.SayWhatComesTo(mate) is { Length: > 0 } danger ? new($"<color=yellow>Don't swap places yet: {danger}") : null;
}
