using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// What an enemy is about to do, as far as the rules can tell, and whom that threatens. <see cref="ComingBlow"/> and <see cref="TurnTags"/> show it;
/// a <see cref="Threat"/> knows what the player's team can do about it.
/// </summary>
/// <param name="Skill">Null if the enemy uses none, or loses the turn.</param>
/// <param name="Targets">Whom of the player's team it attacks.</param>
public sealed record ComingTurn(Character Striker, SkillCore.Skill? Skill, List<Character> Targets)
{
    /// <summary>What the attack takes from each target.</summary>
    public List<(Character Target, (int Low, int High) Loss)> Losses { get; } = Targets.ConvertAll(target => (target, Damage(Skill!, Striker, target)));

    public bool IsAttack => Targets.Count > 0;

    /// <summary>Who of the enemies gets HP back, and needs them.</summary>
    public List<Character> Patients { get; init; } = [];

    /// <summary>Which other enemy it is for. Null if it is for several, or for the striker itself.</summary>
    public Character? Helped { get; init; }

    /// <summary>It isn't a blow, but changes something.</summary>
    public bool HasChange => Skill is { Change.Length: > 0 };

    /// <summary>What a skill without damage changes: "comes to the front", "heals 50 HP, 4 shields", "guards Big Thug". Empty for blows.</summary>
    /// <param name="nameOf">What the enemies are called in this fight.</param>
    public string TellChange(Func<Character, string> nameOf) => !HasChange ? "" : string.Format(null, Skill!.Change, Skill.skillProcess.GetHeal(Striker, Patients is [var first, ..] ? first : Striker),
        Striker.positionInTeam == 0 ? "stays in front" : SkillCore.Skill.ToFront, Helped is null ? "another" : nameOf(Helped));

    /// <summary>What others do before can change this one's mind.</summary>
    public bool IsUnsure { get; init; }

    /// <summary>How likely the attack hits, in per cent.</summary>
    public int Chance { get; } = Targets.Select(target => ForeseeHit(Striker, Skill!, target)).DefaultIfEmpty().Max();

    /// <summary>How likely a guard takes the attack for its only target, in per cent.</summary>
    public int Guarded { get; private init; } = Targets is [var only] ? 100 - PlayCore.ForeseeReach(Skill!, Targets, only) : 0;

    /// <summary>Somebody could lose the last HP.</summary>
    public bool IsDeadly => Chance > 0 && Losses.Exists(static loss => loss.Loss.High >= loss.Target.HP);

    /// <summary>Who would be left standing by this attack, but not after those that come right before it.</summary>
    public List<Character> WornDown { get; init; } = [];

    /// <summary>Somebody could lose the last HP, perhaps only together with the blows before.</summary>
    public bool CanBeLast => IsDeadly || WornDown.Count > 0;

    /// <summary>Who could lose the last HP.</summary>
    public List<Character> Endangered => Targets.FindAll(target => WornDown.Contains(target) || Losses.Exists(loss => loss.Target == target && loss.Loss.High >= target.HP));

    /// <summary>What this turn means for some of its targets.</summary>
    public ComingTurn For(List<Character> some) => new(Striker, Skill, some) { IsUnsure = IsUnsure, Guarded = Guarded, WornDown = WornDown.FindAll(some.Contains) };

    /// <summary>The enemies who still act in this round, in order.</summary>
    static IEnumerable<Character> FindEnemies(Character fighter) => fighter.Core.fighterAttackQueueList.Where(other => other.side != fighter.side && other.IsStanding);

    /// <summary>The attacks that enemies would make on the fighter's team if it was their turn now, one for each turn that is left in this round.</summary>
    public static IEnumerable<ComingTurn> FindAttacks(Character fighter) => FindEnemies(fighter).Select(enemy => FindAttack(fighter, enemy)).OfType<ComingTurn>();

    /// <summary>The next enemy's turn, if it is about to attack.</summary>
    public static ComingTurn? FindNext(Character fighter) => FindAttack(fighter, FindEnemies(fighter).FirstOrDefault());

    /// <summary>The blow for which an enemy has taken aim, though others may act before. Null if nobody has.</summary>
    public static ComingTurn? FindAimed(Character fighter) => FindAttack(fighter, FindEnemies(fighter).FirstOrDefault(static enemy => enemy.HeavyBlow > 0));

    /// <summary>The attack that an enemy would make on the fighter's team if it was its turn now. Null if it wouldn't attack.</summary>
    public static ComingTurn? FindAttack(Character fighter, Character? enemy) =>
        enemy is not null && fighter.Core.Foresee(enemy) is { } choice && Read(choice, fighter) is { IsAttack: true } attack ? attack : null;

