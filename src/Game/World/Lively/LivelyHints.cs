using Engine;

namespace Game;

/// <summary>What hangs and flies over the people of the lively café, and the counter that the money flies to.</summary>
sealed class LivelyHints : Behaviour
{
    const float CoinFlight = 0.65f;

    int _coins, _shownCoins;

    /// <summary>The badge that counts the money.</summary>
    public Transform Counter { get; set; } = null!;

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
        _coins += price;
        Sounds.Play("event:/Restaurant/Payment");
        place.Z = Transform.Position.Z;
        var text = Assets.Template("templates/hints/income")!.Copy(place, Quaternion.Identity, Transform);
        text.Get<Text>()!.Content = $"+{price}";
        var group = text.Get<CanvasGroup>()!;
        text.Transform.LocalScale = new(0.3f);
        text.Transform.ScaleTo(1, 0.25f).SetEase(Ease.OutBack);
        text.Transform.MoveTo(place + new Vector3(0, 0.6f, 0), 1.1f).SetEase(Ease.OutSine).OnComplete(text.Destroy);
        Tween.Float(1, 0, 0.35f, v => group.Alpha = v).SetDelay(0.7f).SetTarget(text.Transform);

        const int coins = 5;
        for (var i = 0; i < coins; i++) FlyCoin(place, i, i == coins - 1 ? price - price / coins * (coins - 1) : price / coins);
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
        _shownCoins += worth;
        Counter.Find("Number")!.SceneObject.Get<Text>()!.Content = $"{_shownCoins}";
        Tween.Kill(Counter, complete: true);
        Counter.PunchScale(new(0.08f), 0.2f, 5, 0);
    }
}
