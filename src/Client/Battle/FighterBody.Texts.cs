using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

// The numbers and words above a fighter, and its speech bubble.
public sealed partial class FighterBody
{
    /// <summary>How long a number is to be seen, and a word.</summary>
    public const float NumberTime = 1.05f;
    const float WordTime = 1.2f;

    /// <summary>The same for HP lost without a blow. Longer, because the player isn't looking there yet.</summary>
    const float CauseTime = 2.4f;

    /// <summary>Seconds from one word to the next, and how far each climbs.</summary>
    const float WordPause = .12f, Rise = 40;

    /// <summary>How high numbers and words are above a fighter as tall as <see cref="Tall"/>. Others have them lower or higher, within limits.</summary>
    const float NumberHeight = 290, WordHeight = 340, Tall = 300, Lowest = 200, Tallest = 360, Small = 260;

    /// <summary>Texts nearer to each other than this would be read as one, so one of them is higher.</summary>
    const float Beside = 64;

    /// <summary>Critical numbers are higher, because they are wide enough to cover both faces.</summary>
    const float CriticalAbove = 50;

    /// <summary>Sizes of the numbers of the lightest and the heaviest blows, of great moves and their misses.</summary>
    const float LightNumber = 1.05f, HeavyNumber = 1.5f, GreatNumber = 2.1f, GreatMiss = 1.5f;

    /// <summary>The same of critical blows. Even the lightest has a larger number than any other blow.</summary>
    const float LightCritical = .92f, HeavyCritical = 1.15f, GreatCritical = 1.35f;

    /// <summary>The numbers of critical blows are large from their first picture on: so many seconds of their growth are left out.</summary>
    const float Sudden = .1f;

    /// <summary>How high above the floor the number of a deadly blow begins and ends, and its size.</summary>
    const float FallingFrom = 270, FallingTo = 120, KnockOutScale = .8f;

    /// <summary>The size of the words for every last stand but the first.</summary>
    const float StillStanding = .6f;

    readonly List<FloatingText> _texts = [];
    float _wordsFrom;
    bool _hasStood;
    SpeechBubble? _speech;
    FloatingText? _sum;

    /// <summary>The name of the shield that weakens the blow on its way. It is shown beside the damage.</summary>
    string _shield = "";

    /// <summary>The new share of the damage of each skill that has improved since the last battle. Empty once the player has seen it.</summary>
    Dictionary<string, float> _newStrength = [];

    /// <summary>There are words above the fighter.</summary>
    public bool HasWords => _texts.Count > 0;

    /// <summary>The numbers and words above the fighter that can be read now.</summary>
    public IEnumerable<string> Words => _texts.Where(static text => text.IsShown).Select(static text => text.Text);

    /// <summary>Where these words come to rest.</summary>
    internal IEnumerable<Rectangle> WordPlaces => _texts.Where(static text => text.IsShown).Select(PlaceOf);

    /// <summary>Where words are above. Those about a fall go with the body.</summary>
    Vector2 WordRoot => _fall > 0 ? Feet + _middle : Feet;

    Rectangle PlaceOf(FloatingText text) => text.FindRest(WordRoot + new Vector2(0, text.Down), _world.Camera.Zoom);

    /// <summary>Whether any of them covers a place of the canvas.</summary>
    public bool HasWordsIn(Rectangle place)
    {
        foreach (var text in _texts)
            if (text.IsShown && text.FindRest(Feet, _world.Camera.Zoom) is var rest && place.Intersects(rest with { Y = Math.Max(rest.Y, BattleStatus.Bottom) })) return true;
        return false;
    }

    /// <summary>The speech bubble is shown. What happens there can be read first, and so can a banner.</summary>
    public bool IsSpeaking => _speech is { IsOver: false } && !HasToWait;

    /// <summary>The fighter speaks, or will as soon as there is room.</summary>
    public bool HasSpeech => _speech is { IsOver: false };

    bool HasToWait => HasWords || _world.Headroom.HasBanner || _speech is not null && _world.HasWordsIn(Bubble);

    void IFighterLook.Speak(string text)
    {
        if (text.Length > 0) Speak(TextMarkup.Plain(text));
    }

    public void EndSpeech() => _speech = null;

    void Speak(string text) => _speech = new(text, _world.Game.Ui.Frames, LooksRight ? Palette.Green : Palette.Red);

    /// <param name="grown">Seconds of its growth that are left out.</param>
    void Say(string text, TextStyle style, float height = NumberHeight, float scale = 1, float grown = 0) => _texts.Add(new(text, style, Over(height), -grown, NumberTime, Rise, scale) { IsNumber = true });

    /// <summary>Turns a height above a fighter of common size into the place above this one.</summary>
    Vector2 Over(float height)
    {
        var tall = Math.Clamp((_animation.Film.Find(FigurePose.Idle, 0)?.FootY ?? 0) * Scale, Lowest, Tallest);
        // A number would cover a very small figure.
        return new(0, Tall - height - tall - Math.Max(0, Small - tall));
    }

