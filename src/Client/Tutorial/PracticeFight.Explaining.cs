using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

// What the fight does for a page of the lesson: it gives the player a reason for what he is asked for, and shows what that was good for.
public sealed partial class PracticeFight
{
    /// <summary>Until the opponent's gust pushes the player's fighters, and from then until the player's turn goes on, in seconds.</summary>
    const float Gust = 1, Stumble = 1.8f;

    /// <summary>For how long all cheer after the team combination.</summary>
    const float Triumph = 2;

    /// <summary>The same after the first ultimate, and when it is announced what that has done: the weapons fly before.</summary>
    const float Feast = 3.2f, FeastStart = 1.1f;

    /// <summary>How often everybody jumps after the attack that was guided, and how long nobody speaks then.</summary>
    const int Jumps = 3;
    const float Joy = 2.8f;

    /// <summary>The colour in which the skill panel shows the places that a skill reaches.</summary>
    static readonly Color Landing = new(252, 86, 252);

    /// <summary>So many rings make a place large.</summary>
    const int PlaceRings = 4;

    Character? _helped;

    /// <summary>The part of the screen that is lit, because the words are about it.</summary>
    string _lit = "";

    /// <summary>What the player has learnt with the last action. Null if that was something else.</summary>
    Exercise? _done;

    bool HasFreeHit => _done is { BringsFreeHit: true };

    /// <summary>The player knows what an ultimate is like.</summary>
    public bool HasUsedUltimate { get; private set; }

    /// <summary>The action that the next words ask for. A fighter that can do it gets the team's next turn.</summary>
    public Dialog.Act Coming { private get; set; }

    /// <summary>Shows what a new page is about.</summary>
    /// <param name="task">What the words of a new turn ask for. Null for its other pages.</param>
    public void Explain(Dialog page, Dialog? task)
    {
        _subject = page.target;
        // The skills are there once somebody speaks of them.
        if (page.show == Dialog.Show.BUTTONS) Panel.Skills.IsAtRest = false;
        if (page.show == Dialog.Show.SHOVE) Shove();
        if (page.show == Dialog.Show.ORDER) ShowOrder();
        if (page.actionType == Dialog.ActionType.WAIT) Celebrate(page.delayTime);
        if (page is { show: Dialog.Show.SPIRIT, isAhead: true }) Encourage();
        if (task is not null) Ask(task);
    }

    /// <summary>A trainer's word gives whoever has the team combination the spirit for it.</summary>
    void Encourage()
    {
        foreach (var fighter in _battle.player1.fighterList)
        {
            if (FindCombination(fighter) is not { } combination || fighter.SP >= combination.magnitue4) continue;
            fighter.SP = (int)combination.magnitue4;
            fighter.Look.Refresh();
        }
    }

    /// <summary>All fighters jump in the order of their turns. With only one opponent, that would decide nothing.</summary>
    void ShowOrder()
    {
        CompleteOrder();
        // One of the opponents takes aim in the last round.
        foreach (var body in World.Bodies)
            if (!World.IsOwn(body.Fighter)) body.Load.Prepare();
        foreach (var (turn, fighter) in _battle.fighterAttackQueueList.Index())
            World.After(turn * SideShow.JumpPause, () => World.Find(fighter)?.Rejoice());
    }

    /// <summary>All are glad about the attack that was guided.</summary>
    void Celebrate(float seconds)
    {
        (Phase, _joy) = (Phase.Cheering, Math.Max(seconds, World.UntilLanding + Joy));
        Applause.For(World, Jumps);
    }

    /// <summary>Whether they still cheer, or something else is to be seen. The player's next turn waits for that.</summary>
    public bool GoesOnCheering => _joy > 0 || World.HasMuchToSee;

    /// <summary>At the end of a round, hardly anybody would be left in the row of turns that a page explains.</summary>
    void CompleteOrder()
    {
        var order = _battle.fighterAttackQueueList;
        order.AddRange(_battle.player1.fighterList.Concat(_battle.player2.fighterList).Where(one => one.HP > 0 && !order.Contains(one)).OrderByDescending(static one => one.Speed).ToList());
        Panel.ShowOrder(order);
    }

    /// <summary>Changes the order of turns so that the next fighter of the player can do what a page asks for. Nobody loses a turn by it, but somebody can get one more.</summary>
    /// <param name="from">The first turn that can still be given to somebody else.</param>
    /// <returns>Whether anything has changed.</returns>
    bool LetShow(Dialog.Act act, int from = 0)
    {
        if (act == Dialog.Act.COMBINATION && !_explained.Contains(Dialog.Act.MARK)) act = Dialog.Act.MARK;
        if (FindExercise(act) is not { } exercise) return false;
        var order = _battle.fighterAttackQueueList;
        var next = from < order.Count ? order.FindIndex(from, World.IsOwn) : -1;
        if (next < 0 || exercise.CanBeDoneBy(order[next])) return false;
        var able = _battle.player1.fighterList.Find(exercise.CanBeDoneBy)!;
        if (!able.IsStanding) return false;
        if (order.IndexOf(able, next) is >= 0 and var later) order.RemoveAt(later);
        order.Insert(next, able);
        return true;
    }

    /// <summary>Plans the player's next turn while the present one waits for a choice, so that the row of turns keeps its word afterwards.</summary>
    /// <param name="act">The action that the next page asks for.</param>
    public void PlanNext(Dialog.Act act)
    {
        if (Panel.IsOpen && LetShow(act, from: 1)) Panel.ShowOrder(_battle.fighterAttackQueueList);
    }

