using Binding;
using Core.Bindings.Components;
using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>Plays a sound each time the command is invoked.</summary>
public class SoundEventCommandBinding : BaseBinding<CommandProperty>
{
    public EventReference Event;

    protected override void OnValueUpdated(bool instant) => SoundController.Instance?.Play2DSound(Event);
}
