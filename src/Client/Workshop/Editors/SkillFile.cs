using System.Diagnostics;
using System.Text.Json;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>The skill table as a file, one skill a line.</summary>
/// <param name="folder">Where the file is saved.</param>
sealed class SkillFile(string folder)
{
    public const string Name = "skilldata.txt";

    readonly string _path = Path.Combine(folder, Name);

    /// <summary>A damaged file is rejected as a whole.</summary>
    /// <exception cref="IOException">The file can't be read.</exception>
    /// <exception cref="InvalidDataException">A line is damaged. The message says which one.</exception>
    public List<SkillCore.Skill> Load()
    {
        var skills = new List<SkillCore.Skill>();
        foreach (var (index, line) in File.ReadAllLines(_path).Index())
        {
            // In the log, a damaged line is the last one before the error.
            Trace.TraceInformation(line);
            if (line.Length == 0) continue;
            try
            {
                skills.Add(SkillLine.Read(line));
            }
            catch (JsonException failure)
            {
                throw new InvalidDataException($"Line {index + 1} of {Name} is damaged.", failure);
            }
        }
        return skills;
    }

    /// <summary>Replaces the file in one step. A damaged file is kept beside the new one.</summary>
    public void Save(IEnumerable<SkillCore.Skill> skills)
    {
        Directory.CreateDirectory(folder);
        var fresh = _path + ".new";
        File.WriteAllText(fresh, string.Concat(skills.Select(skill => SkillLine.Write(skill) + "\n")));
        if (IsDamaged()) File.Move(_path, Path.Combine(folder, $"skilldata.damaged {DateTime.Now:yyyy-MM-dd HH.mm.ss}.txt"), overwrite: true);
        File.Move(fresh, _path, overwrite: true);
    }

    bool IsDamaged()
    {
        try
        {
            if (File.Exists(_path)) Load();
            return false;
        }
        catch (InvalidDataException)
        {
            return true;
        }
    }
}
