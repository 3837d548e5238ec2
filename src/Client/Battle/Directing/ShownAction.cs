using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle.Directing;

/// <summary>The action that the field shows. The rules have settled it already, so everything else waits for its blows.</summary>
public sealed class ShownAction(BattleWorld world)
{
    /// <summary>Up to the first weight, a blow is over quickly, and the camera doesn't care. From the second one on it throws sparks and jolts the camera.</summary>
    public const float WeakWeight = .27f, HeavyWeight = .42f;

    /// <summary>Seconds after the last blow for reactions to it: a counter, words, a fall.</summary>
    const float AnswerTime = .3f;

    double _landing, _lastBlow, _home;
    bool _isUnweighed, _isWeak;

    /// <summary>The fighter who acts, and with what.</summary>
    public FighterBody? Star { get; private set; }
    public SkillCore.Skill? Skill { get; private set; }

    /// <summary>An ultimate or a super move, or it is time for the last blow of a team combination.</summary>
    public bool IsGreat { get; internal set; }
    public bool IsCombination { get; private set; }
    public bool IsPlain => !IsGreat && !IsCombination;

    /// <summary>A plain blow that takes hardly anything.</summary>
    public bool IsWeakBlow => _isWeak && Star is not null;

    /// <summary>The action has beaten a fighter, and its last blow has shaken the floor.</summary>
    internal bool HasBeaten { get; set; }
    internal bool HasQuaked { get; set; }

    /// <summary>How many blows each target takes.</summary>
    public int BlowCount { get; private set; } = 1;

    /// <summary>No further blow is to come: two of them are never so near to each other.</summary>
    public bool IsLastBlow => BlowCount == 1 || UntilLastBlow < .06f;

    /// <summary>The damage that has been seen so far, the number of blows that took it, and whether the player's team was hit.</summary>
    public (int Damage, int Numbers, bool IsOwn) Dealt { get; private set; }

    /// <summary>Seconds until it reaches its targets. Its effects are shown only then.</summary>
    public float UntilLanding => world.Until(_landing);

    /// <summary>Seconds until the last blow is seen. Beaten fighters stand until then.</summary>
    public float UntilLastBlow => world.Until(_lastBlow);

    /// <summary>Seconds until fighters are back in their places after a great move, and there is room for words.</summary>
    public float UntilHome => world.Until(_home);

    /// <summary>The last blow and the reactions to it have been shown. The attacker may still be on its way back.</summary>
    public bool HasPlayed => Star is null || UntilHome <= 0 && world.Until(_lastBlow + AnswerTime) <= 0;

    /// <summary>Something hits the targets at this moment of a skill.</summary>
    public static bool IsBlow(SkillCore.Effect moment) => moment.vfxDataList.Exists(static effect => effect.vfxType == VFXCore.VFXType.Hit);

    /// <summary>Directs camera and light for an action that begins, and plans its blows.</summary>
    public void Begin(FighterBody body, ActionShow show)
    {
        world.Planned.End(striker: body);
        world.EndWords();
        // Older words must not lie over the blow.
        world.GiveWay(Canvas.Bounds);
        var skill = show.Skill;
        (Star, Skill, IsGreat, IsCombination) = (body, skill, show.Kind == ActionKind.Ultimate, show.Kind == ActionKind.Combination);
        (_isWeak, HasBeaten, HasQuaked, Dealt) = (false, false, false, default);
        if (world.IsOwn(body.Fighter)) world.Deeds.Add(new(body.Fighter, skill.name, 0));
        var blows = skill.effectList.FindAll(IsBlow);
        // In a combination, each attacker's damage has a number of its own.
        BlowCount = IsCombination ? 1 : Math.Max(1, IsGreat ? world.Great.CountBlows(body, skill) + (skill.damageDelay > 0 ? 1 : 0) : blows.Count);
        var length = IsGreat ? (world.Great.CountBlows(body, skill) - 1) * show.Pause : blows.Count > 0 ? blows[^1].timeStart - skill.Landing : 0;
        _landing = world.Now + show.Landing;
        _lastBlow = Math.Max(_landing, world.Now + show.FirstBlow + length);
        // The victims of a great move have to recover first.
        if (!IsPlain) _home = Math.Min(IsGreat ? world.Now + show.End : double.MaxValue, _lastBlow + 1.1f);
        if (IsGreat) world.Great.ShowUltimate(body, show);
        else if (IsCombination) world.Great.ShowCombination(body, show);
        else if (show.Kind == ActionKind.Cast)
        {
            world.CameraWork.Look(-body.Away * (skill.useOnSide == SkillCore.SideName.Enemy ? .8f : -3.6f), 1.3f, 9);
            world.Light.Dim(.35f);
        }
        else _isUnweighed = true;
    }

    /// <summary>Brings camera and light nearer to a heavier blow. Its weight is known once the rules have settled it, before the next picture.</summary>
    public void Weigh()
    {
        if (!_isUnweighed || Star is not { } striker) return;
        _isUnweighed = false;
        var weight = world.Bodies.Max(static body => body.Victim.ComingWeight);
        _isWeak = weight < WeakWeight && !world.IsRushed;
        world.CameraWork.Stay();
        if (_isWeak) return;
        var share = Math.Min(1, weight / HeavyWeight);
        world.Light.Dim(.42f * share);
        world.CameraWork.Approach(striker, share);
    }

    /// <summary>Adds the damage that a victim has taken. What its fighter gets back is no part of that.</summary>
    public void Count(FighterBody victim, int damage)
    {
        if (Star?.LooksRight == victim.LooksRight) return;
        Dealt = (Dealt.Damage + Math.Max(0, damage), Dealt.Numbers + 1, victim.LooksRight);
        if (Star is null) return;
        if (victim.LooksRight) world.Toll[Star.Name] = world.Toll.GetValueOrDefault(Star.Name) + damage;
        else world.Deeds[^1] = world.Deeds[^1] with { Damage = Dealt.Damage };
    }

    /// <summary>The rules are done with the action. Its last blow may still be on the way, and keeps its light and its place.</summary>
    public void End()
    {
        var star = Star;
        world.After(UntilLastBlow > 0 ? UntilLastBlow + AnswerTime : 0, () =>
        {
            if (Star == star) Rest();
        });
    }

    /// <summary>Everything has been seen, and the field is as before.</summary>
    public void Rest()
    {
        if (world.IsClosed) return;
        world.Light.GoBack();
        world.CameraWork.GoBack();
        if (HasBeaten) Star?.Rejoice();
        if (Star is { LooksRight: false }) TellPush();
        // When the camera moves away, the numbers would slide under their sum.
        if (Star is not null && Dealt.Numbers > 1) world.EndNumbers();
        // The round is over, and the order of the next one isn't known yet.
        if (!world.Turns.EndAction(hasEnemies: world.Triumph is null) && world.Triumph is null && Star is not null) world.After(.35f, world.Moments.Ripple);
        Star = null;
    }

    /// <summary>Says which of the player's fighters were pushed back. Otherwise the player would only notice it when an attack doesn't work any more.</summary>
    void TellPush()
    {
        // Other fighters only move up, also after a fall.
        foreach (var body in world.Bodies)
            if (body is { LooksRight: true, IsDown: false } && body.Fighter.positionInTeam > body.Slot) body.Texts.Show("PUSHED BACK", BattleText.Swap);
    }
}
