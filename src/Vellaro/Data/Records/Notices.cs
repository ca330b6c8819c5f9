namespace Vellaro.Match3.Datas;

// Announcements.

public class SNoticeInfoParam : SCommonParam
{
    public string? language;
}

public class SNotificationData
{
    public List<NotificationItem>? before, after;
}

public class NotificationItem
{
    public int id;
    public string? title, content;
    public int type, version;
}

public class NoticeInfoData
{
    public string? version;
    public bool forceShow, forceUpdate;
    public List<NoticeInfoItem>? notifications;
}

public class NoticeInfoItem
{
    public string? title;
    public int type;
    public string? content;
}
