using System.Reactive.Disposables;
using Binding;
using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Game.World;

public sealed class InitializeRestaurantsScrollProperty : Property<RestaurantsScrollView.InitializationArgs>;

public sealed class InitializeRestaurantsLinearScrollProperty : Property<RestaurantsLinearScrollView.InitializationArgs>;

/// <summary>Lets a window turn the planet, and follow it. The paths in the template stand in the order of <see cref="Slot"/>.</summary>
[Requires(typeof(RestaurantsScrollView))]
public sealed class RestaurantsScrollViewBinding : BaseMultiBinding
{
    public enum Slot { Initialization, Interactable, TargetIndex, Initialized, SelectedIndex, Position, Locked }

    readonly CompositeDisposable _disposables = [];
    RestaurantsScrollView _scrollView = null!;

    protected override void OnWake()
    {
        _scrollView = Get<RestaurantsScrollView>()!;
        base.OnWake();
        Follow<BoolProperty, bool>(Slot.Initialized, _scrollView.IsInitialized);
        Follow<IntProperty, int>(Slot.SelectedIndex, _scrollView.SelectedIndex);
        Follow<FloatProperty, float>(Slot.Position, _scrollView.RawPosition);
        Follow<BoolProperty, bool>(Slot.Locked, _scrollView.IsLockedOnValue);
    }

    void Follow<TProperty, T>(Slot slot, IObservable<T> value) where TProperty : Property<T>
    {
        if ((int)slot < Properties.Length)
            _disposables.Add(value.Subscribe(now => (Properties[(int)slot] as TProperty)?.Value = now));
    }

    protected override void OnValueChanged(IProperty property, int index)
    {
        switch ((Slot)index, property)
        {
            case (Slot.Initialization, InitializeRestaurantsScrollProperty { Value: { Restaurants: not null } args }):
                _scrollView.Initialize(args);
                break;
            case (Slot.Interactable, BoolProperty canScroll):
                _scrollView.SetCanScroll(canScroll.Value);
                break;
            case (Slot.TargetIndex, FluidLongProperty { Value: var target }) when target.Value != _scrollView.SelectedIndex.Value:
                _scrollView.ScrollToIndex((int)target.Value, target.LerpTime);
                break;
        }
    }

    protected override void OnDestroy()
    {
        _disposables.Dispose();
        base.OnDestroy();
    }
}

/// <summary>
/// Lets a window fill the strip of restaurants, and hear what is tapped in it. The paths in the template stand in the order of
/// <see cref="Slot"/>.
/// </summary>
[Requires(typeof(RestaurantsLinearScrollView))]
public sealed class RestaurantsLinearScrollBinding : BaseMultiBinding
{
    public enum Slot { Initialization, Position, SelectTarget }

    RestaurantsLinearScrollView _scrollView = null!;
    IDisposable? _selection;

    protected override void OnWake()
    {
        _scrollView = Get<RestaurantsLinearScrollView>()!;
        base.OnWake();
        if ((int)Slot.SelectTarget < Properties.Length)
            _selection = _scrollView.ObserveSelection.Subscribe(TellSelected);
    }

    void TellSelected(int number) => (Properties[(int)Slot.SelectTarget] as CommandProperty<int>)?.Invoke(number);

    protected override void OnValueChanged(IProperty property, int index)
    {
        switch ((Slot)index, property)
        {
            case (Slot.Initialization, InitializeRestaurantsLinearScrollProperty { Value: { Restaurants: not null } args }):
                _scrollView.Initialize(args);
                break;
            case (Slot.Position, FloatProperty position):
                _scrollView.SetPosition(position.Value);
                break;
        }
    }

    protected override void OnDestroy()
    {
        _selection?.Dispose();
        base.OnDestroy();
    }
}
