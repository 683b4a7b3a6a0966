namespace Varnholt.Tools;

/// <summary>Marks an <see cref="ISortableSceneObject"/> that keeps its place.</summary>
public interface ISortableSceneObjectIgnore;
