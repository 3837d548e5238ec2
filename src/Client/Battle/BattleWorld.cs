using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>The battlefield as a picture: street, fighters, light and numbers, seen by one camera.</summary>
public sealed partial class BattleWorld : IDisposable
{
    const float WalkSpeed = 3.9f;

    /// <summary>Seconds for which everything nearly stops when a blow lands.</summary>
    const float LightStop = .035f, HeavyStop = .11f, CriticalStop = .15f, KnockOutStop = .18f;

    /// <summary>Length of the slow motion after a deciding blow.</summary>
    const float FinishTime = .6f;

    /// <summary>Seconds after the last blow for reactions to it: a counter, words, a fall.</summary>
    const float AnswerTime = .3f;

    /// <summary>Height of the smoke in which a fighter disappears.</summary>
    const float LeavingHeight = 40;

    /// <summary>Blows of the same action are further apart than this.</summary>
    const float LeastPause = .06f;

    /// <summary>How far beside a figure a click still counts, in pixels of the canvas. Tried one after the other.</summary>
    static readonly int[] Misses = [3, 20, 40];

    /// <summary>How far a click can miss a possible target: beside its feet or face, above its head, where arrows and signs are, and below it.</summary>
    const float Beside = 130, Above = 210, Below = 90;

    /// <summary>Advances with the steps of the battle. Everything about a blow is timed on it.</summary>
    readonly Clock _clock = new();
    readonly SpriteTextPainter _letters;
    readonly SpriteBatch _sprites;
    readonly List<FighterBody> _bodies = [];
    readonly Formation _formation = new();
    readonly BarRow _bars = new();
    readonly List<(Texture2D Texture, Vector2 Place, float Turn, Vector2 Origin, Vector2 Size, SpriteEffects Effects, Color Color)> _glows = [];
    readonly TurnLight _turnLight;
    readonly FieldLight _light;
    readonly Texture2D _ring;
    readonly Random _decoration = new(3);
    Haze? _haze;
    readonly List<FighterBody> _meant = [];
    Color _meaning;
    float _planTime, _air;
    double _landing, _lastBlow, _home, _savouredUntil;
    FighterBody? _star, _hero;
    bool _hasQuaked, _isUnweighed, _isLight, _meansLittle;
    bool? _victors;

