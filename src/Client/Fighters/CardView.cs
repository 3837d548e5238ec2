using System.Diagnostics;
using Dorvane.Art.Figures;
using Dorvane.Art.Icons;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Fighters;

/// <summary>Head and shoulders of a fighter from its card picture, in a square. It fades in once it is drawn or downloaded.</summary>
public sealed class CardView : Widget
{
    const float FadeSeconds = .1f;

    readonly GameHost _game;
    readonly int _size;
    readonly FinePicture _card;
    Fighter _fighter = null!;
    FigureLook _look = null!;
    double _missing = double.MinValue;

    public CardView(GameHost game, int size) => (_game, _size, _card, Width, Height) = (game, size, new(Request), size, size);

    public CardView(GameHost game, Fighter fighter, int size) : this(game, size) => Fighter = fighter;

    /// <summary>Adds the icons of element and class. They are part of the picture, because a list shows hundreds of cards.</summary>
    public bool ShowsKind { get; init; }

    public Fighter Fighter
    {
        set
        {
            (_fighter, _look, _missing) = (value, FighterLooks.Of(value), double.MinValue);
            _card.Forget();
        }
    }

    public override void InternalRender(RenderContext context)
    {
        if (_card.Texture is { } card)
            context.DrawSmooth(card, ActualBounds, Color.White * (float)Math.Min(1, (_game.Clock.Now - _missing) / FadeSeconds));
        else
            _missing = _game.Clock.Now;
    }

    Texture2D? Request(int detail)
    {
        // The view may show another fighter by the time this card is there.
        var (fighter, look) = (_fighter, _look);
        // The look is part of the name, because fighters without a card picture show their own faces.
        var name = $"card {look.Name} {fighter.image} {_size * detail} {(ShowsKind ? fighter.element : "alone")}";
        // Drawing here is faster than letting the server draw and send hundreds of pictures.
        return fighter.image is { } image && FighterLooks.IsOwn(fighter, image) ? _game.Pictures.Request(name, Draw) : _game.Pictures.Request(name, Load);

        async Task<SKBitmap> Load()
        {
            try
            {
                using var card = await _game.Loader.LoadAsync(fighter.image);
                return await PictureLibrary.Paint(() => Finish(FighterCard.Bust(card, fighter.class_id, _size, detail)));
            }
            catch (PictureException failure)
            {
                Trace.TraceWarning(failure.Message);
                return look.Sheet is null ? await PictureLibrary.Paint(Draw) : Finish(await _game.Films.DrawFace(look, _size * detail));
            }
        }

        SKBitmap Draw()
        {
            using var card = FighterCard.Draw(look);
            return Finish(FighterCard.Bust(card, look.ClassId, _size, detail));
        }

        SKBitmap Finish(SKBitmap bust)
        {
            if (!ShowsKind) return bust;
            using var canvas = new SKCanvas(bust);
            canvas.Scale(detail);
            Add("element/" + fighter.element, 3, 3, _size * 27 / 100);
            Add("class/" + (Fighter.Class)fighter.class_id, _size * 70 / 100, _size * 72 / 100, _size * 30 / 100);
            return bust;

            void Add(string icon, int left, int top, int size)
            {
                using var picture = IconLibrary.Draw(icon, size * detail);
                if (picture is not null) canvas.DrawBitmap(picture, SKRect.Create(left, top, size, size), SKSamplingOptions.Default);
            }
        }
    }
}
