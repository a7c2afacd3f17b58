import { approvalRoutes } from './approvals.ts';
import { authRoutes } from './auth.ts';
import { bundleSlotRoutes } from './bundleSlots.ts';
import { cashDrawerRoutes } from './cashDrawers.ts';
import { cashierBootRoutes } from './cashierBoot.ts';
import type { Resource } from './core/resource.ts';
import { customerRoutes } from './customers.ts';
import { debtRoutes } from './debts.ts';
import { deviceRoutes } from './devices.ts';
import { discountPresetRoutes } from './discountPresets.ts';
import { expenseRoutes } from './expenses.ts';
import { healthRoutes } from './health.ts';
import { inventoryRoutes } from './inventory.ts';
import { itemAvailabilityRoutes } from './itemAvailability.ts';
import { itemRoutes } from './items.ts';
import { meRoutes } from './me.ts';
import { orderItemRoutes } from './orderItems.ts';
import { orderPaymentRoutes } from './orderPayments.ts';
import { orderReversalRoutes } from './orderReversals.ts';
import { orderStreamRoutes } from './orderStream.ts';
import { orderRoutes } from './orders.ts';
import { otpRoutes } from './otp.ts';
import { outletRoutes } from './outlets.ts';
import { passwordResetRoutes } from './passwordReset.ts';
import { paymentMethodRoutes } from './paymentMethods.ts';
import { pushTokenRoutes } from './pushTokens.ts';
import { saleRoutes } from './sales.ts';
import { shiftRoutes } from './shifts.ts';
import { signupRoutes } from './signup.ts';
import { tableRoutes } from './tables.ts';
import { taxCategoryRoutes } from './taxCategories.ts';
import { teamRoutes } from './team.ts';
import { tenantRoutes } from './tenant.ts';
import { titipanSettingsRoutes } from './titipanSettings.ts';
import { typeSetupRoutes } from './typeSetups.ts';
import { userRoutes } from './users.ts';
import { voucherRoutes } from './vouchers.ts';

/** Everything that the server offers. A new resource is one file and one line here. */
export const resources: Resource[] = [
  approvalRoutes,
  authRoutes,
  bundleSlotRoutes,
  cashDrawerRoutes,
  cashierBootRoutes,
  customerRoutes,
  debtRoutes,
  deviceRoutes,
  discountPresetRoutes,
  expenseRoutes,
  healthRoutes,
  inventoryRoutes,
  itemAvailabilityRoutes,
  itemRoutes,
  meRoutes,
  orderItemRoutes,
  orderPaymentRoutes,
  orderReversalRoutes,
  orderRoutes,
  orderStreamRoutes,
  otpRoutes,
  outletRoutes,
  passwordResetRoutes,
  paymentMethodRoutes,
  pushTokenRoutes,
  saleRoutes,
  shiftRoutes,
  signupRoutes,
  tableRoutes,
  taxCategoryRoutes,
  teamRoutes,
  tenantRoutes,
  titipanSettingsRoutes,
  typeSetupRoutes,
  userRoutes,
  voucherRoutes,
];
