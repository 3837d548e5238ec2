using Dorvane.Rules.Stages.Story;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Stages.Events;

/// <summary>A stage outside the story. Its waves can be random; the same seed gives the same ones.</summary>
public abstract class EventStage(string id, int zone, int index, string name) : StoryStage(
    id, zone, index, name, "Stage/STG001 The Streets/BG TheStreet 2", "Sound/BGM/BGM_STG003_District99")
{
    Dice _dice = new(0);

    public override bool isDungeon => true;
    public override bool isShowEnemyName => false;

    protected sealed override EventBlock[] Waves
    {
        get
        {
            _dice = new(Seed);
            return LineUps;
        }
    }

    protected abstract EventBlock[] LineUps { get; }

    /// <summary>Draws a number from 0 to 99, and returns the first line-up whose limit is above it.</summary>
    protected StageMonster[] Draw(params (int Below, StageMonster[] Enemies)[] lineUps)
    {
        var thrown = _dice.Next(0, 100);
        return lineUps.First(lineUp => thrown < lineUp.Below).Enemies;
    }
}
