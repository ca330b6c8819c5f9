using System.Collections;

namespace Vellaro.Match3.Types
{
    /// <summary>Phase of the bubble that collects a turn's points.</summary>
    public enum ScoreState
    {
        None = 0,
        IsApplying = 1,

        /// <summary>Set by scripts only.</summary>
        Applyed = 2,
        OpenCircle = 3,
        Waiting = 4,
        Apply = 5,
        CloseCircle = 6,
    }
}

namespace Vellaro.Match3.Views
{
    using Vellaro.Match3.Types;

    /// <summary>The bubble beside a side's score, where points collect before they go into the total. Points that arrive while it
    /// empties are reported, not lost: the panel's script adds them.</summary>
    public class UIPreScoreView : Component
    {
        [Field] private Label? _preText;
        [Field] private Vector3 _largeScale = new(1.2f);
        [Field] private float _animLongDuration = 0.2f;
        [Field] private float _animShortDuration = 0.1f;
        [Field] private float _closeInterval = 1f;

        private bool _isStart;
        private int _preScore;
        private Tween? _applyScoreTweener;
        private Tween? _execApplyScoreTweener;
        private Tween? _backSeq;

        public ScoreState ScoreState;

        public void Init()
        {
            _isStart = false;
            _preScore = 0;
        }

        public int GetScore() => _preScore;
        public void SetScore(int score) => _preScore = score;
        public float GetDuration() => _animLongDuration + _animShortDuration;

        public void CollectScore(int score)
        {
            if (!_isStart)
            {
                _isStart = true;
                PopIn();
                _preScore = 0;
            }
            ExecCollectScore(score);
        }

        public void ApplyScore()
        {
            _applyScoreTweener?.Kill();
            _execApplyScoreTweener?.Kill();
            _backSeq?.Kill();
            _applyScoreTweener = TansyTools.Instance.DOLateExec(0.3f, () =>
            {
                ExecApplyScore();
                ScoreState = ScoreState.IsApplying;
            });
        }

        private void ExecCollectScore(int score)
        {
            switch (ScoreState)
            {
                case ScoreState.None:
                    _preScore += score;
                    ShowNumber(_preScore);
                    break;
                case ScoreState.IsApplying:
                    Routines.Start(ReportLater());
                    break;
                case ScoreState.Applyed:
                    SignalBus.OnUnExpectedScoreAdded?.Invoke();
                    break;
            }
        }

        private IEnumerator ReportLater()
        {
            yield return Wait.Until(() => ScoreState != ScoreState.IsApplying);
            SignalBus.OnUnExpectedScoreAdded?.Invoke();
        }

        private void ExecApplyScore()
        {
            var score = _preScore;
            _execApplyScoreTweener?.Kill();
            _execApplyScoreTweener = Tween.Value(score, 0f, GetDuration(), v =>
            {
                _preScore = (int)MathF.Round(v);
                ShowNumber(_preScore);
            });
            _backSeq?.Kill();
            _backSeq = PopOut(0.1).OnComplete(() =>
            {
                _execApplyScoreTweener?.Kill();
                _isStart = false;
                _preScore = 0;
                ScoreState = ScoreState.None;
                TansyTools.Instance.DOLateExec(0.1f, CloseAgain);
            });
        }

        /// <summary>A bubble that has reappeared in the meantime stays if it has new points; an empty one closes.</summary>
        private void CloseAgain()
        {
            if (!Exists || _preScore > 0 || Transform.LocalScale.X <= 0f)
                return;
            _isStart = false;
            _backSeq?.Kill();
            _backSeq = PopOut(0);
        }

        private void DecreaseScore() => ScoreState = ScoreState.Apply;

        private void OpenScoreBack()
        {
            ScoreState = ScoreState.OpenCircle;
            PopIn().OnComplete(CheckScores);
        }

        private void CheckScores() => Routines.Start(CloseLater());

        private IEnumerator CloseLater()
        {
            ScoreState = ScoreState.Waiting;
            yield return Wait.Seconds(_closeInterval);
            CloseScoreBack();
        }

        private void CloseScoreBack()
        {
            ScoreState = ScoreState.CloseCircle;
            Transform.LocalScale = Vector3.One;
            Object.SetActive(true);
            PopOut(0).OnComplete(() => Object.SetActive(false));
        }

        private Tween PopIn()
        {
            Transform.LocalScale = Vector3.Zero;
            Object.SetActive(true);
            return Sequence.Create()
                .Append(Transform.ScaleTo(_largeScale, _animLongDuration).SetEase(Ease.Linear))
                .Append(Transform.ScaleTo(Vector3.One, _animShortDuration).SetEase(Ease.Linear));
        }

        private Tween PopOut(double delay) => Sequence.Create()
            .AppendInterval(delay)
            .Append(Transform.ScaleTo(_largeScale, _animShortDuration).SetEase(Ease.Linear))
            .Append(Transform.ScaleTo(Vector3.Zero, _animLongDuration).SetEase(Ease.Linear));

        private void ShowNumber(int score)
        {
            if (_preText.Alive())
                _preText.Text = score.ToString();
        }
    }
}
