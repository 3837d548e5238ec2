using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

// What the tutorial explains: when a skill can be used, why the player needs it, and what it was good for.
public sealed partial class PracticeFight
{
    /// <summary>Until the opponent's gust pushes the player's fighters, and from then until the player's turn goes on, in seconds.</summary>
    const float Gust = 1, Stumble = 1.8f;

    /// <summary>For how long all cheer after the team combination.</summary>
    const float Triumph = 2;

    /// <summary>The same after the first ultimate, and when it is announced what that has done: the weapons fly before.</summary>
    const float Feast = 3.2f, FeastStart = 1.1f;

    /// <summary>The colour in which the skill panel shows the places that a skill reaches.</summary>
    static readonly Color Landing = new(252, 86, 252);

    /// <summary>So many rings make a place large.</summary>
    const int PlaceRings = 4;

    readonly HashSet<Dialog.Act> _told = [];
    Character? _helped;

    /// <summary>What the page is about, and what is lit because of it.</summary>
    string _part = "", _lit = "";

    /// <summary>The next blow of the player's is critical, and somebody has said so.</summary>
    bool _isPromised;
    bool _showsKinds;

    /// <summary>The action that the words on the screen ask for.</summary>
    public Dialog.Act Wanted { get; private set; }

    /// <summary>The player knows what an ultimate is like.</summary>
    public bool HasUsedUltimate { get; private set; }

    /// <summary>The action that the next words ask for. A fighter that can do it gets the team's next turn.</summary>
    public Dialog.Act Coming { private get; set; }

    /// <summary>Shows what a new page is about.</summary>
    public void Explain(Dialog page)
    {
        _part = page.target;
        _showsKinds |= page.target == "skills";
        // The skills are there once somebody speaks of them.
        if (page.show == Dialog.Show.BUTTONS) Panel.Skills.IsAtRest = false;
        if (page.show == Dialog.Show.SHOVE) Shove();
        if (page.show != Dialog.Show.ORDER) return;
        // With only one opponent, the order would decide nothing.
        ComeBack();
        CompleteOrder();
    }

    /// <summary>At the end of a round, hardly anybody would be left in the row of turns that a page explains.</summary>
    void CompleteOrder()
    {
        var order = _battle.fighterAttackQueueList;
        order.AddRange(_battle.player1.fighterList.Concat(_battle.player2.fighterList).Where(one => one.HP > 0 && !order.Contains(one)).OrderByDescending(static one => one.Speed).ToList());
        Panel.ShowOrder(order);
    }

    /// <summary>Unlocks and marks what the words on the screen ask for. If nobody in the team can do it, a plain attack will do.</summary>
    public void Ask(Dialog task)
    {
        // The target of the attack that is guided belongs to the page before.
        if (task.target == "enemy") return;
        Wanted = _battle.player1.fighterList.Exists(fighter => CanDo(fighter, task.act)) ? task.act : Dialog.Act.NONE;
        if (Wanted != Dialog.Act.NONE) _told.Add(Wanted);
        (_isHelped, _goesOwnWay) = (false, false);
        // Nothing is chosen yet where the player shall learn to choose.
        Panel.Skills.IsGuided = task.actionType == Dialog.ActionType.TARGET_CLICK || Wanted == Dialog.Act.ATTACK;
        Panel.Skills.Wanted = PartOf(task);
        if (!_isOpen) return;
        if (!CanDo(_asked!))
        {
            HandOver(_asked!);
            return;
        }
        Begin(_asked!);
    }

    /// <summary>The player doesn't want to do what the words ask for, so any blow will do.</summary>
    public void Forgo()
    {
        (Wanted, Panel.Skills.Wanted, Panel.Skills.IsGuided) = (Dialog.Act.NONE, "", false);
    }

    /// <summary>Whoever can't do what the player has just read about lets a team-mate go first.</summary>
    void HandOver(Character fighter)
    {
        _follower = _battle.player1.fighterList.Find(CanDo)!;
        fighter.Look.Speak($"Your turn, {World.Find(_follower)?.Name}!");
        _battle.Choose(Choice.Pass(fighter, byScript: true));
    }

