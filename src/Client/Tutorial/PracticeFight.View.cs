using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

// What the battle tells, and how the practice goes on from there: whoever is knocked out gives the others a point, and gets up again.
public sealed partial class PracticeFight
{
    /// <summary>From the very first hit until the attacker greets the player, and until the first turn of the player, in seconds. And from the player's first hit until somebody else acts.</summary>
    const float Greeting = .3f, MeetingTime = 1.3f, ThanksTime = 1.8f;

    /// <summary>How long a beaten opponent lies on the floor.</summary>
    const float Lying = 1.5f;

    /// <summary>Whoever lies on the floor is counted like a boxer, and gets up in time.</summary>
    static readonly string[] Counts = ["ONE!", "TWO!", "BACK UP!"];

    /// <summary>What beaten opponents say as they get up, one after the other.</summary>
    static readonly string[] Praises = ["Your point! Next round!", "Ouch, my head! Next round!", "You're too good for us, coach!"];

    /// <summary>How long a new point is shown.</summary>
    const float PointTime = 1.2f;

    /// <summary>A bout of sparring is counted in knock-outs: those by the player's team, and those by the opponents.</summary>
    (int Own, int Others) _points;

    /// <summary>Lies on the floor and is about to get up with a new body.</summary>
    FighterBody? _fallen;

    void IBattleView.Step(float seconds)
    {
        if (Phase != Phase.Unseen) World.Step(seconds);
    }

    IFighterLook IBattleView.CreateLook(Character fighter)
    {
        // A miss would bring no spirit, though the skill's button promises some. So nobody misses.
        foreach (var skill in fighter.skillList.Concat(fighter.cardSkillList)) skill.accuracy = Math.Max(100, skill.accuracy);
        fighter.dodge = 0;
        // Opponents are beaten without LAST STAND.
        fighter.hasLastStand &= World.IsOwn(fighter);
        var body = World.Add(fighter);
        // The tutorial doesn't explain elements, so they don't make the player's first blows weaker.
        if (!World.IsOwn(fighter)) fighter.characterElement = "";
        if (_fallen is not null) body.RiseFrom(_fallen, IsLastRound ? LongestWait : Lying);
        return body.Look;
    }

