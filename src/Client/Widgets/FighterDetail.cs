/*
 * Builds a window about one fighter and puts it on the screen. Open reads the fighter once and
 * lays out two columns: who it is on the left, with picture, equipment, traits and conditions, and
 * what it can do on the right, with stats, elements and skills. The texts are fixed from then on,
 * so a change in battle shows only after opening it again. Whether the fighter has a record of its
 * own, in fighter.fighter, decides about the picture, the level, the equipment and how its attack
 * is told.
 */
using System.Globalization;
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;
using static Dorvane.Rules.Tables.ElementBonousData;

namespace Dorvane.Client.Widgets;

/// <summary>A window with a fighter's current stats, its skills, and the elements it is weak and strong against.</summary>
public sealed class FighterDetail(GameHost game, Character fighter)
{
    /// <summary>The number of lines that fit under the picture.</summary>
    const int MostConditions = 6;

    /// <summary>
    /// For a fighter given as a record: it is first turned into a Character together with its
    /// line-up, in which places can be empty.
    /// </summary>
    public static FighterDetail Of(GameHost game, Fighter fighter, IEnumerable<Fighter?> lineUp) => new(game, ReadyFighter.Of(game, fighter, lineUp));

    /// <summary>Whether the fighter looks to the left, like the enemies in battle.</summary>
    public bool IsMirrored { get; init; }

    /// <summary>How the fighter looks in this battle. By default like others of its kind.</summary>
    public FigureLook? Look { get; init; }

    /// <summary>What the fighter is about to do in a battle, and what stops it.</summary>
    public string Plan { get; init; } = "";

