import type { Role } from './roles.ts';

export interface Grant {
  /** Roles that do it at once. */
  allow: readonly Role[];
  /** Roles that do it with a manager's PIN. Everyone else may not do it. */
  pin?: readonly Role[];
}

const OWNERS: readonly Role[] = ['owner', 'admin'];
const MANAGERS: readonly Role[] = [...OWNERS, 'manager'];
const OFFICE: readonly Role[] = [...MANAGERS, 'accountant'];
const TILL: readonly Role[] = [...MANAGERS, 'cashier'];
const FLOOR: readonly Role[] = [...TILL, 'waiter'];

/** Everyday work that touches money or promises already made: the cashier starts it, a manager agrees. */
const WITH_MANAGER: Grant = { allow: MANAGERS, pin: ['cashier'] };

/** Who may do what while a business has decided nothing else. */
export const MATRIX = {
  'sales.order.create': { allow: FLOOR },
  'sales.payment.take': { allow: TILL },
  'sales.payment.correct': WITH_MANAGER,
  'sales.discount.manual': { allow: TILL },
  'sales.discount.over_threshold': WITH_MANAGER,
  'sales.line.cancel': { allow: FLOOR },
  'sales.line.cancel_prepared': { allow: MANAGERS, pin: ['cashier', 'waiter'] },
  'sales.void.open': { allow: MANAGERS, pin: ['cashier', 'waiter'] },
  'sale.void_closed': WITH_MANAGER,
  'sale.refund': WITH_MANAGER,
  'reservation.view': { allow: FLOOR },
  'customer.stored_value.manage': { allow: TILL },
  'customer.stored_value.void': WITH_MANAGER,
  'customer.stored_value.adjust': WITH_MANAGER,
  'loyalty.points.adjust': WITH_MANAGER,
  'promotion.manage': { allow: MANAGERS },

  // Guests need change at any time.
  'cash.drawer.open_no_sale': { allow: TILL },
  'cash.pay_out': WITH_MANAGER,
  'cash.expense.classify': { allow: OFFICE },
  'shift.close': { allow: TILL },

  'menu.item.edit': { allow: MANAGERS },
  // A shop's cashier adds the item of an unknown barcode while the customer waits.
  'menu.item.create': { allow: TILL },
  'menu.item.price_edit': { allow: MANAGERS },
  'menu.item.archive': { allow: MANAGERS },
  'menu.item.delete': { allow: MANAGERS },
  'menu.recipe.edit': { allow: MANAGERS },
  'inventory.adjust': WITH_MANAGER,

  'report.sales.view': { allow: OFFICE },
  'report.dashboard.view': { allow: OFFICE },
  'report.xreport.view': { allow: [...OFFICE, 'cashier'] },
  'report.zreport.view': { allow: OFFICE },
  'report.accounting.view': { allow: OFFICE },
  'report.audit.view': { allow: OFFICE },
  'expense.plan.manage': { allow: OFFICE },
  'tax.efaktur.manage': { allow: OFFICE },

  'settings.outlet.manage': { allow: MANAGERS },
  'settings.outlet.vertical': { allow: OWNERS },
  'settings.tax.edit': { allow: OWNERS },
  'settings.receipt.edit': { allow: MANAGERS },
  'settings.payment_methods.edit': { allow: OWNERS },
  'settings.permissions.manage': { allow: OWNERS },
  // Whoever stands at the till also answers the table reservations that guests ask for.
  'settings.tables.manage': { allow: TILL },
  'marketplace.connect': { allow: OWNERS },
  'marketplace.orders.process': { allow: TILL },

  'backoffice.access': { allow: OFFICE },
  'staff.manage': { allow: MANAGERS },
  'staff.role.assign': { allow: OWNERS },
  'staff.pin.reset': { allow: MANAGERS },
  'staff.advance.settle': { allow: OFFICE, pin: ['cashier'] },
  'hr.employee.manage': { allow: MANAGERS },
  'hr.face.enrol': { allow: MANAGERS },
  'hr.attendance.view': { allow: OFFICE },
  'hr.attendance.photos': { allow: MANAGERS },
  'hr.attendance.correct': { allow: MANAGERS },

  'rental.session.operate': { allow: FLOOR },
  'rental.session.pause': { allow: TILL },
  'rental.session.move': { allow: TILL },
  'rental.session.correct': WITH_MANAGER,
  'rental.session.void': WITH_MANAGER,
  'rental.session.resolve': WITH_MANAGER,
  'rental.session.missed': WITH_MANAGER,
  'rental.session.fine': WITH_MANAGER,
  'rental.kuota.manage': { allow: TILL },
  'rental.booking.manage': { allow: TILL },
  'rental.unit.maintenance': { allow: TILL },
  'rental.config.manage': { allow: MANAGERS },

  'titipan.order.cancel': WITH_MANAGER,
  'titipan.order.reprice': WITH_MANAGER,

  'service.staff.manage': { allow: MANAGERS },
  'service.staff.correct': WITH_MANAGER,
  'service.commission.manage': { allow: MANAGERS },
  'service.commission.view': { allow: OFFICE },
  'service.commission.pay': WITH_MANAGER,
  'paket.lot.extend': WITH_MANAGER,
  'paket.lot.transfer': WITH_MANAGER,
  'paket.lot.refund': WITH_MANAGER,
  'paket.lot.adjust': WITH_MANAGER,
  'paket.lot.opening': WITH_MANAGER,
  'member.checkin.record': { allow: TILL },
  'member.checkin.override': WITH_MANAGER,
  'member.period.freeze': WITH_MANAGER,
  'member.period.adjust': WITH_MANAGER,
  'member.opening.create': WITH_MANAGER,
  'kelas.session.manage': WITH_MANAGER,
  'kelas.enrolment.manage': { allow: TILL },
  'kelas.attendance.record': { allow: FLOOR },
  'kursus.billing.adjust': WITH_MANAGER,
  'tagihan.reminder.send': { allow: TILL },
  'booking.view': { allow: FLOOR },
  'booking.manage': { allow: TILL },
  'booking.dp.manage': WITH_MANAGER,
  'antrian.manage': { allow: FLOOR },
} satisfies Record<string, Grant>;

/** Names an area, an object and an action. */
export type CapabilityKey = keyof typeof MATRIX;
