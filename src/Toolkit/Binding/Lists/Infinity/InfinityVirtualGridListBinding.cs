/*
 * Fills grid rows on demand: each view gets one data object, whose Index tells which element the
 * view holds. ShowElement asks the list for content only when that index differs, so Invalidate
 * sets the indices to Unbound to have the rows filled again.
 */
using System.Reactive.Disposables;
using Engine;

namespace Binding;

/// <summary>Shows a <see cref="VirtualListProperty{T}"/> as a grid: its rows exist only while they are shown.</summary>
public sealed class InfinityVirtualGridListBinding
    : BaseInfinityGridBinding<IVirtualListProperty<VirtualListElementData>, VirtualListElement>
{
    protected override int Count => TypedProperty?.Count ?? 0;

    protected override int ExtraLines => Math.Max(0, PreloadLines);

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        ListTemplates.Check(this, typeof(VirtualListProperty<>), ElementPrefab, null, report);
    }

    protected override IDisposable Follow(IVirtualListProperty<VirtualListElementData> list)
    {
        list.OnScrollToElement += ScrollToElement;
        list.OnInvalidate += Invalidate;
        list.OnCountChanged += Invalidate;
        list.OnTryGetElementData += TryGetElementData;
        return Disposable.Create(() =>
        {
            list.OnScrollToElement -= ScrollToElement;
            list.OnInvalidate -= Invalidate;
            list.OnCountChanged -= Invalidate;
            list.OnTryGetElementData -= TryGetElementData;
        });
    }

    void Invalidate()
    {
        for (int i = 0; i < Views.Count; i++)
            Views[i].Data!.Index = VirtualListElementData.Unbound;
        MarkChanged();
        AnnounceCount();
    }

    /// <summary>
    /// The index check gives null for a view that is in place but has not been filled again since
    /// Invalidate, so callers do not get outdated data.
    /// </summary>
    VirtualListElementData? TryGetElementData(int index) =>
        IsShown(index) && ViewAt(index).Data is { } data && data.Index == index ? data : null;

    protected override void PrepareView(VirtualListElement view)
    {
        var data = TypedProperty!.AllocateNew();
        data.Index = VirtualListElementData.Unbound;
        view.Init(data);
    }

    protected override void ShowElement(VirtualListElement view, int index)
    {
        var data = view.Data!;
        if (data.Index == index)
            return;
        // Set before the request, so the data already carries its index while it is filled. It
        // stays set after an exception: a row that failed as 7 is not requested again as 7 until
        // Invalidate or another index comes between.
        data.Index = index;
        try
        {
            TypedProperty!.RequestElementDataBind(index, data);
        }
        catch (Exception e)
        {
            // One row that cannot be filled shall not cost the others.
            Log.Exception(e, this);
        }
        view.Init(data);
    }
}
