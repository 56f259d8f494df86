/*
 * Lets the player collect gold for one numbered day after another, at most one a date. SignDay
 * counts the days signed and LastSignedTime keeps the date of the last one. CountDays turns that
 * date into dayInterval, from which SignInfo.Refresh works out a day's state, so it has to run
 * before the days are made or refreshed.
 */
using System.Globalization;

namespace TraxenEnter;

/// <summary>One day of the calendar.</summary>
public class SignInfo
{
    public readonly RefSign refSign;
    public SignState signState;

    public SignInfo(RefSign _refSign)
    {
        refSign = _refSign;
        Refresh();
    }

    public void Refresh()
    {
        // With three days signed, days 1 to 3 are Signed. Day 4 is CanSign if the last sign-in was
        // on an earlier date, else SignLock, and later days are SignLock.
        int signed = SignMgr.Instance.SignDay;
        signState = refSign.Day <= signed ? SignState.Signed
            : refSign.Day == signed + 1 && SignMgr.Instance.dayInterval > 0 ? SignState.CanSign
            : SignState.SignLock;
    }
}

/// <summary>Gives gold for one day after the other; a missed day breaks nothing.</summary>
public class SignMgr : Singleton<SignMgr>
{
    public const string LAST_SIGNED_TIME = "LastSignedTime";
    const string DateForm = "yyyy-MM-dd";

    public readonly List<SignInfo> signInfoList = [];
    public int dayInterval;

    public int SignDay
    {
        // The same saved number is the counter of the SignInDay tasks, so the setter also sends
        // TaskValueChange to have them checked.
        get => LocalSave.GetInt(TaskType.SignInDay);
        set
        {
            LocalSave.SetInt(TaskType.SignInDay, value);
            Send.SendMsg(SendType.TaskValueChange, TaskType.SignInDay);
            Send.SendMsg(SendType.SignDayChange, value);
        }
    }

    public string LastSignedTime
    {
        // With nothing saved, yesterday is assumed, so dayInterval is 1 and a new player can sign
        // at once.
        get => Preferences.GetText(LAST_SIGNED_TIME, Text(DateTime.Today.AddDays(-1)));
        set => Preferences.SetText(LAST_SIGNED_TIME, value);
    }

    /// <summary>
    /// A fixed form and culture, so that the saved date doesn't depend on the system's language.
    /// </summary>
    static string Text(DateTime day) => day.ToString(DateForm, CultureInfo.InvariantCulture);

    public void Init()
    {
        CountDays();
        InitList();
    }

    public void Clear() { }

    void CountDays()
    {
        if (!DateTime.TryParse(LastSignedTime, CultureInfo.InvariantCulture, out DateTime last)) last = DateTime.Today.AddDays(-1);
        // Is 0 on the day of signing. A saved date in the future gives a negative number, which
        // allows no signing either.
        dayInterval = (int)(DateTime.Today - last).TotalDays;
    }

    public void InitList()
    {
        signInfoList.Clear();
        foreach (RefSign record in RefSign.cacheMap.Values) signInfoList.Add(new(record));
    }

    public void RefreshList()
    {
        CountDays();
        foreach (SignInfo day in signInfoList) day.Refresh();
    }

    public bool HasCanSign()
    {
        RefreshList();
        return signInfoList.Exists(day => day.signState == SignState.CanSign);
    }

    public SignInfo? GetSignInfo(int day) => signInfoList.Find(each => each.refSign.Day == day);

    public void TrySign(int day)
    {
        if (GetSignInfo(day) is not { } info)
        {
            Log.Error($"signInfo is null:{day}");
            return;
        }
        // Checks the state of the last refresh, so callers should have refreshed the list on the
        // current day.
        if (info.signState != SignState.CanSign) return;
        // Count, date and interval change before Refresh reads them: from 3 signed days to 4, day
        // 4 becomes Signed. Only this day is refreshed here; the others wait for RefreshList.
        SignDay++;
        LastSignedTime = Text(DateTime.Today);
        CountDays();
        info.Refresh();
        CurrencyMgr.Instance.Gold += info.refSign.RewardNum;
    }
}
