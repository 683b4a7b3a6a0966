using System.Threading;
using Binding;
using Core.Bindings.Components;
using Engine;

namespace Game.Ui;

/// <summary>Hides its object each time the property is set. If that is true, the object comes back after a while of real time.</summary>
public class VisibilityDelayedBinding : BaseBinding<BoolProperty>
{
    [Authored] float _delayInSeconds = 0;

    CancellationTokenSource? _pendingShow;

    public override void Unbind(bool withTarget)
    {
        CancelPendingShow();
        base.Unbind(withTarget);
    }

    protected override void OnValueUpdated(bool instant)
    {
        CancelPendingShow();
        SceneObject.SetActive(false);
        if (!TypedProperty!.Value)
            return;
        _pendingShow = new();
        ShowDelayedAsync(_pendingShow.Token).Forget();
    }

    async Task ShowDelayedAsync(CancellationToken token)
    {
        await Wait.UnscaledSeconds(_delayInSeconds, token);
        _pendingShow = null;
        SceneObject.SetActive(true);
    }

    void CancelPendingShow()
    {
        _pendingShow?.Cancel();
        _pendingShow = null;
    }
}
