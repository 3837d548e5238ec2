using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Battle;

// Why a skill or a target can't be chosen, and what would help.
public sealed partial class Targeting
{
    /// <summary>A refusal can still be read.</summary>
    public bool IsRefusing => _refusal is { Desktop: not null };

    public void Refuse(string reason)
    {
        game.Sound.PlaySFX("Button_Unavaliable");
        _refusal = game.Screen.Toast(reason, spared: BetterPlace is { } mate && world.Find(mate) is { } body ? FindSwapHere(Over(body)) : default);
    }

    /// <summary>The room for an arrow and the words above it that ask to swap places.</summary>
    static Rectangle FindSwapHere(Vector2 arrow) => new((int)arrow.X - SwapHere.Size.X / 2, (int)arrow.Y - WordsUp - SwapHere.Size.Y, SwapHere.Size.X, WordsUp + SwapHere.Size.Y);

    /// <summary>Marks the team-mate from whose place a refused skill works.</summary>
    /// <returns>That team-mate, if a click on it would still do what was chosen before.</returns>
    public Character? WantPlaceFor(SkillCore.Skill refused)
    {
        if (IsUntold(refused) || IsUntold(null) || SayWhereItWorks(refused).Length == 0 || FindPartner(refused) is not { } mate) return null;
        _wantedPlace = mate;
        return Skill is { } chosen && Aim.Of(_fighter!, chosen) is var aim && (aim.Singles.Contains(mate) || aim.Group.Contains(mate)) ? mate : null;
    }

    /// <summary>Why a skill can't be used now: because of the fighter, or because nobody within reach meets its conditions.</summary>
    public string GetRefusal(SkillCore.Skill skill)
    {
        if (IsUntold(skill)) return "You'll learn about this in a moment.";
        // More spirit wouldn't open it.
        if (_player!.GetLock(_fighter!, skill) is { Length: > 0 } locked) return $"{locked}\nTrain {world.NameOf(_fighter!)} in the GYM.";
        var refusal = _player.GetRefusal(_fighter!, skill);
        if (refusal.Length > 0) return refusal + SayWhereItWorks(skill);
        var aim = Aim.Of(_fighter!, skill);
        if (aim.Count == 0) return "This can't reach anyone right now.";
        var needs = aim.Singles.ConvertAll(target => GetNeed(skill, target));
        return aim.Group.Count > 0 || needs.Contains("") ? "" : needs[0];
    }

    /// <summary>A second line with the places from which the skill works. Empty if the fighter lacks something else, which is said first.</summary>
    string SayWhereItWorks(SkillCore.Skill skill)
    {
        var (fighter, places) = (_fighter!, SayPlaces(skill.IsPositionCanUseSkill));
        return _player!.GetRefusal(fighter, skill) != Player.WrongPlace || skill.IsPositionCanUseSkill(fighter.positionInTeam) || places.Length == 0 ? ""
            : $"\n{skill.name} works from {places}{(FindPartner(skill) is { } mate ? $": swap places with {world.NameOf(mate)}" : "")}.";
    }

    /// <summary>The team-mate in whose place the fighter could use a skill. The one whom the tips name comes first, and nobody is named who could only strike where it stands, or from whose place a coming blow keeps away.</summary>
    Character? FindPartner(SkillCore.Skill skill) => FindPartners().Find(mate => skill.IsPositionCanUseSkill(mate.positionInTeam));

    List<Character> FindPartners() => [.. _player!.GetSwapPartners(_fighter!).Where(mate => RowOrder.KeepsStrikers(_fighter!, mate) && Advice.FindTrap(_fighter!, mate) is null).OrderBy(mate => mate != BetterPlace)];

    /// <summary>"the front or 2nd place": the places of the player's team that meet a condition.</summary>
    public string SayPlaces(Func<int, bool> holds) => FighterWords.NamePlaces(_player!.fighterList.Count, holds);

    /// <summary>"Wild Hook, Rampage work from Rook's place: swap places." Names what doesn't work here, if there is anything. Only that is good news.</summary>
    public string SayWhatWorksAt(Character mate)
    {
        var (skills, name) = (SkillsAt(mate.positionInTeam).ToList(), world.NameOf(mate));
        if (skills.Count == 0)
            return Advice.FindWayOut(_player!, _fighter!) == mate ? $"<color=yellow>A step toward {SayPlaces(place => SkillsAt(place).Any())}. Nothing works from {name}'s place yet." : $"<color=bad>Nothing works from {name}'s place.";
        var news = skills.Except(SkillsAt(_fighter!.positionInTeam)).ToList();
        var named = news.Count > 0 ? news : skills;
        return $"<color={(news.Count > 0 ? "good" : "yellow")}>{string.Join(", ", named.Select(static skill => skill.name))} work{(named.Count == 1 ? "s" : "")} from {name}'s place{(news.Count > 0 ? ": swap places." : ", just like here.")}";
    }

