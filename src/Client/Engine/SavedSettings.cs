using System.Globalization;
using System.Text.Json;

namespace Dorvane.Client.Engine;

/// <summary>
/// What the game remembers on this computer: whole numbers, fractions and texts by name. The file is replaced in one step, so a crash leaves the old or
/// the new one. A file that can't be read is kept under another name, and the game starts with its defaults.
/// </summary>
public sealed class SavedSettings
{
    static readonly JsonSerializerOptions Indented = new() { WriteIndented = true };

    readonly string _file;
    readonly Dictionary<string, string> _values = [];
    bool _changed;

    public SavedSettings(string folder)
    {
        Directory.CreateDirectory(folder);
        Folder = folder;
        _file = Path.Combine(folder, "settings.json");
        if (!File.Exists(_file)) return;
        try
        {
            _values = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(_file)) ?? [];
        }
        catch (JsonException)
        {
            File.Move(_file, Path.Combine(folder, "settings.damaged.json"), overwrite: true);
        }
    }

    /// <summary>The player's own folder, for whatever else is kept there.</summary>
    public string Folder { get; }

    public bool Has(string name) => _values.ContainsKey(name);

    public string GetText(string name, string missing = "") => _values.GetValueOrDefault(name, missing);
    public int GetInt(string name, int missing = 0) =>
        int.TryParse(GetText(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : missing;
    public float GetFloat(string name, float missing = 0) =>
        float.TryParse(GetText(name), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : missing;

    public void Set(string name, string value)
    {
        if (_values.TryGetValue(name, out var old) && old == value) return;
        _values[name] = value;
        _changed = true;
    }

    public void Set(string name, int value) => Set(name, value.ToString(CultureInfo.InvariantCulture));
    public void Set(string name, float value) => Set(name, value.ToString(CultureInfo.InvariantCulture));

    public void Remove(string name) => _changed |= _values.Remove(name);

    /// <summary>Writes what has changed since the last time.</summary>
    public void Save()
    {
        if (!_changed) return;
        _changed = false;
        var fresh = _file + ".new";
        File.WriteAllText(fresh, JsonSerializer.Serialize(_values, Indented));
        File.Move(fresh, _file, overwrite: true);
    }
}
