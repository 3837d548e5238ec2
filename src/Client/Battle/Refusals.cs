using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Battle;

/// <summary>Says why a skill, a target or a place can't be chosen, and what would help.</summary>
public sealed class Refusals(BattleWorld world, Targeting targets)
{
    /// <summary>The team-mate from whose place the refused skill works.</summary>
    public Character? WantedPlace { get; private set; }

    Character Fighter => targets.Fighter;
    Player Player => Fighter.player;

    public void Forget() => WantedPlace = null;

    // Skills

    /// <summary>Why a skill can't be used now: because of the fighter, or because no target within reach meets its conditions. A second line says what would help.</summary>
    public string Of(SkillCore.Skill skill)
    {
        if (targets.IsUntold(skill)) return "You'll learn about this in a moment.";
        // More spirit wouldn't open it.
        if (Player.GetLock(Fighter, skill) is { Length: > 0 } locked) return $"{locked}\nTrain {world.NameOf(Fighter)} in the GYM.";
        var refusal = Player.GetRefusal(Fighter, skill);
        if (refusal.Length > 0) return refusal + SayWhereItWorks(skill);
        var aim = Aim.Of(Fighter, skill);
        if (aim.Count == 0) return "This can't reach anyone right now.";
        var needs = aim.Singles.ConvertAll(target => OfTarget(skill, target));
        return aim.Group.Count > 0 || needs.Contains("") ? "" : needs[0];
    }

    /// <summary>The condition of a skill that this target doesn't meet, and in a second line a team-mate who could help.</summary>
    public string OfTarget(SkillCore.Skill skill, Character target)
    {
        var need = skill.skillProcess.IsUseable(Fighter, [target]);
        if (need.Length == 0) return SayWaste(skill, target);
        if (skill.skillProcess.isTeamCombo) return $"{SayWhoMarks(skill)}\n{need}";
        return FindHelp(skill) is var (mate, help, effect) ? $"{need}\n{world.NameOf(mate)}'s {help.name} brings {FighterWords.NameOf(effect)}." : need;
    }

    /// <summary>Why an item, or a heal that costs spirit, would be wasted on this fighter.</summary>
    string SayWaste(SkillCore.Skill skill, Character target)
    {
        var isItem = skill == Fighter.itemSkill;
        if (!isItem && (skill.IsFree || skill.Icons.Any(static icon => icon.Type is not (Buff.BuffType.Heal or Buff.BuffType.FightingSpiritDown)))) return "";
        var name = world.NameOf(target);
        if (Brings(Buff.BuffType.Heal) && target.HP >= target.maxHP)
            return $"{name} has full HP{(skill.useOnSide == SkillCore.SideName.Self ? $", and {skill.name} heals nobody else." : ": nothing to heal.")}";
        if (!isItem) return "";
        if (Brings(Buff.BuffType.Cure) && !target.buffList.Exists(static buff => BuffKind.Of(buff.buffType).IsDebuff)) return $"{name} has nothing to cure.";
        return skill.Icons is [{ Type: Buff.BuffType.FightingSpiritUp }] && target.SP >= target.maxSP ? $"{name}'s spirit is full." : "";

        bool Brings(Buff.BuffType type) => skill.Icons.Any(icon => icon.Type == type);
    }

    /// <summary>The skill that brings an enemy the effect that another one needs. Team-mates who still act in this round come first.</summary>
    (Character Mate, SkillCore.Skill Skill, Buff.BuffType Effect)? FindHelp(SkillCore.Skill skill)
    {
        foreach (var mate in Player.fighterList.OrderByDescending(mate => mate == Fighter || mate.Core.fighterAttackQueueList.Contains(mate)))
            foreach (var help in Player.GetOfferedSkills(mate).Where(help => help != mate.ultimateSkill))
                foreach (var icon in help.ListedIcons)
                    if (icon.Target == Buff.BuffTargetType.Enemy && skill.skillProcess.Needs.Contains(icon.Type)) return (mate, help, icon.Type);
        return null;
    }

    /// <summary>What stands on the dark button of a skill. Its price and its level are there anyway.</summary>
    public string SignOf(SkillCore.Skill skill) => Player.GetRefusal(Fighter, skill) switch
    {
        "" => skill.skillProcess.isTeamCombo ? "no mark" : "no target",
        Player.WrongPlace when skill.IsPositionCanUseSkill(Fighter.positionInTeam) => "disarmed",
        Player.WrongPlace => "from " + SayPlaces(skill.IsPositionCanUseSkill).Replace("the ", "", StringComparison.Ordinal).Replace(" place", "", StringComparison.Ordinal),
        _ => "",
    };

    /// <summary>"First let Jinx mark an enemy: Show Time!" The card's own text names the marks, but not what to do.</summary>
    string SayWhoMarks(SkillCore.Skill combination) => FindHelp(combination) is not var (mate, mark, _) ? "First somebody has to mark an enemy."
        : world.Bodies.FirstOrDefault(static body => body is { HasResistedMark: true, Fighter.IsStanding: true }) is { } resistant
            ? $"{resistant.FullName} resisted the mark. {(mate == Fighter ? "Try" : $"Let {world.NameOf(mate)} try")} again: {FighterWords.End(mark.name)}"
        : $"First {(mate == Fighter ? "" : $"let {world.NameOf(mate)} ")}mark an enemy: {FighterWords.End(mark.name)}";

