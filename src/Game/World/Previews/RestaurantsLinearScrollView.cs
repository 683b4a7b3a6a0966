using System.Reactive.Subjects;
using System.Threading;
using Engine;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>
/// Shows all restaurants in a strip, which follows the planet. Only those pictures are loaded that are seen or will be soon.
/// </summary>
public sealed class RestaurantsLinearScrollView : Behaviour
{
    const float LongestStep = 0.7f;     // restaurants that the strip moves at once; further away it glides
    const float GlideSeconds = 0.15f;

    /// <summary>How many restaurants fit into the strip.</summary>
    public float RestaurantsOnScreen = 6;

    /// <summary>How near the pointer may come to the edge, as a part of the width.</summary>
    public float NormalizedPointerMargins = 0.05f;

    /// <summary>How far beyond the edge pictures are loaded, as a part of the width.</summary>
    public float NormalizedPreloadOffsets = 0.5f;

    /// <summary>How far the background moves with each restaurant, in units.</summary>
    public float ParallaxAmount = 10;

    public RectTransform ScrollBase = null!;

    /// <summary>Stands in the strip where the planet stands.</summary>
    public RectTransform Pointer = null!;
    public RectTransform? ParallaxedBack;

    readonly CancellationTokenSource _cancellation = new();
    readonly Subject<int> _selectRestaurant = new();
    readonly Dictionary<int, PreviewLoadOperation> _loadedPreviews = [];
    readonly List<int> _leaving = [];   // used within RedrawPreviews only
    InitializationArgs? _args;
    float _centralPosition;   // what lies in the middle of the strip, counted in restaurants
    float? _shown;            // where the pointer stands, counted in restaurants
    float _goal, _velocity;

    public readonly record struct InitializationArgs(IReadOnlyList<RestaurantConfig> Restaurants, ProgressModel Progress,
        SoundController? Sound);

    /// <summary>A picture in the strip, or on its way there.</summary>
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

    /// <summary>Tells the number of each restaurant that the player taps.</summary>
    public IObservable<int> ObserveSelection => _selectRestaurant;

    int Count => _args?.Restaurants.Count ?? 0;

    public void Initialize(InitializationArgs args)
    {
        _args = args;
        SetPosition(_goal);
    }

    /// <summary>Lets the strip follow the planet. When that goes round and round, the strip goes from its end back to its start.</summary>
    /// <param name="position">Where the planet stands, counted in restaurants.</param>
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

    /// <summary>Chooses the middle of the strip so that at most one place stays empty at either end.</summary>
    float ClampCentralPosition(float position)
    {
        var half = (RestaurantsOnScreen - 1) / 2;
        return position < half - 1 ? half - 1 : Math.Min(position, Count - half);
    }

    /// <summary>How far it is from one restaurant to the next, as a part of the width.</summary>
    public float GetNormalizedSpacing() => 1 / (RestaurantsOnScreen - 1);

    /// <summary>Where a restaurant stands in the strip, as a part of the width.</summary>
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
            {
                operation = Load(number);
                _loadedPreviews.Add(number, operation);
            }
            if (operation.Preview is { } preview)
                Place((RectTransform)preview.Transform, PlaceOf(number - 1));
        }
        RemovePreviewsBeyond(first, last);
    }

    void RemovePreviewsBeyond(int first, int last)
    {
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
        var lockState = progress.Current.Subscribe(_ => preview.IsLocked.Value = progress.IsRestaurantAhead(number));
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
