using System.Linq;
using Engine;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>
/// Shows the planet with the restaurants. With it turns the time of day: the colours of ground and sky, the moon and the sun.
/// </summary>
public sealed class RestaurantsScrollView : CircularScrollView<RestaurantsScrollView.MiniatureOption, RestaurantMiniature>,
    IPointerClickHandler
{
    const float VisibleBelow = 0.8f;   // restaurants from the top; nearer than this, one unfolds
    const float HiddenFrom = 0.95f;    // restaurants from the top; further away than this, one folds up

    static readonly int[] _skyColors =
        [Material.IdOf("_Color1"), Material.IdOf("_Color2"), Material.IdOf("_Color3"), Material.IdOf("_Color4")];
    static readonly int _moonWay = Animator.Hash("Way");
    static readonly int _moonPosition = Animator.Hash("Position");
    static readonly int _moonVelocity = Animator.Hash("Velocity");

    /// <summary>How the colour of the ground changes on the way from one restaurant to the next.</summary>
    public AnimationCurve BaseColorChangeCurve = AnimationCurve.EaseInOut(0.4f, 0, 0.6f, 1);

    /// <summary>How the colours of the sky change on the way from one restaurant to the next.</summary>
    public AnimationCurve SkyColorChangeCurve = AnimationCurve.EaseInOut(0, 0, 1, 1);

    public Graphic Planet = null!;
    public Graphic Sky = null!;
    public Animator? Moon;
    public CanvasGroup? DaylightEffects;

    /// <summary>The part of the screen on each side where a tap turns the planet by one restaurant.</summary>
    public float ClickAreaWidth = 0.25f;

    InitializationArgs _args;
    Material _skyMaterial = null!;

    /// <summary>Something that stands on the planet, and how the planet looks there.</summary>
    public abstract class MiniatureOption
    {
        public abstract MiniatureOptions Options { get; }

        public abstract Color BaseColor { get; }

        /// <summary>The colours of the sky, from the top down.</summary>
        public abstract IReadOnlyList<Color> SkyGradient { get; }

        public abstract AssetReference<SceneObject> ViewRef { get; }
    }

    public sealed class RestaurantMiniatureOption(int number, RestaurantConfig config) : MiniatureOption
    {
        public int RestaurantNumber { get; } = number;

        public RestaurantConfig Config { get; } = config;

        public override MiniatureOptions Options => Config.Miniature.Options;

        public override Color BaseColor => Config.Miniature.BaseColor;

        public override IReadOnlyList<Color> SkyGradient => Config.Miniature.SkyGradient;

        public override AssetReference<SceneObject> ViewRef => Config.Miniature.ViewRef;
    }

    /// <param name="InitialPosition">The restaurant that stands at the top first, counted from 0.</param>
    public readonly record struct InitializationArgs(Camera? UiCamera, IReadOnlyList<RestaurantConfig> Restaurants,
        ProgressModel Progress, SoundController? Sound, CoreEvents Events, int InitialPosition);

    public void Initialize(InitializationArgs args)
    {
        _args = args;
        EventCamera = args.UiCamera;
        _skyMaterial = Sky.Material?.Copy() ?? new();
        Sky.Material = _skyMaterial;
        InitScrollView();
        Disposables.Add(RawPosition.Subscribe(UpdateEnvironment));
    }

    protected override IEnumerable<MiniatureOption> GetItems() =>
        _args.Restaurants.Select(static (config, i) => new RestaurantMiniatureOption(i + 1, config));

    protected override int CalculateInitialIndexInternal() => _args.InitialPosition;

    protected override async Task<RestaurantMiniature> LoadAndBindView(int index)
    {
        var item = AsyncEntries[index].Item;
        var template = await item.ViewRef.LoadAsync().Task
            ?? throw new InvalidOperationException($"There is no miniature \"{item.ViewRef}\".");
        await Image.LoadAllAsync(template);   // otherwise the name of the restaurant would hang over the planet alone
        if (IsDestroyed)
            throw new OperationCanceledException();
        var miniature = template.Copy(GetItemContainer(item)).Get<RestaurantMiniature>()!;
        Disposables.Add(RawPosition.Subscribe(position =>
        {
            var distance = GetDistance(NormalizePosition(position), index);
            if (distance is < VisibleBelow or >= HiddenFrom)
                miniature.IsVisible.Value = distance < VisibleBelow;
        }));
        if (item is RestaurantMiniatureOption restaurant)
            FollowLock(miniature, restaurant.RestaurantNumber);
        return miniature;
    }

    void FollowLock(RestaurantMiniature miniature, int restaurant)
    {
        var progress = _args.Progress;
        Disposables.Add(progress.Current.Subscribe(_ => miniature.IsLocked.Value = progress.IsRestaurantAhead(restaurant)));
    }

    void UpdateEnvironment(float position)
    {
        if (AsyncEntries.Count == 0)
            return;
        var at = CanWrapAround ? NormalizePosition(position) : Math.Clamp(position, 0, AsyncEntries.Count - 1);
        var first = (int)at;
        var second = CanWrapAround ? (first + 1) % AsyncEntries.Count : Math.Min(first + 1, AsyncEntries.Count - 1);
        var from = AsyncEntries[first].Item;
        var to = AsyncEntries[second].Item;
        var way = GetDistance(at, first);

        Planet.Color = Color.Lerp(from.BaseColor, to.BaseColor, Math.Clamp(BaseColorChangeCurve.Evaluate(way), 0, 1));
        var skyWay = Math.Clamp(SkyColorChangeCurve.Evaluate(way), 0, 1);
        for (var i = 0; i < _skyColors.Length; i++)
            _skyMaterial.SetColor(_skyColors[i], Color.Lerp(ColorAt(from.SkyGradient, i), ColorAt(to.SkyGradient, i), skyWay));
        UpdateMoon(Has(from, MiniatureOptions.Moon), Has(to, MiniatureOptions.Moon), way);
        DaylightEffects?.Alpha = float.Lerp(DaylightOf(from), DaylightOf(to), Math.Clamp(way, 0, 1));
    }

    static bool Has(MiniatureOption item, MiniatureOptions option) => (item.Options & option) != 0;

    static float DaylightOf(MiniatureOption item) => Has(item, MiniatureOptions.DayRays) ? 1 : 0;

    static Color ColorAt(IReadOnlyList<Color> gradient, int index) =>
        gradient.Count == 0 ? Color.White : gradient[Math.Min(index, gradient.Count - 1)];

    /// <summary>Moves the moon between two restaurants, over each of which it may stand or not.</summary>
    void UpdateMoon(bool isAtFirst, bool isAtSecond, float way)
    {
        if (Moon == null)
            return;
        // The moon rises from -1, stands in the sky at 0, and has set at 1.
        var place = (isAtFirst, isAtSecond) switch
        {
            (true, true) => 0,
            (true, false) => way,
            (false, true) => way - 1,
            (false, false) => -1,
        };
        var position = MathF.CopySign(MathF.Sqrt(Math.Abs(place)), place);   // quick at the horizon, slow above it
        Moon.SetFloat(_moonPosition, position);
        Moon.SetFloat(_moonVelocity, (Math.Abs(position) * 0.5f + 1) * Velocity.Value);
        Moon.Play(_moonWay, 0, Math.Clamp((position + 1) / 2, 0, 0.9999f));
    }

    public void OnPointerClick(PointerEvent e)
    {
        var isLeft = e.Position.X < ClickAreaWidth * Screen.Width;
        var isRight = e.Position.X > (1 - ClickAreaWidth) * Screen.Width;
        if (!isLeft && !isRight)
            return;
        if (!CanScroll.Value || Mode.Value == ScrollMode.Drag || e.IsDragging)
            return;
        _args.Sound?.PlayUISound(UISoundType.DefaultBtn);
        _args.Events.OnButtonClicked.Invoke();
        if (isLeft)
            ShowPrev();
        else
            ShowNext();
    }
}
