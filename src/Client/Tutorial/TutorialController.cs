using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Two people of the fight club explain the first battle, and guide one attack. Everything they talk about is done before the player's eyes:
/// first in a practice fight, and in the real one once the player has struck there.
/// </summary>
public sealed class TutorialController : IDialogueStage
{
    /// <summary>The curtain has parted when the first blow lands.</summary>
    const float Opening = .3f;

    /// <summary>How long all need to threaten each other, and from one jump to the next.</summary>
    const float ChallengeTime = .7f, JumpPause = .24f;

    /// <summary>When, after two have changed places, the turn goes on, when they are called back, and when they come.</summary>
    const float TurnPasses = .5f, CallBack = 1.3f, ComeBack = 1.8f;

    /// <summary>How often everybody jumps after the first blow in earnest, and when words may come.</summary>
    const int Jumps = 3;
    const float Joy = 2.2f;

    /// <summary>Over the head of somebody who is marked, and on both sides.</summary>
    const int MarkRoom = 84, FistRoom = 44;

    /// <summary>How much faster everything goes for whoever wants to read on.</summary>
    const float Haste = 6;

    readonly UIPlayCore _panel;
    readonly PlayCore _battle;
    readonly BattleWorld _world;
    bool _showsSkills, _isHurried;
    float _show;

    /// <param name="game">The running game.</param>
    /// <param name="panel">What lies over the battlefield.</param>
    /// <param name="battle">The real one.</param>
    /// <param name="world">Its picture.</param>
    /// <param name="practice">Is seen first.</param>
    /// <param name="root">Where the words go.</param>
    public TutorialController(GameHost game, UIPlayCore panel, PlayCore battle, BattleWorld world, PracticeFight practice, Panel root)
    {
        (_panel, _battle, _world, Practice, _show) = (panel, battle, world, practice, Opening);
        // The new coach comes into a hall where they are at it already, and goes nearer.
        world.Camera.Start(zoom: .96f, speed: 2);
        practice.Show(Dialog.Actor.FIRST, Dialog.Act.ATTACK);
        practice.Show(Dialog.Actor.ENEMY, Dialog.Act.ATTACK);
        Dialogue = new(game, Dialog.Read("STG000_0"), game.Session.userInfo?.playerName is { Length: > 0 } name ? name : "New Coach", this)
        {
            SkipQuestion = "This skips the whole lesson, and its fight counts as won. Are you sure?",
        };
        Dialogue.PageChanged += () =>
        {
            // From here on the player does it.
            if (Dialogue.Page.actionType != Dialog.ActionType.CLICK) EndPractice();
            if (Dialogue.Page.actionType == Dialog.ActionType.WAIT) CheerForCoach();
        };
        Dialogue.Skipped += battle.Victory;
        Dialogue.Finished += () =>
        {
            EndPractice();
            GoHome();
            root.Widgets.Remove(Dialogue.Root);
        };
        root.Widgets.Add(Dialogue.Root);
    }

    public DialoguePlayer Dialogue { get; }

    /// <summary>Is seen in place of the real battle until the player's first blow.</summary>
    public PracticeFight? Practice { get; private set; }

    /// <summary>Everything has been said. Until then the battle's keys do nothing.</summary>
    public bool IsOver => Dialogue.IsOver;

    /// <summary>Of what is shown. Whoever reads does so in peace.</summary>
    public float Pace => _isHurried && Practice?.HasLanded != true ? Haste : Dialogue.IsShown ? 1 : Practice?.Pace ?? 1;

    /// <summary>Words come when a blow, its number and its victim's fall have been seen, and in the real fight when it is the player's turn again.</summary>
    public bool IsActing => _show > 0 || _panel.IsAnnouncing
        || (Practice is { } practice ? practice.IsBusy || practice.World.HasMuchToSee : _world.HasMuchToSee || !_battle.IsWaitingForChoice && !_panel.IsAuto);

    public int Floor => _panel.Floor;

    public void Update(float seconds)
    {
        if (_battle.gameEnd) Dialogue.Close();
        _show -= seconds;
        _isHurried &= IsActing;
        Dialogue.Update(seconds);
        // Nobody's feet are hidden while there is a blow to see.
        _panel.IsAside = !IsOver && (!_showsSkills || !Dialogue.IsShown && Practice?.IsStirring != false);
        _panel.StandIn = Practice?.First;
        _panel.Explained = Dialogue.IsShown ? Dialogue.Page.target : "";
        _world.HasSpeakers = Dialogue.HasSpeakers;
        Practice?.World.HasSpeakers = Dialogue.HasSpeakers;
        if (Dialogue.HasSpeakers) Practice?.ClearAir();
        Practice?.Await(Dialogue.Announced);
        Practice?.Listen();
        Practice?.Light(Dialogue.IsShown ? Dialogue.Page.target : "", seconds);
    }

