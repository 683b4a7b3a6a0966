using System.ComponentModel;
using System.IO;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Engine;

/// <summary>
/// Brings what was written onto the disk itself, and says when the disk refuses. On Linux the platform keeps such a refusal to itself, so
/// there the system is asked.
/// </summary>
static class Disk
{
    /// <summary>The functions of the C library as the program itself sees them, so that tests can put a failing disk before them.</summary>
    const string Program = "program";

    // Error numbers of Linux.
    const int Interrupted = 4, CannotBeFlushed = 22, IsNotSupported = 95;

    static Disk() => NativeLibrary.SetDllImportResolver(typeof(Disk).Assembly,
        static (library, _, _) => library == Program ? NativeLibrary.GetMainProgramHandle() : 0);

    /// <exception cref="IOException">The disk has not taken all of the file. The next try has to write the whole file anew.</exception>
    public static void Flush(FileStream file)
    {
        if (!OperatingSystem.IsLinux())
        {
            file.Flush(flushToDisk: true);
            return;
        }
        file.Flush();
        Flush((int)file.SafeFileHandle.DangerousGetHandle(), file.Name);
    }

    /// <summary>
    /// Brings the names in a folder onto the disk. Until then a file that was renamed can have its old name again after a power failure.
    /// </summary>
    /// <inheritdoc cref="Flush(FileStream)" path="/exception"/>
    public static void FlushFolder(string folder)
    {
        if (!OperatingSystem.IsLinux())
            return;   // elsewhere a folder cannot be flushed, or comes along with its files
        var handle = Open(folder, flags: 0);
        if (handle < 0)
            return;   // a folder whose names nobody may read
        try
        {
            Flush(handle, folder);
        }
        finally
        {
            _ = Close(handle);
        }
    }

    /// <summary>Whether the error says that the disk, or the player's share of it, has no room left.</summary>
    public static bool IsFull(IOException error)
    {
        const int noRoom = 28, quota = 122, quotaOnMac = 69, diskFull = 112, handleDiskFull = 39, quotaOnWindows = 1295;
        var code = error.HResult & 0xFFFF;
        if (OperatingSystem.IsWindows())
            return code is diskFull or handleDiskFull or quotaOnWindows;
        return code == noRoom || code == (OperatingSystem.IsMacOS() ? quotaOnMac : quota);
    }

    /// <summary>Gives the file a second name, which takes no room. False where that is not possible.</summary>
    public static bool TryLink(string file, string name) => OperatingSystem.IsLinux() && Link(file, name) == 0;

    [SupportedOSPlatform("linux")]
    static void Flush(int handle, string name)
    {
        while (Synchronise(handle) != 0)
        {
            var error = Marshal.GetLastPInvokeError();
            if (error is CannotBeFlushed or IsNotSupported)
                return;
            if (error != Interrupted)
                throw new IOException($"The disk did not take \"{name}\": {new Win32Exception(error).Message}", error);
        }
    }

    [DllImport(Program, EntryPoint = "fsync", SetLastError = true), SupportedOSPlatform("linux")]
    static extern int Synchronise(int handle);

    [DllImport(Program, EntryPoint = "open", SetLastError = true), SupportedOSPlatform("linux")]
    static extern int Open([MarshalAs(UnmanagedType.LPUTF8Str)] string path, int flags);

    [DllImport(Program, EntryPoint = "close", SetLastError = true), SupportedOSPlatform("linux")]
    static extern int Close(int handle);

    [DllImport(Program, EntryPoint = "link", SetLastError = true), SupportedOSPlatform("linux")]
    static extern int Link([MarshalAs(UnmanagedType.LPUTF8Str)] string file, [MarshalAs(UnmanagedType.LPUTF8Str)] string name);
}
