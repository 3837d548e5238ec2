using Dorvane.Client.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>What the fighters do while the player reads, so that there is always something to see. Nobody is hurt by it.</summary>
sealed class SideShow(GameHost game)
{
    /// <summary>From one fighter's jump to the next one's, in seconds.</summary>
    public const float JumpPause = .24f;

    /// <summary>From one thing that is shown to the next, in seconds.</summary>
    const float ShowPause = 1.4f;

    /// <summary>What the blows against the door sound like, one after the other, and how hard they are.</summary>
    static readonly (string Words, string Sound, float Strength)[] Blows = [("BANG!", "GAME_GUARD", .6f), ("CRACK!", "GAME_HIT_METAL", 1)];

    /// <summary>How long a blow against the door is written beside it, how large the hardest one is, and where.</summary>
    const float BangTime = .9f;
    const int BangSize = 88, BangRight = 60, BangTop = 330;

    readonly Queue<(float Due, Dialog.Show Show)> _coming = [];
    int _sparred, _knocks, _answers;
    float _last = -ShowPause;

    /// <summary>Lies over the field.</summary>
    public Panel Root { get; } = new ShowLayer();

    /// <param name="age">Of the words in the box, in seconds.</param>
    public void Add(Dialog.Show show, float age)
    {
        _last = Math.Max(age, _last + ShowPause);
        _coming.Enqueue((_last, show));
    }

    /// <summary>What hasn't been seen yet belongs to words that are gone.</summary>
    public void End()
    {
        _coming.Clear();
        _last = -ShowPause;
    }

    /// <param name="age">Of the words in the box, in seconds.</param>
    public void Update(float age, BattleWorld world, UIPlayCore panel)
    {
        if (_coming.TryPeek(out var next) && age >= next.Due) Play(_coming.Dequeue().Show, world, panel);
    }

    void Play(Dialog.Show show, BattleWorld world, UIPlayCore panel)
    {
        switch (show)
        {
            case Dialog.Show.CHALLENGE:
                world.Moments.Challenge();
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
                    if (world.IsOwn(body.Fighter)) world.Particles.Throw("spell", body.Bars.SpiritPlace.Center.ToVector2(), 1.2f);
                break;
            case Dialog.Show.KNOCK:
                Knock(world);
                break;
            case Dialog.Show.BUTTONS:
                panel.Skills.Beat("attack");
                break;
        }
    }

    /// <summary>Somebody strikes the door from outside. The first time all turn round; then it gives way, so that those beside it step back and the others raise their fists.</summary>
    void Knock(BattleWorld world)
    {
        var (words, sound, strength) = Blows[Math.Min(_knocks, Blows.Length - 1)];
        var isFirst = _knocks++ == 0;
        BreakIn.Knock(world, strength);
        game.Sound.PlaySFX(sound);
        if (world.Onlookers?.Door is { } door)
        {
            door.Strike();
            for (var dust = 0; dust <= _knocks; dust++) world.Particles.Throw("spell", door.Middle + new Vector2(0, 60 * dust - 90), 1 + strength);
        }
        var bang = game.Ui.Text(words, TextStyles.Title with { Size = (int)(BangSize * strength), Color = Palette.Gold }).At(0, BangTop).FromRight(BangRight);
        bang.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(bang);
        game.Clock.Animate(bang, BangTime, t => (bang.Scale, bang.Opacity) = (new(1 + .5f * MathF.Exp(-12 * t)), Math.Min(1, 3 * (1 - t))), Ease.Linear, bang.RemoveFromParent);
        foreach (var body in world.Bodies)
        {
            if (!world.IsOwn(body.Fighter)) body.LookBack();
            if (isFirst) continue;
            if (world.IsOwn(body.Fighter)) world.After(JumpPause * (1 + body.Slot), body.Threaten);
            else body.Flinch();
        }
    }

    /// <summary>The first of the opponents.</summary>
    static FighterBody? FindFront(BattleWorld world) =>
        world.Bodies.Where(body => !world.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false, Elsewhere: null }).MinBy(static body => body.Slot);

    /// <summary>A fighter who isn't on turn hits the air, and the one opposite flinches. Whoever stands behind a partner would seem to strike that one.</summary>
    public void Spar(BattleWorld world)
    {
        var idle = world.Bodies.Where(body => body is { Slot: 0, IsActing: false, IsDown: false, HasLeft: false, Elsewhere: null } && body.Fighter != world.Turns.Current).ToList();
        if (idle.Count > 0) Strike(world, idle[_sparred++ % idle.Count], isHard: false);
    }

    /// <summary>The player's fighters answer for their coach once nobody fights any more: they raise their fists, and the next time they jump.</summary>
    public void Answer(BattleWorld world)
    {
        var jumps = _answers++ % 2 > 0;
        foreach (var body in world.Bodies)
            if (world.IsOwn(body.Fighter)) world.After(JumpPause * body.Slot, jumps ? body.Rejoice : body.Threaten);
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
