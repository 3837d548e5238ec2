using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

// Where things are, for whoever explains the battle.
public sealed partial class UIPlayCore
{
    /// <summary>The keys belong to somebody else for now.</summary>
    public bool IsGuided { get; set; }

    /// <summary>The place of a part of the screen, or null while it isn't there: most parts only show when the player is asked.</summary>
    public Rectangle? Find(string part) => part switch
    {
        "bars" => _battle.player1.fighterList.FirstOrDefault() is { } front ? _world.Find(front)?.BarPlace : null,
        "order" => PlaceOf(_order) with { Width = _order.Taken },
        _ when !IsOpen || _slide > 2 => null,
        "skills" => _buttons.Where(button => button.Visible).Select(PlaceOf).Aggregate(Rectangle.Union),
        "attack" => PlaceOf(skill => skill.skillAttackType == SkillCore.SkillAttackType.Attack),
        "buff" => PlaceOf(skill => skill.maxDamage < 0 && skill.useOnSide != SkillCore.SideName.Enemy),
        "debuff" => PlaceOf(skill => skill.maxDamage < 0 && skill.useOnSide == SkillCore.SideName.Enemy),
        "ultimate" => PlaceOf(_buttons[Ultimate]),
        "spirit" => Find("attack") is { } skill ? new Rectangle(skill.Right - 46, skill.Y, 46, 40) : null,
        "from" => PlaceOf(_places) is var strip ? strip with { Width = strip.Width / 2 } : null,
        "to" => PlaceOf(_places) is var strip ? strip with { X = strip.Center.X, Width = strip.Width / 2 } : null,
        "move" => PlaceOf(_move),
        "enemy" => _aimed is not null ? _world.Find(_aimed)?.Place : null,
        _ => null,
    };

    Rectangle? PlaceOf(Func<SkillCore.Skill, bool> kind) => _buttons.Find(button => button.Visible && button.Skill is { } skill && kind(skill)) is { } found ? PlaceOf(found) : null;

    static Rectangle PlaceOf(Widget widget) => new(widget.ToGlobal(Vector2.Zero).ToPoint(), widget.Bounds.Size);
}
