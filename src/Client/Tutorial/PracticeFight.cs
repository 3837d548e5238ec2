using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// The practice battle of the tutorial: the player's two fighters against the other members of the team. It has the usual controls, but nobody is beaten for good.
/// The real battle waits in the meantime.
/// </summary>
public sealed partial class PracticeFight : IBattleView, IDisposable
{
    /// <summary>More seconds than a battle takes until its first turn.</summary>
    const float LongestWait = 60;

    /// <summary>How far the practice has come.</summary>
    enum Phase
    {
        /// <summary>The curtain opens on an attack that the player doesn't choose.</summary>
        Opening,

        /// <summary>Whoever has struck greets the player.</summary>
        Meeting,
        Lesson,

        /// <summary>Everything has been explained, so the last round begins with the player's next turn. Until then, whoever falls gets up for it.</summary>
        Explained,
        LastRound,

        /// <summary>All bow to each other.</summary>
        Parting,
        Parted,

        /// <summary>The opponents make room for the real battle.</summary>
        Leaving,
        Left,
    }

    /// <summary>Seconds until the first attack, so that the curtain has opened when it hits, and how long opponents prepare theirs.</summary>
    const float OpeningTime = .5f, Thinks = .55f;

    /// <summary>From that hit until the attacker greets the player, and until the first turn of the player, in seconds. And from the player's first hit until somebody else acts.</summary>
    const float Greeting = .3f, MeetingTime = 1.3f, ThanksTime = 1.8f;

    /// <summary>How long everybody cheers at the end of the practice before somebody speaks, and how long the opponents take to leave the field.</summary>
    const float PartingTime = 3, LeavingTime = .5f;

    /// <summary>From the end of the practice until both teams bow to each other, and how long its result is announced.</summary>
    const float Bows = 1.8f, ResultTime = 2.4f;

    /// <summary>A key pressed this shortly after a turn has begun was meant for the text before, in seconds.</summary>
    const float KeyPause = .15f;

    /// <summary>An opponent helps somebody instead of attacking who has a smaller share of its HP than this.</summary>
    const float Safe = .4f;

    /// <summary>How long that help takes, also for one of the player's fighters, and when it arrives, in seconds.</summary>
    const float HelpTime = 1.6f, TimeOut = 2.4f, HelpArrives = .6f;

    /// <summary>How long a disarmed opponent tries to strike, and how long it waits before that while there are words above it.</summary>
    const float VainTime = 2.2f, WordsTime = 1;

    /// <summary>How long a beaten opponent lies on the floor.</summary>
    const float Lying = 1.5f;

    /// <summary>Whoever lies on the floor is counted like a boxer, and gets up in time.</summary>
    static readonly string[] Counts = ["ONE!", "TWO!", "BACK UP!"];

    /// <summary>What beaten opponents say as they get up, one after the other.</summary>
    static readonly string[] Praises = ["Your point! Next round!", "Ouch, my head! Next round!", "You're too good for us, coach!"];

    /// <summary>How long a new point is shown.</summary>
    const float PointTime = 1.2f;

    readonly PlayCore _battle;
    readonly BarLens _lens;
    /// <summary>Lies on the floor and is about to get up with a new body.</summary>
    FighterBody? _fallen;
    /// <summary>The ID of the player's fighter that stands in front at first.</summary>
    readonly string _first;
    Character? _asked;
    /// <summary>Has the next turn, whoever else is waiting: after the ultimate, with a free hit.</summary>
    Character? _follower;

    /// <summary>Acts before that: an opponent whom the ultimate has disarmed.</summary>
    Character? _failing;

    /// <summary>The opponent whom the player has struck last.</summary>
    Character? _struck;

    /// <summary>The ID of whoever has threatened last.</summary>
    string _lastThreat = "";

    /// <summary>The blow that the player can prevent.</summary>
    Danger? _threat;

    Phase _phase;

    /// <summary>Seconds until the next phase, in those that end by themselves.</summary>
    float _untilNext = OpeningTime;
    float _untilKeys, _pause;

    /// <summary>A bout of sparring is counted in knock-outs: those by the player's team, and those by the opponents.</summary>
    (int Own, int Others) _points;
    bool _isUnseen = true, _isBetween, _isOpen, _isLet, _hasStruck, _hasOffered, _hasAsked, _hasCombined;

