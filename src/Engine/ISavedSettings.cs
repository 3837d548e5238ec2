namespace Dorvane.Engine;

/// <summary>What the game remembers on this device from one start to the next. Every change is kept at once.</summary>
public interface ISavedSettings
{
    string GetString(string key, string otherwise = "");
    int GetInt(string key, int otherwise = 0);
    void SetString(string key, string value);
    void SetInt(string key, int value);
    void DeleteKey(string key);

    /// <summary>The player's own folder, for whatever else is kept there; empty where nothing is.</summary>
    string Folder => "";
}
