namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

/// <summary>The language that the game shows.</summary>
public enum LanguageType { None, zh_cn, en_us, es_es, pt_pt, ja_jp, zh_tw, hi_in }