    /// <param name="scene">The real battle on the screen.</param>
    /// <param name="effects">As there.</param>
    /// <param name="setup">The same as there, with copies of all fighters, and with the opponents of the practice.</param>
    public PracticeFight(PlayScene scene, EffectSheets effects, BattleSetup setup)
    {
        var world = scene.World;
        World = new(world.Game, effects) { HidesLastStand = true, IsSteady = true, Cast = new(setup.Stage!, 1), Camera = world.Camera, Surroundings = world.Surroundings, Onlookers = new(world.Game, [], world.Cast.Place.Light) { Door = world.Onlookers?.Door } };
        _lens = new(World);
        Panel = new(world.Game, World, scene) { HasAuto = false, Occasion = "Most K.O.s win", Skills = { IsHidden = IsHidden }, Targets = { IsUntold = IsUntold, IsLenient = true } };
        // Here the ultimate can be used at level 1.
        _battle = new(setup with { View = this, Sound = new BattleSound(world.Game.Sound), Settings = new() { SKILL4_UNLOCK_LEVEL = 1, ULTIMATE_SKILL_UNLOCK_LEVEL = 1 } });
        _battle.player2.SetAutoBattle(false);
        _first = _battle.player1.fighterList[0].ID;
        // Skips the time until the first turn.
        for (var time = 0f; time < LongestWait && _asked is null; time += PlayCore.StepTime) _battle.Advance(PlayCore.StepTime);
        _isUnseen = false;
        Tire(_battle.player2.fighterList[^1]);
        Panel.Begin(_battle);
        Panel.Skills.IsAtRest = true;
        Panel.Headline.Text = "Sparring";
        Panel.ShowOrder(_battle.fighterAttackQueueList);
        World.Turn = World.Next = _asked;
    }

    public BattleWorld World { get; }

    /// <summary>The skill panel and everything else that is shown over the field.</summary>
    public UIPlayCore Panel { get; }

    /// <summary>All fighters in the order of their turns.</summary>
    public IReadOnlyList<Character> Order => _battle.fighterAttackQueueList;

    /// <summary>The player has chosen an action.</summary>
    public event Action? Acted;

    /// <summary>The player's next turn has to wait.</summary>
    public bool IsCelebrating { get; set; }

    /// <summary>Somebody beside the fight has the word, so the fighters themselves don't chat.</summary>
    public bool IsCommented { private get; set; }

    /// <summary>There is something to read between two turns: whoever is next only acts after <see cref="LetNext"/>.</summary>
    public bool IsInterrupted { private get; set; }

    /// <summary>Somebody could act, but the player reads.</summary>
    public bool IsWaiting => IsInterrupted && !_isLet && CanGoOn;

    /// <summary>The curtain hasn't opened yet.</summary>
    public bool IsOpening => _phase == Phase.Opening;

    /// <summary>Before the player's turn, somebody does what its words are about. That is seen first, and read about afterwards.</summary>
    public bool IsPreparing { get; private set; }

    /// <summary>The player has had a turn.</summary>
    public bool HasActed => _turns > 0;

    /// <summary>The practice has ended. There is nothing left to do but to read.</summary>
    public bool HasParted => _phase >= Phase.Parted;

    /// <summary>The opponents have left the field, too.</summary>
    public bool IsOver => _phase == Phase.Left;

    /// <summary>The player has time for words.</summary>
    public bool IsCalm => Panel.IsOpen || _phase == Phase.Parted || IsWaiting;

    /// <summary>Everything has been seen, and it is somebody's turn.</summary>
    bool CanGoOn => _asked is not null && !_isOpen && _pause <= 0 && _phase < Phase.Parting;

    public void Advance(float seconds, float time)
    {
        _battle.Advance(_isBetween && World.HasShownAll ? time * Pace.BetweenTurns : time);
        // A full spirit neither burns out nor changes any blow, because the tutorial only explains later how to use it.
        foreach (var own in _battle.player1.fighterList) own.RemovePassiveBuff(PassiveBuff.PassiveBuffType.Rage);
        World.Between = _battle.Between;
        World.Update(seconds, time);
        if (_phase is Phase.Meeting or Phase.Parting or Phase.Leaving && (_untilNext -= time) <= 0) _phase++;
        _pause -= time;
        if (HasNoMoreTurns)
        {
            if (_phase == Phase.LastRound && _pause <= 0 && !World.HasSpeech) Part();
            return;
        }
        if (_asked is not { } fighter || !CanGoOn || IsWaiting) return;
        _isLet = false;
        if (_phase == Phase.Opening)
        {
            // The player sees an attack as soon as the scene opens.
            if ((_untilNext -= time) > 0) return;
            (_phase, _untilNext) = (Phase.Meeting, MeetingTime);
            Strike(fighter);
        }
        else if (_phase == Phase.Meeting) return;
        else if (!World.IsOwn(fighter)) Strike(fighter);
        else if (!IsCelebrating) Begin(fighter);
    }

