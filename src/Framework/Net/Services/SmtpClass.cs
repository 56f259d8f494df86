using System.Net;
using System.Net.Mail;
using System.Text;
using Ostra.Base;
using Scripting;

namespace Ostra.Script;

/// <summary>Sends mail, for scripts.</summary>
public class SmtpClass
{
    /// <summary>Milliseconds that the server has for a mail: the caller waits.</summary>
    internal static int Patience = 15_000;

    /// <summary>One login for whatever the server asks.</summary>
    public class NetworkCredentialHost(string userName, string password, string domain) : ICredentialsByHost
    {
        public string account = userName, pwd = password, dom = domain;

        public NetworkCredential GetCredential(string host, int port, string authenticationType) => new(account, pwd, dom);
    }

    /// <summary>
    /// Sends one mail and waits until the server has taken it. A server that encrypts nothing gets the mail without the login. The
    /// server's port may stand behind its name, after a colon. Attachments are text files, by the names that they get in the mail.
    /// </summary>
    /// <returns>Whether the server took it; the log says why not.</returns>
    public static bool SendMail(string mailSvr, string addr, string account, string pwd, List<string>? ReciveAddrList, string Subject,
        string Content, Dictionary<string, string>? AttachFile)
    {
        if (ReciveAddrList is not { Count: > 0 }) return false;
        if (ReciveAddrList.Append(addr).FirstOrDefault(static a => !MailAddress.TryCreate(a, out _)) is { } wrong)
        {
            Log.Warning($"no mail can go out: '{wrong}' is no address");
            return false;
        }
        try
        {
            string[] place = mailSvr.Split(':');
            using SmtpClient client = place is [string host, string port] ? new(host, int.Parse(port)) : new(mailSvr);
            using MailMessage mail = new() { From = new(addr), SubjectEncoding = Encoding.UTF8, BodyEncoding = Encoding.UTF8 };
            foreach (string receiver in ReciveAddrList) mail.To.Add(receiver);
            (mail.Subject, mail.Body) = (Subject, Content);
            foreach ((string name, string path) in AttachFile ?? [])
            {
                string text = LogDebug.Instance.ReadAllText2(path, FileAccess.Read, FileShare.ReadWrite);
                mail.Attachments.Add(Attachment.CreateAttachmentFromString(text, name, Encoding.UTF8, "text/plain"));
            }
            client.Timeout = Patience;
            client.EnableSsl = true;
            client.Credentials = new NetworkCredentialHost(account, pwd, place[0]);
            try
            {
                Lua.Wait(() => client.Send(mail));
            }
            catch (SmtpException e) when (e.Message.Contains("does not support secure connections")) // nothing else tells it apart
            {
                // Anybody on the way could read the password.
                (client.EnableSsl, client.Credentials) = (false, null);
                Lua.Wait(() => client.Send(mail));
            }
            return true;
        }
        catch (Exception e)
        {
            Log.Error(e.ToString());
            return false;
        }
    }
}
