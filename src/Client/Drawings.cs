using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Engine.Pictures;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client;

/// <summary>All that has been drawn so far. Games that follow each other in one window can share it.</summary>
/// <param name="profile">Keeps films and downloaded pictures.</param>
/// <param name="figures">How many figures stay although the scene doesn't need them.</param>
/// <param name="places">The same for places.</param>
/// <param name="effects">1 keeps the battle's effects from one battle to the next, whatever comes between.</param>
public sealed class Drawings(GraphicsDevice device, string profile, int figures = 4, int places = 0, int effects = 0) : IDisposable
{
    public PictureLibrary Pictures { get; } = new(device,
        new(Path.Combine(profile, "films"), typeof(FigurePainter).Assembly.ManifestModule.ModuleVersionId.ToString("N")));

    /// <summary>Brings pictures from the server.</summary>
    public Orvinel Loader { get; } = new(Path.Combine(profile, "pictures"), new OutwardProxy());
    public FilmLibrary Films => field ??= new(Pictures, Loader, figures);
    public Recent<Place> Places { get; } = new(places);
    public Recent<EffectSheets> Effects { get; } = new(effects);

    public void Dispose()
    {
        Films.Dispose();
        Places.Dispose();
        Effects.Dispose();
        Loader.Dispose();
        Pictures.Dispose();
    }
}