    /// <summary>The player has read something, and an opponent may act.</summary>
    public void LetNext() => _isLet = _asked is not null && !World.IsOwn(_asked);

    /// <summary>Mouse, keys and the panel.</summary>
    public void Update(float seconds, float time)
    {
        Panel.Update(seconds, time);
        if ((_untilKeys -= seconds) <= 0) Panel.Listen(seconds);
    }

    public void Draw(SpriteBatch sprites)
    {
        World.Draw();
        World.DrawSigns(Panel.ShowsBars);
        Panel.DrawMarks(sprites);
        LightPlaces();
        if (_phase > Phase.Meeting) return;
        foreach (var body in World.Bodies)
            if (World.IsOwn(body.Fighter)) World.Rings.Add((body, Palette.Gold, 1.15f));
    }

    /// <summary>Ends the practice. The player's fighters get the places, HP and spirit that they have in the real battle.</summary>
    void Part()
    {
        (_phase, _untilNext) = (Phase.Parting, PartingTime);
        _isOpen = false;
        Panel.ClosePanelSkillAttack();
        World.Next = World.Turn = null;
        TakePlaces();
        foreach (var fighter in _battle.player1.fighterList)
        {
            fighter.SP = fighter.characterData.SP;
            PatchUp(fighter, _battle.player2.fighterList[^1]);
        }
        foreach (var partner in _battle.player2.fighterList) PatchUp(partner, _battle.player1.fighterList[0]);
        Panel.News.Announce($"{_points.Own} : {_points.Others}  {(_points.Own > _points.Others ? "YOU WIN!" : "WELL FOUGHT!")}", ResultTime, Palette.Gold);
        World.Game.Sound.PlaySFX("GAME_FIGHT");
        World.Game.Sound.PlaySFX("GAME_CHEER");
        World.Ring();
        foreach (var body in World.Bodies)
        {
            World.After(HelpArrives + .15f * body.Slot, body.Rejoice);
            if (World.IsOwn(body.Fighter)) World.After(HelpArrives, () => World.Particles.Throw("spell", body.Head, 1.6f));
        }
        World.After(Bows, () => _battle.player2.fighterList[0].Look.Speak("You've got this, coach!"));
        World.After(HelpArrives, () =>
        {
            foreach (var body in World.Bodies) body.GetUp();
        });
        World.After(Bows, () =>
        {
            foreach (var body in World.Bodies) body.Bow();
        });
        World.After(Bows + FighterBody.BowTime, MeetFists);
    }

    /// <summary>The fists of the two in front meet: it was a good fight.</summary>
    void MeetFists()
    {
        if (World.Find(_battle.player1.fighterList[0]) is not { } own || World.Find(_battle.player2.fighterList[0]) is not { } other) return;
        own.Greet();
        other.Greet();
        World.After(FighterBody.SparTime, () =>
        {
            World.Particles.Throw("spell", (own.Hands + other.Hands) / 2, 1.4f);
            World.Game.Sound.PlaySFX("GAME_GUARD");
        });
    }

    /// <summary>The opponents make room for the real battle.</summary>
    public void Leave()
    {
        if (_phase != Phase.Parted) return;
        (_phase, _untilNext) = (Phase.Leaving, LeavingTime);
        foreach (var partner in _battle.player2.fighterList) World.Find(partner)?.StepBack(Onlookers.Wall);
    }

    // What the fighters do

    /// <summary>Begins the player's turn, or lets the team do first what it needs.</summary>
    void Begin(Character fighter)
    {
        if (!Help(fighter) && !Assist(fighter))
        {
            Open(fighter);
            return;
        }
        IsPreparing = true;
        if (!_isOpen) return;
        // The panel opens again after that.
        _isOpen = false;
        Panel.ClosePanelSkillAttack();
    }

