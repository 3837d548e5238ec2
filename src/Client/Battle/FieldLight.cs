using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>The light on the field: how dark everything is around an action, the background of a great attack, and the flash of a deciding blow.</summary>
sealed class FieldLight(GameHost game, EffectFilms films)
{
    /// <summary>How long a deciding blow shows the fighters as silhouettes, and how much of that is the fade-out.</summary>
    const float FlashTime = .26f, FlashFade = .16f;

    /// <summary>How dark the street always is, so that the fighters stand out.</summary>
    const float Evening = .22f;

    /// <summary>How dark everything else is while a boss is introduced.</summary>
    const float BossDark = .94f;

    /// <summary>The share of the darkness that reaches what stands behind, and how fast it and the background of a great attack come and go.</summary>
    const float Behind = .8f, DarkSpeed = 6, GroundSpeed = 4;

    float _dark, _targetDark, _flash, _groundTime, _groundLight;
    string? _ground;
    bool _isStaged, _goesRight, _isLost, _showsSilhouettes;

    /// <summary>The light on the street behind the fighters, on what is before them, and on all fighters who have no part in the action.</summary>
    public Color OnStreet => Color.Lerp(Color.White, Palette.Ink, Math.Max(Evening, _dark * Behind));
    public Color OnFront => Color.Lerp(Color.White, Palette.Ink, _dark);
    public Color OnOthers => Color.Lerp(Color.White, Palette.Night, _dark * Behind);

    /// <summary>From 0 to 1, for complete darkness.</summary>
    public float Darkness => _dark;

    /// <summary>How much of the street the background of a great attack has replaced.</summary>
    public float GroundLight => _groundLight;

    /// <summary>From 0 to 1: how much the fighters are silhouettes on a plain colour.</summary>
    public float Flash => _showsSilhouettes ? Math.Clamp(_flash / FlashFade, 0, 1) : 0;

    /// <summary>A deciding blow is shown.</summary>
    public bool IsDeciding => _flash > 0;

    /// <summary>Dims the light for what comes, until <see cref="GoBack"/>.</summary>
    public void Dim(float dark) => _targetDark = dark;

    /// <summary>Darkens the street for a moment, so that sparks stand out.</summary>
    public void Darken(float dark) => _dark = Math.Max(_dark, dark);

    public void Brighten() => _dark = 0;

    /// <summary>Replaces the street by the background of a great attack.</summary>
    public void Stage(BgVfxType ground, bool goesRight)
    {
        _ground = ground == BgVfxType.None ? null : ground.ToString();
        (_isStaged, _groundTime, _goesRight) = (true, 0, goesRight);
    }

    /// <summary>Shows the street as it was before the action.</summary>
    public void GoBack() => (_targetDark, _isStaged) = (0, false);

    /// <summary>A blow decides a fight, or beats a leader.</summary>
    /// <param name="isLost">It is the player who has lost by it.</param>
    /// <param name="showsSilhouettes">False for the fall of a leader with a strong gang, which doesn't decide the fight.</param>
    public void Decide(bool isLost, bool showsSilhouettes) => (_flash, _isLost, _showsSilhouettes) = (FlashTime, isLost, showsSilhouettes);

    public void Update(float seconds, bool hasBoss)
    {
        _flash -= seconds;
        _dark += ((hasBoss ? BossDark : _targetDark) - _dark) * Ease.Share(DarkSpeed, seconds);
        _groundTime += seconds;
        _groundLight = Math.Clamp(_groundLight + (_isStaged ? GroundSpeed : -GroundSpeed) * seconds, 0, 1);
    }

    /// <summary>Draws the background of a great attack: lines that race toward its targets.</summary>
    public void DrawGround(SpriteBatch sprites)
    {
        if (_groundLight <= 0 || _ground is null) return;
        var moment = films.At(_ground, _groundTime);
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        sprites.Draw(moment.Texture, Canvas.Bounds, new Rectangle(1, 1, moment.Width - 2, moment.Height - 2), Color.White * _groundLight, 0,
            Vector2.Zero, _goesRight ? SpriteEffects.None : SpriteEffects.FlipHorizontally, 0);
        sprites.End();
    }

    /// <summary>Draws the plain colour behind the silhouettes.</summary>
    public void DrawFlash(SpriteBatch sprites)
    {
        if (Flash > 0) sprites.Draw(game.Pictures.White, Canvas.Bounds, (_isLost ? Palette.Red : Palette.Orange) * Flash);
    }
}
