using Lanternloft.State;

namespace Lanternloft.Services;

/// <summary>The system's questions for an identity that must not use up the real ones.</summary>
public sealed class FakeAsks(IPref prefs)
{
    public FakeSystemAsk Att { get; } = new(
        prefs.Bool("K74We7Xm"), "Allow \"Lantern Loft\" to track your activity across other companies' apps and websites?",
        "Allow", "Ask App Not to Track", refused: prefs.Bool("EaXuZTFi"));

    public FakeSystemAsk Noti { get; } =
        new(prefs.Bool("Hil0hSya"), "Allow \"Lantern Loft\" to send you notifications?", "Allow", "Don't Allow");

    public NotiAskMemory NotiAsk { get; } = new(prefs);

    public void Delete()
    {
        Att.Delete();
        Noti.Delete();
        NotiAsk.Delete();
    }
}

/// <summary>One such question, and what was answered.</summary>
// TODO: add AskAsync, which shows it as a modal, once consent and notifications ask.
public sealed class FakeSystemAsk(PrefBool answered, string title, string yes, string no, PrefBool? refused = null)
{
    public string Title => title;
    public string Yes => yes;
    public string No => no;

    public bool Answered => answered.Value;
    public bool Refused => refused?.Value ?? false;

    public void Delete()
    {
        answered.Delete();
        refused?.Delete();
    }
}

/// <summary>Answers in place of the consent form.</summary>
public sealed class FakeConsent
{
    public bool Required { get; set; }
    public bool Answered { get; set; }

    /// <summary>Whether the answer allows tracking.</summary>
    public bool Consents { get; set; }

    public bool InReview { get; set; }

    /// <summary>How many were shown.</summary>
    public int Forms { get; private set; }

    public void Show() => (Required, Answered, Forms) = (false, true, Forms + 1);
}

/// <summary>Answers in place of the permission for notifications, and grants every request.</summary>
public sealed class FakeNotiPermission
{
    public bool Askable { get; set; }
    public bool AppReview { get; set; }
    public int Requests { get; set; }
}
