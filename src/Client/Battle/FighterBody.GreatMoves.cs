using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

// What a fighter does with its whole body in an ultimate or a super move, and at the end of a team combination.
public sealed partial class FighterBody
{
    /// <summary>How high a fighter rises while it gathers force for a spell, and how fast it rises and drops.</summary>
    const float HoverHeight = 64, RiseSpeed = 3, DropSpeed = 30;

    /// <summary>How high a fighter leaps who comes down on its target.</summary>
    const float DiveHeight = 330;

    /// <summary>How long and how high the last of the blows throws its victim.</summary>
    const float ThrownTime = .5f, ThrownHeight = 240;

    /// <summary>The effects of blows that come from above, and of those with a turn.</summary>
    static readonly HashSet<string> Dives = ["earth", "heavy", "shockwave", "fist"], Turns = ["wind", "hurricane", "kick", "water"];

    /// <summary>The effects of blows for which a leader turns around on its way. For all others it comes down from above.</summary>
    static readonly HashSet<string> Spins = ["slap", "slash", "shards", "claw", "hit", "kick", "bat", "bottle", "cards", "shot"];

    /// <summary>How high the leader of a wave leaps for an ordinary blow, and the least weight that its blows have.</summary>
    public const float LeaderLeap = 150;
    const float LeaderWeight = .74f;

    float _hover;
    bool _hovers, _dives;

    /// <summary>The pose of a skill when it lands.</summary>
    public static FigurePose PoseOf(SkillCore.Skill skill) => skill.actionList.Count > 0 ? PoseOf(skill, skill.actionList[0]) : FigurePose.Idle;

    static FigurePose PoseOf(SkillCore.Skill skill, SkillCore.Action action) =>
        (FigurePose)action.animationType is FigurePose.Taunt && skill.skillAttackType == SkillCore.SkillAttackType.CastBuff ? FigurePose.Cast : (FigurePose)action.animationType;

    /// <summary>The fighter draws back while its great move is announced.</summary>
    bool IsGathering => _world.IsGreat && _world.Star == this && _animation.IsStriking;

    float Hover => _hover * (HoverHeight + 6 * MathF.Sin(_age * 5));

    /// <summary>Draws back for a great move that lands after so many seconds. For a spell, the fighter leaves the floor.</summary>
    public void Gather(SkillCore.Skill skill, float landing)
    {
        var pose = PoseOf(skill);
        if (!FigureMotion.IsBlow(pose)) return;
        _animation.Strike(pose, landing);
        _hovers = pose == FigurePose.Cast;
    }

    /// <summary>Begins the way to the target: with a leap from above, with a turn, or straight.</summary>
    void SetOutGreatly(SkillCore.Skill skill)
    {
        if (_hovers)
        {
            _world.After(skill.Landing, () =>
            {
                _hovers = false;
                _world.Unleash(this);
            });
            return;
        }
        var effect = Impact.EffectOf(skill);
        if (Dives.Contains(effect) || _world.IsCombination)
        {
            _dives = true;
            Hop(DiveHeight, skill.Landing);
            _world.After(skill.Landing, () => _dives = false);
        }
        else if (Turns.Contains(effect))
        {
            _isWhirling = true;
            _world.After(skill.Landing - LungeTime, () => _isWhirling = skill.isHiddenFighter);
        }
    }

    /// <summary>An ordinary blow of a wave's leader, which has to look heavier than those of its gang.</summary>
    bool StrikesAsLeader => IsLeader && Part == FighterPart.Strikes && this == _world.Star && _world is { IsGreat: false, IsCombination: false };

    /// <summary>Leaders stamp off, and then leap or turn around on their way.</summary>
    void SetOutAsLeader(SkillCore.Skill skill)
    {
        _world.Films.Play("shockwave", this, 1.2f);
        _world.Particles.Throw("rage", Middle, .8f);
        // Nobody turns around with a burden over the head.
        if (!IsLifting && _look.IsPerson && Spins.Contains(Impact.EffectOf(skill)))
        {
            _world.After(skill.Landing - TurnTime, () => (_turn, _turns) = (1, 1));
            return;
        }
        _dives = true;
        Hop(LeaderLeap, skill.Landing);
        _world.After(skill.Landing, () => _dives = false);
    }

    /// <summary>A spell of wind turns its victims around.</summary>
    void SufferGreatly(SkillCore.Skill skill)
    {
        if (skill.skillAttackType == SkillCore.SkillAttackType.CastBuff && Turns.Contains(Impact.EffectOf(skill)))
            _world.After(skill.Landing, () => _storm = Impact.StormTime);
    }
}
