using System.Collections;
using System.Linq;
using Engine;

namespace Game.World;

/// <summary>A machine of the lively café that keeps its places filled.</summary>
sealed class LivelyMachine : Behaviour
{
    Animator _animator = null!;
    SpriteRenderer[] _places = [];

    /// <summary>The name of its picture, such as "items/waffle-2".</summary>
    public string Product { get; set; } = "";

    public string Sound { get; set; } = SoundSystem.SilentEvent;

    public float Period { get; set; } = 4;

    public LivelyHints Hints { get; set; } = null!;

    public int Ready { get; private set; }

    public Vector3 ServicePoint => Transform.Find("WaiterPoint")!.Position;

    protected override void OnStart()
    {
        _animator = SceneObject.Get<Animator>()!;
        _places = [.. Enumerable.Range(1, 3).Select(i => Transform.Find("Slot" + i)).OfType<Transform>().Select(t => t.SceneObject.Get<SpriteRenderer>()!)];
        _animator.SetInteger("Slots", _places.Length);
        Show(_places.Length);
        Run(Work());
    }

    public void Take()
    {
        _animator.SetTrigger("Click");
        Show(Ready - 1);
    }

    IEnumerator Work()
    {
        while (true)
        {
            while (Ready == _places.Length)
                yield return null;
            var sound = SoundSystem.CreateInstance(Sound);
            sound.Start();
            _animator.SetBool("IsWorking", true);
            var timer = Hints.ShowTimer(Transform.Parent!.Find("Timer")!);
            for (var worked = 0f; worked < Period; worked += Time.Delta)
            {
                timer.Fill(worked / Period);
                yield return null;
            }
            timer.Hide();
            _animator.SetBool("IsWorking", false);
            sound.SetParameter("Stop", 1);
            sound.Release();
            Sounds.Play("event:/Equipment/Ready");
            Show(Ready + 1);
            SceneObject.Find("Produced")!.GetInChildren<ParticleSystem>()!.Play();
        }
    }

    void Show(int ready)
    {
        Ready = ready;
        _animator.SetInteger("Available", ready);
        for (var i = 0; i < _places.Length; i++)
            _places[i].Sprite = i < ready ? SpriteLibrary.Find(Product) : null;
    }
}
