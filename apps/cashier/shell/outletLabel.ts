import { useOutlets, useTillPairing } from '../api/outlet/useTillOutlet';
import { useTillTenant } from '../api/outlet/useTillTenant';
import { useMeAccess } from '../api/session/me';
import { printedBusinessName } from './printedBusinessName';

/** The business is named, too, for whoever works in more than one. */
export const chromeOutletParts = (outlet: string, merchant: string, tenantCount: number) => ({
  merchant: tenantCount < 2 || !merchant ? null : merchant,
  outlet,
});

export function chromeOutletLabel(outlet: string, merchant: string, tenantCount: number): string {
  const parts = chromeOutletParts(outlet, merchant, tenantCount);
  return parts.merchant ? `${parts.merchant} · ${outlet}` : outlet;
}

function useMerchant() {
  return { name: useTillTenant()?.display_name ?? '', count: useMeAccess()?.tenants.length ?? 0 };
}

export function useChromeOutletLabel(outlet: string): string {
  const { name, count } = useMerchant();
  return chromeOutletLabel(outlet, name, count);
}

export function useChromeOutletParts(outlet: string) {
  const { name, count } = useMerchant();
  return chromeOutletParts(outlet, name, count);
}

/** Whose initials the corner of the till has: with several outlets, what the name of this one has alone. */
export function useBadgeName(outlet: string): string {
  const names = useOutlets().map(({ name }) => name.split(' '));
  if (names.length < 2) return printedBusinessName(outlet);
  const own = outlet.split(' ').filter((word) => names.filter((name) => name.includes(word)).length < 2);
  return own.join(' ') || outlet;
}

/** The outlet that this device works for; empty until it is known. */
export function useOutletName(): string {
  const outletId = useTillPairing()?.outletId;
  return useOutlets().find(({ id }) => id === outletId)?.name ?? '';
}