    void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order)
    {
        LetShow(Coming);
        foreach (var next in new[] { _follower, _failing }.OfType<Character>())
        {
            _battle.fighterAttackQueueList.Remove(next);
            _battle.fighterAttackQueueList.Insert(0, next);
        }
        if (Phase == Phase.Unseen) return;
        World.Planned.End();
        Panel.ShowOrder(order);
        World.Turns.Await(order);
    }

    void IBattleView.TurnStarted(Character fighter)
    {
        if (Phase == Phase.Unseen) return;
        _isBetween = false;
        World.Turns.Begin(fighter);
        Panel.ShowTurn(fighter);
    }

    void IBattleView.Ask(Player player, Character fighter) => _asked = fighter;

    void IBattleView.StopAsking()
    {
        _asked = null;
        if (Phase != Phase.Unseen) Panel.ClosePanelSkillAttack();
    }

    void IBattleView.Chosen(Choice choice)
    {
        _isBetween = true;
        // The rules only let those fall who are in LAST STAND.
        foreach (var beaten in _battle.player2.fighterList.Concat(_battle.player1.fighterList))
            if (!beaten.hasLastStand) beaten.lastStand = beaten.HP < 1;
        if (choice.ByScript || _battle.GetCharacterByID(choice.Fighter) is not { } actor) return;
        _turns++;
        Panel.Marked = null;
        // Whoever has been helped up since then is somebody else.
        _isPrevented = _threat is var (striker, _, _) && striker.HP < 1 && _battle.GetCharacterByID(striker.ID) == striker;
        if (_isPrevented) _threat = null;
        var isAnswered = _isPrevented || Answers(choice);
        // Nobody has to be told to hit first who has found another answer.
        if (isAnswered && !_isPrevented) Panel.Foretold = null;
        (_done, _hasAsked) = (null, false);
        // The last round has its own words for that.
        if (!(IsLastRound && _isPrevented)) Panel.Judge(actor, choice);
        Panel.Foretold = null;
        var hasStruck = _struck is not null;
        _struck = choice.Targets.Select(_battle.GetCharacterByID).FirstOrDefault(one => one is not null && !World.IsOwn(one)) ?? _struck;
        JudgeAim(choice);
        if (!hasStruck && World.Star is not null)
        {
            Applause.For(World);
            Thank(World.Star.Fighter);
        }
        HasUsedUltimate |= actor.ultimateSkill?.ID == choice.Skill;
        if (Exercise is not null) Settle(Exercise, actor, choice, isAnswered);
        Acted?.Invoke();
    }

    void IBattleView.ActionStarted(Character fighter, ActionShow show)
    {
        if (World.Find(fighter) is not { } body) return;
        World.Turns.BeginAction(_battle.fighterAttackQueueList);
        World.Shown.Begin(body, show);
        Panel.ShowAction(fighter, show);
        if (Phase == Phase.Meeting) Greet(fighter);
    }

    /// <summary>The fighter of the very first attack, which comes before the player could choose one, asks for the next.</summary>
    void Greet(Character fighter)
    {
        _untilNext = World.UntilLanding + MeetingTime;
        World.After(World.UntilLanding + Greeting, () =>
        {
            fighter.Look.Speak("Hey, coach! You pick the next one!");
            foreach (var body in World.Bodies)
                if (World.IsOwn(body.Fighter)) body.Rejoice();
        });
    }

    /// <summary>The player's first blow has landed.</summary>
    void Thank(Character fighter)
    {
        _pause = Math.Max(_pause, World.UntilLastBlow + ThanksTime);
        World.After(World.UntilLastBlow + Greeting, () => Chat(fighter, "That was for you, coach!"));
    }

    /// <summary>Says something that nobody has to know.</summary>
    void Chat(Character fighter, string words)
    {
        if (!_isCommented) fighter.Look.Speak(words);
    }

    void IBattleView.ActionEnded(Character fighter)
    {
        World.Shown.Rest();
        Panel.EndAction();
    }

    /// <summary>A knock-out is a point. Beaten fighters lie there for a moment and get up for the next round. Whoever falls in the last one lies there until it is over.</summary>
    void IBattleView.FighterLeft(Character fighter)
    {
        Count(fighter);
        _fallen = World.Find(fighter);
        var again = _battle.AddFighter(fighter.player, fighter.positionInTeam, fighter.characterData, revived: true);
        _fallen = null;
        // Fresh enough for more than one blow.
        var health = again.maxHP * 3 / 4;
        again.HP = IsLastRound ? 1 : 0;
        again.Look.Refresh();
        if (IsLastRound) return;
        var isFirst = _points.Own + _points.Others == 1;
        // Why somebody gets up is read before anything else is said.
        _pause = Math.Max(_pause, Lying + (isFirst ? Announcements.PraiseTime : HelpArrives));
        for (var count = 0; count < Counts.Length; count++)
        {
            var word = Counts[count];
            World.After(Lying * (count + 1) / Counts.Length, () => World.Find(again)?.Tell(word));
        }
        World.After(Lying, () =>
        {
            if (isFirst) Panel.News.Praise("SPARRING: WHOEVER FALLS GETS UP AGAIN");
            again.HP = health;
            again.Look.Refresh();
            Chat(again, Praises[Math.Clamp(_points.Own - 1, 0, Praises.Length - 1)]);
        });
    }

    /// <summary>Gives the other side a point, and announces it or what else the knock-out was good for.</summary>
    void Count(Character fallen)
    {
        if (World.IsOwn(fallen)) _points.Others++;
        else _points.Own++;
        var score = $"{_points.Own} : {_points.Others}";
        Panel.Status.Occasion = $"K.O.s {score}";
        // A prevented blow and a combination are praised, and the score can always be seen.
        if (!_isPrevented && (_done?.Act != Dialog.Act.COMBINATION || World.IsOwn(fallen))) Panel.News.Announce($"POINT! {score}", PointTime);
        else if (_isPrevented && IsLastRound) TellAnswer("KNOCKED OUT FIRST: NO BLOW AT ALL!");
        if (IsLastRound && World.IsOwn(fallen) && _battle.GetCharacterByID(_lastThreat) is { } striker) TellLoss(fallen, striker);
    }
}
