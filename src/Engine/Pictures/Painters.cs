namespace Dorvane.Engine.Pictures;

/// <summary>Threads that draw pictures. Empty places on the screen come first, then the latest requests, because the player is looking at those now.</summary>
sealed class Painters : TaskScheduler
{
    /// <summary>Marks pictures that are missing on the screen.</summary>
    public const TaskCreationOptions Missing = TaskCreationOptions.PreferFairness;

    readonly Stack<Task> _missing = [], _waiting = [];
    int _working;

    /// <summary>Set while the game only waits for pictures. Otherwise one processor is left to it.</summary>
    public bool IsHurried { get; set; }

    int Most => Math.Max(1, Environment.ProcessorCount - (IsHurried ? 0 : 1));

    protected override void QueueTask(Task task)
    {
        lock (_waiting)
        {
            (task.CreationOptions.HasFlag(Missing) ? _missing : _waiting).Push(task);
            if (_working >= Most) return;
            _working++;
        }
        ThreadPool.UnsafeQueueUserWorkItem(static painters => painters.Work(), this, preferLocal: false);
    }

    void Work()
    {
        while (true)
        {
            Task? next;
            lock (_waiting)
            {
                if (_working > Most || !_missing.TryPop(out next) && !_waiting.TryPop(out next))
                {
                    _working--;
                    return;
                }
            }
            TryExecuteTask(next);
        }
    }

    protected override bool TryExecuteTaskInline(Task task, bool taskWasPreviouslyQueued) => false;

    protected override IEnumerable<Task> GetScheduledTasks()
    {
        lock (_waiting) return [.. _missing, .. _waiting];
    }
}
