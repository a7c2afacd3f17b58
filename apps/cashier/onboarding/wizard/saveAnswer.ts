/*
 * Writes one answer of the setup to the place where it is kept: tenant, outlet, tables, rental or
 * the preferences of the till. saveAnswer picks the saver by the name of the answer and gives it
 * the value and the current outlet. Failures are not caught here but reject the promise, so the
 * caller decides when to try again.
 */
import { proposedDayEnd } from '@meradin/domain/outlet/timeZone';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { patchOutlet } from '../../api/outlet/outlets';
import { setBoolPref } from '../../api/outlet/settingsPrefs';
import { typeSetupHours } from '../../api/outlet/typeSetups';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getOfficialName, patchTenant } from '../../api/payment/receiptConfig';
import { fetchRentalConfigFull } from '../../api/rental/rentalConfig';
import { archiveTable, createTable, fetchTables, refreshTablesCache } from '../../api/tables/tables';
import { offeredOrderTypes } from '../../cart/orderTypes';
import { followHall } from '../../rental/setup/setupStore';
import { chooseType, rentsNothing } from '../chooseType';
import { saveTaxAnswer } from '../tax/saveTaxAnswer';
import type { AnswerName, SetupAnswers } from './answers';
import { tablesToAdd, tablesTooMany } from './tablesToAdd';

/**
 * `-?` demands a saver for every answer name, so a new kind of answer doesn't compile until it has
 * one here.
 */
type Saves = {
  [Name in AnswerName]-?: (value: NonNullable<SetupAnswers[Name]>, outlet: Outlet) => Promise<unknown>;
};

const SAVES: Saves = {
  async profile({ business, address, npwp }, outlet) {
    // Only the owner may say it, and others still put the name right.
    const isNew = npwp !== getOfficialName().npwp;
    await patchTenant({ display_name: business, ...(isNew && { npwp }) });
    // Comes second, so the address is not sent if the tenant was refused. Both calls set plain
    // values and can be repeated.
    await patchOutlet(outlet.id, { address_line1: address });
  },
  type: (business_type, outlet) => chooseType(outlet, business_type),
  async sport(court_sport, outlet) {
    await patchTenant({ court_sport });
    // A hall that rents out something already keeps its rental setup; only an empty one follows
    // the sport.
    if (await rentsNothing()) await followHall(outlet, court_sport);
  },
  async channels({ dinein, takeaway }, { id }) {
    const isOffered = { dinein, takeaway, delivery: true };
    await patchOutlet(id, { first_order_types: [...offeredOrderTypes(isOffered)] });
    // The preferences of the till change only after the outlet has taken the patch.
    setBoolPref('orderType.dinein', dinein);
    setBoolPref('orderType.takeaway', takeaway);
  },
  async tables({ count, ids }, { id: outlet_id }) {
    const [tables, { units }] = await Promise.all([fetchTables(outlet_id), fetchRentalConfigFull()]);
    // Tables that belong to rental units are told to both helpers below, as they are not simply
    // tables for guests.
    const rented = new Set(units.map(({ table_id }) => table_id));
    // The ids come with the answer instead of being made here, so saving the same answer again
    // names the same tables.
    const wanted = tablesToAdd(tables, rented, count, ids);
    await Promise.all([
      ...wanted.map(({ id, code }) => createTable({ id, outlet_id, code, seats: 4, area: 'indoor' })),
      ...tablesTooMany(tables, rented, count, ids).map(({ id }) => archiveTable(id)),
    ]);
    // Reached only when each call above has succeeded. After a failure the remaining calls still
    // run their course, but the cache stays as it was.
    await refreshTablesCache(outlet_id);
  },
  payMode: (pay_mode, { id }) => patchOutlet(id, { pay_mode }),
  service: (default_service_charge_pct, { id }) => patchOutlet(id, { default_service_charge_pct }),
  hours({ opens_at, closes_at }, outlet) {
    // What a bar began with has to go where it closes in the evening. Whoever has set it knows better.
    const guessed = dayEndBefore(outlet);
    // Three outcomes, shown by a bar that opens at 17:00 with a day end of 02:00 that was only
    // guessed. Closing at 00:00 proposes 02:00 again. Closing at 20:00 proposes nothing, and as
    // the stored time is the guess, it goes to 00:00. A stored 03:00 is no guess, so the field is
    // left out of the patch and stays.
    const day_end_cutoff_time =
      proposedDayEnd({ opens: opens_at, closes: closes_at }) ??
      (guessed && outlet.day_end_cutoff_time?.startsWith(guessed) ? '00:00' : undefined);
    return patchOutlet(outlet.id, {
      opens_at,
      closes_at,
      ...(day_end_cutoff_time && { day_end_cutoff_time }),
    });
  },
  zone: (timezone, { id }) => patchOutlet(id, { timezone }),
  // An open question about the items, null, is passed on as false.
  tax: ({ answer, keepsItems }, outlet) => saveTaxAnswer(outlet, answer, keepsItems === true),
};

/** The one that follows from the hours so far, which are those of its type until somebody has said them. */
function dayEndBefore({ opens_at, closes_at, business_type }: Outlet): string | undefined {
  // One hour that is a string is enough, even an empty one; the hours of the type then no longer
  // fill in the other.
  const isSaid = typeof (opens_at ?? closes_at) === 'string';
  const { openFrom = '', openTo = '' } = (!isSaid && typeSetupHours(business_type)) || {};
  return proposedDayEnd({ opens: opens_at ?? openFrom, closes: closes_at ?? openTo });
}

/** Each answer goes where the settings keep it, so that both always say the same. */
export async function saveAnswer<Name extends AnswerName>(
  name: Name,
  value: NonNullable<SetupAnswers[Name]>,
): Promise<void> {
  // Read anew for each answer, because the day end above is worked out from the outlet as it
  // stands now.
  const outlet = getTillOutlet();
  if (!outlet) throw new TypeError('This till has no outlet yet');
  // The compiler can't tie the name to its value inside the function; the signature has already
  // checked the pair for the caller.
  await (SAVES[name] as (value: unknown, outlet: Outlet) => Promise<unknown>)(value, outlet);
}
