using System.Collections.Concurrent;
using Ostra.Common;

namespace Framework.Tests.Common;

public class SmartThreadPoolTests
{
    [Fact]
    public void Two_threads_run_two_jobs_at_once_and_outlive_a_failing_one()
    {
        var pool = new SmartThreadPool(2);
        using var meeting = new Barrier(2);
        using var done = new CountdownEvent(3);
        pool.QueueUserWorkItem(_ => throw new InvalidOperationException("job of the thread pool test"), null);
        pool.QueueUserWorkItem(_ => throw new InvalidOperationException("job of the thread pool test"), null);
        for (var i = 0; i < 2; i++)
        {
            pool.QueueUserWorkItem(_ =>
            {
                if (meeting.SignalAndWait(5000))
                    done.Signal();
            }, null);
        }
        pool.QueueUserWorkItem(state => ((CountdownEvent)state!).Signal(), done);
        Assert.True(done.Wait(5000));
        pool.Abort();
    }

    [Fact]
    public void Stopping_finishes_the_running_job_and_drops_the_others()
    {
        var pool = new SmartThreadPool(1);
        using var started = new ManualResetEventSlim();
        var log = new ConcurrentQueue<string>();
        pool.QueueUserWorkItem(_ =>
        {
            started.Set();
            while (!pool.m_Abort)
                Thread.Yield();
            log.Enqueue("first");
        }, null);
        pool.QueueUserWorkItem(_ => log.Enqueue("second"), null);
        started.Wait();
        pool.Abort();
        Assert.Equal(["first"], log);
        Assert.False(pool.m_Threads[0].IsAlive);

        pool.QueueUserWorkItem(_ => log.Enqueue("late"), null);
        new SmartThreadPool(0).Abort();
        Assert.Equal(["first"], log);
    }

    [Fact]
    public void A_job_may_stop_its_own_pool()
    {
        var pool = new SmartThreadPool(1);
        using var stopped = new ManualResetEventSlim();
        pool.QueueUserWorkItem(_ =>
        {
            pool.Abort();
            stopped.Set();
        }, null);
        Assert.True(stopped.Wait(5000));
    }
}
