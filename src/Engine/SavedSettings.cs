using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Text.Json;

namespace Dorvane.Engine;

/// <summary>
/// Settings on this computer: integers, fractions and texts by name. The file is replaced in one step, so a crash leaves either the old or
/// the new one. An unreadable file is renamed, and the game starts with its defaults.
/// </summary>
public sealed class SavedSettings : ISavedSettings
{
    static readonly JsonSerializerOptions Indented = new() { WriteIndented = true };

    readonly string _file;

    /// <summary>Searches beside the game read them, too.</summary>
    ConcurrentDictionary<string, string> _values = new();

    public SavedSettings(string folder)
    {
        Folder = folder;
        _file = Path.Combine(folder, "settings.json");
        Reload();
    }

    /// <summary>Replaces all values by those in the file.</summary>
    public void Reload()
    {
        try
        {
            Directory.CreateDirectory(Folder);
            if (File.Exists(_file)) _values = Read();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // The sign-in screen tells the player that nothing can be saved.
            Trace.TraceWarning(failure.Message);
        }
    }

    public string Folder { get; }

    public bool Has(string key) => _values.ContainsKey(key);

    public string GetString(string key, string otherwise = "") => _values.GetValueOrDefault(key) ?? otherwise;
    public int GetInt(string key, int otherwise = 0) =>
        int.TryParse(GetString(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : otherwise;
    public float GetFloat(string key, float otherwise = 0) =>
        float.TryParse(GetString(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public void SetString(string key, string value)
    {
        if (_values.TryGetValue(key, out var old) && old == value) return;
        _values[key] = value;
        Save();
    }

    public void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));
    public void SetFloat(string key, float value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    /// <summary>Reads a number that one screen has left for the next, and deletes it. 0 if there is none.</summary>
    public int TakeInt(string key)
    {
        var value = GetInt(key);
        DeleteKey(key);
        return value;
    }

    public void DeleteKey(string key)
    {
        if (_values.TryRemove(key, out _)) Save();
    }

    /// <summary>Deletes all values, also in the file.</summary>
    public void DeleteAll()
    {
        _values.Clear();
        Save();
    }

    ConcurrentDictionary<string, string> Read()
    {
        try
        {
            return JsonSerializer.Deserialize<ConcurrentDictionary<string, string>>(File.ReadAllText(_file)) ?? new();
        }
        catch (JsonException)
        {
            File.Move(_file, Path.Combine(Folder, "settings.damaged.json"), overwrite: true);
            return new();
        }
    }

    void Save()
    {
        var fresh = _file + ".new";
        try
        {
            File.WriteAllText(fresh, JsonSerializer.Serialize(_values, Indented));
            File.Move(fresh, _file, overwrite: true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // A full or protected disk only loses the setting. The next change tries to save again.
            Trace.TraceWarning(failure.Message);
        }
    }
}
