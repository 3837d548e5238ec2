using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Battle;

public sealed partial class PlayCore
{
    /// <summary>The fighters that still act in this round, in order. It is the first one's turn.</summary>
    public List<Character> fighterAttackQueueList { get; private set; } = [];

    Character? _acting;
    bool _hasActed, _turnEnds;

    void StartFighterTurn()
    {
        if (_enemiesAreComing) return;
        // Wait until fallen fighters have left: one of them may have been the last of its side.
        if (Everybody().Exists(static fighter => fighter.moveState is Character.MoveState.Dying or Character.MoveState.Death))
        {
            ChangeState(GameState.StartFighterTurn);
            return;
        }
        if (Kind.IsArena && CheckForceLost()) return;
        if (fighterAttackQueueList.Count == 0) StartRound();
        if (Kind.IsLive && RoundsWithoutProgress > LongestLiveStandstill) EndStandstill();
        else if (RoundsWithoutProgress > LongestStandstill) Defeat();
        else if (fighterAttackQueueList.Count > 0) StartTurn(fighterAttackQueueList[0]);
        // Teams that started without HP: no fighter can fall, so nothing else would end the battle.
        else if (IsAllFighterIdleState()) Defeat();
    }

    void StartRound()
    {
        round++;
        WatchProgress();
        foreach (var tally in _tallies) tally.Score.TurnAndSkill();
        foreach (var fighter in Everybody())
            if (fighter.IsStanding && !fighter.isDummy)
            {
                fighterAttackQueueList.Add(fighter);
                fighter.OnRoundStart(round);
            }
        foreach (var fighter in Everybody())
        {
            fighter.UpdateBuff(BuffEvent.RoundBegin);
            fighter.DecreaseNumberOfExpireBuff(BuffEvent.RoundBegin);
            fighter.GainFromPassives(PassiveBuff.PassiveBuffType.GainBuffWhenRoundStart);
            fighter.UpdateExpireBuff();
            fighter.Look.Refresh();
        }
        player1.SortFigther();
        player2.SortFigther();
        if (round == 1)
            foreach (var fighter in player1.fighterList)
                if (fighter.OnNewWave(player2.fighterList)) break;

        DrawOrder();
        if (Kind.IsStage || Kind.IsLive)
            foreach (var fighter in fighterAttackQueueList.ToArray()) fighter.OnRoundStartEffect();
        // The one who took aim last comes last, so that enemies take turns.
        foreach (var fighter in fighterAttackQueueList.OrderBy(static fighter => fighter == fighter.player.LastAimer)) fighter.TakeAim();
        view.TurnOrderChanged(fighterAttackQueueList);
    }

    /// <summary>Draws the order of turns. Side 1 wins ties.</summary>
    void DrawOrder()
    {
        var order = fighterAttackQueueList.Select(fighter => (Fighter: fighter,
            Key: fighter.Speed + (fighter.extraSpeed = fighter.GetExtraSpeed(round)) + dice.Next(0, 80))).OrderByDescending(entry => entry.Key).ToList();
        fighterAttackQueueList.Clear();
        foreach (var (fighter, _) in order)
        {
            fighter.order = fighterAttackQueueList.Count;
            for (var turn = 0; turn < fighter.totalTurn; turn++) fighterAttackQueueList.Add(fighter);
        }
    }

    void StartTurn(Character fighter)
    {
        (_acting, _hasActed, _turnEnds) = (fighter, false, false);
        fighter.usingCombatItem = false;
        var isLetBy = fighter.player.AI && currentStage is { isTraining: true };
        var isStunned = fighter.IsStanding && fighter.IsHasBuff(BuffType.Stunned);
        var passes = !fighter.IsStanding || isStunned || isLetBy;
        fighter.CountTurn(isLost: isStunned);
        fighter.UpdateBuff(BuffEvent.TurnSelfBegin);
        fighter.DecreaseNumberOfExpireBuff(BuffEvent.TurnSelfBegin);
        fighter.OnSelfTurnEffect(true, fighter.Enemies);
        foreach (var other in Everybody())
        {
            ActOnBuffs(other, BuffEvent.TurnAnyBegin);
            other.LastHit = null;
            other.positionInTeam_before = other.positionInTeam;
            other.memberInTeam_before = other.player.fighterList.Count;
            other.OnEveryTurnEffect(true);
        }
        if (isStunned) fighter.Look.ShowLostTurn();
        // Turns in which nothing can happen pass at once.
        if (isLetBy || isStunned) _tick = 0;
        if (passes) EndTurn();
        else fighter.player.StartInteraction(fighter);
    }

    /// <summary>Claims the only action of a turn. Returns false if it is no longer available.</summary>
    bool TryAct(Character fighter)
    {
        if (gameEnd || _hasActed || _turnEnds || fighter != _acting) return false;
        _hasActed = true;
        StopAsking();
        return true;
    }

