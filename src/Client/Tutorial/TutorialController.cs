using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Two people of the fight club explain the first battle while the player fights: in a practice fight, where whatever he does brings their next words, and once in the real one.
/// </summary>
public sealed class TutorialController
{
    /// <summary>From a blow that has landed to the words after it.</summary>
    const float Breath = .2f;

    /// <summary>How long it is called out that the next blow is no practice: everybody is fresh for it.</summary>
    const float EarnestTime = 1.1f;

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
    readonly Func<IReadOnlySet<Dialog.Act>, PlayCore?, PracticeFight> _practise;
    readonly Panel _place = new();

    /// <summary>What has been explained.</summary>
    readonly HashSet<Dialog.Act> _told = [];

    PracticeFight _practice = null!;
    bool _isDue, _isClicked, _hasEnjoyed;
    float _quiet, _show;

    /// <param name="panel">What lies over the battlefield.</param>
    /// <param name="battle">The real one.</param>
    /// <param name="world">Its picture.</param>
    /// <param name="practise">Begins a practice fight, or goes on with one from where the real one is. It knows what has been explained.</param>
    /// <param name="root">Where the words go.</param>
    public TutorialController(GameHost game, UIPlayCore panel, PlayCore battle, BattleWorld world, Func<IReadOnlySet<Dialog.Act>, PlayCore?, PracticeFight> practise, Panel root)
    {
        (_game, _panel, _battle, _world, _practise) = (game, panel, battle, world, practise);
        // The new coach comes into a hall where they are at it already, and goes nearer.
        world.Camera.Start(zoom: .96f, speed: 2);
        panel.Root.Visible = panel.HasAuto = false;
        Practise(null);
        Talk = new(game, Dialog.Read("STG000_0"), game.Session.userInfo?.playerName is { Length: > 0 } name ? name : "New Coach");
        Talk.PageChanged += TurnPage;
        Talk.Skipped += battle.Victory;
        Talk.Finished += End;
        root.With(_place, Talk.Root);
    }

    public Talk Talk { get; }

    /// <summary>Is seen in place of the real battle, but for the one blow that the player strikes there meanwhile.</summary>
    public PracticeFight? Practice => !IsOver && Talk.Page.actionType == Dialog.ActionType.CLICK ? _practice : null;

    /// <summary>Everything has been said.</summary>
    public bool IsOver => Talk.IsOver;

    void Practise(PlayCore? real)
    {
        var knockOuts = _practice?.KnockOuts ?? 0;
        _practice?.Dispose();
        _practice = _practise(_told, real);
        _practice.KnockOuts = knockOuts;
        _practice.Acted += choice =>
        {
            // Nobody loses words that he had no time to read.
            if (_practice.IsWanted(choice)) _isDue |= Talk.Page.act != Dialog.Act.NONE || Talk.HasBeenRead;
        };
        _place.Widgets.Clear();
        _place.Widgets.Add(_practice.Panel.Root);
    }

    /// <param name="seconds">Of the player.</param>
    /// <param name="time">Of the battle.</param>
    public void Update(float seconds, float time)
    {
        if (_battle.gameEnd) Talk.Close();
        if (IsOver) return;
        var (page, practice) = (Talk.Page, Practice);
        Talk.GivesWay = practice is null ? _panel.IsAnnouncing : practice.IsOpening || practice.IsGreat || practice.Panel.IsAnnouncing;
        Talk.Update(seconds, Find(page.target), page.actionType == Dialog.ActionType.TARGET_CLICK || page.act != Dialog.Act.NONE && practice?.IsStriking == false);
        if (practice is not null) Lead(practice, seconds, time);
        else if (page.actionType == Dialog.ActionType.WAIT) Watch(time);
        else if (!_game.Screen.HasPopup) Guide(page);
    }

    /// <summary>The player fights as he likes. What he does brings the next words once they could be read. A click on these brings them, too, and takes no turn: somebody else answers it.</summary>
    void Lead(PracticeFight practice, float seconds, float time)
    {
        practice.Explain(Talk.Page.target, seconds);
        if (!_game.Screen.HasPopup)
        {
            if (Talk.IsClicked)
            {
                if (Talk.IsComplete) _isClicked |= Talk.CanGoOn;
                else Talk.Complete();
            }
            else if (_game.Input.WantsToGoOn)
            {
                if (!Talk.IsComplete) Talk.Complete();
                else _isDue |= practice.Wanted == Dialog.Act.NONE || !practice.CanBeDone;
            }
        }
        practice.Update(seconds, time);
        if (_isClicked) practice.Answer();
        // First the blow, then the words.
        _quiet = practice.IsStriking ? 0 : _quiet + time;
        if (!_isClicked && (!_isDue || _quiet < Breath)) return;
        _isDue = _isClicked = false;
        Talk.GoOn();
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
        if (page.act != Dialog.Act.NONE) _told.Add(page.act);
        _practice.Wanted = page.act;
        switch (page.show)
        {
            case Dialog.Show.ORDER:
                foreach (var (turn, fighter) in _practice.Order.Index())
                    _practice.World.After(turn * JumpPause, () => _practice.World.Find(fighter)?.Rejoice());
                break;
            case Dialog.Show.CHALLENGE:
                _practice.World.Challenge();
                break;
        }
        if (page.actionType == Dialog.ActionType.WAIT)
        {
            _show = Math.Max(page.delayTime, _world.UntilLanding + Joy);
            Applause.For(_world, Jumps);
        }
        if (_panel.Root.Visible == Practice is not null) ChangeFights(isReal: Practice is null);
    }

    /// <summary>Everybody goes on as he is in the other fight, and his bars move there from where they were.</summary>
    void ChangeFights(bool isReal)
    {
        // The blow that counted is not forgotten.
        if (!isReal) Practise(_battle);
        (_panel.Root.Visible, _practice.Panel.Root.Visible) = (isReal, !isReal);
        var (from, to) = isReal ? (_practice.World, _world) : (_world, _practice.World);
        foreach (var body in to.Bodies)
            if (from.Bodies.FirstOrDefault(one => !one.HasLeft && (one.Fighter.side, one.Name) == (body.Fighter.side, body.Name)) is { } other) body.TakeOver(other);
            // Somebody else comes back into the ring.
            else to.Films.Play("smoke", body, .75f);
        if (isReal && !IsOver) _panel.Announce("NOW IT COUNTS!", EarnestTime);
        // The first to fall in earnest is announced again.
        _game.Sound.GameStart();
    }

    void End()
    {
        if (!_panel.Root.Visible) ChangeFights(isReal: true);
        _practice.Panel.Root.RemoveFromParent();
        Talk.Root.RemoveFromParent();
        _practice.Dispose();
        _panel.HasAuto = true;
        if (_battle.gameEnd) return;
        _panel.Announce("FIGHT!", 1.2f);
        _world.Ring();
        _game.Sound.PlaySFX("UI_START");
    }

    /// <summary>Where a part of the screen is that a page is about; null while it isn't there.</summary>
    public Rectangle? Find(string part) => part switch
    {
        "" => null,
        _ when Practice is { } practice => PracticeFight.IsBar(part) ? practice.FindBars(part) : practice.Panel.Find(practice.Wanted == Dialog.Act.NONE ? part : PracticeFight.PartOf(practice.Wanted)),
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
