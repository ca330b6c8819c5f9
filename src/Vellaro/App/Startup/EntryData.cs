namespace Vellaro.Match3.Controllers;

public partial class MainLoadingController
{
    /// <summary>The entry service's reply: where the servers are, who may start, and which content is current.</summary>
    public class EntryData
    {
        public AnnouncementDatas? announcement { get; set; }
        public string? countryCode { get; set; }
        public ResourceData? resource { get; set; }
        public ServerData? servers { get; set; }

        /// <summary>The reply's HTTP headers, as JSON.</summary>
        public string? header { get; set; }
        public bool fbiap { get; set; }
    }

    public class AnnouncementDatas
    {
        public List<AnnouncementData>? announcements { get; set; }
        public long available_time { get; set; }
    }

    public class AnnouncementData
    {
        public string? id { get; set; }
        public string? title { get; set; }
        public string? content { get; set; }
        public string? type { get; set; }
    }

    public class ResourceData
    {
        public string? catalog_url { get; set; }
        public string? version { get; set; }
    }

    public class ServerData
    {
        public string? account { get; set; }
        public string? gateway { get; set; }
        public string? hall { get; set; }

        /// <summary>The oldest program version that may start.</summary>
        public string? min_version { get; set; }
    }
}
