using System.Numerics;

namespace Dorvane.Art.Figures.Body;

/// <summary>An arm or a leg: two bones with their flesh. Positions along it run from 0 at the body over 1 at the joint to 2 at the wrist or ankle.</summary>
sealed class Limb(Vector2 root, Vector2 joint, Vector2 end, float[] front, float[] back, float thick)
{
    public static readonly float[]
        ArmFront = [15, 18, 19, 15, 13.5f, 17, 15, 12, 10.5f], ArmBack = [18, 21, 17, 15.5f, 13.5f, 17, 16, 12, 10.5f],
        LegFront = [28, 30, 27, 22, 19, 18, 15, 12.5f, 12], LegBack = [30, 29, 25, 20, 17, 22, 20, 13, 12];

    readonly float _first = Angle(joint - root), _bend = Turn(Angle(joint - root), Angle(end - joint));

    public Vector2 End => end;
    /// <summary>The direction of the second bone, in radians.</summary>
    public float Direction => _first + _bend;

    public Vector2 At(float across, float along)
    {
        var middle = along < 1 ? Vector2.Lerp(root, joint, along) : joint + (end - joint) * (along - 1);
        var share = Math.Clamp((along - .8f) / .4f, 0, 1);
        var angle = _first + _bend * share * share * (3 - 2 * share);
        // Positive values are the front side: the shin on a leg, the biceps on an arm.
        var side = new Vector2(MathF.Sin(angle), -MathF.Cos(angle));
        var inside = across * _bend < 0;
        var crease = inside ? 1 - .42f * MathF.Min(1, MathF.Abs(_bend) / 2) * MathF.Max(0, 1 - MathF.Abs(along - 1) * 3) : 1;
        return middle + side * across * Width(across > 0 ? front : back, along) * thick * crease;
    }

    static float Width(float[] widths, float along)
    {
        var place = Math.Clamp(along, 0, 2) * 4;
        var i = Math.Min(7, (int)place);
        return widths[i] + (widths[i + 1] - widths[i]) * (place - i);
    }

    static float Angle(Vector2 v) => MathF.Atan2(v.Y, v.X);

    static float Turn(float from, float to) => MathF.IEEERemainder(to - from, MathF.Tau);

    /// <summary>Finds the elbow or knee, so that two bones reach a point, or as far toward it as they can.</summary>
    public static (Vector2 Joint, Vector2 End) Reach(Vector2 from, Vector2 to, float first, float second, int bend)
    {
        var way = to - from;
        var far = Math.Clamp(way.Length(), MathF.Abs(first - second) + 12, (first + second) * .995f);
        way = way == default ? Vector2.UnitY : Vector2.Normalize(way);
        var along = (first * first - second * second + far * far) / (2 * far);
        var aside = MathF.Sqrt(MathF.Max(0, first * first - along * along));
        return (from + way * along + new Vector2(-way.Y, way.X) * aside * bend, from + way * far);
    }
}