    /// <summary>The next enemy's turns, and those of the enemies right behind it. Some act twice in a row.</summary>
    public static List<ComingTurn> Of(Character fighter)
    {
        var (battle, turns, earlier) = (fighter.Core, new List<ComingTurn>(), new List<Choice>());
        foreach (var next in battle.fighterAttackQueueList.Where(static other => other.IsStanding).SkipWhile(other => other.side == fighter.side).TakeWhile(other => other.side != fighter.side))
            turns.Add((turns.Count > 0 && turns[^1].Striker == next ? battle.ForeseeSecond(next, choice => Read(choice, fighter)) : Foresee(next)) ?? new(next, null, []));
        return AddUp(turns);

        ComingTurn? Foresee(Character next)
        {
            if (battle.Foresee(next) is not { } now) return null;
            var then = earlier.Count == 0 ? now : battle.ForeseeAfter(earlier, next) ?? now;
            earlier.Add(then);
            return Read(then, fighter) with { IsUnsure = then.Skill != now.Skill || !then.Targets.SequenceEqual(now.Targets) };
        }
    }

    /// <summary>Finds out who loses the last HP only to several blows together.</summary>
    static List<ComingTurn> AddUp(List<ComingTurn> turns)
    {
        Dictionary<Character, int> lost = [];
        return turns.ConvertAll(turn =>
        {
            if (turn.Chance < 1) return turn;
            List<Character> wornDown = [];
            foreach (var (target, (_, high)) in turn.Losses)
            {
                var before = lost.GetValueOrDefault(target);
                if (before > 0 && before < target.HP && high > 0 && high < target.HP && before + high >= target.HP) wornDown.Add(target);
                lost[target] = before + high;
            }
            return turn with { WornDown = wornDown };
        });
    }

    /// <summary>
    /// The turns with which an enemy could open the next round who acts twice in a row: one to prepare, and a blow that can take somebody's last HP. Empty if nobody can, or if somebody of the team acts before.
    /// </summary>
    public static List<ComingTurn> FindOpening(Character fighter)
    {
        var (battle, order) = (fighter.Core, fighter.Core.fighterAttackQueueList);
        if (order.Skip(1).Any(other => other.side == fighter.side && other.IsStanding)) return [];
        foreach (var enemy in fighter.Enemies)
            if (enemy is { IsStanding: true, totalTurn: > 1 } && !order.Contains(enemy) && battle.Foresee(enemy) is { } first
                && battle.ForeseeSecond(enemy, choice => Read(choice, fighter)) is { } blow && blow.Losses.Exists(static loss => loss.Loss.High >= loss.Target.HP))
                return [Read(first, fighter) with { IsUnsure = true }, blow with { IsUnsure = true }];
        return [];
    }

    static ComingTurn Read(Choice choice, Character fighter)
    {
        var battle = fighter.Core;
        var striker = battle.GetCharacterByID(choice.Fighter)!;
        var skill = striker.FindSkill(choice.Skill);
        var targets = choice.Targets.Select(battle.GetCharacterByID).OfType<Character>().ToList();
        return new(striker, skill, skill is { useOnSide: SkillCore.SideName.Enemy } ? targets.FindAll(target => target.side == fighter.side) : [])
        {
            Helped = targets is [var only] && only != striker && only.side == striker.side ? only : null,
            Patients = skill is { Heals: true } ? targets.FindAll(static target => target.HP < target.maxHP) : [],
        };
    }

    /// <summary>How likely an enemy's next attack hits if somebody has blinded the enemy, in per cent. Nothing else is held against it.</summary>
    public static int ForeseeHit(Character striker, SkillCore.Skill skill, Character target) => striker.IsHasBuff(Buff.BuffType.Blinded) ? skill.skillProcess.ForeseeHit(striker, target) : 100;

    /// <summary>A fighter's skill can beat or stun the enemy before the blow comes.</summary>
    public static bool CanStop(SkillCore.Skill skill, Character fighter, Character striker) =>
        striker.FallsTo(Damage(skill, fighter, striker).High) || Advice.Brings(skill, Buff.BuffType.Stunned, striker);

    /// <summary>Even the least damage of the skill brings the enemy down.</summary>
    public static bool IsEnough(SkillCore.Skill skill, Character fighter, Character striker) => striker.FallsTo(Damage(skill, fighter, striker).Low);

    static (int Low, int High) Damage(SkillCore.Skill skill, Character striker, Character target) => skill.maxDamage > 0 ? skill.skillProcess.Foresee(striker, target) : default;
}
