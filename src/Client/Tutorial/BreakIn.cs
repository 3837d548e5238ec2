using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle.View;
using SkiaSharp;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// How the enemies of the first real battle come into the hall: a last blow against the door, then the door itself, and after it their leader, who draws back for a blow.
/// Once the player has struck him, he calls the others.
/// </summary>
sealed class BreakIn(GameHost game, BattleWorld world, UIPlayCore panel)
{
    /// <summary>When the door gives way, when the leader storms in, and when the player can act, in seconds.</summary>
    const float Burst = .5f, LeaderEnters = .95f, Ready = 1.75f;

    /// <summary>How much the hardest blow against the door shakes the hall, and how loud the softest one is.</summary>
    const float Shake = 18, Faint = .25f;

    /// <summary>From the player's blow until the leader calls the others, and until they come.</summary>
    const float Calls = 1.1f, OthersEnter = 1.8f;

    const int DoorWide = 290, DoorHigh = 470;
    const float FlightTime = .75f;

    bool _isOpen;

    /// <summary>Lies over the field.</summary>
    public Panel Root { get; } = new ShowLayer();

    /// <summary>The player is still to take in what happens.</summary>
    public bool IsUnderWay { get; private set; }

    IEnumerable<FighterBody> Enemies => world.Bodies.Where(body => !world.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false });

    FighterBody? Leader => Enemies.MinBy(static enemy => enemy.Fighter.positionInTeam);

    public void Begin()
    {
        (IsUnderWay, _isOpen) = (true, true);
        foreach (var enemy in Enemies) enemy.WaitOutside();
        panel.ShowOrder();
        Knock(world);
        world.After(Burst, ThrowDoor);
        world.After(LeaderEnters, () => Enter(Leader!));
        world.After(Ready, () =>
        {
            IsUnderWay = false;
            Threaten(Leader!);
        });
    }

    /// <summary>The leader draws back to hit the fighter who isn't on turn, and who asks for help.</summary>
    void Threaten(FighterBody leader)
    {
        if (world.Bodies.FirstOrDefault(body => world.IsOwn(body.Fighter) && body.Fighter != world.Turn) is not { } victim) return;
        panel.Threaten(leader, leader.Fighter.skillList[0], victim, "STRIKE FIRST!");
        world.After(UIPlayCore.WarningTime, () =>
        {
            if (leader.IsWindingUp) ((IFighterLook)victim).Speak($"Quick, {FighterWords.NameOf(world.Turn!)}! Hit him first!");
        });
    }

    /// <summary>Somebody strikes the door from outside.</summary>
    /// <param name="strength">Up to 1.</param>
    public static void Knock(BattleWorld world, float strength = 1)
    {
        world.Camera.Shake(Shake * strength);
        world.Game.Sound.PlaySFX("GAME_HIT_HEAVY", touch: new(MathHelper.Lerp(Faint, 1, strength), Side: .9f));
    }

    void ThrowDoor()
    {
        Knock(world);
        world.Camera.Shake(36);
        game.Sound.PlaySFX("GAME_FINISH");
        foreach (var body in world.Bodies)
            if (world.IsOwn(body.Fighter)) body.Flinch();
        if (Leader is IFighterLook leader) leader.Speak("Nice club! Now it's mine!");
        var door = game.Ui.Image(game.Pictures.Get("broken door", DoorWide, DoorHigh, DrawDoor));
        door.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(door);
        game.Clock.Animate(door, FlightTime, t => (door.Left, door.Top, door.Rotation) =
            (Canvas.Width - (int)((Canvas.Width + 2 * DoorHigh) * t), 300 - (int)(260 * MathF.Sin(t * MathF.PI)), -430 * t), Ease.Linear, door.RemoveFromParent);
    }

    public void Update()
    {
        // Whoever is still outside comes at the latest when it has a turn.
        if (!_isOpen || IsUnderWay || (world.Turn ?? world.Next) is not { } next || world.Find(next) is not { Elsewhere: not null } body) return;
        Enter(body);
    }

    void Enter(FighterBody enemy)
    {
        enemy.BreakIn();
        panel.ShowOrder();
        // Automatic play would also strike those who are still outside.
        panel.HasAuto = Enemies.All(static one => one.Elsewhere is null);
    }

    /// <summary>The leader calls the others after the player's blow.</summary>
    public void CallOthers()
    {
        var landing = world.UntilLanding;
        world.After(landing + Calls, () => (Leader as IFighterLook)?.Speak("Ouch! Get them, boy!"));
        world.After(landing + OthersEnter, () =>
        {
            foreach (var other in Enemies.Where(static enemy => enemy.Elsewhere is not null).ToList())
            {
                Enter(other);
                Knock(world);
            }
        });
    }

    static void DrawDoor(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true };
        Fill(Palette.Ink, new(4, 4, DoorWide - 4, DoorHigh - 4), 16);
        Fill(new(74, 84, 150), new(14, 14, DoorWide - 14, DoorHigh - 14), 8);
        Fill(new(96, 110, 184), new(14, 14, 40, DoorHigh - 14), 8);
        // A window, a bar to push, and the dent of a boot.
        Fill(Palette.Ink, new(84, 52, DoorWide - 84, 176), 8);
        Fill(new(255, 214, 120), new(94, 62, DoorWide - 94, 166), 4);
        Fill(Palette.Ink, new(36, 232, DoorWide - 36, 276), 10);
        Fill(new(240, 190, 50), new(44, 240, DoorWide - 44, 268), 6);
        Fill(new(50, 58, 112), new(100, 318, 190, 420), 40);
        Fill(new(62, 72, 132), new(116, 336, 184, 410), 30);

        void Fill(Color color, SKRect place, float round)
        {
            paint.Color = Frames.Skia(color);
            canvas.DrawRoundRect(place, round, round, paint);
        }
    }
}
