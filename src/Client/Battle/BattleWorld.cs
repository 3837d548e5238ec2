using Dorvane.Client.Battle.Directing;
using Dorvane.Client.Scenery;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;
using FieldPoint = System.Numerics.Vector2;

namespace Dorvane.Client.Battle;

/// <summary>The battlefield as the player sees it: the fighters, and the parts that direct them, the camera, the light and the time.</summary>
public sealed class BattleWorld : IDisposable
{
    /// <summary>Of many blows in a row, only the first ones are shown.</summary>
    public const int MostBlows = 7;

    /// <summary>Advances with the steps of the battle. Everything about a blow is timed on it.</summary>
    readonly Clock _clock = new();
    readonly List<FighterBody> _bodies = [];
    readonly Formation _formation = new();
    readonly BarRow _bars = new();
    readonly Random _decoration = new(3);
    double _savouredUntil;
    bool? _victors;

    public BattleWorld(GameHost game, EffectSheets effects)
    {
        (Game, Films, Particles, Glow) = (game, new(effects), new(game.Pictures), Surroundings.SoftLight(game.Pictures));
        (Turns, CameraWork, Light, Picture) = (new(this), new(this), new(game, Films), new(this));
        (Shown, Planned, Great, Blows, Knockouts, Moments) = (new(this), new(this), new(this), new(this), new(this), new(this));
        Camera.Start(zoom: 1.9f, speed: 2.2f);
    }

    public GameHost Game { get; }
    public BattleCamera Camera { get; init; } = new();
    public Surroundings Surroundings { get; init; } = new();
    public required Cast Cast { get; init; }

    /// <summary>False in a warm-up. Otherwise, new things are explained to the player.</summary>
    public bool HasPlayer { get; init; }

    /// <summary>What is explained in this battle, or null if nothing is.</summary>
    public Explanations? Explanations { get; set; }

    /// <summary>Two people fight. Then no fighter loses heart because it is the last one.</summary>
    public bool IsBetweenPeople { get; init; }

    /// <summary>Forecasts don't mention last stands, which the lesson doesn't explain.</summary>
    public bool HidesLastStand { get; init; }

    /// <summary>People at the wall who watch the fight.</summary>
    public Onlookers? Onlookers { get; init; }

    /// <summary>Called when one of the player's team or a leader falls, and when the last enemy of the battle does.</summary>
    public Action<Character>? Fell { get; init; }
    public Action? KnockedOut { get; init; }

    /// <summary>The team finishes a wave with one blow after the other, and the camera stays near.</summary>
    public bool IsRushed { get; set; }

    /// <summary>Light around a point, as wide and high as <see cref="Surroundings.GlowSize"/>.</summary>
    public Texture2D Glow { get; }
    public Particles Particles { get; }
    public EffectFilms Films { get; }
    public Headroom Headroom { get; } = new();
    public Turns Turns { get; }
    public Tempo Tempo { get; } = new();
    public CameraWork CameraWork { get; }
    internal FieldLight Light { get; }
    internal FieldPicture Picture { get; }

    public ShownAction Shown { get; }
    public PlannedAction Planned { get; }
    public GreatShow Great { get; }
    public BlowShow Blows { get; }
    public Knockouts Knockouts { get; }
    public Moments Moments { get; }

    // What others ask most about the parts.
    public FighterBody? Star => Shown.Star;
    public float UntilLanding => Shown.UntilLanding;
    public float UntilLastBlow => Shown.UntilLastBlow;

    /// <summary>All actions of the player's team in this battle.</summary>
    public List<Deed> Deeds { get; } = [];

    /// <summary>How many HP each enemy has taken from the player's team, by the enemy's name.</summary>
    public Dictionary<string, int> Toll { get; } = [];

    /// <summary>An enemy who keeps calling others.</summary>
    public Character? Caller { get; set; }

    public IReadOnlyList<FighterBody> Bodies => _bodies;

