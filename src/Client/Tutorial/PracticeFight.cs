using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// A second battle of the same fighters, in which they show what they are told to. Nobody misses, no skill costs anything, and whoever is knocked out is replaced.
/// It is seen in place of the real one, which waits untouched for its first choice.
/// </summary>
public sealed class PracticeFight : IBattleView, IDisposable
{
    /// <summary>Seconds in which everybody's turn comes, and then some.</summary>
    const float LongestWait = 60;

    /// <summary>How long a healing is seen before the next blow.</summary>
    const float HealTime = .8f;

    /// <summary>Per cent of spirit in a point, from one point that is earned while spirit is explained to the next, and from one that is spent to the next.</summary>
    const int Point = 20;
    const float EarnPause = .55f, SpendPause = .13f;

    /// <summary>So much is earned before the first strong skill: what it leaves is full again when the ultimate is explained.</summary>
    const int Earned = 4 * Point;

    /// <summary>Whoever has less than this part of his HP could fall by the next blow.</summary>
    const float Safe = .25f;

    /// <summary>How much faster a whole ultimate goes, one of several deeds that belong together, and whatever follows a blow that has been seen.</summary>
    const float GreatPace = 1.8f, ChainPace = 2.1f, AfterPace = 2.8f;

    /// <summary>From one blow into the air to the next.</summary>
    const float FeintPause = 1.6f;

    /// <summary>How much larger bars are while they are explained, and how fast they grow.</summary>
    const float Near = 1.9f, NearSpeed = 8;

    /// <summary>How long somebody draws back for a blow that he can't strike, and how long a light flies that weakens somebody.</summary>
    const float TryTime = .5f, WeakenTime = .3f;

    /// <summary>No luck is needed to hit with so much accuracy.</summary>
    const int Sure = 200;

    /// <summary>How long it is called out that something is taken back, and a blow of the player's is enjoyed after it has landed.</summary>
    const float CallTime = 1.2f, Delight = .8f;

    /// <summary>How much more an enemy takes than in earnest.</summary>
    const int Padding = 4;

    /// <summary>As the skill panel marks it.</summary>
    static readonly Color Landing = new(252, 86, 252);

    readonly BattleWorld _real;
    readonly UIPlayCore _panel;
    readonly PlayCore _battle;
    readonly IReadOnlyList<StageMonster> _enemies;
    readonly Queue<Deed> _acts = [];
    Character? _asked, _victim;
    Dialog? _coming;
    FighterBody? _fallen;
    Action? _next;
    float _pause, _unhurried, _untilSeen, _untilFeint = FeintPause, _lens = 1;
    int _feints;
    string _lit = "";
    bool _isUnseen, _isStriking, _hasStarted, _isGreat, _isSpending, _hasBeenCritical;

    /// <param name="real">The picture of the real battle. Both have one camera and one place.</param>
    /// <param name="panel">Names what is done.</param>
    /// <param name="effects">As in the real battle.</param>
    /// <param name="setup">The same as there, with copies of everything that changes.</param>
    public PracticeFight(BattleWorld real, UIPlayCore panel, EffectSheets effects, BattleSetup setup)
    {
        (_real, _panel, _enemies) = (real, panel, setup.Stage!.eventBlockList[0].enemyList);
        World = new(real.Game, effects) { Cast = new(setup.Stage, 1), Camera = real.Camera, Surroundings = real.Surroundings, Onlookers = real.Onlookers };
        _battle = new(setup with { View = this, Sound = new BattleSound(real.Game.Sound) });
        _battle.player2.SetAutoBattle(false);
        PassOver(() => _asked is not null);
        // The camera stands as it will when that one is about to act.
        World.Turn = First = _asked!;
        foreach (var enemy in _battle.player2.fighterList) Pad(enemy);
    }

    public BattleWorld World { get; }

    /// <summary>What a skill brings is kept, as its number says. Before that is explained everybody has little, so that there is room for it.</summary>
    public bool SavesSpirit { get; set; }

    /// <summary>Something that has been asked for is yet to be seen.</summary>
    public bool IsBusy => _acts.Count > 0 || _next is not null || _isStriking;

    /// <summary>Somebody strikes, moves or lies there, and is seen from head to foot.</summary>
    public bool IsStirring
    {
        get
        {
            for (var i = 0; i < World.Bodies.Count; i++)
                if (World.Bodies[i].IsStirring) return true;
            return IsBusy;
        }
    }

