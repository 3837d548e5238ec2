using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>The numbers and words above a fighter, and its speech bubble.</summary>
sealed class FighterTexts(FighterBody body)
{
    /// <summary>How long a number is to be seen, a word, and what comes without a blow. That is longest, because the player isn't looking there yet.</summary>
    public const float NumberTime = 1.05f, WordTime = 1.2f, CauseTime = 2.4f;

    /// <summary>Seconds from one word to the next, and how far each climbs.</summary>
    public const float WordPause = .12f;
    const float Rise = 40;

    /// <summary>How high numbers and words are above a common fighter. Others have them lower or higher, within limits, and a number would cover a very small figure.</summary>
    public const float NumberHeight = 290, WordHeight = 340;
    const float Lowest = 200, Tallest = 360, Small = 260;

    /// <summary>Texts nearer to each other than this would be read as one, so one of them is higher.</summary>
    const float Beside = 64;

    readonly List<FloatingText> _texts = [];
    float _wordsFrom;
    SpeechBubble? _speech;

    /// <summary>The damage of several blows so far.</summary>
    FloatingText? _sum;

    BattleWorld World => body.World;

    public bool IsEmpty => _texts.Count == 0;

    /// <summary>The numbers and words that can be read now, and where they come to rest.</summary>
    public IEnumerable<(string Text, Rectangle Place)> Shown => _texts.Where(static text => text.IsShown).Select(text => (text.Text, PlaceOf(text)));

    /// <summary>The speech bubble is shown. It waits while there are other words over the fighter, or the game itself says something.</summary>
    public bool IsSpeaking => HasSpeech && !HasToWait;
    public bool HasSpeech => _speech is { IsOver: false };

    bool HasToWait => !IsEmpty || World.Headroom.HasNews || _speech is not null && World.HasWordsIn(Bubble);
    public Rectangle Bubble => _speech?.PlaceOver(body.Picture.Top, World.Headroom) ?? default;

    /// <summary>Where words are above. Those about a fall go with the body.</summary>
    Vector2 Root => body.Fall.Way > 0 ? body.Picture.Below : body.Feet;

    Rectangle PlaceOf(FloatingText text) => text.FindRest(Root + new Vector2(0, text.Down), World.Camera.Zoom);

    /// <summary>Whether any words cover a place of the canvas.</summary>
    public bool Cover(Rectangle place)
    {
        foreach (var text in _texts)
            if (text.IsShown && PlaceOf(text) is var rest && place.Intersects(rest with { Y = Math.Max(rest.Y, BattleStatus.Bottom) })) return true;
        return false;
    }

    /// <summary>Lets the fighter say something, and ends what another one says.</summary>
    public void Speak(string text)
    {
        World.EndSpeech();
        _speech = new(text, World.Game.Ui.Frames, body.LooksRight ? Palette.Green : Palette.Red);
    }

    public void EndSpeech() => _speech = null;

    /// <summary>Shows words that stay for their time, even if others follow: the next choice may begin at the same moment.</summary>
    public void Show(string text, TextStyle style, float seconds = WordTime, float height = WordHeight, float scale = 1) =>
        _texts.Add(new(text, WithSigns(style), Over(height), 0, seconds, Rise, scale) { Stays = true });

    /// <summary>Shows a gain or a harm. Several come quickly one after the other, each above the one before.</summary>
    /// <param name="stays">It can still be read when the next choice begins.</param>
    public void Popup(string text, TextStyle style, bool stays = false)
    {
        _wordsFrom = Math.Max(_wordsFrom, body.Age + World.Shown.UntilHome) + WordPause;
        _texts.Add(new(text, WithSigns(style), Over(WordHeight), _wordsFrom - body.Age, WordTime, Rise) { Stays = stays });
    }

    /// <summary>Delays further words until a number has appeared, which comes after this many seconds.</summary>
    public void KeepClear(float delay) => _wordsFrom = Math.Max(_wordsFrom, body.Age + delay);

