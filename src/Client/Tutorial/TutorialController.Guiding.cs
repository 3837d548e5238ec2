using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// What the player does while a page asks for an action. Every click is answered, also those beside it.
public sealed partial class TutorialController
{
    public const string HowToStrike = "Click a fighter with an arrow, or press SPACE.", HowToReadOn = "Click, or press SPACE.";

    /// <summary>With so many clicks beside everything in one turn, the fighter chooses for itself.</summary>
    const int Patience = 3;

    /// <summary>The last answer to a click beside what was asked for.</summary>
    Widget? _answer;

    /// <summary>How often the player has clicked beside everything since the last action.</summary>
    int _misses;

    /// <summary>The player has clicked on nothing that could be used.</summary>
    bool IsBesideAll => _game.Input.WasPressed && !_game.Screen.IsPointerOverWidget && !Panel.CanStrike;

    /// <summary>Where a page asks for an action, the first click on its words only shows where that is.</summary>
    bool CallsForAct()
    {
        if (_hasCalled || Practice is not { IsAwaited: true }) return false;
        ShowWhatIsMeant();
        return _hasCalled = true;
    }

    /// <summary>Answers a click beside what can be used: that jumps, and a line names it. A team-mate who was clicked shakes.</summary>
    void ShowWhatIsMeant()
    {
        var task = Talk.Task;
        Talk.Call();
        Panel.Skills.Beat(_practice.PartOf(task));
        var pointed = _practice.Exercise is { Act: Dialog.Act.MOVE } ? null : World.FighterAt(_game.Input.Position, []);
        var mate = pointed is not null && World.IsOwn(pointed) ? World.Find(pointed) : null;
        mate?.Posture.Refuse();
        _answer = _game.Screen.Toast((mate is null ? "" : $"{mate.Name} is on your side. ") + _practice.SayWhatIsMeant(task));
    }

    /// <summary>
    /// Answers a click beside everything, on all pages in the same way: it never strikes, but says what to click. If that doesn't help, the fighter chooses for itself.
    /// Nobody uses his first ultimate like that.
    /// </summary>
    void AnswerMiss()
    {
        if (++_misses < Patience)
        {
            ShowWhatIsMeant();
            return;
        }
        var fighter = World.Turns.Current;
        if (_practice.Exercise?.Act == Dialog.Act.ULTIMATE) Panel.Choice.Strike();
        else Panel.Choice.Act();
        SayWhoChooses(fighter);
    }

    void SayWhoChooses(Character? fighter)
    {
        _misses = 0;
        if (fighter is not null) _answer = _game.Screen.Toast($"{World.NameOf(fighter)} won't wait any longer!");
    }

    /// <summary>Answers a click beside all targets while there are no words.</summary>
    void AnswerBlindClick()
    {
        if (Panel is not { IsOpen: true, News.IsShown: false } || !IsBesideAll) return;
        if (Practice is not null) AnswerMiss();
        // A fighter who isn't a target may have been clicked for its details.
        else if (_world.FighterAt(_game.Input.Position, []) is null) _answer = _game.Screen.Toast(HowToStrike);
    }

    /// <summary>Notes an action of the player in practice. What the words ask for, if they do, brings the next ones.</summary>
    void Hear()
    {
        var task = Talk.Task;
        if (IsOver || task.actionType == Dialog.ActionType.WAIT || task.target == "enemy") return;
        Talk.PutAside();
        _misses = 0;
        _game.Screen.EndToast(_answer);
        if (_practice.Exercise is null && task.actionType == Dialog.ActionType.CLICK && Phase == Phase.Page) Phase = Phase.Done;
        _practice.Coming = IsDue ? Talk.ComingAct : IsMarking ? Dialog.Act.MARK : task.act;
        if (IsDue) SpeakAhead();
    }

    /// <summary>Shows the player where to click for an attack.</summary>
    void Guide(Dialog task)
    {
        var part = _practice.PartOf(task);
        // The next page asks for a target, whatever the player strikes with.
        if (_practice.IsRefused)
        {
            if (Panel.IsOpen) Talk.GoOn();
            return;
        }
        var isMissed = !Talk.GivesWay && !Talk.IsClicked && IsBesideAll && Find(part)?.Contains(_game.Input.Position) != true;
        if (isMissed && Panel.Choice.StrikePointed()) return;
        // Here, a click on the words doesn't lead on either.
        isMissed |= Talk.IsClicked;
        var (isLeft, fighter) = (isMissed && ++_misses >= Patience, World.Turns.Current);
        if (Panel.Choice.IsUsed(part, isLeft))
        {
            _game.Screen.EndToast(_answer);
            if (isLeft) SayWhoChooses(fighter);
            _game.Sound.PlaySFXFromPath(task.sftPath, 1);
            // The next arrow may point at somebody who still speaks.
            World.EndWords();
            Talk.GoOn();
        }
        else if (isMissed) ShowWhatIsMeant();
    }
}
