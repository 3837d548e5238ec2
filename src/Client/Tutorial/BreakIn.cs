using Dorvane.Client.Battle;
using Dorvane.Rules.Battle.View;
using SkiaSharp;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// How the enemies of the first real battle come into the hall: two blows against the door, then the door itself, and after it the last of their line.
/// The others follow while the last pages are read.
/// </summary>
sealed class BreakIn(GameHost game, BattleWorld world, UIPlayCore panel)
{
    /// <summary>When the door is struck again and when it gives way, when the first enemy storms in, and when the player can act, in seconds.</summary>
    const float SecondKnock = .45f, Burst = .95f, FirstEnters = 1.4f, Ready = 2.2f;

    /// <summary>How long the beginning of the real battle is announced.</summary>
    const float EarnestTime = 1.1f;

    /// <summary>From the entrance of the others until they speak.</summary>
    const float OthersSpeak = .9f;

    const int DoorWide = 290, DoorHigh = 470;
    const float FlightTime = .75f;

    bool _isOpen;

    /// <summary>Lies over the field.</summary>
    public Panel Root { get; } = new ShowLayer();

    /// <summary>The player is still to take in what happens.</summary>
    public bool IsUnderWay { get; private set; }

    IEnumerable<FighterBody> Enemies => world.Bodies.Where(body => !world.IsOwn(body.Fighter));

    public void Begin()
    {
        (IsUnderWay, _isOpen) = (true, true);
        foreach (var enemy in Enemies) enemy.WaitOutside();
        panel.ShowOrder();
        Knock();
        world.After(SecondKnock, Knock);
        world.After(Burst, ThrowDoor);
        world.After(FirstEnters, () => Enter(Enemies.MaxBy(static enemy => enemy.Slot)!));
        world.After(Ready, () =>
        {
            IsUnderWay = false;
            panel.Announce("NOW IT COUNTS!", EarnestTime);
        });
    }

    void Knock()
    {
        world.Camera.Shake(16);
        game.Sound.PlaySFX("GAME_HIT_HEAVY");
    }

    void ThrowDoor()
    {
        Knock();
        world.Camera.Shake(36);
        game.Sound.PlaySFX("GAME_FINISH");
        foreach (var body in world.Bodies)
            if (world.IsOwn(body.Fighter)) body.Flinch();
        if (Enemies.MinBy(static enemy => enemy.Slot) is IFighterLook leader) leader.Speak("Nice club! Get them, boy!");
        var door = game.Ui.Image(game.Pictures.Get("broken door", DoorWide, DoorHigh, DrawDoor));
        door.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(door);
        game.Clock.Animate(door, FlightTime, t => (door.Left, door.Top, door.Rotation) =
            (Canvas.Width - (int)((Canvas.Width + 2 * DoorHigh) * t), 300 - (int)(260 * MathF.Sin(t * MathF.PI)), -430 * t), Ease.Linear, door.RemoveFromParent);
    }

    /// <summary>Brings in whoever is still outside, at the latest when it has a turn.</summary>
    public void Update()
    {
        if (!_isOpen || IsUnderWay || (world.Turn ?? world.Next) is not { } next || world.Find(next) is not { Elsewhere: not null } body) return;
        Enter(body);
    }

    /// <summary>The enemies who are still outside are heard, and appear in the order of turns.</summary>
    public void Announce()
    {
        panel.ShowOrder(withExpected: true);
        Knock();
    }

    void Enter(FighterBody enemy)
    {
        enemy.BreakIn();
        panel.ShowOrder();
    }

    /// <summary>Lets the enemies who are still outside come in.</summary>
    public void BringAll()
    {
        foreach (var enemy in Enemies)
        {
            if (enemy.Elsewhere is null) continue;
            Enter(enemy);
            Knock();
            world.After(OthersSpeak, () => ((IFighterLook)enemy).Speak("Then I'll do it myself!"));
        }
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
