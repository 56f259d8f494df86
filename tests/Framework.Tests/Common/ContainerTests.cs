using Ostra.Common;

namespace Framework.Tests.Common;

public class ContainerTests
{
    [Fact]
    public void The_priority_queue_stays_ordered()
    {
        var queue = new PriorityQueue<int>();
        Assert.Equal("count = 0", queue.ToString());
        var random = new System.Random(5);
        var expected = new List<int>();
        for (var i = 0; i < 2000; i++)
        {
            if (expected.Count == 0 || random.Next(5) < 3)
            {
                var value = random.Next(50);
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
        queue.GetData()[0] = 3;
        Assert.False(queue.IsConsistent());
        Assert.Equal("3 2 count = 2", queue.ToString());
    }

    [Fact]
    public async Task The_shared_map_frees_its_lock_after_a_failure()
    {
        var map = new SafeDictionary<string, int>(-5) { ["a"] = 1 };
        Assert.Throws<KeyNotFoundException>(() => map["b"]);
        Assert.Throws<InvalidOperationException>(() => map.IterExe((_, _) => throw new InvalidOperationException()));
        Assert.True(await Task.Run(() => map.ContainsKey("a")).WaitAsync(TimeSpan.FromSeconds(5)));
        map.Remove("b");
        var sum = 0;
        map.IterExe((_, value) => sum += value);
        Assert.Equal(1, sum);
        map.Clear();
        Assert.False(map.TryGetValue("a", out _));
    }

    [Fact]
    public void A_record_released_twice_is_handed_out_once()
    {
        var log = new List<string>();
        var pool = new ClassPool<List<int>>(_ => log.Add("get"), _ => log.Add("release"));
        var record = pool.Get();
        using (var lines = new LogCapture())
        {
            pool.Release(record);
            pool.Release(record);
            Assert.Contains(lines.Lines, line => line.Text.StartsWith("Internal error. Trying to destroy"));
        }
        Assert.Equal(1, pool.countInactive);
        Assert.Same(record, pool.Get());
        Assert.NotSame(record, pool.Get());
        Assert.Equal((2, 2, 0), (pool.countAll, pool.countActive, pool.countInactive));
        Assert.Equal(["get", "release", "get", "get"], log);
    }
}
