/**
 * Every key of the fast store and of secure storage that more than one module knows.
 * Form: "meradin." area "." name ".v" version.
 *
 * What belongs to a business, an outlet or a record stands under a `_PREFIX` with its id, or each of its entries names
 * whose it is: a till that comes to another place must not find it. Only what is the device's own has neither.
 */
import { LATE_KEY } from '../../platform/storage/keyValueStore';

// Secure storage
export const MERCHANT_SESSION_KEY = 'meradin.cashier.merchantSession.v1';
export const LAST_MERCHANT_USER_KEY = 'meradin.cashier.lastMerchantUser.v1';
export const SESSION_KEY = 'meradin.cashier.staffSession.v1';
export const KITCHEN_PAIRING_KEY = 'meradin.kitchen.pairing.v1';
export const DEVICE_PAIRING_KEY = 'meradin.cashier.devicePairing.v1';
export const INSTALL_ID_KEY = 'meradin.cashier.installId.v1';
export const PAPER_WIDTH_KEY = 'meradin.cashier.printer.paperWidth.v1';
export const LANG_KEY = 'meradin.cashier.lang.v1';
export const RECEIVE_SUPPLIER_KEY = 'meradin.cashier.receive.supplier.v1';
export const OUTBOX_SEAL_KEY = 'meradin.cashier.outbox.sealKey.v1';

/** The start language follows these: a device that has one of them was signed in before. */
export const SIGNED_IN_MARKER_KEYS = [
  INSTALL_ID_KEY,
  MERCHANT_SESSION_KEY,
  LAST_MERCHANT_USER_KEY,
  DEVICE_PAIRING_KEY,
  KITCHEN_PAIRING_KEY,
] as const;

// Fast store: the outbox
export const OUTBOX_KEY = 'meradin.cashier.outbox.v2';
export const OUTBOX_LEGACY_KEY = 'meradin.cashier.outbox.v1';
export const OUTBOX_RECOVERY_PREFIX = 'meradin.cashier.outbox.recovery.v1.';
export const QUARANTINE_KEY = 'meradin.cashier.outbox.quarantine.v1';
export const OUTBOX_OWNER_KEY = 'meradin.cashier.outbox.owner.v1';
export const CUSTOMER_ID_MAP_KEY = 'meradin.cashier.customerIds.v1';
export const SERVER_IDS_KEY = 'meradin.cashier.outbox.serverIds.v1';
export const CACHE_OWNER_TENANT_KEY = 'meradin.cashier.cacheOwner.v1';
export const LAST_SENT_KEY = 'meradin.cashier.lastSent.v1';
export const TENANT_NAMES_KEY = 'meradin.cashier.tenantNames.v1';
export const SERVER_CLOCK_KEY = 'meradin.cashier.serverClock.v1';
export const CLOSED_BUSINESS_KEY = 'meradin.cashier.closedBusiness.v1';
export const DEVICE_SEQ_KEY = 'meradin.cashier.deviceSeq.v1';

