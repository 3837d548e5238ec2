using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What a fighter does in the current action. The values are in the order in which fighters then stand, from the middle of the field.</summary>
public enum FighterPart { Strikes, Suffers, Casts, Gains, None }

/// <summary>
/// Decides where fighters are seen during an action, so that a blow reaches its victim and no fighter covers another.
/// The fighters' places in the rules don't change.
/// </summary>
public sealed class Formation
{
    /// <summary>From the middle of the field to a blow's first victim, and to both sides of a spell.</summary>
    const float BlowLine = .8f, SpellLine = 1.7f;

    /// <summary>An attacker first draws back this far, and comes forward again with its blow.</summary>
    public const float Lunge = 1.7f;

    /// <summary>Additional room behind a victim, because it is pushed back.</summary>
    const float GivenWay = .9f;

    /// <summary>The winners gather around this place.</summary>
    public const float VictorsPlace = 5.8f;

    /// <summary>How far the next fighter steps forward, and how far when it draws back for its blow, if there is room.</summary>
    const float Step = .5f, WindUpStep = 1.1f;

    /// <summary>From the middle of the field to where the picture ends.</summary>
    public const float FieldEdge = 12.4f;

    /// <summary>From the middle to the fists of a team's first fighter, with little room and with enough.</summary>
    const float LeastNose = .4f, Nose = 1.2f;

    /// <summary>Between two fighters of a team with enough room, and how much of that stays free when one steps forward, because fists move.</summary>
    const float Gap = .6f, Air = .3f;

    readonly List<FighterBody> _line = [];

    /// <summary>How far before the feet of a victim a blow ends. That is behind them, because it bends back at once.</summary>
    static float DepthOf(FighterBody victim) => (victim.HitPlace.X - .05f * victim.Height) / BattleCamera.Unit;

    static bool IsAtHome(FighterBody body) => body.Part >= FighterPart.Gains;

    /// <summary>Gives each fighter the room from its fists to its back. Capes, tails and legs are covered only as far as necessary. Low creatures are nearest then, so that the others are seen over them.</summary>
    static void DrawApart(List<FighterBody> line)
    {
        var (spare, loose, tall) = (FieldEdge - LeastNose, 0f, 0);
        foreach (var body in line)
        {
            spare -= body.Figure.Before + body.Figure.Behind;
            loose += body.Figure.Behind - body.Figure.Back + body.Figure.Before - FrontOf(body);
            if (!body.Figure.IsLow) tall++;
        }
        var covered = loose > 0 ? Math.Clamp(-spare / loose, 0, 1) : 0;
        spare += covered * loose;
        var gap = Math.Min(Gap, spare / Math.Max(1, line.Count - 1));
        var edge = Math.Clamp(LeastNose + spare - gap * (line.Count - 1), LeastNose, Nose);
        var (row, lowRow) = (0, tall);
        foreach (var body in line)
        {
            var place = body.Footing.SlotPlace;
            var far = edge + MathHelper.Lerp(body.Figure.Before, FrontOf(body), covered);
            edge = far + MathHelper.Lerp(body.Figure.Behind, body.Figure.Back, covered) + gap;
            // With too little room, each face is before the tail ahead.
            body.Footing.Aside = new((far - Math.Abs(place.X)) * Math.Sign(place.X), covered > 0 ? -.65f + (body.Figure.IsLow ? lowRow++ : row++) * .3f - place.Y : 0);
        }

        // Only enemies stand before the first one.
        float FrontOf(FighterBody body) => body == line[0] ? body.Figure.Before : body.Figure.Front;
    }

    /// <summary>Gives each fighter of a side its room, and then puts those who stand in line, first those who act.</summary>
    void LineUp(List<FighterBody> bodies, bool looksRight)
    {
        _line.Clear();
        foreach (var body in bodies)
            if (body.LooksRight == looksRight && !body.HasLeft) _line.Add(body);
        _line.Sort(static (one, other) => one.Slot.CompareTo(other.Slot));
        DrawApart(_line);
        _line.RemoveAll(static body => body.IsDown);
        _line.Sort(static (one, other) => (IsAtHome(one), one.Slot).CompareTo((IsAtHome(other), other.Slot)));
    }

    /// <summary>Moves all fighters toward where they should be now.</summary>
    /// <param name="next">The fighter who acts now or next, and steps forward.</param>
    /// <param name="victors">The side that has won: true for the left one.</param>
    public void Arrange(List<FighterBody> bodies, Character? next, bool? victors)
    {
        FighterBody? striker = null, victim = null;
        foreach (var body in bodies)
        {
            body.Footing.TakeSlot();
            if (body.Part == FighterPart.Strikes) striker = body;
            else if (body.Part == FighterPart.Suffers && (victim is null || body.Slot < victim.Slot)) victim = body;
        }
        var blow = striker is null || victim is null ? SpellLine : striker.Striker.Reach + DepthOf(victim) - BlowLine;
        foreach (var looksRight in (ReadOnlySpan<bool>)[true, false])
        {
            LineUp(bodies, looksRight);
            // How far the field is taken by those who act, and by the fighter ahead.
            var (taken, ahead) = (0f, LeastNose);
            for (var number = 0; number < _line.Count; number++)
            {
                var body = _line[number];
                var (place, before) = (body.Footing.Home, body.Figure.Before);
                if (body.Footing.IsEntering || body.Elsewhere is not null)
                {
                    body.Footing.MoveTo(body.Elsewhere ?? place);
                    continue;
                }
                var home = Math.Abs(place.X);
                var step = body.IsWindingUp ? WindUpStep : body.Fighter == next ? Step : 0;
                var far = body.Part switch
                {
                    FighterPart.Strikes => blow + (body.Striker.IsDrawingBack ? Lunge : 0),
                    FighterPart.Suffers when taken == 0 => striker is null ? SpellLine : BlowLine,
                    FighterPart.Suffers => taken + before,
                    FighterPart.Casts => SpellLine,
                    _ when victors == looksRight => VictorsPlace + (number - (_line.Count - 1) / 2f) * 2,
                    _ => Math.Max(taken + before, home - Math.Clamp(home - before - ahead - Air, 0, step)),
                };
                // Those who act come toward the viewer, so that no feet cover them.
                body.Footing.MoveTo(new(looksRight ? -far : far, IsAtHome(body) ? place.Y : .3f));
                ahead = far + body.Figure.Behind;
                if (!IsAtHome(body) || taken > 0) taken = ahead + (body.Part == FighterPart.Suffers && striker is not null ? GivenWay : 0);
            }
        }
    }
}
