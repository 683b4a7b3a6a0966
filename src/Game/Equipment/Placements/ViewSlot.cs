using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.World;
using SVCore;

namespace Game.Equipment;

/// <summary>Holds the view of a placement, and exchanges it when the equipment gets another level.</summary>
public sealed class ViewSlot<TView> : IDisposable where TView : Component
{
    /// <summary>A new view stays hidden at least so long, in seconds of unscaled time, so that the clouds can be seen.</summary>
    const double RevealDelay = 1.5;

    readonly CompositeDisposable _disposables = [];
    readonly ReactiveValue<TView?> _view = new();
    Transform? _parent;
    UpgradeFx? _upgradeFx;
    Func<TView, Task>? _show, _hide;
    Action<TView>? _viewCreated;
    Action? _upgradeAction;

    public ViewSlot() => _disposables.Add(_view);

    public IReadOnlyReactiveValue<TView?> View => _view;

    public ViewSlot<TView> WithParent(Transform parent)
    {
        _parent = parent;
        return this;
    }

    public ViewSlot<TView> WithUpgradeFx(UpgradeFx? effect)
    {
        _upgradeFx = effect;
        return this;
    }

    public ViewSlot<TView> WithShowHide(Func<TView, Task> show, Func<TView, Task> hide)
    {
        _show = show;
        _hide = hide;
        return this;
    }

    /// <summary>Sets what happens when the new level bursts out of the clouds.</summary>
    public ViewSlot<TView> WithUpgradeAction(Action action)
    {
        _upgradeAction = action;
        return this;
    }

    public ViewSlot<TView> WithViewCreated(Action<TView> action)
    {
        _viewCreated = action;
        return this;
    }

    /// <param name="isUpgrade">The player sees the old view go and the new one come.</param>
    public async Task LoadAsync(IViewSource? source, bool isUpgrade)
    {
        var reveal = Wait.UnscaledSeconds(RevealDelay);
        var isHidden = false;
        try
        {
            if (isUpgrade)
            {
                SetCover(true);
                isHidden = true;
                if (_view.Value is { } old && _hide != null)
                    await _hide(old);
                if (_disposables.IsDisposed)
                    return;
            }
            if (source == null)
            {
                DestroyView();
                SetView(null);
                return;
            }
            if (_upgradeFx.IsAlive() && source is IMultiLevelConfig { CurrentLevelConfig: { } level })
                _upgradeFx.SetIcon(await level.LoadIcon(IconSize.Large));
            var template = await source.LoadViewTemplateAsync();
            if (_disposables.IsDisposed)
                return;
            // First the old one goes: two views of one thing must never be awake together.
            DestroyView();
            SetView(template?.Copy(_parent, active: true).Get<TView>());
            // What is there from the beginning has no clouds, and the whole room would wait for them.
            if (!isUpgrade)
                return;
            await reveal;
            if (_disposables.IsDisposed)
                return;
            if (_upgradeFx.IsAlive())
                _upgradeFx.PlayBurst();
            _upgradeAction?.Invoke();
            isHidden = false;
            SetCover(false);
            await ShowAsync();
        }
        finally
        {
            // When the new view could not be loaded, the old one comes back.
            if (isHidden && !_disposables.IsDisposed)
            {
                SetCover(false);
                ShowAsync().Forget();
            }
        }
    }

    Task ShowAsync() => _view.Value is { } view && _show != null ? _show(view) : Task.CompletedTask;

    void DestroyView()
    {
        if (_view.Value.IsAlive())
            _view.Value.SceneObject.DestroyNow();
    }

    void SetView(TView? view)
    {
        _view.Value = view;
        if (view == null)
            return;
        if (_upgradeFx.IsAlive())
            _upgradeFx.Surround(view);
        _viewCreated?.Invoke(view);
    }

    void SetCover(bool isOn)
    {
        if (!_upgradeFx.IsAlive() || _upgradeFx.CoverFX is not { } cover)
            return;
        if (isOn)
        {
            SoundController.Instance?.PlayUISound(UISoundType.Upgrade);
            cover.Play();
        }
        else
            cover.Stop();
    }

    /// <summary>Ends the slot. A view that is still being loaded does not come any more.</summary>
    public void Dispose() => _disposables.Dispose();
}
