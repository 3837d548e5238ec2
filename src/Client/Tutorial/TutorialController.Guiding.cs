using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// What the player does while a page asks for an action. Every click is answered, also those beside it.
public sealed partial class TutorialController
{
    /// <summary>After so many other actions than the one that a page asks for, the lesson goes on without it. With as many clicks beside it, it is done for the player.</summary>
    const int Patience = 2;

    /// <summary>The last answer to a click beside what was asked for.</summary>
    Widget? _answer;

    /// <summary>How often the player has done something else than the page asks for, and how often he has clicked beside it.</summary>
    int _otherActs, _misses;

    /// <summary>What clicks into nothing have done for the player.</summary>
    readonly HashSet<Dialog.Act> _given = [];

    /// <summary>The player has clicked on nothing that could be used.</summary>
    bool IsBesideAll => _game.Input.WasPressed && !_game.Screen.IsPointerOverWidget && !Panel.CanStrike;

    /// <summary>Where a page asks for an action, the first click beside it only shows where it is.</summary>
    bool CallsForAct()
    {
        if (_hasCalled || Practice is not { Wanted: not Dialog.Act.NONE, Panel.HasToChoose: true }) return false;
        ShowWhatIsMeant(Talk.Task);
        return _hasCalled = true;
    }

    /// <summary>Answers a click beside what a page asks for: that jumps, and a line names it.</summary>
    void ShowWhatIsMeant(Dialog task)
    {
        Talk.Call();
        Panel.Beat(_practice.PartOf(task));
        _answer = _game.Screen.Toast(_practice.SayWhatIsMeant(task));
    }

    /// <summary>
    /// Acts for a player who clicks into nothing, but only once in each way. After that he is shown what to click, because no other fight lets him get away with it.
    /// Whoever keeps clicking on an opponent only strikes, and nobody uses his first ultimate without choosing it.
    /// </summary>
    void ActForPlayer()
    {
        if (Panel.Chosen is { skillAttackType: SkillCore.SkillAttackType.Attack } && Panel.StrikePointed()) return;
        if (_practice.Wanted != Dialog.Act.ULTIMATE && _given.Add(_practice.Wanted)) Panel.Act();
        else if (_practice.Wanted == Dialog.Act.NONE) SayHowToStrike();
        else ShowWhatIsMeant(Talk.Task);
    }

    void SayHowToStrike() => _answer = _game.Screen.Toast("Only who has an arrow can be hit. Click there, or press SPACE.");

    /// <summary>Answers a click beside all targets while there are no words. In practice, the second one strikes.</summary>
    void AnswerBlindClick()
    {
        if (Panel is not { IsOpen: true, IsAnnouncing: false } || !IsBesideAll) return;
        if (Practice is not null && ++_misses >= Patience)
        {
            _misses = 0;
            ActForPlayer();
        }
        // A fighter who isn't a target may have been clicked for its details.
        else if (Practice is not null || _world.FighterAt(_game.Input.Position, []) is null)
            SayHowToStrike();
    }

    /// <summary>
    /// Notes an action of the player in practice. What the words ask for, if they do, brings the next ones, and so does the second action of another kind.
    /// Only places have to be changed, because nobody can attack before that.
    /// </summary>
    void Hear()
    {
        var task = Talk.Task;
        if (IsOver || task.actionType == Dialog.ActionType.WAIT || task.target == "enemy") return;
        Talk.Complete();
        _game.Screen.EndToast(_answer);
        var isDone = _practice.Wanted == Dialog.Act.NONE || ++_otherActs >= Patience && _practice.Wanted != Dialog.Act.MOVE;
        if (!isDone) Talk.PutAside();
        else if (task.actionType == Dialog.ActionType.CLICK) _isDue = true;
        else _practice.Forgo();
        _practice.Coming = _isDue ? Talk.ComingAct : task.act;
    }

    /// <summary>Shows the player where to click for an attack.</summary>
    void Guide(Dialog task)
    {
        var part = _practice.PartOf(task);
        // The next page asks for a target, whatever the player strikes with.
        if (_otherActs >= Patience)
        {
            if (Panel.IsOpen) Talk.GoOn();
            return;
        }
        var isMissed = !Talk.GivesWay && !Talk.IsClicked && IsBesideAll && Find(part)?.Contains(_game.Input.Position) != true;
        // The right click leads on at once, but Space first completes the text.
        if ((Talk.IsComplete || Talk.GivesWay || !_game.Input.WantsToGoOn) && Panel.IsUsed(part, isMissed && ++_misses >= Patience))
        {
            _game.Screen.EndToast(_answer);
            _game.Sound.PlaySFXFromPath(task.sftPath, 1);
            // The next arrow may point at somebody who still speaks.
            World.EndWords();
            Talk.GoOn();
        }
        // There is no text yet while something is announced.
        else if (!Talk.IsComplete && !Talk.GivesWay && (Talk.IsClicked || _game.Input.WantsToGoOn)) Talk.Complete();
        else if (isMissed || Talk.IsClicked) ShowWhatIsMeant(task);
    }
}
