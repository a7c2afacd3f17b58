import type { DrainOutcome, DrainResult } from './outcome';

/** Where the result of a drain collects what a step reports. */
const collected = {
  idRewrite: 'idRewrites',
  customerIdRewrite: 'customerIdRewrites',
  staffIdRewrite: 'staffIdRewrites',
  shiftIdRewrite: 'shiftIdRewrites',
  customerQuarantined: 'customerQuarantined',
  voucherQuarantined: 'voucherQuarantined',
  moveTableRejected: 'moveTableRejected',
  promoRejected: 'promoRejected',
  closeShiftRejected: 'closeShiftRejected',
  rentalStateChanged: 'rentalStateChanged',
  lineCancelRefused: 'lineCancelRefused',
  keptBills: 'keptBills',
  overpaid: 'overpaid',
  stillDue: 'stillDue',
  goodsPaidTwice: 'goodsPaidTwice',
  goodsDue: 'goodsDue',
  voidedTwice: 'voidedTwice',
} as const;

/** The result of a drain that sent nothing. */
export const heldResult = (remaining: number): DrainResult => ({
  acked: 0,
  quarantined: 0,
  remaining,
  idRewrites: [],
  customerIdRewrites: [],
  staffIdRewrites: [],
  shiftIdRewrites: [],
  customerQuarantined: [],
  voucherQuarantined: [],
  moveTableRejected: [],
  promoRejected: [],
  closeShiftRejected: [],
  rentalStateChanged: [],
});

export function addOutcome(result: DrainResult, outcome: DrainOutcome) {
  if (outcome.outcome === 'acked') result.acked += 1;
  if (outcome.outcome === 'quarantine') result.quarantined += 1;
  for (const [note, list] of Object.entries(collected)) {
    append(result, list, outcome[note as keyof DrainOutcome]);
  }
}

export function mergeDrainResults(first: DrainResult, second: DrainResult): DrainResult {
  const merged = heldResult(second.remaining);
  merged.acked = first.acked + second.acked;
  merged.quarantined = first.quarantined + second.quarantined;
  for (const list of Object.values(collected)) {
    append(merged, list, first[list]);
    append(merged, list, second[list]);
  }
  return merged;
}

function append(result: DrainResult, list: (typeof collected)[keyof typeof collected], reported: unknown) {
  if (reported === undefined) return;
  const into: unknown[] = result[list] ?? [];
  into.push(...[reported].flat());
  result[list] = into as never;
}