    /// <summary>Ends the turn after an action. After using an item the fighter can still act.</summary>
    internal void EndAction(Character fighter)
    {
        if (!fighter.usingCombatItem || fighter != _acting || _turnEnds)
        {
            EndTurn();
            return;
        }
        _hasActed = false;
        fighter.player.StartInteraction(fighter);
    }

    /// <summary>Ends the turn. A second call does nothing.</summary>
    public void EndTurn()
    {
        if (gameEnd || _turnEnds || _enemiesAreComing) return;
        _turnEnds = true;
        StopAsking();
        ChangeState(GameState.NextFighterTurn);
    }

    /// <summary>Lets all fighters with full spirit enter rage. Returns true if any did.</summary>
    internal bool LetFullSpiritsRage()
    {
        var somebody = false;
        foreach (var fighter in Everybody())
            if (fighter.SP == fighter.maxSP && !fighter.isRaging)
            {
                fighter.EnterRagingMode();
                somebody = true;
            }
        return somebody;
    }

    /// <summary>The number of turns, with the current one, that a raging fighter has left before the rage ends and takes its full spirit. Null if it keeps the spirit.</summary>
    public int? TurnsUntilBurnOut(Character fighter)
    {
        if (fighter.GetPassiveBuff(PassiveBuff.PassiveBuffType.Rage) is not { number: var left }) return null;
        var (turns, toCome) = (0, 0);
        foreach (var other in fighterAttackQueueList)
            if (other == fighter) toCome++;
        if (fighter == _acting)
        {
            toCome--;
            if (!_hasActed) turns++;
        }
        // A turn that is lost to a stun counts rage down as well, but nothing can be used in it.
        else if (fighter.IsHasBuff(BuffType.Stunned)) turns--;
        // Each of its turns and each round count rage down, but only a new round takes the spirit.
        while (true)
        {
            for (; toCome > 0; toCome--, turns++)
                if (--left <= 0) return null;
            if (--left <= 0) return Math.Max(0, turns);
            toCome = fighter.totalTurn;
        }
    }

    /// <summary>A fighter can act once more at most before it loses its full spirit.</summary>
    public bool IsBurningOut(Character fighter) => TurnsUntilBurnOut(fighter) < 2;

    /// <summary>Whether a fighter keeps its full spirit, but loses it if the last enemy of this wave falls before its turn. The next wave begins with a new round.</summary>
    public bool BurnsOutWithWave(Character fighter) =>
        _waves.Count > 0 && fighter.GetPassiveBuff(PassiveBuff.PassiveBuffType.Rage) is { number: 1 } && TurnsUntilBurnOut(fighter) is null;

    /// <summary>Lets an event act on a fighter's buffs, and removes those that run out with it.</summary>
    static void ActOnBuffs(Character fighter, BuffEvent happening)
    {
        fighter.DecreaseNumberOfExpireBuff(happening);
        fighter.UpdateBuff(happening);
        fighter.UpdateExpireBuff();
        fighter.Look.Refresh();
    }

    void NextFighterAttack()
    {
        if (_enemiesAreComing) return;
        FinishTurn();
        // Remove only the fighter that has acted. If it has fallen meanwhile, the first in the queue is already the next one.
        if (fighterAttackQueueList.Count > 0 && fighterAttackQueueList[0] == _acting) fighterAttackQueueList.RemoveAt(0);
        fighterAttackQueueList.RemoveAll(static fighter => !fighter.IsStanding);
        _acting = null;
        if (fighterAttackQueueList.Count == 0)
            foreach (var fighter in Everybody())
            {
                fighter.ResetToBaseStatus();
                ActOnBuffs(fighter, BuffEvent.RoundEnd);
            }
        view.TurnOrderChanged(fighterAttackQueueList);
        ChangeState(GameState.StartFighterTurn);
    }

    /// <summary>What the end of a turn does to all fighters.</summary>
    void FinishTurn()
    {
        foreach (var fighter in Everybody())
        {
            // A guard protects from a single skill only.
            fighter.isGuarded = fighter.isCounter = false;
            if (fighter.positionInTeam != fighter.positionInTeam_before) fighter.CheckBloodRite();
        }
        player1.SortFigther();
        player2.SortFigther();
        if (_acting is { IsStanding: true })
        {
            _acting.UpdateBuff(BuffEvent.TurnSelfEnd);
            _acting.DecreaseNumberOfExpireBuff(BuffEvent.TurnSelfEnd);
            _acting.LoseAim();
        }
        foreach (var fighter in Everybody())
            if (fighter.HP > 0)
            {
                ActOnBuffs(fighter, BuffEvent.TurnAnyEnd);
                fighter.OnEveryTurnEffect(false);
            }
    }
}
