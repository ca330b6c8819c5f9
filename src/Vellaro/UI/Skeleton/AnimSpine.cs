namespace Vellaro.Match3.Views
{
    /// <summary>A figure in the world that idles until told otherwise.</summary>
    public class AnimSpine : Component
    {
        /// <summary>After these animations a figure returns to idling by itself.</summary>
        internal static readonly string[] ReturnsToIdle = ["Skill_01", "walk", "hello", "hello3"];

        public Figure? SkeletonAnim;
        private bool _hasCallback;

        public void AddCompleteAnim()
        {
            if (_hasCallback || !SkeletonAnim.Alive())
                return;
            SkeletonAnim.Completed += OnAnimationComplete;
            _hasCallback = true;
        }

        public void PlayAnim(string anim, bool isLoop) => SkeletonAnim.OrNone()?.SetAnimation(0, anim, isLoop);
        public void PauseAnim() => SetSpeed(0f);
        public void ContinueAnim() => SetSpeed(1f);

        protected override void OnCreated()
        {
            SkeletonAnim = GetComponent<Figure>();
            SkeletonAnim?.SetToSetupPose();
            SkeletonAnim?.ClearTracks();
            PlayAnim("idle", true);
        }

        protected override void OnDestroyed()
        {
            if (_hasCallback && SkeletonAnim != null)
                SkeletonAnim.Completed -= OnAnimationComplete;
        }

        private void OnAnimationComplete(int track, string animation)
        {
            if (ReturnsToIdle.Contains(SkeletonAnim!.Current()))
                PlayAnim("idle", true);
        }

        private void SetSpeed(float speed)
        {
            if (SkeletonAnim.Alive())
                SkeletonAnim.TimeScale = speed;
        }
    }
}

namespace Vellaro.Tools
{
    public class SpineAnimationPairs
    {
        public string Name = "";
        public float Duration;
    }

    /// <summary>The durations of a figure's animations, for code that waits for them.</summary>
    public class SpineAnimationStates : Component
    {
        [Field] private List<SpineAnimationPairs> m_animationStates = [];

        public float GetDuration(string animation) => m_animationStates.Find(s => s.Name == animation)?.Duration ?? 0f;
    }
}
