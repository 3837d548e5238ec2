using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Two people of the fight club explain the first battle while the player fights: at first against friends, and from the blow on that he is shown in the real one. They speak when his turn has come, and he reads and strikes as he likes.
/// </summary>
public sealed class TutorialController
{
    /// <summary>How long it is called out that the next blow is no practice.</summary>
    const float EarnestTime = 1.1f;

    /// <summary>When the first of the others is there, and from one to the next.</summary>
    const float FirstBreaksIn = .35f, NextBreaksIn = .4f;

    /// <summary>From one jump to the next.</summary>
    const float JumpPause = .24f;

    /// <summary>How often everybody jumps after the first blow in earnest, and when words may come.</summary>
    const int Jumps = 3;
    const float Joy = 2.2f;

    /// <summary>Over the head of somebody who is marked, and on both sides.</summary>
    const int MarkRoom = 84, SideRoom = 44;

    readonly GameHost _game;
    readonly UIPlayCore _panel;
    readonly PlayCore _battle;
    readonly BattleWorld _world;
    readonly PracticeFight _practice;
    bool _isDue, _hasEnjoyed;
    int _deeds, _sparred;
    float _show;

    /// <param name="panel">What lies over the battlefield.</param>
    /// <param name="battle">The real one.</param>
    /// <param name="world">Its picture.</param>
    /// <param name="practice">Comes before it.</param>
    /// <param name="root">Where the words go.</param>
    public TutorialController(GameHost game, UIPlayCore panel, PlayCore battle, BattleWorld world, PracticeFight practice, Panel root)
    {
        (_game, _panel, _battle, _world, _practice) = (game, panel, battle, world, practice);
        // The new coach comes into a hall where they are at it already, and goes nearer.
        world.Camera.Start(zoom: .96f, speed: 2);
        panel.Root.Visible = panel.HasAuto = false;
        practice.Acted += Hear;
        Talk = new(game, Dialog.Read("STG000_0"), game.Session.userInfo?.playerName is { Length: > 0 } name ? name : "New Coach");
        Talk.PageChanged += TurnPage;
        Talk.Skipped += battle.Victory;
        Talk.Finished += End;
        root.With(practice.Panel.Root, Talk.Root);
    }

    public Talk Talk { get; }

    /// <summary>Is seen in place of the real battle until that begins.</summary>
    public PracticeFight? Practice => _panel.Root.Visible ? null : _practice;

    /// <summary>Everything has been said.</summary>
    public bool IsOver => Talk.IsOver;

    /// <summary>In the real fight nobody strikes yet, or only where the player is shown.</summary>
    public bool IsGuiding => !IsOver && (Practice is not null || Talk.Page.actionType != Dialog.ActionType.CLICK || HoldsLast);

    /// <summary>The last opponent waits until everything has been said.</summary>
    bool HoldsLast => Practice is null && _battle.player2.fighterList.Count(static enemy => enemy.IsStanding) < 2;

    UIPlayCore Panel => Practice?.Panel ?? _panel;

    BattleWorld World => Practice?.World ?? _world;

    /// <summary>It is the player's turn, and nothing else is to be seen.</summary>
    bool IsCalm => Panel is { IsOpen: true, IsAnnouncing: false } && World.Star is null;

    /// <param name="seconds">Of the player.</param>
    /// <param name="time">Of the battle.</param>
    public void Update(float seconds, float time)
    {
        if (_battle.gameEnd) Talk.Close();
        if (IsOver) return;
        var page = Talk.Page;
        Talk.GivesWay = !IsCalm || _isDue;
        Panel.IsQuiet = Talk.IsThere;
        Talk.Update(seconds, Find(Talk.Part), page.actionType == Dialog.ActionType.TARGET_CLICK || Practice is { Wanted: not Dialog.Act.NONE });
        if (page.actionType == Dialog.ActionType.WAIT) Watch(time);
        else if (_game.Screen.HasPopup) Practice?.Update(seconds, time);
        else if (page.actionType == Dialog.ActionType.TARGET_CLICK) Guide(page);
        else Lead(seconds, time);
    }

    /// <summary>The player fights as he likes, and what he does brings the next words when his turn has come again. A click on the words brings them at once and takes no turn: somebody else answers it.</summary>
    void Lead(float seconds, float time)
    {
        // Whoever waits for the last word can't strike: every click and key goes on.
        var isClicked = Talk.IsClicked || Talk.IsThere && HoldsLast && (_game.Input.WantsToGoOn || _game.Input.WasPressed && !_game.Screen.IsPointerOverWidget);
        if (isClicked && !Talk.IsComplete) Talk.Complete();
        else if (isClicked && Talk.CanGoOn)
        {
            Answer();
            _isDue = true;
        }
        Practice?.PointAt(Talk.IsThere ? Talk.Part : "", seconds);
        Practice?.Update(seconds, time);
        if (!_isDue || !IsCalm && Practice?.IsOver != true) return;
        if (Talk.Next?.actionType == Dialog.ActionType.TARGET_CLICK && Practice is { IsOver: false } practice)
        {
            practice.Part();
            return;
        }
        (_isDue, _deeds) = (false, 0);
        Talk.GoOn();
    }

