using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>A place on a piece of equipment where something that is ready can stand.</summary>
public sealed class ReadyPlace : Behaviour
{
    const float SecondsToAppear = 0.2f, SmallAtFirst = 0.5f;

    BaseItemConfig? _item;
    Vector3 _size;

    protected override void OnWake() => _size = Transform.LocalScale;

    /// <summary>Shows an item. While its picture is being loaded, the former one stays.</summary>
    public void Show(BaseItemConfig? item)
    {
        if (item == _item)
            return;
        _item = item;
        ShowPicture(item).Forget();
    }

    async Task ShowPicture(BaseItemConfig? item)
    {
        var picture = item == null ? null : await item.LoadView(ItemViewKind.StandingIdle);
        if (!this.IsAlive() || _item != item)
            return;
        Get<SpriteRenderer>()!.Sprite = picture;
        Tween.Kill(Transform);
        Transform.LocalScale = _size * SmallAtFirst;
        Transform.ScaleTo(_size, SecondsToAppear).SetEase(Ease.OutBack);
    }
}
