using System.Diagnostics;
using System.Text.Json;
using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Workshop.Sandbox;

/// <summary>Test fighters in the saved settings: all that were made, and those who stand in the eight places of a fight.</summary>
sealed class FighterStore(SavedSettings settings)
{
    /// <summary>The first four are side 1.</summary>
    public const int Places = 8, SideSize = Places / 2;

    const string All = "sandbox", Place = "sandboxSlot";

    // One fighter that can't be read spoils the list: whoever wrote it back without him would lose him.
    static readonly JsonSerializerOptions Form = new() { IncludeFields = true, RespectNullableAnnotations = true };

    sealed record AllFighterSelect(List<Character.CharacterData> fighterDataList);

    /// <summary>In the order in which they were made. Null when the list is damaged: then it stays as it is until <see cref="Clear"/>.</summary>
    public List<Character.CharacterData>? Load()
    {
        var text = settings.GetString(All);
        return text.Length == 0 ? [] : Read<AllFighterSelect>(text)?.fighterDataList;
    }

    /// <summary>A fighter of the same id is replaced. False when the list is damaged.</summary>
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

    /// <summary>Who stands in a place of the fight; null for nobody.</summary>
    public Character.CharacterData? this[int place]
    {
        get => settings.GetString(Place + place) is { Length: > 0 } text ? Read<Character.CharacterData>(text) : null;
        set => settings.SetString(Place + place, value is null ? "" : JsonSerializer.Serialize(value, Form));
    }

    /// <summary>Notes that the next fight takes its fighters from the places.</summary>
    public void ChoosePlaces(PlayCore.GameMode mode)
    {
        settings.SetInt(SavedKeys.DataFrom, 2);
        settings.SetInt(SavedKeys.Mode, (int)mode);
    }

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
