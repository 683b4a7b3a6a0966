namespace Engine;

/// <summary>
/// Something that walks through the areas of the world. It moves with the fixed steps and is drawn in between them,
/// so that its way looks smooth at any frame rate.
/// </summary>
public sealed class KinematicBody : Behaviour
{
    Vector3 _from, _position, _shown;
    Vector3? _target;

    /// <summary>The place where the last step put the body. Setting it takes the body there at once.</summary>
    public Vector3 Position
    {
        get => IsElsewhere ? Transform.Position : _position;
        set
        {
            _target = null;
            Place(value);
        }
    }

    /// <summary>Sends the body to a place with the next fixed step.</summary>
    public void MoveTo(Vector3 position) => _target = position;

    /// <summary>Whether other code has moved the object since it was last drawn.</summary>
    bool IsElsewhere => Transform.Position != _shown;

    internal void Step()
    {
        // Whoever stands still costs nothing: setting a place moves all that hangs on it.
        if (_target == null && _from == _position && _position == _shown && !IsElsewhere)
            return;
        var from = Position;
        Place(_target ?? from);
        _from = from;
        _target = null;
    }

    /// <summary>Draws the body on its way, by how much of the present step has passed.</summary>
    internal void Show(float phase)
    {
        if (_from == _position || IsElsewhere)
            return;
        Transform.Position = Vector3.Lerp(_from, _position, phase);
        _shown = Transform.Position;
    }

    void Place(Vector3 position)
    {
        Transform.Position = position;
        _from = position;
        _position = position;
        _shown = Transform.Position;
    }

    protected internal override void OnEnable()
    {
        Place(Transform.Position);
        Colliders.Add(this);
    }

    protected internal override void OnDisable()
    {
        Colliders.Remove(this);
        Position = Position;
    }
}
