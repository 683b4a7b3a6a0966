namespace Engine;

/// <summary>Copies trees of scene objects. The constructors run first, then the authored fields are taken over.</summary>
static class Copier
{
    public static SceneObject Copy(SceneObject original, Transform? parent, Vector3? position, Quaternion? rotation, bool? active)
    {
        var root = CopyTemplate(original);
        // Nothing has run so far. Placing the copy makes it part of the scene and wakes it if it is active.
        if (active is { } a)
            root.SetActive(a);
        root.Transform.Attach(parent, false);
        if (position is { } p)
            root.Transform.Position = p;
        if (rotation is { } r)
            root.Transform.Rotation = r;
        root.Transform.FinishAttach();
        return root;
    }

    /// <summary>Makes a copy that belongs to no scene: another template.</summary>
    public static SceneObject CopyTemplate(SceneObject original)
    {
        if (original.IsDestroyed)
            throw new InvalidOperationException($"\"{original.Name}\" is destroyed and cannot be copied.");
        var copies = new Dictionary<EngineObject, EngineObject>();
        var root = CopyTree(original, copies);
        foreach (var (from, to) in copies)
        {
            if (from is Component)
                AuthoredField.CopyAll(from, to, o => copies.GetValueOrDefault(o, o));
        }
        return root;
    }

    static SceneObject CopyTree(SceneObject from, Dictionary<EngineObject, EngineObject> copies)
    {
        var to = new SceneObject(from.Name, from.Transform is RectTransform, inScene: false) { Layer = from.Layer, Tag = from.Tag };
        to.SetActive(from.ActiveSelf);
        copies.Add(from, to);
        foreach (var component in from.Components)
            copies.Add(component, component is Transform ? to.Transform : to.Create(component.GetType()));
        for (var i = 0; i < from.Transform.ChildCount; i++)
            CopyTree(from.Transform.GetChild(i).SceneObject, copies).Transform.SetParent(to.Transform, false);
        return to;
    }
}
