#include "integrations/NoOutsideServices.h"

#include "integrations/ads/IAdService.h"
#include "integrations/analytics/IAnalyticsSdk.h"
#include "integrations/analytics/ITrackingPermission.h"
#include "integrations/attribution/IAttributionService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "integrations/notifications/INotificationService.h"
#include "integrations/store/IStoreReview.h"
#include "wiring/BaseContext.h"

namespace pino {

// Each interface is bound as a singleton across contexts, so the contexts share one instance. Of
// analytics only the IAnalyticsSdk is replaced here, not IAnalyticsService.
void BindNoOutsideServices(BaseContext& context) {
    context.BindCrossContextSingleton<IAdService, NoAds>();
    context.BindCrossContextSingleton<IAnalyticsSdk, NoAnalyticsSdk>();
    context.BindCrossContextSingleton<IAttributionService, NoAttribution>();
    context.BindCrossContextSingleton<ICustomerMessaging, NoCustomerMessaging>();
    context.BindCrossContextSingleton<INotificationService, NoNotifications>();
    context.BindCrossContextSingleton<IStoreReview, NoStoreReview>();
    context.BindCrossContextSingleton<ITrackingPermission, NoTrackingPermission>();
}

} // namespace pino