    /// <summary>Something works from that team-mate's place, and no coming blow speaks against going there.</summary>
    public bool IsWorthMoving(Character mate) => SkillsAt(mate.positionInTeam).Any() && Advice.FindTrap(_fighter!, mate) is null;

    /// <summary>"Big Thug's Hammer Fist would push Rook away from there." Empty if nothing speaks against changing places with this team-mate.</summary>
    public string SayWhatComesTo(Character mate)
    {
        if (Advice.FindTrap(_fighter!, mate) is not var (striker, blow, victim)) return "";
        var (name, loss) = (world.NameOf(victim), PlayCore.ForeseeSwapped(_fighter!, mate, () => blow.maxDamage > 0 ? blow.skillProcess.Foresee(striker, victim).High : 0));
        var does = victim == _fighter && Advice.Displaces(blow, _fighter, mate.positionInTeam) ? $"would push {name} away from there"
            : victim == _fighter && blow.Stuns ? $"can stun {name} there" : loss >= victim.HP ? $"can beat {name} there" : $"would hit {name} then, for up to {loss} HP";
        return $"{world.NameOf(striker)}'s {world.NameOf(striker, blow)} {does}.";
    }

    /// <summary>The skills that the fighter could pay for and use from a place.</summary>
    IEnumerable<SkillCore.Skill> SkillsAt(int place) =>
        _fighter!.skillList.Where(skill => skill.IsPositionCanUseSkill(place) && skill.magnitue4 <= _fighter.SP && !skill.IsUsedUp(_fighter.skillUseCount));

    /// <summary>The condition of a skill that this target doesn't meet, and in a second line a team-mate who could help.</summary>
    string GetNeed(SkillCore.Skill skill, Character target) =>
        skill.skillProcess.IsUseable(_fighter!, [target]) is { Length: > 0 } need ? skill.skillProcess.isTeamCombo ? $"{SayWhoMarks(skill)}\n{need}" : need + SayWhoHelps(skill) : SayWaste(skill, target);

    /// <summary>Why an item, or a heal that costs spirit, would be wasted on this fighter.</summary>
    string SayWaste(SkillCore.Skill skill, Character target)
    {
        var isItem = skill == _fighter!.itemSkill;
        if (!isItem && (skill.IsFree || skill.Icons.Any(static icon => icon.Type is not (Buff.BuffType.Heal or Buff.BuffType.FightingSpiritDown)))) return "";
        var name = world.NameOf(target);
        return Brings(Buff.BuffType.Heal) && target.HP >= target.maxHP ? $"{name} has full HP{(skill.useOnSide == SkillCore.SideName.Self ? $", and {skill.name} heals nobody else." : ": nothing to heal.")}"
            : !isItem ? ""
            : Brings(Buff.BuffType.Cure) && !target.buffList.Exists(static buff => BuffKind.Of(buff.buffType).IsDebuff) ? $"{name} has nothing to cure."
            : skill.Icons is [{ Type: Buff.BuffType.FightingSpiritUp }] && target.SP >= target.maxSP ? $"{name}'s spirit is full." : "";

        bool Brings(Buff.BuffType type) => skill.Icons.Any(icon => icon.Type == type);
    }

    /// <summary>"Jinx's Show Time! weakens enemies."</summary>
    string SayWhoHelps(SkillCore.Skill skill)
    {
        if (FindHelp(skill) is not var (mate, help, effect)) return "";
        var does = effect switch
        {
            Buff.BuffType.Weakened => "weakens enemies",
            Buff.BuffType.Stunned => "stuns enemies",
            Buff.BuffType.Locked => "locks enemies",
            var type => "brings " + FighterWords.NameOf(type),
        };
        return $"\n{world.NameOf(mate)}'s {help.name} {does}.";
    }

    /// <summary>The skill that brings an enemy the effect that another one needs. Those that can still be used in this round come first.</summary>
    (Character Mate, SkillCore.Skill Skill, Buff.BuffType Effect)? FindHelp(SkillCore.Skill skill)
    {
        var help = _player!.fighterList
            .SelectMany(mate => _player.GetOfferedSkills(mate).Where(own => own != mate.ultimateSkill), static (mate, own) => (Mate: mate, Skill: own))
            .OrderBy(one => _player.GetRefusal(one.Mate, one.Skill).Length > 0).ThenBy(one => !IsStillToAct(one.Mate))
            .SelectMany(static one => one.Skill.ListedIcons, static (one, icon) => (one.Mate, one.Skill, Icon: icon))
            .FirstOrDefault(one => one.Icon.Target == Buff.BuffTargetType.Enemy && skill.skillProcess.Needs.Contains(one.Icon.Type));
        return help.Mate is null ? null : (help.Mate, help.Skill, help.Icon.Type);
    }

