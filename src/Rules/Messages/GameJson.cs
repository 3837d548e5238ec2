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

    /// <summary>Null if the text can't be read as this type.</summary>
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

    /// <summary>For requests from players. Fails at the first unreadable row, because skipping a million of them would take long.</summary>
    public static T? ReadStrictly<T>(string text) => JsonSerializer.Deserialize<T>(text, Strict);

    static JsonSerializerOptions Create(bool isForgiving)
    {
        var options = new JsonSerializerOptions();
        Configure(options, isForgiving);
        options.MakeReadOnly();
        return options;
    }

    /// <summary>Applies the same settings to other options.</summary>
    /// <param name="isForgiving">Leaves out unreadable rows of lists.</param>
    public static void Configure(JsonSerializerOptions options, bool isForgiving)
    {
        options.IncludeFields = true;
        options.PropertyNamingPolicy = null;
        options.PropertyNameCaseInsensitive = false;
        // Base64 and letters of other alphabets are written as they are.
        options.Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping;
        // A request with missing values is refused, instead of filling them with zeros.
        options.RespectNullableAnnotations = true;
        options.RespectRequiredConstructorParameters = true;
        options.TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { KeepStartForNull, LeaveOutNothing } };
        if (isForgiving) options.Converters.Add(new ForgivingLists());
    }

    /// <summary>A text, list or record that is null in a reply keeps its initial value. Only numbers can be set to null.</summary>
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

    /// <summary>Leaves out rows that can't be read, and keeps the rest of the list.</summary>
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
