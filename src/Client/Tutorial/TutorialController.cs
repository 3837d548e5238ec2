using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using DV;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Explains the first battle while the player fights in a <see cref="PracticeFight"/>. The real battle comes with the last words.
/// The player can strike at any time instead of reading on.
/// </summary>
public sealed partial class TutorialController
{
    /// <summary>The room that the frame around an enemy has for the arrow above its head, and on both sides.</summary>
    const int MarkRoom = 84, SideRoom = 16;

    /// <summary>The name of its dialogue.</summary>
    public const string Script = "STG000_0";

    /// <summary>Seconds for which a page waits while a fighter speaks.</summary>
    const float SpeechTime = 1.6f;

    /// <summary>How near the camera comes while the player chooses, so that heads, arrows and signs have room below the words.</summary>
    const float MostZoom = 1.12f;

    readonly GameHost _game;
    readonly UIPlayCore _panel;
    readonly PlayCore _battle;
    readonly BattleWorld _world;
    readonly PracticeFight _practice;
    readonly BreakIn _breakIn;
    readonly SideShow _sideShow;
    readonly NameSigns _names;
    bool _hasCalled;
    float _heard;

    /// <param name="script">What is said, from <see cref="Script"/>. Reading it takes some time, so that is done before the battle opens.</param>
    /// <param name="panel">What lies over the battlefield.</param>
    /// <param name="battle">The real one.</param>
    /// <param name="world">Its picture.</param>
    /// <param name="practice">The battle before it.</param>
    /// <param name="root">Gets the text, and the panel of the practice battle.</param>
    public TutorialController(GameHost game, IReadOnlyList<Dialog> script, UIPlayCore panel, PlayCore battle, BattleWorld world, PracticeFight practice, Panel root)
    {
        (_game, _panel, _battle, _world, _practice, _breakIn, _sideShow) = (game, panel, battle, world, practice, new(game, world, panel), new(game));
        // The camera starts far away and comes closer.
        world.Camera.Start(zoom: .96f, speed: 2);
        panel.Root.Visible = panel.Auto.IsOffered = false;
        panel.Targets.IsLenient = true;
        panel.Choice.IsHidden = skill => PracticeFight.IsOtherCard(skill, battle);
        practice.Acted += Hear;
        Talk = new(game, script, game.Session.userInfo?.playerName is { Length: > 0 } name ? name : "New Coach")
        {
            HasRival = () => !IsCalm || IsDue && !_practice.IsWaiting,
            IsHushed = () => _practice.IsPreparing || Talk!.IsAhead && !IsCalm,
            IsAlone = () => IsReading,
        };
        Talk.PageChanged += TurnPage;
        Talk.Skipped += () =>
        {
            IsSkipped = true;
            battle.Victory();
        };
        Talk.Finished += End;
        world.CameraWork.MostZoom = practice.World.CameraWork.MostZoom = MostZoom;
        world.Headroom.LessonBottom = practice.World.Headroom.LessonBottom = Talk.FindBottom;
        _names = new(game.Ui);
        // A click on these words means the same as beside them.
        root.With(_names, practice.Panel.Root, _breakIn.Root, _sideShow.Root, Talk.Root);
    }

    public Talk Talk { get; }

    /// <summary>The practice battle, or null once the real one is shown.</summary>
    public PracticeFight? Practice => Phase < Phase.InEarnest ? _practice : null;

    Phase Phase { get => _practice.Phase; set => _practice.Phase = value; }

    /// <summary>The next page comes as soon as there is a place for it in the fight.</summary>
    bool IsDue => Phase is Phase.Done or Phase.Explained or Phase.LastRound or Phase.Parting or Phase.Parted or Phase.Leaving or Phase.Left;

    /// <summary>The player has ended the lesson early, and the battle with it.</summary>
    public bool IsSkipped { get; private set; }

    /// <summary>All pages have been read, or skipped.</summary>
    public bool IsOver => Talk.IsOver;

    /// <summary>The player has no choice in the real battle yet, or nobody to strike.</summary>
    public bool IsGuiding => !IsOver && (Practice is not null || _breakIn.IsUnderWay);