    public BattleWorld(GameHost game, EffectSheets effects)
    {
        (Game, Films, Turns, CameraWork) = (game, new(effects), new(this), new(this));
        _sprites = new(game.Device);
        _letters = new(_sprites);
        Particles = new(game.Pictures);
        Glow = Surroundings.SoftLight(game.Pictures);
        (_turnLight, _light) = (new(game.Pictures), new(game, Films));
        Camera.Start(zoom: 1.9f, speed: 2.2f);
        Coin = game.Pictures.Get("coin", 68, 68, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.Black };
            canvas.DrawCircle(34, 34, 33, paint);
            paint.Color = SKColors.White;
            canvas.DrawCircle(34, 34, 27, paint);
        });
        _ring = game.Pictures.Get("mark ring", 220, 70, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 9, Color = SKColors.White };
            canvas.DrawOval(110, 35, 98, 27, paint);
            paint.StrokeWidth = 3;
            canvas.DrawOval(110, 35, 80, 19, paint);
        });
    }

    public GameHost Game { get; }
    public BattleCamera Camera { get; init; } = new();
    public Surroundings Surroundings { get; init; } = new();
    public required Cast Cast { get; init; }

    /// <summary>False in a warm-up. Otherwise, new things are explained to the player.</summary>
    public bool HasPlayer { get; init; }

    /// <summary>What is explained in this battle, or null if nothing is.</summary>
    public Explanations? Explanations { get; set; }

    /// <summary>Two people fight, so nobody's team is called hopeless.</summary>
    public bool IsBetweenPeople { get; init; }

    /// <summary>The team finishes a wave with one blow after the other, and the camera stays near.</summary>
    public bool IsRushed { get; set; }

    /// <summary>Light around a point, as wide and high as <see cref="Surroundings.GlowSize"/>.</summary>
    public Texture2D Glow { get; }

    /// <summary>A small white disc.</summary>
    public Texture2D Coin { get; }
    public Particles Particles { get; }
    public EffectFilms Films { get; }
    public IReadOnlyList<FighterBody> Bodies => _bodies;

    /// <summary>The side of the player, 1 or 2. It is always shown on the left.</summary>
    public int OwnSide { get; set; } = 1;

    public bool IsOwn(Character fighter) => fighter.side == OwnSide;

    /// <summary>Converts a place of the rules to where the player sees it.</summary>
    public System.Numerics.Vector2 Seen(System.Numerics.Vector2 place) => OwnSide == 1 ? place : place with { X = -place.X };

    /// <summary>Rings on the floor around fighters, for one frame.</summary>
    public List<(FighterBody Body, Color Color, float Size)> Rings { get; } = [];

    /// <summary>The fighter whose bars are magnified, and by how much.</summary>
    public (FighterBody Body, float Size)? Lens { get; set; }

    /// <summary>Nobody is told who would hang on after losing the last HP.</summary>
    public bool HidesLastStand { get; init; }

    /// <summary>People at the wall who watch the fight.</summary>
    public Onlookers? Onlookers { get; init; }

    public Headroom Headroom { get; } = new();
    public Turns Turns { get; }
    public Tempo Tempo { get; } = new();
    public CameraWork CameraWork { get; }

    /// <summary>The player chooses, and the panel takes the lower part of the screen.</summary>
    public bool IsAsking { get; set; }

    /// <summary>How far this frame is between two steps of the battle.</summary>
    public float Between { get; set; }

    /// <summary>The battle has ended, perhaps in the middle of an action.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Seconds until the current action reaches its targets. The rules have settled it already, but its effects are shown only then.</summary>
    public float UntilLanding => (float)Math.Max(0, _landing - _clock.Now);

    /// <summary>Seconds until the last blow of the current action is seen. Beaten fighters stand until then.</summary>
    public float UntilLastBlow => (float)Math.Max(0, _lastBlow - _clock.Now);

    /// <summary>How many blows of the current action each target takes.</summary>
    public int Blows { get; private set; } = 1;

    /// <summary>The damage of the current action that has been seen so far, the number of blows that took it, and whether the player's team was hit.</summary>
    public (int Damage, int Numbers, bool IsOwn) Dealt { get; private set; }

    /// <summary>All actions of the player's team in this battle.</summary>
    public List<Deed> Deeds { get; } = [];

    public Toll Toll { get; } = new();

    /// <summary>The current action has no further blows to show.</summary>
    public bool IsLastBlow => Blows == 1 || UntilLastBlow < LeastPause;

    /// <summary>Seconds until fighters are back in their places after an ultimate, and there is room for words.</summary>
    public float UntilHome => (float)Math.Max(0, _home - _clock.Now);

    /// <summary>A fighter acts, falls or has words above it.</summary>
    public bool HasMuchToSee
    {
        get
        {
            foreach (var body in _bodies)
                if (body.IsWorthSeeing) return true;
            return _star is not null;
        }
    }

    /// <summary>A fighter speaks, or is about to.</summary>
    public bool HasSpeech
    {
        get
        {
            foreach (var body in _bodies)
                if (body.HasSpeech) return true;
            return false;
        }
    }

    /// <summary>The boss that is being introduced.</summary>
    public FighterBody? Boss { get; private set; }

    /// <summary>The current action is an ultimate or a super move, or it is time for the last blow of a team combination.</summary>
    public bool IsGreat { get; private set; }

    /// <summary>The current action is a team combination.</summary>
    public bool IsCombination { get; private set; }

    /// <summary>The current action is a plain blow that takes hardly anything.</summary>
    public bool IsLight => _isLight && _star is not null;

    /// <summary>The fighter whose action is shown.</summary>
    public FighterBody? Star => _star;

    /// <summary>The fighter whose blow has beaten the leader of the last wave, or the whole wave if it has none.</summary>
    public Character? LastStriker { get; private set; }

    /// <summary>An enemy who keeps calling others.</summary>
    public Character? Caller { get; set; }

    /// <summary>The fighter in the light between two actions: the next one, or one who is just losing its turn.</summary>
    public Character? First => _bodies.Find(static body => body.IsStaggering)?.Fighter ?? Turns.Next;

    /// <summary>Gives the player so many seconds to enjoy what has happened. The next turn then doesn't come faster than usual.</summary>
    public void Enjoy(float seconds) => _savouredUntil = _clock.Now + seconds;

    /// <summary>The last blow and the reactions to it have been shown. The attacker may still be on its way back.</summary>
    public bool HasShownAll
    {
        get
        {
            foreach (var body in _bodies)
                if (body.IsFlying) return false;
            return Boss is null && _clock.Now >= _savouredUntil && (_star is null || _clock.Now > Math.Max(_lastBlow + AnswerTime, _home));
        }
    }

    /// <summary>The side whose enemies are all down: true for the left one.</summary>
    public bool? Triumph { get; private set; }

    /// <summary>The side that has lost its leader, or all but one: true for the left one.</summary>
    public bool? Disheartened { get; private set; }

    /// <summary>The last enemy of a wave is left without a chance.</summary>
    public bool IsDecided { get; private set; }

    /// <summary>The player has lost although their team still stands.</summary>
    public bool HasGivenUp { get; private set; }

    /// <summary>Advances the time of the battle by a step, and runs what is due.</summary>
    public void Step(float seconds) => _clock.Advance(seconds);

    /// <summary>A random number below <paramref name="ways"/> that differs from the last one.</summary>
    public int Vary(int last, int ways) => (last + 1 + _decoration.Next(ways - 1)) % ways;

    public void After(float seconds, Action action)
    {
        if (seconds <= 0) action();
        else _clock.After(this, seconds, action);
    }

    public FighterBody Add(Character fighter)
    {
        Cast.Enter(fighter);
        var body = new FighterBody(this, fighter);
        _bodies.Add(body);
        // Help gives new heart.
        if (Disheartened == body.LooksRight) (Disheartened, IsDecided) = (null, false);
        return body;
    }

    /// <summary>What a fighter strikes with: mostly the skill itself, but something huge if it has taken aim.</summary>
    public string NameOf(Character striker, SkillCore.Skill skill) => striker.HeavyBlow > 0 && skill.maxDamage > 0 && BurdenOf(striker) is { Length: > 0 } burden ? burden : skill.name;

    /// <inheritdoc cref="FighterBody.Burden"/>
    public string BurdenOf(Character fighter) => Find(fighter)?.Burden ?? "";

    public FighterBody? Find(Character fighter)
    {
        foreach (var body in _bodies)
            if (body.Fighter == fighter) return body;
        return null;
    }

    /// <summary>The name of a fighter as the battle's words use it. If others on its side are called the same, it says which of them is meant: "Bad Dog (front)".</summary>
    public string NameOf(Character fighter)
    {
        var name = FighterWords.NameOf(fighter);
        var namesakes = fighter.Core.GetFighterList(fighter.side).FindAll(other => (other == fighter || other.IsStanding) && FighterWords.NameOf(other) == name);
        if (namesakes.Count < 2) return name;
        if (!Cast.IsMasked(fighter))
        {
            if (Cast.IsLeader(fighter)) return $"{name} (boss)";
            namesakes.RemoveAll(Cast.IsLeader);
        }
        var at = namesakes.Count(other => other.positionInTeam < fighter.positionInTeam);
        return $"{name} ({(namesakes.Count == 1 ? "helper" : at == 0 ? "front" : at == namesakes.Count - 1 ? "back" : at == 1 ? "2nd" : "3rd")})";
    }

    /// <summary>The fighter at a place of the canvas. Beside all figures, it is one in whose area the place is, if possible one of the preferred.</summary>
    public Character? FighterAt(Point place, List<Character> preferred)
    {
        // A click that just misses counts for the nearest figure. The last ones are drawn over the others.
        foreach (var near in Misses)
            for (var i = _bodies.Count - 1; i >= 0; i--)
                if (_bodies[i].Covers(place, near)) return _bodies[i].Fighter;
        Character? found = null;
        foreach (var body in _bodies)
            if (body.Place.Contains(place) && (found is null || preferred.Contains(body.Fighter))) found = body.Fighter;
        return found ?? FindBeside(place, preferred);
    }

    /// <summary>A click on an arrow, on bars or beside a figure counts for the nearest possible target.</summary>
    Character? FindBeside(Point place, List<Character> preferred)
    {
        Character? found = null;
        var nearest = Beside;
        foreach (var body in _bodies)
        {
            var way = Math.Min(Math.Abs(place.X - body.Feet.X), Math.Abs(place.X - body.Head.X));
            if (way > nearest || place.Y < body.Place.Top - Above || place.Y > body.Place.Bottom + Below || !preferred.Contains(body.Fighter)) continue;
            (found, nearest) = (body.Fighter, way);
        }
        return found;
    }

    /// <summary>The buff icon at a place of the canvas, and its fighter.</summary>
    public (Character? Fighter, Buff? Sign) SignAt(Point place)
    {
        foreach (var body in _bodies)
            if (body.BuffAt(place) is { } sign) return (body.Fighter, sign);
        return default;
    }

    /// <summary>The fighter whose element's icon is at a place of the canvas.</summary>
    public FighterBody? ElementAt(Point place) => _bodies.FindLast(body => body.ElementPlace.Contains(place));

    /// <summary>Whether numbers or words above the fighters cover a place of the canvas.</summary>
    public bool HasWordsIn(Rectangle place)
    {
        foreach (var body in _bodies)
            if (body.HasWordsIn(place)) return true;
        return false;
    }

    /// <summary>Lets older texts above the fighters make room for an announcement.</summary>
    public void GiveWay(Rectangle place)
    {
        foreach (var body in _bodies) body.GiveWay(place);
    }

    /// <summary>Hides the numbers of single blows, because they are in a sum.</summary>
    public void EndNumbers()
    {
        foreach (var body in _bodies) body.EndNumbers();
    }

    /// <summary>Ends older texts above the fighters when a choice or an action begins.</summary>
    public void EndWords()
    {
        foreach (var body in _bodies) body.EndWords();
    }

    public void EndSpeech()
    {
        foreach (var body in _bodies) body.EndSpeech();
    }

    public void Leave(Character fighter)
    {
        if (Find(fighter) is not { } body) return;
        Films.Stop(body);
        // Low above the floor, so that it doesn't cover the fighter behind.
        Films.Play("smoke", body, .75f, LeavingHeight);
        ((IFighterLook)body).Remove();
        // Poison or a wound has beaten the double, so there was no blow to show it.
        if (Cast.Unmask(fighter) is { } master) ShowMaster(master);
    }

    /// <summary>Starts or ends the walk to the next wave.</summary>
    public void Walk(bool on)
    {
        Surroundings.TargetSpeed = on ? WalkSpeed : 0;
        (Disheartened, IsDecided) = (null, false);
    }

    /// <param name="seconds">Time of the frame, for camera, light and words.</param>
    /// <param name="time">Time of the battle, for the fighters.</param>
    public void Update(float seconds, float time)
    {
        if (_isUnweighed) Approach();
        Triumph = _victors ?? FindTriumph();
        _planTime += time;
        CameraWork.Update(seconds);
        var (x, zoom) = (Camera.X, Camera.Zoom);
        Camera.Update(seconds);
        Surroundings.HoldsTraffic = _star is not null || _bodies.Exists(static body => body.IsDown);
        Surroundings.Update(seconds);
        Particles.Update(seconds, Camera.Zoom / zoom, (x - Camera.X) * BattleCamera.Unit * Camera.Zoom);
        // Dust in the light of the lamps.
        if ((_air -= seconds) < 0)
        {
            _air = .12f;
            Particles.Throw("air", new(Canvas.Width * _decoration.NextSingle(), Canvas.Height * (.25f + .6f * _decoration.NextSingle())));
        }
        Films.Update(seconds);
        Onlookers?.Update(time);
        // The rules wait another second, but there is nothing more to see.
        if (_star is not null && UntilLastBlow <= 0 && !_bodies.Exists(static body => body.IsActing)) Rest();
        _formation.Arrange(_bodies, Turns.Next, _victors, time);
        foreach (var body in _bodies) body.Update(seconds, time);
        // Whoever was hit together goes back together. Otherwise they would pass through each other.
        var areHit = _bodies.Exists(static body => body is { Part: FighterPart.Suffers, IsDown: false, HasPlayed: false });
        foreach (var body in _bodies)
            if (!areHit || body.Part != FighterPart.Suffers) body.EndPart();
        _bodies.RemoveAll(static body => body.IsGone);
        _bars.Arrange(_bodies, HasActors, seconds);
        // Fighters who act are drawn over those who wait, and a boss that is introduced over everybody.
        _bodies.Sort(static (one, other) => (one.IsIntroduced, other.Part, one.Ground.Y).CompareTo((other.IsIntroduced, one.Part, other.Ground.Y)));
        var first = !HasActors && Triumph is null && First is { } next ? Find(next) : null;
        _turnLight.Update(seconds, first, first?.LooksRight == false ? Palette.Red : Palette.Gold);
        _light.Update(seconds, hasBoss: Boss is not null);
    }

    public void Draw()
    {
        Surroundings.Draw(_sprites, Camera, before: false, _light.OnStreet);
        (_haze ??= new(Game.Pictures, Cast.Place.Haze)).Draw(_sprites, Camera, 1 - _light.Darkness);
        _light.DrawGround(_sprites);

        _glows.Clear();
        _sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        // A deciding blow shows the fighters as silhouettes on a plain colour for a moment.
        var flash = _light.Flash;
        _light.DrawFlash(_sprites);
        Onlookers?.Draw(_sprites, Camera, Color.Lerp(_light.OnOthers, Palette.Ink, flash) * (1 - _light.GroundLight));
        foreach (var body in _bodies) body.DrawHalo(_sprites);
        _turnLight.Draw(_sprites, Camera.Zoom);
        if (Cast.Place.Mirror > 0)
            foreach (var body in _bodies) body.DrawReflection(_sprites, Cast.Place.Mirror * (1 - flash));
        Films.DrawPools(_sprites, Glow, Camera.Zoom);
        // The ring is as large as its fighter.
        foreach (var (body, color, size) in Rings)
            _sprites.Draw(_ring, body.Feet, null, color, 0, new Vector2(110, 35), size * Camera.Zoom * (1 + .35f * (body.Fighter.size - 1)), SpriteEffects.None, 0);
        foreach (var body in _bodies)
        {
            Films.Draw(_sprites, Camera.Zoom, behind: body);
            var light = body == _star || body == Boss || body.IsActing || body.IsStaggering ? Color.White : _light.OnOthers;
            body.Draw(_sprites, Color.Lerp(light, Palette.Ink, flash));
        }
        Films.Draw(_sprites, Camera.Zoom);
        _sprites.End();

        _sprites.Begin(blendState: BlendState.Additive, samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        foreach (var (texture, place, turn, origin, size, effects, color) in _glows) _sprites.Draw(texture, place, null, color, turn, origin, size, effects, 0);
        Particles.Draw(_sprites);
        foreach (var body in _bodies) body.DrawSparks(_sprites);
        _sprites.End();

        Surroundings.Draw(_sprites, Camera, before: true, _light.OnFront);
    }

    /// <summary>Somebody acts or is introduced, so only the bars of those who are part of that are shown.</summary>
    bool HasActors => _star is not null || Boss is not null;

    /// <summary>Bars and words, over everything that stands on the field.</summary>
    public void DrawSigns(bool bars)
    {
        _sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        if (bars)
            foreach (var body in _bodies)
                if (!HasActors || body.IsActing) body.DrawBars(_sprites, _letters);
        Headroom.BeginWords();
        foreach (var body in _bodies) body.DrawTexts(_letters, _sprites);
        _sprites.End();
        if (!bars || Lens is not { } lens) return;
        var top = new Vector3(FindLensRoot(lens.Body).ToVector2(), 0);
        _sprites.Begin(samplerState: SamplerState.LinearClamp,
            transformMatrix: Matrix.CreateTranslation(-top) * Matrix.CreateScale(lens.Size) * Matrix.CreateTranslation(top) * Canvas.Transform);
        lens.Body.DrawBars(_sprites, _letters);
        _sprites.End();
    }

    /// <summary>What stays in place while a fighter's bars are enlarged: they grow away from those of the team-mate beside it, so that both can be compared.</summary>
    public Point FindLensRoot(FighterBody body)
    {
        foreach (var mate in _bodies)
            if (mate.LooksRight == body.LooksRight && !mate.HasLeft && mate.Feet.X > body.Feet.X) return new(body.BarPlace.Right, body.BarPlace.Top);
        return new(body.BarsPlace.Left, body.BarPlace.Top);
    }

    public void Fill(Rectangle place, Color color) => _sprites.Draw(Game.Pictures.White, place, color);

    public void Shine(Texture2D texture, Vector2 place, float turn, Vector2 origin, Vector2 size, SpriteEffects effects, Color color) =>
        _glows.Add((texture, place, turn, origin, size, effects, color));

    public void Dispose() => _sprites.Dispose();
}
