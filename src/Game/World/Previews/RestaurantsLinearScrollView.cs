using System.Reactive.Subjects;
using System.Threading;
using Engine;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>All restaurants in a strip. It follows the planet, and has only those pictures that are seen or will be soon.</summary>
public sealed class RestaurantsLinearScrollView : Behaviour
{
    const float LongestStep = 0.7f;     // restaurants that it follows at once
    const float GlideSeconds = 0.15f;

    /// <summary>Places from edge to edge.</summary>
    public float RestaurantsOnScreen = 6;

    /// <summary>How near the pointer may come to the edge, and how far beyond it pictures are kept: parts of the width.</summary>
    public float NormalizedPointerMargins = 0.05f, NormalizedPreloadOffsets = 0.5f;

    /// <summary>Units that the background moves with each restaurant.</summary>
    public float ParallaxAmount = 10;

    public RectTransform ScrollBase = null!, Pointer = null!;
    public RectTransform? ParallaxedBack;

    readonly CancellationTokenSource _cancellation = new();
    readonly Subject<int> _selectRestaurant = new();
    readonly Dictionary<int, PreviewLoadOperation> _loadedPreviews = [];
    readonly List<int> _leaving = [];
    InitializationArgs? _args;
    float _centralPosition;
    float _goal, _velocity;
    float? _shown;

    public readonly record struct InitializationArgs(IReadOnlyList<RestaurantConfig> Restaurants, ProgressModel Progress, SoundController? Sound);

    readonly record struct PreviewLoadOperation(CancellationTokenSource Cancellation, Task<RestaurantPreview> Load)
    {
        public RestaurantPreview? Preview => Load.IsCompletedSuccessfully ? Load.Result : null;

        public void End()
        {
            Cancellation.Cancel();
            Cancellation.Dispose();
            if (Preview is { } preview && preview.IsAlive())
                preview.SceneObject.Destroy();
        }
    }

    public bool IsInitialized => _args != null;

    /// <summary>The numbers of those that the player taps.</summary>
    public IObservable<int> ObserveSelection => _selectRestaurant;

    int Count => _args?.Restaurants.Count ?? 0;

    public void Initialize(InitializationArgs args)
    {
        _args = args;
        SetPosition(_goal);
    }

    /// <param name="position">Where the planet stands. It can go round and round, and the strip from its end back to its start.</param>
    public void SetPosition(float position)
    {
        _goal = position;
        if (Count == 0)
            return;
        _goal -= MathF.Floor((position + 0.5f) / Count) * Count;
        if (_shown == null || Math.Abs(_goal - _shown.Value) < LongestStep)
            Show(_goal);
    }

    protected override void OnUpdate()
    {
        if (_shown is { } shown && shown != _goal)
            Show(Smoothing.Follow(shown, _goal, ref _velocity, GlideSeconds, Time.UnscaledDelta));
    }

    void Show(float position)
    {
        _shown = position;
        _centralPosition = ClampCentralPosition(position);
        RedrawPreviews();
        if (ParallaxedBack != null)
            ParallaxedBack.AnchoredPosition = new((Count * 0.5f - _centralPosition) * ParallaxAmount, 0);
        Place(Pointer, Math.Clamp(PlaceOf(position), NormalizedPointerMargins, 1 - NormalizedPointerMargins));
    }

    /// <summary>At either end one place stays empty.</summary>
    float ClampCentralPosition(float position)
    {
        var half = (RestaurantsOnScreen - 1) / 2;
        return position < half - 1 ? half - 1 : Math.Min(position, Count - half);
    }

    /// <summary>From one restaurant to the next, as a part of the width.</summary>
    public float GetNormalizedSpacing() => 1 / (RestaurantsOnScreen - 1);

    float PlaceOf(float index) => (index - _centralPosition) * GetNormalizedSpacing() + 0.5f;

    static void Place(RectTransform area, float x)
    {
        area.AnchorMin = area.AnchorMax = new(x, 0.5f);
        area.AnchoredPosition = default;
    }

    void RedrawPreviews()
    {
        var reach = (2 * NormalizedPreloadOffsets + 1) * (RestaurantsOnScreen - 1) / 2;
        var first = Math.Max((int)MathF.Ceiling(_centralPosition - reach), 0) + 1;
        var last = Math.Min((int)MathF.Floor(_centralPosition + reach), Count - 1) + 1;
        for (var number = first; number <= last; number++)
        {
            if (!_loadedPreviews.TryGetValue(number, out var operation))
                _loadedPreviews.Add(number, operation = Load(number));
            if (operation.Preview is { } preview)
                Place((RectTransform)preview.Transform, PlaceOf(number - 1));
        }
        foreach (var number in _loadedPreviews.Keys)
            if (number < first || number > last)
                _leaving.Add(number);
        foreach (var number in _leaving)
        {
            _loadedPreviews.Remove(number, out var operation);
            operation.End();
        }
        _leaving.Clear();
    }

    PreviewLoadOperation Load(int number)
    {
        var cancellation = CancellationTokenSource.CreateLinkedTokenSource(_cancellation.Token);
        var load = LoadPreviewAsync(number, cancellation.Token);
        load.Forget();
        return new(cancellation, load);
    }

    async Task<RestaurantPreview> LoadPreviewAsync(int number, CancellationToken token)
    {
        var (restaurants, progress, _) = _args!.Value;
        var reference = restaurants[number - 1].Preview;
        var template = await reference.LoadAsync().Task ?? throw new InvalidOperationException($"There is no preview \"{reference}\".");
        await Image.LoadAllAsync(template);
        token.ThrowIfCancellationRequested();
        var preview = template.Copy(ScrollBase).Get<RestaurantPreview>()!;
        var lockState = progress.Current.Subscribe(_ => preview.IsLocked.Value = progress.IsRestaurantAhead(number));   // as on the planet
        token.Register(lockState.Dispose);
        preview.Clicked.Subscribe(_ => HandleRestaurantClick(number));
        Place((RectTransform)preview.Transform, PlaceOf(number - 1));
        return preview;
    }

    public void HandleRestaurantClick(int number)
    {
        _selectRestaurant.OnNext(number);
        _args?.Sound?.PlayUISound(UISoundType.DefaultBtn);
    }

    protected override void OnDestroy()
    {
        foreach (var operation in _loadedPreviews.Values)
            operation.End();
        _loadedPreviews.Clear();
        _cancellation.Cancel();
        _cancellation.Dispose();
    }
}
