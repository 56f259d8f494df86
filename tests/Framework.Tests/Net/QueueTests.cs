/*
 * Checks that items leave three queues in the promised order: one shared by two threads, one whose
 * nodes can move to another queue, and one whose pushes reach Pop after a Switch.
 */
using Ostra.Base;

namespace Framework.Tests;

public class QueueTests
{
    [Fact]
    public void Items_cross_between_two_threads_in_order_while_their_nodes_go_round()
    {
        const int count = 300_000;
        ThreadQueueEx<string> queue = new();
        queue.Create();
        Thread producer = new(() =>
        {
            for (int i = 0; i < count; i++) queue.Push(i.ToString());
        });
        producer.Start();
        for (int i = 0; i < count; i++)
        {
            string? item;
            while ((item = queue.Pop()) is null) Thread.Yield();
            Assert.Equal(i.ToString(), item);
        }
        producer.Join();
        Assert.True(queue.IsEmpty());
        Assert.Null(queue.Pop());
    }

    [Fact]
    public void A_popped_node_carries_its_item_into_another_queue()
    {
        ThreadQueue<int> one = new(), other = new();
        one.Create();
        other.Create();
        for (int i = 1; i <= 3; i++) one.Push(new() { item = i });
        Assert.Equal(3, one.Size());
        // The node itself moves on, not just its number: 1 comes out of the second queue, 2 is
        // then first in the old one, and 3 stays for Release to drop.
        other.Push(one.Pop()!);
        Assert.Equal((1, 2), (other.Pop()!.item, one.Pop()!.item));
        one.Release();
        Assert.Equal((0, true, null), (one.Size(), one.IsEmpty(), one.Pop()));
    }

    [Fact]
    public void What_a_consumer_leaves_comes_after_the_next_switch()
    {
        SwitchQueue<int> queue = new();
        queue.Push(1);
        queue.Push(2);
        queue.Switch();
        Assert.Equal(1, queue.Pop());
        queue.Push(3);
        queue.Switch();
        // This Switch brought 3 forward and took the unread 2 back, so Empty answers true until
        // the third Switch brings 2 round again.
        Assert.Equal(3, queue.Pop());
        Assert.True(queue.Empty());
        queue.Switch();
        Assert.Equal(2, queue.Pop());
    }
}