    /// <summary>True in practice and while the player can read. That time doesn't count.</summary>
    public bool IsExplaining => !IsOver && (Practice is not null || Talk.IsThere);

    UIPlayCore Panel => Practice?.Panel ?? _panel;

    BattleWorld World => Practice?.World ?? _world;

    /// <summary>The player marks somebody, which belongs to no page.</summary>
    bool IsMarking => Practice is { Exercise.Act: Dialog.Act.MARK };

    /// <summary>The part of the screen that the player has to look at.</summary>
    string Part => IsMarking ? _practice.Exercise!.Button : Talk.Part;

    /// <summary>The player has time for words, and there is nothing else to look at.</summary>
    bool IsCalm => (Practice?.IsCalm ?? _panel.IsOpen) && !Panel.News.IsShown && !World.HasSpeech && World.Star is null && !_breakIn.IsUnderWay;

    /// <param name="seconds">Of the player.</param>
    /// <param name="time">Of the battle.</param>
    public void Update(float seconds, float time)
    {
        if (_battle.gameEnd) Talk.Close();
        _breakIn.Update();
        if (IsOver)
        {
            Promise();
            AnswerBlindClick();
            return;
        }
        var task = Talk.Task;
        LetSpeak(seconds);
        // In the real battle, the player first sees who comes in.
        _panel.Skills.IsAtRest = _breakIn.IsUnderWay;
        // While there are words, no card opens over a fighter under the mouse.
        World.Headroom.Cover(Talk.IsShown ? Math.Max(1, Talk.Bottom) : 0);
        if (IsDue) SpeakAhead();
        // Nobody speaks while the player is asked something.
        Talk.Update(_game.Screen.HasPopup ? 0 : seconds, Find(Part), task.actionType == Dialog.ActionType.TARGET_CLICK || Practice is { IsAwaited: true });
        if (Talk.IsThere) _sideShow.Update(Talk.Age, World, Panel);
        Practice?.PointAt(Talk.IsThere ? Part : "", seconds);
        if (task.actionType == Dialog.ActionType.CLICK && !_game.Screen.HasPopup) Lead(seconds, time);
        else
        {
            if (task.actionType == Dialog.ActionType.WAIT) Watch();
            else if (!_game.Screen.HasPopup) Guide(task);
            Practice?.Update(seconds, time);
        }
        if (IsOver) return;
        // The turn has what its words ask for by now.
        Talk.Order = SayWhatToDo();
        // The panel is as quiet as the box while people talk.
        if (Panel.IsOpen) Panel.Skills.Called = IsSilent ? " " : Talk.Order;
        _names.Show(Talk.Order.Length > 0 && Practice is { HasParted: false } ? World : null);
        // An action has just begun.
        if (!IsCalm) Talk.MakeRoom();
    }

    /// <summary>Somebody speaks once the player's last blow has been seen.</summary>
    void SpeakAhead()
    {
        if (Talk.CanBeginAhead) Talk.BeginAhead();
        _practice.Heed(Talk);
    }

    /// <summary>There is nothing to do but to read: between two turns, and when the practice has ended.</summary>
    bool IsReading => Phase == Phase.Reading || Practice is { IsWaiting: true };

    /// <summary>While people talk, arrows and signs on the field say enough, except to somebody who hasn't acted yet.</summary>
    bool IsSilent => Practice is { HasActed: true, IsLastRound: false } && Talk.IsChat && !IsMarking;

    /// <summary>What the box asks for, about the same thing as the words above. In the last round, nobody does.</summary>
    string SayWhatToDo() => IsReading ? Talk.HasWords ? HowToReadOn : ""
        : Practice is not { IsLastRound: false } || !Panel.IsOpen || IsDue || IsSilent ? ""
        : (!Talk.IsChat || IsMarking) && _practice.SayWhatToDo() is { Length: > 0 } order ? order
        : Panel.Choice.IsAwaited || Panel.Choice.IsGuided ? Panel.Skills.Advised : HowToStrike;