    /// <summary>The side of the player, 1 or 2. It is always shown on the left.</summary>
    public int OwnSide { get; set; } = 1;

    public bool IsOwn(Character fighter) => fighter.side == OwnSide;

    /// <summary>Converts a place of the rules to where the player sees it.</summary>
    public FieldPoint Seen(FieldPoint place) => OwnSide == 1 ? place : place with { X = -place.X };

    /// <summary>Where a fighter stands between actions, as the player sees it.</summary>
    public FieldPoint PlaceOf(Character fighter) => Seen(Field.SlotPoint(fighter.side, fighter.positionInTeam, fighter.size)) + (Find(fighter)?.Footing.Aside ?? default);

    /// <summary>Rings on the floor around fighters, for one frame.</summary>
    public List<(FighterBody Body, Color Color, float Size)> Rings { get; } = [];

    /// <summary>The player chooses, and the panel takes the lower part of the screen.</summary>
    public bool IsAsking { get; set; }

    /// <summary>How far this frame is between two steps of the battle.</summary>
    public float Between { get; set; }

    /// <summary>The battle has ended, perhaps in the middle of an action.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>The player has lost although their team still stands.</summary>
    public bool HasGivenUp { get; private set; }

    /// <summary>The side whose enemies are all down: true for the left one.</summary>
    public bool? Triumph { get; private set; }

    /// <summary>The fight is decided, so nothing tells any more what a blow has brought.</summary>
    public bool IsDecided => Triumph is { } isOwn && (!isOwn || _bodies.Exists(static body => body.Fighter.Core.IsLastWave));

    /// <summary>A fighter speaks, or is about to.</summary>
    public bool HasSpeech => _bodies.Exists(static body => body.Texts.HasSpeech);

    /// <summary>The last blow and the reactions to it have been shown. The attacker may still be on its way back.</summary>
    public bool HasShownAll => Shown.HasPlayed && Moments.Boss is null && Now >= _savouredUntil && !_bodies.Exists(static body => body.Fall.IsFlying);

    /// <summary>The fighter in the light between two actions: the next one, or one who is just losing its turn.</summary>
    public Character? First => _bodies.Find(static body => body.Posture.IsStaggering)?.Fighter ?? Turns.Next;

    /// <summary>Gives the player so many seconds to enjoy what has happened. The next turn then doesn't come faster than usual.</summary>
    public void Enjoy(float seconds) => _savouredUntil = Now + seconds;

    internal double Now => _clock.Now;

    internal float Until(double moment) => (float)Math.Max(0, moment - Now);

    /// <summary>Advances the time of the battle by a step, and runs what is due.</summary>
    public void Step(float seconds) => _clock.Advance(seconds);

    public void After(float seconds, Action action)
    {
        if (seconds <= 0) action();
        else _clock.After(this, seconds, action);
    }

    /// <summary>A random number below <paramref name="ways"/> that differs from the last one.</summary>
    public int Vary(int last, int ways) => (last + 1 + _decoration.Next(ways - 1)) % ways;

    public FighterBody Add(Character fighter)
    {
        Cast.Enter(fighter);
        var body = new FighterBody(this, fighter);
        _bodies.Add(body);
        // Reinforcements give the enemies new heart.
        if (!body.LooksRight) Knockouts.EndRout();
        return body;
    }

    public FighterBody? Find(Character fighter)
    {
        foreach (var body in _bodies)
            if (body.Fighter == fighter) return body;
        return null;
    }

    /// <summary>What a fighter strikes with: mostly the skill itself, but something huge if it has taken aim.</summary>
    public string NameOf(Character striker, SkillCore.Skill skill) => striker.HeavyBlow > 0 && skill.DealsDamage && BurdenOf(striker) is { Length: > 0 } burden ? burden : skill.name;

    /// <inheritdoc cref="FighterBody.Burden"/>
    public string BurdenOf(Character fighter) => Find(fighter)?.Burden ?? "";

