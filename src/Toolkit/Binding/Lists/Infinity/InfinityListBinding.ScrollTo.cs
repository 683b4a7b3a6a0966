using Varnholt.Tools;

namespace Binding;

partial class InfinityListBinding
{
    enum ScrollToState
    {
        AwaitingLaunch = 0,
        InProcess = 1,
        Finished = 2,
    }

    enum ScrollToSource
    {
        /// <summary>The list follows its end by itself.</summary>
        Autoscroll = 0,
        UserCommand = 1,
    }

    /// <summary>Brings an element to the middle of the window, as far as the ends of the list allow.</summary>
    sealed class ScrollToAnimator(InfinityListBinding owner)
    {
        const float ShortestTime = 0.5f, LongestTime = 1;

        readonly PhaseTimeController _timer =
            new(PhaseControllerTimerMode.UnscaledTime, PhaseControllerWorkMode.Once, 1, suspended: true);

        ScrollToState _state = ScrollToState.Finished;
        EaseType _ease;
        int _index;
        float _duration, _start, _target;
        bool _isAtEnd;

        /// <summary>Whether the list stays at its end, whatever is added: once the end was seen, and until somebody scrolls.</summary>
        public bool IsAtEnd => _isAtEnd = _isAtEnd || owner.ContentPosition > owner._contentLength - owner.ViewportLength - 1;

        /// <summary>Begins to scroll to an element.</summary>
        /// <param name="duration">Seconds; negative ones follow from the way, 0 jumps at once.</param>
        public void Request(ScrollToSource source, int index, float duration, EaseType ease)
        {
            if (source == ScrollToSource.Autoscroll && !owner._autoScroll)
                return;
            _state = ScrollToState.AwaitingLaunch;
            _index = index;
            _duration = duration;
            _ease = ease == EaseType.Unknown ? EaseType.EaseOutBack : ease;
            // Rows cannot be measured while the list is switched off, nor while it is still changing.
            if (duration != 0 || source == ScrollToSource.Autoscroll || !owner.IsActiveAndEnabled)
                return;
            owner.MeasureAndLayout();
            TryLaunch();
        }

        public void TryLaunch()
        {
            if (_state != ScrollToState.AwaitingLaunch || !owner.HasViewport())
                return;
            if (_index < 0 || _index >= owner.Count || owner._scrollController.IsScrollbarDragged)
            {
                _state = ScrollToState.Finished;
                return;
            }
            ComputeTarget();
            _start = owner.ContentPosition;
            owner._scrollController.StopMovement();
            if (Math.Abs(_duration) <= MathTools.Epsilon)
                Jump();
            else
                Launch();
        }

        void Jump()
        {
            _state = ScrollToState.Finished;
            _timer.Reset();
            owner.ContentPosition = _target;
            owner._anchorIndex = None;
            owner.RebuildElements(false);
        }

        void Launch()
        {
            _state = ScrollToState.InProcess;
            if (_duration < 0)
                _duration = Math.Clamp(Math.Abs((_target - _start) / owner._contentLength), ShortestTime, LongestTime);
            _timer.Length = _duration;
            _timer.Reset();
            _timer.Play();
        }

        public void ComputeTarget()
        {
            if (owner.Count == 0)
            {
                _target = 0;
                return;
            }
            int index = Math.Clamp(_index, 0, owner.Count - 1);
            float free = owner.ViewportLength - owner.SizeAt(index);
            _target = Math.Clamp(owner._offsets[index] - free / 2, 0, Math.Max(0, owner._contentLength - owner.ViewportLength));
        }

        public void Tick()
        {
            if (_state != ScrollToState.InProcess)
                return;
            if (!_timer.IsActive || owner._scrollController.IsScrollbarDragged)
            {
                _state = ScrollToState.Finished;
                return;
            }
            float phase = Math.Clamp(Phase.Ease(_timer.GetPhase(), _ease), 0, 1);
            owner.ContentPosition = _start + (_target - _start) * phase;
        }

        public void Stop()
        {
            _timer.Reset();
            _isAtEnd = false;
            _state = ScrollToState.Finished;
        }
    }
}
