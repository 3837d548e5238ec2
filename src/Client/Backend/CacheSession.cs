using System.Text.Json;
using Dorvane.Rules.Messages;

namespace DV;

/// <summary>Stores answers of the server for the next visit to a screen.</summary>
public sealed class CacheSession(ISavedSettings settings)
{
    public void SaveObject<T>(string key, T obj) => settings.SetString(key, GameJson.Write(obj));

    /// <summary>The stored answer, or null. An answer that can't be read any more is deleted.</summary>
    public T? LoadObject<T>(string key) where T : class?
    {
        if (settings.GetString(key) is not { Length: > 0 } text) return null;
        try
        {
            return GameJson.Read<T>(text);
        }
        catch (JsonException)
        {
            settings.DeleteKey(key);
            return null;
        }
    }
}
