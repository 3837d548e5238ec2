namespace Dorvane.Rules.Battle;

/// <summary>Chooses for a side: asks the fighter's script, or takes a random usable skill if the script has no valid answer.</summary>
public sealed class PlayerAI(PlayCore core)
{
    // Scripts by class name. Names from outside can only select one of these.
    static readonly Dictionary<string, Type> Scripts = typeof(BaseEnemyAi).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(BaseEnemyAi)) && !type.IsAbstract).ToDictionary(type => type.Name);

    /// <summary>After this many rounds without progress, a fighter that could only pass tries something else.</summary>
    const int PatientRounds = 3;

    readonly Dictionary<string, BaseEnemyAi> mapAi = [];

    public static IEnumerable<string> ScriptNames => Scripts.Keys;

    public Choice Process(Character fighter)
    {
        // A fighter who has taken aim strikes. Its script might choose something else.
        if (fighter.AimedAt is { } victim && !victim.IsHasBuff(Buff.BuffType.Stealth) && fighter.FindPlainStrike() is { } strike) return Use(fighter, strike, [victim]);
        var choice = AskScript(fighter);
        return FindGentler(fighter, choice) is { } blow ? choice with { Skill = blow.ID } : choice;
    }

    /// <summary>On the first streets, a wave of enemies pushes only once. Then it strikes the same target with another attack, if it has one.</summary>
    SkillCore.Skill? FindGentler(Character fighter, Choice choice) =>
        fighter.IsMonster && fighter.player.HasPushed && core.currentStage is { hasGentleEnemies: true } && fighter.FindSkill(choice.Skill) is { Pushes: true }
            ? fighter.skillList.Find(skill => skill is { Pushes: false, DealsDamage: true } && skill.magnitue4 <= fighter.SP && skill.IsPositionCanUseSkill(fighter.positionInTeam)
                && choice.Targets.All(id => core.GetCharacterByID(id) is { } target && skill.IsSkillTargetable(target.positionInTeam) == 1))
            : null;

    Choice AskScript(Character fighter)
    {
        if (FindScript(ScriptOf(fighter)) is not { } script) return UseRandomSkill(fighter);
        var decision = script.GetSkillDecision(fighter);
        if (!fighter.IsHasBuff(Buff.BuffType.Disarm)) return ProcessAction(fighter, decision);
        return script.GetNonPhysicalSkillDecision() is { skillUse: { } cast } other ? Use(fighter, cast, other.targetfighters) : Choice.Pass(fighter, byScript: true);
    }

    /// <summary>What the fighter would do if it was its turn now. Its script and the dice are restored afterwards.</summary>
    public Choice Foresee(Character fighter)
    {
        var name = ScriptOf(fighter);
        var script = FindScript(name);
        if (script is not null) mapAi[name] = script.Copy();
        var answer = fighter.Whim.Peek(() => Process(fighter));
        if (script is not null) mapAi[name] = script;
        return answer;
    }

    /// <summary>Scripts remember what they have done. Those of a copied battle remember the same.</summary>
    internal void GiveMemory(PlayerAI copy)
    {
        foreach (var (name, script) in mapAi) copy.mapAi.Add(name, script.Copy());
    }

    static string ScriptOf(Character fighter) => fighter.IsMonster ? fighter.enemyAi : "AI_" + fighter.characterType;

    BaseEnemyAi? FindScript(string name)
    {
        if (!mapAi.TryGetValue(name, out var script) && Scripts.TryGetValue(name, out var type))
            mapAi.Add(name, script = (BaseEnemyAi)Activator.CreateInstance(type)!);
        return script;
    }

    Choice ProcessAction(Character fighter, SkillDecision? decision) => decision switch
    {
        { decisionType: SkillDecision.DecisionType.MOVE } => Choice.Move(fighter, decision.targetMovePosition, byScript: true),
        { decisionType: SkillDecision.DecisionType.PASS_TURN } => PassOrBreakStandstill(fighter),
        { skillUse: { } skill } when IsAcceptable(fighter, skill, decision.targetfighters) => Use(fighter, skill, decision.targetfighters),
        _ => UseRandomSkill(fighter),
    };

    static bool IsAcceptable(Character fighter, SkillCore.Skill skill, List<Character> targets)
    {
        if (skill.IsUsedUp(fighter.skillUseCount) || !skill.IsPositionCanUseSkill(fighter.positionInTeam)) return false;
        if (skill.useOnSide != SkillCore.SideName.Enemy || skill.IsArea) return true;
        targets.RemoveAll(static target => target.IsHasBuff(Buff.BuffType.Stealth));
        return targets.Count > 0;
    }

    /// <summary>Uses a random usable skill. One with more targets is more likely.</summary>
    Choice UseRandomSkill(Character fighter)
    {
        var disarmed = fighter.IsHasBuff(Buff.BuffType.Disarm);
        var choices = new List<(SkillCore.Skill Skill, Aim Aim)>();
        foreach (var skill in fighter.skillList)
        {
            if (skill.magnitue4 > fighter.SP || skill.skillProcess.isTeamCombo || skill.IsUsedUp(fighter.skillUseCount) || !skill.IsPositionCanUseSkill(fighter.positionInTeam)
                || disarmed && skill.skillAttackType == SkillCore.SkillAttackType.Attack) continue;
            var aim = Aim.Of(fighter, skill);
            for (var i = 0; i < aim.Count; i++) choices.Add((skill, aim));
        }
        if (choices.Count == 0) return PassOrBreakStandstill(fighter);
        var (chosen, reach) = fighter.Whim.Pick(choices);
        return Use(fighter, chosen, reach.Choose(fighter.Whim));
    }

    /// <summary>
    /// Passes while the battle makes progress. Otherwise a fighter of a class does what a person would:
    /// it moves to a place from which it can attack, or attacks with a card or its ultimate.
    /// </summary>
    Choice PassOrBreakStandstill(Character fighter)
    {
        if (core.RoundsWithoutProgress >= PatientRounds && !fighter.IsMonster)
        {
            var player = fighter.player;
            if (player.GetSwapPartners(fighter).Find(mate => fighter.skillList.Exists(skill =>
                skill.skillAttackType == SkillCore.SkillAttackType.Attack && skill.magnitue4 <= fighter.SP && skill.IsPositionCanUseSkill(mate.positionInTeam))) is { } neighbour)
                return Choice.Move(fighter, neighbour.positionInTeam, byScript: true);
            foreach (var skill in player.GetOfferedSkills(fighter))
                if (skill.skillAttackType == SkillCore.SkillAttackType.Attack && Aim.Of(fighter, skill).Choose(fighter.Whim) is var targets
                    && player.GetRefusal(fighter, skill, targets).Length == 0)
                    return Use(fighter, skill, targets);
        }
        return Choice.Pass(fighter, byScript: true);
    }

    static Choice Use(Character fighter, SkillCore.Skill skill, List<Character> targets) => Choice.Use(fighter, skill, targets, byScript: true);
}
