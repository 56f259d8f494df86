using System.Buffers.Binary;
using System.Text;
using Ostra.Base;

namespace GameServer;

/// <summary>Somebody in the room, however he came in.</summary>
sealed class Guest(uint id, Action<byte[]> send)
{
    public readonly uint Id = id;
    public string Name = $"Guest {id}";
    public int Spoken;      // in this second
    public long Second;

    public void Send(byte[] message) => send(message);
}

/// <summary>
/// What guests send, all with the module 1, and what they hear:
/// <code>
///   1  a name                2  a guest's number; his name, a line's end, his text; nothing as text when he came
///   2  a text                3  a guest's number; his name: he has left
///   3  a number              500  so many messages at once, numbered from 1
///   other actions from 400   the same message again
/// </code>
/// </summary>
sealed class Room(Action<string> log)
{
    public const ushort Module = 1;
    public const uint Name = 1, Say = 2, Left = 3, Burst = 3, Numbered = 500;

    const int LongestName = 24, LongestText = 500, MostTexts = 50, LargestBurst = 100_000;

    readonly Lock gate = new();
    readonly Dictionary<uint, Guest> guests = [];
    uint last;

    public Guest Enter(Action<byte[]> send, string way)
    {
        lock (gate)
        {
            Guest guest = new(++last, send);
            guests[guest.Id] = guest;
            log($"{guest.Name} has come by {way}");
            return guest;
        }
    }

    public void Leave(Guest guest, string why)
    {
        lock (gate)
        {
            if (!guests.Remove(guest.Id)) return;
            log($"{guest.Name} has gone: {why}");
            Tell(Message(Left, guest.Id, guest.Name));
        }
    }

    /// <exception cref="InvalidDataException">Whoever sends this should be shown out.</exception>
    public void Take(Guest guest, ReadOnlySpan<byte> message)
    {
        if (message.Length < NetData.MESSAGE_HEAD_LEN) throw new InvalidDataException($"{guest.Name} sent a message without a whole header");
        uint action = BinaryPrimitives.ReadUInt32LittleEndian(message[4..]);
        if (action >= NetData.MAX_ACTION_MODULE_MSG)
        {
            guest.Send(message.ToArray());
            return;
        }
        string text = Clean(message[NetData.MESSAGE_HEAD_LEN..]);
        lock (gate)
        {
            switch (action)
            {
                case Name:
                    if (text != "") guest.Name = Short(text, LongestName);
                    foreach (Guest other in guests.Values)
                        if (other != guest) guest.Send(Message(Say, other.Id, other.Name + "\n"));
                    Tell(Message(Say, guest.Id, guest.Name + "\n"));
                    break;
                case Say when text != "":
                    Count(guest);
                    Tell(Message(Say, guest.Id, $"{guest.Name}\n{Short(text, LongestText)}"));
                    break;
                case Burst when int.TryParse(text, out int count):
                    for (int i = 1; i <= Math.Min(count, LargestBurst); i++) guest.Send(Message(Numbered, null, i.ToString()));
                    break;
            }
        }
    }

    /// <summary>Everybody hears everything, so nobody may talk without end.</summary>
    static void Count(Guest guest)
    {
        long second = Environment.TickCount64 / 1000;
        if (guest.Second != second) (guest.Second, guest.Spoken) = (second, 0);
        if (++guest.Spoken > MostTexts) throw new InvalidDataException($"{guest.Name} sent more than {MostTexts} texts in a second");
    }

    void Tell(byte[] message)
    {
        foreach (Guest guest in guests.Values.ToArray()) guest.Send(message);   // one may leave over it
    }

    static byte[] Message(uint action, uint? about, string text)
    {
        int head = NetData.MESSAGE_HEAD_LEN + (about is null ? 0 : NetData.ACTIONMSG_UID_LEN);
        byte[] message = new byte[head + Encoding.UTF8.GetByteCount(text)];
        BinaryPrimitives.WriteUInt16LittleEndian(message.AsSpan(2), Module);
        BinaryPrimitives.WriteUInt32LittleEndian(message.AsSpan(4), action);
        if (about is { } id) BinaryPrimitives.WriteUInt32LittleEndian(message.AsSpan(8), id);
        Encoding.UTF8.GetBytes(text, message.AsSpan(head));
        return message;
    }

    static string Clean(ReadOnlySpan<byte> text) => string.Concat(Encoding.UTF8.GetString(text).Where(c => !char.IsControl(c))).Trim();

    /// <summary>Never half of a character that is written as two.</summary>
    static string Short(string text, int length) =>
        text.Length <= length ? text : text[..(char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
}
