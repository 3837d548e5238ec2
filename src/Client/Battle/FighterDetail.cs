/*
 * Builds and opens a window about one fighter: either a Character already in battle, or a Fighter
 * record that Ready first turns into one by setting up a battle. Open puts picture, name, class or
 * kind, worn items and traits in the left column, and the results of Stats, Elements and Skills in
 * the right. Whether the Character carries a Fighter record decides between the wording for an own
 * fighter and that for an enemy. The numbers are read once, while Open builds the texts.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>Who a fighter of the battle is: its numbers as they are now, its skills, and what its element fears.</summary>
public sealed class FighterDetail(GameHost game, Character fighter)
{
    public static FighterDetail Of(GameHost game, Fighter fighter, IEnumerable<Fighter?> lineUp) => new(game, Ready(game, fighter, lineUp));

    /// <summary>A fighter of the player's as it would step into a battle beside these team-mates, with what their elements bring.</summary>
    public static Character Ready(GameHost game, Fighter fighter, IEnumerable<Fighter?> lineUp)
    {
        // The fighter goes first because the result is taken from index 0. Empty places in the
        // line-up drop out, and so does the fighter's own entry, which would otherwise join twice:
        // fighter 7 with a line-up of 3, null, 7 gives the team 7, 3.
        List<Fighter> team = [fighter, .. lineUp.OfType<Fighter>().Where(member => member.fighter_id != fighter.fighter_id)];
        return new PlayCore(new BattleSetup { Seed = 0, Team = team, Settings = game.Session.consul ?? new() }).player1.fighterList[0];
    }

    /// <summary>Looks to the left, as the other side does in battle.</summary>
    public bool IsMirrored { get; init; }

    public void Open()
    {
        var ui = game.Ui;
        // A fighter with a record is drawn from that record, one without from looks derived from
        // the Character.
        var picture = fighter.fighter is { } member ? new FighterView(game, member, 400) : new FighterView(game, FighterLooks.Of(fighter), 400);
        picture.IsMirrored = IsMirrored;
        var who = new VerticalStackPanel { Spacing = 12, Width = 360 }.With(
            ui.Panel(ui.Frames.Inset, 0).Sized(360, 420).With(picture.Centered()),
            ui.Text(FighterBody.NameOf(fighter), TextStyles.Title),
            ui.Text(fighter.fighter is { } own ? $"{own.class_name}   <color=yellow>LV. {own.level}</color> / {own.max_level}" : EnemyKind(), TextStyles.Small));
        if (fighter.fighter?.equipments is { Count: > 0 } worn)
        {
            // Two stones and five artifacts at most.
            var items = new HorizontalStackPanel { Spacing = 5 };
            // Seven icons of 38 with six gaps of 5 take 296 of the column's 360, which leaves 64
            // for their frames.
            foreach (var item in worn.OrderBy(static item => item.slot_id))
            {
                var place = ui.Panel(ui.Frames.Inset, 4).With(ui.IconImage($"item/{item.item_id}", 38));
                place.Tooltip = MasterItemData.Find(item.item_id)?.item_name;
                items.Widgets.Add(place);
            }
            who.Widgets.Add(items);
        }

        if (fighter.traits.Count > 0) who.Widgets.Add(ui.Text(string.Join(", ", fighter.traits.Select(static trait => TraitData.traitNames[trait].traitName)), TextStyles.Small, wraps: 360));

        var what = new VerticalStackPanel { Spacing = 20, Width = 820 }.With(Stats());
        if (fighter.characterElement.Length > 0) what.Widgets.Add(Elements());
        what.With(Skills(), ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Quiet, 240, 68).FromRight());
        game.Screen.Open(ui.Panel(ui.Frames.Window, 40).With(new HorizontalStackPanel { Spacing = 40 }.With(who, what)));
    }

    string EnemyKind()
    {
        // A null or empty class name falls back to "Enemy".
        var kind = fighter.GetFighterMonsterClassName() is { Length: > 0 } name ? name : "Enemy";
        return fighter.hasLastStand ? kind + " with a last stand" : kind;
    }

    Grid Stats()
    {
        var grid = new Grid { ColumnSpacing = 26, RowSpacing = 10 };
        // The base values that each gain is measured against. HP compares the maximum, not what is
        // left: a fighter at 40 / 120 with a base of 100 has a gain of 20 and shows as improved
        // though wounded. Spirit has a fixed gain of 0 and so is never coloured.
        var before = fighter.characterData;
        (string Name, string Value, float Gain)[] rows =
        [
            ("HP", $"{fighter.HP} / {fighter.maxHP}", fighter.maxHP - before.HP), ("Spirit", FighterCard.Spirit(fighter).Replace("/", " / "), 0),
            ("Attack", fighter.fighter is null ? Blows() : fighter.Power.ToString(), fighter.Power - before.Power), ("Speed", fighter.Speed.ToString(), fighter.Speed - before.Speed),
            ("Dodge", $"{fighter.dodge:0}%", fighter.dodge - before.dodge), ("Accuracy", $"+{fighter.accuracy:0}%", fighter.accuracy - before.accuracy),
            ("Critical", $"+{fighter.criRate:0}%", fighter.criRate - before.criRate), ("Critical damage", $"+{fighter.criDamage:0}%", fighter.criDamage - before.criDamage),
            ("Defense", $"{fighter.defense:0}%", fighter.defense - before.defense), ("Resist stun", $"{fighter.resStun:0}%", fighter.resStun - before.resStun),
            ("Resist debuff", $"{fighter.resDebuf:0}%", fighter.resDebuf - before.resDebuf), ("Resist move", $"{fighter.resMove:0}%", fighter.resMove - before.resMove),
        ];
        for (var i = 0; i < rows.Length; i++)
        {
            var label = game.Ui.Text(rows[i].Name, TextStyles.Small);
            // What the team, the equipment or the battle has changed stands out.
            var value = game.Ui.Text(rows[i].Gain switch { >= .5f => "<color=good>", <= -.5f => "<color=bad>", _ => "" } + rows[i].Value, TextStyles.Body with { Face = FontFace.Title });
            (label.Width, value.Width) = (170, 190);
            // Two label and value pairs share a grid row, so the twelve entries fill six rows.
            // Entry 3, Speed, gets its label in column 2 and its value in column 3 of row 1.
            Grid.SetColumn(label, i % 2 * 2);
            Grid.SetColumn(value, i % 2 * 2 + 1);
            Grid.SetRow(label, i / 2);
            Grid.SetRow(value, i / 2);
            grid.Widgets.Add(label);
            grid.Widgets.Add(value);
        }
        return grid;
    }

    /// <summary>From the weakest to the strongest blow: that tells more of an enemy than its power.</summary>
    string Blows()
    {
        // Skills without damage are left out, since they would pull the lower end down. Blows of
        // 10 to 20 and 15 to 40 give "10-40", the least of the low ends and the greatest of the
        // high ones. The check for an empty list must come before Min and Max, which throw on one.
        var blows = fighter.skillList.Where(static skill => skill.maxDamage > 0).Select(skill => skill.skillProcess.GetBlow(fighter)).ToList();
        return blows.Count == 0 ? "0" : $"{blows.Min(static blow => blow.Item1):0}-{blows.Max(static blow => blow.Item2):0}";
    }

    TextView Elements()
    {
        var element = fighter.characterElement;
        // An element without a row in the table leaves null here, and List then writes "nothing"
        // for both sides, as it does for an empty list.
        var row = MasterElementData.Find(element);
        return game.Ui.Text($"<sprite={element}> {element}     weak against {List(row?.Weak)}     strong against {List(row?.Strong)}", TextStyles.Body with { Glyphs = game.Ui.ElementGlyphs });

        static string List(string[]? others) => others is { Length: > 0 } ? string.Join(" ", others.Select(other => $"<sprite={other}> {other}")) : "nothing";
    }

    VerticalStackPanel Skills()
    {
        var ui = game.Ui;
        var list = new VerticalStackPanel { Spacing = 8 };
        // The fighter's own skill list comes first, so the card skills are the ones cut when there
        // are more than six. Six tiles of 66 with gaps of 8 are 436 high.
        foreach (var skill in fighter.skillList.Concat(fighter.cardSkillList).Take(6))
        {
            var name = ui.Text(skill.name, TextStyles.Body).Middle();
            name.Width = 320;
            var row = new HorizontalStackPanel { Spacing = 16 }.With(ui.IconImage("skill/" + skill.ID, 52), name, ui.Text(SkillDetail.Numbers(skill, fighter) + Cost(skill), TextStyles.Small).Middle());
            var tile = ui.Tile(row, () => new SkillDetail(game, fighter, skill).Open(), 820, 66);
            tile.Padding = new Thickness(12, 5);
            list.Widgets.Add(tile);
        }
        return list;

        // The cost is shown in steps of spirit, not in the raw amount, and left out when it is
        // zero.
        static string Cost(SkillCore.Skill skill) => skill.magnitue4 > 0 ? $"   FS <color=bad>-{skill.magnitue4 / SkillButton.SpiritStep:0}" : "";
    }
}
