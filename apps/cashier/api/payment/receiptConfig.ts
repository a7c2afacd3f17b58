import { type HalalCertificateStatus, halalCertificateStatus } from '@meradin/domain/money/halal';
import { formatNPWP } from '@meradin/domain/money/taxNumbers';
import type { Tenant, TenantChange } from '@meradin/wire/outlet/tenant';
import { createFileCache } from '../cache/fileCache';
import { getPairing } from '../device/pairing';
import { apiFetch, apiSend } from '../http/client';
import { apiUrl, reachOf } from '../http/serverAddress';
import { dateNow } from '../http/serverClock';
import { outletUtcOffsetMin } from '../outlet/outlets';
import { fetchMeAccess } from '../session/me';

/** What the business prints on its receipts, the same at all its outlets. */
export interface ReceiptConfig {
  titleLine: string;
  footerThankYou: string;
  footerExtraLines: readonly string[];
  showTaxBreakdown: boolean;
  showCashierName: boolean;
  /** Of services: who served. */
  showStaff: boolean;
  /** Of services: whether a tip is a part of the work alone, or of all that was sold. */
  tipBase: 'service' | 'all';
  showTableNumber: boolean;
  showOutletAddress: boolean;
  printLogo: boolean;
  showHalalBadge: boolean;
  /** Who certifies what is sold; null while nobody does. */
  halalCertBody: string | null;
  /** Its last day, as "2027-01-15"; empty where nobody has said it. */
  halalCertUntil: string;
  /** Base64 of what a printer draws it from, for 58 and 80 mm. */
  logoBitmap58: string;
  logoBitmap80: string;
  /** Locales in which items are named as well. */
  secondaryNameLangs: readonly string[];
  /** The business's tax number, where it has one. */
  npwp: string;
}

const DAY_MS = 86_400_000;

const cache = createFileCache<Record<string, unknown>>({
  name: 'receipt-config',
  field: 'config',
  isPayload: (value): value is Record<string, unknown> => typeof value === 'object' && value !== null,
});

export const loadReceiptConfig = cache.load;
export const peekReceiptSettings = cache.peek;
export const subscribeReceiptConfig = cache.subscribe;

/** Kept with the settings, though it belongs to the business itself. */
const CERT_BODY = 'halal_cert_body';

const settingsOf = ({
  receipt_config,
  default_halal_status,
  halal_certificate_body = '',
  halal_certificate_number,
  halal_certificate_expires_at,
  court_sport,
  legal_name,
  npwp,
  member_debt_ceiling_minor,
  server_url,
}: Tenant) => ({
  ...receipt_config,
  legal_name,
  npwp,
  default_halal_status,
  halal_certificate_number,
  halal_certificate_expires_at,
  court_sport,
  member_debt_ceiling_minor,
  server_url,
  ...(default_halal_status === 'certified' && { [CERT_BODY]: halal_certificate_body }),
});

/** Never fails: what is known stays. */
export const refreshReceiptConfig = () =>
  cache.refresh(async () => settingsOf(await apiFetch<Tenant>('/v1/tenant')));

/** What the server has just answered counts here at once. */
export const keepTenant = (saved: Tenant) => cache.save(settingsOf(saved));

/** Rejects when the server refuses; this till goes by the change as soon as it is taken. */
export async function patchTenant(change: TenantChange): Promise<void> {
  await keepTenant(await apiSend<Tenant>('PATCH', '/v1/tenant', change));
  // The rest is what a till needs at once and offline.
  if (!change.receipt_config) await fetchMeAccess();
}

/** As the tax office knows the business. */
export const getOfficialName = (): Pick<Tenant, 'legal_name' | 'npwp'> => {
  const { legal_name, npwp } = cache.peek() ?? {};
  const text = (value: unknown) => (typeof value === 'string' ? value : '');
  return { legal_name: text(legal_name), npwp: text(npwp) };
};

/** What is played on its courts. */
export const getCourtSport = (): string | undefined => {
  const sport = cache.peek()?.['court_sport'];
  return typeof sport === 'string' ? sport : undefined;
};

/**
 * The server's address to give to other devices. "localhost" is each of them itself, so the server's computer gives the
 * one that the server was told; any other address brought this till here, and brings others.
 */
export function addressForOthers(): string {
  const told = cache.peek()?.['server_url'];
  return reachOf(apiUrl()) === 'here' && typeof told === 'string' ? told : apiUrl();
}

/** What one member may owe at most; undefined without a limit. */
export const getDebtCeiling = (): number | undefined =>
  Number(cache.peek()?.['member_debt_ceiling_minor']) || undefined;

export function getCachedReceiptConfig(): ReceiptConfig {
  const stored = cache.peek() ?? {};
  const text = (key: string) => (typeof stored[key] === 'string' ? (stored[key] as string) : '');
  const texts = (key: string) =>
    (Array.isArray(stored[key]) ? stored[key] : []).filter((each) => typeof each === 'string');
  const isOn = (key: string, byDefault = true) =>
    typeof stored[key] === 'boolean' ? (stored[key] as boolean) : byDefault;
  const showCashierName = isOn('show_cashier_name');
  return {
    titleLine: text('title_line'),
    footerThankYou: text('footer_thank_you'),
    footerExtraLines: texts('footer_extra_lines'),
    showTaxBreakdown: isOn('show_tax_breakdown'),
    showCashierName,
    showStaff: isOn('show_staff'),
    tipBase: text('tip_base') === 'all' ? 'all' : 'service',
    // Who hid the cashier before tables had a switch of their own hid both.
    showTableNumber: isOn('show_table_number', showCashierName),
    showOutletAddress: isOn('show_outlet_address'),
    printLogo: isOn('print_logo'),
    // Only a certificate puts it on paper.
    showHalalBadge: isOn('show_halal_badge', false) && stored[CERT_BODY] !== undefined,
    halalCertBody: stored[CERT_BODY] === undefined ? null : text(CERT_BODY),
    halalCertUntil: text('halal_certificate_expires_at'),
    logoBitmap58: text('logo_bitmap_58'),
    logoBitmap80: text('logo_bitmap_80'),
    secondaryNameLangs: texts('secondary_name_langs'),
    npwp: formatNPWP(text('npwp')),
  };
}

export const HALAL_CERT_BODIES = ['BPJPH', 'MUI'] as const;

/** By the outlet's calendar: a certificate holds through its last day. */
export function halalCertStatus(until: string): HalalCertificateStatus {
  if (!until) return 'no_certificate';
  const offsetMs = outletUtcOffsetMin(getPairing()?.outletId ?? '') * 60_000;
  const end = Date.parse(until) + DAY_MS - offsetMs;
  return halalCertificateStatus(
    Number.isNaN(end) ? until : new Date(end).toISOString(),
    dateNow().toISOString(),
  );
}

/** Undefined where receipts have no badge, "" for a body that has no name here. */
export function halalBadgeBody({
  showHalalBadge,
  halalCertBody,
  halalCertUntil,
}: Pick<ReceiptConfig, 'showHalalBadge' | 'halalCertBody' | 'halalCertUntil'>): string | undefined {
  if (!showHalalBadge || halalCertBody === null) return undefined;
  // On paper it would be a false claim.
  if (halalCertStatus(halalCertUntil) === 'expired') return undefined;
  return HALAL_CERT_BODIES.find((known) => known === halalCertBody.trim()) ?? '';
}
