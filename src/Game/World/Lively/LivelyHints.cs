using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>What hangs and flies over the people of the lively café, and the counter that the money flies to.</summary>
sealed class LivelyHints : Behaviour
{
    const float CoinFlight = 0.65f;
    const int Goal = 900, LevelSeconds = 180;

    /// <summary>How much of the goal each star needs.</summary>
    static readonly float[] _stars = [0.45f, 0.75f, 0.97f];

    int _coins, _seconds = -1;
    FloatingHintManager _floating = null!;

    /// <summary>The counters at the edges of the screen.</summary>
    public Transform Interface { get; set; } = null!;

    Transform Counter => Interface.Find("Coins")!;

    protected override void OnStart() => _floating = CoreHub.Core.IsAlive() ? CoreHub.FloatingHintManager : BringOwn();

    /// <summary>In a gallery there is no application around the café.</summary>
    FloatingHintManager BringOwn()
    {
        var own = Assets.Template("templates/framework/hints")!.Copy(Transform.Parent).Get<FloatingHintManager>()!;
        own.Canvas = Get<Canvas>();
        return own;
    }

    protected override void OnUpdate()
    {
        var left = LevelSeconds - (int)Time.Now % LevelSeconds;
        if (left == _seconds)
            return;
        _seconds = left;
        Interface.Find("Time/Number")!.SceneObject.Get<Text>()!.Content = $"{left / 60}:{left % 60:00}";
    }

    public LivelyHint ShowWish(Transform over, Sprite icon, bool isSmall)
    {
        Sounds.Play("event:/Restaurant/WishShow", 0.6f);
        return Show(isSmall ? "wish-mini" : "wish", over, icon);
    }

    public LivelyHint ShowTimer(Transform over) => Show("timer", over, null);

    LivelyHint Show(string template, Transform over, Sprite? icon)
    {
        var hint = Assets.Template("templates/hints/" + template)!.Copy(Transform).Add<LivelyHint>();
        hint.Show(over, icon);
        return hint;
    }

    /// <summary>The price rises over the guest, and as coins it flies to the counter.</summary>
    public void ShowIncome(Vector3 place, int price)
    {
        Sounds.Play("event:/Restaurant/Payment");
        _floating.AddWorld($"+{price}", place, "coins");
        place.Z = Transform.Position.Z;
        const int coins = 5;
        for (var i = 0; i < coins; i++)
            FlyCoin(place, i, i == coins - 1 ? price - price / coins * (coins - 1) : price / coins);
    }

    void FlyCoin(Vector3 from, int number, int worth)
    {
        var coin = new SceneObject("Coin", Transform, typeof(RectTransform), typeof(Image)).Transform;
        coin.SceneObject.Get<Image>()!.Sprite = SpriteLibrary.Find("fx/coin");
        ((RectTransform)coin).SizeDelta = new(64);
        coin.Position = from + new Vector3(Engine.Random.Range(-0.5f, 0.5f), Engine.Random.Range(-0.2f, 0.35f), 0);
        var target = Counter.Find("Icon")!.Position;
        var start = coin.Position;
        var side = new Vector3(Engine.Random.Range(-1f, 1f), Engine.Random.Range(0.5f, 1.5f), 0);
        coin.LocalScale = default;
        coin.ScaleTo(1, 0.2f).SetDelay(number * 0.05f).SetEase(Ease.OutBack);
        coin.MoveAlong(CoinFlight, new CurvePiece(target, start + side * 1.5f, target + new Vector3(1.5f, -1.5f, 0)))
            .SetDelay(0.35f + number * 0.07f).SetEase(Ease.InSine).OnComplete(() => Land(coin, worth));
    }

    void Land(Transform coin, int worth)
    {
        coin.SceneObject.Destroy();
        Sounds.Play("event:/Restaurant/CoinsIncome");
        var before = Progress;
        _coins += worth;
        Counter.Find("Number")!.SceneObject.Get<Text>()!.Content = StringTools.IntToString(_coins);
        ((RectTransform)Interface.Find("Goal/Track/Fill")!).AnchorMax = new(Math.Max(Progress, 0.06f), 1);
        for (var i = 0; i < _stars.Length; i++)
            if (before < _stars[i] && Progress >= _stars[i])
                Light(Interface.Find($"Goal/Star{i + 1}")!);
        Tween.Kill(Counter, complete: true);
        Counter.PunchScale(new(0.08f), 0.2f, 5, 0);
    }

    float Progress => Math.Min((float)_coins / Goal, 1);

    static void Light(Transform star)
    {
        star.SceneObject.Get<Image>()!.Sprite = SpriteLibrary.Find("ui/icon-star");
        star.PunchScale(new(0.5f), 0.5f, 6, 0.4f);
        Sounds.Play("event:/UI/Star");
    }
}
