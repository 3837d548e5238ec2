using Dorvane.Art;
using Dorvane.Art.Figures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Workshop.Scaffolding;

/// <summary>Dissolves a figure and restores it, with a glowing edge.</summary>
public sealed class DissolveController : Widget, IDisposable
{
    const float Speed = .9f, Glow = .07f;

    static readonly Color OutColor = new(255, 140, 40), InColor = new(110, 220, 255);

    readonly Texture2D _texture;
    readonly Color[] _figure, _shown;
    readonly float[] _grain;
    bool _isDissolving;
    Color _color;

    public DissolveController(GameHost game, FigureLook look, int size)
    {
        (Width, Height) = (size, size);
        _texture = new(game.Device, size, size);
        (_figure, _shown, _grain) = (new Color[size * size], new Color[size * size], new float[size * size]);
        using var figure = Paint(size, canvas =>
        {
            canvas.Translate(size * .46f, size * .95f);
            canvas.Scale(size * .85f / FigurePainter.Height);
            FigurePainter.Draw(canvas, look, FigurePose.OneFrameIdle, 0);
        });
        using var grain = Paint(size, static canvas =>
        {
            using var noise = SKShader.CreatePerlinNoiseFractalNoise(.03f, .03f, 3, 7);
            using var paint = new SKPaint { Shader = noise };
            canvas.Clear(SKColors.Black);
            canvas.DrawPaint(paint);
        });
        Span<byte> pixels = new byte[4 * _figure.Length];
        figure.CopyPixels(0, 0, pixels);
        var grains = grain.GetPixelSpan();
        for (var i = 0; i < _figure.Length; i++)
        {
            _figure[i] = new(pixels[4 * i], pixels[4 * i + 1], pixels[4 * i + 2], pixels[4 * i + 3]);
            _grain[i] = grains[4 * i];
        }
        // Stretches the noise to the full range from 0 to 1, so that the figure always disappears just before the end.
        var (least, most) = (_grain.Min(), _grain.Max());
        for (var i = 0; i < _grain.Length; i++) _grain[i] = (_grain[i] - least) / (most - least);
        Show();
    }

    /// <summary>1 for the complete figure. At 0 and below, nothing is left of it.</summary>
    public float Amount { get; private set; } = 1;

    /// <summary>Called in each frame, with whether the keys for dissolving and restoring were pressed. Restoring wins if both were.</summary>
    public void Update(float seconds, bool goes, bool comes)
    {
        _isDissolving = (_isDissolving || goes) && !comes;
        _color = _isDissolving ? OutColor : InColor;
        if (_isDissolving ? Amount <= -.1f : Amount >= 1) return;
        Amount += (_isDissolving ? -Speed : Speed) * seconds;
        Show();
    }

    public override void InternalRender(RenderContext context) => context.Draw(_texture, ActualBounds, Color.White);

    public void Dispose() => _texture.Dispose();

    void Show()
    {
        for (var i = 0; i < _shown.Length; i++)
        {
            var left = Amount - _grain[i];
            _shown[i] = left < 0 ? default : left < Glow && Amount < 1 ? _color * (_figure[i].A / 255f) : _figure[i];
        }
        _texture.SetData(_shown);
    }

    static SKBitmap Paint(int size, Action<SKCanvas> draw)
    {
        var picture = Bitmaps.Create(size, size);
        using var canvas = new SKCanvas(picture);
        draw(canvas);
        return picture;
    }
}
