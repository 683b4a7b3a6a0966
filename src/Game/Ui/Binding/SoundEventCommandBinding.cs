using Binding;
using Core.Bindings.Components;
using Engine;
using SVCore;

namespace Serventa.Lumo.Bindings;

/// <summary>Plays a sound each time the command is invoked.</summary>
public class SoundEventCommandBinding : BaseBinding<CommandProperty>
{
    public EventReference Event;

    bool _isSuppressed;

    protected override void OnForceUpdate()
    {
        _isSuppressed = true;
        try
        {
            base.OnForceUpdate();
        }
        finally
        {
            _isSuppressed = false;
        }
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (!_isSuppressed)
            SoundController.Instance?.Play2DSound(Event);
    }
}
