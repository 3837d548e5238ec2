using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Lets the enemies of the first real battle break into the hall. The door flies through the hall, and their leader enters and threatens a fighter.
/// After the player's first attack, the leader calls the others.
/// </summary>
sealed class BreakIn(GameHost game, BattleWorld world, UIPlayCore panel)
{
    /// <summary>Seconds until the door breaks, the leader enters, and the player can act.</summary>
    const float Burst = .5f, LeaderEnters = .95f, Ready = 1.75f;

    /// <summary>Seconds for which "BANG!" is shown.</summary>
    const float BangTime = 1;

    /// <summary>Seconds from the player's first hit until the leader calls the others, and until they enter.</summary>
    const float Calls = 1.1f, OthersEnter = 1.8f;

    /// <summary>Seconds for which the door flies across the hall, and its size at the start.</summary>
    const float FlightTime = .75f, Far = .7f;

    bool _isOpen;

    public Panel Root { get; } = new ShowLayer();

    /// <summary>Whether the player only watches.</summary>
    public bool IsUnderWay { get; private set; }

    IEnumerable<FighterBody> Enemies => world.Bodies.Where(body => !world.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false });

    FighterBody? Leader => Enemies.MinBy(static enemy => enemy.Fighter.positionInTeam);

    public void Begin()
    {
        (IsUnderWay, _isOpen) = (true, true);
        foreach (var enemy in Enemies) enemy.Footing.WaitOutside();
        panel.ShowOrder();
        Shake(world);
        world.After(Burst, ThrowDoor);
        world.After(LeaderEnters, () => Enter(Leader!));
        world.After(Ready, () =>
        {
            IsUnderWay = false;
            Threaten(Leader!);
        });
    }

    /// <summary>The leader threatens the fighter who can't act now, and that one asks the other for help.</summary>
    void Threaten(FighterBody leader)
    {
        if (world.Bodies.FirstOrDefault(body => world.IsOwn(body.Fighter) && body.Fighter != world.Turns.Current) is not { } victim) return;
        panel.Threaten(leader, leader.Fighter.skillList[0], victim, "STRIKE FIRST!");
        world.After(Alarm.WarningTime, () =>
        {
            if (leader.IsWindingUp) victim.Look.Speak($"Quick, {FighterWords.NameOf(world.Turns.Current!)}! Hit him first!");
        });
    }

    /// <summary>Shows that the door is struck from outside, while the practice goes on. All fighters turn round.</summary>
    public static void Knock(BattleWorld hall, Announcements news)
    {
        Shake(hall);
        news.Announce("BANG!", BangTime);
        hall.Onlookers?.Door?.Strike();
        foreach (var body in hall.Bodies) body.LookBack();
    }

    static void Shake(BattleWorld hall)
    {
        hall.Camera.Shake(18);
        hall.Game.Sound.PlaySFX("GAME_HIT_HEAVY", touch: new(1, Side: .9f));
    }

    void ThrowDoor()
    {
        Shake(world);
        world.Camera.Shake(36);
        game.Sound.PlaySFX("GAME_FINISH");
        foreach (var body in world.Bodies)
            if (world.IsOwn(body.Fighter)) body.Flinch();
        Leader?.Look.Speak("Nice club! Now it's mine!");
        var start = world.Onlookers?.Door?.Middle ?? new(Canvas.Width, 300);
        world.Onlookers?.Door?.Open();
        var door = game.Ui.Image(game.Pictures.Get("broken door", HallDoor.Wide, HallDoor.High, static canvas => HallDoor.DrawLeaf(canvas, 2, [])));
        door.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(door);
        game.Clock.Animate(door, FlightTime, t =>
        {
            door.Left = (int)(start.X - HallDoor.Wide / 2 - (start.X + 2 * HallDoor.High) * t);
            door.Top = (int)(start.Y - HallDoor.High / 2 - 260 * MathF.Sin(t * MathF.PI));
            (door.Rotation, door.Scale) = (-430 * t, new(MathHelper.Lerp(Far, 1.2f, t)));
        }, Ease.Linear, door.RemoveFromParent);
    }

    public void Update()
    {
        // Enemies who are still outside enter for their turn.
        if (!_isOpen || IsUnderWay || (world.Turns.Current ?? world.Turns.Next) is not { } next || world.Find(next) is not { Elsewhere: not null } body) return;
        Enter(body);
    }

    void Enter(FighterBody enemy)
    {
        enemy.BreakIn();
        panel.ShowOrder();
        // Automatic play would also attack enemies who are still outside.
        panel.Auto.IsOffered = Enemies.All(static one => one.Elsewhere is null);
    }

    /// <summary>Lets the other enemies enter, after the player's attack that is on its way.</summary>
    public void CallOthers()
    {
        var landing = world.UntilLanding;
        world.After(landing + Calls, () => Leader?.Look.Speak("Ouch! Get them, boy!"));
        world.After(landing + OthersEnter, () =>
        {
            foreach (var other in Enemies.Where(static enemy => enemy.Elsewhere is not null).ToList())
            {
                Enter(other);
                Shake(world);
            }
        });
    }
}
