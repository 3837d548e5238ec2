using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// The practice battle of the tutorial: the player's two fighters against the other members of the team. It has the usual controls, but beaten fighters get up again.
/// The real battle waits in the meantime.
/// </summary>
public sealed partial class PracticeFight : IBattleView, IDisposable
{
    /// <summary>More seconds than a battle takes until its first turn.</summary>
    const float LongestWait = 60;

    /// <summary>Seconds until the first attack, so that the curtain has opened when it hits, from the hit until the attacker greets the player, and until the player's first turn.</summary>
    const float OpeningTime = .5f, Greeting = .3f, MeetingTime = 1.3f;

    /// <summary>Seconds for which opponents prepare their attacks.</summary>
    const float Thinks = .55f;

    /// <summary>Seconds at the start of a turn in which keys are ignored, because they were meant for the text before.</summary>
    const float KeyPause = .15f;

    /// <summary>Seconds from one fighter's jump to the next one's, from the end of the practice until all bow to each other, and until the last pages begin.</summary>
    const float JumpPause = .24f, Bows = 1.8f, PartingTime = 3.4f;

    readonly PlayCore _battle;

    /// <summary>The player's fighter that stands in front at first.</summary>
    readonly Character _front;

    /// <summary>Whether the battle has come to its first turn. The constructor plays it up to there without showing it.</summary>
    readonly bool _isSeen;

    /// <summary>The fighter whose action the battle waits for.</summary>
    Character? _asked;

    /// <summary>The fighter who gets the next turn, before all others.</summary>
    Character? _follower;

    /// <summary>The remaining seconds before the next fighter acts, and before keys count.</summary>
    float _pause = OpeningTime, _untilKeys;

    /// <summary>The number of turns that the player has had.</summary>
    int _turns;

    /// <summary>Whether the very first attack has begun. The player doesn't choose it.</summary>
    bool _hasBegun;

    /// <summary>Whether the last action is still being shown, before the next turn begins.</summary>
    bool _isBetween;

    /// <summary>Whether the team-mate is helping, before the player can choose an action.</summary>
    bool _isPreparing;

    /// <summary>Whether <see cref="Part"/> has ended the fight.</summary>
    bool _isOver;

    /// <param name="scene">The screen of the real battle.</param>
    /// <param name="setup">The setup of the real battle, with copies of all fighters, and with the opponents of the practice.</param>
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
        Panel = new(world.Game, World, scene) { Auto = { IsOffered = false }, Status = { Occasion = "Just practice" }, Targets = { Mouse = { IsLenient = true } } };
        // Here the ultimate can be used at level 1.
        _battle = new(setup with { View = this, Sound = new BattleSound(world.Game.Sound), Settings = new() { SKILL4_UNLOCK_LEVEL = 1, ULTIMATE_SKILL_UNLOCK_LEVEL = 1 } });
        _battle.player2.SetAutoBattle(false);
        _exercises = DescribeExercises();
        (Panel.Choice.IsHidden, Panel.Targets.IsUntold) = (IsHidden, IsUntold);
        _front = _battle.player1.fighterList[0];
        for (var time = 0f; time < LongestWait && _asked is null; time += PlayCore.StepTime) _battle.Advance(PlayCore.StepTime);
        _isSeen = true;
        Tire(_battle.player2.fighterList[^1]);
        Panel.Begin(_battle);
        Panel.Skills.IsAtRest = true;
        Panel.Status.Headline.Text = "Sparring";
        Panel.ShowOrder(_battle.fighterAttackQueueList);
        if (_asked is not null) World.Turns.Begin(_asked);
    }

    public BattleWorld World { get; }

    /// <summary>The skill panel and everything else in front of the battlefield.</summary>
    public UIPlayCore Panel { get; }

    /// <summary>Raised when the player has chosen an action.</summary>
    public event Action? Acted;

    /// <summary>The fighter who can act next. Null while there is still something to see, and while the player is choosing.</summary>
    public Character? Next => _pause <= 0 && !Panel.IsOpen && !_isOver ? _asked : null;

    /// <summary>Whether the practice has ended, so that there is nothing left to do but to read.</summary>
    public bool HasParted => _isOver && _pause <= 0;

    public void Advance(float seconds, float time)
    {
        _battle.Advance(_isBetween && World.HasShownAll ? time * Pace.BetweenTurns : time);
        // There is no rage, because the tutorial doesn't explain it.
        foreach (var own in _battle.player1.fighterList) own.RemovePassiveBuff(PassiveBuff.PassiveBuffType.Rage);
        World.Between = _battle.Between;
        World.Update(seconds, time);
        _pause -= time;
    }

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
    }

    /// <summary>Lets the next fighter act. The player sees one attack before choosing the next.</summary>
    public void GoOn(Character fighter)
    {
        if (!World.IsOwn(fighter) || !_hasBegun) Strike(fighter);
        else if (_exercise?.CanBeDoneBy(fighter) == false) GiveTurn(fighter, FindMate(fighter));
        // The team-mate helps only once in a turn.
        else if (_isPreparing || !Help(fighter)) Open(fighter);
        else _isPreparing = true;
        _hasBegun = true;
    }

    /// <summary>Gives the turn to the team-mate, if only that one can do the exercise.</summary>
    void GiveTurn(Character fighter, Character mate)
    {
        _follower = mate;
        fighter.Look.Speak($"Your turn, {World.NameOf(mate)}!");
        Pass(fighter);
    }

    void Open(Character fighter)
    {
        (_untilKeys, _isPreparing) = (KeyPause, false);
        // The first attack is always critical.
        fighter.criRate = _turns == 0 ? 100 : 0;
        World.Planned.End();
        World.EndWords();
        Threaten(fighter);
        Panel.OpenPanelSkillAttack(_battle.player1, fighter);
        if (_exercise is not null) Panel.Skills.Beat(_exercise.Button);
    }

    /// <summary>Ends the practice. The player's fighters get the places, HP and spirit that they have in the real battle.</summary>
    public void Part()
    {
        (_isOver, _pause) = (true, PartingTime);
        Panel.ClosePanelSkillAttack();
        World.Turns.Clear();
        if (_battle.player1.fighterList is [var front, var back] && front != _front) front.Swap(back);
        foreach (var fighter in _battle.player1.fighterList)
        {
            fighter.SP = fighter.characterData.SP;
            Heal(fighter);
        }
        Panel.News.Announce("WELL FOUGHT!", Bows, Palette.Gold, "Everybody gets all HP back.");
        World.Game.Sound.PlaySFX("GAME_CHEER");
        foreach (var body in World.Bodies)
        {
            body.Rejoice();
            World.After(Bows, body.Bow);
        }
    }

    /// <summary>The place of a part of the screen, by the name that the script uses.</summary>
    public Rectangle? Find(string part) => part switch
    {
        "bars" when _asked is { } fighter => World.Find(fighter)?.Bars.WholePlace,
        "places" when (Panel.Find("from"), Panel.Find("to")) is ({ } from, { } to) => Rectangle.Union(from, to),
        _ => Panel.Find(part),
    };

    public void Dispose() => World.Dispose();
}
