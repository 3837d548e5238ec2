using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle.Directing;

/// <summary>What camera, light and both teams do at special moments that aren't part of an action: when a fight begins or ends, when a boss enters, or when a fighter has full spirit.</summary>
public sealed class Moments(BattleWorld world)
{
    readonly Random _places = new(3);

    /// <summary>The sides that have had full spirit in this fight.</summary>
    readonly HashSet<int> _raging = [];

    /// <summary>The boss that is being introduced.</summary>
    public FighterBody? Boss { get; private set; }

    /// <summary>All fighters taunt at the beginning of the fight.</summary>
    public void Challenge()
    {
        foreach (var body in world.Bodies) world.After(.1f * body.Slot, body.Threaten);
    }

    /// <summary>All fighters hop, one after the other from the front to the back.</summary>
    public void Ripple()
    {
        foreach (var body in world.Bodies)
            if (!body.IsDown) world.After(.07f * body.Slot, () => body.Posture.Hop());
    }

    /// <summary>Introduces a boss: it stands large below its name, before all others and in the only light. Then it stamps the floor, and its enemies flinch.</summary>
    public void MeetBoss(FighterBody boss, float seconds)
    {
        Boss = boss;
        world.Knockouts.LastStriker = null;
        world.Tempo.HoldTurn(seconds);
        boss.Threaten();
        world.After(seconds, () =>
        {
            Boss = null;
            GoBack();
            world.Films.Play("shockwave", boss, 2.2f);
            world.Camera.Shake(26);
            foreach (var body in world.Bodies)
                if (body.LooksRight != boss.LooksRight) body.Flinch();
        });
    }

    void GoBack()
    {
        if (world.Star is null) world.Shown.Rest();
    }

    void ThrowFireworks()
    {
        for (var salvo = 0; salvo < 6; salvo++)
            world.After(.8f + salvo * .35f, () => world.Particles.Throw("victory", new(Canvas.Width * (.1f + .8f * _places.NextSingle()), 420), 1.3f));
    }

    /// <summary>Keeps the light on a fighter who can't act, while the battle waits for so many seconds.</summary>
    public void Dwell(float seconds)
    {
        world.Tempo.HoldTurn(seconds);
        world.Light.Dim(.5f);
        world.After(seconds, () =>
        {
            if (world.Star is null && Boss is null) world.Light.Dim(0);
        });
    }

    /// <summary>A fighter has full spirit. The camera shows only the first one of each side.</summary>
    public void ShowRage(FighterBody body)
    {
        const float time = .8f;
        if (!_raging.Add(body.Fighter.side)) return;
        world.Enjoy(time);
        Meet(body, time);
    }

    /// <summary>Moves the camera close to a fighter for some seconds.</summary>
    public void Meet(FighterBody body, float seconds)
    {
        if (world.IsRushed) return;
        world.CameraWork.Look(world.Seen(body.Fighter.Position).X * .9f, 1.45f, 5);
        world.After(seconds, GoBack);
    }

    public void Cheer(bool won)
    {
        world.Surroundings.Cheer(1, float.PositiveInfinity);
        foreach (var body in world.Bodies)
            if (body.LooksRight == won) world.After(.5f + .13f * body.Slot, body.Mood.Celebrate);
        // After giving up, the whole team still stands and stays in the picture.
        if (world.HasGivenUp) return;
        world.CameraWork.Look((won ? -1 : 1) * Formation.VictorsPlace, 1.4f, 4);
        if (won) ThrowFireworks();
    }
}
