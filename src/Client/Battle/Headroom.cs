namespace Dorvane.Client.Battle;

/// <summary>What lies over the heads already: the words of the lesson and of explanations, and announcements. What belongs to the fighters keeps off that.</summary>
public sealed class Headroom
{
    /// <summary>Words can lie over each other by this share of their height, but not by more pixels: letters leave that much free, however many lines there are.</summary>
    const float Slack = .25f, MostSlack = 16;

    /// <summary>The announcements, and the words over the fighters that have their place in this frame.</summary>
    readonly List<Rectangle> _words = [];
    Rectangle _banner, _sum;

    /// <summary>Down to here, words cover the whole width of the field. 0 without any.</summary>
    public int Ceiling { get; private set; }

    /// <summary>Where the lesson's words end above a place of the canvas: short ones leave room beside them. Null without a lesson.</summary>
    public Func<float, int>? LessonBottom { private get; set; }

    /// <summary>The place of the words that praise the player, or nothing.</summary>
    public Rectangle Praise { get; private set; }

    /// <summary>A banner or a large number lies over the heads.</summary>
    public bool HasBanner { get; private set; }

    /// <summary>The game itself tells the player something, outside the lesson. What fighters say waits for that.</summary>
    public bool HasNews => HasBanner || !Praise.IsEmpty || Ceiling > 0 && LessonBottom is null;

    /// <summary>The places of the arrows over possible targets. What fighters say stands above them.</summary>
    public List<Rectangle> Arrows { get; } = [];

    /// <summary>Words cover the field from the top down to a height of the canvas.</summary>
    public void Cover(int bottom) => Ceiling = bottom;

    /// <summary>These words are gone.</summary>
    public void Clear() => Ceiling = 0;

    /// <summary>Remembers where announcements are in this frame.</summary>
    public void Heed(Announcements news) => (HasBanner, _banner, _sum, Praise) = (news.HasBanner, news.Banner, news.Sum, news.Praised);

    /// <summary>The words over the fighters get their places anew, because the camera and the fighters move.</summary>
    public void BeginWords()
    {
        _words.Clear();
        _words.AddRange([_sum, Praise, _banner]);
    }

    /// <summary>Keeps the words of other fighters off these.</summary>
    public void Keep(Rectangle words)
    {
        words.Inflate(0, -Math.Min(MostSlack, Slack * words.Height));
        _words.Add(words);
    }

    public int FindCeiling(float x) => LessonBottom?.Invoke(x) ?? Ceiling;

    /// <summary>Whether an announcement, or the words of another fighter, cover this place.</summary>
    public bool IsTaken(Rectangle place) => _words.Exists(other => other.Intersects(place));

    /// <summary>By how much words over a fighter have to come down, so that they are below the top row and everything that covers their place.</summary>
    public int FindDescent(Rectangle words)
    {
        // The lesson says so much that words below it would cover the faces.
        var down = Math.Max(BattleStatus.Bottom, LessonBottom is null ? Ceiling : 0) - words.Top;
        foreach (var other in _words)
            if (other.Intersects(words)) down = Math.Max(down, other.Bottom - words.Top);
        return Math.Max(0, down);
    }
}
