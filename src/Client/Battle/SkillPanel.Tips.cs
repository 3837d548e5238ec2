using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Battle;

// Advice for beginners at the right moment.
public sealed partial class SkillPanel
{
    /// <summary>A tip recommends a blow for its damage only if that is higher by this factor.</summary>
    const float ClearGain = 1.25f;

    /// <summary>Below this share of its HP, a fighter needs help.</summary>
    const float BadlyHurt = .45f;

    /// <summary>A fighter who can use fewer of its skills is in the wrong place.</summary>
    const int FewSkills = 2;

    const int ArrowSize = 60, ArrowHop = 8;

    /// <summary>So long the player can think before the game says what it would do, in seconds. That is enough to read a question, and all skills.</summary>
    const float ThinkingTime = 9;

    /// <summary>The same for whoever has answered an announced blow before, when the next one comes, and for blows for which an enemy takes aim. Most of that is reading, too.</summary>
    const float LongThought = 18;

    float _thought;
    bool _isPatient;

    const float CallDelay = .4f;

    Widget _arrow = null!;

    /// <summary>The button that the current tip is about.</summary>
    Widget? _advised;

    bool _hasCalled;

    /// <summary>The team-mate in whose place the fighter strikes much harder, from the beginning of the turn.</summary>
    Character? _wayOut;

    /// <summary>A full spirit is lost after this turn, and is still worth something.</summary>
    bool IsBurningOut => _fighter.Core.IsBurningOut(_fighter) && !FirstChoice.IsDecided(_fighter);

    StagePlace? Stage => _fighter.Core.Kind.IsStage ? StagePlace.Find(_fighter.Core.currentStage?.stageId ?? "") : null;

    /// <summary>In the first two streets, the player first has time to find something, unless he has missed a blow that cost a star.</summary>
    bool IsHelpful => !_isPatient || _thought >= Patience;

    float Patience => Question is not null && (LastReaction == Reaction.Answered || Question.Striker.HeavyBlow > 0 && LastReaction != Reaction.Missed) ? LongThought : ThinkingTime;

    /// <summary>The fighter's first turn of a wave. To find a team combination then is the player's own idea.</summary>
    bool IsFirstTurn => _isPatient && _fighter.Core.round == 1;

    bool Lacks(Habit habit) => _habits.Lacks(habit, _fighter.Core);

    /// <summary>What the player can't see: a danger, or that a choice would be in vain.</summary>
    string? Warn(SkillCore.Skill? chosen) => WarnOfWave(chosen) ?? WarnOfResistance(chosen) ?? WarnOfPush(chosen) ?? SayWhatOpens(chosen) ?? WarnOfPrice(chosen) ?? WarnOfBurnOut(chosen) ?? WarnOfCrowd();

    /// <summary>What is better than the chosen skill, as long as the player is still learning that. At first only what it is good for, and how to get out of a place where nothing works.</summary>
    (string Text, Widget? Button)? Teach(SkillCore.Skill? chosen)
    {
        if (TrialTip(chosen) is { } trial) return trial;
        // Nobody has to find out alone what the lesson has shown once.
        if (TeachesCombination && _marked is not null) return CombinationTip(chosen);
        var combination = Lacks(Habit.Combine) && (IsHelpful && !IsFirstTurn || chosen?.skillProcess.isTeamCombo == true) ? CombinationTip(chosen) : null;
        if (!IsHelpful) return combination ?? (_wayOut is not null ? PlaceTip() : Lacks(Habit.Stop) && _targets.Aimed != _suggested ? SayWhetherItStops(chosen) : null);
        return (chosen?.skillProcess.isTeamCombo == true ? combination : null)
            ?? (Lacks(Habit.Finish) ? FinishTip(chosen) : null)
            ?? (_wayOut is not null ? PlaceTip() : null)
            ?? (TeachesCombination ? combination : null)
            ?? (Lacks(Habit.Spend) ? SpiritTip(chosen) : null)
            ?? (Lacks(Habit.Stop) ? StopTip(chosen) : null)
            ?? combination
            ?? (Lacks(Habit.Spend) ? PushTip(chosen) : null)
            ?? (Lacks(Habit.Move) ? PlaceTip() : null);
    }

