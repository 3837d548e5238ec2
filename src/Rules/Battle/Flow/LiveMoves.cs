using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle;

/// <summary>Converts the choices of a live battle to messages, and back.</summary>
public static class LiveMoves
{
    /// <summary>Twice as many as in the longest of 10,000 random battles. Later moves are ignored, so the turn timer ends a battle that would never end.</summary>
    const int MostMoves = 1000;

    const int LongestName = 64, MostTargets = 8;

    /// <summary>The last choice of a battle with its results. Must be called right after the choice is carried out.</summary>
    public static PlayerAction Write(PlayCore battle, Choice choice)
    {
        var fighter = battle.GetCharacterByID(choice.Fighter);
        var sender = fighter?.side ?? 0;
        var action = new PlayerAction
        {
            skillUse = choice.Skill,
            targetMovePosition = choice.Place,
            actionType = (PlayerAction.ActionType)choice.Type,
            choice = new() { number = battle.Choices.Count - 1, fighter = choice.Fighter, targets = [.. choice.Targets], byScript = choice.ByScript },
        };
        (action.targetList, action.buffList) = choice.Type switch
        {
            SkillDecision.DecisionType.USE_SKILL => (Reached(battle, choice, sender), fighter is null ? [] : Write(fighter.buffList)),
            SkillDecision.DecisionType.MOVE => (fighter is null ? [] : [Write(fighter, sender)], null),
            _ => ((List<FighterLite>?)null, (List<BuffLite>?)null),
        };
        return action;
    }

    /// <summary>All fighters that were hit or aimed at.</summary>
    static List<FighterLite> Reached(PlayCore battle, Choice choice, int sender)
    {
        var process = battle.GetCharacterByID(choice.Fighter)?.FindSkill(choice.Skill)?.skillProcess;
        return
        [
            .. battle.player1.fighterList.Concat(battle.player2.fighterList)
                .Where(fighter => fighter.LastHit is not null || choice.Targets.Contains(fighter.ID)).Select(fighter =>
                {
                    var lite = Write(fighter, sender);
                    lite.positionInTeam = fighter.positionInTeam;
                    lite.isDamageToDead = fighter.HP < 1 ? true : null;
                    lite.lastStand = fighter.lastStand ? true : null;
                    lite.isGuarded = fighter.isGuarded ? true : null;
                    lite.isCounter = fighter.isCounter ? true : null;
                    lite.isRevive = process is { IsForFallen: true };
                    lite.isDummy = process is { BringsFighter: true, IsForFallen: false };
                    lite.attackType = fighter.LastHit is { IsCritical: true } ? FighterLite.AttackType.CRITICAL : FighterLite.AttackType.DAMAGE;
                    return lite;
                }),
        ];
    }

    /// <summary>The start of a round as player 1 reports it: all fighters in the order of their turns.</summary>
    public static List<FighterLite> Write(PlayCore battle) =>
    [
        .. battle.fighterAttackQueueList.Select(static (fighter, turn) =>
        {
            var lite = Write(fighter, sender: 1);
            lite.speed += fighter.extraSpeed;
            // A fighter with several turns is listed once for each.
            lite.order = turn;
            // The last blow belongs to the round before.
            lite.damaged = 0;
            return lite;
        }),
    ];

    static FighterLite Write(Character fighter, int sender) => new()
    {
        fighter_id = fighter.ID,
        hp = fighter.HP,
        playerNo = sender,
        speed = fighter.Speed,
        order = fighter.order,
        damaged = fighter.LastHit?.Damage ?? 0,
        buffList = Write(fighter.buffList),
    };

    static List<BuffLite> Write(List<Buff> buffs) => [.. buffs.Select(static buff => new BuffLite
    {
        buffType = (int)buff.buffType,
        buffUpdateEvent = (int)buff.buffUpdateEvent,
        buffExpireEvent = (int)buff.buffExpireEvent,
        number = buff.number,
        fromCharacterID = buff.fromCharacterID,
    })];

    /// <summary>The choice in a message. Null if it can't be valid in any battle.</summary>
    public static Choice? Read(PlayerAction? action)
    {
        if (action is not { choice: { } choice } || !Enum.IsDefined(action.actionType) || choice.number is < 0 or >= MostMoves) return null;
        if (action.targetMovePosition is < 0 or >= Team.Size || choice.targets.Count > MostTargets) return null;
        if (choice.targets.Append(action.skillUse).Append(choice.fighter).Any(static name => name is null or { Length: > LongestName })) return null;
        return new(choice.fighter, (SkillDecision.DecisionType)action.actionType, action.skillUse, choice.targets, action.targetMovePosition, choice.byScript);
    }
}
