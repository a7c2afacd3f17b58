/** Guests order and pay in their apps. In the order of every list that shows or stores them. */
export const SALES_PLATFORMS = ['gofood', 'grabfood', 'shopeefood'] as const;
export type SalesPlatform = (typeof SALES_PLATFORMS)[number];

export const isSalesPlatform = (name: string | null | undefined): name is SalesPlatform =>
  SALES_PLATFORMS.some((platform) => platform === name);
