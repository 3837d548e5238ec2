using Dorvane.Rules.Battle;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Battle;

/// <summary>
/// The name of the enemies' leader, and a long bar with its HP and marks where it will change. It stays for a moment when the leader has fallen.
/// While nobody can tell a leader from its double, both have half of the room.
/// </summary>
public sealed class BossBar
{
    const int Left = 806, LeftInArena = 1136, Wide = 510, Half = 246, High = 30, BarTop = 42, CrownSize = 46;

    /// <summary>The size of the words beside the name.</summary>
    const int HelperSize = 24;

    /// <summary>How long an empty bar is shown, and a blow against the leader shakes it.</summary>
    const float EmptyTime = 2.4f, ShakeTime = .25f;

    /// <summary>A mark is higher than the bar by twice its edge.</summary>
    const int MarkWide = 10, MarkEdge = 6;

    /// <summary>Part of one HP that a share of them is inexact by. While the bar falls, no HP are hidden that are still there.</summary>
    const float Rounding = .01f;

    readonly BattleWorld _world;
    readonly bool _isOfDouble;
    readonly TextView _name, _health;
    readonly Meter _meter;

    /// <summary>The marks, each with its share of the HP. Those behind the leader disappear.</summary>
    readonly List<(Panel Mark, float Share)> _marks = [];
    FighterBody? _boss;

    /// <summary>Who can still share HP with the leader, and after how many choices that was found.</summary>
    Character? _helper;
    int _choices = -1;
    float _emptySince, _struckSince = ShakeTime, _seen = 1;

    /// <param name="isOfDouble">The bar of whoever can't be told from the leader.</param>
    public BossBar(GameHost game, BattleWorld world, bool isOfDouble = false)
    {
        var ui = game.Ui;
        (_world, _isOfDouble) = (world, isOfDouble);
        _name = ui.Text("", TextStyles.Subtitle with { Color = Palette.Gold, Outline = 4 }).At(CrownSize + 8, -2);
        _health = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Outline = 3 }).At(0, 14).FromRight(4);
        _meter = ui.Meter(Palette.Red, Wide, High).At(0, BarTop);
        var left = world.Surroundings.IsArena ? LeftInArena : isOfDouble ? Left + Wide - Half : Left;
        Root.Sized(Wide, BarTop + High).At(left, 16).With(ui.IconImage("ui/crown", CrownSize).At(0, 0), _name, _health, _meter);
        (Root.Visible, Root.TransformOrigin) = (false, new(.5f, .5f));
    }

    public Panel Root { get; } = new();

    /// <summary>The leader, if its bar is at a place of the canvas.</summary>
    public Character? FighterAt(Point place) => Root.Visible && Root.Place().Contains(place) ? _boss?.Fighter : null;

    public void Update(float time)
    {
        // The leader's own entrance comes first.
        var canCome = _world is { Moments.Boss: null, Turns.Current: not null, Knockouts.IsUnmasking: false };
        if (canCome && FindLeader() is { } leader && (leader != _boss || Root.Width != WidthFor(leader))) Show(leader);
        // The double was none of importance.
        if (_isOfDouble && _boss is not null && _world is { Knockouts.IsUnmasking: false } && !_world.Cast.IsMasked(_boss.Fighter)) (_boss, Root.Visible) = (null, false);
        if (_boss is not { } boss) return;
        NameHelper(boss.Fighter);
        var health = boss.SeenHealth;
        if (health < _seen) _struckSince = 0;
        (_seen, _meter.Value) = (health, health);
        foreach (var (mark, share) in _marks) mark.Visible = health >= share;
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
        Root.Width = _meter.Width = WidthFor(leader);
        (_helper, _choices, _name.Text) = (null, -1, leader.Name.ToUpperInvariant());
        foreach (var (mark, _) in _marks) mark.RemoveFromParent();
        _marks.Clear();
        foreach (var skin in leader.Fighter.extraSkin ?? [])
        {
            var share = (float)skin.HP / leader.Fighter.maxHP;
            var mark = new Panel { Id = "Change", Background = new SolidBrush(Palette.Ink), Padding = new Thickness(3) }
                .Sized(MarkWide, High + 2 * MarkEdge).At((int)(Wide * share) - MarkWide / 2, BarTop - MarkEdge)
                .With(new Panel { Background = new SolidBrush(Palette.Gold) }.Sized(MarkWide - 6, High + 2 * MarkEdge - 6));
            Root.Widgets.Add(mark);
            _marks.Add((mark, share));
        }
    }

    /// <summary>Says beside the leader's name who can undo a great blow by sharing HP, until that has happened.</summary>
    void NameHelper(Character leader)
    {
        var choices = leader.Core.Choices;
        if (_choices == choices.Count) return;
        _choices = choices.Count;
        var helper = leader.player.fighterList.Find(mate => mate != leader && mate.IsStanding
            && mate.skillList.Find(static skill => skill.skillProcess.SharesHealth) is { } share && !choices.Any(choice => choice.Fighter == mate.ID && choice.Skill == share.ID));
        if (helper == _helper) return;
        _helper = helper;
        _name.Text = _boss!.Name.ToUpperInvariant() + (helper is null ? "" : $"  <size={HelperSize}><color=white>healed by {helper.fighterName}");
    }

    int WidthFor(FighterBody leader) => _world.Cast.IsMasked(leader.Fighter) ? Half : Wide;

    FighterBody? FindLeader()
    {
        foreach (var body in _world.Bodies)
            if (body is { IsDown: false, HasLeft: false } && _world.Cast.IsLeader(body.Fighter) != _isOfDouble && (!_isOfDouble || _world.Cast.IsMasked(body.Fighter))) return body;
        return null;
    }
}