    /// <summary>The button that the words ask for.</summary>
    public string PartOf(Dialog task) => task.target == "enemy" ? task.target : Wanted != Dialog.Act.NONE ? PartOf(Wanted) : Panel.Skills.IsGuided ? "attack" : "";

    /// <summary>The name of an action's button in the skill panel.</summary>
    public static string PartOf(Dialog.Act act) => act == Dialog.Act.NONE ? "" : act.ToString().ToLowerInvariant();

    /// <summary>Whether the choice is the action that the page asks for. Without such an action every choice is.</summary>
    public bool IsWanted(Choice choice) => Wanted switch
    {
        Dialog.Act.NONE => true,
        Dialog.Act.MOVE => choice.Type == SkillDecision.DecisionType.MOVE,
        _ => _battle.GetCharacterByID(choice.Fighter) is { } fighter && fighter.FindSkill(choice.Skill) is { } skill && IsFor(Wanted, fighter, skill),
    };

    static bool IsFor(Dialog.Act act, Character fighter, SkillCore.Skill skill) =>
        act == Dialog.Act.ULTIMATE ? skill == fighter.ultimateSkill : skill != fighter.ultimateSkill && SkillPanel.IsOfKind(skill, PartOf(act));

    /// <summary>Attacks can be used from the start, everything else from the page on that explains it. Null stands for changing places.</summary>
    bool IsUntold(SkillCore.Skill? skill) => (skill is null ? Dialog.Act.MOVE : ActOf(skill)) is not Dialog.Act.NONE and var act && !_told.Contains(act);

    Dialog.Act ActOf(SkillCore.Skill skill) => skill.skillProcess.isTeamCombo ? Dialog.Act.COMBINATION
        : _battle.player1.fighterList.Exists(fighter => fighter.ultimateSkill == skill) ? Dialog.Act.ULTIMATE
        : SkillPanel.IsOfKind(skill, "buff") ? Dialog.Act.BUFF
        : SkillPanel.IsOfKind(skill, "debuff") ? Dialog.Act.DEBUFF : Dialog.Act.NONE;

    /// <summary>Skills appear with the page about their colours, the ultimate and the team combination with their own. Other cards are never shown in practice.</summary>
    bool IsHidden(SkillCore.Skill skill) => IsOtherCard(skill, _battle) || IsUntold(skill) && (!_showsKinds || ActOf(skill) is Dialog.Act.ULTIMATE or Dialog.Act.COMBINATION);

    /// <summary>The tutorial explains no card but the team combination.</summary>
    public static bool IsOtherCard(SkillCore.Skill skill, PlayCore battle) =>
        !skill.skillProcess.isTeamCombo && battle.player1.fighterList.Exists(fighter => fighter.cardSkillList.Contains(skill));

    static SkillCore.Skill? FindCombination(Character fighter) => fighter.cardSkillList.Find(static card => card.skillProcess.isTeamCombo);

    bool CanDo(Character fighter) => CanDo(fighter, Wanted);

    bool CanDo(Character fighter, Dialog.Act act) => act switch
    {
        Dialog.Act.NONE or Dialog.Act.MOVE => true,
        // Only skills whose effect the next turns can show.
        Dialog.Act.BUFF => fighter.skillList.Exists(static skill => skill.Lists(Buff.BuffType.Shield)),
        Dialog.Act.ULTIMATE => fighter.ultimateSkill?.useOnSide == SkillCore.SideName.Enemy,
        Dialog.Act.COMBINATION => FindCombination(fighter) is not null,
        _ => fighter.skillList.Exists(skill => IsFor(act, fighter, skill) && skill.IsPositionCanUseSkill(fighter.positionInTeam)),
    };

    /// <summary>Changes the order of turns so that the next fighter of the player can do what a page asks for. Nobody loses a turn by it, but somebody can get one more.</summary>
    /// <param name="from">The first turn that can still be given to somebody else.</param>
    /// <returns>Whether anything has changed.</returns>
    bool LetShow(Dialog.Act act, int from = 0)
    {
        var order = _battle.fighterAttackQueueList;
        var next = from < order.Count ? order.FindIndex(from, World.IsOwn) : -1;
        if (next < 0 || CanDo(order[next], act) || _battle.player1.fighterList.Find(one => CanDo(one, act)) is not { IsStanding: true } able) return false;
        if (order.IndexOf(able, next) is >= 0 and var later) order.RemoveAt(later);
        order.Insert(next, able);
        return true;
    }