    public bool IsAnybodyHurt => World.Bodies.Any(static body => body.Fighter.HP < body.Fighter.maxHP);

    /// <summary>Who has the first turn, in the real battle too.</summary>
    public Character First { get; }

    /// <summary>Where the bars of the first fighter are, or one of them. They are seen larger while they are explained.</summary>
    public Rectangle? FindBars(string part)
    {
        if (World.Find(First) is not { } body) return null;
        var (all, one) = (body.BarPlace, part switch { "health" => body.HealthPlace, "fighting spirit" => body.SpiritPlace, _ => body.BarsPlace });
        return new(all.Center.X + (int)((one.Left - all.Center.X) * _lens), all.Top + (int)((one.Top - all.Top) * _lens), (int)(one.Width * _lens), (int)(one.Height * _lens));
    }

    /// <summary>A blow takes the time that it takes. Nobody waits long for the words after it.</summary>
    public float Pace => _unhurried > 0 ? 1 : !IsBusy ? AfterPace : SavesSpirit && _acts.Count > 0 ? ChainPace : _isGreat && _pause <= 0 ? GreatPace : 1;

    /// <summary>A blow has just landed. Nobody is in such a hurry that he shall miss it.</summary>
    public bool HasLanded => _untilSeen > 0 && World.UntilLanding <= 0;

    public static bool IsBar(string part) => part is "bars" or "health" or "fighting spirit";

    /// <summary>Whom the player's next click strikes, on the canvas.</summary>
    public Rectangle? Victim => _victim is not null && !IsBusy ? World.Find(_victim)?.Place : null;

    public IEnumerable<Rectangle> OtherVictims => _battle.player2.fighterList.Where(enemy => enemy != _victim).Select(enemy => World.Find(enemy)!.Place);

    /// <summary>What somebody shall do. Where the player has said so himself, a blow is enjoyed as his own.</summary>
    /// <param name="Skill">That he has chosen, by its name.</param>
    /// <param name="Victim">Whom he has aimed at.</param>
    readonly record struct Deed(Dialog.Actor Actor, Dialog.Act Act, bool IsPlayers, string Skill = "", Character? Victim = null);

    public void Show(Dialog.Actor actor, Dialog.Act act) => _acts.Enqueue(new(actor, act, IsPlayers: false));

    /// <summary>The player lets somebody of his team do what a page asks for.</summary>
    /// <param name="page">Says who and what.</param>
    /// <param name="skill">Which one of that kind.</param>
    public void Obey(Dialog page, SkillCore.Skill? skill) => _acts.Enqueue(new(page.actor, page.act, IsPlayers: true, skill?.name ?? "", _victim));

    /// <summary>Who will act at the player's next click stands in the light, and whoever will be struck by it is marked.</summary>
    public void Await(Dialog? page)
    {
        if (_coming == page) return;
        (_coming, _victim) = (page, null);
        var fighter = page is null || page.actor == Dialog.Actor.ENEMY ? null : Find(page.actor);
        World.Next = fighter;
        if (fighter is not null && (page!.IsStrike || page.act == Dialog.Act.ATTACK) && FindSkill(fighter, page.act) is { } skill) _victim = FindTargets(fighter, skill)[0];
    }

    /// <summary>The player aims with the mouse or the arrows, as in earnest.</summary>
    public void Listen()
    {
        if (Victim is null) return;
        var (input, enemies) = (World.Game.Input, _battle.player2.fighterList);
        var other = input.WasKeyPressed(Keys.Left) || input.WasKeyPressed(Keys.Right) ? enemies[(enemies.IndexOf(_victim!) + 1) % enemies.Count]
            // On his way to a button somebody passes many.
            : !input.HasMoved ? null : _coming!.IsStrike ? World.FighterAt(input.Position, enemies) : enemies.Find(enemy => World.Find(enemy)!.Place.Contains(input.Position));
        if (other is null || other == _victim || !enemies.Contains(other)) return;
        _victim = other;
        World.Game.Sound.PlaySFX("Button_Hover");
    }

