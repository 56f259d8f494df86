/*
 * Turns a hashCheck into a .NET binary object stream and back. Serialize hands the object to
 * Writer, which puts the root record first and queues the maps and arrays it refers to until that
 * record is complete. Deserialize lets NrbfDecoder parse the bytes into records, which creates
 * none of the types named there, then checks the root's type name and copies the fields through
 * ReadMap and ReadTexts. Member names are spelled out on both sides and must stay the same on
 * both.
 */
using System.Formats.Nrbf;
using System.Text;
using Ostra.Base;

/// <summary>
/// Hash lists in the .NET remoting binary format, for scripts that keep them as bytes. Nothing but a hash list is ever read
/// from such data: the format itself could name any type.
/// </summary>
public static class BinaryFormat
{
    /// <summary>
    /// Fixed text instead of typeof(...).FullName, which on the current runtime would name another
    /// core library and so change the stream.
    /// </summary>
    const string Library = "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
    const string TypeArguments = $"[[System.String, {Library}],[System.String[], {Library}]]";
    const string MapType = "System.Collections.Generic.Dictionary`2" + TypeArguments;
    const string PairType = "System.Collections.Generic.KeyValuePair`2" + TypeArguments;

    public static byte[] Serialize(object o) =>
        o is hashCheck list
            ? new Writer().Write(list)
            : throw new ArgumentException($"only hash lists have a binary form, not {o.GetType()}");

    /// <summary>None for data that is no hash list.</summary>
    public static object? Deserialize(byte[] bytes, int index, int size)
    {
        using MemoryStream stream = new(bytes, index, Math.Min(bytes.Length, size));
        // Broken data, a foreign type, a missing member or a member of the wrong kind all end in
        // the catch below and give null.
        try
        {
            ClassRecord record = NrbfDecoder.DecodeClassRecord(stream);
            // Compared before any member is read; only the type's full name counts, not its
            // assembly.
            if (record.TypeName.FullName != typeof(hashCheck).FullName)
                throw new InvalidDataException($"{record.TypeName.FullName} is no hash list");
            return new hashCheck
            {
                isDirty = record.GetBoolean("isDirty"),
                list = ReadMap(record.GetClassRecord("list")),
                key2mark = ReadMap(record.GetClassRecord("key2mark")),
                mark2list = ReadMap(record.GetClassRecord("mark2list")),
                acc = ReadTexts(record.GetArrayRecord("acc")),
            };
        }
        catch (Exception e)
        {
            Log.Error("Deserialize error:" + e.StackTrace + e);
            return null;
        }
    }

    static Dictionary<string, string[]?>? ReadMap(ClassRecord? map)
    {
        // A map that was null when written comes back as null, not as an empty one.
        if (map == null) return null;
        Dictionary<string, string[]?> result = new();
        if (!map.HasMember("KeyValuePairs") || map.GetArrayRecord("KeyValuePairs") is not SZArrayRecord<SerializationRecord> pairs)
            return result;
        // The indexer lets a later pair replace an earlier one with the same key, where Add would
        // throw.
        foreach (ClassRecord pair in pairs.GetArray().Cast<ClassRecord>())
            result[pair.GetString("key")!] = ReadTexts(pair.GetArrayRecord("value"));
        return result;
    }

    /// <summary>
    /// Null stays null; an array of anything but strings fails the cast, and Deserialize then
    /// returns null.
    /// </summary>
    static string[]? ReadTexts(ArrayRecord? texts) => ((SZArrayRecord<string>?)texts)?.GetArray()!;

    /// <summary>Writes the list first and what it refers to behind it, each object under its number.</summary>
    sealed class Writer
    {
        /// <summary>
        /// The values are the format's own record bytes, so order and gaps matter: Class is 5, Null
        /// 10, Library 12.
        /// </summary>
        enum Record : byte
        {
            Header, ClassWithId, SystemClass = 4, Class, Text, Array, Reference = 9, Null, End, Library, TextArray = 17,
        }

        /// <summary>
        /// Likewise fixed by the format; Kinds writes them as the type bytes of members.
        /// </summary>
        enum Kind : byte
        {
            Primitive, Text, Object, SystemClass, TextArray = 6,
        }

        const byte Bool = 1;
        const byte Int32 = 8;
        const int LibraryId = 2;

