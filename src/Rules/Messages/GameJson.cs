using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Dorvane.Rules.Messages;

/// <summary>How client and server write and read their records, so that both agree on every key.</summary>
public static class GameJson
{
    public static JsonSerializerOptions Options { get; } = Create(isForgiving: true);

    static readonly JsonSerializerOptions Strict = Create(isForgiving: false);

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, Options);
    public static T? Read<T>(string text) => JsonSerializer.Deserialize<T>(text, Options);

    /// <summary>Null when the text holds something else.</summary>
    public static T? TryRead<T>(string text) where T : class
    {
        try
        {
            return Read<T>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>For what players send. It fails at the first row that can't be read: skipping a million of them would take long.</summary>
    public static T? ReadStrictly<T>(string text) => JsonSerializer.Deserialize<T>(text, Strict);

    static JsonSerializerOptions Create(bool isForgiving)
    {
        var options = new JsonSerializerOptions();
        Configure(options, isForgiving);
        options.MakeReadOnly();
        return options;
    }

    /// <summary>Makes somebody else's options write and read the same way.</summary>
    /// <param name="isForgiving">Lists do without the rows that can't be read.</param>
    public static void Configure(JsonSerializerOptions options, bool isForgiving)
    {
        options.IncludeFields = true;
        options.PropertyNamingPolicy = null;
        options.PropertyNameCaseInsensitive = false;
        // The characters of Base64 and of other alphabets stand in the text as they are.
        options.Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping;
        // A request that lacks one of its values is unreadable: nobody meant the zeros that would stand in for them.
        options.RespectNullableAnnotations = true;
        options.RespectRequiredConstructorParameters = true;
        options.TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { KeepStartForNull, LeaveOutNothing } };
        if (isForgiving) options.Converters.Add(new ForgivingLists());
    }

    /// <summary>A text, list or record that is null in a reply keeps the value its owner starts with. Only a number can be made absent.</summary>
    static void KeepStartForNull(JsonTypeInfo type)
    {
        foreach (var property in type.Properties)
            if (!property.PropertyType.IsValueType && property is { AssociatedParameter: null, Set: { } set })
            {
                property.IsSetNullable = true;
                property.Set = (record, value) => { if (value is not null) set(record, value); };
            }
    }

    static void LeaveOutNothing(JsonTypeInfo type)
    {
        if (!type.Type.IsAssignableTo(typeof(IBrief))) return;
        foreach (var property in type.Properties) property.ShouldSerialize = static (_, value) => value is not (null or 0 or "");
    }

    /// <summary>One row that can't be read is left out; the rest of its list stays.</summary>
    sealed class ForgivingLists : JsonConverterFactory
    {
        public override bool CanConvert(Type type) =>
            type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)
            && type.GenericTypeArguments[0] is { IsClass: true } item && item != typeof(string);

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(ForgivingList<>).MakeGenericType(type.GenericTypeArguments[0]))!;
    }

    sealed class ForgivingList<T> : JsonConverter<List<T>> where T : class
    {
        public override List<T> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.StartArray) throw new JsonException("A list was expected.");
            var list = new List<T>();
            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            {
                var row = reader;
                try
                {
                    if (JsonSerializer.Deserialize<T>(ref row, options) is { } item) list.Add(item);
                }
                catch (JsonException)
                {
                    // Skipped below, like any other row.
                }
                reader.Skip();
            }
            return list;
        }

        public override void Write(Utf8JsonWriter writer, List<T> list, JsonSerializerOptions options)
        {
            writer.WriteStartArray();
            foreach (var item in list) JsonSerializer.Serialize(writer, item, options);
            writer.WriteEndArray();
        }
    }
}
