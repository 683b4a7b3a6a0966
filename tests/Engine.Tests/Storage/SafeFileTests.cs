using System.Diagnostics;
using System.IO;
using System.Threading;

namespace Engine.Tests.Storage;

public sealed class SafeFileTests : EngineTest
{
    /// <summary>A pipe stands in for a file on a disk that has to wake up: it keeps its reader waiting until somebody writes.</summary>
    [Fact]
    public void A_disk_is_silent_from_the_third_second_until_it_answers()
    {
        var file = Path.Combine(Directory.CreateTempSubdirectory().FullName, "choices");
        Process.Start("mkfifo", file).WaitForExit();
        var waited = Stopwatch.StartNew();
        var reading = Task.Factory.StartNew(() => SafeFile.ReadText(file), TaskCreationOptions.LongRunning);
        Assert.True(SpinWait.SpinUntil(static () => SafeFile.IsDiskSilent, TimeSpan.FromMinutes(1)));
        Assert.True(waited.Elapsed.TotalSeconds > SafeFile.LongestSilence);

        File.WriteAllText(file, "blue");
        Assert.Equal("blue", reading.Result);
        Assert.False(SafeFile.IsDiskSilent);
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }
}
