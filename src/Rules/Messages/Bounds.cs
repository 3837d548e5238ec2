using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Text;

namespace Dorvane.Rules.Messages;

/// <summary>The least and the most that a field of a request can be: a number by itself, a text or a list by its length.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Property)]
public sealed class BoundsAttribute(int least, int most) : Attribute
{
    public int Least => least;
    public int Most => most;
}

/// <summary>A name that other players read, and how many letters it can have.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Property)]
public sealed class NameAttribute(int most) : Attribute
{
    public int Most => most;
}

/// <summary>Looks at everything that comes from outside before anybody works with it. A field that says nothing of its own has the bounds below.</summary>
public static class Bounds
{
    // Numbers of things and players stay below this, and a few of them can be added up without harm.
    static readonly BoundsAttribute OfNumbers = new(0, 1_000_000_000), OfTexts = new(0, 100), OfLists = new(0, 20);

    /// <summary>They count as letters or signs, and yet nobody sees them.</summary>
    const string Invisible = "\u034F\u115F\u1160\u17B4\u17B5\u2800\u3164\uFFA0\uFFFC";

    sealed record Field(PropertyInfo Property, BoundsAttribute? Own, NameAttribute? Name);

    static readonly ConcurrentDictionary<Type, Field[]> Fields = new();

    /// <summary>What is wrong with a request, as a sentence for the player; null when nothing is.</summary>
    public static string? FindFault(object request)
    {
        foreach (var (property, own, name) in Fields.GetOrAdd(request.GetType(), Read))
        {
            var value = property.GetValue(request);
            if (value is null) continue;
            if ((name is null ? FindFault(property.Name, value, own) : FindFaultOfName((string)value, name.Most)) is { } fault) return fault;
        }
        return null;
    }

    /// <summary>The same for a text that stands alone, such as a part of an address.</summary>
    public static string? FindFault(string field, string text) => FindFault(field, text, null);

    static string? FindFault(string field, object value, BoundsAttribute? own) => value switch
    {
        int number when Breaks(number, own ?? OfNumbers, out var bounds) => $"\"{field}\" can be {bounds.Least:N0} to {bounds.Most:N0}.",
        string text when Breaks(text.Length, own ?? OfTexts, out var bounds) => $"\"{field}\" can have {bounds.Least:N0} to {bounds.Most:N0} letters.",
        IList list when Breaks(list.Count, own ?? OfLists, out var bounds) => $"\"{field}\" can have {bounds.Least:N0} to {bounds.Most:N0} entries.",
        IList list => list.Cast<object?>().Select(entry => entry is null ? $"\"{field}\" has an empty entry." : FindFault(entry))
            .FirstOrDefault(fault => fault is not null),
        _ => null,
    };

    static bool Breaks(int size, BoundsAttribute bounds, out BoundsAttribute broken)
    {
        broken = bounds;
        return size < bounds.Least || size > bounds.Most;
    }

    static string? FindFaultOfName(string name, int most)
    {
        if (name.Trim().Length < 1 || name.Trim().Length > most) return $"A name has 1 to {most} letters.";
        // Names stand in texts whose colours and pictures are written with these two.
        var isGood = !name.AsSpan().ContainsAny('<', '>') && !name.EnumerateRunes().Any(IsHidden) && name.EnumerateRunes().Any(IsSeen);
        return isGood ? null : "A name is made of letters, digits and simple signs.";
    }

    /// <summary>Signs that show nothing, turn the text around or look different on every computer. The game draws none beyond the first 65,536.</summary>
    static bool IsHidden(Rune sign) => sign == Rune.ReplacementChar || !sign.IsBmp || Invisible.Contains(sign.ToString()) || Rune.GetUnicodeCategory(sign) switch
    {
        UnicodeCategory.SpaceSeparator => sign.Value != ' ',
        UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator => true,
        UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned or UnicodeCategory.EnclosingMark => true,
        _ => false,
    };

    /// <summary>Some signs only change the one before them, and alone show nothing.</summary>
    static bool IsSeen(Rune sign) => Rune.IsLetterOrDigit(sign) || Rune.IsPunctuation(sign) || Rune.IsSymbol(sign);

    /// <summary>A record's fields are the parameters of its constructor, and those say what holds for them.</summary>
    static Field[] Read(Type type)
    {
        var parameters = type.GetConstructors().SelectMany(constructor => constructor.GetParameters()).ToLookup(parameter => parameter.Name);
        return [.. type.GetProperties().Where(property => property.GetIndexParameters().Length == 0).Select(property => new Field(property,
            Find<BoundsAttribute>(property), Find<NameAttribute>(property)))];

        T? Find<T>(PropertyInfo property) where T : Attribute =>
            property.GetCustomAttribute<T>() ?? parameters[property.Name].Select(parameter => parameter.GetCustomAttribute<T>())
                .FirstOrDefault(found => found is not null);
    }
}
