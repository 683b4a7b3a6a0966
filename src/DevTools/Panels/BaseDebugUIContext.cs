using System.Reactive.Disposables;
using Binding;
using Game.Models;
using SVCore;

namespace DevTools;

/// <summary>A window with buttons for developers. It is there as long as <see cref="GeneralModel.ShowDebugPanels"/> says so.</summary>
public abstract class BaseDebugUIContext : BaseUIContext
{
    protected readonly BoolProperty PanelVisible = new();

    protected override void OnActivate()
    {
        base.OnActivate();
        BindVisibility();
    }

    protected void BindVisibility() =>
        OnDeactivateDisposables.Add(CoreHub.Models.Get<GeneralModel>().ShowDebugPanels.Subscribe(isVisible => PanelVisible.Value = isVisible));
}
