using Binding;
using Game.Models;
using SVCore;
using Varnholt.Tools.Rx;

namespace DevTools;

/// <summary>A window with buttons for developers. <see cref="GeneralModel.ShowDebugPanels"/> shows and hides it.</summary>
public abstract class BaseDebugUIContext : BaseUIContext
{
    protected readonly BoolProperty PanelVisible = new();

    protected override void OnActivate()
    {
        base.OnActivate();
        BindVisibility();
    }

    protected void BindVisibility() => CoreHub.Models.Get<GeneralModel>().ShowDebugPanels
        .Subscribe(isVisible => PanelVisible.Value = isVisible)
        .AddTo(OnDeactivateDisposables);
}
