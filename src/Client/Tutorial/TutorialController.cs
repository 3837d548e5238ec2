using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Explains the first battle while the player fights in a <see cref="PracticeFight"/>. The real battle comes with the last words.
/// The player can strike at any time instead of reading on.
/// </summary>
public sealed class TutorialController
{
    /// <summary>The name of its dialogue.</summary>
    public const string Script = "STG000_0";

    public const string HowToStrike = "Click a fighter with an arrow, or press SPACE.", HowToReadOn = "Click, or press SPACE.";

    /// <summary>How near the camera comes while the player chooses, so that heads, arrows and signs have room below the words.</summary>
    const float MostZoom = 1.12f;

    /// <summary>With so many clicks beside everything in one turn, the fighter chooses for itself.</summary>
    const int Patience = 3;

    readonly GameHost _game;
    readonly UIPlayCore _panel;
    readonly PlayCore _battle;
    readonly BattleWorld _world;
    readonly PracticeFight _practice;
    readonly BreakIn _breakIn;

    /// <summary>The real battle is shown, and the player has struck there.</summary>
    bool _isInEarnest, _hasStruck;

    /// <summary>How often the player has clicked beside everything since the last action.</summary>
    int _misses;

    /// <param name="script">What is said, from <see cref="Script"/>. Reading it takes some time, so that is done before the battle opens.</param>
    /// <param name="panel">What lies over the battlefield.</param>
    /// <param name="battle">The real one.</param>
    /// <param name="world">Its picture.</param>
    /// <param name="practice">The battle before it.</param>
    /// <param name="root">Gets the text, and the panel of the practice battle.</param>
    public TutorialController(GameHost game, IReadOnlyList<Dialog> script, UIPlayCore panel, PlayCore battle, BattleWorld world, PracticeFight practice, Panel root)
    {
        (_game, _panel, _battle, _world, _practice, _breakIn) = (game, panel, battle, world, practice, new(game, world, panel));
        // The camera starts far away and comes closer.
        world.Camera.Start(zoom: .96f, speed: 2);
        panel.Root.Visible = panel.Auto.IsOffered = false;
        panel.Targets.Mouse.IsLenient = true;
        panel.Choice.IsHidden = skill => PracticeFight.IsOtherCard(skill, battle);
        practice.Acted += () =>
        {
            _misses = 0;
            Talk!.PutAside();
        };
        Talk = new(game, script, game.Session.userInfo?.playerName is { Length: > 0 } name ? name : "New Coach", Skip);
        world.CameraWork.MostZoom = practice.World.CameraWork.MostZoom = MostZoom;
        world.Headroom.LessonBottom = practice.World.Headroom.LessonBottom = Talk.FindBottom;
        root.With(practice.Panel.Root, _breakIn.Root, Talk.Root);
    }

    public Talk Talk { get; }

    /// <summary>The practice battle, or null once the real one is shown.</summary>
    public PracticeFight? Practice => _isInEarnest ? null : _practice;

    /// <summary>The player has ended the lesson early, and the battle with it.</summary>
    public bool IsSkipped { get; private set; }

    /// <summary>All pages have been read, or skipped.</summary>
    public bool IsOver { get; private set; }

    /// <summary>The player has no choice in the real battle yet, or nobody to strike.</summary>
    public bool IsGuiding => !IsOver && (!_isInEarnest || _breakIn.IsUnderWay);

    /// <summary>True in practice and while the player can read. That time doesn't count.</summary>
    public bool IsExplaining => !IsOver;

    UIPlayCore Panel => Practice?.Panel ?? _panel;

    BattleWorld World => Practice?.World ?? _world;

    /// <summary>There is nothing to do but to read: between two turns, and when the practice has ended.</summary>
    public bool IsReading => Talk.HasWords && Practice is { } practice && (practice.HasParted || Talk.Page.isAhead && practice.Next is not null);

    /// <param name="seconds">Of the player.</param>
    /// <param name="time">Of the battle.</param>
    public void Update(float seconds, float time)
    {
        if (_battle.gameEnd) End();
        _breakIn.Update();
        if (IsOver) return;
        // In the real battle, the player first sees who comes in.
        _panel.Skills.IsAtRest = _breakIn.IsUnderWay;
        // While there are words, no card opens over a fighter under the mouse.
        World.Headroom.Cover(Talk.IsShown ? Math.Max(1, Talk.Bottom) : 0);
        // Nobody speaks or acts while the player is asked something.
        if (!_game.Screen.HasPopup)
        {
            Listen();
            if (!_isInEarnest) GoOn();
        }
        Talk.Order = IsReading ? HowToReadOn : !_isInEarnest && Panel.IsOpen ? _practice.SayWhatToDo() : "";
        // Nobody is told the same thing twice.
        Panel.Skills.Called = Talk.Order;
        var awaited = _isInEarnest ? "" : _practice.Awaited;
        var part = awaited.Length > 0 ? awaited : Talk.HasWords ? Talk.Page.target : "";
        var place = part.Length > 0 ? _practice.Find(part) : null;
        // The panel takes a moment until its buttons are in place.
        Talk.Update(seconds, IsReading || Panel.IsOpen && !_breakIn.IsUnderWay, place, isAsked: place is null ? IsReading : awaited.Length > 0);
        Practice?.Update(seconds, time);
    }

