using Binding;

namespace DevTools.Gallery;

/// <summary>Gallery: controls that write into a view model, as in the player's settings.</summary>
public sealed class PlayerPage : BaseBindingBehaviourTarget
{
    readonly StringProperty _name = new("Anna");
    readonly BoolProperty _isMusicOn = new(true);
    readonly BoolProperty _isSoundOn = new();
    readonly FloatProperty _volume = new(0.6f);
    readonly IntProperty _percent = new(60);
    readonly CommandProperty _save = new();
    readonly CommandIntProperty _chooseFace = new();
    readonly IntProperty _face = new(1);
    readonly StringProperty _message = new("Who runs the café?");

    protected override void OnWake()
    {
        _volume.Subscribe(volume => _percent.Value = (int)MathF.Round(volume * 100));
        _chooseFace.Subscribe(face => _face.Value = face);
        _save.Subscribe(_ => _message.Value = $"Welcome, {_name.Value}!");
    }

    /// <summary>Takes all changes back. A button of the page calls it.</summary>
    public void Restore()
    {
        _name.Value = "Anna";
        _isMusicOn.Value = _isSoundOn.Value = true;
        _volume.Value = 0.6f;
        _face.Value = 1;
    }
}
