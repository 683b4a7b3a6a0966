using System.Reactive.Disposables;
using Engine;

namespace Game.Config;

/// <summary>Something that staff carry and guests consume, in one restaurant.</summary>
public abstract class BaseItemConfig : IdentifiableScriptable, IObservable<BaseItemConfig>
{
    [Authored] ItemCode _code;
    [Authored] GripType _agentGripType;

    public virtual ItemCode Code => _code;

    public GripType AgentGripType => _agentGripType;

    /// <summary>How many steps it takes to make the item out of others; 0 if it is not made of any.</summary>
    public virtual int RecipeDepth => 0;

    /// <summary>True when the item is that part itself, or is made with it.</summary>
    public virtual bool IsMadeWith(BaseItemConfig part) => this == part;

    /// <summary>Tells the item at once, and again whenever it changes its level.</summary>
    public virtual IDisposable Subscribe(IObserver<BaseItemConfig> observer)
    {
        observer.OnNext(this);
        observer.OnCompleted();
        return Disposable.Empty;
    }

    public abstract Task<Sprite?> LoadView(ItemViewKind kind);

    public void ReleaseViews()
    {
        foreach (var view in AllViews)
            view.Release();
    }

    /// <summary>The pictures of all levels of the item.</summary>
    internal abstract IEnumerable<ItemViewReference> AllViews { get; }

    protected override void ClearRuntimeState() => ReleaseViews();
}
