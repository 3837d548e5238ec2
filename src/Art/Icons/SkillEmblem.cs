/*
 * Turns rows of the skill table into emblems and paints them. Read settles the drawing, the
 * colours, the kind of deed, the frame and the sign of the effect from the row and its id;
 * painting then only uses these. Paint works from back to front: dark square, rim, dark inner
 * line, clipped ground, object and last the sign. PaintRim and PaintGround share its SKPaint, so
 * each must leave it without a shader and in fill style. The sign is painted through a callback,
 * which keeps this class independent of the collection of icons.
 */
using Dorvane.Art.Figures.Drawing;
using Dorvane.Rules.Tables;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>
/// The icon of a skill. The background shows what the skill does: orange for attacks, blue for buffs, green for healing, violet for debuffs.
/// The object has the colours of the class, and a small sign shows the first effect.
/// </summary>
sealed record SkillEmblem(string Drawing, Dyes Dyes, SkillEmblem.Deed What, SkillEmblem.Frame Rim, string Effect)
{
    public enum Deed { Strike, Strengthen, Heal, Weaken }

    public enum Frame { Skill, Card, Ultimate }

    /// <summary>Below this width in pixels the sign of the effect would be unreadable.</summary>
    const int Small = 62;

    static readonly SKColor Gold = Tones.Of(0xFFC63A), Silver = Tones.Of(0xE6E9FF);

    /// <summary>
    /// PaintGround indexes this directly, so a new Deed needs an entry here or painting throws.
    /// </summary>
    static readonly Dictionary<Deed, (SKColor Light, SKColor Middle, SKColor Edge)> Lights = new()
    {
        [Deed.Strike] = (Tones.Of(0xFFDC8A), Tones.Of(0xF07A22), Tones.Of(0x74241E)),
        [Deed.Strengthen] = (Tones.Of(0xBDEBFF), Tones.Of(0x2F78D8), Tones.Of(0x1C2468)),
        [Deed.Heal] = (Tones.Of(0xD2FFC2), Tones.Of(0x2FA468), Tones.Of(0x0E3E4C)),
        [Deed.Weaken] = (Tones.Of(0xEBC8FF), Tones.Of(0x8A3FC8), Tones.Of(0x2E1658)),
    };

    /// <summary>
    /// Goes from the type of an effect to the name of an icon. Types without a glyph are absent, so
    /// they never become a sign. A type that has two rows with a glyph would make ToDictionary
    /// throw.
    /// </summary>
    static readonly Dictionary<string, string> SignOf = GameData.Rows("buffs.tsv").Where(row => row["glyph"].Length > 0)
        .ToDictionary(row => row["type"], row => "buff/" + row["glyph"]);

    /// <summary>The icons by name. Skills without a drawing are left out.</summary>
    public static Dictionary<string, SkillEmblem> Read(IEnumerable<Row> skills)
    {
        var own = typeof(SkillEmblem).Assembly;
        var drawings = GameData.Rows(own, "skill-icons.tsv").ToDictionary(row => row["skill"], row => row["drawing"]);
        var classes = GameData.Rows(own, "class-colours.tsv").ToDictionary(row => row["class"], Dyes.Read);
        // The filter also protects the lookup of the drawing below, which would throw for an id
        // that isn't in the table.
        return skills.Where(row => drawings.ContainsKey(row["id"])).ToDictionary(row => "skill/" + row["id"], row =>
        {
            // Takes the effects from "brings", or from "icons" if that is empty, and keeps what is
            // before the slash: "a/b" becomes "a". The owner's colours are looked up by class and
            // then by characters 4 to 9 of the id, so an id whose class is unknown must have at
            // least 10 characters.
            var (id, effects) = (row["id"], row.Words(row["brings"].Length > 0 ? "brings" : "icons").Select(effect => effect.Split('/')[0]));
            // New families of enemies get the default colours until they have their own.
            var owner = classes.GetValueOrDefault(row["class"]) ?? classes.GetValueOrDefault(id[4..10]) ?? Dyes.Usual;
            // The side only counts for types other than attack and heal: an attack on an enemy is
            // still a Strike.
            var what = row["type"] switch
            {
                "attack" => Deed.Strike,
                "heal" => Deed.Heal,
                _ => row["side"] == "Enemy" ? Deed.Weaken : Deed.Strengthen,
            };
            // The ending is tested first, so an id with both "_CRD_" and "_ULT" at its end is an
            // Ultimate.
            var frame = id.EndsWith("_ULT", StringComparison.Ordinal) ? Frame.Ultimate : id.Contains("_CRD_") ? Frame.Card : Frame.Skill;
            // Takes the first effect that has a sign, which may not be the first in the list. If
            // none has one, the text is empty and Paint stops after the object.
            return new SkillEmblem(drawings[id], owner, what, frame, effects.Select(SignOf.GetValueOrDefault).FirstOrDefault(sign => sign is not null) ?? "");
        });
    }

