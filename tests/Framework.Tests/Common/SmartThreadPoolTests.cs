/*
 * Checks that the pool's threads work side by side, survive failing jobs and stop in order.
 * Barriers and events force the timing that matters, and limits of five seconds turn a deadlock
 * into a failed assertion.
 */
using System.Collections.Concurrent;
using Ostra.Common;

namespace Framework.Tests;

public class SmartThreadPoolTests
{
    [Fact]
    public void Two_threads_run_two_jobs_at_once_and_outlive_a_failing_one()
    {
        SmartThreadPool pool = new(2);
        using Barrier meeting = new(2);
        using CountdownEvent done = new(3);
        // Two failing jobs, so that each of the two threads may meet one.
        pool.QueueUserWorkItem(_ => throw new InvalidOperationException("job of the thread pool test"), null);
        pool.QueueUserWorkItem(_ => throw new InvalidOperationException("job of the thread pool test"), null);
        for (int i = 0; i < 2; i++)
        {
            pool.QueueUserWorkItem(_ =>
            {
                // The barrier opens only while both jobs run at once; with one thread dead it
                // would time out and done would stay short.
                if (meeting.SignalAndWait(5000)) done.Signal();
            }, null);
        }
        pool.QueueUserWorkItem(state => ((CountdownEvent)state!).Signal(), done);
        Assert.True(done.Wait(5000));
        pool.Abort();
    }

    [Fact]
    public void Stopping_finishes_the_running_job_and_drops_the_others()
    {
        SmartThreadPool pool = new(1);
        using ManualResetEventSlim started = new();
        ConcurrentQueue<string> log = new();
        pool.QueueUserWorkItem(_ =>
        {
            started.Set();
            while (!pool.m_Abort) Thread.Yield();
            log.Enqueue("first");
        }, null);
        pool.QueueUserWorkItem(_ => log.Enqueue("second"), null);
        // Without this wait Abort could come before the first job starts.
        started.Wait();
        pool.Abort();
        // The log is complete and the thread has ended as soon as Abort returns, so Abort waits
        // for the running job.
        Assert.Equal(["first"], log);
        Assert.False(pool.m_Threads[0].IsAlive);

        pool.QueueUserWorkItem(_ => log.Enqueue("late"), null);
        new SmartThreadPool(0).Abort();
        Assert.Equal(["first"], log);
    }

    [Fact]
    public void A_job_may_stop_its_own_pool()
    {
        SmartThreadPool pool = new(1);
        using ManualResetEventSlim stopped = new();
        pool.QueueUserWorkItem(_ =>
        {
            // Here the pool's own thread calls Abort; waiting for itself to end would never
            // finish.
            pool.Abort();
            stopped.Set();
        }, null);
        Assert.True(stopped.Wait(5000));
    }
}
