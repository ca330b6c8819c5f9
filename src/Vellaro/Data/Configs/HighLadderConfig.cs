namespace Vellaro.Match3.Datas;

// Steps of the high ladder.

public class HighLadderConfigs
{
    public List<HighLadderConfig>? configs { get; set; }
}

public class HighLadderConfig
{
    public int id { get; set; }
    public int crown { get; set; }
    public string? item { get; set; }
    public string? rwd { get; set; }
    public string? info { get; set; }
    public int n_type { get; set; }
    public string? home_display { get; set; }
    public string? s_bg { get; set; }
    public int n_crown { get; set; }
    public string? icon { get; set; }
    public string? h_bg { get; set; }
    public string? title { get; set; }
    public string? nextprize { get; set; }
    public string? home_seat { get; set; }
    public string? home_seasonLogo { get; set; }
    public HighLadderType e_n_type => (HighLadderType)n_type;
}

public enum HighLadderType { None, HighLadderData, SeasonData, OnlyShow }
