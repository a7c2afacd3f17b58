/*
 * Finds the tapped course by its line id, lets the cashier pick an enrolment and a month, and
 * writes the choice into that draft. Picking a fee and putting the question off both end in
 * `answer`, which changes the cart first, then closes the sheet and goes on.
 */
import { coveredMonths } from '@meradin/domain/courses/courseBills';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { addLine, changeDraft } from '../../cart/cart';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { FeeForSheet } from '../../courses/FeeForSheet';
import { feeLines } from '../../courses/feeLines';
import { monthsOfFee, openBills, withOrdered } from '../../courses/payerBills';
import { useCourses } from '../../courses/useCourses';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import type { CartLine, NewCartLine } from '../../order/cartLine';
import { secureUuidV4 } from '../../platform/random';
import { closeSheet } from '../sheets';

/** A course was tapped in the menu: whose month is it? */
export function CourseForSheet({ lineId, goOn }: { lineId: string; goOn: () => void }) {
  const t = useT();
  const known = useCourses();
  const order = useCart((cart) => cart.order);
  const line = order.find(({ id }) => id === lineId);
  // The line in question is left out, so that it doesn't count as an order for the very month that
  // is being chosen.
  const others = order.filter(({ id }) => id !== lineId);
  const courses = { ...known, facts: withOrdered(known.facts, others) };
  const payerId = useCart((cart) => cart.customer?.id);
  const answer = (
    change: Partial<CartLine>,
    late: readonly NewCartLine[] = [],
    payer?: { id: string; name: string },
  ) => {
    // One change of the cart fills in the draft and then adds each late fee as a line with a new
    // id. A customer who is already on the order stays; the payer only takes an empty place.
    changeCart((cart) => ({
      ...late.reduce(
        (now, each) => addLine(now, each, secureUuidV4()).cart,
        changeDraft(cart, lineId, (each) => ({ ...each, ...change })),
      ),
      customer: cart.customer ?? payer ?? null,
    }));
    closeSheet();
    goOn();
  };
  /** The month costs what it does under "Tagihan", with what was agreed on for being late. */
  const pay = (enrolment: CourseEnrolment, month: string) => {
    const qty = line?.qty ?? 1;
    const months = monthsOfFee(enrolment.course_item_id, month, courses.facts);
    // A fee for 3 months, ordered twice, covers 6 months from the chosen one. The last of them
    // bounds the bills asked for, and bills for months outside the span are dropped.
    const paid = coveredMonths(month, months * qty);
    const bills = openBills(enrolment, courses.facts, paid.at(-1)).filter((bill) =>
      paid.includes(bill.month),
    );
    const lines = bills.map((bill) => feeLines(bill, getCart()));
    const { participant_customer_id, participant_name: name, payer_customer_id, payer_name } = enrolment;
    const participant = { id: participant_customer_id, name };
    // `months` is what one piece covers, not multiplied by the quantity.
    const about = { enrolmentId: enrolment.id, billingMonth: month, months, participant };
    const kursus = { ...about, line: 'spp' } as const;
    // The first bill's price fits the line only when there is one piece. With more pieces, or no
    // open bill, the line keeps the price that it has.
    const price = qty === 1 ? lines[0]?.fee.price : undefined;
    answer(
      { kursus, ...(price !== undefined && { price, basePrice: price }) },
      lines.flatMap(({ late }) => late ?? []),
      { id: payer_customer_id, name: payer_name },
    );
  };
  // Without an enrolment or a month, `asked` is what records that the question was put.
  const later = {
    line: 'spp',
    enrolmentId: null,
    billingMonth: null,
    participant: null,
    asked: true,
  } as const;
  return (
    <FeeForSheet
      // The next fee may be another child's.
      key={lineId}
      courses={courses}
      payerId={payerId}
      courseId={line?.itemId}
      subtitle={line?.name}
      onClose={closeSheet}
      also={<GhostButton onPress={() => answer({ kursus: later })}>{t('tagihan.for.later')}</GhostButton>}
      onPick={pay}
    />
  );
}
