using SkiaSharp;

namespace Dorvane.Art.Effects;

/// <summary>All effects of a battle by name. A sheet is drawn anew each time, so whoever asks keeps it.</summary>
public static class Effects
{
    /// <summary>The side of a frame, except for the full-screen films of ultimates.</summary>
    public const int Cell = 256;

    const int LongestRow = 2048;

    /// <summary>How an effect is filmed. Draw gets the brush, with the origin on the anchor, and the time from 0 to 1.</summary>
    internal readonly record struct Film(int Frames, float Seconds, Action<EffectBrush, float> Draw, float Floor = .5f, int Width = Cell, int Height = Cell);

    static readonly Dictionary<string, Film> All = new[] { Blows.All, Clouds.All, Elements.All, Spells.All, Ultimates.All }.SelectMany(films => films).ToDictionary();

    public static IEnumerable<string> Names => All.Keys;

    /// <summary>The sheet of an effect, or null for a name that there is none for.</summary>
    public static EffectSheet? Find(string name)
    {
        if (!All.TryGetValue(name, out var film)) return null;
        var columns = Math.Min(film.Frames, LongestRow / film.Width);
        var rows = (film.Frames + columns - 1) / columns;
        var sheet = new EffectSheet(Bitmaps.Create(columns * film.Width, rows * film.Height),
            film.Width, film.Height, film.Frames, film.Seconds, new(film.Width / 2f, film.Height * film.Floor));
        using var canvas = new SKCanvas(sheet.Bitmap);
        canvas.Clear();
        using var brush = new EffectBrush(canvas);
        for (var frame = 0; frame < film.Frames; frame++)
        {
            canvas.Save();
            canvas.ClipRect(sheet[frame]);
            canvas.Translate(sheet[frame].Left + sheet.Anchor.X, sheet[frame].Top + sheet.Anchor.Y);
            film.Draw(brush, (frame + .5f) / film.Frames);
            canvas.Restore();
        }
        return sheet;
    }
}
