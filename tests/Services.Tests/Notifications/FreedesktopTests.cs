/*
 * Lets FreedesktopNotifier talk over a real D-Bus daemon that the test starts for itself, with the
 * test answering as the desktop. Desktop handles the method calls and writes down what it was
 * asked, and the test compares that list at the end. The daemon listens on a socket in the test's
 * folder, so notices do not show up on the desktop of whoever runs the tests.
 */
using System.Diagnostics;
using System.IO;
using System.Linq;
using Engine;
using Services.Notifications;
using Tmds.DBus.Protocol;

namespace Services.Tests.Notifications;

/// <summary>Against a bus of its own, on which the test plays the desktop.</summary>
public sealed class FreedesktopTests : ServicesTest
{
    const string Name = "org.freedesktop.Notifications";

    /// <summary>
    /// Skips the test where no folder in PATH contains the daemon; a missing PATH counts as empty.
    /// </summary>
    sealed class WithBusFactAttribute : FactAttribute
    {
        public WithBusFactAttribute()
        {
            if (!(Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator).Any(static folder => File.Exists(Path.Combine(folder, "dbus-daemon"))))
                Skip = "There is no dbus-daemon on this computer.";
        }
    }

    sealed class Desktop : IPathMethodHandler
    {
        public readonly List<string> Calls = [];

        public string Path => "/org/freedesktop/Notifications";

        public bool HandlesChildPaths => false;

        public ValueTask HandleMethodAsync(MethodContext context)
        {
            var reader = context.Request.GetBodyReader();
            // Answered but not written down, so Calls holds only what concerns notices.
            if (context.Request.MemberAsString == "GetCapabilities")
            {
                using var abilities = context.CreateReplyWriter("as");
                abilities.WriteArray((string[])["body"]);
                context.Reply(abilities.CreateMessage());
                return default;
            }
            if (context.Request.MemberAsString == "Notify")
            {
                // The arguments have to be read in the order in which the message holds them. The
                // two that are dropped are still read, to get to the title and the text; what
                // follows these is left unread.
                var (application, _, _, title, text) = (reader.ReadString(), reader.ReadUInt32(), reader.ReadString(), reader.ReadString(), reader.ReadString());
                Calls.Add($"{application}: {title} - {text}");
                using var writer = context.CreateReplyWriter("u");
                // The id that ShowAsync has to return and that the closing call has to bring back.
                writer.WriteUInt32(7);
                context.Reply(writer.CreateMessage());
                return default;
            }
            // Whatever else is called has to begin with an unsigned number, as CloseNotification
            // does with the id.
            Calls.Add($"{context.Request.MemberAsString} {reader.ReadUInt32()}");
            // Without a signature the reply has no body; it only tells the caller that the call is
            // done.
            using var empty = context.CreateReplyWriter(null!);
            context.Reply(empty.CreateMessage());
            return default;
        }
    }

    [WithBusFact]
    public void The_desktop_gets_a_notice_and_takes_it_back()
    {
        using var bus = Process.Start(new ProcessStartInfo("dbus-daemon", ["--session", "--nofork", "--print-address", $"--address=unix:path={Folder}/bus"]) { RedirectStandardOutput = true })!;
        try
        {
            // The daemon prints its address once it is listening, so this line also waits until
            // one can connect.
            var address = bus.StandardOutput.ReadLine()!;
            using var notifier = new FreedesktopNotifier(address, "Game", "/icon.svg");
            Assert.Throws<DBusErrorReplyException>(() => Play(notifier.ShowAsync("too early", "")));   // nobody shows notices yet
            Assert.False(notifier.IsAvailable);

            using var connection = new DBusConnection(address);
            var desktop = new Desktop();
            Play(connection.ConnectAsync().AsTask());
            connection.AddMethodHandler(desktop);
            // The name is claimed last, when the handler is already in place, so that no call can
            // arrive unanswered.
            Play(connection.RequestNameAsync(Name));
            using var another = new FreedesktopNotifier(address, "Game", "/icon.svg");
            // A new notifier finds out by itself that the desktop is there, without showing
            // anything. The first one, which failed before, is then used again and has to recover.
            Play(Wait.Until(() => another.IsAvailable));
            Assert.Equal(7u, Play(notifier.ShowAsync("Your delivery is here", "Leo wants to open it.")));
            Play(notifier.CloseAsync(7));
            Assert.Equal(["Game: Your delivery is here - Leo wants to open it.", "CloseNotification 7"], desktop.Calls);
        }
        finally
        {
            // With --nofork the daemon is the very process that was started, so killing it leaves
            // nothing running. It has to be gone before the folder with its socket is cleaned up.
            bus.Kill();
            bus.WaitForExit();
        }
    }
}