    // Places

    /// <summary>A second line with the places from which the skill works. Empty if the fighter lacks something else, which is said first.</summary>
    string SayWhereItWorks(SkillCore.Skill skill)
    {
        var places = SayPlaces(skill.IsPositionCanUseSkill);
        if (Player.GetRefusal(Fighter, skill) != Player.WrongPlace || skill.IsPositionCanUseSkill(Fighter.positionInTeam) || places.Length == 0) return "";
        return $"\n{skill.name} works from {places}{(FindPartner(skill) is { } mate ? $": swap places with {world.NameOf(mate)}" : "")}.";
    }

    /// <summary>Marks the team-mate from whose place a refused skill works.</summary>
    /// <returns>That team-mate, if a click on it would still do what was chosen before.</returns>
    public Character? WantPlaceFor(SkillCore.Skill refused)
    {
        if (targets.IsUntold(refused) || targets.IsUntold(null) || SayWhereItWorks(refused).Length == 0 || FindPartner(refused) is not { } mate) return null;
        WantedPlace = mate;
        return targets.Skill is { } chosen && Aim.Of(Fighter, chosen) is var aim && (aim.Singles.Contains(mate) || aim.Group.Contains(mate)) ? mate : null;
    }

    /// <summary>The team-mate in whose place the fighter could use a skill.</summary>
    Character? FindPartner(SkillCore.Skill skill) => FindPartners().Find(mate => skill.IsPositionCanUseSkill(mate.positionInTeam));

    /// <summary>Leaves out team-mates who couldn't strike from the fighter's place, and places where a coming blow would do more harm.</summary>
    List<Character> FindPartners() => Player.GetSwapPartners(Fighter).FindAll(mate => RowOrder.KeepsStrikers(Fighter, mate) && !Advice.IsTrap(Fighter, mate));

    /// <summary>"the front or 2nd place": the places of the player's team that meet a condition.</summary>
    public string SayPlaces(Func<int, bool> holds) => FighterWords.NamePlaces(Player.fighterList.Count, holds);

    /// <summary>"From Rook's place: Wild Hook, Rampage."</summary>
    public string SayWhatWorksAt(Character mate)
    {
        var skills = string.Join(", ", SkillsAt(mate.positionInTeam).Select(static skill => skill.name));
        if (skills.Length > 0) return $"<color=yellow>From {world.NameOf(mate)}'s place: {skills}.";
        return Advice.FindWayOut(Player, Fighter) == mate ? $"<color=yellow>A step toward {SayPlaces(place => SkillsAt(place).Any())}."
            : $"<color=bad>Nothing works from {world.NameOf(mate)}'s place.";
    }

    /// <summary>Something works from that team-mate's place, and no coming blow makes it worse there.</summary>
    public bool IsWorthMoving(Character mate) => SkillsAt(mate.positionInTeam).Any() && !Advice.IsTrap(Fighter, mate);

    /// <summary>The skills that the fighter could pay for and use from a place.</summary>
    IEnumerable<SkillCore.Skill> SkillsAt(int place) =>
        Fighter.skillList.Where(skill => skill.IsPositionCanUseSkill(place) && skill.magnitue4 <= Fighter.SP && !skill.IsUsedUp(Fighter.skillUseCount));

    // Clicks

    /// <summary>Why the chosen action can't have this fighter as target.</summary>
    public string OfClick(Character target)
    {
        var (isEnemy, isHidden) = (target.side != Fighter.side, target.IsHasBuff(Buff.BuffType.Stealth));
        if (targets.IsMoving) return "Only a teammate next to this fighter can swap places.";
        if (targets.Skill is not { } skill)
            return isEnemy && !isHidden ? $"{world.NameOf(target)} is out of reach for free attacks.\n{SayWhatReaches(target)}".TrimEnd() : "Choose a skill first.";
        if (isEnemy != (skill.useOnSide == SkillCore.SideName.Enemy)) return isEnemy ? $"{skill.name} is for your own team." : $"{skill.name} is for enemies.";
        if (target == Fighter && skill.useOnSide == SkillCore.SideName.AllyNotSelf) return $"{skill.name} is for teammates only.";
        if (target != Fighter && skill.useOnSide == SkillCore.SideName.Self) return $"{skill.name} only works on its user.";
        if (isEnemy && isHidden) return "You can't aim at a fighter in stealth.";
        if (OfTarget(skill, target) is { Length: > 0 } need) return need;
        return $"{skill.name} only reaches {FighterWords.NamePlaces(Team.Size, place => skill.IsSkillTargetable(place) > 0)}.\n{SayWhatReaches(target)}".TrimEnd();
    }

    /// <summary>Another skill that reaches a target. Empty if there is none.</summary>
    string SayWhatReaches(Character target) =>
        Player.GetOfferedSkills(Fighter).Find(skill => targets.Reaches(skill, target)) is { } other ? $"{other.name} reaches {world.NameOf(target)}." : "";
}
