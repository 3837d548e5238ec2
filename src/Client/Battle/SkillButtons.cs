using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>The middle of the panel: a button for each skill, card, ultimate and item of the fighter.</summary>
sealed class SkillButtons
{
    /// <summary>Numbers of the buttons: skills from 0, then two cards, the ultimate and the item.</summary>
    const int FirstCard = 4, Ultimate = 6, Item = 7;

    const int SkillSize = 128, UltimateSize = 136, ItemSize = 50, Gap = 14, GroupGap = 8, Bottom = 180, ItemLeft = 184, ItemTop = 158;

    /// <summary>The height from the upper edge of the skills to below the numbers in their corners.</summary>
    const int SpiritHeight = 44;

    readonly Targeting _targets;
    readonly TextView _itemName;

    public SkillButtons(GameHost game, Targeting targets)
    {
        _targets = targets;
        All = [.. "QWEDRTFG".Select((key, at) => new SkillButton(game, $"{key}", at switch { Item => ItemSize, Ultimate => UltimateSize, _ => SkillSize }))];
        foreach (var button in All) button.At(ItemLeft, button == All[Item] ? ItemTop : Bottom - button.Height!.Value);
        _itemName = game.Ui.Text("", TextStyles.Small with { Size = 21 }, wraps: 136).At(ItemLeft + ItemSize + 8, ItemTop + 20);
    }

    public IReadOnlyList<SkillButton> All { get; }

    public IEnumerable<Widget> Widgets => [.. All, _itemName];

    public SkillButton? Of(SkillCore.Skill? skill) => skill is null ? null : All.FirstOrDefault(button => button.Skill == skill);

    /// <param name="isHidden">The lesson hasn't mentioned the skill yet.</param>
    /// <param name="urgent">The best use of a full spirit that is lost otherwise.</param>
    /// <param name="left">Where the first button is.</param>
    /// <returns>Where the last one ends.</returns>
    public int Show(Player player, Character fighter, Predicate<SkillCore.Skill> isHidden, SkillCore.Skill? urgent, int left)
    {
        foreach (var button in All) button.Show(null, fighter, null);
        var offered = player.GetOfferedSkills(fighter);
        var cards = offered.FindAll(fighter.cardSkillList.Contains);
        foreach (var (at, skill) in offered.Except(cards).Where(skill => skill != fighter.ultimateSkill && skill != fighter.itemSkill).Index()) Fill(at, skill);
        foreach (var (at, card) in cards.Index()) Fill(FirstCard + at, card);
        Fill(Ultimate, fighter.ultimateSkill);
        // In the arena, the button says why the item can't be used.
        var isBarred = fighter.itemSkill is { } carried && !offered.Contains(carried);
        if (!isBarred || fighter.Core.Kind.IsArena) Fill(Item, fighter.itemSkill);
        _itemName.Text = All[Item].Skill is not { } item ? "" : isBarred ? _targets.GetRefusal(item) : item.name;
        foreach (var (at, button) in All.Take(Item).Index())
        {
            if (!button.Visible) continue;
            if (at is FirstCard or Ultimate) left += GroupGap;
            button.Left = left;
            left += button.Width!.Value + Gap;
        }
        return left;

        void Fill(int at, SkillCore.Skill? skill)
        {
            if (skill is null || isHidden(skill)) return;
            var unlockLevel = player.GetLock(fighter, skill).Length > 0 ? fighter.Core.settings.UltimateLevel : 0;
            // A skill that the lesson will explain keeps its colours.
            var isShut = _targets.IsUntold(skill);
            var refusal = isShut ? "" : _targets.GetRefusal(skill);
            All[at].Show(skill, fighter, refusal.Length > 0 ? _targets.Refusals.SignOf(skill) : null, unlockLevel, isShut, isUrgent: skill == urgent);
        }
    }

    /// <summary>Marks the skills that save a fighter from the coming blow.</summary>
    public void MarkRescues(Func<SkillCore.Skill?, int> foresee)
    {
        foreach (var button in All) button.RescueChance = foresee(button.Skill);
        _itemName.Visible = !All[Item].IsRescue;
    }

    /// <summary>The place of a part of the buttons, for explanations that point at it.</summary>
    public Rectangle? Find(string part) => part switch
    {
        "skills" => All.Take(Item).Where(static button => button.Visible).Select(static button => button.Place()).Aggregate(Rectangle.Union),
        // What the skill costs is in its upper corner on the right.
        "spirit" when (OfKind("ultimate") ?? All[0]).Place() is var button => new(button.Center.X, button.Top, button.Width / 2, SpiritHeight),
        "from" => Places with { Width = Places.Width / 2 },
        "to" => Places with { X = Places.Center.X, Width = Places.Width / 2 },
        _ => OfKind(part)?.Place(),
    };

    Rectangle Places => (OfKind("attack") ?? All[0]).Places.Place();

    /// <summary>The button with the first usable skill of a kind, or else with the first one, or that of the "ultimate". Null if there is none.</summary>
    public SkillButton? OfKind(string kind)
    {
        if (kind == "ultimate" && All[Ultimate].Visible) return All[Ultimate];
        var some = All.Where(button => button is { Visible: true, Skill: { } skill } && IsOfKind(skill, kind)).ToList();
        return some.Find(button => _targets.IsOpen && _targets.GetRefusal(button.Skill!).Length == 0) ?? some.FirstOrDefault();
    }

    /// <summary>An "attack", a "buff", a "debuff" or a "combination".</summary>
    public static bool IsOfKind(SkillCore.Skill skill, string kind) => kind switch
    {
        "attack" => skill.skillAttackType == SkillCore.SkillAttackType.Attack,
        "buff" => !skill.DealsDamage && skill.useOnSide != SkillCore.SideName.Enemy,
        "debuff" => !skill.DealsDamage && skill.useOnSide == SkillCore.SideName.Enemy,
        "combination" => skill.skillProcess.isTeamCombo,
        _ => false,
    };
}
