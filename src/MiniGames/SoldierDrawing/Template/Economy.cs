/*
 * Keeps gold, experience, score and two settings. The work is in the property setters: assigning
 * Gold, CurGrade, CurExp or Score also sends the message that tells of the change. Grade, best
 * score and settings go to LocalSave, while gold, experience and the current score live only in
 * memory.
 */
namespace TraxenEnter;

/// <summary>The gold of one level.</summary>
public class CurrencyMgr : Singleton<CurrencyMgr>
{
    public const string GOLD = "Gold";

    int m_gold;

    public void Init() => Send.RegisterMsg(SendType.AddGold, OnAddGold);
    public void Clear() => Send.UnregisterMsg(SendType.AddGold, OnAddGold);
    public void Refresh() => Gold = 0;

    public int Gold
    {
        get => m_gold;
        set
        {
            // Taken before the field is overwritten, as listeners get both the difference and the
            // new value.
            int change = value - m_gold;
            m_gold = value;
            Send.SendMsg(SendType.GoldChange, change, value);
        }
    }

    void OnAddGold(object[] _objs) => Gold = m_gold + Convert.ToInt32(_objs[0]);
}

/// <summary>The player's grade. Each needs a hundred points of experience more than the last.</summary>
public class GradeMgr : Singleton<GradeMgr>
{
    public const int DefaultMaxExp = 100, GradeMaxExp = 100;
    public const string GRADE = "Grade";

    int m_curGrade, m_maxExp, m_curExp;

    public void Init()
    {
        (m_curGrade, m_curExp) = (LocalSave.GetInt(GRADE, 1), 0);
        MaxExpCalculation();
    }

    public void Clear() { }

    public int CurGrade
    {
        get => m_curGrade;
        set
        {
            int change = value - m_curGrade;
            m_curGrade = value;
            LocalSave.SetInt(GRADE, value);
            MaxExpCalculation();
            Send.SendMsg(SendType.GradeChange, change, value);
        }
    }

    /// <summary>
    /// Grade 1 needs 1 * 100 + 100 = 200, grade 2 needs 300.
    /// </summary>
    public void MaxExpCalculation() => m_maxExp = m_curGrade * GradeMaxExp + DefaultMaxExp;

    /// <summary>One grade at most is gained at a time.</summary>
    public int CurExp
    {
        get => m_curExp;
        set
        {
            int last = m_curExp;
            m_curExp = value;
            if (value >= m_maxExp)
            {
                // Must come before CurGrade, whose setter raises m_maxExp. At grade 1, 250 leaves
                // 50 and makes grade 2; 650 leaves 450, which is over the new 300 but is compared
                // with it only at the next assignment.
                m_curExp = value - m_maxExp;
                CurGrade = m_curGrade + 1;
            }
            // The first value is what was gained, even if a new grade has just lowered m_curExp.
            Send.SendMsg(SendType.ExpChange, value - last, m_curExp, m_maxExp);
        }
    }

    public void OnExpAdd(object[] _objs) => CurExp = Convert.ToInt32(_objs[0]) + m_curExp;
}

public class ScoreMgr : Singleton<ScoreMgr>
{
    int m_score, m_bestScore;

    public void Init() => m_bestScore = LocalSave.GetInt(TaskType.BestScore);
    public void Clear() { }

    public int Score
    {
        get => m_score;
        set
        {
            int change = value - m_score;
            m_score = value;
            // A new best score is stored and announced before ScoreChange goes out.
            if (m_bestScore < value) BestScore = value;
            Send.SendMsg(SendType.ScoreChange, change, value);
        }
    }

    public int BestScore
    {
        get => m_bestScore;
        set
        {
            m_bestScore = value;
            LocalSave.SetInt(TaskType.BestScore, value);
            Send.SendMsg(SendType.TaskValueChange, TaskType.BestScore);
        }
    }
}

public class SettingsMgr : Singleton<SettingsMgr>
{
    public const string MUSIC_KEY = "OpenMusic", VIRATE_KEY = "OpenVirate";

    public void Init() { }
    public void Clear() { }

    public bool OpenMusic { get => LocalSave.GetBool(MUSIC_KEY, true); set => LocalSave.SetBool(MUSIC_KEY, value); }
    public bool OpenVirate { get => LocalSave.GetBool(VIRATE_KEY, true); set => LocalSave.SetBool(VIRATE_KEY, value); }
}
