import { canAsk } from '@meradin/domain/access/askable';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { CapMode } from '@meradin/domain/access/permissions';
import { CAP_LINE_CANCEL, CAP_LINE_CANCEL_PREPARED, isModal } from '@meradin/domain/access/permissions';
import type { Role } from '@meradin/domain/access/roles';
import type { Vertical } from '@meradin/wire/outlet/outlets';
import { openBackOffice } from '../../shell/makerPages';

/** The roles whose rights a business decides, in the order of the tab. Owners and administrators hold all. */
export const DECIDED_ROLES = [
  'manager',
  'cashier',
  'waiter',
  'accountant',
  'kitchen',
] as const satisfies Role[];
export type DecidedRole = (typeof DECIDED_ROLES)[number];

export interface SurfacedGroup {
  area: string;
  /** Only for businesses with such an outlet; for all when it is missing. */
  vertical?: Vertical;
  /** Not where it is also one of these: another group has the same rights under the words of that trade. */
  notWith?: Vertical;
  /** The rights have words of their own here. */
  hasOwnWords?: true;
  keys: readonly CapabilityKey[];
}

/** What a business decides for its roles; the rest stays as it usually is. */
export const SURFACED: readonly SurfacedGroup[] = [
  {
    area: 'sales',
    keys: [
      'sales.discount.manual',
      'sales.discount.over_threshold',
      'sales.void.open',
      CAP_LINE_CANCEL,
      CAP_LINE_CANCEL_PREPARED,
      'sale.void_closed',
      'sale.refund',
      'sales.payment.correct',
      'reservation.view',
      'customer.stored_value.void',
      'customer.stored_value.adjust',
      'loyalty.points.adjust',
    ],
  },
  {
    area: 'cash',
    keys: ['cash.drawer.open_no_sale', 'cash.pay_out', 'cash.expense.classify', 'shift.close'],
  },
  {
    area: 'menu',
    keys: [
      'menu.item.edit',
      'menu.item.create',
      'menu.item.price_edit',
      'menu.item.archive',
      'menu.item.delete',
      'menu.recipe.edit',
      'inventory.adjust',
    ],
  },
  { area: 'reports', keys: ['report.sales.view', 'report.dashboard.view', 'expense.plan.manage'] },
  { area: 'settings', keys: ['settings.tax.edit', 'settings.receipt.edit'] },
  { area: 'staff', keys: ['backoffice.access', 'staff.manage', 'staff.pin.reset', 'staff.advance.settle'] },
  {
    area: 'rental',
    keys: [
      'rental.session.operate',
      'rental.session.pause',
      'rental.session.move',
      'rental.session.correct',
      'rental.session.void',
      'rental.session.resolve',
      'rental.kuota.manage',
      'rental.booking.manage',
      'rental.unit.maintenance',
      'rental.session.missed',
      'rental.session.fine',
      'rental.config.manage',
    ],
  },
  {
    area: 'preorder',
    vertical: 'retail',
    notWith: 'service',
    hasOwnWords: true,
    keys: ['titipan.order.cancel', 'titipan.order.reprice'],
  },
  {
    area: 'service',
    vertical: 'service',
    keys: [
      'service.staff.manage',
      'service.staff.correct',
      'service.commission.manage',
      'service.commission.view',
      'service.commission.pay',
      'titipan.order.cancel',
      'titipan.order.reprice',
      'paket.lot.extend',
      'paket.lot.transfer',
      'paket.lot.refund',
      'paket.lot.adjust',
      'paket.lot.opening',
      'member.checkin.record',
      'member.checkin.override',
      'member.period.freeze',
      'member.period.adjust',
      'member.opening.create',
      'kelas.session.manage',
      'kelas.enrolment.manage',
      'kelas.attendance.record',
      'kursus.billing.adjust',
      'tagihan.reminder.send',
      'booking.view',
      'booking.manage',
      'booking.dp.manage',
      'antrian.manage',
    ],
  },
];

export const surfacedFor = ({ vertical, notWith }: SurfacedGroup, verticals: ReadonlySet<string>): boolean =>
  (vertical === undefined || verticals.has(vertical)) && (notWith === undefined || !verticals.has(notWith));

/** Nobody is asked who may enter a back office that this program leads nowhere to. */
export const decidedKeys = ({ keys }: SurfacedGroup): readonly CapabilityKey[] =>
  keys.filter((key) => key !== 'backoffice.access' || openBackOffice);

export const capLabelKey = ({ area, hasOwnWords }: SurfacedGroup, capability: CapabilityKey): string =>
  hasOwnWords ? `perm.capIn.${area}.${capability}` : `perm.cap.${capability}`;

/** What needs more than its name. */
export const CAP_HINTS: readonly CapabilityKey[] = [
  'menu.item.price_edit',
  'menu.recipe.edit',
  CAP_LINE_CANCEL,
  CAP_LINE_CANCEL_PREPARED,
];

/** Only cancelled lines ask for one's own PIN, and some things ask for nobody's. */
export function modesOf(capability: CapabilityKey): readonly CapMode[] {
  if (isModal(capability)) return ['allow', 'self_pin', 'approval', 'deny'];
  return canAsk(capability) ? ['allow', 'approval', 'deny'] : ['allow', 'deny'];
}