    /// <summary>Shows the damage of several blows so far, in one number that jumps with each.</summary>
    void CountUp(int damage)
    {
        EndCount();
        _texts.Add(_sum = new(damage.ToString(), BattleText.Damage, Over(NumberHeight), 0, NumberTime, Rise));
    }

    /// <summary>Shows at once, and in its place, what a critical blow would take without its luck.</summary>
    void SayPlain(int damage)
    {
        EndCount();
        _texts.Add(_sum = new(damage.ToString(), BattleText.Damage, Over(NumberHeight + Rise), -Sudden, NumberTime, 0, HeavyNumber));
    }

    void EndCount()
    {
        if (_sum is not null) _texts.Remove(_sum);
        _sum = null;
    }

    /// <summary>Shows a hit as a knock-out, the end of a combination, a critical one, or just a number in the colour of its element's effect.</summary>
    void SayHit(IFighterLook.Hit hit, bool isBeaten)
    {
        EndCount();
        var (weight, isShared) = (WeightOf(hit.Damage), _blow is { IsArea: true });
        // Only the element decides the colour, however large the number is.
        var style = hit.ElementEffect.Length == 0 ? BattleText.Damage : hit.ElementEffect == "RESIST" ? BattleText.Weak : BattleText.Strong;
        // Explains why so little damage was done.
        var kept = hit.Damage == 1 && Fighter.IsHasBuff(Buff.BuffType.Immune) ? "BLOCKED" : _shield;
        _shield = "";
        // Falls with the victim. Above its head it would soon seem to belong to the fighter behind.
        if (isBeaten)
        {
            // It begins where older words may still be, and nobody has to read those any more.
            _texts.Clear();
            _texts.Add(new(hit.Damage < 1 ? "KO" : $"KO\n<size={BattleText.KnockOutNumber.Size}>{hit.Damage}", BattleText.KnockOut, new(0, -FallingFrom), 0, NumberTime, FallingTo - FallingFrom, KnockOutScale));
        }
        else if (hit.Combo is { } combo) Say(combo == Buff.BuffType.ExecuteStunCombo ? "Stunned\nCombo \n" : "Combo \n", BattleText.Combo);
        // Beside it, the number would be over the next one who is hit.
        else if (hit.Critical && isShared) Say($"<size={BattleText.SharedWord}>Critical <sprite=2></size>\n{hit.Damage}", WithSigns(BattleText.Critical), NumberHeight + CriticalAbove, MathHelper.Lerp(LightCritical, HeavyCritical, weight), Sudden);
        else if (hit.Critical) Say($"<size={BattleText.CriticalWord.Size}>Critical </size><size={BattleText.CriticalSign}><sprite=2></size>{hit.Damage}", WithSigns(BattleText.Critical), NumberHeight + CriticalAbove,
            _world.IsGreat ? GreatCritical : MathHelper.Lerp(LightCritical, HeavyCritical, weight), Sudden);
        else if (kept.Length == 0 && IsMighty(hit)) Say(hit.Damage.ToString(), style with { Size = BattleText.Critical.Size, Outline = BattleText.Critical.Outline }, NumberHeight + CriticalAbove,
            MathHelper.Lerp(LightCritical, HeavyCritical, weight), Sudden);
        else Say(kept.Length > 0 ? $"<size={BattleText.Cause.Size}>{kept}</size>{(isShared ? '\n' : ' ')}{hit.Damage}" : hit.Damage.ToString(), style, scale: _world.IsGreat ? GreatNumber : MathHelper.Lerp(LightNumber, HeavyNumber, weight));
        TellGrowth(hit, isBeaten);
    }

    /// <summary>With the first blow of a stronger fighter, shows how much of the damage is new, or that it has decided.</summary>
    void TellGrowth(IFighterLook.Hit hit, bool isBeaten)
    {
        if (_blow is null || _world.Star is not { } striker || !striker._newStrength.TryGetValue(_blow.ID, out var share)) return;
        var added = (int)MathF.Round(hit.Damage * share);
        // The bar still shows what there was before the blow.
        var isDecided = added > 0 && isBeaten && MathF.Round(_health * Fighter.maxHP) > hit.Damage - added;
        // A gain of one point isn't worth showing, unless it decided the fight.
        if (added < 2 && !isDecided) return;
        striker._newStrength = [];
        striker.Popup(isDecided ? "TRAINING PAID OFF!" : $"Stronger: +{added}", BattleText.Trait);
    }

    /// <summary>Delays further words until a number has appeared, which comes after this many seconds.</summary>
    void KeepClear(float delay) => _wordsFrom = Math.Max(_wordsFrom, _age + delay);

    /// <summary>Shows a gain or a harm. Several come quickly one after the other, each above the one before.</summary>
    /// <param name="stays">It can still be read when the next choice begins.</param>
    void Popup(string text, TextStyle style, bool stays = false)
    {
        _wordsFrom = Math.Max(_wordsFrom, _age + _world.UntilHome) + WordPause;
        _texts.Add(new(text, style, Over(WordHeight), _wordsFrom - _age, WordTime, Rise) { Stays = stays });
    }