    /// <summary>The player has let somebody do something. Whoever reads and strikes meanwhile loses no words; whoever presses on goes on.</summary>
    public void Hear(Choice choice)
    {
        if (IsOver || choice.ByScript || Talk.Page.actionType != Dialog.ActionType.CLICK) return;
        var isHurried = _game.Input.WantsToGoOn;
        if (isHurried) Talk.Complete();
        _isDue |= Practice is not { Wanted: not Dialog.Act.NONE } && (isHurried || _practice.HasObeyed || Talk.HasBeenRead || ++_deeds > 1);
        if (Talk.Next is { } next) _practice.Coming = _isDue ? next.act : Talk.Page.act;
    }

    /// <summary>Somebody who has no turn answers the coach: a blow at the air, and whoever stands opposite draws back.</summary>
    void Answer()
    {
        var world = World;
        var idle = world.Bodies.Where(body => body is { IsActing: false, IsDown: false, HasLeft: false } && body.Fighter != world.Turn).ToList();
        if (idle.Count == 0) return;
        var one = idle[_sparred++ % idle.Count];
        one.Spar();
        _game.Sound.PlaySFX("GAME_MISS");
        world.After(FighterBody.SparTime, () => world.Bodies.FirstOrDefault(other => other.LooksRight != one.LooksRight && other.Slot == one.Slot)?.Flinch());
    }

    /// <summary>Once the player is shown where to press, in earnest.</summary>
    void Guide(Dialog page)
    {
        // Whoever uses what is asked for needn't read on. A key that goes on completes the words first.
        if ((Talk.IsComplete || Talk.GivesWay || !_game.Input.WantsToGoOn) && _panel.IsUsed(page.target))
        {
            _game.Sound.PlaySFXFromPath(page.sftPath, 1);
            Talk.GoOn();
        }
        // While it is called out that it counts there is nothing to complete yet.
        else if (!Talk.IsComplete && !Talk.GivesWay && (Talk.IsClicked || _game.Input.WantsToGoOn)) Talk.Complete();
        else if (_game.Input.WasPressed && Find(page.target)?.Contains(_game.Input.Position) == false) Talk.Call();
    }

    /// <summary>The player's first blow in earnest is enjoyed before anybody speaks.</summary>
    void Watch(float time)
    {
        _show -= time;
        if (_show <= 0 && !_world.HasMuchToSee && _battle.IsWaitingForChoice) Talk.GoOn();
    }

    void TurnPage()
    {
        var page = Talk.Page;
        Practice?.Explain(page);
        switch (page.show)
        {
            case Dialog.Show.ORDER:
                foreach (var (turn, fighter) in _battle.fighterAttackQueueList.Index())
                    _world.After(turn * JumpPause, () => _world.Find(fighter)?.Rejoice());
                break;
            case Dialog.Show.CHALLENGE:
                World.Challenge();
                break;
        }
        if (page.actionType == Dialog.ActionType.TARGET_CLICK && Practice is not null) BeginInEarnest();
        if (page.actionType != Dialog.ActionType.WAIT) return;
        _show = Math.Max(page.delayTime, _world.UntilLanding + Joy);
        Applause.For(_world, Jumps);
    }

    /// <summary>The friends have gone to the wall, and those break in who mean it.</summary>
    void BeginInEarnest()
    {
        (_panel.Root.Visible, _practice.Panel.Root.Visible) = (true, false);
        foreach (var body in _world.Bodies)
            if (!_world.IsOwn(body.Fighter)) BreakIn(body);
            else if (_practice.World.Bodies.FirstOrDefault(one => !one.HasLeft && _world.IsOwn(one.Fighter) && one.Name == body.Name) is { } other) body.TakeOver(other);
        if (IsOver) return;
        _panel.Announce("NOW IT COUNTS!", EarnestTime);
        // The first to fall in earnest is announced again.
        _game.Sound.GameStart();
    }

    void BreakIn(FighterBody body)
    {
        if (IsOver) return;
        var delay = FirstBreaksIn + body.Slot * NextBreaksIn;
        body.BreakIn(delay);
        _world.After(delay, () =>
        {
            _world.Camera.Shake(30);
            _game.Sound.PlaySFX("GAME_HIT_HEAVY");
            if (body.Slot == 0) ((IFighterLook)body).Speak("Nice club. It's ours now!");
        });
    }

    void End()
    {
        if (Practice is not null) BeginInEarnest();
        _practice.Panel.Root.RemoveFromParent();
        Talk.Root.RemoveFromParent();
        _practice.Dispose();
        _panel.HasAuto = true;
        _panel.IsQuiet = false;
        if (_battle.gameEnd) return;
        _panel.Announce("FIGHT!", 1.2f);
        _world.Ring();
        _game.Sound.PlaySFX("UI_START");
    }

    /// <summary>Where a part of the screen is that a page is about; null while it isn't there.</summary>
    public Rectangle? Find(string part) => part switch
    {
        "" => null,
        _ when Practice is { } practice => practice.Find(part),
        // With the arrow that the field has for whoever can be struck.
        "enemy" when _panel.Find(part) is { } enemy => new(enemy.X - SideRoom, enemy.Y - MarkRoom, enemy.Width + 2 * SideRoom, enemy.Height + MarkRoom),
        _ => _panel.Find(part),
    };

    /// <summary>The first thing that the player does with what he has learned is a great moment.</summary>
    public void Enjoy(Character fighter, ActionShow show)
    {
        if (!IsOver || _hasEnjoyed || !_world.IsOwn(fighter) || show.Kind != ActionKind.Attack) return;
        _hasEnjoyed = true;
        Applause.For(_world);
    }

    public void Dispose()
    {
        if (!IsOver) _practice.Dispose();
    }
}