    public void Advance(float seconds, float time)
    {
        World.IsAsking = _real.IsAsking;
        _battle.Advance(time);
        World.Between = _battle.Between;
        World.Update(seconds, time);
        // An ultimate is over when the street is back.
        _isStriking &= !_hasStarted || World.UntilLastBlow > 0 || _isGreat && World.Star is not null;
        _pause -= time;
        _unhurried -= time;
        _untilSeen -= time;
        if (_isStriking || _pause > 0 || World.Star is not null) return;
        if (_next is { } next)
        {
            _next = null;
            next();
            return;
        }
        if (_acts.TryDequeue(out var deed)) Begin(Find(deed.Actor), deed);
        else if (!World.HasMuchToSee)
        {
            // After a blow, so that the next one comes with the click.
            Recover();
            if (_lit is "fighting spirit" or "ultimate") EarnSlowly(time);
            else if (!SavesSpirit) Feint(time);
        }
    }

    public void Draw()
    {
        World.Draw();
        World.DrawSigns(_panel.ShowsBars);
    }

    /// <summary>Rings under everybody who stands where a skill can be used "from", and then also where it goes "to". Bars are drawn near.</summary>
    public void Light(string part, float seconds)
    {
        _lens += ((IsBar(part) || _isSpending && !SavesSpirit ? Near : 1) - _lens) * Ease.Share(NearSpeed, seconds);
        World.Lens = _lens > 1.02f && World.Find(First) is { } first ? (first, _lens) : null;
        World.Rings.Clear();
        // Whoever acts it out is seen to stand there and to strike there.
        if (IsBusy) part = _lit;
        _lit = part;
        if (Victim is not null)
        {
            World.Rings.Add((World.Find(World.Next!)!, Palette.Gold, 1.15f));
            // Where the places of a skill are shown, they have rings already.
            if (part != "to")
                foreach (var enemy in _battle.player2.fighterList)
                    World.Rings.Add((World.Find(enemy)!, Palette.Red * (enemy == _victim ? 1 : .55f), enemy == _victim ? 1.15f + .1f * MathF.Sin((float)World.Game.Clock.Now * 7) : .95f));
        }
        if (part is not ("from" or "to") || FindSkill(First, Dialog.Act.ATTACK) is not { } skill) return;
        foreach (var body in World.Bodies)
        {
            var (isOwn, place) = (World.IsOwn(body.Fighter), body.Fighter.positionInTeam);
            if (isOwn && !body.IsActing && skill.IsPositionCanUseSkill(place)) World.Rings.Add((body, Palette.Gold, 1.15f));
            else if (!isOwn && part == "to" && skill.IsSkillTargetable(place) > 0) World.Rings.Add((body, Landing, 1.15f));
        }
    }

    /// <summary>Until their skills are explained they go on by themselves, and only hit the air.</summary>
    void Feint(float time)
    {
        _untilFeint -= time;
        if (_untilFeint > 0) return;
        // The next blow is the player's.
        if (_victim is not null) return;
        _untilFeint = FeintPause;
        var side = _feints % 2 == 0 ? _battle.player1.fighterList : _battle.player2.fighterList;
        side[_feints / 2 % side.Count].Look.SetAnimation(Pose.AtkLight, 0);
        _feints++;
    }

    /// <summary>With every blow a point lights up, until there is enough for what comes.</summary>
    void EarnSlowly(float time)
    {
        _untilFeint -= time;
        if (_untilFeint > 0 || First.SP >= (SavesSpirit ? First.maxSP : Earned)) return;
        _untilFeint = EarnPause;
        First.Look.SetAnimation(Pose.AtkLight, 0);
        First.IncreaseFS(Point);
        Sparkle();
    }

    /// <summary>Points go out one by one before the eyes of whoever shall know what a strong skill takes.</summary>
    /// <returns>How long that is seen.</returns>
    float Spend(Character fighter, int spirit)
    {
        _isSpending = true;
        for (var spent = Point; spent <= spirit; spent += Point)
            World.After(spent / Point * SpendPause, () =>
            {
                fighter.SP = Math.Max(0, fighter.SP - Point);
                Sparkle();
            });
        return (spirit / Point + 1) * SpendPause;
    }

    void Sparkle()
    {
        if (FindBars("fighting spirit") is not { } bar) return;
        World.Particles.Throw("spell", new(bar.X + bar.Width * First.SP / (float)First.maxSP, bar.Center.Y), .6f);
    }

    Character Find(Dialog.Actor actor) => actor switch
    {
        Dialog.Actor.FIRST => First,
        Dialog.Actor.MATE => _battle.player1.fighterList.Find(mate => mate != First) ?? First,
        _ => _battle.player2.fighterList[0],
    };

