using System.Globalization;
using Dorvane.Art.Figures;
using Dorvane.Art.Figures.Drawing;
using Material.Icons;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>
/// The objects on icons, drawn in the same style as the figures. Each is an entry in one of the lists of shapes: its name, then its parts from back to front.
/// Names without a drawing are taken from the icon font.
/// </summary>
static class Drawings
{
    public const float Grid = 128;

    const float SignGrid = 24, SignSize = 126;

    /// <summary>One line of a list: "part" is a shape with light and shadow, "mark" a flat shape on it, "line" a line on it, and "use" another drawing.</summary>
    readonly record struct Stroke(string Kind, string Colour, float Size, string Path);

    static readonly Dictionary<string, Stroke[]> All = Read();

    public static IEnumerable<string> Names => All.Keys;

    /// <summary>Draws an object of up to <see cref="Grid"/> units in height and width, centred on a point.</summary>
    public static void Draw(SKCanvas canvas, string name, Dyes dyes, SKPoint middle, float size)
    {
        using var inker = new Inker(PlaceLight.Night);
        Add(inker, name, dyes, SKMatrix.Identity);
        canvas.Save();
        canvas.Translate(middle.X, middle.Y);
        canvas.Scale(size);
        canvas.Translate(-Grid / 2, -Grid / 2);
        inker.Draw(canvas);
        canvas.Restore();
    }

    static void Add(Inker inker, string name, Dyes dyes, SKMatrix place)
    {
        if (!All.TryGetValue(name, out var strokes))
        {
            var sign = SKPath.ParseSvgPathData(MaterialIconDataProvider.GetData(Enum.Parse<MaterialIconKind>(name)));
            const float scale = SignSize / SignGrid, edge = (Grid - SignSize) / 2;
            sign.Transform(place.PreConcat(new SKMatrix(scale, 0, edge, 0, scale, edge, 0, 0, 1)));
            inker.Solid(sign, dyes.Find("white"), 6);
            return;
        }
        foreach (var stroke in strokes)
        {
            if (stroke.Kind == "use")
            {
                Add(inker, stroke.Colour, dyes, place.PreConcat(Placed(stroke.Path)));
                continue;
            }
            var path = Outline(stroke.Path);
            path.Transform(place);
            var colour = dyes.Find(stroke.Colour);
            var size = stroke.Size * place.MapRadius(1);
            if (stroke.Kind == "part")
            {
                inker.Solid(path, colour, size);
                continue;
            }
            // Not always the last part: a face comes after the ears.
            inker.Return(path.TightBounds);
            if (stroke.Kind == "mark") inker.Mark(path, colour);
            else inker.Stroke(path, colour, size);
        }
    }

    /// <summary>"O x y wide high" is an oval, "R left top width height round" a rectangle. Everything else is an SVG path.</summary>
    static SKPath Outline(string text)
    {
        if (text[0] is not ('O' or 'R')) return SKPath.ParseSvgPathData(text);
        var n = Numbers(text[1..]);
        using var path = new SKPathBuilder();
        if (text[0] == 'O') path.AddOval(new(n[0] - n[2], n[1] - n[3], n[0] + n[2], n[1] + n[3]));
        else path.AddRoundRect(new SKRoundRect(new(n[0], n[1], n[0] + n[2], n[1] + n[3]), n.Length > 4 ? n[4] : 0));
        return path.Detach();
    }

    /// <summary>The placement of another drawing: its middle, its size, its rotation in degrees, and -1 to mirror it.</summary>
    static SKMatrix Placed(string text)
    {
        var n = Numbers(text);
        var mirror = n.Length > 4 ? n[4] : 1;
        return SKMatrix.CreateTranslation(n[0], n[1]).PreConcat(SKMatrix.CreateRotationDegrees(n.Length > 3 ? n[3] : 0))
            .PreConcat(SKMatrix.CreateScale(n[2] * mirror, n[2])).PreConcat(SKMatrix.CreateTranslation(-Grid / 2, -Grid / 2));
    }

    static float[] Numbers(string text) =>
        [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(number => float.Parse(number, CultureInfo.InvariantCulture))];

    static Dictionary<string, Stroke[]> Read()
    {
        var assembly = typeof(Drawings).Assembly;
        var all = new Dictionary<string, Stroke[]>();
        foreach (var list in assembly.GetManifestResourceNames().Where(name => name.StartsWith("Icons/Shapes/", StringComparison.Ordinal)))
        {
            using var reader = new StreamReader(assembly.GetManifestResourceStream(list)!);
            foreach (var block in reader.ReadToEnd().Split("\n\n", StringSplitOptions.RemoveEmptyEntries))
            {
                var lines = block.Split('\n', StringSplitOptions.RemoveEmptyEntries);
                all.Add(lines[0], [.. lines.Skip(1).Select(ReadStroke)]);
            }
        }
        return all;
    }

    static Stroke ReadStroke(string line)
    {
        var words = line.Split(' ', 4);
        return words[0] switch
        {
            "mark" => new(words[0], words[1], 0, line[(words[0].Length + words[1].Length + 2)..]),
            "use" => new(words[0], words[1], 1, line[(words[0].Length + words[1].Length + 2)..]),
            _ => new(words[0], words[1], float.Parse(words[2], CultureInfo.InvariantCulture), words[3]),
        };
    }
}
