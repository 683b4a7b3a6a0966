using Engine;

namespace Game.Ui;

/// <summary>The handle of the scrollbar keeps its first size, however long the list is.</summary>
[Requires(typeof(Scrollbar))]
public sealed class ScrollBarSizeKeeper : Behaviour
{
    Scrollbar? _scrollbar;
    float _size;

    protected override void OnUpdate()
    {
        if (_scrollbar != null)
            return;
        _scrollbar = Get<Scrollbar>()!;
        _size = _scrollbar.Size;
        _scrollbar.Changed.Add(Keep);
    }

    protected override void OnDestroy() => _scrollbar?.Changed.Remove(Keep);

    void Keep(float value) => _scrollbar!.Size = _size;
}
