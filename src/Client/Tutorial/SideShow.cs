using Dorvane.Client.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>What the fighters do while the player reads, so that there is always something to see. Nobody is hurt by it.</summary>
sealed class SideShow(GameHost game)
{
    /// <summary>From one fighter's jump to the next one's, in seconds.</summary>
    const float JumpPause = .24f;

    /// <summary>From one blow against the door to the next, and to the first of the next pages, in seconds. After so many of them it is quiet until the player reads on.</summary>
    const float KnockPause = 1.5f, NextKnock = .6f;
    const int KnocksTogether = 3;

    /// <summary>The last of so many is the hardest.</summary>
    const int HardestKnock = 2 * KnocksTogether - 1;
    const float SoftestKnock = .4f;

    /// <summary>From which strength on the player's team threatens back.</summary>
    const float AngryAt = .5f;

    /// <summary>How long a blow against the door is written beside it, how large the hardest one is, and where.</summary>
    const float BangTime = .9f;
    const int BangSize = 88, BangRight = 60, BangTop = 330;

    readonly Queue<(float Due, Dialog.Show Show)> _coming = [];
    int _sparred, _knocks;
    float _nextKnock = float.PositiveInfinity;

    /// <summary>Lies over the field.</summary>
    public Panel Root { get; } = new ShowLayer();

    /// <param name="due">Seconds after the first letter in the box, when the player reads about it.</param>
    public void Add(Dialog.Show show, float due) => _coming.Enqueue((due, show));

    /// <summary>What hasn't been seen yet belongs to words that are gone.</summary>
    public void End()
    {
        _coming.Clear();
        // Whoever is at the door goes on.
        if (_knocks > 0) _nextKnock = NextKnock;
    }

    /// <summary>The door gives way.</summary>
    public void EndKnocks() => (_knocks, _nextKnock) = (0, float.PositiveInfinity);

    /// <param name="age">Seconds since the first letter in the box.</param>
    public void Update(float age, BattleWorld world, UIPlayCore panel)
    {
        if (_coming.TryPeek(out var next) && age >= next.Due) Play(_coming.Dequeue().Show, world, panel);
        if (age < _nextKnock) return;
        var strength = MathHelper.Lerp(SoftestKnock, 1, Math.Min(1, _knocks++ / (float)HardestKnock));
        // Nothing disturbs whoever reads for long.
        _nextKnock = _knocks % KnocksTogether > 0 ? age + KnockPause : float.PositiveInfinity;
        Knock(world, strength);
    }

    void Play(Dialog.Show show, BattleWorld world, UIPlayCore panel)
    {
        switch (show)
        {
            case Dialog.Show.CHALLENGE:
                world.Challenge();
                break;
            case Dialog.Show.HECKLE:
                FindFront(world)?.Threaten();
                break;
            case Dialog.Show.SPAR:
                Spar(world);
                break;
            case Dialog.Show.BLOW:
                if (FindFront(world) is { } striker) Strike(world, striker, isHard: true);
                break;
            case Dialog.Show.CHEER:
                game.Sound.PlaySFX("GAME_CHEER");
                world.Onlookers?.Cheer();
                foreach (var body in world.Bodies)
                    if (world.IsOwn(body.Fighter)) body.Rejoice();
                break;
            case Dialog.Show.COUNT:
                foreach (var (number, body) in world.Bodies.OrderByDescending(body => world.IsOwn(body.Fighter)).ThenByDescending(static body => body.Slot).Index())
                    world.After(number * JumpPause, body.Rejoice);
                break;
            case Dialog.Show.SPIRIT:
                foreach (var body in world.Bodies)
                    if (world.IsOwn(body.Fighter)) world.Particles.Throw("spell", body.SpiritPlace.Center.ToVector2(), 1.2f);
                break;
            case Dialog.Show.KNOCK:
                _nextKnock = 0;
                break;
            case Dialog.Show.BUTTONS:
                panel.Beat("attack");
                break;
        }
    }

    /// <summary>Somebody bangs on the door, so that the floor shakes. Those beside it turn round, and the others soon shake their fists.</summary>
    void Knock(BattleWorld world, float strength)
    {
        BreakIn.Knock(world, strength);
        var bang = game.Ui.Text("BANG!", TextStyles.Title with { Size = (int)(BangSize * strength), Color = Palette.Gold }).At(0, BangTop).FromRight(BangRight);
        bang.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(bang);
        game.Clock.Animate(bang, BangTime, t => (bang.Scale, bang.Opacity) = (new(1 + .5f * MathF.Exp(-12 * t)), Math.Min(1, 3 * (1 - t))), Ease.Linear, bang.RemoveFromParent);
        foreach (var body in world.Bodies)
        {
            if (!world.IsOwn(body.Fighter)) body.LookBack();
            else if (strength > AngryAt) world.After(JumpPause * (1 + body.Slot), body.Threaten);
        }
    }

    /// <summary>The first of the opponents.</summary>
    static FighterBody? FindFront(BattleWorld world) =>
        world.Bodies.Where(body => !world.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false, Elsewhere: null }).MinBy(static body => body.Slot);

    /// <summary>A fighter who isn't on turn hits the air, and the one opposite flinches. Whoever stands behind a partner would seem to strike that one.</summary>
    public void Spar(BattleWorld world)
    {
        var idle = world.Bodies.Where(body => body is { Slot: 0, IsActing: false, IsDown: false, HasLeft: false, Elsewhere: null } && body.Fighter != world.Turn).ToList();
        if (idle.Count > 0) Strike(world, idle[_sparred++ % idle.Count], isHard: false);
    }

    void Strike(BattleWorld world, FighterBody striker, bool isHard)
    {
        striker.Spar();
        game.Sound.PlaySFX("GAME_MISS");
        world.After(FighterBody.SparTime, () =>
        {
            if (world.Bodies.FirstOrDefault(other => other.LooksRight != striker.LooksRight && other.Slot == striker.Slot) is not { } opposite) return;
            opposite.Flinch();
            if (!isHard) return;
            world.Films.Play("dust", opposite);
            world.Camera.Shake(14);
            game.Sound.PlaySFX("GAME_GUARD");
        });
    }
}
