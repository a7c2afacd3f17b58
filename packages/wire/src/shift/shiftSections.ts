import Type, { type Static } from 'typebox';
import { Amount, LooseId, Money, Time } from '../fields.ts';
import { StaffSummary } from '../service/staffSums.ts';

/** Sales of earlier shifts that the server only learned of during this one. */
const LateSales = Type.Object({
  count: Type.Integer(),
  total_minor: Money,
  cash_minor: Money,
  /** Their cash that was in the drawer already when it was counted for the opening: nobody has to find it again. */
  float_note_minor: Money,
  from: Type.Array(Type.Object({ count: Type.Integer(), cashier_name: Type.String(), closed_at: Time })),
});
export type LateSales = Static<typeof LateSales>;

/** What members paid ahead and spent of it. The money is among the payments; it is no sale until it is spent. */
const SaldoFigures = Type.Object({
  topups_by_method: Type.Record(Type.String(), Money),
  bonus_given: Money,
  /** What went back for top-ups that were taken back. */
  voided: Type.Optional(Amount),
  spent: Money,
  /** Of purchases that were given back. */
  refunded_to_saldo: Type.Optional(Amount),
  /** Cash that members got back for what they had paid in. */
  cashed_out: Type.Optional(Amount),
});
export type SaldoFigures = Static<typeof SaldoFigures>;

/** Time that was played and paid for, without taxes, and what else happened to it. */
const RentalSummary = Type.Object({
  by_category: Type.Array(Type.Object({ category_id: LooseId, name: Type.String(), amount: Money })),
  pajak_hiburan: Money,
  /** Hours that members have bought ahead, and those that they have played of them. */
  kuota_sold_count: Type.Optional(Type.Integer()),
  kuota_sold_amount: Type.Optional(Money),
  kuota_used_minutes: Type.Optional(Type.Integer()),
  /** Starts that were taken back. */
  undone: Type.Integer(),
  /** Nobody has billed them yet, or two tills started them on one unit. */
  flagged_sessions: Type.Optional(Type.Integer()),
  running_at_close: Type.Integer(),
});
export type RentalSummary = Static<typeof RentalSummary>;

const WaiterSum = Type.Object({ waiter_name: Type.String(), tx_count: Type.Integer(), gross_minor: Money });
export type WaiterSum = Static<typeof WaiterSum>;

/** Sessions that were paid ahead. What is used of them is revenue, not their sale. */
const PaketSummary = Type.Object({
  sold_count: Type.Integer(),
  sold_net: Money,
  refunded_net: Money,
  recognised_use: Money,
  /** Of packages that have ended, and fees of those that were given back. */
  recognised_breakage: Money,
});
export type PaketSummary = Static<typeof PaketSummary>;

const Sold = Type.Object({ count: Type.Integer(), amount_minor: Money });
const MemberSummary = Type.Object({
  new: Sold,
  renewal: Sold,
  day_pass: Sold,
  checkins: Type.Integer(),
  visitors: Type.Integer(),
  /** Months of courses. */
  spp: Type.Optional(Type.Object({ months: Type.Integer(), amount_minor: Money, late_fee_minor: Money })),
});
export type MemberSummary = Static<typeof MemberSummary>;

/** Of classes that an earlier shift has counted. */
const KelasCorrection = Type.Object({
  attended: Type.Integer(),
  no_show: Type.Integer(),
  paket_uses: Type.Integer(),
});
export type KelasCorrection = Static<typeof KelasCorrection>;

const KelasSummary = Type.Object({
  sessions: Type.Integer(),
  attended: Type.Integer(),
  no_show: Type.Integer(),
  drop_in: Sold,
  paket_uses: Type.Integer(),
  correction: Type.Optional(KelasCorrection),
});
export type KelasSummary = Static<typeof KelasSummary>;

/** What customers have paid ahead for goods that are ordered for them. It is no sale before they fetch them. */
const PreorderDeposits = Type.Object({
  received_count: Type.Integer(),
  received_minor: Amount,
  /** Went into the price of what was fetched. */
  applied_count: Type.Integer(),
  applied_minor: Amount,
  handed_back_count: Type.Integer(),
  handed_back_minor: Amount,
  /** The business has kept it. */
  forfeited_count: Type.Integer(),
  forfeited_minor: Amount,
});
export type PreorderDeposits = Static<typeof PreorderDeposits>;

/**
 * What single subjects add to the reports of a shift, a line each; missing where nothing of it happened. The server
 * fills it in its `shiftSections.ts`, the till prints it by its own.
 */
export const ShiftSections = {
  late_sales: Type.Optional(LateSales),
  saldo: Type.Optional(SaldoFigures),
  rental_summary: Type.Optional(RentalSummary),
  /** Sales of bills that waiters have opened, the most first. */
  by_waiter: Type.Optional(Type.Array(WaiterSum)),
  /** What everybody who serves did and earned. */
  staff_summary: Type.Optional(StaffSummary),
  paket_summary: Type.Optional(PaketSummary),
  member_summary: Type.Optional(MemberSummary),
  kelas_summary: Type.Optional(KelasSummary),
  preorder_deposits: Type.Optional(PreorderDeposits),
  /** Commission and tips that left the drawer. */
  staff_payout_cash_minor: Type.Optional(Amount),
};
