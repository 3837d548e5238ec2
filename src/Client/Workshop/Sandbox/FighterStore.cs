using System.Diagnostics;
using System.Text.Json;
using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Workshop.Sandbox;

/// <summary>Test fighters in the saved settings: a list of all of them, and those in the eight positions of the battle.</summary>
sealed class FighterStore(SavedSettings settings)
{
    /// <summary>The first four positions are side 1.</summary>
    public const int Places = 8, SideSize = Places / 2;

    const string All = "sandbox", Place = "sandboxSlot";

    // Strict, so that a list with one unreadable fighter is rejected as a whole. Saving it without that fighter would delete him.
    static readonly JsonSerializerOptions Form = new() { IncludeFields = true, RespectNullableAnnotations = true };

    sealed record AllFighterSelect(List<Character.CharacterData> fighterDataList);

    /// <summary>All fighters in the order of their creation. Null if the list is damaged; it then stays unchanged until <see cref="Clear"/>.</summary>
    public List<Character.CharacterData>? Load()
    {
        var text = settings.GetString(All);
        return text.Length == 0 ? [] : Read<AllFighterSelect>(text)?.fighterDataList;
    }

    /// <summary>Replaces a fighter with the same id. Returns false if the list is damaged.</summary>
    public bool Add(Character.CharacterData fighter)
    {
        if (Load() is not { } fighters) return false;
        var place = fighters.FindIndex(old => old.ID == fighter.ID);
        if (place < 0) fighters.Add(fighter);
        else fighters[place] = fighter;
        Save(fighters);
        return true;
    }

    public void Remove(string id)
    {
        if (Load() is not { } fighters) return;
        fighters.RemoveAll(fighter => fighter.ID == id);
        Save(fighters);
    }

    public void Clear() => settings.DeleteKey(All);

    /// <summary>The fighter in a position of the battle, or null.</summary>
    public Character.CharacterData? this[int place]
    {
        get => settings.GetString(Place + place) is { Length: > 0 } text ? Read<Character.CharacterData>(text) : null;
        set => settings.SetString(Place + place, value is null ? "" : JsonSerializer.Serialize(value, Form));
    }

    /// <summary>Stores the mode of the next battle.</summary>
    public void ChooseMode(PlayCore.GameMode mode) => settings.SetInt(SavedKeys.Mode, (int)mode);

    void Save(List<Character.CharacterData> fighters) => settings.SetString(All, JsonSerializer.Serialize(new AllFighterSelect(fighters), Form));

    static T? Read<T>(string text) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, Form);
        }
        catch (JsonException failure)
        {
            Trace.TraceWarning("Test fighters can't be read: " + failure.Message);
            return null;
        }
    }
}
