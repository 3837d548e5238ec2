/*
 * Collects what is written to Trace while an action runs, through a temporary listener.
 */
using System.Diagnostics;

namespace Dorvane.Client.Tests.Playing;

/// <summary>The lines that the game writes for its developers.</summary>
static class GameLog
{
    public static string During(Action action)
    {
        using var log = new StringWriter();
        using var listener = new TextWriterTraceListener(log);
        Trace.Listeners.Add(listener);
        try
        {
            action();
        }
        finally
        {
            // Listeners are shared by the whole process, so this one must go even if the action
            // throws.
            Trace.Listeners.Remove(listener);
        }
        return log.ToString();
    }
}
