using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>How a fighter feels about what happens: the pose between two actions, and what it says and does then.</summary>
sealed class Mood(FighterBody body)
{
    /// <summary>What a leader says when it has lost half of its HP. Animals have their own words.</summary>
    static readonly string[] Threats = ["Playtime's over!", "Now you've made me mad!", "You think that's all I've got?"];

    /// <summary>What circles the head is so much higher than its middle, so that the eyes stay free.</summary>
    const float Clear = 44;

    Beat _joy;
    bool _hasCalled;

    /// <summary>What circles the head: stars while the fighter is stunned and loses its turn, a swirl while it is dazed and acts last.</summary>
    string? _dizziness;
    float _untilStars;

    BattleWorld World => body.World;
    Character Fighter => body.Fighter;

    /// <summary>The fight is over, and the fighter jumps until its end.</summary>
    public bool HasWon { get; private set; }

    public bool IsSerious { get; private set; }

    /// <summary>The pose between actions. Disarmed fighters let their arms hang.</summary>
    public FigurePose Pose =>
        HasWon || _joy.IsOn(body.Time) || World.Triumph == body.LooksRight && !body.IsActing ? FigurePose.Cheer
        : body.State.IsWeak || body.State.IsDisarmed || World.HasGivenUp && body.LooksRight ? FigurePose.Tired
        : World.Turns.Next == Fighter || World.Turns.Threat is { } enemy && enemy.side != Fighter.side ? FigurePose.Ready : FigurePose.Idle;

    void Speak(string[] words, string howl) => body.Texts.Speak(body.Figure.Look.HasJaws ? howl : words[body.Slot % words.Length]);

    public void Rejoice() => _joy = new(body.Time, .56f);

    public void Celebrate()
    {
        HasWon = !body.IsDown && !body.HasLeft;
        if (HasWon) ShowDizziness(null);
    }

    /// <summary>Threatens the player's team, because the fight goes against it. Only once in a fight.</summary>
    public void GetSerious()
    {
        if (IsSerious || body.IsDown || body.IsActing || Fighter.HP <= 0) return;
        IsSerious = true;
        World.Tempo.HoldTurn(1.5f);
        if (!World.IsAsking) World.Moments.Meet(body, 1.5f);
        body.Threaten();
        Speak(Threats, "Grrrrr!");
        World.Films.Play("shockwave", body, 1.8f);
        World.Particles.Throw("rage", body.Middle, 1.2f);
        World.Camera.Shake(22);
        World.Game.Sound.PlaySFX("GAME_ENTERING");
    }

    /// <summary>Has called new fighters onto the field.</summary>
    public void Shout()
    {
        if (body.Texts.HasSpeech) return;
        body.Texts.Speak($"<color=gold>{body.Name}</color>\n{(body.Figure.Look.HasJaws ? "Awoooo!" : "Come on, everyone!")}");
        World.Game.Sound.PlaySFX("GAME_CHEER", .15f);
        // Only the first call of a fighter stops the battle.
        if (!_hasCalled) World.Tempo.HoldTurn(2.2f);
        // A leader does it again whenever it is alone, unless no more can come.
        if (!body.LooksRight && (_hasCalled || World.Cast.IsLeader(Fighter)) && !Advice.ComesLast(Fighter)) World.Caller = Fighter;
        _hasCalled = true;
    }

    /// <summary>Sways on its feet for a moment, because it is stunned and can't use its turn.</summary>
    public void Stagger()
    {
        const float time = .6f;
        if (body.IsActing || body.IsDown) return;
        body.Posture.Stagger(time);
        body.Figure.Hold(FigurePose.Tired, time);
        body.Shine(new(190, 130, 255), time);
        World.Moments.Dwell(time);
        World.Game.Sound.PlaySFX("GAME_DEBUFF", touch: BattleSound.Aside);
    }

    /// <param name="film">Null if the head is clear.</param>
    public void ShowDizziness(string? film)
    {
        if (film == _dizziness) return;
        ClearHead();
        _dizziness = film;
    }

    /// <summary>Removes what circles the head, because a blow has more to show.</summary>
    public void ClearHead()
    {
        if (_dizziness is not null) World.Films.Stop(_dizziness, body);
        _untilStars = 0;
    }

    public void Update(float seconds)
    {
        if (body.IsActing || body.IsDown) return;
        // The next fighter can't stand still.
        if (World.Turns.Next == Fighter && !World.IsAsking && body.Posture.IsRested && FigureMotion.Loops(body.Figure.Pose)) body.Posture.Hop(16);
        if (_dizziness is null || HasWon || Fighter.HP < 1 || (_untilStars -= seconds) >= 0) return;
        _untilStars = World.Films.Play(_dizziness, body, .85f, body.Height - 200 + Clear, body.Figure.Animation.Film.Face.X * body.Figure.Scale);
    }
}
