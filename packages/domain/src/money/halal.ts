/**
 * Decides how far halal claims may go, for a certificate, an order and a single item. An item's
 * own status goes before the default of its business, and both the order check and the badge take
 * it from the same function. Orders are judged line by line, and what the menu no longer knows
 * counts against them.
 */
export type HalalStatus = 'unspecified' | 'certified' | 'self_declared_halal' | 'contains_non_halal';

export type HalalCertificateStatus = 'no_certificate' | 'expired' | 'expiring_soon' | 'valid';

const DAY_MS = 86_400_000;

export function halalCertificateStatus(
  expiresAt: string | null,
  now: string,
  warningDays = 30,
): HalalCertificateStatus {
  if (!expiresAt) return 'no_certificate';
  // Kept as a fraction, so the state changes at the exact moment and not at midnight. An
  // unreadable date gives NaN, which fails both comparisons below.
  const daysLeft = (Date.parse(expiresAt) - Date.parse(now)) / DAY_MS;
  if (daysLeft > warningDays) return 'valid';
  // A date that doesn't parse ends here too: it proves no certificate.
  return daysLeft > 0 ? 'expiring_soon' : 'expired';
}

export function effectiveHalalStatus(
  itemStatus: HalalStatus | null | undefined,
  businessDefault: HalalStatus,
): HalalStatus {
  // Only null and undefined fall back to the business; an item set to 'unspecified' keeps that.
  return itemStatus ?? businessDefault;
}

export interface HalalLine {
  /** The catalogue still has the line's item. */
  known: boolean;
  containsPork: boolean;
  containsAlcohol: boolean;
  itemStatus: HalalStatus | null;
}

export function receiptHalalSafe(lines: readonly HalalLine[], businessDefault: HalalStatus): boolean {
  // `every` is true for an empty list, so without the length check an order of nothing would pass.
  return lines.length > 0 && lines.every((line) => isHalalSafe(line, businessDefault));
}

function isHalalSafe(line: HalalLine, businessDefault: HalalStatus): boolean {
  // These facts come before any status: an item with pork fails even if it is marked 'certified'.
  if (!line.known || line.containsPork || line.containsAlcohol) return false;
  return effectiveHalalStatus(line.itemStatus, businessDefault) !== 'contains_non_halal';
}

export function shouldShowHalalBadge(
  itemStatus: HalalStatus | null | undefined,
  businessDefault: HalalStatus,
): boolean {
  // A self-declared item shows no badge, even in a certified business.
  return effectiveHalalStatus(itemStatus, businessDefault) === 'certified';
}

interface HalalFacts {
  contains_pork?: boolean | undefined;
  contains_alcohol?: boolean | undefined;
  halal_status?: HalalStatus | null | undefined;
}

/** What the badge of a certified business goes by: the items behind its lines, undefined for what isn't on the menu. */
export const itemsHalalSafe = (items: readonly (HalalFacts | undefined)[]): boolean =>
  receiptHalalSafe(
    items.map((item) => ({
      known: item !== undefined,
      containsPork: item?.contains_pork === true,
      containsAlcohol: item?.contains_alcohol === true,
      itemStatus: item?.halal_status ?? null,
    })),
    'certified',
  );
