using Dorvane.Rules.Stages.Story;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Stages.Events;

/// <summary>A stage beside the story. Who comes in a wave can be drawn by chance; the same seed draws the same.</summary>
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

    /// <summary>One of several line-ups: the first whose number is above a throw from 0 to 99.</summary>
    protected StageMonster[] Draw(params (int Below, StageMonster[] Enemies)[] lineUps)
    {
        var thrown = _dice.Next(0, 100);
        return lineUps.First(lineUp => thrown < lineUp.Below).Enemies;
    }
}