    /// <summary>One voice at a time: what a fighter says is heard before a page goes on, unless the player clicks it away.</summary>
    void LetSpeak(float seconds)
    {
        _heard = World.HasSpeech && !Panel.News.IsShown && (Panel.IsOpen || Practice is { HasParted: true }) ? _heard + seconds : 0;
        // Without a page that waits, everybody may finish.
        if (_heard > SpeechTime && Talk.HasWords || _heard > 0 && IsBesideAll) World.EndSpeech();
    }

    /// <summary>Hears the player's clicks and keys. One that brings new words does nothing else.</summary>
    void Lead(float seconds, float time)
    {
        if (_practice.IsWaiting) ReadAhead();
        else if (Practice is not { HasParted: false })
        {
            ReadOn();
            if (BringsNext()) return;
        }
        else
        {
            var wasDue = IsDue;
            if (ReadsInTurn() || BringsNext()) return;
            if (wasDue) AnswerBlindClick();
            else if (!IsDue) _practice.PlanNext(Talk.ComingAct);
            _practice.Panel.Choice.PicksFirst = Talk.HasMore || IsMarking;
        }
        Practice?.Update(seconds, time);
    }

    /// <summary>Between two turns, somebody acts after each text.</summary>
    void ReadAhead()
    {
        if (!Talk.CanGoOn || !(Talk.IsClicked || Talk.IsThere && IsBesideAll || _game.Input.WantsToGoOn)) return;
        _sideShow.Spar(World);
        _practice.LetNext();
        if (!Talk.ReadOn()) Talk.PutAside();
    }

    /// <summary>Nobody fights any more, so every click reads on. In the real battle, Space strikes already.</summary>
    void ReadOn()
    {
        if (Talk is not { IsThere: true, CanGoOn: true } || !(Talk.IsClicked || IsBesideAll || Practice is not null && _game.Input.WantsToGoOn)) return;
        // No click only turns a page: somebody acts.
        if (Practice is null) _sideShow.Spar(World);
        else _sideShow.Answer(World);
        if (Talk.ReadOn()) return;
        if (Talk.Next is null)
        {
            Talk.Close();
            return;
        }
        Talk.PutAside();
        Phase = Phase.Parted;
    }

    /// <summary>In a turn, the player fights freely. A click on the words reads on, which takes no turn.</summary>
    /// <returns>Whether other words of this turn have come.</returns>
    bool ReadsInTurn()
    {
        if (Talk is { IsThere: true, CanGoOn: true, IsClicked: true })
        {
            if (Talk.ReadOn()) _sideShow.Spar(World);
            else if (!CallsForAct())
            {
                _sideShow.Spar(World);
                // These words come before those of the next turn.
                if (Talk.CanBeginAhead)
                {
                    // Whoever reads past what was asked for needn't do it.
                    _practice.Forgo();
                    Talk.BeginAhead();
                    return true;
                }
                Talk.PutAside();
                Phase = Phase.Done;
                _practice.AskForTarget();
            }
        }
        else if (Talk is { IsThere: true, IsClicked: false } && IsBesideAll
            && !(_practice.Exercise is { Act: Dialog.Act.ATTACK } && Panel.Choice.StrikePointed())) AnswerMiss();
        if (_practice.EndsGuiding() || Talk.HasMore && _practice.HasPicked)
        {
            // The other words of this turn are about the target. The key that has picked the card doesn't strike yet.
            Talk.ReadOn();
            return true;
        }
        // One click on the card is enough for a mark.
        if (IsMarking && _practice.HasPicked) _practice.Mark();
        return false;
    }

    /// <summary>Turns the page once it is done and the fight has come to where the next one belongs. Its words wait for the end of announcements.</summary>
    bool BringsNext()
    {
        if (!IsDue || !_practice.PrepareFor(Talk.Next)) return false;
        (Phase, _hasCalled) = (_practice.HasParted ? Phase.Reading : Phase.Page, false);
        _sideShow.End();
        Talk.GoOn();
        return true;
    }

    /// <summary>The player's first action in the real battle ends the lesson.</summary>
    public void Hear(Choice choice)
    {
        if (!choice.ByScript && Practice is null) Talk.Close();
    }

