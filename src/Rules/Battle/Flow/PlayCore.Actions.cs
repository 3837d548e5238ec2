namespace Dorvane.Rules.Battle;

public sealed partial class PlayCore
{
    /// <summary>Carries out a skill, whether a person or a script has chosen it.</summary>
    internal void FighterUseSkillToTargets(Character fighter, List<Character> targets, SkillCore.Skill skill)
    {
        if (!TryAct(fighter)) return;
        log?.SaveLog("FighterUseSkillToTargets");
        log?.SaveLog($"{fighter.ID} uses {skill.ID} on {string.Join(", ", targets.Select(target => target.ID))}");
        var tally = GetTally(fighter.side);
        tally.Score.TurnAndSkill();
        if (SkillCore.IsCard(skill.ID)) tally.Quests.supermove_count++;
        if (skill.useOnSide == SkillCore.SideName.Enemy) Redirect(targets, skill);
        fighter.usingCombatItem = skill == fighter.itemSkill;
        if (fighter.usingCombatItem)
        {
            // The whole team shares the items in the bag. Fallen fighters count too, because they can return.
            foreach (var mate in fighter.player.fighterList.Concat(fighter.player.fighterDeadList))
                if (mate.characterData.combatItem?.item_id == fighter.characterData.combatItem?.item_id) mate.characterData.itemsLeft--;
            view.ItemUsed(fighter);
        }
        fighter.player.HasPushed |= skill.Pushes;
        if (skill.limit != -1) fighter.skillUseCount[skill.ID] = fighter.skillUseCount.GetValueOrDefault(skill.ID) + 1;
        try
        {
            if (skill.level == 2) skill.skillProcess.ProcessLv2(fighter, targets);
            else skill.skillProcess.Process(fighter, targets);
        }
        catch (Exception failure) when (_failed is not null)
        {
            EndFailedTurn(failure);
        }
        finally
        {
            // A skill without an animation has no fighter that returns home and ends the turn.
            if (!fighter.IsActing) EndAction(fighter);
        }
    }

    /// <summary>How often a provoking fighter draws a skill for several targets to itself, in per cent.</summary>
    const int ProvokingChance = 51;

    /// <summary>How often a guard takes a blow for the fighter that it protects, in per cent.</summary>
    public const int GuardingChance = 50;

    /// <summary>The chance that a skill for several enemies reaches one of them, in per cent. A provoking fighter can draw the whole skill to itself, and a guard can take a blow that is meant for one.</summary>
    public static int ForeseeReach(SkillCore.Skill skill, List<Character> together, Character target)
    {
        if (skill.useOnSide != SkillCore.SideName.Enemy) return 100;
        var alone = 1f;
        foreach (var buff in target.buffList)
            if (FindGuard(target, buff) is not null) alone *= 1 - GuardingChance / 100f;
        if (together.Count < 2) return (int)MathF.Round(100 * alone);
        var (open, drawn) = (1f, 0f);
        foreach (var one in together)
        {
            if (one.HP == 0 || !one.IsHasBuff(Buff.BuffType.Provoked) || skill.IsSkillTargetable(one.positionInTeam) == 0) continue;
            if (one == target) drawn = open * ProvokingChance / 100;
            open *= 1 - ProvokingChance / 100f;
        }
        return (int)MathF.Round(100 * (open + drawn * alone));
    }

    /// <summary>The chance that a fighter's skill reaches an enemy at whom it is aimed, in per cent, alone or with others.</summary>
    public static int ForeseeReach(Character fighter, SkillCore.Skill skill, Character target) => ForeseeReach(skill, FindTogether(fighter, skill, target), target);

    /// <summary>All fighters that a skill hits together with its target.</summary>
    static List<Character> FindTogether(Character fighter, SkillCore.Skill skill, Character target) =>
        skill.IsArea && Aim.Of(fighter, skill).Group is var group && group.Contains(target) ? group : [target];

