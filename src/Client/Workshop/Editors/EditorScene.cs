using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>The room that all editors have: a street at night, the editor's name and the way back.</summary>
public abstract class EditorScene(GameHost game, string title, string about) : Scene(game)
{
    /// <summary>The room below the heading.</summary>
    protected const int Top = 172;

    internal const int High = 880;

    readonly StageBackdrop _place = new(game, new(96, 84, 140));

    public override Task Prepare(IProgress<float> progress) => _place.Prepare("Stage/STG001 The Streets/BG TheStreet 2");

    public override void Start() =>
        Root.With(Game.Ui.Heading(GoBack, Game.Ui.Text(title, TextStyles.Title), Game.Ui.Text(about, TextStyles.Small)));

    public override void Update(float seconds) => _place.Update(seconds);

    public override void Draw(SpriteBatch sprites) => _place.Draw();

    public override void End() => _place.Dispose();

    public override void GoBack() => Game.SceneChanger.PreviousScene();
}