    /// <summary>Leads to the cards of somebody whom the player tries out, one after the other.</summary>
    (string Text, Widget? Button)? TrialTip(SkillCore.Skill? chosen)
    {
        const int cards = 2;
        if (_fighter.Core is not { Soloist: not null, round: <= cards } || chosen is not { IsFree: true }) return null;
        var card = _buttons.Find(button => button.Skill is { IsFree: false } skill && skill != _fighter.previousUsedSkill && _targets.GetRefusal(skill).Length == 0);
        return card is null ? null : ($"<color=spirit>{_world.NameOf(_fighter)} has full spirit in every turn here. Try {FighterWords.End(card.Skill!.name)}", card);
    }

    /// <summary>Recommends using spirit, unless such a skill is chosen: for a blow that takes more than any free one could, or to help a fighter in need.</summary>
    (string Text, Widget? Button)? SpiritTip(SkillCore.Skill? chosen)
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
        if (_fighter.Core.TurnsUntilBurnOut(_fighter) is { } turns && _fighter.level < _fighter.Core.settings.UltimateLevel && (best?.Button ?? nurse ?? FindUse(dear)) is { } way)
            return ($"<color=yellow>Full spirit lasts {turns} more turns: {way.Skill!.name} can use it.", way);
        if (best is var (button, blow)) return ($"<color=spirit>You have enough spirit for {blow.Skill.name}: {blow.Damage}{(free is { } other ? $", not {other.Low}-{other.High}" : "")}.", button);
        if (nurse is null) return null;
        _namedTargets[nurse.Skill!] = patient!;
        return ($"<color=spirit>{_world.NameOf(patient!)} is badly hurt: you have enough spirit for {nurse.Skill!.name}.", nurse);
    }

    /// <summary>The skills that cost spirit and can be used.</summary>
    List<SkillButton> FindDear() => _buttons.FindAll(button => button.Skill is { IsFree: false } skill && _targets.GetRefusal(skill).Length == 0);

    /// <summary>Says what to do with a full spirit that is lost after this turn. It costs nothing any more.</summary>
    /// <param name="dear">The skills that cost spirit and can be used.</param>
    (string Text, Widget? Button) BurnOutTip(List<SkillButton> dear)
    {
        var use = Advice.FindUse(_player, _fighter) is var (skill, _) ? dear.Find(one => one.Skill == skill) : null;
        return ($"<color=yellow>{_world.NameOf(_fighter)} loses all spirit after this turn" + (use is not null ? $": use {use.Skill!.name} now." : dear.Count > 0 ? SayWhyKept(dear) + "." : ", and nothing here can use it."), use);
    }

    /// <summary>", but Wind Blast hits harder than both cards": why it is better to lose the spirit than to use any of these skills. Empty if there is no short reason.</summary>
    string SayWhyKept(List<SkillButton> dear)
    {
        var harder = dear.Select(one => FindHarder(one.Skill!)).OfType<Advice.Blow>().ToList();
        var heals = dear.Count(static one => one.Skill!.Lists(Buff.BuffType.Heal));
        if (harder.Count + heals < dear.Count) return "";
        var cards = harder.Count switch { 1 => "the card", 2 => "both cards", _ => "all of these" };
        return ", but " + string.Join(" and ", [.. harder.Take(1).Select(free => $"{free.Skill.name} hits harder than {cards}"), .. heals > 0 ? ["nobody needs healing"] : (string[])[]]);
    }

    /// <summary>Says why Space uses a card or the ultimate in the last turn of a full spirit, or what is lost by another choice.</summary>
    string? WarnOfBurnOut(SkillCore.Skill? chosen)
    {
        if (_spending is not { } use) return null;
        if (!FirstChoice.LosesSpirit(_fighter)) return chosen == use ? $"<color=spirit>No free attack works here, but {use.name} does." : null;
        var loss = $"{_world.NameOf(_fighter)} loses all spirit {(IsBurningOut ? "after this turn" : "with this wave")}";
        return chosen == use ? $"<color=spirit>{loss}, so SPACE uses it."
            : chosen is not null && !_fighter.Spends(chosen) ? $"<color=yellow>{loss}: {use.name} can still use it." : null;
    }

    /// <summary>The best blow of these skills, if it is worth more than <paramref name="least"/>.</summary>
    (SkillButton Button, Advice.Blow Blow)? FindBlow(List<SkillButton> dear, float least)
    {
        var blows = dear.ConvertAll(button => (Button: button, Blow: Advice.Weigh(button.Skill!, _fighter, _targets.FindMeant(button.Skill!))));
        return blows.Count > 0 && blows.MaxBy(static one => one.Blow.Worth) is var best && best.Blow.Worth > least ? best : null;
    }

    /// <summary>Any use of the spirit is better than none, except healing somebody who is well, or a weaker blow that does nothing else.</summary>
    SkillButton? FindUse(List<SkillButton> dear) => dear.Find(one => !one.Skill!.Lists(Buff.BuffType.Heal) && FindHarder(one.Skill) is null) ?? dear.Find(one => CanPush(one.Skill!));

    /// <summary>The skill moves enemies, and there is somebody with whom they can change places.</summary>
    bool CanPush(SkillCore.Skill skill) => skill is { maxDamage: > 0 } && skill.ListedIcons.Any(static icon => icon.Type is Buff.BuffType.KnockBack or Buff.BuffType.Swap)
        && _fighter.Enemies.Count(static enemy => enemy.IsStanding) > 1;

    /// <summary>Whom to push away so that more of the team can strike the leader of the enemies, and what to say about it. The marked enemy comes first.</summary>
    (Character Guard, string Does)? FindGuard(SkillCore.Skill push)
    {
        if (push.skillProcess.PushesBack == 0 || _fighter.Enemies.Find(enemy => enemy.IsStanding && _world.Cast.IsLeader(enemy)) is not { } leader) return null;
        foreach (var guard in Aim.Of(_fighter, push).Singles.OrderBy(enemy => enemy != _targets.Aimed))
            if (Advice.FindOpenedWay(_fighter, push, guard, leader) is { Count: > 0 } mates)
                return (guard, $"lets {string.Join(" and ", mates.Select(_world.NameOf))} reach the boss");
        return null;
    }

    /// <summary>Recommends a card that pushes somebody out of the way to the leader.</summary>
    (string Text, Widget? Button)? PushTip(SkillCore.Skill? chosen)
    {
        if (chosen is not { IsFree: true }) return null;
        foreach (var button in _buttons)
            if (button.Skill is { IsFree: false } push && _targets.GetRefusal(push).Length == 0 && FindGuard(push) is var (guard, does))
            {
                _namedTargets[push] = guard;
                return ($"<color=spirit>{push.name} on {_world.NameOf(guard)} {does}.", button);
            }
        return null;
    }

    /// <summary>Says what the chosen push is good for.</summary>
    string? SayWhatOpens(SkillCore.Skill? chosen)
    {
        if (chosen is null || FindGuard(chosen) is not var (guard, does)) return null;
        return guard == _targets.Aimed ? $"<color=good>This {does}." : null;
    }

    /// <summary>Warns of a blow after which a team-mate can't call a team combination any more.</summary>
    string? WarnOfMark(SkillCore.Skill? chosen) =>
        chosen is { maxDamage: > 0, skillProcess.isTeamCombo: false } && _targets.Aimed is { } aimed && (_targets.Together ?? [aimed]).Exists(_targets.IsKept)
        && Combination.FindCaller(_fighter) is var (mate, combination) && Combination.FindOpened(_fighter, chosen) is null
            ? $"<color=yellow>This uses up the mark for {_world.NameOf(mate)}'s {FighterWords.End(combination.name)}" : null;

    /// <summary>Warns of a blow that can end the wave while a team-mate would lose its full spirit by that.</summary>
    string? WarnOfWave(SkillCore.Skill? chosen)
    {
        if (chosen is not { maxDamage: > 0 } || _player.fighterList.Find(mate => mate != _fighter && _fighter.Core.BurnsOutWithWave(mate) && CanSpend(mate)) is not { } mate) return null;
        var meant = _targets.FindMeant(chosen);
        return _fighter.Enemies.Exists(enemy => enemy.IsStanding && !(meant.Contains(enemy) && enemy.FallsTo(chosen.skillProcess.Foresee(_fighter, enemy).High))) ? null
            : $"<color=yellow>Let {_world.NameOf(mate)} finish this wave: the full spirit is lost with it.";

        bool CanSpend(Character mate) => Advice.WillAct(mate) && _player.GetOfferedSkills(mate).Exists(skill => !skill.IsFree && _player.GetRefusal(mate, skill).Length == 0);
    }

    /// <summary>Warns that the marked enemy resists a skill that does nothing else.</summary>
    string? WarnOfResistance(SkillCore.Skill? chosen) =>
        chosen is { maxDamage: <= 0, useOnSide: SkillCore.SideName.Enemy } && _targets is { Aimed: { } aimed, Together: null } && Advice.ForeseeEffect(chosen, aimed) is < 100 and var chance
            ? $"<color=yellow>{_world.NameOf(aimed)} resists: only a {chance}% chance." : null;

    /// <summary>Warns of a push after which nobody could strike the marked enemy with a free blow any more.</summary>
    string? WarnOfPush(SkillCore.Skill? chosen) => chosen is not null && _targets.Aimed is { } aimed && aimed.side != _fighter.side && Advice.CanPushOutOfReach(_fighter, chosen, aimed)
        ? $"<color=yellow>This can push {_world.NameOf(aimed)} where no free attack of yours reaches." : null;

    /// <summary>Says how to bring an enemy down, or into last stand, without spending spirit.</summary>
    (string Text, Widget? Button)? FinishTip(SkillCore.Skill? chosen)
    {
        if (chosen is null || Advice.FindFinish(_fighter, chosen, _targets.Aimed) is not var (skill, target, falls)) return null;
        // A great move may end several at once.
        if (_buttons.Exists(button => button.Skill is { IsFree: false } dear && _targets.GetRefusal(dear).Length == 0 && Advice.Weigh(dear, _fighter, _targets.FindMeant(dear)).Ends > 1)
            && SpiritTip(chosen) is { } better) return better;
        // Whoever is about to strike can't do that any more, which is said as well.
        if (EnemyBlow.FindNext(_fighter)?.Striker == target && StopTip(chosen) is { } stop) return stop;
        var (name, end) = (_world.NameOf(target), falls ? "down" : "to last stand");
        var chance = skill.skillProcess.ForeseeHit(_fighter, target) is < 100 and var share ? $" ({share}% to hit)" : "";
        if (skill == chosen) return IsAimed(target) ? ($"<color=good>One hit takes {name} {end}{chance}.", null) : null;
        _namedTargets[skill] = target;
        return ($"<color=good>One hit takes {name} {end}{chance}: {FighterWords.End(skill.name)}", _buttons.Find(button => button.Skill == skill));
    }

    bool IsAimed(Character target) => _targets.Aimed == target || _targets.Together?.Contains(target) == true;

    /// <summary>The free blow that takes more than a paid one, if that does nothing else but push enemies about.</summary>
    Advice.Blow? FindHarder(SkillCore.Skill skill)
    {
        if (skill is not { IsFree: false, maxDamage: > 0 } || skill.ListedIcons.Any(static icon => icon.Type is not (Buff.BuffType.KnockBack or Buff.BuffType.Swap))) return null;
        var blow = Advice.Weigh(skill, _fighter, _targets.FindMeant(skill));
        if (Advice.FindFree(_fighter, _fighter.positionInTeam) is not { } free || free.Worth < blow.Worth || !IsHarder(free)) return null;
        // The words are about the marked enemy, if they are true there too.
        var meant = Advice.Weigh(free.Skill, _fighter, _targets.FindMeant(free.Skill));
        return meant.Targets.SequenceEqual(blow.Targets) && IsHarder(meant) ? meant : free;

        bool IsHarder(Advice.Blow other) => other.Low + other.High > blow.Low + blow.High;
    }

    /// <summary>Says what a paid blow is good for if a free one hits harder.</summary>
    string? WarnOfPrice(SkillCore.Skill? chosen)
    {
        // No blow is recommended that would use up a mark for a team combination.
        if (chosen is null || FindHarder(chosen) is not { } free || free.Targets.Exists(_targets.IsKept) || IsBurningOut && CanPush(chosen)) return null;
        // Blows on others don't compare.
        if (!free.Targets.TrueForAll(IsAimed)) return null;
        var on = free.Targets is [var target] ? " on " + _world.NameOf(target) : "";
        return "<color=yellow>" + (CanPush(chosen) ? $"Only good for pushing: {free.Skill.name} hits harder{on}, and it's free." : $"{free.Skill.name} hits harder here, and it's free: {free.Damage}{on}.");
    }

    /// <summary>Says whether the chosen attack can stop the coming blow, or else which other one can.</summary>
    (string Text, Widget? Button)? StopTip(SkillCore.Skill? chosen)
    {
        if (chosen is null || _coming.Text.Length == 0) return null;
        if (SayWhetherItStops(chosen) is { } chance) return chance;
        var usable = Offered.Where(skill => _targets.GetRefusal(skill).Length == 0).OrderBy(skill => skill != chosen);
        if (FindStop(chosen, usable) is not var (skill, target, does)) return null;
        // To aim what is chosen at somebody else is for the player to find out.
        if (skill == chosen) return null;
        _namedTargets[skill] = target;
        return ($"<color=good>{skill.name} on {_world.NameOf(target)} {does}", _buttons.Find(button => button.Skill == skill));
    }

    (string Text, Widget? Button)? SayWhetherItStops(SkillCore.Skill? chosen) =>
        chosen is not null && _coming.SayWhatStops(chosen, _fighter, _targets.Aimed, _targets.Together) is { Length: > 0 } chance ? (chance, null) : null;

    /// <summary>Finds a free skill that can stop the coming blow, unless a provoking enemy would draw the chosen one, or a team-mate needs the target for a team combination.</summary>
    (SkillCore.Skill Skill, Character Target, string Does)? FindStop(SkillCore.Skill chosen, IEnumerable<SkillCore.Skill> skills) =>
        chosen.useOnSide == SkillCore.SideName.Enemy && (chosen.IsArea || _fighter.Core.FindProvoker(_fighter, chosen) is null)
        && _coming.FindStop(_fighter, skills) is { } stop && !_targets.IsKept(stop.Target) ? stop : null;

    /// <summary>In the first streets, a team combination is recommended before anything else until the player has made one.</summary>
    bool TeachesCombination => Lacks(Habit.Combine) && _game.Settings.GetInt(SavedKeys.CombinationMade(_game.Session)) == 0;

    (Character Enemy, SkillCore.Skill Combination)? _marked;

    /// <summary>In the first streets, the enemy whose mark makes a team combination possible in this turn.</summary>
    public (Character Enemy, SkillCore.Skill Combination)? Marked => _targets.IsOpen ? _marked : null;

    (Character Enemy, SkillCore.Skill Combination)? FindMarked() => Lacks(Habit.Combine) && Combination.FindOwn(_fighter) is { } combination
        ? (Combination.FindTarget(_fighter, combination, _fighter.Enemies.FindAll(enemy => enemy.IsStanding && combination.skillProcess.IsUseable(_fighter, [enemy]).Length == 0)), combination) : null;

    /// <summary>A line above the heads says that somebody is out of place, until the player has read it.</summary>
    bool ExplainsPlaces => _fighter.Core is { Kind.IsStage: true, IsLesson: false } && _game.Settings.GetInt(SavedKeys.PlaceExplained(_game.Session)) == 0;

    /// <summary>Recommends a team combination that is possible now, or else a skill that marks an enemy, if a team-mate can call one then.</summary>
    (string Text, Widget? Button)? CombinationTip(SkillCore.Skill? chosen)
    {
        if (chosen is null) return null;
        if (chosen.skillProcess.isTeamCombo) return (SayWhoHangsOn(chosen) ?? "<color=spirit>Everyone who marked this enemy joins in: press SPACE!", null);
        if (Combination.FindOwn(_fighter) is { } now) return ($"<color=gold>NOW: {now.name.ToUpperInvariant()}!</color><color=spirit> {(_marked is var (enemy, _) ? _world.NameOf(enemy) : "An enemy")} is marked.", _buttons.Find(button => button.Skill == now));
        if (Combination.FindMark(_fighter) is not var (mark, mate, combination)) return null;
        return ($"<color=spirit>{mark.name} marks an enemy for {_world.NameOf(mate)}'s {combination.name}!", mark == chosen ? null : _buttons.Find(button => button.Skill == mark));
    }

    /// <summary>Says that a team combination takes the last HP of an enemy, who stands all the same.</summary>
    string? SayWhoHangsOn(SkillCore.Skill combination) => _targets.Aimed is { hasLastStand: true, lastStand: false } enemy
        && combination.skillProcess.Foresee(_fighter, enemy).Low >= enemy.HP && combination.skillProcess.ForeseeJoined(_fighter, enemy) < enemy.HP
        ? $"<color=gold>This takes {_world.NameOf(enemy)} to LAST STAND. One more hit is a K.O." : null;

    /// <summary>Finds a skill that heals, and the fighter who needs it.</summary>
    (SkillButton? Button, Character? Patient) FindHelp(List<SkillButton> dear)
    {
        foreach (var button in dear)
            if (button.Skill!.Lists(Buff.BuffType.Heal) && _targets.FindMeant(button.Skill).MinBy(static mate => mate.HP / (float)mate.maxHP) is { } mate && mate.HP < BadlyHurt * mate.maxHP
                && !button.Skill.skillProcess.WithholdsHeal(_fighter, mate))
                return (button, mate);
        return default;
    }

    /// <summary>Whoever still looks at one skill after the other hasn't given up, so neither a click nor the mouse brings the answer.</summary>
    void ThinkAnew()
    {
        if (_thought < Patience) _thought = 0;
    }

    /// <summary>Counts how long the player has thought, and then says what would help.</summary>
    void Think(float seconds)
    {
        if (_thought >= Patience || _game.Screen.HasPopup || (_thought += seconds) < Patience) return;
        _world.Explanations?.Renew();
        // Otherwise the next click would bring the answer, and not the time.
        if (_described != _targets.Skill && !_targets.IsPreview || _targets.IsMoving) return;
        Describe(_described, _targets.IsPreview);
        CallStrongSkill();
    }

    /// <summary>The button of the first recommended strong skill in a fight draws attention to itself.</summary>
    void CallStrongSkill()
    {
        if (_hasCalled || _advised is not SkillButton button) return;
        _hasCalled = true;
        // Wait until the panel has opened.
        _game.Clock.After(button, CallDelay, button.Beat);
    }

    /// <summary>Explains what the player meets here for the first time.</summary>
    public void ExplainNews()
    {
        if (_world.Explanations is not { } news) return;
        var session = _game.Session;
        if (SayWhatCardsAre().Length > 0 && _game.Settings.GetInt(SavedKeys.CardsExplained(session)) == 0)
        {
            news.Add(SavedKeys.CardsExplained(session), SayWhatCardsAre);
            _game.Clock.After(FindFirstCard()!, CallDelay, FindFirstCard()!.Beat);
        }
        if (SayWhoCouldBeStunned().Length > 0) news.Add(SavedKeys.StunExplained(session), SayWhoCouldBeStunned, isUrgent: true);
        if (SayWhoCalls().Length > 0) news.Add(SavedKeys.CallerExplained(session), SayWhoCalls, isUrgent: true, () => _world.Caller is { } caller ? FindReach(caller)?.Fighter : null);
        if (SayWhoComesLast().Length > 0) news.Add(SavedKeys.LastExplained(session), SayWhoComesLast, isUrgent: true);
        if (SayWhatBurnsOut().Length > 0) news.Add(SavedKeys.FullSpiritExplained(session), SayWhatBurnsOut, isUrgent: true);
        if (SayWhoIsMarked().Length > 0) news.Add(SavedKeys.MarkExplained(session), SayWhoIsMarked);
        ExplainBlinding();
        if (SayWhoIsAstray().Length > 0) news.Add(SavedKeys.PlaceExplained(session), SayWhoIsAstray, isUrgent: true);
        // The first streets are for learning to fight. In an event, AUTO leaves fewer bosses to the player, so that is said again.
        if (Stage is { IsEvent: true } or { Zone: > 1 } or { Number: > 2 })
            news.Add(_world.Cast.IsEvent ? SavedKeys.AutoInEventsExplained(session) : SavedKeys.AutoExplained(session),
                () => $"<color=gold>AUTO:</color> the team can fight on its own, until {_world.Cast.CallingBoss} comes or somebody is in danger. Press Z.");
    }

    /// <summary>The lesson has no other card than the team combination. They are explained once somebody has earned the spirit for one that is worth it.</summary>
    string SayWhatCardsAre() => _fighter.Core.Soloist is not null || !Habits.IsBeginner(_fighter.Core) || FindFirstCard() is not { Skill: { } card } button ? ""
        : $"<color=gold>YOUR FIRST CARD:</color> {_world.NameOf(_fighter)} has earned the spirit for {card.name} ({button.Key}). Point at it to read what it does.";

    SkillButton? FindFirstCard() => _buttons.Find(button => button.Skill is { skillProcess.isTeamCombo: false } card && _fighter.cardSkillList.Contains(card)
        && _targets.GetRefusal(card).Length == 0 && _targets.FindMeant(card).Count > 0 && FindHarder(card) is null);

    /// <summary>Only warns of a stun in the turn of somebody who can prevent it. Whom to aim at for that is marked once the skill is picked.</summary>
    string SayWhoCouldBeStunned()
    {
        if (ComingStun.Find(_fighter) is not { } stun || stun.SayWhatHelps(_fighter, _world.NameOf, IsAimed(stun.Striker) ? null : _targets.Skill) is not { Text.Length: > 0 } help) return "";
        if (help.Own is { } own) _namedTargets[own] = own.useOnSide == SkillCore.SideName.Enemy ? stun.Striker : stun.Victim;
        return $"<color=gold>STUN:</color> {_world.NameOf(stun.Striker)} is after {_world.NameOf(stun.Victim)}, who could lose a turn. {(IsHelpful ? help.Text + "." : $"Can {_world.NameOf(_fighter)} prevent that?")}";
    }

    /// <summary>Says what a full spirit is for and when it is lost, in the turn of the fighter who has it. Only a new round takes it. What Space has chosen is named.</summary>
    string SayWhatBurnsOut()
    {
        if (_fighter.Core.TurnsUntilBurnOut(_fighter) is not (> 0 and var turns) || FirstChoice.IsDecided(_fighter)) return "";
        var (name, chosen) = (_world.NameOf(_fighter), FirstChoice.FindSpending(_player, _fighter)?.Skill.name);
        var use = chosen ?? (_fighter.level < _fighter.Core.settings.UltimateLevel ? "a card" : "the ultimate");
        var advice = chosen is null ? SayWhatIsBetter() : $"Use {use} now!";
        return "<color=gold>FULL SPIRIT:</color> " + (turns == 1 ? $"{name} loses all of it when this round ends. {advice}" : $"{name} keeps it for {turns} turns. Use {use} in one of them.");
    }

    /// <summary>Why Space lets a full spirit burn out. The player may see it differently.</summary>
    string SayWhatIsBetter() => Advice.FindFree(_fighter, _fighter.positionInTeam, endsFirst: true) is not { } free ? "Nothing can use it here."
        : free.IsLast ? $"Spend it, or let {free.Skill.name} bring {(free.Targets is [var only] ? _world.NameOf(only) : "somebody")} down."
        : $"Still, {free.Skill.name} does more now than any card.";

    string SayWhoCalls() => _world.Caller is not { IsStanding: true } caller ? ""
        : $"<color=gold>BACKUP:</color> beat {_world.NameOf(caller)} first, or more enemies will come.{SayWhatReaches(caller)}";

    string SayWhoComesLast() => _fighter.Enemies.FindAll(static enemy => enemy.IsStanding) is not { Count: > 1 } enemies || enemies.Find(Advice.ComesLast) is not { } last ? ""
        : $"<color=gold>THE STAR LAST:</color> beat the others before {_world.NameOf(last)}. He calls for help only once.";

    /// <summary>" Wind Blast reaches that far."</summary>
    string SayWhatReaches(Character enemy) =>
        FindReach(enemy) is var (fighter, blow) ? $" {(fighter == _fighter ? "" : _world.NameOf(fighter) + "'s ")}{blow.name} reaches that far." : " Nobody reaches that far yet.";

    /// <summary>The blow that reaches an enemy. If this fighter has none, it is a team-mate's. Free blows on a single enemy come first.</summary>
    (Character Fighter, SkillCore.Skill Blow)? FindReach(Character enemy)
    {
        var reach = from one in _player.fighterList.OrderBy(one => one != _fighter)
                    where one.IsStanding
                    from skill in _player.GetOfferedSkills(one)
                    where skill.maxDamage > 0 && skill.IsSkillTargetable(enemy.positionInTeam) > 0 && _player.GetRefusal(one, skill).Length == 0
                    orderby one.Spends(skill), skill.IsArea
                    select ((Character, SkillCore.Skill)?)(one, skill);
        return reach.FirstOrDefault();
    }

    /// <summary>Says for whom a marked enemy is kept. Empty in that fighter's own turn, when a tip points at the card.</summary>
    string SayWhoIsMarked()
    {
        if (Combination.FindOwn(_fighter) is not null || Combination.FindMarked(_fighter) is not var (caller, combination, enemy)) return "";
        return $"<color=gold>MARKED:</color> save {_world.NameOf(enemy)} for {_world.NameOf(caller)}'s {FighterWords.End(combination.name)}";
    }

    void ExplainBlinding()
    {
        if (SayWhatBlindingDoes().Length > 0) _world.Explanations?.Add(SavedKeys.BlindingExplained(_game.Session), SayWhatBlindingDoes, isUrgent: true);
    }

    /// <summary>In the first streets, blinded enemies always miss. Elsewhere, whoever picks such a skill, or has blinded somebody, learns that they don't.</summary>
    string SayWhatBlindingDoes() => _fighter.Enemies.Exists(static enemy => enemy.IsGullible)
        || _picked?.Lists(Buff.BuffType.Blinded) != true && !_fighter.Enemies.Exists(static enemy => enemy.IsHasBuff(Buff.BuffType.Blinded)) ? ""
        : "<color=gold>BLINDED:</color> a blinded enemy still lands every second blow.";

    string SayWhoIsAstray() => !ExplainsPlaces || !CanMove || _spending is not null || Advice.FindWayBack(_player, _fighter) is not { } mate ? ""
        : $"<color=gold>OUT OF PLACE:</color> {_world.NameOf(_fighter)}'s free attacks only work from {_world.NameOf(mate)}'s place: swap places.";

    /// <summary>Says that only this fighter can make room for another one who can do nothing.</summary>
    string? WarnOfCrowd()
    {
        if (!CanMove || Advice.FindRoom(_player, _fighter) is not var (partner, idle)) return null;
        _targets.BetterPlace = partner;
        return $"<color=yellow>{_world.NameOf(idle)} is stuck there: swap places with {_world.NameOf(partner)} to make room.";
    }

    /// <summary>
    /// The team-mate in whose place the fighter strikes much harder, while no attack or hardly any skill works in its own.
    /// Players who are still learning to change places see that on the field, like an attack.
    /// </summary>
    Character? FindPlaceToStrike()
    {
        if (!CanMove || _spending is not null || Combination.FindOwn(_fighter) is not null) return null;
        if (ExplainsPlaces && Advice.FindWayBack(_player, _fighter) is { } mate) return mate;
        if (!Lacks(Habit.Move)) return null;
        var usable = _fighter.skillList.FindAll(skill => _targets.GetRefusal(skill).Length == 0);
        if (usable.Count >= FewSkills && usable.Exists(static skill => skill.maxDamage > 0) || usable.Exists(skill => Advice.FindFinish(_fighter, skill) is not null)) return null;
        return Advice.FindBetterPlace(_player, _fighter)?.Mate;
    }

    /// <summary>Recommends a change of places: to strike much harder, or to where the fighter belongs. While a blow is coming there, it recommends to wait.</summary>
    (string Text, Widget? Button)? PlaceTip()
    {
        if (!CanMove || _fighter.fighter is not { } own || Advice.FindFinisher(_fighter) is not null) return null;
        if (Advice.FindBetterPlace(_player, _fighter) is var (mate, blow))
        {
            var now = Advice.FindFree(_fighter, _fighter.positionInTeam) is { } here ? $", not {here.Low}-{here.High}" : "";
            return AdvisePlace(mate, $"{blow.Skill.name} works from {_targets.SayPlaces(place => place == mate.positionInTeam)}, {blow.Damage}{now}");
        }
        if (Advice.FindBetterPlace(_player, _fighter, seesTraps: false) is var (exposed, _)) return SayWhyToStay(exposed);
        if (_fighter.isInGoodPosition()) return null;
        // A small team has no place further back.
        var suits = own.GetClassPosition();
        var places = _targets.SayPlaces(place => suits[place] == 'o');
        if (places.Length == 0) return null;
        // Nobody is asked to give up a good place for it.
        if (Advice.FindPartners(_player, _fighter, mate => !mate.isInGoodPosition() || mate.fighter?.IsMisplacedAt(_fighter.positionInTeam) != true)
            .MinBy(mate => Enumerable.Range(0, suits.Length).Where(place => suits[place] == 'o').Min(place => Math.Abs(place - mate.positionInTeam))) is not { } next) return null;
        var can = Offered.Any(skill => _targets.GetRefusal(skill).Length == 0) ? "fights best from" : "can't do anything here, only from";
        return SayWhyToStay(next) ?? AdvisePlace(next, $"{own.class_name} {can} {places}");
    }

    /// <summary>Marks the team-mate with whom the fighter should change places. Only if a click on it would do something else, the button is the way.</summary>
    (string Text, Widget? Button) AdvisePlace(Character mate, string why)
    {
        _targets.BetterPlace = mate;
        return ($"<color=yellow>{why}: swap places with {_world.NameOf(mate)}.", _targets.Marks(mate) ? _move : null);
    }

    /// <summary>Warns of a blow that would undo a change of places with this team-mate.</summary>
    (string Text, Widget? Button)? SayWhyToStay(Character mate) => _targets.SayWhatComesTo(mate) is { Length: > 0 } danger ? ($"<color=yellow>Don't swap places yet: {danger}", null) : null;

    /// <summary>Points an arrow at the recommended button, above the panel, where it covers no words.</summary>
    void PointAtAdvised()
    {
        // The lesson has an arrow of its own.
        _arrow.Visible = _advised is not null && _targets.IsOpen && _world.HasPlayer && !_fighter.Core.IsLesson;
        if (_arrow.Visible) _arrow.At(_advised!.Left + (_advised.Width!.Value - ArrowSize) / 2, -ArrowSize - ArrowHop + (int)(ArrowHop * MathF.Sin((float)_game.Clock.Now * 7)));
    }
}