    /// <summary>Lets the player choose an action.</summary>
    void Open(Character fighter)
    {
        if (!_isOpen) _untilKeys = KeyPause;
        (_isOpen, IsPreparing) = (true, false);
        // The first attack is always critical, and so are those after the ultimate and the change of places.
        fighter.criRate = !_hasStruck || _isPromised ? 100 : 0;
        World.EndPlan();
        World.EndWords();
        if (_isPromised && Wanted == Dialog.Act.NONE && WhomToStrike.Length == 0) WhomToStrike = fighter == _follower ? "A free hit: pick anybody!" : "Strike from your new place!";
        _follower = null;
        // Pages that ask for something else leave no choice, unless it answers a blow.
        if (AsksForAnswer) GiveReason(fighter);
        else if (Wanted != Dialog.Act.NONE || Panel.Skills.IsGuided) Panel.Foretold = null;
        else if (_phase >= Phase.Explained) Challenge(fighter);
        else OfferChoice(fighter);
        Panel.OpenPanelSkillAttack(_battle.player1, fighter);
        if (Wanted != Dialog.Act.NONE) Panel.Skills.Beat(PartOf(Wanted));
    }

    /// <summary>Lets an opponent draw back for a blow that comes next, unless the player does something about it.</summary>
    void Announce(Danger threat)
    {
        var order = _battle.fighterAttackQueueList;
        order.Remove(threat.Striker);
        order.Insert(Math.Min(1, order.Count), threat.Striker);
        Panel.ShowOrder(order);
        Panel.Foretold = _threat = threat;
        _lastThreat = threat.Striker.ID;
    }

    /// <summary>This opponent has fought for long before it is seen: any hit is enough.</summary>
    void Tire(Character partner)
    {
        partner.HP = Math.Min(partner.HP, SureDamage(partner));
        partner.Look.Refresh();
    }

    /// <summary>What any plain hit of the player's team takes from this opponent.</summary>
    int SureDamage(Character partner) => _battle.player1.fighterList.Min(fighter => fighter.skillList.Find(IsPlain)?.skillProcess.Foresee(fighter, partner).Low ?? partner.HP);

    static bool IsPlain(SkillCore.Skill skill) => skill is { skillAttackType: SkillCore.SkillAttackType.Attack, IsFree: true };

    /// <summary>A plain attack that the player doesn't choose: those of the opponents, and the very first one.</summary>
    void Strike(Character fighter)
    {
        var isPlanned = _threat?.Striker == fighter;
        var skill = isPlanned ? _threat!.Blow : fighter.skillList.Find(IsPlain);
        if (skill is not null && fighter.IsHasBuff(Buff.BuffType.Disarm))
        {
            StrikeInVain(fighter);
            return;
        }
        if (skill is null || Aim.Of(fighter, skill).Singles is not [var target, ..] targets)
        {
            fighter.Look.Speak("I can't reach you!");
            if (isPlanned) TellAnswer("OUT OF REACH: NO BLOW AT ALL!");
            (_isBetween, _threat) = (true, null);
            _battle.Choose(Choice.Pass(fighter, byScript: true));
            return;
        }
        _asked = null;
        if (!isPlanned && !World.IsOwn(fighter) && FindPatient(fighter) is { } patient)
        {
            HealInstead(fighter, patient);
            return;
        }
        // Attacks the fighter that has just got a shield, to show its effect.
        if (_helped is not null && targets.Contains(_helped)) target = _helped;
        else if (_threat is var (striker, _, victim) && striker == fighter && targets.Contains(victim)) target = victim;
        (_helped, _threat) = (null, null);
        if (World.Find(fighter) is { } body) World.Plan(body, skill, World.Bodies.Where(other => other.Fighter == target));
        World.After(World.IsOwn(fighter) ? 0 : Thinks, () =>
        {
            var (guard, kept) = (target.IsHasBuff(Buff.BuffType.Guarded) ? FindMate(target) : null, target.Defences);
            _battle.Choose(Choice.Use(fighter, skill, [target], byScript: true));
            if (isPlanned) TellAnswer(target, guard, kept);
            // After the very first blow, the player beats whoever he likes.
            if (World.IsOwn(fighter)) Tire(target);
        });
    }

    /// <summary>An opponent uses its turn to help somebody.</summary>
    void HealInstead(Character helper, Character patient)
    {
        var isOwn = World.IsOwn(patient);
        // An opponent who heals the player's team has to be understood.
        if (isOwn) Panel.News.Announce($"TIME OUT! {World.NameOf(helper).ToUpperInvariant()} HEALS {World.NameOf(patient).ToUpperInvariant()}", TimeOut, Palette.Green);
        // What the player has achieved isn't undone.
        PatchUp(patient, helper, isOwn ? null : patient.maxHP / 2);
        World.After(isOwn ? TimeOut : HelpTime, () => _battle.Choose(Choice.Pass(helper, byScript: true)));
    }

