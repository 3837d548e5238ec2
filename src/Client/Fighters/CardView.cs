using System.Diagnostics;
using Dorvane.Art.Figures;
using Dorvane.Client.Engine.Pictures;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Fighters;

/// <summary>Head and shoulders of a fighter from its card picture, in a square. It fades in once it has come from the server.</summary>
public sealed class CardView : Widget
{
    const float FadeSeconds = .1f;

    readonly GameHost _game;
    readonly Fighter _fighter;
    readonly FigureLook _look;
    readonly string _name;
    Texture2D? _card;
    double _missing = double.MinValue;

    public CardView(GameHost game, Fighter fighter, int size)
    {
        (_game, _fighter, _look, Width, Height) = (game, fighter, FighterLooks.Of(fighter), size, size);
        // Without a card each shows a face of its own.
        _name = $"card {_look.Name} {fighter.image}";
    }

    public override void InternalRender(RenderContext context)
    {
        if ((_card ??= _game.Pictures.Request(_name, Load)) is { } card)
            context.Draw(card, ActualBounds, Color.White * (float)Math.Min(1, (_game.Clock.Now - _missing) / FadeSeconds));
        else
            _missing = _game.Clock.Now;
    }

    async Task<SKBitmap> Load()
    {
        try
        {
            using var card = await _game.Loader.LoadAsync(_fighter.image);
            return FighterCard.Bust(card, _fighter.class_id);
        }
        catch (PictureException failure)
        {
            Trace.TraceWarning(failure.Message);
            return await _game.Films.DrawFace(_look, Width ?? 128);
        }
    }
}
