namespace Engine;

/// <summary>All that is drawn on this object and below it takes one turn together, so that nothing else comes between.</summary>
public class SortingGroup : Drawable
{
    internal DrawList Members { get; } = new();

    public override Bounds Bounds
    {
        get
        {
            if (Members.Count == 0)
                return new(Transform.Position, Vector3.Zero);
            var all = Members[0].Bounds;
            for (var i = 1; i < Members.Count; i++)
                all = all.Encapsulate(Members[i].Bounds);
            return all;
        }
    }

    protected internal override void Draw(DrawContext context) => Members.Draw(context, context.Camera!);

    protected internal override void OnEnable()
    {
        base.OnEnable();
        RegroupBelow();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        RegroupBelow();
    }

    void RegroupBelow()
    {
        foreach (var below in SceneObject.GetAllInChildren<Drawable>())
            if (below != this)
                below.Regroup();
    }
}
