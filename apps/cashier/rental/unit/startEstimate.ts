/*
 * Works out what a start would cost without writing anything. For a time or a package it takes a
 * snapshot and terms from the config, makes up the record of a session and has it priced to its
 * end; tickets need only the snapshot and the number of players. Both catch what the pricing
 * throws, but the first then answers null and the second falls back to the plain ticket price.
 */
import { withFoodTax } from '@meradin/domain/rental/bill/packageDishes';
import type { RentalConfig } from '@meradin/domain/rental/config';
import { rentalPrice } from '@meradin/domain/rental/price/rentalPrice';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import { buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';
import { buildRentalTerms, type RentalVariantPrice } from '@meradin/domain/rental/session/terms';
import type { RentalKuotaLot } from '@meradin/domain/rental/types';
import { asPaid } from '../board/paidHour';
import { ticketLine } from '../session/openTable';

export interface StartEstimate {
  /** With all taxes, and with the dishes of a package. */
  total: number;
  tax: number;
  /**
   * In basis points: 4.000 is 40 percent.
   */
  taxBp: number;
}

/** What guests who start now will pay for a time or a package; null where the prices don't say. */
export function startEstimate(start: {
  config: RentalConfig;
  tableId: string;
  nowSec: number;
  packageId: string | null;
  minutes: number;
  isMember: boolean;
  /**
   * Keyed by item variant id, which is how the items of a package name their dishes.
   */
  prices: Record<string, RentalVariantPrice>;
  /** What the member has paid ahead. */
  kuota?: RentalKuotaLot[] | undefined;
}): StartEstimate | null {
  const { config, tableId, nowSec: startedAt, packageId, minutes, prices } = start;
  try {
    const snapshot = buildRentalSnapshot(config, tableId, startedAt);
    const terms = buildRentalTerms(config, tableId, packageId, startedAt, prices, snapshot);
    const mode = packageId ? 'package' : 'open';
    const record = {
      startedAt,
      mode,
      terms,
      snapshot: withFoodTax(snapshot),
      memberAtStart: start.isMember,
      kuota: start.kuota,
    } as const;
    // Times are in seconds: 120 minutes end 7.200 after the start.
    const price = rentalPrice(rentalSessionInput(record, startedAt + minutes * 60, false));
    // An amount that already includes its tax is added as it is; otherwise 50.000 with a tax of
    // 5.000 adds 55.000.
    const dishes = (price.packagePart?.items ?? []).reduce(
      (sum, { amount, tax, taxInclusive }) => sum + amount + (taxInclusive ? 0 : tax),
      0,
    );
    return {
      total: asPaid(price.timeTotal + dishes),
      tax: price.taxes.reduce((sum, { amount }) => sum + amount, 0),
      taxBp: snapshot.pajakHiburanBp,
    };
  } catch {
    // For a package, startOffers then shows its list price instead.
    return null;
  }
}

/** What so many players owe together for tickets that are sold now. */
export function ticketEstimate(
  config: RentalConfig,
  tableId: string,
  ticket: RentalConfig['packages'][number],
  nowSec: number,
  players: number,
): StartEstimate {
  try {
    const snapshot = buildRentalSnapshot(config, tableId, nowSec);
    const { unit_price, tax_amount_fixed: tax } = ticketLine(ticket, snapshot);
    // What all players owe goes through asPaid as one sum, not ticket by ticket.
    const total = asPaid(players * (unit_price + tax));
    return { total, tax: players * tax, taxBp: snapshot.pajakHiburanBp };
  } catch {
    return { total: players * ticket.price, tax: 0, taxBp: 0 };
  }
}