    /// <summary>Waits until the attack has been shown, and the player has the next turn.</summary>
    void Watch()
    {
        if (_practice.GoesOnCheering) return;
        Phase = Phase.Done;
        SpeakAhead();
    }

    void TurnPage()
    {
        var page = Talk.Page;
        if (Talk.IsFirst) _misses = 0;
        Practice?.Explain(page, Talk.IsFirst ? Talk.Task : null);
        switch (page.show)
        {
            case Dialog.Show.NONE or Dialog.Show.SHOVE or Dialog.Show.ORDER or Dialog.Show.PART:
                break;
            case Dialog.Show.BREAK_IN:
                BeginInEarnest();
                _breakIn.Begin();
                break;
            default:
                _sideShow.Add(page.show, Talk.Age);
                break;
        }
    }

    /// <summary>Shows the real battle. The opponents of the practice now watch from the wall.</summary>
    void BeginInEarnest()
    {
        (Phase, _panel.Root.Visible, _practice.Panel.Root.Visible) = (Phase.InEarnest, true, false);
        foreach (var body in _world.Bodies)
            if (_world.IsOwn(body.Fighter) && _practice.World.Bodies.FirstOrDefault(one => !one.HasLeft && _world.IsOwn(one.Fighter) && one.Name == body.Name) is { } other) body.Bars.TakeOver(other.Bars);
        _panel.Skills.IsAtRest = true;
        // Everybody is in place when this battle is seen for the first time.
        _world.Update(0, 0);
        // Announcements like "first blood" can be heard again.
        _game.Sound.GameStart();
    }

    void End()
    {
        if (Practice is not null) BeginInEarnest();
        _practice.Panel.Root.RemoveFromParent();
        _names.RemoveFromParent();
        Talk.Root.RemoveFromParent();
        _practice.Dispose();
        _panel.Skills.IsAtRest = _panel.Targets.IsLenient = false;
        _world.Headroom.Clear();
        _world.CameraWork.MostZoom = CameraWork.AskingZoom;
        if (_battle.gameEnd) return;
        _panel.News.Announce("NOW IT COUNTS!", 1.2f);
        _world.Moments.Ring();
        _game.Sound.PlaySFX("GAME_FIGHT");
    }

    /// <summary>The place of a part of the screen, or null while it isn't shown.</summary>
    public Rectangle? Find(string part) => part switch
    {
        "" => null,
        // Includes the arrow above the enemy's head.
        "enemy" when Panel.Find(part) is { } enemy => new(enemy.X - SideRoom, enemy.Y - MarkRoom, enemy.Width + 2 * SideRoom, enemy.Height + MarkRoom),
        _ when Practice is { } practice => practice.Find(part),
        _ => _panel.Find(part),
    };

    /// <summary>Celebrates the player's first attack in the real battle. It brings in the other enemies.</summary>
    public void Enjoy(Character fighter, ActionShow show)
    {
        if (Phase != Phase.InEarnest || !_world.IsOwn(fighter) || show.Kind != ActionKind.Attack) return;
        Phase = Phase.Struck;
        Applause.For(_world);
        _breakIn.CallOthers();
    }

    /// <summary>The ultimate that the player knows from the practice is locked now. In the turn after the first attack, a line says until when.</summary>
    void Promise()
    {
        var level = _battle.settings.UltimateLevel;
        if (Phase != Phase.Struck || _panel is not { IsOpen: true, News.IsShown: false }
            || _world.Turns.Current is not { } fighter || fighter.level >= level) return;
        Phase = Phase.Over;
        var promise = _practice.HasUsedUltimate ? "that was a taste. It's yours for good" : "it's yours";
        var more = _practice.Returned.Length > 0 ? $" {_practice.Returned}." : "";
        _world.Explanations?.Add(SavedKeys.LockExplained(_game.Session), () => $"<color=gold>ULTIMATE:</color> {promise} at level {level}.{more}");
        _panel.Skills.Beat("ultimate");
    }

    public void Dispose()
    {
        if (!IsOver) _practice.Dispose();
    }
}
