using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

// Free attacks, which players see most: what a fighter holds decides how they are struck, and the motions take turns.
public sealed partial class FighterBody
{
    /// <summary>What is seen of a blow if its skill only shows what it does to the victim, such as stones from the floor. Each film is drawn for a blow that comes at a certain angle.</summary>
    static readonly Dictionary<BlowTool, (string Film, float Degrees)> Traces = new()
    {
        [BlowTool.Fist] = ("punch", 0),
        [BlowTool.Foot] = ("kick", -40),
        [BlowTool.Club] = ("bat", 36),
        [BlowTool.Blade] = ("slash", 45),
    };

    /// <summary>How far ahead of the middle of a body a blow leaves its mark, and how large that is.</summary>
    const float MarkAhead = 14, MarkSize = .85f;

    int _motions;
    BlowPath _path;

    /// <summary>By how many degrees the current blow comes from higher up than its skill's usual one.</summary>
    float _bend;

    /// <summary>The pose with which a skill will begin.</summary>
    FigurePose NextMotion(SkillCore.Skill skill) => skill is { IsFree: true, actionList.Count: 1 } ? _look.Vary(PoseOf(skill), _motions) : PoseOf(skill);

    /// <summary>Chooses the motion for a blow that begins now.</summary>
    FigurePose ChooseMotion(SkillCore.Skill skill)
    {
        var motion = _world.IsGreat || _world.IsCombination ? PoseOf(skill) : NextMotion(skill);
        _path = FigurePainter.PathOf(_look, motion);
        _bend = _path.Degrees - FigurePainter.PathOf(_look, PoseOf(skill)).Degrees;
        _motions++;
        return motion;
    }

    /// <summary>Who strikes the fighter with an ordinary blow.</summary>
    FighterBody? Striker => _world is { IsGreat: false, IsCombination: false, Star: { Part: FighterPart.Strikes, _look.IsPerson: true } star } ? star : null;

    /// <summary>What the blow that the fighter takes does to it.</summary>
    Impact Blow => Striker is { } striker ? Impact.Of(_blow).Along(striker._path.Degrees) : Impact.Of(_blow);

    /// <summary>Which way that blow goes on the canvas. Zero for any other.</summary>
    public Vector2 BlowWay
    {
        get
        {
            if (Striker is not { } striker) return default;
            var (down, ahead) = MathF.SinCos(MathHelper.ToRadians(striker._path.Degrees));
            return new(LooksRight ? -ahead : ahead, down);
        }
    }

    /// <summary>What touches the fighter in that blow. Behind a force such as wind there is a fist or a weapon.</summary>
    Impact Touch => Impact.Of(_blow) is { IsForce: true } && Striker is { } striker ? Impact.Of(striker._path.Tool) : Impact.Of(_blow);

    /// <summary>Shows for a moment where the fighter was hit.</summary>
    void ShowMark(float size)
    {
        if (_world.IsGreat || _world.IsCombination || Touch.Mark is not { Length: > 0 } mark) return;
        _world.Films.Mark(mark, this, MarkSize * size, HitPlace + new Vector2(MarkAhead, Height / 2), Striker?._path.Degrees ?? 0);
    }

    /// <summary>Shows on the victim how an ordinary blow came.</summary>
    void LeaveTrace(FighterBody victim, float size)
    {
        var (film, degrees) = Traces[_path.Tool];
        _world.Films.Play(film, victim, size * EffectFilms.Size, victim.Height / 2 + victim.HitPlace.Y, victim.HitPlace.X, _path.Degrees - degrees);
    }
}
