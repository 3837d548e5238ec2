using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;
using Microsoft.Xna.Framework.Graphics;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Recruit;

/// <summary>A new fighter steps onto the stage: dark, drums, a shape before a light that grows through the rarities, and then it is there.</summary>
public sealed partial class GachaController : Scene
{
    /// <summary>Seconds until the light comes, from one colour to the next, and until the fighter steps out. Each roll of the drums ends with a blow.</summary>
    const float Dark = 2.4f, Step = .65f, Entrance = 5.8f, Roll = 2.2f;

    static readonly string[] Songs =
        ["Sound/Gacha/201_common_song", "Sound/Gacha/202_superior_song", "Sound/Gacha/203_rare_song", "Sound/Gacha/204_epic_song", "Sound/Gacha/205_legendary_song"];

    readonly StageBackdrop _place;
    readonly StageLight _light;
    readonly Particles _particles;
    readonly Confetti _confetti;
    readonly Fighter? _newcomer;
    readonly int _rarity;
    readonly object _suspense = new();
    bool _isHere;

    public GachaController(GameHost game) : base(game)
    {
        (_place, _light, _particles, _confetti) = (new(game, Color.White) { IsShaded = false }, new(game), new(game.Pictures), new(game.Pictures.White));
        // Whoever comes here again sees the last one who came.
        _newcomer = game.Session.mintedFighter ?? game.Session.fighters?.LastOrDefault();
        _rarity = Math.Clamp(game.Settings.GetInt(SavedKeys.NewFighter, _newcomer?.rarity_id ?? 1), 1, Songs.Length);
        game.Session.mintedFighter = null;
    }

    /// <summary>Shows somebody whom the player has just won.</summary>
    public static void Open(GameHost game, Fighter newcomer)
    {
        game.Session.mintedFighter = newcomer;
        game.Settings.SetInt(SavedKeys.NewFighter, newcomer.rarity_id);
        game.SceneChanger.LoadSceneAsync("Gacha");
    }

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(_place.Prepare("Screen/Lobby"), _light.Prepare(),
        Game.Films.Prepare(_newcomer is null ? [] : [FighterLooks.Of(_newcomer)], FigurePose.Idle, FigurePose.Taunt));

    public override void Start()
    {
        if (_newcomer is null)
        {
            GoBack();
            return;
        }
        BuildStage();
        Clock.Start(_suspense, Wait());
        foreach (var blow in (float[])[Dark, Entrance]) Clock.After(_suspense, blow - Roll, () => Game.Sound.PlaySFX("UI_DRUMROLL"));
    }

    public override void Update(float seconds)
    {
        _place.Update(seconds);
        _light.Update(seconds);
        _particles.Update(seconds);
        if (_isHere) _confetti.Update(seconds);
        else if (_newcomer is not null && (Game.Input.WasPressed || Game.Input.WasKeyPressed(Keys.Space) || Game.Input.WasKeyPressed(Keys.Enter))) Skip();
    }

    public override void Draw(SpriteBatch sprites)
    {
        _place.Draw();
        _light.Draw(sprites, new(Middle, Floor - 30));
        sprites.Begin(blendState: BlendState.Additive);
        _particles.Draw(sprites);
        sprites.End();
        if (!_isHere || _rarity < (int)Fighter.Rarity.Epic) return;
        sprites.Begin(blendState: BlendState.NonPremultiplied);
        _confetti.Draw(sprites);
        sprites.End();
    }

    public override void End() => _place.Dispose();

    /// <summary>Escape first skips the waiting.</summary>
    public override void GoBack()
    {
        if (_newcomer is null || _isHere) Game.SceneChanger.PreviousScene();
        else Skip();
    }

    void Skip()
    {
        // The drums would go on.
        Game.Sound.StopSFX();
        StepOut();
    }

    /// <summary>The light climbs as high as the fighter is rare, and everybody holds their breath for as long.</summary>
    IEnumerator<float> Wait()
    {
        yield return Dark;
        for (var rarity = 1; rarity <= _rarity; rarity++)
        {
            _light.Shine(Rarities.ColorOf(rarity), .3f + .1f * rarity);
            _place.Camera.Shake(3 * rarity);
            if (rarity > 1) Game.Sound.PlaySFX("GAME_COMBOHIT");
            yield return Step;
        }
        yield return Entrance - Dark - Step * _rarity;
        StepOut();
    }

    void StepOut()
    {
        if (_isHere) return;
        _isHere = true;
        Clock.Stop(_suspense);
        _light.Shine(Rarities.ColorOf(_rarity), 1);
        _place.Camera.Shake(18);
        _particles.Throw("victory", new(Middle, Floor - 330), 1.3f);
        _particles.Throw("critical", new(Middle, Floor - 330), 2.4f);
        Game.Sound.PlaySFX("UI_REVEAL");
        Game.Sound.PlaySFX(Songs[_rarity - 1], .2f);
        ShowFighter();
    }

    void GoToTeam() => Game.SceneChanger.LoadSceneReplacement("TeamSetup");
}
