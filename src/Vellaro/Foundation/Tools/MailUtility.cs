/*
 * Builds a mail with attachments and sends it in the background. SendMail has Write build the
 * message and hands it to SmtpClient; when sending ends, Finish queues Complete on the main
 * thread, which raises OnMailSent. An exception before sending begins is only logged, so
 * OnMailSent reports on sends that were started. An instance has a single OnMailSent for all its
 * mails, and the bool does not tell which mail it speaks of.
 */
using System.ComponentModel;
using System.Net;
using System.Net.Mail;
using System.Net.Mime;

namespace Vellaro.Tools;

/// <summary>Sends mail through a server that proves its identity. The password is kept only for the duration of the call.</summary>
public class MailUtility
{
    private static MailUtility? _instance;

    /// <summary>Whether the mail was sent; called on the main thread.</summary>
    public Action<bool>? OnMailSent;

    public static MailUtility CreateInstance() => _instance ??= new();
    public static MailUtility? GetInstance() => _instance;
    public static void DestroyInstance() => _instance = null;

    public void SendMail(string title, string content, string fromMail, string pwd, string toMail, string server, int port,
        string[]? attachments, string[]? receivers)
    {
        SmtpClient? client = null;
        MailMessage? mail = null;
        try
        {
            // toMail comes first; null receivers or attachments count as none.
            mail = Write(title, content, fromMail, [toMail, .. receivers ?? []], attachments ?? []);
            client = new SmtpClient(server, port) { EnableSsl = true, Credentials = new NetworkCredential(fromMail, pwd) };
            // Mail and client must live until sending has ended, so they are disposed here and not
            // after SendAsync, which returns at once. Disposing the mail also closes its attached
            // files.
            client.SendCompleted += (_, end) =>
            {
                mail.Dispose();
                client.Dispose();
                Finish(end);
            };
            client.SendAsync(mail, "userToken");
        }
        catch (Exception e)
        {
            mail?.Dispose();
            client?.Dispose();
            VLDebug.LogError(e.GetBaseException().Message);
        }
    }

    internal static MailMessage Write(string title, string content, string from, string[] to, string[] files)
    {
        var mail = new MailMessage { From = new(from), Subject = title, Body = content };
        foreach (var receiver in to)
            mail.To.Add(new MailAddress(receiver));
        foreach (var path in files)
        {
            var file = new FileInfo(Folders.Readable(path));
            // Opens the file, so a missing one throws here and ends in SendMail's catch.
            var about = new Attachment(file.FullName, MediaTypeNames.Application.Octet);
            var times = about.ContentDisposition!;
            (times.CreationDate, times.ModificationDate, times.ReadDate) = (file.CreationTime, file.LastWriteTime, file.LastAccessTime);
            mail.Attachments.Add(about);
        }
        return mail;
    }

    /// <summary>Called on whichever thread sent the mail.</summary>
    private void Finish(AsyncCompletedEventArgs end)
    {
        try
        {
            OrrinMainThreadDispatcher.Instance.Enqueue(() => Complete(end));
        }
        catch (InvalidOperationException e)
        {
            VLDebug.LogWarningFormat("Mail Send Complete Error:{0}", e);
        }
    }

    private void Complete(AsyncCompletedEventArgs end)
    {
        if (end.Error != null)
            VLDebug.LogError("error:" + end.Error.GetBaseException().Message);
        // A cancelled send has no Error but still reports false.
        Guard.Run(OnMailSent, end is { Error: null, Cancelled: false });
    }
}
