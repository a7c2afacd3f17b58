// The package's public names: one statement for each module, sorted by path.

export {
  type Approver,
  type ApproverRole,
  approverRoleOf,
  decideLineCancel,
  eligibleApprovers,
  type LineApprovalFacts,
  type LineCancelDecision,
  type LineCancelSettings,
  type LineKitchenFacts,
  lineCancelStarted,
  type ModalSetting,
  roleMayApprove,
} from './access/lineCancel.ts';
export type { CapabilityKey, Grant } from './access/matrix.ts';
export { MATRIX } from './access/matrix.ts';
export type { CapMode } from './access/permissions.ts';
export {
  CAP_LINE_CANCEL,
  CAP_LINE_CANCEL_PREPARED,
  defaultMode,
  effectiveCan,
  isModal,
  roleCanWithPin,
} from './access/permissions.ts';
export { PIN_LENGTH } from './access/pinLength.ts';
export { RECEIPT_TOKEN_LETTERS } from './access/receiptToken.ts';
export type { Role, RoleKey } from './access/roles.ts';
export { isElevatedStaffRole, ownerOnlyForActor, ROLES, roleFromServer } from './access/roles.ts';
export type {
  JournalLine,
  LedgerAccount,
  PostingEvent,
  PostingRule,
} from './accounting/applyPostingRules.ts';
export { applyPostingRules } from './accounting/applyPostingRules.ts';
export {
  type BillLineFacts,
  canDiscountLine,
  cartItemCount,
  isFixedCartLine,
  isPaketComponent,
  isTimeLine,
  lineDiscountGross,
  lineGross,
  lineItemCount,
} from './bill/billLine.ts';
export { type CartCharges, type CartTotals, computeCartTotals, type TaxContext } from './bill/cartTotals.ts';
export { kitchenRank } from './bill/kitchenRank.ts';
export type { LineTaxRule } from './bill/lineTaxBreakdown.ts';
export { serviceBookingBookable, serviceBookingLineDuration } from './booking/bookable.ts';
export type {
  BookingCancelInput,
  BookingCancelOutcome,
  BookingCancelRule,
  BookingMoneyChoice,
} from './booking/cancelOutcome.ts';
export { serviceBookingCancelOutcome } from './booking/cancelOutcome.ts';
export type { BookingDayWindow, BookingHoursDay, BookingHoursFallback } from './booking/dayWindow.ts';
export { serviceBookingDayWindow } from './booking/dayWindow.ts';
export { depositTaxSplit } from './booking/depositTaxSplit.ts';
export type { BookingDpLine, BookingDpMode, BookingDpRule } from './booking/downPayment.ts';
export {
  SERVICE_BOOKING_MONEY_CAP,
  serviceBookingDPMinimum,
  serviceBookingDPRuleValid,
} from './booking/downPayment.ts';
export { serviceBookingReminderSendAt } from './booking/reminderTime.ts';
export type { BookingRefund, BookingRefundInput, ReservationCancelRule } from './booking/reservation.ts';
export { bookingBlockUntil, bookingNoShowAt, bookingRefund } from './booking/reservation.ts';
export type {
  BookingSlot,
  BookingSlotLine,
  BusyRange,
  SlotRosterEntry,
  SlotSearchInput,
  SlotService,
} from './booking/slots.ts';
export { serviceBookingSlots } from './booking/slots.ts';
export type { Utilisation, UtilisationInput } from './booking/utilisation.ts';
export { serviceBookingUtilisation } from './booking/utilisation.ts';
export {
  type AvailabilityOptions,
  isAvailableNow,
  isTempOutActive,
  type SellingTimes,
} from './catalog/availability.ts';
export {
  type ChannelPriced,
  type ChannelPriceRule,
  effectivePrice,
  sizePriceFor,
} from './catalog/channelPrice.ts';
export { pickLocalized, pickName } from './catalog/localizedName.ts';
export { editorMargin, netPrice, type TaxBasis } from './catalog/margin.ts';
export { tempOutDefaultUntil } from './catalog/tempOut.ts';
export type { CommissionLine } from './commission/commissionForOrder.ts';
export { commissionForOrder } from './commission/commissionForOrder.ts';
export type {
  CommissionOrderInput,
  CommissionPart,
  CommissionPerson,
  CommissionUnit,
} from './commission/commissionOrder.ts';
export type {
  CommissionKind,
  CommissionRate,
  CommissionResolution,
  CommissionSettingsRow,
} from './commission/commissionRules.ts';
export { commissionRateAt, commissionResolve, commissionSettingsAt } from './commission/commissionRules.ts';
export type { ContactLocale } from './contact/contactLocale.ts';
export { contactLocale } from './contact/contactLocale.ts';
export { customerGreeting } from './contact/customerGreeting.ts';
export { normalizeIDPhone } from './contact/normalizeIDPhone.ts';
export { wellFormedText } from './contact/shorten.ts';
export type { ContactText, TitipanContactInput } from './contact/titipanContactTexts.ts';
export { titipanContactTexts } from './contact/titipanContactTexts.ts';
export type { TitipanGoods } from './contact/titipanGoodsWord.ts';
export { titipanGoodsWord } from './contact/titipanGoodsWord.ts';
export { WA_CHAT_URL, WA_LINK_MAX, waMeLink, waPhone } from './contact/waMeLink.ts';
export { baseUnitCostMinor } from './costing/baseUnitCost.ts';
export { microsToMinor } from './costing/costAmount.ts';
export type { CostCoverage, CostCoverageRow } from './costing/costCoverage.ts';
export { computeCostCoverage, hppBps } from './costing/costCoverage.ts';
export type { CostedPart, CostLineFacts, CostStatus } from './costing/costStatus.ts';
export { combineCogsStatus, lineCogsStatus } from './costing/costStatus.ts';
export type { ComponentDraw, RecipeModifier, RecipeRow } from './costing/explodeLine.ts';
export { explodeLine } from './costing/explodeLine.ts';
export type { BundleLineCost, LineCost, LineCostPart } from './costing/lineCost.ts';
export { costLine, rollUpBundle } from './costing/lineCost.ts';
export { proportionalReversal } from './costing/proportionalReversal.ts';
export type { ProRataLine } from './costing/proRataByLines.ts';
export { proRataByLines } from './costing/proRataByLines.ts';
export {
  poLineSubtotalMicros,
  poLineSubtotalMinor,
  productionBatchCostMinor,
} from './costing/quantityCost.ts';
export type { RecipeCostCode } from './costing/recipeCostError.ts';
export { RecipeCostError } from './costing/recipeCostError.ts';
export type { RecipeQtyBasis } from './costing/recipeLineQty.ts';
export { recipeLineQty } from './costing/recipeLineQty.ts';
export type { StockInflow, StockInflowResult, StockLevel } from './costing/stockInflow.ts';
export { applyLevelInflow, receiptTrueUp, wacBlendMicros } from './costing/stockInflow.ts';
export type { CostSource, TenantCostInput, UnitCost } from './costing/unitCost.ts';
export { tenantUnitCost } from './costing/unitCost.ts';
export type { AltUnit, UnitDimension } from './costing/units.ts';
export { recipeUnitChoices, sameUnitSize, stockQuantity, unitDimension } from './costing/units.ts';
export {
  TITIPAN_DEFAULT_CLOSES_AT,
  TITIPAN_DEFAULT_OPENS_AT,
  titipanHoursAreDefault,
  titipanReadyAt,
  titipanReadyTomorrow,
} from './dropoff/titipanReadyAt.ts';
export { toHex, utf8 } from './hash/bytes.ts';
export { pbkdf2Sha256, pbkdf2Sha256Hex, pbkdf2Steps } from './hash/pbkdf2.ts';
export { hmacSha256, hmacSha256Hex, sha256, sha256Hex } from './hash/sha256.ts';
export type { MoneyMinor } from './money/amounts.ts';
export { addAmounts, MICROS_PER_RUPIAH, subtractAmount } from './money/amounts.ts';
export type { CashRounding, OutletRounding, RoundedAmount } from './money/cashRounding.ts';
export {
  billDue,
  OUTLET_ROUNDING_STEP,
  roundByPolicy,
  roundGrandTotal,
  roundToNearest,
} from './money/cashRounding.ts';
export type { CutPart } from './money/cutParts.ts';
export { cutParts, SplitShareError } from './money/cutParts.ts';
export { applyFloatKey, OPEN_FLOAT_MAX, parseOpenFloat } from './money/floatKey.ts';
export { fmtIDRshort, formatIDR, formatIDRMicros, formatNumber } from './money/formatIDR.ts';
export { formatQtyID } from './money/formatQtyID.ts';
export type { HalalCertificateStatus, HalalLine, HalalStatus } from './money/halal.ts';
export {
  effectiveHalalStatus,
  halalCertificateStatus,
  receiptHalalSafe,
  shouldShowHalalBadge,
} from './money/halal.ts';
export type { HiburanCategory, HiburanLineFacts, HiburanRate } from './money/hiburan.ts';
export {
  HIBURAN_MAX_DEPTH,
  hiburanLineCodes,
  openLineTaxInclusive,
  resolveHiburan,
  resolveHiburanRate,
  resolvePaketHiburan,
} from './money/hiburan.ts';
export { largestRemainder } from './money/largestRemainder.ts';
export type { LineResult, OrderLineInput, TaxCode, TaxRule } from './money/lineTotals.ts';
export { computeLine, lineGrossMinor } from './money/lineTotals.ts';
export type { TurnaroundOption } from './money/lineTurnaround.ts';
export { lineTurnaroundMinutes } from './money/lineTurnaround.ts';
export type { ById } from './money/lookUp.ts';
export { lookUp } from './money/lookUp.ts';
export { mulDivFloor, mulDivHalfUp } from './money/mulDiv.ts';
export type { ChargeListSettings } from './money/orderCharges.ts';
export { chargesForOrderType } from './money/orderCharges.ts';
export type { PaketLedgerEntry, PaketLotLine } from './money/paketValues.ts';
export {
  PAKET_TAX_POINT,
  paketContentValues,
  paketLotUnitValues,
  paketReversePlan,
  paketUseValue,
} from './money/paketValues.ts';
export { parseIDR } from './money/parseIDR.ts';
export { parseMarketplaceIDR } from './money/parseMarketplaceIDR.ts';
export type { RoundingMode, TaxedAmount } from './money/percent.ts';
export { applyExclusiveTax, applyPercentBp, extractInclusiveTax } from './money/percent.ts';
export { perKgLine } from './money/perKgLine.ts';
export type { OrderInput, OrderTotals } from './money/preorderTotals.ts';
export { computeOrderTotals } from './money/preorderTotals.ts';
export type { QtyTier, SalesChannel, TierLineKind } from './money/qtyTiers.ts';
export { pickQtyTier, tieredUnitPrice, tierLineExcluded } from './money/qtyTiers.ts';
export type { RefundSlice } from './money/refundLine.ts';
export { refundLineNet, refundLineService, refundServiceRemainder, refundSlice } from './money/refundLine.ts';
export type { RefundCash, RefundCashInput } from './money/roundRefundCash.ts';
export { roundRefundCash } from './money/roundRefundCash.ts';
export type { AppliedPromo, DiscountedLine, DiscountShares } from './money/shareBillDiscount.ts';
export { shareBillDiscount } from './money/shareBillDiscount.ts';
export { shareOfUnits } from './money/shareOfUnits.ts';
export { splitEvenly } from './money/splitEvenly.ts';
export type { NsfpAllocation } from './money/taxNumbers.ts';
export { consumeNsfp, formatFakturNumber, formatNPWP, isValidNIK, isValidNPWP } from './money/taxNumbers.ts';
export type { WeighedQty } from './money/weighedQtyForAmount.ts';
export { weighedQtyForAmount } from './money/weighedQtyForAmount.ts';
export type { UnitLabel } from './money/weighedRate.ts';
export {
  formatWeighedQty,
  formatWeighedRate,
  isPerGramUnit,
  PER_GRAM_SUSPECT_MINOR,
  perGramPriceSuspect,
  weighedPriceCheck,
  weighedRate,
} from './money/weighedRate.ts';
export {
  emptyModifierSelection,
  groupsFallingShort,
  type ItemOption,
  MAX_MODIFIER_QUANTITY,
  MIN_MODIFIER_QUANTITY,
  minimumOf,
  modifierDeltaForPicks,
  modifierQuantity,
  type OptionGroup,
  type OptionQuantities,
  type OptionSelection,
  optionDeltaForSelection,
  selectedModifierIds,
  selectedModifierQuantities,
  selectionFromIds,
  selectionPriceDelta,
  toggleModifier,
} from './options/selection.ts';
export {
  asVertical,
  isShopVertical,
  matchVertical,
  retailReceiptVertical,
  screenVertical,
  setupProgressVertical,
  VERTICALS,
  type Vertical,
} from './outlet/vertical.ts';
export {
  PREORDER_FORFEIT_ROUNDING_SLACK,
  preorderCancelFee,
  preorderCancelFeeBase,
  preorderCancelFeeCap,
  preorderForfeitCapStands,
  visitCancelFees,
} from './preorder/cancelFee.ts';
export { preorderMinimumDeposit, preorderPayRestCash } from './preorder/deposit.ts';
export type { PointsEarning, PointsRedeeming } from './preorder/loyaltyPoints.ts';
export { computePointsEarned, computeRedemptionAmount, visitMomentPoints } from './preorder/loyaltyPoints.ts';
export type { MomentRounding } from './preorder/momentRounding.ts';
export { momentRoundingInRange, momentStep } from './preorder/momentRounding.ts';
export type { HandoverPart, HandoverPlan } from './preorder/planHandover.ts';
export { planHandover } from './preorder/planHandover.ts';
export type { PreorderSplitCode } from './preorder/preorderSplitError.ts';
export { PreorderSplitError } from './preorder/preorderSplitError.ts';
export { splitByWeights } from './preorder/splitByWeights.ts';
export type { VisitCashRounding, VisitCashRoundingInput } from './preorder/visitCashRounding.ts';
export { visitCashRounding } from './preorder/visitCashRounding.ts';
export type { DiscountLimitPct } from './promo/discountLimit.ts';
export {
  isOverDiscountLimit,
  manualDiscountGate,
  readDiscountLimit,
  storedDiscountLimit,
} from './promo/discountLimit.ts';
export { buildValue } from './promo/draft/buildValue.ts';
export type { StoredPromotion } from './promo/draft/draftFromPromotion.ts';
export { draftFromPromotion } from './promo/draft/draftFromPromotion.ts';
export type { PromoPreview } from './promo/draft/previewFor.ts';
export { PREVIEW_BASE, previewFor } from './promo/draft/previewFor.ts';
export type { PromoDraft, RentalTargets } from './promo/draft/promoDraft.ts';
export { bundleUnits, emptyDraft, isProductKind, PROMO_PRODUCT_KINDS } from './promo/draft/promoDraft.ts';
export type { PromoItem } from './promo/draft/promoItem.ts';
export type { PromoMessage, PromoMessageKey, RuleSummary } from './promo/draft/promoMessages.ts';
export { autoName, MONEY_PARAMS, ruleSummary } from './promo/draft/promoMessages.ts';
export type { RentalPromoExample } from './promo/draft/rentalPromoExample.ts';
export { rentalPromoExample } from './promo/draft/rentalPromoExample.ts';
export type {
  PromoScopeFields,
  RentalPromoSample,
  RentalPromoSetup,
  StoredRentalTarget,
} from './promo/draft/rentalTargets.ts';
export {
  promoScopeFields,
  rentalPromoSample,
  rentalTargetSummary,
  rentalTargetUnitIds,
} from './promo/draft/rentalTargets.ts';
export { parsePartialPercent } from './promo/draft/typedFields.ts';
export type { PromoDraftError } from './promo/draft/validateDraft.ts';
export { validateDraft, validateRentalDraft } from './promo/draft/validateDraft.ts';
export { withStoredExtras } from './promo/draft/withStoredExtras.ts';
export type { PromoAddOutcome } from './promo/engine/addsNow.ts';
export { addsNow } from './promo/engine/addsNow.ts';
export { thresholdBase } from './promo/engine/amountOutcome.ts';
export type { BundlePriceRule } from './promo/engine/bundlePrice.ts';
export { computeBundlePriceTakes, parseBundlePriceRule } from './promo/engine/bundlePrice.ts';
export type { BxgyRule } from './promo/engine/bxgy.ts';
export { computeBxgyTakes, parseBxgyRule } from './promo/engine/bxgy.ts';
export type { PromoComboLine, PromoTake } from './promo/engine/comboLines.ts';
export { evaluatePromotions, PROMO_ENGINE_VERSION } from './promo/engine/evaluatePromotions.ts';
export type { OrderPromoValue } from './promo/engine/orderPromoValue.ts';
export { computeOrderPromoValueDiscount, decodeOrderPromoValue } from './promo/engine/orderPromoValue.ts';
export { promoPercentToBp } from './promo/engine/percentBpOf.ts';
export type { PromoLevel } from './promo/engine/promoLevel.ts';
export { promoLevel } from './promo/engine/promoLevel.ts';
export type {
  EnginePromotion,
  PromoEngineContext,
  PromoEngineInput,
  PromoEngineLine,
  PromoEngineResult,
  PromoReasonCode,
  PromotionValue,
  PromoUnit,
} from './promo/engine/types.ts';
export { normaliseCouponCode } from './promo/normaliseCouponCode.ts';
export type { OrderPromotion } from './promo/orderPromotions.ts';
export {
  computeOrderDiscount,
  isOrderPromotion,
  PROMO_SCOPE_RENTAL_TIME,
  selectActivePromotions,
} from './promo/orderPromotions.ts';
export { computeManualAmount, computePresetDiscount } from './promo/presetDiscount.ts';
export type {
  PromoRefundSlice,
  PromoRefundSliceInput,
  RefundShareInput,
} from './promo/refund/promoRefundSlice.ts';
export { promoRefundSlice, refundShareAfterPromo } from './promo/refund/promoRefundSlice.ts';
export type { PromoAttribution, PromoGiveBack } from './promo/refund/promoTakeBack.ts';
export { promoTakeBack } from './promo/refund/promoTakeBack.ts';
export { reconcilePromoUnits } from './promo/refund/reconcilePromoUnits.ts';
export type { RentalDiscount, RentalDiscountLine } from './promo/rental/rentalDiscountLines.ts';
export { rentalDiscountLines } from './promo/rental/rentalDiscountLines.ts';
export type { PlayPayTerms } from './promo/rental/rentalPlayPayFree.ts';
export { rentalPlayPayFree } from './promo/rental/rentalPlayPayFree.ts';
export type { RentalPromoRule } from './promo/rental/rentalPromoDiscountLines.ts';
export { rentalPromoDiscountLines } from './promo/rental/rentalPromoDiscountLines.ts';
export { MAX_SPLIT_PEOPLE, planEvenShares } from './refund/planEvenShares.ts';
export type {
  RefundPayment,
  RefundTenderInput,
  RefundTenderLeg,
  RefundTenderPlan,
} from './refund/planRefundTenders.ts';
export { planRefundTenders, refundCashHandOver } from './refund/planRefundTenders.ts';
export type { PaidOrder, RefundCashRule } from './refund/previewRefundTenders.ts';
export {
  previewRefundCash,
  previewRefundTenders,
  refundCashRuleFor,
} from './refund/previewRefundTenders.ts';
export type { GivenBackLine } from './refund/refundLinesBack.ts';
export { refundLinesBackMinor } from './refund/refundLinesBack.ts';
export type {
  EarlierRefund,
  RefundableLine,
  RefundableOrder,
  RefundedLine,
  RefundPreview,
} from './refund/refundPreview.ts';
export {
  buildRefundableLines,
  computeRefundPreview,
  previewLineRefund,
  refundBringsEveryLineBack,
  refundPickable,
} from './refund/refundPreview.ts';
export type { RefundReasonCode } from './refund/refundReasons.ts';
export { REFUND_REASON_CODES, refundReasonCodesFor, refundRestocks } from './refund/refundReasons.ts';
export type { RentalAdjustLine, RentalAdjustOptions } from './rental/bill/adjustLines.ts';
export { rentalAdjustLines } from './rental/bill/adjustLines.ts';
export type { RentalBilledSession } from './rental/bill/collectedElsewhere.ts';
export { rentalBillsCollectedElsewhere } from './rental/bill/collectedElsewhere.ts';
export type { RentalMinSpendInput, RentalMinSpendShortfall } from './rental/bill/minSpend.ts';
export { rentalMinSpendShortfall } from './rental/bill/minSpend.ts';
export type { RentalMinutesRefundInput } from './rental/bill/refundByMinutes.ts';
export { rentalRefundByMinutes } from './rental/bill/refundByMinutes.ts';
export type { RentalTicket, RentalTicketInput, RentalTicketResult } from './rental/bill/ticketPrice.ts';
export { rentalTicketPrice } from './rental/bill/ticketPrice.ts';
export type { RentalTimeAdjustment } from './rental/bill/timeAdjust.ts';
export { rentalTimeAdjust } from './rental/bill/timeAdjust.ts';
export type { RentalTimeLine, RentalTimeLineOptions } from './rental/bill/timeLines.ts';
export { rentalPartNet, rentalTimeLines } from './rental/bill/timeLines.ts';
export type { RentalFloorTable } from './rental/changes/applyOps.ts';
export { rentalApplyOps } from './rental/changes/applyOps.ts';
export type { RentalConfigChange } from './rental/changes/changeList.ts';
export { rentalChangeCount, rentalChangeList } from './rental/changes/changeList.ts';
export { rentalConfigOps } from './rental/changes/configOps.ts';
export type { RentalFieldChange } from './rental/changes/fieldChanges.ts';
export type { RentalDayClock } from './rental/clock/businessDay.ts';
export {
  rentalBusinessDay,
  rentalCutoffAt,
  rentalDayClockOf,
  rentalDayCutoffs,
} from './rental/clock/businessDay.ts';
export {
  RENTAL_ADDED_TIME_CHARGES,
  RENTAL_ALARM_SOUNDS,
  RENTAL_PACKAGE_PRICE_MODES,
  rentalAddedTimeHoldNote,
} from './rental/clock/choices.ts';
export type { RentalNationalHoliday } from './rental/clock/holidays.ts';
export { RENTAL_NATIONAL_HOLIDAYS, rentalHolidayProposals } from './rental/clock/holidays.ts';
export type { RentalGroupOptions, RentalWindowGroup } from './rental/clock/joinWindows.ts';
export { rentalGroupWindows, rentalJoinWindows } from './rental/clock/joinWindows.ts';
export type { RentalPriceGap } from './rental/clock/priceGaps.ts';
export {
  rentalPricedOutsideHours,
  rentalPriceGaps,
  rentalRequiredCoverage,
} from './rental/clock/priceGaps.ts';
export { rentalSameWindow } from './rental/clock/priceWindow.ts';
export {
  rentalClockInRange,
  rentalClockMinute,
  rentalDayInMask,
  rentalDayNumber,
  rentalISODate,
  rentalWeekday,
} from './rental/clock/rentalClock.ts';
export { rentalWindowAt, rentalWindowLookup } from './rental/clock/windowLookup.ts';
export type {
  RentalAddedTimeHold,
  RentalCategory,
  RentalConfig,
  RentalConfigOp,
  RentalHoliday,
  RentalKelas,
  RentalKuotaProduct,
  RentalOutlet,
  RentalOutletHours,
  RentalOutletTax,
  RentalPackage,
  RentalUnit,
} from './rental/config.ts';
export { rentalAllocate } from './rental/price/allocate.ts';
export { rentalKuotaLotInWindow, rentalPackageOnSale } from './rental/price/dayWindow.ts';
export { rentalKuotaUseValue } from './rental/price/kuota.ts';
export { rentalNormaliseSnapshot } from './rental/price/normalise.ts';
export { rentalPackagePaidPrice } from './rental/price/packagePaidPrice.ts';
export { pauseIntervals, ringAt } from './rental/price/pauses.ts';
export { rentalPrice } from './rental/price/rentalPrice.ts';
export { rentalGraceEndSec, rentalNextRiseSec, rentalRoundMinutes } from './rental/price/rounding.ts';
export type { RentalShortenPlan } from './rental/price/shortenPlan.ts';
export { rentalShortenPlan } from './rental/price/shortenPlan.ts';
export type { RentalAlarmState } from './rental/session/alarmState.ts';
export { RENTAL_RE_RING_SEC, rentalAlarmState } from './rental/session/alarmState.ts';
export { rentalExtendAdd } from './rental/session/extendAdd.ts';
export { rentalSessionInput } from './rental/session/sessionInput.ts';
export type {
  RentalEventPayload,
  RentalRecordEvent,
  RentalSessionRecord,
} from './rental/session/sessionRecord.ts';
export { buildRentalMoveSnapshot, buildRentalSnapshot } from './rental/session/snapshot.ts';
export type { RentalVariantPrice } from './rental/session/terms.ts';
export { buildRentalTerms } from './rental/session/terms.ts';
export { rentalExtendsTakenBack, rentalUndoneEventIds } from './rental/session/undoneEvents.ts';
export type {
  RentalUnitGroup,
  RentalUnitInput,
  RentalUnitSession,
  RentalUnitStatus,
  RentalUnitView,
} from './rental/session/unitState.ts';
export { rentalUnitState } from './rental/session/unitState.ts';
export { RENTAL_COURT_SPORTS, rentalCourtWindows } from './rental/setup/courtSports.ts';
export {
  addKelas,
  addKind,
  addPackagesFor,
  effectiveWindows,
  removeKind,
  rentalUnitNames,
} from './rental/setup/draftKinds.ts';
export { rentalFitWindows } from './rental/setup/fitWindows.ts';
export type { RentalKelasRules, RentalKelasRulesWindow } from './rental/setup/kelasPrices.ts';
export { rentalBaseKelasOf, rentalResolveKelasPrices } from './rental/setup/kelasPrices.ts';
export type { RentalPricedPackage } from './rental/setup/packagePrice.ts';
export { rentalPackageReferencePrice, rentalSuggestedPackagePrice } from './rental/setup/packagePrice.ts';
export type { RentalPackageSuggestion } from './rental/setup/packageReference.ts';
export {
  rentalPackageNormal,
  rentalPackagePaidReference,
  rentalPackageSuggestions,
} from './rental/setup/packageReference.ts';
export type { RentalBrush } from './rental/setup/paintWindows.ts';
export { rentalPaintWindows } from './rental/setup/paintWindows.ts';
export type { RentalPajakStatus } from './rental/setup/pajakStatus.ts';
export {
  rentalPajakNeedsAction,
  rentalPajakStatus,
  rentalRentedCategoryIds,
} from './rental/setup/pajakStatus.ts';
export type { RentalPriceWarning } from './rental/setup/priceWarnings.ts';
export { rentalPriceWarnings } from './rental/setup/priceWarnings.ts';
export { refitTarif } from './rental/setup/refitTarif.ts';
export type {
  RentalSetupDraft,
  RentalSetupKelas,
  RentalSetupKind,
  RentalSetupPackage,
  RentalSetupRules,
} from './rental/setup/setupDraft.ts';
export { rentalSetupInitial } from './rental/setup/setupDraft.ts';
export type { RentalSetupPlan } from './rental/setup/setupPlan.ts';
export { rentalSetupPlan } from './rental/setup/setupPlan.ts';
export { rentalSetupPreviewConfig, rentalSetupPreviewKelasId } from './rental/setup/setupPreview.ts';
export type { RentalSetupFacts } from './rental/setup/setupTax.ts';
export { rentalSetupOnOutlet, rentalSetupTaxAnswer } from './rental/setup/setupTax.ts';
export type {
  RentalCategoryRules,
  RentalTemplate,
  RentalTemplateKelas,
  RentalTemplatePackage,
} from './rental/setup/templates.ts';
export { RENTAL_TEMPLATES, rentalTemplate } from './rental/setup/templates.ts';
export { RENTAL_FLAT_WINDOW_NAME, RENTAL_LEGACY_FLAT_WINDOW_NAME } from './rental/setup/templateWindow.ts';
export type { RentalTrial } from './rental/setup/tryPrice.ts';
export { rentalTryPrice } from './rental/setup/tryPrice.ts';
export type { RentalSetupBlock, RentalSetupSummary } from './rental/setup/wizardSteps.ts';
export { rentalKindName, rentalSetupCanContinue, rentalSetupSummary } from './rental/setup/wizardSteps.ts';
export type {
  RentalConfigReason,
  RentalKuotaLot,
  RentalMinuteKind,
  RentalMode,
  RentalNoteCode,
  RentalPackageItem,
  RentalPackagePart,
  RentalPackageTerms,
  RentalPriceResult,
  RentalPriceWindow,
  RentalRules,
  RentalSegment,
  RentalSessionEvent,
  RentalSessionInput,
  RentalSnapshot,
  RentalSpan,
  RentalTax,
  RentalTaxPart,
  RentalTerms,
  RentalTermsWindow,
  RentalWindowHit,
} from './rental/types.ts';
export { RentalConfigError, RentalPriceError } from './rental/types.ts';
export {
  saldoCashOutFace,
  saldoCorrectionMinusPaid,
  saldoRefundPaidShare,
  saldoSpendSplit,
} from './saldo/saldoShares.ts';
export type { SaldoTier, SaldoTierFault } from './saldo/saldoTiers.ts';
export { saldoBonus, saldoMaxTopUp, validateSaldoTiers } from './saldo/saldoTiers.ts';
export type {
  AttendanceDayRecord,
  AttendanceFlag,
  AttendanceReview,
  AttendanceReviews,
} from './schedule/attendanceDayRecord.ts';
export {
  ATTENDANCE_FLAGS,
  attendanceDayRecord,
  attendanceDayRecords,
} from './schedule/attendanceDayRecord.ts';
export type { AttendancePairing, AttendancePunch } from './schedule/attendancePairings.ts';
export { ATTENDANCE_LONGEST_SESSION_MIN, attendancePairings } from './schedule/attendancePairings.ts';
export type { ClockedOutlet, OutletClock } from './schedule/businessDay.ts';
export {
  addDays,
  businessDayShiftMs,
  businessDayStart,
  businessToday,
  daysBetween,
  MAX_REPORT_DAYS,
  outletClock,
} from './schedule/businessDay.ts';
export { DEFAULT_OUTLET_OFFSET_MIN, outletOffsetMin } from './schedule/outletOffset.ts';
export type { RecurringSchedule } from './schedule/recurring.ts';
export {
  recurringDueDates,
  recurringNthDate,
  recurringPayoutSettles,
  recurringPayoutWindow,
  recurringValid,
} from './schedule/recurring.ts';
export { DROP_MANAGER_FROM, dropNeedsManager, isPettyExpense } from './shift/cashOut.ts';
export { isCorrectableMethod } from './shift/correctableMethods.ts';
export type { CustomPaymentLine, NamedPaymentLine, ShiftPaymentLine } from './shift/customPaymentLines.ts';
export { splitCustomLines, takenThisShift } from './shift/customPaymentLines.ts';
export type { CashCount, ExpectedCashTerms } from './shift/drawerCount.ts';
export {
  CASH_COUNT_DENOMS,
  closeNeedsManager,
  denomSum,
  expectedCashTerms,
  RECEH_DENOM_KEY,
  zeroCountGuard,
} from './shift/drawerCount.ts';
export type {
  CancelOutPair,
  NoncashClasses,
  NoncashReconRow,
  NoncashTakings,
  ReconRow,
  ReconSummary,
  ReconTotal,
} from './shift/noncashReconciliation.ts';
export {
  buildReconRows,
  findCancelOut,
  frozenReconRows,
  localReconciliation,
  NONCASH_CLASSES,
  noncashStepApplies,
  reconRow,
  reconSummary,
  reconTotal,
} from './shift/noncashReconciliation.ts';
export { shiftLadderGross } from './shift/shiftLadder.ts';
export type { StaffPayout } from './shift/staffPayout.ts';
export { splitPayout, staffOwed } from './shift/staffPayout.ts';
export type { StampSaleLine } from './shift/stampCard.ts';
export { stampCardStatus, stampRewardValue, stampsForVisit, stampsLapsed } from './shift/stampCard.ts';
export type { MarketplaceListing, MarketplacePushedQtyCode } from './stock/marketplacePushedQty.ts';
export {
  MARKETPLACE_STOCK_CEILING,
  MarketplacePushedQtyError,
  marketplacePushedQty,
} from './stock/marketplacePushedQty.ts';
export { cleanLine } from './text/cleanLine.ts';
export { clockMinutes } from './text/clockMinutes.ts';
export type { CsvCell } from './text/csv.ts';
export { toCsv } from './text/csv.ts';
export type { SequenceCheck } from './text/eventSequence.ts';
export { isDuplicateClientEventId, validateNextSequence } from './text/eventSequence.ts';
export { maskPhone } from './text/maskPhone.ts';
export { isNameTitle, shortName, titleRun } from './text/shortName.ts';
export type { SizeRank } from './text/sizeLabel.ts';
export { allRecognisableSizes, sizeRank, sortBySizeLabel } from './text/sizeLabel.ts';
export { interpolateTableAware, startsWithTableWord, tableTitle } from './text/tableTitle.ts';
