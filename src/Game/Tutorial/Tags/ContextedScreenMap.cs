using Engine;

namespace Game.Tutorial;

/// <summary>Names the nine points of the screen where somebody can speak, as long as the layout is shown that carries it.</summary>
public sealed class ContextedScreenMap : Behaviour
{
    [Authored] TaggedObject[] _list = [];

    [Authored]
    public sealed class TaggedObject
    {
        [Authored] public SceneObject Object = null!;
        [Authored] public ScreenPointEnum Tag;
    }

    protected override void OnEnable()
    {
        foreach (var point in _list)
            ContextedTags.Register(ScreenAnchorMap.GetTagName(point.Tag), point.Object);
    }

    protected override void OnDisable()
    {
        foreach (var point in _list)
            ContextedTags.Unregister(ScreenAnchorMap.GetTagName(point.Tag), point.Object);
    }
}
