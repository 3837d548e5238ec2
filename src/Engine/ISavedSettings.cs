namespace Dorvane.Engine;

/// <summary>Settings that the game stores on this device. Every change is saved at once.</summary>
public interface ISavedSettings
{
    string GetString(string key, string otherwise = "");
    int GetInt(string key, int otherwise = 0);
    void SetString(string key, string value);
    void SetInt(string key, int value);
    void DeleteKey(string key);

    /// <summary>The player's own folder, where other files are stored too; empty if there is none.</summary>
    string Folder => "";
}