    /// <summary>Says with whom the fighter has just changed places, between both.</summary>
    public void TellSwap(FighterBody other)
    {
        var middle = (_world.PlaceOf(other.Fighter).X - _world.PlaceOf(Fighter).X) * BattleCamera.Unit / 2;
        // The player's turn may begin at the same moment.
        _texts.Add(new($"{Name} <> {other.Name}", BattleText.Swap, Over(WordHeight) + new Vector2(middle, 0), Character.GlideTime, WordTime, Rise) { Stays = true });
    }

    /// <summary>Ends older words to make room for new ones.</summary>
    public void EndWords()
    {
        foreach (var text in _texts)
        {
            // Whoever lies has flown to the feet of others, and "KO" would soon seem to be theirs.
            if (IsDown) text.Fade();
            else text.End();
        }
    }

    /// <summary>Makes room for an announcement at a place of the canvas.</summary>
    public void GiveWay(Rectangle place)
    {
        foreach (var text in _texts)
            if (text.IsShown && text.FindRest(Feet, _world.Camera.Zoom).Intersects(place)) text.GiveWay();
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
        var half = coming.Size / 2;
        var highest = (BattleStatus.Bottom - Feet.Y) / _world.Camera.Zoom + half.Y;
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
        var zoom = _world.Camera.Zoom;
        for (var isFree = false; !isFree;)
        {
            isFree = true;
            foreach (var body in _world.Bodies)
            {
                // Whoever is shaken by a blow soon stands where it was.
                var way = new Vector2((body.Ground.X - Ground.X) * BattleCamera.Unit, (body.Feet.Y - Feet.Y) / _world.Camera.Zoom);
                foreach (var text in body._texts)
                {
                    if (text == coming || !text.IsPlaced) continue;
                    var (other, room) = (text.Place + way, (text.Size + coming.Size) / 2);
                    // Two texts at the edge of the screen are nearer to each other than their fighters.
                    if (Math.Abs(FloatingText.KeepInView(Feet.X + other.X * zoom, text.Size.X * zoom) - FloatingText.KeepInView(Feet.X + middle.X * zoom, coming.Size.X * zoom)) >= (room.X + Beside) * zoom || Math.Abs(other.Y - middle.Y) >= room.Y) continue;
                    (middle.Y, isFree) = (isUp ? other.Y - room.Y - 1 : other.Y + room.Y + 1, false);
                }
            }
        }
        return middle;
    }

    static string Sign(Buff.BuffType type) => BuffKind.Of(type).Glyph is { } glyph ? $"<sprite={glyph}> " : "";

    TextStyle WithSigns(TextStyle style) => style with { Glyphs = _world.Game.Ui.BuffGlyphs };

    void UpdateTexts(float seconds)
    {
        _speech?.Update(seconds, HasToWait);
        for (var i = _texts.Count - 1; i >= 0; i--)
        {
            // Words that are still to come would be read by nobody behind a banner.
            if (!_texts[i].IsShown && _world.Headroom.HasBanner) continue;
            // Words can be read as long at double speed. Numbers and knock-outs are read at a glance, and must not hang on into the next blow.
            _texts[i].Update(!_texts[i].IsShown ? seconds : _texts[i].IsNumber || IsDown ? seconds / MathF.Sqrt(_world.Tempo.Haste) : seconds / _world.Tempo.Haste);
            if (_texts[i].IsOver) _texts.RemoveAt(i);
        }
        foreach (var text in _texts)
            if (text is { IsShown: true, IsPlaced: false }) FindRoom(text);
    }

    public void DrawTexts(TextPainter painter, SpriteBatch sprites)
    {
        var (origin, zoom) = (WordRoot, _world.Camera.Zoom);
        // When the camera is near or others are at the same edge of the picture, all words of a fighter come down together, so that none comes to lie over another.
        var down = 0;
        // Those that fade stay where they are, and the others don't come up into them.
        foreach (var text in _texts)
            if (text.IsLeaving) down = Math.Max(down, text.Down);
        for (var more = 1; more > 0; down += more)
        {
            more = 0;
            foreach (var text in _texts)
                if (text is { IsShown: true, IsLeaving: false }) more = Math.Max(more, _world.Headroom.FindDescent(text.FindRest(origin + new Vector2(0, down), zoom)));
        }
        foreach (var text in _texts)
        {
            text.Down = down;
            // What fades anyway gives way at once where something else has come.
            if (text.IsLeaving && _world.Headroom.IsTaken(PlaceOf(text))) text.Drop();
            if (!CoversBars(text)) text.Draw(painter, origin + new Vector2(0, text.Down), zoom);
        }
        foreach (var text in _texts)
            if (text.IsShown && !CoversBars(text)) _world.Headroom.Keep(PlaceOf(text));
        if (IsSpeaking) _speech!.Draw(painter, sprites, Top, _world.Headroom);
    }

    /// <summary>So many texts are above this one that it has come down to the bars and signs at the fighter's feet. These say the same, so they stay in sight.</summary>
    bool CoversBars(FloatingText text) => _fall <= 0 && PlaceOf(text).Bottom > Feet.Y;

    /// <summary>The place of the speech bubble while the fighter speaks.</summary>
    public Rectangle Bubble => _speech?.PlaceOver(Top, _world.Headroom) ?? default;
}
