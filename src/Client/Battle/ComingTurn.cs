using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

/// <summary>
/// What an enemy is about to do to which targets, as far as the rules can tell. <see cref="ComingBlow"/> and <see cref="TurnTags"/> show it;
/// a <see cref="Danger"/> knows what the player's team can do about it.
/// </summary>
/// <param name="Skill">Null if the enemy uses none, or loses the turn.</param>
/// <param name="Targets">The fighters of the player's team that it attacks.</param>
public sealed record ComingTurn(Character Striker, SkillCore.Skill? Skill, List<Character> Targets)
{
    /// <summary>A heal that gives back this share of all HP is worth a warning.</summary>
    const float GreatHeal = 1 / 3f;

    /// <summary>The share of all HP at which enemies are sure to help another one.</summary>
    const float LowHealth = .4f;

    public List<(Character Target, (int Low, int High) Loss)> Losses { get; private init; } = Targets.ConvertAll(target => (target, Damage(Skill!, Striker, target)));

    /// <summary>The targets whose shields soften it.</summary>
    public List<Character> Shielded { get => field ??= Targets.FindAll(target => SkillWords.HasShield(Skill!, target)); private init; }

    /// <summary>The targets that it can stun. Some resist that, and none is stunned twice in a row.</summary>
    public List<Character> Stunned
    {
        get => field ??= Skill is { Stuns: true } ? Targets.FindAll(static target => target.ForeseeBuff(Buff.BuffType.Stunned) > 0) : [];
        private init;
    }

    /// <summary>The targets that it can move to a place from which they can't strike.</summary>
    public List<Character> Displaced { get => field ??= Skill is null ? [] : Advice.FindDisplaced(Skill, Targets); private init; }

    public bool IsAttack => Targets.Count > 0;

    /// <summary>The wounded enemies that it heals.</summary>
    public List<Character> Patients { get; init; } = [];

    /// <summary>The enemy who gets so many HP back that the team's last blows were for nothing. Null if there is none.</summary>
    public Character? Restored => Patients.Find(patient => patient.IsStanding && Skill!.skillProcess.ForeseeHeal(Striker, patient) >= GreatHeal * patient.maxHP);

    /// <summary>The only target. Null if there are several, or if it is the striker itself.</summary>
    public Character? Receiver { get; init; }

    /// <summary>It isn't a blow, but changes something.</summary>
    public bool HasChange => Skill is { Change.Length: > 0 };

    /// <summary>What a skill without damage changes: "comes to the front", "heals 50 HP, 4 shields", "guards Big Thug", "halves Rook's next blow". Empty for blows.</summary>
    /// <param name="nameOf">What the fighters are called in this fight.</param>
    public string TellChange(Func<Character, string> nameOf) => !HasChange ? "" : string.Format(null, Skill!.Change,
        Skill.skillProcess.GetHeal(Striker, Patients is [var first, ..] ? first : Striker),
        Striker.positionInTeam == 0 ? "stays in front" : SkillCore.Skill.ToFront, Receiver is null ? "another" : nameOf(Receiver));

    /// <summary>The enemy may choose something else, depending on what others do before.</summary>
    public bool IsUnsure { get; init; }

    /// <summary>How likely the attack hits, in per cent.</summary>
    public int Chance { get; private init; } = Targets.Select(target => ForeseeHit(Striker, Skill!, target)).DefaultIfEmpty().Max();

    /// <summary>How likely a guard takes the attack for its only target, in per cent.</summary>
    public int Guarded { get; private init; } = Targets is [var only] ? 100 - PlayCore.ForeseeReach(Skill!, Targets, only) : 0;

    /// <summary>The targets that could lose their last HP.</summary>
    public List<Character> Endangered => Chance < 1 ? [] : Targets.FindAll(target => Losses.Exists(loss => loss.Target == target && loss.Loss.High >= target.HP));

    public bool IsDeadly => Endangered.Count > 0;

    /// <summary>What this turn means for some of its targets.</summary>
    public ComingTurn For(List<Character> some) => this with
    {
        Targets = some,
        Losses = Losses.FindAll(loss => some.Contains(loss.Target)),
        Shielded = Shielded.FindAll(some.Contains),
        Stunned = Stunned.FindAll(some.Contains),
        Displaced = Displaced.FindAll(some.Contains),
    };

