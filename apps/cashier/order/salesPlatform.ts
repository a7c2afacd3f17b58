import { isSalesPlatform, SALES_PLATFORMS, type SalesPlatform } from '@meradin/domain/outlet/salesPlatforms';

export const PLATFORM_NAME: Record<SalesPlatform, string> = {
  gofood: 'GoFood',
  grabfood: 'GrabFood',
  shopeefood: 'ShopeeFood',
};

const PREFIX: Record<SalesPlatform, string> = { gofood: 'F-', grabfood: 'GF-', shopeefood: 'SF-' };
export const platformRefPrefix = (platform: SalesPlatform): string => PREFIX[platform];

export const offeredPlatforms = (offered: readonly string[] | undefined): readonly SalesPlatform[] =>
  SALES_PLATFORMS.filter((platform) => offered?.includes(platform));

/** What the platform's own screen says about an order. */
export interface PlatformOrder {
  /** Its number there, without the platform's letters. */
  digits: string;
  /** What the guest pays there; null while nobody has typed it. */
  appTotal: number | null;
}

export const NO_PLATFORM_ORDER: PlatformOrder = { digits: '', appTotal: null };

export const platformRef = (platform: SalesPlatform, { digits }: PlatformOrder): string =>
  digits.trim() && PREFIX[platform] + digits.trim();

export function platformRefDigits(platform: SalesPlatform, stored = ''): string {
  const ref = stored.trim();
  const prefix = PREFIX[platform];
  return ref.startsWith(prefix) ? ref.slice(prefix.length) : ref.replace(/^[A-Z]+-/, '');
}

/** As an order body carries it; what nobody has typed is left out. */
export function platformPayloadFields(platform: SalesPlatform | null, order: PlatformOrder) {
  if (!platform) return {};
  const ref = platformRef(platform, order);
  return {
    sales_platform: platform,
    ...(ref && { platform_order_ref: ref }),
    ...(order.appTotal !== null && { platform_app_total_minor: order.appTotal }),
  };
}

/** For narrow places: drivers ask by the last digits. */
export function refShort(ref: string): string {
  const signs = [...ref];
  return signs.length > 6 ? `…${signs.slice(-4).join('')}` : ref;
}

/** "GoFood F-1234"; null for an order of the outlet's own guests. */
export function platformQueueLabel(platform: string | null | undefined, ref?: string): string | null {
  if (!isSalesPlatform(platform)) return null;
  const short = refShort(ref?.trim() ?? '');
  return short ? `${PLATFORM_NAME[platform]}\u00a0${short}` : PLATFORM_NAME[platform];
}

/** The same for paper: "GOFOOD 1234". */
export function platformSlipLabel(platform: string | null | undefined, ref?: string): string | null {
  if (!isSalesPlatform(platform)) return null;
  const last = [...(ref?.trim() ?? '')].slice(-4).join('');
  return [PLATFORM_NAME[platform].toUpperCase(), last].filter(Boolean).join(' ');
}

/**
 * The least discount that brings an order down to what the guest pays in the platform's app. `totalWith` never grows
 * with the discount.
 */
export function platformPromoDiscount(
  appTotal: number | null,
  totalWith: (discount: number) => number,
): number {
  if (appTotal === null || appTotal < 0) return 0;
  const whole = totalWith(0);
  if (whole <= appTotal) return 0;
  let [low, high] = [0, whole];
  while (low < high) {
    const middle = Math.floor((low + high) / 2);
    if (totalWith(middle) <= appTotal) high = middle;
    else low = middle + 1;
  }
  return low;
}
