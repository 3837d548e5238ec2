using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Fighters;

/// <summary>Names and numbers of fighters, as the game's texts show them.</summary>
public static class FighterWords
{
    /// <summary>The amount of spirit in one part of the bar, and in one point on a skill.</summary>
    public const int SpiritStep = Card.SpiritOfOnePoint;

    /// <summary>How many elements there are. Only legends can wear artifacts of all.</summary>
    public const int AllElements = 5;

    /// <summary>Explains how percentages of element bonuses are added.</summary>
    public const string ElementBonus = "A fighter with 0% gets all of it. For the others, it raises what they have: 10% makes 22% out of 20%";

    /// <summary>"EARTH hurts WIND and ELECTRIC more, WATER and FIRE less." Empty without an element.</summary>
    public static string TellElement(string? element) => MasterElementData.Find(element) is { Strong.Length: > 0 } row
        ? $"<color={row.Colour}>{row.Name}</color> hurts {string.Join(" and ", row.Strong)} more, {string.Join(" and ", row.Weak)} less." : "";

    /// <summary>The elements whose artifacts a fighter can wear: "FIRE and WATER", or "all elements".</summary>
    public static string MasteryOf(Fighter fighter)
    {
        List<string> names = [.. (fighter.spiritPoints ?? []).Keys.Select(static name => $"<sprite={name}> {name}")];
        return names.Count == AllElements ? "all elements" : Phrases.List(names);
    }

    /// <summary>Spirit in parts of the bar, such as "2/5". Some fighters begin with more than their maximum, which isn't shown.</summary>
    public static string Spirit(Character fighter)
    {
        var now = fighter.IsTakingAim ? fighter.maxSP : Math.Min(fighter.SP, fighter.maxSP);
        return $"{now / SpiritStep}/{fighter.maxSP / SpiritStep}";
    }

    /// <summary>The name that every screen shows.</summary>
    public static string NameOf(Character fighter) =>
        fighter.fighter is { } own ? NameOf(own) : fighter.fighterName;

    public static string NameOf(Fighter fighter) => TextMarkup.Plain(fighter.sub_class_name is { Length: > 0 } own ? own : fighter.name);

    /// <summary>The name as titles and buttons write it.</summary>
    public static string InCapitals(Fighter fighter) => TextMarkup.Plain(fighter.name).ToUpperInvariant();

    /// <summary>The name of a fighter, and below it in small letters its element, class and level.</summary>
    public static string Caption(Fighter fighter) => $"{TextMarkup.Plain(fighter.name)}\n<size=24><sprite={fighter.element}> <color=quiet>{fighter.class_name}  <color=yellow>LV.{fighter.level}";

    /// <summary>What the fighters of a class are good at.</summary>
    static readonly Dictionary<Fighter.Class, string> Strengths = new()
    {
        [Fighter.Class.AllRounder] = "Leads team attacks",
        [Fighter.Class.Bodyguard] = "Hard to knock out",
        [Fighter.Class.Duelist] = "Strikes fast and hard",
        [Fighter.Class.Stalker] = "Strikes from behind",
        [Fighter.Class.Acrobat] = "Strikes first",
        [Fighter.Class.Trickster] = "Full of tricks",
        [Fighter.Class.Destroyer] = "Slow, but hits hard",
        [Fighter.Class.Brawler] = "Tough, and good in front",
    };

    public static bool Protects(SkillCore.Skill skill) =>
        Brings(skill, Buff.BuffType.Provoked) || skill.useOnSide != SkillCore.SideName.Self && Brings(skill, Buff.BuffType.Guarded, Buff.BuffType.Shield);

    public static bool Brings(SkillCore.Skill skill, params Buff.BuffType[] effects) => skill.ComingIcons.Any(icon => effects.Contains(icon.Type));

    /// <summary>What a fighter is good at.</summary>
    public static string StrengthOf(GameHost game, Fighter fighter) =>
        ReadyFighter.HealsOthers(game, fighter) ? "Can heal the others" : Strengths.GetValueOrDefault((Fighter.Class)fighter.class_id, "");

    /// <summary>A fighter's main stats: its own with all that it has trained, and what its equipment and its team add in battle. Without <paramref name="ready"/>, what it came with and what it has trained.</summary>
    /// <param name="ready">The same fighter as in battle.</param>
    public static (string Name, string Icon, int Own, int Gained)[] NumbersOf(Fighter fighter, Character? ready = null)
    {
        var spirit = ("Spirit", "stat/SPIRIT", fighter.total_spirit, fighter.extra_spirit);
        if (ready is null)
            return
            [
                ("HP", "stat/HP", fighter.total_health, fighter.extra_health),
                ("Attack", "stat/ATTACK", fighter.total_attack, fighter.extra_attack),
                ("Speed", "stat/SPEED", fighter.total_speed, fighter.extra_speed),
                spirit,
            ];
        var own = ready.characterData;
        return
        [
            ("HP", "stat/HP", own.HP, ready.maxHP - own.HP),
            ("Attack", "stat/ATTACK", own.Power, ready.Power - own.Power),
            ("Speed", "stat/SPEED", own.Speed, ready.Speed - own.Speed),
            spirit,
        ];
    }

    /// <summary>The name of an effect, which is the same over a fighter's head, in the text of a skill and in its explanation.</summary>
    public static string NameOf(Buff.BuffType effect) => BuffKind.Of(effect).Name is { Length: > 0 } name ? name : Spoken(effect.ToString());

    /// <summary>Ends a sentence, unless its last word is a name like "Smash!".</summary>
    public static string End(string sentence) => sentence.EndsWith('!') ? sentence : sentence + ".";

    /// <summary>The name of a thing with its article. Things with an owner, like "Tony's Molotov", have none.</summary>
    public static string The(string thing) => thing.Contains("'s ", StringComparison.Ordinal) ? thing : "the " + thing;

    /// <summary>Makes a name from the code readable: "AttackUpEx" becomes "Attack Up+".</summary>
    public static string Spoken(string name)
    {
        name = name.EndsWith("Ex", StringComparison.Ordinal) ? name[..^2] + "+" : name;
        return string.Concat(name.Select((letter, at) => at > 0 && char.IsUpper(letter) && char.IsLower(name[at - 1]) ? " " + letter : letter.ToString()));
    }

    public static readonly string[] PlaceNames = ["the front", "2nd place", "3rd place", "the back"];

    /// <summary>"the front, 2nd or 3rd place": the places of a team that meet a condition.</summary>
    public static string NamePlaces(int count, Func<int, bool> holds)
    {
        string[] names = [.. PlaceNames.Take(count).Where((_, place) => holds(place))];
        return Phrases.List(names, "or").Replace("2nd place or 3rd", "2nd or 3rd", StringComparison.Ordinal);
    }
}
