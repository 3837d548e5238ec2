namespace Dorvane.Rules.Battle;

/// <summary>Writes a battle down line by line, to find out later why it went as it did. There is one log for the battle, and one for each fighter.</summary>
/// <param name="write">Receives the name of a log and a line for it.</param>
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