    /// <summary>Plans the player's next turn while the present one waits for a choice, so that the row of turns keeps its word afterwards.</summary>
    /// <param name="act">The action that the next page asks for.</param>
    public void PlanNext(Dialog.Act act)
    {
        if (_isOpen && LetShow(act, from: 1)) Panel.ShowOrder(_battle.fighterAttackQueueList);
    }

    /// <summary>What the page asks for is an answer to a coming blow.</summary>
    bool AsksForAnswer => Wanted is Dialog.Act.BUFF or Dialog.Act.DEBUFF or Dialog.Act.ULTIMATE;

    /// <summary>While a page asks for a shield, a debuff or the ultimate, a blow is coming that it answers.</summary>
    void GiveReason(Character fighter)
    {
        // The shield is for the fighter itself.
        var victim = Wanted == Dialog.Act.BUFF ? fighter : null;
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
            if (striker.HP > 0 && !striker.IsHasBuff(Buff.BuffType.Disarm) && !striker.IsHasBuff(Buff.BuffType.Blinded) && striker.skillList.Find(IsPlain) is { } blow
                && Aim.Of(striker, blow).Singles is { Count: > 0 } reached && (victim ?? reached.MaxBy(static one => one.HP)!) is var target
                && reached.Contains(target) && blow.skillProcess.Foresee(striker, target).High < target.HP) return new(striker, blow, target);
        return null;
    }

