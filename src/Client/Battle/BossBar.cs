using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>The name of the enemies' leader, and a long bar with its HP. It stays for a moment when the leader has fallen.</summary>
public sealed class BossBar
{
    const int Left = 806, LeftInArena = 1136, Wide = 510, High = 30, BarTop = 42, CrownSize = 46;

    /// <summary>How long an empty bar is shown, and a blow against the leader shakes it.</summary>
    const float EmptyTime = 2.4f, ShakeTime = .25f;

    /// <summary>The HP are computed from a share and rounded up. Smaller parts of one HP than this are only inaccuracy.</summary>
    const float Rounding = .01f;

    readonly BattleWorld _world;
    readonly TextView _name, _health;
    readonly Meter _meter;
    FighterBody? _boss;
    float _emptySince, _struckSince = ShakeTime, _seen = 1;

    public BossBar(GameHost game, BattleWorld world)
    {
        var ui = game.Ui;
        _world = world;
        _name = ui.Text("", TextStyles.Subtitle with { Color = Palette.Gold, Outline = 4 }).At(CrownSize + 8, -2);
        _health = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Outline = 3 }).At(0, 14).FromRight(4);
        _meter = ui.Meter(Palette.Red, Wide, High).At(0, BarTop);
        Root.Sized(Wide, BarTop + High).At(world.Surroundings.IsArena ? LeftInArena : Left, 16).With(ui.IconImage("ui/crown", CrownSize).At(0, 0), _name, _health, _meter);
        (Root.Visible, Root.TransformOrigin) = (false, new(.5f, .5f));
    }

    public Panel Root { get; } = new();

    /// <summary>The leader, if its bar is at a place of the canvas.</summary>
    public Character? FighterAt(Point place) => Root.Visible && Root.Place().Contains(place) ? _boss?.Fighter : null;

    public void Update(float time)
    {
        // The leader's own entrance comes first.
        if (_world is { Moments.Boss: null, Turns.Current: not null } && FindLeader() is { } leader && leader != _boss) Show(leader);
        if (_boss is not { } boss) return;
        var health = boss.SeenHealth;
        if (health < _seen) _struckSince = 0;
        (_seen, _meter.Value) = (health, health);
        _struckSince += time;
        _emptySince = boss.IsDown || boss.HasLeft ? _emptySince + time : 0;
        _health.Text = boss.IsDown || boss.HasLeft ? "<color=bad>DOWN" : boss.IsInLastStand ? "<color=gold>LAST STAND"
            : $"{(int)MathF.Ceiling(health * boss.Fighter.maxHP - Rounding)} / {boss.Fighter.maxHP}";
        Root.Scale = new Vector2(1 + .06f * Math.Max(0, 1 - _struckSince / ShakeTime));
        Root.Opacity = Math.Clamp(2 * (EmptyTime - _emptySince), 0, 1);
        if (_emptySince > EmptyTime) (_boss, Root.Visible) = (null, false);
    }

    void Show(FighterBody leader)
    {
        (_boss, _emptySince, _seen, Root.Visible) = (leader, 0, leader.SeenHealth, true);
        _name.Text = leader.Name.ToUpperInvariant();
    }

    FighterBody? FindLeader()
    {
        foreach (var body in _world.Bodies)
            if (body is { IsDown: false, HasLeft: false } && _world.Cast.IsLeader(body.Fighter)) return body;
        return null;
    }
}
