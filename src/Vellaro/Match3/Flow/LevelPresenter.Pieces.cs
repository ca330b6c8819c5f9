namespace Vellaro.Match3.Presenters;

/// <summary>Pieces that move outside a turn: shuffles rearrange them all, and the bones of skulls fly to new pieces.</summary>
public partial class LevelPresenter
{
    private const float Step = 0.4f;
    private const float FlightSeconds = 0.5f;
    private const float LandingSeconds = 0.3f;

    private readonly List<SkullGo> _skullGos = [];

    /// <summary>Bones are waiting that a skill's skulls have left.</summary>
    public bool HasSkillSkulls => _skullGos.Exists(s => s.IsCreatedBySkill);

    public void ClearSkullGos()
    {
        _skullGos.ForEach(skull => LateRemoveTsfm(skull.Go, 0.3f));
        _skullGos.Clear();
    }

    public void CreateSkulls(params CellView[] skullCells)
    {
        foreach (var cell in skullCells)
        {
            if (cell.MatchItem is not SkullItemView skull)
                continue;
            _skullGos.Add(new SkullGo { Go = FXPresenter.OrNone()?.CreateRotatedBone(cell.Position), IsCreatedBySkill = skull.IsCreatedBySkill });
            skull.IsCreatedBySkill = false;
        }
    }

    /// <summary>False when no bones are waiting.</summary>
    public bool FlySkulls()
    {
        if (_skullGos.Count == 0)
            return false;
        var targets = Match3Util.FindProperPreSkulls(_skullGos.Count) ?? [];
        while (_skullGos.Count > targets.Count)
        {
            LateRemoveTsfm(_skullGos[0].Go, 0.3f);
            _skullGos.RemoveAt(0);
        }
        for (var i = 0; i < targets.Count; i++)
            FlySkull(_skullGos[i].Go, targets[i]);
        _skullGos.Clear();
        return true;
    }

    /// <summary>Returns how many seconds to wait for it. Holes and empty cells stay as they are.</summary>
    public float ShuffleItems(bool isImmediately, int shuffleState)
    {
        if (BattleInfo.InitInfo is not { } start)
            return 0.1f;
        var colours = ItemPresenter.ShuffleDatas(ReadColours(), start.colorNum, GridPresenter.Width, GridPresenter.Height, shuffleState);
        Deal(colours);
        if (!isImmediately)
            foreach (var cell in GridPresenter.ExistingCells)
                if (cell.MatchItem?.transform is { Exists: true } piece)
                    Glide(piece, cell.Position);
        return 0.85f;
    }

    /// <summary>Indexed by column and row; 0 where there is no piece.</summary>
    internal int[,] ReadColours()
    {
        var colours = new int[GridPresenter.Width, GridPresenter.Height];
        foreach (var cell in GridPresenter.ExistingCells)
            colours[cell.X, cell.Y] = (int)(cell.MatchItem?.ColorType ?? 0);
        return colours;
    }

    /// <summary>Each cell with a piece gets the first remaining piece of its given colour.</summary>
    internal void Deal(int[,] colours)
    {
        var cells = GridPresenter.ExistingCells.FindAll(c => c.MatchItem != null);
        var items = cells.ConvertAll(c => c.MatchItem!);
        foreach (var cell in cells)
        {
            var item = items.Find(i => (int)i.ColorType == colours[cell.X, cell.Y]) ?? items[0];
            items.Remove(item);
            (item.Cell, cell.MatchItem) = (cell, item);
        }
    }

    /// <summary>Steps back, overshoots a little, and moves into place.</summary>
    private static void Glide(Transform piece, Vector3 to)
    {
        var way = to - piece.Position;
        way = way.Length() <= 0.00001f ? Vector3.Zero : Vector3.Normalize(way) * Step;
        Sequence.Create()
            .Append(piece.MoveTo(piece.Position - way, 0.2))
            .Append(piece.MoveTo(to + way, 0.4))
            .Append(piece.MoveTo(to, 0.2))
            .BindTo(piece.Object);
    }

    private static void LateRemoveTsfm(SceneObject? go, float duration)
    {
        if (go.Alive())
            go.Transform.ScaleTo(0f, duration).SetEase(Ease.Linear).OnComplete(() => EngineObject.Destroy(go));
    }

    private void HandleExplodeSkull(CellView cell) => CreateSkulls(cell);

    private void FlySkull(SceneObject? bone, CellView target)
    {
        SignalBus.OnPlayAudioOnce?.Invoke("Skill_Skeleton_2", 0.2f);
        if (bone.Alive())
            Sequence.Create()
                .Append(bone.Transform.MoveTo(target.Position, FlightSeconds).SetEase(Ease.Linear))
                .Join(bone.Transform.ScaleTo(new Vector3(1.5f, 1.5f, 1f), FlightSeconds).SetEase(Ease.Linear))
                .Append(bone.Transform.ScaleTo(new Vector3(0.5f, 0.5f, 1f), LandingSeconds).SetEase(Ease.Linear))
                .BindTo(bone).OnComplete(() => EngineObject.Destroy(bone));
        _tansyTools.DOLateExec(FlightSeconds + LandingSeconds, Object, () =>
        {
            // The battle may have ended in the meantime.
            if (_match3Controller.IsEndState() || target.MatchItem is not { } replaced)
                return;
            SignalBus.OnPlayAudioOnce?.Invoke("Skill_Skeleton_3", 0.2f);
            if (ItemPresenter.CreateItem(target, ItemType.Skull, replaced.ColorType, CoverType.None, Direction.None, false) is { } skull)
            {
                skull.SetOneTurn(replaced);
                skull.PlayAnim("Showup");
            }
            replaced.RemoveItem();
        });
    }
}