    /// <param name="grown">Seconds of its growth that are left out.</param>
    public void ShowNumber(string text, TextStyle style, float height = NumberHeight, float scale = 1, float grown = 0)
    {
        EndCount();
        _texts.Add(new(text, WithSigns(style), Over(height), -grown, NumberTime, Rise, scale) { IsNumber = true });
    }

    /// <summary>Shows a number that the next one replaces.</summary>
    /// <param name="isStill">It stands where the next one will be.</param>
    public void Count(int damage, float scale = 1, bool isStill = false)
    {
        EndCount();
        _texts.Add(_sum = new($"{damage}", BattleText.Damage, Over(NumberHeight + (isStill ? Rise : 0)), isStill ? -HitText.Sudden : 0, NumberTime, isStill ? 0 : Rise, scale));
    }

    void EndCount()
    {
        if (_sum is not null) _texts.Remove(_sum);
        _sum = null;
    }

    /// <summary>Falls with the victim. Above its head, the words would soon seem to belong to the fighter behind. Older words end.</summary>
    public void ShowKnockOut(int damage)
    {
        _texts.Clear();
        _texts.Add(new(damage < 1 ? "KO" : $"KO\n<size={BattleText.KnockOutNumber.Size}>{damage}", BattleText.KnockOut, new(0, -270), 0, NumberTime, rise: -150, scale: .8f));
    }

    /// <summary>Ends all words that begin like this.</summary>
    public void Remove(string beginning) => _texts.RemoveAll(text => text.Text.StartsWith(beginning, StringComparison.Ordinal));

    public bool Has(string beginning) => _texts.Exists(text => text.Text.StartsWith(beginning, StringComparison.Ordinal));

    public void Clear() => _texts.Clear();

    TextStyle WithSigns(TextStyle style) => style with { Glyphs = World.Game.Ui.BuffGlyphs };

    /// <summary>Turns a height above a fighter of common size into the place above this one, even if it is just being thrown up.</summary>
    Vector2 Over(float height)
    {
        var tall = Math.Clamp(body.Figure.StandingHeight, Lowest, Tallest);
        return new(0, Figure.Tall - height - tall - Math.Max(0, Small - tall) - body.Posture.Leap);
    }

    /// <summary>Ends older words to make room for new ones.</summary>
    public void End()
    {
        foreach (var text in _texts)
        {
            // A beaten fighter lies at the feet of others, and "KO" would soon seem to be theirs.
            if (body.IsDown) text.Fade();
            else text.End();
        }
    }

    public void GiveWay(Rectangle place)
    {
        foreach (var text in _texts)
            if (text.IsShown && PlaceOf(text).Intersects(place)) text.GiveWay();
    }

    /// <summary>Hides the numbers of single blows, because their sum is shown.</summary>
    public void EndNumbers()
    {
        foreach (var text in _texts)
            if (text.IsNumber) text.Fade();
    }

    /// <summary>Puts a new text above all others that it would cover. If that is too high, it waits until one of them has gone, and then takes a place below them.</summary>
    void FindRoom(FloatingText coming)
    {
        // While a wave is being finished, each fighter has one number and one word at a time.
        if (World.IsRushed)
            foreach (var text in _texts)
                if (text.IsPlaced && text.HasPlate == coming.HasPlate) text.Drop();
        var highest = (BattleStatus.Bottom - body.Feet.Y) / World.Camera.Zoom + coming.Size.Y / 2;
        var start = coming.Place with { Y = Math.Max(coming.Place.Y, highest) };
        var middle = PassOthers(coming, start, isUp: true);
        if (middle.Y < highest)
        {
            foreach (var text in _texts)
                if (text.IsPlaced) text.End();
            if (coming.Wait()) return;
            middle = PassOthers(coming, start, isUp: false);
        }
        coming.Settle(middle, rises: PassOthers(coming, middle + new Vector2(0, Rise), isUp: true).Y >= middle.Y + Rise);
    }

