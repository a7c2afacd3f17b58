/*
 * Settles the price terms and snapshot that a rental session starts with. agreedTerms prefers what
 * an offline till told its guests and otherwise builds them with termsFor from the current
 * configuration, the booked package and the menu prices. noteCheaperTerms is the check afterwards:
 * it prices the first hour by both and leaves an audit record where the guests were told less.
 */
import { percentBp } from '@meradin/domain/bill/outletCharges';
import type { RentalPackage } from '@meradin/domain/rental/config';
import { rentalPrice } from '@meradin/domain/rental/price/rentalPrice';
import { withBookedPackage } from '@meradin/domain/rental/session/bookedPackage';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import { buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';
import { buildRentalTerms, type RentalVariantPrice } from '@meradin/domain/rental/session/terms';
import { RentalConfigError } from '@meradin/domain/rental/types';
import type { NewRentalSession } from '@meradin/wire/rental/rentalSessions';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import { Refusal, refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { priced } from './billTime.ts';
import { rentalConfigOf } from './configStore.ts';
import { type AgreedTerms, toldTerms } from './toldTerms.ts';

type Wanted = Pick<NewRentalSession, 'table_id' | 'mode' | 'package_id' | 'kuota_lot_ids'> &
  Partial<Pick<NewRentalSession, 'terms' | 'snapshot'>> & { booked?: RentalPackage | null };

/**
 * What a session is priced by from its first second on. A till without a connection has told its guests a price by the
 * configuration it had: that price stands.
 */
export function agreedTerms(call: BusinessCall, wanted: Wanted, startedAt: number): AgreedTerms {
  // Only a call from the queue can bring its own terms. Where toldTerms gives null, they are
  // worked out here like those of any other call.
  const told = call.isFromQueue ? toldTerms(wanted, startedAt) : null;
  const { terms, snapshot } = told ?? termsFor(call.db, wanted, startedAt);
  // The quota lots come from the request in both cases, and replace any that the terms already
  // held.
  return { terms: { ...terms, kuotaLotIds: wanted.kuota_lot_ids ?? [] }, snapshot };
}

/** The price that guests were told without a connection stands. Where the business asks more, the owner learns of it. */
export function noteCheaperTerms(
  { db, isFromQueue }: BusinessCall,
  order_id: string,
  wanted: Wanted,
  agreed: AgreedTerms,
  startedAt: number,
): void {
  const { mode } = wanted;
  if (!isFromQueue || mode === 'open_table') return;
  // Both terms are priced over the same 3600 seconds from the same start, so that the two sums can
  // be compared.
  const firstHour = (by: AgreedTerms) =>
    priced(() => rentalPrice(rentalSessionInput({ ...by, startedAt, mode }, startedAt + 3600, false)))
      .timeTotal;
  try {
    const [declared, worked_out] = [firstHour(agreed), firstHour(termsFor(db, wanted, startedAt))];
    // Told 20,000 where 25,000 is worked out, the record is written; told 25,000 or more, nothing
    // is.
    if (declared >= worked_out) return;
    recordAudit(db, { event_type: 'rental_price_differs', order_id, details: { declared, worked_out } });
  } catch (error) {
    // The unit may be for rent no more.
    if (!(error instanceof Refusal)) throw error;
  }
}

function termsFor(db: Db, { table_id, mode, package_id, booked }: Wanted, startedAt: number): AgreedTerms {
  // The booked package is worked into the configuration first, so the snapshot, the terms and the
  // menu prices all see it.
  const config = withBookedPackage(rentalConfigOf(db), table_id, booked);
  try {
    const snapshot = buildRentalSnapshot(config, table_id, startedAt);
    // Null stands for a session sold without a package. A package session that names none passes
    // an empty id instead.
    const sold = mode === 'package' ? (package_id ?? '') : null;
    const terms = buildRentalTerms(
      config,
      table_id,
      sold,
      startedAt,
      menuPrices(db, table_id, config),
      snapshot,
    );
    return { terms, snapshot };
  } catch (error) {
    // Only a faulty configuration becomes an answer to the till, with its reason and field. Other
    // errors are passed on.
    if (!(error instanceof RentalConfigError)) throw error;
    return refuse(422, 'rental_config_invalid', { reason: error.reason, field: error.field });
  }
}

/** What the dishes of packages cost alone, by their sizes. */
function menuPrices(
  db: Db,
  tableId: string,
  { units, packages }: ReturnType<typeof rentalConfigOf>,
): Record<string, RentalVariantPrice> {
  const outletId = units.find(({ table_id }) => table_id === tableId)?.outlet_id;
  const outlet = db.find(outlets, outletId);
  // Prices count as including tax where the business has set nothing. An item's own override goes
  // before this default.
  const inclusive = db.first(tenants, {})?.item_tax_inclusive_default ?? true;
  const pb1Bp = percentBp(outlet?.pb1_rate);
  // The same variant may be in several packages, and is read once.
  const ids = packages.flatMap((sold) => sold.items.map(({ item_variant_id }) => item_variant_id));
  return Object.fromEntries(
    db.list(itemVariants, { id: [...new Set(ids)] }).map(({ id, item_id: itemId, unit_price_minor }) => {
      const item = db.find(items, itemId);
      // Tax applies unless the item says no, so an item that can't be found is still taxed when
      // the outlet's rate is above zero.
      const isTaxed = pb1Bp > 0 && item?.apply_pb1 !== false;
      const price: RentalVariantPrice = {
        itemId,
        unitPrice: unit_price_minor,
        taxCode: isTaxed ? 'PB1' : '',
        taxBp: isTaxed ? pb1Bp : 0,
        taxInclusive: item?.tax_inclusive_override ?? inclusive,
      };
      return [id, price];
    }),
  );
}
