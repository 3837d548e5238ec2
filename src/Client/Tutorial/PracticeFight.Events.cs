using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Stages.Story;

namespace Dorvane.Client.Tutorial;

// What the battle tells, and who comes for whoever has fallen.
public sealed partial class PracticeFight
{
    /// <summary>From a fall until the hall has a name for the team. What fighters say about it can be read before.</summary>
    const float HonourDelay = 1.3f;

    /// <summary>Who waits for a place in the ring.</summary>
    static readonly StageMonster[] Challengers =
    [
        StreetEnemies.LoneThugGirl(26, -60, 0),
        new("ENE002_Shield", "Shield Thug", "", 34, -60, 0, "SKI_ENE002_001"),
        StreetEnemies.LoneThug(30, -60, 0),
        StreetEnemies.Stray(16, -80, 0),
    ];

    /// <summary>What the hall calls the player's team after so many have fallen.</summary>
    static readonly Dictionary<int, string> Honours = new() { [3] = "CROWD FAVOURITES!", [6] = "UNSTOPPABLE!", [10] = "LEGENDS OF THE CLUB!" };

    void IBattleView.Step(float seconds)
    {
        if (!_isUnseen) World.Step(seconds);
    }

    IFighterLook IBattleView.CreateLook(Character fighter) => World.Add(fighter);

    void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order)
    {
        PutFirst();
        if (_isUnseen) return;
        KeepCool();
        World.EndPlan();
        Panel.ShowOrder(order);
        World.Next = order.Count > 0 ? order[0] : null;
    }

    /// <summary>Nobody waits for the one who can show what is talked about: he is the next.</summary>
    void PutFirst()
    {
        var order = _battle.fighterAttackQueueList;
        var first = _first ?? (Wanted != Dialog.Act.NONE && !(order.Count > 0 && World.IsOwn(order[0]) && CanDo(order[0])) ? _battle.player1.fighterList.Find(CanDo) : null);
        _first = null;
        if (first is not { IsStanding: true }) return;
        order.Remove(first);
        order.Insert(0, first);
    }

    void IBattleView.TurnStarted(Character fighter)
    {
        if (_isUnseen) return;
        _isBetween = false;
        World.Turn = World.Next = fighter;
        Panel.ShowTurn(fighter);
    }

    void IBattleView.Ask(Player player, Character fighter) => _asked = fighter;

    void IBattleView.StopAsking()
    {
        (_asked, _isOpen) = (null, false);
        if (!_isUnseen) Panel.ClosePanelSkillAttack();
    }

    void IBattleView.Chosen(Choice choice)
    {
        _isBetween = true;
        if (choice.ByScript) return;
        if (!_hasStruck && World.Star is not null)
        {
            _hasStruck = true;
            Applause.For(World);
        }
        if (Wanted != Dialog.Act.NONE && IsWanted(choice)) ShowUse(choice);
        Acted?.Invoke(choice);
    }

    void IBattleView.ActionStarted(Character fighter, ActionShow show)
    {
        if (World.Find(fighter) is not { } body) return;
        (World.Next, World.Following) = (null, _battle.fighterAttackQueueList.Skip(1).FirstOrDefault(static other => other.IsStanding));
        World.Focus(body, show);
        IsGreat = show.IsGreat;
        Panel.ShowAction(fighter, show);
        if (IsOpening) Greet(fighter);
    }

    /// <summary>Whoever has struck the first blow of all looks for his coach.</summary>
    void Greet(Character fighter)
    {
        _meeting = World.UntilLanding + Meeting;
        World.After(World.UntilLanding + Greeting, () =>
        {
            fighter.Look.Speak("That was for you, coach!");
            foreach (var body in World.Bodies)
                if (World.IsOwn(body.Fighter)) body.Rejoice();
        });
    }

    void IBattleView.ActionEnded(Character fighter)
    {
        World.Rest();
        Panel.EndAction();
        if (!_givesUp) return;
        _givesUp = false;
        _battle.player2.fighterList[0].Look.Speak("We give up!");
        foreach (var enemy in _battle.player2.fighterList) enemy.KillImmediately();
        if (_ultimateLevel > 1) fighter.Look.Speak($"At level {_ultimateLevel} I always can!");
    }

    /// <summary>It was only practice: one of the player's own gets up again, and for one of the others somebody new comes.</summary>
    void IBattleView.FighterLeft(Character fighter)
    {
        var place = fighter.positionInTeam;
        if (World.IsOwn(fighter))
        {
            PatchUp(_battle.AddFighter(fighter.player, place, fighter.characterData, revived: true));
            return;
        }
        KnockOuts++;
        // Whoever has been drawn can come. The first one waits longest.
        var next = Math.Max(0, _challengers.FindIndex(one => one.Drawn.IsCompleted && !World.Bodies.Any(body => body.Fighter.monsterID == one.Enemy.monsterID)));
        var (enemy, drawn) = _challengers[next];
        _challengers.RemoveAt(next);
        _challengers.Add((enemy, drawn));
        var challenger = _battle.AddFighter(fighter.player, place, enemy.ConvertToCharacterData(_battle.dice));
        if (!World.Bodies.Any(static body => body is { LooksRight: false, IsSpeaking: true })) challenger.Look.Speak("My turn!");
        if (Honours.TryGetValue(KnockOuts, out var honour)) World.After(HonourDelay, () => Honour(honour));
    }

    void Honour(string name)
    {
        Panel.Announce(name, 1.4f);
        World.Game.Sound.PlaySFX("GAME_CHEER");
        World.Onlookers?.Cheer();
        foreach (var body in World.Bodies)
            if (World.IsOwn(body.Fighter)) body.Rejoice();
    }
}
