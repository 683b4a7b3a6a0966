using System.Collections.Concurrent;
using System.Threading;
using Engine;
using Tmds.DBus.Protocol;

namespace Services.Notifications;

/// <summary>
/// Shows notices through the service that Linux desktops have in common. Everything happens on other threads, because the service may be
/// slow, or start with the first call. A click on a notice brings the game to the front.
/// </summary>
/// <param name="address">The address of the player's own bus.</param>
/// <param name="icon">The full path of a picture.</param>
public sealed class FreedesktopNotifier(string address, string application, string icon) : IDesktopNotifier
{
    const string Service = "org.freedesktop.Notifications", Object = "/org/freedesktop/Notifications";

    static readonly string[] _actions = ["default", ""];   // a click anywhere on the notice

    // The game's own notices. The service also tells of clicks on those of other programs.
    readonly ConcurrentDictionary<uint, string> _titles = new();
    readonly SemaphoreSlim _turn = new(1);
    readonly Task<bool> _search = Task.Run(() => FindServiceAsync(address));
    DBusConnection? _connection;

    public bool IsAvailable => _search.IsCompletedSuccessfully && _search.Result;

    public Task<uint> ShowAsync(string title, string text) => Task.Run(async () =>
    {
        var connection = await ConnectAsync();
        var id = await connection.CallMethodAsync(WriteNotice(connection, title, text), ReadId);
        _titles[id] = title;
        return id;
    });

    public Task CloseAsync(uint id) => Task.Run(async () =>
    {
        var connection = await ConnectAsync();
        await connection.CallMethodAsync(WriteClose(connection, id));
    });

    public void Dispose() => _connection?.Dispose();

    /// <summary>Answers whether anybody on the bus shows notices.</summary>
    static async Task<bool> FindServiceAsync(string address)
    {
        try
        {
            using var connection = new DBusConnection(address);
            await connection.ConnectAsync();
            await connection.CallMethodAsync(WriteQuestion(connection));
            return true;
        }
        catch (Exception error)
        {
            Log.Message($"The desktop shows no notices: {error.Message}");
            return false;
        }
    }

    /// <summary>Connects to the service, unless there is a connection that still works.</summary>
    async Task<DBusConnection> ConnectAsync()
    {
        await _turn.WaitAsync();
        try
        {
            if (_connection is { } connected && !connected.DisconnectedAsync().IsCompleted)
                return connected;
            _connection?.Dispose();
            var connection = new DBusConnection(address);
            await connection.ConnectAsync();
            await connection.WatchSignalAsync(Service, Object, Service, "ActionInvoked", ReadId, clicked =>
            {
                if (clicked.HasValue && _titles.ContainsKey(clicked.Value))
                    App.ComeForward();
            }, ObserverFlags.None, emitOnCapturedContext: false, null);
            _connection = connection;
            return connection;
        }
        finally
        {
            _turn.Release();
        }
    }

    static uint ReadId(Message message, object? state) => message.GetBodyReader().ReadUInt32();

    MessageBuffer WriteNotice(DBusConnection connection, string title, string text)
    {
        using var writer = connection.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Object, Service, "Notify", "susssasa{sv}i");
        writer.WriteString(application);
        writer.WriteUInt32(0);   // the notice takes the place of no other
        writer.WriteString(icon);
        writer.WriteString(title);
        writer.WriteString(text);
        writer.WriteArray(_actions);
        writer.WriteDictionary(new Dictionary<string, VariantValue>());
        writer.WriteInt32(-1);   // the notice stays for as long as is usual at this desktop
        return writer.CreateMessage();
    }

    static MessageBuffer WriteQuestion(DBusConnection connection)
    {
        using var writer = connection.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Object, Service, "GetCapabilities");
        return writer.CreateMessage();
    }

    static MessageBuffer WriteClose(DBusConnection connection, uint id)
    {
        using var writer = connection.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Object, Service, "CloseNotification", "u");
        writer.WriteUInt32(id);
        return writer.CreateMessage();
    }
}
