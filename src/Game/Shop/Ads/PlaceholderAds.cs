using Engine;
using Services.Ads;

namespace Game.Shop;

/// <summary>
/// Takes the place of an advertising network, for there is none here. Instead of an advertisement the player sees a sign that says so,
/// and a clock. He can close it, and now and then the next one is not ready yet.
/// </summary>
public sealed class PlaceholderAds : IAdMediation
{
    readonly HashSet<string> _ready = [];
    readonly PlaceholderAdSettings _settings = AdsSettings.Instance?.Placeholder ?? new();

    public event Action<AdNotice>? Noticed;

    public void Start(bool mayUsePersonalData) => Tell(new(AdNoticeKind.Started));

    public void Load(string unit) => LoadAsync(unit).Forget();

    public bool IsReady(string unit) => _ready.Contains(unit);

    public void Show(string unit, string placement) => ShowAsync(unit, placement).Forget();

    public void ShowDebugger() { }

    async Task LoadAsync(string unit)
    {
        await Wait.UnscaledSeconds(_settings.LoadSeconds);
        if (Fails(_settings.LoadFailures))
        {
            Tell(new(AdNoticeKind.LoadFailed, unit));
            return;
        }
        _ready.Add(unit);
        Tell(new(AdNoticeKind.Loaded, unit));
    }

    async Task ShowAsync(string unit, string placement)
    {
        _ready.Remove(unit);
        var isForReward = placement != "";
        Task<bool> sign;
        try
        {
            if (Fails(_settings.ShowFailures))
                throw new InvalidOperationException("The placeholder was told to fail.");
            sign = UIPlaceholderAdContext.ShowAsync(_settings.FilmSeconds, isForReward);
        }
        catch (Exception error)
        {
            Tell(new(AdNoticeKind.DisplayFailed, unit) { Placement = placement, Error = error.Message });
            return;
        }
        Tell(new(AdNoticeKind.Displayed, unit) { Placement = placement });
        if (await sign && isForReward)
            Tell(new(AdNoticeKind.Rewarded, unit) { Placement = placement, Amount = 1 });
        Tell(new(AdNoticeKind.Hidden, unit) { Placement = placement });
    }

    static bool Fails(float share) => share > 0 && Engine.Random.Value < share;

    void Tell(AdNotice notice) => Noticed?.Invoke(notice);
}
