using Dorvane.Art.Figures;
using Material.Icons;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>
/// The small pictures of the game by their names: "buff/12", "item/701", "skill/SKI_ACB_001", "ui/back". One table says which symbol each has, in which
/// colour and on what kind of plate.
/// </summary>
public static class IconLibrary
{
    const float Grid = 24;

    static readonly SKColor Ink = new(19, 12, 34);
    static readonly Dictionary<string, (string Symbol, SKColor Colour, string Plate)> Table = Read();

    public static IEnumerable<string> Names => Table.Keys;

    public static bool Has(string name) => Table.ContainsKey(name);

    /// <summary>A square picture, or null for a name that is not in the table.</summary>
    public static SKBitmap? Draw(string name, int size)
    {
        if (!Table.TryGetValue(name, out var icon)) return null;
        if (icon.Plate == "face") return FigurePortrait.Face(FigureLooks.ForMonster(icon.Symbol), size);
        var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(size / 100f);
        var room = Plate(canvas, icon.Plate, icon.Colour);
        Symbol(canvas, icon.Symbol, room, icon.Plate == "plain" ? icon.Colour : new SKColor(255, 251, 240), icon.Plate is "skill" or "card" or "ultimate" or "item");
        return bitmap;
    }

    /// <summary>Draws what the symbol stands on and returns the symbol's place.</summary>
    static SKRect Plate(SKCanvas canvas, string plate, SKColor colour)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Ink };
        switch (plate)
        {
            case "plain":
                return new(10, 10, 90, 90);
            case "gain" or "harm":
                // Gains stand on a shield, harms on its broken counterpart: the difference shows at any size.
                using (var shape = SKPath.ParseSvgPathData(plate == "gain" ? "M50 4 L92 18 V54 C92 78 70 92 50 97 C30 92 8 78 8 54 V18 Z" : "M50 97 L4 60 L14 14 L50 4 L86 14 L96 60 Z"))
                {
                    canvas.DrawPath(shape, paint);
                    canvas.Save();
                    canvas.Translate(50, 50);
                    canvas.Scale(.86f);
                    canvas.Translate(-50, -50);
                    paint.Shader = Light(colour);
                    canvas.DrawPath(shape, paint);
                    canvas.Restore();
                }
                return new(22, 18, 78, 74);
            case "coin":
                canvas.DrawCircle(50, 50, 48, paint);
                paint.Color = Mix(colour, SKColors.White, .45f);
                canvas.DrawCircle(50, 50, 42, paint);
                paint.Shader = Light(colour);
                canvas.DrawCircle(50, 50, 35, paint);
                return new(24, 24, 76, 76);
            default:
                var edge = plate switch { "ultimate" => new SKColor(255, 204, 66), "card" => new SKColor(230, 222, 255), _ => Mix(colour, Ink, .35f) };
                canvas.DrawRoundRect(2, 2, 96, 96, 18, 18, paint);
                paint.Color = edge;
                canvas.DrawRoundRect(6, 6, 88, 88, 14, 14, paint);
                paint.Shader = Light(colour);
                var line = plate == "item" || plate == "skill" ? 4 : 8;
                canvas.DrawRoundRect(6 + line, 6 + line, 88 - 2 * line, 88 - 2 * line, 11, 11, paint);
                Rays(canvas, plate == "ultimate" ? (byte)70 : (byte)34);
                return new(20, 17, 80, 77);
        }
    }

    static void Rays(SKCanvas canvas, byte strength)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White.WithAlpha(strength) };
        using var clip = new SKRoundRect(new(12, 12, 88, 88), 9);
        canvas.Save();
        canvas.ClipRoundRect(clip, antialias: true);
        for (var ray = 0; ray < 6; ray++)
        {
            canvas.Save();
            canvas.RotateDegrees(ray * 60 + 12, 50, 46);
            using var shape = SKPath.ParseSvgPathData("M50 46 L38 -50 L62 -50 Z");
            canvas.DrawPath(shape, paint);
            canvas.Restore();
        }
        canvas.Restore();
    }

    static void Symbol(SKCanvas canvas, string symbol, SKRect room, SKColor colour, bool shaded)
    {
        using var path = SKPath.ParseSvgPathData(MaterialIconDataProvider.GetData(Enum.Parse<MaterialIconKind>(symbol)));
        canvas.Save();
        canvas.Translate(room.Left, room.Top);
        canvas.Scale(room.Width / Grid);
        using var paint = new SKPaint { IsAntialias = true, Color = Ink, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 3.2f, StrokeJoin = SKStrokeJoin.Round };
        canvas.DrawPath(path, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = colour;
        canvas.DrawPath(path, paint);
        if (shaded)
        {
            // The lower half lies in the shade.
            canvas.ClipPath(path, antialias: true);
            paint.Color = new SKColor(150, 126, 200, 110);
            canvas.DrawRect(0, Grid * .56f, Grid, Grid, paint);
        }
        canvas.Restore();
    }

    static SKShader Light(SKColor colour) =>
        SKShader.CreateLinearGradient(new(20, 0), new(70, 100), [Mix(colour, SKColors.White, .28f), Mix(colour, Ink, .28f)], SKShaderTileMode.Clamp);

    static SKColor Mix(SKColor a, SKColor b, float share) => new(
        (byte)(a.Red + (b.Red - a.Red) * share), (byte)(a.Green + (b.Green - a.Green) * share), (byte)(a.Blue + (b.Blue - a.Blue) * share));

    static Dictionary<string, (string, SKColor, string)> Read()
    {
        using var reader = new StreamReader(typeof(IconLibrary).Assembly.GetManifestResourceStream("Icons/icons.tsv")!);
        return reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1).Select(row => row.Split('\t'))
            .ToDictionary(row => row[0], row => (row[1], row[2].Length > 0 ? SKColor.Parse(row[2]) : SKColors.White, row[3]));
    }
}
