using Dorvane.Art.Figures;
using Dorvane.Art.Scenery;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;

namespace Dorvane.Client.Startup;

/// <summary>The background of the first screens: a roof above the city, the champions, and the name of the game.</summary>
sealed class TitleStage(GameHost game) : IDisposable
{
    const int NameWidth = 1000;

    /// <summary>The class ids from left to right.</summary>
    static readonly FigureLook[] Champions = [.. new[] { 4, 8, 3, 1, 5, 7, 6 }.Select(type => FigureLooks.ForFighter(type, type))];

    readonly StageBackdrop _roof = new(game, Color.White) { IsShaded = false };

    public Task Prepare() => Task.WhenAll(
        _roof.Prepare("Screen/Title"), game.Films.Prepare(Champions), game.Pictures.Prepare("logo", static () => Logo.Draw(NameWidth)));

    /// <summary>Adds the champions and the name of the game to a scene. Returns the name, so that it can be animated.</summary>
    public Image AddTo(Panel root)
    {
        for (var i = 0; i < Champions.Length; i++)
        {
            var fromMiddle = i - Champions.Length / 2;
            var height = 470 - Math.Abs(fromMiddle) * 26;
            root.Widgets.Add(new FighterView(game, Champions[i], height) { IsMirrored = fromMiddle > 0, Reflected = .32f }
                .At(Canvas.Width / 2 + fromMiddle * 232 - height / 2, 850 - height));
        }
        var name = game.Ui.Image(game.Pictures.Get("logo", static () => Logo.Draw(NameWidth)), NameWidth).At(0, 16).Centered();
        name.TransformOrigin = new(.5f, .5f);
        root.Widgets.Add(name);
        return name;
    }

    public void Update(float seconds) => _roof.Update(seconds);

    public void Draw() => _roof.Draw();

    public void Dispose() => _roof.Dispose();
}
