using System.Globalization;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading;
using Engine;
using Tmds.DBus.Protocol;

namespace Services.Notifications;

/// <summary>
/// Shows notices through the desktop as long as the game runs, also while its window is minimised. When the game is closed nobody shows
/// them, because no desktop keeps them for later. A file in the player's folder lists planned and shown notices, for players whose desktop
/// shows none.
/// </summary>
public sealed class DesktopNotificationPlatform : INotificationPlatform, IDisposable
{
    const string PermissionKey = "notifications.desktop.permission";
    const string Icon = "art/brand/icon.svg";
    const int MostShown = 20;        // notices that are remembered, and can be taken back
    const double LongestDelay = 1;   // hours after which a notice is no news any more

    sealed record Notice(int Id, DateTime Time, string Title, string Text)
    {
        /// <summary>The desktop's number for the notice, when it is shown there.</summary>
        public Task<uint>? Shown { get; set; }
    }

    readonly List<Notice> _planned = [], _shown = [];
    readonly Lazy<IDesktopNotifier?> _notifier;
    IDisposable? _frames;
    int _lastId;
    bool _isChanged, _isSilent;

    /// <param name="notifier">The desktop's service for notices; null where it has none.</param>
    public DesktopNotificationPlatform(IDesktopNotifier? notifier) => _notifier = new(notifier);

    /// <summary>Uses the desktop on which the game runs. It is looked for with the first notice, when the game has its window.</summary>
    public DesktopNotificationPlatform() => _notifier = new(FindNotifier);

    /// <summary>The list of planned and shown notices, for players and developers to read.</summary>
    public static string File => Path.Combine(DataFolders.Player, "notices.txt");

    /// <summary>The player's answer to the game. The desktop itself asks for no permission.</summary>
    static ExtendedPermissionStatus Answer => (ExtendedPermissionStatus)Preferences.GetInt(PermissionKey);

    public bool IsSupported => true;

    public void Initialize()
    {
        _frames = FrameStreams.EveryUpdate.Subscribe(_ => Update());
        App.Dozing += Update;
    }

    public void Dispose()
    {
        _frames?.Dispose();
        App.Dozing -= Update;
        if (_notifier.IsValueCreated)
            _notifier.Value?.Dispose();
    }

    /// <summary>The player's answer to the game. Where the desktop can show nothing, there is nothing to agree to.</summary>
    public ExtendedPermissionStatus GetPermissionStatus() =>
        _notifier.Value is { IsAvailable: true } ? Answer : ExtendedPermissionStatus.DeniedPermanently;

    public Task<ExtendedPermissionStatus> RequestPermissionsAsync(CancellationToken token)
    {
        Preferences.Set(PermissionKey, (int)ExtendedPermissionStatus.Granted);
        return Task.FromResult(ExtendedPermissionStatus.Granted);
    }

    public int Schedule(string title, string text, DateTime time)
    {
        _ = _notifier.Value;   // begins to look for the desktop's service, before the player is asked
        _planned.Add(new(++_lastId, time, title, text));
        _isChanged = true;
        return _lastId;
    }

    public void Cancel(int id) => _isChanged |= _planned.RemoveAll(notice => notice.Id == id) > 0;

    public void CancelAll()
    {
        _isChanged |= _planned.Count > 0;
        _planned.Clear();
    }

    public void CancelDelivered(int id) => TakeBack(notice => notice.Id == id);

    public void CancelAllDelivered() => TakeBack(static _ => true);

    static IDesktopNotifier? FindNotifier()
    {
        if (!OperatingSystem.IsLinux() || App.WindowTitle is not { } title)
            return new TaskBarNotifier();
        return DBusAddress.Session is { } bus ? new FreedesktopNotifier(bus, title, DataFolders.ContentFile(Icon)) : null;
    }

    void Update()
    {
        if (_planned.Count > 0)
            ShowDue(Engine.Calendar.Now);
        if (_isChanged)
            Write();
    }

    void ShowDue(DateTime now)
    {
        for (var i = 0; i < _planned.Count; i++)
        {
            if (_planned[i] is not { } notice || notice.Time > now)
                continue;
            _planned.RemoveAt(i--);
            _isChanged = true;
            // A notice whose time came while the computer slept is no news, and may not be true any more.
            var isNews = (now - notice.Time).TotalHours < LongestDelay;
            if (isNews && Answer == ExtendedPermissionStatus.Granted && _notifier.Value is { } notifier)
                Show(notice, notifier);
        }
    }

    void Show(Notice notice, IDesktopNotifier notifier)
    {
        _shown.Add(notice);
        if (_shown.Count > MostShown)
            _shown.RemoveAt(0);
        Log.Message($"Notice: {notice.Title} - {notice.Text}");
        notice.Shown = notifier.ShowAsync(notice.Title, notice.Text);
        notice.Shown.ContinueWith(shown => TellFailure(shown.Exception!.InnerException!), TaskContinuationOptions.OnlyOnFaulted);
    }

    /// <summary>Writes into the log that the desktop shows nothing, but only for the first notice.</summary>
    void TellFailure(Exception error)
    {
        if (!Interlocked.Exchange(ref _isSilent, true))
            Log.Warning($"The desktop shows no notices, they only stand in {File}: {error.Message}");
    }

    void TakeBack(Predicate<Notice> isMeant)
    {
        foreach (var notice in _shown.Where(notice => isMeant(notice)))
            notice.Shown?.ContinueWith(shown => _notifier.Value!.CloseAsync(shown.Result), TaskContinuationOptions.OnlyOnRanToCompletion);
        _isChanged |= _shown.RemoveAll(isMeant) > 0;
    }

    void Write()
    {
        _isChanged = false;
        var text = new StringBuilder();
        foreach (var notice in _shown)
            Tell("shown  ", notice);
        foreach (var notice in _planned.OrderBy(static notice => notice.Time))
            Tell("planned", notice);
        DiskWriter.Write(File, text.ToString());

        void Tell(string what, Notice notice) =>
            text.AppendLine(CultureInfo.InvariantCulture, $"{what}  {notice.Time:yyyy-MM-dd HH:mm}  {notice.Title} - {notice.Text}");
    }
}
