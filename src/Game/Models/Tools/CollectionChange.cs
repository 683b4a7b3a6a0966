namespace Game.Models;

[Flags]
public enum CollectionChangeKind
{
    Add = 1,
    Replace = 2,
    Remove = 4,
    All = Add | Replace | Remove,
}

/// <summary>Something that happened to one item of a collection.</summary>
public readonly record struct CollectionChange<T>(CollectionChangeKind Kind, T Item);
