using System.Reactive;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Clients;

namespace Game.Equipment;

/// <summary>A guest who has a seat at a table, and how the station serves him.</summary>
sealed class TableClientData(string clientId) : IDisposable
{
    readonly CancellationTokenSource _cancellation = new();
    readonly Emitter<Unit> _changed = new();
    WishServiceSession? _wishToken;

    public string ClientId { get; } = clientId;

    /// <summary>Cancelled when the guest goes.</summary>
    public CancellationToken Cancellation => _cancellation.Token;

    public ReactiveValue<TableSlotState> SlotState { get; } = new();

    /// <summary>The picture of what stands in front of the guest.</summary>
    public ReactiveValue<Sprite?> Icon { get; } = new();

    public IReadOnlyList<WishStep> Wishes { get; set; } = [];

    /// <summary>The wish that the station serves now. There is none between two wishes.</summary>
    public WishServiceSession? WishToken
    {
        get => _wishToken;
        set
        {
            _wishToken = value;
            _changed.OnNext(Unit.Default);
        }
    }

    /// <summary>The guest himself, from when he sets out for the table.</summary>
    public ClientHandle? ViewToken { get; set; }

    public bool IsSeated => SlotState.Value == TableSlotState.Seated;

    public WishStep? CurrentWish => _wishToken is { IsDisposed: false } token ? token.Wish : null;

    public IObservable<WishStep?> ObserveWish() => _changed.StartWith(Unit.Default).Select(_ => CurrentWish);

    /// <summary>Fulfils the present wish, so that the guest goes on to the next.</summary>
    public void Complete(params ReadOnlySpan<IWishPayload> payloads)
    {
        var token = _wishToken;
        WishToken = null;
        if (token is { IsDisposed: false })
            token.CompleteAndRelease(new(WishStep.Outcome.Success, payloads));
    }

    public void Dispose()
    {
        if (_cancellation.IsCancellationRequested)
            return;
        _cancellation.Cancel();
        _cancellation.Dispose();
        SlotState.Dispose();
        ViewToken?.Dispose();
        _wishToken?.Dispose();
    }
}
