using Newtonsoft.Json;

namespace Ostra.Base;

/// <summary>The update configuration, "update.json": where the current content and its lists lie.</summary>
public class UpdateInfo
{
    [JsonProperty("version")] public long Version { get; set; }
        /// <summary>Where the remote copy of this configuration is.</summary>
        [JsonProperty("update_url")] public string? UpdateUrl { get; set; }
    [JsonProperty("patch_url")] public string? PatchUrl { get; set; }
        [JsonProperty("server_info_url")] public string? ServerInfoUrl { get; set; }
    [JsonProperty("downdload_url")] public string? DowndloadUrl { get; set; }
        [JsonProperty("downdload_url_china")] public string? DowndloadUrlChina { get; set; }
    [JsonProperty("files_url")] public string? FilesUrl { get; set; }
        [JsonProperty("review_files_url")] public string? ReviewFilesUrl { get; set; }
    /// <summary>The folder of the bundles; "$platform" and "$file_ver" stand for the platform's folder and a bundle's version.</summary>
    [JsonProperty("resource_url")] public string? ResourceUrl { get; set; }
        [JsonProperty("reinstall_versions")] public long[]? ReinstallVersions { get; set; }
    /// <summary>The remote copies, one for each host.</summary>
    [JsonProperty("update_urls")] public string[]? Update_Urls { get; set; }
        [JsonProperty("must_reinstall_versions")] public string[]? MustReinstallVersions { get; set; }
    [JsonProperty("reviewing_version")] public long ReviewingVersion { get; set; }
        [JsonProperty("reviewing_server_info_url")] public string? ReviewingServerInfoUrl { get; set; }
    /// <summary>Chooses among variants of the content, see <see cref="hashCheck.ChooseMark(hashCheck, string?[])"/>.</summary>
    [JsonProperty("res_key")] public string? Res_Key { get; set; }
        [JsonProperty("ch_res_key")] public string? Ch_Res_Key { get; set; }

    public static UpdateInfo? FromJson(string json) => JsonConvert.DeserializeObject<UpdateInfo>(json, Converter.Settings);
}