    /// <summary>
    /// Reads IsMirrored, Look and Plan, which therefore have to be set when the object is created.
    /// </summary>
    public void Open()
    {
        var ui = game.Ui;
        // A fighter with a record is drawn from that record, and Look isn't read then. Look counts
        // only for the others, with the usual look of their kind as the fallback.
        var picture = fighter.fighter is { } member ? new FighterView(game, member, 400) : new FighterView(game, Look ?? FighterLooks.Of(fighter), 400);
        (picture.IsMirrored, picture.FitsWidth, picture.Width) = (IsMirrored, true, 340);
        var who = new VerticalStackPanel { Spacing = 12, Width = 360 }.With(
            ui.Panel(ui.Frames.Inset, 0).Sized(360, 420).With(picture.Centered()),
            ui.Text(FighterWords.NameOf(fighter), TextStyles.Title),
            Kind());
        if (fighter.fighter is { } wearer) who.Widgets.Add(Equipment(wearer));
        foreach (var trait in fighter.traits) who.Widgets.Add(TraitSign.Make(ui, trait, 360));
        if (Plan.Length > 0) who.Widgets.Add(ui.Text(Plan, TextStyles.Small, wraps: 360));
        // Only the first six lines stay. With five buffs and three lines for passives, one of the
        // passives is still shown.
        var conditions = Conditions.Of(fighter).Take(MostConditions).ToList();
        // Added after the cut, so other effects can't push it out; behind six of them it is the
        // seventh line. It is left out once lastStand is set.
        if (fighter is { hasLastStand: true, lastStand: false }) conditions.Add(Conditions.HangsOn);
        if (conditions.Count > 0) who.Widgets.Add(ui.Text(string.Join('\n', conditions), TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: 360));

        var what = new VerticalStackPanel { Spacing = 20, Width = 820 }.With(Stats());
        if (fighter.characterElement.Length > 0) what.Widgets.Add(Elements());
        var bonus = ui.Text(string.Join('\n', MasterElementData.GetElementBonusDescription(fighter.teamElements)
            .Select(static bonus => $"{bonus.bonusName}</color>: {bonus.bonusDescription}")), TextStyles.Small, wraps: 560).Middle();
        bonus.Tooltip = FighterWords.ElementBonus;
        // The bonus text wraps at 560 and the button is 240 wide, which leaves 20 between them in
        // the 820 of the column.
        what.With(Skills(), new Panel { Width = 820 }.With(
            bonus,
            ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Primary, 240, 68).FromRight()));
        game.Screen.Open(ui.Panel(ui.Frames.Window, 40).With(new HorizontalStackPanel { Spacing = 40 }.With(who, what)));
    }

    HorizontalStackPanel Kind()
    {
        var ui = game.Ui;
        // This word is also the name of the icon in "class/", so each value needs a picture there,
        // "ENEMY" for monsters without a class name included.
        var kind = !fighter.IsMonster ? fighter.characterType.ToString() : fighter.GetFighterMonsterClassName() is { Length: > 0 } name ? name : "ENEMY";
        // The closing tag ends the yellow that is opened in the text below: at level 12 of 30,
        // "LV. 12" is yellow and "/ 30" isn't. Without a record there is no level to show, hence
        // "LV.0".
        var level = fighter.fighter is { } own ? $"LV. {own.level}</color> / {own.max_level}" : "LV.0";
        return new HorizontalStackPanel { Spacing = 10 }.With(
            ui.IconImage("class/" + kind, 34).Middle(), ui.Text($"{kind}   <color=yellow>{level}", TextStyles.Small).Middle());
    }

    /// <summary>
    /// Each row has a name, a finished text and a gain, which only sets the colour. Most gains
    /// compare the current value with characterData. Spirit has 0 and so is never coloured. Without
    /// a record, Attack shows the range of damage, and its gain is what Strengthen makes of 100
    /// damage: 120 would count as +20.
    /// </summary>
    Grid Stats()
    {
        var grid = new Grid { ColumnSpacing = 26, RowSpacing = 10 };
        var (before, bonuses) = (fighter.characterData, MasterElementData.GetElementBonusDescription(fighter.teamElements));
        (string Name, string Value, float Gain)[] rows =
        [
            ("HP", $"{fighter.HP} / {fighter.maxHP}", fighter.maxHP - before.HP), ("Spirit", FighterWords.Spirit(fighter).Replace("/", " / "), 0),
            fighter.fighter is null ? ("Attack", Blows(), SkillProcess.Strengthen(fighter, 100) - 100) : Stat("Attack", "{0:0}", fighter.Power, before.Power, BonusType.ATTACK),
            // A negative speed would look like a fault.
            fighter.Speed < 0 ? ("Speed", "acts last", fighter.Speed - before.Speed) : Stat("Speed", "{0:0}", fighter.Speed, before.Speed, BonusType.SPEED),
            Stat("Dodge", "{0:0}%", fighter.dodge, before.dodge, BonusType.DODGE), Stat("Accuracy", "+{0:0}%", fighter.accuracy + FighterStat.AccuracyOfStones(fighter), before.accuracy, BonusType.ACCURACY),
            Stat("Critical bonus", "+{0:0}%", fighter.criRate, before.criRate, BonusType.CRI_RATE), Stat("Critical damage", "+{0:0}%", fighter.criDamage, before.criDamage, BonusType.CRI_DAMAGE),
            Stat("Defense", "{0:0}%", fighter.defense + fighter.Defences, before.defense + before.protection, BonusType.DEFENSE), Stat("Resist stun", "{0:0}%", fighter.resStun, before.resStun, BonusType.RES_STUN),
            fighter.IsHasBuff(Buff.BuffType.Relentless) ? ("Resist debuff", "100%", 100 - before.resDebuf) : Stat("Resist debuff", "{0:0}%", fighter.resDebuf, before.resDebuf, BonusType.RES_DEBUFF), Stat("Resist move", "{0:0}%", fighter.resMove, before.resMove, BonusType.RES_MOVE),
        ];

        // The element bonus of the team is shown separately in its own colour, because it isn't the same for all members.
        (string, string, float) Stat(string name, string format, float now, float own, BonusType type)
        {
            // The team's share is worked out from the fighter's own value, not from the current
            // one.
            var share = MasterElementData.GetExtraElementBousStats(type, own, bonuses);
            var bonus = share.calculatedBonus;
            // The share is taken out of both the number and the gain. With 100 of its own, 130 now
            // and a share of 10, the row shows 120 followed by the text of the share, and the gain
            // is 20. If only the team adds something, the gain is 0 and the number stays plain.
            return (name, string.Format(CultureInfo.InvariantCulture, format, now - bonus) + (bonus > 0 ? share.calculatedBonusText : ""), now - bonus - own);
        }

        for (var i = 0; i < rows.Length; i++)
        {
            var label = game.Ui.Text(rows[i].Name, TextStyles.Small);
            // Values changed by the team, the equipment or the battle are coloured.
            var value = game.Ui.Text(rows[i].Gain switch { >= .5f => "<color=good>", <= -.5f => "<color=bad>", _ => "" } + rows[i].Value,
                TextStyles.Body with { Face = FontFace.Title });
            (label.Width, value.Width) = (170, 190);
            // Two pairs stand side by side, so the order of the rows decides their places: the
            // sixth, with i = 5, has its label in column 2 and its value in column 3 of row 2. A
            // row added in the middle moves all later ones.
            Grid.SetColumn(label, i % 2 * 2);
            Grid.SetColumn(value, i % 2 * 2 + 1);
            Grid.SetRow(label, i / 2);
            Grid.SetRow(value, i / 2);
            grid.Widgets.Add(label);
            grid.Widgets.Add(value);
        }
        return grid;
    }

    /// <summary>The damage from the weakest to the strongest attack, which says more about an enemy than its attack stat.</summary>
    string Blows()
    {
        var blows = fighter.skillList.Where(static skill => skill.DealsDamage).Select(skill => SkillWords.GetDamage(skill, fighter)).ToList();
        // Spans all attacks: one of 20 to 35 and one of 30 to 50 give 20 to 50. A fighter without
        // attacks has to be caught first, because Min and Max fail on an empty list.
        return blows.Count == 0 ? "0" : SkillWords.Range((blows.Min(static blow => blow.Low), blows.Max(static blow => blow.High)));
    }

    /// <summary>The two stone sockets with their shapes, and a slot for each skill and card. Holding an item shows its details.</summary>
    HorizontalStackPanel Equipment(Fighter wearer)
    {
        // Seven places of 46 with six gaps of 6 take 358, which just fits the column of 360.
        const int places = 7, size = 46;
        var ui = game.Ui;
        var row = new HorizontalStackPanel { Spacing = 6 };
        for (var slot = 0; slot < places; slot++)
        {
            var place = ui.Panel(ui.Frames.Groove, 0).Sized(size, size);
            row.Widgets.Add(place);
            // The place counts as filled only if something is worn there and the item table knows
            // it. Otherwise a stone socket shows its shape, and a place for a skill or card stays
            // an empty groove.
            if (wearer.equipments?.Find(worn => worn.slot_id == slot) is { } worn && MasterItemData.Find(worn.item_id) is { } item)
            {
                (place.Id, place.Tooltip) = ("Worn " + slot, item.item_name);
                ui.Held(place.With(ui.IconImage($"item/{item.item_id}", size - 8).Centered().Middle()), () => new ItemWindow(game, item).Open());
            }
            else if (slot < Fighter.FirstSkillSlot)
            {
                place.Tooltip = "An empty socket for a stone";
                place.Widgets.Add(ui.IconImage($"socket/{(slot == 0 ? wearer.spirit_socket_1 : wearer.spirit_socket_2)}", size - 8).Centered().Middle());
            }
        }
        return row;
    }

    /// <summary>The elements that hurt the fighter more, and those that it hurts more.</summary>
    HorizontalStackPanel Elements()
    {
        var ui = game.Ui;
        // Null for an element that isn't in the table. The row then shows just the fighter's own
        // element between the arrows. Open skips this row for fighters without an element.
        var row = MasterElementData.Find(fighter.characterElement);
        var line = new HorizontalStackPanel { Spacing = 14 };
        line.Widgets.Add(ui.Text("<color=bad>weak against", TextStyles.Body).Middle());
        // Both arrows point from the element that hurts more to the one that is hurt, so the
        // fighter's own, larger icon has to stay between the two groups.
        Add(row?.Weak, 46);
        line.Widgets.Add(ui.IconImage("ui/play", 30).Middle());
        Add([fighter.characterElement], 72);
        line.Widgets.Add(ui.IconImage("ui/play", 30).Middle());
        Add(row?.Strong, 46);
        line.Widgets.Add(ui.Text("<color=good>strong against", TextStyles.Body).Middle());
        return line;

        void Add(string[]? elements, int size)
        {
            foreach (var element in elements ?? [])
            {
                var icon = ui.IconImage("element/" + element, size).Middle();
                icon.Tooltip = element;
                line.Widgets.Add(icon);
            }
        }
    }

    VerticalStackPanel Skills()
    {
        var ui = game.Ui;
        var list = new VerticalStackPanel { Spacing = 8 };
        // Skills come before cards and share the six places, so cards are dropped first: five
        // skills leave room for one card.
        foreach (var skill in fighter.skillList.Concat(fighter.cardSkillList).Take(6))
        {
            var name = ui.Text(skill.name + (SkillWords.IsNamesake(skill, fighter) ? "  <size=24><color=quiet>CARD" : ""), TextStyles.Body).Middle();
            // A fixed width lets the numbers of all skills start at the same place.
            name.Width = 320;
            // The icon, the name and the numbers take 52, 320 and 390, with two gaps of 16: 794 in
            // all. The tile is 820 wide and has 12 of padding on either side, which leaves 796, so
            // a wider part needs a narrower neighbour.
            var row = new HorizontalStackPanel { Spacing = 16 }
                .With(ui.IconImage("skill/" + skill.ID, 52), name, ui.Text(SkillWords.Numbers(skill, fighter) + SkillWords.Price(skill), TextStyles.Small with { Size = 24 }, wraps: 390).Middle());
            var tile = ui.Tile(row, () => new SkillDetail(game, fighter, skill).Open(), 820, 66);
            tile.Padding = new Thickness(12, 5);
            list.Widgets.Add(tile);
        }
        return list;
    }
}