    /// <summary>Lets the practice go on as far as the words allow, and brings the next ones where they belong.</summary>
    void GoOn()
    {
        var (next, isDone) = (_practice.Next, !Talk.HasWords && _practice.IsDone);
        var isOwnTurn = _practice.Panel.IsOpen || next is not null && World.IsOwn(next);
        if (isDone && (isOwnTurn || _practice.HasParted || next is not null && Talk.Next!.isAhead)) TurnPage();
        else if (next is not null && !IsReading) _practice.GoOn(next);
    }

    void TurnPage()
    {
        // Before the last words, the practice ends.
        if (Talk.Next!.show == Dialog.Show.PART && !_practice.HasParted)
        {
            _practice.Part();
            return;
        }
        World.EndSpeech();
        Talk.GoOn();
        if (Talk.Page.show == Dialog.Show.BREAK_IN) BeginInEarnest();
        else if (Talk.Page.show == Dialog.Show.KNOCK) BreakIn.Knock(_practice.World, _practice.Panel.News);
        else if (!Talk.Page.isAhead) _practice.Explain(Talk.Page);
    }

    /// <summary>Where there is nothing else to do, every click and Space read on. In the player's turn, a click on the words does so, unless they ask for something.</summary>
    void Listen()
    {
        var isBesideAll = _game.Input.WasPressed && !_game.Screen.IsPointerOverWidget && !Panel.CanStrike;
        if (IsReading)
        {
            if (Talk.CanGoOn && (Talk.IsClicked || isBesideAll || _game.Input.WantsToGoOn)) Talk.PutAside();
        }
        else if (Talk.IsClicked && _isInEarnest) End();
        else if (Talk.IsClicked && _practice.IsDone) Talk.PutAside();
        else if ((Talk.IsClicked || isBesideAll) && Panel is { IsOpen: true, News.IsShown: false }) AnswerMiss();
    }

    /// <summary>A click beside what can be used never strikes, but shows what to click. If that doesn't help, the fighter chooses for itself.</summary>
    void AnswerMiss()
    {
        if (++_misses >= Patience && !_isInEarnest) Panel.Choice.Act();
        else Talk.Call();
    }

    void Skip()
    {
        if (IsOver) return;
        IsSkipped = true;
        _battle.Victory();
        End();
    }

    /// <summary>The player's first action in the real battle ends the lesson.</summary>
    public void Hear(Choice choice)
    {
        if (!choice.ByScript && _isInEarnest) End();
    }

    /// <summary>Shows the real battle, and who breaks into the hall.</summary>
    void BeginInEarnest()
    {
        (_isInEarnest, _panel.Root.Visible, _practice.Panel.Root.Visible) = (true, true, false);
        // Everybody is in place when this battle is seen for the first time.
        _world.Update(0, 0);
        // Announcements like "first blood" can be heard again.
        _game.Sound.GameStart();
        _breakIn.Begin();
    }

    void End()
    {
        if (IsOver) return;
        (IsOver, _isInEarnest, _panel.Root.Visible) = (true, true, true);
        _practice.Panel.Root.RemoveFromParent();
        Talk.Root.RemoveFromParent();
        _practice.Dispose();
        _panel.Skills.IsAtRest = _panel.Targets.Mouse.IsLenient = false;
        _panel.Skills.Called = "";
        _world.Headroom.Clear();
        _world.CameraWork.MostZoom = CameraWork.AskingZoom;
        if (_battle.gameEnd) return;
        _panel.News.Announce("NOW IT COUNTS!", 1.2f);
        _game.Sound.PlaySFX("GAME_FIGHT");
    }

    /// <summary>Celebrates the player's first attack in the real battle. It brings in the other enemies.</summary>
    public void Enjoy(Character fighter, ActionShow show)
    {
        if (_hasStruck || !_world.IsOwn(fighter) || show.Kind != ActionKind.Attack) return;
        _hasStruck = true;
        Applause.For(_world);
        _breakIn.CallOthers();
    }

    public void Dispose()
    {
        if (!IsOver) _practice.Dispose();
    }
}
