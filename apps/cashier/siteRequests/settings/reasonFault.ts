import { SITE_REASON } from '@meradin/domain/outlet/siteOrders';

/** The key of the text that says why a reason can't join the others; null when it can. */
export function reasonFault(typed: string, reasons: readonly string[]): string | null {
  const reason = typed.trim();
  const { length } = [...reason];
  if (length < SITE_REASON.min) return 'siteOrderSettings.reasons.tooShort';
  if (length > SITE_REASON.max) return 'siteOrderSettings.reasons.tooLong';
  if (reasons.some((each) => each.toLowerCase() === reason.toLowerCase()))
    return 'siteOrderSettings.reasons.duplicate';
  return reasons.length >= SITE_REASON.most ? 'siteOrderSettings.reasons.tooMany' : null;
}