    public Rectangle? Find(string part) => part switch
    {
        _ when PracticeFight.IsBar(part) => Practice?.FindBars(part),
        // With the arrow that the field has for whoever can be struck.
        "enemy" when _panel.Find(part) is { } enemy => new(enemy.X - FistRoom, enemy.Y - MarkRoom, enemy.Width + 2 * FistRoom, enemy.Height + MarkRoom),
        _ => _panel.Find(part),
    };

    public IReadOnlyList<Rectangle> FindOthers(string part) => _panel.FindOthers(part);

    /// <summary>The places of a skill are lit on the field, too.</summary>
    public bool IsOnField(string part) => PracticeFight.IsBar(part) || part is "order" or "enemy" or "from" or "to";

    public void Hurry() => _isHurried = true;

    public Rectangle? Victim => Practice?.Victim;

    public IEnumerable<Rectangle> OtherVictims => Practice?.OtherVictims ?? [];

    public bool IsUsed(string part) => _panel.IsUsed(part);

    public bool IsKeyPressed(string part) => _panel.IsKeyPressed(part);

    public void Show(Dialog page, Point? place)
    {
        switch (page.act)
        {
            case Dialog.Act.OPEN_PANEL:
                _showsSkills = true;
                Practice?.SavesSpirit = true;
                break;
            case Dialog.Act.CHANGE_PLACES:
                ShowMove();
                break;
            case Dialog.Act.JUMP_IN_ORDER:
                foreach (var (turn, fighter) in _battle.fighterAttackQueueList.Index())
                    _world.After(turn * JumpPause, () => _world.Find(fighter)?.Rejoice());
                _show = JumpPause + _battle.fighterAttackQueueList.Count * JumpPause;
                break;
            case Dialog.Act.BUFF:
                // What a boost is worth shows when somebody is struck who has one.
                Practice?.Show(page.actor, page.act);
                Practice?.Show(Dialog.Actor.MATE, page.act);
                Practice?.Show(Dialog.Actor.ENEMY, Dialog.Act.ATTACK);
                break;
            case Dialog.Act.CHALLENGE:
                _world.Challenge();
                _show = ChallengeTime;
                break;
            case Dialog.Act.BELL:
                _panel.Announce("FIGHT!", 1.2f);
                _world.Ring();
                _world.Game.Sound.PlaySFX("UI_START");
                break;
            default:
                if (page.actor == Dialog.Actor.ENEMY) Practice?.Show(page.actor, page.act);
                else Practice?.Obey(page, _panel.FindPressed(page.target, place));
                break;
        }
    }

    /// <summary>The player's first blow in earnest is enjoyed before anybody speaks.</summary>
    void CheerForCoach()
    {
        _show = _world.UntilLanding + Joy;
        Applause.For(_world, Jumps);
    }

    /// <summary>Whatever the player does with what he has learned is a great moment as well.</summary>
    public void Enjoy(Character fighter, ActionShow show)
    {
        if (IsOver && _world.IsOwn(fighter) && show.Kind == ActionKind.Attack) Applause.For(_world);
    }

    /// <summary>Two change places, and the next one has the turn. As that was only shown, it is all taken back aloud.</summary>
    void ShowMove()
    {
        var order = _battle.fighterAttackQueueList.ToList();
        var pair = _world.Bodies.Where(body => _world.IsOwn(body.Fighter)).ToList();
        foreach (var body in pair) body.Visit(pair.Sum(static one => one.Fighter.positionInTeam) - body.Fighter.positionInTeam);
        if (order.Count > 1)
        {
            _world.Find(order[0])?.Tell("Turn used");
            _world.After(TurnPasses, () => PassTurn(order[1..]));
        }
        // Only the places: who is hurt was hurt in earnest.
        _world.After(CallBack, () => _panel.Announce("BACK TO YOUR PLACES!", ComeBack - CallBack + TurnPasses));
        _world.After(ComeBack, () =>
        {
            GoHome();
            PassTurn(order);
        });
        _show = ComeBack;

        void PassTurn(List<Character> coming)
        {
            if (IsOver || coming.Count == 0) return;
            _panel.ShowOrder(coming);
            _panel.ShowTurn(_world.Next = coming[0]);
        }
    }

    void GoHome()
    {
        foreach (var body in _world.Bodies) body.Visit(null);
    }

    void EndPractice()
    {
        if (Practice is null) return;
        // The real ones are fresh: the player hears why, and sees them recover.
        if (!IsOver && Practice.IsAnybodyHurt) PracticeFight.CallBack(_panel);
        foreach (var body in _world.Bodies)
            if (Practice.World.Bodies.FirstOrDefault(one => (one.Fighter.side, one.Slot) == (body.Fighter.side, body.Slot)) is { } tired) body.RecoverFrom(tired);
        Practice.Dispose();
        Practice = null;
        // The first to fall in earnest is announced again.
        _world.Game.Sound.GameStart();
    }
}
