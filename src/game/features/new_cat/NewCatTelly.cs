using Lanternloft.GameRules;
using Lanternloft.Services;

namespace Lanternloft.Features;

/// <summary>What the analytics hear of cats that move in.</summary>
public static class NewCatTelly
{
    public static void PopupOpen(CatType cat) => FA.Log("NewCat_PopupOpen", "CT", cat.Idx());

    public static void PurchaseAttempted(bool purchasable) =>
        FA.Begin("NewCat_PurchaseAttempted").Add("Purchasable", purchasable).Log();

    public static void NewCatFlowStarted(CatType cat) => FA.Log("NewCat_NewCatFlowStarted", "CT", cat.Idx());

    public static void NewCatFlowEnded(int ownedCats)
    {
        FA.Log("NewCat_NewCatFlowEnded");
        AttributionManager.Event("NewCat", ownedCats);
    }
}
