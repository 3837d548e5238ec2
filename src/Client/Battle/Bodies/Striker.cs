using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using FighterClass = Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>A fighter who uses a skill: its way to the target, and the motions of its blows.</summary>
sealed class Striker(FighterBody body)
{
    static readonly FigurePose[] BlowPoses = [FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard];

    /// <summary>How high an attacker can leap toward its target.</summary>
    static readonly float[] Leaps = [18, 70, 130];

    const float LeastReach = 1.8f;

    int _motions, _leap;

    BattleWorld World => body.World;
    Posture Posture => body.Posture;

    /// <summary>How the current blow comes.</summary>
    public BlowPath Path { get; private set; }

    /// <summary>By how many degrees it comes from higher up than its skill's usual one.</summary>
    public float Bend { get; private set; }

    /// <summary>Units of the field from the feet to where the blow ends.</summary>
    public float Reach { get; private set; }

    /// <summary>The fighter draws back for a planned blow, and hasn't set out yet.</summary>
    public bool IsWindingUp { get; private set; }

    /// <summary>It draws back for a blow that hasn't started to swing yet.</summary>
    public bool IsDrawingBack => body.Figure.Animation is { IsStriking: true, Progress: < FigureMotion.Flight };

    /// <summary>An ordinary blow of a wave's leader, which has to look heavier than those of its gang.</summary>
    public bool IsLeading => World.Cast.IsLeader(body.Fighter) && body.Part == FighterPart.Strikes && body == World.Star && World.Shown.IsPlain;

    /// <summary>A blow into the air. Neighbours use different ones.</summary>
    public FigurePose CommonBlow => BlowPoses[body.Slot % BlowPoses.Length];

    /// <summary>Seconds from setting out to the last blow of a skill.</summary>
    public static float LastHit(SkillCore.Skill skill) => skill.effectList.Count > 0 ? skill.effectList[^1].timeStart : skill.Landing;

    /// <summary>The pose with which a skill will begin. Free attacks, which players see most, take turns between the motions that suit what the fighter holds.</summary>
    FigurePose NextMotion(SkillCore.Skill skill) => skill is { IsFree: true, actionList.Count: 1 } ? body.Figure.Look.Vary(FighterBody.PoseOf(skill), _motions) : FighterBody.PoseOf(skill);

    FigurePose ChooseMotion(SkillCore.Skill skill)
    {
        var (look, usual) = (body.Figure.Look, FighterBody.PoseOf(skill));
        // The motion of a team combination is its caller's. For some who join, it would look like a gesture rather than a blow.
        var motion = World.Shown.IsPlain ? NextMotion(skill) : body.Fighter.JoinsCombination ? FigurePose.AtkMid : usual;
        Path = FigurePainter.PathOf(look, motion);
        Bend = Path.Degrees - FigurePainter.PathOf(look, usual).Degrees;
        _motions++;
        return motion;
    }

    /// <summary>Draws back for a skill that it will use after so many seconds.</summary>
    public void WindUp(SkillCore.Skill skill, float seconds)
    {
        if (body.IsActing || body.IsDown || NextMotion(skill) is var pose && !FigureMotion.IsBlow(pose)) return;
        IsWindingUp = true;
        body.Figure.Animation.Strike(pose, seconds + skill.actionList[0].timeStart + FigureMotion.HitSeconds);
    }

    /// <summary>Ends <see cref="WindUp"/>, because the fighter sets out or has decided otherwise.</summary>
    public void EndWindUp(bool strikes)
    {
        if (IsWindingUp && !strikes) body.Figure.Animation.Play(FigurePose.Idle);
        IsWindingUp = false;
    }

    /// <summary>Draws back for a great move that lands after so many seconds. For a spell, the fighter leaves the floor.</summary>
    public void Gather(SkillCore.Skill skill, float landing)
    {
        var pose = FighterBody.PoseOf(skill);
        if (!FigureMotion.IsBlow(pose)) return;
        body.Figure.Animation.Strike(pose, landing);
        if (pose != FigurePose.Cast) return;
        Posture.Hop(80, landing);
        World.After(landing, () => World.Great.Unleash(body));
    }

    /// <summary>Uses a skill, alone or in a team combination.</summary>
    public void SetOut(SkillCore.Skill skill)
    {
        var part = skill.useOnSide != SkillCore.SideName.Enemy ? FighterPart.Gains
            : skill.skillAttackType == SkillCore.SkillAttackType.Attack ? FighterPart.Strikes : FighterPart.Casts;
        body.TakePart(part, body == World.Star ? World.UntilLastBlow : LastHit(skill));
        var motion = FighterBody.PoseOf(skill);
        if (part == FighterPart.Strikes)
        {
            motion = ChooseMotion(skill);
            // Even blows with short arms, such as uppercuts, need some room. Many blows in a row come from near, whatever their poses.
            FigurePose[] poses = [motion, .. skill.actionList.Skip(1).Select(static action => (FigurePose)action.animationType)];
            Reach = skill.hitCount > 1 ? LeastReach : Math.Max(LeastReach, poses.Max(body.Figure.ReachOf));
        }
        foreach (var (number, action) in skill.actionList.Index())
        {
            var pose = number == 0 ? motion : FighterBody.PoseOf(skill, action);
            var landing = pose == FigurePose.Cast ? skill.Landing : action.timeStart + FigureMotion.HitSeconds;
            if (!FigureMotion.IsBlow(pose)) World.After(action.timeStart, () => body.Figure.Animation.Play(pose));
            // For the first blow, the fighter draws back on its way to the target.
            else Strike(pose, landing, number == 0 || pose == FigurePose.Cast ? landing : FigureMotion.HitSeconds);
        }
        if (!skill.isEarlyVfx) body.ShowEffects(skill, VFXCore.VFXType.Skill, since: 0);
        // Such a skill brings only spirit, of which nothing would be seen.
        if (skill is { useOnSide: SkillCore.SideName.Self, effectList: [], Icons: [] }) World.After(skill.Landing, Charge);
        if (skill.isHiddenFighter) Posture.Whirl(LastHit(skill));
        if (part == FighterPart.Strikes) Approach(skill);
    }