        readonly MemoryStream stream = new();
        readonly BinaryWriter output;
        /// <summary>
        /// Objects promised by a Reference record but not yet written. Writing one may add more, so
        /// Write drains the queue until it is empty, and only then puts End.
        /// </summary>
        readonly Queue<(int Id, Action<int> Write)> later = [];
        /// <summary>
        /// 1 is the root and 2 the library, so the first object referred to gets 3.
        /// </summary>
        int lastId = LibraryId;
        /// <summary>
        /// Number of the first pair written, in whichever map; 0 until there is one.
        /// </summary>
        int pairClass;

        public Writer() => output = new BinaryWriter(stream, Encoding.UTF8);

        public byte[] Write(hashCheck list)
        {
            // The first number names the root object and must match the one in the Class record
            // below.
            Put(Record.Header, 1, -1, 1, 0);
            Put(Record.Library, LibraryId);
            output.Write(typeof(hashCheck).Assembly.FullName!);

            Put(Record.Class, 1);
            Members(typeof(hashCheck).FullName!, "isDirty", "list", "key2mark", "mark2list", "acc");
            // The kinds of all members come first, then the details in member order: a type byte
            // for the flag, a class name for each of the three maps. A text array has no details.
            Kinds(Kind.Primitive, Kind.SystemClass, Kind.SystemClass, Kind.SystemClass, Kind.TextArray);
            output.Write(Bool);
            for (int i = 0; i < 3; i++) output.Write(MapType);
            output.Write(LibraryId);

            // Values follow in the order of the names given to Members; another order would put
            // them under the wrong names.
            output.Write(list.isDirty);
            Refer(list.list, WriteMap);
            Refer(list.key2mark, WriteMap);
            Refer(list.mark2list, WriteMap);
            Refer(list.acc, WriteTexts);
            while (later.TryDequeue(out (int Id, Action<int> Write) next)) next.Write(next.Id);
            Put(Record.End);
            return stream.ToArray();
        }

        void WriteMap(int id, Dictionary<string, string[]?> map)
        {
            Put(Record.SystemClass, id);
            Members(MapType, "Version", "Comparer", "HashSize", "KeyValuePairs");
            Kinds(Kind.Primitive, Kind.Object, Kind.Primitive, Kind.SystemClass);
            output.Write(Int32);
            output.Write(Int32);
            output.Write(PairType + "[]");
            output.Write(0);
            // No comparer is stored, and ReadMap does not look for one.
            Put(Record.Null);
            output.Write(map.Count);
            Refer(map, WritePairs);
        }

        void WritePairs(int id, Dictionary<string, string[]?> map)
        {
            Put(Record.Array, id);
            output.Write((byte)0); // a single dimension
            output.Write(1);
            output.Write(map.Count);
            output.Write((byte)Kind.SystemClass);
            output.Write(PairType);
            foreach ((string key, string[]? value) in map)
            {
                int pair = ++lastId;
                // Only the first pair carries the names and kinds of its members. Later ones, in
                // other maps too, name that pair's number instead: with pairs 10 and 13, the
                // second is written as ClassWithId, 13, 10.
                if (pairClass == 0)
                {
                    Put(Record.SystemClass, pairClass = pair);
                    Members(PairType, "key", "value");
                    Kinds(Kind.Text, Kind.TextArray);
                }
                else Put(Record.ClassWithId, pair, pairClass);
                // The key is written in place and takes a number of its own, while the value is
                // only referred to and follows later.
                WriteText(key);
                Refer(value, WriteTexts);
            }
        }

        void WriteTexts(int id, string?[] texts)
        {
            Put(Record.TextArray, id, texts.Length);
            foreach (string? text in texts)
            {
                if (text == null) Put(Record.Null);
                else WriteText(text);
            }
        }

        void WriteText(string text)
        {
            Put(Record.Text, ++lastId);
            output.Write(text);
        }

        void Refer<T>(T? value, Action<int, T> write) where T : class
        {
            if (value == null)
            {
                Put(Record.Null);
                return;
            }
            // The number is fixed now and captured for later. With no field null, the root's four
            // references get 3 to 6, and the pairs of map 3 then get 7. An object referred to
            // twice is written twice, under two numbers.
            Put(Record.Reference, ++lastId);
            later.Enqueue((lastId, id => write(id, value)));
        }

        void Members(string type, params string[] names)
        {
            output.Write(type);
            output.Write(names.Length);
            foreach (string name in names) output.Write(name);
        }

        void Kinds(params Kind[] kinds)
        {
            foreach (Kind kind in kinds) output.Write((byte)kind);
        }

        void Put(Record record, params int[] numbers)
        {
            output.Write((byte)record);
            foreach (int number in numbers) output.Write(number);
        }
    }
}
