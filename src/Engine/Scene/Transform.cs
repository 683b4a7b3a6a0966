namespace Engine;

/// <summary>
/// Where an object is, relative to its parent: x to the right, y up, z away from the viewer.
/// It also holds the tree: whoever moves takes all below along.
/// </summary>
public class Transform : Component, IAuthoredHooks, IContentShorthand
{
    readonly List<Transform> _children = [];
    [Authored] Vector3 _position;
    [Authored] Quaternion _rotation = Quaternion.Identity;
    [Authored] Vector3 _scale = Vector3.One;
    Matrix4x4 _world = Matrix4x4.Identity;
    bool _isWorldOld = true;

    public Transform? Parent { get; private set; }

    /// <summary>A number that changes whenever objects below come, go, are switched or change their order.</summary>
    internal int TreeVersion { get; private set; }

    internal void MarkTreeChanged()
    {
        for (var t = this; t != null; t = t.Parent)
            t.TreeVersion++;
    }

    public Transform Root => Parent?.Root ?? this;

    public int ChildCount => _children.Count;

    public Transform GetChild(int index) => _children[index];

    public Vector3 LocalPosition
    {
        get => GetLocalPosition();
        set
        {
            if (GetLocalPosition() == value)
                return;
            SetLocalPosition(value);
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => _rotation;
        set
        {
            value = Complete(value);
            if (_rotation == value)
                return;
            _rotation = value;
            MarkMoved();
        }
    }

    /// <summary>The turn in degrees about each axis, from 0 up to 360.</summary>
    public Vector3 LocalAngles
    {
        get => Angles.Of(_rotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    public Vector3 LocalScale
    {
        get => _scale;
        set
        {
            if (_scale == value)
                return;
            _scale = value;
            MarkMoved();
        }
    }

    public Vector3 Position
    {
        get => World.Translation;
        set => LocalPosition = Parent == null ? value : Parent.ToLocalPoint(value);
    }

    public Quaternion Rotation
    {
        get => Parent == null ? _rotation : Quaternion.Normalize(Parent.Rotation * Mirror(_rotation, Parent.WorldScale));
        set
        {
            if (Parent == null)
            {
                LocalRotation = value;
                return;
            }
            var turn = Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * Complete(value));
            LocalRotation = Mirror(turn, Parent.WorldScale);
        }
    }

    /// <summary>Turns a rotation that nobody has set, which is all zeros, into one that turns nothing.</summary>
    static Quaternion Complete(Quaternion turn) => turn == default ? Quaternion.Identity : turn;

    /// <summary>Reverses a rotation about the axes that a mirrored parent turns round.</summary>
    static Quaternion Mirror(Quaternion turn, Vector3 scale)
    {
        var x = scale.X < 0;
        var y = scale.Y < 0;
        var z = scale.Z < 0;
        return new(y == z ? turn.X : -turn.X, x == z ? turn.Y : -turn.Y, x == y ? turn.Z : -turn.Z, turn.W);
    }

    public Vector3 WorldAngles
    {
        get => Angles.Of(Rotation);
        set => Rotation = Angles.ToRotation(value);
    }

    /// <summary>The scale with that of all parents, signs included: a mirrored parent makes x negative.</summary>
    public Vector3 WorldScale => Parent == null ? _scale : Parent.WorldScale * _scale;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>Takes a point of this object's space to the world.</summary>
    public ref readonly Matrix4x4 World
    {
        get
        {
            if (!_isWorldOld)
                return ref _world;
            _world = Matrix4x4.CreateScale(_scale);
            if (!_rotation.IsIdentity)
                _world *= Matrix4x4.CreateFromQuaternion(_rotation);
            _world.Translation = GetLocalPosition();
            if (Parent != null)
                _world *= Parent.World;
            _isWorldOld = false;
            return ref _world;
        }
    }

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, World);

    public Vector3 ToLocalPoint(Vector3 world)
    {
        if (Matrix4x4.Invert(World, out var inverse))
            return Vector3.Transform(world, inverse);
        // Something is scaled to nothing (a window about to pop up): only the offset is left.
        return world - World.Translation;
    }

    /// <summary>The box in the world that just holds a flat part of this object's space.</summary>
    public Bounds ToWorldBounds(Rect part)
    {
        ref readonly var m = ref World;
        var center = Vector3.Transform(new Vector3(part.Center, 0), m);
        var (x, y) = (new Vector3(m.M11, m.M12, m.M13) * (part.Width / 2), new Vector3(m.M21, m.M22, m.M23) * (part.Height / 2));
        return new(center, Vector3.Abs(x) + Vector3.Abs(y));
    }

    public Vector3 ToWorldDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    /// <summary>Puts the object under another, or to the top of the scene, as its last child.</summary>
    public void SetParent(Transform? parent, bool keepWorldPlace = true)
    {
        if (parent == Parent && (parent != null || !SceneObject.IsTemplate))
            return;
        if (SceneObject is { IsEnding: true, IsDestroyed: false })
            return;
        var former = Parent;
        Attach(parent, keepWorldPlace);
        former?.TellChildrenChanged();
        FinishAttach();
    }

    /// <summary>Changes the tree, but nobody is told and nothing wakes until <see cref="FinishAttach"/>.</summary>
    internal void Attach(Transform? parent, bool keepWorldPlace)
    {
        for (var t = parent; t != null; t = t.Parent)
            if (t == this)
                throw new InvalidOperationException($"\"{Name}\" cannot be put below itself.");
        if (SceneObject.IsDestroyed)
            throw new InvalidOperationException($"\"{Name}\" is destroyed and has no place any more.");
        if (parent is { SceneObject.IsDestroyed: true })
            throw new InvalidOperationException($"\"{parent.Name}\" is destroyed and takes no children.");
        var (position, rotation, scale) = keepWorldPlace ? (Position, Rotation, WorldScale) : default;
        Detach();
        Parent = parent;
        if (parent == null)
            Scenes.AddRoot(SceneObject);
        else
        {
            Scenes.RemoveRoot(SceneObject);
            parent._children.Add(this);
            parent.MarkTreeChanged();
        }
        OnPlaced();
        MarkMoved();
        if (!keepWorldPlace)
            return;
        (Position, Rotation) = (position, rotation);
        var outer = parent?.WorldScale ?? Vector3.One;
        LocalScale = new(Divide(scale.X, outer.X), Divide(scale.Y, outer.Y), Divide(scale.Z, outer.Z));

        static float Divide(float a, float b) => b == 0 ? a : a / b;
    }

    internal void FinishAttach()
    {
        SceneObject.UpdateActive();
        SceneObject.Tell(static c => c.OnParentChanged(), below: true);
        Parent?.TellChildrenChanged();
    }

    internal void TellChildrenChanged() => SceneObject.Tell(static c => c.OnChildrenChanged(), below: false);

    /// <summary>Takes the object out of the tree, and returns the parent, who is still to be told.</summary>
    internal Transform? Detach()
    {
        if (Parent is not { } parent)
            return null;
        parent._children.RemoveAt(parent.IndexOf(this));
        parent.MarkTreeChanged();
        Parent = null;
        return parent;
    }

    /// <summary>Takes a destroyed tree apart: whoever still knows one of its objects does not keep the others in memory.</summary>
    internal void Scatter()
    {
        foreach (var child in _children)
        {
            child.Scatter();
            child.Parent = null;
        }
        _children.Clear();
    }

    /// <summary>The place among the children of the parent. Later ones are drawn over earlier ones in the interface.</summary>
    public int SiblingIndex
    {
        get => Parent?.IndexOf(this) ?? Scenes.IndexOf(SceneObject);
        set
        {
            if (Parent is not { } parent)
            {
                Scenes.MoveRoot(SceneObject, value);
                return;
            }
            value = Math.Clamp(value, 0, parent._children.Count - 1);
            if (parent._children[value] == this)
                return;
            parent._children.RemoveAt(parent.IndexOf(this));
            parent._children.Insert(value, this);
            parent.MarkTreeChanged();
            parent.TellChildrenChanged();
        }
    }

    /// <summary>Looks from both ends at once: among thousands, it is mostly the first or the last that comes, moves or goes.</summary>
    int IndexOf(Transform child)
    {
        for (int first = 0, last = _children.Count - 1; first <= last; first++, last--)
        {
            if (_children[first] == child)
                return first;
            if (_children[last] == child)
                return last;
        }
        return -1;
    }

    public void MoveToFront() => SiblingIndex = int.MaxValue;

    public void MoveToBack() => SiblingIndex = 0;

    /// <summary>Finds a child by name, or by a path of names joined with "/".</summary>
    public Transform? Find(string path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var child in _children)
        {
            if (child.SceneObject.Name != name)
                continue;
            if (slash < 0)
                return child;
            if (child.Find(path[(slash + 1)..]) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>
    /// Whether this object stands before another one in the tree: parents before children, then by place among the siblings.
    /// </summary>
    internal bool ComesBefore(Transform other)
    {
        if (IsBelow(other))
            return false;
        if (other.IsBelow(this))
            return true;
        Transform a = this, b = other;
        while (a.Parent != null && !other.IsBelow(a.Parent))
            a = a.Parent;
        while (b.Parent != null && !IsBelow(b.Parent))
            b = b.Parent;
        return a.SiblingIndex < b.SiblingIndex;
    }

    public bool IsBelow(Transform other)
    {
        for (var t = this; t != null; t = t.Parent)
            if (t == other)
                return true;
        return false;
    }

    private protected virtual Vector3 GetLocalPosition() => _position;

    private protected virtual void SetLocalPosition(Vector3 position) => _position = position;

    private protected virtual void OnPlaced() { }

    private protected void MarkMoved()
    {
        if (_isWorldOld)
            return;   // then all below are old too
        _isWorldOld = true;
        foreach (var child in _children)
            child.MarkMoved();
    }

    /// <summary>Reads the shorthands: "angle" turns about z; "angles" and "position" are as in the properties.</summary>
    public virtual bool Read(string name, string value)
    {
        switch (name)
        {
            case "position":
                var n = ContentValues.Numbers(value, 2, 3);
                SetLocalPosition(new(n[0], n[1], n.Length > 2 ? n[2] : 0));
                return true;
            case "angle":
                _rotation = Angles.ToRotation(new(0, 0, ContentValues.Numbers(value, 1, 1)[0]));
                return true;
            case "angles":
                var a = ContentValues.Numbers(value, 3, 3);
                _rotation = Angles.ToRotation(new(a[0], a[1], a[2]));
                return true;
            case "scale":
                var s = ContentValues.Numbers(value, 1, 3);
                _scale = s.Length == 1 ? new(s[0], s[0], 1) : new(s[0], s[1], s.Length > 2 ? s[2] : 1);
                return true;
            default:
                return false;
        }
    }

    void IAuthoredHooks.AfterFill()
    {
        OnPlaced();
        MarkMoved();
    }
}

/// <summary>Turns between rotations and degrees about the axes (about z first, then x, then y).</summary>
public static class Angles
{
    const float Degree = MathF.PI / 180;

    public static Quaternion ToRotation(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * Degree, degrees.X * Degree, degrees.Z * Degree);

    public static Vector3 Of(Quaternion q)
    {
        var m = Matrix4x4.CreateFromQuaternion(q);
        var sinX = Math.Clamp(-m.M32, -1, 1);
        float x = MathF.Asin(sinX), y, z;
        if (MathF.Abs(sinX) > 0.999999f)
            (y, z) = (0, MathF.Atan2(-m.M21, m.M11));
        else
            (y, z) = (MathF.Atan2(m.M31, m.M33), MathF.Atan2(m.M12, m.M22));
        return new(Wrap(x / Degree), Wrap(y / Degree), Wrap(z / Degree));
    }

    static float Wrap(float degrees)
    {
        if (MathF.Abs(degrees) < 1e-4f)
            return 0;
        return degrees < 0 ? degrees + 360 : degrees;
    }
}
