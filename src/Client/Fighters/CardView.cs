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
    readonly int _size;
    Fighter _fighter = null!;
    FigureLook _look = null!;
    string _name = "";
    Texture2D? _card;
    double _missing = double.MinValue;

    public CardView(GameHost game, int size) => (_game, _size, Width, Height) = (game, size, size, size);

    public CardView(GameHost game, Fighter fighter, int size) : this(game, size) => Fighter = fighter;

    public Fighter Fighter
    {
        set
        {
            (_fighter, _look, _card, _missing) = (value, FighterLooks.Of(value), null, double.MinValue);
            // Without a card each shows a face of its own.
            _name = $"card {_look.Name} {value.image} {_size}";
        }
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
        // By the time the card is there, another fighter may be shown here.
        var (fighter, look) = (_fighter, _look);
        try
        {
            using var card = await _game.Loader.LoadAsync(fighter.image);
            return FighterCard.Bust(card, fighter.class_id, _size);
        }
        catch (PictureException failure)
        {
            Trace.TraceWarning(failure.Message);
            if (look.Sheet is not null) return await _game.Films.DrawFace(look, _size);
            return await PictureLibrary.Paint(() =>
            {
                using var card = FighterCard.Draw(look);
                return FighterCard.Bust(card, look.ClassId, _size);
            });
        }
    }
}
