import type { CapabilityKey } from './matrix.ts';
import type { CapMode } from './permissions.ts';

/**
 * For what somebody else can agree on the spot, with their PIN: the till asks for it, and the server takes their word.
 * For everything else a role may or may not.
 */
export const ASKABLE = [
  'booking.dp.manage',
  'cash.drawer.open_no_sale',
  'cash.pay_out',
  'customer.stored_value.adjust',
  'customer.stored_value.void',
  'inventory.adjust',
  'loyalty.points.adjust',
  'member.checkin.override',
  'member.opening.create',
  'member.period.adjust',
  'member.period.freeze',
  'paket.lot.adjust',
  'paket.lot.extend',
  'paket.lot.opening',
  'paket.lot.refund',
  'paket.lot.transfer',
  'rental.booking.manage',
  'rental.session.correct',
  'rental.session.fine',
  'rental.session.missed',
  'rental.session.move',
  'rental.session.pause',
  'rental.session.resolve',
  'rental.session.void',
  'sale.refund',
  'sale.void_closed',
  'sales.discount.manual',
  'sales.discount.over_threshold',
  'sales.line.cancel',
  'sales.line.cancel_prepared',
  'sales.payment.correct',
  'sales.void.open',
  'service.commission.pay',
  'service.staff.correct',
  'shift.close',
  'staff.advance.settle',
  'staff.pin.reset',
  'titipan.order.cancel',
  'titipan.order.reprice',
] as const satisfies readonly CapabilityKey[];
export type AskableKey = (typeof ASKABLE)[number];

export const canAsk = (capability: string): boolean => (ASKABLE as readonly string[]).includes(capability);

/** Nobody is asked for what nobody can agree to: there, "with a manager's PIN" has always meant "not at all". */
export const askedMode = (capability: string, mode: CapMode): CapMode =>
  mode === 'approval' && !canAsk(capability) ? 'deny' : mode;