    /// <inheritdoc cref="Cast.NameOf"/>
    public string NameOf(Character fighter) => Cast.NameOf(fighter);

    /// <summary>Lets older texts above the fighters make room for an announcement.</summary>
    public void GiveWay(Rectangle place) => _bodies.ForEach(body => body.Texts.GiveWay(place));

    /// <summary>Hides the numbers of single blows, because they are in a sum.</summary>
    public void EndNumbers() => _bodies.ForEach(static body => body.Texts.EndNumbers());

    /// <summary>Ends older texts above the fighters when a choice or an action begins.</summary>
    public void EndWords() => _bodies.ForEach(static body => body.Texts.End());

    public void EndSpeech() => _bodies.ForEach(static body => body.Texts.EndSpeech());

    public void Leave(Character fighter)
    {
        if (Find(fighter) is not { } body) return;
        Films.Stop(body);
        // Low above the floor, so that it doesn't cover the fighter behind.
        Films.Play("smoke", body, .75f, height: 40);
        body.Look.Remove();
    }

    /// <summary>Starts or ends the walk to the next wave.</summary>
    public void Walk(bool on)
    {
        Surroundings.TargetSpeed = on ? 3.9f : 0;
        Knockouts.EndRout();
    }

    /// <summary>The battle has ended. The winners come next.</summary>
    /// <param name="won">The player has won.</param>
    public void Close(bool won)
    {
        Shown.Rest();
        IsClosed = true;
        Turns.Await([]);
        HasGivenUp = !won && _bodies.Exists(static body => body is { LooksRight: true, HasLeft: false });
        if (!HasGivenUp) _victors = won;
    }

    /// <param name="seconds">Time of the frame, for camera, light and words.</param>
    /// <param name="time">Time of the battle, for the fighters.</param>
    public void Update(float seconds, float time)
    {
        Shown.Weigh();
        Triumph = _victors ?? Knockouts.FindTriumph();
        CameraWork.Update(seconds);
        var (x, zoom) = (Camera.X, Camera.Zoom);
        Camera.Update(seconds);
        Surroundings.HoldsTraffic = Star is not null || _bodies.Exists(static body => body.IsDown);
        Surroundings.Update(seconds);
        Particles.Update(seconds, Camera.Zoom / zoom, (x - Camera.X) * BattleCamera.Unit * Camera.Zoom);
        Films.Update(seconds);
        Onlookers?.Update(time);
        // The rules wait another second, but there is nothing more to see.
        if (Star is not null && UntilLastBlow <= 0 && !_bodies.Exists(static body => body.IsActing)) Shown.Rest();
        _formation.Arrange(_bodies, Turns.Next, _victors);
        foreach (var body in _bodies) body.Update(seconds, time);
        // Victims of the same blow go back together. Otherwise they would pass through each other.
        var areHit = _bodies.Exists(static body => body is { Part: FighterPart.Suffers, IsDown: false, HasPlayed: false });
        foreach (var body in _bodies)
            if (!areHit || body.Part != FighterPart.Suffers) body.EndPart();
        _bodies.RemoveAll(static body => body is { HasLeft: true, Picture.IsGone: true });
        _bars.Arrange(_bodies, onlyActing: Star is not null || Moments.Boss is not null, seconds);
        // Fighters who act are drawn over those who wait, and a boss that is introduced over all others.
        _bodies.Sort((one, other) => (one == Moments.Boss, other.Part, one.Ground.Y).CompareTo((other == Moments.Boss, one.Part, other.Ground.Y)));
        Picture.Update(seconds);
        Light.Update(seconds, hasBoss: Moments.Boss is not null);
    }

    public void Draw() => Picture.Draw();

    /// <inheritdoc cref="FieldPicture.DrawSigns"/>
    public void DrawSigns(bool bars) => Picture.DrawSigns(bars);

    public void Dispose() => Picture.Dispose();
}
