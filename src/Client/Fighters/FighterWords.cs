using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Fighters;

/// <summary>Names and numbers of fighters, as the game's texts show them.</summary>
public static class FighterWords
{
    /// <summary>The amount of spirit in one part of the bar, and in one point on a skill.</summary>
    public const int SpiritStep = 20;

    /// <summary>Explains how percentages of element bonuses are added.</summary>
    public const string ElementBonus = "Fighters without any get the full amount. The others get that much more of what they have";

    /// <summary>Spirit in parts of the bar, such as "2/5". Some fighters begin with more than their maximum, which isn't shown.</summary>
    public static string Spirit(Character fighter) => $"{Math.Min(fighter.SP, fighter.maxSP) / SpiritStep}/{fighter.maxSP / SpiritStep}";

    /// <summary>The name that every screen shows.</summary>
    public static string NameOf(Character fighter) =>
        fighter.fighter is { } own ? NameOf(own) : fighter.fighterName;

    public static string NameOf(Fighter fighter) => TextMarkup.Plain(fighter.sub_class_name is { Length: > 0 } own ? own : fighter.name);

    /// <summary>What the fighters of a class are good at.</summary>
    public static string StrengthOf(Fighter fighter) => (Fighter.Class)fighter.class_id switch
    {
        Fighter.Class.Bodyguard => "Protects the others",
        Fighter.Class.Duelist => "Strikes fast and hard",
        Fighter.Class.Stalker => "Poisons from behind",
        Fighter.Class.Acrobat => "Strikes first",
        Fighter.Class.Trickster => "Marks enemies for the team",
        Fighter.Class.Destroyer => "Slow, but reaches everybody",
        Fighter.Class.Brawler => "Pushes enemies around",
        _ => "Does a bit of everything",
    };

    /// <summary>A fighter's main stats: what it came with, and what it has gained since.</summary>
    /// <param name="ready">The same fighter as in battle, to include its equipment.</param>
    public static (string Name, string Icon, int Own, int Gained)[] NumbersOf(Fighter fighter, Character? ready = null) =>
    [
        ("HP", "stat/HP", fighter.total_health, ready is null ? fighter.extra_health : ready.maxHP - fighter.total_health),
        ("Attack", "stat/ATTACK", fighter.total_attack, ready is null ? fighter.extra_attack : ready.Power - fighter.total_attack),
        ("Speed", "stat/SPEED", fighter.total_speed, ready is null ? fighter.extra_speed : ready.Speed - fighter.total_speed),
        ("Spirit", "stat/SPIRIT", fighter.total_spirit, fighter.extra_spirit),
    ];

    /// <summary>The name of an effect, which is the same over a fighter's head, in the text of a skill and in its explanation.</summary>
    public static string NameOf(Buff.BuffType effect) => BuffKind.Of(effect).Name is { Length: > 0 } name ? name : Spoken(effect.ToString());

    /// <summary>Ends a sentence, unless its last word is a name like "Smash!".</summary>
    public static string End(string sentence) => sentence.EndsWith('!') ? sentence : sentence + ".";

    /// <summary>Makes a name from the code readable: "AttackUpEx" becomes "Attack Up+".</summary>
    public static string Spoken(string name)
    {
        name = name.EndsWith("Ex", StringComparison.Ordinal) ? name[..^2] + "+" : name;
        return string.Concat(name.Select((letter, at) => at > 0 && char.IsUpper(letter) && char.IsLower(name[at - 1]) ? " " + letter : letter.ToString()));
    }
}