    /// <summary>Draws on a square of <see cref="Drawings.Grid"/> units.</summary>
    public void Paint(SKCanvas canvas, Action<SKCanvas, string> paintSign)
    {
        var edge = Rim == Frame.Skill ? 11 : 14;
        using var paint = new SKPaint { IsAntialias = true, Color = Inker.Ink };
        canvas.DrawRoundRect(2, 2, 124, 124, 21, 21, paint);
        PaintRim(canvas, paint);
        using var inside = new SKRoundRect(new(edge, edge, 128 - edge, 128 - edge), 13);
        paint.Color = Inker.Ink;
        using (var line = new SKRoundRect(new(edge - 3, edge - 3, 131 - edge, 131 - edge), 15)) canvas.DrawRoundRect(line, paint);
        canvas.Save();
        canvas.ClipRoundRect(inside, antialias: true);
        PaintGround(canvas, paint);
        canvas.Restore();
        // Small icons only show the object itself.
        var isSmall = canvas.TotalMatrix.ScaleX * Drawings.Grid < Small;
        // The scale of the canvas tells the real size: an icon of 61 pixels counts as small, one
        // of 62 doesn't. A small one has its object larger and centred, since no sign needs room.
        Drawings.Draw(canvas, Drawing, Dyes, new(64, isSmall ? 64 : Rim == Frame.Skill ? 60 : 62), isSmall ? .85f : Rim == Frame.Skill ? .75f : .68f);
        if (Effect.Length == 0 || isSmall) return;
        canvas.Save();
        // Leaves room for numbers above and a name of two lines below.
        canvas.Translate(86, 33);
        // The sign's 128 units become about 37, so it covers roughly x 86 to 123 and y 33 to 70.
        canvas.Scale(.29f);
        paintSign(canvas, Effect);
        canvas.Restore();
    }

    void PaintRim(SKCanvas canvas, SKPaint paint)
    {
        var colour = Rim switch { Frame.Ultimate => Gold, Frame.Card => Silver, _ => Dyes.Main };
        using (paint.Shader = SKShader.CreateLinearGradient(new(30, 0), new(98, 128),
            [Tones.Mix(colour, SKColors.White, .45f), colour, Tones.Dark(colour, .45f)], [0, .4f, 1], SKShaderTileMode.Clamp))
            canvas.DrawRoundRect(6, 6, 116, 116, 17, 17, paint);
        // The shader is disposed by now, and the jewels and the inner line need plain colours.
        paint.Shader = null;
        if (Rim == Frame.Skill) return;
        // Jewels in the colour of the class, on the sides of the richer frames.
        for (var side = 0; side < 4; side++)
        {
            canvas.Save();
            // The jewel is drawn at the top edge only; quarter turns around the centre bring it to
            // the other three sides.
            canvas.RotateDegrees(side * 90, 64, 64);
            using var jewel = SKPath.ParseSvgPathData(Rim == Frame.Ultimate ? "M46 5 L82 5 L74 18 L64 23 L54 18 Z" : "M64 4 L73 12 L64 20 L55 12 Z");
            (paint.Color, paint.Style, paint.StrokeWidth) = (Inker.Ink, SKPaintStyle.StrokeAndFill, 5);
            canvas.DrawPath(jewel, paint);
            (paint.Color, paint.Style) = (Dyes.Main, SKPaintStyle.Fill);
            canvas.DrawPath(jewel, paint);
            canvas.Restore();
        }
    }