    /// <summary>The enemies who still act in this round, in order.</summary>
    static IEnumerable<Character> FindEnemies(Character fighter) => fighter.Core.fighterAttackQueueList.Where(other => other.side != fighter.side && other.IsStanding);

    /// <summary>The next enemy's turn, if it is about to attack.</summary>
    public static ComingTurn? FindNext(Character fighter) => FindAttack(fighter, FindEnemies(fighter).FirstOrDefault());

    /// <summary>The blow for which an enemy has taken aim, though others may act before. Null if none has.</summary>
    public static ComingTurn? FindAimed(Character fighter) => FindAttack(fighter, FindEnemies(fighter).FirstOrDefault(static enemy => enemy.HeavyBlow > 0));

    /// <summary>The attack that an enemy would make on the fighter's team if it was its turn now. Null if it wouldn't attack.</summary>
    public static ComingTurn? FindAttack(Character fighter, Character? enemy) =>
        enemy is not null && fighter.Core.Foresee(enemy) is { } choice && Read(choice, fighter.Core, fighter.side) is { IsAttack: true } attack ? attack : null;

    /// <summary>What an enemy would do now to give one of its side much HP back, though others may act before. Null if it wouldn't.</summary>
    public static ComingTurn? FindGreatHeal(Character fighter)
    {
        foreach (var enemy in fighter.Enemies)
            if (enemy.IsStanding && fighter.Core.Foresee(enemy) is { } choice && Read(choice, fighter.Core, fighter.side) is { Restored: not null } heal) return heal;
        return null;
    }

    /// <summary>
    /// The enemies who will give another one much HP back as soon as that has lost more than half of them.
    /// Once it has, <see cref="FindGreatHeal"/> sees it coming, but that can be too late for an answer.
    /// </summary>
    public static List<(Character Healer, Character Patient)> FindRefills(Character fighter)
    {
        var standing = fighter.Enemies.FindAll(static enemy => enemy.IsStanding);
        return [.. from healer in standing
                   from patient in standing
                   where patient != healer && Refills(healer, patient)
                   select (healer, patient)];

        bool Refills(Character healer, Character patient) => PlayCore.ForeseeHurt(patient, (int)(LowHealth * patient.maxHP),
            () => fighter.Core.Foresee(healer) is { } choice && Read(choice, fighter.Core, fighter.side).Restored == patient);
    }

    /// <summary>The next enemy's turns, and those of the enemies right behind it. Some act twice in a row.</summary>
    public static List<ComingTurn> Of(Character fighter)
    {
        var (seen, turns) = (new Queue<ComingTurn>(Rehearse(fighter, [])), new List<ComingTurn>());
        var order = fighter.Core.fighterAttackQueueList.Where(static other => other.IsStanding);
        foreach (var next in order.SkipWhile(other => other.side == fighter.side).TakeWhile(other => other.side != fighter.side))
            turns.Add(seen.TryPeek(out var turn) && turn.Striker == next ? seen.Dequeue() : new(next, null, []));
        return turns;
    }

    /// <summary>
    /// The blow for which an enemy has taken aim, as it is when it comes: others can strike before, and use up a shield.
    /// They can also push its victim away, but until then it is announced for the fighter in front.
    /// </summary>
    public static ComingTurn? ForeseeAimed(Character fighter) =>
        FindAimed(fighter) is { } aimed ? Rehearse(fighter, []).Find(turn => turn.Striker == aimed.Striker && turn.Targets.SequenceEqual(aimed.Targets)) ?? aimed : null;

    /// <summary>The turns of all enemies until the end of the round, each as it is when it comes. The same rules play them as in the fight.</summary>
    /// <param name="more">The fighters who act after that.</param>
    static List<ComingTurn> Rehearse(Character fighter, IEnumerable<Character> more)
    {
        var notes = new Notes(fighter);
        fighter.Core.Rehearse(fighter.Core.fighterAttackQueueList.Skip(1).Concat(more), view: notes);
        return notes.Turns;
    }

    /// <summary>Notes what the enemies of a fighter do in a rehearsal.</summary>
    sealed class Notes(Character fighter) : IBattleView
    {
        public List<ComingTurn> Turns { get; } = [];