    void Begin(Character fighter, Deed deed)
    {
        var act = deed.Act;
        _untilFeint = EarnPause;
        _isGreat = act is Dialog.Act.ULTIMATE or Dialog.Act.KNOCK_OUT;
        if (!SavesSpirit) fighter.SP = 0;
        // Nobody waits for turns in which nothing is done.
        PassOver(() => _asked == fighter);
        Recover();
        if (_asked != fighter || FindSkill(fighter, act, deed.Skill) is not { } skill) return;
        // Whoever reads fast has not seen all of it earned.
        if (_isGreat) fighter.SP = act == Dialog.Act.ULTIMATE ? fighter.maxSP : Earned;
        var (spirit, price) = (fighter.SP, act == Dialog.Act.ULTIMATE ? fighter.maxSP : skill.magnitue4);
        if (price > 0) _pause = Math.Max(_pause, Spend(fighter, price));
        if (skill.skillProcess.isTeamCombo) Weaken(deed.Victim ?? FindTargets(fighter, skill)[0]);
        _next = () =>
        {
            // It has only been seen to go. Now the rules take it.
            (fighter.SP, _isSpending) = (spirit, false);
            Use(fighter, skill, deed);
        };
    }

    List<Character> FindTargets(Character fighter, SkillCore.Skill skill)
    {
        var aim = Aim.Of(fighter, skill);
        return aim.Group.Count > 0 ? aim.Group : [aim.Singles.Count > 0 ? aim.Singles[0] : _battle.GetFighterList(_battle.GetEnemySide(fighter.side))[0]];
    }

    void Use(Character fighter, SkillCore.Skill skill, Deed deed)
    {
        var act = deed.Act;
        var isPlayers = deed.IsPlayers && skill.skillAttackType == SkillCore.SkillAttackType.Attack && act != Dialog.Act.ULTIMATE;
        var targets = deed.Victim is { } meant && Aim.Of(fighter, skill).Singles.Contains(meant) ? [meant] : FindTargets(fighter, skill);
        // The player's first blow is a critical one. Beside it all others show what a common one is.
        (skill.accuracy, skill.criticalChance) = (Sure, isPlayers && !_hasBeenCritical ? Sure : 0);
        _hasBeenCritical |= isPlayers;
        if (act == Dialog.Act.KNOCK_OUT) targets[0].HP = 1;
        (_isStriking, _hasStarted, _asked) = (true, false, null);
        if (_battle.Choose(Choice.Use(fighter, skill, targets, byScript: true)).Length > 0) _isStriking = false;
        else BringAll(fighter, skill, targets);
        _untilSeen = World.UntilLastBlow + Delight;
        if (isPlayers)
        {
            _unhurried = World.UntilLanding + Delight;
            Applause.For(World);
        }
        if (act == Dialog.Act.ULTIMATE) _next = () => TryInVain(targets[0]);
    }

    /// <summary>Whoever has been disarmed draws back for a blow, and can't strike. The player's own are glad of it.</summary>
    void TryInVain(Character enemy)
    {
        if (!enemy.IsHasBuff(Buff.BuffType.Disarm) || World.Find(enemy) is not { } body || FindSkill(enemy, Dialog.Act.ATTACK) is not { } skill) return;
        // First it is read what has been done to him.
        _pause = World.UntilHome;
        _unhurried = _pause + TryTime + Delight;
        _next = () =>
        {
            body.WindUp(skill, TryTime);
            _pause = TryTime;
            _next = () =>
            {
                body.EndWindUp(strikes: false);
                body.LoseGrip();
                body.Tell("Can't strike!");
                foreach (var other in World.Bodies)
                    if (World.IsOwn(other.Fighter)) other.Rejoice();
            };
        };
    }

    /// <summary>A team combination needs somebody whom a team-mate has weakened. That is seen first, and both strike.</summary>
    void Weaken(Character victim)
    {
        var mate = Find(Dialog.Actor.MATE);
        if (World.Find(mate) is not { } from || World.Find(victim) is not { } to) return;
        from.Rejoice();
        World.ThrowLight(from, to, WeakenTime);
        World.After(WeakenTime, () => victim.AddBuff(Buff.BuffType.Weakened, 1, mate.ID));
        _pause = Math.Max(_pause, WeakenTime + HealTime);
    }

    /// <summary>What a skill only sometimes does is seen on everybody whom it reaches.</summary>
    static void BringAll(Character fighter, SkillCore.Skill skill, List<Character> targets)
    {
        foreach (var (type, who, turns) in skill.ListedIcons)
            if (who == Buff.BuffTargetType.Enemy)
                foreach (var target in targets)
                    if (!target.IsHasBuff(type)) target.AddBuff(type, turns, fighter.ID);
    }