    /// <summary>In a great move, or as a leader, the fighter comes down on its target from above, or turns around on its way.</summary>
    void Approach(SkillCore.Skill skill)
    {
        var (impact, isGreat) = (Impact.Of(skill), body == World.Star && World.Shown.IsGreat);
        if (IsLeading)
        {
            World.Films.Play("shockwave", body, 1.2f);
            World.Particles.Throw("rage", body.Middle, .8f);
        }
        // A fighter with a burden over its head doesn't turn around.
        if (isGreat && (impact.Tremor > 0 || World.Shown.IsCombination)) Posture.Hop(330, skill.Landing);
        else if (isGreat && impact.Turns >= 1) Posture.Whirl(skill.Landing - Footing.LungeTime);
        else if (IsLeading && (impact.Tremor > 0 || body.IsLifting || !body.Figure.Look.IsPerson)) Posture.Hop(FighterBody.LeaderLeap, skill.Landing);
        else if (IsLeading || impact.IsSpun) World.After(skill.Landing - Posture.TurnTime, () => Posture.TurnAround());
    }

    /// <summary>Crackles with new spirit.</summary>
    void Charge()
    {
        World.Films.Play("electric", body, 1.6f);
        World.Particles.Throw("spell", body.Middle, 1.4f);
        body.Shine(new(150, 220, 255), .7f);
        World.Camera.Shake(10);
    }

    /// <param name="pose">The pose of the blow.</param>
    /// <param name="landing">Seconds until the blow lands. Its sounds and effects are planned for the same moment.</param>
    /// <param name="length">How many seconds the blow itself takes.</param>
    public void Strike(FigurePose pose, float landing, float length)
    {
        World.After(landing - length, () => body.Figure.Animation.Strike(pose, length));
        World.After(landing, body.Figure.Animation.Land);
    }

    /// <summary>Strikes once more, with another pose each time. Each third blow comes out of a turn.</summary>
    public void StrikeAgain(float seconds)
    {
        body.Figure.Animation.Strike(BlowPoses[++_motions % BlowPoses.Length], seconds);
        if (_motions % 3 == 0) Posture.TurnAround();
    }

    /// <summary>Leaps toward a place. Attackers vary that: low, high, or with a somersault for some classes. For a light blow, they hardly leave the floor.</summary>
    public void LeapOff()
    {
        World.Films.Play("dust", body);
        if (body.Part != FighterPart.Strikes)
        {
            Posture.Hop();
            return;
        }
        _leap = World.Shown.IsWeakBlow ? 0 : World.Vary(_leap, Leaps.Length);
        Posture.Hop(Leaps[_leap], somersault: _leap > 0 && body.Fighter.characterType is FighterClass.Acrobat or FighterClass.Stalker ? 1 : 0);
        World.Game.Sound.PlaySFX("GAME_LEAP");
    }

    /// <summary>The blow has landed: the fighter steps after its victim, or holds on to it.</summary>
    public void Follow(float push, Impact impact)
    {
        if (body.Part != FighterPart.Strikes) return;
        Posture.Push(-.45f * push);
        if (impact.Grip == 0) return;
        Posture.Tug(impact.Grip);
        body.Figure.Animation.Linger(impact.Grip);
    }

    /// <summary>The blow has hit nothing, and carries the fighter on.</summary>
    public void Stumble()
    {
        if (body.Part != FighterPart.Strikes) return;
        Posture.Push(-130);
        Posture.Lean = -.34f;
        body.Figure.Animation.Linger(.16f);
    }

    /// <summary>Shows on the victim how an ordinary blow came, if its skill only shows what it does, such as stones from the floor. Each film is drawn for a blow that comes at a certain angle.</summary>
    public void LeaveTrace(FighterBody victim, float size)
    {
        var (film, degrees) = Path.Tool switch { BlowTool.Foot => ("kick", -40), BlowTool.Club => ("bat", 36), BlowTool.Blade => ("slash", 45), _ => ("punch", 0) };
        World.Films.Play(film, victim, size * EffectFilms.Size, victim.Height / 2 + victim.HitPlace.Y, victim.HitPlace.X, Path.Degrees - degrees);
    }
}
