/*
 * Polls the pointer on every update, and when a horizontal sweep ends far enough from its start,
 * calls OnLeftDrug or OnRighrDrug. The owner keeps CurretPage and MaxPage current, and sets
 * CanMove again after a turn.
 */
namespace Vellaro.Match3.Views;

/// <summary>Turns the pages of a book when one finger sweeps across.</summary>
public class UIBookDrugArea : MonoBase, IPointerHandler
{
    private const float LeastWay = 100f;

    private Vector2 _startTouchPos;
    private bool isMove;

    public bool CleanMask = true, CanMove = true;
    public Action? OnLeftDrug, OnRighrDrug;
    public int CurretPage, MaxPage;

    /// <summary>A swipe that begins on a sticker doesn't press it.</summary>
    public PointerSignal Handles => PointerSignal.AllDrags;

    public void OnPointer(PointerSignal signal, PointerEvent e) { }

    protected override void OnUpdate()
    {
        // A second finger or a block drops the sweep, so it can't end as a turn later.
        if (!CanMove || !CleanMask || Pointer.Touches.Count > 1)
        {
            isMove = false;
            return;
        }
        if (Pointer.IsDown && !isMove)
            (isMove, _startTouchPos) = (true, Pointer.Position);
        if (Pointer.IsDown || !isMove)
            return;
        isMove = false;
        var way = Pointer.Position.X - _startTouchPos.X;
        if (way >= LeastWay && CurretPage >= 1)
            Turn(OnLeftDrug);
        else if (way <= -LeastWay && CurretPage <= MaxPage - 1)
            Turn(OnRighrDrug);
    }

    private void Turn(Action? turn)
    {
        // Cleared before the callback, so a callback may set it again itself.
        CanMove = false;
        turn?.Invoke();
    }
}
