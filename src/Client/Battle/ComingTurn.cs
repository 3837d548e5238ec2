using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>A turn that an enemy has before the player's next one.</summary>
/// <param name="Skill">Null if the enemy uses none, or loses the turn.</param>
/// <param name="Losses">Whom of the player's team it attacks, and what that takes from each.</param>
sealed record ComingTurn(Character Striker, SkillCore.Skill? Skill, List<(Character Target, (int Low, int High) Loss)> Losses)
{
    public bool IsAttack => Losses.Count > 0;

    /// <summary>Who of the enemies gets HP back, and needs them.</summary>
    public List<Character> Patients { get; init; } = [];

    public EnemyBlow Blow => new(Striker, Skill!, Losses.ConvertAll(static loss => loss.Target));

    /// <summary>What others do before can change this one's mind.</summary>
    public bool IsUnsure { get; init; }

    /// <summary>How likely the attack hits, in per cent.</summary>
    public int Chance { get; } = Losses.Select(loss => EnemyBlow.ForeseeHit(Striker, Skill!, loss.Target)).DefaultIfEmpty().Max();

    /// <summary>Somebody could lose the last HP.</summary>
    public bool IsDeadly => Chance > 0 && Losses.Exists(static loss => loss.Loss.High >= loss.Target.HP);

    /// <summary>Who would be left standing by this attack, but not after those that come right before it.</summary>
    public List<Character> WornDown { get; init; } = [];

    /// <summary>Somebody could lose the last HP, perhaps only together with the blows before.</summary>
    public bool CanBeLast => IsDeadly || WornDown.Count > 0;

    /// <summary>The turn in which an enemy makes a blow that is known.</summary>
    public static ComingTurn With(EnemyBlow blow) =>
        new(blow.Striker, blow.Skill, blow.Targets.ConvertAll(target => (target, Foresee(blow.Striker, blow.Skill, target))));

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

    static (int Low, int High) Foresee(Character striker, SkillCore.Skill skill, Character target) => skill.maxDamage > 0 ? skill.skillProcess.Foresee(striker, target) : default;

    static ComingTurn Read(Choice choice, Character fighter)
    {
        var battle = fighter.Core;
        var striker = battle.GetCharacterByID(choice.Fighter)!;
        var skill = striker.FindSkill(choice.Skill);
        var targets = choice.Targets.Select(battle.GetCharacterByID).OfType<Character>().ToList();
        return new(striker, skill, skill is not { useOnSide: SkillCore.SideName.Enemy } ? [] : [.. targets
            .Where(target => target.side == fighter.side).Select(target => (target, Foresee(striker, skill, target)))])
        {
            Patients = skill is { Heals: true } ? targets.FindAll(static target => target.HP < target.maxHP) : [],
        };
    }
}
