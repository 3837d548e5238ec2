using Dorvane.Client.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>A blow of the player's own is seen from near, and the whole hall is glad.</summary>
static class Applause
{
    /// <summary>From the blow until everybody cheers, and from one jump to the next.</summary>
    const float Start = .35f, JumpPause = .64f;

    /// <summary>How long the blow is seen from near.</summary>
    const float Near = .9f;

    /// <param name="world">Where the blow is on its way.</param>
    /// <param name="jumps">How often they jump.</param>
    public static void For(BattleWorld world, int jumps = 1)
    {
        var landing = world.UntilLanding;
        world.After(landing, () =>
        {
            if (world.Bodies.FirstOrDefault(body => !world.IsOwn(body.Fighter) && body.Part == FighterPart.Suffers) is { } victim) world.Knockouts.Savour(victim, Near);
        });
        world.After(landing + Start, () => world.Game.Sound.PlaySFX("GAME_CHEER"));
        for (var jump = 0; jump < jumps; jump++)
            world.After(landing + Start + jump * JumpPause, () =>
            {
                world.Onlookers?.Cheer();
                foreach (var body in world.Bodies)
                    if (world.IsOwn(body.Fighter)) body.Rejoice();
            });
    }
}