    void PaintGround(SKCanvas canvas, SKPaint paint)
    {
        var (light, middle, dark) = Lights[What];
        // The light of a Strike is off centre, to the lower left. Rays for Strengthen start from
        // the same point as the gradient.
        var source = What == Deed.Strike ? new SKPoint(52, 70) : new SKPoint(64, 60);
        using (paint.Shader = SKShader.CreateRadialGradient(source, 84, [light, middle, dark], [0, .5f, 1], SKShaderTileMode.Clamp))
            canvas.DrawPaint(paint);
        paint.Shader = null;
        paint.Color = SKColors.White.WithAlpha(Rim == Frame.Ultimate ? (byte)84 : (byte)46);
        switch (What)
        {
            case Deed.Strike:
                // Speed lines for attacks.
                foreach (var (x, y, length, width) in ((float, float, float, float)[])[(-6, 36, 70, 5), (-10, 62, 40, 4),
                    (20, 118, 76, 6), (70, 14, 60, 4), (64, 100, 70, 4), (10, 92, 34, 3), (84, 50, 50, 5)])
                {
                    // Each streak is a thin triangle, pointed at x, y and rising to the right. For
                    // (-6, 36, 70, 5) the wide end is at x 64, from y -12.4 to -2.4. Invariant
                    // formatting is needed because a decimal comma would change the numbers in the
                    // path.
                    using var streak = SKPath.ParseSvgPathData(
                        FormattableString.Invariant($"M{x} {y} L{x + length} {y - length * .62f - width} L{x + length} {y - length * .62f + width} Z"));
                    canvas.DrawPath(streak, paint);
                }
                break;
            case Deed.Strengthen:
                Rays(canvas, paint, source, 10);
                break;
            case Deed.Heal:
                foreach (var (x, y, size) in ((float, float, float)[])[(24, 34, 8), (102, 28, 10), (20, 92, 10), (106, 88, 7), (64, 16, 5), (40, 112, 6)])
                {
                    // Two bars make a cross: size 8 gives bars of 16 by 5.3. The paint is
                    // translucent, so the centre, covered twice, is brighter.
                    canvas.DrawRect(x - size, y - size / 3, size * 2, size / 1.5f, paint);
                    canvas.DrawRect(x - size / 3, y - size, size / 1.5f, size * 2, paint);
                }
                break;
            default:
                paint.Style = SKPaintStyle.Stroke;
                paint.StrokeWidth = 4;
                // Rings around (64, 62) with radii 6, 23, 40 and 57. Each arc has a gap of 110
                // degrees, turned by 70 from one ring to the next, which gives a swirl.
                for (var ring = 0; ring < 4; ring++) canvas.DrawArc(new(58 - ring * 17, 56 - ring * 17, 70 + ring * 17, 68 + ring * 17), ring * 70, 250, false, paint);
                // Paint goes on with the same SKPaint, so the style is set back to filling.
                paint.Style = SKPaintStyle.Fill;
                break;
        }
    }

    internal static void Rays(SKCanvas canvas, SKPaint paint, SKPoint source, int count)
    {
        // The tip is at the source and the wide end 120 units away, so rays can reach past the
        // icon and rely on the caller's clip.
        using var ray = SKPath.ParseSvgPathData("M0 0 L-14 -120 L14 -120 Z");
        for (var i = 0; i < count; i++)
        {
            canvas.Save();
            canvas.Translate(source.X, source.Y);
            // Spreads the rays evenly from a start of 9 degrees: 10 rays are 36 degrees apart.
            // Each is about 13 degrees wide, so the ground shows between them.
            canvas.RotateDegrees(i * 360f / count + 9);
            canvas.DrawPath(ray, paint);
            canvas.Restore();
        }
    }
}