    /// <summary>The guard who can take a blow that is meant for this fighter alone.</summary>
    public static Character? FindGuard(Character target)
    {
        foreach (var buff in target.buffList)
            if (FindGuard(target, buff) is { } guard) return guard;
        return null;
    }

    /// <summary>The guard who has given the target this buff. Null for any other buff, and once the guard has fallen.</summary>
    public static Character? FindGuard(Character target, Buff buff) => buff.buffType == Buff.BuffType.Guarded
        && target.Core.GetCharacterByID(buff.fromCharacterID) is { IsStanding: true } guard && guard != target ? guard : null;

    /// <summary>A provoking fighter can draw the attack to itself, and a guard can take it for the fighter that it protects.</summary>
    void Redirect(List<Character> targets, SkillCore.Skill skill)
    {
        foreach (var target in targets)
            if (target.HP != 0 && target.IsHasBuff(Buff.BuffType.Provoked) && dice.Next(0, 100) < ProvokingChance && skill.IsSkillTargetable(target.positionInTeam) != 0)
            {
                targets.Clear();
                targets.Add(target);
                break;
            }

        if (targets.Count != 1) return;
        foreach (var buff in targets[0].buffList)
            if (buff.buffType == Buff.BuffType.Guarded && dice.Next(0, 100) < GuardingChance && FindGuard(targets[0], buff) is { } guard)
            {
                targets[0].isGuarded = true;
                targets.Insert(0, guard);
                return;
            }
    }

    internal void CountHit(Character attacker, Character target, int damage, bool critical)
    {
        foreach (var tally in _tallies) tally.Score.Hit(attacker, target, damage, critical);
    }

    /// <summary>All fighters that a skill is meant for, in reach or not.</summary>
    public List<Character> GetCandidates(Character fighter, SkillCore.Skill skill) =>
        skill.skillProcess.IsForFallen ? [.. fighter.player.fighterDeadList] : GetTargetSkillFighterListBySideType(fighter, skill.useOnSide);

    public List<Character> GetTargetSkillFighterListBySideType(Character fighter, SkillCore.SideName side) => side switch
    {
        SkillCore.SideName.Ally => [.. fighter.player.fighterList],
        SkillCore.SideName.Enemy => [.. fighter.Enemies],
        SkillCore.SideName.AllyNotSelf => fighter.player.fighterList.FindAll(mate => mate != fighter),
        _ => [fighter],
    };

    public List<Character> GetFighterList(int side) => side == 1 ? player1.fighterList : player2.fighterList;
    public List<Character> GetEnemies(int side) => GetFighterList(GetEnemySide(side));
    public int GetEnemySide(int side) => side == 1 ? 2 : 1;
    public Character? GetNowTurnFighter() => fighterAttackQueueList.Count > 0 ? fighterAttackQueueList[0] : null;
    public Character? GetCharacterByID(string ID) => player1.fighterList.Find(fighter => fighter.ID == ID) ?? player2.fighterList.Find(fighter => fighter.ID == ID);

    /// <summary>Sends fighters to their places. True once no fighter moves and no timed action is pending.</summary>
    internal bool ComesToRest()
    {
        if (!IsAllFighterIdleState() || clock.Running > 0) return false;
        player1.TakePlaces();
        player2.TakePlaces();
        return IsAllFighterIdleState();
    }

    public bool IsAllFighterIdleState() => All(static state => state == Character.MoveState.None);
    public bool IsAllFighterIdleStateExceptDying() => All(static state => state is Character.MoveState.None or Character.MoveState.Dying or Character.MoveState.Death);

    bool All(Func<Character.MoveState, bool> holds)
    {
        foreach (var fighter in player1.fighterList)
            if (!holds(fighter.moveState)) return false;
        foreach (var fighter in player2.fighterList)
            if (!holds(fighter.moveState)) return false;
        return true;
    }
}
