using Dorvane.Rules.Battle;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>
/// The skills while the workshop changes them. The battles of its sandbox are fought with them; the game itself gets its own back.
/// </summary>
static class EditedSkills
{
    static IReadOnlyList<SkillCore.Skill>? _own;

    /// <summary>Sets the game's own records aside and goes on with copies.</summary>
    public static void Begin()
    {
        if (_own is not null) return;
        _own = SkillCore.skillList;
        SkillCore.skillList = [.. _own.Select(skill => SkillLine.Read(SkillLine.Write(skill)))];
    }

    public static void End()
    {
        if (_own is null) return;
        (SkillCore.skillList, _own) = (_own, null);
    }
}
