using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

// Why the player needs what has just been explained, and what it was good for.
public sealed partial class PracticeFight
{
    /// <summary>What is said that makes the thing needed which has just been explained: by a partner for an attack, and else by one of the others.</summary>
    static readonly Dictionary<Dialog.Act, string> Dares = new()
    {
        [Dialog.Act.ATTACK] = "Let's strike together!",
        [Dialog.Act.BUFF] = "My next blow will hurt!",
        [Dialog.Act.DEBUFF] = "I never miss!",
        [Dialog.Act.ULTIMATE] = "You can't stop us!",
        [Dialog.Act.MOVE] = "Out of my way!",
    };

    /// <summary>The partners have marked everybody for a blow that all strike together.</summary>
    void MarkAll(Character fighter)
    {
        foreach (var mate in _battle.player1.fighterList.Where(mate => mate != fighter))
            foreach (var enemy in _battle.player2.fighterList)
                // Some resist now and then.
                for (var attempt = 0; attempt < 20 && !enemy.IsHasBuff(Buff.BuffType.SetCombo); attempt++)
                    enemy.AddBuff(Buff.BuffType.SetCombo, Buff.BuffEvent.None, Buff.BuffEvent.Damaged, 1, mate.ID);
    }

    /// <summary>One of the others gives a reason for what is wanted. For a change of places he shoves his way between the two.</summary>
    void Dare(Character fighter)
    {
        _hasDared = true;
        if (World.Bodies.FirstOrDefault(body => !World.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false } && body.Slot == 0) is not { } enemy) return;
        if (Wanted == Dialog.Act.ATTACK)
        {
            _battle.player1.fighterList.Find(mate => mate != fighter)?.Look.Speak(Dares[Wanted]);
            return;
        }
        ((IFighterLook)enemy).Speak(Dares[Wanted]);
        enemy.Threaten();
        if (Wanted != Dialog.Act.MOVE || _battle.player1.GetSwapPartners(fighter) is not [var mate, ..]) return;
        fighter.Swap(mate);
        _pause = Stumble;
        World.Camera.Shake(16);
        World.Game.Sound.PlaySFX("GAME_HIT_HEAVY");
        foreach (var one in (Character[])[fighter, mate]) World.Find(one)?.Toss(70);
    }

    /// <summary>Nobody has to save for what he shall try.</summary>
    void GiveSpirit(Character fighter)
    {
        if (Wanted is Dialog.Act.NONE or Dialog.Act.MOVE || !CanDo(fighter)) return;
        var price = Wanted == Dialog.Act.ULTIMATE ? fighter.maxSP : (int)_battle.player1.GetOfferedSkills(fighter).Where(skill => IsFor(fighter, skill)).Min(static skill => skill.magnitue4);
        if (fighter.SP >= price) return;
        fighter.IncreaseFS(price - fighter.SP);
        if (World.Find(fighter) is { } body) World.Particles.Throw("spell", body.SpiritPlace.Center.ToVector2(), 1.2f);
    }

    /// <summary>What it was good for is seen at once.</summary>
    void ShowUse(Choice choice)
    {
        var fighter = _battle.GetCharacterByID(choice.Fighter)!;
        switch (Wanted)
        {
            case Dialog.Act.BUFF or Dialog.Act.DEBUFF:
                _first = _battle.player2.fighterList.Find(static enemy => enemy.IsStanding);
                _aimedAt = Wanted == Dialog.Act.BUFF && choice.Targets.Count > 0 ? _battle.GetCharacterByID(choice.Targets[0]) : null;
                break;
            case Dialog.Act.ULTIMATE:
                _givesUp = true;
                break;
            case Dialog.Act.MOVE:
                // From the right place his next blow is a great one.
                _first = _promised = fighter;
                fighter.Look.Speak("From here I reach them!");
                break;
        }
    }
}
