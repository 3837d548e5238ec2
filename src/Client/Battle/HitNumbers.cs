using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

/// <summary>The large numbers beside the team that is hit: how many hits of a great attack have landed, and then what several blows have taken together.</summary>
sealed class HitNumbers : ShowLayer
{
    /// <summary>From the middle of the screen: below the buttons and their words, and above the numbers of single blows.</summary>
    const int Aside = 560, Above = -270;

    /// <summary>How long the last number and the sum are shown.</summary>
    const float CountTime = .95f, TotalTime = 1.4f;

    /// <summary>Seconds from the last blow until the numbers are replaced by their sum, so that the player can read them first.</summary>
    const float JoinTime = .85f;

    readonly BattleWorld _world;
    readonly TextView _count, _total;
    float _countTime = CountTime, _totalTime = TotalTime;

    /// <summary>How many blows are in the sum.</summary>
    int _added;

    public HitNumbers(GameHost game, BattleWorld world)
    {
        _world = world;
        _count = game.Ui.Text("", BattleText.HitCount).At(Aside, Above).Centered().Middle();
        _total = game.Ui.Text("", BattleText.Total).At(Aside, Above).Centered().Middle();
        _count.TransformOrigin = _total.TransformOrigin = new(.5f, .5f);
        this.With(_count, _total);
    }

    public bool HasTotal => _total.Visible;

    /// <summary>The place of the number that is shown, also before it is drawn for the first time.</summary>
    public Rectangle Place
    {
        get
        {
            var number = _total.Visible ? _total : _count;
            if (!number.Visible) return default;
            var size = number.Measure(Canvas.Bounds.Size);
            return new(Canvas.Width / 2 + number.Left - size.X / 2, Canvas.Height / 2 + number.Top - size.Y / 2, size.X, size.Y);
        }
    }

    /// <summary>The numbers shown while so many hits land: every second one, and the last.</summary>
    public static int[] Of(int hits) =>
        hits == 24 ? [3, 6, 9, 12, 15, 24] : [.. Enumerable.Range(1, hits / 2).Select(pair => pair == hits / 2 ? hits : pair * 2)];

    /// <summary>Counts the hits of an action while they land.</summary>
    /// <param name="isOwn">One of the player's team strikes.</param>
    public void Count(ActionShow show, bool isOwn, int[] numbers)
    {
        _count.Left = isOwn ? Aside : -Aside;
        foreach (var (turn, number) in numbers.Index())
        {
            // A number comes with the hit that it counts, unless there are too many to be seen one by one.
            var blow = show.Skill.hitCount is > 1 and <= BattleWorld.MostBlows + 1 ? Math.Min(number, BattleWorld.MostBlows) - 1 : turn;
            // The sixth number belongs to the finish, which comes later.
            var wait = show.FirstBlow + blow * show.Pause + (turn == 5 ? .4f : 0);
            _world.After(wait, () => (_count.Text, _countTime) = (number == 1 ? "1 HIT" : $"{number} HITS", 0));
        }
    }

    /// <param name="isCovered">An announcement comes before the sum.</param>
    public void Update(float time, bool isCovered)
    {
        (_countTime, _totalTime) = (_countTime + time, _totalTime + time);
        AddUp();
        var hadTotal = HasTotal;
        _total.Visible = _totalTime is >= 0 and < TotalTime && !isCovered;
        if (HasTotal && !hadTotal) _world.EndNumbers();
        _count.Visible = _countTime < CountTime && !HasTotal;
        (_count.Scale, _total.Scale) = (Announcements.Pop(_countTime), Announcements.Pop(_totalTime));
    }

    /// <summary>Adds up the blows of a combination, or of an attack on several enemies.</summary>
    void AddUp()
    {
        var (damage, blows, isOwn) = _world.Shown.Dealt;
        if (_added == blows) return;
        _added = blows;
        // Without a sum, the next action begins.
        _totalTime = blows > 1 && damage > 0 ? -JoinTime : TotalTime;
        if (_totalTime < 0) (_total.Text, _total.Left) = ($"{damage}<size={BattleText.TotalWord}> TOTAL", isOwn ? -Aside : Aside);
    }
}