    /// <summary>While a page asks for a shield, a debuff or the ultimate, a blow is coming that it answers.</summary>
    void GiveReason(Character fighter)
    {
        // The shield is for the fighter itself.
        var victim = Exercise?.Act == Dialog.Act.BUFF ? fighter : null;
        if (_threat is not var (_, _, meant) || victim is not null && victim != meant)
        {
            if (FindBlow(victim) is not { } threat)
            {
                Panel.Foretold = _threat = null;
                return;
            }
            Announce(threat);
        }
        else Panel.Foretold = _threat;
    }

    /// <summary>A plain blow that an opponent could strike next, and that doesn't beat its victim. They threaten in turn, so that it isn't always the same.</summary>
    /// <param name="victim">Null for whoever has most HP.</param>
    Danger? FindBlow(Character? victim)
    {
        foreach (var striker in _battle.player2.fighterList.OrderBy(one => _threat is var (present, _, _) ? one != present : one.ID == _lastThreat))
            if (striker.HP > 0 && !striker.IsHasBuff(Buff.BuffType.Disarm) && !striker.IsHasBuff(Buff.BuffType.Blinded)
                && Reach(striker) is { Count: > 0 } reached && (victim ?? reached.MaxBy(static one => one.HP)!) is var target
                && reached.Contains(target) && Foresee(striker, target).High < target.HP) return new(striker, PlainOf(striker), target);
        return null;
    }

    /// <summary>An opponent's gust makes the player's fighters change places, so that neither can attack.</summary>
    void Shove()
    {
        (_pause, _isPreparing) = (Gust + Stumble, true);
        Panel.ClosePanelSkillAttack();
        if (World.Bodies.FirstOrDefault(body => !World.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false, Slot: 0 }) is { } partner
            && World.Find(_battle.player1.fighterList[0]) is { } front)
        {
            partner.Look.Speak("Now get back to your places!");
            partner.Threaten();
            World.After(Gust - FighterBody.SparTime, partner.Spar);
            World.Blows.ThrowLight(partner, front, Gust);
        }
        World.After(Gust, () =>
        {
            var own = _battle.player1.fighterList;
            own[0].Swap(own[1]);
            World.Camera.Shake(16);
            World.Game.Sound.PlaySFX("GAME_HIT_HEAVY");
            foreach (var one in own)
            {
                World.Find(one)?.Toss(70);
                one.Look.ShowNote("PUSHED AWAY");
            }
            _asked?.Look.Speak("Hey, I can't hit anybody from here!");
        });
    }

    /// <summary>The player's fighters go back to where they stood at first.</summary>
    void TakePlaces()
    {
        if (_battle.player1.fighterList is [var front, var back, ..] && front.ID != _first) front.Swap(back);
    }

    /// <summary>The first ultimate takes no HP, so everybody has to see and hear what it does take.</summary>
    void CelebrateUltimate(Character fighter)
    {
        _follower = FindMate(fighter);
        foreach (var enemy in _battle.player2.fighterList) World.Find(enemy)?.PrepareToStrikeInVain();
        var landing = World.UntilLastBlow;
        _pause = Math.Max(_pause, landing + Feast);
        Applause.For(World, jumps: 3);
        if (!fighter.ultimateSkill!.Lists(Buff.BuffType.Disarm)) return;
        _failing = _threat?.Striker ?? _battle.player2.fighterList.Find(static enemy => enemy.HP > 0);
        World.After(landing + FeastStart, () => Panel.News.Announce("ALL THEIR WEAPONS ARE GONE!", Feast - FeastStart, Palette.Gold));
    }

    void CelebrateCombination()
    {
        _pause = World.UntilLastBlow + Triumph;
        World.After(World.UntilLastBlow + .5f, () => Panel.News.Announce($"YOU ALL STRUCK: {World.Dealt.Damage} DMG!", Triumph - .6f));
    }

    // The parts of the screen

    /// <summary>Shows the part of the screen that the words are about.</summary>
    public void PointAt(string part, float seconds)
    {
        _lit = part;
        Panel.Choice.TellsPlaces = part is "from" or "to";
        _lens.Update(part, _asked ?? _battle.player1.fighterList[0], seconds);
    }

    /// <summary>Null also when the player has pressed the button that the page asks for: the targets have marks of their own.</summary>
    public Rectangle? Find(string part) => BarLens.Shows(part) ? _lens.Find(part)
        : Exercise is null || part is "from" or "to" or "spirit" ? Panel.Find(part)
        : IsAwaited ? Panel.Find(Exercise.Button) : null;

    /// <summary>Lights the places on the floor where the attack works "from", and later also those that it goes "to".</summary>
    void LightPlaces()
    {
        if (_lit is not ("from" or "to") || !Panel.IsOpen) return;
        var skill = PlainOf(_asked!);
        World.Rings.Clear();
        foreach (var body in World.Bodies)
        {
            var (isOwn, place) = (World.IsOwn(body.Fighter), body.Fighter.positionInTeam);
            if (isOwn && skill.IsPositionCanUseSkill(place)) Light(body, Palette.Gold);
            else if (!isOwn && _lit == "to" && skill.IsSkillTargetable(place) > 0) Light(body, Landing);
        }

        void Light(FighterBody body, Color color)
        {
            for (var ring = 0; ring < PlaceRings; ring++) World.Rings.Add((body, color, .95f + .16f * ring + .04f * MathF.Sin((float)World.Game.Clock.Now * 5)));
        }
    }
}
