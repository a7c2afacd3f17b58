import type { ReasonPreset } from '@meradin/wire/outlet/reasonPresets';
import { normalizeCancelReason } from '../../api/bills/lineCancel';
import type { Translate } from '../../i18n/translate';

export type CancelReason =
  | { kind: 'preset'; id: string; label: string }
  | { kind: 'builtin'; key: string }
  /** Typed by the cashier. */
  | { kind: 'other'; key: string };

const OTHER: CancelReason = { kind: 'other', key: 'phone.cart.void.reason.other' };
const BUILT_IN: readonly CancelReason[] = [
  { kind: 'builtin', key: 'phone.cart.void.reason.wrongInput' },
  { kind: 'builtin', key: 'phone.cart.void.reason.stockOut' },
  { kind: 'builtin', key: 'phone.cart.void.reason.customerRequest' },
  { kind: 'builtin', key: 'phone.cart.void.reason.quality' },
  { kind: 'builtin', key: 'phone.cart.void.reason.foreignObject' },
];

/** The business's own reasons, else the usual ones. Something else can always be typed. */
export function lineCancelReasonOptions(presets: readonly ReasonPreset[] = []): CancelReason[] {
  const own = presets.flatMap(({ id, label }): CancelReason[] =>
    label.trim() ? [{ kind: 'preset', id, label: label.trim() }] : [],
  );
  return [...(own.length > 0 ? own : BUILT_IN), OTHER];
}

/** What is sent and printed for a reason; empty while nothing was typed. */
export function cancelReasonText(reason: CancelReason, t: Translate, typed: string): string {
  if (reason.kind === 'other') return normalizeCancelReason(typed);
  return normalizeCancelReason(reason.kind === 'preset' ? reason.label : t(reason.key));
}
