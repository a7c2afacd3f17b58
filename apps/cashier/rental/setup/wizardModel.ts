import type { RentalConfig } from '@meradin/domain/rental/config';
import { comparableName } from '@meradin/domain/rental/setup/comparableName';
import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import { rentalSetupPlan } from '@meradin/domain/rental/setup/setupPlan';
import type { RentalSetupFacts } from '@meradin/domain/rental/setup/setupTax';
import type { SavedRentalSetupDraft } from '@meradin/wire/rental/rentalConfig';
import type { RentalSetupBody } from '../../api/rental/rentalConfig';

/** In the order in which the first screen offers them. */
export const SETUP_KINDS = ['billiard', 'karaoke', 'console', 'mahjong', 'other'] as const;

/** What the setup is sent as. One that got no answer stays in the holder, and is sent again as it was. */
export interface PlanHolder {
  current: RentalSetupBody | null;
}

export function planCommit(
  draft: RentalSetupDraft,
  holder: PlanHolder,
  newClientEventId: () => string,
  facts: RentalSetupFacts | null,
  paidPriceAvailable: boolean,
): RentalSetupBody {
  if (holder.current) return holder.current;
  const outletId = draft.outletId ?? '';
  const plan = rentalSetupPlan({ ...draft, outletId }, newClientEventId, facts, { paidPriceAvailable });
  holder.current = { client_event_id: newClientEventId(), outlet_id: outletId, area: draft.area, ...plan };
  return holder.current;
}

/** What the outlet has settled before: it may rent already, and come back for another kind. */
export function factsOf(config: RentalConfig | null | undefined, outletId: string): RentalSetupFacts | null {
  const outlet = config?.outlets.find(({ id }) => id === outletId);
  if (!config || !outlet) return null;
  return { rents: config.units.some((unit) => unit.outlet_id === outletId), settings: outlet.settings };
}

export const outletCollects = (facts: RentalSetupFacts | null): boolean =>
  facts?.rents === true && facts.settings['pajak_hiburan_collect'] === true;

/** The screen on which the owner stopped, for the board's reminder; null for nobody who could go on. */
export function bannerStep(saved: SavedRentalSetupDraft | null, mayManage: boolean): number | null {
  const step = saved?.draft?.['step'];
  return mayManage ? (typeof step === 'number' ? step : 1) : null;
}

/** The size of an item that a package calls by its name. */
export const matchVariant = (variants: ReadonlyMap<string, string> | null, name: string): string | null =>
  variants?.get(comparableName(name)) ?? null;

export interface PaidPriceRefusal {
  /** Tills that are too old. */
  n: number;
  version: string;
}

/** Packages that cost what some of their minutes cost need newer tills; null for any other failure. */
export function paidPriceRefusal(error: unknown): PaidPriceRefusal | null {
  const body = isRecord(error) ? error['body'] : null;
  if (!isRecord(body) || body['error'] !== 'rental_paid_price_tills_behind') return null;
  const { tills_behind, min_version } = isRecord(body['detail']) ? body['detail'] : {};
  return {
    n: typeof tills_behind === 'number' ? tills_behind : 0,
    version: typeof min_version === 'string' ? min_version : '',
  };
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
