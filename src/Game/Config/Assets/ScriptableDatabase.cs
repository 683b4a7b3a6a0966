using System.Collections;
using Engine;

namespace Game.Config;

/// <summary>Assets of one kind, in the order in which they were written.</summary>
public abstract class ScriptableDatabase<T> : Asset, IEnumerable<T>, IContentCheck where T : Asset
{
    [Authored] protected List<T> DB = [];

    public int Count => DB.Count;

    public T this[int index] => DB[index];

    /// <summary>Enumerates the assets without allocating anything.</summary>
    public List<T>.Enumerator GetListEnumerator() => DB.GetEnumerator();

    public List<T>.Enumerator GetEnumerator() => DB.GetEnumerator();

    /// <summary>Reports ids that stand there twice: saves and tables would not know which asset is meant.</summary>
    public virtual void CheckContent(Action<string> report)
    {
        var taken = new HashSet<string>();
        foreach (var item in DB)
            if (item is IdentifiableScriptable { Id: not "" } asset && !taken.Add(asset.Id))
                Assets.Report(item, $"there is another {item.GetType().Name} with the id \"{asset.Id}\"");
    }

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => DB.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => DB.GetEnumerator();
}
