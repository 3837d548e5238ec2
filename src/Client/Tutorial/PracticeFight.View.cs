using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

// Shows the battle. Fighters who are knocked out get up again.
public sealed partial class PracticeFight
{
    /// <summary>Seconds for which a beaten fighter lies on the floor.</summary>
    const float Lying = 1.5f;

    /// <summary>The body of a beaten fighter, which its new body replaces.</summary>
    FighterBody? _fallen;

    void IBattleView.Step(float seconds)
    {
        if (_isSeen) World.Step(seconds);
    }

    IFighterLook IBattleView.CreateLook(Character fighter)
    {
        // No attack misses. A miss would bring no spirit, although the skill's button promises some.
        foreach (var skill in fighter.skillList.Concat(fighter.cardSkillList)) skill.accuracy = Math.Max(100, skill.accuracy);
        fighter.dodge = 0;
        // Opponents are beaten without LAST STAND.
        fighter.hasLastStand &= World.IsOwn(fighter);
        var body = World.Add(fighter);
        // The tutorial doesn't explain elements, so they don't make the player's first blows weaker.
        if (!World.IsOwn(fighter)) fighter.characterElement = "";
        if (_fallen is not null) body.RiseFrom(_fallen, Lying);
        return body.Look;
    }

    void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order)
    {
        if (_follower is not null)
        {
            _battle.fighterAttackQueueList.Remove(_follower);
            _battle.fighterAttackQueueList.Insert(0, _follower);
            _follower = null;
        }
        if (!_isSeen) return;
        World.Planned.End();
        Panel.ShowOrder(order);
        World.Turns.Await(order);
    }

    void IBattleView.TurnStarted(Character fighter)
    {
        if (!_isSeen) return;
        _isBetween = false;
        World.Turns.Begin(fighter);
        Panel.ShowTurn(fighter);
    }

    void IBattleView.Ask(Player player, Character fighter) => _asked = fighter;

    void IBattleView.StopAsking()
    {
        _asked = null;
        if (_isSeen) Panel.ClosePanelSkillAttack();
    }

    void IBattleView.Chosen(Choice choice)
    {
        _isBetween = true;
        // The rules only let fighters in LAST STAND fall.
        foreach (var beaten in _battle.player2.fighterList.Concat(_battle.player1.fighterList))
            if (!beaten.hasLastStand) beaten.lastStand = beaten.HP < 1;
        if (choice.ByScript || _battle.GetCharacterByID(choice.Fighter) is not { } actor) return;
        // If the player has just prevented the announced attack, there is no advice about it.
        if (_threat is var (striker, _, victim) && (IsHarmless(striker) || HasHelp(victim))) Panel.Foretold = null;
        Panel.Judge(actor, choice);
        (Panel.Marked, Panel.Foretold) = (null, null);
        if (_turns++ == 0) Applause.For(World);
        Settle(actor, choice);
        Acted?.Invoke();
    }

    void IBattleView.ActionStarted(Character fighter, ActionShow show)
    {
        if (World.Find(fighter) is not { } body) return;
        World.Turns.BeginAction(_battle.fighterAttackQueueList);
        World.Shown.Begin(body, show);
        Panel.ShowAction(fighter, show);
    }

    void IBattleView.ActionEnded(Character fighter)
    {
        World.Shown.Rest();
        Panel.EndAction();
    }

    void IBattleView.FighterLeft(Character fighter)
    {
        _fallen = World.Find(fighter);
        var again = _battle.AddFighter(fighter.player, fighter.positionInTeam, fighter.characterData, revived: true);
        _fallen = null;
        // Enough for more than one attack.
        var health = again.maxHP * 3 / 4;
        again.HP = 0;
        again.Look.Refresh();
        _pause = Math.Max(_pause, Lying + HelpArrives);
        again.Look.Speak("Your point! Up again!");
        World.After(Lying, () =>
        {
            again.HP = health;
            again.Look.Refresh();
        });
    }
}
