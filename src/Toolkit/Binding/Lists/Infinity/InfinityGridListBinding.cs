namespace Binding;

/// <summary>Shows a <see cref="ListProperty{T}"/> as a grid.</summary>
public sealed class InfinityGridListBinding : BaseInfinityGridBinding<IListProperty<BaseListElementData>, BaseListElement>
{
    (float Start, float End) _onScreen;

    protected override int Count => TypedProperty?.Count ?? 0;

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        ListTemplates.Check(this, typeof(ListProperty<>), ElementPrefab, null, report);
    }

    protected override IDisposable Follow(IListProperty<BaseListElementData> list) => list.Follow(new()
    {
        Added = _ => HandleCount(),
        Inserted = (_, _) => HandleCount(),
        Removed = _ => HandleCount(),
        Changed = HandleElementChanged,
        Moved = (_, _) => MarkChanged(),
        Reordered = MarkChanged,
        ScrolledTo = ScrollToElement,
    });

    void HandleCount()
    {
        MarkChanged();
        AnnounceCount();
    }

    void HandleElementChanged(int index, BaseListElementData data)
    {
        RebuildIfNeeded();
        if (IsShown(index))
            PlaceElement(index);
        if (HasScrollView)
            TellPlace(data, index);
    }

    protected override void ShowElement(BaseListElement view, int index) => view.Fill(TypedProperty![index]);

    protected override void RefreshOffScreenStates(bool force)
    {
        if (!HasScrollView)
            return;
        float start = ScrollDistance - StartPadding, end = start + ViewportLength + EndPadding;
        if (!force && Math.Abs(start - _onScreen.Start) < 1e-5f)
            return;

        var (first, last) = force ? (0, Count - 1) : GetAffected(start, end, Math.Max(0, PreloadLines) * Pitch);
        _onScreen = (start, end);
        for (int i = first; i <= last && i < Count; i++)
            TellPlace(TypedProperty![i], i);
    }

    void TellPlace(BaseListElementData data, int index)
    {
        // Without a number of lines everything is in scope, wherever it is.
        float scope = PreloadLines < 0 ? float.MaxValue : PreloadLines * Pitch;
        float place = index / LineSize * Pitch;
        data.UpdateOffScreen(_onScreen.Start, _onScreen.End, place, place + CellLength, scope);
    }

    /// <summary>
    /// The cells to tell of a movement. Those further away than the margin, from the old window and from the new one, are told nothing new.
    /// </summary>
    (int First, int Last) GetAffected(float start, float end, float margin)
    {
        int firstLine = (int)((Math.Min(start, _onScreen.Start) - margin) / Pitch) - 1;
        int lastLine = (int)((Math.Max(end, _onScreen.End) + margin) / Pitch) + 1;
        return (Math.Max(0, firstLine * LineSize), (lastLine + 1) * LineSize - 1);
    }
}
