using Dorvane.Client.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>Celebrates an attack of the player: the camera comes near, and the team and the onlookers cheer.</summary>
static class Applause
{
    /// <summary>Seconds from the hit until the cheers, from one jump to the next, and for which the camera stays near.</summary>
    const float Start = .35f, JumpPause = .64f, Near = .9f;

    /// <param name="world">The battle, in which the attack has begun and not landed yet.</param>
    /// <param name="jumps">How often the team jumps.</param>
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
