namespace Vellaro.Match3.Datas;

// The look of one ladder event: a picture name for each part of its screens.

public class PapaLadderConfig
{
    public int Id { get; internal set; }
    public string? Name { get; internal set; }
    public string? MainEnterBtn { get; internal set; }
    public string? title { get; internal set; }
    public string? Integral { get; internal set; }
    public string? bg { get; internal set; }
    public string? PullUp { get; internal set; }
    public string? PullUpFill { get; internal set; }
    public string? PullUpBtn { get; internal set; }
    public string? PullUpArrow { get; internal set; }
    public string? PullUpText { get; internal set; }
    public string? ProgressBG { get; internal set; }
    public string? ProgressFull { get; internal set; }
    public string? ProgressPoint { get; internal set; }
    public string? ProgressPoint_OK { get; internal set; }
    public string? ProgressNode { get; internal set; }
    public string? ProgressNode_Ok { get; internal set; }
    public string? ProgressAcross { get; internal set; }
    public string? ProgressAcross_Ok { get; internal set; }
    public string? ProgressRate { get; internal set; }
    public string? PHB_D1Bg { get; internal set; }
    public string? PHB_D1Text { get; internal set; }
    public string? PHB_Top { get; internal set; }
    public string? PHB_Bg { get; internal set; }
    public string? PullUp_img { get; internal set; }
    public string? Bottom_img { get; internal set; }
    public string? FixM_img { get; internal set; }
    public string? Fly_L { get; internal set; }
    public string? Fly_R { get; internal set; }
}
