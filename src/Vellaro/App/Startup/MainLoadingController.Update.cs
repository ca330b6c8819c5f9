namespace Vellaro.Match3.Controllers;

// Brings the downloadable content up to date.
public partial class MainLoadingController
{
    private void ClearLocalRes()
    {
        ReportEvent("CS_RequestEntry_ClearResCache_Start");
        VLDebug.LogWarning("The downloaded content is cleared");
        ForgetLocalRes();
        CustomCatalogUtility.RemoveCachedCatalog();
        CatalogManager.Instance.ClearCache(() =>
        {
            ReportEvent("CS_RequestEntry_ClearResCache_Complete");
            InitCatalog();
        });
    }

    private void InitCatalog()
    {
        SetUpdateProgress(0.05f, 0.25f, "开始初始化AA");
        CustomCatalogUtility.InitCatalog(this, isReady =>
        {
            SetUpdateProgress(0.05f, 0.3f, "初始化CustomCatalogUtility.InitCatalog成功");
            if (!isReady)
            {
                const string why = "CustomCatalogUtility.InitCatalog:InitFailed";
                ReportEvent("CS_RequestEntry_InitCatalog_Failure");
                ReportStep("CS_RequestEntry_InitCatalog_Failure", 4, 0, why);
                _updateTip?.Open(UpdateTipType.CatalogError, 0, null, null, true, true);
                VLDebug.LogError(why);
                return;
            }
            ReportEvent("CS_RequestEntry_InitCatalog_Success");
            ReportStep("CS_RequestEntry_InitCatalog_Success", 4);
            ForgetLostContent();
            if (IsResNeedUpdate())
            {
                ReportEvent("CS_RequestEntry_Res_NeedUpdate");
                TryToUpdateRes(_entryData!.resource!.catalog_url ?? "");
                return;
            }
            ReportEvent("CS_RequestEntry_Res_UpToDate");
            UpdateResFinished();
        });
    }

    /// <summary>A saved version means nothing once its content is gone.</summary>
    private void ForgetLostContent()
    {
        if (LocalResVersion == null || File.Exists(CustomCatalogUtility.GetCachedCatalogFilePath()))
            return;
        ForgetLocalRes();
    }

    private void ForgetLocalRes()
    {
        _localResVersion = null;
        RemoveFile(GetLocalResFilePath());
    }

    private void TryToUpdateRes(string catalogUrl)
    {
        ReportEvent("CS_UpdateSize_Start");
        CustomCatalogUtility.CheckUpdateSize(catalogUrl, state =>
        {
            SetUpdateProgress(0.05f, 0.35f, "完成CheckUpdateSize");
            switch (state)
            {
                case UpdateState.UpdateFailed when CustomCatalogUtility.IsUpdateUnusable:
                    ReportEvent("CS_UpdateSize_Failure");
                    UpdateResFinished();
                    break;
                case UpdateState.UpdateFailed:
                    ReportEvent("CS_UpdateSize_Failure");
                    VLDebug.LogError("TryToUpdateRes:UpdateState.UpdateFailed");
                    OfferUpdateAgain(catalogUrl);
                    break;
                case UpdateState.NoNeedUpdate:
                    ReportEvent("CS_UpdateSize_NoNeed");
                    KeepNewContent();
                    break;
                case var _ when App.IsOnCarrierNetwork:
                    ReportEvent("CS_UpdateSize_4GTip");
                    _updateTip?.Open(UpdateTipType.NotWifi, CatalogManager.Instance.totalDownloadSize, null, Download, true, true);
                    break;
                default:
                    Download();
                    break;
            }
        }, null);

        void Download()
        {
            ReportEvent("CS_UpdateSize_Success");
            StartToUpdateRes(catalogUrl);
        }
    }

    private void StartToUpdateRes(string catalogUrl)
    {
        ReportEvent("CS_UpdateRes_Start");
        SetUpdateProgress(0.05f, 0.4f, "开始StartToUpdateRes");
        ReportStep("CS_UpdateRes_Start", 5);
        CatalogManager.Instance.DownloadUpdate(catalogUrl, state =>
        {
            if (state == UpdateState.UpdateFailed)
            {
                ReportEvent("CS_UpdateRes_Failure");
                VLDebug.LogError("StartToUpdateRes:UpdateState.UpdateFailed");
                ReportStep("CS_UpdateRes_Failure", 6, 0, "UpdateFailed");
                OfferUpdateAgain(_entryData!.resource!.catalog_url ?? "");
                return;
            }
            ReportEvent("CS_UpdateRes_Success");
            ReportStep("CS_UpdateRes_Success", 6);
            VLDebug.Log($"DownloadUpdate完成 updateState:{state}");
            KeepNewContent();
        }, done => SetUpdateProgress(0.05f * done, 0.45f, ""), null);
    }

    /// <summary>Saves the content first, then its version: a crash in between only costs a check, and never marks old content as
    /// new.</summary>
    private void KeepNewContent()
    {
        CustomCatalogUtility.SetUpdateSucceed();
        SaveRemoteResVersion();
        UpdateResFinished();
    }

    private void OfferUpdateAgain(string catalogUrl) =>
        _updateTip?.Open(UpdateTipType.ResourceUpdateError, 0, null, () => TryToUpdateRes(catalogUrl), true, true);

    private void UpdateResFinished()
    {
        ReportEvent("CS_Res_Complete");
        SetUpdateProgress(0.5f, 0.5f, "结束更新,UpdateResFinished");
        LaunchGameLua(_entryJson);
    }
}