    /// <summary>Nobody has to be healed all the time.</summary>
    static void Pad(Character enemy) => enemy.HP = enemy.maxHP *= Padding;

    /// <param name="fighter">Who has it.</param>
    /// <param name="act">What it is for.</param>
    /// <param name="name">Of the one that the player has chosen.</param>
    static SkillCore.Skill? FindSkill(Character fighter, Dialog.Act act, string name = "") => act == Dialog.Act.ULTIMATE ? fighter.ultimateSkill
        : name.Length > 0 && fighter.skillList.Concat(fighter.cardSkillList).FirstOrDefault(skill => skill.name == name) is { } chosen ? chosen
        : act == Dialog.Act.KNOCK_OUT && fighter.cardSkillList.Find(static card => card.skillAttackType == SkillCore.SkillAttackType.Attack) is { } strong ? strong
        : fighter.skillList.Find(skill => SkillPanel.IsOfKind(skill, act switch { Dialog.Act.BUFF => "buff", Dialog.Act.DEBUFF => "debuff", _ => "attack" }));

    /// <summary>Lets turns go by that nobody sees, until something is so.</summary>
    void PassOver(Func<bool> holds)
    {
        _isUnseen = true;
        for (var time = 0f; time < LongestWait && !holds(); time += PlayCore.StepTime)
        {
            if (_asked is { } fighter)
            {
                _asked = null;
                _battle.Choose(Choice.Pass(fighter, byScript: true));
            }
            _battle.Advance(PlayCore.StepTime);
        }
        _isUnseen = false;
    }

    /// <summary>What an ultimate has done is seen until others speak, whose words belong where its signs are.</summary>
    public void ClearAir()
    {
        foreach (var body in World.Bodies) body.Fighter.RemoveBuff(Buff.BuffType.Disarm);
    }

    /// <summary>Says why somebody is well again.</summary>
    public static void CallBack(UIPlayCore panel) => panel.Announce("JUST PRACTICE: ALL BACK!", CallTime);

    void TakeBack()
    {
        CallBack(_panel);
        _unhurried = CallTime;
    }

    /// <summary>Wounds stay. Only whoever could fall by what comes is healed first, before the player's eyes.</summary>
    /// <param name="enough">Whoever has this part of his HP needs nothing.</param>
    void Recover(float enough = Safe)
    {
        var hurt = _battle.player1.fighterList.Concat(_battle.player2.fighterList).Where(fighter => fighter.HP < fighter.maxHP * enough).ToList();
        if (hurt.Count == 0) return;
        TakeBack();
        _pause = HealTime;
        foreach (var fighter in hurt)
        {
            var missing = fighter.maxHP - fighter.HP;
            fighter.HP = fighter.maxHP;
            fighter.Look.Refresh();
            fighter.Look.ShowHeal(missing);
        }
    }

    public void Dispose() => World.Dispose();

    // What the battle tells

    void IBattleView.Step(float seconds)
    {
        if (!_isUnseen) World.Step(seconds);
    }

    IFighterLook IBattleView.CreateLook(Character fighter)
    {
        var body = World.Add(fighter);
        if (_fallen is not null) body.GetUpFrom(_fallen);
        return body;
    }

    void IBattleView.Ask(Player player, Character fighter) => _asked = fighter;

    void IBattleView.ActionStarted(Character fighter, ActionShow show)
    {
        _hasStarted = true;
        if (World.Find(fighter) is not { } body) return;
        World.Focus(body, show);
        _panel.ShowAction(fighter, show);
    }

    void IBattleView.ActionEnded(Character fighter)
    {
        World.Rest();
        _panel.EndAction();
    }

    /// <summary>It was only practice: he gets up and wants to go on, and all others are well again, too. The rules know nobody who does, so from now on it is somebody like him.</summary>
    void IBattleView.FighterLeft(Character fighter)
    {
        _fallen = World.Find(fighter);
        var place = fighter.positionInTeam;
        var same = _battle.AddFighter(fighter.player, place, _enemies[place].ConvertToCharacterData(_battle.dice));
        _fallen = null;
        Pad(same);
        same.Look.Refresh();
        same.Look.Speak("Again!");
        TakeBack();
        Recover(enough: 1);
    }
}
