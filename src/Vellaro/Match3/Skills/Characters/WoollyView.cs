using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>All pieces of a chosen colour hop onto their neighbours, which take on that colour. Then all special pieces go off.</summary>
public class WoollyView() : PickingSkillView("Music_Ballerina.mp3", "Skill_Ballerina_1.wav", "Skill_Ballerina_2.wav")
{
    private const int LightOrder = 119;
    private const int TargetOrder = 120;
    private const int PieceOrder = 118;
    private static readonly (int X, int Y)[] Ways = [(-1, 0), (1, 0), (0, -1), (0, 1)];

    [Field] private float _backShowDelay = 0.2f;
    [Field] private float _moveDelay = 0.5f;
    [Field] private float _jumpDelay = 1.5f;
    [Field] private float _endDelay;
    [Field] private Ease _moveEase = Ease.InQuad;
    [Field] private Vector3 _itemScale = Vector3.One;
    [Field] private float _itemScaleDuration = 0.2f;

    private float HopSeconds => 2f * _moveDelay + _jumpDelay + 2f * _itemScaleDuration;

    /// <summary>Swipes are ignored while a colour is being chosen.</summary>
    public override void StartCheckingClick()
    {
        base.StartCheckingClick();
        if (_inputManager.Alive())
            (_inputManager.OnSwipe, _inputManager.OnSwipeDir) = (null, null);
    }

    public override void FinishCard()
    {
        base.FinishCard();
        GiveSwipesBack();
    }

    public override void CancelCard()
    {
        base.CancelCard();
        GiveSwipesBack();
    }

    protected override bool IsPickable(CellView cell) => base.IsPickable(cell) && cell.MatchItem!.ColorType != ColorType.Color12;

    protected override IEnumerator IEActOn(CellView cell)
    {
        yield return Wait.Seconds(_backShowDelay);
        _levelPresenter.ShowSkillMask();
        Routines.Start(IEShowPortraitAnim(), Object);
        _levelPresenter.StopMaskTweener();
        _levelPresenter.FadeShowMask(0f);
        var colour = cell.MatchItem!.ColorType;
        var hoppers = _gridPresenter.ExistingCells.FindAll(c => c.MatchItem is { } piece && piece.ColorType == colour && piece.ItemType != ItemType.Bean);
        foreach (var hopper in hoppers)
        {
            hopper.MatchItem!.SetOrder(TargetOrder);
            Carry(hopper.MatchItem, Light(hopper, ColorType.None, LightOrder));
        }
        yield return Wait.Seconds(_sceneAnimDelay + 1.5f);

        yield return Wait.Seconds(0.1);
        foreach (var way in Ways)
        {
            Sound("Skill_Ballerina_2");
            foreach (var hopper in hoppers)
                Hop(hopper, way, colour);
            yield return Wait.Seconds(HopSeconds);
        }
        yield return Wait.Seconds(2f * _jumpDelay + 0.2f);
        Run.End();
        foreach (var hopper in hoppers)
            hopper.MatchItem?.SetOrderDefault();
        yield return Wait.Seconds(0.6);
        SettleThen(IEContinueSkill);
    }

    private IEnumerator IEContinueSkill()
    {
        yield return IEExplodeSpecials("", 0.1f, 0.5f, "");
        HidePortrait();
        yield return Wait.Seconds(_endDelay);
        FinishCard();
    }

    /// <summary>Hops there and back. The neighbour changes colour when the piece lands on it.</summary>
    private void Hop(CellView cell, (int X, int Y) way, ColorType colour)
    {
        if (cell.MatchItem?.transform is not { Exists: true } piece)
            return;
        var (home, neighbour) = (cell.Position, _gridPresenter[cell.X + way.X, cell.Y + way.Y]);
        var pitch = (_gridPresenter.ExistingCells[^1].Position - _gridPresenter.ExistingCells[0].Position) / new Vector3(_gridPresenter.Width - 1, _gridPresenter.Height - 1, 1f);
        var there = neighbour?.Position ?? home + new Vector3(way.X * MathF.Abs(pitch.X), -way.Y * MathF.Abs(pitch.Y), 0f);
        Kept(Sequence.Create().Append(piece.MoveTo(there, _moveDelay).SetEase(_moveEase)).AppendInterval(2f * _itemScaleDuration)
            .Append(piece.MoveTo(home, _moveDelay).SetEase(_moveEase)).BindTo(piece.Object));
        Kept(Sequence.Create().Append(piece.ScaleTo(_itemScale, _moveDelay)).Append(piece.ScaleTo(Vector3.One, _itemScaleDuration))
            .Append(piece.ScaleTo(_itemScale, _itemScaleDuration)).AppendInterval(_moveDelay).Append(piece.ScaleTo(Vector3.One, _itemScaleDuration)).BindTo(piece.Object));
        if (way.X != 0)
            Kept(Sequence.Create().Append(piece.RotateTo(new Vector3(0f, 0f, 10f * way.X), _moveDelay)).Append(piece.RotateTo(Vector3.Zero, _moveDelay)).BindTo(piece.Object));
        After(_moveDelay, () => CreatItem(neighbour, colour));
    }

    private void CreatItem(CellView? cell, ColorType colour)
    {
        if (cell?.MatchItem is not { } old || old.ColorType == colour || old.ColorType == ColorType.None || old.ItemType is ItemType.Crown
            or ItemType.Treasure or ItemType.Monster or ItemType.Bean or ItemType.Crystal or ItemType.Butterfly or ItemType.Diamond)
            return;
        // Some pieces don't exist in every colour; those stay as they are.
        if (_itemPresenter.CreateItem(cell, old.ItemType, colour, old.Cover?.CoverType ?? CoverType.None, old.Direction, false) is not { } made)
            return;
        Leave(old, "");
        made.PlayAnim("Showup");
        made.SetOrder(PieceOrder);
    }

    private void GiveSwipesBack()
    {
        _levelPresenter.BindInputSwipe();
        _levelPresenter.BindInputSwipeDir();
    }
}
