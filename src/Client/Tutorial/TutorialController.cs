using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Explains the first battle while the player fights in a <see cref="PracticeFight"/>. The real battle begins with the last page.
/// In the player's turns, an attack goes on like a click on the text.
/// </summary>
public sealed class TutorialController
{
    /// <summary>The name of its dialogue.</summary>
    public const string Script = "STG000_0";

    public const string HowToStrike = "Click a fighter with an arrow, or press SPACE.", HowToReadOn = "Click, or press SPACE.";

    /// <summary>The largest zoom while the player chooses, so that heads, arrows and signs have room below the text.</summary>
    const float MostZoom = 1.12f;

    /// <summary>After so many clicks that hit nothing in a turn, the fighter chooses an action itself.</summary>
    const int Patience = 3;

    readonly GameHost _game;
    readonly UIPlayCore _panel;
    readonly PlayCore _battle;
    readonly BattleWorld _world;
    readonly PracticeFight _practice;
    readonly BreakIn _breakIn;

    /// <summary>Whether the real battle has begun, and whether the player has attacked there.</summary>
    bool _isReal, _hasStruck;

    /// <summary>The number of clicks that hit nothing since the player's last action.</summary>
    int _misses;

    /// <param name="script">The pages of <see cref="Script"/>, which the caller reads before the battle opens, because that takes some time.</param>
    /// <param name="panel">The panel of the real battle.</param>
    /// <param name="battle">The real battle.</param>
    /// <param name="world">The view of the real battle.</param>
    /// <param name="practice">The battle before the real one.</param>
    /// <param name="root">Gets the text, and the panel of the practice.</param>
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

    /// <summary>The practice battle, or null once the real one has begun.</summary>
    public PracticeFight? Practice => _isReal ? null : _practice;

    /// <summary>Whether the player has skipped the lesson, and the battle with it.</summary>
    public bool IsSkipped { get; private set; }

    public bool IsOver { get; private set; }

    /// <summary>Whether the player can't act in the real battle yet.</summary>
    public bool IsGuiding => !IsOver && (!_isReal || _breakIn.IsUnderWay);

    /// <summary>Whether the lesson is still going on. This time doesn't count for the real battle.</summary>
    public bool IsExplaining => !IsOver;

    UIPlayCore Panel => Practice?.Panel ?? _panel;

    BattleWorld World => Practice?.World ?? _world;

    /// <summary>Whether there is nothing to do but to read: between two turns, and after the practice.</summary>
    public bool IsReading => Talk.HasWords && Practice is { } practice && (practice.HasParted || Talk.Page.isAhead && practice.Next is not null);

    /// <param name="seconds">The time since the last frame.</param>
    /// <param name="time">The time that has passed in the battle, which can be faster or slower.</param>
    public void Update(float seconds, float time)
    {
        if (_battle.gameEnd) End();
        _breakIn.Update();
        if (IsOver) return;
        // The player first watches the enemies enter.
        _panel.Skills.IsAtRest = _breakIn.IsUnderWay;
        // While the text is visible, pointing at a fighter opens no card there.
        World.Headroom.Cover(Talk.IsShown ? Math.Max(1, Talk.Bottom) : 0);
        if (!_game.Screen.HasPopup)
        {
            Listen();
            if (!_isReal) GoOn();
        }
        Talk.Order = IsReading ? HowToReadOn : !_isReal && Panel.IsOpen ? _practice.SayWhatToDo() : "";
        // The panel leaves out what the text says already.
        Panel.Skills.Called = Talk.Order;
        var awaited = _isReal ? "" : _practice.Awaited;
        var part = awaited.Length > 0 ? awaited : Talk.HasWords ? Talk.Page.target : "";
        var place = part.Length > 0 ? _practice.Find(part) : null;
        // The panel takes a moment until its buttons are in place.
        Talk.Update(seconds, IsReading || Panel.IsOpen && !_breakIn.IsUnderWay, place, isAsked: place is null ? IsReading : awaited.Length > 0);
        Practice?.Update(seconds, time);
    }

    /// <summary>Opens the next page when its time has come, or lets the next fighter act.</summary>
    void GoOn()
    {
        var (next, isDone) = (_practice.Next, !Talk.HasWords && _practice.IsDone);
        var isOwnTurn = _practice.Panel.IsOpen || next is not null && World.IsOwn(next);
        if (isDone && (isOwnTurn || _practice.HasParted || next is not null && Talk.Next!.isAhead)) TurnPage();
        else if (next is not null && !IsReading) _practice.GoOn(next);
    }

    void TurnPage()
    {
        // The practice ends before the last pages.
        if (Talk.Next!.show == Dialog.Show.PART && !_practice.HasParted)
        {
            _practice.Part();
            return;
        }
        World.EndSpeech();
        Talk.GoOn();
        if (Talk.Page.show == Dialog.Show.BREAK_IN) BeginRealBattle();
        else if (Talk.Page.show == Dialog.Show.KNOCK) BreakIn.Knock(_practice.World, _practice.Panel.News);
        else if (!Talk.Page.isAhead) _practice.Explain(Talk.Page);
    }

    /// <summary>Reads clicks and Space. While there is only something to read, each of them goes on. In the player's turn, only a click on the text does so, and only if no exercise is left to do.</summary>
    void Listen()
    {
        var hitsNothing = _game.Input.WasPressed && !_game.Screen.IsPointerOverWidget && !Panel.CanStrike;
        if (IsReading)
        {
            if (Talk.CanGoOn && (Talk.IsClicked || hitsNothing || _game.Input.WantsToGoOn)) Talk.PutAside();
        }
        else if (Talk.IsClicked && _isReal) End();
        else if (Talk.IsClicked && _practice.IsDone) Talk.PutAside();
        else if ((Talk.IsClicked || hitsNothing) && Panel is { IsOpen: true, News.IsShown: false }) AnswerMiss();
    }

    /// <summary>Shows what to click, after a click that hit nothing. If that doesn't help, the fighter chooses an action itself.</summary>
    void AnswerMiss()
    {
        if (++_misses >= Patience && !_isReal) Panel.Choice.Act();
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
        if (!choice.ByScript && _isReal) End();
    }

    /// <summary>Shows the real battle, into which the enemies break.</summary>
    void BeginRealBattle()
    {
        (_isReal, _panel.Root.Visible, _practice.Panel.Root.Visible) = (true, true, false);
        // Puts all fighters into their places before the first frame.
        _world.Update(0, 0);
        // Announcements like "first blood" can be heard again.
        _game.Sound.GameStart();
        _breakIn.Begin();
    }

    void End()
    {
        if (IsOver) return;
        (IsOver, _isReal, _panel.Root.Visible) = (true, true, true);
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

    /// <summary>Celebrates the player's first attack in the real battle. After it, the other enemies enter.</summary>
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
