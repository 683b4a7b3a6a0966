using System.Reactive.Disposables;
using Binding;
using Engine;
using Game.Boosts;

namespace Game.Ui;

/// <summary>A row with the icon of a boost, which flies into the level from there.</summary>
public abstract class BoostSourceElement : BaseListElementData, IBoostSourceView
{
    readonly BoolProperty _isIconVisible = new(true);
    readonly TransformProperty _iconTransform = new();
    int _iconCaptures;

    public Vector3 Position => _iconTransform.Value?.Position ?? Vector3.Zero;

    Vector2 IBoostSourceView.Size => _iconTransform.Value is RectTransform icon ? icon.Rect.Size : Vector2.Zero;

    public IDisposable CaptureIcon()
    {
        _iconCaptures++;
        _isIconVisible.Value = false;
        return Disposable.Create(() => _isIconVisible.Value = --_iconCaptures < 1);
    }
}