    bool IsStillToAct(Character mate) => mate == _fighter || mate.Core.fighterAttackQueueList.Contains(mate);

    /// <summary>"First let Jinx mark an enemy: Show Time!" The card's own text names the marks, but not what to do. Whoever has acted can only do it in the next round.</summary>
    string SayWhoMarks(SkillCore.Skill combination) => FindHelp(combination) is var (mate, mark, _)
        ? $"{(IsStillToAct(mate) ? "First" : "Next round, first")} {(mate == _fighter ? "mark an enemy" : $"let {world.NameOf(mate)} mark an enemy")}: {FighterWords.End(mark.name)}" : SayWhoWillMark(combination);

    /// <summary>"First somebody has to mark an enemy. Jinx can, and joins you soon!" Only the lesson's fight has fighters who join after it.</summary>
    string SayWhoWillMark(SkillCore.Skill combination)
    {
        const string first = "First somebody has to mark an enemy.";
        if (_fighter!.Core.currentStage is not { hasTutorial: true } stage) return first;
        var newcomer = game.Battle?.GetOthers(game, stage).Find(one => one.skills?.Exists(own => game.Content.GetSkill(own.skill_code)?.ListedIcons.Any(icon =>
            icon.Target == Buff.BuffTargetType.Enemy && combination.skillProcess.Needs.Contains(icon.Type)) == true) == true);
        return newcomer is null ? first : $"{first} {TextMarkup.PlainLine(newcomer.name)} can, and joins you soon!";
    }

    /// <summary>Why the chosen action can't have this fighter as target.</summary>
    string GetAimRefusal(Character target)
    {
        if (IsMoving) return "Only a teammate next to this fighter can swap places.";
        var isEnemy = target.side != _fighter!.side;
        if (Skill is not { } skill) return isEnemy && !target.IsHasBuff(Buff.BuffType.Stealth) ? $"{world.NameOf(target)} is out of reach for free attacks.\n{SayWhatReaches(target)}" : "Choose a skill first.";
        if (isEnemy != (skill.useOnSide == SkillCore.SideName.Enemy)) return isEnemy ? $"{skill.name} is for your own team." : $"{skill.name} is for enemies.";
        if (target == _fighter && skill.useOnSide == SkillCore.SideName.AllyNotSelf) return $"{skill.name} is for teammates only.";
        if (target != _fighter && skill.useOnSide == SkillCore.SideName.Self) return $"{skill.name} only works on its user.";
        if (isEnemy && target.IsHasBuff(Buff.BuffType.Stealth)) return "You can't aim at a fighter in stealth.";
        return GetNeed(skill, target) is { Length: > 0 } need ? need : SayWhomItReaches(skill, target);
    }

    /// <summary>The fighter can use the skill on this target now.</summary>
    public bool Reaches(SkillCore.Skill skill, Character target) => GetRefusal(skill).Length == 0 && Aim.Of(_fighter!, skill) is var aim
        && (aim.Group.Contains(target) || aim.Singles.Contains(target) && GetNeed(skill, target).Length == 0);

    /// <summary>"Crescent Kick only reaches the front or 2nd place." A second line says what reaches this target.</summary>
    string SayWhomItReaches(SkillCore.Skill skill, Character target) =>
        $"{skill.name} only reaches {FighterWords.NamePlaces(Team.Size, place => skill.IsSkillTargetable(place) > 0)}.\n{SayWhatReaches(target)}".TrimEnd();

    /// <summary>Another skill that reaches a target, or for an enemy another place or a team-mate. Empty if nothing reaches somebody of the own team.</summary>
    string SayWhatReaches(Character target)
    {
        var (fighter, name) = (_fighter!, world.NameOf(target));
        if (_player!.GetOfferedSkills(fighter).Find(other => other.useOnSide == SkillCore.SideName.Enemy == (target.side != fighter.side) && Reaches(other, target)) is { } here) return $"{here.name} reaches {name}.";
        if (target.side == fighter.side) return "";
        foreach (var mate in FindPartners())
            if (FreeBlow(fighter, mate.positionInTeam) is { } there)
            {
                _wantedPlace = mate;
                return $"{there.name} works from {FighterWords.PlaceNames[mate.positionInTeam]} and reaches {name}: swap places with {world.NameOf(mate)}.";
            }
        foreach (var mate in _player.fighterList)
            if (mate != fighter && FreeBlow(mate, mate.positionInTeam) is { } blow) return $"{world.NameOf(mate)}'s {blow.name} reaches {name}.";
        return $"{name} moves up when someone in front falls.";

        SkillCore.Skill? FreeBlow(Character striker, int place) =>
            striker.GetFreeSkills(place).Find(other => other.maxDamage > 0 && other.IsSkillTargetable(target.positionInTeam) > 0);
    }
}
