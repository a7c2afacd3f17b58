export const DEFAULT_LEAD_DAYS = 7;

/** After how many days ordered goods are there: those of the item, or else those of the outlet. */
export const leadDaysOf = (
  item: { preorder_lead_days?: number } | null | undefined,
  settings: { default_lead_days?: number } | null | undefined,
): number => item?.preorder_lead_days ?? settings?.default_lead_days ?? DEFAULT_LEAD_DAYS;
