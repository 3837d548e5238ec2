using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Dorvane.Rules.Battle;

/// <summary>
/// The choices of a person in a battle against the computer, as text for its report: "3 +SKI_ACB_001 +10012;8 0 1;12 &gt;2;16 -;21 9F3A…".
/// Each entry starts with its number among all choices of the battle. Those of scripts are left out, because the scripts make them again.
/// Then come a skill and its targets, "&gt;" and the place to move to, or "-" for a pass. A name is written out once after a plus sign, and later replaced by its index.
/// At the end stand the number of all choices and their hash, which only a client that has played the whole battle can know.
/// </summary>
/// <param name="Own">The person's choices by their numbers. They don't name the fighter, because the battle knows whose turn it is.</param>
/// <param name="Count">The number of all choices.</param>
/// <param name="Sign">The hash of all choices, see <see cref="SignOf"/>.</param>
public sealed record PlayedChoices(IReadOnlyDictionary<int, Choice> Own, int Count, string Sign)
{
    /// <summary>In characters. The longest of 9,500 random battles has 3,900.</summary>
    public const int Longest = 16_000;

    const int MostTargets = 8;

    /// <summary>Those of a battle that runs here.</summary>
    public static PlayedChoices Of(IReadOnlyList<Choice> choices) =>
        new(choices.Index().Where(static one => !one.Item.ByScript).ToDictionary(static one => one.Index, static one => one.Item), choices.Count, SignOf(choices));

    public static string Write(IReadOnlyList<Choice> choices)
    {
        var (text, names) = (new StringBuilder(), new List<string>());
        foreach (var (number, choice) in choices.Index())
        {
            if (choice.ByScript) continue;
            text.Append(number);
            switch (choice.Type)
            {
                case SkillDecision.DecisionType.USE_SKILL:
                    AppendName(choice.Skill);
                    foreach (var target in choice.Targets) AppendName(target);
                    break;
                case SkillDecision.DecisionType.MOVE:
                    text.Append(" >").Append(choice.Place);
                    break;
                default:
                    text.Append(" -");
                    break;
            }
            text.Append(';');
        }
        return text.Append(choices.Count).Append(' ').Append(SignOf(choices)).ToString();

        void AppendName(string name)
        {
            var number = names.IndexOf(name);
            if (number < 0)
            {
                names.Add(name);
                text.Append(" +").Append(name);
            }
            else text.Append(' ').Append(number);
        }
    }

    /// <summary>A hash of the choices of both sides. Without it, a battle that AUTO wins could be won by guessing how many choices it takes.</summary>
    public static string SignOf(IReadOnlyList<Choice> choices) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', choices))).AsSpan(..8));

    /// <summary>Null if the text is malformed.</summary>
    public static PlayedChoices? Read(string text)
    {
        if (text.Length > Longest) return null;
        var (own, names, entries) = (new Dictionary<int, Choice>(), new List<string>(), text.Split(';'));
        foreach (var entry in entries.AsSpan(..^1))
        {
            var words = entry.Split(' ');
            if (words.Length is < 2 or > 2 + MostTargets || !TryRead(words[0], out var number) || ReadOne(words.AsSpan(1)) is not { } choice || !own.TryAdd(number, choice)) return null;
        }
        return entries[^1].Split(' ') is [var last, var sign] && TryRead(last, out var count) ? new(own, count, sign) : null;

        Choice? ReadOne(ReadOnlySpan<string> words)
        {
            if (words is ["-"]) return new("", SkillDecision.DecisionType.PASS_TURN, "", [], 0, ByScript: false);
            if (words is [['>', .. var to]]) return TryRead(to, out var place) ? new("", SkillDecision.DecisionType.MOVE, "", [], place, ByScript: false) : null;
            var found = new List<string>();
            foreach (var word in words)
            {
                if (word is ['+', .. var name]) names.Add(name);
                else if (!TryRead(word, out var known) || known >= names.Count) return null;
                else name = names[known];
                found.Add(name);
            }
            return new("", SkillDecision.DecisionType.USE_SKILL, found[0], found[1..], 0, ByScript: false);
        }
    }

    static bool TryRead(string word, out int number) => int.TryParse(word, NumberStyles.None, CultureInfo.InvariantCulture, out number);
}
