namespace Dorvane.Engine.Pictures;

/// <summary>
/// Threads that draw pictures. What was asked for last comes first: that is what the player looks at now, and what is drawn for later can wait.
/// </summary>
sealed class Painters : TaskScheduler
{
    readonly Stack<Task> _waiting = [];
    int _working;

    /// <summary>Nobody sees the game now, so it needs no processor of its own.</summary>
    public bool IsHurried { get; set; }

    int Most => Math.Max(1, Environment.ProcessorCount - (IsHurried ? 0 : 1));

    protected override void QueueTask(Task task)
    {
        lock (_waiting)
        {
            _waiting.Push(task);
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
                if (_working > Most || !_waiting.TryPop(out next))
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
        lock (_waiting) return [.. _waiting];
    }
}
