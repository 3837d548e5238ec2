using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Dorvane.Rules.Messages;

/// <summary>The allowed range of a request's field: of a number itself, or of the length of a text or list.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Property)]
public sealed class BoundsAttribute(int least, int most) : Attribute
{
    public int Least => least;
    public int Most => most;
}

/// <summary>A name that other players see, with its maximum length.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Property)]
public sealed class NameAttribute(int most) : Attribute
{
    public int Most => most;
}

/// <summary>Validates everything that comes from outside before it is used. Fields without an attribute have the default limits below.</summary>
public static partial class Bounds
{
    // Low enough that a few counts or amounts can be added without an overflow.
    static readonly BoundsAttribute OfNumbers = new(0, 1_000_000_000), OfTexts = new(0, 100), OfLists = new(0, 20);

    sealed record Field(PropertyInfo Property, BoundsAttribute? Own, NameAttribute? Name);

    static readonly ConcurrentDictionary<Type, Field[]> Fields = new();

    /// <summary>What is wrong with a request, as a sentence for the player; null if it is valid.</summary>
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

    /// <summary>What is wrong with a single text, such as a part of a URL; null if it is valid.</summary>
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
        if (name.Trim().Length < 1 || name.Trim().Length > most) return $"A name needs 1 to {most} letters.";
        return Drawn.IsMatch(name) ? null : "Please use only letters, digits and simple symbols.";
    }

    /// <summary>The characters allowed in names. The game's fonts have all of them, and none hides or reverses its neighbours. &lt; and &gt; are reserved for colour tags.</summary>
    [GeneratedRegex(@"^[ -;=?-~\u00A1-\u00AC\u00AE-\u017F\u0386\u0388-\u038A\u038C\u038E-\u03A1\u03A3-\u03CE\u0400-\u0481\u048A-\u0513\u05D0-\u05EA\u1EA0-\u1EF9\u2013\u2014\u2018-\u201E\u2020-\u2022\u2026\u20AC\u2116\u2122]+\z")]
    private static partial Regex Drawn { get; }

    /// <summary>The attributes of a record's fields can stand on the parameters of its constructor.</summary>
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
