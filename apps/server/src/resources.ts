import { billOfTableRoutes } from './bills/billOfTable.ts';
import { clearedCartRoutes } from './bills/clearedCarts.ts';
import { orderItemRoutes } from './bills/orderItems.ts';
import { orderPaymentRoutes } from './bills/orderPayments.ts';
import { orderStreamRoutes } from './bills/orderStream.ts';
import { orderRoutes } from './bills/orders.ts';
import { saleRoutes } from './bills/sales.ts';
import { billSplitRoutes } from './bills/split/billSplits.ts';
import { arrivalRoutes } from './booking/arrivals.ts';
import { bookingDayRoutes } from './booking/bookingDays.ts';
import { bookingSettingsRoutes } from './booking/bookingSettings.ts';
import { bookingRoutes } from './booking/bookings.ts';
import { bookingLinkRoutes } from './booking/customerPage.ts';
import { bookingPayRoutes } from './booking/payAhead.ts';
import { reservationRoutes } from './booking/reservations.ts';
import { bookingEndRoutes } from './booking/settleBooking.ts';
import { depositRoutes } from './booking/settleDeposit.ts';
import { bookingVisitRoutes } from './booking/visits.ts';
import { waitlistRoutes } from './booking/waitlist.ts';
import { agingRoutes } from './books/aging.ts';
import { booksRoutes } from './books/books.ts';
import { bestSellerRoutes } from './catalog/bestSellers.ts';
import { bundleSlotRoutes } from './catalog/bundleSlots.ts';
import { categoryRoutes } from './catalog/categories.ts';
import { itemAvailabilityRoutes } from './catalog/itemAvailability.ts';
import { itemHistoryRoutes } from './catalog/itemChanges.ts';
import { itemOutletChannelRoutes } from './catalog/itemOutletChannels.ts';
import { itemPhotoRoutes } from './catalog/itemPhotos.ts';
import { itemPriceRoutes } from './catalog/itemPrices.ts';
import { itemRoutes } from './catalog/items.ts';
import { itemsImportRoutes } from './catalog/itemsImport.ts';
import { itemVariantRoutes } from './catalog/itemVariants.ts';
import { modifierGroupRoutes } from './catalog/modifierGroups.ts';
import { plannedPriceRoutes } from './catalog/plannedPrices.ts';
import { starterMenuRoutes } from './catalog/starterMenu.ts';
import { translateRoutes } from './catalog/translate.ts';
import { classAttentionRoutes } from './classes/classAttention.ts';
import { classEnrolmentRoutes } from './classes/classEnrolments.ts';
import { classSessionRoutes } from './classes/classSessions.ts';
import { classSettingsRoutes } from './classes/classSettings.ts';
import { classTemplateRoutes } from './classes/classTemplates.ts';
import type { Resource } from './core/resource.ts';
import { courseRoutes } from './courses/courses.ts';
import { courseReminderRoutes } from './courses/remindPayers.ts';
import { unnamedFeeRoutes } from './courses/unnamedFees.ts';
import { balanceCorrectionRoutes } from './customers/balanceCorrections.ts';
import { customerRoutes } from './customers/customers.ts';
import { debtPaymentRoutes } from './customers/debtPayments.ts';
import { debtRoutes } from './customers/debts.ts';
import { mergeCustomerRoutes } from './customers/mergeCustomers.ts';
import { pointLevelRoutes } from './customers/pointLevels.ts';
import { pointRoutes } from './customers/points.ts';
import { storedValueRoutes } from './customers/storedValue.ts';
import { voucherBatchRoutes } from './customers/voucherBatches.ts';
import { voucherRoutes } from './customers/vouchers.ts';
import { cashierBootRoutes } from './device/cashierBoot.ts';
import { customerDisplayRoutes } from './device/customerDisplay.ts';
import { deviceRoutes } from './device/devices.ts';
import { feedbackRoutes } from './device/feedback.ts';
import { feedbackPageRoutes } from './device/feedbackPage.ts';
import { healthRoutes } from './device/health.ts';
import { pushTokenRoutes } from './device/pushTokens.ts';
import { guestRoundRoutes } from './guests/guestRounds.ts';
import { siteOrderRoutes } from './guests/siteOrders.ts';
import { siteRequestRoutes } from './guests/siteRequests.ts';
import { siteReserveRoutes } from './guests/siteReserve.ts';
import { siteSettingsRoutes } from './guests/siteSettings.ts';
import { tableMenuRoutes } from './guests/tableMenu.ts';
import { employeeRoutes } from './hr/employeeRoutes.ts';
import { hoursRoutes } from './hr/hoursRoutes.ts';
import { attendancePhotoRoutes } from './hr/photoRoutes.ts';
import { punchRoutes } from './hr/punchRoutes.ts';
import { reviewRoutes } from './hr/reviewRoutes.ts';
import { attendanceTodayRoutes } from './hr/todayRoutes.ts';
import { kitchenPrintRoutes } from './kitchen/kitchenPrints.ts';
import { kitchenStationRoutes } from './kitchen/kitchenStations.ts';
import { kitchenTicketRoutes } from './kitchen/kitchenTickets.ts';
import { marketplaceRoutes } from './marketplace/marketplaceRoutes.ts';
import { trialMarketplaceRoutes } from './marketplace/trialPage.ts';
import { memberAttentionRoutes } from './membership/memberAttention.ts';
import { memberCheckinRoutes } from './membership/memberCheckins.ts';
import { memberNoRoutes } from './membership/memberNos.ts';
import { memberSettingsRoutes } from './membership/memberSettings.ts';
import { membershipRoutes } from './membership/memberships.ts';
import { newOutletRoutes } from './onboarding/newOutlet.ts';
import { onboardingRoutes } from './onboarding/onboarding.ts';
import { serviceUpgradeRoutes } from './onboarding/serviceUpgrade.ts';
import { verticalChangeRoutes } from './onboarding/verticalChange.ts';
import { hiburanTaxRoutes } from './outlet/hiburanTax.ts';
import { tenantLogoRoutes } from './outlet/logo/tenantLogo.ts';
import { openInModuleRoutes } from './outlet/openInModule.ts';
import { outletRoutes } from './outlet/outlets.ts';
import { reasonPresetRoutes } from './outlet/reasonPresets.ts';
import { taxCategoryRoutes } from './outlet/taxCategories.ts';
import { tenantRoutes } from './outlet/tenant.ts';
import { typeSetupRoutes } from './outlet/typeSetups.ts';
import { lotRoutes } from './packs/lotChanges.ts';
import { packageRoutes } from './packs/packages.ts';
import { paketSettingsRoutes } from './packs/paketSettings.ts';
import { stampCardRoutes } from './packs/stampCards.ts';
import { paymentMethodRoutes } from './payment/paymentMethods.ts';
import { qrisRoutes } from './payment/qris.ts';
import { qrisToReturnRoutes } from './payment/qrisToReturn.ts';
import { receiptLinkRoutes } from './payment/receiptLinks.ts';
import { receiptPageRoutes } from './payment/receiptPage.ts';
import { receiptPhotoRoutes } from './payment/receiptPhotos.ts';
import { receiptRoutes } from './payment/receipts.ts';
import { preorderEndingRoutes } from './preorder/preorderEndings.ts';
import { preorderRoutes } from './preorder/preorders.ts';
import { splitPreorderRoutes } from './preorder/splitPreorder.ts';
import { discountApprovalRoutes } from './promo/discountApprovals.ts';
import { discountCodeRoutes } from './promo/discountCodes.ts';
import { discountPresetRoutes } from './promo/discountPresets.ts';
import { promotionRoutes } from './promo/promotions.ts';
import { reductionRoutes } from './promo/reductions.ts';
import { rentalApprovalRoutes } from './rental/approvals.ts';
import { rentalCorrectionRoutes } from './rental/corrections.ts';
import { missedRentalRoutes } from './rental/missed.ts';
import { prepaidChangeRoutes } from './rental/prepaid/prepaidChanges.ts';
import { prepaidTimeRoutes } from './rental/prepaid/prepaidTime.ts';
import { rentalConfigRoutes } from './rental/rentalConfig.ts';
import { rentalSessionRoutes } from './rental/rentalSessions.ts';
import { cashReportRoutes } from './reports/cash/cashReports.ts';
import { customerReportRoutes } from './reports/customers/customerReports.ts';
import { dashboardRoutes } from './reports/dashboard.ts';
import { dashboardPromotionRoutes } from './reports/dashboardPromotions.ts';
import { dashboardStaffRoutes } from './reports/dashboardStaff.ts';
import { lossReportRoutes } from './reports/losses/lossReports.ts';
import { rentalReportRoutes } from './reports/rental/rentalReports.ts';
import { salesForecastRoutes } from './reports/salesForecast.ts';
import { itemMarginRoutes, salesReportRoutes } from './reports/salesReports.ts';
import { salesSummaryRoutes } from './reports/salesSummary.ts';
import { bookingReportRoutes } from './reports/services/bookingReport.ts';
import { sessionReportRoutes } from './reports/services/sessionReports.ts';
import { shiftHistoryRoutes } from './reports/shiftHistory.ts';
import { stockLossRoutes } from './reports/stockLosses.ts';
import { stockMoneyRoutes } from './reports/stockMoney.ts';
import { stockMovementReportRoutes } from './reports/stockMovement.ts';
import { taxReportRoutes } from './reports/taxes/taxReports.ts';
import { commissionRoutes } from './service/commission.ts';
import { lineStaffRoutes } from './service/lineStaff.ts';
import { serviceQueueRoutes } from './service/serviceQueue.ts';
import { serviceStaffRoutes } from './service/serviceStaff.ts';
import { staffPayoutRoutes } from './service/staffPayouts.ts';
import { staffSummaryRoutes } from './service/staffSums.ts';
import { accessLinkRoutes } from './session/accessLinks.ts';
import { accountDeletionRoutes } from './session/accountDeletion.ts';
import { approvalRoutes } from './session/approvals.ts';
import { authRoutes } from './session/auth.ts';
import { cashierPinRoutes } from './session/cashierPin.ts';
import { identifierRoutes } from './session/identifiers.ts';
import { meRoutes } from './session/me.ts';
import { otpRoutes } from './session/otp.ts';
import { passwordResetRoutes } from './session/passwordReset.ts';
import { signupRoutes } from './session/signup.ts';
import { cashDrawerRoutes } from './shift/cashDrawers.ts';
import { expenseRoutes } from './shift/expenses.ts';
import { mistypedCashRoutes } from './shift/mistyped.ts';
import { recurringExpenseRoutes } from './shift/recurringExpenses.ts';
import { shiftReportRoutes } from './shift/shiftReports.ts';
import { shiftRoutes } from './shift/shifts.ts';
import { spendingRoutes } from './shift/spending.ts';
import { tillMovementRoutes } from './shift/tillMovements.ts';
import { deliveryRoutes } from './stock/deliveries.ts';
import { dualUnitRoutes } from './stock/dualUnits.ts';
import { inventoryRoutes } from './stock/inventory.ts';
import { purchaseOrderRoutes } from './stock/purchaseOrders.ts';
import { itemRecipeRoutes } from './stock/recipes/itemRecipes.ts';
import { modifierRecipeRoutes } from './stock/recipes/modifierRecipes.ts';
import { plannedRecipeRoutes } from './stock/recipes/plannedRecipes.ts';
import { productionRunRoutes } from './stock/recipes/productionRuns.ts';
import { recipeComponentRoutes } from './stock/recipes/recipeComponents.ts';
import { undoProductionRoutes } from './stock/recipes/undoProduction.ts';
import { serialRoutes } from './stock/serials.ts';
import { stockBatchRoutes } from './stock/stockBatches.ts';
import { stockCountRoutes } from './stock/stockCounts.ts';
import { stockMovementRoutes } from './stock/stockMovements.ts';
import { stockTransferRoutes } from './stock/stockTransfers.ts';
import { supplierInvoiceRoutes } from './stock/supplierInvoices.ts';
import { supplierRoutes } from './stock/suppliers.ts';
import { undoWasteRoutes } from './stock/undoWaste.ts';
import { floorPlanRoutes } from './tables/floorPlans.ts';
import { qrCodeRoutes } from './tables/qrCodes.ts';
import { tableRoutes } from './tables/tables.ts';
import { waiterCallRoutes } from './tables/waiterCalls.ts';
import { invitationRoutes } from './team/invitations.ts';
import { rolePermissionRoutes } from './team/rolePermissions.ts';
import { teamRoutes } from './team/team.ts';
import { userChangeRoutes } from './team/userChanges.ts';
import { userRoutes } from './team/users.ts';
import { estimatePageRoutes } from './titipan/estimatePage.ts';
import { hereAgainRoutes } from './titipan/hereAgain.ts';
import { notaLetterRoutes } from './titipan/notaLetters.ts';
import { titipanRoutes } from './titipan/titipan.ts';
import { titipanChangeRoutes } from './titipan/titipanChanges.ts';
import { titipanEndingRoutes } from './titipan/titipanEndings.ts';
import { titipanEstimateRoutes } from './titipan/titipanEstimates.ts';
import { titipanSettingsRoutes } from './titipan/titipanSettings.ts';
import { gatewayReturnRoutes } from './transactions/gatewayReturns.ts';
import { orderAuditRoutes } from './transactions/orderAudit.ts';
import { orderNoteRoutes } from './transactions/orderNotes.ts';
import { orderReversalRoutes } from './transactions/orderReversals.ts';
import { paymentCorrectionRoutes } from './transactions/paymentCorrections.ts';

