namespace Engine;

/// <summary>What is to be destroyed at the end of this frame.</summary>
static class Doomed
{
    static readonly List<EngineObject> _doomed = [];

    public static void Add(EngineObject o)
    {
        if (o.IsDestroyed || o.IsDoomed)
            return;
        o.IsDoomed = true;
        _doomed.Add(o);
    }

    public static void DestroyAll()
    {
        // Destroying one may doom others: they go in the same frame.
        for (var i = 0; i < _doomed.Count; i++)
        {
            switch (_doomed[i])
            {
                case SceneObject o:
                    o.DestroyNow();
                    break;
                case Component c when !c.IsDestroyed:
                    c.DestroyNow();
                    break;
            }
        }
        _doomed.Clear();
    }

    public static void Reset()
    {
        foreach (var o in _doomed)
            o.IsDoomed = false;
        _doomed.Clear();
    }
}
