using Dorvane.Art.Figures;
using Dorvane.Art.Scenery;
using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Tutorial;

/// <summary>The door in the wall of the training hall. Each blow from outside damages it more. After the first one, the enemies who strike it are seen in its window.</summary>
public sealed class HallDoor(GameHost game, IEnumerable<FigureLook> strikers)
{
    /// <summary>The size of its picture, also while it flies.</summary>
    public const int Wide = 290, High = 470;

    /// <summary>The scale of the picture in the wall, and the size of the frame.</summary>
    const float Size = .74f;
    const int FrameWide = Wide + 44, FrameHigh = High + 26;

    /// <summary>How crooked it hangs after each blow, in radians, and for how many seconds and pixels it trembles.</summary>
    static readonly float[] Tilts = [0, .012f, .05f];
    const float Trembling = .8f, Trembles = 7;

    /// <summary>Its middle in the picture of the wall, and the nearness of that layer, see <see cref="BattleCamera.Window"/>.</summary>
    const int Column = 612;
    const float Wall = .8f;

    /// <summary>The window, and the places of the faces in it.</summary>
    static readonly SKRect Pane = new(50, 60, Wide - 50, 206);
    const int FirstFace = 54, FaceStep = 78, FaceHeight = 146;
    const float FaceScale = .92f;

    int _blows;
    float _age = Trembling;
    bool _isOpen;

    /// <summary>The middle of the door on the canvas.</summary>
    public Vector2 Middle { get; private set; }

    public void Strike() => (_blows, _age) = (Math.Min(_blows + 1, Tilts.Length - 1), 0);

    /// <summary>Leaves only the frame.</summary>
    public void Open() => _isOpen = true;

    public void Update(float seconds) => _age += seconds;

    public void Draw(SpriteBatch sprites, BattleCamera camera, Color light)
    {
        var window = camera.Window(Wall);
        var zoom = Canvas.Width / (float)window.Width;
        var (feet, scale) = (new Vector2(Column - window.X, Backdrop.Pavement - window.Y) * zoom, Size * zoom);
        Middle = feet - new Vector2(0, High / 2 * scale);
        Put(game.Pictures.Get("hall door frame", FrameWide, FrameHigh, DrawFrame), feet, new(FrameWide / 2, FrameHigh), 0, Color.Lerp(light, Color.White, _isOpen ? .6f : .3f));
        if (_isOpen) return;
        var trembling = Trembles * Math.Max(0, 1 - _age / Trembling) * MathF.Sin(_age * 70);
        var leaf = game.Pictures.Get($"hall door {_blows}", Wide, High, canvas => DrawLeaf(canvas, _blows, _blows > 0 ? strikers : []));
        // It turns around its lower hinge.
        Put(leaf, feet + new Vector2(trembling + Wide / 2 * scale, 0), new(Wide, High), -Tilts[_blows], light);

        void Put(Texture2D picture, Vector2 place, Vector2 origin, float turn, Color color) => sprites.Draw(picture, place, null, color, turn, origin, scale, SpriteEffects.None, 0);
    }

    /// <summary>Behind the door lies the street at night.</summary>
    static void DrawFrame(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true };
        Fill(canvas, paint, Palette.Ink, new(0, 0, FrameWide, FrameHigh), 14);
        Fill(canvas, paint, new(120, 104, 168), new(7, 7, FrameWide - 7, FrameHigh), 9);
        Fill(canvas, paint, Palette.Ink, new(17, 20, FrameWide - 17, FrameHigh), 4);
        const int left = 22, right = FrameWide - 22, ground = FrameHigh - 46;
        Fill(canvas, paint, new(92, 62, 140), new(left, 26, right, FrameHigh), 2);
        Fill(canvas, paint, new(52, 40, 96), new(left, 120, left + 78, ground), 2);
        Fill(canvas, paint, new(66, 50, 116), new(right - 70, 74, right, ground), 2);
        foreach (var (x, y) in ((int, int)[])[(left + 14, 146), (left + 46, 146), (left + 46, 196), (right - 54, 100), (right - 26, 150), (right - 54, 200)])
            Fill(canvas, paint, new(255, 214, 120), new(x, y, x + 16, y + 22), 2);
        // The pavement, in the light of the hall.
        Fill(canvas, paint, new(146, 122, 190), new(left, ground, right, FrameHigh), 2);
    }

    /// <summary>Draws the door without its frame.</summary>
    /// <param name="blows">The number of dents.</param>
    /// <param name="strikers">The enemies in the window.</param>
    public static void DrawLeaf(SKCanvas canvas, int blows, IEnumerable<FigureLook> strikers)
    {
        using var paint = new SKPaint { IsAntialias = true };
        Fill(canvas, paint, Palette.Ink, new(4, 4, Wide - 4, High - 4), 16);
        Fill(canvas, paint, new(74, 84, 150), new(14, 14, Wide - 14, High - 14), 8);
        Fill(canvas, paint, new(96, 110, 184), new(14, 14, 40, High - 14), 8);
        // A window, and a bar to push.
        Fill(canvas, paint, Palette.Ink, new(Pane.Left - 10, Pane.Top - 10, Pane.Right + 10, Pane.Bottom + 10), 8);
        Fill(canvas, paint, new(255, 214, 120), Pane, 4);
        canvas.Save();
        canvas.ClipRect(Pane);
        foreach (var (index, striker) in strikers.Index())
        {
            var face = FigurePainter.FaceOf(striker, FigurePose.Idle, 0);
            canvas.Save();
            canvas.Translate(Pane.Left + FirstFace + index * FaceStep, FaceHeight);
            // They look to where the player's team stands.
            canvas.Scale(-FaceScale, FaceScale);
            canvas.Translate(-face.X, -face.Y);
            FigurePainter.Draw(canvas, striker, FigurePose.Idle, 0);
            canvas.Restore();
        }
        canvas.Restore();
        Fill(canvas, paint, Palette.Ink, new(36, 232, Wide - 36, 276), 10);
        Fill(canvas, paint, new(240, 190, 50), new(44, 240, Wide - 44, 268), 6);
        if (blows > 0) Dent(100, 318);
        if (blows < 2) return;
        Dent(150, 296);
        // Light falls through the crack.
        (paint.Color, paint.StrokeWidth, paint.StrokeCap) = (Frames.Skia(new(255, 240, 180)), 10, SKStrokeCap.Round);
        canvas.DrawPoints(SKPointMode.Polygon, [new(64, 18), new(40, 92), new(72, 160), new(46, 226), new(66, 330)], paint);

        void Dent(float left, float top)
        {
            Fill(canvas, paint, new(50, 58, 112), new(left, top, left + 90, top + 102), 40);
            Fill(canvas, paint, new(62, 72, 132), new(left + 16, top + 18, left + 84, top + 92), 30);
        }
    }

    static void Fill(SKCanvas canvas, SKPaint paint, Color color, SKRect place, float round)
    {
        paint.Color = Frames.Skia(color);
        canvas.DrawRoundRect(place, round, round, paint);
    }
}
