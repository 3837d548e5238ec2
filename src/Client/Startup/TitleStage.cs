using Dorvane.Art.Figures;
using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Widgets;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Startup;

/// <summary>What the first screens share: the street at night, the champions, and the name of the game.</summary>
sealed class TitleStage(GameHost game) : IDisposable
{
    /// <summary>Classes from the left.</summary>
    static readonly FigureLook[] Champions = [.. new[] { 4, 8, 3, 1, 5, 7, 6 }.Select(type => FigureLooks.ForFighter(type, type))];

    readonly StageBackdrop _street = new(game, new(150, 136, 190)) { Speed = .35f };

    public Task Prepare() => Task.WhenAll(_street.Prepare("Stage/STG001 The Streets/BG TheStreet 1"), game.Films.Prepare(Champions));

    /// <summary>Puts the champions and the name into a scene. Returns the name, for moving it.</summary>
    public TextView AddTo(Panel root)
    {
        for (var i = 0; i < Champions.Length; i++)
        {
            var fromMiddle = i - Champions.Length / 2;
            var height = 470 - Math.Abs(fromMiddle) * 26;
            root.Widgets.Add(new FighterView(game, Champions[i], height) { IsMirrored = fromMiddle > 0 }.At(Canvas.Width / 2 + fromMiddle * 232 - height / 2, 850 - height));
        }
        var name = game.Ui.Text("DORVANE", TextStyles.Headline with { Size = 230, Outline = 11, LowerColor = new(255, 120, 40) }).At(0, 60).Centered();
        name.TransformOrigin = new(.5f, .5f);
        root.Widgets.Add(name);
        return name;
    }

    public void Update(float seconds) => _street.Update(seconds);

    public void Draw() => _street.Draw();

    public void Dispose() => _street.Dispose();
}
