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

    /// <summary>What a fighter takes to each side, and what every further place of a big one adds.</summary>
    const float Elbow = 1.05f, MoreElbow = .8f;

    /// <summary>So much of what somebody carries behind itself may lie over the next one, whose face stays free.</summary>
    const float Overlap = .2f;

    /// <summary>Behind a victim, who gives way.</summary>
    const float GivenWay = .35f;

    /// <summary>Those who have won close their ranks around this place.</summary>
    public const float VictorsPlace = 5.8f;

    const float VictorsStep = 2;

    /// <summary>Whoever comes next steps forward, and further when it draws back for its blow.</summary>
    const float Step = .5f, WindUpStep = 1.1f;

    /// <summary>Toward the viewer, so that nobody's feet hide those who act.</summary>
    const float Nearer = .3f;

    /// <summary>Where the first one's nose may be then, and what is seen of each before the next one begins.</summary>
    const float FirstNose = .3f, Face = 2.7f;

    /// <summary>A cape that reaches so far behind its feet hides a neighbour.</summary>
    const float WideCape = 1.9f;

    /// <summary>Room for two bars side by side.</summary>
    const float BarStep = 2.3f;

    /// <summary>How far from the viewer the first one stands then, and how much nearer each of the others.</summary>
    const float Furthest = -.65f, NearerStep = .3f;

    readonly List<FighterBody> _line = [];

    static bool IsAtHome(FighterBody body) => body.Part >= FighterPart.Gains;

    /// <summary>Long ones and wide capes would lie over whoever stands behind them. So each stands before the tail of the one ahead, and its head has room there.</summary>
    static void DrawApart(List<FighterBody> line)
    {
        var covers = false;
        // Behind the last one there is nobody to hide.
        for (var number = 0; number < line.Count; number++) covers |= line[number].IsLong || line[number].Behind > WideCape && number < line.Count - 1;
        var (nose, bar) = (FirstNose, 0f);
        for (var number = 0; number < line.Count; number++)
        {
            var (body, place) = (line[number], line[number].SlotPlace);
            // Fists may be over a tail.
            var before = body.IsLong ? body.Before : Elbow;
            var far = Math.Max(Math.Abs(place.X), Math.Max(nose + before, bar));
            (nose, bar) = (far - before + Face, far + BarStep);
            body.Aside = covers ? new((far - Math.Abs(place.X)) * Math.Sign(place.X), Furthest + number * NearerStep - place.Y) : default;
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
                if (body.LooksRight == looksRight && !body.IsDown && !body.HasLeft) _line.Add(body);
            _line.Sort(static (one, other) => one.Slot.CompareTo(other.Slot));
            DrawApart(_line);
            _line.Sort(static (one, other) => (IsAtHome(one), one.Slot).CompareTo((IsAtHome(other), other.Slot)));
            var taken = 0f;
            for (var number = 0; number < _line.Count; number++)
            {
                var body = _line[number];
                var place = body.HomePlace;
                if (body.IsEntering)
                {
                    body.MoveTo(place, time);
                    continue;
                }
                var elbow = Elbow + MoreElbow * (body.Fighter.size - 1);
                // A long one needs room for its head. Over its tail others may stand.
                var (before, behind) = body.IsLong ? (body.Before, elbow) : (elbow, Math.Max(elbow, body.Behind - Overlap));
                var far = body.Part switch
                {
                    FighterPart.Strikes => blow + (body.IsDrawingBack ? Lunge : 0),
                    FighterPart.Suffers when taken == 0 => striker is null ? SpellLine : BlowLine,
                    FighterPart.Suffers => taken + before,
                    FighterPart.Casts => SpellLine,
                    _ when victors == looksRight => VictorsPlace + (number - (_line.Count - 1) / 2f) * VictorsStep,
                    _ => Math.Max(taken + before, Math.Abs(place.X) - (body.IsWindingUp ? WindUpStep : body.Fighter == next ? Step : 0)),
                };
                body.MoveTo(new(looksRight ? -far : far, IsAtHome(body) ? place.Y : Nearer), time);
                taken = IsAtHome(body) && taken == 0 ? 0 : far + behind + (body.Part == FighterPart.Suffers && striker is not null ? GivenWay : 0);
            }
        }
    }
}