        void IBattleView.Planned(Character striker, Choice choice)
        {
            // An enemy who comes in only then has no turn in this round.
            if (fighter.Core.GetCharacterByID(striker.ID) is not { } real) return;
            var now = Turns.Exists(turn => turn.Striker == real) ? choice : fighter.Core.Foresee(real);
            var isUnsure = now is null || now.Skill != choice.Skill || !now.Targets.SequenceEqual(choice.Targets);
            Turns.Add(Read(choice, striker.Core, fighter.side).In(fighter.Core) with { IsUnsure = isUnsure });
        }
    }

    /// <summary>The same turn, with the fighters of the real battle in place of their copies.</summary>
    ComingTurn In(PlayCore battle)
    {
        var striker = Real(Striker)!;
        return this with
        {
            Striker = striker,
            Skill = Skill is null ? null : striker.FindSkill(Skill.ID),
            Targets = All(Targets),
            Losses = [.. Losses.Where(loss => Real(loss.Target) is not null).Select(loss => (Real(loss.Target)!, Count(loss.Target, loss.Loss)))],
            Shielded = All(Shielded),
            Stunned = All(Stunned),
            Displaced = All(Displaced),
            Patients = All(Patients),
            Receiver = Real(Receiver),
        };

        Character? Real(Character? copy) => copy is null ? null : battle.GetCharacterByID(copy.ID);

        List<Character> All(List<Character> copies) => [.. copies.Select(Real).OfType<Character>()];

        // A heavy blow that takes all HP left by then is shown to take all that there are now.
        (int Low, int High) Count(Character target, (int Low, int High) loss) =>
            Striker.HeavyBlow > 0 && loss.Low >= target.HP && Real(target) is { HP: var all } ? (all, all) : loss;
    }

    /// <summary>
    /// The two turns with which a quick enemy could open the next round: one to prepare, and a blow that can take a fighter's last HP.
    /// Empty if no enemy can, or if one of the team acts before.
    /// </summary>
    public static List<ComingTurn> FindOpening(Character fighter)
    {
        var order = fighter.Core.fighterAttackQueueList;
        if (order.Skip(1).Any(other => other.side == fighter.side && other.IsStanding)) return [];
        foreach (var enemy in fighter.Enemies)
            if (enemy is { IsStanding: true, totalTurn: > 1 } && !order.Contains(enemy)
                && Rehearse(fighter, [enemy, enemy]) is [.., var first, { IsDeadly: true } blow] && first.Striker == enemy && blow.Striker == enemy)
                return [first with { IsUnsure = true }, blow with { IsUnsure = true }];
        return [];
    }

    /// <param name="side">The player's.</param>
    static ComingTurn Read(Choice choice, PlayCore battle, int side)
    {
        var striker = battle.GetCharacterByID(choice.Fighter)!;
        var skill = striker.FindSkill(choice.Skill);
        var targets = choice.Targets.Select(battle.GetCharacterByID).OfType<Character>().ToList();
        return new(striker, skill, skill is { useOnSide: SkillCore.SideName.Enemy } ? targets.FindAll(target => target.side == side) : [])
        {
            Receiver = targets is [var only] && only != striker ? only : null,
            Patients = skill is { Heals: true } or { skillProcess.SharesHealth: true } ? targets.FindAll(static target => target.HP < target.maxHP) : [],
        };
    }

    /// <summary>The chance that the next attack of a blinded enemy hits, in per cent. For all others it is 100.</summary>
    public static int ForeseeHit(Character striker, SkillCore.Skill skill, Character target) =>
        striker.IsHasBuff(Buff.BuffType.Blinded) ? skill.skillProcess.ForeseeHit(striker, target) : 100;

    /// <summary>An effect on the enemy prevents its blow.</summary>
    public static bool IsHindered(Character striker, SkillCore.Skill blow, Buff.BuffType effect) =>
        striker.HeavyBlow > 0 && Character.SpoilsAim(effect) || striker.IsGullible && effect == Buff.BuffType.Blinded
        || effect == Buff.BuffType.Stunned || effect == Buff.BuffType.Disarm && blow.skillAttackType == SkillCore.SkillAttackType.Attack;

    static (int Low, int High) Damage(SkillCore.Skill skill, Character striker, Character target) => skill.DealsDamage ? skill.skillProcess.Foresee(striker, target) : default;
}
