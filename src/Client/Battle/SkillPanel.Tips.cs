using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle;

// What a beginner hears at the right moment.
public sealed partial class SkillPanel
{
    /// <summary>In so many stages an arrow shows what a tip is about.</summary>
    const int StagesWithArrow = 5;

    /// <summary>So much harder a blow must be for its damage to say why it is worth its price.</summary>
    const float ClearGain = 1.25f;

    const int ArrowSize = 60, ArrowHop = 8;

    const float CallDelay = .4f;

    Widget _arrow = null!;

    /// <summary>The button that the tip of the moment is about.</summary>
    Widget? _advised;

    bool _hasCalled;

    StagePlace? Stage => _fighter.Core.Kind.IsStage ? StagePlace.Find(_fighter.Core.currentStage?.stageId ?? "") : null;

    /// <summary>In the first district a player still learns.</summary>
    bool IsBeginner => Stage is { Zone: 1 };

    /// <summary>What he has saved spirit for, until he chooses it: the hardest blow before anything else.</summary>
    (string Text, Widget Button)? SpiritTip(SkillCore.Skill? chosen)
    {
        if (!IsBeginner || chosen is not { magnitue4: <= 0 }) return null;
        var button = _buttons.Where(button => button.Skill is { magnitue4: > 0 } skill && _targets.GetRefusal(skill).Length == 0
            // Nobody is told to pay for less.
            && (skill.maxDamage <= 0 || Weigh(skill) > Weigh(chosen))).MaxBy(button => Weigh(button.Skill!));
        if (button?.Skill is not { } dear) return null;
        if (_fighter.Core.TurnsUntilBurnOut(_fighter) < 2) return ($"<color=yellow>Full spirit burns out after this turn: use {dear.name} now.", button);
        var isHarder = chosen.maxDamage > 0 && Weigh(dear) > ClearGain * Weigh(chosen);
        var gain = isHarder ? $": {SkillDetail.Damage(dear, _fighter)} DMG{(dear.IsArea ? " to all" : "")}, not {SkillDetail.Damage(chosen, _fighter)}" : " now";
        return ($"<color=spirit>There is enough spirit for {dear.name}{gain}.", button);
    }

    /// <summary>A blow that hits all counts twice.</summary>
    int Weigh(SkillCore.Skill skill) => skill.maxDamage <= 0 ? 0 : SkillDetail.GetDamage(skill, _fighter).High * (skill.IsArea ? 2 : 1);

    /// <summary>The first strong skill that can be paid in a fight says so itself.</summary>
    void CallStrongSkill()
    {
        if (_hasCalled || _advised is not SkillButton button) return;
        _hasCalled = true;
        // When the panel has come.
        _game.Clock.After(button, CallDelay, button.Beat);
    }

    /// <summary>Who belongs where.</summary>
    (string Text, Widget Button)? PlaceTip()
    {
        if (!CanMove || !IsBeginner || _fighter.fighter is not { } own || _fighter.isInGoodPosition()) return null;
        // A small team has no place further back.
        var places = _targets.SayPlaces(place => own.GetClassPosition()[place] == 'o');
        var can = Offered.Any(skill => _targets.GetRefusal(skill).Length == 0) ? "fights best" : "can do nothing here, only";
        return places.Length == 0 ? null : ($"<color=yellow>{own.class_name} {can} {places}: MOVE there.", _move);
    }

    /// <summary>The arrow stands over the panel, where it hides no words.</summary>
    void PointAtAdvised()
    {
        // Where somebody explains the skills there is an arrow of his.
        _arrow.Visible = _advised is not null && _targets.IsOpen && _world.HasPlayer && Stage is { Number: <= StagesWithArrow };
        if (_arrow.Visible) _arrow.At(_advised!.Left + (_advised.Width!.Value - ArrowSize) / 2, -ArrowSize - ArrowHop + (int)(ArrowHop * MathF.Sin((float)_game.Clock.Now * 7)));
    }
}
