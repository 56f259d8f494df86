namespace Engine.Tests;

/// <summary>Writes down what it is told of touches, one line for each call: "begin floor", "stay floor", "trigger begin zone".</summary>
sealed class Touched : Component, IContactBegin, IContactStay, IContactEnd, ITriggerBegin, ITriggerStay, ITriggerEnd
{
    public readonly List<string> Calls = [];
    [Runtime] public Action<Collider>? OnBegin;
    [Runtime] public Contact First, Last;

    public void OnContactBegin(Contact c) => Note("begin", (First = Last = c).Other);
    public void OnContactStay(Contact c) => Note("stay", (Last = c).Other);
    public void OnContactEnd(Contact c) => Note("end", c.Other);
    public void OnTriggerBegin(Collider other) => Note("trigger begin", other);
    public void OnTriggerStay(Collider other) => Note("trigger stay", other);
    public void OnTriggerEnd(Collider other) => Note("trigger end", other);

    void Note(string call, Collider other)
    {
        Calls.Add($"{call} {other.Name}");
        if (call.EndsWith("begin")) OnBegin?.Invoke(other);
    }

    public int Count(string call) => Calls.Count(c => c == call);

    /// <summary>The calls in order, without repetitions: "begin floor, stay floor".</summary>
    public string Story
    {
        get
        {
            List<string> story = [];
            foreach (string call in Calls)
                if (story.Count == 0 || story[^1] != call) story.Add(call);
            return string.Join(", ", story);
        }
    }
}
