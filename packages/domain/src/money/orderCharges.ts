/** Where an outlet leaves a charge out; a platform has no service charge unless it is listed. */
export interface ChargeListSettings {
  pb1OffOrderTypes?: readonly string[] | null;
  serviceOffOrderTypes?: readonly string[] | null;
  pb1OffPlatforms?: readonly string[] | null;
  serviceOnPlatforms?: readonly string[] | null;
}

/** Which of the outlet's charges an order carries. An order of a platform doesn't look at its order type. */
export function chargesForOrderType(
  settings: ChargeListSettings,
  orderType: string,
  platform?: string | null,
): { pb1: boolean; service: boolean } {
  if (platform) {
    return {
      pb1: !settings.pb1OffPlatforms?.includes(platform),
      service: settings.serviceOnPlatforms?.includes(platform) ?? false,
    };
  }
  return {
    pb1: orderType === '' || !settings.pb1OffOrderTypes?.includes(orderType),
    service: orderType === '' || !settings.serviceOffOrderTypes?.includes(orderType),
  };
}