    /// <summary>A disarmed opponent tries all the same, seen from near, so that everybody knows what that was good for.</summary>
    void StrikeInVain(Character fighter)
    {
        (_asked, _failing, _threat) = (null, null, null);
        var body = World.Find(fighter);
        // What has just happened to it is read first.
        var start = body is { HasWords: true } ? WordsTime : 0;
        World.After(start, () =>
        {
            if (body is null) return;
            World.Savour(body, VainTime);
            body.StrikeInVain();
        });
        World.After(start + FighterBody.SparTime, () => Panel.News.Praise("DISARMED: NO BLOW AT ALL!"));
        World.After(start + VainTime, () =>
        {
            World.Rest();
            _battle.Choose(Choice.Pass(fighter, byScript: true));
        });
    }

    /// <summary>
    /// Who needs help most. Nobody gets any while the effect of a skill is to be seen: a blow that misses or meets a shield shows what the player has done it for.
    /// The other opponent gets none before the player has had the chance to beat it, nor right after the player has struck it.
    /// </summary>
    Character? FindPatient(Character helper)
    {
        if (_threat is not null || helper.IsHasBuff(Buff.BuffType.Blinded)) return null;
        // In the last round, one hit is enough for whoever takes aim.
        var canHelpPartner = _hasOffered && _helped is null && !_told.Contains(Dialog.Act.MOVE);
        return _battle.player1.fighterList.Where(one => !CanWithstand(helper, one)).Concat(canHelpPartner ? _battle.player2.fighterList.Where(one => one != helper && one.ID != _struck?.ID) : [])
            .Where(static one => one.HP < one.maxHP * Safe).MinBy(static one => one.HP / (float)one.maxHP);
    }

    /// <summary>The fighter has a shield, and HP for one more blow.</summary>
    static bool CanWithstand(Character striker, Character fighter) =>
        fighter.IsHasBuff(Buff.BuffType.Shield) && striker.skillList.Find(IsPlain)?.skillProcess.Foresee(striker, fighter).High < fighter.HP;

    /// <summary>When the player reads on, a fighter who has announced a blow asks once for a target, because the blow is the player's.</summary>
    public void AskForTarget()
    {
        if (!_isOpen || _hasAsked || !_isPromised || Wanted != Dialog.Act.NONE) return;
        _hasAsked = true;
        _asked!.Look.Speak("Who should I hit, coach?");
        Panel.Skills.Beat("attack");
    }

    /// <summary>Somebody heals a fighter, and everybody sees who and how much.</summary>
    /// <param name="health">The HP that it has afterwards, or all of them.</param>
    void PatchUp(Character fighter, Character helper, int? health = null)
    {
        if (fighter.HP < fighter.maxHP && World.Find(helper) is { } from && World.Find(fighter) is { } to)
        {
            to.Helper = from;
            World.ThrowLight(from, to, HelpArrives);
        }
        World.After(HelpArrives, () =>
        {
            var after = health ?? fighter.maxHP;
            fighter.Look.ShowHeal(after - fighter.HP);
            fighter.HP = after;
            fighter.Look.Refresh();
        });
    }

    // What the battle tells

    void IBattleView.Step(float seconds)
    {
        if (!_isUnseen) World.Step(seconds);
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
        return body;
    }

