using System.IO.Hashing;
using Ostra.Common;

namespace Ostra.Base;

public partial class BgDownloadMgr
{
    /// <summary>
    /// The download of one bundle. From its making to its end it owns the file's stream. Workers and the main thread use
    /// the stream under the record's lock, a piece at a time, and only while <see cref="DataFs"/> is there; who takes it
    /// away (<see cref="CloseFileStream"/>, main thread) ends the download's way to the file.
    /// </summary>
    public class DownloadData
    {
        public uint Taskid;
        public long Crc; // expected; 0 takes any
        public Crc32 CrcCalculator = new();
        public string Url;
        public string FullPath;
        public string? InfoPath;
        public long Length; // of the whole file, by the server
        public long recLength; // of the whole file, by the remote list
        public long Offset; // the file's length at the start and every byte written since
        public string AbName;
        public FileStream? DataFs;
        public Task? mTask;
        internal readonly Lock Gate = new();
        internal FileSum? Signed; // none takes any
        internal volatile Exception? Fault; // why no more is written
        long counted; // bytes from the file's start that CrcCalculator has seen

        public DownloadData(uint taskid, string url, string fullPath, FileStream fs, string abName, long crc32, Task? task)
        {
            Taskid = taskid;
            Url = url;
            FullPath = fullPath;
            DataFs = fs;
            AbName = abName;
            Crc = crc32;
            mTask = task;
            Offset = fs.Length;
        }

        public bool isValid => Crc == 0 || Crc == CrcCalculator.GetCurrentHashAsUInt32();

        public void Start()
        {
            if (mTask is not null) DownloadMgr.Instance.Request(mTask);
        }

        /// <summary>Whether the whole file is the one that the publisher has signed.</summary>
        internal bool IsSigned()
        {
            lock (Gate) return Signed is not { } sum || DataFs is not null && sum == FileSum.Of(DataFs);
        }

        internal void Write(Task task, ReadOnlySpan<byte> piece)
        {
            lock (Gate)
            {
                if (Length == 0) Length = task.Size + task.StartPos;
                if (DataFs is null || piece.Length == 0) return;
                long position = task.StartPos + task.Length - piece.Length;
                if (position + piece.Length > recLength)
                    throw new InvalidDataException($"the server sends more than the {recLength} bytes that the list names");
                if (DataFs.Position != position) DataFs.Position = position;
                DataFs.Write(piece);
                Offset += piece.Length;
                if (position != counted) return;
                CrcCalculator.Append(piece);
                counted += piece.Length;
            }
        }

        /// <summary>
        /// Whether size and checksum are those of the remote list. Bytes that arrived in one row from the file's start were
        /// counted on the way; a resumed file is read through once.
        /// </summary>
        internal bool Check(byte[] buffer, out long length)
        {
            lock (Gate)
            {
                length = DataFs?.Length ?? 0;
                if (length != recLength) return false;
                if (counted == length) return isValid;
                counted = 0;
                CrcCalculator.Reset();
            }
            while (true)
            {
                lock (Gate) // let go between the pieces, so that a cancel never waits for the whole file
                {
                    if (DataFs is null) return false;
                    DataFs.Position = counted;
                    int count = DataFs.Read(buffer);
                    if (count == 0) return isValid;
                    CrcCalculator.Append(buffer.AsSpan(0, count));
                    counted += count;
                }
            }
        }
    }
}
