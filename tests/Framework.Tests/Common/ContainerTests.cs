/*
 * Checks three containers against what their callers rely on: a priority queue against a plain
 * list, a locked dictionary from a second thread, and an object pool by the log of its callbacks.
 */
using Ostra.Common;

namespace Framework.Tests;

public class ContainerTests
{
    [Fact]
    public void The_priority_queue_stays_ordered()
    {
        PriorityQueue<int> queue = new();
        Assert.Equal("count = 0", queue.ToString());
        // The fixed seed makes a failure repeatable.
        System.Random random = new(5);
        List<int> expected = [];
        for (int i = 0; i < 2000; i++)
        {
            // Three in five turns add, so the queue grows over time. With only 50 possible values
            // it also holds many duplicates, of which a removal may take just one.
            if (expected.Count == 0 || random.Next(5) < 3)
            {
                int value = random.Next(50);
                queue.Enqueue(value);
                expected.Add(value);
            }
            else
            {
                Assert.Equal(expected.Min(), queue.Peek());
                Assert.Equal(expected.Min(), queue.Dequeue());
                expected.Remove(expected.Min());
            }
            Assert.True(queue.IsConsistent());
            Assert.Equal(expected.Count, queue.Count);
        }

        queue.Clear();
        Assert.ThrowsAny<Exception>(() => queue.Dequeue());
        Assert.ThrowsAny<Exception>(() => queue.Peek());
        queue.Enqueue(1);
        queue.Enqueue(2);
        // GetData hands out the live storage: writing 3 over the 1 at the front puts it before the
        // 2 and breaks the order.
        queue.GetData()[0] = 3;
        Assert.False(queue.IsConsistent());
        Assert.Equal("3 2 count = 2", queue.ToString());
    }

    [Fact]
    public async Task The_shared_map_frees_its_lock_after_a_failure()
    {
        SafeDictionary<string, int> map = new(-5) { ["a"] = 1 };
        Assert.Throws<KeyNotFoundException>(() => map["b"]);
        Assert.Throws<InvalidOperationException>(() => map.IterExe((_, _) => throw new InvalidOperationException()));
        // Another thread has to ask, because the thread that holds a lock may be able to enter it
        // again. The time limit turns a lock that was never freed into a failure.
        Assert.True(await Task.Run(() => map.ContainsKey("a")).WaitAsync(TimeSpan.FromSeconds(5)));
        // Removing a missing key is no error, unlike reading one.
        map.Remove("b");
        int sum = 0;
        map.IterExe((_, value) => sum += value);
        Assert.Equal(1, sum);
        map.Clear();
        Assert.False(map.TryGetValue("a", out _));
    }

    [Fact]
    public void A_record_released_twice_is_handed_out_once()
    {
        List<string> log = [];
        ClassPool<List<int>> pool = new(_ => log.Add("get"), _ => log.Add("release"));
        List<int> record = pool.Get();
        using (LogCapture lines = new())
        {
            pool.Release(record);
            pool.Release(record);
            Assert.Contains(lines.Lines, line => line.Text.StartsWith("Internal error. Trying to destroy"));
        }
        // The second release is only logged: the record isn't stored again and its callback
        // doesn't run. Otherwise the two Get calls below would give the same list to two users.
        Assert.Equal(1, pool.countInactive);
        Assert.Same(record, pool.Get());
        Assert.NotSame(record, pool.Get());
        Assert.Equal((2, 2, 0), (pool.countAll, pool.countActive, pool.countInactive));
        Assert.Equal(["get", "release", "get", "get"], log);
    }
}