// Fast store: the subjects
export const CATALOG_KEY = LATE_KEY;
export const WRITE_RECORDS_KEY = 'meradin.cashier.writeRecords.v1';
export const REFUSED_CANCELS_KEY = 'meradin.cashier.refusedCancels.v1';
export const BULK_ADD_PREFIX = 'meradin.cashier.bulkAdd.v1.';
export const LIVE_CART_PREFIX = 'meradin-fnb-livecart-v1-';
export const MONEY_IN_HAND_PREFIX = 'meradin.cashier.moneyInHand.v1.';
export const QRIS_CHARGE_PREFIX = 'meradin-qris-charge-v1-';
export const QRIS_CHARGE_INDEX_KEY = 'meradin-qris-charge-index-v1';
export const PRINT_QUEUE_KEY = 'meradin.cashier.printQueue.v1';
export const PRINT_STATE_KEY = 'meradin.kitchen.printState.v1';
/** Dishes of the server's print jobs that this device has brought to paper. */
export const KITCHEN_PRINTED_JOBS_KEY = 'meradin.kitchen.printedJobs.v1';
export const KITCHEN_CANCEL_PRINTED_KEY = 'meradin.kitchen.cancelPrinted.v1';
export const KITCHEN_BOARD_CACHE_KEY = 'meradin.kitchen.boardCache.v1';
export const FLOOR_LAYOUT_PREFIX = 'meradin.meja.floorLayout.v1.';
export const FNB_PARKED_PREFIX = 'meradin.cashier.parked.fnb.v1.';
export const PHONE_PARKED_PREFIX = 'meradin.cashier.parked.phone.v1.';
export const RETAIL_PARKED_PREFIX = 'meradin.cashier.parked.retail.v1.';
export const OPEN_PREPAID_SALES_KEY = 'meradin.rental.openPrepaidSales.v1';
export const OPEN_MEMBER_WRITES_KEY = 'meradin.cashier.openMemberWrites.v1';
export const PENDING_BOOKINGS_KEY = 'meradin.rental.pendingBookings.v1';
export const TILL_MODE_PREFIX = 'meradin.titipan.tillMode.v1.';
export const NOTA_NUMBERS_PREFIX = 'meradin.titipan.numbers.v1.';
export const NOTA_RECORDS_PREFIX = 'meradin.titipan.records.v1.';
export const DISMISSED_NOTAS_PREFIX = 'meradin.titipan.dupDismissed.v1.';
export const PAPER_NOTAS_PREFIX = 'meradin.titipan.paperNotas.v1.';
export const OVERPAID_RETURNS_KEY = 'meradin.titipan.overpaidReturn.pending.v1';
export const PREORDER_VISIT_PROGRESS_KEY = 'meradin.titipan.visitProgress.v1';
export const DP_COUPON_CODES_KEY = 'meradin.titipan.dpCoupons.v1';
export const PARKED_CHECKINS_KEY = 'meradin.checkin.parkedOverride.v1';
export const PAYABLE_BILLS_KEY = 'meradin.cashier.payableBills.v1';
export const RENTAL_LAST_DURATION_KEY = 'meradin.rental.lastDuration.v1';
export const RENTAL_SETUP_DONE_KEY = 'meradin.rental.setupDone.v1';
export const RENTAL_WEB_NOTICE_KEY = 'meradin.rental.webNotice.v1';
export const RENTAL_ALARM_TESTED_KEY = 'meradin.rental.alarmTested.v1';
export const KEEP_PETUGAS_KEY = 'meradin.cashier.keepPetugas.v1';
export const SERVICE_SETUP_NUDGE_LATER_PREFIX = 'meradin.cashier.serviceSetupLater.v1.';
export const DUAL_DISCOVERY_DISMISSED_KEY = 'meradin.cashier.dualDiscovery.v1';
export const MEJA_HANDBACK_KEY = 'meradin.cashier.mejaHandBack.v1';
export const KEPT_ROUNDS_KEY = 'meradin.cashier.mejaKeptRounds.v1';
export const GUEST_TABLET_COACH_KEY = 'meradin.meja.guestCoach.v1';
export const GUEST_BOOK_EXPLAINER_KEY = 'meradin.meja.guestBookExplainer.v1';
export const HANDOVER_EXPLAINER_KEY = 'meradin.meja.handOverExplainer.v1';
export const GUEST_BOOK_STYLE_DECIDED_KEY = 'meradin.meja.guestBookStyle.v1';
export const STOCK_COUNT_PREFIX = 'meradin.cashier.stockCount.v1.';
export const STOCK_DRAFT_PREFIX = 'meradin.cashier.stockDraft.v1.';
export const SETTINGS_EDITS_PREFIX = 'meradin.cashier.settingsEdits.v1.';
export const RECEIPTS_PREFIX = 'meradin.cashier.goodsReceipts.v1.';
export const ATTENDANCE_TODAY_KEY = 'meradin.cashier.hr.today.v1';
