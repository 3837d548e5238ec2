using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Engine.Pictures;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client;

/// <summary>Everything drawn so far. Games that run one after the other in the same window, as in tests, can share it.</summary>
/// <param name="profile">The folder for films and downloaded pictures.</param>
/// <param name="figures">How many figures are kept even if the current scene doesn't use them.</param>
/// <param name="places">The same for places.</param>
/// <param name="effects">1 keeps the effects of a battle for the next one, even with other scenes in between.</param>
public sealed class Drawings(GraphicsDevice device, string profile, int figures = 4, int places = 0, int effects = 0) : IDisposable
{
    public PictureLibrary Pictures { get; } = new(device,
        new(Path.Combine(profile, "films"), typeof(FigurePainter).Assembly.ManifestModule.ModuleVersionId.ToString("N")));

    /// <summary>Downloads pictures from the server.</summary>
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
