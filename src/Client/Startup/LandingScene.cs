using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Startup;

/// <summary>Shows the name of the game, and then opens the sign-in. A click or key opens it sooner.</summary>
public sealed class LandingScene(GameHost game) : Scene(game)
{
    const float Stays = 1.8f;

    readonly TitleStage _stage = new(game);
    Image _name = null!;
    float _time;

    public override Task Prepare(IProgress<float> progress)
    {
        // Not awaited here: the sign-in waits for the connection, and reports errors.
        _ = Game.ConnectAsync();
        return _stage.Prepare();
    }

    public override void Start()
    {
        _name = _stage.AddTo(Root);
        Game.Sound.PlayBGM("LOGIN");
        Game.Sound.PlaySFX("GAME_ENTERING");
    }

    public override void Update(float seconds)
    {
        _time += seconds;
        _stage.Update(seconds);
        var landed = Math.Min(1, _time / .3f);
        _name.Scale = new Vector2(3 - 2 * Ease.Out(landed));
        _name.Opacity = landed;
        if (!Game.Scenes.IsChanging && (_time > Stays || _time > .3f && (Game.Input.WasPressed || Game.Input.IsAnyKeyPressed))) NavToLogin();
    }

    /// <summary>Without a fade, because the sign-in has the same background.</summary>
    void NavToLogin() => Game.SceneChanger.LoadSceneByText("Login");

    public override void Draw(SpriteBatch sprites) => _stage.Draw();

    public override void End() => _stage.Dispose();
}
