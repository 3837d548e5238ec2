using Dorvane.Art.Figures;
using Dorvane.Client.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Fighters;

/// <summary>The films of all figures on the screen, by the names of their looks.</summary>
public sealed class FilmLibrary(PictureLibrary pictures, Orvinel loader) : IDisposable
{
    const int Kept = 12;

    readonly Dictionary<string, FigureFilm> _films = [];
    readonly List<string> _order = [];

    /// <summary>What a figure throws on the floor.</summary>
    public Texture2D Shadow { get; } = pictures.Get("figure shadow", 200, 44, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = new(10, 6, 20, 150), MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 5) };
        canvas.DrawOval(100, 22, 86, 13, paint);
    });

    public FigureFilm Get(FigureLook look)
    {
        _order.Remove(look.Name);
        _order.Add(look.Name);
        if (!_films.TryGetValue(look.Name, out var film)) _films.Add(look.Name, film = new(look, pictures, loader));
        return film;
    }

    /// <summary>Draws figures ahead of need: in the idle pose, unless others are named.</summary>
    public Task Prepare(IEnumerable<FigureLook> looks, params FigurePose[] poses) =>
        Task.WhenAll(looks.Select(look => Get(look).Prepare(poses is [] ? [FigurePose.Idle] : poses)));

    /// <summary>Gives the memory of figures back that have not been seen for long. For the moment between two scenes.</summary>
    public void Trim()
    {
        while (_order.Count > Kept)
        {
            _films.Remove(_order[0], out var film);
            film!.Dispose();
            _order.RemoveAt(0);
        }
    }

    public void Dispose()
    {
        foreach (var film in _films.Values) film.Dispose();
        _films.Clear();
        _order.Clear();
    }
}
