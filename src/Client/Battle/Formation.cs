using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What a fighter does in the action of the moment, in the order in which they stand from the middle of the field.</summary>
public enum FighterPart { Strikes, Suffers, Casts, Gains, None }

/// <summary>
/// Where fighters are seen while somebody acts: a blow reaches its victim, and nobody stands in somebody else.
/// The rules have places of their own for them, which this leaves alone.
/// </summary>
public sealed class Formation
{
    /// <summary>From the middle of the field to the first who suffers a blow, and to both sides of a spell.</summary>
    const float BlowLine = .8f, SpellLine = 1.7f;

    /// <summary>A striker draws back out of reach, and throws itself forward with its blow.</summary>
    const float Lunge = .85f;

    /// <summary>Behind a victim, who gives way.</summary>
    const float GivenWay = .9f;

    /// <summary>Those who have won close their ranks around this place.</summary>
    public const float VictorsPlace = 5.8f;

    const float VictorsStep = 2;

    /// <summary>Whoever comes next steps forward, and further when it draws back for its blow, as far as nobody stands there.</summary>
    const float Step = .5f, WindUpStep = 1.1f;

    /// <summary>Toward the viewer, so that nobody's feet hide those who act.</summary>
    const float Nearer = .3f;

    /// <summary>From the middle of the field to where the picture ends.</summary>
    public const float FieldEdge = 12.4f;

    /// <summary>From the middle to the first one's fists when there is little room, and when there is enough.</summary>
    const float LeastNose = .4f, Nose = 1.2f;

    /// <summary>Between two of a team who have enough room, and what of it nobody who steps forward takes: fists move.</summary>
    const float Gap = .6f, Air = .3f;

    /// <summary>Where there is too little room, everybody's face is before the tail of the one ahead: how far from the viewer the first one stands then, and how much nearer each of the others.</summary>
    const float Furthest = -.65f, NearerStep = .3f;

    readonly List<FighterBody> _line = [];

    static bool IsAtHome(FighterBody body) => body.Part >= FighterPart.Gains;

    /// <summary>Gives everybody the room that it fills, from its fists to its back. Others stand before capes and tails only as far as they must, and what is left lies between them.</summary>
    static void DrawApart(List<FighterBody> line)
    {
        var (spare, tails) = (FieldEdge - LeastNose, 0f);
        foreach (var body in line) (spare, tails) = (spare - body.Before - body.Behind, tails + body.Behind - body.Back);
        var covered = tails > 0 ? Math.Clamp(-spare / tails, 0, 1) : 0;
        spare += covered * tails;
        var gap = Math.Min(Gap, spare / Math.Max(1, line.Count - 1));
        var edge = Math.Clamp(LeastNose + spare - gap * (line.Count - 1), LeastNose, Nose);
        for (var number = 0; number < line.Count; number++)
        {
            var (body, place) = (line[number], line[number].SlotPlace);
            var far = edge + body.Before;
            edge = far + MathHelper.Lerp(body.Behind, body.Back, covered) + gap;
            body.Aside = new((far - Math.Abs(place.X)) * Math.Sign(place.X), covered > 0 ? Furthest + number * NearerStep - place.Y : 0);
        }
    }

    /// <summary>Tells everybody where to be now.</summary>
    /// <param name="next">Who acts now or next, and has stepped forward.</param>
    /// <param name="victors">The side that has won: true for the left one.</param>
    public void Arrange(List<FighterBody> bodies, Character? next, bool? victors, float time)
    {
        FighterBody? striker = null, victim = null;
        foreach (var body in bodies)
        {
            body.TakeSlot();
            if (body.Part == FighterPart.Strikes) striker = body;
            else if (body.Part == FighterPart.Suffers && (victim is null || body.Slot < victim.Slot)) victim = body;
        }
        var blow = striker is null || victim is null ? SpellLine : striker.Reach + victim.Depth - BlowLine;
        foreach (var looksRight in (ReadOnlySpan<bool>)[true, false])
        {
            _line.Clear();
            foreach (var body in bodies)
                if (body.LooksRight == looksRight && !body.HasLeft) _line.Add(body);
            _line.Sort(static (one, other) => one.Slot.CompareTo(other.Slot));
            DrawApart(_line);
            _line.RemoveAll(static body => body.IsDown);
            _line.Sort(static (one, other) => (IsAtHome(one), one.Slot).CompareTo((IsAtHome(other), other.Slot)));
            // Up to where the field is taken by those who act, and by whoever stands ahead.
            var (taken, ahead) = (0f, LeastNose);
            for (var number = 0; number < _line.Count; number++)
            {
                var body = _line[number];
                var (place, before) = (body.HomePlace, body.Before);
                if (body.IsEntering)
                {
                    body.MoveTo(place, time);
                    continue;
                }
                var home = Math.Abs(place.X);
                var step = body.IsWindingUp ? WindUpStep : body.Fighter == next ? Step : 0;
                var far = body.Part switch
                {
                    FighterPart.Strikes => blow + (body.IsDrawingBack ? Lunge : 0),
                    FighterPart.Suffers when taken == 0 => striker is null ? SpellLine : BlowLine,
                    FighterPart.Suffers => taken + before,
                    FighterPart.Casts => SpellLine,
                    _ when victors == looksRight => VictorsPlace + (number - (_line.Count - 1) / 2f) * VictorsStep,
                    _ => Math.Max(taken + before, home - Math.Clamp(home - before - ahead - Air, 0, step)),
                };
                body.MoveTo(new(looksRight ? -far : far, IsAtHome(body) ? place.Y : Nearer), time);
                ahead = far + body.Behind;
                if (!IsAtHome(body) || taken > 0) taken = ahead + (body.Part == FighterPart.Suffers && striker is not null ? GivenWay : 0);
            }
        }
    }
}