    void Dare(string words)
    {
        if (World.Bodies.FirstOrDefault(body => !World.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false } && body.Slot == 0) is not { } partner) return;
        ((IFighterLook)partner).Speak(words);
        partner.Threaten();
    }

    /// <summary>An opponent's gust makes the player's fighters change places, so that neither can attack.</summary>
    void Shove()
    {
        (_pause, _isOpen, IsPreparing) = (Gust + Stumble, false, true);
        Panel.ClosePanelSkillAttack();
        Dare("Now get back to your places!");
        var front = World.Find(_battle.player1.fighterList[0]);
        if (World.Bodies.FirstOrDefault(body => !World.IsOwn(body.Fighter) && body.Slot == 0) is { } partner && front is not null)
        {
            World.After(Gust - FighterBody.SparTime, partner.Spar);
            World.ThrowLight(partner, front, Gust);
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

    /// <summary>Prepares the next turns so that they show the effect of what the player has done.</summary>
    void ShowUse(Choice choice)
    {
        var fighter = _battle.GetCharacterByID(choice.Fighter)!;
        switch (Wanted)
        {
            case Dialog.Act.BUFF:
                _helped = choice.Targets.Count > 0 ? _battle.GetCharacterByID(choice.Targets[0]) : null;
                break;
            case Dialog.Act.ULTIMATE:
                (_follower, _isPromised) = (FindMate(fighter), true);
                if (fighter.ultimateSkill!.Lists(Buff.BuffType.Disarm)) _failing = _threat?.Striker ?? _battle.player2.fighterList.Find(static enemy => enemy.HP > 0);
                foreach (var enemy in _battle.player2.fighterList) World.Find(enemy)?.PrepareToStrikeInVain();
                CelebrateUltimate(fighter);
                break;
            case Dialog.Act.COMBINATION:
                (_pause, _hasCombined) = (World.UntilLastBlow + Triumph, true);
                World.After(World.UntilLastBlow + .5f, () => Panel.News.Announce("MARKED, SO YOU ALL STRUCK!", Triumph - .6f));
                break;
            case Dialog.Act.MOVE:
                _isPromised = true;
                fighter.Look.Speak("We can reach them from here!");
                break;
        }
        Wanted = Dialog.Act.NONE;
        Panel.Skills.Wanted = "";
    }

    /// <summary>The first ultimate takes no HP, so everybody has to see and hear what it does take.</summary>
    void CelebrateUltimate(Character fighter)
    {
        var landing = World.UntilLastBlow;
        _pause = Math.Max(_pause, landing + Feast);
        Applause.For(World, jumps: 3);
        if (fighter.ultimateSkill!.Lists(Buff.BuffType.Disarm)) World.After(landing + FeastStart, () => Panel.News.Announce("ALL THEIR WEAPONS ARE GONE!", Feast - FeastStart, Palette.Gold));
    }

    /// <summary>The player has picked the card that the words ask for, and chooses a target now.</summary>
    public bool HasPicked => _isOpen && Wanted is not (Dialog.Act.NONE or Dialog.Act.MOVE) && Panel.Skills.HasPicked && Panel.Chosen == FindWanted(_asked!);

    /// <summary>Leaves the rest of the turn to the player, once he has picked the attack that the words ask for. Space picks it, too.</summary>
    public bool EndsGuiding()
    {
        if (!_isOpen || Wanted != Dialog.Act.ATTACK || !Panel.Skills.IsGuided || !Panel.IsUsed(PartOf(Wanted))) return false;
        Panel.Skills.IsGuided = false;
        return true;
    }

    /// <summary>What the player shall do, and why. Empty where the panel says it best.</summary>
    public string SayWhatToDo() => Wanted switch
    {
        Dialog.Act.NONE => Panel.Skills.IsAwaited ? "" : WhomToStrike,
        Dialog.Act.MOVE when !Panel.Skills.HasToChoose => FindMate(_asked!) is { } mate ? $"Now click {World.NameOf(mate)}." : "",
        // The small squares below the attack are easily missed.
        Dialog.Act.MOVE => _asked!.skillList.Find(IsPlain) is { } attack && !attack.IsPositionCanUseSkill(_asked.positionInTeam)
            ? $"Pushed off yellow: {attack.name.TrimEnd('!')} is dark. {Panel.Skills.Advised}" : "",
        _ when Panel.Skills.HasToChoose && FindWanted(_asked!) is { } card => $"Click \"{card.name.TrimEnd('!')}\"{SayWhatFor()}.",
        // The player can pick another card.
        Dialog.Act.ATTACK or Dialog.Act.DEBUFF when Panel.Chosen is { useOnSide: SkillCore.SideName.Ally or SkillCore.SideName.AllyNotSelf } => "Now click a team-mate.",
        Dialog.Act.ATTACK => _part == "to" ? "Now click an opponent on pink." : "Now click an opponent.",
        Dialog.Act.ULTIMATE => "It costs all the spirit. Now click an opponent.",
        Dialog.Act.DEBUFF => "Now click an opponent.",
        _ => "",
    };

    /// <summary>Why the player should use the card that the words ask for.</summary>
    string SayWhatFor() => Wanted switch
    {
        Dialog.Act.ATTACK when _part is "from" or "to" => $": {World.NameOf(_asked!)} stands on yellow",
        Dialog.Act.ATTACK => ", an orange skill",
        Dialog.Act.BUFF => ": it softens the next blow",
        Dialog.Act.DEBUFF => ": it makes the next blow miss",
        Dialog.Act.ULTIMATE => ": it stops both opponents",
        _ => FindMarked(FindMate(_asked!)!) is { } marked ? $": {World.NameOf(marked)} is marked" : ": you all strike at once",
    };

    // The parts of the screen

    /// <summary>Shows the part of the screen that the words are about.</summary>
    public void PointAt(string part, float seconds)
    {
        _lit = part;
        Panel.Skills.TellsPlaces = part is "from" or "to";
        _lens.Update(part, _asked ?? _battle.player1.fighterList[0], seconds);
    }

    /// <summary>Null also when the player has pressed the button that the page asks for: the targets have marks of their own.</summary>
    public Rectangle? Find(string part) => BarLens.Shows(part) ? _lens.Find(part)
        : Wanted == Dialog.Act.NONE || part is "from" or "to" or "spirit" ? Panel.Find(part)
        : Panel.Skills.HasToChoose ? Panel.Find(PartOf(Wanted)) : null;

    /// <summary>Lights the places on the floor where the attack works "from", and later also those that it goes "to".</summary>
    void LightPlaces()
    {
        if (_lit is not ("from" or "to") || !_isOpen || _asked!.skillList.Find(IsPlain) is not { } skill) return;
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
