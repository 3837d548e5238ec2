using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>Shows that one more hit beats a fighter, and that a heal has ended that.</summary>
sealed class LastStand(FighterBody body)
{
    Beat _reaper;

    BattleWorld World => body.World;

    public void Show()
    {
        // The damage of a team combination is read first, and the number of any other blow comes first, because it belongs right above the head.
        var wait = World.Shown.IsCombination && World.Star is not null ? 1.8f : 0;
        body.Texts.KeepClear(wait);
        if (wait > 0) World.Enjoy(wait + FighterTexts.NumberTime);
        World.After(wait + FighterTexts.WordPause, () =>
        {
            // In small letters, which don't reach over the next fighter.
            body.Texts.Show($"LAST STAND\n<size={BattleText.Reason}><color=white>ONE MORE HIT IS A K.O.", BattleText.LastStand, FighterTexts.CauseTime);
            if (body.Fighter.hasLastStand) _reaper = new(body.Time, 5);
            World.Particles.Throw("last stand", body.Middle, 1.4f);
            World.Camera.Shake(20);
        });
    }

    /// <summary>The fighter was healed, which the player has time to see.</summary>
    public void End()
    {
        World.Enjoy(1.4f);
        World.Particles.Throw("victory", body.Middle, .6f);
    }

    /// <summary>Draws the reaper behind the fighter.</summary>
    public void Draw(SpriteBatch sprites, Color light)
    {
        if (body.IsInLastStand && _reaper.IsOn(body.Time))
            World.Films.Draw(sprites, "reaper", body.Feet, body.Age, 1.16f * World.Camera.Zoom, light * Math.Min(.9f, 2 * Math.Min(_reaper.Left(body.Time), _reaper.Age(body.Time))));
    }
}
