import { accessLinkRoutes } from './accessLinks.ts';
import { accountDeletionRoutes } from './accountDeletion.ts';
import { approvalRoutes } from './approvals.ts';
import { attendanceRoutes } from './attendance.ts';
import { authRoutes } from './auth.ts';
import { billSplitRoutes } from './billSplits.ts';
import { bookingRoutes } from './bookings.ts';
import { bundleSlotRoutes } from './bundleSlots.ts';
import { cashDrawerRoutes } from './cashDrawers.ts';
import { cashierBootRoutes } from './cashierBoot.ts';
import { cashierPinRoutes } from './cashierPin.ts';
import { categoryRoutes } from './categories.ts';
import { clearedCartRoutes } from './clearedCarts.ts';
import type { Resource } from './core/resource.ts';
import { customerDisplayRoutes } from './customerDisplay.ts';
import { customerRoutes } from './customers.ts';
import { dashboardRoutes } from './dashboard.ts';
import { debtRoutes } from './debts.ts';
import { deviceRoutes } from './devices.ts';
import { discountPresetRoutes } from './discountPresets.ts';
import { expenseRoutes } from './expenses.ts';
import { feedbackRoutes } from './feedback.ts';
import { healthRoutes } from './health.ts';
import { identifierRoutes } from './identifiers.ts';
import { inventoryRoutes } from './inventory.ts';
import { invitationRoutes } from './invitations.ts';
import { itemAvailabilityRoutes } from './itemAvailability.ts';
import { itemOutletChannelRoutes } from './itemOutletChannels.ts';
import { itemPhotoRoutes } from './itemPhotos.ts';
import { itemPriceRoutes } from './itemPrices.ts';
import { itemRoutes } from './items.ts';
import { itemVariantRoutes } from './itemVariants.ts';
import { kitchenTicketRoutes } from './kitchenTickets.ts';
import { meRoutes } from './me.ts';
import { memberCheckinRoutes } from './memberCheckins.ts';
import { modifierGroupRoutes } from './modifierGroups.ts';
import { orderAuditRoutes } from './orderAudit.ts';
import { orderItemRoutes } from './orderItems.ts';
import { orderNoteRoutes } from './orderNotes.ts';
import { orderPaymentRoutes } from './orderPayments.ts';
import { orderReversalRoutes } from './orderReversals.ts';
import { orderStreamRoutes } from './orderStream.ts';
import { orderRoutes } from './orders.ts';
import { otpRoutes } from './otp.ts';
import { outletRoutes } from './outlets.ts';
import { passwordResetRoutes } from './passwordReset.ts';
import { paymentCorrectionRoutes } from './paymentCorrections.ts';
import { paymentMethodRoutes } from './paymentMethods.ts';
import { pushTokenRoutes } from './pushTokens.ts';
import { qrisRoutes } from './qris.ts';
import { reasonPresetRoutes } from './reasonPresets.ts';
import { receiptLinkRoutes } from './receiptLinks.ts';
import { receiptPageRoutes } from './receiptPage.ts';
import { receiptPhotoRoutes } from './receiptPhotos.ts';
import { receiptRoutes } from './receipts.ts';
import { rentalSessionRoutes } from './rentalSessions.ts';
import { salesReportRoutes } from './reports/salesReports.ts';
import { shiftHistoryRoutes } from './reports/shiftHistory.ts';
import { reservationRoutes } from './reservations.ts';
import { rolePermissionRoutes } from './rolePermissions.ts';
import { saleRoutes } from './sales.ts';
import { serviceQueueRoutes } from './serviceQueue.ts';
import { serviceStaffRoutes } from './serviceStaff.ts';
import { shiftReportRoutes } from './shiftReports.ts';
import { shiftRoutes } from './shifts.ts';
import { signupRoutes } from './signup.ts';
import { starterMenuRoutes } from './starterMenu.ts';
import { stockMovementRoutes } from './stockMovements.ts';
import { tableRoutes } from './tables.ts';
import { taxCategoryRoutes } from './taxCategories.ts';
import { teamRoutes } from './team.ts';
import { tenantRoutes } from './tenant.ts';
import { tillMovementRoutes } from './tillMovements.ts';
import { titipanRoutes } from './titipan.ts';
import { titipanSettingsRoutes } from './titipanSettings.ts';
import { typeSetupRoutes } from './typeSetups.ts';
import { userChangeRoutes } from './userChanges.ts';
import { userRoutes } from './users.ts';
import { voucherRoutes } from './vouchers.ts';
import { waitlistRoutes } from './waitlist.ts';

/** Everything that the server offers. A new resource is one file and one line here. */
export const resources: Resource[] = [
  accessLinkRoutes,
  accountDeletionRoutes,
  approvalRoutes,
  attendanceRoutes,
  authRoutes,
  bookingRoutes,
  bundleSlotRoutes,
  cashDrawerRoutes,
  cashierBootRoutes,
  clearedCartRoutes,
  cashierPinRoutes,
  categoryRoutes,
  customerDisplayRoutes,
  customerRoutes,
  dashboardRoutes,
  debtRoutes,
  deviceRoutes,
  discountPresetRoutes,
  expenseRoutes,
  feedbackRoutes,
  healthRoutes,
  identifierRoutes,
  inventoryRoutes,
  invitationRoutes,
  itemAvailabilityRoutes,
  itemOutletChannelRoutes,
  itemPhotoRoutes,
  itemPriceRoutes,
  itemRoutes,
  itemVariantRoutes,
  kitchenTicketRoutes,
  memberCheckinRoutes,
  meRoutes,
  modifierGroupRoutes,
  orderAuditRoutes,
  orderItemRoutes,
  orderNoteRoutes,
  orderPaymentRoutes,
  billSplitRoutes,
  orderReversalRoutes,
  orderRoutes,
  orderStreamRoutes,
  otpRoutes,
  outletRoutes,
  passwordResetRoutes,
  paymentCorrectionRoutes,
  paymentMethodRoutes,
  pushTokenRoutes,
  qrisRoutes,
  reasonPresetRoutes,
  receiptLinkRoutes,
  receiptPageRoutes,
  receiptPhotoRoutes,
  receiptRoutes,
  rentalSessionRoutes,
  reservationRoutes,
  rolePermissionRoutes,
  saleRoutes,
  salesReportRoutes,
  serviceQueueRoutes,
  serviceStaffRoutes,
  shiftHistoryRoutes,
  shiftReportRoutes,
  shiftRoutes,
  signupRoutes,
  starterMenuRoutes,
  stockMovementRoutes,
  tableRoutes,
  taxCategoryRoutes,
  teamRoutes,
  tenantRoutes,
  tillMovementRoutes,
  titipanRoutes,
  titipanSettingsRoutes,
  typeSetupRoutes,
  userChangeRoutes,
  userRoutes,
  voucherRoutes,
  waitlistRoutes,
];
