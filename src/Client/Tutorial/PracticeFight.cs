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

    /// <summary>Seconds until the first attack, so that the curtain has opened when it hits, and how long opponents prepare theirs.</summary>
    const float OpeningTime = .5f, Thinks = .55f;

    /// <summary>A key pressed this shortly after a turn has begun was meant for the text before, in seconds.</summary>
    const float KeyPause = .15f;

    readonly PlayCore _battle;
    readonly BarLens _lens;
    /// <summary>The ID of the player's fighter that stands in front at first.</summary>
    readonly string _first;
    Character? _asked;

    /// <summary>Seconds until the next phase, in those that end by themselves.</summary>
    float _untilNext = OpeningTime;
    float _untilKeys, _pause, _joy;

    /// <summary>Somebody beside the fight has the word between two turns, so the fighters themselves don't chat.</summary>
    bool _isCommented;

    /// <summary>There is something to read then, and whoever is next only acts after <see cref="LetNext"/>.</summary>
    bool _isInterrupted, _isLet;

    /// <summary>The last choice is being carried out, and nobody has the next turn yet.</summary>
    bool _isBetween;

    /// <summary>The player's turn has begun, but something is seen before the panel opens.</summary>
    bool _isPreparing;

    /// <summary>The fighter has asked for a target in this turn.</summary>
    bool _hasAsked;

    /// <param name="scene">The real battle on the screen.</param>
    /// <param name="effects">As there.</param>
    /// <param name="setup">The same as there, with copies of all fighters, and with the opponents of the practice.</param>
    public PracticeFight(PlayScene scene, EffectSheets effects, BattleSetup setup)
    {
        var world = scene.World;
        World = new(world.Game, effects)
        {
            HidesLastStand = true,
            CameraWork = { IsSteady = true },
            Cast = new(setup.Stage!, 1),
            Camera = world.Camera,
            Surroundings = world.Surroundings,
            Onlookers = new(world.Game, [], world.Cast.Place.Light) { Door = world.Onlookers?.Door },
        };
        _lens = new(World);
        Panel = new(world.Game, World, scene) { Auto = { IsOffered = false }, Status = { Occasion = "Most K.O.s win" }, Targets = { IsLenient = true } };
        // Here the ultimate can be used at level 1.
        _battle = new(setup with { View = this, Sound = new BattleSound(world.Game.Sound), Settings = new() { SKILL4_UNLOCK_LEVEL = 1, ULTIMATE_SKILL_UNLOCK_LEVEL = 1 } });
        _battle.player2.SetAutoBattle(false);
        _exercises = DescribeExercises();
        (Panel.Choice.IsHidden, Panel.Targets.IsUntold) = (IsHidden, IsUntold);
        _first = _battle.player1.fighterList[0].ID;
        // Skips the time until the first turn.
        for (var time = 0f; time < LongestWait && _asked is null; time += PlayCore.StepTime) _battle.Advance(PlayCore.StepTime);
        Phase = Phase.Opening;
        Tire(_battle.player2.fighterList[^1]);
        Panel.Begin(_battle);
        Panel.Skills.IsAtRest = true;
        Panel.Status.Headline.Text = "Sparring";
        Panel.ShowOrder(_battle.fighterAttackQueueList);
        if (_asked is not null) World.Turns.Begin(_asked);
    }

    /// <summary>Where the lesson is.</summary>
    public Phase Phase { get; set; }

    public BattleWorld World { get; }

    /// <summary>The skill panel and everything else that is shown over the field.</summary>
    public UIPlayCore Panel { get; }

    /// <summary>The player has chosen an action.</summary>
    public event Action? Acted;

    /// <summary>Somebody could act, but the player reads.</summary>
    public bool IsWaiting => _isInterrupted && !_isLet && CanGoOn;

    /// <summary>The curtain opens, or somebody does what the words of the player's turn are about. That is seen first, and read about afterwards.</summary>
    public bool IsPreparing => Phase == Phase.Opening || _isPreparing;

    /// <summary>The player has had a turn.</summary>
    public bool HasActed => _turns > 0;

    /// <summary>The practice has ended. There is nothing left to do but to read.</summary>
    public bool HasParted => Phase >= Phase.Parted;

    /// <summary>The player has time for words.</summary>
    public bool IsCalm => Panel.IsOpen || Phase is Phase.Parted or Phase.Reading || IsWaiting;

    /// <summary>Everything has been seen, and it is somebody's turn.</summary>
    bool CanGoOn => _asked is not null && !Panel.IsOpen && _pause <= 0 && Phase < Phase.Parting;

    public void Advance(float seconds, float time)
    {
        _battle.Advance(_isBetween && World.HasShownAll ? time * Pace.BetweenTurns : time);
        // A full spirit neither burns out nor changes any blow, because the tutorial only explains later how to use it.
        foreach (var own in _battle.player1.fighterList) own.RemovePassiveBuff(PassiveBuff.PassiveBuffType.Rage);
        World.Between = _battle.Between;
        World.Update(seconds, time);
        if (Phase is Phase.Meeting or Phase.Parting or Phase.Leaving && (_untilNext -= time) <= 0) Phase++;
        _pause -= time;
        _joy -= seconds;
        if (HasNoMoreTurns)
        {
            if (Phase == Phase.LastRound && _pause <= 0 && !World.HasSpeech) Part();
            return;
        }
        if (_asked is not { } fighter || !CanGoOn || IsWaiting) return;
        _isLet = false;
        if (Phase == Phase.Opening)
        {
            // The player sees an attack as soon as the scene opens.
            if ((_untilNext -= time) > 0) return;
            (Phase, _untilNext) = (Phase.Meeting, MeetingTime);
            Strike(fighter);
        }
        else if (Phase == Phase.Meeting) return;
        else if (!World.IsOwn(fighter)) Strike(fighter);
        else if (Phase != Phase.Cheering) Begin(fighter);
    }

    /// <summary>Gives way to what is said between two turns.</summary>
    public void Heed(Talk talk) => (_isCommented, _isInterrupted) = (talk.IsAhead, talk is { IsAhead: true, HasWords: true });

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
        Panel.DrawMarks(sprites);
        World.DrawSigns(Panel.ShowsBars);
        LightPlaces();
        if (Phase > Phase.Meeting) return;
        foreach (var body in World.Bodies)
            if (World.IsOwn(body.Fighter)) World.Rings.Add((body, Palette.Gold, 1.15f));
    }

    /// <summary>Begins the player's turn, or lets the team do first what it needs.</summary>
    void Begin(Character fighter)
    {
        // What the team does is seen only once.
        if (_isPreparing || !Help(fighter) && !Assist(fighter))
        {
            Open(fighter);
            return;
        }
        _isPreparing = true;
        if (Panel.IsOpen) Panel.ClosePanelSkillAttack();
    }

    /// <summary>Lets the player choose an action.</summary>
    void Open(Character fighter)
    {
        if (!Panel.IsOpen) _untilKeys = KeyPause;
        _isPreparing = false;
        // The first attack is always critical, and so are those after the ultimate and the change of places.
        fighter.criRate = _struck is null || HasFreeHit ? 100 : 0;
        World.Planned.End();
        World.EndWords();
        if (Exercise?.Act != Dialog.Act.MARK && _lent is not null)
            foreach (var own in _battle.player1.fighterList) own.skillList.Remove(_lent);
        if (HasFreeHit && Exercise is null && _whomToStrike.Length == 0)
            _whomToStrike = fighter == _follower ? "A free hit: pick anybody!" : "Strike from your new place!";
        _follower = null;
        // Pages that ask for something else leave no choice, unless it answers a blow.
        if (Exercise is { IsAnswer: true }) GiveReason(fighter);
        else if (Exercise is not null || Panel.Choice.IsGuided) Panel.Foretold = null;
        else if (Phase >= Phase.Explained) Challenge(fighter);
        else OfferChoice(fighter);
        Panel.OpenPanelSkillAttack(_battle.player1, fighter);
        if (Exercise is not null) Panel.Skills.Beat(Exercise.Button);
    }

    /// <summary>When the player reads on, a fighter who has announced a blow asks once for a target, because the blow is the player's.</summary>
    public void AskForTarget()
    {
        if (!Panel.IsOpen || _hasAsked || !HasFreeHit || Exercise is not null) return;
        _hasAsked = true;
        _asked!.Look.Speak("Who should I hit, coach?");
        Panel.Skills.Beat("attack");
    }

    public void Dispose() => World.Dispose();
}
