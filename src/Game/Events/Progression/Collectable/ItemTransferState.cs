using System.Linq;
using System.Threading;
using Engine;
using SVCore;

namespace Game.Events;

/// <summary>
/// Lets things appear in the middle of the screen and fly to where they belong, over whatever the player is looking at. Open
/// it with a <see cref="TransferData"/>, and wait for the arrival of the items; the state leads back by itself.
/// </summary>
public sealed class ItemTransferState : RestorableWindowState<UIItemTransferContext>
{
    [Flags]
    public enum TransferMode : byte
    {
        None = 0,
        Darken = 1,

        /// <summary>Rays and stars appear behind the things.</summary>
        Effect = 2,
    }

    /// <summary>A thing that flies, or many of a kind that fly as one.</summary>
    /// <param name="targetSize">The height with which it arrives, in units of the interface.</param>
    public sealed class TransferItem(Sprite? icon, long amount, Vector3 targetPosition, float targetSize)
    {
        public TransferItem(Sprite? icon, Vector3 targetPosition, float targetSize)
            : this(icon, 1, targetPosition, targetSize)
        {
        }

        public event Action? Started, Arrived;

        public Sprite? Icon { get; } = icon;
        public long Amount { get; } = amount;
        public Vector3 TargetPosition { get; } = targetPosition;
        public float TargetSize { get; } = targetSize;
        public bool HasArrived { get; private set; }

        public void RaiseStarted() => Started?.Invoke();

        /// <summary>Tells those who wait that the item has arrived. Later calls do nothing.</summary>
        public void MarkArrived()
        {
            if (HasArrived)
                return;
            HasArrived = true;
            Arrived?.Invoke();
        }

        public Task WaitArrivalAsync(CancellationToken token) => Wait.Until(() => HasArrived, token);
    }

    public sealed class TransferData(IReadOnlyList<TransferItem> items, TransferMode mode) : RestorableStateData
    {
        public static readonly TransferData Empty = new([], TransferMode.None);

        public IReadOnlyList<TransferItem> Items { get; } = items;
        public TransferMode Mode { get; } = mode;
        public bool HasArrived => Items.All(static item => item.HasArrived);
    }

    /// <summary>Lets one item fly. Ends when it has arrived.</summary>
    public static async Task ShowAsync(TransferItem item, TransferMode mode, CancellationToken token)
    {
        OpenState<ItemTransferState>(new TransferData([item], mode));
        await item.WaitArrivalAsync(token);
    }

    public TransferData GetData() => RawData as TransferData ?? TransferData.Empty;

    protected override void CreateDefaultData() => SetData(TransferData.Empty);
}