    /// <summary>The next place above or below, from this one on, where a text covers no other.</summary>
    Vector2 PassOthers(FloatingText coming, Vector2 middle, bool isUp)
    {
        var zoom = World.Camera.Zoom;
        for (var isFree = false; !isFree;)
        {
            isFree = true;
            foreach (var owner in World.Bodies)
            {
                // A fighter who is shaken by a blow is soon back in its place.
                var way = new Vector2((owner.Ground.X - body.Ground.X) * BattleCamera.Unit, (owner.Feet.Y - body.Feet.Y) / zoom);
                foreach (var text in owner.Texts._texts)
                {
                    if (text == coming || !text.IsPlaced || text.IsOver) continue;
                    var (other, room) = (text.Place + way, (text.Size + coming.Size) / 2);
                    // Two texts at the edge of the screen are nearer to each other than their fighters.
                    var gap = Math.Abs(InView(other.X, text) - InView(middle.X, coming));
                    if (gap >= (room.X + Beside) * zoom || Math.Abs(other.Y - middle.Y) >= room.Y) continue;
                    (middle.Y, isFree) = (isUp ? other.Y - room.Y - 1 : other.Y + room.Y + 1, false);
                }
            }
        }
        return middle;

        float InView(float x, FloatingText text) => FloatingText.KeepInView(body.Feet.X + x * zoom, text.Size.X * zoom);
    }

    public void Update(float seconds)
    {
        _speech?.Update(seconds, HasToWait);
        if (World.IsDecided) _texts.RemoveAll(static text => !text.IsShown);
        for (var i = _texts.Count - 1; i >= 0; i--)
        {
            var text = _texts[i];
            // New words wait until the banner doesn't cover them any more.
            if (!text.IsShown && World.Headroom.HasBanner) continue;
            // Words can be read as long at double speed. Numbers and knock-outs are read at a glance, and must not hang on into the next blow.
            text.Update(!text.IsShown ? seconds : text.IsNumber || body.IsDown ? seconds / MathF.Sqrt(World.Tempo.Haste) : seconds / World.Tempo.Haste);
            if (text.IsOver) _texts.RemoveAt(i);
        }
        foreach (var text in _texts)
            if (text is { IsShown: true, IsPlaced: false }) FindRoom(text);
    }

    public void Draw(TextPainter painter, SpriteBatch sprites)
    {
        var (origin, zoom) = (Root, World.Camera.Zoom);
        // When the camera is near or others are at the same edge of the picture, all words of a fighter come down together, so that none comes to lie over another.
        var down = 0;
        // Those that fade stay where they are, and the others don't come up into them.
        foreach (var text in _texts)
            if (text.IsLeaving) down = Math.Max(down, text.Down);
        for (var more = 1; more > 0; down += more)
        {
            more = 0;
            foreach (var text in _texts)
                if (text is { IsShown: true, IsLeaving: false }) more = Math.Max(more, World.Headroom.FindDescent(text.FindRest(origin + new Vector2(0, down), zoom)));
        }
        foreach (var text in _texts)
        {
            text.Down = down;
            // Fading words disappear at once where new ones have come.
            if (text.IsLeaving && World.Headroom.IsTaken(PlaceOf(text))) text.Drop();
            if (CoversFighter(text)) continue;
            text.DrawPlate(sprites, World.Game.Ui.Frames.Plate, origin + new Vector2(0, down), zoom);
            text.Draw(painter, origin + new Vector2(0, down), zoom);
        }
        foreach (var text in _texts)
            if (text.IsShown && !CoversFighter(text)) World.Headroom.Keep(PlaceOf(text));
        if (IsSpeaking) _speech!.Draw(painter, sprites, body.Picture.Top, World.Headroom);
    }

    /// <summary>
    /// So many texts are above this one that it has come down to the bars and signs at the fighter's feet, or a banner has pressed its words down over the face.
    /// The signs say the same, so fighter and signs stay in sight.
    /// </summary>
    bool CoversFighter(FloatingText text) => body.Fall.Way <= 0
        && PlaceOf(text).Bottom > (text.HasPlate && World.Headroom.HasBanner && body.Picture.Face is { IsEmpty: false } face ? face.Center.Y : body.Feet.Y);
}