    void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order)
    {
        LetShow(Coming);
        foreach (var next in new[] { _follower, _failing }.OfType<Character>())
        {
            _battle.fighterAttackQueueList.Remove(next);
            _battle.fighterAttackQueueList.Insert(0, next);
        }
        if (_isUnseen) return;
        World.EndPlan();
        Panel.ShowOrder(order);
        World.Next = order.Count > 0 ? order[0] : null;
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
        // The rules only let those fall who are in LAST STAND.
        foreach (var beaten in _battle.player2.fighterList.Concat(_battle.player1.fighterList))
            if (!beaten.hasLastStand) beaten.lastStand = beaten.HP < 1;
        if (choice.ByScript || _battle.GetCharacterByID(choice.Fighter) is not { } actor) return;
        _turns++;
        (_hasCombined, Panel.Marked) = (false, null);
        // Whoever has been helped up since then is somebody else.
        _isPrevented = _threat is var (striker, _, _) && striker.HP < 1 && _battle.GetCharacterByID(striker.ID) == striker;
        if (_isPrevented) _threat = null;
        var isAnswered = _isPrevented || Answers(choice);
        // Nobody has to be told to hit first who has found another answer.
        if (isAnswered && !_isPrevented) Panel.Foretold = null;
        (_isPromised, _hasAsked) = (false, false);
        // The last round has its own words for that.
        if (!(IsLastRound && _isPrevented)) Panel.Judge(actor, choice);
        Panel.Foretold = null;
        _struck = choice.Targets.Select(_battle.GetCharacterByID).FirstOrDefault(one => one is not null && !World.IsOwn(one)) ?? _struck;
        JudgeAim(choice);
        if (!_hasStruck && World.Star is not null)
        {
            _hasStruck = true;
            Applause.For(World);
            Thank(World.Star.Fighter);
        }
        HasUsedUltimate |= actor.ultimateSkill?.ID == choice.Skill;
        // An idea of the player's own against the coming blow is as good as the one that the words ask for.
        if (AsksForAnswer && isAnswered && !IsWanted(choice)) Forgo();
        if (Wanted != Dialog.Act.NONE && !IsWanted(choice)) (_goesOwnWay, _isHelped) = (true, false);
        else if (Wanted != Dialog.Act.NONE) ShowUse(choice);
        Acted?.Invoke();
    }

    void IBattleView.ActionStarted(Character fighter, ActionShow show)
    {
        if (World.Find(fighter) is not { } body) return;
        (World.Next, World.Following) = (null, _battle.fighterAttackQueueList.Skip(1).FirstOrDefault(static other => other.IsStanding));
        World.Focus(body, show);
        Panel.ShowAction(fighter, show);
        if (_phase == Phase.Meeting) Greet(fighter);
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
        if (!IsCommented) fighter.Look.Speak(words);
    }

    void IBattleView.ActionEnded(Character fighter)
    {
        World.Rest();
        Panel.EndAction();
    }

    /// <summary>A knock-out is a point. Beaten fighters lie there for a moment, until somebody helps them up for the next round. Whoever falls by the team combination rests until the last one, and whoever falls in that lies there until it is over.</summary>
    void IBattleView.FighterLeft(Character fighter)
    {
        Count(fighter);
        if (_hasCombined && _battle.player2.fighterList.Exists(static one => one.HP > 0))
        {
            _resting = fighter;
            // One of them takes aim in the last round.
            foreach (var body in World.Bodies)
                if (!World.IsOwn(body.Fighter)) body.PrepareToLift();
            return;
        }
        _fallen = World.Find(fighter);
        var again = _battle.AddFighter(fighter.player, fighter.positionInTeam, fighter.characterData, revived: true);
        _fallen = null;
        // Fresh enough for more than one blow.
        var health = again.maxHP * 3 / 4;
        again.HP = IsLastRound ? 1 : 0;
        again.Look.Refresh();
        if (IsLastRound) return;
        _pause = Math.Max(_pause, Lying + HelpArrives);
        var isFirst = _points.Own + _points.Others == 1;
        for (var count = 0; count < Counts.Length; count++)
        {
            var word = Counts[count];
            World.After(Lying * (count + 1) / Counts.Length, () => World.Find(again)?.Tell(word));
        }
        World.After(Lying, () =>
        {
            if (isFirst) Panel.News.Praise("SPARRING: WHOEVER FALLS GETS UP AGAIN");
            PatchUp(again, _battle.player2.fighterList.Find(static one => one.HP > 0) ?? _battle.player1.fighterList[0], health);
            Chat(again, Praises[Math.Clamp(_points.Own - 1, 0, Praises.Length - 1)]);
        });
    }

    /// <summary>Gives the other side a point, and announces it or what else the knock-out was good for.</summary>
    void Count(Character fallen)
    {
        if (World.IsOwn(fallen)) _points.Others++;
        else _points.Own++;
        var score = $"{_points.Own} : {_points.Others}";
        Panel.Occasion = $"K.O.s {score}";
        // A prevented blow is praised, and the score can always be seen.
        if (!_isPrevented) Panel.News.Announce($"POINT! {score}", PointTime);
        else if (IsLastRound) TellAnswer("KNOCKED OUT FIRST: NO BLOW AT ALL!");
        if (IsLastRound && World.IsOwn(fallen) && _battle.GetCharacterByID(_lastThreat) is { } striker) TellLoss(fallen, striker);
    }

    public void Dispose() => World.Dispose();
}
