using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Startup;

/// <summary>The name of the game comes down, and the way to the sign-in opens by itself. A click or key is quicker.</summary>
public sealed class LandingScene(GameHost game) : Scene(game)
{
    const float Stays = 1.8f;

    readonly TitleStage _stage = new(game);
    Image _name = null!;
    float _time;

    public override Task Prepare(IProgress<float> progress)
    {
        // The sign-in waits for it, and says what went wrong.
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

    /// <summary>Without a fade: the sign-in stands on the same roof.</summary>
    void NavToLogin() => Game.SceneChanger.LoadSceneByText("Login");

    public override void Draw(SpriteBatch sprites) => _stage.Draw();

    public override void End() => _stage.Dispose();
}
