/*
 * Drives stage lights, a passing train and an arena crowd with hand-made time steps, then checks
 * the values they report. Light and train advance in small steps of one size, the crowd in longer
 * jumps with cheers added between them. A table supplies the light cases.
 */
using Dorvane.Art.Scenery;
using Dorvane.Client.Scenery;
using Dorvane.Engine;

namespace Dorvane.Client.Tests.Scenery;

public class SceneryTests
{
    /// <summary>
    /// A power of two, so the summed time has no rounding error: 3 seconds are exactly 192 steps.
    /// </summary>
    const float Step = 1 / 64f;

    /// <summary>
    /// A row holds the settings, the seconds to run and the strength expected then. A plain light
    /// loses 1 per second; with ReversesAfter = .5 it falls to .5 and is back at .75 after .75
    /// seconds.
    /// </summary>
    public static TheoryData<string, Lighting, float, float> Lights => new()
    {
        { "fades", new(), .5f, .5f },
        { "is out in the end", new(), 3, 0 },
        { "is dark at first", new() { DarkFor = .3f, Holds = true }, .2f, 0 },
        { "and then comes on", new() { DarkFor = .3f, Holds = true }, .4f, 1 },
        { "brightens again", new() { ReversesAfter = .5f }, .75f, .75f },
        { "holds after a while", new() { HoldsAfter = .25f }, 2, .75f },
        { "lets go after a hold", new() { Holds = true, HoldsFor = 1 }, 1.5f, .5f },
        { "swings down to its least", new() { Change = .5f, Flickers = true, Least = .5f }, 1, .5f },
        { "and up again", new() { Change = .5f, Flickers = true, Least = .5f }, 2, 1 },
        { "burns on after a flicker", Lighting.Tube, 4, 1 },
    };

    [Theory]
    [MemberData(nameof(Lights))]
    public void A_stage_light_changes_as_its_settings_say(string what, Lighting lighting, float seconds, float strength)
    {
        var light = new StageLight(lighting);
        for (var time = 0f; time < seconds; time += Step) light.Update(Step);
        Assert.True(Math.Abs(light.Shown - strength) <= 3 * Step, $"It {what}: {light.Shown}");
    }

    [Fact]
    public void A_train_passes_again_and_again_with_its_sounds()
    {
        var heard = new List<(string Name, int Second)>();
        var (time, seen, comings) = (0f, 0f, 0);
        // The callback reads the clock at the moment of the sound, so the loop must advance time
        // before it updates the train.
        var train = new Crossing(Backdrops.Find("Stage/STG002 Train Staion/Train")!.Layers[0].Passage!, name => heard.Add((name, (int)time)));
        for (var before = train.X; comings < 2; before = train.X)
        {
            time += Step;
            train.Update(Step);
            if (Math.Abs(train.X) < Canvas.Width / 2) seen += Step;
            // The train runs towards smaller X, so a larger value means that it has started over.
            if (train.X <= before) continue;
            comings++;
            time = 0;
        }
        Assert.Equal([("UI_TRAINPASS", 3), ("UI_TRAINHORN", 6), ("UI_TRAINPASS", 3), ("UI_TRAINHORN", 6)], heard);
        Assert.InRange(seen, 1, 6);
    }

    [Fact]
    public void Cheering_for_a_strong_blow_spreads_and_outlasts_that_for_a_weak_one()
    {
        var crowd = new Crowd(Backdrops.Find(Backdrops.Arena)!.Layers.Select(static layer => layer.Audience).OfType<Audience>().Single());
        crowd.Cheer(1, seconds: 2, place: 0);
        crowd.Update(.1f);
        Assert.True(Cheering(0) == 100 && IsCalm(900));
        crowd.Update(.9f);
        // Alone, this weaker cheer would end at 1.5 seconds. The strong one must keep its full
        // strength until 2, and at 2.1 both are over.
        crowd.Cheer(.3f, seconds: .5f, place: 0);
        Assert.True(Cheering(0) == 100 && Cheering(900) == 100);
        crowd.Update(1.1f);
        Assert.True(IsCalm(0));
        crowd.Cheer(.3f, seconds: .5f, place: 0);
        crowd.Update(.1f);
        Assert.InRange(Cheering(0), 30, 45);

        // A few people always cheer.
        bool IsCalm(float x) => Cheering(x) < 15;
        int Cheering(float x) => Enumerable.Range(0, 100).Count(nerve => crowd.IsGlad(x, nerve / 100f));
    }
}
