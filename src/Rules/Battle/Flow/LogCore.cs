namespace Dorvane.Rules.Battle;

/// <summary>
/// Writes a battle down line by line, for finding out afterwards why it went as it did: one log for the battle, one for each fighter.
/// </summary>
/// <param name="write">Takes the name of a log and a line for it.</param>
public sealed class LogCore(Action<string, string> write)
{
    readonly List<string> _fighters = [];

    public void SaveLog(string SetData) => write("log", SetData);

    public void SaveLogFighter(string SetFighterID, string SetData)
    {
        var index = _fighters.IndexOf(SetFighterID);
        if (index < 0)
        {
            index = _fighters.Count;
            _fighters.Add(SetFighterID);
        }
        write($"log_fighter{index + 1}", SetData);
    }
}