/** Everything that the server offers. A new resource is one file and one line here. */
export const resources: Resource[] = [
  accessLinkRoutes,
  accountDeletionRoutes,
  approvalRoutes,
  attendancePhotoRoutes,
  attendanceTodayRoutes,
  authRoutes,
  bookingRoutes,
  bookingDayRoutes,
  bookingEndRoutes,
  bookingLinkRoutes,
  bookingSettingsRoutes,
  bookingPayRoutes,
  bookingVisitRoutes,
  bundleSlotRoutes,
  cashDrawerRoutes,
  cashierBootRoutes,
  clearedCartRoutes,
  cashierPinRoutes,
  categoryRoutes,
  customerDisplayRoutes,
  classAttentionRoutes,
  classEnrolmentRoutes,
  classSessionRoutes,
  classSettingsRoutes,
  classTemplateRoutes,
  courseReminderRoutes,
  unnamedFeeRoutes,
  courseRoutes,
  customerRoutes,
  mergeCustomerRoutes,
  dashboardRoutes,
  dashboardPromotionRoutes,
  dashboardStaffRoutes,
  salesForecastRoutes,
  stockMoneyRoutes,
  debtPaymentRoutes,
  debtRoutes,
  deviceRoutes,
  discountPresetRoutes,
  employeeRoutes,
  expenseRoutes,
  feedbackRoutes,
  feedbackPageRoutes,
  floorPlanRoutes,
  guestRoundRoutes,
  healthRoutes,
  identifierRoutes,
  dualUnitRoutes,
  inventoryRoutes,
  invitationRoutes,
  itemAvailabilityRoutes,
  itemHistoryRoutes,
  itemOutletChannelRoutes,
  itemPhotoRoutes,
  itemPriceRoutes,
  plannedPriceRoutes,
  plannedRecipeRoutes,
  itemRecipeRoutes,
  itemRoutes,
  itemsImportRoutes,
  itemVariantRoutes,
  kitchenPrintRoutes,
  kitchenStationRoutes,
  kitchenTicketRoutes,
  memberAttentionRoutes,
  memberCheckinRoutes,
  memberNoRoutes,
  memberSettingsRoutes,
  membershipRoutes,
  meRoutes,
  modifierGroupRoutes,
  modifierRecipeRoutes,
  newOutletRoutes,
  onboardingRoutes,
  verticalChangeRoutes,
  serviceUpgradeRoutes,
  orderAuditRoutes,
  orderItemRoutes,
  orderNoteRoutes,
  orderPaymentRoutes,
  bestSellerRoutes,
  billSplitRoutes,
  orderReversalRoutes,
  gatewayReturnRoutes,
  qrisToReturnRoutes,
  orderRoutes,
  billOfTableRoutes,
  orderStreamRoutes,
  otpRoutes,
  outletRoutes,
  hiburanTaxRoutes,
  hoursRoutes,
  openInModuleRoutes,
  passwordResetRoutes,
  paymentCorrectionRoutes,
  packageRoutes,
  lotRoutes,
  paketSettingsRoutes,
  stampCardRoutes,
  paymentMethodRoutes,
  productionRunRoutes,
  undoProductionRoutes,
  promotionRoutes,
  discountApprovalRoutes,
  discountCodeRoutes,
  reductionRoutes,
  pushTokenRoutes,
  punchRoutes,
  purchaseOrderRoutes,
  qrCodeRoutes,
  waiterCallRoutes,
  qrisRoutes,
  reasonPresetRoutes,
  receiptLinkRoutes,
  receiptPageRoutes,
  receiptPhotoRoutes,
  receiptRoutes,
  recipeComponentRoutes,
  recurringExpenseRoutes,
  rentalConfigRoutes,
  rentalApprovalRoutes,
  rentalCorrectionRoutes,
  rentalSessionRoutes,
  prepaidTimeRoutes,
  prepaidChangeRoutes,
  missedRentalRoutes,
  reservationRoutes,
  depositRoutes,
  arrivalRoutes,
  reviewRoutes,
  rolePermissionRoutes,
  saleRoutes,
  salesReportRoutes,
  itemMarginRoutes,
  salesSummaryRoutes,
  serialRoutes,
  serviceQueueRoutes,
  serviceStaffRoutes,
  commissionRoutes,
  lineStaffRoutes,
  staffPayoutRoutes,
  staffSummaryRoutes,
  shiftHistoryRoutes,
  stockLossRoutes,
  stockMovementReportRoutes,
  taxReportRoutes,
  cashReportRoutes,
  lossReportRoutes,
  booksRoutes,
  customerReportRoutes,
  rentalReportRoutes,
  bookingReportRoutes,
  sessionReportRoutes,
  agingRoutes,
  shiftReportRoutes,
  shiftRoutes,
  signupRoutes,
  siteOrderRoutes,
  siteRequestRoutes,
  siteReserveRoutes,
  siteSettingsRoutes,
  spendingRoutes,
  starterMenuRoutes,
  translateRoutes,
  deliveryRoutes,
  stockBatchRoutes,
  stockCountRoutes,
  stockMovementRoutes,
  undoWasteRoutes,
  stockTransferRoutes,
  storedValueRoutes,
  balanceCorrectionRoutes,
  pointLevelRoutes,
  pointRoutes,
  supplierInvoiceRoutes,
  supplierRoutes,
  tableMenuRoutes,
  tableRoutes,
  taxCategoryRoutes,
  teamRoutes,
  tenantLogoRoutes,
  tenantRoutes,
  tillMovementRoutes,
  mistypedCashRoutes,
  titipanRoutes,
  preorderRoutes,
  preorderEndingRoutes,
  splitPreorderRoutes,
  notaLetterRoutes,
  titipanChangeRoutes,
  titipanEndingRoutes,
  hereAgainRoutes,
  titipanEstimateRoutes,
  estimatePageRoutes,
  titipanSettingsRoutes,
  typeSetupRoutes,
  userChangeRoutes,
  userRoutes,
  voucherRoutes,
  voucherBatchRoutes,
  marketplaceRoutes,
  trialMarketplaceRoutes,
  waitlistRoutes,
];
