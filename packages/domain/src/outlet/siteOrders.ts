/** Of the words with which an order from the web is declined. */
export const SITE_REASON = { min: 3, max: 60, most: 12 };

/** So long an order from the web may take at least. */
export const SITE_LEAD_MINUTES = [10, 15, 20, 30, 45, 60] as const;
