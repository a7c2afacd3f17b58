import type { BillLine, BillTerms } from '@meradin/wire/bills/bills';
import type { Cart } from '../cart/cart';
import type { CartLine } from '../order/cartLine';
import { takesPeople } from '../order/linePeople';
import type { LineApproval } from '../order/serviceLine';

/** As long as a receipt has room for. */
const nameOnPaper = (name: string): string => [...name].slice(0, 20).join('').trim();

/** Without an id the server hasn't seen the PIN. */
const proofOf = ({ id }: LineApproval) => (id ? { discount_approval_id: id } : { offline: true });

/** What a line says of who does it, how it was weighed, and what else a service business keeps of it. */
export function serviceLineFields(line: CartLine): Partial<BillLine> {
  const { people, weighed, minPrice, minPriceApproval, paketUse, paketCharge, member, kursus, kelas } = line;
  const isLow = minPrice !== undefined && line.price - (line.optionsPerUnit ?? 0) < minPrice;
  const payee = member?.beneficiary ?? (kursus?.line === 'spp' ? kursus.participant : null);
  return {
    ...(people?.length &&
      takesPeople(line) && {
        staff: people
          .slice(0, 2)
          .map(({ staffId, kind, name }) => ({ staff_id: staffId, kind, name: nameOnPaper(name) })),
      }),
    ...(line.isOpenItem && line.cls === 'goods' && { open_revenue_class: 'goods' }),
    ...(weighed && {
      measured_grams: weighed.measuredGrams,
      charged_grams: weighed.chargedGrams,
      ...(weighed.bags && { bag_grams: [...weighed.bags] }),
    }),
    ...(isLow &&
      minPriceApproval && {
        min_price_approved_by: minPriceApproval.approverId,
        min_price_approval: proofOf(minPriceApproval),
      }),
    ...(line.bookingLineId && { booking_line_id: line.bookingLineId }),
    ...(paketUse && {
      paket_use: {
        ...(paketUse.lotId
          ? { lot_id: paketUse.lotId }
          : { package_line_ref: paketUse.packageLineRef ?? undefined }),
        content_item_id: paketUse.contentItemId,
        client_event_id: paketUse.clientEventId,
        used_at: paketUse.usedAt,
        ...(paketUse.expiredApproval && {
          expired_approved_by: paketUse.expiredApproval.approverId,
          expired_approval: paketUse.expiredApproval.id
            ? { override_token: paketUse.expiredApproval.id }
            : { offline: true },
        }),
      },
      // The session itself is paid; options come on top.
      ...(line.price > 0 && { unit_price_minor: 0, line_add_on_minor: line.price * line.qty }),
    }),
    ...(paketCharge && { paket_charge_ref: paketCharge }),
    ...(payee && { beneficiary_customer_id: payee.id }),
    ...(member && {
      ...(member.claim && {
        member_claim: {
          starts_on: member.claim.startsOn,
          ends_on: member.claim.endsOn,
          renewal: member.claim.renewal,
          ...(member.begins && { begins: member.begins }),
        },
      }),
      ...(member.memberNo && { member_no: member.memberNo }),
    }),
    ...(kursus && {
      kursus: {
        line: kursus.line,
        ...(kursus.enrolmentId && { enrolment_id: kursus.enrolmentId }),
        ...(kursus.billingMonth && { billing_month: kursus.billingMonth }),
      },
    }),
    ...(line.receiptRows && { receipt_rows: [...line.receiptRows] }),
    ...(kelas && { class_session_id: kelas.sessionId, class_enrolment_id: kelas.enrolmentId }),
  };
}

/** For whom the tip is, and what the sale ends: a wait, or an appointment. */
export const serviceSaleFields = ({ tip, tipStaff, queue, bookingId, customerCleared }: Cart): BillTerms => ({
  ...(tip > 0 && tipStaff && { tip_staff: { staff_id: tipStaff.staffId, name: nameOnPaper(tipStaff.name) } }),
  ...(queue && { queue_entry_id: queue.entryId }),
  ...(bookingId && { booking_id: bookingId, ...(customerCleared && { customer_cleared: true }) }),
});
